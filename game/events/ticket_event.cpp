/*
 * Counts an event's tickets in a slot of its record or, if there is a ticketsKey, under that key.
 * tickets() and addTickets() choose the place; the other methods count through them. begin()
 * starts a period from atStart plus the tickets that came late.
 */
#include "game/events/ticket_event.h"

#include "engine/settings.h"
#include "game/shell/stored_count.h"

static const engine::settings::Keys stored{{"late_tickets#", 0}};

static StoredCount late(const TimedEvent& event) {
    return {"late_tickets" + std::to_string(static_cast<int>(event.type))};
}

int TicketEvent::tickets() {
    return about_.ticketsKey.empty() ? get(about_.slot) : StoredCount{std::string(about_.ticketsKey)}.get();
}

void TicketEvent::addTickets(int n) {
    about_.ticketsKey.empty() ? add(about_.slot, n) : StoredCount{std::string(about_.ticketsKey)}.change(n);
}

// Where one ticket is enough, the way to the next play is never half gone.
Plays TicketEvent::plays(int price) {
    if (price == 1) return {tickets(), 1, 1};
    // 7 tickets at a price of 3 are 2 plays, with 1 of 3 towards the next.
    return {tickets() / price, tickets() % price, price};
}

void TicketEvent::changeMany_to_one(int n) {
    if (n > 0 && about_.period && about_.period->left() <= 0) return late(*about_.period).change(n);
    addTickets(n);
}

void TicketEvent::letHave(int n) { addTickets(n - tickets()); }

bool TicketEvent::pay(int n) {
    if (tickets() < n) return false;
    addTickets(-n);
    return true;
}

void TicketEvent::begin() {
    // Read before reset(), which clears the record, and written back after it.
    const int lesson = about_.lessons < 0 ? 0 : get(about_.lessons);
    if (about_.ticketsKey.empty()) reset();
    if (about_.lessons >= 0) set(about_.lessons, lesson);
    // With a ticketsKey there was no reset(), so the old tickets are taken away here.
    addTickets(-tickets());
    int arrived = 0;
    if (about_.period) {
        arrived = late(*about_.period).get();
        late(*about_.period).change(-arrived);
    }
    addTickets(about_.atStart + arrived);
}

bool TicketEvent::credit() {
    if (about_.period->left() <= 0) return false;
    addTickets(collected);
    return true;
}
