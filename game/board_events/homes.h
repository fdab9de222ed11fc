// Two homes to furnish: living and dining room, which take turns, and a panda's house with its garden. Under the covers
// of a board lies a piece of furniture. A ticket lifts one cover; when none lies on the piece any more it is found, and
// stands in its room from then on.
#pragma once

#include "engine/geometry.h"
#include "game/economy/owed_rewards.h"
#include "game/events/event_panels.h"
#include "game/events/ticket_event.h"
#include "game/events/timed_event.h"

#include <array>
#include <bitset>
#include <optional>
#include <span>
#include <string>
#include <string_view>

// --- what a home consists of (home_contents.cpp) ---

struct HomePiece {
    int board;               // its cells to a side
    std::string_view shape;  // which cells it fills, from its lowest row up: "010/111"
    // Some always lie at the same place: the middle of their picture, and the lowest row of their shape.
    engine::Vec2 fixed = {};
    int fixedRow = 0;
};

struct HomeRoom {
    std::string_view name;  // of its pictures: "living"
    std::span<const HomePiece> pieces;
    std::span<const int> chapters;  // how many pieces each has
    std::array<std::array<Item, 4>, 4> chapterPrizes;
    std::array<Item, 3> topPrizes;  // for the whole room; coins first
};

struct HomeContent {
    std::string_view name;   // of its screens: "rooms"
    std::string_view texts;  // what its own texts' names begin with
    std::string_view key;    // under which it is stored
    int length;
    const TimedEvent* period;
    // Where in the record what stands; a run of slots by its first. -1: it has none.
    struct {
        int room, board, lessons, shop, chapter, found, placed, place, covers;
    } slots;
    std::span<const HomeRoom> rooms;
    engine::Rect covers;  // all of them together, on the board
    engine::Rect inside;  // where a piece may lie
    int firstLesson;      // the lessons' step while the first cover is lifted
    bool coinsInLesson;   // always then, or never
    int coins;            // under so many of 100 covers
    int luckyFinds;       // a piece pays 1,000, or one of so many sums above
    int product;          // the pack of its shop, which unlocks two free ones
    std::array<std::array<Item, 4>, 2> freePacks;
    struct {
        // A piece is found, swells up in its room, lands there and stands; a chapter is done; all is found, and pays.
        std::string_view found, swells, lands, stands, chapter, all, top;
    } sounds;
};

// --- the rules: they run without a screen ---

struct HomeBoard {
    static constexpr int kMost = 36;
    int size;            // cells to a side; they count from the lower left, row by row
    engine::Vec2 piece;  // the middle of its picture
    std::bitset<kMost> covered, hides;

    bool found() const { return (covered & hides).none(); }
};

// What a lifted cover brought. All of it is the player's in that frame; the screens show it.
struct Uncovered {
    static constexpr int kNone = -1;
    int cell = 0, coins = 0;      // coins that lay there, too
    int room = 0, piece = kNone;  // found: which one, and in which room it belongs
    int pays = 0;
    bool doubled = false;   // it pays that twice
    int chapter = kNone;    // it was the last piece of this one
    bool roomDone = false;  // and of the room
    Owed owed = {};
};

class HomeEvent : public TicketEvent {
public:
    explicit HomeEvent(const HomeContent& content);
    const HomeContent& content;
    static constexpr int kIconLesson = 2;  // the slot of the lesson at its icon

    void startPeriod();
    // An older game kept a piece for a pop-up, and a finished room for another. What was left there is placed and paid.
    void mend();
    // For pictures and tests: so many pieces of a room are found, and the next one lies there with only one cover left.
    void stand(int room, int found, bool lastCover = false);

    int room();
    const HomeRoom& roomNow() { return content.rooms[static_cast<std::size_t>(room())]; }
    int found();           // pieces of the present room
    int placed(int room);  // pieces that stand there
    int chapter();         // of the present room
    int inChapter();       // pieces found since it began

    HomeBoard board();
    engine::Vec2 middleOf(int cell, int size) const;
    std::optional<Uncovered> uncover(int cell);  // nothing: covered no longer, or no ticket

    // The shop's free packs. Who has taken both can buy the next pack.
    std::vector<Item> freeGoods() const;  // of both
    void unlockFreePacks();
    bool unlocked();
    bool taken(int pack);
    Owed take(int pack);  // nothing when it is locked or taken
    void bringHome();     // the period is over: all that are unlocked

private:
    int coinsBelow();
    void find(Uncovered& found);
    void finish(Uncovered& last, const HomeRoom& room);
    void cover();
    int fits(const HomePiece& piece);
};

std::string pieceName(const HomeRoom& room, int piece, char between = '_');  // "living_09"

template <class Home>
struct HomeRules : TicketRules<Home> {
    static void reset() { Home::event.startPeriod(); }
    static void bringHome() { Home::event.bringHome(); }
    static constexpr int kPrice = 1;
};

struct ContributionPandaHome : HomeRules<ContributionPandaHome> {
    static constexpr TimedEvent kEvent{EActivitiesType::PandaHome, 31, 7 * 86400, ""};
    static HomeEvent event;
};

struct LayerDecorateRoll : HomeRules<LayerDecorateRoll> {
    static constexpr TimedEvent kEvent{EActivitiesType::DecorateHome, 31, 5 * 86400, ""};
    static HomeEvent event;
};
