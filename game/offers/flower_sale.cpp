/*
 * Lets the player put together three bouquets, each with fixed coins and a few places for a chosen
 * item. Choices, purchases and openings are numbers in one stored record, and the Slot values say
 * where each begins. The screen draws from that record; a tap on buy leads to the first empty
 * place, or to the purchase once the bouquet is full. The choice popup writes the record, and its
 * end makes the screen draw again. shown() turns the same choices into the goods of a sale.
 */
#include "game/offers/flower_sale.h"

#include "engine/settings.h"
#include "engine/widgets.h"
#include "game/economy/packs.h"
#include "game/economy/purchases.h"
#include "game/shell/free_hand.h"
#include "game/shell/state_record.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

namespace {

const settings::Keys stored{{"flower_sale_config", ""}};
// Slots 0 to 8 hold the choices, 9 to 11 the purchases of each bouquet, and 12 the openings.
// Moving one of them changes the meaning of records already stored.
enum Slot { Chosen, Bought = 9, Openings = 12, Slots };
StateRecord record{"flower_sale_config", Slots};

using enum GameItem;
constexpr int kCoins[] = {30000, 42000, 66000};
constexpr Item kChoices[FlowerSale::kBouquets][FlowerSale::kPlaces][4] = {
    {{{ExtraFiveMoves, 8}, {RainbowBall, 5}, {LivesRefill, 5}},
     {{Lightning, 10}, {ExtraBubble, 8}, {ThreeBoosters, 8}}},
    {{{ExtraFiveMoves, 12}, {RainbowBall, 8}, {Glowworm, 25}},
     {{ExtraBubble, 11}, {ThreeBoosters, 7}, {LivesRefill, 2}}},
    {{{RainbowBall, 9}, {ExtraFiveMoves, 13}, {LivesRefill, 8}, {ThreeBoosters, 28}},
     {{BlueBall, 50}, {Lightning, 20}, {ExtraBubble, 15}, {Glowworm, 15}},
     {{Coins, 24000}, {Glowworm, 12}, {ThreeBoosters, 8}, {LivesRefill, 3}}},
};

// Each bouquet takes three slots, even if it has only two places: bouquet 2, place 1 is slot 7,
// while slots 2 and 5 stay unused.
int slotOf(int bouquet, int place) { return Chosen + bouquet * FlowerSale::kPlaces + place; }

}  // namespace

void FlowerSale::reset() {
    record.reset();
    // Choice 0 is a real item, so an empty place needs -1.
    record.fill(Chosen, kBouquets * kPlaces, -1);
}

bool FlowerSale::LitterShow() {
    constexpr int hour = 3600;
    // Each opening lowers the hour that is waited for. With none so far, 86399 seconds left give
    // hour 23 and a match; after one opening the next match is in hour 22. If an hour passes
    // without an opening, the count stays behind and no later hour matches.
    return getLeftLinkage() > 0 && 23 - record.get(Openings) == getLeftLinkage() / hour;
}
void FlowerSale::setProfiler() { record.add(Openings, 1); }

std::span<const Item> FlowerSale::choices(int bouquet, int place) {
    // The first two bouquets fill only three of the four entries in a row of the table; the empty
    // fourth must not be offered.
    return std::span(kChoices[bouquet][place]).first(bouquet < 2 ? 3 : 4);
}

int FlowerSale::chosen(int bouquet, int place) {
    // A stored number outside the list is pulled to its nearest end: 3 becomes 2 where there are
    // three choices, and anything below -1 counts as empty.
    return std::clamp(record.get(slotOf(bouquet, place)), -1, static_cast<int>(choices(bouquet, place).size()) - 1);
}

void FlowerSale::choose(int bouquet, int place, int choice) { record.set(slotOf(bouquet, place), choice); }

int FlowerSale::emptyPlace(int bouquet) {
    for (int place = 0; place < places(bouquet); ++place)
        if (chosen(bouquet, place) < 0) return place;
    // Also the sign for tap() that the bouquet can be bought.
    return -1;
}

int FlowerSale::coins(int bouquet) { return kCoins[bouquet]; }
int FlowerSale::getBuyFrenchman(int bouquet) { return std::clamp(record.get(Bought + bouquet), 0, kMost); }

Sale FlowerSale::shown(int product) {
    const int bouquet = product - kFirstProduct;
    // The coins come first, and the loop relies on finding them at index 0.
    Sale sale{product, {{Coins, coins(bouquet)}}};
    for (int place = 0; place < places(bouquet); ++place) {
        const Item& item = choices(bouquet, place)[static_cast<std::size_t>(std::max(0, chosen(bouquet, place)))];
        // Chosen coins join the fixed ones instead of making a second entry: the third bouquet
        // then holds 66000 + 24000 = 90000.
        if (item.item == Coins)
            sale.goods[0].count += item.count;
        else
            sale.goods.push_back(item);
    }
    return sale;
}

// The product number gives the slot: 35 leads to 9 + 35 - 34 = 10, the second bouquet.
void FlowerSale::ChantBuyTimes(const Sale& sale) { record.add(Bought + sale.product - kFirstProduct, 1); }

// --- the screen ---

namespace {
std::string placeName(int bouquet, int place) { return numbered("bouquet", bouquet) + "/" + numbered("place", place); }
}  // namespace

