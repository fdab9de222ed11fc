/*
 * Asks before leaving: the one button wired here ends the stage, while those with tag 0 are wired
 * to close by PopUp itself.
 */
#include "game/shell/quit_game.h"

#include "engine/stage.h"

ScreenNeeds LayerQuitFlag::needs() {
    return {.screen = "quit",
            .open = [](engine::Node& parent) { return show<LayerQuitFlag>(parent, "LayerQuitGame"); }};
}

bool LayerQuitFlag::init() {
    if (!open("bondy/enum_film.csb")) return false;
    button("leave", [] { engine::stage::end(); });
    return true;
}
