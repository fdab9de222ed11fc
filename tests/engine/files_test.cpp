/*
 * Reads and writes through the files calls inside a throwaway folder, where "content" is the root
 * to read from and "player" the data folder to write to. The fixture sets both before each test
 * and deletes everything after it. The tests cover which of several files is found, names that
 * lead outside, writes that fail, and a data folder that changes while another thread asks for it.
 */
#include "engine/files.h"

#include <gtest/gtest.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <thread>

namespace {

namespace fs = std::filesystem;
using namespace engine;

// Writes directly to disk, so that the reading tests do not depend on files::write().
void put(const fs::path& path, const std::string& content) {
    fs::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << content;
}

class Files : public testing::Test {
protected:
    fs::path folder = fs::path(testing::TempDir()) / ("files" + std::to_string(::getpid()));
    void SetUp() override {
        files::setRoot(folder / "content");
        files::setDataFolder(folder / "player");
    }
    void TearDown() override { fs::remove_all(folder); }
};

TEST_F(Files, AreFoundInTheRootFirstThenInTheOrderOfTheSearchPaths) {
    files::addSearchPath("one");
    files::addSearchPath("two");
    put(folder / "content/two/a.txt", "two");
    EXPECT_EQ(files::read("a.txt"), "two");
    put(folder / "content/one/a.txt", "one");
    EXPECT_EQ(files::read("a.txt"), "one");
    // Each new file outranks the one before, so the same name must be looked up afresh each time.
    // The length is given because the text would otherwise end at its zero byte.
    put(folder / "content/a.txt", std::string("ro\0ot", 5));
    EXPECT_EQ(files::read("a.txt"), std::string("ro\0ot", 5));
    put(folder / "content/two/realize/away21", "");
    EXPECT_EQ(files::read("realize/away21"), "");
    EXPECT_FALSE(files::read("realize"));  // a folder
}

TEST_F(Files, NeverLeadOutOfTheirFolder) {
    put(folder / "secret", "x");
    // "sub" has to exist, so that the third name really leads to the secret on disk.
    fs::create_directories(folder / "content/sub");
    for (const std::string& name :
         {std::string(), std::string("../secret"), std::string("sub/../../secret"), (folder / "secret").string()}) {
        EXPECT_FALSE(files::exists(name)) << name;
        EXPECT_FALSE(files::write(name, "y")) << name;
    }
    EXPECT_EQ(std::ifstream(folder / "secret").get(), 'x');
}

TEST_F(Files, AreWrittenAsAWholeOrNotAtAll) {
    ASSERT_TRUE(files::write("deep/down.txt", "old"));
    ASSERT_TRUE(files::write("deep/down.txt", "new"));
    fs::create_directories(folder / "player/taken.txt");  // a folder stands in the way
    EXPECT_FALSE(files::write("taken.txt", "new"));
    std::string content;
    std::getline(std::ifstream(folder / "player/deep/down.txt"), content);
    EXPECT_EQ(content, "new");
    // The three are the folder deep, down.txt in it and the folder taken.txt. A temporary file
    // left by the failed write would be a fourth.
    EXPECT_EQ(std::distance(fs::recursive_directory_iterator(folder / "player"), {}), 3);  // no leftovers
}

// A phone reports purchases while the game starts.
TEST_F(Files, TheDataFolderIsWholeForOtherThreadsWhileItIsSet) {
    // The names differ in length, so a path read halfway through a change would equal neither.
    const fs::path one = folder / "one", another = folder / "another, with a longer name";
    files::setDataFolder(one);
    std::atomic<bool> asking = true;
    int torn = 0;
    std::thread phone([&] {
        for (int i = 0; i < 200'000; ++i) {
            const fs::path seen = files::dataFolder();
            torn += seen != one && seen != another;
        }
        asking = false;
    });
    while (asking) files::setDataFolder(another), files::setDataFolder(one);
    // The count is a plain int written by the other thread, so it may be read only after join().
    phone.join();
    EXPECT_EQ(torn, 0);
}

}  // namespace
