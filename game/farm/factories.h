// What happens in the farm's factories. They work on while nobody looks: whoever shows one asks for its state, which
// first finishes what is due.
#pragma once

#include "game/farm/farm_data.h"

#include <vector>

// One of a factory's places. Those in use stand first: finished ones, the one in work, those that wait.
struct FactorySlot {
    FarmProductType product;
    bool finished;
};

// The places in use of one factory, as stored.
class FactoryRow {
public:
    explicit FactoryRow(FarmFactoryType f);
    void save() const;
    FactorySlot* inWork();  // null when nothing is
    int finished() const;

    std::vector<FactorySlot> slots;
    int started;  // when that in work was begun, in seconds of the game clock

private:
    FarmFactoryType factory_;
};

// Finishes all that had the time, one product after the other, and says how many.
int finishDue(FarmFactoryType f, int now);

enum class FactoryWork { Locked, Idle, Busy, Ready };
struct FactoryState {
    FactoryWork work;
    int left = 0;                  // seconds, while it is busy
    FarmProductType product = -1;  // in work, or ready first
};
FactoryState factoryState(FarmFactoryType f);  // now

void openFactoryPanel(FarmFactoryType f);  // over the home map
