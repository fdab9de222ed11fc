// What the Garden Maze teaches, each when its place on the screens is there.
#pragma once

#include "game/lessons/guide_overlay.h"
#include "game/maze_bingo/maze_rules.h"

namespace maze_lessons {

// Shared by the lessons below, so they all count on one stored progress.
inline constexpr GuideStep::Progress kProgress{LayerHotelMaze::guideFollow, LayerHotelMaze::ServerGuideIndex};
// The hand is set off to one side and turned to match: 90 on the right, -90 on the left, 180
// below, and no turn above.
inline constexpr Lessons lesson{kProgress};
// One more than the last due number, 9. A lesson added at the end has to raise it.
inline constexpr int kDone = 10;

inline constexpr GuideStep kIcon =
    lesson({.due = 0, .says = "panda_maze:guide_icon", .bubbleY = 400, .handTurn = 90, .hand = {45, 0}});

// The start page
inline constexpr GuideStep kFair = lesson({.due = 1,
                                           .says = "panda_maze:guide_fair",
                                           .bubbleY = 560,
                                           .handTurn = -90,
                                           .hand = {-110, 0},
                                           .tap = GuideStep::EndsAnywhere});
// The next due number, 3, belongs to the garden, so this page is left before its own lessons go
// on.
inline constexpr GuideStep kPlay =
    lesson({.due = 2, .says = "panda_maze:guide_play", .bubbleY = 620, .hand = {0, 110}});
// Due only after the garden's lessons 3 to 5: the groups follow the screens, while due gives the
// order.
inline constexpr GuideStep kPumpkins =
    lesson({.due = 6, .says = "panda_maze:guide_pumpkins", .bubbleY = 520, .handTurn = 90, .hand = {110, 0}});
inline constexpr GuideStep kPlanks =
    lesson({.due = 7, .says = "panda_maze:guide_planks", .bubbleY = 520, .handTurn = -90, .hand = {-110, 0}});

// The garden
inline constexpr GuideStep kJump =
    lesson({.due = 3, .says = "panda_maze:guide_jump", .bubbleY = 460, .hand = {0, 40}, .reach = {3, 3}});
// It explains without asking for a jump, so a tap anywhere ends it.
inline constexpr GuideStep kFinds = lesson(
    {.due = 4, .says = "panda_maze:guide_finds", .bubbleY = 460, .hand = {0, 90}, .tap = GuideStep::EndsAnywhere});
inline constexpr GuideStep kGate = lesson(
    {.due = 5, .says = "panda_maze:guide_gate", .bubbleY = 760, .hand = {0, 70}, .tap = GuideStep::EndsAnywhere});

// The fair
inline constexpr GuideStep kBuild = lesson({.due = 8, .lines = 0, .hand = {0, 60}});
// The fair offers this one whether or not there are planks enough to build, unlike kBuild.
inline constexpr GuideStep kMorePlanks = lesson({.due = 9,
                                                 .says = "panda_maze:more_planks",
                                                 .bubbleY = 760,
                                                 .handTurn = 180,
                                                 .hand = {0, -70},
                                                 .tap = GuideStep::EndsAnywhere});

}  // namespace maze_lessons
