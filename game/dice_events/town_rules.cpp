/*
 * Keeps the town in stored settings and settles each step at once. roll() spends a die, moves,
 * adds cash or bonus, and owes a prize or draws boxes. Once the cash covers the next house, roll()
 * refuses until build() has spent it; with twelve houses it refuses until finish() or reset()
 * clears the town. The getters read the settings anew on each call, so the order of reads and
 * writes inside a method matters.
 */
#include "game/dice_events/town_rules.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/economy/purchases.h"
#include "game/economy/stars.h"
#include "game/shell/stored_count.h"
#include "game/shell/values.h"

#include <algorithm>
#include <iterator>

namespace {

using enum GameItem;

const engine::settings::Keys stored{
    {"monopoly_dice_count", 3}, {"monopoly_ticket", 0},     {"monopoly_user_pos", 0}, {"monopoly_finish_count", 0},
    {"monopoly_cash_count", 0}, {"monopoly_extra_coin", 0}, {"monopoly_showtime", 0}};
const StoredCount kCash{"monopoly_cash_count"}, kBonus{"monopoly_extra_coin"};
constexpr char kSquare[] = "monopoly_user_pos", kFinished[] = "monopoly_finish_count";

constexpr int buildCost[TownRules::kHouses] = {3000,  8000,  8000,  8000,  10000, 10000,
                                               10000, 13000, 13000, 13000, 18000, 25000};

// The squares that give something to whoever stops there. Two more let chance decide, and one sends on.
constexpr struct {
    int square;
    TownGift gift;
} kSquares[] = {
    {0, {TownGift::Cash, {None, 3000}}},
    {1, {TownGift::Prize, {Lightning, 1}}},
    {9, {TownGift::Prize, {Coins, 1000}}},
    {11, {TownGift::Prize, {RainbowBall, 1}}},
    {12, {TownGift::Boxes}},
    {17, {TownGift::Prize, {Coins, 1500}}},
    {21, {TownGift::Prize, {ExtraFiveMoves, 1}}},
    {23, {TownGift::Prize, {Coins, 1500}}},
};
constexpr int kLuckySquares[] = {3, 14}, kRushSquare = 6, kRush = 12;
constexpr TownGift kLucky[] = {{TownGift::Cash, {None, 8000}, true},
                               {TownGift::Prize, {MonopolyDice, 1}, true},
                               {TownGift::Bonus, {None, 5000}, true}};

TownGift giftOf(int square) {
    // The lucky squares are not in kSquares, so they are asked for first. A square in neither
    // list, 6 for instance, gives a gift of Nothing.
    if (std::ranges::count(kLuckySquares, square)) return kLucky[engine::chance::rand() % std::ssize(kLucky)];
    auto found = std::ranges::find(kSquares, square, [](const auto& row) { return row.square; });
    return found == std::end(kSquares) ? TownGift{} : found->gift;
}

Item drawnBox() {
    constexpr int kinds = 11, leastMinutes = 10, minutes = 6;
    const auto item = static_cast<GameItem>(engine::chance::rand() % kinds);
    // Kinds below UnlimitedLightning come singly. From there on the count is a time from 10 to 15:
    // a draw of 3 gives 13.
    return {item, item < UnlimitedLightning ? 1 : engine::chance::rand() % minutes + leastMinutes};
}

constexpr std::size_t kToOpen = 3;

}  // namespace

TownBoxes TownBoxes::draw() {
    TownBoxes boxes;
    for (std::size_t i = 0; i <= kToOpen; ++i) boxes.inside_.push_back(drawnBox());
    boxes.owed_ = owe({boxes.inside_.begin(), boxes.inside_.begin() + kToOpen});
    return boxes;
}

bool TownBoxes::open(std::size_t box) {
    if (chosen() || std::ranges::count(open_, box)) return false;
    // What is owed is put together anew with each tap: the boxes opened so far, this one, then the
    // lowest unopened numbers up to three. Opening box 3 first gives 3, 0, 1, so box 2 drops out.
    std::vector<std::size_t> due = open_;
    due.push_back(box);
    for (std::size_t i = 0; due.size() < kToOpen; ++i)
        if (!std::ranges::count(due, i)) due.push_back(i);
    std::vector<Item> rewards;
    for (std::size_t each : due) rewards.push_back(inside_[each]);
    if (owed_.become(rewards))
        due_ = due;
    else
        showPaid(box);
    open_.push_back(box);
    return true;
}

