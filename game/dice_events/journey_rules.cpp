/*
 * Holds the whole game of the road as numbers in one StateRecord and changes them tap by tap.
 * Tickets from won levels become dice in ticketsToDice(). roll() spends one die and turns its pips
 * either into bricks, through build(), or into steps, through walkOn(), land() and perhaps
 * openChest(). What it brings is collected in a JourneyRoll, whose prizes are owed, while
 * position, bricks and road coins are stored at once. Tasks are counted along the way, and two
 * timed boosts change the die and the plain stones. beginRoad() clears the record for the next
 * road, except for chosen slots.
 */
#include "game/dice_events/journey_rules.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/economy/purchases.h"
#include "game/economy/stars.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace {

using enum GameItem;
using enum EAsiaJourneyTaskType;

const engine::settings::Keys stored{{"asiajourney_config", ""}};

// Each golden face is twice the white one at the same index. The record stores the index, so the
// face last thrown stays valid when the die changes: index 6 reads 10 on the white die and 20 on
// the golden.
constexpr int kWhiteFaces[] = {1, 2, 3, 4, 5, 6, 10, 20}, kGoldenFaces[] = {2, 4, 6, 8, 10, 12, 20, 40};

// Two hops, then she glides: the longer the way, the faster.
DiceJump jump(std::size_t step, std::size_t steps) {
    // Up to four steps are all hops. From five glides on, the glides share two seconds: 12 steps
    // are two hops of 0.5 and ten glides of 0.2, 3 seconds in all, as for any longer way. Only the
    // first glide has a sound.
    constexpr std::size_t hops = 2, shortWay = 4;
    if (steps <= shortWay || step < hops) return {0.5f, 60, "ob_fat_flat"};
    const std::size_t glides = steps - hops;
    return {glides >= 5 ? 2 / static_cast<float>(glides) : 0.3f, 0, step == hops ? "ob_web_http" : ""};
}

constexpr DiceBoard kWhiteDie{1, kWhiteFaces, JourneyRules::kPoints, 0, 1, jump},
    kGoldenDie{1, kGoldenFaces, JourneyRules::kPoints, 0, 1, jump};

constexpr int kHousePoints[] = {20, 57, 114, 151, 208, 245, 302};
static_assert(std::size(kHousePoints) == JourneyRules::kHouses);

// The order matters to openChest(): the balloon must stay at index 5, and the prizes before it are
// those drawn when it cannot fly.
constexpr Item kChests[] = {{Lightning, 2},       {ThreeBoosters, 2},   {JourneyDice, 2},
                            {RainbowBall, 1},     {JourneyCoins, 2000}, {JourneyBalloon, 1},
                            {JourneyCoins, 3000}, {Glowworm, 2},        {JourneyCoins, 5000}};

int leftUntil(int slot, int longest) { return secondsUntil(JourneyRules::record.get(slot), longest); }

constexpr int kHalfHour = 1800;

struct Boost {
    int end, waits;  // slots: until when it runs, and the seconds for which there is no road
    int longest;
};
constexpr Boost kCoinBoost{JourneyRules::ExtraCoinsEnd, JourneyRules::ExtraCoinsWait, 36000},
    kDiceBoost{JourneyRules::GoldenDiceEnd, JourneyRules::GoldenDiceWait, 35999};

// With what waits, so that a player sees all that he has bought.
int leftOf(const Boost& boost) {
    // Waiting seconds are added only to a boost that is running. With nothing running the answer
    // is 0, however much waits, and so board() keeps the white die.
    const int onThisRoad = leftUntil(boost.end, boost.longest);
    return onThisRoad > 0 ? onThisRoad + JourneyRules::record.get(boost.waits) : 0;
}

