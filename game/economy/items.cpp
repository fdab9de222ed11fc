/*
 * Counts what the player owns, keeps the time for which boosters are unlimited, and knows their
 * prices and unlock levels. An item with a row among the owners is changed and counted by that
 * owner; the others have a stored counter under their number in GameItem. Chests go through
 * addMark(), which lets only certain items in, other changes through changeModeling(). Since keys
 * and several ranges are built from the numbers of GameItem, its order must not change.
 */
#include "game/economy/items.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "game/economy/item_owners.h"
#include "game/levels/current_level.h"
#include "game/shell/free_time.h"
#include "game/shell/values.h"

#include <algorithm>
#include <iterator>

namespace {

// Where no count is stored, atFirst() tells it.
const engine::settings::Keys stored{{"booster_count#", 0},
                                    {"booster_count-#", 0},
                                    {"unlimitied_booster_end_time#", 0},
                                    {"unlimitied_booster_end_time#_given", 0}};

using enum GameItem;

constexpr int number(GameItem item) { return static_cast<int>(item); }
constexpr GameItem after(GameItem item, int steps) { return static_cast<GameItem>(number(item) + steps); }

// What chests and boards of prizes may hold.
constexpr GameItem kInChests[] = {RainbowBall,
                                  ExtraFiveMoves,
                                  BlueBall,
                                  Lightning,
                                  ExtraBubble,
                                  Glowworm,
                                  ThreeBoosters,
                                  LivesRefill,
                                  UnlimitedLightning,
                                  UnlimitedExtraBubble,
                                  UnlimitedGlowworm,
                                  UnlimitedThreeBoosters,
                                  DoubleCoins,
                                  Coins,
                                  UnlimitedLives,
                                  MonopolyDice,
                                  PandaHomeTicket,
                                  EggSmashTicket,
                                  PandaMazeTicket,
                                  PandaMazeMoves,
                                  PandaMazeCounter23,
                                  PandaMazeCounter26,
                                  JollySantaTicket,
                                  DecorateHomeTicket,
                                  PandaBingoTicket,
                                  OpenBoxTicket,
                                  FarmCash};

// Prices that are left out are 0, as for ExtraFiveMoves.
struct Booster {
    GameItem item;
    int unlockLevel;
    int prices[8] = {};  // by the player's level, as in kPriceLevels
};
// Must rise, as ComCost() searches it by halves. Seven limits part eight prices.
constexpr int kPriceLevels[] = {13, 65, 104, 199, 624, 998, 1499};  // the last level of each price but the highest
// A row here also means that a new player starts with three of the item, see atFirst().
constexpr Booster kBoosters[] = {
    {RainbowBall, 13, {1500, 3000, 4500, 6000, 6000, 6000, 6000, 12000}},
    {ExtraFiveMoves, 15},
    {BlueBall, 21, {2000, 3500, 5000, 7000, 7000, 7000, 7000, 13000}},
    {Lightning, 11, {500, 500, 800, 1000, 1500, 2000, 2500, 2500}},
    {ExtraBubble, 12, {800, 800, 1200, 1500, 2000, 3000, 3500, 3500}},
    {Glowworm, 15, {1000, 1000, 1500, 2500, 2500, 3000, 4000, 4000}},
    {ThreeBoosters, 18, {1000, 1000, 1500, 2500, 2500, 3000, 4000, 4000}},
    {BirdBall, 23, {2500, 5000, 8000, 10000, 10000, 10000, 10000, 20000}},
    {FireBall, 5, {7000, 7000, 7000, 7000, 7000, 7000, 7000, 7000}},
    {MagicBall, 16, {2000, 3500, 5000, 7000, 7000, 7000, 7000, 13000}},
};

const Booster* boosterOf(GameItem item) {
    auto found = std::ranges::find(kBoosters, item, &Booster::item);
    return found == std::end(kBoosters) ? nullptr : found;
}

// A new player has three of each booster. All that there was in the first version begins at three, too, but for the
// bonuses; what has come since begins at nothing.
int atFirst(GameItem item) {
    // Goes by place in GameItem: what is numbered after FarmCash begins at 0, unless it is a
    // booster.
    const bool bonus = item >= WinCoinsBonus && item <= AllBonuses;
    return boosterOf(item) || (item <= FarmCash && !bonus) ? 3 : 0;
}

// The number is part of the key, so an item that gets another number loses its count and finds
// that of another.
std::string counterOf(GameItem item) { return "booster_count" + std::to_string(number(item)); }

// The starting count is not stored until the first change. A stored number below 0 reads as 0.
int countOf(GameItem item) { return std::max(0, DeliciousDefaultInt(counterOf(item), atFirst(item))); }

void changeCounter(GameItem item, int n) {
    // Taking 5 from 2 leaves 0, and a sum too large stops at the limit of int. Stored before the
    // posts, so that whoever hears them reads the new count.
    setDefaultCent(counterOf(item), std::max(0, saturatedSum(countOf(item), n)));
    // The two chest bonuses differ: this one posts nothing else, while LevelChestBonus posts the
    // general change as well.
    if (item == StarChestBonus) return engine::notify::post("refresh_star_chest");
    if (item == LevelChestBonus) engine::notify::post("refresh_level_chest");
    engine::notify::post("booster_count_change");
}

FreeTime timeOf(GameItem item) { return {"unlimitied_booster_end_time" + std::to_string(number(item))}; }

// The boosters that are chosen before a level share their time with the item that grants it.
GameItem timedAs(GameItem item) { return item >= Lightning && item <= ThreeBoosters ? after(item, 4) : item; }

// The level that brings a ball to shoot with lends it for nothing.
bool lentInThisLevel(GameItem item) {
    // Holds in the one level where the ball unlocks, 13 for RainbowBall, and no longer in 14.
    const bool shot = item == RainbowBall || item == BlueBall || item == BirdBall || item == MagicBall;
    return shot && LevelXmlSyntax::level() == FieldRoof::getUnlockedCairo(item);
}

}  // namespace

