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

DiceRoll rollDice(const DiceBoard& board, int from) {
    DiceRoll roll;
    for (int i = 0; i < board.dice; ++i) roll.dice.push_back({chance::rand() % board.sides + 1, {}});
    for (DiceRoll::Die& die : roll.dice) {
        constexpr int spread = 25;
        const int x = chance::rand() % spread, y = chance::rand() % spread;
        die.aside = {static_cast<float>(x), static_cast<float>(y)};
    }
    roll.way.push_back({from, 0});
    goOn(board, roll, roll.sum());
    roll.way.erase(roll.way.begin());
    return roll;
}

void goOn(const DiceBoard& board, DiceRoll& roll, int steps) {
    while (steps-- > 0)
        roll.way.push_back({(roll.landing() + 1) % board.squares, chance::rand() % board.payKinds + board.leastPay});
}

void walk(Node& token, const DiceBoard& board, std::span<const DiceStep> way,
          const std::function<Vec2(int square)>& placeOf, std::function<void(const DiceStep&)> stepped,
          std::function<void()> ended) {
    std::vector<Action> jumps;
    for (const DiceStep& step : way) {
        jumps.push_back(call([] { playSoundHit("ob_ice_high", false); }));
        jumps.push_back(jumpTo(board.step, placeOf(step.square), board.high, 1));
        jumps.push_back(call([stepped, step] { stepped(step); }));
    }
    jumps.push_back(call(std::move(ended)));
    token.run(sequence(std::move(jumps)));
}
