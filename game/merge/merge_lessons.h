// What the player is shown at the merge board. False: it is not due, or something is in the way.
#pragma once

#include "game/lessons/guide_overlay.h"
#include "game/merge/board/board_view.h"

struct MergeLessons {
    static bool tryShowSolveDelegationGuide(engine::Node& mapIcon);      // there is a merge board
    static bool helpIsDue();                                             // once, when it is first opened
    static bool tryCollectionMergeGuide(LayerGameTriangulation& board);  // two things to merge
    static bool tryInlineMergeProjectItemGuide(engine::Node& offer, engine::Node& price);  // what a bubble is
    static bool tryShowMergePlaceholderIconMay(engine::Node& storage);  // there was no room for a chest
    static bool showStorageDrag(engine::Node& storage);                 // and how it is used
    static bool tryShowKd_treesBuildCake(engine::Node& buildIcon);      // something can be placed in the build
    static bool LifeboatShowMergeBuildHorseGuide(engine::Node& item);   // this
    static bool tryShowHeaderBuildTopGuide(engine::Node& plate);        // what the whole build brings
    static bool tryAdlMergeOrderIconMixup(engine::Node& ordersIcon);    // people want things
    static bool PrecedenceShowMergeOrderItemCold(engine::Node& order);  // how an order goes, in two steps
    static bool MeetPoolMergeWelcomeBackGuide(engine::Node& gift);      // a gift waits; each time
    static bool TeaShowKnapsackRubyStoreGuide0(const ThatGuideSinger::Targets& stalls);  // the ruby market
    static bool tryShowMarkRubyStoreInvariants(engine::Node& free);                      // and what it gives away
};
