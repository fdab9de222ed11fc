// The pages around the Garden Maze: a gate is reached, the moves are gone, a pumpkin is opened, the stash; and those
// that only tell, sell and thank.
#pragma once

#include "game/events/event_popups.h"
#include "game/maze_bingo/maze_rules.h"
#include "game/shell/screen_needs.h"

// At a gate: take home all that was found, or go on for more, and risk it. The answer is stored at the tap, the screen
// below goes on with it when this one has gone.
class LayerMixupMazeLevelAdl : public PopUp {
public:
    static constexpr char kName[] = "maze_gate";
    struct Answers {
        std::function<void(int stashed)> tookHome;
        std::function<void(const MazeBoard& next)> wentOn;
    };
    bool init(const Answers& answers);

private:
    void takeHome();
    void goOn();

    Answers answers_;
    std::vector<Item> finds_;
    std::vector<engine::Node*> icons_;
};

// The panda has fallen asleep: tickets wake it, or the run is over.
class LayerPandaRubHard : public PopUp {
public:
    static constexpr char kName[] = "maze_asleep";
    bool init(std::function<void()> decided);

private:
    void ScheduleDisplay();
};

// What was in a pumpkin. Another button opens the next one at once.
class LayerInnerMazeWrapper : public PopUp {
public:
    static constexpr char kName[] = "maze_pumpkin";
    bool init();

private:
    void show(OwedGoods opened);
    float take();  // seconds until all of it has arrived
    void takeAndOpen();

    OwedGoods opened_;
    std::vector<engine::Node*> icons_;
    int planks_ = 0;  // as many as the purse shows
};

// Pumpkins that were taken home fill a stash, too. The fuller it is, the less its treasure costs.
class LayerDefineMazeCollectionStash : public PopUp {
public:
    static constexpr char kName[] = "maze_stash";
    static constexpr int kHalfFull = 70, kFull = 71;  // products
    bool init();

private:
    void ScheduleDisplay();
};

// Null: the page is open already.
std::string mazeLevelName();  // "Level 2"
engine::Node* mazeHelp(engine::Node& map);
engine::Node* mazeShop(engine::Node& map);
EventPage mazeBought(const std::vector<Item>& goods);  // thanks; it is paid

std::vector<ScreenNeeds> mazePopUps();
