/*
 * Collects a level on a working copy and trims it to the board, while the level in play stays as
 * it was. A reader sets the size and the bubbles first, then calls the row and cell methods, and
 * what does not fit is dropped. These methods measure against cx and cy, so the size has to stand
 * before they run. The free functions at the end cut text into pieces and derive short lists of
 * numbers from it.
 */
#include "game/levels/level_draft.h"

#include "engine/chance.h"
#include "game/levels/bubble_codes.h"
#include "game/shell/values.h"

#include <algorithm>

LevelDraft::LevelDraft(int levelNumber, const LevelContent& before) : number(levelNumber), level(before) {
    level.difficulty = 0;
    level.startLine = 0;
    level.mirrowenRandomColors = {};
    level.mirrowenRandomIsGlobal = {};
    level.randomIds.clear();
}

void LevelDraft::fault(const std::string& text) {
    if (faults++ == 0) firstFault = text;
}

void LevelDraft::keepOneBubblePerCell() {
    std::vector<bool> taken(static_cast<std::size_t>(level.cx) * level.cy);
    std::erase_if(level.bubbleCoinfigDatas, [&](const BubbleConfigData& bubble) {
        bool inside = bubble.column >= 0 && bubble.column < level.cx && bubble.row >= 0 && bubble.row < level.cy;
        // An outside bubble gets cell 0, so that no index is built from a bad row or column;
        // inside is tested first, so that cell is not looked up.
        std::size_t cell = static_cast<std::size_t>(inside ? bubble.row : 0) * level.cx + (inside ? bubble.column : 0);
        if (inside && !taken[cell]) {
            taken[cell] = true;
            return false;
        }
        fault("a bubble at column " + std::to_string(bubble.column) + ", row " + std::to_string(bubble.row) +
              (inside ? ", where one is already" : ", outside the board"));
        return true;
    });
}

void LevelDraft::startRecordsInRow(int startLine) {
    for (auto& bubble : level.bubbleDatas) bubble.grid_y -= startLine == 1;
    std::erase_if(level.bubbleDatas, [&](const BubbleData& bubble) {
        bool inside = bubble.grid_x >= 0 && bubble.grid_x < level.cx && bubble.grid_y >= 0 && bubble.grid_y < level.cy;
        if (!inside)
            fault("a bubble at " + std::to_string(bubble.grid_x) + "/" + std::to_string(bubble.grid_y) +
                  ", outside the board");
        return !inside;
    });
}

void LevelDraft::repeatRows(int period, int copies) {
    std::vector<BubbleConfigData> once = std::move(level.bubbleCoinfigDatas);
    level.bubbleCoinfigDatas.clear();
    level.bubbleCoinfigDatas.reserve(once.size() * copies);
    for (int copy = 0; copy < copies; ++copy)
        for (const auto& bubble : once) {
            long long row = bubble.row + static_cast<long long>(copy) * period;
            // With period 3 and 2 copies, row 1 gives rows 1 and 4, while row 4 waits for the last
            // copy and gives row 7. Rows from cy on are dropped without a fault.
            if ((bubble.row >= period && copy < copies - 1) || row >= level.cy) continue;
            level.bubbleCoinfigDatas.push_back(bubble);
            level.bubbleCoinfigDatas.back().row = static_cast<int>(row);
        }
}

int LevelDraft::gems() const {
    const auto& bubbles = level.bubbleCoinfigDatas;
    return static_cast<int>(
        std::count_if(bubbles.begin(), bubbles.end(), [](auto& bubble) { return bubble.has(BubbleItems::Gem); }));
}

void LevelDraft::fillGems(int present, int wanted) {
    if (level.mode != LevelMode::CollectGems || present >= wanted) return;
    std::vector<BubbleConfigData*> free;
    for (auto& bubble : level.bubbleCoinfigDatas)
        if (bubble.kind == BubbleTypes::Normal && !bubble.has(BubbleItems::Gem)) free.push_back(&bubble);
    // Draws without repeating: the chosen pointer is swapped to the end and popped. The pointers
    // hold because the bubble vector itself does not grow here.
    for (; present < wanted && !free.empty(); ++present) {
        std::swap(free[engine::chance::rand() % free.size()], free.back());
        free.back()->items.push_back({BubbleItems::Gem});
        free.pop_back();
    }
}

std::vector<std::string_view> split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    for (std::size_t from = 0;;) {
        std::size_t end = text.find(separator, from);
        // At the last piece end is npos, and substr cuts the oversized length. "a//b" gives three
        // pieces, and an empty text gives one empty piece.
        pieces.push_back(text.substr(from, end - from));
        if (end == text.npos) return pieces;
        from = end + 1;
    }
}

std::vector<int> numbers(std::string_view text, char separator) {
    std::vector<int> values;
    for (auto piece : split(text, separator)) values.push_back(numberAtStart(piece));
    return values;
}

std::vector<int> starThresholds(int forThreeStars) {
    // The product is taken as long long, so a big score cannot overflow: 100 gives 33, 66 and 100.
    return {forThreeStars / 3, static_cast<int>(2LL * forThreeStars / 3), forThreeStars};
}

std::vector<float> chargeMeters(int level, bool second, bool third) {
    return {level >= 5 ? 20.f : 0, second ? 10.f : 0, third ? 7.f : 0, 0};
}

void shootFirst(LevelContent& level, int colour) {
    level.orderColors.push_back(colour);
    level.tmpColors.push_back(colour);
}
