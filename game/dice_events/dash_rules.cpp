/*
 * Decides every roll and keeps the state of the event in settings, so that a result is stored
 * before any screen shows it. roll() is the centre: it takes a die, moves the wren, counts money
 * and stars, looks for a gate, and puts the rest into one Owed. Stones are laid only when first
 * asked for, and stay until beginIsland() clears their flag. A finished island or round leaves a
 * flag behind, which finishedIsland() and finishRound() read and clear once. The timed gift runs
 * beside this on its own clock, and is touched by a roll, a gate or a reset.
 */
#include "game/dice_events/dash_rules.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/economy/purchases.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"

#include <algorithm>
#include <iterator>
#include <utility>

using namespace engine;

namespace {

using enum GameItem;

// A # stands where keyOf() puts a number, as in gold_star_3. The end of the gift is 0.0 because it
// is read and written as a double.
const settings::Keys stored{
    {"dice_count", 3},           {"dream_ticket", 0},         {"dice_index", 1},         {"dice_level_#", 0},
    {"dice_level_old", 0},       {"showDiceLevelAni", 0},     {"bCompleteAllBoards", 0}, {"m_arrowIndex", 0},
    {"collect_money", 0},        {"show_reward_times", 0},    {"gold_star_#", 0},        {"initDeamData", 0},
    {"show_dash_tool_pos_#", 0}, {"show_dash_tool_#", 0},     {"firstDashTool", 0},      {"dream_showtime", 0},
    {"giftTime_endTime", 0.0},   {"showGiftTime", 0},         {"getGiftTime", 0},        {"timeGiftPos", 0},
    {"intervalTime", 0},         {"intervalFirstBuyTime", 0}, {"intervalFlyTime", 0}};

// Progress is saved under these strings; with another string the saved value would no longer be
// found.
constexpr char kRound[] = "dice_index", kLastIsland[] = "dice_level_old", kIslandNews[] = "showDiceLevelAni",
               kRoundDone[] = "bCompleteAllBoards", kSquare[] = "m_arrowIndex", kMoney[] = "collect_money",
               kGatesReached[] = "show_reward_times", kStonesLaid[] = "initDeamData", kHasRolled[] = "firstDashTool",
               kGiftEnd[] = "giftTime_endTime", kGiftLaid[] = "showGiftTime", kGiftTaken[] = "getGiftTime",
               kGiftPlace[] = "timeGiftPos", kLastVisit[] = "intervalTime", kLastBonus[] = "intervalFirstBuyTime",
               kLastFlight[] = "intervalFlyTime";

std::string keyOf(const char* name, int number) { return name + std::to_string(number); }
// The island is stored per round: in round 2 under dice_level_2. Whoever changes the round must do
// so before writing the island.
std::string islandKey() { return keyOf("dice_level_", DeliciousDefaultInt(kRound)); }
// Keyed by island alone, so the next round meets the same counter; beginIsland() sets it to 0
// first.
StoredCount starsOf(int island) { return {keyOf("gold_star_", island)}; }

// No stone lies on a square of kGiftPlaces, on any island, so a timed gift never covers one. Each
// list needs at least as many places as kAlways has items, and at most as many as kAlways and
// kSometimes have together.
constexpr struct {
    int price, coins;  // of each gate, and for all three
    std::initializer_list<int> stones;
} kIsland[DashRules::kIslands] = {
    {800, 12000, {2, 6, 9, 12, 14, 19, 22, 25, 27, 29}},
    {900, 15000, {2, 6, 9, 12, 14, 19, 22, 24, 27, 29}},
    {1000, 18000, {2, 4, 6, 9, 12, 14, 17, 19, 22, 26, 29}},
    {1200, 21000, {2, 4, 6, 9, 12, 14, 17, 19, 22, 25, 29}},
    {1500, 25000, {2, 4, 6, 9, 12, 14, 17, 19, 22, 25, 27, 29}},
};

// Every island has the first, and some of the others. Before the first roll ever, the stones are always the same: it
// ends on money.
constexpr GameItem kAlways[] = {DreamDashMoneySmall, DreamDashHoldGift, Coins, CoinsPile, DreamDashGoldStars};
constexpr GameItem kSometimes[] = {RainbowBall,     BlueBall,          Lightning,        ExtraBubble,
                                   Glowworm,        ExtraFiveMoves,    ThreeBoosters,    DreamDashDice,
                                   JackpotFreeDrop, DreamDashHoldGift, DreamDashHoldGift};
// In the order of the places on the first island, ten for ten. The first throw is 2 and 4: from
// square 0 she comes to 6, the second place, where the second item here is DreamDashMoneySmall.
constexpr GameItem kFirstStones[] = {
    BlueBall,    DreamDashMoneySmall, DreamDashGoldStars, ExtraBubble, Coins, DreamDashMoneyLarge,
    RainbowBall, Lightning,           DreamDashHoldGift,  CoinsPile};
constexpr int kFirstThrow[] = {2, 4};

// The order matters twice: nextTimedGift() goes through it from the front, and kInChests takes the
// first 13. New items for chests belong before the last two.
constexpr GameItem kInGifts[] = {RainbowBall,
                                 ExtraFiveMoves,
                                 BlueBall,
                                 Lightning,
                                 ExtraBubble,
                                 Glowworm,
                                 ThreeBoosters,
                                 UnlimitedLightning,
                                 UnlimitedExtraBubble,
                                 UnlimitedGlowworm,
                                 UnlimitedThreeBoosters,
                                 Coins,
                                 JackpotFreeDrop,
                                 DreamDashGoldStars,
                                 DreamDashDice};
// Leaves out stars and dice, because drawnChest() puts both into every chest anyway.
constexpr std::span kInChests{kInGifts, 13};
constexpr int kGiftPlaces[] = {3, 5, 7, 8, 10, 11, 13, 15, 16, 18, 20, 21, 23, 28}, kGiftLasts = 600;
constexpr int kStars = 1500, kDay = 86400;

int timeGiftIndex = 0;  // the timed gifts come in their order, from the first after each start of the game

// Only the kind of a stone is stored, so a new amount here also holds for stones that already lie
// there. Boosters, dice and gifts count as 1.
int amountOn(GameItem stone) {
    switch (stone) {
        case Coins:
            return 4000;
        case CoinsPile:
            return 2000;
        case DreamDashGoldStars:
            return kStars;
        case DreamDashMoneySmall:
            return 200;
        case DreamDashMoneyLarge:
            return 400;
        default:
            return 1;
    }
}

// A clock that was set back must not make anybody wait: a time that lies ahead is long past.
bool isOver(int moment, int seconds) {
    const int since = secondsSince(moment);
    // If the stored moment is 500 seconds ahead, since is -500 and the wait counts as over.
    return since < 0 || since >= seconds;
}

// Rests on the order of GameItem: whatever stands between these two is counted in minutes.
bool isTimed(GameItem item) { return item >= UnlimitedLightning && item <= UnlimitedThreeBoosters; }
// From 10 to 15.
int minutes() { return chance::rand() % 6 + 10; }
int oneOrTwo() { return chance::rand() % 2 + 1; }

// Timed boosters get minutes, coins and stars 2000 to 4500 in steps of 100, anything else one or
// two.
Item drawnGift() {
    const GameItem item = kInGifts[chance::rand() % std::ssize(kInGifts)];
    if (isTimed(item)) return {item, minutes()};
    if (item == Coins || item == DreamDashGoldStars) return {item, chance::rand() % 26 * 100 + 2000};
    return {item, oneOrTwo()};
}

// Like drawnGift(), but in turn instead of by chance and with less: coins and stars run from 1000
// to 3500, other items come singly. After the fifteenth it starts over.
Item nextTimedGift() {
    const GameItem item = kInGifts[timeGiftIndex++ % std::ssize(kInGifts)];
    if (isTimed(item)) return {item, minutes()};
    if (item == Coins || item == DreamDashGoldStars) return {item, chance::rand() % 26 * 100 + 1000};
    return {item, 1};
}

std::vector<Item> drawnChest() {
    const GameItem item = kInChests[static_cast<std::size_t>(chance::rand()) % kInChests.size()];
    // The third item is separate from the stars and dice: minutes if timed, 2000 if coins,
    // otherwise one or two.
    const int dice = oneOrTwo(), count = isTimed(item) ? minutes() : item == Coins ? 2000 : oneOrTwo();
    return {{DreamDashGoldStars, kStars}, {DreamDashDice, dice}, {item, count}};
}

void layStones(int island) {
    const auto& places = kIsland[island].stones;
    std::vector<GameItem> others(std::begin(kSometimes), std::end(kSometimes)),
        items(std::begin(kAlways), std::end(kAlways));
    chance::shuffle(others);
    // Fills up to the number of places: with 10 places, 5 of the 11 shuffled others join the 5
    // fixed ones.
    items.insert(items.end(), others.begin(), others.begin() + (std::ssize(places) - std::ssize(items)));
    chance::shuffle(items);
    // Comes after the shuffle so that the order stays fixed, and needs at least ten items to write
    // over.
    if (!getMixBool(kHasRolled)) std::ranges::copy(kFirstStones, items.begin());
    int i = 0;
    for (int place : places) {
        // Place and item share the index i, by which stones() puts them together again.
        setDefaultCent(keyOf("show_dash_tool_pos_", i), place);
        setDefaultCent(keyOf("show_dash_tool_", i), static_cast<int>(items[static_cast<std::size_t>(i)]));
        ++i;
    }
    setSpoonBool(kStonesLaid, true);
}

// An end of 0 means no pause, so the next landing may lay a gift at once.
void endGift() {
    settings::setDouble(kGiftEnd, 0);
    setSpoonBool(kGiftLaid, false);
    setSpoonBool(kGiftTaken, false);
}

// One between two gates, and ten minutes after the last.
void layTimedGift(int landing) {
    const int end = static_cast<int>(settings::getDouble(kGiftEnd)), since = secondsSince(end);
    // One stored end serves both the gift and the pause after it. With an end of 5000, nothing new
    // is laid from 4400 until 5600. An end more than ten minutes ahead can only come from a
    // changed clock and is ignored.
    const bool rests = end != 0 && since < kGiftLasts && since >= -kGiftLasts;
    if (LevelXmlSyntax::level() < DashRules::kEvent.fromLevel || getMixBool(kGiftLaid) || rests) return;
    std::vector<int> places(std::begin(kGiftPlaces), std::end(kGiftPlaces));
    std::erase(places, landing);  // the wren would stand on it
    setDefaultCent(kGiftPlace, places[static_cast<std::size_t>(chance::rand()) % places.size()]);
    settings::setDouble(kGiftEnd, saturatedSum(getAllUneasy(), kGiftLasts));
    setSpoonBool(kGiftLaid, true);
}

// Clearing kStonesLaid makes the next stones() lay new ones. The square is left alone: she goes on
// from where she stands. islandKey() reads the round, which must be right by now.
void beginIsland(int island) {
    for (const char* key : {kGatesReached, kMoney, kStonesLaid}) setDefaultCent(key, 0);
    setDefaultCent(starsOf(island).key, 0);
    setDefaultCent(islandKey(), island);
}

// What lies where she stops. Money and stars count at once.
void land(DashRoll& result, std::vector<Item>& due) {
    const int landing = result.roll.landing();
    const DashRules::TimedGift timed = DashRules::timedGift();
    const auto stones = DashRules::stones();
    const auto found = std::ranges::find(stones, landing, &DashStone::place);
    // On an empty square the stone stays None; roll() later drops it from what is due.
    if (found != stones.end()) result.stone = found->item;
    if (timed.left > 0 && timed.place == landing) {
        result.stone = {DreamDashTimeGift, 1};
        result.gift = {nextTimedGift()};
        // kGiftLaid stays set when the gift is taken, so layTimedGift() below puts down no other
        // before a gate clears it.
        setSpoonBool(kGiftTaken, true);
    }
    layTimedGift(landing);
    switch (result.stone.item) {
        case DreamDashMoneySmall:
        case DreamDashMoneyLarge:
            // Must be stored here, because roll() compares the money with the next gate right
            // after.
            return StoredCount{kMoney}.change(result.stone.count);
        case CoinsPile:
            return due.push_back({Coins, result.stone.count});
        case DreamDashHoldGift:
            result.gift = {drawnGift()};
            [[fallthrough]];
        case DreamDashTimeGift:
            return due.push_back(result.gift.front());
        default:
            return due.push_back(result.stone);
    }
}

void finishIsland(DashRoll& result) {
    const int island = DashRules::island(), next = (island + 1) % DashRules::kIslands;
    // Taken before beginIsland(), after which islandCoins() and stars() would speak of the next
    // island.
    result.prize = {DashRules::islandCoins(), DashRules::stars(), next == 0};
    setDefaultCent(kLastIsland, island);
    setSpoonBool(kIslandNews, true);
    if (next == 0) {
        // The round goes up first, so that beginIsland() stores island 0 under the key of the new
        // round.
        setDefaultCent(kRound, saturatedSum(DeliciousDefaultInt(kRound), 1));
        setSpoonBool(kRoundDone, true);
    }
    beginIsland(next);
}

}  // namespace

