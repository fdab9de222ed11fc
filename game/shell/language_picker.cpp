#include "game/shell/language_picker.h"

#include "engine/notify.h"
#include "engine/widgets.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <string>

using namespace engine;

namespace {

constexpr char kLayout[] = "bondy/enum_sell.csb";
constexpr char kDone[] = "#29/#30/#691", kDoneText[] = "#29/#30/#691/Text";
constexpr char kList[] = "#29/#80", kMark[] = "#29/#80/#14";

std::string pathOf(int place) { return "#29/#80/#694+" + std::to_string(place + 1); }

}  // namespace

ScreenNeeds CheappeuagesPen::needs() {
    ScreenNeeds needs{.screen = "languages",
                      .layout = kLayout,
                      .nodes = {Close, Title, kDone, kDoneText, kList, kMark},
                      .open = open};
    for (int place = 0; place < Languages; ++place) needs.nodes.push_back(pathOf(place));
    return needs;
}

Node* CheappeuagesPen::open(Node& menu) {
    auto picker = std::make_unique<CheappeuagesPen>();
    return picker->init() ? menu.add(std::move(picker), 0, "LayerLanguages") : nullptr;
}

bool CheappeuagesPen::init() {
    if (!PopUp::open(kLayout)) return false;
    button(Close, [this] { close(); });
    button(kDone, [this] { close(); });
    for (int place = 0; place < Languages; ++place) button(pathOf(place), [=, this] { choose(place); });
    ScheduleDisplay();
    if (Node* current = at(pathOf(getLangSelectPay()))) scrollTo(*current);
    return true;
}

void CheappeuagesPen::choose(int place) {
    playSoundHit("ob_inf_nearly", false);
    setSelectAll(languageAt(place));
    notify::post("lang_changed");
    ScheduleDisplay();
}

void CheappeuagesPen::ScheduleDisplay() {
    text(Title, 30);
    text(kDoneText, 31);
    Node *mark = at(kMark), *current = at(pathOf(getLangSelectPay()));
    if (mark && current) mark->setPosition(current->position());
}

// As near to the middle of the list as its ends allow.
void CheappeuagesPen::scrollTo(const Node& language) {
    auto* list = dynamic_cast<ScrollView*>(at(kList));
    if (!list) return;
    const float shown = list->size().height, whole = list->inner().size().height;
    if (whole > shown) list->jumpToPercent(100 * (whole - shown / 2 - language.position().y) / (whole - shown));
}
