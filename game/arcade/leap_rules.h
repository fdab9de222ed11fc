// Winter Leap: for three days a panda climbs a tower of ice. A ticket from a level buys a run; who falls goes on from
// the ledge that he had reached. Four gifts hang on the way, and each puts a booster into the pack that is for sale.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/events/event_panels.h"
#include "game/events/ticket_event.h"
#include "game/events/timed_event.h"

#include <vector>

// What a landing brought, all of it the player's in that frame.
struct LeapLanding {
    int ledge = 0;
    int coins = 0;
    int gift = 0;  // 1 to 4; 0: none
};

// What is shown of a run when it is over.
struct LeapPrizes {
    std::vector<Item> goods;  // none: there is nothing to show
    int gift = 0;             // the highest new one
};

// The rules. They run without a screen.
struct LayerJollyBracket : TicketRules<LayerJollyBracket> {
    static constexpr TimedEvent kEvent{EActivitiesType::JollySanta, 31, 3 * 86400, ""};
    static constexpr int kTop = 30, kGifts = 4, kPrice = 1, kProduct = 72, kPacks = 3, kPause = 10 * 3600;
    static constexpr int giftPer[kGifts] = {6, 13, 21, 30};  // the ledges above which they hang
    static TicketEvent event;

    static void reset();       // a new period
    static void bringHome();   // what the run to the top has won
    static int guideFollow();  // the next lesson
    static void ServerGuideIndex(int step);

    static int ledge();  // 0 to 30
    static int gifts();  // 0 to 4

    static bool start();                      // takes the ticket; false: there is none, or the climb is complete
    static LeapLanding land(Owed& won);       // one ledge higher
    static LeapPrizes end(Owed& won);         // a booster comes with coins or gifts; who found neither gets nothing
    static bool endIsDue();                   // of the run to the top
    static void restart();                    // a new climb, also for the pack's marks
    static void stand(int ledge, int gifts);  // for pictures and tests

    // The pack. The third one of a climb brings a gift, ten hours without a pack, and a new climb: the screen begins it
    // when nobody runs.
    static std::vector<Item> pack();
    static int marks();  // packs bought, 0 to 3
    static Owed packBought();
    static bool newClimbIsDue() { return marks() == kPacks; }
    static int getDoorBreathe();  // seconds until the next pack; -1: there is one
    static bool forSale();
};
