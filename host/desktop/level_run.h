// One level played without a window: by touches, and as fast as the processor steps it.
#pragma once

#include "engine/geometry.h"
#include "engine/touch.h"

class LayerWordShooter;

namespace host {

class LevelRun {
public:
    enum class End { None, Won, Lost };

    explicit LevelRun(int level);  // the player's current level from now on
    ~LevelRun();
    LevelRun(const LevelRun&) = delete;
    LevelRun& operator=(const LevelRun&) = delete;

    LayerWordShooter* shooter() const { return shooter_; }  // null: the level has no board
    End end() const { return end_; }                        // known once all coins are counted
    int ends() const { return ends_; }                      // how often the level said that it is over

    // Steps until the player may shoot or the level is over. False when neither comes within a minute of play.
    // `wholeEnd` false: over as soon as the goal is met, before the shots that are left have become coins.
    bool settle(bool wholeEnd = true);

    // A finger that comes down, and lifts, so far from the loaded shot.
    static void shoot(engine::Vec2 towards);
    static void swap();  // a tap on the shooter
    static void finger(engine::TouchKind kind, engine::Vec2 fromShooter, int id = 0);

private:
    LayerWordShooter* shooter_ = nullptr;
    End end_ = End::None;
    int ends_ = 0;
};

}  // namespace host
