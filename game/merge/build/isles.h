// Merge Isles, the second kind of summer: five islands on which merged things stand. The rules, without a screen. What
// one call takes and gives is stored together.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/merge/board/catalogue.h"

#include <array>
#include <compare>
#include <string>
#include <vector>

// A place on an isle. It costs one thing; an upgrade of a thing that stands costs two kinds of things.
struct IslePlace {
    struct Need {
        MergeItemData item;
        int count;
    };
    MergeItemData thing;  // what stands here
    std::vector<Need> needs = {{thing, 1}};

    bool upgrades() const { return needs.size() > 1; }
    std::string name() const;  // of its node in the layout: "3_4", or "3_4a11_4_1_12_2_1"
    bool ready() const;        // the player has all that it costs
};

// Places of an isle are counted as they are stored: its things first, then its upgrades.
struct IsleSpot {
    int isle, place;
    auto operator<=>(const IsleSpot&) const = default;
};

class MergeIsles {
public:
    static constexpr int kCount = 5, kPearls = 20, kFirstHarvest = 100, kHarvest = 10, kRestSeconds = 4 * 3600;

    static int index();  // the isle under construction
    static const std::vector<IslePlace>& places(int isle);
    static const IslePlace& place(IsleSpot spot);
    static IsleSpot base(IsleSpot upgrade);  // whose place it takes
    static int things(int isle);  // places that have to be built; the upgrades that follow them are a pleasure
    static int rewardCoins(int isle);
    static bool stands(IsleSpot spot);
    static int getFinishPractice(int isle);  // things that stand

    // Where the player can build now, if he has what it costs: the next four things, and upgrades of what stands.
    static std::vector<IsleSpot> readReadyItemPassport();
    static bool IfItemCanBuild(MergeItemData item);     // one of them costs this
    static std::vector<MergeItemData> finishedItems();  // on hand, for places that can be built at once
    static bool build(IsleSpot spot);  // takes its things; false: it is not its turn, or one is missing

    static bool rewardWaits();
    static Owed collect();                                       // coins, and the next isle begins
    static bool bringsGenerators(int isle) { return isle < 2; }  // a chest of them comes with its coins

    // A plane comes to each upgrade that stands.
    static int planeLeft(IsleSpot upgrade);  // seconds until it can be emptied; 0: now
    static int harvest(IsleSpot upgrade);    // how many paper planes it brings next
    static int gather(IsleSpot upgrade);     // how many it brought

    static void reset();
};
