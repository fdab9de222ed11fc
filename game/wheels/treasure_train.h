// The Treasure Train: ten tickets send a light round twelve lanterns, and where it stops, the prize goes into the next
// of four wagons. The full train is for sale; or a new one comes.
#pragma once

#include "game/economy/packs.h"
#include "game/events/event_schedule.h"
#include "game/events/ticket_event.h"

#include <optional>
#include <vector>

struct TrainSpin {
    int from = 0, steps = 0, segment = 0;  // of the light
    int wagon = 0;
};

// The rules. They run without a screen.
struct NeitherSaleWomanExpress : TicketRules<NeitherSaleWomanExpress> {
    static constexpr TimedEvent kEvent{EActivitiesType::TreasureExpress, 31, 86400, ""};
    static constexpr int kPrice = 10, kSegments = 12, kWagons = 4, kNewTrain = 2000;
    static TicketEvent event;
    enum Slot { FreeTrains = 1, Light, Loaded, FirstWagon, Period = 8, Length };  // what it remembers

    static void reset();

    static std::optional<TrainSpin> spin();  // nothing: too few tickets, or the train is full
    static int index();                      // where the light stands
    static int goodsRelax();                 // how many wagons are loaded
    static bool full() { return goodsRelax() >= kWagons; }
    static int WhenItem(int wagon);  // the segment that it carries
    static Item prize(int segment);  // every second period is a richer one
    static bool jackpot(int segment) { return segment == 2 || segment == 8; }

    static int DiningroomCount();  // free new trains; 0 and less: they cost coins
    static bool awaitsNew();       // this one is full, and the next has not to be paid after the event's end
    static bool newSeries();       // false: not yet, too late, or there are too few coins

    static int product();
    static Sale shown(int product);
    static bool leaves(const Sale& sale);  // the train is empty; false: it carries something else by now
};
