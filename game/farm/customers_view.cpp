/*
 * Draws the three orders at the counter and carries out what the player does with them. Each card
 * is filled from WineDataCladsds::FlagOrder, which puts a new order in the record when the old one
 * is done, so the record is ahead of the screen while a customer leaves. leaving_ bridges that
 * time: a marked customer is neither redrawn nor served until change() has played his exit. A
 * delivery goes through deliverTo(), the flight of the prizes and farewell() to change(); a bought
 * replacement goes to change() directly.
 */
#include "game/farm/customers_view.h"

#include "engine/meant.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "game/economy/coins.h"
#include "game/events/event_popups.h"
#include "game/farm/factory_lessons.h"
#include "game/farm/farm_widgets.h"
#include "game/farm/level_up.h"
#include "game/farm/questions.h"
#include "game/shell/node_helpers.h"
#include "game/shell/press.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

// One way to leave: the frames are played once on the customer's timeline, and the picture is
// exchanged after away seconds, while they run.
struct IterationLayerOrders::Goes {
    const char* sound;
    Frames frames;
    float away;  // seconds until the next one takes the place
};

namespace {

constexpr char kCustomer[] = "farm/customer.csb";
constexpr Frames kIdle{0, 110};
constexpr int kInOrder = 3;  // at most, of products and of rewards

// One stands in the middle, two between the three places.
Vec2 placeOf(const Vec2 (&places)[kInOrder], std::size_t index, std::size_t count) {
    if (count == 1) return places[1];
    // Index 0 lands midway between places 0 and 1, index 1 midway between 1 and 2.
    if (count == 2) return (places[index] + places[index + 1]) * 0.5f;
    return places[index];
}

// Both number labels get the stock, and visibility picks one: with 3 in the barn and 5 wanted,
// "short" shows 3 beside "/5".
void showWanted(Node& slot, const FarmOrder::Wanted& wanted) {
    const int stock = WineDataCladsds::barnPlusCount(wanted.product);
    const bool enough = stock >= wanted.count;
    part<Sprite>(slot, "picture")->setPicture(WineDataCladsds::getPalettePicName(wanted.product));
    setTeamworkString(part<Label>(slot, "count"), "/" + std::to_string(wanted.count));
    for (const char* label : {"enough", "short"}) setTeamworkString(part<Label>(slot, label), std::to_string(stock));
    for (const char* of : {"enough", "check"}) part(slot, of)->setVisible(enough);
    part(slot, "short")->setVisible(!enough);
}

void showReward(Node& slot, const Item& reward) {
    part<Sprite>(slot, "picture")->setPicture(FieldRoof::pictureOf(reward.item));
    setTeamworkString(part<Label>(slot, "Text"), FieldRoof::countText(reward));
}

// Shows each thing in a slot of its own, as many as there are.
template <class Thing>
void arrange(Node& card, const char* name, const std::vector<Thing>& things, void (*show)(Node&, const Thing&)) {
    // The places are read from nodes that stay put, not from the slots. Slots are moved below, so
    // measuring them on the next call would shift them further each time.
    Vec2 places[kInOrder];
    for (int k = 0; k < kInOrder; ++k) places[k] = part(card, numbered("place_of_", k) + name)->position();
    // Goes over all slots, not over the things, so that those left from a longer order are hidden
    // again.
    for (std::size_t k = 0; k < kInOrder; ++k) {
        Node& slot = *part(card, numbered(name, static_cast<int>(k)));
        slot.setVisible(k < things.size());
        if (k >= things.size()) continue;
        slot.setPosition(placeOf(places, k, things.size()));
        show(slot, things[k]);
    }
}

}  // namespace

