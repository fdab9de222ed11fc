/*
 * Both buttons only post show_villa_view and leave the opening to whoever observes it. The second
 * widget also shows one house: the pieces bought out of its total, as text and bar, and a badge
 * with how many more can be afforded. It is drawn at once in init(), and again with a moving bar
 * after each villa_piece_bought.
 */
#include "game/home/villa_buttons.h"

#include "engine/notify.h"
#include "engine/widgets.h"
#include "game/economy/stars.h"
#include "game/shell/at_rest.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/villa/houses.h"

#include <algorithm>

using namespace engine;

namespace {

void showVilla() {
    playSoundHit("ob_inf_nearly", false);
    notify::post("show_villa_view");
}

}  // namespace

void ItemVillaPlus::init() { button("button", atRest(showVilla)); }

void ItemVillaThriller::init() {
    // Clamped, so that an index out of range takes the nearest house. It has to be set before the
    // name and the first display, which both read it.
    pet_ = std::clamp(GameBasketballLayer::m_petIndex, 0, houses::kHouses - 1);
    button("button", atRest(showVilla));
    setTeamworkString(part<Label>("title"), houses::nameOf(pet_));
    ScheduleDisplay(false);
    notify::observe(*this, "villa_piece_bought", [this] { BakeVillaBarreadSpoon(); });
}

void ItemVillaThriller::ScheduleDisplay(bool animated) {
    const int pieces = houses::bought(pet_), goal = houses::pieces(pet_);
    setTeamworkString(part<Label>("button/Text"), outOf(pieces, goal));
    auto* bar = part<Bar>("bar");
    const float percent = percentOf(pieces, goal);
    animated ? bar->run(bar->percentTo(0.3f, percent)) : bar->setPercent(percent);

    const int more = canSemanticsItemCount();
    setTeamworkString(part<Label>("badge/Text"), std::to_string(more));
    part("badge")->setVisible(more > 0);
}

int ItemVillaThriller::canSemanticsItemCount() const { return houses::affordable(pet_); }

void ItemVillaThriller::BakeVillaBarreadSpoon() {
    // The count is read when the 1.3 seconds are over, not when the notice comes.
    after(1.3f, [this] { ScheduleDisplay(true); });
}
