// Who keeps which item.
#include "game/economy/item_owners.h"

#include "game/arcade/leap_rules.h"
#include "game/board_events/egg_smash_rules.h"
#include "game/board_events/homes.h"
#include "game/board_events/open_box.h"
#include "game/board_events/stage_track.h"
#include "game/dice_events/dash_rules.h"
#include "game/dice_events/journey_rules.h"
#include "game/dice_events/town_rules.h"
#include "game/economy/coins.h"
#include "game/economy/lives.h"
#include "game/farm/farm_data.h"
#include "game/maze_bingo/bingo_rules.h"
#include "game/maze_bingo/maze_rules.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/merge_config.h"
#include "game/shell/values.h"
#include "game/wheels/lucky_drop.h"

namespace {

using enum GameItem;

// Gives seconds: 30 becomes 1800. The product is made in 64 bits, because 36 million minutes would
// already be 2160 million seconds, more than an int holds.
int minutes(int n) { return saturatedSum(60LL * n, 0); }

// An owner's change function is given only the count, so the item is a template argument and each
// timed item gets a function of its own.
template <GameItem timed>
void addMinutes(int n) {
    FieldRoof::addUnlimitedRed(timed, minutes(n));
}

template <GameItem merged>
void sendToBoard(int n) {  // never taken back
    // The item is turned into the board's type and level once, as all n pieces are alike.
    const MergeItemData item = SouthItemThank::FromTerrificToMergeData(merged);
    // One call adds one piece. With n at zero or below the loop does not run, so a negative change
    // leaves the board as it is.
    for (int i = 0; i < n; ++i) MergeMethodCasting::plateComputerItemsAdd(item.type, item.level);
}

// For events that count their tickets in Rules::event. The fields are named, so those between
// change and ofUse keep their defaults.
template <class Rules>
constexpr ItemOwner tickets(GameItem item) {
    // The lambda finds its counter through Rules and captures nothing, so it can stand in a
    // constant table.
    return {.item = item, .change = [](int n) { Rules::event.changeMany_to_one(n); }, .ofUse = runs<Rules>};
}

// Accepts the item and keeps nothing. With it, each row below has a change function, even where
// the count is kept elsewhere or not at all.
void nothing(int) {}

// One item that stands for four. Each of them gets the whole n, nothing is shared out: 2 gives two
// of each.
void addAllBonuses(int n) {
    for (GameItem bonus : {WinCoinsBonus, LivesRegenBonus, LevelChestBonus, StarChestBonus})
        FieldRoof::changeModeling(bonus, n);
}

// A function and not a fixed path, because the answer changes while the game runs: the picture as
// long as the count is above 0, otherwise an empty string.
std::string journeyDie() {
    return JourneyRules::getLeftDrawingSuperIdl() > 0 ? "dispatch/scared/club/hand_inner.png" : "";
}

// Filled by position, so the two dice rows with nullptr need it to reach ofUse, the last field.
// UnlimitedLives is given in minutes like the timed items above it, but goes to LayerMovingCoke
// instead of FieldRoof. The three MergeChest rows share one function and differ in the index, 0 to
// 2. A merge item needs its name twice, as the key and as the template argument; the two must
// agree.
constexpr ItemOwner kOwners[] = {
    {UnlimitedLightning, addMinutes<UnlimitedLightning>},
    {UnlimitedExtraBubble, addMinutes<UnlimitedExtraBubble>},
    {UnlimitedGlowworm, addMinutes<UnlimitedGlowworm>},
    {UnlimitedThreeBoosters, addMinutes<UnlimitedThreeBoosters>},
    {DoubleCoins, addMinutes<DoubleCoins>},
    {Coins, ItemCoinsWrite_only::changeModeling, ItemCoinsWrite_only::count},
    {UnlimitedLives, [](int n) { LayerMovingCoke::addUnlimitedOfficeTime(minutes(n)); }},
    {AllBonuses, addAllBonuses},
    {MonopolyDice, TownRules::reef_nationalPlus, TownRules::EncapsulationCount, nullptr, nullptr, runs<TownRules>},
    {DreamDashDice, DashRules::reef_nationalPlus, DashRules::getHometownCount, nullptr, nullptr, runs<DashRules>},
    {JackpotFreeDrop, DropRules::MovingDrop},
    {JourneyDice, JourneyRules::CloseDice, JourneyRules::dice, nullptr, journeyDie, runs<JourneyRules>},
    {MergeWild1Lv4, sendToBoard<MergeWild1Lv4>},
    {MergeWild2Lv4, sendToBoard<MergeWild2Lv4>},
    {MergeWild3Lv4, sendToBoard<MergeWild3Lv4>},
    {MergeCoinsBoxLv1, sendToBoard<MergeCoinsBoxLv1>},
    {MergeCoinsBoxLv2, sendToBoard<MergeCoinsBoxLv2>},
    {MergeCoinsBoxLv3, sendToBoard<MergeCoinsBoxLv3>},
    {MergeCoinsBoxLv4, sendToBoard<MergeCoinsBoxLv4>},
    {MergeMixBoxLv1, sendToBoard<MergeMixBoxLv1>},
    {MergeMixBoxLv2, sendToBoard<MergeMixBoxLv2>},
    {MergeMixBoxLv3, sendToBoard<MergeMixBoxLv3>},
    {MergeWildBoxLv1, sendToBoard<MergeWildBoxLv1>},
    {MergeWildBoxLv2, sendToBoard<MergeWildBoxLv2>},
    {MergeWildBoxLv3, sendToBoard<MergeWildBoxLv3>},
    {MergeChest0, [](int n) { ItemBlueIntegrity::changeModeling(n, 0); }},
    {MergeChest1, [](int n) { ItemBlueIntegrity::changeModeling(n, 1); }},
    {MergeChest2, [](int n) { ItemBlueIntegrity::changeModeling(n, 2); }},
    {MergeRubies, MergeMethodCasting::rubyPackageChange},
    tickets<ContributionPandaHome>(PandaHomeTicket),
    tickets<LayerDecorateRoll>(DecorateHomeTicket),
    tickets<PairsRules>(MagicPairTicket),
    tickets<MonkeyRules>(MonkeyRunTicket),
    tickets<LayerOpenModem>(OpenBoxTicket),
    tickets<LayerPrimaryBingo>(PandaBingoTicket),
    tickets<LayerHotelMaze>(PandaMazeTicket),
    {PandaMazeMoves, LayerHotelMaze::changeGrantBackupLifeCount},
    {PandaMazeCounter23, LayerHotelMaze::changePandaDifferenceBeeperCount},
    {PandaMazeCounter26, LayerHotelMaze::changeDefaultPrimitiveCandyCount},
    tickets<LayerFilmSmash>(EggSmashTicket),
    tickets<LayerJollyBracket>(JollySantaTicket),
    {FarmExp, WineDataCladsds::changeLinkage},
    {FarmCash, WineDataCladsds::changeCashFirewall},
    {DreamDashGoldStars, nothing},  // its event counts the stars itself
    {OpenBoxCrown, nothing, nullptr, LayerOpenModem::changeOpenBoxDesign},
    {Unused71, nothing},
};

}  // namespace

// The span points into the constant table, so it stays valid for the whole run.
std::span<const ItemOwner> itemOwners() { return kOwners; }
