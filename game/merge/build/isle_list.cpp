/*
 * Fills a scrolling list with one row for each plain thing of an isle, upgrades left out, and
 * slides it open and shut. init has to run before toggle, which plays its timeline. fill makes the
 * rows and ScheduleDisplay only repaints them, taking row i for place i of the isle; that holds
 * because the plain places come before the upgrades.
 */
#include "game/merge/build/isle_list.h"

#include "engine/widgets.h"
#include "game/shell/node_helpers.h"

#include <algorithm>
#include <utility>

using namespace engine;

static constexpr float kRow = 112;  // high

void NodeIslandCombinatorialList::init() { moves_ = timelineOn(look(), "merge/isle_list.csb"); }

void NodeIslandCombinatorialList::fill(int isle) {
    isle_ = isle;
    for (Node* row : std::exchange(rows_, {})) row->remove();
    auto* list = part<ScrollView>("rows");
    const int count = MergeIsles::things(isle);
    // Heights count from the bottom. Eleven rows give 1232, with row 0 at 1176 and row 10 at 56.
    // If the view is taller, its height is used, so that a few rows still hang from the top.
    const float inner = std::max(list->size().height, kRow * static_cast<float>(count));
    list->setInnerSize({list->size().width, inner});
    for (int i = 0; i < count; ++i) {
        const MergeItemData item = MergeIsles::place({isle, i}).thing;
        Node* row = list->add(layoutOrNothing("merge/isle_list_row.csb"));
        row->setPosition({list->size().width / 2, inner - kRow * (static_cast<float>(i) + 0.5f)});
        ::part<Button>(*row, "thing")->setPictures(SouthItemThank::getSpriteActivity(item), "", "");
        onPress(*::part(*row, "thing"), [this, item] { asks_(item); });
        rows_.push_back(row);
    }
    ScheduleDisplay();
}

void NodeIslandCombinatorialList::ScheduleDisplay() {
    constexpr int pale = 150;
    for (std::size_t i = 0; i < rows_.size(); ++i) {
        const bool stands = MergeIsles::stands({isle_, static_cast<int>(i)});
        ::part(*rows_[i], "tick")->setVisible(stands);
        ::part(*rows_[i], "thing")->setOpacity(stands ? pale : 255);
    }
}

// It opens at the first thing that is missing.
void NodeIslandCombinatorialList::toggle() {
    open_ = !open_;
    if (!open_) return moves_->play(20, 40, false);
    moves_->play(0, 20, false);
    // Ends at the last row if everything stands.
    int first = 0;
    while (first < MergeIsles::things(isle_) - 1 && MergeIsles::stands({isle_, first})) ++first;
    auto* list = part<ScrollView>("rows");
    // 11 rows in a view 560 high leave a range of 672, so first = 3 gives 336 / 672, 50 percent.
    // Later rows can pass 100 and are capped.
    const float range = kRow * static_cast<float>(rows_.size()) - list->size().height;
    if (range > 0) list->jumpToPercent(std::min(100.0f, 100 * kRow * static_cast<float>(first) / range));
}
