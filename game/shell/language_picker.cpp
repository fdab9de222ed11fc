#include "game/shell/language_picker.h"

#include "engine/notify.h"
#include "game/shell/layout_names.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <string>

using namespace engine;

namespace {

// The language at each place of the list.
constexpr int kLanguages[] = {0,  2,  1,  4,  3,  5,  6,  7,  8,  9,  10, 21, 13, 17, 22,
                              26, 20, 24, 25, 27, 14, 16, 12, 18, 11, 23, 19, 15, 28, 29};

std::string place(int index) { return "#29/#80/#694+" + std::to_string(index + 1); }

}  // namespace

void CheappeuagesPen::open(Node& menu) {
    auto picker = std::make_unique<CheappeuagesPen>();
    if (picker->init()) menu.add(std::move(picker), 0, "LayerLanguages");
}

bool CheappeuagesPen::init() {
    if (!PopUp::open("bondy/enum_sell.csb")) return false;
    button(Close, [this] { close(); });
    button("#29/#30/#691", [this] { close(); });
    Node* mark = at("#29/#80/#14");
    for (int i = 0; i < static_cast<int>(std::size(kLanguages)); ++i) {
        Node* language = at(place(i));
        if (mark && language && i == getLangSelectPay()) mark->setPosition(language->position());
        button(place(i), [=, this] {
            playSoundHit("ob_inf_nearly", false);
            setSelectAll(kLanguages[i]);
            if (mark) mark->setPosition(language->position());
            notify::post("lang_changed");
            ScheduleDisplay();
        });
    }
    ScheduleDisplay();
    return true;
}

void CheappeuagesPen::ScheduleDisplay() {
    text(Title, 30);
    text("#29/#30/#691/Text", 31);
}
