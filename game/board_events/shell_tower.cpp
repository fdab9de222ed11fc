/*
 * Runs the climb up the tower and keeps it in the settings, so it outlives the program. Floor -1
 * means no run; start spends the tickets, and coins for missing ones, to stand on floor 0. Each
 * pick then draws the shells: a prize is counted and lifts the player one floor, the ghost leaves
 * him where he is. collect turns the counted prizes into something owed and ends the run.
 */
#include "game/board_events/shell_tower.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/economy/coins.h"
#include "game/economy/purchases.h"
#include "game/shell/state_record.h"
#include "game/shell/values.h"

#include <algorithm>

namespace {

using enum GameItem;

constexpr char kTicketsKey[] = "shell_ticket", kFloor[] = "shell_floor", kCaught[] = "ghost_floor",
               kTreats[] = "treat_idx";
const engine::settings::Keys stored{
    {kTicketsKey, TowerRules::kTickets}, {kFloor, -1}, {kCaught, -1}, {kTreats, 0}, {"shell_rewards", ""},
    {"last_shell_showtime", 0}};

StateRecord counts{"shell_rewards", TowerRules::kKinds};

constexpr Item kPrizes[] = {{Coins, 1500},
                            {UnlimitedLives, 30},
                            {BlueBall, 1},
                            {Lightning, 1},
                            {ExtraBubble, 1},
                            {Glowworm, 1},
                            {ThreeBoosters, 1},
                            {RainbowBall, 1},
                            {UnlimitedLightning, 10},
                            {UnlimitedExtraBubble, 10},
                            {UnlimitedGlowworm, 10},
                            {UnlimitedThreeBoosters, 10},
                            {ExtraFiveMoves, 1}};
static_assert(std::size(kPrizes) == TowerRules::kKinds);

// How they lie beside each other: between two long numbers there is a short one.
constexpr int kInTray[] = {2, 0, 3, 1, 4, 8, 5, 9, 6, 10, 7, 11, 12};
static_assert(std::size(kInTray) == TowerRules::kKinds);

int drawn(int n) { return engine::chance::rand() % n; }

// Forgets the floor, the ghost and the treats, but not the counted prizes; giveUp clears those as
// well.
void endRun() {
    setDefaultCent(kFloor, -1);
    setDefaultCent(kCaught, -1);
    setDefaultCent(kTreats, 0);
}

int contentOfShell() {
    int kind = drawn(TowerRules::kKinds);
    // In 25 of 100 draws, and if the second condition holds too, one of the last four kinds, 9 to
    // 12, replaces the first draw.
    if (drawn(100) <= 24 && getAllUneasy() % 10 <= 4) kind = 9 + drawn(4);
    const bool rare = kind == 7 || kind == 12;
    // Kinds 7 and 12 are kept half of the time; otherwise one of the kinds 2 to 5 lies there
    // instead.
    return rare && drawn(100) <= 49 ? 2 + drawn(4) : kind;
}

// Not on the first floors, nor soon after he was found; but sooner or later he is there.
int placeOfGhost(int shell) {
    constexpr int safeFloors = 3, restsFor = 3;
    // Without a catch the stored floor is -1, so on floor 4 it counts 5 floors since.
    const int floor = TowerRules::floor(), since = floor - DeliciousDefaultInt(kCaught);
    int ghost = getAllUneasy() % TowerRules::kShells;
    // If he would sit under the chosen shell too early, he moves to the next one, round to the
    // first after the last.
    if ((floor <= safeFloors || since < restsFor) && ghost == shell) ghost = (shell + 1) % TowerRules::kShells;
    // 5 to 7 floors at first, one less from floor 5 and another from 15. Someone never caught has
    // 6 behind him on floor 5, where patience is 4 to 6, so the shell he picks there holds the
    // ghost.
    const int patience = drawn(3) + 5 - (floor + 5) / 10;
    return since >= patience ? shell : ghost;
}

}  // namespace

void TowerRules::reset() {
    setDefaultCent(kTicketsKey, 0);
    endRun();
    kEvent.reset();
}