const DicePurse DashRules::purse{{"dice_count", "add_dice_num"}, {"dream_ticket"}};

bool DashRules::LitterShow() {
    constexpr int announced = 15;
    // True in the first 15 seconds of the period, or when enough tickets wait to become dice,
    // provided the event wants to show at all.
    return kEvent.wantsToShow() &&
           (getLeftLinkage() > kEvent.lasts - announced || purse.tickets.get() == DicePurse::kTicketsForDice);
}

void DashRules::reset() {
    // Tickets that are enough for dice are exchanged first; only what is left over is dropped.
    purse.ticketsToDice();
    purse.tickets.change(-purse.tickets.get());
    purse.beginPeriod();
    setDefaultCent(kRound, 1);
    for (const char* key : {kSquare, kLastIsland, kIslandNews}) setDefaultCent(key, 0);
    beginIsland(0);
    endGift();
    // Replaces the 0 from endGift(): the end lies ten minutes ahead and the pause runs ten more,
    // so the first gift waits twenty minutes unless a gate clears it sooner.
    settings::setDouble(kGiftEnd, saturatedSum(getAllUneasy(), kGiftLasts));
}

void DashRules::bringHome() {
    // finishRound() clears its flag, so a second call brings nothing.
    if (const std::optional<Owed> prize = finishRound()) comeHome({{{Coins, kRoundCoins}}, *prize});
}

