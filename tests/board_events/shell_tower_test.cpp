// Where the ghost is, what a climb costs and pays, and a pick that is killed anywhere.
#include "game/board_events/shell_tower_screen.h"
#include "game/shell/values.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

using Tower = TowerRules;

// Writes the two saved numbers directly, so a test can stand on any floor without picking its way
// there. A caughtAt of -1 lies below the lowest floor.
void begin(int floor, int caughtAt) {
    Tower::kEvent.letRun(200000);
    setDefaultCent("shell_floor", floor);
    setDefaultCent("ghost_floor", caughtAt);
}

TEST_F(Player, TheGhostIsNeverEarlyAndNeverAwayForLong) {
    // The ghost must come six floors after the last catch: 5 - (-1) and 16 - 10 are both 6. The
    // early bound differs: 13 is three floors past 10 and may be caught, while 3 is four past -1
    // and may not.
    constexpr struct {
        int floor, caughtAt;
        bool mayBe, mustBe;
    } cases[] = {{0, -1, false, false},  {3, -1, false, false},  {4, -1, true, false},  {5, -1, true, true},
                 {11, 10, false, false}, {12, 10, false, false}, {13, 10, true, false}, {16, 10, true, true}};
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::Message() << "floor " << one.floor << ", caught at " << one.caughtAt);
        int caught = 0;
        constexpr int tries = 200;
        for (int seed = 0; seed < tries; ++seed) {
            // A pick moves the floor or catches, so the same start is written again for each try.
            // The seed only chooses among shells 0 to 3.
            begin(one.floor, one.caughtAt);
            const auto pick = Tower::pick(seed % 4);
            ASSERT_TRUE(pick);
            EXPECT_EQ(std::ranges::count(pick->contents, Tower::kGhost), 1);
            // The negated flag counts as 1, so an uncaught pick from 4 ends on 5 and a caught one
            // stays on 4.
            EXPECT_EQ(Tower::floor(), one.floor + !pick->caught);
            caught += pick->caught;
        }
        if (!one.mayBe) {
            EXPECT_EQ(caught, 0);
        }
        if (one.mustBe) {
            EXPECT_EQ(caught, tries);
        }
    }
}

TEST_F(Player, AClimbIsPaidAndPaysOnce) {
    Tower::kEvent.letRun(200000);
    Tower::reset();
    for (int level = 0; level < 3; ++level) EXPECT_TRUE(Tower::credit());
    EXPECT_EQ(Tower::price(), 14000);
    ItemCoinsWrite_only::changeModeling(13999 - ItemCoinsWrite_only::count());
    EXPECT_FALSE(Tower::start());
    ItemCoinsWrite_only::changeModeling(1);
    EXPECT_TRUE(Tower::start());
    EXPECT_FALSE(Tower::start());
    EXPECT_EQ(ItemCoinsWrite_only::count(), 0);
    // The balance is 0 here, so the first treat must succeed without coins. The second has a price
    // and is refused.
    EXPECT_TRUE(Tower::treat());
    EXPECT_EQ(Tower::treatPrice(), 15000);
    EXPECT_FALSE(Tower::treat());
    // One floor after a catch is too soon for the ghost, so this pick is sure to climb.
    begin(28, 27);
    ASSERT_FALSE(Tower::pick(0)->caught);
    EXPECT_FALSE(Tower::pick(0));  // the top
    const std::vector<Item> prizes = Tower::found(true);
    const int coins = std::ranges::find(prizes, GameItem::Coins, &Item::item)->count;
    EXPECT_GE(coins, Tower::kTopPrize + 1500);
    while (Tower::credit()) {
    }
    Tower::collect();
    EXPECT_EQ(Tower::playable(), 1) << "levels won meanwhile pay for the next climb";
    // The start left 0 coins, so the balance must equal the prize exactly.
    EXPECT_EQ(ItemCoinsWrite_only::count(), coins);
    EXPECT_TRUE(Tower::found().empty());
    EXPECT_EQ(Tower::floor(), -1);
}

// What lies in a shell also hangs on the second in which it is picked.
std::string state() { return std::to_string(Tower::floor()) + " " + std::to_string(Tower::found().size()); }

}  // namespace

TEST_F(EventPlays, ShellTower) {
    keepTheirWorth({.state = state,
                    .prepare =
                        [](int seed) {
                            Tower::giveUp();
                            // Seed 5 gives floor 5 with a catch on 4. That distance of one keeps
                            // the ghost away from the first pick.
                            begin(seed % 29, seed % 29 - 1);
                        },
                    .open = [](Node& scene) { showScreen<LayerDiningroomBoard>(scene); },
                    .play = [] { tap("bay/shell2/hold"); },
                    .tellsTheTruth =
                        [] {
                            const Node* lit = stage::scene()->find("bay/tray/place1");
                            EXPECT_EQ(!lit->children().empty(), !Tower::found().empty());
                        },
                    .goesOn =
                        [] {
                            if (Tower::floor() == Tower::kTop) return;
                            const std::string before = state();
                            tap("bay/shell1/hold");
                            // A catch leaves the floor as it was, so the state may look unchanged.
                            // The saved ghost floor then proves that the tap counted.
                            EXPECT_TRUE(state() != before || DeliciousDefaultInt("ghost_floor") == Tower::floor());
                        }});
}
