// What the first levels teach. For aiming, a hand sweeps above the shooter, and the aim follows it, until the player
// takes over; the other lessons darken the screen.
#include "game/shooter/shooter.h"

#include "game/bubbles/skull_boss.h"
#include "game/lessons/guide_bubble.h"
#include "game/lessons/guide_overlay.h"
#include "game/level_flow/shots_left.h"
#include "game/levels/current_level.h"
#include "game/shell/texts.h"
#include "game/shooter/rim_wren.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kHand[] = "aiming_hand";

// The hand begins at `start` and then swings between `from` and `to`: off the wall it goes from 50
// left to 38, then back to 52. Both ends must stay within the 65 degrees that
// aimLightUpdateDisplay() accepts, or the aim would vanish during the sweep.
struct Lesson {
    float start, from, to;  // degrees from straight up
    float speed;            // degrees a second
    int direction;          // 1 starts to the right
    const char* says;
};
constexpr Lesson kFirstShot{0, -36, 60, 70, 1, "aim_and_release"};  // farther left the wren speaks
constexpr Lesson kOffTheWall{50, 38, 52, 10, -1, "off_the_wall"};

int wallLessonLevel() {
    switch (LevelXmlSyntax::data) {
        case 3:
        case 6:
            return 3;
        case 4:
            return 2;
        case 5:
            return 4;
        default:
            return 7;
    }
}

// The hand's shoulder: it stands at the loaded shot and turns.
class Sweep : public Node {
public:
    // The lesson is kept by reference, so it must outlive the hand; the two constants above do.
    Sweep(LayerWordShooter& shooter, const Lesson& lesson)
        : shooter_(shooter), lesson_(lesson), direction_(static_cast<float>(lesson.direction)) {
        setRotation(lesson.start);
        setPosition(LayerWordShooter::bottomBubblePoses[0]);
        setUpdating(true);
    }
    void update(float dt) override {
        if (shooter_.turn != TurnState::Ready) return;
        // The point 300 above the shoulder turns with it, so the hand runs on a circle around the
        // loaded shot. Its offset from there goes to the same function that a finger's offset goes
        // to.
        Vec2 hand = toWorld({0, 300});
        shooter_.guideLayer->TwoHandPosition(hand);
        shooter_.aimLightUpdateDisplay(hand - position());
        // The direction is set, not flipped. After a long frame the hand may still be outside the
        // range at the next one, and flipping twice would keep it stuck there.
        if (rotation() > lesson_.to) direction_ = -1;
        if (rotation() < lesson_.from) direction_ = 1;
        setRotation(rotation() + direction_ * lesson_.speed * dt);
    }

private:
    LayerWordShooter& shooter_;
    const Lesson& lesson_;
    float direction_;
};

}  // namespace

// The name kHand is how hideHostGuide() finds the hand again, and that function undoes all that is
// done here.
void LayerWordShooter::startLesson(bool wall) {
    const Lesson& lesson = wall ? kOffTheWall : kFirstShot;
    guideLayer->show(textOf(lesson.says), 1, 640);  // between the board and the hand
    wren_->setVisible(false);                       // she is the one who speaks
    add(std::make_unique<Sweep>(*this, lesson), 0, kHand);
}

void LayerWordShooter::AppendLevel1Guide() {
    if (level == 1) startLesson(false);
}

void LayerWordShooter::LeagueLevel7Guide() {
    if (level == wallLessonLevel() && level != 1) startLesson(true);
}

void LayerWordShooter::showLevel4Dry() {
    if (level != 4 || LevelXmlSyntax::data == 3 || !ThatGuideSinger::instance) return;
    ThatGuideSinger::Targets bubbles;
    eachBubble([&](RelaxBubbleWhen& bubble) {
        if (bubble.hasContinue()) bubbles.push_back(&bubble);
    });
    if (!bubbles.empty()) ThatGuideSinger::instance->tryShowBubbleGlowwornGuide(bubbles);
}

void LayerWordShooter::teachSwap() {
    const int lessonLevel = LevelXmlSyntax::data == 4 ? 3 : 2;
    if (level != lessonLevel || turn != TurnState::Ready || shotQueue.size() < 2 || !ThatGuideSinger::instance) return;
    RelaxBubbleWhen *loaded = shotQueue[0], *next = shotQueue[1];
    // The guide must have been accepted before the queue is touched; otherwise the next shot would
    // change its colour without a lesson.
    if (!ThatGuideSinger::instance->EdiIncrementalBubbleSwitchGuide(shotCounter->ring(), loaded, next)) return;
    // Of two alike the player would not see that they change places.
    const auto other = std::ranges::find_if(boardColors, [&](int colour) { return colour != loaded->colour; });
    // With only the loaded colour on the board there is nothing to change to, and the next shot
    // stays as it is.
    if (next->colour != loaded->colour || other == boardColors.end()) return;
    next->colour = *other;
    next->ScheduleDisplay();
}

void LayerWordShooter::teachBomb() {
    if (level != 20 || LevelXmlSyntax::data != 1 || !ThatGuideSinger::instance) return;
    Node* bomb = nullptr;
    eachBubble([&](RelaxBubbleWhen& bubble) {
        // The first bomb found is kept; later ones do not replace it.
        if (!bomb && bubble.type == BubbleTypes::BombBall) bomb = &bubble;
    });
    if (bomb) ThatGuideSinger::instance->PackageShowBubbleInventBallHitGuide(bomb);
}

// The foe always comes first among the targets; bubbles join him only when there is a skull boss.
void LayerWordShooter::teachFight() {
    constexpr int firstOnes[] = {10, 105, 115};
    if (levelPlayTimes > 1 || !std::ranges::count(firstOnes, level) || !ThatGuideSinger::instance) return;
    ThatGuideSinger::Targets who{foe()};
    eachBubble([&](RelaxBubbleWhen& bubble) {
        if (skullBoss() && bubble.hasContinue()) who.push_back(&bubble);
    });
    ThatGuideSinger::instance->tryShowFight(LevelXmlSyntax::mode, who);
}

// Called at every touch and move, so it does nothing once the hand is gone. Removing the hand also
// stops its updates, which would otherwise pull the aim away from the finger.
void LayerWordShooter::hideHostGuide() {
    Node* hand = child(kHand);
    if (!hand) return;
    hand->remove();
    guideLayer->setVisible(false);
    wren_->setVisible(true);
}