// Who stands at the top has won, whether he has seen it or not.
void TowerRules::bringHome() {
    // found must come first, as collect clears the counts. The braces keep that order, from left
    // to right.
    if (floor() == kTop) comeHome({found(true), collect()});
}

// Once when its period begins; then for whoever can climb.
bool TowerRules::LitterShow() {
    const bool first = DeliciousDefaultInt(kEvent.announced) == 0;
    return kEvent.wantsToShow() && (first || ticket() == kTickets);
}

int TowerRules::ticket() { return std::clamp(DeliciousDefaultInt(kTicketsKey), 0, kTickets); }

bool TowerRules::credit() {
    if (getLeftLinkage() <= 0 || ticket() == kTickets) return false;
    setDefaultCent(kTicketsKey, ticket() + 1);
    return true;
}

int TowerRules::floor() { return std::clamp(DeliciousDefaultInt(kFloor), -1, kTop); }
int TowerRules::price() { return (kTickets - ticket()) * kPerTicket; }

bool TowerRules::start() {
    // The coins are asked for last, so nobody pays while a run is on or the event is closed.
    if (floor() >= 0 || !open() || !coins::take(price())) return false;
    setDefaultCent(kTicketsKey, 0);
    // Before the floor is set, since it puts the floor back to -1.
    endRun();
    setDefaultCent(kFloor, 0);
    return true;
}

std::optional<TowerRules::Pick> TowerRules::pick(int shell) {
    if (floor() < 0 || floor() == kTop) return {};
    Pick pick{};
    // Every shell gets a content, so those not chosen can be shown too; the ghost then replaces
    // one.
    for (int& content : pick.contents) content = contentOfShell();
    const int ghost = placeOfGhost(shell);
    pick.contents[static_cast<std::size_t>(ghost)] = kGhost;
    pick.caught = ghost == shell;
    const int kind = pick.contents[static_cast<std::size_t>(shell)];
    // The place is the number of kinds already held that lie before this one: with 2 and 1 held, a
    // 3 comes to place 1, right after the 2.
    for (const int before : kInTray) {
        if (before == kind) break;
        pick.place += counts.get(before) > 0;
    }
    if (pick.caught) {
        // The floor and the prizes stay; placeOfGhost counts from here.
        setDefaultCent(kCaught, floor());
        return pick;
    }
    counts.add(kind, 1);
    setDefaultCent(kFloor, floor() + 1);
    return pick;
}

int TowerRules::treatPrice() {
    const int treats = DeliciousDefaultInt(kTreats);
    // The first treat of a run is free, the next two cost 15000 each, later ones 35000.
    return treats < 1 ? 0 : treats < 3 ? 15000 : 35000;
}

bool TowerRules::treat() {
    if (!coins::take(treatPrice())) return false;
    setDefaultCent(kTreats, std::max(0, DeliciousDefaultInt(kTreats)) + 1);
    return true;
}

Item TowerRules::prize(int kind, int count) { return {kPrizes[kind].item, kPrizes[kind].count * count}; }

std::vector<Item> TowerRules::found(bool atTop) {
    std::vector<Item> all;
    for (const int kind : kInTray) {
        int count = counts.get(kind);
        // The prize for the top is added to the coins, so that entry must exist: without coins
        // found it is 1500 and kTopPrize.
        if (atTop && kind == 0) count = std::max(1, count);
        if (count < 1) continue;
        all.push_back(prize(kind, count));
        if (atTop && kind == 0) all.back().count += kTopPrize;
    }
    return all;
}

Owed TowerRules::collect() {
    // Worked out before giveUp, which clears both the counts and the floor that decide it.
    Owed owed = owe(found(floor() == kTop));
    giveUp();
    return owed;
}

void TowerRules::stand(int floor, int each) {
    counts.fill(0, kKinds, each);
    setDefaultCent(kFloor, floor);
}

void TowerRules::giveUp() {
    counts.reset();
    endRun();
}
