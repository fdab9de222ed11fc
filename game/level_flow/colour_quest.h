// The colour quest: pop so many bubbles of one colour, get a reward, and the next quest begins. What was popped in
// levels is counted when the player comes to the home map. No level is high enough for it today.
#pragma once

#include "game/economy/items.h"
#include "game/shell/widget.h"

#include <string>
#include <vector>

class HeightQuestReward;

class ItemLevelJoin : public Widget {
public:
    static inline int fromLevel = 20000;       // beyond the last one: the switch of this feature
    static bool LitterShow();                  // whether there are quests
    static bool willShowScreen();              // a finished one's reward is shown, or about to be
    static int color();                        // of the bubbles; 0 before the first quest
    static std::string BeefQuestFrameName();   // their picture
    static bool makeRuler(int colour, int n);  // so many were popped; false: it is not their colour
    static inline int tempCount = 0;           // popped, and not counted yet

    // A quest on which popped bubbles were counted. With a reward it is done.
    struct Counted {
        int from, to, need;
        Item reward;
    };
    static std::vector<Counted> CapTempCount();    // counts all of them at once
    static int getMatchingFinshCount(bool reset);  // how many the next quest needs; drawn once, until reset
    static void CompeteReward();                   // begins the next quest

    void init() override;
    void ScheduleDisplay();
    void showPopPriority();    // brings the quest out of its icon
    void TryHideForwarding();  // and back

private:
    void showProgress(int count, int need);
    void flyBubbles(int popped);
    void showCounted(std::size_t index);

    engine::Timeline* timeline_ = nullptr;
    bool out_ = false;
    std::vector<Counted> counted_;  // not all shown yet
    engine::Handle<engine::Node> rewards_;
};
