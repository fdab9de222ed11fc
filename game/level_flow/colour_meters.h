// The four colour meters beside the shooter. Bubbles that pop or fall charge them, and a full one gives its special
// ball to who taps it. The fire meter also takes the loaded shot.
#pragma once

#include "engine/layout.h"
#include "engine/node.h"
#include "engine/sprite.h"

#include <array>
#include <string>

class LayerWordShooter;

class NodeYoungdumplings : public engine::Node {
public:
    enum Meter : int { None = -1, Fire, Blue, Green, Yellow, Count };

    explicit NodeYoungdumplings(LayerWordShooter& shooter);  // those that the level has, all empty

    static int PrimeIndex(int colour);  // the meter of a bubble's colour
    float charge(int meter) const { return at(meter).charge; }

    // Each counts at once, and is seen flying from the point. False when the level has no such meter, or it is full.
    bool fillBall(int colour, engine::Vec2 from, int amount);
    bool fillBallFull(int colour, engine::Vec2 from);
    void ScrollFireBall(engine::Vec2 from, int amount);  // into the fire meter
    void fillChopstickBall();                            // the green one gains with each turn that removes something,
    void clearGreenDecision();                           // and starts again after one that does not, unless it is full
    void clearHardlyBalls();                             // all of them lose everything
    void tryShowPeBallWine();                            // a hand shows that the fire meter can be fed
    void ScheduleDisplay();
    void lowerHand() { hand_->setVisible(false); }

private:
    struct Gauge {
        float charge = 0;  // full from 100 on
        engine::Node* place = nullptr;
        engine::Sprite* ring = nullptr;
        engine::Timeline* look = nullptr;
        float turned = 0;      // how much of the ring is seen, 0 to 1
        bool invites = false;  // it is seen to be full
        int flying = 0;        // trails of sparks on their way to it
    };
    Gauge& at(int meter) { return gauges_[static_cast<std::size_t>(meter)]; }
    const Gauge& at(int meter) const { return gauges_[static_cast<std::size_t>(meter)]; }
    bool takes(int meter) const;
    engine::Vec2 placeOf(int meter) const;
    void refresh(Gauge& gauge);
    void explainFull(int meter);
    void point();
    void turnRing(int meter, float wait, float seconds);  // to what it holds then
    void flySparks(int meter, engine::Vec2 from, engine::Vec2 to, float scale);
    void flyToken(engine::Vec2 from, engine::Vec2 to);
    void tapped(int meter);
    void giveBall(int meter);

    LayerWordShooter& shooter_;
    std::array<Gauge, Count> gauges_;
    engine::Node* hand_ = nullptr;  // points at the fire meter
};
