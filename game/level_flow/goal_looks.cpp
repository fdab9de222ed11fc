/*
 * Maps the kind of a level to the picture and text of its goal, with one exception: gem levels in
 * which pandas hide get a picture of their own.
 */
#include "game/level_flow/goal_looks.h"

#include "game/levels/bubble_codes.h"
#include "game/levels/current_level.h"

const GoalLook& goalLook(int mode) {
    // The rows stand in the order of LevelMode, which is the index; a mode outside the table gets
    // the row for clearing bubbles.
    static constexpr GoalLook looks[LevelMode::Count] = {
        {"parallel/warn/out_team.png", "clear_board"},        {"parallel/warn/out_image.png", "way_up"},
        {"parallel/warn/out_definition.png", "collect_gems"}, {"parallel/warn/out_advice.png", "break_mirrors"},
        {"parallel/warn/out_slider.png", "beat_boss", true},  {"level/egg.png", "collect_eggs"},
        {"parallel/warn/out_someone.png", "free_middle"},     {"parallel/warn/out_override.png", "beat_boss", true}};
    return looks[mode >= 0 && mode < LevelMode::Count ? mode : LevelMode::ClearBubbles];
}

bool pandasHide() { return LevelXmlSyntax::mode == LevelMode::CollectGems && LevelXmlSyntax::isBusinessMode(); }

const char* goalPicture() { return pandasHide() ? "level/panda_goal.png" : goalLook(LevelXmlSyntax::mode).picture; }
