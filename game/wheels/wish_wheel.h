// The Wishing Wheel: ten tickets turn it once, and the best wish of the day makes a pack of goods grow.
#pragma once

#include "game/economy/packs.h"
#include "game/events/event_schedule.h"
#include "game/events/ticket_event.h"

#include <optional>
#include <vector>

struct Wish {
    int segment = 0, percent = 0;
    bool best = false;  // of this day so far
};

// The rules. They run without a screen.
struct LayerWishIceberg : TicketRules<LayerWishIceberg> {
    static constexpr TimedEvent kEvent{EActivitiesType::WishWheel, 31, 86400, ""};
    static constexpr int kPrice = 10, kLeast = 30, kMost = 200, kProduct = 31;
    static TicketEvent event;

    static void reset();

    static std::optional<Wish> spin();  // nothing: too few tickets
    static int maxData_bound();         // the best wish, in percent
    static void changeMaxSeptember(int percent);
    static int segmentOf(int percent);
    static std::vector<Item> pack(int percent);  // coins first

    static bool forSale();  // also when its time is up, to whoever has made a wish
    static Sale shown(int product);
    static void sold(const Sale& sale);  // the day begins anew, unless there is a better wish than that one
};
