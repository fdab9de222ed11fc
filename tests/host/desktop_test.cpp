/*
 * Checks what the desktop puts in place of a phone: the answers read from shell.txt, purchases and
 * videos that arrive some steps after the command, the notice when the disk takes nothing more,
 * and touches made from SDL events. Seconds are counted by hand as sixty steps each. Settings and
 * stage are global, so a test that opens or fills them closes or clears them at its end.
 */
#include "engine/files.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "game/shell/java_bridge.h"
#include "game/shell/popup.h"
#include "host/desktop/screen_door.h"
#include "host/desktop/shell.h"
#include "host/fingers.h"

#include <gtest/gtest.h>

#include <signal.h>
#include <sys/resource.h>
#include <unistd.h>

#include <fstream>
#include <sstream>

namespace {

namespace fs = std::filesystem;
using namespace engine;

TEST(DesktopShell, AnswersAsAPhoneWould) {
    const fs::path folder = fs::path(testing::TempDir()) / ("shell" + std::to_string(::getpid()));
    fs::create_directories(folder);
    // A # starts a comment, at the start of a line or after an answer. So 5 has no answer and
    // gives -1, and 3 gives 29 without the word behind it.
    std::ofstream(folder / "shell.txt") << "# 5 5\n1 1\n3 29 # Hindi\n";
    files::setDataFolder(folder);
    settings::open();
    host::DesktopShell shell(folder);
    EXPECT_EQ(shell.value(1), 1);
    EXPECT_EQ(shell.value(3), 29);
    EXPECT_EQ(shell.value(5), -1);

    auto seconds = [&](int count) {
        for (int i = 0; i < count * 60; ++i) shell.step();
        settings::takeOverFromOutside();
    };
    // 57 is an order of product 7. Two orders in a row have to add up to 2, and neither may arrive
    // before steps have passed.
    shell.command(57);
    shell.command(57);
    EXPECT_EQ(settings::getInt("item_bought7"), 0);
    seconds(3);
    EXPECT_EQ(settings::getInt("item_bought7"), 2);

    EXPECT_TRUE(videoReady());
    // One video goes through three states: running, when it is neither ready nor watched; watched,
    // within three seconds; and ready again, within three more.
    shell.command(8);
    shell.step();
    EXPECT_FALSE(videoReady() || takeVideoWatched());
    seconds(3);
    EXPECT_TRUE(takeVideoWatched());
    seconds(3);
    EXPECT_TRUE(videoReady());
    settings::close();
    fs::remove_all(folder);
}

// The player is told once that nothing stays, and has his own language all the same.
TEST(DesktopShell, AFullDiskIsTold) {
    const fs::path folder = fs::path(testing::TempDir()) / ("full" + std::to_string(::getpid()));
    fs::create_directories(folder);
    files::setRoot(CONTENT_FOLDER);
    files::setDataFolder(folder);
    ::signal(SIGXFSZ, SIG_IGN);
    rlimit limit;
    ::getrlimit(RLIMIT_FSIZE, &limit);
    // A soft limit of 0 makes writing to files fail as on a full disk, and with SIGXFSZ ignored
    // the write returns an error instead of ending the process. The hard limit stays, so that the
    // old soft one can be set again below.
    const rlimit full{0, limit.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &full);
    settings::open();
    host::emptyScene(1280);
    host::DesktopShell shell(folder);
    EXPECT_EQ(shell.value(20), 20);

    auto toldWithin = [&](int seconds) {
        // Stops at the first step that shows the notice. The second call, after it was closed, has
        // to run its full 60 steps without it.
        for (int i = 0; i < seconds * 60 && !isOpen("not_saved"); ++i) shell.step(), stage::step();
        return isOpen("not_saved");
    };
    EXPECT_TRUE(toldWithin(1));
    closeOpen("not_saved");
    EXPECT_FALSE(toldWithin(1));

    ::setrlimit(RLIMIT_FSIZE, &limit);
    EXPECT_EQ(host::DesktopShell(folder).value(20), 20) << "the empty file that stayed has no answers";
    stage::clear();
    settings::close();
    fs::remove_all(folder);
}

TEST(Fingers, ComeFromTheScreenAndFromTheMouse) {
    std::ostringstream felt;
    auto scene = std::make_unique<Scene>();
    auto note = [&](const char* what) {
        return [&felt, what](const Touch& touch) {
            felt << what << touch.id << "(" << touch.at.x << " " << touch.at.y << ") ";
            return true;
        };
    };
    scene->listen({note("down"), note("move"), note("up"), {}});
    stage::replace(std::move(scene));

    host::Fingers fingers;
    auto finger = [&](Uint32 type, SDL_FingerID id, float x, float y) {
        SDL_Event event{};
        event.tfinger.type = type;
        event.tfinger.fingerId = id;
        // SDL gives shares of the window with y downwards, the scene is 720 by 1280 with y
        // upwards: 0.5 and 0.25 arrive as 360 and 960.
        event.tfinger.x = x, event.tfinger.y = y;
        fingers.feel(event);
    };
    auto mouse = [&](Uint32 type, int x, int y) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_MOUSEMOTION) {
            event.motion.x = x, event.motion.y = y;
        } else {
            event.button.button = SDL_BUTTON_LEFT;
            event.button.x = x, event.button.y = y;
        }
        fingers.feel(event);
        fingers.deliverMoves();
    };
    auto take = [&] {
        std::string text = felt.str();
        felt.str("");
        return text;
    };
    finger(SDL_FINGERDOWN, 900, 0.5f, 0.25f);
    finger(SDL_FINGERDOWN, 901, 0, 1);
    finger(SDL_FINGERMOTION, 900, 0.5f, 0.5f);
    finger(SDL_FINGERMOTION, 900, 1, 0.5f);  // one move for each step
    // Of the two motions only the last is left, as move0(720 640). The second call finds nothing
    // new and adds no touch.
    fingers.deliverMoves();
    fingers.deliverMoves();
    finger(SDL_FINGERUP, 900, 1, 0.5f);
    finger(SDL_FINGERUP, 901, 0, 1);
    EXPECT_EQ(take(), "down0(360 960) down1(0 0) move0(720 640) up0(720 640) up1(0 0) ");

    mouse(SDL_MOUSEMOTION, 1, 1);
    // With Ctrl held the mouse makes two fingers, the second mirrored through the middle of the
    // screen: the first at 0 0 puts the other at 720 1280. The motion before it, with no button
    // down, gives no touch at all.
    SDL_SetModState(KMOD_LCTRL);
    mouse(SDL_MOUSEBUTTONDOWN, 0, 1);
    mouse(SDL_MOUSEMOTION, 1, 1);
    mouse(SDL_MOUSEBUTTONUP, 1, 1);
    EXPECT_EQ(take(), "down0(0 0) down1(720 1280) move0(720 0) move1(0 1280) up0(720 0) up1(0 1280) ");
    stage::clear();
}

}  // namespace
