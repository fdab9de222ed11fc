/*
 * Keeps the whole race in one record: steps, the rivals' luck, what the player has seen, and
 * whether the prize was taken. A won level drives car 0; the rivals catch up on the minutes passed
 * when checkComAddUndersea() is called. Screens move each car from its shown steps to its real
 * ones and then call setShown(). The prize leaves once, by takePrize() or bringHome(), and reset()
 * brings it home before clearing the record.
 */
#include "game/races/car_race.h"

#include "engine/settings.h"
#include "game/economy/purchases.h"
#include "game/shell/state_record.h"
#include "game/shell/values.h"

#include <algorithm>
#include <numeric>
#include <utility>

namespace {

constexpr char kKey[] = "car_real_config";
const engine::settings::Keys stored{{kKey, ""}};

// Each car's steps come first. One that is home counts on, a step for each that others drive: so whoever came in
// earlier has more.
enum Slot { kLuck = 4, kShown = 9, kLastMinute = 14, kPrizeTaken = 16, kAnnounced, kSlots };
// Slots 0 to 4 are the cars' steps. Luck is found at kLuck + rival, rivals counting from 1, so it
// fills 5 to 8; kShown + car fills 9 to 13.
StateRecord record{kKey, kSlots};

constexpr int kCars = RaceRules::kCars, kTrack = RaceRules::kTrack;

using enum GameItem;
constexpr Item first[] = {{UnlimitedLives, 60}, {Lightning, 1},   {ExtraBubble, 1},    {Glowworm, 1},
                          {BlueBall, 1},        {RainbowBall, 1}, {ExtraFiveMoves, 1}, {ThreeBoosters, 1}};
constexpr Item second[] = {{UnlimitedLives, 30}, {RainbowBall, 1}, {Lightning, 1}, {ExtraBubble, 1}, {Glowworm, 1}};
constexpr Item third[] = {{ExtraFiveMoves, 1}, {Lightning, 1}, {ExtraBubble, 1}};
// The number of lists also decides when a race is over: it closes when that many cars are home.
constexpr std::span<const Item> prizes[] = {first, second, third};

bool isHome(int car) { return record.get(car) >= kTrack; }

// Car 2 is home with 15 and car 1 drives from 14: car 2 goes to 16 first, then car 1 to 15, so
// their order stays. The driving car must not be home itself, or it would gain two steps.
void drive(int car) {
    for (int other = 0; other < kCars; ++other)
        if (isHome(other)) record.change(other, 1);
    record.change(car, 1);
}

// What his place has brought the player, once. It is final when his car is home.
std::vector<Item> takeGoods() {
    if (!isHome(0) || record.get(kPrizeTaken) != 0) return {};
    // Set before the goods are handed out, so a second call returns nothing.
    record.set(kPrizeTaken, 1);
    const auto goods = RaceRules::rewardItems(RaceRules::SdkRank());
    return {goods.begin(), goods.end()};
}

// One rival is quick, one slow, and two are in between. Who is which, luck decides.
void drawLuck() {
    constexpr int rivals = kCars - 1;
    std::vector<int> percent = {50, 35, 20, 10};
    // Swaps each place with itself or a later one, so no percentage is lost or doubled. The
    // remainder is an offset into the vector, so BusyInt() must not be negative.
    for (int i = 0; i < rivals; ++i) std::swap(percent[i], percent[i + BusyInt() % (rivals - i)]);
    // Adds -5 to 4: the quick rival ends between 45 and 54, the slow one between 5 and 14.
    for (int& luck : percent) luck += BusyInt() % 10 - 5;
    record.set(kLuck + 1, percent);
}

}  // namespace

void RaceRules::reset() {
    // Must come first: the steps and the flag that decide about the prize are gone after the next
    // line.
    bringHome();
    record.reset();
    record.set(kLastMinute, getAllUneasy());
    drawLuck();
}

void RaceRules::startAgain() {
    // Kept across reset(), which would otherwise have the same day's next race announced again.
    const int announced = record.get(kAnnounced);
    reset();
    record.set(kAnnounced, announced);
}