const ItemOwner* ownerOf(GameItem item) {
    const auto owners = itemOwners();
    auto owner = std::ranges::find(owners, item, &ItemOwner::item);
    // Points at the owner's row itself, not into the local span, so it may outlive this call.
    return owner == owners.end() ? nullptr : &*owner;
}

void FieldRoof::changeModeling(GameItem item, int n) {
    const ItemOwner* owner = ownerOf(item);
    owner ? owner->change(n) : changeCounter(item, n);
}

// An owner's own way for chests goes before the list. Otherwise an item that is not listed is
// dropped without a word.
void FieldRoof::addMark(GameItem item, int n) {
    const ItemOwner* owner = ownerOf(item);
    if (owner && owner->fromChest) return owner->fromChest(n);
    if (std::ranges::count(kInChests, item)) changeModeling(item, n);
}

int FieldRoof::getPool(GameItem item) {
    const ItemOwner* owner = ownerOf(item);
    return owner && owner->count ? owner->count() : countOf(item);
}

// Kept under the very item given. Time for Lightning has to be added under the item that grants
// it, where getUnlimitedLeftOperand() looks.
void FieldRoof::addUnlimitedRed(GameItem item, int seconds) { timeOf(item).add(seconds); }

int FieldRoof::getUnlimitedLeftOperand(GameItem item) { return timeOf(timedAs(item)).left(); }

// True while the item costs the player none of his own: lent by this level, or its time still
// runs.
bool FieldRoof::isGarden(GameItem item) { return lentInThisLevel(item) || getUnlimitedLeftOperand(item) > 0; }

int FieldRoof::getUnlockedCairo(GameItem item) {
    const Booster* booster = boosterOf(item);
    return booster ? booster->unlockLevel : 0;
}

// False for what is no booster, though getUnlockedCairo() gives 0 for it.
bool FieldRoof::ArrayUnlocked(GameItem item) {
    const Booster* booster = boosterOf(item);
    return booster && LevelXmlSyntax::level() >= booster->unlockLevel;
}

int FieldRoof::ComCost(GameItem item) {
    const Booster* booster = boosterOf(item);
    if (!booster) return 0;
    // Finds the first limit that is not below the level: at 104 Lightning costs 800, at 105 it
    // costs 1000. Above 1499 the search ends past the last limit, which is the place of the eighth
    // price.
    auto price = std::ranges::lower_bound(kPriceLevels, LevelXmlSyntax::level());
    return booster->prices[price - std::begin(kPriceLevels)];
}

// One entry for each item, coins first, then by number: 1 Lightning, 50 Coins and 2 Lightning
// become 50 Coins and 3 Lightning. Counts below 1 and None are left out.
std::vector<Item> summed(const std::vector<Item>& prizes) {
    std::vector<Item> sums;
    for (const Item& prize : prizes) {
        if (prize.count < 1 || prize.item == GameItem::None) continue;
        auto same = std::ranges::find(sums, prize.item, &Item::item);
        if (same == sums.end())
            sums.push_back(prize);
        else
            same->count = saturatedSum(same->count, prize.count);
    }
    std::ranges::sort(
        sums, {}, [](const Item& prize) { return prize.item == GameItem::Coins ? -1 : static_cast<int>(prize.item); });
    return sums;
}
