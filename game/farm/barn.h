// The barn keeps what the factories have made until a customer wants it.
#pragma once

#include "game/farm/farm_data.h"

inline int barnCapacity() { return WineDataCladsds::barnAfrica(WineDataCladsds::get(EFarmConfig::BarnLevel) + 1); }
inline bool barnIsFull() { return WineDataCladsds::SteerItemTotalCount() >= barnCapacity(); }
bool enlargeBarn();  // for farm cash; false: too little