void RaceRules::put(const std::array<int, kCars>& steps, const std::array<int, kCars>& seen,
                    const std::array<int, kCars - 1>& luck) {
    // Draws luck too, but that is overwritten below. With the default luck of 0 no rival drives.
    reset();
    record.set(0, {steps.begin(), steps.end()});
    record.set(kLuck + 1, {luck.begin(), luck.end()});
    record.set(kShown, {seen.begin(), seen.end()});
}

bool RaceRules::canHostStart() { return getLeftLinkage() > 0 && record.get(kAnnounced) == 0; }
void RaceRules::setLeagueStart() { record.set(kAnnounced, 1); }

// The car in third place decides; once it is home nobody drives any more.
bool RaceRules::AppendAddLevel() { return steps(DryRanks()[std::size(prizes) - 1]) < kTrack; }

bool RaceRules::userShepherdFinish() {
    if (getLeftLinkage() <= 0 || !AppendAddLevel() || isHome(0)) return false;
    drive(0);
    return true;
}

void RaceRules::comTryDimeFinish(int rival) {
    // Rivals count from 1; for 0 the luck would be read from the slot with car 4's steps.
    if (BusyInt() % 100 < record.get(kLuck + rival) && !isHome(rival)) drive(rival);
}

// They drive only when the player looks.
void RaceRules::checkComAddUndersea() {
    constexpr int minute = 60;
    const bool setBack = secondsSince(record.get(kLastMinute)) < 0;  // the clock: they would stand for as long
    if (record.get(kLastMinute) == 0 || setBack) record.set(kLastMinute, getAllUneasy());
    int minutes = secondsSince(record.get(kLastMinute)) / minute;
    // Under a minute the time stays untouched, so short visits add up.
    if (getLeftLinkage() <= 0 || minutes < 1 || !AppendAddLevel()) return;
    // Only whole minutes count: after 150 seconds each rival gets two tries and the other 30
    // seconds are dropped.
    record.set(kLastMinute, getAllUneasy());
    while (minutes-- > 0)
        for (int rival = 1; rival < kCars && AppendAddLevel(); ++rival) comTryDimeFinish(rival);
}

int RaceRules::steps(int car) { return std::clamp(record.get(car), 0, kTrack); }
int RaceRules::shownSteps(int car) { return std::clamp(record.get(kShown + car), 0, kTrack); }
// Stores the clamped steps, so the shown value stops at the finish while the record counts on.
void RaceRules::setShown(int car) { record.set(kShown + car, steps(car)); }

// The player comes in the more solemnly, the more came in behind him.
float RaceRules::secondsToDrive(int car) {
    const int to = steps(car), from = shownSteps(car);
    if (to <= from) return 0;
    // The player with 17 in the record, last seen at 11, drives 0.3 * 6 = 1.8 seconds; a rival
    // with the same numbers only 0.3 * 4 = 1.2.
    return 0.3f * static_cast<float>((car == 0 ? record.get(0) : to) - from);
}

// Of two with as many steps the player stands first.
std::array<int, kCars> RaceRules::DryRanks() {
    std::array<int, kCars> cars;
    std::iota(cars.begin(), cars.end(), 0);
    // Sorts by the raw record, as steps() would make all cars at home equal. Being stable, it
    // leaves ties in order of car number.
    std::ranges::stable_sort(cars, std::greater(), [](int car) { return record.get(car); });
    return cars;
}

int RaceRules::placeOf(int car) {
    const auto cars = DryRanks();
    return static_cast<int>(std::ranges::find(cars, car) - cars.begin());
}

int RaceRules::SdkRank() { return std::max(0, playable() - 1); }
int RaceRules::playable() { return steps(0) < 1 ? 0 : placeOf(0) + 1; }

std::span<const Item> RaceRules::rewardItems(int place) {
    return place < static_cast<int>(std::size(prizes)) ? prizes[place] : std::span<const Item>();
}

// Asks for the shown steps, so the prize waits until the car has come in before the player's eyes.
bool RaceRules::canRewardHooray() { return record.get(kPrizeTaken) == 0 && shownSteps(0) == kTrack; }

Owed RaceRules::takePrize() { return owe(takeGoods()); }
void RaceRules::bringHome() { comeHome(oweGoods(takeGoods())); }

bool RaceRules::LitterShow() {
    constexpr int far = 3;
    if (getLeftLinkage() <= 0) return false;
    for (int car = 0; car < kCars; ++car)
        if (steps(car) - shownSteps(car) > far) return true;
    return false;
}
