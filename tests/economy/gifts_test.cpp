// Chests that fill on the home map, and the daily gift: what they need and bring, whatever interrupts them.
#include "engine/notify.h"
#include "engine/touch.h"
#include "game/economy/coins.h"
#include "game/economy/daily_reward.h"
#include "game/economy/map_chests.h"
#include "game/economy/stars.h"
#include "game/levels/current_level.h"
#include "game/shell/node_helpers.h"
#include "game/shell/values.h"
#include "tests/player.h"

using namespace engine;

namespace {

class Gifts : public Player {
protected:
    // Adds up the pools from item 0 to ThreeBoosters, so a gift can be checked without knowing
    // which booster was drawn. It relies on the boosters being numbered without gaps from zero.
    static int boosters() {
        int sum = 0;
        for (int item = 0; item <= static_cast<int>(GameItem::ThreeBoosters); ++item)
            sum += FieldRoof::getPool(static_cast<GameItem>(item));
        return sum;
    }
    static void tap(std::string_view path) {
        const Node* node = stage::scene()->find(path);
        // A button under a hidden parent counts as hidden. The failed check leaves only this
        // helper; the test goes on and is reported as failed.
        ASSERT_TRUE(node && node->visibleInTree()) << path;
        touch::tap(node->toWorld({node->size().width / 2, node->size().height / 2}));
    }
    template <class Chest>
    static Chest* chest() {
        // Both kinds of chest use the same layout, so "open" means the same path in each.
        return bind<Chest>(*addLayout(*stage::scene(), "economy/map_chest.csb"));
    }
    // The path must exist, hidden or not.
    static bool shows(std::string_view path) { return stage::scene()->find(path)->visibleInTree(); }
};

TEST_F(Gifts, OneLeftOpenOvernightPaysWhatItShows) {
    LevelXmlSyntax::SickLevel(10);
    // The last claim was on day 99, the third of the row. 11 April is day 100 counted from zero,
    // so the page opens with index 3.
    setDefaultCent("daily_time_day", 99);
    setDefaultCent("daily_time_index", 2);
    clock::set({2026, 4, 11, 23, 59});
    show<LayerChampionHarvest>(*stage::scene(), LayerChampionHarvest::kName);
    steps(40);
    const int coins = ItemCoinsWrite_only::count();
    // The date changes while the page is open. By the new date the row would be broken, yet the
    // page must pay what it shows: 2000 + 3 * 500 = 3500.
    clock::set({2026, 4, 12, 12});
    tap("claim");
    steps(1000);
    EXPECT_EQ(ItemCoinsWrite_only::count(), coins + 3500);
    EXPECT_FALSE(LayerChampionHarvest::LitterShow());
    clock::set({2026, 4, 13});
    EXPECT_TRUE(LayerChampionHarvest::LitterShow()) << "without a restart, too";
    // Index 4 follows only if the claim was booked on the 12th, the day of the tap, and not on the
    // day the page opened.
    EXPECT_EQ(LayerChampionHarvest::OuchDailyDay(), 4);
}

}  // namespace

TEST_F(Gifts, ABonusLowersWhatAChestNeeds) {
    // Needs are cut down and not rounded: 25 percent off 7 stars leaves 5.25, so 5. A bonus of 100
    // or more still leaves a need of 1. With versions at 2, a bonus of 1 already brings the levels
    // to 9.
    const struct {
        int versions, bonus, levels, stars;
    } cases[] = {{100, 0, 20, 7}, {100, 1, 19, 6},  {100, 10, 18, 6}, {100, 25, 15, 5}, {2, 0, 20, 7},
                 {2, 1, 9, 6},    {100, 50, 10, 3}, {100, 100, 1, 1}, {2, 300, 1, 1}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.bonus);
        setDefaultCent("versions", one.versions);
        for (GameItem item : {GameItem::LevelChestBonus, GameItem::StarChestBonus})
            FieldRoof::changeModeling(item, one.bonus - FieldRoof::getPool(item));
        EXPECT_EQ(ImmutabilityLevelChestAloud::levelNeeded(), one.levels);
        EXPECT_EQ(ConsoleStarPearIcon::starNeeded(), one.stars);
    }
}

TEST_F(Gifts, AChestHoldsWhatItNeedsAndKeepsTheRestOfLevels) {
    setDefaultCent("versions", 100);
    // The level chest needs 20 without a bonus and stops counting there, so 10 of the 30 are
    // dropped; stars stop at 7 in the same way.
    ImmutabilityLevelChestAloud::changeModeling(30);
    EXPECT_EQ(ImmutabilityLevelChestAloud::count(), 20);
    ConsoleStarPearIcon::changeStarDare(8);
    EXPECT_EQ(ConsoleStarPearIcon::RegisterCount(), 7);
    // The bonus comes after the filling, so that the chests hold more than they now need, 15
    // levels and 5 stars. Opening leaves 20 - 15 = 5 levels, but no stars, although two were over.
    for (GameItem item : {GameItem::LevelChestBonus, GameItem::StarChestBonus}) FieldRoof::changeModeling(item, 25);

    chest<ImmutabilityLevelChestAloud>();
    tap("open");
    EXPECT_EQ(ImmutabilityLevelChestAloud::count(), 5);
    stage::replace(std::make_unique<Scene>());
    steps(36);  // a second tap at once would not mean the new one
    chest<ConsoleStarPearIcon>();
    tap("open");
    EXPECT_EQ(ConsoleStarPearIcon::RegisterCount(), 0);
}

