// Something that costs nothing for a while: lives, a booster, double coins.
#pragma once

#include <string>

struct FreeTime {
    std::string key;  // where its end is stored, on the game clock; with "_given" behind it, how long it was to last

    int left() const;  // seconds, never more than were given: the clock may have stood ahead meanwhile
    void add(int seconds) const;
};
