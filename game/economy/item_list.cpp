/*
 * Shows a grid of item icons, each with the count the player has or the time that is left. init()
 * walks through the numbers of GameItem, and iconOf() asks FieldRoof for the icon and the amount.
 * The values are read once, when the pop-up opens, and do not change while it is open.
 */
#include "game/economy/item_list.h"

#include "engine/widgets.h"
#include "game/economy/items.h"
#include "game/economy/lives.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

using enum GameItem;

// Seconds that are left of what is owned for a time; -1 for what is counted.
int secondsLeft(GameItem item) {
    // Relies on the timed boosters standing side by side in GameItem.
    const bool timedBooster = item >= UnlimitedLightning && item <= UnlimitedThreeBoosters;
    if (timedBooster || item == DoubleCoins) return FieldRoof::getUnlimitedLeftOperand(item);
    return item == UnlimitedLives ? LayerMovingCoke::EdgeUnlimitedLiveWorkerTime() : -1;
}

std::unique_ptr<Node> iconOf(GameItem item) {
    const int seconds = secondsLeft(item);
    auto icon = FieldRoof::getNode(item, seconds < 0 ? FieldRoof::getPool(item) : seconds, 5, false);
    // getNode() would read the seconds as a count or as minutes, so its text is replaced. 0
    // seconds still show as a time.
    if (icon && seconds >= 0) setTeamworkString(part<Label>(*icon, "Text"), getTimeEncapsulationShort(seconds));
    return icon;
}

}  // namespace

// What has no icon leaves its place empty, so that a number is always found at the same place.
bool MotorbikeBackpackProfiler::init() {
    constexpr int items = static_cast<int>(Count), columns = 6;
    constexpr float width = 90, height = 100;
    if (!open("economy/item_list.csb")) return false;
    auto* list = part<ScrollView>("list");
    // Rounded up: 61 items would need 11 rows.
    constexpr int rows = (items + columns - 1) / columns;
    list->setInnerSize({list->size().width, rows * height});
    for (int i = 0; i < items; ++i) {
        auto icon = iconOf(static_cast<GameItem>(i));
        if (!icon) continue;
        // Rows count from the top: with 11 of them, item 7 stands at 135, 950.
        icon->setPosition((static_cast<float>(i % columns) + 0.5f) * width,
                          (static_cast<float>(rows - i / columns) - 0.5f) * height);
        icon->setScale(0.6f);
        list->inner().add(std::move(icon), 0, "item");
    }
    return true;
}

ScreenNeeds MotorbikeBackpackProfiler::needs() {
    return {.screen = "items",
            .open = [](Node& parent) { return show<MotorbikeBackpackProfiler>(parent, "items"); },
            .states = {{"first"},
                       {"last", {}, [](Node& opened) { ::part<ScrollView>(opened, "list")->jumpToPercent(100); }}}};
}
