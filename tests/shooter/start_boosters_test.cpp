// The boosters that were chosen before a level, and the gifts of a row of wins, act as it begins.
#include "tests/shooter/level_rig.h"

#include "engine/chance.h"
#include "engine/files.h"
#include "engine/stage.h"
#include "game/economy/items.h"
#include "game/level_flow/chosen_boosters.h"
#include "game/level_flow/level_scene.h"
#include "game/levels/current_level.h"
#include "host/desktop/bot.h"
#include "host/desktop/screen_door.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

namespace {

// The blocks hold what no strike takes, so boosters alone never win the level.
constexpr const char* kBoard = "=rrgg=bbyy=/=ggbb=yyr=/=bbyy=rrgg=/=yyrr=ggb=/=rrgg=bbyy=/=ggbb=yyr=";
// The six rows hold 8 and 7 coloured letters in turn between their blocks, which makes 3 * (8 + 7)
// = 45. Whoever edits kBoard has to recount, because the test tells a strike by a count below this
// number.
constexpr int kBubbles = 45;

// The condition is a plain function pointer, so a lambda passed here must capture nothing. Each
// bubble adds its bool as 0 or 1.
int count(const LayerWordShooter& board, bool (*is)(const RelaxBubbleWhen&)) {
    int found = 0;
    board.eachBubble([&](const RelaxBubbleWhen& bubble) { found += is(bubble); });
    return found;
}
// The three types go into one sum, so a missing ball of one type would be hidden by an extra one
// of another.
int balls(const LayerWordShooter& board) {
    return count(board, [](const RelaxBubbleWhen& b) {
        return b.type == BubbleTypes::FireBall || b.type == BubbleTypes::WaterBall || b.type == BubbleTypes::GreenBall;
    });
}
// Glow-worms are told by hasContinue() and not by a type.
int worms(const LayerWordShooter& board) {
    return count(board, [](const RelaxBubbleWhen& b) { return b.hasContinue(); });
}

}  // namespace

// Each case fills the static choices, notes what the player owns, starts a level and compares the
// pools, the board, the shots and the queue with the table. The choices must be in place before
// the rig exists, since the boosters act as the level begins.
TEST(StartBoosters, ActOnceEachAndCostWhatThePlayerChose) {
    const struct {
        const char* about;
        // A video of -1 stands for none. Otherwise it is an item number: 3 is the item of slot 0,
        // as the pools below are read at 3 + i.
        int uses[6], given[4], video;
        // Gifts are used up before the player's own: with 2 uses and 1 gift in slot 3, one is
        // spent, yet both act and give 2 * 3 = 6 balls. Slots 4 and 5 together raise 10 shots to
        // 18, and slot 5 alone raises them to 15.
        int spent[4], balls, worms, shots, slots;
        bool strikes;
    } cases[] = {
        {"nothing", {}, {}, -1, {}, 0, 0, 10, 2, false},
        {"one more bubble", {0, 1}, {}, -1, {0, 1}, 0, 0, 10, 3, false},
        {"three balls, and three more as a gift", {0, 0, 0, 2}, {0, 0, 0, 1}, -1, {0, 0, 0, 1}, 6, 0, 10, 2, false},
        {"glow-worms and a bubble", {0, 1, 1}, {}, -1, {0, 1, 1}, 0, 3, 10, 3, false},
        {"more shots", {0, 0, 0, 0, 1, 1}, {}, -1, {}, 0, 0, 18, 2, false},
        {"lightning", {1}, {}, -1, {1}, 0, 0, 10, 2, true},
        {"lightning from a video, his own until now", {}, {}, 3, {1}, 0, 0, 10, 2, true},
        {"all", {1, 1, 1, 1, 0, 1}, {1, 1, 0, 1}, -1, {0, 0, 1, 0}, 3, 3, 15, 3, true},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        // The arrays are static and outlive a case, so all their entries are overwritten, zeros
        // included.
        std::copy(std::begin(one.uses), std::end(one.uses), ChosenBoosters::isSelect);
        std::copy(std::begin(one.given), std::end(one.given), ChosenBoosters::given);
        ChosenBoosters::videoFinalBooster = one.video;
        int owned[4];
        for (int i = 0; i < 4; ++i) {
            FieldRoof::changeModeling(static_cast<GameItem>(3 + i), 2);
            // The pool is read back after the change, because earlier cases leave different
            // amounts behind. Just the difference counts.
            owned[i] = FieldRoof::getPool(static_cast<GameItem>(3 + i));
        }
        LevelRig rig(kBoard);
        for (int i = 0; i < 120; ++i) engine::stage::step();  // the last of them may still fly
        for (int i = 0; i < 4; ++i)
            EXPECT_EQ(owned[i] - FieldRoof::getPool(static_cast<GameItem>(3 + i)), one.spent[i]) << "booster " << i;
        // Solid blocks and whatever isOdbc() reports are left out, so that the number can be held
        // against the 45 letters of the board.
        const int left =
            count(*rig, [](const RelaxBubbleWhen& b) { return !b.isOdbc() && b.type != BubbleTypes::SolidBlock; });
        EXPECT_EQ(left < kBubbles, one.strikes);
        if (one.strikes) {
            EXPECT_LE(left, kBubbles - 3) << "three strikes, and each takes one at least";
        } else {
            // With lightning these two are not compared, since a strike may take bubbles that the
            // table counts. The 3 balls and 3 worms of the last case therefore go unchecked here.
            EXPECT_EQ(balls(*rig), one.balls);
            EXPECT_EQ(worms(*rig), one.worms);
        }
        EXPECT_EQ(rig.shotsLeft(), one.shots);
        EXPECT_EQ(rig->shotQueue.size(), static_cast<std::size_t>(one.slots));
        EXPECT_EQ(rig->gridRoot->position(), engine::Vec2());
        EXPECT_EQ(faultOfBoard(*rig), "");
        // Nothing is expected of this shot except that a whole turn runs through on the changed
        // board.
        rig.run().shoot({0, 500});
        rig.settle();
    }
}

