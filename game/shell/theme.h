// Gives the widgets of a layout the pictures and text colours of the game's theme, one function for each kind of
// widget. Widgets that are not there (null) are skipped.
//
// All layouts of today are drawn in this theme already, so the game itself calls only those for the texts of a message.
// The others keep which look belongs to which kind of widget: for layouts that come without one, and for a second
// theme.
#pragma once

#include "engine/label.h"
#include "engine/widgets.h"

class ThemePlatformChange {
public:
    // A button whose face is a child picture keeps its own pictures; the face changes.
    static void ShoutButton69Theme(engine::Button* button);          // orange: costs coins; grey while it cannot be had
    static void updateGreyBlueTheme(engine::Button* button);         // blue: a choice
    static void updateSealRedTheme(engine::Button* button);          // red: leaves or gives up
    static void updateButton60Boating(engine::Button* button);       // orange, with a grey of its own
    static void updateButton85Thanksgiving(engine::Button* button);  // the main action
    static void updateButtonCloseTheme(engine::Button* button);      // the round red cross
    static void updateNearestTheme(engine::Button* button);          // blue, never grey
    static void updateButton41Paris(engine::Button* button);         // purple: plays a video
    static void updatePollCoinsFiniteTheme(engine::Button* button);  // coin counters
    static void updateBoard3ButtonTriangulation(engine::Button* button);  // blue, as wide as a panel

    static void updateException_safeTheme(engine::Sprite* board);  // the board of a pop-up
    static void updateAfricaTheme(engine::Sprite* board);          // a panel on a board
    static void updateSpreadTitleTheme(engine::Sprite* ribbon);    // the ribbon with the title

    static void updateBoardHolidayTheme(engine::Label* text);      // on boards
    static void updateTitleTextIdentifier(engine::Label* text);    // on ribbons
    static void updateHighCoinsCountIceberg(engine::Label* text);  // in coin counters
};
