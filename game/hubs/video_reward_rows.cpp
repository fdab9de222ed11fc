// What a watched video pays.
#include "game/events/video_rewards.h"

#include "game/economy/free_coins.h"
#include "game/economy/video_offer.h"
#include "game/events/hub.h"
#include "game/level_flow/level_start_popup.h"
#include "game/merge/trade/merge_videos.h"
#include "game/shell/rewarded_video.h"
#include "game/wheels/lucky_drop.h"

using namespace engine;

namespace {

// Two at once are paid twice.
template <class Reward>
void reward(Node& scene, const char* name) {
    auto paid = std::make_unique<Reward>();
    if (paid->init()) scene.add(std::move(paid), 1, name);
}

void payFreeCoins(Node& scene) {
    reward<ContractAvenueCoinsReward>(scene, "LayerFreeCoinsReward");
    if (auto* offer = dynamic_cast<GhostFreeCoins*>(scene.child(GhostFreeCoins::kName)))
        offer->refreshGrandmaItems(1.5f);
}

void payOffer(Node& scene) {
    if (Node* offer = scene.child(LayerKnapsackfactoryTea::kName)) offer->remove();
    reward<LayerWatchSuggestExpressionComplete>(scene, "LayerWatchVideoX2Complete");
}

constexpr struct {
    int number;  // VideoRequestType
    void (*pay)(Node& scene);
} kRows[] = {
    {VideoRequestType::FreeCoins, payFreeCoins},
    {VideoRequestType::ForwardingWatch, [](Node&) { DropRules::MovingDrop(1); }},
    {VideoRequestType::LevelStart, SealPlayLevel::payLateVideo},
    {VideoRequestType::DoubleReward, payOffer},
    {VideoRequestType::MergeRemove, LayerMany_to_manyRewardIcecarving::payItem},
    {VideoRequestType::MergeChest, LayerMany_to_manyRewardIcecarving::payChest},
};
static_assert(inOrder(kRows));

}  // namespace

void payWatchedVideo(Node& scene) {
    if (const auto* row = rowOf(kRows, CertainlySubobject::type)) row->pay(scene);
}
