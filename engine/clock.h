// The only way to the time. A played script or a test sets it; from then on it moves with the game's steps alone.
#pragma once

#include <cstdint>

namespace engine::clock {

struct LocalTime {
    int year = 2000, month = 1, day = 1;  // month and day count from 1
    int hour = 0, minute = 0, second = 0;
    int dayOfYear = 0;  // counts from 0
};

LocalTime local();                              // the device's local date and time
LocalTime dateOf(std::int64_t seconds);         // since the epoch, at Greenwich
std::int64_t secondsOf(const LocalTime& date);  // the other way round; dayOfYear is not read
std::int64_t milliseconds();                    // since the epoch
std::int64_t processorClock();    // processor time of this process in microseconds; steps x 1/60 s on a set clock
void set(const LocalTime& time);  // from now on time moves only with advance(); dayOfYear is worked out
void setRunning(double seconds);  // as set(), to a moment `seconds` after the set one; used when a script goes on
void advance(double seconds);     // called by stage::step()

// On a set clock: as if the process had worked for so long.
void setProcessorClock(double seconds);

}  // namespace engine::clock
