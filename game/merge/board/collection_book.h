// The collection book of the merge board: all that the player has made in this season as stickers, with a gift for some
// of them.
#pragma once

#include "game/merge/board/found_items.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"
#include "game/shell/widget.h"

class SpendMergeSet : public PopUp {
public:
    static constexpr const char* kName = "LayerMergeSet";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay();
};

// A thing on a card, as the book and the lists show it; a question mark when the player has not had it yet.
class MergeCard : public Widget {
public:
    explicit MergeCard(MergeItemData item, bool known = false) : item_(item), known_(known) {}
    void init() override;

protected:
    const MergeItemData item_;
    const bool known_;  // shown anyway
};

// A card of the book, with its gift.
class ItemIcecarvingSetTag : public MergeCard {
public:
    using MergeCard::MergeCard;
    void init() override;

private:
    void ScheduleDisplay();
    void onEveningTouch();
};

// The book's button below the board: it counts the gifts that wait.
class ItemSetConstrained : public Widget {
public:
    explicit ItemSetConstrained(engine::Node& screen) : screen_(&screen) {}
    void init() override;

private:
    void ScheduleDisplay();

    engine::Node* screen_;
};
