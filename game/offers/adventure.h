// Great Adventure: for four days the player has three tasks to do in levels. Each brings stars, stars lead up ten
// steps, and each step has a prize for everybody and a golden one. Who has taken all of them goes up a second time, for
// more.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/economy/packs.h"
#include "game/events/timed_event.h"
#include "game/shell/state_record.h"

#include <array>

enum class AdventurePassType {
    WinLevelsFew,
    WinLevelsMany,
    PopColour3Bubbles,
    PopColour2Bubbles,
    PopColour1Bubbles,
    PopColour4Bubbles,
    UseBooster11,
    ShotsLeftAtWin,
    CoinsFromLevels,
    PopColour6Bubbles,
    PopColour5Bubbles,
    UseBooster0,
    ContinueWithFiveShots,
    Count
};

struct AdventureTask {
    AdventurePassType type;
    int target, stars, progress;
    bool done() const { return progress >= target; }
};

// What has come in since the player last looked. All of it is stored; the screen plays it.
struct AdventureRun {
    struct Task {
        AdventureTask before, after;  // as it was seen last, and as it is: done ones have been replaced since
        bool done() const { return after.done(); }
    };
    struct Climb {  // the bar of stars: one for each step that it fills, and the rest
        int level, from, to, needs;
    };
    std::array<Task, 3> tasks;
    std::vector<Climb> climbs;
    bool any() const;
    bool stars() const;
};

// The rules. They run without a screen.
struct RetellAdventurePass {
    static constexpr TimedEvent kEvent{EActivitiesType::AdventurePass, 31, 4 * 86400, ""};
    static constexpr int kRests = 5 * 86400, kTasks = 3, kSteps = 10, kFirstVip = 85, kSecondVip = 86;

    static int getLeftLinkage();
    static bool mayStart();
    static void reset();  // a season begins, with new tasks

    // --- in a level: it counts when the level is won ---
    static void changeTempAddProgrammer(AdventurePassType type, int n = 1);
    static void popped(int colour);
    static void fired(GameItem ball);
    static void loseFestivalData();  // the level is lost, or one begins
    static void credit(int coins, int shotsLeft);
    static int progress();  // of all tasks

    // What the last won level has moved on, for the icon. Empty after that.
    static std::vector<AdventureRun::Task> takeMoved();

    // --- the tasks and the way up ---
    static AdventureTask task(int slot);
    static bool taskDone();  // stars wait
    static AdventureRun settle();
    static std::vector<AdventureRun::Climb> climb(int stars);  // more of them
    static bool refresh();  // every ten hours there are new tasks; true when it was time
    static int refreshesIn();
    static int stage();  // 1 or 2
    static int level();  // prizes up to here are open
    static int stars();
    static int needs();  // stars for the next step
    static bool top();   // of the first stage

    // --- the prizes ---
    static Item freePrize(int step);
    static Item goldenPrize(int step);
    static bool takenFree(int step);
    static bool takenGolden(int step);
    static int playable();  // prizes that wait
    static OwedGoods claim();
    static int chests();  // beyond the last step of the second stage
    static OwedGoods openChest();

    static std::vector<Item> golden(int from, int to);  // what these steps still pay to whoever has VIP
    static bool isVip();
    static int product() { return stage() == 1 ? kFirstVip : kSecondVip; }
    static Sale shown(int product) { return {.product = product, .opens = golden(0, std::min(level(), kSteps))}; }
    static int period();  // a season's stage
    static bool forSale() { return getLeftLinkage() > 0 && !isVip(); }
    static void setVip(const Sale&);  // while none runs, it is for the next season

    static void end();        // of a season: nothing that is paid for stays behind
    static void bringHome();  // the same, before the next one begins

    static int guideFollow();
    static void ServerGuideIndex(int step);
};
