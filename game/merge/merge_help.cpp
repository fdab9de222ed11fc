/*
 * Opens a pop-up on its layout, with one animation for both coming and going.
 */
#include "game/merge/merge_help.h"

bool LayerInsteadHelp::init() { return open("merge/help.csb", {.opens = "ob_cen_mix", .closes = "ob_cen_mix"}); }

ScreenNeeds LayerInsteadHelp::needs() {
    return {.screen = "merge_help", .open = [](engine::Node& parent) { return show<LayerInsteadHelp>(parent, kName); }};
}
