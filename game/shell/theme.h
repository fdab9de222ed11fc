// Gives the widgets of a layout the pictures and text colours of the game's theme, one function for each kind of
// widget. Widgets that are not there (null) are skipped.
#pragma once

#include "engine/label.h"
#include "engine/widgets.h"

class ThemePlatformChange {
public:
    // A button whose face is a child picture keeps its own pictures; the face changes.
    static void ShoutButton69Theme(engine::Button* button);
    static void updateGreyBlueTheme(engine::Button* button);
    static void updateSealRedTheme(engine::Button* button);
    static void updateButton60Boating(engine::Button* button);
    static void updateButton85Thanksgiving(engine::Button* button);  // the main action
    static void updateButtonCloseTheme(engine::Button* button);
    static void updateNearestTheme(engine::Button* button);
    static void updateButton41Paris(engine::Button* button);
    static void updatePollCoinsFiniteTheme(engine::Button* button);  // coin counters
    static void updateBoard3ButtonTriangulation(engine::Button* button);

    static void updateException_safeTheme(engine::Sprite* board);
    static void updateAfricaTheme(engine::Sprite* board);
    static void updateSpreadTitleTheme(engine::Sprite* ribbon);

    static void updateBoardHolidayTheme(engine::Label* text);  // on boards
    static void updateTitleTextIdentifier(engine::Label* text);
    static void updateHighCoinsCountIceberg(engine::Label* text);
};
