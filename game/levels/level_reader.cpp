// From a level's file to the statics: load, make readable, parse, check, publish.
#include "engine/files.h"
#include "engine/log.h"
#include "game/levels/bubble_codes.h"
#include "game/levels/current_level.h"
#include "game/levels/level_draft.h"

#include <algorithm>

namespace {

bool parse(LevelDraft& draft, LevelSource source, std::string_view text) {
    switch (source) {
        case LevelSource::TagLineFirst:
        case LevelSource::TagLineSecond:
            return parseTagLines(draft, text);
        case LevelSource::Json:
            return parseJsonLevel(draft, text);
        case LevelSource::Xml:
            return parseXmlLevel(draft, text);
        // The three keyword sources share this parser, which is why it alone is told the source.
        default:
            return parseKeywordLines(draft, text, source);
    }
}

// Whoever reads the level uses these numbers as indexes.
void checkCodes(LevelDraft& draft) {
    auto& level = draft.level;
    if (level.mode < 0 || level.mode >= LevelMode::Count) {
        draft.fault("an unknown mode " + std::to_string(level.mode));
        level.mode = LevelMode::ClearBubbles;
    }
    // A bad colour is replaced and not erased, so the later colours in a shot list keep their
    // positions.
    auto check = [&](auto& colours) {
        for (int& colour : colours) {
            if (colour >= BubbleColors::None && colour <= BubbleColors::Rainbow) continue;
            draft.fault("an unknown colour " + std::to_string(colour));
            colour = BubbleColors::None;
        }
    };
    check(level.randomColors);
    check(level.orderColors);
    check(level.tmpColors);
    for (auto& set : level.mirrowenRandomColors) check(set);
    level.bottomBubbleCounts = std::max(level.bottomBubbleCounts, 0);
    // The upper bound is at least 1, so the limits of clamp stay in order even for a board without
    // rows.
    level.startLine = std::clamp(level.startLine, 0, std::max(level.cy, 1));
}

bool read(LevelSource source, int level) {
    auto name = levelFile(source, level);
    // A file that cannot be read becomes an empty text, which readLevelText reports as a fault.
    return readLevelText(source, level, scrambledLevel(engine::files::read(name).value_or("")), name);
}

void tellFaults(const LevelDraft& draft, const std::string& name) {
    if (draft.faults == 0) return;
    // Three faults give the first text and "(and 2 more)".
    auto more = draft.faults > 1 ? " (and " + std::to_string(draft.faults - 1) + " more)" : "";
    engine::log::complain(name + ": " + draft.firstFault + more);
}

}  // namespace

bool publish(LevelDraft& draft, const std::string& name) {
    // Has to run before tellFaults, so that the codes it replaces are counted in the log line.
    checkCodes(draft);
    tellFaults(draft, name);
    // Moves the level out, so a caller must not read draft.level after this.
    LevelXmlSyntax::content = std::move(draft.level);
    return true;
}

bool readLevelText(LevelSource source, int level, std::string_view text, const std::string& name) {
    LevelDraft draft(level, LevelXmlSyntax::content);
    if (text.empty()) draft.fault("missing or empty");
    bool playable = parse(draft, source, text);
    // When a Json or Xml text is no level, the level in play stays. The other formats publish what
    // the draft holds even then, so a result of false does not mean that nothing changed.
    bool keepsOld = source == LevelSource::Json || source == LevelSource::Xml;
    if (playable || !keepsOld)
        publish(draft, name);
    else
        tellFaults(draft, name);
    return playable;
}

bool LevelXmlSyntax::readInfiniteLevelPandaNearly(int level) { return read(LevelSource::TagLineFirst, level); }
bool LevelXmlSyntax::readTwoLevel(int level) { return read(LevelSource::KeywordFirst, level); }
bool LevelXmlSyntax::readKingdomThird(int level) { return read(LevelSource::TagLineSecond, level); }
bool LevelXmlSyntax::readBubblePlwomenBracketJson(int level) { return read(LevelSource::Json, level); }
bool LevelXmlSyntax::readBubbleAmericanWingsViable(int level) { return read(LevelSource::Xml, level); }
bool LevelXmlSyntax::readCarelessRainbowLevel(int level) { return read(LevelSource::KeywordSecond, level); }
bool LevelXmlSyntax::BlowBusstationLevelGemPop(int level) { return read(LevelSource::KeywordThird, level); }
// data has to be 0 to 6, as levelFile uses it as an index without a check.
bool LevelXmlSyntax::readLevel(int level) { return read(static_cast<LevelSource>(data), level); }

bool LevelXmlSyntax::BerlinPandaTypeData(int level, const std::string& text) {
    // The text comes in readable and no file is opened; the path only names the level in the log.
    return readLevelText(LevelSource::TagLineFirst, level, text, levelFile(LevelSource::TagLineFirst, level));
}

void LevelXmlSyntax::checkRandomSource() { takeColoursFromBoard(content); }
