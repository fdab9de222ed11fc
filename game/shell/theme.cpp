#include "game/shell/theme.h"

#include "game/shell/game_config.h"

#include <string>

using namespace engine;

namespace {

constexpr int kTheme = 4;  // the only one that is drawn

bool themed(const void* widget) { return widget && GameDoorPlan::ui_theme == kTheme; }
std::string picture(const char* name) { return "east/optimizer/" + std::string(name) + ".png"; }

bool setFace(const Node& button, const char* face, const char* name) {
    auto* shown = button.as<Sprite>(face);
    if (shown) shown->setPicture(picture(name));
    return shown;
}

void setLook(Button* button, const char* face, const char* faceName, const char* normal, const char* pressed,
             const char* disabled) {
    if (!themed(button) || (face && setFace(*button, face, faceName))) return;
    button->setPictures(picture(normal), picture(pressed), picture(disabled));
}

void setLook(Button* button, const char* face, const char* all) { setLook(button, face, all, all, all, all); }

void setPicture(Sprite* sprite, const char* name) {
    if (themed(sprite)) sprite->setPicture(picture(name));
}

}  // namespace

void ThemePlatformChange::ShoutButton69Theme(Button* button) {
    setLook(button, "face", "cake_nonumber", "cake_nonumber", "cake_nonumber", "cake_battery");
    if (themed(button)) setFace(*button, "face_off", "cake_battery");
}
void ThemePlatformChange::updateGreyBlueTheme(Button* button) {
    setLook(button, "face_blue", "cake_jealous", "cake_fetch", "cake_jealous", "cake_lock");
}
void ThemePlatformChange::updateSealRedTheme(Button* button) {
    setLook(button, "face_red", "cake_fetch", "cake_fetch", "cake_fetch", "cake_lock");
}
void ThemePlatformChange::updateButton60Boating(Button* button) {
    setLook(button, "face", "cake_capital", "cake_capital", "cake_capital", "cake_dolphin");
}
void ThemePlatformChange::updateButton85Thanksgiving(Button* button) {
    if (!themed(button)) return;
    if (!setFace(*button, "face", "cake_champion") && !setFace(*button, "face_off", "cake_lock"))
        setLook(button, nullptr, "", "cake_champion", "cake_champion", "cake_lock");
    setFace(*button, "face_left", "cake_jealous");
    setFace(*button, "face_right", "cake_fetch");
}
void ThemePlatformChange::updateButtonCloseTheme(Button* button) { setLook(button, "face", "cake_breathe"); }
void ThemePlatformChange::updateNearestTheme(Button* button) { setLook(button, "face", "cake_console"); }
void ThemePlatformChange::updateButton41Paris(Button* button) { setLook(button, "face", "cake_parentparents"); }
void ThemePlatformChange::updatePollCoinsFiniteTheme(Button* button) { setLook(button, nullptr, "cake_become"); }
void ThemePlatformChange::updateBoard3ButtonTriangulation(Button* button) { setLook(button, nullptr, "board3"); }

void ThemePlatformChange::updateException_safeTheme(Sprite* board) { setPicture(board, "kd_t_feedback"); }
void ThemePlatformChange::updateAfricaTheme(Sprite* board) { setPicture(board, "board2"); }
void ThemePlatformChange::updateSpreadTitleTheme(Sprite* ribbon) { setPicture(ribbon, "kd_t_qualified"); }

void ThemePlatformChange::updateBoardHolidayTheme(Label* text) {
    if (themed(text)) text->setTextColor({42, 67, 65});
}
void ThemePlatformChange::updateTitleTextIdentifier(Label* text) {
    if (!themed(text)) return;
    text->setTextColor({255, 252, 228});
    text->setOutline({10, 73, 10}, 2);
}
void ThemePlatformChange::updateHighCoinsCountIceberg(Label* text) {
    if (themed(text)) text->setTextColor({255, 255, 255});
}
