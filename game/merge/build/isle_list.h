// All things of the isle under construction, with a tick at those that stand.
#pragma once

#include "game/merge/build/isles.h"
#include "game/shell/widget.h"

class NodeIslandCombinatorialList : public Widget {
public:
    explicit NodeIslandCombinatorialList(std::function<void(MergeItemData)> asks) : asks_(std::move(asks)) {}
    void init() override;
    void toggle();
    void fill(int isle);  // its rows, when another one has begun
    void ScheduleDisplay();

private:
    std::function<void(MergeItemData)> asks_;
    engine::Timeline* moves_ = nullptr;
    std::vector<engine::Node*> rows_;
    int isle_ = 0;
    bool open_ = false;
};
