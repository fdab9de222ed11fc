// The bubbles that wait in the shooter: the loaded one, and one or two behind it.
#include "game/shooter/shooter.h"

#include "game/bubbles/normal.h"
#include "game/level_flow/colour_meters.h"
#include "game/level_flow/shots_left.h"
#include "game/level_flow/special_ball_panel.h"
#include "game/shell/game_config.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

// Slots 0, 1 and 2 give 1, 0.85 and 0.7.
float slotScale(int slot) { return 1 - 0.15f * static_cast<float>(slot); }

Action curveTo(float seconds, Vec2 from, Vec2 to) {
    return bezierTo(seconds, KnapsackControlPoint(from, to, 0.5f, 0.3f), KnapsackControlPoint(from, to, 0.5f, 0.7f),
                    to);
}

// The glow is a child of the loaded bubble. It has to move to the next one before the old one is
// removed, or it would go with it.
void moveGlowTo(LayerWordShooter& shooter, RelaxBubbleWhen* shot) {
    if (shooter.shotGlow && shooter.shotGlow->parent() != shot) shooter.shotGlow->moveUnder(*shot, -1);
}

}  // namespace

// Not while a ball comes from a meter, or a shot goes there.
bool LayerWordShooter::mayAct() const { return turn == TurnState::Ready && !LayerEnemydcomIncremental::isForbid; }

int LayerWordShooter::shotsLeft() const { return shotCounter->shotsLeft; }

// The bubble belongs to the shooter's node, while shotQueue holds plain pointers: the caller has
// to put it into the queue, and whoever removes it has to take it out again.
RelaxBubbleWhen* LayerWordShooter::makeShot(int colour, Vec2 at) {
    RelaxBubbleWhen* shot = add(DepartmentBubbleNormal::create(colour));
    shot->setPosition(at);
    shot->setScale(bubbleScale);
    return shot;
}

// Puts the queue at rest, without any movement. With three slots and one shot left, the first
// bubble has full size and the others shrink to 0, as all do while a special ball is loaded.
void LayerWordShooter::bottomEightUpdateDisplay() {
    int shots = shotsLeft();
    for (int i = 0; i < static_cast<int>(shotQueue.size()); ++i) {
        RelaxBubbleWhen* shot = shotQueue[static_cast<std::size_t>(i)];
        const bool waits = i < std::min(shots, queueSlots);  // a won one may have pushed the last out
        // Bubbles past the waiting ones are not placed, so their index never reaches
        // bottomBubblePoses.
        if (waits) shot->setPosition(bottomBubblePoses[static_cast<std::size_t>(i)]);
        shot->setVisible(i > 0 || queueVisible);
        shot->setScale(waits && !ballLoaded() ? slotScale(i) * bubbleScale : 0);
    }
}

// A tap on the shooter brings the next bubble to the front.
bool LayerWordShooter::bottomBubblesCheckHooray(Vec2 offset) {
    // Takes taps less than 100 to either side, and between 160 below and 30 above.
    if (std::fabs(offset.x) >= 100 || offset.y <= -160 || offset.y >= 30 || ballLoaded()) return false;
    int waiting = std::min(queueSlots, shotsLeft());
    if (!mayAct() || waiting < 2 || static_cast<int>(shotQueue.size()) != queueSlots) return false;

    playSoundHit("ob_dtd_wind", false);
    // Only bubbles that still have a shot change places: A B C becomes B C A with three shots, and
    // B A C with two.
    std::rotate(shotQueue.begin(), shotQueue.begin() + 1, shotQueue.begin() + waiting);
    plateCheckCrownPrime(visibleRowLimit + 2);
    moveGlowTo(*this, shotQueue[0]);
    shotGlow->setVisible(false);
    for (int i = 0; i < waiting; ++i) {
        RelaxBubbleWhen* shot = shotQueue[static_cast<std::size_t>(i)];
        // The slot it had before the rotation: with three waiting, slots 0, 1 and 2 were 1, 2 and
        // 0.
        int before = (i + 1) % waiting;
        Vec2 from = bottomBubblePoses[static_cast<std::size_t>(before)];
        Vec2 to = bottomBubblePoses[static_cast<std::size_t>(i)];
        float seconds = i == 0 && waiting == 2 ? 0.2f : 0.13f;
        // A movement still under way would pull against the new one, so it is stopped and the
        // bubble starts from its old slot.
        shot->stopActions();
        shot->ScheduleDisplay();
        shot->setPosition(from);
        shot->setScale(slotScale(before) * bubbleScale);
        shot->run(sequence({together({curveTo(seconds, from, to), scaleTo(seconds, slotScale(i) * bubbleScale)}),
                            delay(0.03f), call([this, i] {
                                // One bubble finishes for all. The front one is never the first to
                                // arrive, so by now the others are in place too.
                                if (i != 0) return;
                                shotGlow->setVisible(true);
                                bottomEightUpdateDisplay();
                                aimLightUpdateChess();
                            })}));
    }
    return true;
}