bool IterationLayerOrders::init() {
    constexpr float opens = 0.5f;
    constexpr long untilNextLook = 30;  // steps
    if (!open("farm/orders.csb")) return false;
    for (int i = 0; i < kCustomers; ++i) {
        button(numbered("ask", i), [this, i] {
            // leaving_ is looked at when the button is pressed but set only when the question
            // calls back, so the card stays as it is while the question is open.
            if (ready_ && !leaving_[i])
                askForAnotherOrder(*parent(), i, alive([this, i] {
                    leaving_[i] = true;
                    change(i, {"ob_soa_milk", {150, 177}, 2 / 15.0f});
                }));
        });
        button(numbered("order", i) + "/deliver", [this, i] {
            if (isKnown(i) || touch::isMeant()) deliverTo(i);
        });
    }
    bind<FarmUnaryExp>(*part("level"));
    bind<ItemCoinsWrite_only>(*part("coins"));
    ScheduleDisplay();
    after(opens, [this] { ready_ = true; });
    // seenSince_ has no initial value, so it must be filled before isKnown() can be asked.
    std::ranges::fill(seenSince_, stage::steps());
    every(opens, "lessons", [this](float) {
        showGenerating();
        // While a lesson points or something covers the counter, the waiting starts over, a little
        // in the future. Covered at the look in step 1000, seenSince_ becomes 1030, and the
        // customers count as known from step 1180.
        if (ThatGuideSinger::points() || isCovered(*stage::scene(), this))
            std::ranges::fill(seenSince_, stage::steps() + untilNextLook);
    });
    return true;
}

// Who has stood there for so long is served at once, also when another customer has just come.
bool IterationLayerOrders::isKnown(int i) const {
    constexpr long known = 150;  // steps
    return stage::steps() - seenSince_[i] >= known;
}

void IterationLayerOrders::showGenerating() {
    using namespace factory_lessons;
    if (closing()) return;
    // Both lessons point at order 1. Its button is visible only when HeavilyOrder() found the
    // goods in the barn, so the second lesson waits for that.
    tryShow(Wanted, {part("order1/wanted1"), part("order1")});
    if (part("order1/deliver")->visible()) tryShow(Deliver, {part("order1/deliver")});
}

// Skips those who leave: their stored order already belongs to the next customer and would appear
// too early.
void IterationLayerOrders::ScheduleDisplay() {
    for (int i = 0; i < kCustomers; ++i)
        if (!leaving_[i]) HeavilyOrder(i);
}

void IterationLayerOrders::HeavilyOrder(int i) {
    // This is more than a read: when the stored order is done or unfit, another is drawn and saved
    // here.
    const FarmOrder order = WineDataCladsds::FlagOrder(i);
    Node& card = *part(numbered("order", i));
    arrange(card, "wanted", order.wanted, showWanted);
    arrange(card, "reward", order.rewards, showReward);
    const bool ready = order.canBeDelivered();
    for (const char* of : {"card_ready", "plate_ready", "deliver"}) ::part(card, of)->setVisible(ready);
    for (const char* of : {"card", "plate", "not_yet"}) ::part(card, of)->setVisible(!ready);
    // A card that can be delivered lies above its neighbours.
    card.setZ(ready ? 1 : 0);
    showCustomer(i, false);
}

void IterationLayerOrders::showCustomer(int i, bool served) {
    Node& customer = *part(numbered("customer", i));
    const int face = WineDataCladsds::FlagOrder(i).customer;
    ::part<Sprite>(customer, "picture")->setPicture(WineDataCladsds::getNpcPicLend(face, served));
    timelineOn(customer, kCustomer)->play(kIdle.first, kIdle.last, true);
}

