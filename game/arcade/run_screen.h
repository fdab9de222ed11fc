// The screen of a game of skill. Its run is a plain object with a time of its own; the screen lets it go on and copies
// positions from it. The run holds while anything lies over it: a lesson, a pop-up, the thanks for a purchase; and
// after a phone call, until the first touch.
#pragma once

#include "game/events/event_screen.h"

class RunScreen : public EventScreen {
protected:
    // `move` is called for each step of so many seconds in which nothing lies over the screen; 0: each step of the
    // game.
    void runs(float step, std::function<void(float)> move);
    virtual void holds() {}   // something lies over it
    virtual void goesOn() {}  // that has gone
    virtual bool underWay() const = 0;
    bool waits() const { return away_; }  // for that touch
    void showHint();                      // how it is played; until somebody does it
    void hideHint();
    static bool lessonShows();
    bool hurries() const override { return false; }  // here taps play

    void countDown(float seconds);  // 3, 2, 1 on "countdown", until it begins

private:
    bool held_ = false, away_ = false, touched_ = false;
    int counted_ = 0;
};

// Tickets are missing: how many, where they come from, and the way to the next level.
struct MissingTickets {
    const char* ticket;  // its picture
    int held, cost;
};
engine::Node* openMissingTickets(engine::Node& map, const MissingTickets& missing);
