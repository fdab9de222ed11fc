/*
 * Runs a season in which three tasks bring stars, stars bring steps, and steps bring free and
 * golden prizes. During a level the counts stay in memory; credit() moves them into the stored
 * record when the level is won, and settle() later turns finished tasks into stars and draws new
 * ones. The first stage ends at the tenth step, and claiming all its prizes begins the second,
 * where further steps give chests. Golden prizes and chests need VIP, which belongs to one stage
 * of one season.
 */
#include "game/offers/adventure.h"

#include "engine/chance.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "game/economy/purchases.h"
#include "game/events/period.h"
#include "game/levels/bubble_codes.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"

#include <algorithm>
#include <utility>

using Pass = RetellAdventurePass;

namespace {

constexpr char kKey[] = "adventure_pass_config", kRefresh[] = "refresh_run_endtime";
const engine::settings::Keys stored{{kKey, ""}, {kRefresh, 0}};
constexpr Period kTasksLast{kRefresh, 36000};

// Places in the stored record. Saved games hold their values by these numbers, so a moved one
// would be read as something else. The ten golden marks follow the ten free ones directly, which
// beginSecondStage uses to clear both at once.
enum Slot {
    Stage = 1,
    Level,
    Guide = 4,
    Vip,
    Stars,
    StarsSeen,
    Chests,
    Top,
    Type,  // three of each from here on
    Tier = 13,
    Progress = 16,
    Seen = 19,
    TakenFree = 22,  // ten of each
    TakenGolden = 32,
    Slots = 42
};
StateRecord record{kKey, Slots};

// VipNextSeason is VIP bought while no season runs; reset() turns it into VipNow.
enum { NoVip, VipNow, VipNextSeason };

using enum GameItem;

// Only the first tiers entries of each row count; with two tiers the third stays 0. The first kind
// asks for 1, 3 or 5 and pays 10, 30 or 50 stars.
struct Kind {
    int tiers;
    int targets[3], stars[3];
};
constexpr Kind kKinds[] = {
    {3, {1, 3, 5}, {10, 30, 50}}, {3, {5, 10, 20}, {20, 40, 60}}, {2, {300, 600}, {30, 60}},
    {2, {300, 600}, {30, 60}},    {2, {300, 600}, {30, 60}},      {2, {300, 600}, {30, 60}},
    {2, {3, 6}, {30, 60}},        {2, {60, 120}, {30, 60}},       {3, {2000, 4000, 6000}, {30, 60, 120}},
    {2, {300, 600}, {30, 60}},    {2, {300, 600}, {30, 60}},      {3, {1, 2, 3}, {40, 80, 120}},
    {3, {1, 2, 3}, {15, 30, 45}},
};
constexpr int kTypes = static_cast<int>(AdventurePassType::Count);
// Checks the number of rows only. Their order must follow AdventurePassType by hand, as the type
// is the index.
static_assert(std::size(kKinds) == kTypes);

// Stars from a step to the next.
constexpr int kNeeds[2][11] = {{0, 20, 40, 60, 90, 120, 150, 180, 200, 200, 1000},
                               {0, 50, 100, 150, 200, 250, 300, 350, 400, 600, 1000}};

// The rows are the stages, and step 0 is the prize open at level 1. The golden prizes below have
// one row, which goldenPrize multiplies by the stage.
constexpr Item kFree[2][Pass::kSteps] = {{{Coins, 1000},
                                          {UnlimitedLightning, 10},
                                          {BlueBall, 1},
                                          {UnlimitedExtraBubble, 10},
                                          {Coins, 1000},
                                          {UnlimitedGlowworm, 10},
                                          {BlueBall, 1},
                                          {UnlimitedThreeBoosters, 10},
                                          {Coins, 2000},
                                          {ExtraFiveMoves, 1}},
                                         {{Coins, 2000},
                                          {UnlimitedLightning, 15},
                                          {BlueBall, 2},
                                          {UnlimitedExtraBubble, 15},
                                          {Coins, 2000},
                                          {UnlimitedGlowworm, 15},
                                          {BlueBall, 2},
                                          {UnlimitedThreeBoosters, 15},
                                          {Coins, 4000},
                                          {RainbowBall, 1}}};
constexpr Item kGolden[Pass::kSteps] = {{Coins, 5000},  {Lightning, 2},  {ExtraFiveMoves, 1}, {ExtraBubble, 2},
                                        {Coins, 5000},  {Glowworm, 2},   {ExtraFiveMoves, 1}, {ThreeBoosters, 2},
                                        {Coins, 10000}, {RainbowBall, 1}};
constexpr Item kInChest[] = {{Coins, 15000}, {RainbowBall, 2}, {Glowworm, 2}, {ExtraFiveMoves, 2}};

std::array<int, Pass::kTasks> counted;             // in the open level
std::array<int, Pass::kTasks> before{-1, -1, -1};  // the last won one; -1: there was none

bool has(AdventurePassType type) {
    for (int slot = 0; slot < Pass::kTasks; ++slot)
        if (record.get(Type + slot) == static_cast<int>(type)) return true;
    return false;
}

// Most levels have no purple bubbles.
constexpr int kHardlyThere = static_cast<int>(AdventurePassType::PopColour5Bubbles);

// Never one that the other two slots have.
void drawTask(int slot) {
    // The list cannot be empty: of 13 types at most three are ruled out, the rare one and those of
    // the other slots. The slot's own old type may come again.
    std::vector<int> free;
    const int draw = engine::chance::rand();
    for (int type = 0; type < kTypes; ++type)
        if (type != kHardlyThere && type != record.get(Type + (slot + 1) % Pass::kTasks) &&
            type != record.get(Type + (slot + 2) % Pass::kTasks))
            free.push_back(type);
    const int type = free[static_cast<std::size_t>(draw) % free.size()];
    record.set(Type + slot, type);
    record.set(Tier + slot, engine::chance::rand() % kKinds[type].tiers);
    record.set(Progress + slot, 0);
    record.set(Seen + slot, 0);
    // Keeps takeMoved from reporting the new task with the progress of the old one.
    before[static_cast<std::size_t>(slot)] = -1;
}

void drawTasks() {
    for (int slot = 0; slot < Pass::kTasks; ++slot) drawTask(slot);
}

Item inChest() { return kInChest[static_cast<std::size_t>(engine::chance::rand()) % std::size(kInChest)]; }

// Stage must be 1 or 2. Levels above 10 use the last number, so in the second stage each further
// chest costs 1000 stars.
int needsAt(int stage, int level) { return kNeeds[stage - 1][std::clamp(level, 0, 10)]; }

// Golden prizes count too, and these are taken only with VIP, so without it the second stage does
// not begin.
bool allTaken() {
    for (int step = 0; step < Pass::kSteps; ++step)
        if (!Pass::takenFree(step) || !Pass::takenGolden(step)) return false;
    return true;
}

// VIP ends with the first stage and has to be bought again. The tasks and their progress go on.
void beginSecondStage() {
    record.set(Stage, 2);
    record.set(Level, 1);
    for (int slot : {int{Top}, int{Stars}, int{StarsSeen}, int{Vip}}) record.set(slot, 0);
    record.fill(TakenFree, 2 * Pass::kSteps, 0);
}

void changed() { engine::notify::post("update_monthly_icon"); }

}  // namespace

