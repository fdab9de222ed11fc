/*
 * Joins the folders' screen lists into one, in the order of the table below, and marks each screen
 * with its folder.
 */
#include "game/screens.h"

std::vector<ScreenNeeds> allScreens() {
    static constexpr struct {
        const char* folder;
        std::vector<ScreenNeeds> (*screens)();
    } folders[] = {
        {"home", homeScreens},
        {"economy", economyScreens},
        {"level_flow", levelScreens},
        {"wheels", wheelScreens},
        {"dice_events", diceScreens},
        {"farm", farmScreens},
        {"board_events", boardEventScreens},
        {"merge", mergeScreens},
        {"shell", shellScreens},
    };
    std::vector<ScreenNeeds> all;
    for (const auto& [folder, screens] : folders)
        for (ScreenNeeds& screen : screens()) {
            // Set here, so the folders' own lists need not name it.
            screen.folder = folder;
            all.push_back(std::move(screen));
        }
    return all;
}
