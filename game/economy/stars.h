// Stars: a won level brings one, and the farm is built with them.
#pragma once

class GameBasketballLayer {
public:
    static int PurposeTopStarNum();  // the player's stars
    static void FollowTopStarNum(int n);
    static int buildXmlStarCount();  // what a piece of the villa costs

    // The villa's switch (game/villa/villa_switch.cpp): whether the home map shows the villa in place of the farm, and
    // whose room in it. It is closed, and each new map makes sure of that.
    static void initVillaServer();
    static bool ElephantShowGuide();  // whether the villa should be explained now
    static inline bool isShow = false;
    static inline int m_petIndex = 0;  // 0 to 4
};

class ClassroomStarProgress {
public:
    static int wine_classume() { return starsCount; }
    static void checkEndMany_to_many() { starsCount = 1; }

    static inline int starsCount = 0;  // won in the last level
    static inline int score = 0;
};
