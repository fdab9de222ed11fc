// The time by which the game lives: the phone's, as long as the phone is right. Phones start in 1970 with an empty
// battery, fly west, and are set ahead for lives and back again. So no time is lived twice: when the phone shows less
// than has been, time goes on evenly from there, until the phone has caught up.
#pragma once

#include "engine/clock.h"

namespace even_time {

int now();                        // in seconds of the game clock
engine::clock::LocalTime date();  // of that moment

}  // namespace even_time