bool DashRules::credit() {
    constexpr int tickets = 3;
    if (getLeftLinkage() <= 0 || purse.tickets.get() >= DicePurse::kTicketsForDice) return false;
    purse.tickets.change(tickets);
    return true;
}

int DashRules::island() { return std::clamp(DeliciousDefaultInt(islandKey()), 0, kIslands - 1); }
// At most 2, since the third gate starts a new island at 0. So gates() + 1 is always a gate that
// exists.
int DashRules::gates() { return std::clamp(DeliciousDefaultInt(kGatesReached), 0, kGates - 1); }
// Measured from the start of the island: at 800 a gate, the second stands at 1600.
int DashRules::price(int gate) { return gate * kIsland[island()].price; }
int DashRules::money() { return DeliciousDefaultInt(kMoney); }
int DashRules::stars() { return starsOf(island()).get(); }
int DashRules::islandCoins() { return kIsland[island()].coins; }
int DashRules::square() { return std::clamp(DeliciousDefaultInt(kSquare), 0, kBoard.squares - 1); }

std::vector<DashStone> DashRules::stones() {
    if (!getMixBool(kStonesLaid)) layStones(island());
    std::vector<DashStone> stones;
    for (int i = 0; i < std::ssize(kIsland[island()].stones); ++i) {
        const auto item = static_cast<GameItem>(DeliciousDefaultInt(keyOf("show_dash_tool_", i)));
        stones.push_back({DeliciousDefaultInt(keyOf("show_dash_tool_pos_", i)), {item, amountOn(item)}});
    }
    return stones;
}

