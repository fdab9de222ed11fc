// Pictures of a screen, or of a layout or skeleton without a class behind it: for those who draw them.
#pragma once

#include <filesystem>
#include <span>
#include <string>

namespace host {

// What: the file, then the frame (20), then the animation of a skeleton; or a screen as allScreens() calls it, then the
// number of the language. Writes look.png and look_tall.png here.
int look(const std::filesystem::path& content, std::span<const std::string> what);

}  // namespace host
