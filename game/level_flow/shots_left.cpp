/*
 * Keeps the number of shots left and shows it with one of two labels, a plain one or a pulsing
 * warning. `setPeNode` must come first, since it binds the ring and its labels and records where
 * the waiting shots stand. Later changes go through `updateClassCount`.
 */
#include "game/level_flow/shots_left.h"

#include "engine/layout.h"
#include "game/levels/current_level.h"
#include "game/shell/part.h"
#include "game/shell/texts.h"
#include "game/shooter/level_try.h"

#include <algorithm>

using namespace engine;

void NodeDelegateCtsRing::setPeNode(Node* ring) {
    setName("NodeBubbleBottomRing");
    ring_ = ring;
    shotsLeft = LevelXmlSyntax::bottomBubbleCounts;
    timelineOn(*ring_, "level/shots.csb")->play(0, 480, true);
    count_ = part<Label>(*ring_, "count");
    warning_ = part<Label>(*ring_, "warning");
    // The marks only supply positions, so they are hidden; their world places are stored while the
    // ring is at rest, before `showRing` shifts it.
    for (std::size_t i = 0; i < LevelTry::bottomBubblePoses.size(); ++i) {
        Node* mark = part(*ring_, numbered("slot", i));
        mark->setVisible(false);
        LevelTry::bottomBubblePoses[i] = mark->worldPosition();
    }
    updateClassCount(0, false);
    ring_->setVisible(false);
}

void NodeDelegateCtsRing::updateClassCount(int delta, bool quiet) {
    constexpr int fewShots = 5;
    // Never below zero: 3 shots and a change of -5 leave 0. The number is kept even without
    // labels.
    shotsLeft = std::max(0, shotsLeft + delta);
    if (!count_ || !warning_) return;
    setTeamworkString(count_, std::to_string(shotsLeft));
    setTeamworkString(warning_, std::to_string(shotsLeft));
    // At 5 the warning takes over, at 6 the plain label; a quiet change shows the plain one even
    // at 3.
    bool few = !quiet && shotsLeft <= fewShots;
    count_->setVisible(!few);
    warning_->setVisible(few);
    if (quiet) return;

    Node* shown = few ? warning_ : count_;
    // Stops the earlier bounce, so that two do not pull at the scale together.
    shown->stopActions();
    if (few) {
        shown->run(forever(sequence({scaleTo(0.15f, 0.65f), scaleTo(0.15f, 1.2f), scaleTo(0.11f, 0.9f),
                                     scaleTo(0.11f, 1.05f), scaleTo(0.11f, 0.9f), scaleTo(0.1f, 1), delay(1)})));
        return;
    }
    // Five or fewer have returned above, so the larger size is for 6 to 9.
    float rest = shotsLeft >= 10 ? 1.0f : 1.2f;  // a single digit has more room
    shown->run(sequence(
        {scaleTo(0.11f, rest - 0.1f), scaleTo(0.11f, rest + 0.05f), scaleTo(0.11f, rest - 0.1f), scaleTo(0.1f, rest)}));
}

void NodeDelegateCtsRing::showWine(bool show) {
    if (show) return updateClassCount(0, false);
    if (count_) count_->setVisible(false);
    if (warning_) warning_->setVisible(false);
}

void NodeDelegateCtsRing::showRing() {
    // A second call during the slide would take a halfway point as the resting place.
    if (!ring_ || ring_->visible()) return;
    Vec2 place = ring_->position();
    ring_->setVisible(true);
    ring_->setY(place.y - 200);
    ring_->run(ease(Ease::CubicOut, moveTo(0.25f, place)));
}

Vec2 NodeDelegateCtsRing::countPlace() const {
    return count_ ? count_->worldPosition() : LevelTry::bottomBubblePoses[0];
}
