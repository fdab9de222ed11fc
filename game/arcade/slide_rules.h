// Snow Slide: for a day the panda slides down a mountain, a run for 30 tickets and more. What he catches is a pack that
// the player may buy; then the next round begins.
#pragma once

#include "game/arcade/slide_run.h"
#include "game/economy/packs.h"
#include "game/events/event_panels.h"
#include "game/events/ticket_event.h"
#include "game/events/timed_event.h"

#include <vector>

// The rules. They run without a screen.
struct RollerskatingSnowmanRider : TicketRules<RollerskatingSnowmanRider> {
    static constexpr TimedEvent kEvent{EActivitiesType::SnowmanRider, 31, 86400, ""};
    static constexpr int kProduct = 60;
    static TicketEvent event;

    static void reset();                     // a new period
    static int round();                      // from 1
    static int BusinessLevelNeededTicket();  // what a run costs; nothing after one that a kill has ended
    static Plays plays();                    // each round at its own price
    static int guideFollow();                // the next lesson
    static void ServerGuideIndex(int step);

    static bool start();                           // takes the tickets; false: too few, or the round is over
    static void finish(const SlideCatch& caught);  // the round is over
    static bool finished();
    static void next();  // round

    // The pack: what was caught.
    static std::vector<Item> caught();
    static Sale packShown(int product);
    static void packBought(const Sale& sale);
    static bool checkPaddle();  // it was bought
    static bool forSale() { return finished() && !checkPaddle(); }
};
