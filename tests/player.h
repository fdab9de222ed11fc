// A player whose game can be killed and started again in the middle of a test.
#pragma once

#include "engine/clock.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "game/economy/owed_rewards.h"
#include "game/economy/thanks.h"
#include "game/shell/texts.h"

#include <gtest/gtest.h>

#include <unistd.h>

#include <filesystem>

class Player : public testing::Test {
protected:
    std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / ("economy" + std::to_string(::getpid()));

    void SetUp() override {
        engine::log::forgetComplaints();
        engine::files::setRoot(CONTENT_FOLDER);
        engine::files::setDataFolder(folder);
        engine::clock::set({2026, 1, 2, 12});
        engine::settings::open();
        BasketLangString();
        engine::stage::replace(std::make_unique<engine::Scene>());
    }
    void TearDown() override {
        engine::stage::clear();
        thanks::forget();
        engine::settings::close();
        engine::files::setDataFolder({});
        std::filesystem::remove_all(folder);
        EXPECT_EQ(engine::log::complaints(), std::vector<std::string>{});
    }

    static void steps(int count) {
        while (count-- > 0) engine::stage::step();
    }
    static void steps(float) = delete;  // 60 of them are a second
    // What the last step stored is all that remains: nothing that goes now is stored any more.
    static void kill() {
        engine::settings::close();
        engine::stage::clear();
        thanks::forget();
    }
    static void start() {
        engine::settings::open();
        payAllOwed();
        engine::stage::replace(std::make_unique<engine::Scene>());
    }
};
