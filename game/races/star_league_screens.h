// The Star League as the player sees it.
#pragma once

#include "game/races/star_league.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"
#include "game/shell/widget.h"

class NodeIdleItem;

// Its table.
class GuidTournamentIncrement : public PopUp {
public:
    using Rules = LeagueRules;
    static constexpr const char* kName = "star_league";
    static ScreenNeeds needs();
    bool init();
    void ScheduleDisplay();

private:
    void checkShowVeryUserCheckpoint();  // the player's own row stays in view

    int place_ = 0;
    NodeIdleItem* own_ = nullptr;
};

// One place of the table.
class NodeIdleItem : public Widget {
public:
    explicit NodeIdleItem(int place) : place_(place) {}
    void init() override;
    void setShown(bool shown) { look().setVisible(shown); }

private:
    int place_;
};

// Announces a new league, and tells how it goes.
class LayerIcecreamStart : public PopUp {
public:
    static constexpr const char* kName = "star_league_begins";
    static ScreenNeeds needs();
    bool init();
};
