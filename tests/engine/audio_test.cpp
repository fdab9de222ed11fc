/*
 * Plays sounds and compares what the audio calls report with a clock that is advanced by hand, so
 * no real waiting decides how long a sound lasts. The fixture runs its tests twice, with a device
 * on SDL's dummy driver and without one, and all but one of them expect the same answers from both
 * runs. A sound is followed by the id that play() returned for it. The remaining tests look at the
 * files: unplayable ones, the names in the game's source, and the samples themselves.
 */
#include "engine/audio.h"

#include "engine/clock.h"
#include "engine/files.h"
#include "engine/log.h"

#include <SDL_mixer.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <span>
#include <thread>

namespace {

namespace fs = std::filesystem;
using namespace engine;
using testing::ElementsAre;

constexpr char kButton[] = "flour/ob_inf_nearly.ogg", kWon[] = "flour/ob_bac_nobody.ogg";
constexpr char kPop[] = "flour/ob_rel_when.ogg", kCasting[] = "flour/ob_sib_create.ogg";
constexpr char kMusic[] = "flour/ob_hot_port.mp3";

// With and without a device the game must notice no difference.
class Audio : public testing::TestWithParam<bool> {
protected:
    // The driver must be chosen before audio::open(), because SDL reads the variable when it
    // starts its audio. Old complaints are dropped so that TearDown() counts this test's own.
    void SetUp() override {
        ::setenv("SDL_AUDIODRIVER", "dummy", 1);
        files::setRoot(CONTENT_FOLDER);
        log::forgetComplaints();
        clock::set({});
        if (GetParam()) audio::open();
    }
    void TearDown() override {
        audio::close();
        EXPECT_THAT(log::complaints(), testing::IsEmpty());
    }
};
INSTANTIATE_TEST_SUITE_P(Device, Audio, testing::Bool());

TEST_P(Audio, SoundsLastAsLongAsTheirFilesOnTheGamesTime) {
    const int button = audio::play(kButton), won = audio::play(kWon), casting = audio::play(kCasting, true);
    EXPECT_TRUE(audio::playing(button));
    clock::advance(1);
    EXPECT_FALSE(audio::playing(button));
    EXPECT_TRUE(audio::playing(won));
    // Both sounds stop here, and the 60 seconds count for neither. "won" has used up 1 second, is
    // resumed alone and is over after 5 more, so its file may last at most 6 seconds. "casting"
    // loops and has no end of its own: an hour later it still plays, until stop().
    audio::pauseAll();
    clock::advance(60);
    audio::resume(won);
    EXPECT_TRUE(audio::playing(won)) << "time stands still for what is paused";
    clock::advance(5);
    EXPECT_FALSE(audio::playing(won));
    audio::resumeAll();
    clock::advance(3600);
    EXPECT_TRUE(audio::playing(casting));
    audio::stop(casting);
    EXPECT_FALSE(audio::playing(casting));
}

TEST_P(Audio, AStaleIdStopsNothing) {
    // An id must not be given out again: if the second sound got the first one's id, stop(first)
    // would end it. -1 is what play() returns on failure, so callers may hand it back without
    // harm.
    const int first = audio::play(kWon);
    audio::stop(first);
    clock::advance(1);
    const int second = audio::play(kWon);
    audio::stop(first);
    audio::pause(first);
    audio::stop(-1);
    EXPECT_NE(first, second);
    EXPECT_TRUE(audio::playing(second));
}

TEST_P(Audio, ManyEffectsNeverEndMusicOrLoops) {
    const int music = audio::play(kMusic, true), casting = audio::play(kCasting, true);
    const int first = audio::play(kWon);
    // 100 effects in 4 seconds, one each 0.04 seconds, so that many overlap. Each must still get
    // an id, while the two loops started before them go on.
    for (int i = 0; i < 100; ++i) {
        clock::advance(0.04);
        EXPECT_NE(audio::play(i % 2 ? kPop : kWon), -1);
    }
    EXPECT_FALSE(audio::playing(first));
    EXPECT_TRUE(audio::playing(music));
    EXPECT_TRUE(audio::playing(casting));
    EXPECT_NE(audio::play(kMusic, true), music);
    EXPECT_FALSE(audio::playing(music)) << "two pieces of music at once";
}

TEST_P(Audio, TheSameEffectAtTheSameMomentIsHeardOnce) {
    // Taking the list also empties it. This first call throws away what was heard earlier, and the
    // last one below finds the new pop alone.
    audio::takeHeard();
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(audio::playing(audio::play(kPop)));
    audio::play(kButton);
    EXPECT_THAT(audio::takeHeard(), ElementsAre(kPop, kButton));
    clock::advance(0.05);
    audio::play(kPop);
    EXPECT_THAT(audio::takeHeard(), ElementsAre(kPop));
}

TEST_P(Audio, AnEffectIsHeardAsSoonAsItIsDecoded) {
    if (!GetParam()) return;
    audio::play(kWon);
    // Decoding may take a while, so update() is called until a channel plays. The limit makes a
    // sound that never starts fail the test instead of hanging it.
    for (int i = 0; i < 1'000'000 && Mix_Playing(-1) == 0; ++i) {
        audio::update();
        std::this_thread::yield();
    }
    EXPECT_EQ(Mix_Playing(-1), 1);
}

TEST(AudioFiles, WhatCannotBePlayedIsToldOnce) {
    const fs::path folder = fs::path(testing::TempDir()) / ("audio" + std::to_string(::getpid()));
    fs::create_directories(folder);
    std::ofstream(folder / "broken.ogg") << std::string(100, 'x') << "OggS";
    std::ofstream(folder / "empty.ogg");
    files::setRoot(folder);
    for (int i = 0; i < 2; ++i)
        for (const char* name : {"missing.ogg", "broken.ogg", "empty.ogg"}) EXPECT_EQ(audio::play(name), -1);
    // Three names are tried twice, which makes six failed plays but one complaint for each name.
    EXPECT_EQ(log::complaints().size(), 3u);
    fs::remove_all(folder);
}

TEST(Sounds, AreThereForEveryNameInTheGame) {
    files::setRoot(CONTENT_FOLDER);
    for (const auto& entry : fs::recursive_directory_iterator(fs::path(SOURCE_FOLDER) / "game")) {
        if (!entry.is_regular_file()) continue;
        std::ifstream in(entry.path());
        const std::string text{std::istreambuf_iterator<char>(in), {}};
        for (std::string_view before : {"playSoundHit(\"", "\"ob_"}) {
            for (std::size_t at = 0; (at = text.find(before, at)) != text.npos; ++at) {
                // Both patterns lead to the same place, the character after the opening quote. In
                // "ob_x" the match begins at that quote, in playSoundHit("x") the quote is found
                // further on. So a literal in the game folder that begins with ob_ must name a
                // sound file.
                const std::size_t start = text.find('"', at) + 1;
                const std::string name = text.substr(start, text.find('"', start) - start);
                EXPECT_TRUE(files::exists("flour/" + name + ".ogg")) << name << " in " << entry.path().filename();
            }
        }
    }
}

// Nothing clicks, nothing is cut off by the loudest value, and the music starts again unheard.
TEST(Sounds, AreCleanFromTheFirstSampleToTheLast) {
    ::setenv("SDL_AUDIODRIVER", "dummy", 1);
    files::setRoot(CONTENT_FOLDER);
    audio::open();
    int checked = 0;
    for (const auto& entry : fs::directory_iterator(fs::path(CONTENT_FOLDER) / "flour")) {
        SCOPED_TRACE(entry.path().filename());
        // SDL_mixer converts the file to the format of the open device, which is why audio::open()
        // comes first. The samples are then read as 16 bits each, with the channels taking turns.
        Mix_Chunk* chunk = Mix_LoadWAV(entry.path().c_str());
        ASSERT_TRUE(chunk);
        const std::span samples(reinterpret_cast<const Sint16*>(chunk->abuf), chunk->alen / sizeof(Sint16));
        const auto [lowest, highest] = std::minmax_element(samples.begin(), samples.end());
        // Minus and plus turn the samples into int, so even -32768 has a positive counterpart.
        EXPECT_LT(std::max(-*lowest, +*highest), 20000);
        EXPECT_GT(std::max(-*lowest, +*highest), 1500);
        if (entry.path().extension() == ".mp3") {
            // Music loops, so its end must meet its beginning. With two channels the last sample
            // but one belongs to the same channel as the first.
            EXPECT_LT(std::abs(samples.front() - samples[samples.size() - 2]), 200);
        } else {
            EXPECT_LT(std::abs(samples.front()), 700);
            EXPECT_LT(std::abs(samples.back()), 50);
            // Two channels of 48000 samples for 3 seconds: 288000 values.
            EXPECT_LT(samples.size(), 2u * 48000 * 3);
        }
        Mix_FreeChunk(chunk);
        ++checked;
    }
    EXPECT_GT(checked, 100);
    audio::close();
}

}  // namespace
