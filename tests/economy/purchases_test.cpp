// What was paid for with money arrives: once, as it was shown, after a kill too.
#include "game/economy/purchases.h"

#include "game/arcade/leap_rules.h"
#include "game/economy/coins.h"
#include "game/economy/scene_base.h"
#include "game/economy/store.h"
#include "game/shell/free_hand.h"
#include "game/shell/java_bridge.h"
#include "game/shell/phone_shell.h"
#include "host/desktop/silent_shell.h"
#include "tests/player.h"

#include <gmock/gmock.h>

namespace {

using namespace engine;
using enum GameItem;
using testing::ElementsAre, testing::IsEmpty;

class Purchases : public Player {
protected:
    // Stands in for the phone and only notes the commands. No purchase arrives by itself: a test
    // reports it through from_shell::itemBought().
    struct Shell : host::SilentShell {
        std::vector<int> commands;
        void command(int code) override { commands.push_back(code); }
    } shell;

    void SetUp() override {
        Player::SetUp();
        setPhoneShell(&shell);
        stage::replace(std::make_unique<IceShopFacility>());
        // Starts from no coins, so the sums in the tests are what the purchases brought.
        settings::setInt("goldCount", 0);
        steps(1);
    }
    void TearDown() override {
        // The shell is a member of this fixture, so the game must let go of it before the fixture
        // is destroyed.
        setPhoneShell(nullptr);
        Player::TearDown();
    }
};

TEST_F(Purchases, ArriveOneOfAGroupAtATimeAndAllWithinASecond) {
    buy(3);
    buy(5);
    buy(7);
    // The command is 50 plus the product, so 3 is ordered with 53.
    EXPECT_THAT(shell.commands, ElementsAre(53, 55, 57));
    for (int product : {5, 3, 7}) from_shell::itemBought(product);
    steps(1);
    payPurchases(*stage::scene());
    // 115000 coins are here at once. The pack held back brings 600000 within the next 60 steps,
    // and the 60 after that add nothing.
    EXPECT_EQ(ItemCoinsWrite_only::count(), 100000 + 15000);
    EXPECT_EQ(FieldRoof::getPool(BlueBall), 3 + 3);
    EXPECT_EQ(FieldRoof::getPool(Glowworm), 3);
    steps(60);
    EXPECT_EQ(ItemCoinsWrite_only::count(), 700000 + 15000);
    steps(60);
    EXPECT_EQ(ItemCoinsWrite_only::count(), 700000 + 15000);
}

TEST_F(Purchases, OutliveAKillBetweenMoneyAndGoods) {
    buy(2);
    from_shell::itemBought(2);
    kill();
    start();
    // The report has outlived the kill, but the goods come only with payPurchases().
    EXPECT_EQ(ItemCoinsWrite_only::count(), 0);
    payPurchases(*stage::scene());
    steps(1);
    // Now the kill falls after the payment. The purchase must be stored as done, or the next call
    // would make it 100000.
    kill();
    start();
    payPurchases(*stage::scene());
    EXPECT_EQ(ItemCoinsWrite_only::count(), 50000);
}

TEST_F(Purchases, PayWhatWasShown) {
    buy({1, {{Coins, 111}}});  // called off: the phone never tells
    steps(60);
    buy({1, {{Coins, 222}, {Lightning, 1}}});
    steps(1);
    kill();
    start();
    // The latest order is paid first: 222, then the 111 of the one called off, making 333. With no
    // order left, the pack's usual 15000 make 15333.
    for (int coins : {222, 333, 15333}) {  // the third came without a tap
        from_shell::itemBought(1);
        steps(1);
        payPurchases(*stage::scene());
        EXPECT_EQ(ItemCoinsWrite_only::count(), coins);
    }
    EXPECT_EQ(FieldRoof::getPool(Lightning), 4);
}

TEST_F(Purchases, AreOrderedOnceByADoubleTap) {
    // The taps fall at steps 0, 20 and 65. The second is too close to the first and is dropped;
    // the third counts as a new order.
    for (int wait : {0, 20, 45}) {
        steps(wait);
        buy(3);
    }
    EXPECT_THAT(shell.commands, ElementsAre(53, 53));
}

TEST_F(Purchases, OfWhatTheGameDoesNotKnowYetWait) {
    constexpr int unknown = 150;
    from_shell::itemBought(unknown);
    // More than two seconds, enough for a page of thanks to open if one were coming.
    steps(130);
    EXPECT_EQ(boughtItems(unknown), 1);
    EXPECT_THAT(stage::scene()->children(), testing::SizeIs(1)) << "nothing pops up";
}

// An order that was called off elsewhere, which the phone never tells, is not mistaken for it.
TEST_F(Purchases, AreThankedForOverTheShopInWhichTheyWereOrdered) {
    // Never reported, so it is still open when 5 is ordered in the shop. The two pop-ups at the
    // end are the shop and the thanks over it.
    buy(3);
    show<LayerStoreConnection>(*stage::scene(), "store");
    steps(60);
    buy(5);
    from_shell::itemBought(5);
    steps(90);
    EXPECT_THAT(openPopUps(*stage::scene()), testing::SizeIs(2));
}

// The pack of the Winter Leap flies from its page, which waits for the map.
TEST_F(Purchases, CanBeUsedInTheLevelInWhichTheyArrive) {
    struct Level : IceShopFacility {
        bool isLevel() const override { return true; }
    };
    LayerJollyBracket::kEvent.letRun(3600);
    buy(LayerJollyBracket::kProduct);
    steps(1);
    ASSERT_EQ(ItemCoinsWrite_only::count(), 0);
    // The scene changes between order and report, so the goods must not depend on the scene in
    // which they were ordered.
    stage::replace(std::make_unique<Level>());
    from_shell::itemBought(72);
    steps(60);
    const int coins = ItemCoinsWrite_only::count();
    EXPECT_GT(coins, 0);
    // Had the coins only been promised to a page that waits for the map, this would raise the
    // count. It stays, so they were already there to be used.
    payAllOwed();
    EXPECT_EQ(ItemCoinsWrite_only::count(), coins);
}

}  // namespace