bool AdventureRun::any() const {
    return std::ranges::any_of(tasks, [](const Task& task) { return task.before.progress != task.after.progress; });
}
bool AdventureRun::stars() const { return std::ranges::any_of(tasks, &Task::done); }

// --- the season ---

int Pass::getLeftLinkage() {
    if (LevelXmlSyntax::level() < kEvent.fromLevel) return -1;
    const int end = ActivitiesImmutableControl::MetalEndTime(kEvent.type);
    // An end further ahead than a whole season lasts cannot be right, so the season gets its full
    // length from now.
    if (end != 0 && secondsSince(end) < -kEvent.lasts) kEvent.letRun(kEvent.lasts);  // the clock was set back
    return kEvent.left();
}

bool Pass::mayStart() {
    const int end = ActivitiesImmutableControl::MetalEndTime(kEvent.type);
    // An end of 0 means that there was no season yet; otherwise kRests must have passed since the
    // last one.
    return LevelXmlSyntax::level() >= kEvent.fromLevel && (end == 0 || secondsSince(end) >= kRests);
}

// What VIP has opened and nobody fetched comes to the player; of the chests what chance draws.
void Pass::end() {
    Sale last = shown(product());
    // Each chest is drawn and removed in the same turn, so a second call finds none to pay.
    while (isVip() && chests() > 0) {
        last.opens.push_back(inChest());
        record.add(Chests, -1);
    }
    endSale(last, isVip());
    // Marks the golden prizes up to the level reached as taken, so that claim() does not give them
    // once more.
    if (isVip()) record.fill(TakenGolden, std::min(level(), kSteps), 1);
}

