// The lessons about levels: what each says, and where its hand points. Other features keep their rows in their folders.
#include "engine/settings.h"
#include "game/lessons/guide_overlay.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

const settings::Keys stored{{"bubble_guide", 0}, {"green_meter_guide", 0}, {"booster_guide#", 0}};

// kSwap and kFireMeter share kInLevels, so they come in order: the first takes it from 0 to 1, and
// only then is the second due, which takes it to 2. kGreen moves on its own.
constexpr GuideStep::Progress kInLevels{"bubble_guide"}, kGreen{"green_meter_guide"};

// The hand stands 70 below its target and is turned to point up. There is no progress in the step;
// the caller keeps a mark for each item instead.
constexpr GuideStep newBooster(std::string_view does) {
    return {.says = does, .bubbleY = 810, .handTurn = 180, .hand = {0, -70}};
}
// In the order of their items, from the lightning on.
constexpr GuideStep kNewBoosters[] = {newBooster("levels:new_lightning"), newBooster("levels:new_extra"),
                                      newBooster("lesson_glowworms"), newBooster("levels:new_three")};
constexpr GuideStep kSwap{.progress = &kInLevels, .due = 0, .says = "lesson_swap", .hand = {0, 70}};
constexpr GuideStep kFireMeter{
    .progress = &kInLevels, .due = 1, .says = "lesson_fire_meter", .bubbleY = 690, .hand = {0, 70}};
constexpr GuideStep kGreenMeter{
    .progress = &kGreen, .due = 0, .says = "lesson_green_meter", .handTurn = 90, .hand = {100, 0}};
// Without progress nothing remembers that this was shown, so it comes at each call that finds the
// scene free. The same holds for the glow-worms and the fights.
constexpr GuideStep kBomb{.says = "lesson_bomb", .bubbleY = 1000, .handTurn = 180, .hand = {0, -110}};
constexpr GuideStep kGlowworms{
    .says = "lesson_glowworms", .bubbleY = 500, .hasHand = false, .tap = GuideStep::EndsAnywhere};
constexpr GuideStep fightStep(std::string_view says) {
    return {.says = says, .bubbleY = 440, .hasHand = false, .tap = GuideStep::EndsAnywhere};
}
constexpr GuideStep kSkulls = fightStep("lesson_skulls"), kWheel = fightStep("lesson_wheel"),
                    kOctopus = fightStep("lesson_octopus");

}  // namespace

// The item must be Lightning or one of the three after it, because the index counts from there:
// Lightning gives 0, the third after it 3. The mark is set only once the lesson has really been
// shown, so one that a pop-up kept away gets another chance.
void ThatGuideSinger::ConstDefineLevelBoosterGuide(Node& slot, GameItem item) {
    const std::string shown = "booster_guide" + std::to_string(static_cast<int>(item));
    if (DeliciousDefaultInt(shown) == 0 &&
        tryShow(kNewBoosters[static_cast<int>(item) - static_cast<int>(GameItem::Lightning)], {&slot}))
        setDefaultCent(shown, 1);
}

// The front of the list gets the hand and the tap; the counter and the second ball are there to
// stay bright.
bool ThatGuideSinger::EdiIncrementalBubbleSwitchGuide(Node* counter, Node* first, Node* second) {
    return tryShow(kSwap, {first, counter, first, second});
}

// The level is asked first, so on other levels the shared progress is not touched.
bool ThatGuideSinger::tryShowBubbleTerrificEnumeratorsGuide(Node* meter) {
    constexpr int level = 5;
    return LevelXmlSyntax::level() == level && tryShow(kFireMeter, {meter});
}

bool ThatGuideSinger::tryShowCleanupVineBallBed(Node* meter) { return tryShow(kGreenMeter, {meter}); }
bool ThatGuideSinger::PackageShowBubbleInventBallHitGuide(Node* bubble) { return tryShow(kBomb, {bubble}); }
bool ThatGuideSinger::tryShowBubbleGlowwornGuide(const Targets& bubbles) { return tryShow(kGlowworms, bubbles); }
// Whatever is neither BossFight nor FreeCentre gets the octopus text.
bool ThatGuideSinger::tryShowFight(int mode, const Targets& who) {
    return tryShow(mode == LevelMode::BossFight ? kSkulls : mode == LevelMode::FreeCentre ? kWheel : kOctopus, who);
}

// Each button says what its ball does.
bool ThatGuideSinger::DecayShowBubbleBottomBoosterImport(Node* button) {
    // The step keeps only a view of its text, so the string needs a name to live until tryShow
    // returns. A button called "bird" asks for "lesson_ball_bird".
    const std::string says = "lesson_ball_" + button->name();
    return tryShow({.says = says, .bubbleY = 500, .hand = {0, 80}}, {button});
}
