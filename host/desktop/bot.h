// A player that needs no hands: it plays a level by touches, without a window.
#pragma once

#include "engine/geometry.h"
#include "host/desktop/level_run.h"

#include <cstdint>
#include <filesystem>
#include <random>

namespace host {

// Smart: looks for the shot that does most, with the loaded bubble or the next one, also off the walls. Wild: shoots
// anywhere.
enum class BotKind { Smart, Wild };

class Bot {
public:
    explicit Bot(BotKind kind, std::uint32_t seed = 1) : kind_(kind), chance_(seed) {}
    void shoot(LevelRun& run);  // one shot; the run has settled

private:
    BotKind kind_;
    std::mt19937 chance_;
};

struct BotResult {
    LevelRun::End end = LevelRun::End::None;  // None: the level got stuck, or has no board
    int shots = 0, coins = 0;
};

// One try at a level, as a player's first one. With `shots` above 0 it has that many, whatever the level gives.
BotResult botPlays(int level, BotKind kind, std::uint32_t seed, int shots = 0);

struct BotOptions {
    int level = 0, tries = 5;
    std::uint32_t seed = 1;
    BotKind kind = BotKind::Smart;
    std::filesystem::path content;
};

// Prints how each try ended. 0 when one of them won.
int playBot(const BotOptions& options);

}  // namespace host
