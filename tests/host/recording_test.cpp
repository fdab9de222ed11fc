/*
 * Records a short game, plays the recording as a script and checks that the same settings come
 * out. The recorded game adds an expect line for each setting to its own file, so the script does
 * the comparing and a result of 0 means that all agree. Each game runs in a forked child, so the
 * file is all that passes from the first to the second; settings, clock and chance in memory do
 * not.
 */
#include "host/desktop/recording.h"

#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "host/desktop/script.h"
#include "host/desktop/script_words.h"

#include <gtest/gtest.h>

#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

namespace {

namespace fs = std::filesystem;
using namespace engine;

// A player in front of the window, without one.
class Player {
public:
    // Keeps a reference, so the witness has to outlive the player.
    explicit Player(const host::Witness& witness) : witness_(witness), fingers_(witness.touch) {}

    void wait(int steps) {
        for (; steps > 0; --steps) {
            witness_.step();
            stage::step();
        }
    }
    void finger(Uint32 type, float x, float y) {
        SDL_Event event{};
        event.tfinger.type = type;
        // From the scene's measure to SDL's shares, with y turned over: 360 and 400 become 0.5 and
        // 0.6875.
        event.tfinger.x = x / 720, event.tfinger.y = 1 - y / 1280;
        fingers_.feel(event);
        fingers_.deliverMoves();
        wait(1);
    }
    void drag(float x, float y, float toX, float toY) {
        finger(SDL_FINGERDOWN, x, y);
        // Seven moves with one step after each, since finger() waits; at i = 7 the finger is
        // exactly where it will be lifted.
        for (int i = 1; i <= 7; ++i)
            finger(SDL_FINGERMOTION, x + (toX - x) * static_cast<float>(i) / 7,
                   y + (toY - y) * static_cast<float>(i) / 7);
        finger(SDL_FINGERUP, toX, toY);
        wait(120);
    }

private:
    const host::Witness& witness_;
    host::Fingers fingers_;
};

const settings::Keys stored{{"coins_of_an_older_game", 0}, {"name", ""}, {"part", 0.0}};

// Plays and records, and writes what is stored in the end behind the recording, as what has to come out again.
void playAndRecord(const fs::path& data, const fs::path& file) {
    host::DesktopShell shell(data);
    setPhoneShell(&shell);
    host::open({CONTENT_FOLDER, data});
    settings::setInt("coins_of_an_older_game", 12);
    // Quotes, a backslash, a # and a line break all mean something in a script, so they show
    // whether quoting brings a text back whole. One third does the same for a number with no short
    // decimal form.
    settings::setString("name", "\"a\" \\ # b\nc");
    settings::setDouble("part", 1 / 3.0);
    clock::set({2026, 3, 1, 9, 30, 0});
    chance::fix(7);
    {
        host::Recording recording(file, shell);
        recording.start();
        const host::Witness witness = recording.witness();
        Player player(witness);
        player.wait(97);
        for (float x : {60.0f, 360.0f, 660.0f, 380.0f, 340.0f, 400.0f, 200.0f, 500.0f})
            player.drag(360, 400, x, x < 100 || x > 600 ? 500 : 700);
        shell.command(57);
        shell.command(8);
        player.wait(301);
    }
    // Opened only after the recording has gone out of scope, and at the end of its file, so that
    // the expectations follow everything that was played.
    std::ofstream expected(file, std::ios::app);
    for (const std::string& key : settings::keys())
        expected << "expect setting " << host::quote(key) << ' ' << host::stored(key) << '\n';
    host::close();
    setPhoneShell(nullptr);
}

// Runs the work in a child and returns the raw wait status, which is 0 only if the child ended by
// itself with 0; a crash gives another value. _exit() flushes no streams, so that is done by hand.
template <class Work>
int apart(Work work) {
    const pid_t child = ::fork();
    if (child == 0) {
        const int result = work();
        std::fflush(nullptr);
        ::_exit(result);
    }
    int status = 0;
    ::waitpid(child, &status, 0);
    return status;
}

}  // namespace

TEST(Recording, PlaysTheSameGameAgain) {
    const fs::path folder = fs::path(testing::TempDir()) / ("recording" + std::to_string(::getpid()));
    fs::create_directories(folder);
    const fs::path file = folder / "game.play";
    // playAndRecord() returns nothing; the comma makes a 0 of it, so here only a child that ends
    // early fails.
    ASSERT_EQ(apart([&] { return playAndRecord(folder, file), 0; }), 0);

    std::ifstream in(file);
    const std::string text{std::istreambuf_iterator<char>(in), {}};
    for (const char* line : {"bought 7\n", "video\n", "expect setting \"won_level\" "})
        EXPECT_NE(text.find(line), std::string::npos) << line << " in\n" << text;
    EXPECT_EQ(apart([&] { return host::playScript({file, CONTENT_FOLDER, {}, {}}); }), 0);
    fs::remove_all(folder);
}
