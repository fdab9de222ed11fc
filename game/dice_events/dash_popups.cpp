/*
 * Describes each page of the event as data (layout, goods, sounds, what to call when it is gone)
 * and lets the shared notice, shop and prize pages show it. Nothing is decided or stored by the
 * pages built here: amounts come from a DashRoll or from the constants of DashRules. Prize pages
 * also receive what is owed, next to the goods they display. The gone callbacks hand control back
 * to the caller, which is how the chain after a roll goes on. A list at the end opens the pages
 * with sample values.
 */
#include "game/dice_events/dash_popups.h"

#include "engine/sprite.h"
#include "game/dice_events/dash.h"
#include "game/economy/packs.h"
#include "game/economy/thanks.h"

using namespace engine;

namespace {

// Numbers of the packs on sale, as packOf() takes them.
constexpr int kPacks[] = {20, 21, 22};

std::string starsText(int stars) { return FieldRoof::countText({GameItem::DreamDashGoldStars, stars}); }

// Its pages come and go with one sound.
EventPage swinging(EventPage page) {
    // Overwrites whatever sound the page had. The island and round pages have a sound of their own
    // and are therefore built without this.
    page.sound = page.closes = "ob_sho_escape";
    return page;
}

}  // namespace

// Adds up all entries of stars, and gives 0 if there are none. The island screen uses it to move
// its shown number, because stars are left out of what is owed.
int starsIn(const std::vector<Item>& prizes) {
    int stars = 0;
    for (const Item& prize : prizes)
        if (prize.item == GameItem::DreamDashGoldStars) stars += prize.count;
    return stars;
}

Node* ParentparentsDreamCapitalHelp::create(Node& over) {
    return show<EventNotice>(over, "dash_help", swinging({.layout = "dice_events/dash_help.csb"}));
}

// The island screen also offers this by itself when a roll has ended without a gate and no dice
// are left.
Node* GameLonelyDashJourneyOptimizer::create(Node& over) {
    return show<EventShop>(over, "dash_shop", swinging({.layout = "dice_events/dash_shop.csb"}), kPacks);
}

// Only describes the page; whoever calls it opens it, as the list below does with EventNotice.
EventPage GameDreamTwelfthJourneyBinComplete::page(const std::vector<Item>& goods) {
    return swinging({.layout = "dice_events/dash_bought.csb", .goods = goods});
}

// The die on the page is a picture of what DashRules::arrive() has already added. If one of the
// two amounts changes, the other must follow.
Node* DashNews::welcome(Node& over, std::function<void()> gone) {
    return show<EventNotice>(over, "dash_welcome",
                             swinging({.layout = "dice_events/dash_welcome.csb",
                                       .goods = {{GameItem::DreamDashDice, 1}},
                                       .gone = std::move(gone)}));
}

// DashRules::bonusOfTheDay() adds these dice; both use kBonusDice, so the page and the purse
// agree.
Node* DashNews::bonus(Node& over) {
    constexpr int overAll = 10;
    Node* page = show<EventNotice>(over, "dash_bonus",
                                   swinging({.layout = "dice_events/dash_bonus.csb",
                                             .goods = {{GameItem::DreamDashDice, DashRules::kBonusDice}}}));
    // Lifts it over its siblings with a lower z. The page may not have been opened, hence the
    // check.
    if (page) page->setZ(overAll);
    return page;
}

Node* DashNews::again(Node& over, std::function<void()> gone) {
    return show<EventNotice>(over, "dash_again",
                             swinging({.layout = "dice_events/dash_again.csb", .gone = std::move(gone)}));
}

