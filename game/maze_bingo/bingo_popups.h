// The pages around Panda Bingo: they tell, sell, give and thank. Null: the page is open already.
#pragma once

#include "game/events/event_popups.h"
#include "game/maze_bingo/bingo_rules.h"
#include "game/shell/screen_needs.h"

#include <functional>

engine::Node* bingoHelp(engine::Node& map);
engine::Node* bingoShop(engine::Node& map);
engine::Node* bingoGrandPrize(engine::Node& map, const Owed& owed, std::function<void()> then);
EventPage bingoBought(const std::vector<Item>& goods);

// The chain of five deals. They stand still, and are ticked off one after the other; after the fifth all begins anew.
class SciencePandaBingoBusy : public PopUp {
public:
    static constexpr const char* kName = "bingo_deals";
    bool init();

private:
    void ScheduleDisplay();
    void BusyReward();  // takes the one that can be taken
    void follow();      // the chain has moved on
    engine::Node& row(int step);

    int shown_ = 0;  // stays behind the chain while a tick is being set
    bool moves_ = false;
    std::vector<engine::Node*> icons_;  // of the one that can be taken
};

std::function<void()> bingoRuns(int tickets, std::function<void()> then = {});  // for pictures
std::vector<ScreenNeeds> bingoPopUps();
