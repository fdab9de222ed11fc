// Pictures of screens, or of a layout or skeleton without a class behind it: for those who draw them.
#pragma once

#include <filesystem>
#include <span>
#include <string>

namespace host {

// What stands behind --look; docs/layouts.md tells it. Writes look.png and look_tall.png here, or contact sheets.
int look(const std::filesystem::path& content, std::span<const std::string> words);

}  // namespace host
