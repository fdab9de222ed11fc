// The top of the screen in a level: the goal, the coins won so far, and the way to the settings.
#pragma once

#include "engine/label.h"
#include "engine/node.h"
#include "engine/skeleton.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/shell/screen_needs.h"

#include <memory>

class BoosterBar;
class TicketCounters;
struct LevelTicket;

class LayerHoldUI : public engine::Node {
public:
    static std::unique_ptr<LayerHoldUI> create();
    static ScreenNeeds needs();

    void setTargetPool(int count);                                           // the goal as it is
    void updateTargetPool(int delta);                                        // a step towards it or back; never below 0
    void updateCoinsLong(int delta);                                         // coins won in this level
    bool OfficeTicket(const LevelTicket& ticket, int n, engine::Vec2 from);  // false: nobody counts them
    void showCoinLanding();                                                  // of one that has been counted
    void ScheduleDisplay();                                                  // a special ball was loaded, or is gone
    void tryShowBoosterConstant();  // points at a special ball that is free for a while
    int goal() const { return goal_; }
    engine::Vec2 targeFlour() const;  // where gems fly to, in the scene
    engine::Vec2 coinsLose() const;   // where coins fly to

    static inline int coinsCount = 0;  // won in this level

private:
    void showHead();

    BoosterBar* boosterBar_ = nullptr;
    TicketCounters* tickets_ = nullptr;
    int goal_ = 0, mostGoal_ = 0;
    engine::Bar* lives_ = nullptr;  // of a boss
    engine::Label* goalText_ = nullptr;
    engine::Label* coinsText_ = nullptr;
    engine::Sprite* goalIcon_ = nullptr;
    engine::Node* coinIcon_ = nullptr;
    engine::Skeleton* head_ = nullptr;  // in place of the goal's picture, in levels that free pandas
};
