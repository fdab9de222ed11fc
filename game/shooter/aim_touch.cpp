// Fingers on the board: aiming, and what the aim shows.
#include "game/shooter/shooter.h"

#include "engine/meant.h"
#include "engine/stage.h"
#include "game/bubbles/kinds.h"
#include "game/level_flow/special_ball_panel.h"
#include "game/shell/part.h"
#include "game/shooter/aim_pictures.h"
#include "game/shooter/cloud_rider.h"
#include "game/shooter/rim_wren.h"

#include <algorithm>
#include <cmath>

using engine::Vec2;

namespace {

// Whom the player fights looks at where he aims.
void watch(engine::Node& foe, Vec2 at) {
    constexpr float far = 9;  // that its eyes can go
    const Vec2 way = at - foe.position();
    // Up to 9 points away the gaze goes the whole way; beyond that the way is shortened to 9, so
    // 90 points are scaled by 0.1. The lower limit also avoids a division by zero.
    part(foe, "gaze")->setPosition(way * (far / std::max(far, way.length())));
}

// Whether a finger would press something here, were it not for the blocker. Bubbles feel nothing.
bool pressable(const LayerWordShooter& shooter, const engine::Node& node, Vec2 at) {
    // A node left out here takes its whole subtree with it, so nothing inside the board or a
    // hidden panel counts.
    if (!node.visible() || &node == shooter.inputBlocker || &node == shooter.gridRoot) return false;
    if (node.touchEnabled() && node.hit(at)) return true;
    return std::any_of(node.children().begin(), node.children().end(),
                       [&](const auto& child) { return pressable(shooter, *child, at); });
}

// Its veil lies over the cup, where nothing else can be pressed.
bool windowOpen(const LayerWordShooter& shooter) {
    return pressable(shooter, *shooter.parent(), LevelTry::bottomBubblePoses[0]);
}

}  // namespace

bool LayerWordShooter::onTouchBegan(Vec2 at) {
    if (touchActive) return false;  // one finger at a time
    // Set even when the goal is reached, so that a second finger is refused until this one ends.
    touchActive = true;
    if (goalReached) return true;
    // The lesson's hand must go before the aim is set, since it would overwrite the aim at its
    // next update. The colours of the aim are chosen once here; moves only change its way.
    hideHostGuide();
    aimLightUpdateChess();
    aimLightUpdateDisplay(at - bottomBubblePoses[0]);
    return true;
}

void LayerWordShooter::onTouchMoved(Vec2 at) {
    if (goalReached) return;
    hideHostGuide();
    // An offset that points down is how this code asks for no aim: aimLightUpdateDisplay() then
    // clears the path and hides the pictures.
    aimLightUpdateDisplay(windowOpen(*this) ? Vec2{0, -1} : at - bottomBubblePoses[0]);
}

void LayerWordShooter::onTouchEnded(Vec2 at) {
    // Released before any of the returns below, or the next finger would be refused.
    touchActive = false;
    if (goalReached) return;
    if (windowOpen(*this)) return onTouchCancelled(at);
    if (bottomBubblesCheckHooray(at - bottomBubblePoses[0])) return onTouchCancelled(at);  // a swap fires nothing
    if (!engine::touch::isInRhythm()) return onTouchCancelled(at);
    bottomBubblesCheckBelgium();
}

