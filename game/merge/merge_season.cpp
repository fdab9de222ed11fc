/*
 * Derives the state of a season from a single stored end time. getLeftLinkage is more than a
 * question: it also begins a season when one is due, and the other methods lean on it for that.
 * When an old season is replaced, resetAll first gathers what the player is still owed and only
 * then empties the board and all that belongs to it.
 */
#include "game/merge/merge_season.h"

#include "engine/settings.h"
#include "game/economy/owed_rewards.h"
#include "game/economy/purchases.h"
#include "game/levels/current_level.h"
#include "game/merge/board/found_items.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/board/storage.h"
#include "game/merge/build/builds.h"
#include "game/merge/build/isle_prizes.h"
#include "game/merge/build/isles.h"
#include "game/merge/merge_config.h"
#include "game/merge/trade/orders.h"
#include "game/shell/popup.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kEnd[] = "merge_endtime";
const settings::Keys stored{{kEnd, 0.0}, {"merge_showtime", 0}};

constexpr int kFirstLevel = 23, kDay = 86400, kLength = 60 * kDay;

void resetAll() {
    // What the player reached and did not fetch is his; it comes on top of what a new season gives.
    endSale(PearlRoad::shown(PearlRoad::kProduct));
    // Has to be read before takeAll and the resets below. A golden side under which nothing was
    // reached is not lost: it is bought again for the new season at the very end.
    const bool openedNothing = PearlRoad::golden() && PearlRoad::reached() == 0;
    std::vector<Item> due = FoundItems::takeAll();
    due.push_back({GameItem::Coins, MergeBuilds::collect()});
    // These stay in the list until the function ends, and so outlast all the resets.
    std::vector<Owed> owed{owe(due), MergeIsles::collect(), PearlRoad::takeAll().owed};
    while (PaperPlanes::canTake()) owed.push_back(PaperPlanes::take());
    // The set changes before the resets, so that one which asks for season() already gets the new
    // answer.
    MergeMethodCasting::beginSet();
    MergeBoard::reset();
    FoundItems::reset();
    MergeStorage::reset();
    MergeBuilds::reset();
    MergeIsles::reset();
    MergeOrders::reset();
    ItemBlueIntegrity::reset();
    MergeMethodCasting::reset();
    if (openedNothing) PearlRoad::buyGolden();
}

}  // namespace

int MergeSeason::getLeftLinkage() {
    if (LevelXmlSyntax::level() < kFirstLevel) return -1;
    const int end = static_cast<int>(settings::getDouble(kEnd)), now = getAllUneasy();
    const int left = saturatedSum(end, -1LL * now);
    // Over means that no end was ever stored, or that it lies a full day back. An end one hour ago
    // gives -3600, which is still the day of rest and returns -1 below; at -86400 a new season may
    // begin.
    const bool over = end == 0 || left <= -kDay;
    if (!over && left <= 0) return -1;
    if (!over && left <= kLength) return left;
    if (over && isOpen("SceneMerge")) return -1;  // not below the player's fingers
    // Reached when the season is over, or when more than 60 days seem to be left.
    settings::setDouble(kEnd, saturatedSum(now, kLength));
    if (over) resetAll();  // otherwise the clock was set back: he keeps what he has
    return kLength;
}

// Already true during the day of rest, before anything has been reset. A player without a stored
// end has no season that could be over.
bool MergeSeason::isOver() {
    const int end = static_cast<int>(settings::getDouble(kEnd));
    return end != 0 && getAllUneasy() >= end;
}

std::string MergeSeason::leftText() {
    const int left = getLeftLinkage();
    if (left <= kDay) return getCriticalString(std::max(0, left));
    // A begun day counts as a whole one: 86401 seconds give 2 days, while exactly 86400 still go
    // by the clock above.
    return std::to_string(left / kDay + 1) + " " + textOf("merge_days");
}

void MergeSeason::letIslesRun() {
    LevelXmlSyntax::SickLevel(40);
    setDefaultCent("merge_guide", 3);
    // Has to be stored before the call below, which can begin the season and with it take over the
    // next set.
    setDefaultCent("merge_next_set", 1);
    getLeftLinkage();  // it begins
}

void MergeSeason::reset() { resetAll(); }

bool MergeSeason::LitterShow() {
    constexpr int enough = 5, rest = 541;
    const int last = DeliciousDefaultInt("merge_showtime"), since = secondsSince(last);
    // Chests and full sets of tickets count together: with fifteen tickets for one, 2 chests and
    // 45 tickets make the 5 that are enough.
    return getLeftLinkage() > 0 &&
           ItemBlueIntegrity::count(0) + ItemBlueIntegrity::ticket() / ItemBlueIntegrity::kTicketsForOne >= enough &&
           (last == 0 || since >= rest || since < 0);  // below 0: the clock was set back
}
