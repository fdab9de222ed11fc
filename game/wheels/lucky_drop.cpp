/*
 * Holds the rules of the Lucky Drop: what a drop costs, how tickets and likes become free drops,
 * and what a slot pays. drop() settles payment, fall and prize in one call and returns them for
 * the screen to replay. All counts live in the settings, so the functions keep no state between
 * calls.
 */
#include "game/wheels/lucky_drop.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/economy/coins.h"
#include "game/shell/stored_count.h"
#include "game/shell/values.h"

#include <algorithm>

namespace {

constexpr char kLiked[] = "JackpotGoodTime", kLikes[] = "goodPercentIndex", kGuest[] = "guestIndex";
const StoredCount kDrops{"dropFreeCount"}, kTickets{"jackpot_ticket"};
const engine::settings::Keys stored{{"dropFreeCount", 0}, {"jackpot_ticket", 0}, {"last_jack_showtime", 0},
                                    {kLiked, 0},          {kLikes, 0},           {kGuest, -1}};

void ticketsToDrop() {
    if (DropRules::ticket() < DropRules::kTicketsForDrop) return;
    // Takes the real count, not the capped one of ticket(): 7 tickets become one drop and leave
    // none.
    kTickets.change(-kTickets.get());
    DropRules::MovingDrop(1);
}

}  // namespace

bool DropRules::LitterShow() { return freeDrops() >= 2 && kEvent.wantsToShow(); }
void DropRules::setProfiler() { kEvent.justShown(); }

int DropRules::freeDrops() { return kDrops.get(); }
void DropRules::MovingDrop(int n) { kDrops.change(n); }
int DropRules::ticket() { return std::min(kTickets.get(), kTicketsForDrop); }

bool DropRules::credit() {
    if (getLeftLinkage() <= 0) return false;
    kTickets.change(1);
    ticketsToDrop();
    return true;
}

void DropRules::mend() { ticketsToDrop(); }

std::vector<Item> DropRules::prizes(int slot) {
    using enum GameItem;
    static const std::vector<Item> any{{Lightning, 1}, {ExtraBubble, 1}, {Glowworm, 1}, {ThreeBoosters, 1}};
    // The index is the slot, 0 to 8 from left to right. Slots 3 and 5 hold one of four, which
    // drop() draws.
    static const std::vector<Item> kPrizes[] = {
        {{Lightning, 1}}, {{UnlimitedLives, 120}}, {{Coins, 2800}}, any, {{ExtraFiveMoves, 1}}, any,
        {{Coins, 2800}},  {{UnlimitedLives, 30}},  {{BlueBall, 1}}};
    return kPrizes[slot];
}

std::optional<Dropped> DropRules::drop(double moment) {
    // A free drop goes first, and coins are touched only without one. Returning nothing means that
    // nothing was spent.
    if (freeDrops() > 0)
        MovingDrop(-1);
    else if (!coins::take(kPrice))
        return {};
    Dropped dropped{.fall = Fall::from(moment), .prize = {}, .owed = {}};
    const std::vector<Item> inSlot = prizes(dropped.fall.slot);
    dropped.prize = inSlot[static_cast<std::size_t>(engine::chance::rand()) % inSlot.size()];
    dropped.owed = owe({dropped.prize});
    return dropped;
}

bool DropRules::mayLike() {
    constexpr int pause = 3 * 3600;
    const int last = DeliciousDefaultInt(kLiked), since = secondsSince(last);
    return last == 0 || since >= pause || since < 0;  // the clock was set back
}

int DropRules::likes() { return std::clamp(DeliciousDefaultInt(kLikes), 0, kLikesForDrop - 1); }

bool DropRules::like() {
    if (!mayLike()) return false;
    const int liked = likes() + 1;
    setDefaultCent(kLiked, getAllUneasy());
    // The fourth like stores 4 % 4 = 0, so the next round begins empty; liked itself still holds 4
    // for the test below.
    setDefaultCent(kLikes, liked % kLikesForDrop);
    if (liked < kLikesForDrop) return false;
    MovingDrop(1);
    return true;
}

float DropRules::likedPercent(int likes) {
    constexpr int steps[] = {50, 50, 45, 54}, all = 198;
    int sum = 0;
    // Reads one step per like, so likes may be 4 at most. One like gives 50 / 198, about 25
    // percent; four give 199 / 198, which is cut to 100.
    for (int i = 0; i < likes; ++i) sum += steps[i];
    return std::min(100.0f, 100 * static_cast<float>(sum) / all);
}

int DropRules::guest() {
    constexpr int guests = 30;
    int guest = DeliciousDefaultInt(kGuest);
    // The default of -1 lies outside the range and so leads to the first draw.
    if (guest >= 0 && guest < guests) return guest;
    guest = engine::chance::rand() % guests;
    setDefaultCent(kGuest, guest);
    return guest;
}
