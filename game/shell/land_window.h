// The screen as a window onto a land that is larger: what lies behind the home map. One finger moves it, and it glides
// on; two fingers zoom it. Its buttons are plain nodes, since the window knows a press from a finger that moves on.
#pragma once

#include "engine/node.h"
#include "game/shell/at_rest.h"

#include <functional>
#include <vector>

class LandWindow : public engine::Node {
public:
    ~LandWindow() override;

protected:
    explicit LandWindow(float smallest = 1, float largest = 1);

    virtual bool holdsStill() const { return mapShows; }
    virtual void seen(const engine::Rect& /*inTheLand*/) {}  // it has moved
    virtual void tappedBeside() {}                           // no button, and the finger did not move
    virtual void hurried() {}                                // a tap while the map shows something
    virtual void showPress(engine::Node& button, bool down);

    void slideTo(engine::Vec2 place);  // as far as the land reaches
    static engine::Size screenSize();
    engine::Vec2 reachable(engine::Vec2 place) const { return reachable(place, zoom_->scaleX()); }
    engine::Vec2 reachable(engine::Vec2 place, float zoom) const;

    struct Pressed {
        engine::Node* node;
        std::function<void()> act;                          // none: it only covers the buttons behind it
        std::function<void(engine::Vec2 by)> carried = {};  // it goes with a finger that moves on
        std::function<void()> dropped = {};                 // where the finger lifts
    };
    std::vector<Pressed> buttons_;  // the first one that is hit feels the finger
    engine::Node* zoom_;            // in the middle of the screen
    engine::Node* content_;         // below it, with the land's middle as its own point
    engine::Size landSize_;
    // So far beyond the land one can look, on the screen: below its bars and its icons.
    float roomAbove_ = 0, roomBelow_ = 0, roomBeside_ = 0;

private:
    void press(const engine::Touch& touch);
    void move(const engine::Touch& touch);
    void lift(const engine::Touch& touch, bool acts);
    engine::Node* buttonAt(engine::Vec2 point);
    const Pressed* pressedRow() const;
    void letGo();
    void update(float dt) override;

    struct Finger {
        int id;
        engine::Vec2 at, start;
        bool moved = false;
    };
    std::vector<Finger> fingers_;
    engine::Handle<engine::Node> pressed_;
    bool carries_ = false;  // what is pressed
    engine::Vec2 speed_;
    float smallest_, largest_;  // how near the land can be
    static inline LandWindow* newest_ = nullptr;
    engine::Handle<engine::Node> below_;  // the one that was the newest before
};
