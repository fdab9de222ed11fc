// What all makers of the asset builder share. A maker turns one folder of assets/ into files that the game loads.
#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

struct Folders {
    std::filesystem::path assets;  // the readable sources
    std::filesystem::path out;     // what the game loads, and nothing else
    // What only the next build needs lies beside it.
    std::filesystem::path stamps() const { return out.parent_path() / "stamps"; }
};

// Stops the build with a message: file, place, what was expected.
[[noreturn]] void fail(const std::string& message);

// While one lives, whatever stops the build is said of this place in a table.
class Reading {
public:
    explicit Reading(std::string place);
    ~Reading();
};

// All files below the folder with one of the endings (".svg"), sorted; none when the folder is missing.
std::vector<std::filesystem::path> filesBelow(const std::filesystem::path& folder, std::vector<std::string> endings);

std::string readFile(const std::filesystem::path& file);
// Makes the folders on the way, and leaves a file alone that already has this content.
void writeFile(const std::filesystem::path& file, const std::string& content);

std::uint64_t fingerprint(const std::string& bytes, std::uint64_t before = 14695981039346656037u);

// Runs `make` only when an input or this program itself has changed since the last time that it went through, or when
// one of the outputs is gone. `make` returns the files that it wrote; those of the last time that are no longer among
// them are removed.
void whenChanged(const Folders& folders, const std::string& key, const std::vector<std::filesystem::path>& inputs,
                 const std::function<std::vector<std::filesystem::path>()>& make);

// Runs the jobs side by side on all cores.
void inParallel(std::size_t count, const std::function<void(std::size_t)>& job);

// One for each kind of asset; main.cpp calls them in order.
void makeTexts(const Folders& folders);
void makeFonts(const Folders& folders);
void makeSounds(const Folders& folders);
void makePictures(const Folders& folders);
void makeLevels(const Folders& folders);
