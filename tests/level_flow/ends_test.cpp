// What a level brings and costs at its end, and the ways back into it.
#include "game/economy/coins.h"
#include "game/economy/items.h"
#include "game/economy/lives.h"
#include "game/economy/rewarded_video.h"
#include "game/economy/stars.h"
#include "game/home/home_map.h"
#include "game/level_flow/give_up.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/level_loss.h"
#include "game/level_flow/level_scene.h"
#include "game/level_flow/level_win.h"
#include "game/level_flow/out_of_shots.h"
#include "game/level_flow/shots_left.h"
#include "game/level_flow/win_streak.h"
#include "game/level_flow/won_presentation.h"
#include "game/levels/current_level.h"
#include "game/offers/adventure.h"
#include "game/shell/game_config.h"
#include "game/shell/java_bridge.h"
#include "game/shell/values.h"
#include "game/shooter/shooter.h"
#include "host/desktop/screen_door.h"
#include "tests/player_hands.h"

#include "engine/clock.h"
#include "engine/files.h"
#include "engine/notify.h"
#include "engine/stage.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace engine;

namespace {

// Each test gets a player of its own from the constructor. Tests that go through a table call
// newPlayer again for each row, so that coins, lives and streaks of one row do not reach the next.
class LevelEnds : public testing::Test {
protected:
    LevelEnds() {
        files::setRoot(CONTENT_FOLDER);
        newPlayer();
    }
    ~LevelEnds() override { stage::clear(); }

    static void newPlayer() {
        host::newPlayer(1280);
        // Tests that need a video report 1 themselves, and have to do so after this call.
        from_shell::videoStatus(0);
        // The start of play is static and would outlast a level. Losses are judged by the time
        // since then, so it begins at now.
        LayerWordShooter::startTime = getAllUneasy();
    }
    static void play(int level) {
        // The level comes first, because createScene is not told which one to build.
        LevelXmlSyntax::SickLevel(level);
        stage::replace(WeddingBubbleGame::createScene());
        steps(3);
    }
    // Needs a level that play has opened. No shot is fired: the counter and the flag are set by
    // hand, as lost() is to find them, and half a second lets the offer open.
    static void runOutOfShots() {
        LayerWordShooter& shooter = *LayerWordShooter::instance;
        shooter.shotCounter->shotsLeft = 0;
        shooter.outOfShots = true;
        shooter.lost();
        steps(0.5f);
    }
    static int coins() { return ItemCoinsWrite_only::count(); }
    static int config(EGameConfig slot) { return GameDoorPlan::get(slot); }
};

}  // namespace

// The bonus raises only the reward of the level and is rounded down: at level 95, 110 and 25
// percent make 137, and the 37 brought along give 174. Doubling takes in both parts, (120 + 37) *
// 2 = 314, while the reward itself is still told as 120. The rows on either side of 95 and 190
// hold the places where the reward grows by 10.
TEST_F(LevelEnds, AWinPaysByItsLevel) {
    const struct {
        int level, bonus;  // percent
        bool twice;
        int reward, all;
    } cases[] = {{1, 0, false, 100, 137},   {94, 0, false, 100, 137}, {95, 0, false, 110, 147},
                 {189, 0, false, 110, 147}, {190, 0, true, 120, 314}, {95, 25, false, 137, 174}};
    for (const auto& one : cases) {
        SCOPED_TRACE("level " + std::to_string(one.level));
        newPlayer();
        LevelXmlSyntax::SickLevel(one.level);
        FieldRoof::changeModeling(GameItem::WinCoinsBonus, one.bonus);
        if (one.twice) FieldRoof::changeModeling(GameItem::DoubleCoins, 1);
        const WonLevel won = payLevelWin(one.level, 37, 1);
        EXPECT_EQ(won.reward, one.reward);
        EXPECT_EQ(coins(), 5000 + one.all);
        EXPECT_EQ(GameBasketballLayer::PurposeTopStarNum(), 1);
        const auto gained = std::ranges::find(won.gains, Gain::Coins, &Gain::what);
        ASSERT_NE(gained, won.gains.end());
        EXPECT_EQ(gained->before, 5000);
        EXPECT_EQ(gained->after, coins());
        EXPECT_EQ(LevelXmlSyntax::level(), one.level) << "until the player goes on";
        // Called twice on purpose: the second call must not skip a level.
        leaveWonLevel();
        leaveWonLevel();
        EXPECT_EQ(LevelXmlSyntax::level(), one.level + 1);
    }
}

