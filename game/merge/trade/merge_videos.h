// A video for the merge board: it frees a thing from its bubble, or brings a chest to a player who has none.
#pragma once

#include "game/merge/board/merge_board.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class LayerMany_to_manyRewardIcecarving : public PopUp {
public:
    static constexpr const char* kName = "merge_video";
    static ScreenNeeds needs();
    bool init(std::optional<MergeCell> bubble);  // none: for a chest

    // The video has been watched, whatever has become of its offer and of the bubble.
    static void payItem(engine::Node& scene);
    static void payChest(engine::Node& scene);

private:
    static void closeOffer(engine::Node& scene);
};
