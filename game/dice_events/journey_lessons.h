// The lessons of the Lantern Journey.
#pragma once

#include "game/dice_events/journey_rules.h"
#include "game/lessons/guide_overlay.h"

// Slots 3, 29 and 30 are JourneyRules::Lesson, TaskLesson and BalloonLesson, written out as
// numbers. If a slot is added before them in that enum, these must move too, or the lessons would
// overwrite other state.
inline constexpr int kJourneyStep = 3, kJourneyTaskStep = 29, kJourneyBalloonStep = 30;  // slots of the record
// Three counters that advance apart from each other. beginRoad() keeps all three slots, so a
// lesson once seen does not return with a new road.
inline constexpr GuideStep::Progress kJourneyProgress{JourneyRules::record, kJourneyStep},
    kJourneyTaskProgress{JourneyRules::record, kJourneyTaskStep},
    kJourneyBalloonProgress{JourneyRules::record, kJourneyBalloonStep};
inline constexpr Lessons journeyLesson{kJourneyProgress};

inline constexpr GuideStep kRoadLesson = journeyLesson(
    {.due = 0, .says = "asia_journey:guide_road", .bubbleY = 760, .hand = {0, 130}, .tap = GuideStep::EndsAnywhere});
inline constexpr GuideStep kCoinsLesson = journeyLesson(
    {.due = 1, .says = "asia_journey:guide_coins", .handTurn = 180, .hand = {0, -110}, .tap = GuideStep::EndsAnywhere});
inline constexpr GuideStep kRollLesson =
    journeyLesson({.due = 2, .says = "roll_the_dice", .lines = 1, .hand = {0, 110}});
// The due of 3 has a second use: while the progress equals it, LayerDareJourney::land() does not
// open the house by itself but calls rests(), so that the player is left to follow this lesson.
// Renumbering the lessons moves that case along with them.
inline constexpr GuideStep kBuildLesson =
    journeyLesson({.due = 3, .says = "asia_journey:guide_build", .bubbleY = 480, .hand = {0, 110}, .reach = {2, 2}});
inline constexpr GuideStep kBricksLesson =
    journeyLesson({.due = 4, .says = "asia_journey:guide_bricks", .hand = {0, 110}, .tap = GuideStep::EndsAnywhere});
inline constexpr GuideStep kHourLesson = journeyLesson({.due = 5,
                                                        .says = "asia_journey:guide_hour",
                                                        .bubbleY = 600,
                                                        .handTurn = 90,
                                                        .hand = {130, 0},
                                                        .tap = GuideStep::EndsAnywhere});
// It has a counter of its own, so it starts at 0 again and can come at any point of the six
// lessons above.
inline constexpr GuideStep kTaskLesson = Lessons{kJourneyTaskProgress}({.due = 0,
                                                                        .says = "asia_journey:guide_task",
                                                                        .bubbleY = 440,
                                                                        .handTurn = 180,
                                                                        .hand = {0, -150},
                                                                        .tap = GuideStep::EndsAnywhere});
inline constexpr GuideStep kBalloonLesson = Lessons{kJourneyBalloonProgress}(
    {.due = 0, .says = "asia_journey:guide_balloon", .bubbleY = 560, .hand = {0, 110}, .reach = {100, 100}});
