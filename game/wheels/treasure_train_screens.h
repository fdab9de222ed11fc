// The Treasure Train at its platform. The rules have decided and stored each spin; this shows it.
#pragma once

#include "game/events/event_popups.h"
#include "game/events/event_screen.h"
#include "game/lessons/guide_overlay.h"
#include "game/shell/screen_needs.h"
#include "game/wheels/treasure_train.h"

extern const GuideStep kTrainIconLesson;  // the first, at its icon on the map

class TreasureTrainScreen : public EventScreen {
public:
    static constexpr const char* kName = "treasure_train";
    static ScreenNeeds needs();
    bool init();
    bool isSold();                          // it stands there full until the player has been thanked
    void trainInstance(bool anew = false);  // it leaves, and comes back empty

private:
    void ScheduleDisplay() override;
    void teach() override;
    void showWagons(int loaded);
    void showWagon(int wagon, int segment);
    void showLight(int at, int trail);  // with so many lanterns behind it that still glow

    void spin();
    void selectFather(int left);  // one hop, and so many more
    void load();
    void roll(float by, float seconds, engine::Ease ease);
    void newSeries();

    TrainSpin spin_;  // what is being shown
    int at_ = 0;      // where its light is
    int hops_ = 0;    // still to come
    bool hurried_ = false;
};

EventPage trainBought(const Sale& sale);
std::vector<ScreenNeeds> treasureTrainPages();
