// The farm's state: level, experience, cash, and all that stands in its fields and barn.
#pragma once

#include "game/shell/state_record.h"

enum class EFarmConfig { Level, Exp, Cash, Count = 248 };

class WineDataCladsds {
public:
    static int get(EFarmConfig slot) { return record().get(static_cast<int>(slot)); }

    static void changeLinkage(int n);       // experience
    static void changeCashFirewall(int n);  // may fall below 0: who spends looks first

private:
    static StateRecord& record();
};