TEST(StartBoosters, AreThereSoonerForWhoeverTaps) {
    // Plays the same start with or without a tap, and returns the steps until the level was ready
    // together with what the boosters had brought.
    const auto begin = [](bool taps) {
        constexpr int many[] = {0, 1, 1, 1, 0, 1};
        std::copy(std::begin(many), std::end(many), ChosenBoosters::isSelect);
        // As many are given as chosen in the first four slots.
        std::copy_n(many, 4, ChosenBoosters::given);
        engine::files::setRoot(CONTENT_FOLDER);
        host::newPlayer(1280);
        // The seed is fixed before the scene is made, so both runs draw the same numbers and their
        // results can be compared.
        engine::chance::fix(7);
        LevelXmlSyntax::SickLevel(30);
        engine::stage::replace(WeddingBubbleGame::createScene());
        const long start = engine::stage::steps();
        // The limit keeps a level that never gets ready from hanging the test: 1000 steps would
        // then break the bound of 360 below.
        for (int i = 0; i < 1000 && !LayerWordShooter::instance->levelReady; ++i) {
            if (taps && i == 60) engine::touch::tap({360, 640});
            engine::stage::step();
        }
        // Taken before the extra 120 steps, which are no part of the wait.
        const long waited = engine::stage::steps() - start;
        for (int i = 0; i < 120; ++i) engine::stage::step();  // the last of them may still fly
        const LayerWordShooter& board = *LayerWordShooter::instance;
        const std::vector got{board.shotsLeft(), balls(board), worms(board), static_cast<int>(board.shotQueue.size())};
        return std::pair(waited, got);
    };
    const auto [patient, waitedFor] = begin(false);
    const auto [hurried, tappedFor] = begin(true);
    EXPECT_LE(patient, 6 * 60) << "nobody waits longer than that";
    // That is 150 steps, and the tap comes at step 60, so at most 90 may follow it.
    EXPECT_LT(hurried, 2.5f * 60);
    EXPECT_EQ(waitedFor, tappedFor);
    engine::stage::clear();
}

// Lightning and the flight of a rider let rows fall before.
TEST(StartBoosters, AreAllThereForTheFirstShot) {
    const host::BotGround ground(CONTENT_FOLDER);
    // Steps of 7 share no factor with 4 or 3, so any twelve levels in a row go through all
    // mixtures of lightning and tap. Level 7 has neither, and level 21 has both (21 % 4 = 1, 21 %
    // 3 = 0).
    for (int level = 7; level <= LevelXmlSyntax::LastLevel; level += 7) {
        const bool strikes = level % 4 < 2, taps = level % 3 == 0;
        SCOPED_TRACE("level " + std::to_string(level) + (strikes ? ", with lightning" : "") + (taps ? ", tapped" : ""));
        const int chosen[] = {strikes, 0, 1, 1, 0, 0};
        std::copy(std::begin(chosen), std::end(chosen), ChosenBoosters::isSelect);
        std::copy_n(chosen, 4, ChosenBoosters::given);
        host::beginAnew(1);
        host::LevelRun run(level);
        for (int i = 0; taps && i < 90; ++i) engine::stage::step();
        if (taps) engine::touch::tap({360, 640});
        ASSERT_TRUE(run.settle());
        if (run.end() == host::LevelRun::End::Won) continue;  // by the lightning
        EXPECT_GE(balls(*run.shooter()), 3);
        EXPECT_GE(worms(*run.shooter()), 3);
        EXPECT_TRUE(run.shooter()->looseBubbles().empty()) << "one of them will fall";
    }
}

// A skull may go with what lightning takes.
TEST(StartBoosters, EndWithTheShots) {
    const host::BotGround ground(CONTENT_FOLDER);
    ChosenBoosters::isSelect[ChosenBoosters::Lightning] = ChosenBoosters::isSelect[ChosenBoosters::FiveShots] = 1;
    host::beginAnew(1);
    host::LevelRun run(30);
    for (int i = 0; i < 120; ++i) engine::stage::step();
    // The end of the shots is set by hand instead of shooting them all away, so the run has to
    // come to its end from this flag.
    run.shooter()->outOfShots = true;
    EXPECT_TRUE(run.settle());
    EXPECT_EQ(run.end(), host::LevelRun::End::Lost);
    ChosenBoosters::isSelect[ChosenBoosters::FiveShots] = 0;
}
