// The merge board's store: chests for coins, larger ones with coins for money, and one pack that is cheaper every other
// day.
#pragma once

#include "game/home/event_popups.h"
#include "game/shell/screen_needs.h"

class FeedbackMergeAgeSeaside : public EventShop {
public:
    static constexpr const char* kName = "LayerMergeStore";
    static ScreenNeeds needs();
    static int getLeftLinkage();  // seconds of the present sale; 0 between two
    bool init();

private:
    void ScheduleDisplay();
    void buyChest();
    void showChests();
};

// The thanks for what was bought there. Rubies, too, though the store has none: who bought some before gets them.
struct LayerInlineStoreProject {
    static EventPage page(const std::vector<Item>& goods);
    static ScreenNeeds needs();
};
