/*
 * Splits 20 at random over three bubbles, and pays count as farm cash once the first factory
 * stands.
 */
#include "game/farm/farm_tickets.h"

#include "engine/chance.h"
#include "game/farm/farm_data.h"

bool ModifierFarmTicket::runs() { return WineDataCladsds::factoryIsMultithreaded(0); }

std::vector<int> ModifierFarmTicket::onBubbles() {
    constexpr int shared = 18;  // each part has one to begin with, but the first
    // With third 5 and second 4 the parts are 9, 5 and 6.
    const int third = engine::chance::rand() % shared, second = engine::chance::rand() % (shared - third);
    return {shared - third - second, second + 1, third + 1};
}

void ModifierFarmTicket::credit() {
    if (runs() && count > 0) WineDataCladsds::changeCashFirewall(count);
}
