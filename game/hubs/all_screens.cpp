/*
 * Joins the lists of the folders into one and stamps each entry with its folder's name, so the
 * lists need not set it. The result follows the table's order, and within a folder the order of
 * its own list. A new folder needs both a declaration and a row here.
 */
#include "game/hubs/all_screens.h"

// Each stands in the screens.cpp of its folder.
std::vector<ScreenNeeds> homeScreens();
std::vector<ScreenNeeds> economyScreens();
std::vector<ScreenNeeds> levelScreens();
// This one stands in hubs/arcade_screens.cpp, and also lists screens whose headers are in
// board_events and dice_events; they too get the folder name "arcade".
std::vector<ScreenNeeds> arcadeScreens();
std::vector<ScreenNeeds> boardEventScreens();
std::vector<ScreenNeeds> mazeBingoScreens();
std::vector<ScreenNeeds> wheelScreens();
std::vector<ScreenNeeds> raceScreens();
std::vector<ScreenNeeds> diceScreens();
std::vector<ScreenNeeds> farmScreens();
std::vector<ScreenNeeds> villaScreens();
std::vector<ScreenNeeds> mergeScreens();
std::vector<ScreenNeeds> offerScreens();
std::vector<ScreenNeeds> shellScreens();
std::vector<ScreenNeeds> lessonScreens();

std::vector<ScreenNeeds> allScreens() {
    static constexpr struct {
        const char* folder;
        std::vector<ScreenNeeds> (*screens)();
    } folders[] = {
        {"home", homeScreens},
        {"lessons", lessonScreens},
        {"economy", economyScreens},
        {"level_flow", levelScreens},
        {"wheels", wheelScreens},
        {"races", raceScreens},
        {"dice_events", diceScreens},
        {"farm", farmScreens},
        {"arcade", arcadeScreens},
        {"board_events", boardEventScreens},
        {"maze_bingo", mazeBingoScreens},
        {"villa", villaScreens},
        {"merge", mergeScreens},
        {"offers", offerScreens},
        {"shell", shellScreens},
    };
    std::vector<ScreenNeeds> all;
    // The list that screens() returns lives until the inner loop ends, so its entries can be
    // changed in place and moved out.
    for (const auto& [folder, screens] : folders)
        for (ScreenNeeds& screen : screens()) {
            // Set before the move, as the entry is not to be used after it.
            screen.folder = folder;
            all.push_back(std::move(screen));
        }
    return all;
}
