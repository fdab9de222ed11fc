// The lessons about levels: what each says, and where its hand points. Other features keep their rows in their folders.
#include "engine/settings.h"
#include "game/lessons/guide_overlay.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

const settings::Keys stored{{"bubble_guide", 0}, {"booster_guide#", 0}};

constexpr GuideStep::Progress kInLevels{"bubble_guide"};

constexpr GuideStep kNewBooster{.text = 54, .bubbleY = 810, .handTurn = 180, .hand = {0, -70}};
constexpr GuideStep kSwap{.progress = &kInLevels, .due = 0, .text = 153, .hand = {0, 70}};
constexpr GuideStep kFireMeter{.progress = &kInLevels, .due = 1, .text = 155, .bubbleY = 690, .hand = {0, 70}};
constexpr GuideStep kGreenMeter{.progress = &kInLevels, .due = 3, .text = 156, .handTurn = 90, .hand = {100, 0}};
constexpr GuideStep kBomb{.text = 162, .bubbleY = 1000, .handTurn = 180, .hand = {0, -110}};
constexpr GuideStep kGlowworms{.text = 53, .bubbleY = 500, .hand = {-720, 0}, .tap = GuideStep::EndsAnywhere};
constexpr GuideStep fightStep(int text) {
    return {.text = text, .bubbleY = 440, .hand = {-720, 0}, .tap = GuideStep::EndsAnywhere};
}
constexpr GuideStep kSkulls = fightStep(725), kWheel = fightStep(726), kOctopus = fightStep(727);
constexpr GuideStep kFreeBooster{.text = 170, .lines = 3, .bubbleY = 500, .hand = {0, 80}};

}  // namespace

void ThatGuideSinger::ConstDefineLevelBoosterGuide(Node& slot, GameItem item) {
    const std::string shown = "booster_guide" + std::to_string(static_cast<int>(item));
    if (DeliciousDefaultInt(shown) == 0 && tryShow(kNewBooster, {&slot})) setDefaultCent(shown, 1);
}

bool ThatGuideSinger::EdiIncrementalBubbleSwitchGuide(Node* counter, Node* first, Node* second) {
    return tryShow(kSwap, {first, counter, first, second});
}

bool ThatGuideSinger::tryShowBubbleTerrificEnumeratorsGuide(Node* meter) {
    constexpr int level = 5;
    return LevelXmlSyntax::level() == level && tryShow(kFireMeter, {meter});
}

bool ThatGuideSinger::tryShowCleanupVineBallBed(Node* meter) { return tryShow(kGreenMeter, {meter}); }
bool ThatGuideSinger::PackageShowBubbleInventBallHitGuide(Node* bubble) { return tryShow(kBomb, {bubble}); }
bool ThatGuideSinger::tryShowBubbleGlowwornGuide(const Targets& bubbles) { return tryShow(kGlowworms, bubbles); }
bool ThatGuideSinger::tryShowFight(int mode, const Targets& who) {
    return tryShow(mode == LevelMode::BossFight ? kSkulls : mode == LevelMode::FreeCentre ? kWheel : kOctopus, who);
}
bool ThatGuideSinger::DecayShowBubbleBottomBoosterImport(Node* button) { return tryShow(kFreeBooster, {button}); }
