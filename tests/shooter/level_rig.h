// A level from a few letters, played by real touches on stepped time. A board is written row by row from the top:
// "rrr.b/gg" are three red bubbles, a gap and a blue one, and two green ones below. An upper case letter holds a gem.
// The other kinds have letters, too: level_rig.cpp tells which.
#pragma once

#include "host/desktop/level_run.h"

#include "game/shooter/shooter.h"

#include <memory>
#include <string>
#include <vector>

class LevelRig {
public:
    struct Setup {
        int mode = LevelMode::ClearBubbles;
        int shots = 10;
        int number = 21;        // the level's; it says how much the game helps
        const char* next = "";  // the colours that come next, as letters
        int columns = 11;       // of the rows that have one more
        bool tall = false;      // the screen
        int lives = 0;          // of the boss in an OctopusBoss level
    };
    explicit LevelRig(const std::string& board) : LevelRig(board, Setup{}) {}
    LevelRig(const std::string& board, const Setup& setup);  // settled: ready for the first shot

    LayerWordShooter* operator->() const { return run().shooter(); }
    LayerWordShooter& operator*() const { return *run().shooter(); }
    host::LevelRun& run() const { return *run_; }

    void load(char colour, std::size_t place = 0);  // into the queue
    // Aims so that the shot lands in this cell; the test fails when no aim does.
    engine::Vec2 aimAt(PlateIdx cell);
    void shootAt(PlateIdx cell) { run().shoot(aimAt(cell)); }
    void settle();  // the test fails when the turn does not end

    std::string board() const;
    std::string queue() const;
    int shotsLeft() const;
    static std::vector<std::string> heard();  // since the last call, by the names of the sounds

private:
    void placeKinds(const std::string& board);
    void clearUnwritten(const std::string& board);
    std::unique_ptr<host::LevelRun> run_;
};

// What must hold whenever no turn is running. Empty, or the first thing that is wrong.
std::string faultOfBoard(const LayerWordShooter& shooter);
