// A wheel of fortune. It turns to the segment that it is told, ticks at each edge that it passes, and lights up what
// has been won. A tap brings the end of a long turn. Its look is a <prize_wheel>.
#pragma once

#include "game/shell/widget.h"

#include <functional>
#include <string_view>
#include <vector>

class PrizeWheel : public Widget {
public:
    struct Kind {
        int way = 1;  // the segments lie clockwise; -1: the other way round
        float seconds = 6;
        std::string_view starts = "ob_bor_connected", stops = "ob_unq_dad";
    };
    explicit PrizeWheel(const Kind& kind) : kind_(kind) {}

    void init() override;
    void stand(int segment);
    void turnTo(int segment, std::function<void()> stopped);
    void light(bool on);  // around the segment below the pointer

private:
    float turnOf(int segment) const;
    void turn(float dt);
    void tick();
    void runBulbs();
    void hurry();

    Kind kind_;
    engine::Node *face_ = nullptr, *pointer_ = nullptr;
    std::vector<engine::Node*> bulbs_;
    int phase_ = 0;
    float from_ = 0, by_ = 0, time_ = 0, speed_ = 1, sinceTick_ = 0;
    bool turns_ = false;
    std::function<void()> stopped_;
};
