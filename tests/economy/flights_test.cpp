// How items look, and what their flights pay and when.
#include "engine/notify.h"
#include "game/economy/chest_rewards.h"
#include "game/economy/coins.h"
#include "game/economy/reward_show.h"
#include "game/economy/stars.h"
#include "game/events/event_popups.h"
#include "game/levels/current_level.h"
#include "game/shell/countdown_badge.h"
#include "game/shell/node_helpers.h"
#include "tests/player.h"

#include <algorithm>

namespace {

using namespace engine;
using enum GameItem;

using Flights = Player;

// Gives the label's name and its text, as in "large: ×2", or an empty string when neither label is
// visible. "Text" is tried first and wins if both are shown. The inner brackets make a string
// before the name is joined to it; two bare literals cannot be added.
std::string seen(const Node& node) {  // the one label that is shown
    for (const char* name : {"Text", "large"})
        if (auto* label = node.as<Label>(name); label && label->visible()) return name + (": " + label->text());
    return "";
}

// The same count reads differently by item: grouped digits, minutes, percent or thousands. Tenths
// of thousands are cut and not rounded, so 999 gives +0,9k. The last case has a picture but no
// visible label.
TEST_F(Flights, ItemsTellHowManyInTheirOwnWay) {
    const struct {
        GameItem item;
        int count;
        bool large;
        const char* seen;
    } cases[] = {{Coins, 1234567, false, "Text: 1,234,567"},       {Lightning, 2, true, "large: ×2"},
                 {UnlimitedLightning, 30, false, "Text: 30 min"},  {LevelChestBonus, 15, false, "Text: 15%"},
                 {DreamDashGoldStars, 1500, false, "Text: +1,5k"}, {DreamDashGoldStars, 999, true, "large: +0,9k"},
                 {JourneyCoins, 25000, true, "Text: +25K"},        {JourneyBalloon, 3, false, ""}};
    for (const auto& one : cases) {
        auto icon = FieldRoof::getNode(one.item, one.count, 0, one.large);
        ASSERT_TRUE(icon);
        EXPECT_EQ(seen(*icon), one.seen);
    }
    // These have no picture, so callers get null and must be ready for it; None, though, does give
    // a node.
    for (GameItem without : {BirdBall, FireBall, Unused13, MergeWildBoxLv2, MagicBall, GreenBall, Unused71, FarmCash})
        EXPECT_FALSE(FieldRoof::getNode(without, 1, 0, false));
    EXPECT_TRUE(FieldRoof::getNode(None, 0, 0, false));
}

TEST_F(Flights, CoinsClimbOneByOne) {
    // The first coin brings what a twelfth gives when cut toward zero: 100 / 12 is 8, 5 / 12 is 0
    // and -25 / 12 is -2. The last count must still be the full amount, so the remainder is not
    // lost.
    const struct { int coins, afterFirst; } cases[] = {{100, 8}, {5, 0}, {-25, -2}};
    for (const auto& one : cases) {
        settings::setInt("goldCount", 5000);
        Node listener;
        std::vector<int> counts;
        // Each message notes how far the purse is from the 5000 it began with. The listener lives
        // for one pass, so it is forgotten before the pass ends.
        notify::observe(listener, "gold_count_change", [&] { counts.push_back(ItemCoinsWrite_only::count() - 5000); });
        ItemCoinsWrite_only::AddressAddCoinsEffect(*stage::scene(), {100, 100}, {600, 1200}, one.coins);
        // After 89 steps no coin has landed yet; 60 more are enough for all of them.
        steps(89);
        EXPECT_EQ(ItemCoinsWrite_only::count(), 5000);
        steps(60);
        ASSERT_FALSE(counts.empty());
        EXPECT_EQ(counts.front(), one.afterFirst);
        EXPECT_EQ(counts.back(), one.coins);
        notify::forget(listener);
    }
}

TEST_F(Flights, AnItemIsPaidWhereItLands) {
    // Both items start at 3. Lightning has a picture and is paid on landing, between step 41 and
    // step 43.
    FieldRoof::showAddMeetEffect(Lightning, *stage::scene(), {100, 100}, {600, 1200}, 5, 1, false);
    FieldRoof::showAddMeetEffect(BirdBall, *stage::scene(), {100, 100}, {600, 1200}, 5, 1, false);
    EXPECT_EQ(FieldRoof::getPool(BirdBall), 8) << "nothing to see: the player has it at once";
    steps(41);
    EXPECT_EQ(FieldRoof::getPool(Lightning), 3);
    steps(2);
    EXPECT_EQ(FieldRoof::getPool(Lightning), 8);
    steps(120);
    EXPECT_TRUE(stage::scene()->children().empty());
}

TEST_F(Flights, NothingFliesOverThePageThatOpensNextAndAllOfItIsPaid) {
    Node& scene = *stage::scene();
    // Counts the scene's direct children that are visible; what is hidden but still has to pay
    // does not count.
    const auto seen = [&] {
        return std::ranges::count_if(scene.children(), [](const auto& n) { return n->visible(); });
    };
    ItemCoinsWrite_only::AddressAddCoinsEffect(scene, {100, 100}, ItemCoinsWrite_only::endPos, 100);
    FieldRoof::showAddMeetEffect(Lightning, scene, {100, 100}, {600, 1200}, 2, 1, false);
    steps(10);
    // Makes sure that the flights are really in the air, since otherwise the check after the page
    // opens would prove nothing.
    EXPECT_GT(seen(), 24) << "coins with their trails, a purse, and the lightning";
    show<EventNotice>(scene, "page", EventPage{.layout = "board_events/packs_bought.csb"});
    steps(10);
    // Looks before each single step, so one frame with a coin over the page is enough to fail. The
    // sums below then show that hiding the flights did not cancel them: 5000 + 100 coins, and 3 +
    // 2 lightning.
    for (int i = 0; i < 110; ++i, steps(1)) ASSERT_LE(seen(), 2) << "the page, and the time until the last coin";
    EXPECT_EQ(ItemCoinsWrite_only::count(), 5100);
    EXPECT_EQ(FieldRoof::getPool(Lightning), 5);
}

// Two marks wait inside the chest and a third is paid at once. Closing the chest early must pay
// the waiting two as well, so each way ends at 500 + 70 = 570 coins.
TEST_F(Flights, AChestPaysAllThatWasPutInHoweverItEnds) {
    const struct {
        const char* about;
        int steps;  // before it is removed; 0: it goes by itself
    } cases[] = {{"it goes by itself", 0}, {"before it opens", 30}, {"while they are shown", 200}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        // Both counts go back to zero in each pass, so the checks can use plain totals.
        settings::setInt("goldCount", 0);
        settings::setInt("booster_count3", 0);
        auto* chest = show<LayerChestBattery>(*stage::scene(), "chest");
        ASSERT_TRUE(chest);
        EXPECT_FALSE(show<LayerChestBattery>(*stage::scene(), "chest")) << "one of each";
        chest->addMark(Coins, 500);
        chest->addMark(Lightning, 2);
        chest->addMark(Coins, 70);
        EXPECT_EQ(ItemCoinsWrite_only::count(), 70) << "there is no third place";
        // Step 30 is before the opening and step 200 is while the items are shown. Left alone, the
        // chest must also clear itself and its purse from the scene.
        if (one.steps) {
            steps(one.steps);
            chest->remove();
            steps(1);
        } else {
            steps(700);
            EXPECT_TRUE(stage::scene()->children().empty()) << "the purse that came in for the coins, too";
        }
        EXPECT_EQ(ItemCoinsWrite_only::count(), 570);
        EXPECT_EQ(FieldRoof::getPool(Lightning), 2);
    }
}

TEST_F(Flights, AChestShowsWhatIsOwedAlready) {
    settings::setInt("goldCount", 0);
    settings::setInt("booster_count3", 0);
    const std::vector<Item> won{{Coins, 500}, {Lightning, 2}, {Coins, 70}};
    auto* chest = show<LayerChestBattery>(*stage::scene(), "chest");
    // The debt is written down first, as owe() runs before add() receives its result. The chest
    // must then pay that debt without granting the goods a second time.
    chest->add(won, owe(won));
    EXPECT_EQ(ItemCoinsWrite_only::count(), 70) << "there is no third place";
    steps(450);
    EXPECT_EQ(ItemCoinsWrite_only::count(), 570);
    EXPECT_EQ(FieldRoof::getPool(Lightning), 2);
}

TEST_F(Flights, ManyRewardsArePaidTogether) {
    auto* rewards = show<TerrificRewardMultiFrom>(*stage::scene(), "rewards");
    // Naming the type on the first element is enough for the others to be read as items too.
    for (Item one : {Item{Coins, 100}, {Lightning, 1}, {Coins, 50}, {BirdBall, 1}})
        rewards->addMark(one.item, one.count);
    bool taken = false;
    rewards->taken = [&] { taken = true; };
    rewards->show();
    // Four marks leave two pictures: the coins were added twice, and BirdBall has none.
    EXPECT_EQ(rewards->find("rewards")->children().size(), 2u);
    steps(120);
    // Nothing is paid up to step 120; by step 130 both coin marks have arrived together as 150,
    // and BirdBall is paid although it was not seen.
    EXPECT_EQ(ItemCoinsWrite_only::count(), 5000);
    steps(10);
    EXPECT_EQ(ItemCoinsWrite_only::count(), 5150);
    EXPECT_EQ(FieldRoof::getPool(BirdBall), 4);
    EXPECT_TRUE(taken);
    steps(60);
    EXPECT_TRUE(stage::scene()->children().empty());
    auto* nothing = show<TerrificRewardMultiFrom>(*stage::scene(), "rewards");
    // With no marks there is nothing to wait for, and the pop-up is gone after one step.
    nothing->show();
    steps(1);
    EXPECT_TRUE(stage::scene()->children().empty());
}

TEST_F(Flights, StarsStandWhereTheScoreEarnsThem) {
    // Places are in proportion to the highest score, which stands at 198, and are cut to whole
    // numbers: 1000 of 4000 gives 49.5, so 49. With one score given, the other two stars stand at
    // the end.
    const struct {
        std::vector<int> scores;
        float at[3];
    } cases[] = {{{1000, 2000, 4000}, {49, 99, 198}}, {{20}, {39, 198, 198}}};
    for (const auto& one : cases) {
        // The scores are shared state and must be set before the bar is bound. Each pass adds
        // another bar to the same scene, so the stars are looked up in their own bar.
        LevelXmlSyntax::starScores = one.scores;
        Node* bar = stage::scene()->add(layoutOrNothing("economy/score_bar.csb"));
        bind<ClassroomStarProgress>(*bar);
        for (int i = 0; i < 3; ++i) EXPECT_EQ(bar->find("star" + std::to_string(i + 1))->position().x, one.at[i]);
    }
}

TEST_F(Flights, TheBadgeTellsTheTimeLeft) {
    Node* badge = stage::scene()->add(layoutOrNothing("shell/countdown.csb"));
    // 90061 seconds are 86400 + 3600 + 60 + 1: one of each unit, which also shows the leading
    // zeros.
    bind<NodeCountGetterPolarregion>(*badge)->ScheduleDisplay(90061);
    EXPECT_EQ(badge->as<Label>("Text")->text(), "1d 01:01:01");
    steps(60);
    EXPECT_NEAR(badge->find("inner_ray")->rotation(), 72, 1);
    EXPECT_NEAR(badge->find("outer_ray")->rotation(), 18, 1);
}

}  // namespace
