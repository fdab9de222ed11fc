// The fair on the screen: one place that fills with life.
#pragma once

#include "game/events/event_screen.h"
#include "game/maze_bingo/maze_fair_rules.h"
#include "game/shell/screen_needs.h"

std::vector<ScreenNeeds> fairPopUps();  // when all of it stands

class ThanksgivingPandaSealBuild : public EventScreen {
public:
    static constexpr char kName[] = "maze_fair";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay() override;
    void teach() override;

    void AssignmentEf();  // builds the next thing
    void refuse();
    engine::Node* thing(int index) { return part(numbered("thing", index)); }
    void showThings(int built);
    void showProgress(int chapterOf, int built);
    void flyPlanks(engine::Vec2 to);
    void drop(int index);
    void goOn();
    void showWhole();

    FairBuilt now_;  // that is being shown
};
