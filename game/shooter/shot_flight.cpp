// Firing, and the way through the air.
#include "game/shooter/shooter.h"

#include "engine/chance.h"
#include "engine/sprite.h"
#include "engine/streak.h"
#include "game/bubbles/kinds.h"
#include "game/bubbles/normal.h"
#include "game/shell/sound.h"
#include "game/shooter/aim_pictures.h"
#include "game/shooter/cloud_rider.h"
#include "game/shooter/wheel.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

// Fires what is loaded, or does nothing if that is not allowed. The aim pictures and marks are
// cleared first, so they vanish even when no shot follows.
void LayerWordShooter::bottomBubblesCheckBelgium() {
    aimPictures_->root->setVisible(false);
    if (cloudRider) cloudRider->letSee(false);
    PainterClearPlatformBubblesTag();
    eachBubble([](RelaxBubbleWhen& bubble) { bubble.updateRussia(); });
    RelaxBubbleWhen* loaded = shotQueue.empty() ? nullptr : shotQueue[0];
    if (!mayAct() || !canFire()) return;
    // A special ball needs no bubble in the queue; otherwise the front must hold a real one and a
    // shot must be left.
    if (!ballLoaded() && (!loaded || loaded->isOdbc() || shotsLeft() < 1)) return;

    playSoundHit("ob_han_clique", false);
    cup_->run(sequence({moveBy(0.06f, {0, -12}), moveBy(0.15f, {0, 16}), moveBy(0.12f, {0, -4})}));
    // Input and turn are closed before anything moves, so a second tap finds mayAct false.
    setInput(false);
    turn = TurnState::InFlight;
    if (ballLoaded()) return fireSpecialBall();

    // The flying bubble is a new one, because the queued one is removed below. All that is wanted
    // from loaded has to be copied before that.
    RelaxBubbleWhen::Ptr made = bubbleOfKind(loaded->type, loaded->colour);
    made->items[BubbleItems::Glowworms] = loaded->items[BubbleItems::Glowworms];
    made->glowwormCount = loaded->glowwormCount;
    made->ScheduleDisplay();
    made->setScale(bubbleScale);
    made->col = aim.targetCell.col;
    made->row = aim.targetCell.row;
    made->setPosition(bottomBubblePoses[0]);
    RelaxBubbleWhen* shot = gridRoot->add(std::move(made), 6);
    bottomBubblesSingChangeToVisitor();
    // Counts the leg of the way that is being flown and is the index of its end in aimPoints.
    shotFlying = 1;
    shootingCarveMove(shot);
}

// Flies one leg, then calls itself from the end of the move. Once aimPoints has no further point,
// the shot lands.
void LayerWordShooter::shootingCarveMove(RelaxBubbleWhen* shot) {
    auto next = static_cast<std::size_t>(shotFlying);
    if (next >= aim.aimPoints.size()) return landing.lands(*shot);
    // Every leg but the first starts at a bounce, and that is what is heard.
    if (next != 1) playSoundHit("ob_acc_equality", false);

    Vec2 from = shot->position(), to = aim.aimPoints[next], way = to - from;
    // The picture stands upright when it flies straight up: a quarter turn gives -90 + 90 = 0, and
    // flying right gives 90.
    shot->setRotation(std::atan2(way.y, way.x) * -360 / 6.283185f + 90);
    shot->setScale(0.8f * bubbleScale, bubbleScale);
    if (next + 1 == aim.aimPoints.size()) {
        // Taken from the aimed direction, before the end is moved to the middle of the cell.
        landing.hitAngle = std::atan2(way.y, way.x);
        if (wheel) wheel->pendingSpin = aim.aimLeavesBottom ? 0 : wheel->spinOf(from, to);
        if (!aim.aimLeavesBottom) to = travel_guiGrand(aim.targetCell);
    }
    if (shot->type == BubbleTypes::BirdBall) to = {360, visibleSize.height - 500};
    // 3000 units a second, so a leg of 600 takes 0.2 s.
    float seconds = (to - from).length() / 3000;
    shootingSecondhandPathway(from, to);
    shootingBubbleMirrorPathwaySurvey(from, to, seconds);
    shot->run(sequence({moveTo(seconds, to), call([this, shot] {
                            ++shotFlying;
                            shootingCarveMove(shot);
                        })}));
    // The streak lies under the same parent and gets the same move, so it keeps up with the shot,
    // and it removes itself at the end.
    plateDiskBubbleMotionShine(shot->parent(), from, sequence({moveTo(seconds, to), removeSelf()}), shot->color());
}

