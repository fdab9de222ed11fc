// What bubbles carry, and what else happens to a level while it is played.
#include "tests/shooter/level_rig.h"

#include "engine/settings.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "game/home/home_map.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/level_scene.h"
#include "game/levels/current_level.h"
#include "game/offers/adventure.h"

#include <gmock/gmock.h>

#include <algorithm>

using host::LevelRun;

namespace {

void steps(int count) {
    while (count-- > 0) engine::stage::step();
}

TEST(Lanterns, HangOnWhateverIsBesideThem) {
    // The red shot takes the top-row reds away in each case. Two lanterns at {2, 1} and {3, 1}
    // then have only each other and fall. With one, the green beside it is an ordinary bubble, so
    // both stay. In the last case the red at {3, 1} goes with the match, and the lantern under it
    // falls.
    const struct {
        const char* about;
        std::string board;
        std::vector<PlateIdx> lanterns;
        std::string after;
    } cases[] = {
        {"together they hang on nothing", "bbrrr/..yg", {{2, 1}, {3, 1}}, "bb"},
        {"one bubble beside them is enough", "bbrrr/..yg", {{2, 1}}, "bb/..yg"},
        {"one that goes with the match is none", "bbrrr/...r/...y", {{3, 2}}, "bb"},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        LevelRig rig(one.board);
        for (PlateIdx cell : one.lanterns) rig->AiBubble(cell)->lantern = true;
        rig.load('r');
        rig.shootAt({5, 0});
        rig.settle();
        EXPECT_EQ(rig.board(), one.after);
        EXPECT_EQ(faultOfBoard(*rig), "");
    }
}

TEST(Crowns, TakeTheColourOfTheLoadedShot) {
    LevelRig rig("bbbbrrgy");
    for (int col : {0, 7}) rig->AiBubble({col, 0})->items[BubbleItems::Crown] = true;
    rig.load('g');
    rig.load('r', 1);
    // After the swap red is loaded, so the crowns at columns 0 and 7 turn red; once that shot is
    // gone green is next and they turn green.
    rig.run().swap();
    EXPECT_EQ(rig.board(), "rbbbrrgr");
    rig.shootAt({8, 0});
    rig.settle();
    EXPECT_EQ(rig.queue()[0], 'g');
    EXPECT_EQ(rig.board(), "gbbbrrggr");
}

// In every other ten levels a freed panda leaves its gem. The goal counts when the gem arrives.
TEST(Gems, AreCountedAsTheyArriveInBothDresses) {
    for (int level : {15, 25}) {
        SCOPED_TRACE(level);
        LevelRig rig("bbrrrB/..G", {.mode = LevelMode::CollectGems, .number = level});
        auto goal = [&] { return rig->hud->goal(); };
        rig.load('r');
        rig.shootAt({2, 2});
        EXPECT_EQ(goal(), 2);
        rig.settle();
        EXPECT_EQ(rig.board(), "bbrrrB/..G/..r");
        rig.load('r');
        rig.shootAt({1, 1});
        rig.settle();
        // The board's own count drops as the panda is freed, while the HUD waits for the gem to
        // fly in; in between they differ by one.
        EXPECT_EQ(rig->gemsLeft, 1);
        EXPECT_EQ(goal(), 2) << "it is still on its way";
        steps(150);
        EXPECT_EQ(goal(), 1);
    }
}

TEST(SleepingPandas, HideAColourAndTakeItFromNoTask) {
    using Pass = RetellAdventurePass;
    LevelRig rig("bbbmybb", {.number = 41});
    Pass::reset();
    engine::settings::setString("adventure_pass_config",
                                "0*1*1*0*0*0*0*0*0*0*3*0*1");  // its first task: pop yellow ones
    ASSERT_EQ(Pass::task(0).type, AdventurePassType::PopColour2Bubbles);
    RelaxBubbleWhen& yellow = *rig->AiBubble({4, 0});
    yellow.items[BubbleItems::PandaBall] = true;
    yellow.pandaBallState = 2;
    rig.load('r');
    rig.shootAt({3, 1});
    rig.settle();
    EXPECT_EQ(rig.board(), "bb...bb");
    Pass::credit(0, 0);
    // The yellow bubble was popped with its colour hidden, and the yellow task still gets its one.
    EXPECT_EQ(Pass::task(0).progress, 1);
}

TEST(LostShots, LeaveOneAfterTheOther) {
    LevelRig rig("rrbb");
    rig->flyShots({360, 700}, -3);
    EXPECT_EQ(rig.shotsLeft(), 7);
    const auto flying = [&] {
        return std::ranges::count_if(rig->children(), [](const auto& child) {
            // Children that are not sprites give null here and are passed over.
            const auto* token = dynamic_cast<const engine::Sprite*>(child.get());
            return token && token->visible() && token->picture() == "parallel/june/healthy/lone_today.png";
        });
    };
    // The count of shots falls at once, from 10 to 7, but the tokens show one by one: the first
    // after 20 steps, the next after 32 and 44.
    for (int gone = 0; gone <= 3; ++gone) {
        EXPECT_EQ(flying(), gone);
        steps(gone == 0 ? 20 : 12);
    }
}

TEST(ExtraShots, LetALostLevelGoOn) {
    for (int shots : {3, 7}) {
        LevelRig rig("rrbb", {.shots = 1});
        rig.load('g');
        rig.shootAt({4, 0});
        rig.settle();
        ASSERT_EQ(rig.run().end(), LevelRun::End::Lost);

        // Granted shots travel first. Until they arrive a shot is ignored, so the turn stays
        // Ready; after 300 steps all of them are there and can be spent.
        rig->plateSlowlyBubbles(shots);
        rig.run().shoot({0, 300});
        EXPECT_EQ(rig->turn, TurnState::Ready) << "none has arrived yet";
        steps(300);
        EXPECT_EQ(rig.shotsLeft(), shots);
        EXPECT_FALSE(rig->child("LayerBubbleAddBubbles"));
        rig.load('b');
        rig.shootAt({4, 1});
        while (rig->turn != TurnState::Ready) steps(1);
        EXPECT_EQ(rig.shotsLeft(), shots - 1);
    }
}

TEST(Levels, ThatCannotBePlayedLeadToTheMap) {
    const LevelRig content("r");
    // The throw is expected, but level 23 stays behind without shots, and the loop below opens it.
    EXPECT_THROW(LevelRig("rr", {.shots = 0, .number = 23}), std::runtime_error);
    for (int level : {22, 23}) {  // the first has no file
        LevelXmlSyntax::SickLevel(level);
        EXPECT_TRUE(dynamic_cast<AfricaLevelCard*>(WeddingBubbleGame::createScene().get())) << level;
    }
}

}  // namespace
