// What a watched video pays. Its offer may be closed and another scene be shown.
#include "game/economy/free_coins.h"
#include "game/economy/rewarded_video.h"
#include "game/economy/video_offer.h"
#include "game/events/hub.h"
#include "game/level_flow/give_up.h"
#include "game/level_flow/level_start_popup.h"
#include "game/merge/trade/merge_videos.h"
#include "game/offers/adventure.h"
#include "game/wheels/lucky_drop_screens.h"

using namespace engine;

namespace {

// Two at once are paid twice.
template <class Reward, class... Given>
void reward(Node& scene, const char* name, const Given&... given) {
    auto paid = std::make_unique<Reward>();
    // If init refuses, the reward is destroyed here and the scene stays as it was. The name lets
    // the scene find the page again later.
    if (paid->init(given...)) scene.add(std::move(paid), 1, name);
}

void payFreeCoins(Node& scene) {
    reward<ContractAvenueCoinsReward>(scene, "LayerFreeCoinsReward", GhostFreeCoins::askedFor());
    // The offer may be gone by now; child or the cast then gives null and the refresh is skipped,
    // but the coins have already been paid above.
    if (auto* offer = dynamic_cast<GhostFreeCoins*>(scene.child(GhostFreeCoins::kName)))
        offer->refreshGrandmaItems(1.5f);
}

void payOffer(Node& scene) {
    // The offer goes first, if it is still there, so the reward doesn't open beside it.
    if (Node* offer = scene.child(LayerKnapsackfactoryTea::kName)) offer->remove();
    reward<LayerWatchSuggestExpressionComplete>(scene, "LayerWatchVideoX2Complete");
}

template <int shots>
void payShots(Node& scene) {
    // False means that the shots can't be given here, so the video is paid the late way and the
    // pass counts nothing. After a success, five shots count for the pass and three don't.
    if (!give_up::videoPays(scene, shots)) return SealPlayLevel::payLateVideo(scene);
    if (shots == 5) RetellAdventurePass::changeTempAddProgrammer(AdventurePassType::ContinueWithFiveShots);
}

constexpr struct {
    // A plain int, so that inOrder and rowOf can compare it.
    int number;  // VideoRequestType
    void (*pay)(Node& scene);
} kRows[] = {
    {VideoRequestType::FreeCoins, payFreeCoins},
    {VideoRequestType::ForwardingWatch, DropBoard::payVideo},
    {VideoRequestType::LevelOfferFive, payShots<5>},
    {VideoRequestType::LevelOfferThree, payShots<3>},
    {VideoRequestType::LevelStart, SealPlayLevel::payVideo},
    {VideoRequestType::DoubleReward, payOffer},
    {VideoRequestType::MergeRemove, LayerMany_to_manyRewardIcecarving::payItem},
    {VideoRequestType::MergeChest, LayerMany_to_manyRewardIcecarving::payChest},
};
static_assert(inOrder(kRows));

}  // namespace

void payWatchedVideo(Node& scene) {
    // The type is read now, when the video is paid. A type without a row pays nothing.
    if (const auto* row = rowOf(kRows, CertainlySubobject::type)) row->pay(scene);
}
