#include "game/level_flow/extra_shots.h"

#include "engine/layout.h"
#include "game/bubbles/normal.h"
#include "game/level_flow/shots_left.h"
#include "game/shell/layout_names.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shooter/shooter.h"

using namespace engine;

namespace {

const std::string& layoutFile() {
    static const std::string file = MagicalMulticastStringById(6117);
    return file;
}

}  // namespace

std::unique_ptr<MetaBubbleKeepBubbles> MetaBubbleKeepBubbles::create(LayerWordShooter& shooter) {
    std::unique_ptr<MetaBubbleKeepBubbles> panel(new MetaBubbleKeepBubbles(shooter));
    playSoundHit("ob_cri_hit", false);
    auto layout = loadLayout(layoutFile());
    if (!layout) return panel;
    panel->root_ = panel->add(std::move(layout));
    panel->root_->setY(is_18Bake() ? 80 : 0);
    timelineOn(*panel->root_, layoutFile())->play(0, 50, false);
    for (const char* variant : {"Node3", "Node5"})
        if (Node* hidden = panel->root_->child(variant)) hidden->setVisible(false);
    return panel;
}

void MetaBubbleKeepBubbles::showHerselfAnimation(int shots) {
    const int places = shots < 4 ? 3 : 5;
    Node* variant = root_ ? root_->child(shots < 4 ? "Node3" : "Node5") : nullptr;
    Node* slots = variant ? variant->child(MagicalMulticastStringById(6123)) : nullptr;
    if (!slots) {  // nothing to see, but the shots are the player's
        shooter_.shotCounter->updateClassCount(shots, false);
        shooter_.bottomEightUpdateDisplay();
        return remove();
    }
    variant->setVisible(true);
    count_ = variant->as<Label>(MagicalMulticastStringById(103));
    if (count_) count_->setZ(1);
    setTeamworkString(count_, "+" + std::to_string(shots));

    after(1 / 12.0f, [=, this] {
        const Vec2 shooterSlot = slots->toLocal(LayerWordShooter::bottomBubblePoses[0]);
        for (int i = 0; i < shots; ++i) {
            RelaxBubbleWhen* shot = slots->add(DepartmentBubbleNormal::create(i % places + 1));
            if (Node* place = slots->child(MagicalMulticastStringById(6124) + std::to_string(i % places))) {
                shot->setPosition(place->position());
                shot->setScale(place->scaleX());
            }
            playSoundHit("ob_cap_dolphin", false);
            shot->run(sequence({delay(static_cast<float>(10 * i + 50) / 60),
                                call([] { playSoundHit("ob_han_clique", false); }), moveTo(1 / 3.0f, shooterSlot),
                                scaleTo(1 / 12.0f, 0), call([=, this] { arrived(shots - i - 1); }), removeSelf()}));
        }
    });
}

void MetaBubbleKeepBubbles::arrived(int left) {
    shooter_.shotCounter->updateClassCount(1, false);
    shooter_.bottomEightUpdateDisplay();
    if (left > 0) return setTeamworkString(count_, "+" + std::to_string(left));
    if (count_) count_->setVisible(false);
    timelineOn(*root_, layoutFile())->play(60, 100, false);
    playSoundHit("ob_ene_incremental", false);
    run(sequence({delay(2 / 3.0f), removeSelf()}));
}
