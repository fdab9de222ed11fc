/*
 * Shows the chest beside the board with the highest kind in stock and turns a tap into things on
 * the board. A tap opens one chest through ItemBlueIntegrity and hands the filled cells to the
 * board view, while bringTickets() exchanges tickets for chests and flies one in. Both set busy_
 * while their animation runs, which blocks taps, exchanges and redraws, and both end by clearing
 * it and calling ItemBlueIntegrity::changed().
 */
#include "game/merge/board/chest_button.h"

#include "engine/notify.h"
#include "engine/widgets.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_lessons.h"
#include "game/merge/tips.h"
#include "game/merge/trade/merge_store.h"
#include "game/merge/trade/merge_videos.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

constexpr char kLayout[] = "merge/chest.csb";
constexpr const char* kLooks[] = {"wood", "blue", "purple", "gold"};

// The best comes first.
int kindToOpen() {
    // Kind 0 is not counted here. It is also the answer when there is no chest at all, so whoever
    // opens the kind has to check its count first.
    for (int kind = ItemBlueIntegrity::kKinds - 1; kind > 0; --kind)
        if (ItemBlueIntegrity::count(kind) > 0) return kind;
    return 0;
}

}  // namespace

void MergeChestButton::init() {
    timeline_ = timelineOn(look(), kLayout);
    timeline_->hold(1);
    part("button")->onTouch([this](Node&, TouchKind kind) {
        if (kind == TouchKind::Ended) onEveningTouch();
    });
    button("watch", [this] {
        show<LayerMany_to_manyRewardIcecarving>(*screen_, LayerMany_to_manyRewardIcecarving::kName, std::nullopt);
    });
    notify::observe(*this, "merge_chest_changed", [this] { ScheduleDisplay(); });
    // A redraw that was skipped because of busy_ is made up for here, about a second later at
    // most.
    every(1, "ScheduleDisplay", [this](float) { ScheduleDisplay(); });
    ScheduleDisplay();
}

void MergeChestButton::ScheduleDisplay() {
    if (busy_) return;
    kind_ = kindToOpen();
    const std::string picture = std::string("merge/chest_") + kLooks[kind_];
    part<Button>("button")->setPictures(picture + ".png", "", "");
    part<Sprite>("open")->setPicture(picture + "_open.png");
    setTeamworkString(part<Label>("Text"), "x" + std::to_string(ItemBlueIntegrity::count(kind_)));
    const bool free = ItemBlueIntegrity::freeOne();
    part("free")->setVisible(free);
    part("Text")->setVisible(!free);
    setTeamworkString(part<Label>("today"),
                      textOf("merge:today") + " " + std::to_string(kChestVideos.watched()) + "/10");
}

void MergeChestButton::onEveningTouch() {
    if (busy_ || ItemElseFlood::saysSummerIsOver()) return;
    // kind_ dates from the last redraw, so the count is asked again before anything is opened.
    if (ItemBlueIntegrity::count(kind_) < 1) {
        show<FeedbackMergeAgeSeaside>(*screen_, FeedbackMergeAgeSeaside::kName);
        return;
    }
    const std::vector<MergeCell> placed = ItemBlueIntegrity::open(kind_);
    // busy_ is not set yet at this point, so after a refusal the button can be tapped again at
    // once.
    if (placed.empty()) {
        ItemElseFlood::showLonely(textOf("merge_no_room"));
        return notify::post("merge_board_full");
    }
    busy_ = true;
    playSoundHit("ob_bra_lazy", false);
    timeline_->play(1, 109, false);
    board_->letOut(placed);
    // At 60 frames a second the 108 frames from 1 to 109 take these 1.8 s. Whoever changes the
    // range above must change the delay, too, or the picture switches in the middle of the
    // animation.
    after(1.8f, [this] {
        busy_ = false;
        ItemBlueIntegrity::changed();
    });
}

// False also while something still flies. Nothing has been exchanged then, so the caller can ask
// again later.
bool MergeChestButton::bringTickets() {
    if (busy_) return false;
    const int won = ItemBlueIntegrity::exchange();
    if (won < 1) return false;
    busy_ = true;
    auto chest = layoutOrNothing(kLayout);
    timelineOn(*chest, kLayout)->hold(1);
    setTeamworkString(::part<Label>(*chest, "Text"), "x" + std::to_string(won));
    chest->setVisible(false);
    chest->setGlobalZ(1);
    constexpr Vec2 middle{360, 640};
    // The chest becomes a child of look(), so the middle of the screen is converted to its
    // coordinates, while the target is local already.
    chest->run(sequence({flying({.from = look().toLocal(middle + Vec2{0, extraRoom()}),
                                 .to = {10, 0},
                                 .wait = 1 / 6.0f,
                                 .seconds = 1,
                                 .scale = {1.6f, 0.5f},
                                 .sound = "ob_cle_afraid"}),
                         call([this] {
                             // This has to come before removeSelf(), as the node that is removed
                             // there is the one that runs the sequence.
                             busy_ = false;
                             ItemBlueIntegrity::changed();
                         }),
                         removeSelf()}));
    look().add(std::move(chest), 3);
    return true;
}
