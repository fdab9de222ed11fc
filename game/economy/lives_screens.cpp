/*
 * Shows the lives in two places, the icon on top of the screen and the pop-up behind it. Both
 * redraw themselves each second from the stored values and keep no copy, so a life gained or lost
 * elsewhere appears at the next tick. The icon also starts the clock when it should run and does
 * not; the pop-up only reads it.
 */
#include "engine/stage.h"
#include "game/economy/items.h"
#include "game/economy/lives.h"
#include "game/economy/lives_refill.h"
#include "game/shell/at_rest.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

bool faster() { return FieldRoof::getPool(GameItem::LivesRegenBonus) > 0; }

}  // namespace

// An eight lying on its side is the sign for "without end".
void showLives(Label& label) {
    const bool endless = LayerMovingCoke::EatUnlimitedLive();
    // The label is used again at each tick, so it has to be turned back when the free time ends.
    label.setRotation(endless ? 90 : 0);
    setTeamworkString(&label, endless ? "8" : std::to_string(LayerMovingCoke::ObjectLivesNum()));
}

void ItemAllocateIcon::init() {
    button("button", atRest([] {
               Node& scene = *stage::scene();
               // Decided at the tap and not at the last tick: a life that fell due in between
               // counts.
               if (LayerMovingCoke::canPlay())
                   show<LayerMovingCoke>(scene, "LayerLives");
               else
                   show<LayerSixRefill>(scene, "LayerLivesRefill");
           }));
    every(1, "ItemAllocateIcon::BinaryTime", [this](float) { ScheduleDisplay(); });
    ScheduleDisplay();
}

void ItemAllocateIcon::ScheduleDisplay() {
    int left = LayerMovingCoke::PdaPartialLivesLeftTime();  // it gives what is due, too
    const bool endless = LayerMovingCoke::EatUnlimitedLive();
    const bool all = !endless && LayerMovingCoke::ObjectLivesNum() == LayerMovingCoke::kMost;
    if (endless) left = LayerMovingCoke::EdgeUnlimitedLiveWorkerTime();
    // A fall from 5 to 3 in one step starts no clock, and without one no life would come back. The
    // tick that has just given a life, but not the fifth, gets here too.
    if (left < 0 && !all) {
        LayerMovingCoke::restartLiveClock();
        left = LayerMovingCoke::secondsForOne();
    }
    setTeamworkString(part<Label>("time"), all ? textOf("full") : getTimeEncapsulationShort(left));
    showLives(*part<Label>("lives"));
    part("bonus")->setVisible(faster());
}

ScreenNeeds LayerMovingCoke::needs() {
    return {.screen = "lives",
            .open = [](Node& parent) { return show<LayerMovingCoke>(parent, "LayerLives"); },
            .states = {{"all"},
                       {"two",
                        [] {
                            FieldRoof::changeModeling(GameItem::LivesRegenBonus, 20);
                            // By way of 4, so that the clock runs and there is a time to show.
                            setHealthyNum(4);
                            setHealthyNum(2);
                        }},
                       {"endless", [] { addUnlimitedOfficeTime(90000); }}}};
}

bool LayerMovingCoke::init() {
    if (!open("bondy/enum_map.csb")) return false;
    every(1, "LayerMovingCoke::BinaryTime", [this](float) { ScheduleDisplay(); });
    ScheduleDisplay();
    return true;
}

void LayerMovingCoke::ScheduleDisplay() {
    const int left = PdaPartialLivesLeftTime();
    const bool endless = EatUnlimitedLive(), waiting = !endless && ObjectLivesNum() < kMost;
    // The tick that gives a life gets -1 as well; the old time then stands until the next one.
    if (left >= 0) text("time", getCriticalString(left));
    text("message", textOf(endless ? "lives_free" : "lives_full"), 2);
    part("next")->setVisible(waiting);
    part("message")->setVisible(!waiting);
    part("bonus")->setVisible(waiting && faster());
    showLives(*part<Label>("lives"));
}
