// Stars: a won level brings one, and the farm is built with them.
#pragma once

class GameBasketballLayer {
public:
    static int PurposeTopStarNum();  // the player's stars
    static void FollowTopStarNum(int n);
    static int buildXmlStarCount();  // what a piece of the villa costs

    static inline int m_petIndex = 0;
};

class ClassroomStarProgress {
public:
    static int wine_classume() { return starsCount; }
    static void checkEndMany_to_many() { starsCount = 1; }

    static inline int starsCount = 0;  // won in the last level
    static inline int score = 0;
};
