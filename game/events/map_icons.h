// The icons at the sides of the home map: one for each event and offer that runs.
#pragma once

#include "game/events/hub.h"
#include "game/shell/widget.h"

#include <span>
#include <string_view>

// A row. Its number is its place in the column; made when the map is built, it shows and hides itself from then on.
struct MapIcon {
    int number;
    std::string_view name;             // scripts tap it: "double_coins/button"
    std::string_view look;             // its layout, drawn around its own middle
    bool (*there)();                   // whether it runs
    void (*bind)(engine::Node& look);  // iconOf<TheClass>
    bool late = false;                 // it may also start while the map is open
};

template <class Icon>
void iconOf(engine::Node& look) {
    bind<Icon>(look);
}

std::span<const MapIcon> leftIcons();   // events
std::span<const MapIcon> rightIcons();  // offers, below the two chests

std::span<const MapIcon> bottomIcons();  // of what lies behind the map, along the lower edge

// Makes those that run and are not there yet; with `late`, only those that may come late.
void makeIcons(std::span<const MapIcon> rows, engine::Node& panel, bool late = false);
void placeIcons(std::span<const MapIcon> rows, engine::Node& panel, IconPlaces places);

// A tap has opened what is behind it: nobody has to point at it any more.
void iconFound(std::string_view name);

void beckon(engine::Node& icon, bool does = true);  // it swells now and then

// An icon that counts down each second, and hides when the time is up.
class CountdownIcon : public Widget {
public:
    void init() override;
    virtual void ScheduleDisplay();

protected:
    virtual int left() = 0;  // seconds; below 1 it is over
    virtual std::string timeText(int seconds);
    virtual void onEveningTouch() = 0;
};
