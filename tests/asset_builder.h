// The asset builder, run as people run it, on a folder of the test's own.
#pragma once

#include "tools/shell_word.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>
#include <string>

// Makes one kind of assets from folder/assets into folder/out. What it says; empty when it is content.
inline std::string makeAssets(const std::filesystem::path& folder, const std::string& kind) {
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "make_assets";
    const std::string command = shellWord(program) + " " + shellWord(folder / "assets") + " " +
                                shellWord(folder / "out") + " " + kind + " 2>&1";
    FILE* pipe = popen(command.c_str(), "r");
    std::string said;
    for (int c; (c = std::fgetc(pipe)) != EOF;) said += static_cast<char>(c);
    EXPECT_EQ(pclose(pipe) == 0, said.empty()) << said;
    return said;
}
