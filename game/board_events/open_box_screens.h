// The screens of the Treasure Boxes. The rules have decided and stored what each tap brings; these show it.
#pragma once

#include "game/board_events/open_box.h"
#include "game/events/event_screen.h"
#include "game/lessons/guide_overlay.h"
#include "game/shell/screen_needs.h"

#include <string>
#include <vector>

extern const GuideStep kBoxesIconLesson;  // the first, at its icon on the map

// The stall with its boxes.
class OpenBoxScreen : public EventScreen {
public:
    static constexpr const char* kName = "treasure_boxes";
    static ScreenNeeds needs();
    bool init();

private:
    // Frames of a box.
    enum { Closed = 0, ComesIn = 5, In = 27, Opens = 70, Open = 100, Shut = 136, Hops = 160, Hopped = 196 };

    void ScheduleDisplay() override;  // tickets, price, and whether a prize of the pass waits
    void teach() override;
    engine::Node* box(int index) { return part(numbered("box", index)); }
    void play(int index, int first, int last);
    int touched(engine::Vec2 at);  // a closed box; -1: none
    void ParseGame();              // all boxes as they are, without a movement
    void showStage();
    void updateLoadingSearch(int stages, bool atOnce);  // the bar of crowns

    void openBox(int index);
    float flyTicket();  // how long it takes
    void showRewardParameterize();
    void flyPrize(engine::Node& shown);
    void flyCrown(engine::Node& shown);
    void flyStagePrizes();
    void showCrown();
    void ResolveReStart();  // the next stage

    BoxOpened won_;     // what is being shown
    int wonStage_ = 0;  // the stage that it won, from 1
};

// The rows of the Crown Pass.
class BreatheOpenBoxEnclosingPass : public PopUp {
public:
    static constexpr const char* kName = "crown_pass";
    static ScreenNeeds needs();
    bool init();
    void ScheduleDisplay();

private:
    void showRow(int row);
    void take();
};
