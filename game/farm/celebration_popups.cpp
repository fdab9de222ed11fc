#include "game/farm/celebration_popups.h"

using namespace engine;

bool ConnectedLayerAggregationCompleted::init(std::function<void()> gone) {
    if (!open("farm/half_done.csb", {.opens = "ob_mul_dbms"})) return false;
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
    after(stays, [this] { close(); });
    return true;
}

ScreenNeeds FarmTemporaryAbstractCompleted_2::needs() {
    return {.screen = "farm_all_shown",
            .open = [](Node& parent) -> Node* { return show<FarmTemporaryAbstractCompleted_2>(parent, kName); },
            .close = ""};
}
