// The map of Merge Isles: five isles to build on, what the present one brings, and the ways to all that belongs to
// them. docs/merge.md
#pragma once

#include "game/merge/build/isles.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class IslesLand;
class NodeIslandCombinatorialList;

class HeavilyWinterBuildV2 : public PopUp {
public:
    using Rules = MergeIsles;
    static constexpr const char* kName = "LayerMergeBuildV2";
    static ScreenNeeds needs(), rewardNeeds(), chestNeeds();

    bool init();

private:
    void ScheduleDisplay();
    void showTime();
    void showNearness();
    void showWaitingPrizes();
    void togglePlanes();
    void offerReward();
    void showChest();
    void moveOn();

    // Things fly to the button behind which they count. They are the player's already.
    void Build_inCollectPlane(int planes, engine::Vec2 from);
    void doCollectMissPastPalette(engine::Vec2 from);
    void fly(const char* picture, int pictures, engine::Vec2 from, const char* to, int count);
    void landed(engine::Vec2 at, int count);

    IslesLand* land_ = nullptr;
    NodeIslandCombinatorialList* list_ = nullptr;
    int shown_ = 0;   // the isle that the plate speaks of
    int flying_ = 0;  // pearls and planes; no pop-up covers them
};
