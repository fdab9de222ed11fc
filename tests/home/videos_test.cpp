// Videos that the map offers: what they pay, and that a watched one always does.
#include "game/economy/coins.h"
#include "game/economy/free_coins.h"
#include "game/economy/rewarded_video.h"
#include "game/economy/video_offer.h"
#include "game/home/home_map.h"
#include "game/level_flow/level_scene.h"
#include "game/level_flow/level_start_popup.h"
#include "game/levels/current_level.h"
#include "game/shell/java_bridge.h"
#include "game/shell/phone_shell.h"
#include "game/shell/rate_us.h"
#include "game/shell/values.h"
#include "game/shooter/shooter.h"
#include "host/desktop/screen_door.h"
#include "tests/player_hands.h"

#include "engine/files.h"
#include "engine/touch.h"
#include "host/desktop/silent_shell.h"

#include <gtest/gtest.h>

#include <utility>

using namespace engine;

namespace {

struct Phone : host::SilentShell {
    int videos = 0;  // asked for
    void command(int code) override { videos += code == 8; }
};

class Videos : public testing::Test {
protected:
    Videos() {
        // Connected before start(), so that the first map is already built with this phone.
        setPhoneShell(&phone);
        start();
    }
    ~Videos() override {
        // The scene goes first, while the phone is still connected. The phone is a member and dies
        // with the fixture, so the game must not keep its address.
        stage::clear();
        setPhoneShell(nullptr);
    }
    Phone phone;

    static void start() {
        files::setRoot(CONTENT_FOLDER);
        host::newPlayer(1280);
        host::quietEvents();
        LevelXmlSyntax::SickLevel(31);
        setDefaultCent("daily_time_day", getUnboxingDay());  // the gift of the day is taken
        setDefaultCent("merge_guide", 3);                    // so is the first lesson
        from_shell::videoStatus(1);
        AfricaLevelCard::fromType = EnterLevelFromType::AppStart;
        stage::replace(AfricaLevelCard::createScene());
        steps(1);
    }
    // A sum over the pools, so a booster counts as long as it is stored with the player, whichever
    // kind the video has paid.
    static int boosters() {
        int all = 0;
        for (GameItem item : {GameItem::BlueBall, GameItem::Lightning, GameItem::ExtraBubble, GameItem::Glowworm,
                              GameItem::ThreeBoosters})
            all += FieldRoof::getPool(item);
        return all;
    }
};

}  // namespace

TEST_F(Videos, AWonBoosterIsThePlayersUntilItsLevelUsesIt) {
    AfricaLevelCard::instance->showMotherLevelLayer();
    steps(1);
    const int before = boosters();
    tap("watch");
    from_shell::videoWatched();
    // The watched video leads into the level without another tap. The wait ends as soon as there
    // is a shooter and gives up after 60 tenths, or six seconds, so the next check is made close
    // to the level's start.
    for (int tenths = 0; tenths < 60 && !LayerWordShooter::instance; ++tenths) steps(0.1f);
    EXPECT_TRUE(LayerWordShooter::instance);
    EXPECT_EQ(boosters(), before + 1) << "he would lose it with a game that is killed now";
    steps(4);
    // Four seconds into the level the booster has been used and is taken from the pool, neither
    // earlier nor twice.
    EXPECT_EQ(boosters(), before);
}

TEST_F(Videos, ComeBackByTheHourWhenTheLastIsSpent) {
    const int now = getAllUneasy(), hour = 3600;
    // Waiting starts when none is left, and each full hour gives one back. After three hours and
    // 59 seconds there are 3, and the start moves to 59 seconds ago so that the rest is not lost.
    // One left plus three hours makes 4, which is full, and the start goes back to 0. Forty hours
    // do not give more than 4 either.
    const struct {
        int left, since, leftThen, sinceThen;
    } cases[] = {
        {4, 0, 4, 0},
        {3, 0, 3, 0},
        {0, 0, 0, now},
        {0, now - hour + 1, 0, now - hour + 1},
        {0, now - hour, 1, now},
        {0, now - 3 * hour - 59, 3, now - 59},
        {1, now - 3 * hour, 4, 0},
        {0, now - 40 * hour, 4, 0},
        {0, now + 1, 0, now},  // the clock was set back
        {2, now + 1, 2, 0},
    };
    for (const auto& one : cases) {
        setDefaultCent("free_coins_w_times", one.left);
        setDefaultCent("free_coins_add_start_time", one.since);
        GhostFreeCoins::checkPuntuationJumperLeftTimes();
        EXPECT_EQ(GhostFreeCoins::watchWebTimes(), one.leftThen) << one.left << " since " << one.since - now;
        EXPECT_EQ(GhostFreeCoins::addStartFilter(), one.sinceThen) << one.left << " since " << one.since - now;
    }
}

TEST_F(Videos, AreOfferedEachThirteenthTimeFromLevel60On) {
    LevelXmlSyntax::SickLevel(59);
    for (int i = 0; i < 13; ++i) EXPECT_FALSE(LayerKnapsackfactoryTea::LitterShow());
    LevelXmlSyntax::SickLevel(60);
    // Thirteen calls at level 59 gave nothing. Here just the calls 13 and 26 may say yes, so the
    // count has to begin anew after each offer.
    for (int i = 1; i <= 26; ++i) EXPECT_EQ(LayerKnapsackfactoryTea::LitterShow(), i % 13 == 0) << i;
}

TEST_F(Videos, StarsAreAskedForAfterSomeLevelsAndNotAgainInTheSameRun) {
    auto asked = [](int level) {
        LevelXmlSyntax::SickLevel(level);
        return FridgeRateUs::LitterShow();
    };
    for (bool again : {false, true}) {
        // The flag is static and stands for one run of the game, so clearing it plays a restart
        // within the same test.
        FridgeRateUs::hasShow = false;  // a new run
        for (int level : {7, 150, 168, 210}) EXPECT_TRUE(asked(level)) << level;
        for (int level : {8, 147, 161, 169}) EXPECT_FALSE(asked(level)) << level;
        show<FridgeRateUs>(*stage::scene(), "rate_us");
        EXPECT_FALSE(asked(20));
        steps(1);
        // The second tap comes before any time has passed and must not count: good_time goes up by
        // one in each round.
        for (int twice = 0; twice < 2; ++twice) tap("rate");
        steps(1);
        EXPECT_EQ(DeliciousDefaultInt("good_time"), again ? 2 : 1);
    }
    // Cleared once more, so that the refusal below cannot come from this flag but has to come from
    // the two stored ratings.
    FridgeRateUs::hasShow = false;
    EXPECT_FALSE(asked(20)) << "who has rated twice is left in peace";
}
