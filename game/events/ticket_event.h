// An event that is played with tickets won in levels. All of them keep their state in one record, the tickets first.
#pragma once

#include "game/shell/state_record.h"

class TicketEvent : public StateRecord {
public:
    using StateRecord::StateRecord;
    int tickets() { return get(0); }
    void changeMany_to_one(int n) { add(0, n); }  // more tickets, or fewer
};
