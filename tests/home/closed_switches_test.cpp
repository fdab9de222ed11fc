// What the home map keeps behind closed switches: the colour quest and the villa.
#include "game/economy/quest_reward.h"
#include "game/economy/stars.h"
#include "game/home/home_map.h"
#include "game/home/villa_buttons.h"
#include "game/level_flow/colour_quest.h"
#include "game/shell/values.h"
#include "tests/player.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

// Tests parts of the home map by writing their stored keys and calling their rules. quest() writes
// a quest's count, its need and the next need after CompeteReward(), so that call cannot undo
// them. tempCount holds popped bubbles until CapTempCount() credits them to the quest. It and
// fromLevel are static and outlive a test, so SetUp() sets them anew.
class Switches : public Player {
protected:
    void SetUp() override {
        Player::SetUp();
        ItemLevelJoin::fromLevel = 1;
        ItemLevelJoin::tempCount = 0;
    }
    static void quest(int count, int need, int next) {
        ItemLevelJoin::CompeteReward();
        setDefaultCent("quest_current_count", count);
        setDefaultCent("quest_finish_count", need);
        setDefaultCent("quest_next_finish_count", next);
    }
};

}  // namespace

TEST_F(Switches, PoppedBubblesCountForOneQuestAfterTheOther) {
    // A quest that fills up hands the bubbles left over to the next. 151 popped fill 50 and then
    // 100, and 1 is left, stored as 2: in these rows a rest is stored one higher, and no rest as
    // 0, as with 10 + 40 = 50.
    const struct {
        int count, need, next, popped;
        int done, countAfter;
    } cases[] = {
        {10, 50, 100, 30, 0, 41}, {10, 50, 100, 40, 1, 0}, {0, 600, 100, 650, 1, 51},
        {0, 50, 100, 120, 1, 71}, {0, 50, 100, 151, 2, 2},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.popped);
        quest(one.count, one.need, one.next);
        ItemLevelJoin::tempCount = one.popped;
        const auto counted = ItemLevelJoin::CapTempCount();
        EXPECT_EQ(std::ranges::count_if(counted, [](const auto& c) { return c.reward.item != GameItem::None; }),
                  one.done);
        EXPECT_EQ(DeliciousDefaultInt("quest_current_count"), one.countAfter);
        EXPECT_LE(ItemLevelJoin::tempCount, 0);
    }
}

TEST_F(Switches, AFinishedQuestPaysOnceAlsoWhenTheGameIsKilled) {
    quest(0, 50, 100);
    setDefaultCent("quest_reward_item", static_cast<int>(GameItem::BlueBall));
    setDefaultCent("quest_reward_item_count", 1);
    // Bubbles of another colour do not count, while 60 of the right one fill the need of 50.
    EXPECT_FALSE(ItemLevelJoin::makeRuler(ItemLevelJoin::color() + 1, 60));
    EXPECT_TRUE(ItemLevelJoin::makeRuler(ItemLevelJoin::color(), 60));
    const int before = FieldRoof::getPool(GameItem::BlueBall);
    stage::replace(AfricaLevelCard::createScene());
    steps(30);
    EXPECT_TRUE(ItemLevelJoin::willShowScreen());
    // Killed while the screen is still to come: the ball must be there after the restart, and the
    // screen must not come again.
    kill();
    start();
    EXPECT_EQ(FieldRoof::getPool(GameItem::BlueBall), before + 1);
    stage::replace(AfricaLevelCard::createScene());
    steps(30);
    EXPECT_FALSE(ItemLevelJoin::willShowScreen());
}

TEST_F(Switches, TheVillasButtonCountsWhatTheStarsCanBuy) {
    GameBasketballLayer::m_petIndex = 0;
    GameBasketballLayer::FollowTopStarNum(5);
    setDefaultCent("furnitureIndex_0", 22);
    auto* villa = bind<ItemVillaThriller>(*stage::scene()->add(loadLayout("home/pet_villa.csb")));
    EXPECT_EQ(villa->canSemanticsItemCount(), 2) << "no more than are missing";
}
