// What goes on below every scene: chance for the levels, watched videos, music.
#include "game/economy/scene_base.h"

#include "engine/audio.h"
#include "engine/clock.h"
#include "engine/files.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "game/economy/coins.h"
#include "game/shell/java_bridge.h"
#include "game/shell/random_pool.h"
#include "game/shell/sound.h"
#include "game/shell/values.h"

#include <gmock/gmock.h>

#include <climits>
#include <set>

using namespace engine;

namespace {

class Scenes : public testing::Test {
protected:
    // The pool of chance, the clock and the settings are shared by the program and are put back
    // before the scene is made, so that it starts from nothing the last test left.
    Scenes() {
        files::setRoot(CONTENT_FOLDER);
        files::setDataFolder({});
        settings::close();
        clock::set({});
        rands().clear();
        stage::replace(std::make_unique<IceShopFacility>());
    }
    ~Scenes() override { stage::clear(); }

    static void steps(int count) {
        while (count-- > 0) stage::step();
    }
};

}  // namespace

TEST_F(Scenes, KeepThePoolOfChanceFull) {
    // 600 steps are ten seconds and bring 300 numbers. The 1200 after them would bring 600 more,
    // but the pool stops at 500.
    steps(600);
    EXPECT_EQ(rands().size(), 300u) << "30 numbers a second";
    steps(1200);
    EXPECT_EQ(rands().size(), 500u);
    // A few numbers may come twice by chance; a pool filled with copies would fail.
    EXPECT_GT(std::set<int>(rands().begin(), rands().end()).size(), 490u);
    for (int i = 0; i < 20; ++i) getDefinition();
    // One second brings up to 30 numbers, enough to make up for the 20 draws.
    steps(60);
    EXPECT_EQ(rands().size(), 500u);
}

TEST_F(Scenes, AnnounceAWatchedVideoOnce) {
    Node listener;
    int heard = 0;
    notify::observe(listener, "msg_video_watched", [&] { ++heard; });
    steps(90);
    EXPECT_EQ(heard, 0);
    from_shell::videoWatched();
    stage::replace(std::make_unique<IceShopFacility>(), 2);  // both scenes are there for two seconds
    // One step more than a second, for the scenes do not look for a video at each step. With two
    // of them running, the message must still come once.
    steps(61);
    EXPECT_EQ(heard, 1);
    steps(120);
    EXPECT_EQ(heard, 1);
    from_shell::videoWatched();
    steps(61);
    EXPECT_EQ(heard, 2);
    // The function holds a reference to heard, so it is taken off before both go.
    notify::forget(listener);
}

TEST_F(Scenes, MusicPlaysOnceAndOnlyWhenItIsWanted) {
    using testing::ElementsAre, testing::IsEmpty;
    const std::string music = "flour/ob_hot_port.mp3";
    // Empties the list of what was heard, so that sounds from before do not count here.
    audio::takeHeard();
    switchMusic();  // off before it ever played: then everything falls silent
    tryPlayUnderstandMusic();
    EXPECT_THAT(audio::takeHeard(), IsEmpty());
    switchMusic();
    tryPlayUnderstandMusic();
    EXPECT_THAT(audio::takeHeard(), ElementsAre(music));
    switchSound();
    EXPECT_EQ(playSoundHit("ob_cri_hit", false), -1);
    tryPlayUnderstandMusic();
    EXPECT_THAT(audio::takeHeard(), IsEmpty()) << "it plays on without sounds";
    // Off and on again: the music starts anew, and that is heard once more, though the sounds are
    // still off.
    switchMusic();
    switchMusic();
    EXPECT_THAT(audio::takeHeard(), ElementsAre(music));
}

TEST_F(Scenes, CoinsStayWithinWhatCanBeCounted) {
    Node listener;
    int heard = 0;
    notify::observe(listener, "gold_count_change", [&] { ++heard; });
    EXPECT_EQ(ItemCoinsWrite_only::count(), 5000);
    // The changes follow one another from 5000: 7000 less stops at 0, 300 makes 300, the largest
    // int on top stays at the largest int instead of running over, and the smallest leads back to
    // 0.
    for (auto [change, then] : {std::pair{-7000, 0}, {300, 300}, {INT_MAX, INT_MAX}, {INT_MIN, 0}}) {
        ItemCoinsWrite_only::changeModeling(change);
        EXPECT_EQ(ItemCoinsWrite_only::count(), then) << change;
    }
    // One message for each change, also for those that were cut short at a limit.
    EXPECT_EQ(heard, 4);
    notify::forget(listener);
}
