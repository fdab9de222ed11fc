// Egg Smash: ten painted eggs hide ten prizes, and ten hammers smash one of them. Behind the big prize new eggs wait.
#pragma once

#include "game/events/deal_chain.h"
#include "game/events/ticket_event.h"
#include "game/events/timed_event.h"

#include <array>
#include <optional>

// What a smashed egg brought. All of it is the player's in that frame; the screen shows it.
struct EggSmashed {
    int content = 0;     // its place among the prizes of the round; 0: the big one, and the next round has begun
    Item prize = {};     // what was in the egg
    OwedGoods won = {};  // the same, or what a prize egg held
};

// The rules. They run without a screen.
struct LayerFilmSmash : TicketRules<LayerFilmSmash> {
    static constexpr TimedEvent kEvent{EActivitiesType::EggSmash, 31, 3 * 86400, ""};
    static constexpr int kEggs = 10, kPrice = 10;
    static TicketEvent event;
    static const DealChain shop;

    static void reset();  // a new period
    static void bringHome() { shop.bringHome(); }
    static void mend();  // a stored round that cannot be played on

    static int index();  // the round, from 1
    static bool golden(int round) { return round % 5 == 0; }
    static const std::array<Item, kEggs>& prizes(int round);
    static bool getRewardIsNoise(int content);  // taken
    static bool getEggFileBreak(int egg);       // smashed

    static bool getIsJune();                          // a smash is paid, and waits for its egg
    static bool pay();                                // false: one is paid already, or there are too few hammers
    static std::optional<EggSmashed> smash(int egg);  // nothing: it is not paid, or this egg is broken

    static int guideFollow();  // the next lesson
    static void ServerGuideIndex(int step);
    // For pictures and tests: this round, with so many eggs smashed, and what the next one holds.
    static void stand(int round, int smashed, int next);
};
