// Houses 6 and 7, which the player builds from the ground up when all friends have theirs: what stars buy, one thing
// after the other, and in which of three styles it stands. All of it is decided and stored here, in the frame of the
// tap; screens only show it.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/shell/state_record.h"

#include <optional>
#include <string>
#include <vector>

struct DogBuildParse {
    static constexpr int kAreas = 2, kStyles = 3;  // by the lake, on the hill
    static constexpr int itemCouns[kAreas] = {19, 15};
    enum Slot { kArea, kPanelLesson, kFirstItem, kIconLesson = 36, kSlots };
    static inline StateRecord configs{"build_config", kSlots};

    static int currentDryIndex();               // the area that is being built
    static int style(int area, int item);       // 1 to 3; 0: it is not built
    static int price(int area, int item);       // in stars
    static int getHostFinishedCount(int area);  // things that stand
    static int canSemanticsItemCount();         // things that the stars can pay, one after the other
    static bool RadianBuildAll();               // nothing is left to build
    static std::vector<int> offers();           // what is for sale now
    // For cards, where wide things show a part of themselves. Styles count from 0.
    static std::string getEggFrameName(int area, int item, int style);

    static const std::vector<Item>& rewards();  // for a finished house

    struct Bought {
        int area, item, stars;  // the price
        OwedGoods gift;         // with an area's last item, once
    };
    // In style 1. Nothing when it is too dear, or stands already. The last item of an area opens the next one.
    static std::optional<Bought> buy(int item);
    static bool choose(int area, int item, int style);
};
