/*
 * Builds two pop-ups that explain a thing on the merge board, and showMergeInfo() picks between
 * them by looking for the type in kBoxes. The chain pop-up shows one card for each level and adds
 * a bubble with the outputs to cards of generators already found. The box pop-up shows the
 * contents for one level at a time and deals its cards again when a tab is tapped. Both lay out
 * their cards with deal().
 */
#include "game/merge/board/merge_info.h"

#include "engine/widgets.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>
#include <span>
#include <vector>

using namespace engine;

namespace {

constexpr char kCard[] = "merge/card.csb", kOutputs[] = "merge/outputs.csb";
// The box layout is walked tab by tab up to this number, so a box in kBoxes can show at most four
// levels.
constexpr int kTabs = 4;
constexpr float kTabWidth = 140;

// What a box shows of what it gives, by its level.
using Contents = std::vector<MergeItemData>;
constexpr int coins = MergeItemType::Coins, star = MergeItemType::Wild1, clover = MergeItemType::Wild2,
              triangle = MergeItemType::Wild3, book = MergeItemType::CookingBook, ring = MergeItemType::SwimRing,
              sea = MergeItemType::Seaside;
// Defined before kBoxes, which copies it twice while it is being built.
const Contents kMixed{{book, 1}, {ring, 1}, {ring, 2}, {sea, 1}, {sea, 2}, {coins, 2}, {coins, 3}};
// Entry 0 of levels belongs to level 1. The number of entries decides how many tabs the box pop-up
// shows.
const struct {
    int type;
    std::vector<Contents> levels;
} kBoxes[] = {
    {MergeItemType::CoinBox,
     {{{coins, 1}, {coins, 2}, {coins, 3}},
      {{coins, 1}, {coins, 2}, {coins, 3}, {coins, 4}},
      {{coins, 2}, {coins, 3}, {coins, 4}, {coins, 5}},
      {{coins, 3}, {coins, 4}, {coins, 5}, {coins, 6}}}},
    {MergeItemType::WildBox,
     {{{star, 1}, {star, 2}, {clover, 1}},
      {{star, 2}, {star, 3}, {clover, 1}, {clover, 2}},
      {{star, 2}, {star, 3}, {clover, 2}, {clover, 3}, {triangle, 3}}}},
    {MergeItemType::MixBox, {{{book, 1}, {ring, 1}, {sea, 1}, {coins, 1}, {coins, 2}}, kMixed, kMixed}},
};

// Null means that the type is no box. The box pop-up uses the result without a check, so it must
// be opened only for types listed above.
const std::vector<Contents>* levelsOf(int type) {
    for (const auto& box : kBoxes)
        if (box.type == type) return &box.levels;
    return nullptr;
}

// Things on cards, in rows of four. A single row stands in the middle.
template <class Card>
void deal(Node& on, std::span<const MergeItemData> items, float height, Card&& card) {
    constexpr int columns = 4;
    constexpr float width = 157;
    const int count = static_cast<int>(items.size());
    // Three cards give a middle of 1 and stand at -157, 0 and 157. From four on it is 1.5 and the
    // first card stands at -235.5; a shorter last row starts there too and is not centred.
    const float middle = static_cast<float>(std::min(count, columns) - 1) / 2;
    for (int i = 0; i < count; ++i) {
        Node* look = on.add(layoutOrNothing(kCard));
        look->setPosition((static_cast<float>(i % columns) - middle) * width,
                          -static_cast<float>(i / columns) * height);
        card(*look, items[static_cast<std::size_t>(i)]);
    }
}

}  // namespace

void showMergeInfo(Node& screen, MergeItemData item) {
    if (levelsOf(item.type))
        show<LayerOverflowInfomationDestroy>(screen, LayerOverflowInfomationDestroy::kName, item);
    else
        show<LayerMergeTemporary>(screen, LayerMergeTemporary::kName, item);
}

std::string LayerMergeTemporary::SingerItemName(MergeItemData item) {
    return SouthItemThank::nameOf(item.type) + " " + withNumber(textOf("merge:level"), item.level);
}

bool LayerMergeTemporary::init(MergeItemData item) {
    // A chain of one level has a layout of its own, with a title in place of the name and picture.
    const bool single = SouthItemThank::SolveMaxLevels(item.type) == 1;
    if (!open(single ? "merge/single.csb" : "merge/chain.csb", {.opens = "ob_cen_mix", .closes = "ob_cen_mix"}))
        return false;
    if (single) {
        text("title/Text", SouthItemThank::nameOf(item.type));
    } else {
        text("name", SingerItemName(item));
        part<Sprite>("thing")->setPicture(SouthItemThank::getSpriteActivity(item));
    }
    constexpr float stands = 0.4f;
    std::vector<MergeItemData> chain;
    for (int level = 1; level <= SouthItemThank::SolveMaxLevels(item.type); ++level)
        chain.push_back({item.type, level});
    deal(*part("cards"), chain, 124, [this, single](Node& card, MergeItemData link) {
        bind<MergeCard>(card, link, single);
        const MergeGenerator* gives = SouthItemThank::getBirthData(link);
        // Outputs are shown only for a generator that the player has already found, so the others
        // give nothing away.
        if (!gives || !FoundItems::ClassifyUnlock(link)) return;
        auto* outputs = bind<NodeInformationShould>(card, *gives);
        // tell() is called directly and not through a tap, so no hiding is scheduled and the
        // outputs stay until the player taps.
        if (single) after(stands, [outputs] { outputs->tell(); });  // there is nothing else to see
    });
    return true;
}