bool LayerOperatorSale::init() {
    if (!open("offers/flower_sale.csb", FlowerSale::kEvent, {.callsNext = true})) return false;
    for (int i = 0; i < FlowerSale::kBouquets; ++i) {
        const std::string name = numbered("bouquet", i);
        text(name + "/amount", grouped(FlowerSale::coins(i)));
        if (const Pack* pack = packOf(FlowerSale::kFirstProduct + i)) text(name + "/buy/Text", pack->price);
        button(name + "/buy", [this, i] { tap(i); });
        for (int place = 0; place < FlowerSale::places(i); ++place)
            button(placeName(i, place), [this, i, place] { showSelectNone(i, place); });
    }
    ScheduleDisplay();
    return true;
}

void LayerOperatorSale::ScheduleDisplay() {
    for (int i = 0; i < FlowerSale::kBouquets; ++i) {
        const int bought = FlowerSale::getBuyFrenchman(i);
        // Two purchases are the limit, and the button is off from then on.
        part<Button>(numbered("bouquet", i) + "/buy")->setEnabled(bought < FlowerSale::kMost);
        text(numbered("bouquet", i) + "/times", outOf(bought, FlowerSale::kMost));
        for (int place = 0; place < FlowerSale::places(i); ++place) {
            Node& look = *part(placeName(i, place));
            const int chosen = FlowerSale::chosen(i, place);
            ::part(look, "empty")->setVisible(chosen < 0);
            Node& item = *::part(look, "item");
            item.setVisible(chosen >= 0);
            if (chosen >= 0) showItem(item, FlowerSale::choices(i, place)[static_cast<std::size_t>(chosen)]);
        }
    }
}

void LayerOperatorSale::stands() {
    rests();
    // One choice in any bouquet is enough to show that the player knows how it works, so the popup
    // does not come by itself.
    for (int i = 0; i < FlowerSale::kBouquets; ++i)
        for (int place = 0; place < FlowerSale::places(i); ++place)
            if (FlowerSale::chosen(i, place) >= 0) return;
    // The condition is asked again later, because by then the player may have closed the screen,
    // opened the popup or filled the first place.
    whenHandIsFree(
        *this, "choice",
        [this] { return !closing() && !isOpen("flower_choice", *this) && FlowerSale::emptyPlace(0) == 0; },
        [this] { showSelectNone(0, 0); });
}

void LayerOperatorSale::tap(int bouquet) {
    const int empty = FlowerSale::emptyPlace(bouquet);
    // Nothing is bought while a place is empty; the tap opens the choice for the first such place
    // instead.
    empty < 0 ? buy(FlowerSale::kFirstProduct + bouquet) : showSelectNone(bouquet, empty);
}

// It goes with this screen.
void LayerOperatorSale::showSelectNone(int bouquet, int place) {
    // The popup gets the position in the coordinates of this screen's root, not in those of the
    // bouquet the place belongs to.
    const Vec2 at = root_->toLocal(part(placeName(bouquet, place))->worldPosition());
    // The callback runs when the popup is gone, with or without a new choice.
    show<LayerWouldBookkeepingSelect>(*this, "flower_choice", bouquet, place, at, [this] { ScheduleDisplay(); });
}

bool LayerWouldBookkeepingSelect::init(int bouquet, int place, Vec2 at, std::function<void()> chosen) {
    if (!open("offers/flower_choice.csb", {.gone = std::move(chosen)})) return false;
    const auto choices = FlowerSale::choices(bouquet, place);
    Node& panel = *part(choices.size() > 3 ? "four" : "three");
    // Both panels are in the layout, and only the one that fits the number of choices stays
    // visible.
    for (const char* each : {"three", "four"}) part(each)->setVisible(part(each) == &panel);
    constexpr float screen = 720, edge = 12;
    const float half = ::part(panel, "board")->size().width / 2 + edge;
    // Keeps the whole board on the screen with 12 to spare: a board 400 wide has its middle
    // between 212 and 508. The tip below is not limited, so it still points at the touched place.
    panel.setPosition(std::clamp(at.x, half, screen - half), at.y);
    part("tip")->setPosition(at);
    for (std::size_t i = 0; i < choices.size(); ++i) {
        Node& look = *::part(panel, numbered("choice", i));
        showItem(*::part(look, "item"), choices[i]);
        Node* tick = ::part(look, "chosen");
        const int choice = static_cast<int>(i);
        tick->setVisible(FlowerSale::chosen(bouquet, place) == choice);
        onPress(look, [=, this] {
            // A second press while the popup closes must not replace the choice just made.
            if (closing()) return;
            // Stored before close(), since the redraw that follows reads the record.
            FlowerSale::choose(bouquet, place, choice);
            tick->setVisible(true);
            close();
        });
    }
    part("veil")->onTouch([this](Node&, TouchKind kind) {
        if (kind == TouchKind::Ended) close();
    });
    return true;
}

ScreenNeeds LayerOperatorSale::needs() {
    const auto chosen = [](int bought) {
        return [bought] {
            FlowerSale::kEvent.letRun(86341);
            // Comes before the choices, because it would set them back to -1.
            FlowerSale::reset();
            // Place 0 gets choice 0 and place 1 gets choice 1; the third place of the last bouquet
            // stays empty.
            for (int i = 0; i < FlowerSale::kBouquets; ++i)
                for (int place = 0; place < 2; ++place) FlowerSale::choose(i, place, place);
            // Only the second bouquet gets purchases: 1 leaves its button on, 2 reaches the limit.
            record.set(Bought + 1, bought);
        };
    };
    return {.screen = "flower_sale",
            .open = [](Node& parent) -> Node* { return show<LayerOperatorSale>(parent, kName); },
            .states = {{"chosen", chosen(1)}, {"sold_out", chosen(2)}}};
}

EventPage flowersBought(const std::vector<Item>& goods) {
    return {.layout = "offers/flowers_bought.csb", .goods = goods};
}