void Pass::bringHome() {
    if (isVip()) end();
}

void Pass::reset() {
    // Must come first: it pays from the record that is wiped below.
    end();
    // VIP of the season that ends is lost here, while one bought for the next season begins to
    // count.
    const int guide = guideFollow(), vip = record.get(Vip) == VipNextSeason ? VipNow : NoVip;
    record.reset();
    record.set(Stage, {1, 1});
    record.set(Guide, {guide, vip});
    kEvent.letRun(kEvent.lasts);
    // The tasks get their full ten hours from now, or refresh() could replace them right after
    // they are drawn.
    setDefaultCent(kRefresh, saturatedSum(getAllUneasy(), kTasksLast.length));
    record.set(Type, {0, 1, 2});
    drawTasks();
    loseFestivalData();
}

// --- in a level ---

void Pass::changeTempAddProgrammer(AdventurePassType type, int n) {
    // Adds only to the counts of the open level, and only while the season runs. Nothing reaches
    // the record before credit().
    if (!has(type) || getLeftLinkage() <= 0) return;
    for (int slot = 0; slot < kTasks; ++slot)
        if (record.get(Type + slot) == static_cast<int>(type)) counted[static_cast<std::size_t>(slot)] += n;
}

void Pass::popped(int colour) {
    using enum AdventurePassType;
    // Colours that are not in this list count for no task.
    static constexpr std::pair<int, AdventurePassType> types[] = {
        {BubbleColors::Red, PopColour1Bubbles},    {BubbleColors::Yellow, PopColour2Bubbles},
        {BubbleColors::Green, PopColour3Bubbles},  {BubbleColors::Blue, PopColour4Bubbles},
        {BubbleColors::Purple, PopColour5Bubbles}, {BubbleColors::Pink, PopColour6Bubbles}};
    for (const auto& [each, type] : types)
        if (each == colour) changeTempAddProgrammer(type);
}

void Pass::fired(GameItem ball) {
    if (ball == RainbowBall) changeTempAddProgrammer(AdventurePassType::UseBooster0);
    if (ball == BirdBall) changeTempAddProgrammer(AdventurePassType::UseBooster11);
}

// Drops what the open level has brought, so that it cannot count towards another.
void Pass::loseFestivalData() { counted = {}; }

void Pass::credit(int coins, int shotsLeft) {
    using enum AdventurePassType;
    for (AdventurePassType wins : {WinLevelsFew, WinLevelsMany}) changeTempAddProgrammer(wins);
    changeTempAddProgrammer(CoinsFromLevels, coins);
    changeTempAddProgrammer(ShotsLeftAtWin, shotsLeft);
    // Empties the counts even when the season is over, so nothing is carried into the next level.
    // It must follow the calls above, which add the win itself.
    const auto brought = std::exchange(counted, {});
    if (getLeftLinkage() <= 0) return;
    for (int slot = 0; slot < kTasks; ++slot) {
        const AdventureTask now = task(slot);
        before[static_cast<std::size_t>(slot)] = now.progress;
        // Progress stops at the target: 290 of 300 and 25 more make 300.
        record.set(Progress + slot,
                   std::min(now.target, saturatedSum(now.progress, brought[static_cast<std::size_t>(slot)])));
    }
}

