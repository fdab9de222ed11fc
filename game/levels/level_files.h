// Where the files of a level lie and how they are scrambled. The asset builder writes them with the same functions.
#pragma once

#include <string>

// A level may exist in up to seven sources, each a set of files with a format and a reader of its own.
enum class LevelSource {
    TagLineFirst = 0,   // tag-line format
    KeywordFirst = 1,   // keyword-line format
    TagLineSecond = 2,  // tag-line format
    Json = 3,
    Xml = 4,
    KeywordSecond = 5,  // keyword-line format
    KeywordThird = 6,   // keyword-line format
};

constexpr int LevelSources = 7;

// The property of an XML level that holds its goal ("baby:all", "path:all").
constexpr const char* LevelGoalProperty = "mode";

// Below the root of the built assets.
std::string levelFile(LevelSource source, int level);

// Scrambles a readable level text, and makes a scrambled one readable again.
std::string scrambledLevel(std::string text);

// The source of a level. `variant` is the phone shell's value 4; it counts for levels 11 to 20 only.
LevelSource levelSource(int level, int variant);
