// A player that needs no hands: it plays a level by touches, without a window.
#pragma once

#include "engine/geometry.h"
#include "host/desktop/level_run.h"

#include <cstdint>
#include <filesystem>
#include <random>

namespace host {

// Smart: looks for the two shots that do most together, also off the walls. Casual: plays like someone on a bus, one
// shot at a time, with a finger that trembles. Wild: shoots anywhere. Clumsy: does as little as can be done.
enum class BotKind { Smart, Casual, Wild, Clumsy };

class Bot {
public:
    explicit Bot(BotKind kind, std::uint32_t seed = 1) : kind_(kind), chance_(seed) {}
    void shoot(LayerWordShooter& shooter);  // once; it waits for a shot

private:
    BotKind kind_;
    std::mt19937 chance_;
};

// The game's content, a fixed clock, and a folder of its own instead of the player's data, gone with this.
class BotGround {
public:
    explicit BotGround(const std::filesystem::path& content);
    ~BotGround();
    BotGround(const BotGround&) = delete;
    BotGround& operator=(const BotGround&) = delete;

private:
    std::filesystem::path folder_;
};

// A new player, a set clock, and chance from its start: what follows is the same for each seed, whatever was played
// before.
void beginAnew(std::uint32_t seed);

struct BotResult {
    LevelRun::End end = LevelRun::End::None;  // None: the level got stuck, or has no board
    int shots = 0, coins = 0;
};

// What came before a try: the game makes levels harder after wins in a row, and easier after losses.
struct BotPast {
    int losses = 0;  // of this level
    int wins = 0;    // in a row
    int harder = 0;  // percent, when this level was lost after them
};

// One try at a level, as a player's first one, or with a past. With `shots` above 0 it has that many, whatever
// the level gives.
BotResult botPlays(int level, BotKind kind, std::uint32_t seed, int shots = 0, BotPast past = {});

struct BotOptions {
    int level = 0, tries = 5;
    std::uint32_t seed = 1;
    BotKind kind = BotKind::Smart;
    BotPast past = {};  // of each try
    int answer = 0;     // of the phone: which levels 11 to 20 it gets
    std::filesystem::path content;
};

// Prints how each try ended. 0 when one of them won.
int playBot(const BotOptions& options);

}  // namespace host