// The goods show only the chest, stars included, while won.owed covers the whole roll: also a
// stone or gift from the same stop, but no stars.
Node* DashPrizes::chest(Node& over, const DashRoll& won, const PrizeFlight& flight, std::function<void()> gone) {
    Node* chest = show<EventPrize>(
        over, "dash_chest",
        swinging({.layout = "dice_events/dash_chest.csb", .goods = won.chest, .gone = std::move(gone)}), won.owed,
        flight);
    if (chest) part(*chest, won.gate == 1 ? "gate2" : "gate1")->setVisible(false);  // each says something else
    return chest;
}

// Coins and stars are paid as one sum: 18000 for the island and 4500 stars make 22500 coins, with
// the 4500 named in the text and passed on again as more.
Node* DashPrizes::island(Node& over, int island, const DashRoll& won, std::function<void()> gone) {
    Node* done = show<EventPrize>(over, "dash_island_done",
                                  EventPage{.layout = "dice_events/dash_done.csb",
                                            .texts = {{"stars", starsText(won.prize.stars)}},
                                            .goods = {{GameItem::Coins, won.prize.total()}},
                                            .gone = std::move(gone),
                                            .sound = "ob_ema_which",
                                            .more = won.prize.stars,
                                            .moreSound = "ob_gar_operand"},
                                  won.owed);
    // Takes the island from the caller, since the stored one has moved on by now. kGates picks the
    // garden with every gate reached.
    if (done) part<Sprite>(*done, "tree")->setPicture(gardenOf(island, DashRules::kGates));
    return done;
}

// The goods and DashRules::finishRound() both take the amount from kRoundCoins, so what is shown
// is what is owed.
Node* DashPrizes::round(Node& over, const Owed& owed, std::function<void()> gone) {
    return show<EventPrize>(over, "dash_round",
                            EventPage{.layout = "dice_events/dash_round.csb",
                                      .goods = {{GameItem::Coins, DashRules::kRoundCoins}},
                                      .gone = std::move(gone),
                                      .sound = "ob_ema_which"},
                            owed);
}

// Each entry can open its page without a roll behind it. The lambdas take the sample maker by
// copy, because they run after this function has returned.
std::vector<ScreenNeeds> dashPopUps() {
    using enum GameItem;
    const auto won = [](int stars) {
        DashRoll roll;
        // One sample serves two pages: the chest page reads gate and chest, the island page reads
        // prize. Gate 1 makes the chest page hide its gate2 part.
        roll.gate = 1;
        roll.chest = {{DreamDashGoldStars, 1500}, {DreamDashDice, 2}, {UnlimitedGlowworm, 14}};
        roll.prize = {18000, stars};
        return roll;
    };
    return {
        {.screen = "dash_help", .open = ParentparentsDreamCapitalHelp::create},
        {.screen = "dash_shop",
         .open = GameLonelyDashJourneyOptimizer::create,
         .states = {{"open", [] { DashRules::kEvent.letRun(386400); }}}},
        {.screen = "dash_dice_bought",
         .open =
             [](Node& on) {
                 // Pack 22 is the last of kPacks and has to exist, as the result is used
                 // unchecked.
                 return show<EventNotice>(on, "dash_dice_bought",
                                          GameDreamTwelfthJourneyBinComplete::page(packOf(22)->goods));
             },
         .close = "confirm"},
        {.screen = "dash_welcome", .open = [](Node& on) { return DashNews::welcome(on, {}); }, .close = "confirm"},
        {.screen = "dash_bonus", .open = DashNews::bonus, .close = "confirm"},
        {.screen = "dash_again", .open = [](Node& on) { return DashNews::again(on, {}); }, .close = "confirm"},
        {.screen = "dash_chest",
         .open = [won](Node& on) { return DashPrizes::chest(on, won(0), {}, {}); },
         .close = ""},
        {.screen = "dash_island_done",
         .open = [won](Node& on) { return DashPrizes::island(on, 2, won(4500), {}); },
         .close = ""},
        {.screen = "dash_round",
         .open = [](Node& on) { return DashPrizes::round(on, owe(Coins, DashRules::kRoundCoins), {}); },
         .close = ""},
    };
}
