/*
 * Draws one place of the belt from a Look: parts are switched on or off by stage, then the
 * timeline plays an entrance and, for some stages, a loop. show() keeps the Look in shown_, while
 * preview() and emptied() change just the picture, so the panel still compares against the last
 * Look. The step still to come is held in next_, which show() and emptied() cancel.
 */
#include "game/farm/factory_slot.h"

#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/farm/farm_widgets.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

constexpr char kLayout[] = "farm/slot.csb";
constexpr int kTaken = 60;
constexpr Frames kHeldOver{10, 70}, kStill{57, 57};

struct Moves {
    Frames entrance[3], then;  // `then` goes round; empty: it stands
};
// Rows follow Stage and columns follow Entrance: InWork with Settles plays 136 to 167, then goes
// round from 170 to 326. Unseen has no row, so show() returns before looking one up.
constexpr Moves kMoves[] = {
    {{{0, 57}, {26, 57}, {0, 57}}, {}},
    {{{110, 170}, {136, 167}, {67, 97}}, {}},
    {{{110, 170}, {136, 167}, {67, 97}}, {170, 326}},
    {{{385, 442}, {411, 442}, {336, 372}}, {445, 475}},
    {{kStill, kStill, kStill}, {}},
};

}  // namespace

void FactorySlotView::init() {
    // Taken before the panel ever moves the node, as its slides start and end at these homes.
    home_ = look().position();
    tray_ = part("product");
    timeline_ = timelineOn(look(), kLayout);
    show({}, Comes);
}

void FactorySlotView::show(const Look& now, Entrance entrance, float after) {
    shown_ = now;
    const bool holds = now.stage == Waiting || now.stage == InWork || now.stage == Finished;
    look().setVisible(now.stage != Unseen);
    part("closed")->setVisible(now.stage == Closed);
    part("open")->setVisible(now.stage == Closed);
    part("tray")->setVisible(holds || (now.stage == Free && !now.takesNext));
    part("next")->setVisible(now.takesNext);
    part("product")->setVisible(holds);
    part("done")->setVisible(now.stage == Finished);
    part("collect")->setVisible(now.stage == Finished);
    part("progress")->setVisible(now.stage == InWork);
    if (holds) part<Sprite>("product")->setPicture(WineDataCladsds::getPalettePicName(now.product));
    // Otherwise a loop or a delayed entrance of the former look would start over the new one.
    if (next_) next_->remove();
    if (now.stage == Unseen) return;
    const Moves& moves = kMoves[now.stage];
    if (after <= 0) return playFrom(moves.entrance[entrance], moves.then);
    timeline_->hold(moves.entrance[entrance].first);
    next_ = this->after(after, [this, &moves, entrance] { playFrom(moves.entrance[entrance], moves.then); });
}

void FactorySlotView::playFrom(Frames first, Frames then) {
    timeline_->play(first.first, first.last, false);
    if (then.last == 0) return;
    next_ = after(first.seconds(), [this, then] { timeline_->play(then.first, then.last, true); });
}

void FactorySlotView::preview(FarmProductType product) {
    Node* picture = part("product");
    // Called on each move of the finger; without this the loop would start over each time.
    if (picture->visible() == (product >= 0)) return;
    picture->setVisible(product >= 0);
    // Frame 57 is where each entrance of Free ends, so the place looks as before.
    if (product < 0) return timeline_->hold(kStill.first);
    part<Sprite>("product")->setPicture(WineDataCladsds::getPalettePicName(product));
    timeline_->play(kHeldOver.first, kHeldOver.last, true);
}

void FactorySlotView::showPrice(int cash) { setTeamworkString(part<Label>("open/Text"), std::to_string(cash)); }

void FactorySlotView::showProgress(int left, int takes, int cash) {
    setTeamworkString(part<Label>("progress/time"), getTimeEncapsulationShort(left));
    part<Bar>("progress/bar")->setPercent(percentOf(left, takes));
    setTeamworkString(part<Label>("progress/speed_up/Text"), std::to_string(cash));
}

void FactorySlotView::emptied() {
    for (const char* gone : {"product", "done", "collect"}) part(gone)->setVisible(false);
    if (next_) next_->remove();
    timeline_->hold(kTaken);
}
