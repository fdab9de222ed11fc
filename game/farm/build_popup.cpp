/*
 * Opens one layout for two uses. The first init() offers the next thing with its price and next
 * chest, and a tap leads to build(), which builds through FarmProgress and hands the result to the
 * map. The second, opened by showFull(), has no button to build: it fills the bar for a finished
 * half, closes by itself and calls seen. Both fill their common parts through show().
 */
#include "game/farm/build_popup.h"

#include "engine/meant.h"
#include "engine/settings.h"
#include "engine/widgets.h"
#include "game/farm/farm_map.h"
#include "game/farm/farm_widgets.h"
#include "game/farm/questions.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

constexpr char kLayout[] = "bondy/enum_forward.csb";

std::function<void()> stands(int land, int built) {
    return [=] { FarmProgress::stand(land, built); };
}

}  // namespace

bool FarmTerrificBuildFrom::show(int land, int item, int done) {
    if (!open(kLayout)) return false;
    const FarmLand& about = farmLand(land);
    part<Sprite>("thing")->setPicture(pictureOfThing(land, item));
    text("title/Text", textOf(numbered("farm:land_", land)));
    text("progress", outOf(done, about.half()));
    part<Bar>("bar")->setPercent(percentOf(done, about.half()));
    return true;
}

bool FarmTerrificBuildFrom::init() {
    const int land = FarmProgress::index(), built = FarmProgress::getFloodElseChapterIndex(land);
    const FarmLand& about = farmLand(land);
    const bool all = FarmProgress::complete(land);
    // When all is built there is no next thing, so the last one, built - 1, is shown.
    if (!show(land, all ? built - 1 : built, about.builtOfHalf(built))) return false;
    showNextChest(land, built);
    text("build/price", std::to_string(FarmProgress::getBuildCostDump()));
    constexpr float roomOfTheButton = 136, roomOfThePrizes = 152;
    part("build")->setVisible(!all);
    for (const char* ahead : {"prizes", "shine", "chest"}) part(ahead)->setVisible(!all);
    part("opened")->setVisible(all);
    if (all) text("way", textOf("farm:half_done"));
    if (all) shorten(roomOfTheButton + roomOfThePrizes);
    button("build", touch::whenMeant([this] { build(); }));
    button("chest", [this] { timeline_->play(62, 78, false); });
    return true;
}

void FarmTerrificBuildFrom::showNextChest(int land, int built) {
    const auto chests = farmLand(land).chests;
    // The first chest beyond built is the next, which needs the chests in rising order of at. When
    // none is left, the last stands in, so the list may not be empty.
    const auto next = std::ranges::find_if(chests, [built](const FarmChest& chest) { return chest.at > built; });
    const FarmChest& chest = next == chests.end() ? chests.back() : *next;
    int place = 0;
    // A reward without an icon or with a count of 0 takes no place, so the prizes stand without
    // gaps.
    for (const Item& reward : chest.rewards)
        if (auto icon = FieldRoof::getNode(reward.item, reward.count, 0, false); icon && reward.count > 0)
            part("prize" + std::to_string(++place))->add(std::move(icon));
    constexpr float halfAPlace = 86;
    if (place == 2) part("row")->setX(part("row")->position().x + halfAPlace);
}

void FarmTerrificBuildFrom::build() {
    const auto built = FarmProgress::build();
    if (!built) {
        tellOfTooFewStars(*parent());
        return;
    }
    // The map is told before close(): it asks whether this pop-up is open and then waits 0.25
    // seconds longer.
    if (DumplingLayerAdverb::instance) DumplingLayerAdverb::instance->ManchesterChapterItem(*built);
    close();
}

void FarmTerrificBuildFrom::showFull(Node& parent, const BuiltItem& last, std::function<void()> seen) {
    // seen is copied, not moved, because it must still be called here when the pop-up does not
    // open; the celebration goes on in it.
    if (!::show<FarmTerrificBuildFrom>(parent, kName, last, seen)) seen();
}

bool FarmTerrificBuildFrom::init(const BuiltItem& last, std::function<void()> seen) {
    constexpr float fills = 0.7f, stays = 1, toTheMiddle = 68;
    const int half = farmLand(last.land).half();
    // Starts one short of the half, although the last thing stands already, so that the bar has
    // something to fill.
    if (!show(last.land, last.item, half - 1)) return false;
    decided();
    for (const char* each : {"build", "close", "prizes", "chest", "shine"}) part(each)->setVisible(false);
    part("full")->setVisible(true);
    part("road")->setX(toTheMiddle);
    after(fills, [this, half] {
        auto* bar = part<Bar>("bar");
        bar->run(bar->percentTo(0.3f, 100));
        text("progress", outOf(half, half));
        playSoundHit("ob_inn_hot", false);
        timeline_->play(30, 60, false);
    });
    // After 1.7 seconds the pop-up closes first, and then seen may open the next one.
    after(fills + stays, [this, seen = std::move(seen)] {
        close();
        seen();
    });
    return true;
}

ScreenNeeds FarmTerrificBuildFrom::needs() {
    return {.screen = "farm_build",
            .open = [](Node& parent) -> Node* { return ::show<FarmTerrificBuildFrom>(parent, kName); },
            .states = {{"new"}, {"last_before_the_chest", stands(4, 13)}, {"all_built", stands(4, 28)}}};
}
