// The tag-line format: "M 2", "S 12/9", and a line "B x/y/..." for each bubble.
#include "game/levels/level_draft.h"
#include "game/shell/values.h"

#include <algorithm>

namespace {

void readBubble(LevelDraft& draft, const std::vector<int>& n) {
    if (n.size() < 7) return;
    if (n[1] < 0 || n[1] >= LevelContent::MaxRows) return draft.fault("a bubble in row " + std::to_string(n[1]));
    BubbleData bubble;
    bubble.grid_x = n[0];
    bubble.grid_y = n[1];
    bubble.typeID = n[2];
    bubble.normalBubbleSubType = n[3];
    bubble.dataValue = n[4];
    bubble.overlays = n[5];
    bubble.randomBubbleId = n[6];
    draft.level.cy = std::max(draft.level.cy, bubble.grid_y + 1);
    draft.level.bubbleDatas.push_back(bubble);
}

// "R0" to "R12"; -1 for any other tag.
int colourSet(std::string_view tag) {
    for (int i = 0; i < LevelContent::ColourSets; ++i)
        if (tag == "R" + std::to_string(i)) return i;
    return -1;
}

}  // namespace

bool parseTagLines(LevelDraft& draft, std::string_view text) {
    auto& level = draft.level;
    level.orderColors.clear();
    level.tmpColors.clear();
    level.randomColors.clear();
    level.bubbleDatas.clear();
    level.cx = 12;
    level.cy = 0;
    bool secondMeter = false;
    int startLine = -1;

    for (auto line : split(text, '\n')) {
        auto words = split(line, ' ');
        if (words.size() < 2) continue;
        auto tag = words[0];
        auto n = numbers(words[1], '/');
        if (tag == "M")
            level.mode = n[0];
        else if (tag == "L" && n.size() >= 2)
            level.bottomBubbleCounts = n[1];
        else if (tag == "W")
            secondMeter = secondMeter || n[0] == 1;
        else if (tag == "S" && n.size() >= 2) {
            level.cx = std::clamp(n[0], 0, LevelContent::MaxColumns);
            level.cy = std::clamp(n[1], 0, LevelContent::MaxRows);
        } else if (tag == "B")
            readBubble(draft, n);
        else if (tag == "SL")
            startLine = n[0];
        else if (tag == "ST" && n.size() >= 3)
            level.starScores = starThresholds(n[2]);
        else if (tag == "OC") {
            level.orderColors.insert(level.orderColors.end(), n.begin(), n.end());
            level.tmpColors.insert(level.tmpColors.end(), n.begin(), n.end());
        } else if (tag == "RC")
            level.randomColors.insert(level.randomColors.end(), n.begin(), n.end());
        else if (tag == "RG") {
            for (std::size_t i = 0; i < std::min(n.size(), level.mirrowenRandomIsGlobal.size()); ++i)
                level.mirrowenRandomIsGlobal[i] = n[i] == 1;
        } else if (int set = colourSet(tag); set >= 0) {
            auto& colours = level.mirrowenRandomColors[set];
            colours.insert(colours.end(), n.begin(), n.end());
        }
    }

    // Boards with an even number of rows start one row lower unless the file says otherwise.
    level.startLine = startLine != -1 ? startLine : level.cy % 2 == 0 ? 1 : 0;
    draft.startRecordsInRow(level.startLine);

    level.boosterFills = chargeMeters(draft.number, secondMeter, draft.number >= 8);
    return !level.bubbleDatas.empty() || draft.isDamaged("no bubbles");
}
