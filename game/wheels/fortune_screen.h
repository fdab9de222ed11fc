// What the wheels of fortune and the train share on their screens.
#pragma once

#include "game/events/event_screen.h"

class FortuneScreen : public EventScreen {
protected:
    // A spark, to where something grows. How long it takes.
    float flySpark(engine::Node& from, engine::Node& to);
};