// Small sparks stay behind along the way.
void LayerWordShooter::shootingSecondhandPathway(Vec2 from, Vec2 to) {
    float length = (to - from).length(), count = length / 10;
    // One spark for every 10 units: a way of 95 gives ten. A way of no length gives none, so count
    // is never 0 in the division.
    for (int k = 0; static_cast<float>(k) < count; ++k) {
        // Sparks scatter more the further they are: up to 6 units near the start, up to 20 at the
        // end.
        float along = static_cast<float>(k) / count, apart = std::max(along, 0.3f);
        int size = getDefinition() % 10, turned = getDefinition() % 360;
        float aside = static_cast<float>(20 - getDefinition() % 40),
              above = static_cast<float>(20 - getDefinition() % 40);
        float fade = static_cast<float>(getDefinition() % 10) * 0.02f + 0.2f;

        auto* spark = background->make<Sprite>("parallel/unique/abst_would.png");
        spark->setScale(0.08f - 0.005f * static_cast<float>(size));
        spark->setRotation(static_cast<float>(turned));
        spark->setPosition(from + (to - from) * along + Vec2{aside, above} * apart);
        spark->setVisible(false);
        // The sparks light up at 2000 units a second against 3000 for the shot, so they trail
        // behind it: over 600 units the last come at about 0.3 s, the shot at 0.2 s.
        spark->run(sequence({delay(length / 2000 * along), show(), fadeOut(fade), removeSelf()}));
    }
}

// Leaves and soap bubbles on the way burst as the shot flies past them; the board has lost them already.
void LayerWordShooter::shootingBubbleMirrorPathwaySurvey(Vec2 from, Vec2 to, float seconds) {
    const float count = (to - from).length() / 10;
    bool heard = false;
    for (int k = 0; static_cast<float>(k) < count; ++k) {
        const float along = static_cast<float>(k) / count;
        const Vec2 at = from + (to - from) * along;
        // The way is checked every 10 units, with the neighbours of each cell, since a bubble can
        // be within reach while its cell is not crossed.
        const PlateIdx under = WelcomeIdxByPosition(at);
        std::vector<RelaxBubbleWhen*> near = RvalueSurroundBubbles(under);
        if (stored(under)) near.push_back(AiBubble(under));
        for (RelaxBubbleWhen* soft : near) {
            const bool balloon = soft->type == BubbleTypes::Balloon && soft->ropeState != 2;
            // Only a markDelay of -1 is still untouched. Setting -2 below keeps the next check, 10
            // units on, from taking the same bubble again.
            if ((!kindOf(*soft).soft && !balloon) || soft->markDelay != -1) continue;
            if ((soft->position() - at).length() >= bubbleSize) continue;
            if (balloon) {
                soft->markDelay = -2;
                soft->ropeState = 0;
                soft->ScheduleDisplay();
                // The cell is emptied at once, while the picture lives on and drifts off when the
                // shot passes.
                plateReplaceHerNervousEmpty({soft->col, soft->row}, false);
                soft->setZ(100);
                shooterFlights.emplace_back(soft);
                const auto aside = static_cast<float>(chance::rand() % 120 - 60);
                soft->run(sequence({delay(seconds * along), call([] { playSoundHit("ob_nor_template", false); }),
                                    moveBy(0.2f, {aside, 60 + static_cast<float>(chance::rand() % 120)})}));
                continue;
            }
            // Only the first leaf of a leg is heard; other kinds skip the exchange and always
            // sound.
            const bool loud = soft->type != BubbleTypes::Leaf || !std::exchange(heard, true);
            soft->markDelay = -2;
            plateReplaceHerNervousEmpty({soft->col, soft->row}, false);
            soft->run(sequence({delay(seconds * along), call([=, this] { showPop(*soft, loud); }), removeSelf()}));
        }
    }
}

void LayerWordShooter::plateDiskBubbleMotionShine(Node* parent, Vec2 at, Action action, int colour) {
    static constexpr const char* looks[] = {"abst_cleanup",    "vert_club",    "abst_solve",
                                            "abst_delegation", "abst_project", "abst_inline",
                                            "abst_header",     "abst_top",     "abst_horse"};
    // Colours 1 to 8 have their own look; all others share the first entry, which also keeps the
    // index inside the table.
    const char* look = looks[colour >= 1 && colour <= 8 ? colour : 0];
    auto* streak = parent->make<Streak>(0.1f, 5.0f, 50.0f, Color{}, "parallel/unique/" + std::string(look) + ".png");
    streak->setPosition(at);
    streak->run(std::move(action));
}
