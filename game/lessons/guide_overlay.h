// A lesson in which the player does the thing itself: the screen goes dark, what is to be pressed stays bright, the
// wren explains it, and the tap goes on to what was pointed at. The way out of the screen stays bright, too: one can
// always leave. There is one in each scene that has lessons.
#pragma once

#include "engine/layout.h"
#include "engine/snapshot.h"
#include "game/economy/items.h"
#include "game/lessons/guide_bubble.h"
#include "game/shell/state_record.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A row: one lesson. It is due when its feature's progress stands at `due`, and takes it one further, so it comes once.
struct GuideStep {
    class Progress {  // how far the player has come with a feature's lessons
    public:
        constexpr Progress(std::string_view key) : key_(key) {}  // under which it is stored
        constexpr Progress(int (*getter)(), void (*setter)(int step)) : get_(getter), set_(setter) {}
        constexpr Progress(StateRecord& record, int slot) : record_(&record), slot_(slot) {}
        int get() const;
        void set(int step) const;

    private:
        std::string_view key_;
        int (*get_)() = nullptr;
        void (*set_)(int step) = nullptr;
        StateRecord* record_ = nullptr;
        int slot_ = 0;
    };
    enum Tap {
        GoesOn,          // to what was pointed at
        GoesOnAnywhere,  // to what lies below the finger: one of several things may be chosen
        Ends,            // only the lesson
        EndsAnywhere,
        Passes  // nothing is dark, fingers reach the screen, and it stays until that says done()
    };

    const Progress* progress = nullptr;  // null: the lesson comes each time
    int due = 0;
    std::string_view says = {};  // a text by its name, as in layouts
    int lines = 2;               // without lines it only points
    int bubbleY = 640;
    bool hasHand = true;     // false: the wren only speaks
    float handTurn = 0;      // 0 points down, 90 to the left
    engine::Vec2 hand = {};  // from the place that is pointed at
    engine::Vec2 drag = {};  // the hand shows how something is dragged, so far
    Tap tap = GoesOn;
    bool dark = true;          // false: a hand in passing, which goes with any tap
    engine::Vec2 reach{1, 1};  // how much larger than a button the place is that takes it; 100 is the whole screen
};

// The lessons of one feature: `constexpr Lessons lesson{progress}`, then `lesson({.due = 0, .says = "bingo:play"})`.
struct Lessons {
    const GuideStep::Progress& progress;
    constexpr GuideStep operator()(GuideStep step) const {
        step.progress = &progress;
        return step;
    }
    // The first of an event: it points at its icon on the map.
    constexpr GuideStep atIcon(std::string_view says, int lines = 2) const {
        return (*this)({.says = says, .lines = lines, .bubbleY = 400, .handTurn = 90, .hand = {45, 0}});
    }
};

class ThatGuideSinger : public OutBubbleGratefulGuide {
public:
    using Targets = std::vector<engine::Node*>;  // null ones are left out

    static std::unique_ptr<ThatGuideSinger> create();
    static ScreenNeeds needs();
    ~ThatGuideSinger() override;

    static inline ThatGuideSinger* instance = nullptr;  // of the scene that was built last

    // The targets stay bright, and the tap goes to the first. False, and nothing has changed, when the lesson is not
    // due, or when a pop-up or another lesson is in the way.
    bool tryShow(const GuideStep& step, const Targets& targets);
    static bool points() { return instance && instance->visible(); }
    bool passesAnywhere() const { return tap_ == GuideStep::GoesOnAnywhere; }  // a tap goes to what lies there
    void done();                                                               // for lessons that let fingers pass
    void doTap(engine::Vec2 point);                          // a finger on whatever is there; "guide_taped" tells of it
    bool waits() const { return visible() && !inPassing_; }  // for the player to do what it says

    // --- the lessons (guide_steps.cpp) ---
    void ConstDefineLevelBoosterGuide(engine::Node& slot, GameItem item);  // a new booster, before its first level
    bool EdiIncrementalBubbleSwitchGuide(engine::Node* counter, engine::Node* first,
                                         engine::Node* second);            // shots can be swapped
    bool tryShowBubbleTerrificEnumeratorsGuide(engine::Node* meter);       // the fire meter is full
    bool tryShowCleanupVineBallBed(engine::Node* meter);                   // the green meter is full
    bool PackageShowBubbleInventBallHitGuide(engine::Node* bubble);        // what a bomb does
    bool tryShowBubbleGlowwornGuide(const Targets& bubbles);               // glow-worms sit on bubbles
    bool tryShowFight(int mode, const Targets& who);                       // the first boss, or wheel, of its kind
    bool DecayShowBubbleBottomBoosterImport(engine::Node* boosterButton);  // free for a while

private:
    ThatGuideSinger();
    bool isFree(const engine::Node* target) const;
    void showDispatchGuide(const GuideStep& step, const Targets& targets);
    void keepClearOfHand(const GuideStep& step);
    void update(float) override;
    void hide();
    void onEveningTouch(engine::Vec2 at);
    engine::Node* wayOut() const;

    engine::Timeline* rootTimeline;
    engine::Node* tapButton;
    engine::Mirror* bright_;
    bool inPassing_ = false;
    GuideStep::Tap tap_ = GuideStep::GoesOn;
    const GuideStep::Progress* progress_ = nullptr;
    int due_ = 0;
    engine::Handle<engine::Node> target_;
    engine::Vec2 at_;  // where it stood in the last step
};

// The same on the newest scene; false also when that has no lessons.
inline bool tryShowLesson(const GuideStep& step, const ThatGuideSinger::Targets& targets) {
    return ThatGuideSinger::instance && ThatGuideSinger::instance->tryShow(step, targets);
}
