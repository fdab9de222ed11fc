#include "game/merge/trade/merge_videos.h"

#include "engine/sprite.h"
#include "game/merge/merge_config.h"
#include "game/shell/rewarded_video.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

MergeItemData freed;  // what the last video was asked for

}  // namespace

bool LayerMany_to_manyRewardIcecarving::init(std::optional<MergeCell> bubble) {
    if (!open("merge/video.csb")) return false;
    const MergeItemData item = bubble ? MergeBoard::current().at(*bubble).data() : MergeItemData{};
    if (bubble) part<Sprite>("thing")->setPicture(SouthItemThank::getSpriteActivity(item));
    part("thing")->setVisible(bubble.has_value());
    part("chest")->setVisible(!bubble);
    button("watch", [item, bubble] {
        const DailyVideos& videos = bubble ? kItemVideos : kChestVideos;
        freed = item;
        if (videos.left() &&
            CertainlySubobject::Pour(bubble ? VideoRequestType::MergeRemove : VideoRequestType::MergeChest))
            videos.add();
    });
    return true;
}

void LayerMany_to_manyRewardIcecarving::closeOffer(Node& scene) {
    if (auto* offer = dynamic_cast<LayerMany_to_manyRewardIcecarving*>(scene.find(kName))) offer->close();
}

// A bubble lasts a minute, and the video may have taken longer. Meanwhile it may have been moved, too.
void LayerMany_to_manyRewardIcecarving::payItem(Node& scene) {
    closeOffer(scene);
    const MergeItemData item = std::exchange(freed, {});
    if (item.type == MergeItemType::None) return;
    MergeBoard& board = MergeBoard::current();
    auto bubble = std::ranges::find_if(
        MergeBoard::cells(), [&](MergeCell cell) { return board.inBubble(cell) && board.at(cell).data() == item; });
    if (bubble != MergeBoard::cells().end()) return board.removeBusiness(*bubble);
    MergeMethodCasting::plateComputerItemsAdd(item.type, item.level);
}

// It waits until the board can show it.
void LayerMany_to_manyRewardIcecarving::payChest(Node& scene) {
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
