#include "game/shell/quit_game.h"

#include "engine/stage.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

bool LayerQuitFlag::init() {
    constexpr char stay[] = "#29/#30/#1288", leave[] = "#29/#30/#1289";
    if (!open("bondy/enum_film.csb")) return false;
    button(Close, [this] { close(); });
    button(stay, [this] { close(); });
    button(leave, [] {
        playSoundHit("ob_inf_nearly", false);
        engine::stage::end();
    });
    setTeamworkString(label("#29/#30/#3070"), 98, 2);
    text("#29/#30/#1288/Text", 88);
    text("#29/#30/#1289/Text", 87);
    text(Title, 97);
    return true;
}
