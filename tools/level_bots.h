// Bots that play the real game, on all cores.
#pragma once

#include <cstddef>
#include <filesystem>
#include <functional>
#include <string>

// Does `job` for each number below `count`, and hands back what all of them wrote, in any order of jobs.
std::string onAllCores(const std::filesystem::path& content, std::size_t count,
                       const std::function<std::string(std::size_t)>& job);
