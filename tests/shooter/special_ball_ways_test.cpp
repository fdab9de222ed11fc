// How a special ball comes to the cup, and what it costs: out of a full colour meter, or from the booster bar.
#include "tests/shooter/level_rig.h"

#include "engine/notify.h"
#include "engine/stage.h"
#include "engine/touch.h"
#include "game/economy/coins.h"
#include "game/economy/items.h"
#include "game/level_flow/colour_meters.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/special_ball_panel.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

using Meters = NodeYoungdumplings;
using Panel = LayerEnemydcomIncremental;

// Runs a fixed time, whether or not a turn is going on; settle() waits for its end instead.
void steps(int count) {
    while (count-- > 0) stage::step();
}

// Touches the middle of the node, so the button is reached as by a finger. A missing node ends
// this helper, not the test that called it, but the test still fails.
void tap(const std::string& path) {
    const Node* node = stage::scene()->find(path);
    ASSERT_TRUE(node) << path;
    touch::tap(node->toWorld({node->size().width / 2, node->size().height / 2}));
}

// A node that does not exist counts as not shown, as does one under a hidden parent.
bool shown(const std::string& path) {
    const Node* node = stage::scene()->find(path);
    return node && node->visibleInTree();
}

}  // namespace

// The fire meter gains by what falls, the green one by turns in a row that remove something.
TEST(ColourMeters, ChargeWithTheTurns) {
    LevelRig rig("rr...g/b");
    // Yellow removes nothing: green stands at 15. Red pops three and the blue one below falls:
    // fire gets 5, green another 15. Purple removes nothing again, so green drops back to 15 while
    // fire keeps its 5.
    const struct {
        char colour;
        PlateIdx cell;
        float fire, green;
    } shots[] = {{'y', {4, 0}, 0, 15}, {'r', {2, 0}, 5, 30}, {'p', {3, 0}, 5, 15}};
    for (const auto& shot : shots) {
        SCOPED_TRACE(shot.colour);
        rig.load(shot.colour);
        rig.shootAt(shot.cell);
        rig.settle();
        EXPECT_EQ(rig->chargeMeters->charge(Meters::Fire), shot.fire);
        EXPECT_EQ(rig->chargeMeters->charge(Meters::Green), shot.green);
    }
}

TEST(ColourMeters, TakeTheLoadedShot) {
    LevelRig rig("rrr", {.shots = 3});
    // Two of the three shots go in at 20 each. The third tap is refused, so the charge stays at
    // 40.
    for (float fed : {20.0f, 40.0f, 40.0f}) {  // never the last shot
        tap("meter0/button");
        rig.run().swap();  // nothing else happens while it flies
        steps(60);
        EXPECT_EQ(rig->chargeMeters->charge(Meters::Fire), fed);
        // A dot would be an empty place in the queue.
        EXPECT_EQ(rig.queue().find('.'), std::string::npos);
    }
    EXPECT_EQ(rig.shotsLeft(), 1);
    // Feeding a meter uses up shots, but no turn is counted for it.
    EXPECT_EQ(rig->turnsResolved, 0);
}

// Four times 30 fill it, and the last one may go beyond; then it takes no more.
TEST(ColourMeters, GiveTheirBallForNothing) {
    LevelRig rig("rrrrrrrrrr/bbbbbbbbb/rrrrrrrrrr");
    const int coins = ItemCoinsWrite_only::count(), owned = FieldRoof::getPool(GameItem::FireBall);
    // After three the meter has got 90 and still takes the fourth, which makes 120; the fifth is
    // turned away.
    for (bool taken : {true, true, true, true, false})
        EXPECT_EQ(rig->chargeMeters->fillBall(BubbleColors::Red, {360, 600}, 30), taken);
    // Lets the balls arrive in the meter before it is tapped.
    steps(120);

    tap("meter0/button");
    rig.run().shoot({0, 300});  // too early
    steps(30);
    EXPECT_EQ(rig->turn, TurnState::Ready);
    // The early shot was ignored and did not use up the ball.
    EXPECT_EQ(Panel::boosterIndex, Panel::Fire);
    EXPECT_FALSE(shown("cancel")) << "it would be lost";
    // A second tap must neither give another ball nor put the charge back.
    tap("meter0/button");
    EXPECT_EQ(rig->chargeMeters->charge(Meters::Fire), 0);

    rig.run().shoot({0, 300});
    rig.settle();
    EXPECT_NE(rig.board(), "rrrrrrrrrr/bbbbbbbbb/rrrrrrrrrr");
    EXPECT_FALSE(Panel::isThird());
    // A special ball is not one of the level's shots: all 10 are left.
    EXPECT_EQ(rig.shotsLeft(), 10);
    EXPECT_EQ(ItemCoinsWrite_only::count(), coins);
    EXPECT_EQ(FieldRoof::getPool(GameItem::FireBall), owned);
}

