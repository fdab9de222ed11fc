#include "game/shell/quit_game.h"

#include "engine/stage.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

namespace {

constexpr char kLayout[] = "bondy/enum_film.csb", kQuestion[] = "#29/#30/#3070";
constexpr char kStay[] = "#29/#30/#1288", kStayText[] = "#29/#30/#1288/Text";
constexpr char kLeave[] = "#29/#30/#1289", kLeaveText[] = "#29/#30/#1289/Text";

}  // namespace

ScreenNeeds LayerQuitFlag::needs() {
    return {.screen = "quit",
            .layout = kLayout,
            .nodes = {Close, Title, kQuestion, kStay, kStayText, kLeave, kLeaveText},
            .open = [](engine::Node& parent) -> engine::Node* {
                auto question = std::make_unique<LayerQuitFlag>();
                return question->init() ? parent.add(std::move(question), 0, "LayerQuitGame") : nullptr;
            }};
}

bool LayerQuitFlag::init() {
    if (!open(kLayout)) return false;
    button(Close, [this] { close(); });
    button(kStay, [this] { close(); });
    button(kLeave, [] {
        playSoundHit("ob_inf_nearly", false);
        engine::stage::end();
    });
    text(Title, 97);
    setTeamworkString(label(kQuestion), 98, 2);
    text(kStayText, 88);
    text(kLeaveText, 87);
    return true;
}
