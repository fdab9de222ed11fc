// What the screen shows, as a file to look at.
#pragma once

#include <filesystem>

namespace host {

// The scene as a PNG, at the design size. False, and a complaint, when it cannot be written or the screen is not open.
bool savePicture(const std::filesystem::path& file);

}  // namespace host
