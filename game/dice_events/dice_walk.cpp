/*
 * Draws rolls by chance and moves a token along them. throwDice() makes the faces and where the
 * dice come to lie, goOn() appends steps with their pay, and rollDice() joins both. The way is
 * complete before walk() gets it, so the token replays squares that are already decided.
 */
#include "game/dice_events/dice_walk.h"

#include "engine/chance.h"
#include "game/shell/sound.h"

#include <numeric>

using namespace engine;

int DiceRoll::sum() const {
    return std::accumulate(dice.begin(), dice.end(), 0, [](int sum, const Die& die) { return sum + die.face; });
}

int DiceRoll::earned() const {
    return std::accumulate(way.begin(), way.end(), 0, [](int sum, const DiceStep& step) { return sum + step.pay; });
}

DiceRoll throwDice(const DiceBoard& board, int from, std::span<const int> given) {
    DiceRoll roll{.from = from};
    // Given faces come first and chance fills up the rest; if more are given than the board
    // throws, they all stay.
    for (int face : given) roll.dice.push_back({face});
    while (std::ssize(roll.dice) < board.dice) roll.dice.push_back({board.faces[chance::rand() % board.faces.size()]});
    for (DiceRoll::Die& die : roll.dice) {
        constexpr int spread = 25;
        const int x = chance::rand() % spread, y = chance::rand() % spread;
        die.aside = {static_cast<float>(x), static_cast<float>(y)};
    }
    return roll;
}

void goOn(const DiceBoard& board, DiceRoll& roll, int steps) {
    // landing() reads the step that was added last, so each step goes on from there: on 20
    // squares, 3 steps from 18 give 19, 0 and 1.
    while (steps-- > 0)
        roll.way.push_back({(roll.landing() + 1) % board.squares, chance::rand() % board.payKinds + board.leastPay});
}

DiceRoll rollDice(const DiceBoard& board, int from) {
    DiceRoll roll = throwDice(board, from);
    goOn(board, roll, roll.sum());
    return roll;
}

void walk(Node& token, const DiceBoard& board, std::span<const DiceStep> way,
          const std::function<Vec2(int square)>& placeOf, std::function<void(const DiceStep&)> stepped,
          std::function<void()> ended) {
    std::vector<Action> jumps;
    for (std::size_t i = 0; i < way.size(); ++i) {
        const DiceJump jump = board.jump(i, way.size());
        if (!jump.sound.empty()) jumps.push_back(call([sound = jump.sound] { playSoundHit(sound, false); }));
        jumps.push_back(jumpTo(jump.seconds, placeOf(way[i].square), jump.high, 1));
        jumps.push_back(call([stepped, step = way[i]] { stepped(step); }));
    }
    // With an empty way this is the only action, so `ended` is still called.
    jumps.push_back(call(std::move(ended)));
    token.run(sequence(std::move(jumps)));
}
