/*
 * Counts won levels by calendar month and hands out the prizes of each step once. The stored month
 * is the open page: finished(), month(), isVip() and setVip() first call turnPage(), which clears
 * away an old month, and reached() does so through finished(). takenFree(), takenGolden() and
 * secondsLeft() do not, so ask one of the others first. Both kinds of claim pass through claim(),
 * which checks the step, marks it and then owes the prize.
 */
#include "game/offers/monthly_quest.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "game/economy/purchases.h"
#include "game/levels/current_level.h"
#include "game/shell/state_record.h"
#include "game/shell/values.h"

namespace {

constexpr char kMonth[] = "monthly_index", kWon[] = "monthly_finished_level", kBought[] = "monthly_vip",
               kFree[] = "monthly_collected", kGolden[] = "monthly_collected_vip";
const engine::settings::Keys stored{{kMonth, 0}, {kWon, 0}, {kBought, 0}, {kFree, ""}, {kGolden, ""}};

StateRecord freeTaken{kFree, LayerModelingQuest::kSteps}, goldenTaken{kGolden, LayerModelingQuest::kSteps};

using enum GameItem;

// The index is the step counted from 0, so the first line belongs to the step reached with 10
// wins.
constexpr struct {
    Item free, golden;
} kPrizes[] = {
    {{Coins, 1000}, {AllBonuses, 5}},
    {{Glowworm, 1}, {RainbowBall, 5}},
    {{ThreeBoosters, 1}, {ExtraFiveMoves, 5}},
    {{ExtraBubble, 1}, {BlueBall, 5}},
    {{Coins, 1500}, {Coins, 20000}},
    {{Lightning, 1}, {Lightning, 5}},
    {{ExtraBubble, 1}, {ExtraBubble, 5}},
    {{Glowworm, 1}, {LevelChestBonus, 10}},
    {{BlueBall, 1}, {StarChestBonus, 10}},
    {{Coins, 2000}, {Coins, 20000}},
    {{Glowworm, 1}, {Glowworm, 5}},
    {{ThreeBoosters, 1}, {ThreeBoosters, 5}},
    {{Lightning, 1}, {LivesRegenBonus, 15}},
    {{ExtraBubble, 1}, {WinCoinsBonus, 15}},
    {{Coins, 2500}, {Coins, 20000}},
    {{Lightning, 1}, {Lightning, 5}},
    {{ExtraBubble, 1}, {ExtraBubble, 5}},
    {{Glowworm, 1}, {LevelChestBonus, 15}},
    {{ThreeBoosters, 1}, {StarChestBonus, 15}},
    {{Coins, 3000}, {Coins, 20000}},
    {{Glowworm, 1}, {Glowworm, 5}},
    {{ThreeBoosters, 1}, {ThreeBoosters, 5}},
    {{Lightning, 1}, {LivesRegenBonus, 35}},
    {{ExtraBubble, 1}, {WinCoinsBonus, 35}},
    {{Coins, 4000}, {Coins, 20000}},
    {{RainbowBall, 1}, {RainbowBall, 5}},
    {{ExtraFiveMoves, 1}, {ExtraFiveMoves, 5}},
    {{BlueBall, 1}, {BlueBall, 5}},
    {{LivesRefill, 1}, {ExtraBubble, 5}},
    {{Coins, 5000}, {Coins, 20000}},
};
static_assert(std::size(kPrizes) == LayerModelingQuest::kSteps);

constexpr GameItem kBonuses[] = {WinCoinsBonus, LivesRegenBonus, LevelChestBonus, StarChestBonus};

void changed() { engine::notify::post("update_monthly_icon"); }

// With the month go progress, claims, VIP, and all percentages. VIP that has opened nothing stays for this one. The
// month just before means that the clock was set back or that the player flew west: nothing goes.
void turnPage() {
    constexpr int months = 12;
    const int of = DeliciousDefaultInt(kMonth), now = GuidMonth();
    // The second test finds the month just before, across the turn of the year too: with of 1 and
    // now 12, 12 % 12 + 1 is 1. A stored 0 means that no month was noted yet.
    if (of == now || (of != 0 && now % months + 1 == of)) return;
    // Stored before the rest, because shown() and reached() come back here through finished().
    // They now meet an equal month and return at once; otherwise the calls would never end.
    setDefaultCent(kMonth, now);
    if (of == 0) return;
    // Gathered while the wins and marks are still there; endSale() gets this old state after they
    // have been reset.
    const Sale last = LayerModelingQuest::shown(LayerModelingQuest::kVip);
    const bool vip = DeliciousDefaultInt(kBought) == 1, opened = LayerModelingQuest::reached() > 0;
    setDefaultCent(kWon, 0);
    if (opened) setDefaultCent(kBought, 0);
    freeTaken.reset();
    goldenTaken.reset();
    for (GameItem bonus : kBonuses) FieldRoof::changeModeling(bonus, -FieldRoof::getPool(bonus));
    endSale(last, vip);
    changed();
}

OwedGoods claim(StateRecord& taken, int step, const Item& prize) {
    if (step >= LayerModelingQuest::reached() || taken.get(step) != 0) return {};
    // Marked before changed(), so that whoever redraws on the notice already finds the step taken.
    taken.set(step, 1);
    changed();
    return oweGoods({prize});
}

}  // namespace

