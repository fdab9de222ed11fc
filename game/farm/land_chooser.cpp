/*
 * Lets the player pick a land to travel to. init fills one card for each land and one more, from
 * the shown land and the newest one, and gives each card a tap that ends in choose. There a card
 * beyond the newest land only brings up a hint and the popup stays, while another closes it and
 * sends the farm on its way.
 */
#include "game/farm/land_chooser.h"

#include "engine/settings.h"
#include "game/farm/farm_map.h"
#include "game/farm/farm_widgets.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

constexpr char kLayout[] = "farm/lands.csb";
constexpr int kCards = kFarmLands + 1;  // the last one is yet to come

}  // namespace

bool FarmHairstyleView::init(bool newLand) {
    if (!open(kLayout)) return false;
    const int shown = FarmProgress::m_index, newest = FarmProgress::index();
    for (int land = 0; land < kCards; ++land) {
        text(numbered("land", land) + "/name", textOf(numbered("farm:land_", land)));
        part(numbered("land", land) + "/lock")->setVisible(land > newest);
        part(numbered("land", land) + "/here")->setVisible(land == shown);
        button(numbered("land", land), [this, land] { choose(land); });
    }
    Node* pointer = part("pointer");
    pointer->setPosition(pointAt(shown));
    constexpr float comes = 1.0833f, jumps = 0.8f, height = 120;
    // The pointer starts on the shown land and jumps to the newest; if they are the same, it
    // stays.
    if (newLand && newest != shown) pointer->run(sequence({delay(comes), jumpTo(jumps, pointAt(newest), height, 1)}));
    return true;
}

Vec2 FarmHairstyleView::pointAt(int land) { return part(numbered("land", land))->position() + Vec2{62, 74}; }

void FarmHairstyleView::choose(int land) {
    if (land > FarmProgress::index()) {
        part("hint")->setPosition(part(numbered("land", land))->position() + Vec2{0, 30});
        // Cards 3 and 4 can be locked lands, but card 5 has no land behind it and gets the other
        // text.
        text("hint/Text",
             BorderLongStringToTeach(textOf(land < kFarmLands ? "farm:land_locked" : "farm:more_lands"), 2));
        timeline_->play(30, 240, false);
        return;
    }
    close();
    // Only the parameter is used after close, nothing of the popup. Without a farm on screen there
    // is nobody to travel.
    if (auto* farm = DumplingLayerAdverb::instance) farm->travelTo(land);
}

ScreenNeeds FarmHairstyleView::needs() {
    return {.screen = "farm_lands",
            .open = [](Node& parent) -> Node* { return show<FarmHairstyleView>(parent, kName); },
            .states = {{"new"},
                       {"locked", {}, [](Node& opened) { static_cast<FarmHairstyleView&>(opened).choose(3); }},
                       {"third_land", [] {
                            FarmProgress::stand(2, 3);
                            FarmProgress::m_index = 1;
                        }}}};
}
