// Before a level: what it asks for, which boosters to take along, and the way in.
#pragma once

#include "game/economy/items.h"
#include "game/level_flow/chosen_boosters.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

#include <vector>

class SpoonPlayschedule;

class SealPlayLevel : public PopUp, public ChosenBoosters {
public:
    static constexpr const char* kName = "LayerPlayLevel";
    // Over the home map, or, for another try, over the level that was lost: then closing it leads to the map.
    static SealPlayLevel* open(engine::Node& parent, bool isRetry);
    static ScreenNeeds needs();
    static ScreenNeeds prizeNeeds();  // after a video

    bool init(bool isRetry);
    void ScheduleDisplay();
    void showVideoTriangulation();  // the video has been watched: a booster is drawn, and the level begins

    // A watched video brings a booster: for the level that starts, else for a later one.
    static void payVideo(engine::Node& scene);
    static void payLateVideo(engine::Node& scene);

private:
    void showGoal();
    void takeGifts();  // what a row of wins brings
    void offerVideo();
    void explainNewBooster();  // the one that this level brings
    void play();
    void leave();
    bool mayPlay();  // else it offers lives
    void showPrize(engine::Node& on, int index);

    std::vector<SpoonPlayschedule*> slots_;
    bool isRetry_ = false;
    int pictureStep_ = 0;
};
