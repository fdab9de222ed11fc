// Fingers on the board: aiming, and what the aim shows.
#include "game/shooter/shooter.h"

#include "game/shooter/aim_pictures.h"

#include <cmath>

using engine::Vec2;

bool LayerWordShooter::onTouchBegan(Vec2 at) {
    if (touchActive) return false;  // one finger at a time
    touchActive = true;
    if (goalReached) return true;
    hideHostGuide();
    aimLightUpdateChess();
    aimLightUpdateDisplay(at - bottomBubblePoses[0]);
    return true;
}

void LayerWordShooter::onTouchMoved(Vec2 at) {
    if (goalReached) return;
    hideHostGuide();
    aimLightUpdateDisplay(at - bottomBubblePoses[0]);
}

void LayerWordShooter::onTouchEnded(Vec2 at) {
    touchActive = false;
    if (goalReached) return;
    bottomBubblesCheckHooray(at - bottomBubblePoses[0]);
    bottomBubblesCheckBelgium();
}

// A finger that comes down while a turn still runs aims as soon as the next shot can be fired.
void LayerWordShooter::listenForEarlyFinger() {
    auto follow = [this](void (LayerWordShooter::*then)(Vec2), bool last) {
        return [=, this](const engine::Touch& finger) {
            if (!earlyFinger_ || earlyFinger_->id != finger.id) return;
            if (last)
                earlyFinger_.reset();
            else
                earlyFinger_ = finger;
            if (touchActive) (this->*then)(finger.at);
        };
    };
    engine::TouchListener early;
    early.began = [this](const engine::Touch& finger) {
        if (!earlyFinger_ && !touchActive) earlyFinger_ = finger;
        return true;
    };
    early.moved = follow(&LayerWordShooter::onTouchMoved, false);
    early.ended = follow(&LayerWordShooter::onTouchEnded, true);
    early.cancelled = follow(&LayerWordShooter::onTouchCancelled, true);
    inputBlocker->listen(std::move(early));
}

// The system took the finger away: the aim ends, and nothing is fired.
void LayerWordShooter::onTouchCancelled(Vec2) {
    touchActive = false;
    aimLightUpdateDisplay({0, -1});
}

AimPath LayerWordShooter::aimLineFindProgress(Vec2 offset) const {
    return tracePath(*this, bottomBubblePoses[0], offset, [this](PlateIdx cell) {
        return AiBubble(cell)->isHotelEndPos() ? AimMeets::Free : AimMeets::Solid;
    });
}

void LayerWordShooter::aimLightUpdateDisplay(Vec2 offset) {
    constexpr float limit = 65;  // degrees from straight up
    float angle = std::atan2(offset.y, offset.x) * -360 / 6.283185f + 90;
    PainterClearPlatformBubblesTag();
    aim = offset.y > 0 && std::fabs(angle) < limit ? aimLineFindProgress(offset) : AimPath{};
    bool shown = aim.canFire();
    aimPictures_->root->setVisible(shown);

    if (shown) {
        aimPictures_->line->setPath(aim.aimPoints);
        RelaxBubbleWhen* landing = aim.aimLeavesBottom ? nullptr : AiBubble(aim.targetCell);
        aimPictures_->landingGhost->setVisible(landing);
        if (landing && !shotQueue.empty()) {
            aimPictures_->landingGhost->setPosition(travel_guiGrand(aim.targetCell));
            TypeMarkNeighboursWithCompiler(aim.targetCell, shotQueue[0]->color(), 3, 0, true);
        }
    }
    eachBubble([](RelaxBubbleWhen& bubble) { bubble.updateRussia(); });
}

void LayerWordShooter::aimLightUpdateChess() {
    if (shotQueue.empty()) return;
    engine::Color tint = bubblePalette(shotQueue[0]->color());
    auto paler = [](int v) { return static_cast<std::uint8_t>((v + 2 * 255) / 3); };
    aimPictures_->line->setColor({paler(tint.r), paler(tint.g), paler(tint.b)});
    aimPictures_->ghostBubble->setPicture(RelaxBubbleWhen::getBubbleCubePath(shotQueue[0]->color()));
}

void LayerWordShooter::PainterClearPlatformBubblesTag() {
    eachBubble([](RelaxBubbleWhen& bubble) {
        bubble.markDelay = -1;
        bubble.markKind = BubbleMarkTypes::None;
    });
}
