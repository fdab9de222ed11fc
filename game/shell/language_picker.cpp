/*
 * Shows the languages as a pop-up list and applies a tap immediately: the row sets the language, a
 * notification tells the listeners, and the mark moves. The chosen place is always read back
 * through getLangSelectPay, so the mark follows the setting and not the tap.
 */
#include "game/shell/language_picker.h"

#include "engine/notify.h"
#include "engine/widgets.h"
#include "game/shell/texts.h"

#include <string>

using namespace engine;

ScreenNeeds CheappeuagesPen::needs() { return {.screen = "languages", .open = open}; }

Node* CheappeuagesPen::open(Node& menu) { return show<CheappeuagesPen>(menu, "LayerLanguages"); }

bool CheappeuagesPen::init() {
    if (!PopUp::open("bondy/enum_sell.csb")) return false;
    for (int place = 0; place < Languages; ++place) button(numbered("language", place), [=, this] { choose(place); });
    ScheduleDisplay();
    scrollTo(*part(numbered("language", getLangSelectPay())));
    return true;
}

void CheappeuagesPen::choose(int place) {
    setSelectAll(languageAt(place));
    notify::post("lang_changed");
    ScheduleDisplay();
}

void CheappeuagesPen::ScheduleDisplay() {
    part("mark")->setPosition(part(numbered("language", getLangSelectPay()))->position());
}

// As near to the middle of the list as its ends allow.
void CheappeuagesPen::scrollTo(const Node& language) {
    auto* list = part<ScrollView>("list");
    const float shown = list->size().height, whole = list->inner().size().height;
    // A row's y counts from the bottom, the percentage from the top. With whole 1000, shown 400
    // and y 500 this is 100 * (1000 - 200 - 500) / 600 = 50. The condition also keeps the divisor
    // above zero.
    if (whole > shown) list->jumpToPercent(100 * (whole - shown / 2 - language.position().y) / (whole - shown));
}
