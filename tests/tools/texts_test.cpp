// The builder of text tables, run as a program on a small folder.
#include "game/shell/texts.h"
#include "tests/asset_builder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <string>

#include <unistd.h>

namespace fs = std::filesystem;

namespace {

class TextFolder : public testing::Test {
protected:
    TextFolder() {
        fs::create_directories(root_ / "assets/texts");
        fs::copy(SOURCE_FOLDER "/assets/texts/languages.tsv", root_ / "assets/texts");
    }
    ~TextFolder() override { fs::remove_all(root_); }

    // The table that was made, readable; empty when the builder refused.
    std::string build(const std::string& table) {
        std::ofstream(root_ / "assets/texts/farm.tsv") << table;
        if (!makeAssets(root_, "texts").empty()) return "";
        std::ifstream in(root_ / "out/prime/chopstick_farm.csv", std::ios::binary);
        std::string made((std::istreambuf_iterator<char>(in)), {});
        for (char& c : made) c ^= LanguageTableKey;
        return made;
    }

    const fs::path root_ = fs::temp_directory_path() / ("texts" + std::to_string(getpid()));
};

TEST_F(TextFolder, ALanguageWithoutAColumnHasTheEnglishTexts) {
    std::string row = "\xef\xbb\xbfseeds\tSeeds\tSementes";
    for (int language = 2; language < Languages; ++language) row += "\tSeeds";
    EXPECT_EQ(build("key\ten\tpt\nseeds\tSeeds\tSementes\n"), row + "\n");
}

TEST_F(TextFolder, SlipsAreRefused) {
    for (const char* table : {"key\ten\nseeds\tSeeds\nseeds\tMore seeds\n",  // which one should a screen say?
                              "key\ten\tptt\nseeds\tSeeds\tSementes\n",      // no language
                              "key\ten\n3\tSeeds\n"})
        EXPECT_EQ(build(table), "") << table;
}

}  // namespace
