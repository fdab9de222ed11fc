/*
 * Tells the time from the device or, once set() or setRunning() has been called, from a clock that
 * stands still between calls of advance(). That clock is a start plus the seconds passed since;
 * the steps behind processorClock() are counted apart, and set() leaves them as they are.
 */
#include "engine/clock.h"

#include <chrono>
#include <cmath>
#include <ctime>

namespace engine::clock {

namespace {

struct Set {
    bool on = false;
    std::int64_t start = 0;  // seconds since the epoch, as if the device stood at Greenwich
    double passed = 0;       // since the start
    double steps = 0;        // game time since the clock was first set
} theSet;

std::int64_t passedMilliseconds() {
    // Sums of 1/60 can fall just short: 999.9999 must still count as 1000 milliseconds.
    return static_cast<std::int64_t>(std::floor(theSet.passed * 1000 + 1e-3));  // 60 steps are a whole second
}

LocalTime dateOf(const std::tm& tm) {
    return {tm.tm_year + 1900, tm.tm_mon + 1, tm.tm_mday, tm.tm_hour, tm.tm_min, tm.tm_sec, tm.tm_yday};
}

}  // namespace

LocalTime local() {
    if (theSet.on) return dateOf(theSet.start + passedMilliseconds() / 1000);
    const std::time_t now = std::time(nullptr);
    std::tm tm{};
    localtime_r(&now, &tm);
    return dateOf(tm);
}

LocalTime dateOf(std::int64_t seconds) {
    const std::time_t moment = seconds;
    std::tm tm{};
    gmtime_r(&moment, &tm);
    return dateOf(tm);
}

std::int64_t secondsOf(const LocalTime& date) {
    std::tm tm{};
    tm.tm_year = date.year - 1900;
    tm.tm_mon = date.month - 1;
    tm.tm_mday = date.day;
    tm.tm_hour = date.hour;
    tm.tm_min = date.minute;
    tm.tm_sec = date.second;
    // timegm() carries what overflows: 32 January becomes 1 February.
    return timegm(&tm);
}

std::int64_t milliseconds() {
    if (theSet.on) return theSet.start * 1000 + passedMilliseconds();
    using namespace std::chrono;
    return duration_cast<std::chrono::milliseconds>(system_clock::now().time_since_epoch()).count();
}

std::int64_t processorClock() {
    if (theSet.on) return static_cast<std::int64_t>(theSet.steps * 1e6);
    // Multiplied in 64 bits before dividing, so fractions of a second are not lost.
    return static_cast<std::int64_t>(std::clock()) * 1'000'000 / CLOCKS_PER_SEC;
}

void setProcessorClock(double seconds) { theSet.steps = seconds; }

void set(const LocalTime& time) {
    theSet.start = secondsOf(time);
    theSet.passed = 0;
    theSet.on = true;
}

// Replaces the seconds passed and keeps the start, which is the epoch if set() was never called.
void setRunning(double seconds) {
    theSet.passed = seconds;
    theSet.on = true;
}

void advance(double seconds) {
    if (!theSet.on) return;
    theSet.passed += seconds;
    theSet.steps += seconds;
}

}  // namespace engine::clock