// What the road's end would cut off waits for the next one.
void runOn(const Boost& boost, int seconds) {
    // New time is put behind what still runs, capped at longest from now, then cut at the road's
    // end. With 1000 seconds of road left and no boost running, 1800 bought seconds become 1000
    // now and 800 in the waiting slot.
    const int now = getAllUneasy(), roadEnds = now + JourneyRules::getLeftLinkage();
    const int end = std::min(std::max(now, JourneyRules::record.get(boost.end)) + seconds, now + boost.longest);
    JourneyRules::record.set(boost.end, std::min(end, roadEnds));
    JourneyRules::record.add(boost.waits, std::max(0, end - roadEnds));
}

void prolong(const Boost& boost) {
    JourneyRules::getLeftLinkage() > 0 ? runOn(boost, kHalfHour) : JourneyRules::record.add(boost.waits, kHalfHour);
}

// As the board opens. Older games counted half hours that waited, below 0 in the other slot.
void beginToCount(const Boost& boost) {
    // A value of -2 in the end slot means two half hours, thus 3600 seconds. runOn() then
    // overwrites it with a real end time.
    const int halfHours = std::max(0, -JourneyRules::record.get(boost.end));
    const int waited = std::min(JourneyRules::record.get(boost.waits) + halfHours * kHalfHour, boost.longest);
    if (waited == 0 || JourneyRules::getLeftLinkage() <= 0) return;
    // Cleared before runOn(), which may put a part back into this same slot; clearing it
    // afterwards would lose that part.
    JourneyRules::record.set(boost.waits, 0);
    runOn(boost, waited);
}

constexpr int kTaskLasts = 100800;

void drawTask() {
    // The rows stand in the order of EAsiaJourneyTaskType, as the row number is stored as the
    // type. % and * go from left to right, so coins are 11000 plus 0 to 5 thousands, and squares
    // to walk are 30 to 49.
    constexpr struct {
        int least, kinds, step;
    } targets[] = {{30, 20, 1}, {10, 10, 1}, {80, 30, 1}, {11000, 6, 1000}, {2, 4, 1}};
    const int type = engine::chance::rand() % static_cast<int>(std::size(targets));
    const auto& [least, kinds, step] = targets[type];
    // One write fills four neighbouring slots: TaskEnd, TaskType, TaskTarget, TaskProgress. They
    // must stay together in this order in the enum.
    JourneyRules::record.set(JourneyRules::TaskEnd,
                             {getAllUneasy() + kTaskLasts, type, least + engine::chance::rand() % kinds * step, 0});
}

void countForTask(EAsiaJourneyTaskType type, int n) {
    // Only the current kind of task counts. The sum may pass the target; task() cuts it down for
    // display.
    if (JourneyRules::record.get(JourneyRules::TaskType) == static_cast<int>(type))
        JourneyRules::record.add(JourneyRules::TaskProgress, n);
}

int drawnCoins() { return 1000 + engine::chance::rand() % 2 * 1000; }

}  // namespace

StateRecord JourneyRules::record("asiajourney_config", Slots);

// --- the period ---

void JourneyRules::reset() {
    // The prize has to be brought home first, because beginRoad() wipes the bricks and road coins
    // from which it is worked out.
    bringHome();
    beginRoad(false);
}

// Whoever has won it all and did not come back for the prize has it now.
void JourneyRules::bringHome() {
    // Read before finish(), which sets the road coins back to 0.
    const int coins = finalPrize();
    if (const Owed prize = finish()) comeHome({{{GameItem::Coins, coins}}, prize});
}

// Boosts and lessons outlive a period. A road that begins anew within it also leaves the tickets, and a task that waits
// to be claimed.
void JourneyRules::beginRoad(bool samePeriod) {
    constexpr int leastDice = 2, firstFace = 7;
    std::vector<int> kept{Lesson,         ExtraCoinsEnd, GoldenDiceEnd, ExtraCoinsWait,
                          GoldenDiceWait, TaskLesson,    BalloonLesson};
    // Asked while the old record still stands, since task() reads the slots that are about to be
    // replaced.
    const bool taskWaits = samePeriod && task().done();
    if (samePeriod) kept.insert(kept.end(), {Tickets, LastShown});
    if (taskWaits) kept.insert(kept.end(), {TaskEnd, TaskType, TaskTarget, TaskProgress});
    // Every slot that is not named in kept starts at 0, so a new slot that should outlive a road
    // must be added there. Dice carry over but are raised to two: 0 becomes 2, 5 stays 5.
    std::vector<int> fresh(Slots);
    for (int slot : kept) fresh[slot] = record.get(slot);
    fresh[Dice] = std::max(dice(), leastDice);
    fresh[Face] = firstFace;
    record.set(0, fresh);
    if (!taskWaits) drawTask();
}

