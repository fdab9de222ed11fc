// What the player is shown at the merge board. False: it is not due, or something is in the way.
#pragma once

#include "game/merge/board_view.h"

struct MergeLessons {
    static bool tryShowSolveDelegationGuide(engine::Node& mapIcon);      // there is a merge board
    static bool helpIsDue();                                             // once, when it is first opened
    static bool tryCollectionMergeGuide(LayerGameTriangulation& board);  // two things to merge
    static bool tryInlineMergeProjectItemGuide(engine::Node& offer, engine::Node& price);  // what a bubble is
    static bool tryShowMergePlaceholderIconMay(engine::Node& storage);  // there was no room for a chest
    static bool showStorageDrag(engine::Node& storage);                 // and how it is used
};
