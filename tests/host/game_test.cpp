#include "host/game.h"

#include "engine/files.h"
#include "engine/log.h"
#include "engine/pictures.h"
#include "engine/screen.h"
#include "game/shooter/shooter.h"
#include "host/desktop/level_run.h"
#include "host/desktop/script.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <unistd.h>

#include <fstream>

namespace {

namespace fs = std::filesystem;

// For half a second; then the system ends the game as a phone does, with two events.
int playForAMoment(const fs::path& data) {
    host::open({CONTENT_FOLDER, data});
    host::start();
    EXPECT_TRUE(engine::screen::open("", 72, 128));
    int steps = 0;
    host::run({.step = [&] {
        if (++steps != 30) return;
        for (Uint32 type : {SDL_QUIT, SDL_APP_TERMINATING}) {
            SDL_Event event{};
            event.type = type;
            SDL_PushEvent(&event);
        }
    }});
    host::close();
    return steps;
}

// A phone may end the game and keep its process for the next one.
TEST(Game, StartsAgainInTheSameProcess) {
    const fs::path folder = fs::path(testing::TempDir()) / ("game" + std::to_string(::getpid()));
    const fs::path data = folder / "data", file = folder / "a.play";
    fs::create_directories(folder);
    const std::string level = "wait 1\ntap play\nwait 0.6\ntap LayerPlayLevel/panel/board/play\nwait 4\nwin\n";
    // The first one ends while the won level is shown.
    for (const std::string before :
         {"set levelId 31\nset daily_time_day 1\nquiet\nstart\n", "start\nwait 1\nexpect text play/Text \"32\"\n"}) {
        std::ofstream(file) << before + level + "wait for continue\n";
        EXPECT_EQ(host::playScript({file, CONTENT_FOLDER, data, {}}), 0);
        EXPECT_GE(playForAMoment(data), 30);
    }
    fs::remove_all(folder);
}

// SDL tells of it as of any that is lifted, and a lifted finger shoots.
TEST(Game, AFingerThatThePhoneTakesBackShootsNothing) {
    const fs::path folder = fs::path(testing::TempDir()) / ("game" + std::to_string(::getpid()));
    host::open({CONTENT_FOLDER, folder});
    ASSERT_TRUE(engine::screen::open("", 72, 128));
    const auto shotsFlown = [](bool takenBack) {
        constexpr int id = 3;
        const auto finger = [](Uint32 type) {
            SDL_Event event{};
            event.tfinger.type = type;
            event.tfinger.fingerId = id;
            event.tfinger.x = 0.5f, event.tfinger.y = 0.4f;
            SDL_PushEvent(&event);
        };
        host::LevelRun level(31);
        EXPECT_TRUE(level.settle());
        const int before = level.shooter()->shotsLeft();
        int steps = 0;
        host::run({.step = [&] {
            if (++steps == 1) finger(SDL_FINGERDOWN);
            if (steps == 10 && takenBack) host::Fingers::takeBack(id);
            if (steps == 10) finger(SDL_FINGERUP);
            if (steps == 30) finger(SDL_QUIT);
        }});
        return before - level.shooter()->shotsLeft();
    };
    EXPECT_EQ(shotsFlown(false), 1);
    EXPECT_EQ(shotsFlown(true), 0);
    host::close();
    fs::remove_all(folder);
}

// Afterwards there is no file to read it from: who misses that has kept nothing.
TEST(Game, KeepsNoUnpackedPictureWhenItHasEnded) {
    const fs::path folder = fs::path(testing::TempDir()) / ("game" + std::to_string(::getpid()));
    host::open({CONTENT_FOLDER, folder});
    const engine::Picture* picture = engine::pictures::find("app/icon.png");
    ASSERT_TRUE(picture);
    picture->page->prepare();
    host::close();
    engine::files::setRoot(folder);
    EXPECT_TRUE(engine::screen::open("", 72, 128));
    engine::log::forgetComplaints();
    picture->page->load();
    EXPECT_EQ(engine::log::complaints().size(), 1u);
    engine::screen::endSdl();
    fs::remove_all(folder);
}

}  // namespace
