// The home map shows things by itself: a building that grows, a harvest. Its buttons do nothing meanwhile.
#pragma once

#include <utility>

inline bool mapShows = false;

// For buttons on the map: they act only while it shows nothing.
template <class F>
auto atRest(F act) {
    return [act = std::move(act)] {
        if (!mapShows) act();
    };
}
