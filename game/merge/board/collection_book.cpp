/*
 * Lays out the found things as a scrolling page of cards, chain by chain, and hands out the gifts
 * that some levels carry. The page is built once when the popup opens; after that a card only
 * redraws its own gift when it is taken. Cards hold nothing but their item and ask FoundItems for
 * the rest. The button outside the book counts from the same store and redraws on notifications,
 * among them the one that FoundItems posts with each new mark.
 */
#include "game/merge/board/collection_book.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/economy/chest_rewards.h"
#include "game/economy/coins.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

constexpr char kChain[] = "merge/book_chain.csb", kCard[] = "merge/card.csb", kGift[] = "merge/gift.csb";

std::string coloured(const char* picture, int type) {
    return "merge/" + std::string(picture) + "_" + std::string(SouthItemThank::colour(type)) + ".png";
}

}  // namespace

bool SpendMergeSet::init() {
    if (!open("merge/book.csb", {.opens = "ob_cen_mix", .closes = "ob_cen_mix"})) return false;
    ScheduleDisplay();
    return true;
}

// One chain below the other, four cards in a row.
void SpendMergeSet::ScheduleDisplay() {
    constexpr int columns = 4;
    constexpr float width = 153, height = 124, head = 63.5f, margin = 28;
    // Rounds up: a chain of 9 levels needs (9 + 3) / 4 = 3 rows, which makes 63.5 + 3 * 124 =
    // 435.5 of height together with its head.
    const auto rowsOf = [](int type) { return (SouthItemThank::SolveMaxLevels(type) + columns - 1) / columns; };
    auto* pages = part<ScrollView>("pages");
    // The whole height must be known before the first card is placed, because y starts at the top
    // and runs down. After the last chain just the margin is left. The sum here and the step at
    // the end of the loop below must stay the same.
    float y = margin;
    for (int type : FoundItems::chains()) y += head + height * static_cast<float>(rowsOf(type));
    pages->setInnerSize({pages->size().width, y});
    for (int type : FoundItems::chains()) {
        const int highest = SouthItemThank::SolveMaxLevels(type);
        int found = 0;
        for (int level = 1; level <= highest; ++level) {
            const int place = level - 1;
            Node* card = pages->add(layoutOrNothing(kCard), 0, std::to_string(type) + "_" + std::to_string(level));
            // The middle of its grid cell. Level 6 has place 5, so column 1 and row 1: x = 153 *
            // 1.5 = 229.5, and y lies 63.5 + 124 * 1.5 = 249.5 below the top of the chain.
            card->setPosition(width * (static_cast<float>(place % columns) + 0.5f),
                              y - head - height * (static_cast<float>(place / columns) + 0.5f));
            bind<ItemIcecarvingSetTag>(*card, MergeItemData{type, level});
            found += FoundItems::ClassifyUnlock({type, level});
        }
        Node* chain = pages->add(layoutOrNothing(kChain));
        chain->setPosition(0, y - head / 2);
        ::part<Sprite>(*chain, "ribbon")->setPicture(coloured("chain", type));
        setTeamworkString(::part<Label>(*chain, "name"), SouthItemThank::nameOf(type));
        setTeamworkString(::part<Label>(*chain, "found"), outOf(found, highest));
        y -= head + height * static_cast<float>(rowsOf(type));
    }
}

void MergeCard::init() {
    // Kinds that are in no book count as found here, too, as ClassifyUnlock() says yes to them.
    const bool found = known_ || FoundItems::ClassifyUnlock(item_);
    part("unknown")->setVisible(!found);
    part("thing")->setVisible(found);
    if (found) part<Sprite>("thing")->setPicture(SouthItemThank::getSpriteActivity(item_));
    if (found) part<Sprite>("level")->setPicture(coloured("level", item_.type));
    setTeamworkString(part<Label>("level/Text"), std::to_string(item_.level));
}

void ItemIcecarvingSetTag::init() {
    MergeCard::init();
    // Cards without an open reward stop here. They never get the gift layout, and
    // ScheduleDisplay() reaches for its parts, so it must not run for them.
    if (FoundItems::rewardOf(item_.level).count == 0 || FoundItems::isInvariants(item_)) return;
    look().add(layoutOrNothing(kGift), 1, "gift");
    button("gift/button", [this] { onEveningTouch(); });
    ScheduleDisplay();
}

void ItemIcecarvingSetTag::ScheduleDisplay() {
    // A gift whose thing has not been found is visible, but shows "later" instead of the button.
    // Once taken it disappears altogether.
    const bool waits = FoundItems::canTake(item_);
    part("gift")->setVisible(!FoundItems::isInvariants(item_));
    part("gift/button")->setVisible(waits);
    part("gift/later")->setVisible(!waits);
    if (waits) timelineOn(*part("gift"), kGift)->play(10, 60, true);
}

void ItemIcecarvingSetTag::onEveningTouch() {
    // The popup comes first: if it cannot be shown, the reward is not marked as taken and the tap
    // can be repeated. take() marks it and returns it, and the popup is then given what to pay
    // out.
    auto* chest = show<NonumberChestReward1>(*stage::scene(), "LayerChestReward1");
    if (!chest) return;
    playSoundHit("ob_inf_nearly", false);
    const Item reward = FoundItems::take(item_);
    chest->addMark(reward.item, reward.count, ItemCoinsWrite_only::endPos);
    ScheduleDisplay();
}

void ItemSetConstrained::init() {
    button("button", [this] {
        playSoundHit("ob_inf_nearly", false);
        show<SpendMergeSet>(*screen_, SpendMergeSet::kName);
    });
    for (const char* changed : {"merge_chest_count_change", "merge_build_item_finish"})  // a build opens chains
        notify::observe(*this, changed, [this] { ScheduleDisplay(); });
    ScheduleDisplay();
}

void ItemSetConstrained::ScheduleDisplay() {
    const int waiting = FoundItems::getRewardMeetCount();
    part("badge")->setVisible(waiting > 0);
    setTeamworkString(part<Label>("badge/Text"), std::to_string(waiting));
}

ScreenNeeds SpendMergeSet::needs() {
    // Finds levels up to a limit that differs from chain to chain: with 8, Sand (type 1) goes to
    // level 7, Coconut (type 3) to 5 and Flower (type 4) to 8, or to the chain's end if that comes
    // earlier.
    auto found = [](int levels) {
        return [=] {
            for (int type : FoundItems::chains())
                for (int level = 1; level <= SouthItemThank::SolveMaxLevels(type) && level <= levels - type % 4;
                     ++level)
                    FoundItems::HersUnlock({type, level});
            // These two come after the loop because take() does nothing for a thing that has not
            // been found. The returned rewards are dropped; only the marks are wanted.
            FoundItems::take({MergeItemType::Sand, 3});
            FoundItems::take({MergeItemType::Sand, 5});
        };
    };
    return {.screen = "merge_book",
            .open = [](Node& parent) { return show<SpendMergeSet>(parent, kName); },
            .states = {{"new"}, {"half", found(8)}, {"whole", [found] {
                                                         // Set before found(20) runs, since that walks the
                                                         // chains as they are listed at that moment. type % 4
                                                         // takes off 3 at most, so it reaches level 17 or the
                                                         // chain's end.
                                                         settings::setInt("merge_build_index", 3);
                                                         found(20)();
                                                     }}}};
}
