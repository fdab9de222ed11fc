#include "host/desktop/screen_door.h"

#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "game/shell/node_helpers.h"
#include "game/shell/texts.h"

using namespace engine;

namespace host {

std::string ScreenView::name() const { return state.name.empty() ? screen.screen : screen.screen + "/" + state.name; }

std::vector<ScreenView> screenViews(std::string_view start) {
    std::vector<ScreenView> views;
    for (const ScreenNeeds& screen : allScreens()) {
        if (!screen.open) continue;
        std::vector<ScreenState> states = screen.states;
        if (states.empty()) states.emplace_back();
        for (ScreenState& state : states) {
            ScreenView view{screen, std::move(state)};
            if (view.name().starts_with(start) || screen.folder.starts_with(start)) views.push_back(std::move(view));
        }
    }
    return views;
}

void newPlayer(float height, int language) {
    stage::clear();
    settings::close();
    clock::set({2026, 1, 2, 12, 0, 0, 0});
    chance::fix(1);
    stage::setDesignSize({720, height});
    set_18Activate(height > 1280);
    BasketLangString();
    if (language != getSheepLang()) setSelectAll(language);
    stage::replace(std::make_unique<Scene>());
    stage::step();
}

Node* openScreen(const ScreenView& view) {
    if (view.state.prepare) view.state.prepare();
    Handle<Node> opened = view.screen.open(*stage::scene());
    if (opened && view.state.act) view.state.act(*opened.get());
    return opened.get();
}

}  // namespace host
