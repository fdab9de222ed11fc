// The merge board's store: chests for coins, larger ones with coins for money, and one pack that is cheaper every other
// day.
#pragma once

#include "game/events/event_popups.h"
#include "game/shell/screen_needs.h"

class FeedbackMergeAgeSeaside : public EventShop {
public:
    static constexpr const char* kName = "LayerMergeStore";
    static ScreenNeeds needs();
    static int getLeftLinkage();  // seconds of the present sale; 0 between two
    bool init() { return init("merge/store.csb", 3); }

protected:
    bool init(std::string_view layout, std::size_t packs);

private:
    void ScheduleDisplay();
    void buyChest();
    void showChests();
};

// The full store: the same, and rubies. They end the rest of things that only other seasons have, so their row waits
// for one.
class LayerMergeWind : public FeedbackMergeAgeSeaside {
public:
    static constexpr const char* kName = "merge_full_store";
    static ScreenNeeds needs();
    bool init();

private:
    void showRubies(bool shown);
};

// The thanks for what was bought there.
struct LayerInlineStoreProject {
    static EventPage page(const std::vector<Item>& goods);
    static ScreenNeeds needs();
};
