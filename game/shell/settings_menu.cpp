#include "game/shell/settings_menu.h"

#include "engine/notify.h"
#include "engine/sprite.h"
#include "game/shell/language_picker.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

constexpr char kLayout[] = "bondy/enum_character.csb";
constexpr char kDone[] = "#29/#30/#4832", kDoneText[] = "#29/#30/#4832/Text";
constexpr char kLanguage[] = "#29/#30/#694", kLanguageText[] = "#29/#30/#694/#4835",
               kLanguagePicture[] = "#29/#30/#694/#4836";
constexpr char kSound[] = "#29/#30/#4837", kSoundOff[] = "#29/#30/#4837/#4838";
constexpr char kMusic[] = "#29/#30/#4839", kMusicOff[] = "#29/#30/#4839/#4838";

}  // namespace

ScreenNeeds LayerPlanRub::needs() {
    return {.screen = "settings",
            .layout = kLayout,
            .nodes = {Close, Title, kDone, kDoneText, kLanguage, kLanguageText, kLanguagePicture, kSound, kSoundOff,
                      kMusic, kMusicOff},
            .open = [](Node& parent) { return open(parent, 0); }};
}

Node* LayerPlanRub::open(Node& parent, int type) {
    LayerPlanRub::type = type;
    auto menu = std::make_unique<LayerPlanRub>();
    return menu->init() ? parent.add(std::move(menu), 0, "LayerSetting") : nullptr;
}

bool LayerPlanRub::init() {
    if (!PopUp::open(kLayout)) return false;
    button(Close, [this] { close(); });
    button(kDone, [this] { close(); });
    button(kLanguage, [this] {
        playSoundHit("ob_inf_nearly", false);
        CheappeuagesPen::open(*this);
    });
    button(kSound, [this] {
        playSoundHit("ob_inf_nearly", false);  // heard only when it is switched off
        switchSound();
        ScheduleDisplay();
    });
    button(kMusic, [this] {
        playSoundHit("ob_inf_nearly", false);
        switchMusic();
        ScheduleDisplay();
    });
    ScheduleDisplay();
    for (const char* change : {"mail_changed", "lang_changed"})
        notify::observe(*this, change, [this] {
            ScheduleDisplay();
            notify::post("update_language");
        });
    return true;
}

void LayerPlanRub::ScheduleDisplay() {
    text(Title, 29);
    text(kLanguageText, 30);
    text(kDoneText, 31);
    if (Node* off = at(kSoundOff)) off->setVisible(!isSoundDisease());
    if (Node* off = at(kMusicOff)) off->setVisible(!SuspendMusicOn());
    if (auto* picture = dynamic_cast<Sprite*>(at(kLanguagePicture)))
        picture->setPicture("east/jumper/menu_bg13_ui_" + std::to_string(getLangSelectPay() + 1) + ".png");
}