TEST_F(LevelEnds, WhoeverTapsAtOnceSeesFirstWhatHeHasWon) {
    play(30);
    show<Many_to_oneWinPresent>(*stage::scene(), "LayerWin", payLevelWin(30, 37, 1));
    steps(0.9f);
    // The first tap comes while the panel is still busy and may not leave it. It has to bring the
    // full total, 100 for level 30 and the 37 handed in; the second tap changes the scene.
    tap("continue");
    steps(0.6f);
    EXPECT_EQ(dynamic_cast<const Label*>(stage::scene()->find("total"))->text(), "137");
    tap("continue");
    steps(1.0f);
    EXPECT_TRUE(dynamic_cast<AfricaLevelCard*>(stage::scene()));
}

// A win clears the count of failures and adds to the row of wins. The win of level 50 sets the row
// to 0, where it would otherwise have become 2.
TEST_F(LevelEnds, WinsInARowBeginAnewAfterLevel50) {
    GameDoorPlan::set(EGameConfig::FailCount, 3);
    payLevelWin(49, 0, 0);
    EXPECT_EQ(config(EGameConfig::WinsInARow), 1);
    EXPECT_EQ(config(EGameConfig::FailCount), 0);
    payLevelWin(50, 0, 0);
    EXPECT_EQ(config(EGameConfig::WinsInARow), 0);
}

// A loss within a running streak takes one step and gives it a new half hour, 1800 s. With 7 steps
// stored, five count and 4 remain. A streak that has gone out keeps its 3 steps and only gets the
// time again, and at level 19 neither steps nor time are touched.
TEST_F(LevelEnds, ALossCostsALifeAndOneStepOfTheStreak) {
    const struct {
        const char* about;
        int level, playedFor, streak, runsFor;  // seconds
        int fails, streakAfter, runsAfter;
        win_streak::Loss seen;
    } cases[] = {
        {"a long row counts as five", 30, 90, 7, 100, 1, 4, 1800, win_streak::Loss::Step},
        {"none to lose", 30, 90, 0, 100, 1, 0, 1800, win_streak::Loss::None},
        {"gone out: it runs again", 30, 90, 3, -3600, 1, 3, 1800, win_streak::Loss::Unseen},
        {"too early for streaks", 19, 90, 3, 100, 1, 3, 100, win_streak::Loss::Unseen},
        {"too early for help", 10, 90, 0, 0, 0, 0, 0, win_streak::Loss::Unseen},
        {"given up at once", 30, 20, 0, 0, 0, 0, 1800, win_streak::Loss::Unseen},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        newPlayer();
        GameDoorPlan::set(EGameConfig::WinsInARow, 5);
        GameDoorPlan::set(EGameConfig::WinStreak, one.streak);
        GameDoorPlan::set(EGameConfig::WinStreakDeadline, getAllUneasy() + one.runsFor);
        // Playing time is faked by moving the start back. With 20 s the try is not counted as a
        // failure, with 90 s it is, unless the level is as early as 10.
        LayerWordShooter::startTime = getAllUneasy() - one.playedFor;
        EXPECT_EQ(payLevelLoss(one.level), one.seen);
        // The life and the row of wins are lost in each case, however short the try was.
        EXPECT_EQ(LayerMovingCoke::ObjectLivesNum(), 4);
        EXPECT_EQ(config(EGameConfig::WinsInARow), 0);
        EXPECT_EQ(config(EGameConfig::FailCount), one.fails);
        EXPECT_EQ(win_streak::steps(), one.streakAfter);
        EXPECT_EQ(win_streak::secondsLeft(), one.runsAfter);
    }
}

// The first step goes as soon as the deadline has passed, and another with each further 1800 s. So
// 1000 s late leaves 2 of 3 steps and 800 s to run. A streak that would lose its last step keeps
// its number but has no time left: 1 step after 1 s, or 5 steps after 9000 s. A deadline 60 s
// ahead changes nothing.
TEST_F(LevelEnds, AStreakThatHasGoneOutLosesAStepEachHalfHour) {
    const struct {
        int steps, ago, then, runsFor;
    } cases[] = {{3, 1000, 2, 800}, {1, 1, 1, 0}, {9, 1, 4, 1799}, {5, 9000, 5, 0}, {4, -60, 4, 60}};
    for (const auto& one : cases) {
        GameDoorPlan::set(EGameConfig::WinStreak, one.steps);
        GameDoorPlan::set(EGameConfig::WinStreakDeadline, getAllUneasy() - one.ago);
        win_streak::catchUp();
        EXPECT_EQ(win_streak::steps(), one.then) << one.steps << " steps, " << one.ago << " s ago";
        EXPECT_EQ(win_streak::secondsLeft(), one.runsFor);
    }
    // Goes on from the last row, 4 steps with 60 s to run. Level 19 leaves that alone; level 20
    // adds the fifth step and a full half hour.
    win_streak::won(19);
    EXPECT_EQ(win_streak::secondsLeft(), 60) << "too early for it to count";
    win_streak::won(20);
    EXPECT_EQ(win_streak::steps(), 5);
    EXPECT_EQ(win_streak::secondsLeft(), 1800);
}

