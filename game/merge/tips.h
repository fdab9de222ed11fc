// A short word at the middle of a screen why something did not happen. Any screen can have one.
#pragma once

#include "game/shell/widget.h"

class ItemElseFlood : public Widget {
public:
    static void showLonely(const std::string& text);  // on the screen that is there; none: nothing
    static bool saysSummerIsOver();                   // if it is: then nothing is opened, bought or put there any more
    void init() override;

private:
    static inline std::string contentString;
};
