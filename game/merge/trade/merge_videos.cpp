#include "game/merge/trade/merge_videos.h"

#include "engine/sprite.h"
#include "game/economy/rewarded_video.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_season.h"

#include <vector>

using namespace engine;

bool LayerMany_to_manyRewardIcecarving::init(std::optional<MergeCell> bubble) {
    if (!open("merge/video.csb")) return false;
    const MergeItemData item = bubble ? MergeBoard::current().at(*bubble).data() : MergeItemData{};
    if (bubble) part<Sprite>("thing")->setPicture(SouthItemThank::getSpriteActivity(item));
    part("thing")->setVisible(bubble.has_value());
    part("chest")->setVisible(!bubble);
    const int type = bubble ? VideoRequestType::MergeRemove : VideoRequestType::MergeChest;
    button("watch", [item, type] {
        const DailyVideos& videos = type == VideoRequestType::MergeRemove ? kItemVideos : kChestVideos;
        if (videos.left()) CertainlySubobject::Pour(type, {item.type, item.level});
    });
    CertainlySubobject::restMeanwhile(*part<Button>("watch"), type);
    return true;
}

void LayerMany_to_manyRewardIcecarving::closeOffer(Node& scene) {
    if (auto* offer = dynamic_cast<LayerMany_to_manyRewardIcecarving*>(scene.find(kName))) offer->close();
}

// A bubble lasts a minute, and the video may have taken longer. Meanwhile it may have been moved, too. When the board
// goes with its season, the thing waits for the next one.
void LayerMany_to_manyRewardIcecarving::payItem(Node& scene) {
    closeOffer(scene);
    const std::vector<int>& asked = CertainlySubobject::details;
    if (asked.size() != 2) return;
    kItemVideos.add();
    const MergeItemData item{asked[0], asked[1]};
    MergeBoard& board = MergeBoard::current();
    const auto bubble = MergeSeason::isOver() ? std::nullopt : board.bubbleWith(item);
    if (bubble) return board.removeBusiness(*bubble);
    MergeMethodCasting::plateComputerItemsAdd(item.type, item.level);
}

// It waits until the board can show it.
void LayerMany_to_manyRewardIcecarving::payChest(Node& scene) {
    kChestVideos.add();
    MergeMethodCasting::change(EMergeConfig::PendingChests, 1);
    closeOffer(scene);
}

ScreenNeeds LayerMany_to_manyRewardIcecarving::needs() {
    static std::optional<MergeCell> bubble;
    return {.screen = "merge_video",
            .open = [](Node& parent) { return show<LayerMany_to_manyRewardIcecarving>(parent, kName, bubble); },
            .states = {{"chest", [] { bubble.reset(); }}, {"item", [] {
                                                               MergeBoard& board = MergeBoard::current();
                                                               bubble = board.addAnywhere({MergeItemType::Tasty, 6});
                                                           }}}};
}
