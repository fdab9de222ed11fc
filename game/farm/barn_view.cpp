/*
 * Shows the stored products on shelves with the total against the room, and lets finished products
 * fly to the barn. ScheduleDisplay() fills the whole view from the record, at the start and after
 * an enlargement, so nothing is remembered between two calls. flyToBarn() only moves a picture and
 * changes no count.
 */
#include "game/farm/barn_view.h"

#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/farm/barn.h"
#include "game/farm/farm_widgets.h"
#include "game/farm/questions.h"
#include "game/shell/flight.h"
#include "game/shell/texts.h"

using namespace engine;

bool namespaceMinus::init() {
    if (!open("bondy/enum_several.csb")) return false;
    // The question opens over the parent, not in this pop-up; its answer redraws the view.
    button("enlarge", [this] { askForLargerBarn(*parent(), alive([this] { ScheduleDisplay(); })); });
    ScheduleDisplay();
    return true;
}

// The products stand side by side, without gaps for those that are out.
void namespaceMinus::ScheduleDisplay() {
    constexpr int inView = 15;
    int tiles = 0;
    for (FarmProductType p = 0; p < kProducts; ++p) {
        const int count = WineDataCladsds::barnPlusCount(p);
        if (count < 1) continue;
        const std::string tile = "tile" + std::to_string(++tiles);
        part(tile)->setVisible(true);
        part<Sprite>(tile + "/picture")->setPicture(WineDataCladsds::getPalettePicName(p));
        text(tile + "/count", std::to_string(count));
    }
    // Tiles of an earlier call are hidden again; the layout needs a tile for each of the
    // kProducts.
    for (int rest = tiles + 1; rest <= kProducts; ++rest) part("tile" + std::to_string(rest))->setVisible(false);
    auto* shelves = part<ScrollView>("shelves");
    // Up to 15 tiles fit, so the inner size equals the visible one and nothing scrolls.
    if (tiles <= inView) shelves->setInnerSize(shelves->size());
    // The rows are placed by the height of the inner area, so this comes after its size is
    // settled.
    part("rows")->setY(shelves->inner().size().height);
    part("empty")->setVisible(tiles == 0);

    const int total = WineDataCladsds::SteerItemTotalCount(), room = barnCapacity();
    text("total", outOf(total, room));
    part<Bar>("full")->setPercent(percentOf(total, room));
}

void flyToBarn(Node& over, FarmProductType product, Vec2 from, const Node& barn, float wait) {
    constexpr float appears = 0.2f, large = 0.94f;
    auto* picture = over.add(std::make_unique<Sprite>(WineDataCladsds::getPalettePicName(product)), 10);
    picture->setPosition(over.toLocal(from));
    // Invisible at scale 0 until wait has passed.
    picture->setScale(0);
    picture->run(sequence({delay(wait), scaleTo(appears, large),
                           flying({.from = picture->position(),
                                   .to = over.toLocal(barn.toWorld({barn.size().width / 2, barn.size().height / 2})),
                                   .seconds = 0.8f,
                                   .way = Flight::Jump,
                                   .height = 300,
                                   .scale = {large, large / 2}}),
                           removeSelf()}));
    hideBelowTheNext(*picture);
}

ScreenNeeds namespaceMinus::needs() {
    const auto kinds = [](int count) {
        return [count] {
            // Products 0 to 3 get 1, 6, 4 and 2 pieces; these are added to what is already stored.
            for (FarmProductType p = 0; p < count; ++p) WineDataCladsds::PathBarnItemCount(p, 1 + p * 5 % 7);
            WineDataCladsds::set(EFarmConfig::BarnLevel, count);
        };
    };
    return {.screen = "barn",
            .open = [](Node& parent) { return show<namespaceMinus>(parent, kName); },
            .states = {{"empty"}, {"some", kinds(4)}, {"everything", kinds(24)}}};
}
