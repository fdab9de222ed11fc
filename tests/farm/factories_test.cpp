// Factories work through their places, one product after the other, whoever looks and whenever.
#include "game/farm/factories.h"

#include "tests/economy/player.h"

namespace {

struct Factories : Player {
    void SetUp() override {
        Player::SetUp();
        WineDataCladsds::factoryDbmsSetup(0);
    }

    // Bread takes 10 minutes, pancakes 20, a cake 30.
    static void put(std::vector<FactorySlot> slots, int started) {
        FactoryRow row(0);
        row.slots = std::move(slots);
        row.started = started;
        row.save();
    }
};

TEST_F(Factories, FinishWhatIsDueOneAfterTheOther) {
    constexpr int t = 1'000'000, minute = 60;
    const struct {
        std::vector<FactorySlot> slots;
        int started, now, finished, startedThen;
    } cases[] = {
        {{{0, false}, {1, false}, {2, false}}, t, t + 10 * minute - 1, 0, t},
        {{{0, false}, {1, false}, {2, false}}, t, t + 31 * minute, 2, t + 30 * minute},
        {{{0, false}, {1, false}, {2, false}}, t, t + 600 * minute, 3, t + 60 * minute},
        {{{0, true}, {1, true}, {2, false}}, t, t + 31 * minute, 3, t + 30 * minute},
        {{{0, false}}, t + 5000, t, 0, t},  // the clock was set back
        {{{0, false}}, 0, t, 0, t},
    };
    for (const auto& [slots, started, now, finished, startedThen] : cases) {
        SCOPED_TRACE(now - t);
        put(slots, started);
        finishDue(0, now);
        const FactoryRow row(0);
        EXPECT_EQ(row.finished(), finished);
        EXPECT_EQ(row.started, startedThen);
        EXPECT_EQ(row.slots.size(), slots.size());
    }
}

}  // namespace
