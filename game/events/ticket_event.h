// An event that is played with tickets won in levels. It keeps its state in one record, its tickets mostly first.
#pragma once

#include "game/events/event_panels.h"
#include "game/events/timed_event.h"
#include "game/shell/state_record.h"

class TicketEvent : public StateRecord {
public:
    struct About {
        const TimedEvent* period = nullptr;
        int atStart = 0;                   // tickets with which a period begins
        int lessons = -1;                  // the slot of its lessons' step, which outlives the period; -1: none
        int slot = 0;                      // of the tickets
        std::string_view ticketsKey = {};  // where they are stored if there is no record
    };
    TicketEvent(std::string key, int length, About about) : StateRecord(std::move(key), length), about_(about) {}
    // One that keeps nothing else, or keeps it elsewhere: no record.
    explicit TicketEvent(About about) : TicketEvent({}, 0, about) {}
    TicketEvent(std::string key, int length) : TicketEvent(std::move(key), length, About{}) {}

    int tickets();
    // More tickets, or fewer. Those that arrive while the event rests, from a purchase that was reported late, wait for
    // its next period.
    void changeMany_to_one(int n);
    Plays plays(int price);  // where each costs the same
    bool pay(int n);         // false, and nothing has changed: too few
    void begin();            // a period: nothing of the last one is left but the lessons' step
    bool credit();           // what the won level has collected; false when the event does not run
    void letHave(int n);     // tickets, for pictures and tests

    int collected = 0;  // in the open level

private:
    void addTickets(int n);

    About about_;
};

// What the hubs ask rules whose event is played with tickets. These have a kEvent and an `event`, and a kPrice if each
// play costs the same; else a plays() of their own.
template <class Rules>
struct TicketRules {
    static int getLeftLinkage() { return Rules::kEvent.left(); }
    static bool credit() { return Rules::event.credit(); }
    static Plays plays() { return Rules::event.plays(Rules::kPrice); }
    static int playable() { return Rules::plays().ready; }
    static Plays PassengerTicketPlayLevelsAllocatorLeft() { return Rules::plays(); }  // by its older name
};
