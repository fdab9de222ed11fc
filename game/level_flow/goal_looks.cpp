#include "game/level_flow/goal_looks.h"

#include "game/levels/bubble_codes.h"
#include "game/levels/current_level.h"

const GoalLook& goalLook(int mode) {
    static constexpr GoalLook looks[LevelMode::Count] = {
        {"parallel/warn/out_team.png", 720},         {"parallel/warn/out_image.png", 722},
        {"parallel/warn/out_definition.png", 721},   {"parallel/warn/out_advice.png", 728},
        {"parallel/warn/out_slider.png", 723, true}, {"level/egg.png", 729},
        {"parallel/warn/out_someone.png", 724},      {"parallel/warn/out_override.png", 723, true}};
    return looks[mode >= 0 && mode < LevelMode::Count ? mode : LevelMode::ClearBubbles];
}

bool pandasHide() { return LevelXmlSyntax::mode == LevelMode::CollectGems && LevelXmlSyntax::isBusinessMode(); }

const char* goalPicture() { return pandasHide() ? "level/panda_goal.png" : goalLook(LevelXmlSyntax::mode).picture; }
