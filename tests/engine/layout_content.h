// A content folder of a test's own.
#pragma once

#include "engine/files.h"
#include "engine/log.h"
#include "engine/stage.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

class OwnContent : public testing::Test {
protected:
    // The root is set before anything is loaded, and the scene goes to the stage, which owns it;
    // scene_ is only a borrowed pointer and is good until the stage drops that scene.
    OwnContent() : folder_(std::filesystem::temp_directory_path() / ("wren_content_" + std::to_string(getpid()))) {
        std::filesystem::remove_all(folder_);
        std::filesystem::create_directories(folder_);
        engine::files::setRoot(folder_);
        engine::log::forgetComplaints();
        scene_ = new engine::Scene;
        engine::stage::replace(std::unique_ptr<engine::Scene>(scene_));
    }
    ~OwnContent() override {
        engine::stage::clear();
        std::filesystem::remove_all(folder_);
    }
    // The stream is a temporary, so the file is written and closed before the next statement loads
    // it.
    void file(const std::string& name, const std::string& content) { std::ofstream(folder_ / name) << content; }
    static void steps(int count) {
        while (count-- > 0) engine::stage::step();
    }

    std::filesystem::path folder_;
    engine::Scene* scene_;
};
