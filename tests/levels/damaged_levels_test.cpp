/*
 * Feeds stored damaged levels, and 300 further damaged copies of each, to the entry point of the
 * fuzzer. That function does the judging and aborts on a fault; the test itself only makes the
 * texts.
 */
#include <gtest/gtest.h>

#include <cstdint>
#include <filesystem>
#include <fstream>
#include <random>

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size);

namespace {

void readAsLevel(const std::string& text) {
    LLVMFuzzerTestOneInput(reinterpret_cast<const std::uint8_t*>(text.data()), text.size());
}

// Aborts when a reader crashes, leaves half a level, or fails without a word. fuzz.sh looks further.
TEST(DamagedLevels, AreLeftOutOrReadAsFarAsTheyGo) {
    // A fixed seed, so that a failure comes back with the same texts.
    std::mt19937 dice(7);
    int texts = 0;
    for (const auto& file : std::filesystem::directory_iterator(SOURCE_FOLDER "/tests/levels/damaged")) {
        std::ifstream in(file.path(), std::ios::binary);
        const std::string text{std::istreambuf_iterator<char>(in), {}};
        readAsLevel(text);
        ++texts;
        for (int i = 0; i < 300; ++i) {
            auto damaged = text;
            for (int changes = 1 + dice() % 3; changes > 0 && !damaged.empty(); --changes) {
                // The place is always inside the text, which is why the loop stops once it is
                // empty; erase and substr cut a length that runs past the end.
                std::size_t at = dice() % damaged.size(), length = dice() % 8;
                switch (dice() % 4) {
                    case 0:
                        damaged[at] = static_cast<char>(dice());
                        break;
                    case 1:
                        damaged.erase(at, length);
                        break;
                    case 2:
                        damaged.insert(at, damaged.substr(dice() % damaged.size(), length));
                        break;
                    case 3:
                        // Too large for a 32-bit number.
                        damaged.insert(at, "99999999999");
                        break;
                }
            }
            readAsLevel(damaged);
        }
    }
    // An empty folder would otherwise pass.
    EXPECT_GT(texts, 0);
}

}  // namespace
