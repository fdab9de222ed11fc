/*
 * Climbs the adventure pass and checks its levels, tasks, prizes and VIP. The fixture begins each
 * test as a new player at level 40 with a fresh pass. Progress takes one road: events are counted
 * for a task, a credit makes the counts stick, and settling pays finished tasks as stars, which
 * raise the level. The pass keeps its state in static functions and a stored record, so a reset
 * comes before every case that must start clean.
 */
#include "game/offers/adventure.h"

#include "engine/chance.h"
#include "engine/clock.h"
#include "game/levels/current_level.h"
#include "tests/new_player.h"

using namespace engine;
using Pass = RetellAdventurePass;

class Adventure : public NewPlayer {
protected:
    Adventure() {
        LevelXmlSyntax::SickLevel(40);
        Pass::reset();
    }
    static void finish(int slot) {
        Pass::changeTempAddProgrammer(Pass::task(slot).type, Pass::task(slot).target);
        Pass::credit(0, 0);
    }
    // The 5000 stars are far above the 1060 that reach the top of stage 1. The surplus is lost: in
    // stage 2, 70 further stars give level 2 with 20 left.
    static void secondStage() {
        Pass::setVip({});
        Pass::climb(5000);
        Pass::claim();
    }
};

TEST_F(Adventure, StarsLeadUp) {
    // In stage 1 the first two levels take 60 stars, so 70 give level 3 with 10 over. In stage 2
    // the rows fit a tenth level at 2400 and a chest for every 1000 after it: 3300 + 250 leaves
    // 150 beyond the first chest.
    static constexpr struct {
        int stage, had, won, level, stars, chests;
        bool top;
    } cases[] = {
        {1, 0, 19, 1, 19, 0, false},     {1, 0, 70, 3, 10, 0, false},       {1, 110, 60, 4, 50, 0, false},
        {1, 860, 199, 9, 199, 0, false}, {1, 1010, 100, 10, 0, 0, true},    {1, 1060, 500, 10, 0, 0, true},
        {2, 0, 70, 2, 20, 0, false},     {2, 3300, 250, 11, 150, 1, false}, {2, 2400, 3000, 13, 0, 3, false},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << "stage " << each.stage << ": " << each.had << " and " << each.won);
        Pass::reset();
        if (each.stage == 2) secondStage();
        Pass::climb(each.had);
        Pass::climb(each.won);
        EXPECT_EQ(Pass::stage(), each.stage);
        EXPECT_EQ(Pass::level(), each.level);
        EXPECT_EQ(Pass::stars(), each.stars);
        EXPECT_EQ(Pass::chests(), each.chests);
        EXPECT_EQ(Pass::top(), each.top);
    }
}

TEST_F(Adventure, TasksCountWhenTheLevelIsWonAndArePaidOnce) {
    const AdventureTask task = Pass::task(0);
    Pass::changeTempAddProgrammer(task.type, task.target);
    // Counts that have not been credited are dropped here, so the credit that follows finds
    // nothing to keep.
    Pass::loseFestivalData();
    Pass::credit(0, 0);
    EXPECT_LT(Pass::task(0).progress, task.target) << "the level was lost";

    finish(0);
    EXPECT_TRUE(Pass::taskDone());
    const AdventureRun run = Pass::settle();
    EXPECT_TRUE(run.tasks[0].done());
    const int stars = Pass::stars(), level = Pass::level();
    EXPECT_TRUE(Pass::settle().climbs.empty());
    EXPECT_EQ(Pass::stars(), stars);
    EXPECT_EQ(Pass::level(), level);
    for (int slot = 0; slot < Pass::kTasks; ++slot) {
        EXPECT_FALSE(Pass::task(slot).done());
        // The remainder wraps round, so the last slot is compared with the first.
        EXPECT_NE(Pass::task(slot).type, Pass::task((slot + 1) % Pass::kTasks).type);
    }
}

// No longer drawn, as few levels have them.
TEST_F(Adventure, ATaskForPurpleBubblesGoesUnlessSomeAreCounted) {
    constexpr int type = 10, progress = 16;
    for (int counted : {0, 1}) {
        StateRecord record("adventure_pass_config", 42);
        record.set(type, static_cast<int>(AdventurePassType::PopColour5Bubbles));
        record.set(progress, counted);
        Pass::settle();
        EXPECT_EQ(Pass::task(0).type == AdventurePassType::PopColour5Bubbles, counted > 0);
        EXPECT_EQ(Pass::task(0).progress, counted);
    }
}

TEST_F(Adventure, NewTasksLeaveAllElse) {
    Pass::setVip({});
    Pass::climb(100);
    Pass::claim();
    EXPECT_FALSE(Pass::refresh());
    // One second past 22:00 is enough for new tasks.
    clock::set({2026, 1, 2, 22, 0, 1});
    EXPECT_TRUE(Pass::refresh());
    EXPECT_TRUE(Pass::isVip());
    EXPECT_EQ(Pass::level(), 3);
    EXPECT_TRUE(Pass::takenGolden(2));
    EXPECT_FALSE(Pass::claim());
}

TEST_F(Adventure, VipBoughtBetweenTwoSeasonsBelongsToTheNext) {
    clock::set({2026, 1, 7, 12});
    EXPECT_EQ(Pass::getLeftLinkage(), -1);
    EXPECT_FALSE(Pass::mayStart());
    Pass::setVip({});
    EXPECT_FALSE(Pass::isVip());
    clock::set({2026, 1, 11, 12, 0, 1});
    EXPECT_TRUE(Pass::mayStart());
    Pass::reset();
    EXPECT_TRUE(Pass::isVip());
    Pass::reset();
    EXPECT_FALSE(Pass::isVip()) << "one season";
}
