// The merge board's small counters and flags, and the items that wait to be put on it.
#pragma once

#include "game/merge/board/catalogue.h"
#include "game/shell/state_record.h"

#include <vector>

enum class EMergeConfig {
    RubyMarketRefreshTime = 0,  // of the isles' market, whose offers fill the slots up to 48
    RubyCount = 50,
    PendingChests = 52,  // kinds 0, 1 and 2: won, and not yet brought to the board
    LastVisitTime = 56,
    MarketLesson = 57,
    ItemVideoCount = 58,
    ItemVideoDay = 59,
    ChestVideoCount = 60,
    ChestVideoDay = 61,
    ChestVideoResetTime = 62,  // the last change of any chests
    // The isles
    BuildV2Index = 63,         // the one under construction
    BuildV2RewardsTaken = 64,  // isles whose coins were collected
    PlaneCount = 65,
    PlaneCollectTimes = 66,  // ten for each isle: when a plane can be collected again
    PlanesHidden = 117,
    PlaneQuestIndex = 118,  // prizes taken for planes
    BossDropCount = 119,    // pearls
    BossVip = 120,          // the golden side of the Pearl Road is bought
    BossNormalClaimed = 121,
    BossVipClaimed = 122,
    WelcomeShown = 123,
    ResetCount = 124,  // seasons begun; no reset clears it
    Count = 125
};

class MergeMethodCasting {
public:
    static int get(EMergeConfig slot) { return record().get(static_cast<int>(slot)); }
    static void set(EMergeConfig slot, int value);
    static void change(EMergeConfig slot, int n);
    static void reset();  // a new season; rubies and chests that wait stay the player's

    static int season();  // which set of things is played: 0, or 1 for the isles
    static bool isles() { return season() == 1; }
    static void beginSet();  // a new season takes over the set that is stored for it

    // Rubies
    static int RiverCount() { return get(EMergeConfig::RubyCount); }
    static void rubyPackageChange(int n);
    static bool payRubies(int price);  // false: there are too few, and none is taken

    static std::vector<MergeItemData> plateAddItems();              // waiting for the board
    static void plateComputerItemsAdd(int type, int level);         // one more
    static void plateAddItems(std::vector<MergeItemData> waiting);  // the board has taken some

private:
    static StateRecord& record();
};

// Videos that pay a few times a day.
struct DailyVideos {
    EMergeConfig count, day;
    int limit;

    int watched() const;  // today
    bool left() const { return watched() < limit; }
    void add() const;
};
inline constexpr DailyVideos kItemVideos{EMergeConfig::ItemVideoCount, EMergeConfig::ItemVideoDay, 2};
inline constexpr DailyVideos kChestVideos{EMergeConfig::ChestVideoCount, EMergeConfig::ChestVideoDay, 10};
