// The sound builder, run as a program on a small folder.
#include "tests/asset_builder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <string>

#include <unistd.h>

namespace fs = std::filesystem;

namespace {

class SoundFolder : public testing::Test {
protected:
    SoundFolder() {
        fs::create_directories(root_ / "assets/sounds");
        std::ofstream(root_ / "assets/sounds/recipes.txt") << "knock\n  wood D5\nring\n  glass A5\n";
    }
    ~SoundFolder() override { fs::remove_all(root_); }

    bool build(const std::string& names) {
        std::ofstream(root_ / "assets/sounds/names.tsv") << names;
        return makeAssets(root_, "sounds").empty();
    }
    bool made(const std::string& name) const { return fs::exists(root_ / "out/flour" / (name + ".ogg")); }

    const fs::path root_ = fs::temp_directory_path() / ("sounds" + std::to_string(getpid()));
};

// It would go on working on the machine where it was once made, and nowhere else.
TEST_F(SoundFolder, KeepsNothingThatIsNoLongerMade) {
    ASSERT_TRUE(build("door\tknock\nwindow\tknock\nbell\tring\n"));
    EXPECT_TRUE(made("window"));
    std::ofstream(root_ / "out/flour/other.ogg") << "of another maker";
    ASSERT_TRUE(build("door\tknock\nbell\tring\n"));
    EXPECT_TRUE(made("door"));
    EXPECT_FALSE(made("window"));
    EXPECT_TRUE(made("other"));
}

TEST_F(SoundFolder, HasOneSoundForEachName) { EXPECT_FALSE(build("door\tknock\nbell\tring\ndoor\tring\n")); }

}  // namespace
