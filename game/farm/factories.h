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

// What a tap does, all of it stored at once.
enum class Dropped { Queued, Full, NoCash, Unknown };
Dropped dropProduct(FarmProductType p);   // puts it into its factory's first free place, for farm cash
int speedUpCost(FarmFactoryType f);       // farm cash for having that in work now; 0: nothing is
bool speedUp(FarmFactoryType f, int k);   // has place k finished now, if it is in work; false: too little cash
bool openFactorySlot(FarmFactoryType f);  // false: too little cash
bool collect(FarmFactoryType f, int k);   // takes a finished product to the barn; false: it is not there, or no room
// Takes all that is finished. When there is room for one there is room for all.
struct Collected {
    FarmFactoryType factory;
    FarmProductType product;
};
std::vector<Collected> collectAll();
int finishedProducts();  // in all factories, now

void openFactoryPanel(FarmFactoryType f);  // over the home map
