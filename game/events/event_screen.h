// The screen of a timed event. Its rules have decided and stored what a tap brings; the screen plays it. From that tap
// until all of it has been shown it is busy: buttons are deaf, and nothing refreshes itself. The lock ends with the
// screen, however that ends.
//
// What its layout may hold, by name (the first of that name counts): "coins" (a counter of its own), "close", and
// "time" (a text or a badge).
#pragma once

#include "game/events/timed_event.h"
#include "game/shell/flight.h"
#include "game/shell/popup.h"

class EventScreen : public PopUp {
protected:
    bool open(std::string_view layout, const TimedEvent& event, const Manner& manner = {});

    // Shows what is stored. Called while the screen is free: each half second, when a show has ended, and when
    // something was bought. init() ends with it.
    virtual void ScheduleDisplay() = 0;
    virtual void teach() {}                        // after that: lessons that are due (tryShowLesson)
    virtual void stands() { rests(); }             // its opening has ended
    virtual bool hurries() const { return true; }  // whether a tap lets what it shows go by quickly

    // A button. One that is tapped while the screen still comes acts as soon as it stands. Where the show that it
    // begins has a sound, it has none itself: {}.
    void whenFree(std::string_view path, std::function<void()> act, std::string_view sound = kClick);
    void sells(std::string_view path, std::function<int()> product);  // a price; grey while that is not for sale
    bool busy() const { return busy_; }
    void shows() { busy_ = true; }              // a show begins
    void rests();                               // and has ended
    void glitter(engine::Vec2 at, float size);  // for a moment, on this screen
    // Opens something to buy by itself, some time after a show. Not for who has turned to another page by then, be it
    // the same one: he knows where it is.
    void offers(float later, std::function<bool()> isDue, std::function<void()> opens);
    // What is paid flies from its purse to a place in the scene. On its way it shrinks.
    void flyTicket(std::string_view picture, const engine::Node& purse, engine::Vec2 to, const Toss& how = kTicket,
                   float size = 0.8f);

private:
    static constexpr Toss kTicket{
        .seconds = 0.42f, .height = 140, .turn = 360, .size = 0.5f, .way = engine::Ease::Linear};

    void refresh();
    void actNext();

    bool busy_ = true, comes_ = true, stands_ = false;
    std::function<void()> next_;  // what was tapped meanwhile
};
