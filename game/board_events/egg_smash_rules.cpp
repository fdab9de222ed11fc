/*
 * Keeps the rounds of ten eggs in the numbered slots of a ticket event. The order of the prizes is
 * drawn when a round begins, so a smash takes the next prize in line whichever egg is hit. A smash
 * has to be paid first, and pay and smash both call mend before they read the round. The great
 * prize ends the round at once, even with whole eggs left, and the lesson and shop slots carry
 * over into the next one.
 */
#include "game/board_events/egg_smash_rules.h"

#include "engine/chance.h"
#include "engine/settings.h"

#include <algorithm>
#include <numeric>

using namespace engine;

namespace {

const settings::Keys stored{{"egg_smash_config", ""}};

using enum GameItem;
using Rules = LayerFilmSmash;

// Order, Taken and Broken each start a run of ten slots: 4 to 13 by turn, 14 to 23 by prize, 24 to
// 33 by egg. Renumbering them would make a stored round read as something else.
enum Slot { Round = 1, Golden, Smashes, Order, Taken = 14, Broken = 24, Paid = 35, Guide, Shop };

constexpr std::array<Item, Rules::kEggs> kPrizes[] = {
    {{{EggSmashThreePrizeEgg, 1},
      {Coins, 500},
      {EggSmashTwoPrizeEgg, 1},
      {Coins, 1000},
      {BlueBall, 1},
      {DoubleCoins, 5},
      {EggSmashTwoPrizeEgg, 1},
      {UnlimitedExtraBubble, 5},
      {UnlimitedLightning, 5},
      {EggSmashTwoPrizeEgg, 1}}},
    {{{EggSmashThreePrizeEgg, 1},
      {Coins, 2000},
      {EggSmashTwoPrizeEgg, 1},
      {Coins, 6000},
      {Lightning, 2},
      {ThreeBoosters, 2},
      {EggSmashTwoPrizeEgg, 1},
      {Glowworm, 2},
      {ExtraBubble, 2},
      {EggSmashTwoPrizeEgg, 1}}},
};

constexpr int k199 = 62, k299 = 63, k499 = 64, k699 = 65;  // products

// Counted from 0, the first repeating row is 21, the number handed to the shop below. An inserted
// row shifts it, and also rows 3 and 22, which the shop's sample states open.
const Deal kDeals[] = {
    {{{EggSmashTicket, 5}}},
    {{{Coins, 1000}}},
    {{{BlueBall, 1}}},
    {{{ExtraFiveMoves, 1}}, k199},
    {{{BlueBall, 2}, {Coins, 8000}, {EggSmashTicket, 20}}},
    {{{Lightning, 1}}},
    {{{EggSmashTicket, 5}}},
    {{{Coins, 10000}}, k199},
    {{{BlueBall, 3}, {ExtraFiveMoves, 1}, {EggSmashTicket, 15}}},
    {{{ExtraBubble, 1}, {EggSmashTicket, 10}}},
    {{{BlueBall, 2}, {Coins, 12000}, {EggSmashTicket, 30}}},
    {{{EggSmashTicket, 10}}},
    {{{Glowworm, 1}}},
    {{{Coins, 15000}}, k299},
    {{{BlueBall, 3}, {ExtraFiveMoves, 1}, {EggSmashTicket, 25}}},
    {{{ThreeBoosters, 1}, {EggSmashTicket, 15}}},
    {{{Coins, 3000}}},
    {{{RainbowBall, 2}}, k499},
    {{{BlueBall, 4}, {Coins, 20000}, {EggSmashTicket, 40}}},
    {{{EggSmashTicket, 15}, {Coins, 4000}}},
    {{{Lightning, 2}}},
    // From here on again and again.
    {{{Coins, 30000}}, k699},
    {{{EggSmashTicket, 40}, {BlueBall, 4}, {RainbowBall, 1}, {ExtraFiveMoves, 1}}},
    {{{ExtraBubble, 2}, {EggSmashTicket, 20}}},
    {{{Coins, 5000}}},
};

// The last egg but one, or the last, holds the last prize; before it they come as chance wants it.
std::vector<int> drawOrder() {
    std::vector<int> order(Rules::kEggs - 1);
    std::iota(order.begin(), order.end(), 0);
    chance::shuffle(order);
    // Prize 9 goes to the very end, or one draw in four just before the end. The great prize, 0,
    // is among the nine shuffled ones, so it may come with the first smash.
    order.insert(order.end() - (chance::rand() % 4 == 0), Rules::kEggs - 1);
    return order;
}

void beginRound(int round) {
    TicketEvent& event = Rules::event;
    event.set(Round, round);
    event.set(Golden, Rules::golden(round));
    event.set(Smashes, 0);
    event.fill(Taken, Rules::kEggs, 0);
    event.fill(Broken, Rules::kEggs, 0);
    event.set(Paid, 0);
    event.set(Order, drawOrder());
}

// Each prize comes once, first those that are taken.
bool orderHolds() {
    std::array<bool, Rules::kEggs> seen{};
    for (int i = 0; i < Rules::kEggs; ++i) {
        const int content = Rules::event.get(Order + i);
        // The range is checked first because content then indexes seen. After two smashes, turns 0
        // and 1 must name taken prizes and turns 2 to 9 untaken ones.
        if (content < 0 || content >= Rules::kEggs || std::exchange(seen[static_cast<std::size_t>(content)], true) ||
            Rules::getRewardIsNoise(content) != (i < Rules::event.get(Smashes)))
            return false;
    }
    return true;
}

std::vector<Item> inside(const Item& prize) {
    if (prize.item != EggSmashThreePrizeEgg && prize.item != EggSmashTwoPrizeEgg) return {prize};
    const bool big = prize.item == EggSmashThreePrizeEgg;
    constexpr int usual = 5, better = 2, percent = 20;
    std::vector<int> kinds(big ? 2 : 1);
    for (int& kind : kinds) kind = better + chance::rand() % usual;
    // Kinds start as 2 to 6, and each has one chance in five to become 0 or 1 instead. They are
    // cast to GameItem, so they depend on the order of that enum.
    for (int& kind : kinds)
        if (chance::rand() % 100 < percent) kind = chance::rand() % better;
    std::vector<Item> goods;
    for (const int kind : kinds) goods.push_back({static_cast<GameItem>(kind), 1});
    goods.push_back({Coins, big ? 2000 + chance::rand() % 4 * 1000 : 2000});
    return goods;
}

}  // namespace

