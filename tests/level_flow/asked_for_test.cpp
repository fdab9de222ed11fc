// Whatever the game asks for in levels is there: all of them are built, and searched for it.
#include "game/bubbles/bubble.h"
#include "game/events/level_tickets.h"
#include "game/level_flow/colour_meters.h"
#include "game/level_flow/colour_quest.h"
#include "game/level_flow/goal_looks.h"
#include "game/levels/current_level.h"
#include "game/offers/adventure.h"
#include "game/offers/flower_path.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"
#include "game/shooter/shooter.h"
#include "host/desktop/bot.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace {

using Colours = std::array<int, BubbleColors::Rainbow + 1>;  // how many bubbles of each

// What a task wants to see popped; None, when it counts what the player does. A new task has to say it here.
int colourFor(AdventurePassType task) {
    using enum AdventurePassType;
    switch (task) {
        case PopColour1Bubbles:
            return BubbleColors::Red;
        case PopColour2Bubbles:
            return BubbleColors::Yellow;
        case PopColour3Bubbles:
            return BubbleColors::Green;
        case PopColour4Bubbles:
            return BubbleColors::Blue;
        case PopColour5Bubbles:
            return BubbleColors::Purple;
        case PopColour6Bubbles:
            return BubbleColors::Pink;
        case WinLevelsFew:
        case WinLevelsMany:
        case UseBooster11:
        case ShotsLeftAtWin:
        case CoinsFromLevels:
        case UseBooster0:
        case ContinueWithFiveShots:
            return BubbleColors::None;
        case Count:
            break;
    }
    ADD_FAILURE() << "What does task " << static_cast<int>(task) << " want from a level?";
    return BubbleColors::None;
}

// The most bubbles of each colour, by who wants them. The tasks are drawn as in play, until each has had its turn.
std::map<std::string, Colours> askedFor() {
    std::map<std::string, Colours> asked;
    LevelXmlSyntax::SickLevel(RetellAdventurePass::kEvent.fromLevel);
    for (int season = 0; season < 200; ++season) {
        RetellAdventurePass::reset();
        for (int slot = 0; slot < RetellAdventurePass::kTasks; ++slot) {
            const AdventureTask task = RetellAdventurePass::task(slot);
            int& most = asked["Great Adventure"][static_cast<std::size_t>(colourFor(task.type))];
            most = std::max(most, task.target);
        }
    }
    for (int type = 0; type < 4; ++type) {
        setDefaultCent("quest_type", type);
        asked["colour quest"][static_cast<std::size_t>(ItemLevelJoin::color())] = 600;
    }
    return asked;
}

// He leaves a path that is in bloom, and the next one begins.
int nextFlower() {
    using Path = LayerLendPass;
    if (Path::checkWineClaimRewards()) {
        Path::announceEnd();
        Path::leave();
    }
    return Path::atEnd() ? 0 : Path::goal();
}

// What this level asks for itself, and what counts levels.
Colours search(const LayerWordShooter& shooter) {
    Colours there{};
    int carriers = 0;
    shooter.eachBubble([&](const RelaxBubbleWhen& bubble) {
        ++there[static_cast<std::size_t>(bubble.color())];
        carriers += bubble.SessionNormal() && bubble.canUmlTickect();
    });
    EXPECT_GT(shooter.goalLeft(), 0) << textOf(goalLook(LevelXmlSyntax::mode).text);
    EXPECT_TRUE(LevelXmlSyntax::boosterFills[NodeYoungdumplings::Blue] == 0 || there[BubbleColors::Blue] > 0)
        << "nothing for the blue meter";
    for (const LevelTicket& ticket : levelTickets())
        EXPECT_GE(carriers, static_cast<int>(ticket.onBubbles().size())) << "for " << ticket.picture;
    EXPECT_LE(nextFlower(), LevelXmlSyntax::LastLevel) << "the level for the next flower";
    return there;
}

}  // namespace

TEST(AskedFor, IsInTheLevels) {
    constexpr int from = RetellAdventurePass::kEvent.fromLevel, stretch = 50;  // more than are played for a task
    const host::BotGround ground(CONTENT_FOLDER);
    host::beginAnew(1);
    const auto asked = askedFor();
    std::vector<Colours> upTo(1);  // each level, with all before it
    for (int level = 1; level <= LevelXmlSyntax::LastLevel; ++level) {
        SCOPED_TRACE("level " + std::to_string(level));
        const host::LevelRun run(level);
        ASSERT_TRUE(run.shooter());
        upTo.push_back(search(*run.shooter()));
        std::ranges::transform(upTo.back(), upTo[upTo.size() - 2], upTo.back().begin(), std::plus());
    }
    for (const auto& [who, most] : asked)
        for (std::size_t colour = BubbleColors::Red; colour < most.size(); ++colour)
            for (std::size_t level = from; level + stretch <= upTo.size(); ++level) {
                const int there = upTo[level + stretch - 1][colour] - upTo[level - 1][colour];
                if (there >= most[colour]) continue;
                ADD_FAILURE() << who << ": " << most[colour] << " " << BubbleColors::name(static_cast<int>(colour))
                              << " bubbles; levels " << level << " to " << level + stretch - 1 << " have " << there;
                break;
            }
}
