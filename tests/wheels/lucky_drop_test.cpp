// The ball's way through the tower, and a drop that is killed anywhere.
#include "game/shell/values.h"
#include "game/wheels/lucky_drop_screens.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

using Drop = DropRules;

// Cross and box bring all chance: each moment ends in a slot, and all slots are reached.
TEST(BallFall, EndsInASlotAtEachMoment) {
    // One counter for each of the nine slots, filled below to show that chance spreads over all of
    // them.
    std::vector<int> often(9);
    // Moments are counted in sixtieths and divided again below, so steps of 28 take the start time
    // from 0 up to kRepeats by about 0.47 each.
    for (int moment = 0; moment < 60 * Fall::kRepeats; moment += 28) {
        const Fall fall = Fall::from(moment / 60.0);
        // This one has to stop the test, because the slot is used as an index two lines further
        // down.
        ASSERT_TRUE(fall.slot >= 0 && fall.slot < 9) << moment;
        EXPECT_LT(fall.landed, 20);
        ++often[static_cast<std::size_t>(fall.slot)];
        // Neighbouring points of the way stay less than 30 apart, so the ball is never seen to
        // jump.
        for (std::size_t i = 1; i < fall.way.size(); ++i) EXPECT_LT((fall.way[i] - fall.way[i - 1]).length(), 30);
    }
    for (int slot = 0; slot < 9; ++slot) EXPECT_GT(often[static_cast<std::size_t>(slot)], 1) << slot;
    EXPECT_EQ(Fall::from(3).way, Fall::from(3).way);
}

// The last part is only 1 or 0, for whether the end lies more than 60 seconds ahead, so seconds
// that pass between two calls seldom change the text.
std::string state() {
    return std::to_string(Drop::freeDrops()) + " " + std::to_string(Drop::ticket()) + " " +
           std::to_string(DeliciousDefaultInt("unlimitied_live_end_time") > getAllUneasy() + 60);
}

// Both amounts are passed as the wanted count less the present one: seed 5 with one free drop
// gives 2 - 1 = 1. What an earlier round left behind therefore does not matter.
void prepare(int seed) {
    Drop::kEvent.letRun(90000);
    Drop::MovingDrop(seed % 3 - Drop::freeDrops());
    ItemCoinsWrite_only::changeModeling(Drop::kPrice - ItemCoinsWrite_only::count());
}

}  // namespace

TEST_F(EventPlays, LuckyDrop) {
    keepTheirWorth({.state = state,
                    .prepare = prepare,
                    .open = [](Node&) { stage::replace(std::make_unique<GameForwardingScene>()); },
                    .play = [] { tap("footer/drop"); },
                    .tellsTheTruth = [] { EXPECT_EQ(shown("drop/free/Text"), std::to_string(Drop::freeDrops())); },
                    .goesOn =
                        [] {
                            // Read before the tap, which may change both.
                            const int drops = Drop::freeDrops(), coins = ItemCoinsWrite_only::count();
                            tap("footer/drop");
                            EXPECT_TRUE(Drop::freeDrops() == drops - 1 || coins >= Drop::kPrice || isOpen("store"));
                        }});
}

TEST_F(Player, FiveTicketsAndFourLikesBringADrop) {
    Drop::kEvent.letRun(90000);
    for (int level = 0; level < 5; ++level) EXPECT_TRUE(Drop::credit());
    EXPECT_EQ(Drop::freeDrops(), 1);
    EXPECT_EQ(Drop::ticket(), 0);
    for (int like = 1; like <= 4; ++like) {
        // Only the fourth like reports a drop, and right after each like the next one is refused.
        EXPECT_EQ(Drop::like(), like == 4);
        EXPECT_FALSE(Drop::mayLike());
        // Puts the stored time three hours into the past, so that the next like counts without
        // waiting.
        setDefaultCent("JackpotGoodTime", getAllUneasy() - 3 * 3600);
    }
    EXPECT_EQ(Drop::freeDrops(), 2);
    setDefaultCent("JackpotGoodTime", getAllUneasy() + 90000);  // the clock was set back
    EXPECT_TRUE(Drop::mayLike());
}
