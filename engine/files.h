// Reading what the build made, and writing what belongs to the player.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine::files {

// The folder that holds the built assets. Search paths are folders below it, tried in the order they were added,
// after the root itself.
void setRoot(const std::filesystem::path& folder);
const std::filesystem::path& root();
void addSearchPath(std::string_view folder);

// Where the name is found, or an empty path. Names never lead out of the root ("..", absolute names).
std::filesystem::path fullPath(std::string_view name);
bool exists(std::string_view name);
std::optional<std::string> read(std::string_view name);
std::optional<std::string> readAt(const std::filesystem::path& fullPath);  // may be called by any thread

// The player's own folder: the stored settings live here. May be called by any thread.
void setDataFolder(const std::filesystem::path& folder);
std::filesystem::path dataFolder();
// Writes below the data folder as a whole or not at all. False (and a complaint) when it could not. It does not wait
// for the disk: what must outlive a power cut is a stored setting.
bool write(std::string_view name, std::string_view content);

}  // namespace engine::files
