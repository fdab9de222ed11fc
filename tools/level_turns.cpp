/*
 * Hashes each name and adds the level to get a fixed number, then gives every level in the list to
 * the highest number among the names that are not resting.
 */
#include "tools/level_turns.h"

#include "tools/level_board.h"

namespace levels {

std::uint32_t ticket(int level, const std::string& name) {
    std::uint64_t hash = 0xCBF29CE484222325ull;
    for (char letter : name) hash = (hash ^ static_cast<unsigned char>(letter)) * 0x100000001B3ull;
    return Dice(hash + static_cast<std::uint64_t>(level)).next();
}

Turns::Turns(const std::vector<int>& levels, const std::vector<std::string>& names, int rest) {
    std::vector<int> freeFrom(names.size());
    int played = 0;
    for (int level : levels) {
        std::size_t best = 0;
        std::uint32_t highest = 0;
        for (std::size_t who = 0; who < names.size(); ++who) {
            // When all of them rest, nobody beats 0 and the first name is drawn.
            const std::uint32_t his = freeFrom[who] > played ? 0 : ticket(level, names[who]);
            if (his <= highest) continue;
            highest = his;
            best = who;
        }
        drawn_[level] = static_cast<int>(best);
        // With a rest of 2, the winner of the first level gets 1 + 2 = 3, sits out the next two
        // and may win the fourth.
        freeFrom[best] = ++played + rest;
    }
}

}  // namespace levels