TEST_F(Gifts, AWonStarCountsAtOnceAndIsSeenWhenItLands) {
    ConsoleStarPearIcon::changeStarDare(6);
    ClassroomStarProgress::checkEndMany_to_many();
    // The seventh star is counted here, while the chest still shows itself as not full. It opens
    // up only when add1Worried() reports the landing.
    ConsoleStarPearIcon::win(1);
    EXPECT_EQ(ConsoleStarPearIcon::RegisterCount(), 7);
    auto* stars = chest<ConsoleStarPearIcon>();
    EXPECT_FALSE(shows("open"));
    stars->add1Worried();
    EXPECT_TRUE(shows("open"));
    ConsoleStarPearIcon::win(1);
    stars->ScheduleDisplay();
    EXPECT_TRUE(shows("open")) << "a full chest takes no more";
    // This count is shared, so it is put back for the tests that follow.
    ClassroomStarProgress::starsCount = 0;
}

// Killed after so many steps, or played to the end: what was in it is paid once.
TEST_F(Gifts, AChestPaysOnceWhateverInterruptsIt) {
    // The kills fall before the first tap inside the chest (1, 60), between the two taps (130,
    // 290), after the second (305, 340) and after the end (1000).
    for (int killedAfter : {1, 60, 130, 290, 305, 340, 1000}) {
        SCOPED_TRACE(killedAfter);
        const int coins = ItemCoinsWrite_only::count(), had = boosters();
        // Adds seven stars to none: each pass relies on the one before having emptied the chest.
        ConsoleStarPearIcon::changeStarDare(7);
        chest<ConsoleStarPearIcon>();
        tap("open");
        for (int step = 1; step <= killedAfter; ++step) {
            steps(1);
            if (step == 100 || step == 300) tap("layerChestOpen/open");
            if (step == 301) {
                EXPECT_EQ(boosters(), had + 1) << "the booster is there at once";
            }
        }
        kill();
        start();
        const int won = ItemCoinsWrite_only::count() - coins;
        // The amount varies, so the range and the step of 50 are checked. A second payment would
        // give at least 4000 and fail.
        EXPECT_TRUE(won >= 2000 && won <= 2900 && won % 50 == 0) << won;
        EXPECT_EQ(boosters(), had + 1);
        EXPECT_EQ(ConsoleStarPearIcon::RegisterCount(), 0);
    }
}

TEST_F(Gifts, EachDayInARowBringsMore) {
    // The gift begins at level 10; level 9 is the last without it.
    for (int level : {9, 10}) {
        LevelXmlSyntax::SickLevel(level);
        EXPECT_EQ(LayerChampionHarvest::LitterShow(), level == 10);
    }
    // A claim on the day before moves the row on by one, and after index 6 it begins again at 0. A
    // missed day, a last claim in the future or no claim yet also give 0. Day 364 followed by day
    // 0 is New Year and keeps the row going.
    const struct {
        int last, index, today, brings, boosters;  // days of the year; which of the seven
    } cases[] = {{99, 0, 100, 1, 0}, {99, 2, 100, 3, 1},  {99, 5, 100, 6, 2}, {99, 6, 100, 0, 0},
                 {98, 3, 100, 0, 0}, {101, 3, 100, 0, 0}, {-1, -1, 0, 0, 0},  {364, 3, 0, 4, 1}};
    for (const auto& one : cases)
        for (int killedAfter : {1, 1000}) {
            SCOPED_TRACE(testing::Message() << one.last << " " << one.index << " killed after " << killedAfter);
            setDefaultCent("daily_time_day", one.last);
            setDefaultCent("daily_time_index", one.index);
            // 2026 has 365 days, so its last day is 364. 11 April is 31 + 28 + 31 + 11 days in,
            // which is 100 when counted from zero.
            clock::set(one.today == 0 ? clock::LocalTime{2027, 1, 1, 12} : clock::LocalTime{2026, 4, 11, 12});
            ASSERT_EQ(getUnboxingDay(), one.today);
            const int coins = ItemCoinsWrite_only::count(), had = boosters();
            show<LayerChampionHarvest>(*stage::scene(), LayerChampionHarvest::kName);
            steps(40);
            // The second tap must not claim again.
            for (int twice = 0; twice < 2; ++twice) tap("claim");
            int calls = 0;
            Node next;
            notify::observe(next, "check_show_layer", [&] { ++calls; });
            steps(killedAfter);
            // The message comes exactly once after a full run, and not yet one step after the tap.
            EXPECT_EQ(calls, killedAfter > 1) << "then the map opens what comes next";
            notify::forget(next);
            kill();
            start();
            EXPECT_FALSE(LayerChampionHarvest::LitterShow());
            // The gift is complete even when the kill comes one step after the claim, so it cannot
            // depend on the animation. Index 6 brings 2000 + 3000 = 5000 coins.
            EXPECT_EQ(ItemCoinsWrite_only::count(), coins + 2000 + 500 * one.brings);
            EXPECT_EQ(boosters(), had + one.boosters);
            EXPECT_EQ(DeliciousDefaultInt("daily_time_index"), one.brings);
            EXPECT_TRUE(LayerChampionHarvest::JuneDailyRewardClaimed());
        }
}
