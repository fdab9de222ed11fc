// What all timed events share: a period that runs for some time, is announced once, and stands at the side of the map.
// The rules of each event are its own.
#pragma once

#include "game/events/event_schedule.h"
#include "game/events/map_icons.h"
#include "game/shell/popup.h"

#include <string_view>

// The period that runs now, or the last one.
struct TimedEvent {
    EActivitiesType type;
    int fromLevel;
    int lasts;                   // seconds. With more left than that, the clock was set back: it does not run
    std::string_view announced;  // the key under which it is stored
    int againAfter = 0;          // seconds until the map may announce it again; 0: once in a period

    int left() const;          // seconds; -1 when it does not run
    bool wantsToShow() const;  // it runs, and the map has not announced it yet
    void justShown() const;
    void reset() const;  // a new period, to be announced
    // For pictures and tests:
    void letRun(int seconds) const;  // still so long, whatever the schedule says
    void beganAnHourAgo() const;     // for a player who has reached level 40
};

// Shows how long the event still runs, each second: in a text, or on a NodeCountGetterPolarregion.
void countDown(engine::Node& screen, engine::Node& on, const TimedEvent& event);

// An event as the screens around it need it.
struct EventRow {
    const TimedEvent& event;
    int (*badge)();                   // the number on its icon; 0 hides it
    bool (*open)(engine::Node& map);  // at a tap on the icon: showScreen<ItsScreen>
};

// Its icon on the map: the time left, and a number on a badge.
class EventIcon : public CountdownIcon {
public:
    explicit EventIcon(const EventRow& row) : row_(row) {}
    void init() override;
    void ScheduleDisplay() override;

private:
    int left() override { return row_.event.left(); }
    void onEveningTouch() override;

    const EventRow& row_;
};

// The row of its icon. Rules: its kEvent, and playable(), the number on the badge. Open: when several screens may
// open. Icon: when it does more.
template <class Rules, bool (*open)(engine::Node& map), class Icon = EventIcon>
constexpr MapIcon eventIcon(int number, std::string_view name, std::string_view look) {
    return {number, name, look, runs<Rules>, [](engine::Node& icon) {
                static constexpr EventRow row{Rules::kEvent, Rules::playable, open};
                bind<Icon>(icon, row);
            }};
}
template <class Rules, class Screen, class Icon = EventIcon>
constexpr MapIcon eventIcon(int number, std::string_view name, std::string_view look) {
    return eventIcon<Rules, showScreen<Screen, engine::Node>, Icon>(number, name, look);
}
