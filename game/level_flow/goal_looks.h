// What a kind of level wants, as the player sees it: in the level and on the sheet before it.
#pragma once

struct GoalLook {
    const char* picture;
    const char* text;   // its key
    bool boss = false;  // its lives are a bar
};
const GoalLook& goalLook(int mode);  // LevelMode
// In every other ten levels the gems are pandas.
bool pandasHide();
const char* goalPicture();  // of the current level, pandas included
