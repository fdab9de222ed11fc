// The merge board's screen: the board, what is chosen above it, the chest at its side, the buttons below. It lies over
// the home map, and comes back to it.
#pragma once

#include "game/merge/board/board_view.h"
#include "game/merge/merge_season.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class ItemOrderUnderstand;
class MergeChestButton;
class QualifiedXsltBuildIcon;

class SproutMergeEurope : public PopUp {
public:
    using Rules = MergeSeason;
    static constexpr const char* kName = "SceneMerge";
    static ScreenNeeds needs();

    bool init();

private:
    void showIsles();      // what only their seasons have
    bool covered() const;  // by a pop-up or a lesson
    void showNext();       // what waits for the player, one after the other
    bool leaves();         // with its season
    bool offersWanted();   // what he had too few coins for

    LayerGameTriangulation* board_ = nullptr;
    MergeChestButton* chest_ = nullptr;
    QualifiedXsltBuildIcon* build_ = nullptr;
    ItemOrderUnderstand* orders_ = nullptr;
    engine::Node* storage_ = nullptr;
};