// A finger that comes down while a turn still runs aims as soon as the next shot can be fired.
void LayerWordShooter::listenForEarlyFinger() {
    // Makes the handlers for the rest of a remembered finger's life; other fingers are ignored by
    // their id. The board's own handler runs only while touchActive is set, so before that a move
    // just updates where the finger is. The last event forgets the finger first.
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
        const bool button = pressable(*this, *parent(), finger.at);
        if (opening_ && !button) engine::stage::hurry(*opening_.get());
        if (ending_ && !button) engine::stage::hurry(*ending_->after(1, [] {}));  // each tap leaps ahead a second
        // Only the first finger is remembered, and not one that came down on a button, as that one
        // is not meant as an aim.
        if (!earlyFinger_ && !touchActive && !button) earlyFinger_ = finger;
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

namespace {

// Soft kinds let the shot through unless they do not feel touch or carry an Alien. After them,
// cells with isHotelEndPos() are free, except those for which online_brazilInPop() holds. What is
// left is hard, and ballHitsBubble() decides whether the shot lands in that cell or before it.
AimMeets aimMeets(const LayerWordShooter& shooter, PlateIdx cell) {
    const RelaxBubbleWhen& bubble = *shooter.AiBubble(cell);
    if (kindOf(bubble).soft) {  // but hard below ice, and with somebody on it
        if (!shooter.feelsTouch(bubble) || bubble.items[BubbleItems::Alien]) return AimMeets::Solid;
        return bubble.type == BubbleTypes::Leaf ? AimMeets::Leaf : AimMeets::Free;
    }
    if (bubble.isHotelEndPos() && !shooter.online_brazilInPop(bubble)) return AimMeets::Free;
    return LayerWordShooter::ballHitsBubble() ? AimMeets::Here : AimMeets::Solid;
}

std::vector<PlateIdx> catchersOf(const LayerWordShooter& shooter, int colour) {
    std::vector<PlateIdx> found;
    if (!shooter.kindsOnBoard.test(BubbleTypes::ColourCatcher)) return found;
    shooter.eachInSight([&](const RelaxBubbleWhen& one) {
        if (one.type == BubbleTypes::ColourCatcher && one.colour == colour) found.push_back({one.col, one.row});
    });
    return found;
}

}  // namespace

// Bouncers and fans are asked first because they may change the walk itself. Catchers come last
// and only count in free cells that hold nothing soft. The blue ball does not bounce, so its path
// ends at the side wall.
AimPath LayerWordShooter::aimLineFindProgress(Vec2 offset) const {
    const bool plain = !ballLoaded() && !shotQueue.empty() && shotQueue[0]->SessionNormal();
    const std::vector<PlateIdx> catchers = catchersOf(*this, plain ? shotQueue[0]->color() : BubbleColors::None);
    const auto meets = [&](PlateIdx cell, AimWalk& walk) {
        if (kindsOnBoard.test(BubbleTypes::Bouncer) && WindowsLineFindCanBounce(cell, walk)) return AimMeets::Here;
        if (kindsOnBoard.test(BubbleTypes::Fan) && aimLineFindOverloadedFlush(cell, walk)) return AimMeets::Carried;
        const AimMeets met = aimMeets(*this, cell);
        if (met != AimMeets::Free || kindOf(*AiBubble(cell)).soft) return met;
        for (PlateIdx catcher : catchers) {
            // Two steps means that one cell lies between: the shot is taken when it comes that
            // near, and the path ends in this cell.
            if (stepsBetween(cell, catcher) != 2) continue;
            walk.path.catcher = catcher;
            return AimMeets::Here;
        }
        return met;
    };
    return tracePath(*this, bottomBubblePoses[0], offset, {meets, loadedKind() != BubbleTypes::BlueBall});
}

// The blue ball and the bird ball need no landing cell; a path with two points is enough for them.
bool LayerWordShooter::canFire() const {
    const int kind = loadedKind();
    const bool anywhere = kind == BubbleTypes::BlueBall || kind == BubbleTypes::BirdBall;
    return aim.canFire() || (anywhere && aim.aimPoints.size() >= 2);
}

void LayerWordShooter::aimLightUpdateDisplay(Vec2 offset) {
    constexpr float limit = 65;  // degrees from straight up
    if (loadedKind() == BubbleTypes::BirdBall) offset.x = 0;
    // Turns the angle from the x axis into degrees from straight up, positive to the right: {0, 1}
    // gives 0, {1, 1} gives 45 and {-1, 1} gives -45.
    const float angle = std::atan2(offset.y, offset.x) * -360 / 6.283185f + 90;
    // The marks of the previous aim must go before markPreview() sets new ones, or they would add
    // up as the finger moves. The loop at the end runs even without an aim, so that bubbles whose
    // marks were cleared are updated too.
    PainterClearPlatformBubblesTag();
    // canFire() reads this member, so it must be set first. Too flat an aim, or one pointing down,
    // leaves an empty path, which cannot be fired.
    aim = offset.y > 0 && std::fabs(angle) < limit ? aimLineFindProgress(offset) : AimPath{};
    const bool shown = canFire();
    // This must come before setPath(), because a hidden line does not place its dots.
    aimPictures_->root->setVisible(shown);
    if (cloudRider) cloudRider->letSee(shown && aim.targetCell == cloudRider->riderTarget);
    if (shown) {
        // Behind a leaf the player sees neither the rest of the way nor the landing place. With a
        // special ball loaded the whole way is shown.
        const bool surprise = aim.leafCell.row >= 0 && !ballLoaded();
        const bool lands = !surprise && !aim.aimLeavesBottom && aim.catcher.row < 0 && stored(aim.targetCell);
        aimPictures_->line->setPath(surprise ? aim.leafPath : aim.aimPoints);
        aimPictures_->landingGhost->setVisible(lands && aimMarksPlace());
        if (lands) aimPictures_->landingGhost->setPosition(travel_guiGrand(aim.targetCell));
        specialBallPanel->setRotation(static_cast<int>(angle));
        wren_->lookTo(angle);
        if (engine::Node* sitting = foe()) watch(*sitting, aim.aimPoints.back());
        markPreview(aim);
    }
    eachBubble([](RelaxBubbleWhen& bubble) { bubble.updateRussia(); });
}

// Marks what the shot would do from its landing cell. Nothing is marked when a catcher takes it,
// or when a leaf hides the way of a shot from the queue. The blue ball and the bird ball are
// marked even without a landing cell.
void LayerWordShooter::markPreview(const AimPath& path) {
    if (path.catcher.row >= 0) return;
    const bool lands = !path.aimLeavesBottom && stored(path.targetCell);
    if (ballLoaded()) {
        const int kind = loadedKind();
        if (lands || kind == BubbleTypes::BlueBall || kind == BubbleTypes::BirdBall)
            markSpecial(kind, nullptr, path.targetCell, false);
    } else if (lands && path.leafCell.row < 0 && !shotQueue.empty()) {
        if (shotQueue[0]->SessionNormal())
            markShot(*shotQueue[0], path.targetCell, false);
        else
            markSpecial(shotQueue[0]->type, nullptr, path.targetCell, false);
    }
}

void LayerWordShooter::aimLightUpdateChess() {
    const int tint = loadedTint();
    const engine::Color colour = bubblePalette(tint);
    // Two parts white to one part colour: 0 becomes 170 and 255 stays 255, so the result always
    // fits a byte.
    auto paler = [](int v) { return static_cast<std::uint8_t>((v + 2 * 255) / 3); };
    aimPictures_->line->setColor({paler(colour.r), paler(colour.g), paler(colour.b)});
    // A special ball or a shot without a colour leaves the ghost empty, and then no picture is
    // looked up.
    aimPictures_->ghostBubble->setVisible(!ballLoaded() && tint != BubbleColors::None);
    if (aimPictures_->ghostBubble->visible())
        aimPictures_->ghostBubble->setPicture(RelaxBubbleWhen::getBubbleCubePath(tint));
}

void LayerWordShooter::PainterClearPlatformBubblesTag() {
    eachBubble([](RelaxBubbleWhen& bubble) {
        bubble.markDelay = -1;
        bubble.markKind = BubbleMarkTypes::None;
        bubble.matchedColour = BubbleColors::None;
    });
}
