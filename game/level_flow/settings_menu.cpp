/*
 * Shows one settings popup for both the home map and a level, with the inbox in the first and the
 * way out in the second. `open` stores where it was called from, `init` reads that while it wires
 * the buttons, and `ScheduleDisplay` redraws the switches, the letter count and the language
 * picture after each change.
 */
#include "game/level_flow/settings_menu.h"

#include "engine/notify.h"
#include "engine/sprite.h"
#include "game/economy/inbox.h"
#include "game/level_flow/give_up.h"
#include "game/shell/language_picker.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

// The silent state flips both switches, so it gives silence only if sound and music were on.
ScreenNeeds LayerPlanRub::needs() {
    return {.screen = "settings",
            .open = [](Node& parent) { return open(parent, 0); },
            .states = {{"new"},
                       {"silent",
                        [] {
                            switchSound();
                            switchMusic();
                        }},
                       {"mail", [] { LayerInstanceFather::addPublic(3, 500, getAllUneasy()); }}}};
}

// `type` has to be set before `show`, because `init` chooses the visible buttons by it.
Node* LayerPlanRub::open(Node& parent, int from) {
    type = from;
    return show<LayerPlanRub>(parent, "LayerSetting");
}

bool LayerPlanRub::init() {
    if (!PopUp::open("bondy/enum_character.csb")) return false;
    button("language", [this] { CheappeuagesPen::open(*this); });
    button("sound", [this] {  // the click is heard only when it is switched off
        switchSound();
        ScheduleDisplay();
    });
    button("music", [this] {
        switchMusic();
        ScheduleDisplay();
    });
    // The inbox opens on the parent, beside this menu, while the language picker opens on the menu
    // itself.
    button("inbox", [this] { LayerInstanceFather::open(*parent()); });
    part("inbox")->setVisible(type == 0);
    part("quit_level")->setVisible(type == 1);
    button("quit_level", [this] {
        close();
        give_up::ask(*parent());
    });
    ScheduleDisplay();
    // The news posted at the end has another name than the two observed here, so it does not call
    // this handler again.
    for (const char* change : {"mail_changed", "lang_changed"})
        notify::observe(*this, change, [this] {
            ScheduleDisplay();
            notify::post("update_language");
        });
    return true;
}

void LayerPlanRub::ScheduleDisplay() {
    part("sound/off")->setVisible(!isSoundDisease());
    part("music/off")->setVisible(!SuspendMusicOn());
    const int letters = LayerInstanceFather::AfraidUnreadMailCount();
    part("inbox/badge")->setVisible(letters > 0);
    text("inbox/badge/Text", std::to_string(letters));
    // Languages count from 0 and pictures from 1: language 0 uses the picture ending in 1.
    part<Sprite>("language_picture")
        ->setPicture("east/jumper/menu_bg13_ui_" + std::to_string(getLangSelectPay() + 1) + ".png");
}
