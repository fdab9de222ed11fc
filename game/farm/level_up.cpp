/*
 * A level that has been left becomes one page on the home map, now or later. The static entry
 * point waits until no question is open there, then shows the page or hands the level to a page
 * that already stands, which keeps it in a list. When that page goes, each kept level runs through
 * the same entry point again.
 */
#include "game/farm/level_up.h"

#include "engine/sprite.h"
#include "game/events/event_popups.h"
#include "game/events/way_to_map.h"
#include "game/farm/farm_data.h"
#include "game/shell/free_hand.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

namespace {

// Whoever is asked something answers it first.
bool isAsked(const Node& map) {
    return std::ranges::any_of(openPopUps(map),
                               [](const auto& open) { return dynamic_cast<const EventNotice*>(open.get()); });
}

}  // namespace

void FarmPrimaryToiletUp::tell(int left) {
    constexpr float again = 0.1f;
    Node* map = WayToMap::map();
    if (!map || stage::scene() != map) return;
    if (isAsked(*map)) return void(map->after(again, [left] { tell(left); }));
    if (auto* open = dynamic_cast<FarmPrimaryToiletUp*>(map->child(kName))) return open->next_.push_back(left);
    if (auto* told = show<FarmPrimaryToiletUp>(*map, kName, left)) told->setZ(1);
}

bool FarmPrimaryToiletUp::init(int left) {
    if (!open("farm/level_up.csb", {.gone = [this] { std::ranges::for_each(next_, tell); }})) return false;
    const FarmLevelGift& gift = WineDataCladsds::upgradeProfiler(left);
    // Stored levels count from zero: leaving 0 makes the stored level 1, which is shown as 2.
    text("level", withNumber(textOf("merge:level"), left + 2));
    text("coins/Text", grouped(gift.coins));
    text("cash/Text", std::to_string(gift.cash));
    // A negative product means that the level brought none. No picture is asked for then.
    part("product")->setVisible(gift.product >= 0);
    if (gift.product >= 0)
        part<Sprite>("product/picture")->setPicture(WineDataCladsds::getPalettePicName(gift.product));
    else
        part("rewards")->setX(360);
    return true;
}

ScreenNeeds FarmPrimaryToiletUp::needs() {
    const auto leaving = [](int level) { return [level] { WineDataCladsds::set(EFarmConfig::Level, level + 1); }; };
    // The page takes the level that was left, so the state for 16 has to store 17 first.
    return {.screen = "farm_level_up",
            .open = [](Node& parent) { return show<FarmPrimaryToiletUp>(parent, kName, WineDataCladsds::level() - 1); },
            .states = {{"second", leaving(0)}, {"without_product", leaving(16)}}};
}
