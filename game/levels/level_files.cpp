/*
 * Chooses a level's source by its number, builds the path of the file from that source, and turns
 * the text between scrambled and readable.
 */
#include "game/levels/level_files.h"

#include <string_view>

std::string levelFile(LevelSource source, int level) {
    // The entries stand in the order of LevelSource, whose value is the index: KeywordFirst is 1,
    // so level 12 gives "pane/reef_12.data".
    static constexpr struct {
        const char *before, *after;
    } Names[LevelSources] = {{"fax/schedule", ""},     {"pane/reef_", ".data"},      {"national/programming", ""},
                             {"overload/default", ""}, {"primitive/procedural", ""}, {"procedural/street_", ""},
                             {"realize/away", ""}};
    const auto& name = Names[static_cast<int>(source)];
    return name.before + std::to_string(level) + name.after;
}

std::string scrambledLevel(std::string text) {
    constexpr std::string_view Key = "w7ren5bu3bble0sky9nest2moss4";
    static_assert(Key.size() == 28);
    // XOR with the same key byte twice gives the byte back, so one function serves both ways. The
    // length stays, and an empty text stays empty.
    for (std::size_t i = 0; i < text.size(); ++i) text[i] = static_cast<char>(text[i] ^ Key[i % Key.size()]);
    return text;
}

LevelSource levelSource(int level, int variant) {
    if (level <= 10) return LevelSource::Json;
    if (level <= 20) {
        static constexpr LevelSource Variants[] = {LevelSource::KeywordThird, LevelSource::TagLineFirst,
                                                   LevelSource::KeywordFirst, LevelSource::TagLineSecond,
                                                   LevelSource::Json,         LevelSource::Xml};
        return variant >= 0 && variant <= 5 ? Variants[variant] : LevelSource::KeywordThird;
    }
    // Levels 100 and 501 to 1000 fall through to KeywordThird; 101 and 1001 are Xml.
    if ((level > 100 && level <= 500) || level > 1000) return LevelSource::Xml;
    return LevelSource::KeywordThird;
}