void JourneyRules::stand(int point, int bricks) {
    constexpr int landed = 1308;  // seconds ago
    record.set(Point, point);
    for (int site = 0; site < kHouses; ++site) record.set(Bricks + site, pointOf(site) < point ? bricksFor(site) : 0);
    const int site = siteAt(point);
    if (site < 0) return;
    record.set(Bricks + site, bricks);
    // The house's hour looks partly used: 3600 - 1308 leaves 2292 seconds.
    if (site != kPalace) record.set(HourEnd + site, getAllUneasy() + 3600 - landed);
}

bool JourneyRules::LitterShow() {
    constexpr int again = 1201, leastDice = 2;
    if (LevelXmlSyntax::level() < kEvent.fromLevel || getLeftLinkage() <= 0 || playable() < leastDice) return false;
    const int since = secondsSince(record.get(LastShown));
    return since >= again || since < 0;  // the clock was set back
}

void JourneyRules::setProfiler() { record.set(LastShown, getAllUneasy()); }

// --- dice ---

int JourneyRules::dice() { return record.get(Dice); }
void JourneyRules::CloseDice(int n) { record.add(Dice, n); }
int JourneyRules::playable() { return saturatedSum(dice(), DicePurse::diceFor(ticket())); }
int JourneyRules::ticket() { return record.get(Tickets); }

bool JourneyRules::credit() {
    if (getLeftLinkage() <= 0) return false;
    record.add(Tickets, ClassroomStarProgress::wine_classume());
    return true;
}

// Waiting boosts start now, as the board opens. The dice are added before the tickets are cut to
// their remainder, because both lines read ticket().
void JourneyRules::ticketsToDice() {
    beginToCount(kCoinBoost);
    beginToCount(kDiceBoost);
    CloseDice(DicePurse::diceFor(ticket()));
    record.set(Tickets, ticket() % kTicketsForDice);
}

const DiceBoard& JourneyRules::board() { return getLeftDrawingSuperIdl() > 0 ? kGoldenDie : kWhiteDie; }

int JourneyRules::lastFace() {
    // The clamp keeps a stored index within the faces of either die.
    const auto faces = board().faces;
    return faces[std::clamp<std::size_t>(record.get(Face), 0, faces.size() - 1)];
}

// --- the road ---

int JourneyRules::siteAt(int point) {
    if (point == kLast) return kPalace;
    const auto found = std::ranges::find(kHousePoints, point);
    return found == std::end(kHousePoints) ? -1 : static_cast<int>(found - kHousePoints);
}

int JourneyRules::pointOf(int site) { return site == kPalace ? kLast : kHousePoints[site]; }

// The order settles stones that fit several rules: 245 is a multiple of 7 but holds a house, and
// 63 is a multiple of 9 and of 7 and is a chest.
JourneyRules::Stone JourneyRules::stoneAt(int point) {
    constexpr int eachChest = 9, eachBonus = 7;
    if (point <= 0) return Start;
    if (const int site = siteAt(point); site >= 0) return site == kPalace ? Palace : House;
    if (point % eachChest == 0) return Chest;
    return point % eachBonus == 0 ? Bonus : Coins;
}

int JourneyRules::userWinner() { return std::clamp(record.get(Point), 0, kLast); }
int JourneyRules::ShortProgress(int site) { return std::clamp(record.get(Bricks + site), 0, bricksFor(site)); }
int JourneyRules::extraData_boundCount() { return record.get(RoadCoins); }

