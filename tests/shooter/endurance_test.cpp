// A wild player shoots hundreds of times, on levels of every format, and pokes the game while it is busy. After each
// turn the board must be whole.
#include "host/desktop/bot.h"
#include "tests/shooter/level_rig.h"

#include "engine/chance.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/touch.h"
#include "game/application.h"
#include "game/bubbles/kinds.h"
#include "game/economy/coins.h"
#include "game/level_flow/shots_left.h"
#include "game/levels/level_files.h"
#include "game/shell/game_config.h"
#include "game/shell/node_helpers.h"
#include "game/shell/phone_shell.h"
#include "game/shell/texts.h"
#include "game/shooter/cloud_rider.h"
#include "game/shooter/octopus_boss.h"
#include "host/desktop/silent_shell.h"

#include <gtest/gtest.h>

#include <random>

using namespace engine;

namespace {

// Chooses the format of levels 11 to 20.
struct Phone : host::SilentShell {
    // Read anew at each call, so a test can change the format between two levels without setting
    // the shell again.
    int variant = 0;
    int value(int code) override { return code == 4 ? variant : 0; }
};

// What may happen while a shot flies, or a match pops.
void disturb(int how) {
    // The remainders 3 and 4 do nothing, so that some turns also run undisturbed.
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

// Returns nothing because ASSERT needs that. A fatal failure leaves only this function, so callers
// look at HasFatalFailure before they go on to another level.
void play(int level, std::uint32_t seed) {
    host::LevelRun run(level);
    ASSERT_TRUE(run.shooter());
    host::Bot bot(host::BotKind::Wild, seed);
    ASSERT_TRUE(run.settle());
    // Counts the passes beside the board's own turnsResolved. Each pass fires one shot, so a turn
    // that ends twice, or not at all, shows at the top of the next pass.
    for (int turns = 0; run.end() == host::LevelRun::End::None; ++turns) {
        const LayerWordShooter& board = *run.shooter();
        ASSERT_EQ(faultOfBoard(board), "");
        ASSERT_EQ(board.turnsResolved, turns) << "one end for each turn";
        ASSERT_GT(board.shotsLeft(), 0);
        if (chance::rand() % 3 == 0) run.swap();
        // Stops as soon as a shot is off, since the turn then leaves Ready.
        for (int aims = 0; aims < 40 && board.turn == TurnState::Ready; ++aims)
            bot.shoot(*run.shooter());  // a bubble may hang too near in some directions
        ASSERT_EQ(board.turn, TurnState::InFlight) << "no aim fires";
        // Lets the turn run for up to 39 steps, so that the disturbance comes at a different point
        // of it each time. If the turn is over by then, nothing is disturbed.
        for (int i = chance::rand() % 40; i > 0 && board.turn != TurnState::Ready; --i) stage::step();
        if (board.turn != TurnState::Ready) disturb(chance::rand());
        ASSERT_TRUE(run.settle()) << "the turn does not end";
    }
    // Runs on past the end, so that an end reported a second time is counted too.
    for (int i = 0; i < 120; ++i) stage::step();
    EXPECT_EQ(run.ends(), 1);
}

TEST(Endurance, TheBoardStaysWhole) {
    const LevelRig content("r");  // opens the built content
    // Must follow the rig, which sets the root to its own folder with the levels it wrote. From
    // here the built levels are read, while the data folder stays the rig's.
    files::setRoot(CONTENT_FOLDER);
    BasketLangString();
    Phone phone;
    setPhoneShell(&phone);
    log::forgetComplaints();
    chance::fix(3);
    // A failure breaks out of the loop rather than returning, so that the shell is still taken
    // back below before phone goes out of scope.
    for (int level : {3, 8, 10, 24, 38, 50, 105, 115, 120, 147, 157, 700, 1155, 1165, 2500}) {
        SCOPED_TRACE("level " + std::to_string(level));
        // Levels that the content does not have are passed over without a failure.
        if (!files::exists(levelFile(levelSource(level, 0), level))) continue;
        play(level, static_cast<std::uint32_t>(level));
        if (HasFatalFailure()) break;
    }
    // Counts in the shell's own field, so each pass changes what the game is told: level 11 in
    // format 0, up to level 16 in format 5.
    for (phone.variant = 0; phone.variant < 6; ++phone.variant) {
        const int level = 11 + phone.variant;
        SCOPED_TRACE("level " + std::to_string(level) + " in format " + std::to_string(phone.variant));
        play(level, 1);
        if (HasFatalFailure()) break;
    }
    setPhoneShell(nullptr);
    EXPECT_EQ(log::complaints(), std::vector<std::string>{});
}

using I = BubbleItems;

// Flags in items, which scatter sets with equal odds. The alien and the water need a second field,
// and scatter fills it afterwards.
constexpr int kWorn[] = {I::Cover,   I::Ice,         I::Net,      I::Glowworms, I::RainbowSlime,
                         I::Crown,   I::SnowMonster, I::Octopus,  I::Fly,       I::Helmet,
                         I::Beetles, I::BeeCellA,    I::BeeCellB, I::Alien,     I::Water};

// What else can lie on a bubble.
constexpr void (*kTies[])(RelaxBubbleWhen&) = {
    [](RelaxBubbleWhen& b) { b.chained = true; },
    [](RelaxBubbleWhen& b) { b.chainLayers = 2; },
    [](RelaxBubbleWhen& b) { b.ropeState = 1; },
    [](RelaxBubbleWhen& b) { b.ropeState = 2; },
    [](RelaxBubbleWhen& b) { b.items[I::PandaBall] = true, b.pandaBallState = 2; },
    [](RelaxBubbleWhen& b) { b.ghostState = 1; },
    [](RelaxBubbleWhen& b) { b.ghostState = 2; },
    [](RelaxBubbleWhen& b) { b.pointerDir = b.col % 6; },
    [](RelaxBubbleWhen& b) { b.shieldAngle = 60, b.shieldStep = 1; },
    [](RelaxBubbleWhen& b) { b.plusMinusValue = 2; },
    [](RelaxBubbleWhen& b) { b.lantern = true; },
};

// Throws every kind of bubble over a level, and on them whatever can lie on one.
void scatter(LayerWordShooter& board, std::mt19937& draw) {
    using T = BubbleTypes;
    // Cells rather than pointers, because addToBoard puts another bubble in the place of the one
    // that was visited.
    std::vector<PlateIdx> plain;
    board.eachBubble([&](const RelaxBubbleWhen& bubble) {
        if (bubble.SessionNormal() && !bubble.hasGem()) plain.push_back({bubble.col, bubble.row});
    });
    for (PlateIdx cell : plain) {
        const int type = static_cast<int>(draw() % T::Count);
        // These are left out, as one alone in a random cell would lack the others that belong to
        // it.
        const bool needsOthers = type == T::BossMirror || type == T::Surround || type == T::ExploderTail;
        if (type != T::Empty && !needsOthers && !kindOf(type).remains && draw() % 3 == 0)
            if (auto made = bubbleOfKind(type, 1 + static_cast<int>(draw() % 6)))
                board.addToBoard(std::move(made), cell, true);
        if (draw() % 4) continue;
        // Fetched only now, since the cell may hold a new bubble by this point.
        RelaxBubbleWhen& bubble = *board.AiBubble(cell);
        // One number for both tables: 0 to 14 picks from kWorn, 15 to 25 from kTies. So 17 becomes
        // kTies[2], which sets ropeState to 1.
        const std::size_t what = draw() % (std::size(kWorn) + std::size(kTies));
        if (what < std::size(kWorn))
            bubble.items[static_cast<std::size_t>(kWorn[what])] = true;
        else
            kTies[what - std::size(kWorn)](bubble);
        bubble.alienVariant = bubble.items[I::Alien];
        bubble.waterHead = bubble.items[I::Water];
        bubble.ScheduleDisplay();
    }
    board.plateUpdateRemember();
}

// First what only some levels have, each part checked only where it exists, then the rules for
// every board. An empty text means that all is whole.
std::string faultOf(const LayerWordShooter& board) {
    if (const auto& rider = board.cloudRider;
        rider && (rider->riderNode->position() - board.travel_guiGrand(rider->riderTarget)).length() > 1)
        return "the rider is not where it believes to be";
    if (board.octopus && board.AiBubble(board.octopus->bossCell)->isOdbc()) return "the boss sits on nothing";
    if (board.turning && board.AiBubble(board.centreCell)->type != BubbleTypes::Villain) return "the middle has moved";
    return faultOfBoard(board);
}

// All kinds together, as no level has them, on levels of every goal, and special balls between the shots. The first
// shots after the throw meet the most: so there are many short games, and some that go on to what comes of them.
TEST(Endurance, AllKindsTogetherForEveryGoal) {
    const host::BotGround ground(CONTENT_FOLDER);
    Phone phone;
    phone.variant = 1;  // its level 20 has mirrors
    setPhoneShell(&phone);
    for (int game = 0; game < 90 && !HasFatalFailure(); ++game) {
        // Nine levels share no divisor with the 2, 4 and 5 used below, so each level meets both
        // screen heights, both bots, and short as well as long games.
        constexpr int levels[] = {10, 20, 30, 40, 51, 105, 115, 170, 640};
        const int level = levels[game % std::size(levels)];
        SCOPED_TRACE("game " + std::to_string(game) + ", level " + std::to_string(level));
        // Seeded by the number of the game, so a failing one can be played again alone.
        std::mt19937 draw(static_cast<std::uint32_t>(game));
        auto below = [&](std::size_t n) { return static_cast<int>(draw() % n); };
        host::beginAnew(static_cast<std::uint32_t>(game));
        set_18Activate(game % 2);
        stage::setDesignSize({720, game % 2 ? 1440.0f : 1280.0f});
        host::LevelRun run(level);
        ASSERT_TRUE(run.shooter() && run.settle());
        LayerWordShooter& board = *run.shooter();
        board.shotCounter->shotsLeft = game % 5 ? 4 : 16;
        scatter(board, draw);
        host::Bot bot(game % 4 < 3 ? host::BotKind::Wild : host::BotKind::Casual, draw());
        ItemCoinsWrite_only::changeModeling(1000000);  // else the store opens over the level
        int tries = 0;
        for (int turns = board.turnsResolved; run.end() == host::LevelRun::End::None; ++turns) {
            ASSERT_EQ(faultOf(board), "");
            ASSERT_EQ(board.turnsResolved, turns);
            // Counts passes without a shot as well, which turns does not. So a board where no aim
            // ever fires ends in a failure, not in an endless loop.
            ASSERT_LT(++tries, 500);
            if (below(4) == 0) board.PaneBooster(below(7));
            if (below(3) == 0)  // meters, boosters
                touch::tap({below(2) ? 60.0f : 660.0f, static_cast<float>(below(330))});
            for (int i = below(40); i > 0; --i) stage::step();
            bot.shoot(board);
            // Takes back the step that the loop is about to make, as no turn will have been
            // resolved.
            if (board.turn == TurnState::Ready) --turns;  // there was no way
            for (int i = below(60); i > 0 && board.turn != TurnState::Ready; --i) stage::step();
            if (board.turn != TurnState::Ready) disturb(below(5));
            ASSERT_TRUE(run.settle()) << "the turn does not end";
        }
        for (int i = 0; i < 120; ++i) stage::step();
        EXPECT_EQ(run.ends(), 1);
    }
    set_18Activate(false);
    setPhoneShell(nullptr);
}

}  // namespace
