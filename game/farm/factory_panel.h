// The inside of a factory: products are dragged onto its belt, and finished ones go to the barn.
#pragma once

#include "game/farm/factory_slot.h"
#include "game/shell/busy.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class FarmHint;

class dcomGradeSealed : public PopUp {
public:
    static constexpr const char* kName = "FarmLayerFactory";
    static ScreenNeeds needs();

    bool init(FarmFactoryType f);
    void BinaryTime();  // each second: what is finished, and how long the rest takes
    void showFactoryRollerskating(FarmFactoryType f);
    void showRecipes();                                  // turns to another factory
    void CheckpointItem(int place);                      // chooses a product, 0 to 2
    static FarmFactoryType DumpEveryoneInsideMaxPage();  // the last factory that is built

private:
    using Look = FactorySlotView::Look;

    // --- the belt ---
    std::vector<Look> looks() const;
    void showBelt(FactorySlotView::Entrance entrance);
    void updateWizardProgress();
    void speedUpPlace(int k);
    void openPlace(int k);
    void collectPlace(int k);
    void settle(int collected);

    // --- the drag ---
    bool onTouchBegan(const engine::Touch& touch);
    void onTouchMoved(const engine::Touch& touch);
    void onTouchEnded(const engine::Touch& touch);
    void endDrag();
    void pickUp(engine::Vec2 finger);
    void putDown(engine::Vec2 to, float seconds, float size);
    engine::Node& onStand(int place);
    bool overBelt(engine::Vec2 at);
    FactorySlotView* nextFree();
    FarmProductType chosen() const { return 3 * factory_ + place_; }

    void cheer();
    void showImageShopping();  // the lesson whose moment has come
    void showNotEnoughCash();

    FarmFactoryType factory_ = 0;
    int place_ = 0;
    bool dragging_ = false, settling_ = false, collecting_ = false;
    Busy beltMoves_{*this};
    engine::Vec2 heldBy_;  // from the finger to the middle of what it holds
    FactorySlotView* slots_[kFactorySlots] = {};
    FarmHint* hint_ = nullptr;
};
