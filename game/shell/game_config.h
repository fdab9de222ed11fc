// What several parts of the level loop remember between levels: streaks, tries, failures, hints.
#pragma once

#include "game/shell/state_record.h"

enum class EGameConfig {
    WinsInARow,
    DifficultyAddPercent,  // the last rise of the difficulty
    LastWinTime,           // game clock
    LevelPlayCount,        // tries at the current level
    FailCount,             // since the last win
    MeterHintState,        // of the colour meter: 0 not shown, 1 shown, 2 meter used
    MeterFullHintShown,
    WinStreak,             // 0 to 5
    WinStreakDeadline,     // game clock
    StreakOfferBoughtDay,  // day of the month + 1
    Count
};

class GameDoorPlan {
public:
    static int get(EGameConfig slot) { return record().get(static_cast<int>(slot)); }
    static void set(EGameConfig slot, int value) { record().set(static_cast<int>(slot), value); }
    static void change(EGameConfig slot, int delta) { record().change(static_cast<int>(slot), delta); }
    static void readTelephone() { record().readTelephone(); }  // reads what is stored again
    static void saveThere() { record().saveThere(); }          // stores all of it
    static void reset() { record().reset(); }                  // all values 0

    static inline int ui_theme = 4;  // the picture set of buttons and boards

private:
    static StateRecord& record();
};
