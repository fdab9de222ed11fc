/*
 * Finds screens by name and opens them with a known state behind them. newPlayer() resets what
 * would carry over from the view before, and emptyScene() gives a bare stage of the wished height;
 * after that, values can be stored and openScreen() can run. A view is a screen with one of its
 * states, named like screen/state, or by the screen alone.
 */
#include "host/desktop/screen_door.h"

#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "game/economy/thanks.h"
#include "game/events/event_schedule.h"
#include "game/farm/farm_progress.h"
#include "game/shell/node_helpers.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace host {

std::string ScreenView::name() const { return state.name.empty() ? screen.screen : screen.screen + "/" + state.name; }

std::vector<ScreenView> screenViews(std::string_view start) {
    std::vector<ScreenView> views;
    for (const ScreenNeeds& screen : allScreens()) {
        if (!screen.open) continue;
        std::vector<ScreenState> states = screen.states;
        // A screen without states still gets one view, with an empty state that prepares nothing
        // and does nothing.
        if (states.empty()) states.emplace_back();
        for (ScreenState& state : states) {
            ScreenView view{screen, std::move(state)};
            // An empty start matches every view. Otherwise a whole folder can match, or only some
            // states of a screen. Moments are not listed here; only findScreen() knows them.
            if (view.name().starts_with(start) || screen.folder.starts_with(start)) views.push_back(std::move(view));
        }
    }
    return views;
}

std::optional<ScreenView> findScreen(std::string_view name) {
    // Plain names are looked up first and come back with an empty state. Only then are full names
    // such as screen/state compared, among states and moments alike.
    for (const ScreenNeeds& screen : allScreens())
        if (screen.open && screen.screen == name) return ScreenView{screen, {}};
    for (const ScreenNeeds& screen : allScreens())
        for (const auto* states : {&screen.states, &screen.moments})
            for (const ScreenState& state : *states)
                if (ScreenView view{screen, state}; screen.open && view.name() == name) return view;
    return {};
}

void newPlayer(float height) {
    // The old scene goes first, while the settings it may use are still open.
    stage::clear();
    settings::close();
    thanks::forget();
    FarmProgress::m_index = 0;  // what the map last showed is not stored
    clock::set({2026, 1, 2, 12, 0, 0, 0});
    chance::fix(1);
    emptyScene(height);
}

void emptyScene(float height) {
    stage::setDesignSize({720, height});
    // Tells the game about the tall shape: 1440 turns it on, 1280 does not.
    set_18Activate(height > 1280);
    BasketLangString();
    stage::replace(std::make_unique<Scene>());
    stage::step();
}

void quietEvents() {
    std::string turns;
    // One entry per event, in the order of the enum, and a closing 0. With three events and
    // MonkeyRun as the second, the text would be 3*0*3*0.
    for (int event = 0; event < static_cast<int>(EActivitiesType::Count); ++event)
        turns += event == static_cast<int>(EActivitiesType::MonkeyRun) ? "0*" : "3*";
    settings::setString("activities_config", turns + "0");
    settings::setInt("piggy_endtime", getAllUneasy());  // it rests
    settings::setInt("sales_endtime", getAllUneasy());  // the next flash sale comes in a day
    settings::setInt("sales_canshow", 1);
    ActivitiesImmutableControl::setLoudspeakerTime(EActivitiesType::AdventurePass, getAllUneasy());
}

// `prepare` runs before the screen is made, so that the screen finds its values; `act` needs the
// screen itself. Null when it refused to open or has closed since.
Node* openScreen(const ScreenView& view) {
    if (view.state.prepare) view.state.prepare();
    Handle<Node> opened = view.screen.open(*stage::scene());
    if (!view.state.act) return opened.get();
    // Up to 40 steps let the screen arrive before `act` works on it. The handle is checked each
    // time, as the screen may close meanwhile.
    for (int i = 0; opened && i < 40; ++i) stage::step();
    if (opened) view.state.act(*opened.get());
    return opened.get();
}

}  // namespace host