// They were paid while the game slept: the box holds what the player has got.
void TownBoxes::showPaid(std::size_t box) {
    // Entries of due_ before next belong to opened boxes and must not move. If the tapped box is
    // among the rest, only the order changes; otherwise it trades contents with the next paid box.
    // With 0, 1, 2 paid and box 3 tapped first, box 3 shows what was in box 0, and due_ becomes 3,
    // 1, 2.
    const auto next = due_.begin() + std::ssize(open_), found = std::find(next, due_.end(), box);
    if (found != due_.end()) return std::iter_swap(next, found);
    std::swap(inside_[box], inside_[*next]);
    *next = box;
}

const DicePurse TownRules::purse{{"monopoly_dice_count"}, {"monopoly_ticket"}};

bool TownRules::LitterShow() {
    constexpr int early = 259186;
    return kEvent.wantsToShow() && (getLeftLinkage() >= early || tickets() == DicePurse::kTicketsForDice);
}

void TownRules::reset() {
    bringHome();
    // Still needed after bringHome(), which clears the town only if all twelve houses stood.
    beginTown();
}

// Whoever built the last house and did not come back for the prize has it now.
void TownRules::bringHome() {
    // Read before finish(), which clears the bonus that finalPrize() adds in.
    const int coins = finalPrize();
    if (const std::optional<Owed> prize = finish()) comeHome({{{Coins, coins}}, *prize});
}

void TownRules::beginTown() {
    for (const char* key : {kSquare, kFinished, kCash.key.c_str(), kBonus.key.c_str()}) setDefaultCent(key, 0);
    purse.beginPeriod();
}

int TownRules::EncapsulationCount() { return purse.dice.get(); }
void TownRules::reef_nationalPlus(int n) { purse.dice.change(n); }
int TownRules::tickets() { return purse.tickets.get(); }
int TownRules::square() { return std::clamp(DeliciousDefaultInt(kSquare), 0, kBoard.squares - 1); }
int TownRules::houses() { return std::clamp(DeliciousDefaultInt(kFinished), 0, kHouses); }
int TownRules::cash() { return kCash.get(); }
int TownRules::bonusCoins() { return kBonus.get(); }
// houses() can be 12, one past the last entry of buildCost, hence the check before the index.
int TownRules::price() { return houses() < kHouses ? buildCost[houses()] : 0; }
bool TownRules::canBuild() { return houses() < kHouses && cash() >= price(); }

bool TownRules::credit() {
    if (getLeftLinkage() <= 0) return false;
    purse.tickets.change(ClassroomStarProgress::wine_classume());
    return true;
}

std::optional<TownRoll> TownRules::roll() {
    if (purse.dice.get() < 1 || canBuild() || houses() == kHouses) return {};
    purse.dice.change(-1);
    TownRoll result;
    result.roll = rollDice(kBoard, square());
    if (result.roll.landing() == kRushSquare) {
        // Counts the steps up to the first landing, so it must be read before goOn() sends the
        // walk on.
        result.rushAfter = result.roll.way.size();
        goOn(kBoard, result.roll, kRush);
    }
    // landing() is read again after the rush, so the stored square and the gift belong to where
    // the walk ends.
    setDefaultCent(kSquare, result.roll.landing());
    kCash.change(result.roll.earned());
    const TownGift& gift = result.gift = giftOf(result.roll.landing());
    if (gift.what == TownGift::Cash) kCash.change(gift.item.count);
    if (gift.what == TownGift::Bonus) kBonus.change(gift.item.count);
    if (gift.what == TownGift::Prize) result.owed = owe({gift.item});
    if (gift.what == TownGift::Boxes) result.boxes = TownBoxes::draw();
    return result;
}

std::optional<TownHouse> TownRules::build() {
    if (!canBuild()) return {};
    constexpr int boosters = 6;
    const int site = houses();
    // Paid before the house is counted, because price() follows houses(). With 3500 cash and no
    // houses, 3000 go and 500 stay; counting first would charge 8000.
    kCash.change(-price());
    setDefaultCent(kFinished, site + 1);
    return TownHouse{
        site,
        oweGoods({{Coins, 2000}, {static_cast<GameItem>(engine::chance::rand() % boosters), 1}, {MonopolyDice, 1}})};
}

int TownRules::finalPrize() { return saturatedSum(40000, bonusCoins()); }

std::optional<Owed> TownRules::finish() {
    if (houses() < kHouses) return {};
    // The bonus must enter the prize before beginTown() sets it to 0.
    Owed prize = owe(Coins, finalPrize());
    beginTown();
    return prize;
}
