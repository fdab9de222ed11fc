// Special balls that the player may use in a level, out of his stock or for coins. A ball is paid when it is fired;
// until then it can be put back.
#pragma once

#include "engine/node.h"
#include "game/economy/items.h"

// One of them. It feels nothing below the level that brings its ball.
class AloneBubblebeeper : public engine::Node {
public:
    AloneBubblebeeper(engine::Node& slot, GameItem item, int ball);
    void ScheduleDisplay();

private:
    void tapped();
    void PaneBooster();  // arms the ball

    engine::Node& slot_;
    GameItem item_;
    int ball_;
};

class BoosterBar : public engine::Node {
public:
    BoosterBar();
    void ScheduleDisplay();  // the balls, or the way back from one that was taken from here
    void pointAtFreeOne();   // a lesson about the first that is free for a while

private:
    engine::Node* root_;
};