// An expired gift gives the empty result although its flag is still set; roll() clears that at the
// next gate.
DashRules::TimedGift DashRules::timedGift() {
    if (!getMixBool(kGiftLaid) || getMixBool(kGiftTaken)) return {};
    const int left = secondsUntil(static_cast<int>(settings::getDouble(kGiftEnd)), kGiftLasts);
    if (left == 0) return {};
    return {DeliciousDefaultInt(kGiftPlace), left};
}

bool DashRules::arrive() {
    constexpr int away = 2 * kDay;
    purse.ticketsToDice();
    // Read before the new visit overwrites it. 0 means there was no visit yet, and brings no die.
    const int last = DeliciousDefaultInt(kLastVisit);
    setDefaultCent(kLastVisit, getAllUneasy());
    if (last == 0 || !isOver(last, away)) return false;
    purse.dice.change(1);
    return true;
}

// Asking has an effect: a true answer starts the next pause of half an hour. A refusal stores
// nothing.
bool DashRules::planeFlies() {
    constexpr int rests = 1800;
    if (!isOver(DeliciousDefaultInt(kLastBonus), kDay) || !isOver(DeliciousDefaultInt(kLastFlight), rests))
        return false;
    setDefaultCent(kLastFlight, getAllUneasy());
    return true;
}