TEST_F(LevelEnds, TheBundleBesideTheStreakIsSoldOnceADay) {
    // The stored 6 has to count as bought on the 5th, as the first row expects.
    GameDoorPlan::set(EGameConfig::StreakOfferBoughtDay, 6);  // by a game that kept no month
    const struct {
        int month, day;
        bool bought;
    } cases[] = {{3, 5, true}, {3, 6, false}, {4, 5, false}, {4, 6, false}};
    for (const auto& [month, day, bought] : cases) {
        clock::set({2026, month, day, 12});
        EXPECT_EQ(win_streak::offerBought(), bought) << month << " " << day;
        // Buying again in the first row stores the month as well, so 5 April is free though the
        // day is the same. The later rows rest on this one and cannot be reordered.
        if (bought) win_streak::offerIsBought();
    }
}

// Each continue in a level costs more, is paid once however often the player taps, and an owned one goes first.
TEST_F(LevelEnds, MoreShotsArePaidOnce) {
    play(70);
    // changeModeling adds to what is there, so the difference is passed: the player ends up with
    // one continue, and below with 20000 coins.
    FieldRoof::changeModeling(GameItem::ExtraFiveMoves, 1 - FieldRoof::getPool(GameItem::ExtraFiveMoves));
    ItemCoinsWrite_only::changeModeling(20000 - coins());
    int left = 20000;
    // The owned continue goes first, for 0. Then 20000 falls to 17000, 12500, 6500 and 500; from
    // the fourth round on the price stays at 6000.
    for (int price : {0, 3000, 4500, 6000, 6000}) {
        runOutOfShots();
        tap("LayerOutOfBubbles/panel/board/continue", 3);
        // This check also keeps the books: left is lowered here and needed again after the loop.
        EXPECT_EQ(coins(), left -= price);
        EXPECT_EQ(FieldRoof::getPool(GameItem::ExtraFiveMoves), 0);
        // The five are the player's at once, but shotsLeft is asked only after three seconds, when
        // they have arrived.
        EXPECT_EQ(LayerWordShooter::instance->shotCounter->owned(), 5);
        steps(3);
        EXPECT_EQ(LayerWordShooter::instance->shotsLeft(), 5);
    }
    runOutOfShots();
    tap("LayerOutOfBubbles/panel/board/continue");  // 500 coins do not suffice
    steps(1);
    EXPECT_EQ(coins(), left);
    EXPECT_TRUE(isOpen("LayerOutOfBubbles"));
}

// Five shots once a day, three once a level, then the question; whoever stays gets the first offer again. The adventure
// asks for five.
TEST_F(LevelEnds, GivingUpOffersVideosFirst) {
    play(31);
    RetellAdventurePass::reset();
    // Has to follow reset, which draws the tasks and would replace this one.
    StateRecord("adventure_pass_config", 42).set(10, static_cast<int>(AdventurePassType::ContinueWithFiveShots));
    from_shell::videoStatus(1);
    for (const int shots : {5, 3}) {
        runOutOfShots();
        tap("give_up");
        EXPECT_FALSE(isOpen("LayerOutOfBubbles"));
        steps(0.5f);
        tap("watch");
        from_shell::videoWatched();
        steps(1.5f);
        EXPECT_FALSE(isOpen("LayerWatchAddCard"));
        EXPECT_EQ(LayerWordShooter::instance->shotCounter->owned(), shots);
        EXPECT_FALSE(ChanceOutOfDriver::showReopen) << "the level goes on";
        steps(3);
    }
    runOutOfShots();
    tap("give_up");
    steps(0.5f);
    tap("LayerQuitLevel/panel/board/stay");
    steps(0.5f);
    EXPECT_TRUE(isOpen("LayerOutOfBubbles"));
    payLevelWin(31, 0, 0);
    // Of the two videos only the one that brought five shots counts for the task; the one with
    // three does not.
    EXPECT_EQ(RetellAdventurePass::task(0).progress, 1);
}

// Nobody is asked to pay for shots that a video has brought meanwhile.
TEST_F(LevelEnds, AVideoReportedLateClosesTheOffer) {
    play(30);
    from_shell::videoStatus(1);
    runOutOfShots();
    // The video is started but not reported as watched. The player closes its card and stays,
    // which brings him back to the offer to pay, with the report still to come.
    for (const char* way : {"give_up", "watch", "LayerWatchAddCard/panel/board/close", "stay"}) {
        tap(way);
        steps(0.5f);
    }
    EXPECT_TRUE(isOpen("LayerOutOfBubbles"));
    from_shell::videoWatched();
    steps(1.5f);
    EXPECT_FALSE(isOpen("LayerOutOfBubbles"));
    EXPECT_EQ(LayerWordShooter::instance->shotCounter->owned(), 5);
}

