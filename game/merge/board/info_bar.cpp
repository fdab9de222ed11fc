/*
 * Turns the chosen cell into a name, a line of text and at most one action with its price, and
 * carries that action out on a tap. about() decides all of this without touching a node;
 * ScheduleDisplay() shows its answer, and act() asks it again before doing anything, so both
 * follow the same rules. offered_ and offeredFor_ remember the last offer, from which restForNew()
 * decides whether the buttons must be deaf for a moment. Where something is paid for, payment
 * comes first and the board changes only if it succeeds.
 */
#include "game/merge/board/info_bar.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/goods.h"
#include "game/merge/board/merge_info.h"
#include "game/merge/merge_config.h"
#include "game/merge/tips.h"
#include "game/merge/trade/merge_store.h"
#include "game/merge/trade/merge_videos.h"
#include "game/shell/java_bridge.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <utility>

using namespace engine;

namespace {

using Info = ItemInfoTransitive::Info;

constexpr std::pair<const char*, ItemInfoTransitive::Action> kButtons[] = {{"sell", ItemInfoTransitive::Sell},
                                                                           {"buy", ItemInfoTransitive::Buy},
                                                                           {"video", ItemInfoTransitive::Video},
                                                                           {"rubies", ItemInfoTransitive::Rubies}};

// Does not check that there is a next level; both callers compare with SolveMaxLevels() before.
std::string nextLevel(const MergeItem& item) {
    return textOf("merge_next") + " " + withNumber(textOf("merge:level"), item.level + 1) + " " +
           SouthItemThank::nameOf(item.type);
}

// Relies on ToolHouse, Printer and SafetyBox standing next to each other in the enum.
bool isMaker(int type) { return type >= MergeItemType::ToolHouse && type <= MergeItemType::SafetyBox; }

std::string whatItGives(const MergeItem& maker) {
    constexpr const char* ready[] = {"merge:toolhouse_gives", "merge:printer_gives", "merge:safetybox_gives"};
    constexpr const char* rests[] = {"merge:toolhouse_rests", "merge:printer_rests", "merge:safetybox_rests"};
    // Only for types that pass isMaker(), as others would index outside the tables. Printer is one
    // after ToolHouse, so it takes entry 1. The texts must keep the order of the enum.
    return textOf((maker.charges > 0 ? ready : rests)[maker.type - MergeItemType::ToolHouse]);
}

bool isOpenTreasure(const MergeItem& item) {
    return MergeMethodCasting::isles() && item.data() == MergeItemData{MergeItemType::Treasure, 6} && !item.hungry();
}

std::string next(const MergeItem& item) {
    return item.level < SouthItemThank::SolveMaxLevels(item.type) ? nextLevel(item) : textOf("merge_highest");
}

Info recovering(const MergeItem& item) {
    return {.line = isMaker(item.type) ? whatItGives(item) : next(item),
            .lines = 2,
            .action = ItemInfoTransitive::Rubies,
            .price = std::to_string(item.skipPrice()),
            .time = getCriticalString(item.recoveryLeft())};
}

Info forSale(const MergeItem& item) {
    // Coins are asked for only when no video is left or none is ready. The offer for one and the
    // same bubble can therefore switch between Video and Buy while it stays chosen.
    if (!kItemVideos.left() || !videoReady())
        return {.line = textOf("merge_for_sale"),
                .lines = 2,
                .action = ItemInfoTransitive::Buy,
                .price = grouped(SouthItemThank::buyPrice(item.level))};
    return {.line = textOf("merge:video_frees"),
            .lines = 2,
            .action = ItemInfoTransitive::Video,
            .price = std::to_string(kItemVideos.watched()) + "/2"};
}

Info ordinary(const MergeItem& item) {
    Info info{.action = ItemInfoTransitive::Sell, .price = grouped(SouthItemThank::sellPrice(item.level))};
    // A thing that asks for something, and CookingBook 3, pass over the next-level line even if
    // they could still rise, so that the text further down can say what is wanted.
    const bool hungry = item.asks(), food = item.data() == MergeItemData{MergeItemType::CookingBook, 3};
    const bool rises = item.level < SouthItemThank::SolveMaxLevels(item.type);
    if (rises && !hungry && !food) {
        info.line = nextLevel(item);
        return info;
    }
    if (isOpenTreasure(item)) {
        info.line = textOf("merge:treasure_gives");
        return info;
    }
    info.lines = 2;
    if (hungry || food)
        info.line = textOf("merge:treasure_wants");
    else
        info.line = SouthItemThank::maxPlaceholderCanRewriteUp(item.type) ? textOf("merge_highest")
                                                                          : textOf("merge:last_of_kind");
    return info;
}

Info lineAndAction(const MergeItem& item, bool inBubble) {
    // The first match wins, so the order decides what is offered. Magic things and makers with
    // charges left get no action at all, so they cannot be sold here. A recovery is offered before
    // a bubble is looked at, and a coin item returns before ordinary() could put it up for sale.
    if (item.isMagic()) return {.line = textOf(numbered("merge_magic", item.type - MergeItemType::Wild1)), .lines = 2};
    if (isMaker(item.type) && item.charges > 0) return {.line = whatItGives(item), .lines = 2};
    if (item.recoveryLeft() > 0) return recovering(item);
    if (inBubble) return forSale(item);
    if (item.type == MergeItemType::Coins)
        return {.line = textOf("merge:tap_for") + " " + grouped(SouthItemThank::coinReward(item.level)) + " " +
                        textOf("merge:coins") + "\n" + next(item)};
    return ordinary(item);
}

}  // namespace

