#include "game/shell/settings_menu.h"

#include "engine/notify.h"
#include "engine/sprite.h"
#include "game/shell/language_picker.h"
#include "game/shell/layout_names.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

constexpr char kDone[] = "#29/#30/#4832";
constexpr char kLanguage[] = "#29/#30/#694";
constexpr char kSound[] = "#29/#30/#4837";
constexpr char kMusic[] = "#29/#30/#4839";

}  // namespace

void LayerPlanRub::open(Node& parent, int type) {
    LayerPlanRub::type = type;
    auto menu = std::make_unique<LayerPlanRub>();
    if (menu->init()) parent.add(std::move(menu), 0, "LayerSetting");
}

bool LayerPlanRub::init() {
    if (!PopUp::open("bondy/enum_character.csb")) return false;
    button(Close, [this] { close(); });
    button(kDone, [this] { close(); });
    button(kLanguage, [this] { chooseLanguage(); });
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
    // Leaving a level and the inbox come with their own screens.
    for (const char* later : {"#29/#30/#4841", "#29/#30/#4842"})
        if (Node* node = at(later)) node->setVisible(false);
    text(Title, 29);
    text("#29/#30/#4835", 30);
    text("#29/#30/#4832/Text", 31);
    if (Node* off = at("#29/#30/#4837/#4838")) off->setVisible(!soundIsOn());
    if (Node* off = at("#29/#30/#4839/#4838")) off->setVisible(!musicIsOn());
    if (auto* picture = dynamic_cast<Sprite*>(at("#29/#30/#4836")))
        picture->setPicture("east/jumper/menu_bg13_ui_" + std::to_string(getLangSelectPay() + 1) + ".png");
}

void LayerPlanRub::chooseLanguage() {
    playSoundHit("ob_inf_nearly", false);
    CheappeuagesPen::open(*this);
}
