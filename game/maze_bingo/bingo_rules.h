// Panda Bingo: for one day, tickets from levels draw balls. A card has won with five in a row or its four corners;
// twelve stages lead to a grand prize. The last four are played on two cards at once.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/events/deal_chain.h"
#include "game/events/event_panels.h"
#include "game/events/ticket_event.h"
#include "game/events/timed_event.h"

#include <array>
#include <optional>
#include <vector>

// What a ball brought. All of it is stored in the frame of the tap: the screen plays it and reads nothing else, for the
// record may hold the next stage already.
struct BingoBall {
    static constexpr int kNone = -1;
    int number = 0;
    std::array<int, 2> cells{kNone, kNone};  // that it marks on each card
    std::array<std::vector<int>, 2> lines;   // the cells of the lines it completes there
    int stageWon = kNone;
    Owed owed;  // the stage's prizes; after the last one the grand prize, too
};

// The rules. They run without a screen.
struct LayerPrimaryBingo : TicketRules<LayerPrimaryBingo> {
    static constexpr TimedEvent kEvent{EActivitiesType::PandaBingo, 31, 86400, ""};
    static constexpr int kStages = 12, kNumbers = 75, kPrice = 10, kSide = 5, kCells = kSide * kSide,
                         kFree = kCells / 2;
    static TicketEvent event;

    static void reset();  // a new period
    static void bringHome() { deals.bringHome(); }
    static int guideFollow();  // the next lesson
    static void ServerGuideIndex(int step);

    static int stage();  // 0 to 11
    static int cards(int stage) { return stage < 8 ? 1 : 2; }
    static std::vector<Item> prizes(int stage);
    static std::vector<Item> grandPrize();

    // Before a screen shows them: a stage whose cards have all won is over and paid, and each card has its numbers.
    static void getPumpkin();
    static int number(int card, int cell);  // 0: the free one
    static bool marked(int card, int cell);
    static std::vector<int> lineCells(int card);  // of all its lines; empty: it has not won
    static std::vector<int> drawn();              // the oldest first
    static std::optional<BingoBall> play();       // nothing: too few tickets

    // For pictures and tests: a stage as it begins, and one in which each number that is left completes all its cards.
    static void stand(int stage);
    static void standBeforeLine(int stage);

    // The small pack can be bought once in 24 hours.
    static bool dailyPackWaits();
    static void dailyPackBought(const Sale& sale);

    static constexpr int kDealProduct = 81;
    static const DealChain deals;
};
