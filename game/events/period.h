// A time that runs out and begins anew, for orders and sales.
#pragma once

#include <string_view>

struct Period {
    std::string_view key;  // where its end is stored, on the game clock
    int length;            // seconds
    int pause = 0;         // between two of them

    struct Now {
        int left;    // seconds; 0 in the pause
        bool began;  // with this very question
    };
    Now now() const;   // it begins anew when its time has come
    int left() const;  // only looks: seconds, 0 when it does not run
};
