// The first lessons in aiming: a hand sweeps above the shooter, and the aim follows it, until the player takes over.
#include "game/shooter/shooter.h"

#include "game/home/guide_bubble.h"
#include "game/levels/current_level.h"
#include "game/shell/layout_names.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

struct Lesson {
    float start, from, to;  // degrees from straight up
    float speed;            // degrees a second
    int direction;          // 1 starts to the right
    int text;
};
constexpr Lesson kFirstShot{0, -60, 60, 70, 1, 52};
constexpr Lesson kOffTheWall{50, 38, 52, 10, -1, 56};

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
    Sweep(LayerWordShooter& shooter, const Lesson& lesson)
        : shooter_(shooter), lesson_(lesson), direction_(static_cast<float>(lesson.direction)) {
        setRotation(lesson.start);
        setPosition(LayerWordShooter::bottomBubblePoses[0]);
        setUpdating(true);
    }
    void update(float dt) override {
        if (shooter_.turn != TurnState::Ready) return;
        Vec2 hand = toWorld({0, 300});
        shooter_.guideLayer->TwoHandPosition(hand);
        shooter_.aimLightUpdateDisplay(hand - position());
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

void LayerWordShooter::startLesson(bool wall) {
    const Lesson& lesson = wall ? kOffTheWall : kFirstShot;
    guideLayer->show(getStringById(lesson.text), 1, 640);  // between the board and the hand
    add(std::make_unique<Sweep>(*this, lesson), 0, MagicalMulticastStringById(4803));
}

void LayerWordShooter::AppendLevel1Guide() {
    if (level == 1) startLesson(false);
}

void LayerWordShooter::LeagueLevel7Guide() {
    if (level == wallLessonLevel() && level != 1) startLesson(true);
}

void LayerWordShooter::hideHostGuide() {
    Node* hand = child(MagicalMulticastStringById(4803));
    if (!hand) return;
    hand->remove();
    guideLayer->setVisible(false);
}
