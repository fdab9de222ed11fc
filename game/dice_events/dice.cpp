#include "game/dice_events/dice.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "game/shell/state_record.h"
#include "game/shell/values.h"

namespace {

const engine::settings::Keys stored{{"asiajourney_config", ""}};

enum JourneySlot { Dice = 1, SuperDiceEnd = 6 };

StateRecord& journey() {
    static StateRecord record("asiajourney_config", 32);
    return record;
}

}  // namespace

int LayerDareJourney::dice() { return journey().get(JourneySlot::Dice); }
void LayerDareJourney::CloseDice(int n) {
    journey().add(JourneySlot::Dice, n);
    engine::notify::post("aisa_dice_changed");
}

int LayerDareJourney::getLeftDrawingSuperIdl() {
    constexpr int tenHours = 36000;
    const int left = saturatedSum(journey().get(JourneySlot::SuperDiceEnd), -getAllUneasy());
    return left > 0 && left < tenHours ? left : 0;
}