TicketEvent LayerFilmSmash::event("egg_smash_config", 40, {.period = &kEvent, .atStart = kPrice, .lessons = Guide});
const DealChain LayerFilmSmash::shop{kDeals, 21, event, Shop};

void LayerFilmSmash::reset() {
    event.begin();
    beginRound(1);
}

void LayerFilmSmash::mend() {
    int broken = 0, taken = 0;
    for (int i = 0; i < kEggs; ++i) {
        broken += getEggFileBreak(i);
        taken += getRewardIsNoise(i);
    }
    if (event.get(Round) < 1) return beginRound(1);
    // Prize 0 taken means the round is won, and ten broken eggs leave nothing to smash.
    if (getRewardIsNoise(0) || broken == kEggs) return beginRound(event.get(Round) + 1);
    if (orderHolds()) return;
    std::vector<int> order = drawOrder();
    // Taken prizes move to the front, so that Smashes points just behind them: with 2 and 7 taken,
    // the next smash reads turn 2. Broken eggs and a payment stay as they are.
    std::ranges::stable_partition(order, getRewardIsNoise);
    event.set(Smashes, taken);
    event.set(Order, order);
}

int LayerFilmSmash::index() { return std::max(1, event.get(Round)); }
const std::array<Item, LayerFilmSmash::kEggs>& LayerFilmSmash::prizes(int round) { return kPrizes[golden(round)]; }
bool LayerFilmSmash::getRewardIsNoise(int content) { return event.get(Taken + content) != 0; }
bool LayerFilmSmash::getEggFileBreak(int egg) { return event.get(Broken + egg) != 0; }
bool LayerFilmSmash::getIsJune() { return event.get(Paid) != 0; }

bool LayerFilmSmash::pay() {
    mend();
    // The tickets are asked for last, so a second call while a smash is waiting costs nothing.
    if (getIsJune() || !event.pay(kPrice)) return false;
    event.set(Paid, 1);
    return true;
}

std::optional<EggSmashed> LayerFilmSmash::smash(int egg) {
    mend();
    if (!getIsJune() || getEggFileBreak(egg)) return {};
    EggSmashed smashed;
    // After mend prize 0 is still untaken, so at most nine smashes are behind us and the turn read
    // here stays inside Order.
    smashed.content = event.get(Order + event.get(Smashes));
    smashed.prize = prizes(index())[static_cast<std::size_t>(smashed.content)];
    smashed.won = oweGoods(inside(smashed.prize));
    event.set(Taken + smashed.content, 1);
    event.set(Broken + egg, 1);
    event.change(Smashes, 1);
    event.set(Paid, 0);
    // This wipes the slots of the old round, so it comes after everything that reads or marks
    // them.
    if (smashed.content == 0) beginRound(index() + 1);
    return smashed;
}

int LayerFilmSmash::guideFollow() { return event.get(Guide); }
void LayerFilmSmash::ServerGuideIndex(int step) { event.set(Guide, step); }

void LayerFilmSmash::stand(int round, int smashed, int next) {
    beginRound(round);
    std::vector<int> order(kEggs);
    std::iota(order.begin(), order.end(), 0);
    std::ranges::rotate(order, order.begin() + 1);  // the big prize comes last
    std::erase(order, next);
    // stand(3, 4, 8) gives 1, 2, 3, 4, 8, 5, 6, 7, 9, 0: the first four are taken and 8 comes
    // next.
    order.insert(order.begin() + smashed, next);
    event.set(Order, order);
    event.set(Smashes, smashed);
    for (int i = 0; i < smashed; ++i) {
        event.set(Taken + order[static_cast<std::size_t>(i)], 1);
        // Steps of three meet ten different eggs before one repeats; four smashes break eggs 0, 3,
        // 6 and 9.
        event.set(Broken + i * 3 % kEggs, 1);
    }
}