// A finished house lets her walk on. The palace is returned even when finished, as no road lies
// behind it; roll() stops earlier in that case, through won().
int JourneyRules::toBuild() {
    const int site = siteAt(userWinner());
    return site >= 0 && (site == kPalace || ShortProgress(site) < bricksFor(site)) ? site : -1;
}

std::vector<Item> JourneyRules::inTimeFor(int site) {
    // Site 5, for example, gives a RainbowBall, three dice and boosters[1], an ExtraBubble.
    constexpr GameItem boosters[] = {Lightning, ExtraBubble, Glowworm, ThreeBoosters};
    return {{site % 2 == 0 ? ExtraFiveMoves : RainbowBall, 1}, {JourneyDice, 3}, {boosters[site % 4], 1}};
}

// For houses only: the palace has no hour, and HourEnd + kPalace lies behind the seven slots.
int JourneyRules::buildingRewardMillionTime(int site) { return leftUntil(HourEnd + site, 3599); }

// To the furthest plain stone, when no house is in the way.
int JourneyRules::CleanLightBalloonMaxSteps() {
    // From 117 the way is free, but 147 is a bonus stone, so she goes 29 steps to 146. From 90 the
    // house at 114 is in the way, and the answer is 0.
    constexpr int furthest = 30, lastStart = 314;
    const int from = userWinner();
    if (from > lastStart) return 0;
    for (int i = 0; i < furthest; ++i)
        if (siteAt(from + i) >= 0) return 0;
    int steps = furthest;
    while (stoneAt(from + steps) != Coins) --steps;
    return steps;
}

// Empty, with nothing spent, if there is no die left or the palace is finished. Otherwise the die
// is paid first, and all the pips go one way, chosen by where she stands before the throw.
std::optional<JourneyRoll> JourneyRules::roll() {
    if (dice() < 1 || won()) return {};
    CloseDice(-1);
    // Taken once and used for the whole roll, so the throw, the golden flag and the stored face
    // agree even if the boost ends meanwhile. The flag compares addresses, hence board() must
    // return a reference to one of the two constants.
    const DiceBoard& die = board();
    JourneyRoll roll{.roll = throwDice(die, userWinner()), .golden = &die == &kGoldenDie};
    record.set(Face, static_cast<int>(std::ranges::find(die.faces, roll.roll.sum()) - die.faces.begin()));
    countForTask(RollDice, 1);
    countForTask(RollPoints, roll.roll.sum());
    toBuild() >= 0 ? build(roll) : walkOn(roll, die);
    return roll;
}

// Up to the next house, or to the palace.
void JourneyRules::walkOn(JourneyRoll& roll, const DiceBoard& board) {
    // Counting starts at 1, so the finished house under her feet does not stop her. From 15 with a
    // 10 she takes five steps, to the house at 20, and the other five pips lapse. The palace on
    // the last point stops her likewise, so she cannot run past the end.
    int steps = 1;
    while (steps < roll.roll.sum() && siteAt(userWinner() + steps) < 0) ++steps;
    goOn(board, roll.roll, steps);
    countForTask(WalkSquares, steps);
    // Stored before land(), which asks userWinner() for the stone.
    record.set(Point, roll.roll.landing());
    land(roll);
}

void JourneyRules::land(JourneyRoll& roll) {
    constexpr int hour = 3600;
    // The stone is kept in a constant because openChest() may move her. The site is asked
    // afterwards, from where she then stands.
    const Stone stone = stoneAt(userWinner());
    if (stone == Bonus || (stone == Coins && getLeftDisturbExtraOpinion() > 0)) winCoins(roll, drawnCoins());
    if (stone == Chest) openChest(roll);
    roll.site = siteAt(userWinner());
    if (stone == House) record.set(HourEnd + roll.site, getAllUneasy() + hour);
}

