// A sample of the levels as they are built: each can be won with its shots, and asks for some of them.
#include "host/desktop/bot.h"

#include "game/levels/current_level.h"

#include <gtest/gtest.h>

using host::BotKind;
using host::LevelRun;

namespace {

TEST(Levels, AreNeitherAGiftNorAWall) {
    const host::BotGround ground(CONTENT_FOLDER);
    for (int level : {8, 35, 50, 130, 480, 999, 2200, LevelXmlSyntax::LastLevel}) {
        SCOPED_TRACE("level " + std::to_string(level));
        int won = 0, used = 0, given = 0;
        for (std::uint32_t seed = 101; seed < 104; ++seed) {  // other games than those that the shots were made from
            const host::BotResult result = host::botPlays(level, BotKind::Smart, seed);
            won += result.end == LevelRun::End::Won;
            used += result.shots;
            given += LevelXmlSyntax::bottomBubbleCounts;
        }
        EXPECT_GE(won, 2) << "of 3 tries";
        EXPECT_GT(used, level > 10 ? given / 3 : 0) << "most shots are left over";
    }
}

}  // namespace
