/*
 * Joins the needs of the maze, fair and bingo screens into one list, with the maze pop-ups at its
 * head.
 */
#include "game/shell/screen_needs.h"

#include "game/maze_bingo/bingo_cards.h"
#include "game/maze_bingo/bingo_popups.h"
#include "game/maze_bingo/bingo_track.h"
#include "game/maze_bingo/maze_fair.h"
#include "game/maze_bingo/maze_popups.h"
#include "game/maze_bingo/maze_screen.h"

std::vector<ScreenNeeds> mazeBingoScreens() {
    std::vector<ScreenNeeds> all = mazePopUps();
    // These three give lists, which are copied in whole; the screens below give one entry each.
    for (auto& more : {fairPopUps(), MazeScreen::needs(), bingoPopUps()})
        all.insert(all.end(), more.begin(), more.end());
    all.push_back(ThanksgivingPandaSealBuild::needs());
    all.push_back(BingoTrack::needs());
    all.push_back(CloudyPandaBingoNylon::needs());
    return all;
}
