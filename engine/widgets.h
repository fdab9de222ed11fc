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
    bool hit(Vec2 world) const override;

private:
    void showPressed(bool pressed) override;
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
    void setSize(Size size) override;
    Vec2 scrolled() const;  // how far from the start, counted up or to the left as the area moves
    float percent() const;  // 0 at the start, 100 at the end
    void jumpToPercent(float percent);
    Action scrollToPercent(float seconds, float percent, bool eased = true) const;  // an action for this view
    void onScroll(std::function<void()> moved);

    void visit(Painter&, const Transform&, Color) const override;
    void update(float dt) override;

private:
    friend class TouchRouter;
    bool horizontal() const { return horizontal_; }
    bool held() const { return held_; }
    bool scrolls() const { return range() > 0; }
    float speed() const { return std::fabs(speed_); }
    void grabbed();
    void dragged(Vec2 by);
    void released();

    float along(Size size) const { return horizontal_ ? size.width : size.height; }
    float range() const { return along(inner_->size()) - along(size()); }
    float beyond() const;  // how far it was pulled over an end
    void arrange();
    void place(float way);
    void follow(float dt);

    Node* inner_;
    Size wanted_;
    std::shared_ptr<const std::function<void()>> moved_;
    float way_ = 0, speed_ = 0, pulled_ = 0;
    bool horizontal_ = false, held_ = false;
};

}  // namespace engine
