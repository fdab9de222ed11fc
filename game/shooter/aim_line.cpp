/*
 * Strings dots along a bent line and moves them on with every frame, reusing its sprites and
 * hiding those that a shorter line leaves over.
 */
#include "game/shooter/aim_line.h"

#include <algorithm>
#include <cmath>

using namespace engine;

AimLine::AimLine() { setUpdating(true); }

void AimLine::setPath(const std::vector<Vec2>& points) {
    points_.assign(points.begin(), points.begin() + static_cast<long>(std::min<std::size_t>(points.size(), 5)));
    // Places the dots at once without moving them on. It does nothing while the line is hidden, so
    // the line must be shown before it gets its path.
    update(0);
}

void AimLine::update(float dt) {
    constexpr float spacing = 30, speed = 60;  // points, points a second
    if (!visibleInTree()) return;
    // After one spacing each dot stands where the one before it stood, so starting over is not
    // seen.
    run_ = std::fmod(run_ + dt * speed, spacing);

    float whole = 0;
    for (std::size_t i = 1; i < points_.size(); ++i) whole += (points_[i] - points_[i - 1]).length();

    std::size_t used = 0;
    float done = 0, next = 1.5f * spacing + run_;  // the first dot clears the loaded shot
    for (std::size_t i = 1; i < points_.size(); ++i) {
        Vec2 from = points_[i - 1], way = points_[i] - from;
        float length = way.length();
        // Both distances count from the start of the line, so the spacing carries on around
        // corners. A piece without length gets no dot, which also keeps the division below from
        // meeting zero.
        for (; next < done + length; next += spacing, ++used) {
            if (used == dots_.size()) dots_.push_back(make<Sprite>("level/aim_dot.png"));
            float far = next / std::max(whole, 600.0f);  // they shrink and fade on their way
            dots_[used]->setVisible(true);
            dots_[used]->setPosition(from + way * ((next - done) / length));
            dots_[used]->setScale(1 - 0.4f * far);
            dots_[used]->setOpacity(static_cast<int>(255 * (1 - 0.5f * far)));
        }
        done += length;
    }
    for (; used < dots_.size(); ++used) dots_[used]->setVisible(false);
}
