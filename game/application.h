// The game as the phone (or the desktop) sees it: it is started once, sent to the background and brought back.
#pragma once

class Application {
public:
    // Sets up screen, texts and first-run values, reports the start, and runs the first scene.
    static void launch();
    static void background();  // from now on nobody steps the game
    static void foreground();
    static bool playsLevel();  // now
};
