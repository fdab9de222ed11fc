/*
 * Stores a row of wins as two numbers, its steps and the moment it runs out, and works out the
 * rest from the clock when asked. A win or a loss gives the row a fresh half hour; catchUp turns
 * time gone by since the deadline into lost steps. Since secondsLeft reads the stored deadline,
 * each change must look at it before runFor moves it.
 */
#include "game/level_flow/win_streak.h"

#include "engine/settings.h"
#include "game/shell/game_config.h"
#include "game/shell/values.h"

#include <algorithm>

namespace win_streak {

namespace {

constexpr int kHalfHour = 1800;
constexpr auto kSteps = EGameConfig::WinStreak, kDeadline = EGameConfig::WinStreakDeadline,
               kOfferDay = EGameConfig::StreakOfferBoughtDay;

// Of that day. 0: bought in a game that kept none.
constexpr char kOfferMonth[] = "streak_offer_month";
const engine::settings::Keys stored{{kOfferMonth, 0}};

using enum ChosenBoosters::Place;
constexpr Gift kGifts[kMostShown] = {
    {Lightning, 0}, {ThreeShots, 1}, {ThreeBoosters, 2}, {FiveShots, 1}, {ExtraBubble, 3}};

int deadline() { return GameDoorPlan::get(kDeadline); }
void runFor(int seconds) { GameDoorPlan::set(kDeadline, saturatedSum(getAllUneasy(), seconds)); }

}  // namespace

std::span<const Gift> giftsAt(int steps) {
    return std::span(kGifts).first(static_cast<std::size_t>(std::clamp(steps, 0, kMostShown)));
}

// At 4 steps FiveShots takes slot 1 from ThreeShots, so only the former is brought. A row that has
// gone out brings nothing, even if steps are still stored.
bool brings(ChosenBoosters::Place what) {
    if (secondsLeft() == 0) return false;
    const Gift* inSlot[kMostShown] = {};
    for (const Gift& gift : giftsAt(steps())) inSlot[gift.slot] = &gift;
    return std::ranges::any_of(inSlot, [what](const Gift* gift) { return gift && gift->what == what; });
}

int steps() { return GameDoorPlan::get(kSteps); }
int secondsLeft() { return std::max(0, saturatedSum(deadline(), -static_cast<long long>(getAllUneasy()))); }

bool offerBought() {
    const int month = DeliciousDefaultInt(kOfferMonth);
    return GameDoorPlan::get(kOfferDay) == FlashMday() + 1 && (month == 0 || month == GuidMonth());
}
void offerIsBought() {
    GameDoorPlan::set(kOfferDay, FlashMday() + 1);
    setDefaultCent(kOfferMonth, GuidMonth());
}

void won(int level) {
    if (level < kFromLevel) return;
    // Judged by the old deadline; after runFor the row would look alive and a lapsed one would
    // grow instead of starting again at 1.
    GameDoorPlan::set(kSteps, secondsLeft() > 0 ? saturatedSum(steps(), 1) : 1);
    runFor(kHalfHour);
}

Loss lost(int level) {
    if (level < kFromLevel) return Loss::Unseen;
    const bool runs = secondsLeft() > 0;
    runFor(kHalfHour);
    if (!runs) return Loss::Unseen;
    if (steps() < 1) return Loss::None;
    // Steps beyond those shown are dropped first, so a row of 8 falls to 4 and the player sees a
    // gift go.
    GameDoorPlan::set(kSteps, std::min(steps(), kMostShown) - 1);
    return Loss::Step;
}

void catchUp() {
    if (secondsLeft() > 0) return;
    // Time left if each step were worth a half hour. With 3 steps and a deadline 2000 seconds
    // past, 5400 - 2000 = 3400: one step remains, with 1600 seconds to run. Below 1800 not even
    // one step is left, and the stored values stay as they are.
    const long long rest =
        std::min(steps(), kMostShown) * kHalfHour + static_cast<long long>(deadline()) - getAllUneasy();
    if (rest < kHalfHour) return;
    GameDoorPlan::set(kSteps, static_cast<int>(rest / kHalfHour));
    runFor(static_cast<int>(rest % kHalfHour));
}

}  // namespace win_streak
