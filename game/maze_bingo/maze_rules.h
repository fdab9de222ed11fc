// The Garden Maze: for nine days a panda looks for the gate in a garden full of clouds. Each jump costs a move and
// clears the clouds around it. What it finds is the player's when he takes it home at a gate; going on risks it. Planks
// from pumpkins build a fair.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/events/event_panels.h"
#include "game/events/ticket_event.h"
#include "game/events/timed_event.h"
#include "game/maze_bingo/maze_boards.h"

#include <array>
#include <optional>
#include <vector>

// How the panda stands, as it is stored.
enum class NPCMoveType {
    LeftWalk,
    RightWalk,
    UpWalk,
    DownWalk,
    LeftDie,  // 4 to 7: asleep, since no moves are left
    RightDie,
    UpDie,
    DownDie,
    LeftIdle,
    RightIdle,
    UpIdle,
    DownIdle
};

// What a jump brought. All of it is stored in that frame; the screen shows it.
struct MazeStep {
    MazeCell from, to;
    int tickets = 0;                     // the first jump of a run pays for it
    MazeKind on = MazeKind::Path;        // what lay there, and is gone now
    Item found = {};                     // in it; at the last gate the coins for it
    std::vector<MazeCell> cleared = {};  // clouds
    bool gate = false, asleep = false;
};

struct MazeHome {  // what was taken home
    OwedGoods finds;
    int stashed = 0;  // so many pumpkins went into the stash, too
};

// The rules. They run without a screen.
struct LayerHotelMaze : TicketRules<LayerHotelMaze> {
    static constexpr TimedEvent kEvent{EActivitiesType::PandaMaze, 31, 9 * 86400, ""};
    static constexpr int kLevels = 3, kFinds = 6, kMovesInLevel = 10, kStash = 12, kPrice = 30;
    static TicketEvent event;

    static void reset();  // a new period
    static void bringHome();
    static int BusinessLevelNeededTicket() { return kPrice; }
    static bool hasEnoughEnum() { return event.tickets() >= BusinessLevelNeededTicket(); }

    static void changeGrantBackupLifeCount(int n);        // moves
    static void changePandaDifferenceBeeperCount(int n);  // pumpkins
    static void changeDefaultPrimitiveCandyCount(int n);  // planks
    static void changeNationalStashCount(int n);          // pumpkins in the stash; below 0 empties it
    static int pumpkins();
    static int stash();
    static bool stashFull() {
        return getLeftLinkage() > 0 && stash() >= kStash;
    }  // for sale then, and before that for more
    static bool stashHalfFull() { return getLeftLinkage() > 0 && stash() >= kStash / 2 && stash() < kStash; }
    static int planks();

    // --- a run ---
    static bool started();  // it has been paid for
    static int level();     // 0 to 2
    static int moves();
    static bool atGate();         // and the player has not yet said whether he goes on
    static bool asleep();         // no moves are left
    static NPCMoveType facing();  // LeftIdle to DownIdle
    static std::vector<Item> finds();
    static int coinsFor(int level);  // for going on from there, or for the last gate

    // The garden of the run. Before its first jump each deal is another one.
    static MazeBoard deal();
    static MazeCell panda(const MazeBoard& board);
    static bool cleared(MazeCell cell);
    static bool lies(const MazeBoard& board, MazeCell cell);  // a find that was not taken yet
    // Nothing, when the panda cannot jump there.
    static std::optional<MazeStep> step(const MazeBoard& board, MazeCell to);

    // At the gate, and nothing anywhere else.
    static std::optional<MazeHome> collect();
    static std::optional<MazeBoard> goOn();  // the next level; its coins are among the finds
    // Asleep.
    static int reviveCost();
    static bool revive();  // false: too few tickets
    static void giveUp();

    static OwedGoods openPumpkin();

    static int guideFollow();  // the next lesson
    static void ServerGuideIndex(int step);

    // For pictures and tests: a paid run has come to this maze and level, and the panda to this cell.
    static void stand(int maze, int level, MazeCell panda, MazeCell gate);
    static void find(Item item);  // into the list of finds
};
