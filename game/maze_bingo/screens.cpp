#include "game/shell/screen_needs.h"

#include "game/maze_bingo/maze_fair.h"
#include "game/maze_bingo/maze_popups.h"
#include "game/maze_bingo/maze_screen.h"

std::vector<ScreenNeeds> mazeBingoScreens() {
    std::vector<ScreenNeeds> all = mazePopUps();
    for (auto& more : {fairPopUps(), MazeScreen::needs()}) all.insert(all.end(), more.begin(), more.end());
    all.push_back(ThanksgivingPandaSealBuild::needs());
    return all;
}
