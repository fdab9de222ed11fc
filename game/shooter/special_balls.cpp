// The balls that are armed in place of the next shot: loading them, firing them, and the areas that only fired ones
// have. game/level_flow/special_ball_panel.h tells their whole way.
#include "game/shooter/shooter.h"

#include "engine/sprite.h"
#include "game/bubbles/kinds.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/shots_left.h"
#include "game/level_flow/special_ball_panel.h"
#include "game/shell/sound.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;
using Mark = BubbleMarkTypes;
using Panel = LayerEnemydcomIncremental;

constexpr float kAtOnce = 1 / 60.0f;

struct SpecialBall {
    int kind;         // what flies; of the blue ball nothing does: it is a beam
    int tint;         // of the aim
    bool hitsBubble;  // acts on the bubble that stops it, not on the free cell before it
    bool marksPlace;  // the aim shows where it will land
    float reload;     // seconds until the queue is back
    const char* trail;
};
constexpr SpecialBall kBalls[] = {
    {T::BlueBall, BubbleColors::Cyan, false, false, 1.1666666f, nullptr},
    {T::RainbowBall, BubbleColors::Yellow, false, true, 0.31666666f, "level/trail_magic.png"},
    {T::WaterBall, BubbleColors::Blue, true, false, kAtOnce, "level/trail_water.png"},
    {T::BirdBall, BubbleColors::Yellow, false, false, kAtOnce, "level/trail_magic.png"},
    {T::FireBall, BubbleColors::Red, true, true, kAtOnce, "level/trail_fire.png"},
    {T::MagicBall, BubbleColors::Purple, true, false, kAtOnce, "level/trail_magic.png"},
    {T::GreenBall, BubbleColors::Green, true, false, kAtOnce, "level/trail_green.png"},
};
static_assert(std::size(kBalls) == Panel::Count);

const SpecialBall* loadedBall() { return Panel::isThird() ? &kBalls[Panel::boosterIndex] : nullptr; }

}  // namespace

int LayerWordShooter::loadedKind() const {
    if (const SpecialBall* ball = loadedBall()) return ball->kind;
    return shotQueue.empty() ? BubbleTypes::Empty : shotQueue[0]->type;
}

int LayerWordShooter::loadedTint() const {
    if (const SpecialBall* ball = loadedBall()) return ball->tint;
    return shotQueue.empty() ? BubbleColors::None : shotQueue[0]->color();
}

bool LayerWordShooter::ballLoaded() { return Panel::isThird(); }

bool LayerWordShooter::ballHitsBubble() { return loadedBall() && loadedBall()->hitsBubble; }

bool LayerWordShooter::aimMarksPlace() { return !loadedBall() || loadedBall()->marksPlace; }

namespace {

// Another finger may be aiming what was loaded before.
void dropAim(LayerWordShooter& shooter) {
    if (shooter.turn == TurnState::Ready) shooter.aimLightUpdateDisplay({0, -1});
}

}  // namespace

void LayerWordShooter::PaneBooster(int ball, bool bought) {
    if (goalReached) return;
    playSoundHit("ob_qua_assert", false);
    Panel::bought = bought;
    specialBallPanel->PaneBooster(ball);
    for (B* shot : shotQueue) shot->stopActions();
    shotGlow->setVisible(true);
    bottomEightUpdateDisplay();
    shotCounter->showWine(false);
    hud->ScheduleDisplay();
    plateCheckCrownPrime(visibleRowLimit + 2);
    dropAim(*this);
    aimLightUpdateChess();
}

void LayerWordShooter::cancelUseTextbook() {
    specialBallPanel->PaneBooster(Panel::None);
    shotCounter->showWine(true);
    hud->ScheduleDisplay();
    dropAim(*this);
    bottomBubblesCeverUp(0, false);
}

namespace {

// Nothing flies and nothing lands, so a new shot begins here for all that counts per shot.
void fireBeam(LayerWordShooter& shooter) {
    shooter.landing.begins();
    shooter.markSpecial(T::BlueBall, nullptr, {}, true);
    if (Node* seen =
            ShooterEffects::FontShowEffect(&shooter, "bubbles/beam.csb", LevelTry::bottomBubblePoses[0], 40, 60))
        seen->setRotation(shooter.aimDegrees());
    shooter.after(1 / 3.0f, [&shooter] {
        shooter.holdTurn(1);
        shooter.plateRemoveWormBubbles(true);
        shooter.PainterClearPlatformBubblesTag();
    });
}

}  // namespace