// After the first levels no map is shown, and no star flies.
TEST_F(LevelEnds, AllStarsAreInTheChestThoughOnlyTheLastOneFlies) {
    for (int level : {1, 2}) payLevelWin(level, 0, 0);
    stage::replace(AfricaLevelCard::createScene());
    const auto* chest = dynamic_cast<const Label*>(stage::scene()->find("star_chest/chest/progress/Text"));
    // Both wins were paid without a visit here, so two stars are due. The label starts at 1, with
    // the first already in, and reaches 2 when the last has landed.
    EXPECT_EQ(chest->text(), "1/7");
    steps(3);
    EXPECT_EQ(chest->text(), "2/7");

    payLevelWin(3, 0, 0);
    play(4);
    stage::replace(AfricaLevelCard::createScene());
    EXPECT_EQ(ClassroomStarProgress::starsCount, 0) << "the new level has none yet";
    // Read without a step in between: the third star is counted from the start, as none is due to
    // fly.
    EXPECT_EQ(dynamic_cast<const Label*>(stage::scene()->find("star_chest/chest/progress/Text"))->text(), "3/7");
}

TEST_F(LevelEnds, ALevelIsLostOnce) {
    play(30);
    from_shell::videoStatus(1);
    runOutOfShots();
    for (const char* way : {"give_up", "watch"}) {
        tap(way);
        steps(0.5f);
    }
    // The loss is announced twice but may cost only one of the five lives.
    for (int i = 0; i < 2; ++i) notify::post("show_lose");
    EXPECT_EQ(LayerMovingCoke::ObjectLivesNum(), 4);
    // Taken after the loss, so that shots added by the late report would show. The video is still
    // paid for, with a prize of its own.
    const int before = LayerWordShooter::instance->shotCounter->owned();
    from_shell::videoWatched();
    steps(1.5f);
    EXPECT_TRUE(isOpen("video_prize"));
    EXPECT_EQ(LayerWordShooter::instance->shotCounter->owned(), before) << "too late for more shots";
    LevelXmlSyntax::mode = LevelMode::CollectEggs;  // there are none, so the goal is met
    LayerWordShooter::instance->plateGirl();
    EXPECT_FALSE(LayerWordShooter::instance->goalReached) << "a shot that was still flying wins nothing";
    steps(7);
    tap("home", 2);
    steps(1.5f);
    EXPECT_TRUE(dynamic_cast<AfricaLevelCard*>(stage::scene()));
    EXPECT_EQ(AfricaLevelCard::fromType, EnterLevelFromType::LevelNotWon);
}

// Lightning may have won him tickets by then.
TEST_F(LevelEnds, LeavingBeforeTheFirstShotCostsNothing) {
    for (const bool shot : {false, true}) {
        newPlayer();
        play(30);
        // Stands for a fired shot: the level counts as played once the stored count equals the
        // shooter's own.
        if (shot) GameDoorPlan::set(EGameConfig::LevelPlayCount, LayerWordShooter::levelPlayTimes);
        show<EnumeratorsConfirmQuitEdi>(*stage::scene(), "quit", std::vector<LevelLoss>{{1, "boxes/ticket.png", 12}});
        steps(1);
        tap("quit/panel/board/close");
        steps(1);
        EXPECT_EQ(LayerMovingCoke::ObjectLivesNum(), shot ? 4 : 5);
    }
}

TEST_F(LevelEnds, TicketsAreWorthAskingForAndStarsAloneAreNot) {
    static int few, many;
    const auto runs = [] { return true; };
    // The rows stand in the wrong order on purpose. The losses come sorted by the first number, so
    // the 2 of row 1 leads and the 12 of row 3 is last.
    const LevelTicket rows[] = {{3, "ui/coin.png", runs, nullptr, &many}, {1, "ui/star.png", runs, nullptr, &few}};
    ClassroomStarProgress::checkEndMany_to_many();
    few = many = 0;
    // With both counters at 0 no ticket is listed, and what remains is not worth a question.
    EXPECT_FALSE(anythingToLose(lostWithLevel(rows)));
    few = 2;
    many = 12;
    const auto losses = lostWithLevel(rows);
    EXPECT_TRUE(anythingToLose(losses));
    ASSERT_EQ(losses.size(), 3u);
    EXPECT_EQ(losses[0].count, 2);
    EXPECT_EQ(losses[2].count, 12) << "the star stands between them";
    auto* asked = show<EnumeratorsConfirmQuitEdi>(*stage::scene(), "quit", losses);
    EXPECT_EQ(asked->find("list")->children().size(), 3u);
}
