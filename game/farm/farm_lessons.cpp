#include "game/farm/farm_lessons.h"

#include "game/farm/farm_progress.h"

using engine::Node;

constinit const GuideStep::Progress FarmLessons::kProgress{FarmProgress::guideFollow, FarmProgress::ServerGuideIndex};

namespace {

constexpr GuideStep step(int due, int text, int lines, int bubbleY, float handTurn, engine::Vec2 hand) {
    return {.progress = &FarmLessons::kProgress,
            .due = due,
            .texts = FarmLessons::kTexts,
            .text = text,
            .lines = lines,
            .bubbleY = bubbleY,
            .handTurn = handTurn,
            .hand = hand};
}

constexpr GuideStep kFirstThing = step(0, 66, 2, 860, 180, {0, -100}), kPlay = step(2, 112, 2, 640, 0, {0, 120}),
                    kNextThing = step(3, 68, 2, 860, 180, {0, -100}), kFactory = step(4, 101, 3, 480, 90, {100, 0});

constexpr GuideStep stars() {
    GuideStep shown = step(1, 67, 2, 640, 180, {0, -85});
    shown.tap = GuideStep::Ends;
    return shown;
}
constexpr GuideStep kStars = stars();

}  // namespace

bool FarmLessons::tryShowBuild(Node& button) {
    return tryShowLesson(kFirstThing, {&button}) || tryShowLesson(kNextThing, {&button});
}

bool FarmLessons::tryShow(Node& stars, Node& play) {
    return tryShowLesson(kStars, {&stars}) || tryShowLesson(kPlay, {&play});
}
bool FarmLessons::tryShowFactory(Node& sign, Node& factory) { return tryShowLesson(kFactory, {&sign, &factory}); }
