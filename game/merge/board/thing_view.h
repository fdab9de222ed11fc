// One thing on the merge board as the player sees it: its picture, and what it wears: a bubble, a glow, a clock.
#pragma once

#include "engine/sprite.h"
#include "game/merge/board/merge_board.h"
#include "game/shell/flight.h"

class MergeThing : public engine::Node {
public:
    static constexpr float kSize = 0.59f;  // of its picture

    MergeThing();
    void show(const MergeBoard& board, MergeCell cell);
    void showMatch(bool on);  // it would merge with what the player holds
    void swell(bool on);      // and that is above it now

    // Wherever it is, and whatever it is doing, it comes to its cell.
    void settle(engine::Vec2 home);
    void lift(bool held);
    void rise(engine::Vec2 home);  // two have become a better one; the picture is that already
    void doTipsArrive();
    void arrive(const Flight& flight, std::function<void()> landed);
    bool onTheWay() const;  // nobody can take it up yet

private:
    void wear(const char* layout, bool on, int z = 1);

    engine::Sprite* picture_;
    engine::Sprite* match_;
};
