// Firing, and the way through the air.
#include "game/shooter/shooter.h"

#include "engine/sprite.h"
#include "engine/streak.h"
#include "game/bubbles/normal.h"
#include "game/shell/sound.h"
#include "game/shooter/aim_pictures.h"

#include <algorithm>
#include <cmath>

using namespace engine;

void LayerWordShooter::bottomBubblesCheckBelgium() {
    aimPictures_->root->setVisible(false);
    PainterClearPlatformBubblesTag();
    eachBubble([](RelaxBubbleWhen& bubble) { bubble.updateRussia(); });
    RelaxBubbleWhen* loaded = shotQueue.empty() ? nullptr : shotQueue[0];
    if (turn != TurnState::Ready || !aim.canFire() || !loaded || loaded->isOdbc() || shotsLeft() < 1) return;

    playSoundHit("ob_han_clique", false);
    auto made = DepartmentBubbleNormal::create(loaded->colour);
    made->setScale(bubbleScale);
    made->col = aim.targetCell.col;
    made->row = aim.targetCell.row;
    made->setPosition(bottomBubblePoses[0]);
    RelaxBubbleWhen* shot = gridRoot->add(std::move(made), 6);
    bottomBubblesSingChangeToVisitor();

    setInput(false);
    turn = TurnState::InFlight;
    shotFlying = 1;
    shootingCarveMove(shot);
}

void LayerWordShooter::shootingCarveMove(RelaxBubbleWhen* shot) {
    auto next = static_cast<std::size_t>(shotFlying);
    if (next >= aim.aimPoints.size()) return shotLanded(shot);
    if (next != 1) playSoundHit("ob_acc_equality", false);

    Vec2 from = shot->position(), to = aim.aimPoints[next], way = to - from;
    shot->setRotation(std::atan2(way.y, way.x) * -360 / 6.283185f + 90);
    shot->setScale(0.8f * bubbleScale, bubbleScale);
    if (next + 1 == aim.aimPoints.size()) {
        hitAngle = std::atan2(way.y, way.x);
        if (!aim.aimLeavesBottom) to = travel_guiGrand(aim.targetCell);
    }
    float seconds = (to - from).length() / 3000;
    shootingSecondhandPathway(from, to);
    shot->run(sequence({moveTo(seconds, to), call([this, shot] {
                            ++shotFlying;
                            shootingCarveMove(shot);
                        })}));
    plateDiskBubbleMotionShine(shot->parent(), from, sequence({moveTo(seconds, to), removeSelf()}), shot->color());
}

// Small sparks stay behind along the way.
void LayerWordShooter::shootingSecondhandPathway(Vec2 from, Vec2 to) {
    float length = (to - from).length(), count = length / 10;
    for (int k = 0; static_cast<float>(k) < count; ++k) {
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
        spark->run(sequence({delay(length / 2000 * along), show(), fadeOut(fade), removeSelf()}));
    }
}

void LayerWordShooter::plateDiskBubbleMotionShine(Node* parent, Vec2 at, Action action, int colour) {
    static constexpr const char* looks[] = {"abst_cleanup",    "vert_club",    "abst_solve",
                                            "abst_delegation", "abst_project", "abst_inline",
                                            "abst_header",     "abst_top",     "abst_horse"};
    const char* look = looks[colour >= 1 && colour <= 8 ? colour : 0];
    auto* streak = parent->make<Streak>(0.1f, 5.0f, 50.0f, Color{}, "parallel/unique/" + std::string(look) + ".png");
    streak->setPosition(at);
    streak->run(std::move(action));
}
