/*
 * Opens the pop-ups of the leap event, each from a layout and a page of texts, goods and
 * callbacks. A pack goes through three steps: leapPackShown() describes the sale, leapPackBought()
 * books it and may hand back a page for a further gift, and thankForLeapPack() shows the goods and
 * lets them fly to the player. What is owed travels along as an Owed, to the page or to the flight
 * that hands it over.
 */
#include "game/arcade/leap_popups.h"

#include "engine/sprite.h"
#include "game/arcade/run_screen.h"
#include "game/economy/goods.h"
#include "game/economy/thanks.h"
#include "game/events/event_popups.h"
#include "game/shell/texts.h"

#include <utility>

using namespace engine;

namespace {

using Leap = LayerJollyBracket;

// Used both for the sale that announces the gift and for the page that gives it, so the two agree.
const std::vector<Item> kGiftOfThird{{GameItem::RainbowBall, 2}};

Node* openThirdPack(Node& scene, const Owed& owed) {
    return show<EventPrize>(scene, "leap_third", EventPage{.layout = "arcade/leap_third.csb", .goods = kGiftOfThird},
                            owed);
}

}  // namespace

Node* openLeapHelp(Node& map) {
    return show<EventNotice>(map, "leap_help", EventPage{.layout = "arcade/leap_help.csb"});
}

Node* openLeapAgain(Node& map, std::function<void()> confirmed) {
    return show<EventNotice>(map, "leap_again",
                             EventPage{.layout = "arcade/leap_again.csb", .confirmed = std::move(confirmed)});
}

Node* openLeapPrizes(Node& map, const LeapPrizes& prizes, const Owed& owed, std::function<void()> then) {
    // The text for all gifts appears only when the prizes reach the last gift, kGifts; any other
    // number gets the one for so far.
    const char* message = prizes.gift == Leap::kGifts ? "jolly_santa:all_gifts" : "jolly_santa:so_far";
    return show<EventPrize>(map, "leap_prizes",
                            EventPage{.layout = "arcade/leap_prizes.csb",
                                      .texts = {{"message", BorderLongStringToTeach(textOf(message), 2)}},
                                      .goods = prizes.goods,
                                      .gone = std::move(then)},
                            owed);
}

Node* openLeapGift(Node& map, int gift, std::function<void()> then) {
    auto* page = show<EventNotice>(
        map, "leap_gift", EventPage{.layout = "arcade/leap_gift.csb", .goods = Leap::pack(), .gone = std::move(then)});
    // show() may give no page, hence the check. Gift 4 takes the picture leap/open_4.png, so each
    // gift number needs its file.
    if (page) part<Sprite>(*page, "gift")->setPicture("leap/open_" + std::to_string(gift) + ".png");
    return page;
}

Sale leapPackShown(int product) {
    Sale sale{product, Leap::pack()};
    // One mark short of kPacks, this pack is the one that completes the row, so the sale also
    // shows the extra gift.
    if (Leap::marks() == Leap::kPacks - 1) sale.opens = kGiftOfThird;
    return sale;
}

thanks::Page leapPackBought(const Sale&) {
    const Owed gift = Leap::packBought();
    // Without a gift the page is empty. Otherwise the lambda keeps its own copy of what is owed
    // until a scene is there to show it on.
    return gift ? [gift](Node& scene) { return openThirdPack(scene, gift); } : thanks::Page{};
}

void thankForLeapPack(Node& scene, const Purchase& bought) {
    // Goods and debt are copied, as the page may be opened after `bought` is gone.
    const auto page = [goods = bought.sale.goods, owed = bought.owed](Node& over) {
        static constexpr char name[] = "leap_bought";
        const auto fly = [=, &over] {
            std::vector<Node*> icons;
            // Looks the pop-up up by name only when the flight starts, since it does not exist yet
            // when this function is made. It must still be a child of `over` then, for its icons
            // are where the goods fly from.
            for (const auto& icon : part(*over.child(name), "goods")->children()) icons.push_back(icon.get());
            flyFrom(over, icons, goods, owed);
            return true;
        };
        return show<EventNotice>(
            over, name,
            EventPage{.layout = goods.size() > 4 ? "arcade/leap_bought.csb" : "arcade/leap_bought_small.csb",
                      .goods = goods,
                      .tried = fly});
    };
    thanks::say(scene, bought.order, page, bought.next);
}

// Lists every pop-up with sample data, so that each can be opened without playing up to it; some
// add states that set the event up first.
std::vector<ScreenNeeds> leapPopUps() {
    const std::vector<Item> won{{GameItem::Coins, 3000}, {GameItem::RainbowBall, 1}};
    return {{.screen = "leap_help", .open = openLeapHelp},
            {.screen = "leap_again", .open = [](Node& on) { return openLeapAgain(on, [] {}); }},
            {.screen = "leap_prizes",
             .open =
                 [won](Node& on) {
                     // The same list is shown and owed. It is captured by value, because the local
                     // one ends with this function.
                     return openLeapPrizes(on, {won, 4}, owe(won), {});
                 },
             .close = ""},
            {.screen = "leap_gift",
             .open = [](Node& on) { return openLeapGift(on, 4, {}); },
             .close = "confirm",
             .states = {{"last", [] { Leap::stand(30, 4); }}}},
            {.screen = "leap_bought",
             .open =
                 [](Node& on) {
                     const Sale pack = leapPackShown(Leap::kProduct);
                     thankForLeapPack(on, {pack, {}, {}, owe(pack.goods)});
                     // thankForLeapPack() returns nothing, so the page is found by the name it was
                     // opened with; the two must stay alike.
                     return on.child("leap_bought");
                 },
             .close = "",
             .states = {{"poor"}, {"rich", [] { Leap::stand(30, 4); }}}},
            {.screen = "leap_third",
             .open =
                 [](Node& on) {
                     // The same two balls as in kGiftOfThird, which the page shows.
                     openThirdPack(on, owe(GameItem::RainbowBall, 2));
                     return on.child("leap_third");
                 },
             .close = ""},
            {.screen = "no_tickets", .open = [](Node& on) {
                 return openMissingTickets(on, {"arcade/ticket_leap.png", 0, 1});
             }}};
}
