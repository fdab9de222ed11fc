/*
 * Leads a player round a ring of eight stages for two events that share the rules of a StageTrack
 * and differ in the Row of accessors beneath it. Tickets pay for a stage, win() only raises a
 * flag, and advance() later turns that flag into an owed chest and the next stage. The tracks keep
 * their rows by reference, so a row must live as long as its track.
 */
#include "game/board_events/stage_track.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/board_events/pairs_board.h"
#include "game/economy/purchases.h"
#include "game/shell/values.h"

#include <algorithm>

namespace {

constexpr int kCosts[] = {30, 32, 34, 36, 36, 38, 38, 38};
constexpr int kAtStart = 30;

GameItem drawn(std::initializer_list<GameItem> items) {
    return items.begin()[static_cast<std::size_t>(engine::chance::rand()) % items.size()];
}

std::vector<Item> chestBehind(int stage) {
    using enum GameItem;
    switch (stage) {
        case 2:
            return {{Coins, 3000}, {drawn({RainbowBall, ExtraFiveMoves}), 1}};
        case 4:
            return {{Coins, 5000}, {Glowworm, 2}};
        case 6:
            return {{Coins, 7500}, {ExtraFiveMoves, 1}};
        case 8:
            return {{Coins, 10000}, {ExtraBubble, 1}, {drawn({BlueBall, Lightning, ExtraBubble, Glowworm}), 1}};
        default:
            // Odd stages have no chest; advance() still moves on, with an empty one.
            return {};
    }
}

}  // namespace

// The clamp keeps a stored value outside 1 to 8 from indexing past kCosts.
int StageTrack::stage() const { return std::clamp(row_.get(Stage), 1, kStages); }
int StageTrack::cost() const { return kCosts[stage() - 1]; }

// Behind the last stage the way begins again.
Plays StageTrack::plays() const {
    Plays plays{0, tickets(), 0};
    // Pays for stages in turn until the rest falls short. At stage 7 with 80 tickets it pays 38
    // and 38, wraps to stage 1 and stops at 4 < 30: two ready, 4 left, next cost 30.
    for (int next = stage() - 1; plays.rest >= kCosts[next]; next = (next + 1) % kStages) {
        plays.rest -= kCosts[next];
        ++plays.ready;
    }
    plays.cost = kCosts[(stage() - 1 + plays.ready) % kStages];
    return plays;
}

void StageTrack::begin() const {
    // Comes first, while the won flag and the old stage number still tell which chest is owed.
    bringHome();
    row_.event.begin();
    row_.set(Stage, 1);
    row_.startsAnew();
}

std::optional<StageTrack::Advance> StageTrack::advance() const {
    if (!won()) return {};
    // The chest is chosen by the old stage, before the row changes. Clearing Won makes a second
    // call return nothing, so a win pays once. Stage 3 leads to 4, and 8 % 8 + 1 leads back to 1.
    Advance won{stage(), oweGoods(chestBehind(stage()))};
    row_.set(Won, 0);
    row_.set(Stage, won.stage % kStages + 1);
    if (won.stage == kStages) row_.startsAnew();
    return won;
}

void StageTrack::bringHome() const {
    if (const std::optional<Advance> won = advance()) comeHome(won->chest);
}

bool StageTrack::LitterShow() const {
    constexpr int justBegun = 14;
    const int left = row_.period.left(), since = secondsSince(row_.get(Shown));
    // In the first 14 seconds of a period the tickets do not matter; later they must cover the
    // next stage.
    if (left <= 0 || (left < row_.period.lasts - justBegun && tickets() < cost())) return false;
    // A stamp of 0 counts as never shown. One that lies ahead of the clock gives a negative age
    // and does not hold the screen back.
    return row_.get(Shown) == 0 || since > row_.againAfter || since < 0;
}

void StageTrack::setProfiler() const { row_.set(Shown, getAllUneasy()); }

// --- the pairs: one record ---

namespace {

const engine::settings::Keys stored{{"maigic_pair_config", "2*1*0*30*0*0"},
                                    {"monkey_level", 1},
                                    {"monkey_run_ticket", kAtStart},
                                    {"monkey_run_showtime", 0},
                                    {"monkey_restart_times", 0},
                                    {"monkey_level_finish", 0}};

constexpr int pairsSlot(StageTrack::Slot slot) {
    return slot == StageTrack::Stage ? int{MagicPairConfig::Stage}
           : slot == StageTrack::Won ? int{MagicPairConfig::Finished}
                                     : int{MagicPairConfig::LastShowTime};
}

// What he has bought stays.
void pairsStartAnew() {
    PairsRules::event.set(MagicPairConfig::Boosters, 2);
    // With 12 tickets left this passes 18, with 45 it passes 0.
    PairsRules::event.changeMany_to_one(std::max(0, kAtStart - PairsRules::event.tickets()));
}

const StageTrack::Row kPairs{PairsRules::kEvent,
                             PairsRules::event,
                             [](StageTrack::Slot slot) { return PairsRules::event.get(pairsSlot(slot)); },
                             [](StageTrack::Slot slot, int value) { PairsRules::event.set(pairsSlot(slot), value); },
                             pairsStartAnew,
                             900};

// --- the monkey: a setting for each ---

constexpr const char* kMonkeyKeys[] = {"monkey_level", "monkey_level_finish", "monkey_run_showtime"};

// The slot is the index into kMonkeyKeys, so the keys must stand in the order of the enum.
const StageTrack::Row kMonkey{
    MonkeyRules::kEvent,
    MonkeyRules::event,
    [](StageTrack::Slot slot) { return DeliciousDefaultInt(kMonkeyKeys[slot]); },
    [](StageTrack::Slot slot, int value) { setDefaultCent(kMonkeyKeys[slot], value); },
    [] { setDefaultCent("monkey_restart_times", DeliciousDefaultInt("monkey_restart_times") + 1); },
    480};

}  // namespace

TicketEvent PairsRules::event(
    "maigic_pair_config", MagicPairConfig::Slots,
    {.period = &kEvent, .atStart = kAtStart, .lessons = MagicPairConfig::GuideStep, .slot = MagicPairConfig::Tickets});
const StageTrack PairsRules::track{kPairs};
bool PairsRules::paid() { return event.get(MagicPairConfig::PaidMoves) > 0; }

Plays PairsRules::plays() {
    Plays plays = track.plays();
    plays.ready += paid();
    return plays;
}

TicketEvent MonkeyRules::event("", 0, {.period = &kEvent, .atStart = kAtStart, .ticketsKey = "monkey_run_ticket"});
const StageTrack MonkeyRules::track{kMonkey};

void MonkeyRules::reset() {
    track.begin();
    // Must follow begin(), whose startsAnew has just raised this count.
    setDefaultCent("monkey_restart_times", 0);
}

bool MonkeyRules::go() {
    // A failed payment records no win. After a good one the stage number still waits for
    // advance().
    if (!track.pay()) return false;
    track.win();
    return true;
}
