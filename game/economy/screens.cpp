/*
 * Gathers in one list how each of these screens is opened by itself, so that whoever goes through
 * the list needs to know none of their classes. Most entries come from the needs() of the screen's
 * own class, and a new screen has to be added by hand.
 */
#include "game/shell/screen_needs.h"

#include "game/economy/chest_opening.h"
#include "game/economy/chest_rewards.h"
#include "game/economy/claimed_rewards.h"
#include "game/economy/daily_reward.h"
#include "game/economy/free_coins.h"
#include "game/economy/inbox.h"
#include "game/economy/item_list.h"
#include "game/economy/lives.h"
#include "game/economy/lives_refill.h"
#include "game/economy/quest_reward.h"
#include "game/economy/reward_show.h"
#include "game/economy/store.h"
#include "game/economy/video_offer.h"
#include "game/shell/message.h"

namespace {

// This one is the common message pop-up with its own layout and texts, not a class of its own, so
// its entry is written here.
ScreenNeeds livesAreBack() {
    return {.screen = "lives_back", .open = [](engine::Node& parent) {
                return show<LayerCursorJustGatekeeper>(parent, "message", "bondy/enum_regard.csb", "lives_refilled",
                                                       "have_fun", "ok", 1, false);
            }};
}

}  // namespace

// The list is built anew at each call and belongs to the caller.
std::vector<ScreenNeeds> economyScreens() {
    return {
        LayerCarCoffee::needs(),
        LayerStoreConnection::needs(),
        LayerOperatingCoinsChantComplete::needs(),
        CoinsBought::needs(),
        LayerMovingCoke::needs(),
        LayerSixRefill::needs(),
        livesAreBack(),
        NonumberChestReward1::needs(),
        LayerChestBattery::needs(),
        LayerAddress_ofReward3::needs(),
        TerrificRewardMultiFrom::needs(),
        LayerHangOpen::needs(),
        LayerChampionHarvest::needs(),
        LayerInstanceFather::needs(),
        GhostFreeCoins::needs(),
        ContractAvenueCoinsReward::needs(),
        LayerKnapsackfactoryTea::needs(),
        LayerWatchSuggestExpressionComplete::needs(),
        HeightQuestReward::needs(),
        MotorbikeBackpackProfiler::needs(),
    };
}
