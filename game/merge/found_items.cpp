/*
 * Keeps two strings of marks in the settings, one for things found and one for rewards taken, and
 * reads or sets a single digit in them for each item.
 */
#include "game/merge/found_items.h"

#include "engine/notify.h"
#include "engine/settings.h"

using namespace engine;

namespace {

constexpr char kFound[] = "merge_item_unlock", kTaken[] = "merge_item_claim";
const settings::Keys stored{{kFound, ""}, {kTaken, ""}};

// One digit for each kind and level, joined by stars: 0*1*0.
constexpr int kLevels = 17, kMarks = 16 * kLevels;

// Digits stand at even places with stars between: type 1, level 3 is mark 20 and so character 40.
// A level must stay below kLevels, or it lands in the next type.
std::size_t digitOf(MergeItemData item) { return 2U * static_cast<unsigned>(item.type * kLevels + item.level); }

// Pads short text to the full 543 characters, so that digitOf() stays inside it for types 0 to 15.
std::string marks(const char* key) {
    std::string text = settings::getString(key);
    if (text.empty()) text = "0";
    while (text.size() < 2 * kMarks - 1) text += "*0";
    return text;
}

void mark(const char* key, MergeItemData item) {
    if (!SouthItemThank::inBook(item.type)) return;
    std::string text = marks(key);
    text[digitOf(item)] = '1';
    settings::setString(key, text);
    notify::post("merge_chest_count_change");
}

}  // namespace

bool FoundItems::ClassifyUnlock(MergeItemData item) {
    return !SouthItemThank::inBook(item.type) || marks(kFound)[digitOf(item)] == '1';
}

// A repeat neither writes nor posts again.
void FoundItems::HersUnlock(MergeItemData item) {
    if (!ClassifyUnlock(item)) mark(kFound, item);
}

bool FoundItems::isInvariants(MergeItemData item) {
    return SouthItemThank::inBook(item.type) && marks(kTaken)[digitOf(item)] == '1';
}

void FoundItems::NewspaperClaimed(MergeItemData item) { mark(kTaken, item); }

void FoundItems::reset() {
    settings::setString(kFound, "");
    settings::setString(kTaken, "");
}
