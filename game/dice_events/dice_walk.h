// Dice carry a token over a board: what all dice games share. What the squares give is each game's own.
#pragma once

#include "engine/node.h"

#include <functional>
#include <span>
#include <string_view>
#include <vector>

inline constexpr int kCommonDie[] = {1, 2, 3, 4, 5, 6};

// How the token gets to the next square.
struct DiceJump {
    float seconds, high;
    std::string_view sound = "ob_ice_high";
};

// A board: one row for each game.
struct DiceBoard {
    int dice;                    // how many are thrown
    std::span<const int> faces;  // of each
    int squares;                 // in the ring
    int leastPay, payKinds;      // what a step earns: chance adds up to payKinds - 1 to the least
    DiceJump (*jump)(std::size_t step, std::size_t steps);
};

struct DiceStep {
    int square, pay;
    bool operator==(const DiceStep&) const = default;
};

// The whole roll, drawn at the tap. Screens show it and draw nothing themselves.
struct DiceRoll {
    struct Die {
        int face;
        engine::Vec2 aside = {};  // how far from its place it comes to lie
    };
    int from = 0;
    std::vector<Die> dice = {};
    std::vector<DiceStep> way = {};

    int sum() const;     // of the faces
    int earned() const;  // on the way
    int landing() const { return way.empty() ? from : way.back().square; }
};

// The dice fall, and nobody walks yet. With `given`, they show these faces.
DiceRoll throwDice(const DiceBoard& board, int from, std::span<const int> given = {});
void goOn(const DiceBoard& board, DiceRoll& roll, int steps);  // from where it ended
DiceRoll rollDice(const DiceBoard& board, int from);           // both: as many steps as the dice say

// The token goes from square to square. `stepped` is called on each of them, `ended` after the last.
void walk(engine::Node& token, const DiceBoard& board, std::span<const DiceStep> way,
          const std::function<engine::Vec2(int square)>& placeOf, std::function<void(const DiceStep&)> stepped,
          std::function<void()> ended);