// The next order is there at once; the player sees it when this one has been paid.
void IterationLayerOrders::deliverTo(int i) {
    if (!ready_ || leaving_[i]) return;
    // The order and the picture of the served customer are fetched before deliver(), which clears
    // the stored order. Afterwards FlagOrder(i) would give the next customer.
    const FarmOrder order = WineDataCladsds::FlagOrder(i);
    const std::string picture = WineDataCladsds::getNpcPicLend(order.customer, true);
    const auto owed = deliver(i);
    // Goods were lacking; nothing has been taken or changed yet.
    if (!owed) return;
    // Must come before ScheduleDisplay(), which would otherwise draw the next order over this card
    // while its rewards are still needed as starting points of the flight.
    leaving_[i] = true;
    ScheduleDisplay();  // the others may lack now what this one got
    const std::string card = numbered("order", i);
    // The redraw has passed over this card, so its button is put away by hand.
    part(card + "/deliver")->setVisible(false);
    part(card + "/not_yet")->setVisible(true);
    part<Sprite>(numbered("customer", i) + "/body/picture")->setPicture(picture);
    part(numbered("customer", i))->run(hopForJoy());

    std::vector<Prize> prizes;
    // Reward k was laid out in slot k, so each prize starts where the player saw it.
    for (std::size_t k = 0; k < order.rewards.size(); ++k)
        prizes.push_back(
            {order.rewards[k], part(card + "/" + numbered("reward", static_cast<int>(k)))->worldPosition()});
    // Experience flies to the level, everything else to the coins.
    const PrizeFlight flight{.size = 0.5f, .to = [level = part("level/level")->worldPosition()](GameItem item) {
                                 return item == GameItem::FarmExp ? level : ItemCoinsWrite_only::endPos;
                             }};
    flyPrizes(*parent(), prizes, *owed, flight);
    after(flight.seconds(prizes.size()), [this, i] { farewell(i); });
}

// A new farm level is told first.
void IterationLayerOrders::farewell(int i) {
    // Looks again every 0.1 seconds until the level pop-up has gone, and only then lets the
    // customer leave.
    constexpr float again = 0.1f;
    if (isOpen(FarmPrimaryToiletUp::kName)) {
        after(again, [this, i] { farewell(i); });
        return;
    }
    change(i, {"ob_get_yourselves", {120, 145}, 0.25f});
}

void IterationLayerOrders::change(int i, const Goes& goes) {
    playSoundHit(goes.sound, false);
    Timeline* timeline = timelineOn(*part(numbered("customer", i)), kCustomer);
    timeline->play(goes.frames.first, goes.frames.last, false);
    // leaving_ is still set here, so only the face changes; the card follows when the frames have
    // ended.
    after(goes.away, [this, i] {
        part<Sprite>(numbered("customer", i) + "/body/picture")
            ->setPicture(WineDataCladsds::getNpcPicLend(WineDataCladsds::FlagOrder(i).customer));
    });
    after(goes.frames.seconds(), [this, i] {
        // Cleared before ScheduleDisplay(), or the redraw would pass over this customer and the
        // old card would stay. The new one then has to stand there for 150 steps before he counts
        // as known.
        leaving_[i] = false;
        seenSince_[i] = stage::steps();
        touch::holdBack();  // he may not want to serve this one
        ScheduleDisplay();
    });
}

ScreenNeeds IterationLayerOrders::needs() {
    const auto prepare = [](int bread) {
        return [bread] {
            WineDataCladsds::factoryDbmsSetup(0);
            WineDataCladsds::PathBarnItemCount(0, bread);
        };
    };
    // Long numbers and full cards, to see whether they fit. The factories are set up first because
    // canBeMade() asks for them: if none of the three orders could be made, FlagOrder() would
    // replace the first one looked at.
    const auto large = [] {
        using enum GameItem;
        for (FarmFactoryType f = 0; f < kFactories; ++f) WineDataCladsds::factoryDbmsSetup(f);
        for (FarmProductType p : {0, 1, 11}) WineDataCladsds::PathBarnItemCount(p, 312);
        WineDataCladsds::saveOrder(0, {{{6, 5}, {3, 8}}, {{FarmExp, 520}, {Coins, 48200}}, 5});
        WineDataCladsds::saveOrder(
            1, {{{0, 289}, {11, 3}, {1, 6}}, {{FarmExp, 12400}, {Coins, 433500}, {UnlimitedLives, 20}}, 0});
        WineDataCladsds::saveOrder(2, {{{22, 2}}, {{FarmExp, 480}, {Coins, 37520}, {Lightning, 1}}, 12});
    };
    return {.screen = "orders",
            .open = [](Node& parent) { return show<IterationLayerOrders>(parent, kName); },
            .states = {{"new", prepare(0)}, {"one_ready", prepare(1)}, {"large", large}}};
}
