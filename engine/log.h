// What the game has to say to the people who make it. Players never see it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine::log {

void info(std::string_view text);
void hush();  // no info from now on

// Something is missing or broken: name the file, the place in it, and what was expected. The same text is written
// once in a run. The game goes on, with a placeholder that can be seen; the tests fail on any complaint.
void complain(std::string_view text);

const std::vector<std::string>& complaints();
void forgetComplaints();

}  // namespace engine::log
