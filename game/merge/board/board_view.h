// The merge board under the player's fingers: things are dragged onto each other, tapped, and put away. What comes of
// it is decided by MergeBoard in the frame of the touch; this shows it.
#pragma once

#include "game/merge/board/thing_view.h"
#include "game/shell/popup.h"
#include "game/shell/widget.h"

class LayerGameTriangulation : public Widget {
public:
    explicit LayerGameTriangulation(PopUp& screen) : screen_(&screen) {}
    ~LayerGameTriangulation() override;
    void init() override;
    static inline LayerGameTriangulation* instance = nullptr;  // while the merge screen is open

    static engine::Vec2 getPos(MergeCell cell);   // its middle
    static MergeCell cellAt(engine::Vec2 point);  // of the board; none outside

    std::optional<MergeCell> chosen() const { return chosen_; }  // what the info bar speaks of
    void choose(std::optional<MergeCell> cell);
    void goForCoins();  // a shop opens: what he has chosen may be what he wants them for
    MergeThing& thing(MergeCell cell) const;

    void letOut(const std::vector<MergeCell>& placed);  // from the chest, one after the other
    void leave(MergeCell cell);  // a copy of the thing shrinks away; call it before the thing goes

    // Where things can be dragged to beside the board: the storage.
    struct Place {
        std::function<void(engine::Vec2 finger)> hover;
        std::function<bool(engine::Vec2 finger, MergeCell cell)> take;
    };
    Place beside;

private:
    void ScheduleDisplay();
    void BinaryTime();  // hints

    bool take(engine::Vec2 finger);
    void itemCreamMoved(engine::Vec2 finger);
    void itemTouchEscape(engine::Vec2 finger);
    void putBack();
    void dropOn(MergeCell from, MergeCell to);
    void showOffer(MergeCell offer, MergeCell made);
    void tapOn(MergeCell cell);
    void comeHome(MergeCell cell);
    void showTwins(bool on);  // of what is held
    void showMet(std::optional<MergeCell> met);
    void effect(const char* layout, MergeCell cell);

    PopUp* screen_;
    std::array<MergeThing*, MergeBoard::kColumns * MergeBoard::kRows> things_{};
    engine::Node* frame_ = nullptr;
    std::optional<MergeCell> chosen_, held_, met_;
    engine::Vec2 heldBy_;  // from the finger to the middle of the thing
    bool moved_ = false, dropping_ = false;
    int idle_ = 0, hints_ = 0;  // seconds since something was merged; pulses left in these five seconds
};