int Pass::progress() {
    int sum = 0;
    for (int slot = 0; slot < kTasks; ++slot) sum += record.get(Progress + slot);
    return sum;
}

std::vector<AdventureRun::Task> Pass::takeMoved() {
    std::vector<AdventureRun::Task> moved;
    for (int slot = 0; slot < kTasks; ++slot) {
        // The old progress is used up by this call: it becomes -1, so a second call reports
        // nothing until credit() has run again. A task that went from 40 to 70 is reported with
        // both numbers.
        int& from = before[static_cast<std::size_t>(slot)];
        AdventureRun::Task each{task(slot), task(slot)};
        each.before.progress = std::min(from, each.after.progress);
        if (from >= 0 && from < each.after.progress) moved.push_back(each);
        from = -1;
    }
    return moved;
}

// --- the tasks and the way up ---

AdventureTask Pass::task(int slot) {
    // Type and tier are kept within the tables, since they come from the record and are used as
    // indexes.
    const int type = std::clamp(record.get(Type + slot), 0, kTypes - 1);
    const Kind& kind = kKinds[type];
    const int tier = std::clamp(record.get(Tier + slot), 0, kind.tiers - 1);
    return {static_cast<AdventurePassType>(type), kind.targets[tier], kind.stars[tier], record.get(Progress + slot)};
}

bool Pass::taskDone() {
    for (int slot = 0; slot < kTasks; ++slot)
        if (task(slot).done()) return true;
    return false;
}

AdventureRun Pass::settle() {
    AdventureRun run;
    int stars = 0;
    for (int slot = 0; slot < kTasks; ++slot)  // drawn by an older version of the game
        if (record.get(Type + slot) == kHardlyThere && record.get(Progress + slot) == 0) drawTask(slot);
    for (int slot = 0; slot < kTasks; ++slot) {
        AdventureRun::Task& each = run.tasks[static_cast<std::size_t>(slot)];
        each = {task(slot), task(slot)};
        // Seen is where the player last saw the task, so the run shows all progress since then,
        // also that of several levels.
        each.before.progress = std::min(record.get(Seen + slot), each.after.progress);
        record.set(Seen + slot, each.after.progress);
        if (each.done()) stars += each.after.stars;
    }
    // A loop of its own, after all results are collected, because drawTask clears the type,
    // progress and Seen of the slot.
    for (int slot = 0; slot < kTasks; ++slot)
        if (run.tasks[static_cast<std::size_t>(slot)].done()) drawTask(slot);
    // Stars already stored may also be enough for a step, so the climb does not depend on a task
    // finished now.
    if (stars > 0 || Pass::stars() >= needs()) run.climbs = climb(stars);
    changed();
    return run;
}

// Stars become steps. The first stage ends at the tenth; the second goes on, with a chest for each.
std::vector<AdventureRun::Climb> Pass::climb(int stars) {
    std::vector<AdventureRun::Climb> climbs;
    // At the top of the first stage new stars are lost, though settle() still replaces the
    // finished tasks.
    if (Pass::top()) return climbs;
    const int stage = Pass::stage();
    int level = Pass::level(), from = Pass::stars(), all = from + stars;
    // At level 1 with 10 stars, 60 more make 70: 20 go to the first step and 40 to the second,
    // which leaves 10 of the 60 for level 4. The climbs are 10 to 20, 0 to 40 and 0 to 10.
    while (all >= needsAt(stage, level)) {
        const int needs = needsAt(stage, level);
        climbs.push_back({level, from, needs, needs});
        from = 0;
        all -= needs;
        ++level;
        if (stage == 1 && level == Pass::kSteps) {
            record.set(Top, 1);
            // What is left over at the top is dropped and does not reach the second stage.
            all = 0;
            break;
        }
        // Reaching level 10 gives no chest; the first comes with level 11.
        if (level > Pass::kSteps) record.add(Chests, 1);
    }
    // The last climb ends within a step. It is left out if no stars remain to show.
    if (all > from) climbs.push_back({level, from, all, needsAt(stage, level)});
    record.set(Level, level);
    record.set(Stars, all);
    record.set(StarsSeen, all);
    return climbs;
}

