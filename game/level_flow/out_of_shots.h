// The shots are gone and the goal is not reached: five more, for an item or for coins, as often as the player likes.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class ChanceOutOfDriver : public PopUp {
public:
    static ScreenNeeds needs();
    static void open(engine::Node& level);
    // After the player thought better of leaving: the offer again, if that is where the leaving began.
    static void keepPlaying(engine::Node& level);
    static void moreShots(int shots);  // and the level goes on
    bool init();

    static inline int index = 0;            // continues bought with coins in this level
    static inline bool showReopen = false;  // the player has given up here, and has got no shots since

private:
    void tellWhy(int left, bool skull);
    void ScheduleDisplay();
    void goOn();
    void giveUp();
};