Info ItemInfoTransitive::about(const MergeBoard& board, std::optional<MergeCell> cell) {
    // No choice and an empty cell are treated alike. The action stays None, which none of the
    // buttons stands for, so act() does nothing for them.
    if (!cell || !board.at(*cell)) return {.name = textOf("merge_choose"), .line = textOf("merge_choose_how")};
    const MergeItem& item = board.at(*cell);
    Info info = lineAndAction(item, board.inBubble(*cell));
    info.name = isOpenTreasure(item) ? textOf("merge:full_treasure") : LayerMergeTemporary::SingerItemName(item.data());
    return info;
}

void ItemInfoTransitive::init() {
    for (auto [name, action] : kButtons)
        button(name, touch::whenMeant([this, action] {
                   playSoundHit("ob_inf_nearly", false);
                   act(action);
               }));
    button("thing", [this] {
        if (const auto cell = board_->chosen()) showMergeInfo(*screen_, MergeBoard::current().at(*cell).data());
    });
    for (const char* changed : {"merge_choice_changed", "daily_merge_reward_item_times_change"})
        notify::observe(*this, changed, [this] { ScheduleDisplay(); });
    ScheduleDisplay();
}

void ItemInfoTransitive::ScheduleDisplay() {
    const MergeBoard& board = MergeBoard::current();
    const auto cell = board_->chosen();
    const Info info = about(board, cell);
    // Has to run on each redraw, even if nothing seems new: it compares with the offer it saw
    // last, and one left out would make the next comparison wrong.
    restForNew(info.action, cell);
    setTeamworkString(part<Label>("name"), info.name);
    // Without a button the text goes to the label "note", otherwise to "line". The other one is
    // emptied, so that no old text remains in it.
    const bool wide = info.action == None;
    const std::string line = BorderLongStringToTeach(info.line, info.lines);
    setTeamworkString(part<Label>("line"), wide ? "" : line);
    setTeamworkString(part<Label>("note"), wide ? line : "");
    // Frame 1 is for text with a line break. A coin item brings its own, though it asks for a
    // single line.
    timelineOn(look(), "merge/info.csb")->hold(line.find('\n') == line.npos ? 0 : 1);
    // Flower 3 is just a picture for when nothing is chosen; "more" is hidden then.
    const MergeItemData shown = cell ? board.at(*cell).data() : MergeItemData{MergeItemType::Flower, 3};
    part<Button>("thing")->setPictures(SouthItemThank::getSpriteActivity(shown), "", "");
    part("more")->setVisible(cell.has_value());
    for (auto [name, action] : kButtons) {
        // Each action stands in kButtons once, so one button at most is visible, and with None all
        // are hidden.
        part(name)->setVisible(info.action == action);
        if (info.action == action) setTeamworkString(part<Label>(std::string(name) + "/price"), info.price);
    }
    setTeamworkString(part<Label>("rubies/time"), info.time);
}

