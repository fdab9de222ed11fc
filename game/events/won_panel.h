// Shows after a won level what it brought to one event: the bar towards the next play, and how many plays wait. It only
// shows: the tickets are the player's already.
#pragma once

#include "engine/widgets.h"
#include "game/events/event_panels.h"
#include "game/shell/widget.h"

class WonPanel : public Widget {
public:
    WonPanel(const EventGain& gain, bool small) : gain_(gain), shape_(small ? "small/" : "panel/") {}
    void init() override;

private:
    void showPlays(const Plays& plays);
    void showBar(float percent);  // above 100 it has begun again
    void move(float from, float to);

    template <class T = engine::Node>
    T* shown(std::string_view path) {
        return part<T>(shape_ + std::string(path));
    }

    EventGain gain_;
    std::string shape_;
    engine::Bar* bar_ = nullptr;
    engine::Node* marker_ = nullptr;
    engine::Label* progress_ = nullptr;
};
