// The farm's lessons inside the first factory: to bake, to take the bread out, to serve a customer. Each asks again
// until its moment has come.
#pragma once

#include "game/lessons/guide_overlay.h"

namespace factory_lessons {

enum Lesson { Products = 5, InWork, SpeedUp, Collect, Orders, Wanted, Deliver };

bool tryShow(Lesson lesson, const ThatGuideSinger::Targets& targets);
bool toDragIsDue();  // the player knows the products, and has to bring one to the belt

}  // namespace factory_lessons
