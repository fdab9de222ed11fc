/*
 * Five lessons share one stored progress number, and each is tied to the step at which it is due:
 * build, stars, play, next thing, factory, from 0 to 4. The tryShow functions offer their lessons
 * to tryShowLesson in order and stop at the first that returns true.
 */
#include "game/farm/farm_lessons.h"

#include "game/farm/farm_progress.h"

using engine::Node;

// Set at compile time, so its use does not depend on the order in which files are initialised.
constinit const GuideStep::Progress FarmLessons::kProgress{FarmProgress::guideFollow, FarmProgress::ServerGuideIndex};

namespace {

constexpr GuideStep step(int due, std::string_view says, int lines, int bubbleY, float handTurn, engine::Vec2 hand) {
    return {.progress = &FarmLessons::kProgress,
            .due = due,
            .says = says,
            .lines = lines,
            .bubbleY = bubbleY,
            .handTurn = handTurn,
            .hand = hand};
}

constexpr GuideStep inPassing(GuideStep step) {
    step.dark = false;
    return step;
}

constexpr GuideStep kFirstThing = step(0, "farm:guide_build", 2, 860, 180, {0, -100}),
                    kPlay = step(2, "farm:guide_play", 2, 640, 0, {0, 120}),
                    kStars = inPassing(step(1, "league_stars", 2, 960, 180, {0, -85})),
                    kNextThing = inPassing(step(3, "farm:guide_next", 2, 860, 180, {0, -100})),
                    kFactory = inPassing(step(4, "farm:guide_factory", 2, 720, 90, {55, 0}));

}  // namespace

bool FarmLessons::tryShowBuild(Node& button) {
    return tryShowLesson(kFirstThing, {&button}) || tryShowLesson(kNextThing, {&button});
}

bool FarmLessons::tryShow(Node& stars, Node& play) {
    return tryShowLesson(kStars, {&stars}) || tryShowLesson(kPlay, {&play});
}
// Moves on only from step 2, so a star won earlier or later skips no other lesson.
void FarmLessons::hasWonAStar() {
    if (kProgress.get() == kPlay.due) kProgress.set(kPlay.due + 1);
}
bool FarmLessons::tryShowFactory(Node& sign, Node& factory) { return tryShowLesson(kFactory, {&sign, &factory}); }
