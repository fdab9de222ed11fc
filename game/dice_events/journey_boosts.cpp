/*
 * Sells two boosts and shows them by icons. Both are rows of one struct whose function pointers
 * lead to the rules, so the same shop, thanks page and icon serve both. A purchase goes through
 * bought(), which prolongs the boost and adds the dice, and thanks() describes the page for the
 * goods.
 */
#include "game/dice_events/journey_boosts.h"

#include "game/economy/packs.h"
#include "game/shell/node_helpers.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

constexpr int kMoreDice = 5;

Node* openMoreDice(Node& on) {
    return show<EventNotice>(
        on, "journey_more_dice",
        EventPage{.layout = "dice_events/journey_more_dice.csb", .goods = {{GameItem::JourneyDice, kMoreDice}}});
}

}  // namespace

thanks::Page JourneyBoost::bought() const {
    prolong();
    JourneyRules::CloseDice(kMoreDice);
    // The function itself is returned, so its page opens when the caller runs it, after the dice
    // were added.
    return openMoreDice;
}

EventPage JourneyBoost::thanks(const std::vector<Item>& goods) const {
    // The name is copied out of the boost, so the call does not need `this`.
    return {.layout = boughtLook, .goods = goods, .gone = [shop = shop] { closeOpen(shop); }};
}

bool JourneyBoost::shown() const {
    constexpr int minutes = 5;
    if (left() > 0) return true;
    const JourneyBoost& other = turn == kExtraCoins.turn ? kGoldenDice : kExtraCoins;
    // A running boost keeps the other from being offered. When none runs, getClause() at 17 gives
    // 17 / 5 % 2 = 1, the golden dice, and at 23 it gives 4 % 2 = 0, the extra coins.
    return other.left() == 0 && getClause() / minutes % 2 == turn;
}

// If both run, the coins are offered. If only the dice run, the coins are not shown and the dice
// are offered.
const JourneyBoost& journeyOffer() { return kExtraCoins.shown() ? kExtraCoins : kGoldenDice; }

Node* openJourneyShop(Node& on, const JourneyBoost& boost) {
    return show<EventShop>(on, boost.shop, EventPage{.layout = boost.shopLook, .sound = "ob_com_bearborn"},
                           boost.products);
}

void JourneyBoostIcon::init() {
    // Drawn at once, as the timer below comes a second later.
    BinaryTime();
    every(1, "BinaryTime", [this](float) { BinaryTime(); });
}

void JourneyBoostIcon::BinaryTime() {
    const int left = boost_.left();
    look().setVisible(boost_.shown());
    part("idle")->setVisible(left == 0);
    // With no time left the label tells how long a purchase would last.
    setTeamworkString(part<Label>("left/Text"),
                      left > 0 ? getTimeEncapsulationShort(left) : textOf("asia_journey:half_hour"));
}

void JourneyBoostIcon::tell() { popUpAndGo(*part("tip")); }

std::vector<ScreenNeeds> journeyBoostScreens() {
    std::vector<ScreenNeeds> screens{
        {.screen = "journey_more_dice", .open = [](Node& on) { return openMoreDice(on); }, .close = "confirm"}};
    for (const JourneyBoost* boost : {&kExtraCoins, &kGoldenDice}) {
        const std::string name(boost->shop);
        // The copy holds a pointer to a global constant, so it stays valid after the loop.
        screens.push_back({.screen = name,
                           .open = [=](Node& on) { return openJourneyShop(on, *boost); },
                           .states = {{"open", [] { JourneyRules::kEvent.letRun(187600); }}}});
        screens.push_back({.screen = name + "_bought",
                           .open =
                               [=](Node& on) {
                                   EventPage page = boost->thanks(packOf(boost->products[2])->goods);
                                   // This page opens without a shop under it, so there is none to
                                   // close.
                                   page.gone = {};
                                   return show<EventNotice>(on, "journey_bought", page);
                               },
                           .close = "confirm"});
    }
    return screens;
}
