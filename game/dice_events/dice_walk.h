// Dice carry a token over a board: what all dice games share. What the squares give is each game's own.
#pragma once

#include "engine/node.h"

#include <functional>
#include <span>
#include <vector>

// A board: one row for each game.
struct DiceBoard {
    int dice, sides;         // how many are thrown, and the highest number on them
    int squares;             // in the ring
    int leastPay, payKinds;  // what a step earns: chance adds up to payKinds - 1 to the least
    float step, high;        // how long a jump takes, and how high it is
};

struct DiceStep {
    int square, pay;
    bool operator==(const DiceStep&) const = default;
};

// The whole roll, drawn at the tap. Screens show it and draw nothing themselves.
struct DiceRoll {
    struct Die {
        int face;
        engine::Vec2 aside;  // how far from its place it comes to lie
    };
    std::vector<Die> dice;
    std::vector<DiceStep> way;

    int sum() const;     // of the faces
    int earned() const;  // on the way
    int landing() const { return way.back().square; }
};

DiceRoll rollDice(const DiceBoard& board, int from);
void goOn(const DiceBoard& board, DiceRoll& roll, int steps);  // from where it ended

// The token jumps from square to square. `stepped` is called on each of them, `ended` after the last.
void walk(engine::Node& token, const DiceBoard& board, std::span<const DiceStep> way,
          const std::function<engine::Vec2(int square)>& placeOf, std::function<void(const DiceStep&)> stepped,
          std::function<void()> ended);
