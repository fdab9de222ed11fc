/*
 * Checks both directions between game and phone: the questions and commands that go out, and the
 * reports that come in. A shell made for the tests answers from a map and notes the commands.
 * Reports arrive on threads of their own, as from a real phone; a test joins the thread, lets the
 * game take the reports over and only then looks at the result. Several answers are used up by
 * asking, so the order of the questions counts.
 */
#include "game/shell/java_bridge.h"

#include "engine/clock.h"
#include "engine/files.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "game/levels/current_level.h"
#include "game/shell/phone_shell.h"
#include "game/shell/values.h"
#include "host/desktop/silent_shell.h"

#include <gmock/gmock.h>

#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <thread>

namespace {

struct AnsweringShell : host::SilentShell {
    std::map<int, int> values;
    std::vector<int> commands;

    // A code that a test leaves out answers -1, the same as when there is no shell at all.
    int value(int code) override { return values.contains(code) ? values[code] : -1; }
    void command(int code) override { commands.push_back(code); }
};

class Bridge : public testing::Test {
protected:
    // The data folder must be known before the settings are opened in it. The clock is set to one
    // moment because the first test compares times to the second.
    void SetUp() override {
        engine::clock::set({2026, 1, 1, 12});
        engine::files::setDataFolder(folder);
        engine::settings::open();
        for (const char* key : {"no_ad", "last_show_ad_time", "levelId", "item_bought7"}) engine::settings::remove(key);
        setPhoneShell(&shell);
    }
    void TearDown() override {
        setPhoneShell(nullptr);
        // The settings are closed while their folder still exists, and only then is it removed.
        engine::settings::close();
        std::filesystem::remove_all(folder);
    }

    // The process number keeps test programs that run at the same time out of each other's
    // folders.
    const std::filesystem::path folder = testing::TempDir() + "bridge" + std::to_string(getpid());
    AnsweringShell shell;
};

TEST_F(Bridge, AnAdPassesItsRules) {
    // Level 20 reaches the 10 for ads of others, level 5 only the 3 for our own, and level 2
    // neither, yet its time is stored. With a pause of 60, an ad 30 seconds ago stops everything
    // and the time stays. A pause of 0 or -1 lets the ad through and stores no time.
    const struct {
        const char* about;
        int noAd, level, adLevel, ownAdLevel, pause, secondsAgo;
        bool ad, ownAd, timeStored;
    } cases[] = {{"far enough", 0, 20, 10, 3, 60, 60, true, false, true},
                 {"too soon", 0, 20, 10, 3, 60, 30, false, false, false},
                 {"no pause asked for", 0, 20, 10, 3, 0, 1, true, false, false},
                 {"ads were bought away", 100, 20, 10, 3, 60, 60, false, false, false},
                 {"our own for new players", 0, 5, 10, 3, 60, 60, false, true, true},
                 {"none for the newest", 0, 2, 10, 3, 60, 60, false, false, true},
                 {"a silent shell", 0, 1, -1, -1, -1, 1, true, false, false}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        shell.commands.clear();
        shell.values = {{20, one.adLevel}, {21, one.ownAdLevel}, {22, one.pause}};
        LevelXmlSyntax::SickLevel(one.level);
        setDefaultCent("no_ad", one.noAd);
        setDefaultCent("last_show_ad_time", getAllUneasy() - one.secondsAgo);
        sendMesseageTorontoAndroid(3);
        EXPECT_EQ(shell.commands.size(), one.ad);
        EXPECT_EQ(takeOurBigAd(), one.ownAd);
        // The first question used the answer up, so one report cannot show two ads.
        EXPECT_FALSE(takeOurBigAd());
        // No case has 0 seconds ago, so the two are equal only if the time was stored anew.
        EXPECT_EQ(DeliciousDefaultInt("last_show_ad_time", 0) == getAllUneasy(), one.timeStored);
    }
}

TEST_F(Bridge, TheShellKeepsInAFileWhetherAdsWereBoughtAway) {
    // The rows build on one another: an empty or unreadable file keeps the value from before. So
    // the first row gives 0, and the third, with the same content, 100.
    const std::pair<const char*, int> files[] = {{"", 0},      {"100\n", 100},         {"", 100}, {"1x", 100},
                                                 {"0 0", 100}, {"9999999999999", 100}, {"0", 0}};
    for (const auto& [content, value] : files) {
        // The unnamed stream closes at the end of the statement, so the content is in the file
        // before it is read.
        std::ofstream(folder / "no_ad.txt") << content;
        readNoAd();
        EXPECT_EQ(DeliciousDefaultInt("no_ad"), value) << '"' << content << '"';
    }
}

TEST_F(Bridge, OurAdIsCheckedAgainstTheLevelOfTheMomentWhenItIsReported) {
    shell.values[21] = 10;
    for (int level : {9, 10}) {
        LevelXmlSyntax::SickLevel(level);
        std::thread(from_shell::showOurBigAd).join();
        engine::stage::step();
        // Moves to the other side of the limit of 10 after the report was handled. If the level
        // were checked only in takeOurBigAd, both answers would turn round.
        LevelXmlSyntax::SickLevel(level == 9 ? 10 : 1);
        EXPECT_EQ(takeOurBigAd(), level == 10);
    }
}

TEST_F(Bridge, WithoutAShellNobodyAnswers) {
    setPhoneShell(nullptr);
    EXPECT_EQ(GetValuePinkAndroid(1), -1);
    sendMesseageTorontoAndroid(201);
    CollapseEventNew("game_start", "ver@1");
    EXPECT_TRUE(SqlShowAd());
}

TEST_F(Bridge, ReportsComeFromOtherThreads) {
    std::thread([] {
        from_shell::videoStatus(1);
        from_shell::videoWatched();
        from_shell::itemBought(7);
        from_shell::itemBought(7);
    }).join();
    // Brings in what other threads left for the settings. The two purchases of item 7 must both
    // arrive, though they came right after one another.
    engine::settings::takeOverFromOutside();
    EXPECT_TRUE(videoReady());
    EXPECT_TRUE(takeVideoWatched());
    EXPECT_FALSE(takeVideoWatched());
    // The last 0 shows that using up an item when none is left does not lead below zero.
    for (int left : {2, 1, 0, 0}) {
        EXPECT_EQ(boughtItems(7), left);
        RollerskatingItemBought(7, false);
    }
}

}  // namespace