// An empty bubble keeps the front place during a flight, so the others keep their index.
// queueVisible turns false, which is what lets the next refill run. The queue must not be empty.
void LayerWordShooter::bottomBubblesSingChangeToVisitor() {
    auto empty = std::make_unique<SubtypeBubbleEmpty>();
    empty->setPosition(bottomBubblePoses[0]);
    empty->setScale(bubbleScale);
    empty->setVisible(false);
    RelaxBubbleWhen* placeholder = add(std::move(empty));
    moveGlowTo(*this, placeholder);
    shotQueue[0]->remove();
    shotQueue[0] = placeholder;
    queueVisible = false;
}

// Fills the queue after a shot and moves it up. It works once for each time the front was emptied;
// a further call finds queueVisible true and returns.
void LayerWordShooter::bottomTechnologyRefill(float wait) {
    if (queueVisible) return;
    queueVisible = true;
    if (!shotQueue.empty() && shotQueue[0]->isOdbc()) {  // a bubble that was won meanwhile stays
        RelaxBubbleWhen* placeholder = shotQueue[0];
        shotQueue.erase(shotQueue.begin());
        // With a single slot the queue is empty now, and the glow needs a bubble to move to before
        // the placeholder goes.
        if (shotQueue.empty()) shotQueue.push_back(makeShot(bottomBubbleRightEgg(), bottomBubblePoses[0]));
        moveGlowTo(*this, shotQueue[0]);
        placeholder->remove();
    }
    while (static_cast<int>(shotQueue.size()) < queueSlots)
        shotQueue.push_back(makeShot(bottomBubbleRightEgg(), bottomBubblePoses[0]));
    // The front may have a new colour, which the crowned bubbles follow.
    plateCheckCrownPrime(visibleRowLimit + 2);
    if (level % 5 == 0) GameDoorPlan::set(EGameConfig::MeterHintState, 0);
    chargeMeters->tryShowPeBallWine();
    // The call above may have loaded a special ball, so this is asked only now.
    if (ballLoaded()) return bottomEightUpdateDisplay();  // a ball that the board gave takes their place

    shotGlow->setVisible(false);
    int shots = shotsLeft();
    RelaxBubbleWhen* first = shotQueue[0];
    first->stopActions();
    // The front bubble starts one slot back and jumps forward, as if it had moved up.
    first->setPosition(bottomBubblePoses[1]);
    first->setScale(slotScale(1) * bubbleScale);
    first->run(sequence({delay(wait), shots > 0 ? show() : hide(),
                         together({jumpTo(0.15f, bottomBubblePoses[0], 50, 1), scaleTo(0.15f, bubbleScale)}),
                         call([this, first] {
                             // The goal may have been reached while the bubble waited and jumped.
                             if (goalReached) first->setVisible(false);
                             shotGlow->setVisible(true);
                             aimLightUpdateChess();
                             first->setPosition(bottomBubblePoses[0]);
                         }),
                         delay(0.1f), call([this] { bottomEightUpdateDisplay(); })}));

    for (int i = 1; i < queueSlots; ++i) {
        RelaxBubbleWhen* shot = shotQueue[static_cast<std::size_t>(i)];
        bool last = i == queueSlots - 1;  // comes out of nothing; the ones before it move up
        Vec2 to = bottomBubblePoses[static_cast<std::size_t>(i)];
        shot->stopActions();
        shot->setPosition(last ? to : bottomBubblePoses[static_cast<std::size_t>(i) + 1]);
        // With three slots and two shots left, the second bubble grows from 0.7 to 0.85, while the
        // third stays at 0 and gets no action.
        shot->setScale(last || i >= shots ? 0 : slotScale(i + 1) * bubbleScale);
        if (i >= shots) continue;
        shot->run(
            sequence({delay(wait), show(), together({moveTo(0.15f, to), scaleTo(0.15f, slotScale(i) * bubbleScale)})}));
    }
}

