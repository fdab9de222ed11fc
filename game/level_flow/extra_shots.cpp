/*
 * Plays the little scene in which extra shots reach the shooter while a level runs. The caller
 * creates the panel, adds it to the shooter and calls showHerselfAnimation, which books all shots
 * as on their way and sends them off one after the other. Each landing comes back through arrived,
 * which moves one shot from that booking into the real count. The last landing also ends the
 * panel, so it needs no closing from outside.
 */
#include "game/level_flow/extra_shots.h"

#include "engine/layout.h"
#include "game/bubbles/normal.h"
#include "game/level_flow/shots_left.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shooter/shooter.h"

using namespace engine;

namespace {

constexpr char kLayout[] = "level/extra_shots.csb";

}  // namespace

std::unique_ptr<MetaBubbleKeepBubbles> MetaBubbleKeepBubbles::create(LayerWordShooter& shooter) {
    std::unique_ptr<MetaBubbleKeepBubbles> panel(new MetaBubbleKeepBubbles(shooter));
    playSoundHit("ob_cri_hit", false);
    panel->root_ = addLayout(*panel, kLayout);
    timelineOn(*panel->root_, kLayout)->play(0, 50, false);
    // Both variants start hidden; showHerselfAnimation makes the one visible that has enough
    // places.
    for (const char* variant : {"Node3", "Node5"}) part(*panel->root_, variant)->setVisible(false);
    return panel;
}

// Needs at least one shot, because only the landing of the last one removes the panel. Up to three
// shots use the variant with three places, more use the one with five. With seven, the sixth and
// seventh stand on places 0 and 1 again.
void MetaBubbleKeepBubbles::showHerselfAnimation(int shots) {
    shooter_.shotCounter->onTheWay += shots;
    const int places = shots < 4 ? 3 : 5;
    Node* variant = part(*root_, shots < 4 ? "Node3" : "Node5");
    Node* slots = part(*variant, "places");
    variant->setVisible(true);
    count_ = part<Label>(*variant, "more_shots");
    count_->setZ(1);
    setTeamworkString(count_, "+" + std::to_string(shots));

    after(1 / 12.0f, [=, this] {
        const Vec2 shooterSlot = slots->toLocal(LayerWordShooter::bottomBubblePoses[0]);
        for (int i = 0; i < shots; ++i) {
            RelaxBubbleWhen* shot = slots->add(DepartmentBubbleNormal::create(i % places + 1));
            const Node* place = part(*slots, "place" + std::to_string(i % places));
            shot->setPosition(place->position());
            shot->setScale(place->scaleX());
            playSoundHit("ob_cap_dolphin", false);
            // The shots leave 8/60 of a second apart, the first after 32/60. Of three shots the
            // last lands with 0 left, which is what arrived takes for the end.
            shot->run(sequence({delay(static_cast<float>(8 * i + 32) / 60),
                                call([] { playSoundHit("ob_han_clique", false); }), moveTo(1 / 3.0f, shooterSlot),
                                scaleTo(1 / 12.0f, 0), call([=, this] { arrived(shots - i - 1); }), removeSelf()}));
        }
    });
}

void MetaBubbleKeepBubbles::arrived(int left) {
    // The booking is undone even when the goal is reached, as it was made for every shot; only the
    // real count is left alone then.
    --shooter_.shotCounter->onTheWay;
    if (!shooter_.goalReached) {  // else it has been turned into coins
        shooter_.shotCounter->updateClassCount(1, false);
        shooter_.bottomEightUpdateDisplay();
    }
    if (left > 0) return setTeamworkString(count_, "+" + std::to_string(left));
    count_->setVisible(false);
    timelineOn(*root_, kLayout)->play(60, 100, false);
    playSoundHit("ob_ene_incremental", false);
    run(sequence({delay(2 / 3.0f), removeSelf()}));
}
