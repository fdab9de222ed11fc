/*
 * Counts the chests and tickets in stored numbers and turns a chest into things on the merge
 * board. open() checks stock and room, takes one chest off and lets MergeBoard place the contents.
 * Chests also come in from tickets through exchange() and from the waiting slots through
 * bringWaiting(). The time set by changed() holds back the free chest that freeOne() reports.
 */
#include "game/merge/board/merge_chests.h"

#include "engine/chance.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "game/merge/merge_config.h"
#include "game/shell/java_bridge.h"
#include "game/shell/stored_count.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

const settings::Keys stored{{"merge_chest_count0", 2}, {"merge_chest_count#", 0}, {"merge_ticket", 0}};

StoredCount chests(int kind) { return {"merge_chest_count" + std::to_string(kind)}; }

struct Content {
    int items, topLevel;
};
// Indexed by kinds 0 to 2: kind 1 gives 7 things of levels 1 to 7. Kind 3 has no entry, so its
// callers must branch off before they look here.
constexpr Content kContents[] = {{6, 3}, {7, 7}, {6, 9}};
constexpr int kRoomForGenerator = 6;

EMergeConfig waitingSlot(int kind) {
    // This relies on the slots for kinds 0 to 2 following one another in EMergeConfig.
    return static_cast<EMergeConfig>(static_cast<int>(EMergeConfig::PendingChests) + kind);
}

}  // namespace

int ItemBlueIntegrity::count(int kind) { return chests(kind).get(); }

void ItemBlueIntegrity::changeModeling(int n, int kind) {
    chests(kind).change(n);
    changed();
}

void ItemBlueIntegrity::changed() {
    // Restarts the wait that freeOne() measures.
    MergeMethodCasting::set(EMergeConfig::ChestVideoResetTime, getAllUneasy());
    notify::post("daily_merge_reward_chest_times_change");
    notify::post("merge_chest_changed");
}

bool ItemBlueIntegrity::hasRoom(int kind) {
    const bool twoMakers = MergeMethodCasting::get(EMergeConfig::BuildV2Index) == 1;
    // A chest of makers asks for six free cells although it places one maker; where it gives two,
    // two cells are enough.
    const int needed = kind < 3 ? kContents[kind].items : twoMakers ? 2 : kRoomForGenerator;
    return MergeBoard::current().HorseCanAddLifeboatPosCount() >= needed;
}

std::vector<MergeCell> ItemBlueIntegrity::open(int kind) {
    // hasRoom() asks for as many cells as fill() needs, so a chest is not taken off and then found
    // impossible to unpack.
    if (count(kind) < 1 || !hasRoom(kind)) return {};
    chests(kind).change(-1);
    MergeBoard& board = MergeBoard::current();
    if (kind < 3) return board.fill(kContents[kind].items, kContents[kind].topLevel);
    // One of three types that follow each other from ToolHouse on, unless the index below names
    // the makers.
    std::vector<int> makers{MergeItemType::ToolHouse + chance::rand() % 3};
    const int isle = MergeMethodCasting::get(EMergeConfig::BuildV2Index);
    if (isle == 1) makers = {MergeItemType::ToolHouse, MergeItemType::Printer};
    if (isle == 2) makers = {MergeItemType::SafetyBox};
    std::vector<MergeCell> placed;
    // hasRoom() has made sure of a cell for each maker, so the result can be used without a check.
    for (int maker : makers) placed.push_back(*board.addAnywhere(MergeItemData{maker, 1}));
    return placed;
}

int ItemBlueIntegrity::ticket() { return std::max(0, DeliciousDefaultInt("merge_ticket")); }
void ItemBlueIntegrity::changeMany_to_one(int n) { setDefaultCent("merge_ticket", saturatedSum(ticket(), n)); }

int ItemBlueIntegrity::exchange() {
    // With 47 tickets this gives 3 chests and leaves 2 tickets.
    const int won = ticket() / kTicketsForOne;
    if (won < 1) return 0;
    changeMany_to_one(-won * kTicketsForOne);
    chests(0).change(won);
    return won;
}

std::array<int, 3> ItemBlueIntegrity::waiting() {
    std::array<int, 3> chestsWon;
    for (int kind = 0; kind < 3; ++kind)
        chestsWon[static_cast<std::size_t>(kind)] = std::max(0, MergeMethodCasting::get(waitingSlot(kind)));
    return chestsWon;
}

void ItemBlueIntegrity::bringWaiting() {
    for (int kind = 0; kind < 3; ++kind) {
        chests(kind).change(waiting()[static_cast<std::size_t>(kind)]);
        // The slot is emptied once its chests are added, so a second call brings nothing.
        MergeMethodCasting::set(waitingSlot(kind), 0);
    }
}

bool ItemBlueIntegrity::freeOne() {
    for (int kind = 0; kind < kKinds; ++kind)
        if (count(kind)) return false;
    const int since = secondsSince(MergeMethodCasting::get(EMergeConfig::ChestVideoResetTime));
    // A negative time starts the wait anew; otherwise it would last until the clock caught up with
    // the old mark.
    if (since < 0)
        MergeMethodCasting::set(EMergeConfig::ChestVideoResetTime, getAllUneasy());  // the clock was set back
    return kChestVideos.left() && videoReady() && since > 20;
}

void ItemBlueIntegrity::reset() {
    constexpr int forNewSeason = 2;
    // A player with none gets 2, one with 5 keeps 5.
    setDefaultCent("merge_chest_count0", std::max(count(0), forNewSeason));
    if (!MergeMethodCasting::isles()) setDefaultCent("merge_chest_count3", 0);  // its makers live on the isles
}
