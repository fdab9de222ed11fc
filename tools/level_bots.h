// Bots that play the real game, on all cores.
#pragma once

#include "host/desktop/bot.h"

#include <cstddef>
#include <filesystem>
#include <functional>
#include <string>

// Does `job` for each number below `count`, and hands back what all of them wrote, in any order of jobs.
std::string onAllCores(const std::filesystem::path& content, std::size_t count,
                       const std::function<std::string(std::size_t)>& job);

// What the game remembers of the try that was lost just now.
host::BotPast afterLoss(const host::BotPast& before);
