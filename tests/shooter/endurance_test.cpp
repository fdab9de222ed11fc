// A wild player shoots hundreds of times, on levels of every format, and pokes the game while it is busy. After each
// turn the board must be whole.
#include "host/desktop/bot.h"
#include "tests/shooter/level_rig.h"

#include "engine/chance.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/touch.h"
#include "game/economy/coins.h"
#include "game/levels/level_files.h"
#include "game/shell/application.h"
#include "game/shell/phone_shell.h"

#include <gtest/gtest.h>

#include <random>

using namespace engine;

namespace {

// Chooses the format of levels 11 to 20.
struct Phone : PhoneShell {
    int variant = 0;
    int value(int code) override { return code == 4 ? variant : 0; }
    void command(int) override {}
    void event(const std::string&, const std::string&) override {}
    void log(const std::string&) override {}
};

// What may happen while a shot flies, or a match pops.
void disturb(int how) {
    switch (how % 5) {
        case 0:
            return touch::tap(LayerWordShooter::bottomBubblePoses[0]);
        case 1:
            return touch::tap({200, 700});
        case 2:
            Application::background();
            return Application::foreground();
        default:
            return;
    }
}

void play(int level, std::uint32_t seed) {
    host::LevelRun run(level);
    ASSERT_TRUE(run.shooter());
    host::Bot bot(host::BotKind::Wild, seed);
    ASSERT_TRUE(run.settle());
    for (int turns = 0; run.end() == host::LevelRun::End::None; ++turns) {
        const LayerWordShooter& board = *run.shooter();
        ASSERT_EQ(faultOfBoard(board), "");
        ASSERT_EQ(board.turnsResolved, turns) << "one end for each turn";
        ASSERT_GT(board.shotsLeft(), 0);
        if (chance::rand() % 3 == 0) run.swap();
        bot.shoot(*run.shooter());
        ASSERT_EQ(board.turn, TurnState::InFlight);
        for (int i = chance::rand() % 40; i > 0 && board.turn != TurnState::Ready; --i) stage::step();
        if (board.turn != TurnState::Ready) disturb(chance::rand());
        ASSERT_TRUE(run.settle()) << "the turn does not end";
    }
    for (int i = 0; i < 120; ++i) stage::step();
    EXPECT_EQ(run.ends(), 1);
}

TEST(Endurance, TheBoardStaysWhole) {
    const LevelRig content("r");  // opens the built content
    files::setRoot(CONTENT_FOLDER);
    Phone phone;
    setPhoneShell(&phone);
    log::forgetComplaints();
    chance::fix(3);
    for (int level : {3, 8, 10, 24, 38, 50, 105, 115, 120, 147, 157, 700, 1155, 1165, 2500}) {
        SCOPED_TRACE("level " + std::to_string(level));
        if (!files::exists(levelFile(levelSource(level, 0), level))) continue;
        play(level, static_cast<std::uint32_t>(level));
        if (HasFatalFailure()) break;
    }
    for (phone.variant = 0; phone.variant < 6; ++phone.variant) {
        const int level = 11 + phone.variant;
        SCOPED_TRACE("level " + std::to_string(level) + " in format " + std::to_string(phone.variant));
        play(level, 1);
        if (HasFatalFailure()) break;
    }
    setPhoneShell(nullptr);
    EXPECT_EQ(log::complaints(), std::vector<std::string>{});
}

// Boards of everything at once, as no level has them, and special balls between the shots.
TEST(Endurance, AllKindsTogether) {
    const std::string usual = "rygbprygbprygbpRs%=!tmfwvzjiaxlqe16+35nhd&u~0478992$..";
    const std::string machines = "rygbprygbprygbprygbp[)-_:;',{}\"]`X?>#\\LFHU|^<m%..";
    constexpr int worn[] = {BubbleItems::Cover,       BubbleItems::Ice,          BubbleItems::Net,
                            BubbleItems::Glowworms,   BubbleItems::RainbowSlime, BubbleItems::Crown,
                            BubbleItems::SnowMonster, BubbleItems::Octopus,      BubbleItems::Fly,
                            BubbleItems::Helmet,      BubbleItems::Beetles,      BubbleItems::BeeCellA,
                            BubbleItems::BeeCellB};
    std::mt19937 draw(5);
    auto below = [&](std::size_t n) { return draw() % n; };
    for (int game = 0; game < 60; ++game) {
        const std::string& letters = game % 4 < 2 ? usual : machines;
        std::string board;
        for (int row = 0; row < 8; ++row) {
            for (int col = 0; col < 11 - row % 2; ++col) board += letters[below(letters.size())];
            board += "/";
        }
        SCOPED_TRACE(board);
        LevelRig rig(board + "r", {.shots = 25, .number = game % 2 ? 21 : 31});
        rig->eachBubble([&](RelaxBubbleWhen& bubble) {
            if (bubble.isOdbc() || below(4)) return;
            const std::size_t what = below(std::size(worn) + 10);
            if (what < std::size(worn)) bubble.items[static_cast<std::size_t>(worn[what])] = true;
            if (what == std::size(worn)) bubble.chained = true;
            if (what == std::size(worn) + 1) bubble.chainLayers = 2;
            if (what == std::size(worn) + 2) bubble.ropeState = 1;
            if (what == std::size(worn) + 3) bubble.items[BubbleItems::PandaBall] = true, bubble.pandaBallState = 2;
            if (what == std::size(worn) + 4) bubble.ropeState = 2;
            if (what == std::size(worn) + 5) bubble.ghostState = 1 + static_cast<int>(below(2));
            if (what == std::size(worn) + 6) bubble.pointerDir = static_cast<int>(below(6));
            if (what == std::size(worn) + 7) bubble.shieldAngle = 60, bubble.shieldStep = 1;
            if (what == std::size(worn) + 8) bubble.plusMinusValue = 2;
            if (what == std::size(worn) + 9) bubble.lantern = true;
            bubble.ScheduleDisplay();
        });
        host::Bot bot(host::BotKind::Wild, draw());
        ItemCoinsWrite_only::changeModeling(1000000);  // else the store opens over the level
        int tries = 0;
        for (int turns = 0; rig.run().end() == host::LevelRun::End::None; ++turns) {
            ASSERT_EQ(faultOfBoard(*rig), "");
            ASSERT_EQ(rig->turnsResolved, turns);
            ASSERT_LT(++tries, 500);
            if (below(4) == 0) rig->PaneBooster(static_cast<int>(below(7)));
            if (below(3) == 0)  // meters, boosters
                touch::tap({below(2) ? 60.0f : 660.0f, static_cast<float>(below(330))});
            for (std::size_t i = below(40); i > 0; --i) stage::step();
            bot.shoot(*rig);
            if (rig->turn == TurnState::Ready) --turns;  // there was no way
            for (std::size_t i = below(60); i > 0 && rig->turn != TurnState::Ready; --i) stage::step();
            if (rig->turn != TurnState::Ready) disturb(static_cast<int>(below(5)));
            ASSERT_TRUE(rig.run().settle()) << "the turn does not end";
        }
        EXPECT_EQ(rig.run().ends(), 1);
    }
}

}  // namespace