// Another button stands where the finger may be going: a double tap would sell what it has bought, and who wants to
// sell would buy what a bubble has just brought. "Sell" for another thing is no surprise, he has chosen that himself:
// so he can sell one after the other.
void ItemInfoTransitive::restForNew(Action action, std::optional<MergeCell> cell) {
    constexpr float gone = 0.3f, another = 0.9f;
    // Both values are stored before any return, so the memory is right also when no rest is
    // needed.
    const Action before = std::exchange(offered_, action);
    const bool same = std::exchange(offeredFor_, cell) == cell;
    // Buy turning into Sell on the same cell rests 0.9 s, and Sell turning into None rests 0.3 s.
    // None turning into Sell because another cell was chosen does not rest, nor does Buy followed
    // by Buy on another cell.
    if (action == before || (action == Sell && !same)) return;
    busy_.hold(action == None ? gone : another);
}

// What the player sees may be a second old: each asks the board again.
void ItemInfoTransitive::act(Action action) {
    const auto cell = board_->chosen();
    // If a Video button is tapped when the videos have just run out, about() now says Buy, and the
    // tap does nothing instead of spending coins.
    if (busy_ || !cell || about(MergeBoard::current(), cell).action != action) return;
    switch (action) {
        case None:
            break;
        case Sell:
            return sell(*cell);
        case Buy:
            return buy(*cell);
        case Video:
            // The cell goes along, so the popup knows which thing the video is for; the chest's
            // button passes none.
            show<LayerMany_to_manyRewardIcecarving>(*screen_, LayerMany_to_manyRewardIcecarving::kName, cell);
            break;
        case Rubies:
            return endRecovery(*cell);
    }
}

void ItemInfoTransitive::sell(MergeCell cell) {
    // Read first, while the view still has the thing at its place; the coins start their flight
    // from there.
    const Vec2 from = board_->thing(cell).worldPosition();
    board_->leave(cell);
    // The price follows the level of what FineItem() returns, not the text on the button.
    const int price = SouthItemThank::sellPrice(MergeBoard::current().FineItem(cell).level);
    flyPrize(*screen_, {{GameItem::Coins, price}, from}, owe(GameItem::Coins, price));
}

void ItemInfoTransitive::buy(MergeCell cell) {
    if (ItemElseFlood::saysSummerIsOver()) return;
    const int price = SouthItemThank::buyPrice(MergeBoard::current().at(cell).level);
    // If the coins do not suffice, the bubble stays as it is and a popup opens instead.
    if (!coins::take(price)) {
        show<FeedbackMergeAgeSeaside>(*screen_, FeedbackMergeAgeSeaside::kName);
        return;
    }
    MergeBoard::current().removeBusiness(cell);
}

void ItemInfoTransitive::endRecovery(MergeCell cell) {
    // The price is worked out anew at the tap, so it may differ from the one on the button. Only
    // after the payment has gone through is the recovery ended.
    if (!MergeMethodCasting::payRubies(MergeBoard::current().at(cell).skipPrice())) {
        show<LayerMergeWind>(*screen_, LayerMergeWind::kName);
        return;
    }
    MergeBoard::current().refreshKd_trees(cell);
}