bool Pass::refresh() {
    // Replaces all three tasks when their time is over, and progress not yet settled goes with
    // them.
    if (!kTasksLast.now().began) return false;
    drawTasks();
    return true;
}

int Pass::refreshesIn() { return std::max(0, saturatedSum(DeliciousDefaultInt(kRefresh), -1LL * getAllUneasy())); }

int Pass::stage() { return record.get(Stage) == 2 ? 2 : 1; }
// An empty record counts as level 1, so the first free prize is open from the start.
int Pass::level() { return std::max(1, record.get(Level)); }
int Pass::stars() { return record.get(Stars); }
int Pass::needs() { return needsAt(stage(), level()); }
bool Pass::top() { return stage() == 1 && record.get(Top) != 0; }

// --- the prizes ---

Item Pass::freePrize(int step) { return kFree[stage() - 1][step]; }
// The second stage doubles the count: 5000 coins become 10000.
Item Pass::goldenPrize(int step) { return {kGolden[step].item, kGolden[step].count * stage()}; }
bool Pass::takenFree(int step) { return record.get(TakenFree + step) != 0; }
bool Pass::takenGolden(int step) { return record.get(TakenGolden + step) != 0; }

// Counts what can be taken now: open prizes, and with VIP the golden ones and the chests as well.
int Pass::playable() {
    int count = isVip() ? chests() : 0;
    for (int step = 0; step < std::min(level(), kSteps); ++step)
        count += !takenFree(step) + (isVip() && !takenGolden(step));
    return count;
}

OwedGoods Pass::claim() {
    std::vector<Item> prizes;
    // Level 3 opens steps 0 to 2. Levels above ten only bring chests, so the loop stops at the
    // tenth prize.
    for (int step = 0; step < std::min(level(), kSteps); ++step) {
        if (!takenFree(step)) {
            prizes.push_back(freePrize(step));
            record.set(TakenFree + step, 1);
        }
        if (isVip() && !takenGolden(step)) {
            prizes.push_back(goldenPrize(step));
            record.set(TakenGolden + step, 1);
        }
    }
    if (prizes.empty()) return {};
    // Comes after the prizes are gathered, since their size depends on the stage and the new stage
    // clears the marks just set.
    if (stage() == 1 && allTaken()) beginSecondStage();
    changed();
    return oweGoods(summed(prizes));
}

int Pass::chests() { return record.get(Chests); }

OwedGoods Pass::openChest() {
    // Chests need VIP, but they are not lost without it and wait in the record.
    if (chests() < 1 || !isVip()) return {};
    record.add(Chests, -1);
    changed();
    return oweGoods({inChest()});
}

// From is included and to is not. Prizes already taken are left out.
std::vector<Item> Pass::golden(int from, int to) {
    std::vector<Item> prizes;
    for (int step = from; step < to; ++step)
        if (!takenGolden(step)) prizes.push_back(goldenPrize(step));
    return summed(prizes);
}

// The stage is added so that the two stages of one season give different numbers.
int Pass::period() { return ActivitiesImmutableControl::MetalEndTime(kEvent.type) + stage(); }

bool Pass::isVip() { return record.get(Vip) == VipNow; }
void Pass::setVip(const Sale&) {
    const bool runs = getLeftLinkage() > 0;
    // VIP left from a season that is over is paid out before the new purchase overwrites it.
    if (!runs && isVip()) end();
    record.set(Vip, runs ? VipNow : VipNextSeason);
    changed();
}

int Pass::guideFollow() { return record.get(Guide); }
void Pass::ServerGuideIndex(int step) { record.set(Guide, step); }