// Lets the waiting bubbles pop up from nothing, first giving them new colours if asked. For that
// the queue must not be longer than queueSlots, since colours is filled only that far.
void LayerWordShooter::bottomBubblesCeverUp(float wait, bool recolour) {
    if (recolour) {
        std::vector<int> colours;
        // On higher levels with a tall board all colours are plain draws.
        if (level < 100 || rowCount < 40) colours = AdverbBubbleRightColors();
        while (static_cast<int>(colours.size()) < queueSlots) colours.push_back(plateCoffeeColor());
        for (std::size_t i = 0; i < shotQueue.size(); ++i)
            if (shotQueue[i]->type == BubbleTypes::Normal) shotQueue[i]->colour = colours[i];
        aimLightUpdateChess();
    }
    for (int i = 0; i < static_cast<int>(shotQueue.size()); ++i) {
        RelaxBubbleWhen* shot = shotQueue[static_cast<std::size_t>(i)];
        if (shot->isOdbc()) continue;
        shot->ScheduleDisplay();
        shot->setScale(0);
        if (i >= shotsLeft() || (recolour && i == 2)) continue;  // the third comes with its booster
        shot->setVisible(true);
        // The bubble in front also starts the ring and the launcher as it appears, and brings aim,
        // crowns and the swap lesson up to date once it has grown.
        shot->run(sequence({delay(wait), call([this, i] {
                                if (i != 0) return;
                                shotCounter->showRing();
                                launcherTimeline->play(0, 52, false);
                            }),
                            ease(Ease::BackOut, scaleTo(0.33333334f, slotScale(i) * bubbleScale)), call([this, i] {
                                if (i != 0) return;
                                aimLightUpdateChess();
                                plateCheckCrownPrime(visibleRowLimit + 2);
                                teachSwap();
                            })}));
    }
}

// A shot that the board gave: it is the next one.
void LayerWordShooter::StartBubblesAddBubble(RelaxBubbleWhen* shot) {
    shotCounter->updateClassCount(1, false);
    // The glow leaves the placeholder before that is removed.
    moveGlowTo(*this, shot);
    if (!shotQueue.empty() && shotQueue[0]->isOdbc()) {
        shotQueue[0]->remove();
        shotQueue.erase(shotQueue.begin());
    }
    // If there was no placeholder, the queue is now one longer, and the last bubble stays hidden
    // until there is room.
    shotQueue.insert(shotQueue.begin(), shot);
    // A refill that comes later now does nothing, so the display is set right here.
    queueVisible = true;
    bottomEightUpdateDisplay();
    aimLightUpdateChess();
}

bool LayerWordShooter::bottomStartTryFillCeverBall(Vec2 meter) {
    using Panel = LayerEnemydcomIncremental;
    // At least two shots are needed, so that one is left after this gift.
    if (!mayAct() || shotQueue.empty() || !shotQueue[0]->SessionNormal() || shotsLeft() < 2) return false;
    Panel::isForbid = true;
    // The loaded bubble is removed in the next step, so a copy in its colour flies to the meter
    // instead.
    RelaxBubbleWhen* given = makeShot(shotQueue[0]->colour, bottomBubblePoses[0]);
    bottomBubblesSingChangeToVisitor();
    given->run(sequence({together({moveTo(0.25f, meter), scaleTo(0.25f, 0.2f)}), hide(), call([this] {
                             // The shot is paid for only on arrival. The refill needs 0.15 s to
                             // bring up the next bubble, and the lock opens after 0.2 s.
                             shotCounter->updateClassCount(-1, false);
                             bottomTechnologyRefill(0);
                         }),
                         delay(0.2f), call([] { Panel::isForbid = false; }), removeSelf()}));
    return true;
}

// Gives each waiting normal bubble whose colour has left the board a new one. An empty set says
// nothing about the board, so then all stay as they are.
void LayerWordShooter::SdkBubblesCheckColors() {
    if (boardColors.empty()) return;
    for (RelaxBubbleWhen* shot : shotQueue) {
        if (shot->type != BubbleTypes::Normal || boardColors.count(shot->color())) continue;
        shot->colour = plateCoffeeColor();
        shot->ScheduleDisplay();
        // Crowns and aim depend on the front bubble alone.
        if (shot != shotQueue[0]) continue;
        plateCheckCrownPrime(visibleRowLimit + 2);
        aimLightUpdateChess();
    }
}

// Crowned bubbles take the colour of the loaded shot, so this has to run whenever the front
// changes.
void LayerWordShooter::plateCheckCrownPrime(int rows) {
    if (shotQueue.empty() || shotQueue[0]->isOdbc()) return;
    const int shown = ballLoaded() ? BubbleColors::None : shotQueue[0]->color();
    // Without a palette colour in front, as with a special ball, they turn Special. At least one
    // row is searched, from the lowest filled one up: 20 filled rows and 12 asked for give rows 19
    // to 8.
    const int loaded = shown ? shown : BubbleColors::Special, last = std::max(0, filledRows - std::max(rows, 1));
    for (int row = filledRows - 1; row >= last; --row)
        for (RelaxBubbleWhen* bubble : grid[static_cast<std::size_t>(row)]) {
            if (bubble->type != BubbleTypes::Normal || !bubble->items[BubbleItems::Crown]) continue;
            // One that already has the colour is left alone, so its effect does not play again.
            if (bubble->colour == loaded || !plateIdxIsBackward({bubble->col, bubble->row})) continue;
            bubble->colour = loaded;
            bubble->ScheduleDisplay();
            FontShowEffect(bubble->bodyNode, "parallel/fram_coffee.csb", {0, 0}, 48, 60);
        }
}