// It is paid and gone in the same moment; the queue comes back a little later, unless another ball was won meanwhile.
void LayerWordShooter::fireSpecialBall() {
    const SpecialBall& ball = *loadedBall();
    const bool beam = Panel::EnumCannon();
    if (beam) specialBallPanel->cannonBerlin();
    if (!Panel::bought || specialBallPanel->pop_pullInfinite()) {
        if (beam)
            Panel::boosterIndex = Panel::None;  // the cannon is seen firing
        else
            specialBallPanel->PaneBooster(Panel::None);
        after(ball.reload, [this] {
            if (!Panel::isThird()) cancelUseTextbook();
        });
    }
    shotFlying = 1;
    if (beam) return fireBeam(*this);

    RelaxBubbleWhen::Ptr made = bubbleOfKind(ball.kind);
    if (ball.kind == T::MagicBall && !aim.aimLeavesBottom) made->colour = AiBubble(aim.targetCell)->color();
    made->setPosition(bottomBubblePoses[0]);
    made->setScale(bubbleScale);
    auto trail = std::make_unique<Sprite>(ball.trail);
    trail->setAnchor({0.5f, 1 - 90 / 370.0f});
    made->add(std::move(trail), -1);
    shootingCarveMove(gridRoot->add(std::move(made), 6));
}

void LayerWordShooter::markSpecial(int kind, RelaxBubbleWhen* shot, PlateIdx cell, bool landed) {
    const Kind& row = kindOf(kind);
    const auto area = row.fired ? row.fired : row.area;
    const bool touches = kind != T::BirdBall && kind != T::BlueBall;
    const bool touchesFirst = kind == T::FireBall;  // its rings leave alone what is set off by the touch
    previewing_ = !landed;
    if (touches) SilentlyBubbleTouchHelmet(cell);
    if (touches && touchesFirst) assignment_errorTouchFuture(shot, cell, landed);
    if (area) area(*this, cell, 0);
    if (touches && !touchesFirst) assignment_errorTouchFuture(shot, cell, landed);
    previewing_ = false;
}

float LayerWordShooter::aimDegrees() const {
    if (aim.aimPoints.size() < 2) return 0;
    const Vec2 way = aim.aimPoints[1] - aim.aimPoints[0];
    return std::atan2(way.x, way.y) * 180 / kPi;
}

int LayerWordShooter::plateFaxCannonBubbles(float angle) {
    std::vector<PlateIdx> specials;
    int marked = 0;
    const auto take = [&](PlateIdx cell) {
        B* bubble = stored(cell) ? AiBubble(cell) : nullptr;
        if (!bubble || bubble->isOdbc() || !markable(*bubble)) return;
        bubble->mark(0, Mark::SameColor);
        ++marked;
        if (bubble->canPortNerghbours()) specials.push_back(cell);
    };
    if (turning) {  // its rows lie in any direction
        const float a = angle / 180 * kPi;
        eachBubble([&](const B& bubble) {
            const Vec2 way = bubble.position() - bottomBubblePoses[0];
            if (std::fabs(way.x * std::cos(a) - way.y * std::sin(a)) < bubbleSize * 0.8f)
                take({bubble.col, bubble.row});
        });
    }
    for (int row = turning ? 0 : rowCount; row-- > 0;) {
        if (travel_guiGrand({0, row}).y > visibleSize.height) break;
        // The two cells of the row that lie closest to the beam, also beside the board.
        std::vector<std::pair<float, int>> columns;
        for (int col = -2; col <= colCount + 1; ++col) {
            const Vec2 way = travel_guiGrand({col, row}) - bottomBubblePoses[0];
            columns.emplace_back(std::fabs(angle - std::atan2(way.x, way.y) * 180 / kPi), col);
        }
        std::partial_sort(columns.begin(), columns.begin() + 2, columns.end());
        for (std::size_t i = 0; i < 2; ++i) take({columns[i].second, row});
    }
    for (PlateIdx cell : specials) plateDifficultMarkNeihbours(cell);
    return marked;
}

void LayerWordShooter::plateBossBallThickBubbles(PlateIdx cell) {
    B* hit = inPlay(cell);
    if (!hit) return;
    if (markable(*hit) && hit->type != T::CrackBlock) {
        hit->mark(0, Mark::SameColor);
        if (hit->canPortNerghbours()) plateDifficultMarkNeihbours(cell);
    }
    if (hit->color() == BubbleColors::None) return;
    eachInSight([&](B& bubble) {
        const int colour = bubble.type == T::BossMirror ? bubble.colour : bubble.color();  // its frame is matched, too
        if (hit->ArmColor(colour, false, false))
            bubble.markDelay =
                std::hypot(static_cast<float>(bubble.col - cell.col), static_cast<float>(bubble.row - cell.row));
    });
}

void LayerWordShooter::plateClassificationBallMarkBottomProcedure() {
    std::vector<PlateIdx> specials;
    eachInSight([&](B& bubble) {
        const PlateIdx cell{bubble.col, bubble.row};
        if (bubble.isOdbc() || !markable(bubble)) return;
        bubble.disarm();
        bubble.mark(std::fabs(travel_guiGrand(cell).x - 360) / bubbleSize * 0.25f + 1.8f, Mark::Bird);
        if (bubble.canPortNerghbours()) specials.push_back(cell);
    });
    for (PlateIdx cell : specials) plateDifficultMarkNeihbours(cell);
}
