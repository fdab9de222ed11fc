#include "game/shell/even_time.h"

#include "engine/settings.h"

#include <algorithm>
#include <cmath>
#include <limits>

using namespace engine;

namespace even_time {

namespace {

constexpr int kHour = 3600, kDay = 24 * kHour;

// Between the game clock and the epoch. All that players have stored relies on it.
constexpr std::int64_t kApart = 945'043'200;

// Of the game clock: 1 January 2025, before which there was no game, and 2056, from where on no date is believed.
constexpr int kFirst = 790'646'400, kEnd = 1'768'867'200;

// Even from here on, the game may add a year to what it takes for now.
constexpr int kLast = std::numeric_limits<int>::max() - 366 * kDay;

// The latest moment that the game has known, and by how much the phone was behind it: time goes on from there.
constexpr char kKnown[] = "time_known", kBehind[] = "time_behind";
const settings::Keys stored{{kKnown, kFirst}, {kBehind, 0.0}};

// While the game is closed, a phone that is behind catches up. But so much counts each time: whoever waits for lives, a
// plane or a factory does not wait longer than others.
constexpr int kRest = 4 * kHour;

// Further apart, neither will catch up soon: all of it counts.
constexpr int kFarApart = 2 * kDay;

// The phone's clock was set, and did not run.
constexpr int kLeap = 20 * kDay;

// No night is longer. Who has slept on a plane has slept, although the phone shows an hour that has been.
constexpr int kNight = 14 * kHour;

std::int64_t phone() { return clock::secondsOf(clock::local()) - kApart; }

// By the phone's clock, since the known moment.
double passed(std::int64_t phone) {
    return static_cast<double>(phone) + settings::getDouble(kBehind) - settings::getInt(kKnown);
}

int evenly(double passed) {
    const bool farApart = std::abs(settings::getDouble(kBehind)) > kFarApart;
    const double counts = passed < 0 || passed > kLeap ? 0 : farApart ? passed : std::min<double>(passed, kRest);
    return static_cast<int>(std::min<double>(settings::getInt(kKnown) + counts, kLast));
}

int nowBy(std::int64_t phone) {
    const double since = passed(phone);
    if (phone < settings::getInt(kKnown) || phone >= kEnd) return evenly(since);
    return std::max(static_cast<int>(phone), since <= kNight ? evenly(since) : 0);
}

void remember(std::int64_t shown) {
    const int now = nowBy(shown);
    settings::setInt(kKnown, now);
    settings::setDouble(kBehind, static_cast<double>(now - shown));
}

// Whatever is stored with a time in it goes to disk together with that time.
[[maybe_unused]] const bool remembers = (settings::withEachCommit([] { remember(phone()); }), true);

}  // namespace

int now() {
    const std::int64_t shown = phone();
    const double since = passed(shown);
    if (since < 0 || since > kRest) remember(shown);  // time goes on from here
    return nowBy(shown);
}
clock::LocalTime date() { return clock::dateOf(now() + kApart); }

}  // namespace even_time
