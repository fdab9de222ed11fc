#include "game/shell/even_time.h"

#include "engine/settings.h"

#include <algorithm>

using namespace engine;

namespace even_time {

namespace {

constexpr int kHour = 3600, kDay = 24 * kHour;

// Between the game clock and the epoch. All that players have stored relies on it.
constexpr std::int64_t kApart = 945'043'200;

// Of the game clock: 1 January 2025, before which there was no game, and 2056, from where on no date is believed.
constexpr int kFirst = 790'646'400, kEnd = 1'768'867'200;

// The latest moment that the game has known, and by how much the phone was behind it: time goes on from there.
constexpr char kKnown[] = "time_known", kBehind[] = "time_behind";
// The last days that went by at one go.
constexpr char kLeaptFrom[] = "time_leapt_from", kLeaptTo[] = "time_leapt_to";
const settings::Keys stored{{kKnown, kFirst}, {kBehind, 0.0}, {kLeaptFrom, 0}, {kLeaptTo, 0}};

// No flight and no summer time sets a clock back by so much.
constexpr int kLong = 2 * kDay;

// While the game is closed, a phone that is behind catches up. But so much counts each time: whoever waits for lives, a
// plane or a factory does not wait longer than others.
constexpr int kRest = 4 * kHour;

std::int64_t phone() { return clock::secondsOf(clock::local()) - kApart; }

// Days that went by at one go, and are there again: the phone was wrong then, not now.
bool wasAhead(std::int64_t phone) {
    return settings::getInt(kKnown) - phone > kLong && phone >= settings::getInt(kLeaptFrom) &&
           phone < settings::getInt(kLeaptTo);
}

bool isBelieved(std::int64_t phone) { return (phone >= settings::getInt(kKnown) && phone < kEnd) || wasAhead(phone); }

// Since the known moment, by a phone that shows another time.
double passed(std::int64_t phone) {
    return static_cast<double>(phone) + settings::getDouble(kBehind) - settings::getInt(kKnown);
}

int nowBy(std::int64_t phone) {
    if (isBelieved(phone)) return static_cast<int>(phone);
    const double since = passed(phone);
    return settings::getInt(kKnown) +
           (since < 0 || since > kLong ? 0 : static_cast<int>(std::min<double>(since, kRest)));
}

void remember(std::int64_t shown) {
    const int known = settings::getInt(kKnown), now = nowBy(shown);
    if (now < known) {
        settings::setInt(kLeaptTo, 0);
    } else if (settings::has(kKnown) && now - known > kLong) {
        if (known - settings::getInt(kLeaptTo) > kLong) settings::setInt(kLeaptFrom, known);
        settings::setInt(kLeaptTo, now);
    }
    settings::setInt(kKnown, now);
    settings::setDouble(kBehind, static_cast<double>(now - shown));
}

// Whatever is stored with a time in it goes to disk together with that time.
[[maybe_unused]] const bool remembers = (settings::withEachCommit([] { remember(phone()); }), true);

}  // namespace

int now() {
    const std::int64_t shown = phone();
    const bool jumped = !isBelieved(shown) && (passed(shown) < 0 || passed(shown) > kRest);
    if (jumped) remember(shown);  // time goes on from here
    return nowBy(shown);
}
clock::LocalTime date() { return clock::dateOf(now() + kApart); }

}  // namespace even_time
