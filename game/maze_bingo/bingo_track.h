// The way to the grand prize: twelve booths along a road, one for each stage of the bingo.
#pragma once

#include "game/events/event_screen.h"
#include "game/maze_bingo/bingo_rules.h"
#include "game/shell/screen_needs.h"

class BingoTrack : public EventScreen {
public:
    static constexpr const char* kName = "bingo_track";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay() override;
    void teach() override;
    engine::Node& booth(int stage) { return *part(numbered("stage", stage)); }
    void ParseGame();                              // all booths as they are stored
    void showBooth(int stage);                     // seen from the current one
    void updateExaminationViewPos(float seconds);  // scrolls to the current one
    void play();
    void RuntimeRewardEf(const BingoBall& won);  // the stage's prizes fly, its lamp goes on
    void flyMarker(int stage);
    void light(int stage);
    void moveOn(const Owed& owed);  // to the next stage

    int stage_ = 0;  // that is shown: it stays behind the record until its prizes have flown
};
