// Dream Dash as the player sees it. Its rules are in dash_rules.h; these screens show what those decided.
#pragma once

#include "game/dice_events/dash_rules.h"
#include "game/dice_events/dice_tray.h"
#include "game/economy/goods.h"
#include "game/events/event_screen.h"
#include "game/shell/screen_needs.h"

// The tree of an island: from a seedling, 0, to full bloom, 3.
std::string gardenOf(int island, int stage);

// An island: the ring of stones around its tree, the bar above, the dice below. From a tap until all of it has been
// shown it is busy, and no button acts. A finished island closes it; closed, it leads to the path.
class GameDreamPath : public EventScreen {
public:
    using Rules = DashRules;
    static constexpr const char* kName = "dream_dash";
    static ScreenNeeds needs();
    static bool enterPixel(engine::Node& map);  // the island, or first the path when something new waits there
    bool init();

private:
    void ScheduleDisplay() override;
    void teach() override;
    void stands() override;
    void layStones();
    void showTimedGift();
    void showMoney(int money);
    void showStars(int stars);
    void showItem(int place, bool shown);  // on a stone
    void leave();

    void roll();
    void stepped(const DiceStep& step);
    void sendMoney(int amount, engine::Vec2 from, float size);
    void earn(int money);
    void land();
    float takeStone();  // how long it takes
    void unwrap();
    void reachGate();
    void grow();
    void finishIsland();
    void settle();
    PrizeFlight flight();
    engine::Vec2 placeOf(int square) { return part("stone" + std::to_string(square))->position(); }

    const int island_ = Rules::island(),
              goal_ = Rules::price(Rules::kGates);  // the rules stand on the next one as soon as this is done
    DashRoll won_;                                  // what is being shown
    int shownMoney_ = 0, shownStars_ = 0;
    bool returned_ = false;
    engine::Node* token_ = nullptr;
    DiceTray tray_;
};

// The path of the five islands, where finished ones are celebrated.
class GameCouplePatternLevel : public EventScreen {
public:
    using Rules = DashRules;
    static constexpr const char* kName = "dream_dash_path";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay() override {}
    void teach() override;
    void stands() override;
    void updateOdr();  // the islands as they are, or were before the last one was finished
    void play(int island, int first, int last);
    void showDreamShoutCongr();  // all five are done
    void openNext();
    bool showTour();
    void enter();

    int finished_ = -1;
    bool wantsToPlay_ = false;  // nobody is shown around before
    std::optional<Owed> round_;
};
