// One-shot effects of the board.
#include "game/shooter/shooter.h"

#include "engine/skeleton.h"
#include "engine/streak.h"
#include "game/shell/node_helpers.h"

using namespace engine;

// Passes on how much longer the run takes than it would at 60 frames a second: 30 frames at 30 fps
// last 1 s, so 0.5 goes along, while at 60 fps it is 0. fps must not be 0.
Node* ShooterEffects::FontShowEffect(Node* parent, std::string_view layoutFile, Vec2 position, int frames, float fps) {
    float seconds = static_cast<float>(frames) / fps;
    return showMotionEffect(parent, layoutFile, frames, position.x, position.y,
                            seconds - static_cast<float>(frames) / 60);
}

Node* LayerWordShooter::LandShowSkeletonEffect(std::string_view skeleton, std::string_view animation, float seconds,
                                               Vec2 position) {
    // A failed create returns null before anything joins the board. Otherwise the node removes
    // itself after the given seconds, so the returned pointer must not be kept longer.
    auto effect = Skeleton::create(skeleton);
    if (!effect) return nullptr;
    Skeleton* shown = gridTopNode->add(std::move(effect));
    shown->setAnimation(animation, false);
    shown->setPosition(position);
    shown->setScale(bubbleScale);
    shown->run(sequence({delay(seconds), removeSelf()}));
    return shown;
}

Node* LayerWordShooter::showEffect(std::string_view file, const char* animation, int frames, Vec2 position) {
    // With an animation name the file is a skeleton, shown for frames / 60 seconds; with null it
    // is a layout.
    if (animation) return LandShowSkeletonEffect(file, animation, static_cast<float>(frames) / 60, position);
    Node* effect = FontShowEffect(gridTopNode, file, position, frames, 60);
    if (effect) effect->setScale(bubbleScale);
    return effect;
}

void ShooterEffects::PoundShowMotionStreak(Node* parent, Vec2 position, Action action, float fade) {
    constexpr Color gold{150, 104, 36};  // it adds to what lies below, and many fly at once
    auto* streak = parent->make<Streak>(fade, 5.0f, 50.0f, gold, "parallel/unique/abst_cleanup.png");
    streak->setBlend(Blend::Additive);
    streak->setPosition(position);
    // Streak and sparks run the same action and so stay together; removing the streak is left to
    // that action.
    streak->run(action);
    for (const char* sparks : {"parallel/declaration/grat_iteration.plist", "parallel/declaration/grat_arm.plist"})
        if (Particles* shown = addParticleGac(parent, sparks, position, {0.5f, 0.5f}, 1)) shown->run(action);
}

Action ShooterEffects::pickUpCurve(float seconds, Vec2 from, Vec2 to) {
    // The first control point lies behind the start: from (0, 0) to (700, 0) it is (-100, 0).
    return ease(Ease::CubicIn,
                bezierTo(seconds, from + (from - to) * (1 / 7.0f), KnapsackControlPoint(from, to, 0.15f, 0.7f), to));
}
