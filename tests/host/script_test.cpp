/*
 * Runs small scripts through host::playScript and looks at how they end: a wrong one has to name
 * its line, what was expected and what was found, and a right one has to end with 0. All go
 * through play(), which writes the script, forks, and sends the child's error output to a file. A
 * process for each keeps the game and settings of one script out of the next.
 */
#include "host/desktop/script.h"

#include "engine/settings.h"

#include <gtest/gtest.h>

#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <sstream>

namespace {

// One key for each kind of value a script can set: whole number, fraction, truth and text.
const engine::settings::Keys stored{{"a", 0}, {"b", 0.0}, {"c", false}, {"d", ""}};

namespace fs = std::filesystem;

class Scripts : public testing::Test {
protected:
    // The process number keeps test runs side by side apart. Within one run each play() writes
    // over the script and the output of the one before, so read the result before the next call.
    fs::path folder = fs::path(testing::TempDir()) / ("scripts" + std::to_string(::getpid()));
    void SetUp() override { fs::create_directories(folder); }
    void TearDown() override { fs::remove_all(folder); }

    static std::string content(const fs::path& file) {
        std::ostringstream text;
        text << std::ifstream(file, std::ios::binary).rdbuf();
        return text.str();
    }
    // Each in a process of its own, as players start it. Returns what it complained about; empty when it held.
    std::string play(const std::string& script) {
        const fs::path file = folder / "a.play", said = folder / "said";
        std::ofstream(file) << script;
        const pid_t child = ::fork();
        if (child == 0) {
            ::dup2(::creat(said.c_str(), 0600), STDERR_FILENO);
            ::_exit(host::playScript({file, CONTENT_FOLDER, {}, {}}));
        }
        int status = 0;
        ::waitpid(child, &status, 0);
        // Any status but 0 counts as a complaint, also a child ended by a signal; what it wrote
        // until then is returned.
        return status == 0 ? "" : content(said);
    }
};

TEST_F(Scripts, TellWhatWasExpectedAndWhatWasThere) {
    const struct {
        const char *script, *line, *expected, *found;
    } cases[] = {
        {"jump\n", ":1: jump", "a command", "jump"},
        {"\n# a\nwait soon\n", ":3: wait soon", "a number", "soon"},
        {"wait\n", ":1: wait", "wait SECONDS", "wait"},
        {"set a \"b\n", ":1:", "a closing \"", "\"b"},
        {"clock 2026-01-02 noon\n", ":1:", "a time as", "noon"},
        {"set coins 12\nexpect setting coins 13\n", ":2:", "13", "12"},
        {"set name \"12\"\nexpect setting name 12\n", ":2:", "12", "\"12\""},
        {"set name 12\nexpect setting name \"12\"\n", ":2:", "\"12\"", "12"},
        {"expect setting gone 0\n", ":1:", "0", "nothing"},
        {"start\nexpect veil/nothing # a comment\n", ":2:", "a node", "none"},
        {"start\nwait for nothing\n", ":2:", "\"nothing\" to be seen", "60 seconds"},
        {"start\nstart\n", ":2:", "no running game", "a running game"},
        {"start\nexpect sent \"command 999\"\n", ":2:", "\"command 999\"", ""},
        {"walk 2\n", ":1:", "a running game", "none"},
#ifndef NDEBUG
        {"set cions 12\nwait 1\n", ":2:", "nothing to complain of", "!"},
#endif
        {"open free_coins\nwait 1\nopen settings\nwait 1\ntap watch\n", ":5:", "in reach", "lies over it"},
    };
    for (const auto& [script, line, expected, found] : cases) {
        const std::string said = play(script);
        SCOPED_TRACE(script + ("said: " + said));
        // Each search starts where the last one ended, so line, "expected:" and "found:" have to
        // come in this order and belong to the same complaint. Empty lines and comments count as
        // lines: "wait soon" after two of them is reported as 3.
        const std::size_t at = said.find(line), wanted = said.find(std::string("expected: "), at);
        ASSERT_NE(at, std::string::npos);
        ASSERT_NE(wanted, std::string::npos);
        EXPECT_NE(said.find(expected, wanted), std::string::npos);
        EXPECT_NE(said.find(found, said.find("found:", wanted)), std::string::npos);
    }
}

TEST_F(Scripts, HoldForEveryKindOfValue) {
    EXPECT_EQ(
        play("set a -12\nset b 0.5\nset c true\nset d \"two # words\"  # a comment\n"
             "expect setting a -12\nexpect setting b 0.5\nexpect setting c true\nexpect setting d \"two # words\""),
        "");
}

TEST_F(Scripts, PlayTheSameGameToTheLastPixel) {
    auto picture = [&](const std::string& name) {
        const fs::path file = folder / name;
        // Seed and script are the same for both pictures and only the file's name differs, so any
        // other byte comes from the game itself.
        EXPECT_EQ(play("seed 7\nstart\nwait 2\ndrag 360 200 300 700 0.3\nwait 1.5\npicture " + file.string()), "");
        return content(file);
    };
    const std::string first = picture("1.png");
    // A picture that was not written reads as empty, and two empty ones would be equal.
    EXPECT_GT(first.size(), 100u);
    // Compared inside EXPECT_TRUE, because EXPECT_EQ would print the bytes of both pictures when
    // they differ.
    EXPECT_TRUE(first == picture("2.png"));
}

}  // namespace
