/*
 * Picks the guide step for the lesson at which FarmLessons::kProgress stands and hands it on, so
 * callers can ask for a lesson again and again and get false until its turn.
 */
#include "game/farm/factory_lessons.h"

#include "game/farm/farm_lessons.h"

namespace {

constexpr engine::Vec2 kWide{2, 1};

// In the order of `Lesson`. Those without lines only point.
constexpr GuideStep kSteps[] = {
    {.says = "farm:guide_products", .bubbleY = 800, .hand = {0, 105}, .tap = GuideStep::EndsAnywhere},
    {.says = "farm:guide_speed", .lines = 2, .hand = {0, 120}, .tap = GuideStep::EndsAnywhere},
    {.lines = 0, .hand = {0, 60}, .reach = kWide},
    {.lines = 0, .hand = {0, 60}, .reach = kWide},
    {.says = "farm:guide_orders", .lines = 2, .bubbleY = 650, .hand = {0, 120}},
    {.says = "farm:guide_wanted", .bubbleY = 940, .handTurn = 90, .hand = {120, 0}, .tap = GuideStep::EndsAnywhere},
    {.says = "farm:guide_deliver", .lines = 1, .bubbleY = 680, .hand = {0, 105}, .reach = {3, 1}},
};

}  // namespace

bool factory_lessons::tryShow(Lesson lesson, const ThatGuideSinger::Targets& targets) {
    if (FarmLessons::kProgress.get() != lesson) return false;
    // A copy, since the table is constant and the step still needs its progress and due value.
    // Products is 5, so Collect, which is 8, takes row 3.
    GuideStep step = kSteps[lesson - Products];
    step.progress = &FarmLessons::kProgress;
    step.due = lesson;
    return tryShowLesson(step, targets);
}

bool factory_lessons::toDragIsDue() {
    // The instance may be null, so it is tested before it is asked whether it is visible.
    return FarmLessons::kProgress.get() == InWork && ThatGuideSinger::instance && !ThatGuideSinger::instance->visible();
}
