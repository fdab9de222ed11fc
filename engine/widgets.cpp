/*
 * Keeps a button's picture in step with its state and turns a bar's percentage into the visible
 * part of its sprite.
 */
#include "engine/widgets.h"

#include "engine/label.h"

#include <algorithm>

namespace engine {

Button::Button() { setTouchEnabled(true); }

void Button::setPictures(std::string_view normal, std::string_view pressed, std::string_view disabled) {
    normal_ = normal;
    pressed_ = pressed;
    disabled_ = disabled;
    showPressed(false);
}

void Button::setEnabled(bool enabled) {
    enabled_ = enabled;
    showPressed(false);
    for (const auto& child : children())
        if (auto* label = dynamic_cast<Label*>(child.get())) label->setOutlineGrey(!enabled);
}

// A disabled button is hit nowhere, so the touch router finds no press for it.
bool Button::hit(Vec2 world) const { return enabled_ && Sprite::hit(world); }

void Button::showPressed(bool pressed) {
    // Disabled outranks pressed, and a state without a picture of its own falls back to the normal
    // one.
    const std::string& special = !enabled_ ? disabled_ : pressed ? pressed_ : normal_;
    const std::string& shown = special.empty() ? normal_ : special;
    if (!shown.empty() && shown != picture()) setPicture(shown);
}

void Bar::setPercent(float percent) {
    percent_ = percent;
    setShownPart(std::clamp(percent, 0.0f, 100.0f) / 100);
}

Action Bar::percentTo(float seconds, float percent) const {
    return change(seconds, [percent](Node& node) {
        auto* bar = dynamic_cast<Bar*>(&node);
        // The start is read when this outer function runs, not in percentTo(): from 20 to 80, part
        // 0.5 sets 50.
        return [bar, percent, from = bar ? bar->percent() : 0](Node&, float part) {
            if (bar) bar->setPercent(from + (percent - from) * part);
        };
    });
}

}  // namespace engine
