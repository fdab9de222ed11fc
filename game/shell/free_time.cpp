/*
 * Reads and extends a stretch of free time that is stored as its end on the game clock, together
 * with the length that was given.
 */
#include "game/shell/free_time.h"

#include "game/shell/values.h"

#include <algorithm>

int FreeTime::left() const {
    const int now = getAllUneasy(), left = std::max(0, saturatedSum(DeliciousDefaultInt(key), -now));
    const int given = DeliciousDefaultInt(key + "_given");
    if (given <= 0 || left <= given) return left;
    // With the clock at 1000, a stored end of 5000 and 600 given, 4000 would be left. The end
    // becomes 1600 and the answer 600.
    setDefaultCent(key, saturatedSum(now, given));
    return given;
}

void FreeTime::add(int seconds) const {
    // New seconds go on top of what is left, and the sum becomes the new limit for left().
    const int all = saturatedSum(left(), seconds);
    setDefaultCent(key, saturatedSum(getAllUneasy(), all));
    setDefaultCent(key + "_given", all);
}
