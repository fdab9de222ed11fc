/*
 * Leads one spin from the touch to the prize and redraws the pack from a percentage. Rules::spin()
 * gives the outcome before anything moves; then a chain of callbacks shows it: the wheel turns,
 * bird and pointer react, and for a new best a star flies to the badge and the pack is redrawn.
 * shows() begins that chain, and both of its ends, the plain one in showSelectStarsWill() and the
 * one in packGrows(), call rests(). Tickets and best are read from the static rules, so the
 * display can be rebuilt from them.
 */
#include "game/wheels/wish_wheel_screens.h"

#include "engine/meant.h"
#include "engine/sprite.h"
#include "game/economy/purchases.h"
#include "game/economy/thanks.h"
#include "game/events/map_popups.h"
#include "game/events/way_to_map.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

namespace {

using Rules = LayerWishIceberg;

// The order is that of the goods in Rules::pack(): showPack() takes a name by the same index, so a
// pack may hold at most five.
constexpr const char* kPiles[] = {"coins_heap", "rainbow", "blue", "shots", "glowworm"};

// The numbers are captured by copy, since the function is called long after with() has returned.
std::function<void()> with(int tickets, int best) {
    return [=] {
        Rules::kEvent.beganAnHourAgo();
        Rules::reset();
        // It takes a difference, not a total: with 12 tickets held and 10 wanted, -2 is passed.
        Rules::event.changeMany_to_one(tickets - Rules::event.tickets());
        Rules::changeMaxSeptember(best);
    };
}

}  // namespace

ScreenNeeds WishWheelScreen::needs() {
    return {.screen = kName,
            .open = [](Node& parent) -> Node* { return ::show<WishWheelScreen>(parent, kName); },
            .states = {{"new", with(10, 30)}, {"no_tickets", with(4, 90)}, {"full", with(12345, 200)}}};
}

bool WishWheelScreen::init() {
    if (!open("wheels/wish.csb", Rules::kEvent)) return false;
    wheel_ = bind<PrizeWheel>(*part("wheel"), PrizeWheel::Kind{.way = -1, .starts = "ob_cra_yellow"});
    // The wheel first stands at the segment of the best so far, the same percentage that the badge
    // shows.
    wheel_->stand(Rules::segmentOf(Rules::maxData_bound()));
    whenFree("spin", touch::whenMeant([this] { spin(); }), {});
    sells("buy", [] { return Rules::kProduct; });
    text("buy/Text", packOf(Rules::kProduct)->price);
    ScheduleDisplay();
    return true;
}

void WishWheelScreen::ScheduleDisplay() {
    // The label follows what a touch will do: where no spin can be had, spin() leads to the map
    // instead.
    text("spin/Text", textOf(Rules::playable() > 0 ? "super_roulette:spin" : "play_level"));
    text("spin/tickets", outOf(Rules::event.tickets(), Rules::kPrice));
    showPack(Rules::maxData_bound());
}

// The percentage is handed in rather than read here, so that packGrows() can change the picture
// just when the star lands.
void WishWheelScreen::showPack(int percent) {
    text("badge/best", std::to_string(percent) + "%");
    percent < Rules::kMost ? text("pack/says", textOf("sales:wish_grows"), 2)
                           : text("pack/says", textOf("sales:wish_pack"));
    const std::vector<Item> goods = Rules::pack(percent);
    for (std::size_t i = 0; i < goods.size(); ++i) {
        // The coins' heap is as high as the count of the second goods, as its own count says
        // little in a range of 2 to 6. With 4 there, heap and first pile both use picture 4; 1
        // becomes 2, and 9 becomes 6. So a pack needs at least two goods.
        const int high = std::clamp(goods[std::max<std::size_t>(i, 1)].count, 2, 6);
        const std::string picture = std::string("wheels/") + kPiles[i] + "_" + std::to_string(high) + ".png";
        part<Sprite>(i == 0 ? "heap" : "pile" + std::to_string(i))->setPicture(picture);
        text(numbered("amount", i), (i == 0 ? "" : "×") + grouped(goods[i].count));
    }
}

// Without enough tickets, the next level brings some.
void WishWheelScreen::spin() {
    const auto wish = Rules::spin();
    if (!wish) return WayToMap::TakeawayLayer(ELayers::LevelStart);
    shows();
    // Just the tickets are refreshed. ScheduleDisplay() would also show the stored best, and give
    // the outcome away while the wheel still turns.
    text("spin/tickets", outOf(Rules::event.tickets(), Rules::kPrice));
    flyTicket("wheels/ticket_wish.png", *part("spin/ticket"), part("wheel")->worldPosition());
    wheel_->turnTo(wish->segment, [this, wish = *wish] { showSelectStarsWill(wish); });
}

