#include "game/farm/factory_lessons.h"

#include "game/farm/farm_lessons.h"

namespace {

constexpr engine::Vec2 kWide{2, 1};

// In the order of `Lesson`. Those without lines only point.
constexpr GuideStep kSteps[] = {
    {.text = 69, .bubbleY = 800, .hand = {0, 105}, .tap = GuideStep::EndsAnywhere},
    {.text = 71, .lines = 2, .hand = {0, 120}, .tap = GuideStep::EndsAnywhere},
    {.lines = 0, .hand = {0, 60}, .reach = kWide},
    {.lines = 0, .hand = {0, 60}, .reach = kWide},
    {.text = 72, .lines = 2, .bubbleY = 650, .hand = {0, 120}},
    {.text = 73, .bubbleY = 500, .handTurn = 90, .hand = {120, 0}, .tap = GuideStep::EndsAnywhere},
    {.text = 74, .lines = 1, .bubbleY = 680, .hand = {0, 105}, .reach = {3, 1}},
};

}  // namespace

bool factory_lessons::tryShow(Lesson lesson, const ThatGuideSinger::Targets& targets) {
    if (FarmLessons::kProgress.get() != lesson) return false;
    GuideStep step = kSteps[lesson - Products];
    step.progress = &FarmLessons::kProgress;
    step.due = lesson;
    step.texts = FarmLessons::kTexts;
    return tryShowLesson(step, targets);
}

bool factory_lessons::toDragIsDue() {
    return FarmLessons::kProgress.get() == InWork && ThatGuideSinger::instance && !ThatGuideSinger::instance->visible();
}
