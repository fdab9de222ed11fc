// One run of the Winter Leap: ledges of ice glide in from the left, and the panda has to be above each of them when it
// comes below him. It knows nothing of screens, tickets or prizes; positions count from the ledge under him, before the
// tower sinks.
#pragma once

#include <array>

class LeapRun {
public:
    static constexpr int kTop = 30;           // the highest ledge
    static constexpr float kStep = 0.009f;    // seconds
    static constexpr float kHigher = 80;      // from one ledge to the next
    static constexpr float kLeadIn = 4.083f;  // seconds before the first ledge sets off
    enum State { Starting, Playing, Fallen, Arrived };
    enum Event { Nothing, Landed, Wobbled, Fell };  // he wobbles when he has only just caught the ledge

    explicit LeapRun(int from) : ledge_(from), from_(from) {}

    Event step();
    bool jump();    // false: he is in the air, or has not come to rest
    void goesOn();  // after something lay over it: whoever stands has time to look before the next ledge comes
    bool wantsLesson() const;

    State state() const { return state_; }
    int ledge() const { return ledge_; }  // the one he stands on
    float ledgeX(int ledge) const;        // its distance from the middle
    float height() const { return height_; }
    bool rises() const { return jumping_ && speed_ > 0; }
    bool jumping() const { return jumping_; }
    float sinks() const;  // how far the tower still has to sink after a landing
    float seconds() const { return static_cast<float>(steps_) * kStep; }

private:
    float playing() const { return seconds() - kLeadIn; }
    Event meet();

    std::array<float, kTop + 1> landedAt_{};
    State state_ = Starting;
    int ledge_, from_, steps_ = 0, late_ = 0, sinking_ = 0;  // late_: steps that the ledges have been put back
    float speed_ = 0, height_ = 0;
    bool jumping_ = false;
};