void WishWheelScreen::showSelectStarsWill(const Wish& wish) {
    constexpr float look = 0.5f;
    addParticleGac(this, "document/meta_lake.plist", toLocal(part("pointer")->worldPosition()), {}, 1);
    part<Sprite>("bird")->setPicture("wheels/wren_straw_glad.png");
    if (wish.best) {
        part("pointer")->stopActions();
        part("pointer")->run(ease(Ease::BackOut, rotateTo(look, 90)));
    }
    // The wait is as long as the pointer's turn, so the star leaves a pointer that has arrived.
    // Without a new best, the bird is merely glad for this half second.
    after(look, [this, wish] {
        if (wish.best) return flyWish(wish.percent);
        part<Sprite>("bird")->setPicture("wheels/wren_straw.png");
        rests();
    });
}

// A star carries the new best wish to the pack.
void WishWheelScreen::flyWish(int percent) {
    // Star, sparks, the pointer's wait and packGrows() share this time, so that all of them meet
    // at the badge.
    constexpr float seconds = 0.9f;
    playSoundHit("ob_cle_afraid", false);
    Node *pointer = part("pointer"), *badge = part("badge");
    // Both places are turned into this screen's own coordinates, because the star becomes its
    // child and not the wheel's.
    const Vec2 from = toLocal(pointer->worldPosition()), to = toLocal(badge->worldPosition());
    auto* star = add(std::make_unique<Sprite>("ui/star.png"), 1);
    star->setPosition(from);
    star->setScale(0.4f);
    star->run(sequence({together({jumpTo(seconds, to, 160, 1), rotateBy(seconds, 720),
                                  sequence({scaleTo(seconds / 2, 1.3f), scaleTo(seconds / 2, 0.7f)})}),
                        removeSelf()}));
    if (Particles* sparks = addParticleGac(this, "document/meta_fishing.plist", from, {}, 1.4f))
        sparks->run(sequence({jumpTo(seconds, to, 160, 1), removeSelf()}));
    pointer->run(sequence({delay(seconds), ease(Ease::BackOut, rotateTo(0.4f, 0))}));
    after(seconds, [this, percent] { packGrows(percent); });
}

void WishWheelScreen::packGrows(int percent) {
    constexpr float step = 0.08f, grows = 0.12f, settles = 0.22f;
    playSoundHit("ob_ass_lift", false);
    addParticleGac(this, "document/meta_lake.plist", toLocal(part("badge")->worldPosition()), {}, 0.8f);
    // The new pictures and amounts are set before they pop, so the old ones are not seen growing.
    showPack(percent);
    const auto pop = [](Node& what, float wait) {
        // The end size is taken from the node itself. A second pop during the first would take a
        // passing size for the true one.
        const float size = what.scaleX();
        what.setScale(size * 0.6f);
        what.run(sequence({delay(wait), scaleTo(grows, size * 1.25f), ease(Ease::BackOut, scaleTo(settles, size))}));
    };
    pop(*part("badge"), 0);
    for (int i = 0; i < static_cast<int>(std::size(kPiles)); ++i) {
        const float wait = step * static_cast<float>(i);
        pop(*part(i == 0 ? "heap" : "pile" + std::to_string(i)), wait);
        pop(*part(numbered("amount", i)), wait);
    }
    // The last of five piles starts after 4 steps: 0.32 + 0.12 + 0.22 = 0.66 seconds. The 4 must
    // follow the length of kPiles.
    after(step * 4 + grows + settles, [this] {
        part<Sprite>("bird")->setPicture("wheels/wren_straw.png");
        rests();
    });
}

EventPage wishPackBought(const std::vector<Item>& goods) {
    return {.layout = "wheels/wish_bought.csb", .goods = goods};
}

std::vector<ScreenNeeds> wishWheelPages() {
    return {
        {.screen = "wish_bought",
         .open =
             [](Node& on) { return show<EventNotice>(on, "LayerWishWheelComplete", wishPackBought(Rules::pack(200))); },
         .close = "confirm"},
        {.screen = "wish_anew", .open = openWishAnew},
        {.screen = "wish_welcome", .open = FixedPage{"wish_welcome", "wheels/wish_welcome.csb"}, .close = "confirm"}};
}
