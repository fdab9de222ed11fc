/*
 * Checks that the rewards shown by the quest pop-up reach the player once, whether he collects
 * them, the pop-up is removed or the game is killed. Each ending gets a new pop-up with three
 * rewards, while the player goes on from case to case, so the counts are compared with those
 * before it. At the end the places of the rewards in a row are checked.
 */
#include "game/economy/quest_reward.h"

#include "engine/touch.h"
#include "game/economy/coins.h"
#include "tests/player.h"

using namespace engine;

namespace {

using Quests = Player;

}  // namespace

TEST_F(Quests, PayTheirRewardsOnceHoweverThePopUpEnds) {
    const struct {
        const char* how;
        void (*ends)(HeightQuestReward& quests);
    } cases[] = {
        {"taken",
         [](HeightQuestReward& quests) {
             quests.show();
             steps(60);
             const Node* collect = quests.find("collect");
             // The second tap hits a button already used and must not pay again.
             for (int twice = 0; twice < 2; ++twice) touch::tap(collect->toWorld({100, 50}));
             steps(120);
         }},
        {"removed", [](HeightQuestReward& quests) { quests.remove(), steps(1); }},
        {"killed", [](HeightQuestReward&) { steps(1), kill(), start(); }},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.how);
        const int coins = ItemCoinsWrite_only::count(), balls = FieldRoof::getPool(GameItem::Lightning);
        auto* quests = show<HeightQuestReward>(*stage::scene(), "quests");
        // Two of the rewards are coins and must add up: 500 + 1000 = 1500.
        quests->WindRewardItem(GameItem::Coins, 500, {70, 700});
        quests->WindRewardItem(GameItem::Lightning, 1, {70, 700});
        quests->WindRewardItem(GameItem::Coins, 1000, {70, 700});
        one.ends(*quests);
        EXPECT_EQ(ItemCoinsWrite_only::count() - coins, 1500);
        EXPECT_EQ(FieldRoof::getPool(GameItem::Lightning) - balls, 1);
    }
    // The row is centred on 360: four rewards stand 150 apart, from 135 to 585, while the second
    // of two stands 100 to the right, at 460.
    EXPECT_EQ(HeightQuestReward::BoyRewardPosition(4, 0), Vec2(135, 610));
    EXPECT_EQ(HeightQuestReward::BoyRewardPosition(4, 3), Vec2(585, 610));
    EXPECT_EQ(HeightQuestReward::BoyRewardPosition(2, 1), Vec2(460, 610));
}