void JourneyRules::openChest(JourneyRoll& roll) {
    constexpr int balloon = 5, shortest = 10;
    countForTask(OpenChests, 1);
    const int lift = CleanLightBalloonMaxSteps();
    int drawn = engine::chance::rand() % static_cast<int>(std::size(kChests));
    // A lift under ten steps is not worth a balloon, so one of the five prizes before it is drawn
    // instead.
    if (drawn == balloon && lift < shortest) drawn = engine::chance::rand() % balloon;
    const Item won = kChests[drawn];
    roll.chest = won;
    if (won.item == JourneyCoins) return record.add(RoadCoins, won.count);
    if (won.item != JourneyBalloon) return roll.owed.add(won.item, won.count);
    // Point moves a second time within this roll. The landing is a plain stone, which pays only
    // while the coin boost runs.
    roll.rideTo = userWinner() + lift;
    record.set(Point, roll.rideTo);
    if (getLeftDisturbExtraOpinion() > 0) winCoins(roll, drawnCoins());
}

// roll.bricks keeps the count from before, for the screen to build up from. Pips beyond the need
// are lost: 55 bricks and a 20 make 60, not 75. A finished palace pays nothing here, since its
// prize comes through finish().
void JourneyRules::build(JourneyRoll& roll) {
    const int site = roll.site = toBuild(), all = bricksFor(site);
    roll.bricks = ShortProgress(site);
    record.set(Bricks + site, std::min(roll.bricks + roll.roll.sum(), all));
    roll.done = ShortProgress(site) == all;
    if (!roll.done || site == kPalace) return;
    winCoins(roll, coinsFor(site));
    if (buildingRewardMillionTime(site) == 0) return;
    roll.inTime = inTimeFor(site);
    for (const Item& each : roll.inTime) roll.owed.add(each.item, each.count);
}

// Sets roll.coins rather than adding to it, which is enough because no roll gets here twice: a
// paying stone, a balloon's landing and a finished house exclude one another.
void JourneyRules::winCoins(JourneyRoll& roll, int coins) {
    roll.coins = coins;
    roll.owed.add(GameItem::Coins, coins);
    countForTask(CollectCoins, coins);
}

int JourneyRules::finalPrize() { return saturatedSum(100000, extraData_boundCount()); }

// The prize is worked out before beginRoad() clears the road coins. That also empties the palace,
// so a second call finds won() false and owes nothing.
Owed JourneyRules::finish() {
    if (!won()) return {};
    Owed prize = owe(GameItem::Coins, finalPrize());
    beginRoad(true);
    return prize;
}

// --- bought for half an hour ---

int JourneyRules::getLeftDisturbExtraOpinion() { return leftOf(kCoinBoost); }
int JourneyRules::getLeftDrawingSuperIdl() { return leftOf(kDiceBoost); }
void JourneyRules::setExtraWill() { prolong(kCoinBoost); }
void JourneyRules::setStaticDice30m() { prolong(kDiceBoost); }

// --- tasks ---

JourneyTask JourneyRules::task() {
    // A record without a task gives a target of 2, so that a progress of 0 does not pass for done.
    const int target = record.get(TaskTarget) > 0 ? record.get(TaskTarget) : 2;
    return {static_cast<EAsiaJourneyTaskType>(std::clamp(record.get(TaskType), 0, static_cast<int>(OpenChests))),
            target, std::min(record.get(TaskProgress), target), leftUntil(TaskEnd, kTaskLasts)};
}

int JourneyRules::getTaskFinishHerself() { return record.get(TasksClaimed); }

// Replaces a task only when its time is up, whatever its progress.
bool JourneyRules::renewTask() {
    if (task().left > 0) return false;
    drawTask();
    return true;
}

OwedGoods JourneyRules::claimTask() {
    if (const JourneyTask now = task(); now.progress < now.target) return {};
    std::vector<Item> goods{{JourneyDice, 3}};
    // Read before the count is raised below, so the claims that find 0, 1 and 2 bring the booster.
    if (getTaskFinishHerself() < kFirstTasks) goods.push_back({ExtraFiveMoves, 1});
    record.change(TasksClaimed, 1);
    // The new task starts at progress 0 with a target of at least 2, so a second tap claims
    // nothing.
    drawTask();
    return oweGoods(std::move(goods));
}
