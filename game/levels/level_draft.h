// A level while its file is being read: nothing of it is in play before it has been checked.
#pragma once

#include "game/levels/level_content.h"
#include "game/levels/level_files.h"

#include <string>
#include <string_view>
#include <vector>

// Starts with what the level before left, as a file need not name everything; what some formats cannot carry
// (difficulty, start line, colour sets) starts afresh.
struct LevelDraft {
    LevelDraft(int levelNumber, const LevelContent& before);

    // Something in the file was left out; reading goes on. The first fault stands in the log, with their number.
    void fault(const std::string& text);
    bool isDamaged(const std::string& text) {
        fault(text);
        return false;
    }

    // Removes bubbles outside the board, and all but the first in each cell.
    void keepOneBubblePerCell();
    // The same for tag-line records, after those of a level that starts in row 1 were moved down one row.
    void startRecordsInRow(int startLine);
    // Rows below `period` come `copies` times, one copy under the other; the last copy has all rows.
    void repeatRows(int period, int copies);
    // Puts gems on plain bubbles until the level has that many, or none is left without.
    void fillGems(int present, int wanted);
    int gems() const;

    int number;
    LevelContent level;
    std::string firstFault;
    int faults = 0;
};

// The parsers, one for each format. False: this is no level.
bool parseTagLines(LevelDraft& draft, std::string_view text);
bool parseKeywordLines(LevelDraft& draft, std::string_view text, LevelSource source);
bool parseJsonLevel(LevelDraft& draft, std::string_view text);
bool parseXmlLevel(LevelDraft& draft, std::string_view text);

// Reads a readable text into the statics, as the readers do with their files. `name` is for the log.
bool readLevelText(LevelSource source, int level, std::string_view text, const std::string& name);

// Checks the numbers that others use as indexes, tells the log, and puts the level into play.
bool publish(LevelDraft& draft, const std::string& name);

// What the formats share.
std::vector<std::string_view> split(std::string_view text, char separator);  // empty pieces stay
std::vector<int> numbers(std::string_view text, char separator);
std::vector<int> starThresholds(int forThreeStars);
std::vector<float> chargeMeters(int level, bool second, bool third);  // the first is there from level 5 on
void shootFirst(LevelContent& level, int colour);                     // after those that are named already
void takeColoursFromBoard(LevelContent& level);
