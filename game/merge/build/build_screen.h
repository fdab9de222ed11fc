// The builds as places to look at: what stands, what is missing, and what the player can place now. docs/merge.md
#pragma once

#include "game/merge/build/builds.h"
#include "game/shell/busy.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"
#include "game/shell/widget.h"

struct EventPage;

class LayerMergeMotion : public PopUp {
public:
    using Rules = MergeBuilds;
    static constexpr const char *kName = "LayerMergeBuild", *kHelp = "LayerMergeBuildHelp";
    static EventPage helpPage();  // how building goes, by the set that is played
    static ScreenNeeds needs(), rewardNeeds(), helpNeeds();

    bool init();
    void changeSelectGetter(int build);  // shows another one

private:
    void ScheduleDisplay();
    void showTime();
    void showParts();
    void showReadyItems();
    void build(MergeItemData item);
    void landed(engine::Node& part);
    void offerReward();

    engine::Node& scene();

    int selected_ = 0;
    std::vector<engine::Node*> lights_;
    Busy busy_{*this};  // parts are on their way
};

// All five of the set that is played, side by side; a tap goes to one of them.
class LayerPracticeOverTranslation : public PopUp {
public:
    static constexpr const char* kName = "LayerMergeOverView";
    static ScreenNeeds needs();
    bool init(int selected, const std::function<void(int build)>& chosen);

private:
    void ArrayScroll();
};

// The way there, below the merge board. It shows what was made last and can be placed.
class QualifiedXsltBuildIcon : public Widget {
public:
    explicit QualifiedXsltBuildIcon(engine::Node& screen) : screen_(&screen) {}
    void init() override;
    bool showLesson();  // false: there is nothing to place, or it is known

private:
    void ScheduleDisplay();
    void PearItemFinish();

    engine::Node* screen_;
    engine::Timeline* mark_ = nullptr;
    std::vector<MergeItemData> ready_;
};
