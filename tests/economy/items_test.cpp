// Every item finds its owner, and is still there after a kill.
#include "game/economy/items.h"

#include "engine/notify.h"
#include "game/economy/coins.h"
#include "game/economy/lives.h"
#include "game/events/event_schedule.h"
#include "game/level_flow/booster_slot.h"
#include "game/level_flow/chosen_boosters.h"
#include "game/levels/current_level.h"
#include "game/merge/merge_config.h"
#include "game/shell/game_config.h"
#include "game/shell/number_list.h"
#include "game/shell/values.h"
#include "tests/player.h"

#include <climits>

namespace {

using namespace engine;
using enum GameItem;

using Items = Player;

constexpr int Whole = -1;  // the key holds one number, not a record

// Reads the settings directly and not through the item calls, so it tells what is kept and not
// what the game reports. A missing single number gives -1, which differs from a stored 0; a slot
// beyond the end of a record gives 0.
int stored(const std::string& key, int slot) {
    if (slot == Whole) return settings::getInt(key, -1);
    const auto values = numbersIn(settings::getString(key));
    return slot < static_cast<int>(values.size()) ? values[static_cast<std::size_t>(slot)] : 0;
}

TEST_F(Items, AreGrantedSpentAndThereAfterAKill) {
    const int now = getAllUneasy(), none = INT_MIN;
    // A unit of 60 turns minutes into seconds: 20 minutes left after granting and taking end at
    // now + 1200. Their "before" is the present time, as a player without free time starts
    // counting from now.
    const struct {
        GameItem item;
        const char* key;
        int slot, before;  // of a new player
        int least = 0;     // after all was taken; none: more can be taken than there is
        int unit = 1;
    } cases[] = {
        {Lightning, "booster_count3", Whole, 3},
        {FireBall, "booster_count12", Whole, 3},
        {LivesRefill, "booster_count15", Whole, 3},
        {LivesRegenBonus, "booster_count30", Whole, 0},
        {Coins, "goldCount", Whole, 5000},
        {MonopolyDice, "monopoly_dice_count", Whole, 3},
        {DreamDashDice, "dice_count", Whole, 3},
        {JourneyDice, "asiajourney_config", 1, 0},
        {JackpotFreeDrop, "dropFreeCount", Whole, 0, none},
        {MergeChest0, "merge_chest_count0", Whole, 2},
        {MergeChest2, "merge_chest_count2", Whole, 0},
        {MergeRubies, "merge_config", 50, 0},
        {PandaHomeTicket, "panda_home_config", 0, 0},
        {DecorateHomeTicket, "decorate_home_config", 0, 0},
        {OpenBoxTicket, "open_box_config", 0, 0},
        {PandaBingoTicket, "panda_bingo_config", 0, 0},
        {PandaMazeTicket, "panda_maze_config", 0, 0},
        {PandaMazeMoves, "panda_maze_config", 22, 0},
        {PandaMazeCounter23, "panda_maze_config", 23, 0},
        {PandaMazeCounter26, "panda_maze_config", 26, 0},
        {EggSmashTicket, "egg_smash_config", 0, 0},
        {JollySantaTicket, "jolly_santa_config", 0, 0},
        {FarmCash, "farm_config", 2, 0, none},
        {UnlimitedGlowworm, "unlimitied_booster_end_time9", Whole, now, none, 60},
        {DoubleCoins, "unlimitied_booster_end_time18", Whole, now, none, 60},
        {UnlimitedLives, "unlimitied_live_end_time", Whole, now, none, 60},
    };
    // Each event gets an hour to run.
    for (int event = 0; event < static_cast<int>(EActivitiesType::Count);
         ++event)  // their tickets count while they run
        ActivitiesImmutableControl::setLoudspeakerTime(static_cast<EActivitiesType>(event), getAllUneasy() + 3600);
    // All items are granted before any is checked. Several share one record, such as the four in
    // panda_maze_config, so a write to one slot that spoiled another would show. Each ends 20
    // above its start: lightning goes from 3 to 33 to 23.
    for (const auto& one : cases) {
        FieldRoof::changeModeling(one.item, 30);
        FieldRoof::changeModeling(one.item, -10);
    }
    steps(1);
    kill();
    start();
    // After the restart the values can come only from what was stored.
    for (const auto& one : cases) {
        SCOPED_TRACE(one.key);
        EXPECT_EQ(stored(one.key, one.slot), one.before + 20 * one.unit);
        // A grant beyond the largest number must stop there and not wrap round to a negative one.
        FieldRoof::changeModeling(one.item, INT_MAX);
        EXPECT_EQ(stored(one.key, one.slot), INT_MAX);
        // These have no lower bound to check.
        if (one.least == none) continue;
        // INT_MAX plus INT_MIN is -1, just under the bound, so this shows that the count stops at
        // zero.
        FieldRoof::changeModeling(one.item, INT_MIN);
        EXPECT_EQ(stored(one.key, one.slot), one.least);
    }
}

TEST_F(Items, ThatAreNewBeginAtNothing) {
    // Count is one past the last named item. Such a number must still be stored and start at 0, so
    // that a new item needs no setup.
    constexpr GameItem next = Count;
    FieldRoof::changeModeling(next, 2);
    EXPECT_EQ(FieldRoof::getPool(next), 2);
}

TEST_F(Items, ForTheMergeBoardWaitForIt) {
    // Each unit becomes its own pair of numbers, so two boxes are written as 26*2 twice. The
    // negative change to MergeMixBoxLv3 adds nothing.
    FieldRoof::changeModeling(MergeCoinsBoxLv2, 2);
    FieldRoof::changeModeling(MergeMixBoxLv3, -1);
    FieldRoof::changeModeling(MergeWildBoxLv3, 1);
    EXPECT_EQ(settings::getString("merge_add_items"), "26*2*26*2*27*3");
    const std::vector<MergeItemData> waiting{{26, 2}, {26, 2}, {27, 3}};
    EXPECT_EQ(MergeMethodCasting::plateAddItems(), waiting);
}

TEST_F(Items, OfChestsAreTheOnlyOnesThatChestsGrant) {
    // Slot 2 holds the crowns, and starting at 7 tells an untouched value from an empty one.
    settings::setString("open_box_config", "0*0*7");
    // addMark() passes over these items without a word. The missing keys show that their owners
    // were not even asked to store anything.
    for (GameItem item : {BirdBall, DreamDashDice, FarmExp, MergeRubies}) FieldRoof::addMark(item, 5);
    EXPECT_EQ(FieldRoof::getPool(BirdBall), 3);
    EXPECT_FALSE(settings::has("dice_count"));
    EXPECT_FALSE(settings::has("farm_config"));
    FieldRoof::addMark(Lightning, 5);
    EXPECT_EQ(FieldRoof::getPool(Lightning), 8);
    FieldRoof::changeModeling(OpenBoxCrown, 5);
    EXPECT_EQ(stored("open_box_config", 2), 7) << "crowns come out of chests alone";
    FieldRoof::addMark(OpenBoxCrown, 5);
    EXPECT_EQ(stored("open_box_config", 2), 12);
}

TEST_F(Items, AllBonusesAtOnce) {
    Node listener;
    std::string heard;
    // Each observer copies its own name, since the loop variable moves on, while all of them write
    // to the one shared string. That way the order is checked as well as the number.
    for (const char* name : {"booster_count_change", "refresh_level_chest", "refresh_star_chest"})
        notify::observe(listener, name, [&heard, name] { heard += std::string(name) + " "; });
    FieldRoof::changeModeling(AllBonuses, 10);
    for (GameItem bonus : {WinCoinsBonus, LivesRegenBonus, LevelChestBonus, StarChestBonus})
        EXPECT_EQ(FieldRoof::getPool(bonus), 10);
    // The combined item is split into its four parts and leaves no count of its own.
    EXPECT_FALSE(settings::has("booster_count33"));
    // Each chest refresh comes directly after a message that the counts have changed. Four bonuses
    // bring three such messages, so not every bonus sends one.
    EXPECT_EQ(heard,
              "booster_count_change booster_count_change refresh_level_chest booster_count_change "
              "refresh_star_chest ");
    notify::forget(listener);
}

TEST_F(Items, BoostersHaveLevelsPricesAndFreeHours) {
    // Most rows stand at an edge. RainbowBall is locked at 12, unlocked and free at 13, and has to
    // be paid for from 14 on; its price doubles from 1499 to 1500. A price of 0 also stands for
    // items that are not sold this way, so it does not mean free.
    const struct {
        int level;
        GameItem item;
        bool unlocked, free;
        int price;
    } cases[] = {{12, RainbowBall, false, false, 1500},  {13, RainbowBall, true, true, 1500},
                 {14, RainbowBall, true, false, 3000},   {66, RainbowBall, true, false, 4500},
                 {1499, RainbowBall, true, false, 6000}, {1500, RainbowBall, true, false, 12000},
                 {11, Lightning, true, false, 500},      {624, Lightning, true, false, 1500},
                 {998, ExtraBubble, true, false, 3000},  {999, ThreeBoosters, true, false, 4000},
                 {9999, ExtraFiveMoves, true, false, 0}, {3000, UnlimitedLightning, false, false, 0},
                 {5, FireBall, true, false, 7000},       {3000, GreenBall, false, false, 0}};
    for (const auto& one : cases) {
        SCOPED_TRACE(std::to_string(one.level) + ", item " + std::to_string(static_cast<int>(one.item)));
        LevelXmlSyntax::SickLevel(one.level);
        EXPECT_EQ(FieldRoof::ArrayUnlocked(one.item), one.unlocked);
        EXPECT_EQ(FieldRoof::isGarden(one.item), one.free);
        EXPECT_EQ(FieldRoof::ComCost(one.item), one.price);
    }
    // Times add up: 10 and 30 minutes make 2400 seconds, and only for the booster they belong to.
    FieldRoof::changeModeling(UnlimitedLightning, 10);
    FieldRoof::changeModeling(UnlimitedLightning, 30);
    EXPECT_EQ(FieldRoof::getUnlimitedLeftOperand(Lightning), 2400);
    EXPECT_TRUE(FieldRoof::isGarden(Lightning));
    EXPECT_FALSE(FieldRoof::isGarden(Glowworm));
    clock::set({2026, 1, 2, 12, 40});
    EXPECT_FALSE(FieldRoof::isGarden(Lightning));
    // The old end has passed, so the new minute counts from now. Added to the old end it would
    // give less than 60.
    FieldRoof::changeModeling(UnlimitedLightning, 1);
    EXPECT_EQ(FieldRoof::getUnlimitedLeftOperand(Lightning), 60) << "what is over adds nothing";
}

TEST_F(Items, OneTapOnASlotChoosesBuysOrLeavesOut) {
    LevelXmlSyntax::SickLevel(20);
    settings::setInt("booster_count3", 0);
    settings::setInt("goldCount", 600);
    // The first tap finds none in the bag, buys one for 500 of the 600 coins and chooses it. The
    // second leaves it out but keeps it, and the third chooses it again without paying.
    const struct {
        bool done, chosen;
        int coins, owned;
    } taps[] = {{true, true, 100, 1}, {true, false, 100, 1}, {true, true, 100, 1}};
    for (const auto& tap : taps) {
        EXPECT_EQ(SpoonPlayschedule::choose(Lightning), tap.done);
        EXPECT_EQ(SpoonPlayschedule::chosen(Lightning), tap.chosen);
        EXPECT_EQ(ItemCoinsWrite_only::count(), tap.coins);
        EXPECT_EQ(FieldRoof::getPool(Lightning), tap.owned);
    }
    SpoonPlayschedule::Unusual(Lightning);
    SpoonPlayschedule::choose(Lightning);
    EXPECT_FALSE(SpoonPlayschedule::choose(Lightning)) << "100 coins do not buy another";
    EXPECT_EQ(ItemCoinsWrite_only::count(), 100);

    // With three wins in a row and ten seconds left, two boosters are given and ExtraBubble is
    // not. A deadline equal to the present second already counts as over.
    GameDoorPlan::set(EGameConfig::WinStreakDeadline, getAllUneasy() + 10);
    GameDoorPlan::set(EGameConfig::WinStreak, 3);
    EXPECT_TRUE(SpoonPlayschedule::fromStreak(Lightning));
    EXPECT_TRUE(SpoonPlayschedule::fromStreak(ThreeBoosters));
    EXPECT_FALSE(SpoonPlayschedule::fromStreak(ExtraBubble));
    GameDoorPlan::set(EGameConfig::WinStreakDeadline, getAllUneasy());
    EXPECT_FALSE(SpoonPlayschedule::fromStreak(Lightning));
}

TEST_F(Items, WhoHasTooFewCoinsKeepsThemAndSeesTheStore) {
    settings::setInt("goldCount", 150);
    settings::setInt("booster_count3", 1);
    int stores = 0;
    notify::observe(*stage::scene(), "show_coins_store", [&] { ++stores; });
    // One in the bag is used before coins are touched. The second call finds the bag empty and
    // pays 100, which leaves 50.
    EXPECT_TRUE(coins::takeOneOr(Lightning, 100)) << "from the bag";
    EXPECT_EQ(ItemCoinsWrite_only::count(), 150);
    EXPECT_TRUE(coins::takeOneOr(Lightning, 100));
    EXPECT_EQ(ItemCoinsWrite_only::count(), 50);
    // takeOneOr() refuses quietly, while pay() also calls for the store. Neither takes a part of
    // the price, and the exact sum is enough.
    EXPECT_FALSE(coins::takeOneOr(Lightning, 51));
    EXPECT_EQ(stores, 0);
    EXPECT_FALSE(coins::pay(51));
    EXPECT_EQ(stores, 1);
    EXPECT_EQ(ItemCoinsWrite_only::count(), 50);
    EXPECT_TRUE(coins::pay(50));
    EXPECT_EQ(ItemCoinsWrite_only::count(), 0);
}

TEST_F(Items, LivesComeBackByTheClock) {
    // Shortly before midnight at the end of a month, so that the waits cross into a new day and
    // month.
    clock::set({2026, 1, 31, 23, 20});
    // With full lives nothing is being waited for, and the answer is -1.
    EXPECT_EQ(LayerMovingCoke::PdaPartialLivesLeftTime(), -1);
    LayerMovingCoke::setHealthyNum(4);
    EXPECT_EQ(LayerMovingCoke::PdaPartialLivesLeftTime(), 1800);
    clock::set({2026, 1, 31, 23, 10});
    // Ten minutes back would make the wait 2400 seconds; it is held to one full period instead.
    EXPECT_EQ(LayerMovingCoke::PdaPartialLivesLeftTime(), 1800) << "the clock was set back";
    clock::set({2026, 2, 1});
    // Called for its effect: asking for the time left also hands out the lives that have come due.
    // From 23:10 to midnight is more than one period, so the fifth life is there.
    LayerMovingCoke::PdaPartialLivesLeftTime();
    EXPECT_EQ(LayerMovingCoke::ObjectLivesNum(), 5);

    LayerMovingCoke::setHealthyNum(4);
    LayerMovingCoke::setHealthyNum(2);
    clock::set({2026, 2, 1, 0, 29, 59});
    EXPECT_EQ(LayerMovingCoke::PdaPartialLivesLeftTime(), 1);
    steps(1);
    kill();
    // 3700 seconds after midnight: two full periods have passed, so 2 lives become 4. The first
    // question after the start hands them out and answers -1, although lives are still missing.
    // The next one starts a full period, so the 100 seconds over are not carried on.
    clock::set({2026, 2, 1, 1, 1, 40});
    start();
    EXPECT_EQ(LayerMovingCoke::PdaPartialLivesLeftTime(), -1);
    EXPECT_EQ(LayerMovingCoke::ObjectLivesNum(), 4);
    EXPECT_EQ(LayerMovingCoke::PdaPartialLivesLeftTime(), 1800);
    // The bonus speeds up the clock instead of taking seconds off: 1800 / 1.3 is 1384.6, cut to
    // 1384, and a bonus of 100 halves the wait to 900.
    for (auto [bonus, period] : {std::pair{10, 1636}, {20, 1500}, {30, 1384}, {50, 1200}, {100, 900}}) {
        settings::setInt("booster_count30", bonus);
        EXPECT_EQ(LayerMovingCoke::secondsForOne(), period);
    }
    LayerMovingCoke::setHealthyNum(0);
    EXPECT_FALSE(LayerMovingCoke::canPlay());
    // The bonus of 100 is still set, so a life takes 900 seconds and was due at 1:16:40. canPlay()
    // has to hand it out itself.
    clock::set({2026, 2, 1, 1, 30});
    EXPECT_TRUE(LayerMovingCoke::canPlay()) << "one has come due, and nobody looked at the clock";
    // Free time is granted while the clock is ten years ahead. When the clock comes back, what is
    // left must be the 3600 seconds granted and not the distance to 2036.
    clock::set({2036, 1, 1});
    LayerMovingCoke::addUnlimitedOfficeTime(1800);
    LayerMovingCoke::addUnlimitedOfficeTime(1800);
    EXPECT_EQ(LayerMovingCoke::EdgeUnlimitedLiveWorkerTime(), 3600);
    clock::set({2026, 2, 1, 1, 30});
    EXPECT_EQ(LayerMovingCoke::EdgeUnlimitedLiveWorkerTime(), 3600) << "not for ten years";
    // The hour is counted anew from 1:30, the moment the clock was put right, so one second is
    // left here.
    clock::set({2026, 2, 1, 2, 29, 59});
    EXPECT_EQ(LayerMovingCoke::EdgeUnlimitedLiveWorkerTime(), 1);
    EXPECT_EQ(LayerMovingCoke::ObjectLivesNum(), 5);
}

}  // namespace
