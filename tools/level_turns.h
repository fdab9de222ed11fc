// Who comes on which level. Everybody has a ticket of his own for each level, and the highest one wins: so somebody new
// takes a few levels from each of the others, and all other levels stay as players know them.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace levels {

std::uint32_t ticket(int level, const std::string& name);

class Turns {
public:
    // Whoever was there rests for that many of the levels.
    Turns(const std::vector<int>& levels, const std::vector<std::string>& names, int rest);
    int at(int level) const { return drawn_.at(level); }

private:
    std::map<int, int> drawn_;
};

}  // namespace levels
