// Puzzle Dice: for a day one white die brings boosters, coins, and the pieces of three paintings. Stars from won levels
// become dice. Three gifts hang on the way to each painting. Each call decides one tap whole and stores it; the screen
// only shows what it says.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/events/event_panels.h"
#include "game/events/ticket_event.h"
#include "game/events/timed_event.h"

#include <optional>
#include <vector>

// How far the player is: the painting that he works at, and which of its pieces he has.
struct PuzzleView {
    int painting = 0;
    std::vector<bool> pieces;
    int count() const;
    bool complete() const { return count() == static_cast<int>(pieces.size()); }
    bool operator==(const PuzzleView&) const = default;
};

struct PuzzleRoll {
    PuzzleView before;
    int face = 0;
    int piece = -1;  // of that painting; -1: the side pays `prize`
    Item prize = {};
    Owed won = {};
    bool notice = false;  // pieces bring coins from now on
    OwedGoods gift = {};  // for a number of pieces that was reached
    bool next = false;    // the painting is complete, and another one begins
};

struct CornerJigsawSubquery {
    static constexpr TimedEvent kEvent{EActivitiesType::Jigsaw, 31, 86400, ""};
    static constexpr int kPaintings = 3, kGifts = 3, kSides = 6;
    static constexpr int kStarsForDice = 10, kDice = 2;
    static constexpr int s_maxPiece[kPaintings] = {9, 16, 25};
    static constexpr int progressRewardIndex[kPaintings][kGifts] = {{3, 6, 9}, {4, 9, 16}, {7, 15, 25}};
    static TicketEvent event;

    static int getLeftLinkage() { return kEvent.left(); }
    static void reset();    // a new period
    static int playable();  // dice, with those that the stars will bring
    static Plays plays();
    static bool credit();      // the stars of a won level, while it runs
    static int guideFollow();  // the next lesson
    static void ServerGuideIndex(int step);

    static int stars() { return event.tickets(); }
    static int dice();
    static int lastFace();
    static PuzzleView view();
    static Item pays(int face);
    static std::vector<Item> gift(int painting, int which);

    static void open();                       // stars become dice
    static std::optional<PuzzleRoll> roll();  // nothing: there is no die
    static void CloseDice(int n);  // dice that were bought. While it does not run, they wait for the next period
    static void stand(int painting, int pieces, int dice);  // for pictures and tests

private:
    static void settle();
    static void begin(int painting);
};
