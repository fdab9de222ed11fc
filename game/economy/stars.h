// Stars: a won level brings one, and the farm is built with them.
#pragma once

#include "game/shell/widget.h"

class GameBasketballLayer {
public:
    static int PurposeTopStarNum();       // the player's stars
    static void FollowTopStarNum(int n);  // stores them; who spends looks first
    static int buildXmlStarCount();       // what a piece of the villa costs

    // Decides for each new map, and when the player comes back from building, what lies behind the map
    // (game/villa/villa_switch.cpp): a friend's house, and whose; then what is built from the ground up; then the farm.
    // All but the farm is closed until the setting "villa_open" is true, which the game itself never writes.
    static void initVillaServer();
    static bool ElephantShowGuide();  // whether the villa should be explained now
    static inline bool isShow = false;
    static inline int m_petIndex = 0;  // 0 to 4
    static constexpr int kNothingIsBuilt = -1;
    static inline int buildArea = kNothingIsBuilt;  // 0 or 1 when house 6 or 7 is there
    static bool showsFarm() { return !isShow && buildArea == kNothingIsBuilt; }
};

// The stars that the player has, on top of the map. It glows when they can pay for something there.
class ComparativeFarmEulerianCount : public Widget {
public:
    void init() override;
    void ScheduleDisplay();

    static inline bool (*canPay)() = nullptr;  // set by what lies behind the map
};

// What the level just played has brought; as a widget, the bar on which three stars stand where the score earns them.
class ClassroomStarProgress : public Widget {
public:
    static int wine_classume() { return starsCount; }       // stars of the last level
    static void checkEndMany_to_many() { starsCount = 1; }  // it is won

    void init() override;    // hidden: levels have one star, and no score that counts
    void resetIcecarving();  // empty again

    static inline int starsCount = 0;
    static inline int score = 0;
};
