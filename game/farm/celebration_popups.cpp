/*
 * Shows two farm pop-ups, each opened from a layout of its own. One waits for its button and then
 * calls back whoever opened it; the other needs no tap and closes itself after a second.
 */
#include "game/farm/celebration_popups.h"

#include "game/farm/farm_progress.h"
#include "game/farm/lands.h"
#include "game/shell/texts.h"

using namespace engine;

bool ConnectedLayerAggregationCompleted::init(std::function<void()> gone) {
    if (!open("farm/half_done.csb", {.opens = "ob_mul_dbms"})) return false;
    // The handler owns the callback from here on. It asks for the closing first, so gone() runs
    // when this pop-up is already on its way out.
    button("go_on", [this, gone = std::move(gone)] {
        close();
        gone();
    });
    return true;
}

ScreenNeeds ConnectedLayerAggregationCompleted::needs() {
    return {
        .screen = "farm_half_done",
        .open = [](Node& parent) -> Node* { return show<ConnectedLayerAggregationCompleted>(parent, kName, [] {}); },
        .close = "go_on"};
}

bool FarmTemporaryAbstractCompleted_2::init() {
    constexpr float stays = 1;
    if (!open("farm/all_shown.csb", {.opens = "ob_gra_datagram"})) return false;
    // Lands count from 0, so this asks about the last one. Until that is complete the layout's own
    // text stays.
    if (FarmProgress::complete(kFarmLands - 1)) text("title/Text", textOf("farm:all_lands_done"));
    after(stays, [this] { close(); });
    return true;
}

ScreenNeeds FarmTemporaryAbstractCompleted_2::needs() {
    return {.screen = "farm_all_shown",
            .open = [](Node& parent) -> Node* { return show<FarmTemporaryAbstractCompleted_2>(parent, kName); },
            .close = "",
            .states = {{"half"}, {"all_lands", [] { FarmProgress::stand(4, 28); }}}};
}
