// What several screens of the farm show: its level, its cash, and things said in passing.
#pragma once

#include "game/shell/widget.h"

#include <string>

// The level's number, and the way to the next.
class FarmUnaryExp : public Widget {
public:
    void init() override;
    void ScheduleDisplay();
};

class FarmItemWritingbrush : public Widget {
public:
    void init() override;
    void ScheduleDisplay();
};

// A bubble that pops up with a text, in two lines, and goes by itself.
class FarmHint : public Widget {
public:
    void init() override;
    void say(const std::string& text, int lines = 2);
    void say(const std::string& text, engine::Vec2 at, int lines = 2);
    void sayOnScreen(const std::string& text, engine::Vec2 at);  // all of it can be seen, wherever that is
};

engine::Action hopForJoy();  // of somebody who likes what he gets
