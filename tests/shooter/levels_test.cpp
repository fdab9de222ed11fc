// A sample of the levels as they are built: each can be won with its shots, and asks for some of them.
#include "host/desktop/bot.h"

#include "engine/audio.h"
#include "engine/chance.h"
#include "engine/log.h"
#include "game/bubbles/kinds.h"
#include "game/levels/current_level.h"
#include "game/shell/phone_shell.h"
#include "game/shell/random_pool.h"
#include "host/desktop/silent_shell.h"
#include "tests/shooter/level_rig.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <tuple>
#include <vector>

using host::BotKind;
using host::LevelRun;

namespace {

// Of the smart bot, with other seeds than those that the shots were made from. Three clear ones will do. Else luck may
// have had a hand in them, and 30 tell.
struct Games {
    int count = 0, won = 0, used = 0, given = 0;

    explicit Games(int level) {
        play(level, 3);
        if (won < count || !useTheShots()) play(level, 30);
    }
    bool mostlyWon() const { return 2 * won >= count; }
    bool useTheShots() const { return 3 * used > given; }

private:
    void play(int level, int until) {
        for (; count < until; ++count) {
            const host::BotResult result =
                host::botPlays(level, BotKind::Smart, 101 + static_cast<std::uint32_t>(count));
            won += result.end == LevelRun::End::Won;
            used += result.shots;
            given += LevelXmlSyntax::bottomBubbleCounts;
        }
    }
};

TEST(Levels, AreNeitherAGiftNorAWall) {
    const host::BotGround ground(CONTENT_FOLDER);
    for (int level : {8, 35, 50, 130, 480, 999, 2200, 3518}) {
        SCOPED_TRACE("level " + std::to_string(level));
        const Games all(level);
        EXPECT_TRUE(all.mostlyWon()) << all.won << " of " << all.count;
        if (level > 10) {
            EXPECT_TRUE(all.useTheShots()) << "most are left over: " << all.used << " of " << all.given << " were used";
        }
    }
}

// Else no fault would come back with its seed, and the levels would get other shots each time that they are tried.
TEST(Levels, AreTheSameGameForTheSameSeedWhateverWasPlayedBefore) {
    const host::BotGround ground(CONTENT_FOLDER);
    const auto play = [](int game) {
        constexpr int levels[] = {9, 35, 130, 999, 2200};
        const host::BotResult result = host::botPlays(levels[game % 5], BotKind::Casual, 1 + game / 5);
        return std::tuple(result.end, result.shots, result.coins);
    };
    std::vector<std::tuple<LevelRun::End, int, int>> first;
    for (int game = 0; game < 20; ++game) first.push_back(play(game));
    EXPECT_GT(std::set(first.begin(), first.end()).size(), 15u) << "each seed is another game";
    for (int game = 20; game-- > 0;) EXPECT_EQ(play(game), first[static_cast<std::size_t>(game)]) << game;
}

TEST(Levels, MachinesCanBeWonAndStayWhole) {
    const host::BotGround ground(CONTENT_FOLDER);
    host::LevelAnswer phone;
    setPhoneShell(&phone);
    engine::log::forgetComplaints();
    for (int answer : {1, 3})
        for (int level = 11; level <= 20; ++level) {
            SCOPED_TRACE("answer " + std::to_string(answer) + ", level " + std::to_string(level));
            phone.answer = answer;
            const Games all(level);
            EXPECT_TRUE(all.mostlyWon()) << all.won << " of " << all.count;
            host::LevelRun run(level);
            host::Bot wild(BotKind::Wild, 5);
            while (run.settle() && run.end() == LevelRun::End::None) {
                ASSERT_EQ(faultOfBoard(*run.shooter()), "");
                wild.shoot(*run.shooter());
            }
            EXPECT_NE(run.end(), LevelRun::End::None) << "the turn does not end";
        }
    setPhoneShell(nullptr);
    EXPECT_EQ(engine::log::complaints(), std::vector<std::string>{});
}

// The first level of each of them: worms push, drops fall on bubbles, a cup unwraps what is around it.
TEST(Levels, WhatActsOnOthersFindsSomeWhenItIsNew) {
    using B = RelaxBubbleWhen;
    const host::BotGround ground(CONTENT_FOLDER);
    const struct {
        int level, colour;     // one that is not on the board, so that the shot matches nothing
        int hit;               // the kind that it flies to; 0: wherever it does least
        int bubbles, wrapped;  // more of them after it
    } cases[] = {{76, BubbleColors::Blue, 0, 3, 0},
                 {97, BubbleColors::Red, 0, -1, 0},
                 {155, BubbleColors::Purple, BubbleTypes::Bubblifier, -1, -3}};
    for (const auto& row : cases) {
        SCOPED_TRACE("level " + std::to_string(row.level));
        engine::chance::fix(1);
        rands().clear();
        host::LevelRun run(row.level);
        const auto count = [&](auto counts) {
            int found = 0;
            run.shooter()->eachBubble([&](const B& bubble) { found += counts(bubble); });
            return found;
        };
        const auto isThere = [](const B& bubble) { return !bubble.isOdbc(); };
        const auto isWrapped = [](const B& bubble) { return bubble.items[BubbleItems::Cover]; };
        ASSERT_TRUE(run.settle());
        run.shooter()->shotQueue.at(0)->colour = run.shooter()->shotQueue.at(1)->colour = row.colour;
        const int bubbles = count(isThere), wrapped = count(isWrapped);
        engine::Vec2 target;
        run.shooter()->eachBubble([&](const B& bubble) {
            if (bubble.type == row.hit) target = bubble.position();
        });
        if (row.hit)
            host::LevelRun::shoot(target - LayerWordShooter::bottomBubblePoses[0]);
        else
            host::Bot(BotKind::Clumsy).shoot(*run.shooter());
        ASSERT_TRUE(run.settle());
        EXPECT_EQ(count(isThere) - bubbles, row.bubbles);
        EXPECT_EQ(count(isWrapped) - wrapped, row.wrapped);
    }
}

// Their boards once hung them on stems: the first good shot took those, and nobody saw what is new.
TEST(Levels, WhatIsNewActsBeforeItFalls) {
    const host::BotGround ground(CONTENT_FOLDER);
    const struct {
        int level, kind;
    } cases[] = {{82, BubbleTypes::ColourSplash}, {155, BubbleTypes::Bubblifier}, {185, BubbleTypes::FairyBunch}};
    for (const auto& row : cases) {
        SCOPED_TRACE("level " + std::to_string(row.level));
        int acted = 0;
        for (std::uint32_t seed = 1; seed <= 16; ++seed) {
            engine::audio::close();  // all games begin at the same moment: a sound would be an echo of the one before
            LevelRig::heard();
            host::botPlays(row.level, BotKind::Casual, seed);
            acted += std::ranges::count(LevelRig::heard(), kindOf(row.kind).popped.sound) > 0;
        }
        EXPECT_GE(acted, 14) << "of 16 games";
    }
}

}  // namespace
