/*
 * Opens the four pages of the journey, each by handing an EventPage to show(). The two help pages
 * and the one for the new road only inform. The great prize page displays finalPrize() and takes
 * JourneyRules::finish as its won callback, which leaves paying and restarting to the rules.
 * journeyPopUps() lists the same openers as ScreenNeeds.
 */
#include "game/dice_events/journey_popups.h"

#include "game/dice_events/journey_rules.h"
#include "game/shell/sound.h"

using engine::Node;

Node* ImportDecayJourneyHelp::create(Node& on) {
    return show<EventNotice>(on, "journey_help",
                             EventPage{.layout = "dice_events/journey_help.csb", .sound = "ob_com_bearborn"});
}

Node* litterPuntuationJumper::create(Node& on) {
    return show<EventNotice>(on, "journey_house_help",
                             EventPage{.layout = "dice_events/journey_house_help.csb", .sound = "ob_com_bearborn"});
}

// The amount is read as the page is built, while finish() works it out anew, so the road's coins
// must not change in between. Owed{} is empty because the prize comes from finish().
Node* openJourneyBigWin(Node& on, std::function<void()> gone) {
    constexpr float shown = 2.4f;
    Node* page = show<EventPrize>(on, "journey_complete",
                                  EventPage{.layout = "dice_events/journey_complete.csb",
                                            .goods = {{GameItem::Coins, JourneyRules::finalPrize()}},
                                            .won = JourneyRules::finish,
                                            .gone = std::move(gone),
                                            .sound = "gunmoment"},
                                  Owed{});
    // show() can give back null, and then there is no page to time the second sound.
    if (page) page->after(shown, [] { playSoundHit("ob_com_alive", false); });
    return page;
}

Node* openJourneyAgain(Node& on) {
    return show<EventNotice>(on, "journey_again", EventPage{.layout = "dice_events/journey_again.csb"});
}

std::vector<ScreenNeeds> journeyPopUps() {
    return {{.screen = "journey_help", .open = ImportDecayJourneyHelp::create},
            {.screen = "journey_house_help", .open = litterPuntuationJumper::create},
            {.screen = "journey_complete", .open = [](Node& on) { return openJourneyBigWin(on, {}); }, .close = ""},
            {.screen = "journey_again", .open = openJourneyAgain}};
}
