// Buttons, bars and scroll views. Any node can be a button (Node::onTouch); these add a look.
#pragma once

#include "engine/sprite.h"

#include <functional>
#include <string>
#include <string_view>

namespace engine {

// A sprite with a picture for each state.
class Button : public Sprite {
public:
    Button();
    void setPictures(std::string_view normal, std::string_view pressed, std::string_view disabled);
    void setEnabled(bool enabled);  // disabled: feels nothing, shows its third picture
    bool enabled() const { return enabled_; }

private:
    friend class TouchRouter;
    void showState(bool pressed);
    std::string normal_, pressed_, disabled_;
    bool enabled_ = true;
};

// Shows 0 to 100 percent of its picture, from the left.
class Bar : public Sprite {
public:
    void setPercent(float percent);  // any number; drawn from 0 to 100
    float percent() const { return percent_; }
    Action percentTo(float seconds, float percent) const;  // an action for this bar, from what it shows now

private:
    float percent_ = 100;
};

// A window onto a larger inner area. A press on a button inside that turns into a drag is cancelled and scrolls.
// Children added to it, and looked up by name, are those of the inner area; so are children of the layout.
class ScrollView : public Node {
public:
    ScrollView();

    Node& inner() const { return *inner_; }
    void setInnerSize(Size size);
    void setHorizontal(bool horizontal);  // vertical at first
    Vec2 scrolled() const;                // how far the inner area has moved
    float percent() const;                // 0 at the start, 100 at the end
    void jumpToPercent(float percent);
    Action scrollToPercent(float seconds, float percent, bool eased = true) const;  // an action for this view
    void onScroll(std::function<void()> moved);

    void visit(Painter&, const Transform&, Color) const override;
    void update(float dt) override;

private:
    friend class TouchRouter;
    void dragged(Vec2 by);
    void released();
    void place(Vec2 offset);

    Node* inner_;
    std::function<void()> moved_;
    Vec2 speed_;
    bool horizontal_ = false, held_ = false;
};

}  // namespace engine