// The turn ends about when the ball of an egg arrives: no plain bubble hops in front of it.
TEST(Eggs, GiveABallThatCanBeSeen) {
    LevelRig rig("rr.bbb/b");
    rig.load('r');
    rig.shootAt({2, 0});
    while (rig->turn == TurnState::InFlight) stage::step();
    // Sent off in the first step after the flight, while the queue is still moving up.
    rig->flyBallToCup(BubbleTypes::FireBall, Panel::Fire, {100, 900});
    // Until the ball is there, the first place has to be empty or its bubble shrunk to nothing.
    for (int i = 0; i < 90; ++i, stage::step())
        ASSERT_TRUE(rig->shotQueue[0]->isOdbc() || rig->shotQueue[0]->scaleX() == 0) << i;
    rig.run().shoot({0, 300});
    rig.settle();
    steps(30);
    // The hiding must not last: once the ball is fired, both bubbles are back at full view in
    // their places.
    for (std::size_t i : {0u, 1u}) {
        EXPECT_GT(rig->shotQueue[i]->scaleX(), 0);
        EXPECT_EQ(rig->shotQueue[i]->position(), LevelTry::bottomBubblePoses[i]);
    }
}

TEST(SpecialBalls, TheRibbonOfTheBirdIsHeard) {
    LevelRig rig("rrrrrrrrrr");
    // Armed directly, without the bar, so neither stock nor coins matter here.
    rig->PaneBooster(Panel::Bird);
    rig.run().shoot({0, 300});
    steps(180);
    EXPECT_THAT(rig.heard(), testing::Contains("ob_sel_cube"));
}

TEST(BoosterBar, AnEndlessBallThatTakesNothingPaysNothing) {
    LevelRig rig("r........g");
    FieldRoof::addUnlimitedRed(GameItem::RainbowBall, 600);
    tap("rainbow/button");
    // One tap does for all five, as an endless ball stays armed. They fly through the gap between
    // the two bubbles; if they paid, the coins would be endless as well.
    for (int i = 0; i < 5; ++i) {
        rig.run().shoot({0, 300});
        rig.settle();
    }
    EXPECT_EQ(rig.board(), "r........g");
    EXPECT_EQ(LayerHoldUI::coinsCount, 0);
}

TEST(BoosterBar, TakesWhatWasShownWhenTheBallIsFired) {
    constexpr int price = 3000;
    // With a price of 3000, 3001 coins leave 1, and 2999 arm nothing and lead to the store. In the
    // last row the two seconds run out between tap and shot: the shot is still free, but the ball
    // does not stay armed.
    const struct {
        const char* what;
        int owned, coins, endless;  // seconds
        int ownedThen, coinsThen;
        bool armed, stays;
    } cases[] = {
        {"out of the stock", 2, price, 0, 1, price, true, false},
        {"for coins", 0, price + 1, 0, 0, 1, true, false},
        {"not enough", 0, price - 1, 0, 0, price - 1, false, false},
        {"endless", 1, price, 600, 1, price, true, true},
        {"endless when it was taken", 1, price, 2, 1, price, true, false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        LevelRig rig("rrrrrrrrrr/bbbbbbbbb/gggggggggg");
        int toStore = 0;
        notify::observe(*stage::scene()->make<Node>(), "show_coins_store", [&] { ++toStore; });
        const auto item = GameItem::RainbowBall;
        // These calls take a change, not a total, so what earlier rows left behind is subtracted
        // first.
        FieldRoof::changeModeling(item, one.owned - FieldRoof::getPool(item));
        ItemCoinsWrite_only::changeModeling(one.coins - ItemCoinsWrite_only::count());
        FieldRoof::addUnlimitedRed(item, one.endless - FieldRoof::getUnlimitedLeftOperand(item));

        tap("rainbow/button");
        EXPECT_EQ(Panel::isPaddle(), one.armed);
        EXPECT_EQ(toStore, !one.armed);
        EXPECT_EQ(rig->turn, TurnState::Ready) << "a button fires nothing";
        // The tap only arms; stock and coins must be untouched until the ball is fired.
        EXPECT_EQ(FieldRoof::getPool(item), one.owned);
        EXPECT_EQ(ItemCoinsWrite_only::count(), one.coins);
        // Long enough for the two seconds of the last row to pass.
        steps(180);
        // Without the ball the next shot would be a plain one and cost a shot.
        if (!one.armed) continue;
        rig.run().shoot({0, 300});
        rig.settle();
        EXPECT_EQ(FieldRoof::getPool(item), one.ownedThen);
        EXPECT_EQ(ItemCoinsWrite_only::count(), one.coinsThen);
        EXPECT_EQ(Panel::isPaddle(), one.stays);
        EXPECT_EQ(rig.shotsLeft(), 10);
    }
}

// One finger aims, another one changes what is loaded: the first has to aim anew.
TEST(BoosterBar, ChangesNoShotUnderAnAimingFinger) {
    LevelRig rig("rrrrrrrrrr");
    FieldRoof::changeModeling(GameItem::RainbowBall, 1);
    // The order matters: the first button arms the ball, and the second can only take back what is
    // armed.
    for (const char* button : {"rainbow/button", "cancel"}) {
        host::LevelRun::finger(TouchKind::Began, {0, 300}, 1);
        tap(button);
        // Lifting the finger would fire if its aim still held.
        host::LevelRun::finger(TouchKind::Ended, {0, 300}, 1);
        steps(30);
        EXPECT_EQ(rig->turn, TurnState::Ready) << button;
    }
    EXPECT_FALSE(Panel::isThird());
}