void NodeInformationShould::init() {
    constexpr int places = 4;
    Node& outputs = *look().add(layoutOrNothing(kOutputs), 5, "outputs");
    timeline_ = timelineOn(outputs, kOutputs);
    timeline_->hold(0);
    // This count is used as a length: the first count outputs are shown. Those with a share above
    // 0 must therefore stand at the front of the list, and there is room for four.
    const auto count = std::ranges::count_if(gives_->outputs, [](const auto& output) { return output.percent > 0; });
    // Fewer things stand further apart: 120 for two, 100 for three, 76 otherwise.
    const int spacing = count == 2 ? 120 : count == 3 ? 100 : 76;
    for (int i = 0; i < places; ++i) {
        auto* thing = part<Sprite>("outputs/panel/inside/thing" + std::to_string(i));
        thing->setVisible(i < count);
        // Places beyond the count are hidden and skipped before outputs is read, as it may have no
        // such entry.
        if (i >= count) continue;
        const MergeItemData item = gives_->outputs[i].item;
        thing->setPicture(SouthItemThank::getSpriteActivity(item));
        thing->setPosition(getLineSharpenerConstraintCountIndex({0, -6}, i, static_cast<int>(count), spacing));
    }
    // On a card right of the middle the panel is mirrored to the other side, and the bubble
    // picture is flipped to match.
    if (look().position().x > 0) {
        part<Sprite>("outputs/panel/inside/bubble")->setFlip(true, false);
        Node* inside = part("outputs/panel/inside");
        inside->setX(-inside->position().x);
    }
    button("outputs/button", [this] { onEveningTouch(); });
}

void NodeInformationShould::onEveningTouch() {
    playSoundHit("ob_inf_nearly", false);
    // A tap while the outputs are shown hides them at once; otherwise they open and hide by
    // themselves after 2.5 seconds.
    if (open_) return TryHideForwarding();
    constexpr float shown = 2.5f;
    tell();
    run(sequence({delay(shown), call([this] { TryHideForwarding(); })}));
}

void NodeInformationShould::tell() {
    open_ = true;
    look().setZ(1);  // above the other cards
    // Frames 0 to 20 open the panel and 20 to 40 close it, which is why init() holds the timeline
    // at 0.
    timeline_->play(0, 20, false);
}

void NodeInformationShould::TryHideForwarding() {
    // Cancels the hiding that is still due. Without this, outputs closed after 1 second and opened
    // again at 1.5 would be shut by the old timer at 2.5.
    stopActions();
    open_ = false;
    look().setZ(0);
    timeline_->play(20, 40, false);
}

bool LayerOverflowInfomationDestroy::init(MergeItemData box) {
    if (!open("merge/box.csb", {.opens = "ob_cen_mix", .closes = "ob_cen_mix"})) return false;
    box_ = box;
    const int levels = static_cast<int>(levelsOf(box.type)->size());
    for (int level = 1; level <= kTabs; ++level) {
        const std::string tab = "tab" + std::to_string(level);
        part(tab)->setVisible(level <= levels);
        if (level > levels) continue;
        part<Sprite>(tab + "/thing")->setPicture(SouthItemThank::getSpriteActivity({box.type, level}));
        // A tab only changes the level in box_ and draws again; the type stays as it was opened.
        button(tab, [this, level] {
            box_.level = level;
            ScheduleDisplay();
        });
    }
    // Moves the row so that the visible tabs stay centred: a box with three levels shifts it by (4
    // - 3) * 140 / 2 = 70 to the right, one with four not at all.
    part("tabs")->setX(part("tabs")->position().x + static_cast<float>(kTabs - levels) * kTabWidth / 2);
    ScheduleDisplay();
    return true;
}

void LayerOverflowInfomationDestroy::ScheduleDisplay() {
    text("title/Text", SouthItemThank::nameOf(box_.type));
    for (int level = 1; level <= kTabs; ++level)
        part("tab" + std::to_string(level) + "/chosen")->setVisible(level == box_.level);
    Node* cards = part("cards");
    // The old cards must go first, or those of the new level would be laid over them.
    cards->removeChildren();
    // Levels count from 1 and the list from 0. The level in box_ must be one that the box has; the
    // tabs offer no others.
    deal(*cards, (*levelsOf(box_.type))[static_cast<std::size_t>(box_.level - 1)], 164,
         [](Node& card, MergeItemData item) {
             bind<MergeCard>(card, item, true);
             setTeamworkString(::part<Label>(card, "name"), SouthItemThank::nameOf(item.type));
         });
}

ScreenNeeds LayerMergeTemporary::needs() {
    // Static, because the states below set it and open reads it later, when the pop-up is made.
    static MergeItemData shown{MergeItemType::Treasure, 7};
    return {.screen = "merge_chain",
            .open = [](Node& parent) { return show<LayerMergeTemporary>(parent, kName, shown); },
            .states = {{"new",
                        [] {
                            shown = {MergeItemType::Treasure, 7};
                        }},
                       {"half",
                        [] {
                            shown = {MergeItemType::Treasure, 7};
                            // Marks levels 1 to 8 as found, so the cards up to there are known and
                            // later ones are not unlocked here.
                            for (int level = 1; level < 9; ++level)
                                FoundItems::HersUnlock({MergeItemType::Treasure, level});
                        }},
                       {"single", [] {
                            shown = {MergeItemType::ToolHouse, 1};
                            // The generator must count as found, or init() would leave out its
                            // outputs.
                            FoundItems::HersUnlock(shown);
                        }}}};
}

ScreenNeeds LayerOverflowInfomationDestroy::needs() {
    return {.screen = "merge_box", .open = [](Node& parent) {
                // Level 2 of this box shows the seven things of kMixed, which fill two rows.
                return show<LayerOverflowInfomationDestroy>(parent, kName, MergeItemData{MergeItemType::MixBox, 2});
            }};
}
