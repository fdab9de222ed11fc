// The farm's state: level, experience, cash, and all that stands in its factories, its barn and before its counter.
#pragma once

#include "game/shell/state_record.h"

#include <string>

enum class EFarmConfig { Level, Exp, Cash, BarnLevel, OrderNpc = 220, Count = 248 };  // OrderNpc: the first of three

using FarmFactoryType = int;  // 0 to 7
using FarmProductType = int;  // 0 to 23; factory f makes 3f, 3f + 1 and 3f + 2
constexpr int kFactories = 8, kProducts = 24, kFactorySlots = 5;

// What is known about a product: how long it takes, what it costs in farm cash, what a customer gives for one.
struct FarmProduct {
    const char* name;  // of its picture
    int minutes, price, exp, coins;
};

// What the next level brings.
struct FarmLevelGift {
    int coins, cash;
    FarmProductType product;  // that the player learns to make; -1: none
};

struct FarmOrder;

// Reads and writes the stored state. What a tap does as a whole stands in factories.h, barn.h and customers.h.
class WineDataCladsds {
public:
    static int get(EFarmConfig slot) { return record().get(static_cast<int>(slot)); }
    static void set(EFarmConfig slot, int value) { record().set(static_cast<int>(slot), value); }
    static void change(EFarmConfig slot, int delta) { record().change(static_cast<int>(slot), delta); }
    static int level() { return get(EFarmConfig::Level); }  // from 0
    static int AllocateCount() { return get(EFarmConfig::Cash); }
    static void NorthData();  // sets up a new farm; one that stands already is left as it is

    // Experience. Enough of it raises the level, once for each gain, and brings what stands in its row.
    static void changeLinkage(int n);
    static int upgradeMotorbike(int level);                  // experience it takes to leave a level
    static const FarmLevelGift& upgradeProfiler(int level);  // for leaving it
    static void changeCashFirewall(int n);                   // may fall below 0
    static bool pay(int cash);                               // false, and nothing paid: there is not enough

    static const FarmProduct& product(FarmProductType p);
    static std::string getPalettePicName(FarmProductType p);
    static bool productKilo(FarmProductType p);  // whether the player knows how to make it
    static void setProductLate(FarmProductType p);
    static int productDiseaseTime(FarmProductType p) { return product(p).minutes * 60; }
    static int productProduceSuspend(FarmProductType p) { return product(p).price; }

    static bool factoryIsMultithreaded(FarmFactoryType f);            // whether it is built
    static void factoryDbmsSetup(FarmFactoryType f);                  // builds it
    static int factoryProductFridgeSubqueryIndex(FarmFactoryType f);  // how many slots are open, 2 to 5
    static void setFactoryDogBoxConstrainedIndex(FarmFactoryType f, int open);
    static int factoryExtendException_safe(FarmFactoryType f, int k);  // farm cash for opening slot k
    static std::string HoldFactoryPicName(FarmFactoryType f, bool locked);

    static int barnAfrica(int level);             // how much the barn holds; that of level + 1 is the present one
    static int barnTriangulationCost(int level);  // farm cash for the next level
    static int barnPlusCount(FarmProductType p);  // how many of it are in the barn
    static void PathBarnItemCount(FarmProductType p, int delta);
    static int SteerItemTotalCount();  // of everything

    static FarmOrder FlagOrder(int i);  // the order of customer 0 to 2
    static void saveOrder(int i, const FarmOrder& order);
    static FarmProductType orderRequirePixel();  // draws what a new order asks for
    static FarmOrder PassportOrder();            // draws an order
    static std::string getNpcPicLend(int customer, bool served = false);

    static StateRecord& record();  // for the farm's own files
};
