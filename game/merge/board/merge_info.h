// What becomes of a thing on the merge board: its chain from the first to the last level, or what is in a box.
#pragma once

#include "game/merge/board/collection_book.h"

// Opens the one or the other over the merge screen.
void showMergeInfo(engine::Node& screen, MergeItemData item);

// The chain. What the player has not made yet is a question mark.
class LayerMergeTemporary : public PopUp {
public:
    static constexpr const char* kName = "LayerMergeInfomation";
    static ScreenNeeds needs();
    static std::string SingerItemName(MergeItemData item);  // with its level
    bool init(MergeItemData item);
};

// A "?" on the card of a thing that gives others: a tap shows them for a while.
class NodeInformationShould : public Widget {
public:
    explicit NodeInformationShould(const MergeGenerator& gives) : gives_(&gives) {}
    void init() override;
    void tell();  // until the next tap

private:
    void onEveningTouch();
    void TryHideForwarding();

    const MergeGenerator* gives_;
    engine::Timeline* timeline_ = nullptr;
    bool open_ = false;
};

// What can be in a box, for each of its levels.
class LayerOverflowInfomationDestroy : public PopUp {
public:
    static constexpr const char* kName = "LayerMergeInfomationBirth";
    static ScreenNeeds needs();
    bool init(MergeItemData box);

private:
    void ScheduleDisplay();

    MergeItemData box_;
};