bool DashRules::bonusOfTheDay() {
    if (!isOver(DeliciousDefaultInt(kLastBonus), kDay)) return false;
    // Stored with the dice, so another purchase within 24 hours brings none.
    setDefaultCent(kLastBonus, getAllUneasy());
    purse.dice.change(kBonusDice);
    return true;
}

std::optional<DashRoll> DashRules::roll() {
    if (getHometownCount() < 1) return {};
    // Must come before kHasRolled is set, as layStones() reads that flag to choose the fixed first
    // stones.
    stones();  // they lie there before the first roll
    const bool first = !getMixBool(kHasRolled);
    setSpoonBool(kHasRolled, true);
    purse.dice.change(-1);

    DashRoll result;
    result.roll = throwDice(kBoard, square(), first ? std::span<const int>(kFirstThrow) : std::span<const int>());
    goOn(kBoard, result.roll, result.roll.sum());
    setDefaultCent(kSquare, result.roll.landing());
    StoredCount{kMoney}.change(result.roll.earned());

    std::vector<Item> due;
    land(result, due);
    // Looks at the next gate only. If the money passes two at once, the second is reached with the
    // following roll.
    const bool reached = money() >= price(gates() + 1);
    if (reached) {
        result.gate = gates() + 1;
        // Clears a gift that was taken or has run out, so a new one can be laid; one that still
        // runs stays.
        if (timedGift().left == 0) endGift();
        setDefaultCent(kGatesReached, result.gate);
    }
    if (reached && result.gate < kGates) result.chest = drawnChest();
    due.insert(due.end(), result.chest.begin(), result.chest.end());
    // Before finishIsland(), so that stars from this very roll are part of the prize.
    for (const Item& item : due)
        if (item.item == DreamDashGoldStars) starsOf(island()).change(item.count);
    std::erase_if(due, [](const Item& item) { return item.item == DreamDashGoldStars || item.item == None; });
    if (result.gate == kGates) {
        finishIsland(result);
        due.push_back({Coins, result.prize.total()});
    }
    if (!due.empty()) result.owed = owe(due);
    return result;
}

// Reading clears the news, so the island is told once. celebrates() only looks, and has to be
// asked before.
int DashRules::finishedIsland() {
    if (!getMixBool(kIslandNews)) return -1;
    setSpoonBool(kIslandNews, false);
    return std::clamp(DeliciousDefaultInt(kLastIsland), 0, kIslands - 1);
}

std::optional<Owed> DashRules::finishRound() {
    if (!getMixBool(kRoundDone)) return {};
    setSpoonBool(kRoundDone, false);
    return owe(Coins, kRoundCoins);
}

bool DashRules::celebrates() { return getMixBool(kIslandNews) || getMixBool(kRoundDone); }

// beginIsland() comes first because it sets gates and money to 0. Dice, round and timed gift stay
// as they were.
void DashRules::stand(int island, int gates, int money, int square) {
    beginIsland(island);
    setDefaultCent(kGatesReached, gates);
    setDefaultCent(kMoney, money);
    setDefaultCent(kSquare, square);
}
