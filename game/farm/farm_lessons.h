// The farm's first lessons, on the home map: stars build, levels bring stars, and what the first factory is for. Those
// in the factory and before the customers go on from there.
#pragma once

#include "game/lessons/guide_overlay.h"

struct FarmLessons {
    static const GuideStep::Progress kProgress;  // of all of them; stored

    static bool tryShowBuild(engine::Node& button);  // there are stars enough, for the first time and once more
    static bool tryShow(engine::Node& stars, engine::Node& play);
    static void hasWonAStar();  // so nobody needs to say how
    static bool tryShowFactory(engine::Node& sign, engine::Node& factory);
};