bool LayerModelingQuest::LitterShow() { return LevelXmlSyntax::level() >= kFromLevel; }

void LayerModelingQuest::BusyFinishedLevel(int level) {
    // finished() turns the page first, so the first win in a new month is counted as 1 and not
    // added to the old ones.
    if (level >= kFromLevel) setDefaultCent(kWon, finished() + 1);
}

int LayerModelingQuest::finished() {
    turnPage();
    return DeliciousDefaultInt(kWon);
}

int LayerModelingQuest::secondsLeft() {
    const int days = getIncrementDays() - FlashMday();
    // Whole days plus what is left of today. With days at 0 and the clock at 22:30:15 that is 1
    // hour, 29 minutes and 45 seconds, or 5385. The seconds count up to 60, so the last second of
    // the day still gives 1.
    return ((days * 24 + 23 - SubtypeHour()) * 60 + 59 - getClause()) * 60 + 60 - getSec();
}

Item LayerModelingQuest::freePrize(int step) { return kPrizes[step].free; }
Item LayerModelingQuest::goldenPrize(int step) { return kPrizes[step].golden; }
bool LayerModelingQuest::takenFree(int step) { return freeTaken.get(step) != 0; }
bool LayerModelingQuest::takenGolden(int step) { return goldenTaken.get(step) != 0; }

int LayerModelingQuest::getTwelfthItemCount() {
    int waiting = 0;
    for (int step = 0; step < reached(); ++step) waiting += !takenFree(step) + (isVip() && !takenGolden(step));
    return waiting;
}

OwedGoods LayerModelingQuest::claimFree(int step) { return claim(freeTaken, step, freePrize(step)); }
OwedGoods LayerModelingQuest::claimGolden(int step) {
    return isVip() ? claim(goldenTaken, step, goldenPrize(step)) : OwedGoods{};
}

std::vector<Item> LayerModelingQuest::golden(int from, int to) {
    std::vector<Item> prizes;
    for (int step = from; step < to; ++step) {
        const Item prize = goldenPrize(step);
        if (takenGolden(step)) continue;
        // Split into its four parts so that summed() can join them with single bonuses: over steps
        // 0 to 7, the 5 from here and the 10 LevelChestBonus come to 15.
        if (prize.item == AllBonuses)
            for (GameItem bonus : kBonuses) prizes.push_back({bonus, prize.count});
        else
            prizes.push_back(prize);
    }
    return summed(prizes);
}

int LayerModelingQuest::month() {
    turnPage();
    return DeliciousDefaultInt(kMonth);
}

bool LayerModelingQuest::isVip() {
    turnPage();
    return DeliciousDefaultInt(kBought) == 1;
}

void LayerModelingQuest::setVip(const Sale&) {
    // Before the purchase is noted; otherwise the page turn that follows could clear the new VIP
    // along with the old month.
    turnPage();
    setDefaultCent(kBought, 1);
    changed();
}
