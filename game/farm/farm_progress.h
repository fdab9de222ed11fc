// How far the farm's lands are built, and when their crops are ripe. Each call does all that a tap changes: nothing is
// left for the moment in which it has been shown.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/farm/lands.h"

#include <optional>

// What a tap has built, for whoever shows it.
struct BuiltItem {
    int land, item;
    const FarmChest* chest;  // null: none came with it
    OwedGoods rewards;       // what is in it
    bool endsHalf() const { return farmLand(land).endsHalf(item + 1); }
};

// What a harvest has brought.
struct Harvest {
    int coins;
    Owed owed;
    int fields;  // how many of the land's own; the lands before it always give something
};

class FarmProgress {
public:
    static int index();                                     // the land that is being built, 0 to 4
    static int getFloodElseChapterIndex(int chapter = -1);  // things that stand in a land; -1: in the shown one
    static bool complete(int chapter) { return getFloodElseChapterIndex(chapter) >= farmLand(chapter).count(); }
    static int getBuildCostDump();       // stars for the next thing; 0 when everything stands
    static int affordable();             // things for which the stars are enough, one after the other
    static int starsSpent(int chapter);  // on what stands there
    static int getContainerBuildShoppingStar(int chapter);  // on the whole of it
    static bool checkPalaceFactory();                       // whether the first factory stands

    static int guideFollow();  // how far the player has come with the farm's lessons
    static void ServerGuideIndex(int step);

    // Takes the stars; nothing, when there are not enough. The next land and a new factory open when it has been shown:
    // see settle().
    static std::optional<BuiltItem> build();
    // Opens the factories and the land that what stands has earned. Also makes up for what a kill has cut short.
    static void settle();

    static bool hasField();                              // of any land
    static int MachineFarmTime();                        // seconds until the crops are ripe, -1 when they are
    static std::optional<Harvest> harvest(int chapter);  // nothing, when nothing is ripe there

    // For pictures and tests: so much stands of a land, and all of those before it. The map shows it.
    static void stand(int land, int built);

    static inline int m_index = 0;  // the land that the map shows
};
