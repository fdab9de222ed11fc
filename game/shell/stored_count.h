// A number of things that the player has, stored under a key of its own.
#pragma once

#include <string>

struct StoredCount {
    std::string key;
    const char* changed = "";  // the notification that tells of a change

    int get() const;
    void change(int n) const;  // never below 0
};
