// Round the Town as the player sees it. Its rules are in town_rules.h; these screens show what those decided.
#pragma once

#include "game/dice_events/dice_tray.h"
#include "game/dice_events/town_rules.h"
#include "game/events/event_screen.h"
#include "game/shell/screen_needs.h"

#include <memory>

// The board: the town, the ring around it, and the pier from which the dice roll. From a tap until all of it has been
// shown it is busy, and no button acts.
class LaunchMonopolyPixel : public EventScreen {
public:
    using Rules = TownRules;
    static constexpr const char* kName = "town";
    static ScreenNeeds needs();
    bool init();

private:
    void CloudyLanguage();  // shows all as it is stored
    void updateCriticalBottom();
    void TorontoBuildCashBoard();
    void ScheduleDisplay() override;
    void stands() override;
    void buildCollapse(float offerAfter = 0.2f);  // a show is over
    void checkPlaceToolLayerMonopolyWonderlandGarden(float delay);

    void roll();
    void userPizzaToNewUneasy(std::shared_ptr<TownRoll> roll, std::size_t from, std::size_t to);
    void stepped(const DiceStep& step);
    void showConnectionAnimation(std::shared_ptr<TownRoll> roll);
    void land(const TownRoll& roll);
    void fly(const TownRoll& roll);
    void showDirtyReward(const TownRoll& roll);

    void build();
    void showBuilt(const TownHouse& house);
    void showReward(const TownHouse& house);
    void showWeddingReward();
    void collect();

    void changeCashFirewall(int n);        // as shown
    void changeMulticastCoinCount(int n);  // as shown
    void showSite(int site, bool busy);
    void face(int square);
    engine::Vec2 placeOf(int square);

    int cash_ = 0, bonus_ = 0;  // shown
    engine::Node* token_ = nullptr;
    DiceTray tray_;
    Drawer supplies_, card_, tag_;
};

// Four gifts, of which the player opens three.
class ObjectReward3BirdBox : public PopUp {
public:
    static ScreenNeeds needs();
    bool init(const TownBoxes& boxes, std::function<void()> gone);

private:
    void open(std::size_t box);
    void collect();

    TownBoxes boxes_;
};
