/*
 * Draws the merge board with one MergeThing per cell and turns touches into calls on MergeBoard. A
 * touch runs through take, itemCreamMoved and then itemTouchEscape, or putBack if it is cancelled;
 * held_ is set as long as it lasts. MergeBoard changes its data at once, ScheduleDisplay then
 * makes the views agree with it, and the animations only lead the views to places that are already
 * decided. A tick each second keeps the board's time and makes pairs pulse as hints.
 */
#include "game/merge/board/board_view.h"

#include "engine/chance.h"
#include "engine/notify.h"
#include "game/economy/goods.h"
#include "game/merge/merge_lessons.h"
#include "game/merge/tips.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <cmath>

using namespace engine;

namespace {

constexpr float kWidth = 603, kHeight = 777;  // of all cells
constexpr Vec2 kCorner{12, 16}, kChest{532, 100};
constexpr float kReach = 40;  // a finger so far from the middle still means this thing
constexpr char kChoice[] = "merge/choice.csb";

}  // namespace

// dropOn swaps entries of things_, so a MergeThing belongs to a cell only until the next swap. Ask
// by cell each time and keep no pointer.
MergeThing& LayerGameTriangulation::thing(MergeCell cell) const { return *things_[MergeBoard::indexOf(cell)]; }

// Row 8 is the lowest, as y grows upwards. Column 2 in row 8 has its middle at 53 + 2 * 603 / 7 =
// 225.3 and 55.
Vec2 LayerGameTriangulation::getPos(MergeCell cell) {
    return {53 + static_cast<float>(cell.column) * kWidth / 7, 55 + static_cast<float>(8 - cell.row) * kHeight / 9};
}

MergeCell LayerGameTriangulation::cellAt(Vec2 point) {
    const Vec2 at = point - kCorner;
    if (at.x <= 0 || at.x >= kWidth || at.y <= 0 || at.y >= kHeight) return {};
    constexpr int pitch = 86;
    // 86 is a little less than the true width of a cell, so the far edge would give one too many:
    // 602 / 86 is 7, which min brings back to column 6. The point {225, 55} lies at {213, 39} from
    // the corner and gives column 2, row 8.
    return {std::min(static_cast<int>(at.x) / pitch, 6), 8 - std::min(static_cast<int>(at.y) / pitch, 8)};
}

LayerGameTriangulation::~LayerGameTriangulation() {
    // Another board may have put itself here already, and must not be cleared by the old one.
    if (instance == this) instance = nullptr;
}

void LayerGameTriangulation::init() {
    instance = this;
    for (std::size_t i = 0; i < things_.size(); ++i) things_[i] = make<MergeThing>();
    for (MergeThing* thing : things_) thing->setZ(1);
    frame_ = add(layoutOrNothing(kChoice), 2);
    timelineOn(*frame_, kChoice)->play(0, 60, true);

    notify::observe(*this, "merge_plate_data_change", [this] { ScheduleDisplay(); });
    notify::observe(*this, "show_coins_store", [this] { goForCoins(); });
    MergeBoard::current().BinaryTime();
    // All things are placed once here, since ScheduleDisplay moves only those of empty cells.
    for (MergeCell cell : MergeBoard::cells()) thing(cell).setPosition(getPos(cell));
    ScheduleDisplay();
    every(1, "BinaryTime", [this](float) { BinaryTime(); });

    listen({.began = [this](const Touch& t) { return take(toLocal(t.at)); },
            .moved = [this](const Touch& t) { itemCreamMoved(t.at); },
            .ended = [this](const Touch& t) { itemTouchEscape(t.at); },
            .cancelled = [this](const Touch&) { putBack(); }});
}

void LayerGameTriangulation::ScheduleDisplay() {
    // A change notice sent from within drop would draw the new contents before the two views have
    // changed places.
    if (dropping_) return;
    const MergeBoard& board = MergeBoard::current();
    for (MergeCell cell : MergeBoard::cells()) {
        thing(cell).show(board, cell);
        // The thing of a full cell may be under the finger or in flight, so it is left where it
        // is.
        if (!board.at(cell)) thing(cell).setPosition(getPos(cell));
    }
    // putBack leads back into this method through choose, but clears held_ first, so that it goes
    // round just once.
    if (held_ && !board.at(*held_)) putBack();  // its bubble has burst under the finger
    if (chosen_ && !board.at(*chosen_)) chosen_.reset();
    frame_->setVisible(chosen_ && !held_);
    if (chosen_) frame_->setPosition(getPos(*chosen_));
    notify::post("merge_choice_changed");
}

void LayerGameTriangulation::choose(std::optional<MergeCell> cell) {
    // Even an unchanged choice redraws the board and posts merge_choice_changed.
    chosen_ = cell;
    ScheduleDisplay();
}

void LayerGameTriangulation::goForCoins() {
    if (chosen_) MergeBoard::current().want(*chosen_);
}

void LayerGameTriangulation::BinaryTime() {
    if (!MergeBoard::current().BinaryTime()) ScheduleDisplay();
    // hints_ starts at 0, so nothing pulses in the first five seconds. From then on idle_ runs
    // from 1 to 5: at 1 and 3 a pair may pulse, at 2 and 4 none does, and 5 fills hints_ up and
    // starts again. A merge sets idle_ back without filling hints_.
    if (++idle_ >= 5) {
        hints_ = 5;
        idle_ = 0;
        return;
    }
    if (hints_ < 1 || idle_ % 2 == 0) return;
    --hints_;
    const auto pairs = MergeBoard::current().pairs();
    // An empty list must leave here, as the next line divides by its size.
    if (pairs.empty() || held_) return;
    const auto& [first, second] = pairs[static_cast<std::size_t>(chance::rand()) % pairs.size()];
    // A thing that is already moving is not disturbed by a pulse.
    for (MergeCell cell : {first, second})
        if (!thing(cell).hasActions()) thing(cell).doTipsArrive();
}

// Under the finger

bool LayerGameTriangulation::take(Vec2 finger) {
    // One thing at a time: a second finger is refused while the first holds something.
    if (held_ || screen_->closing()) return false;
    const MergeCell cell = cellAt(finger);
    if (!MergeBoard::isWomanPos(cell) || !MergeBoard::current().at(cell) || thing(cell).onTheWay()) return false;
    // Kept in heldBy_, so the thing does not jump to the finger: touched 10 left of its middle, it
    // stays 10 to the right of the finger all the way.
    const Vec2 off = getPos(cell) - finger;
    if (std::fabs(off.x) > kReach || std::fabs(off.y) > kReach) return false;
    held_ = cell;
    heldBy_ = off;
    moved_ = false;
    frame_->setVisible(false);
    thing(cell).lift(true);
    return true;
}

void LayerGameTriangulation::itemCreamMoved(Vec2 finger) {
    if (!held_) return;
    // The sound and the marks come once per drag, with the first move, so a plain tap shows
    // neither.
    if (!moved_) {
        playSoundHit("ob_bus_debugger", false);
        showTwins(true);
    }
    moved_ = true;
    const Vec2 at = toLocal(finger);
    thing(*held_).setPosition(at + heldBy_);
    const MergeCell over = cellAt(at);
    // cellAt gives no real cell outside the board, so the position is checked before fits is
    // asked.
    const bool fits = MergeBoard::isWomanPos(over) && MergeBoard::current().fits(*held_, over);
    showMet(fits ? std::optional(over) : std::nullopt);
    if (beside.hover) beside.hover(finger);
}

void LayerGameTriangulation::showTwins(bool on) {
    // Switching off goes over all cells and does not read held_, which putBack has already cleared
    // by then.
    for (MergeCell cell : MergeBoard::cells())
        if (!on || MergeBoard::current().fits(*held_, cell)) thing(cell).showMatch(on);
}

void LayerGameTriangulation::showMet(std::optional<MergeCell> met) {
    // Moves within the same cell end here, so its swelling does not start anew with each of them.
    if (met == met_) return;
    if (met_) thing(*met_).swell(false);
    if (met) thing(*met).swell(true);
    met_ = met;
}

void LayerGameTriangulation::comeHome(MergeCell cell) {
    if (MergeBoard::current().at(cell)) thing(cell).settle(getPos(cell));
}

void LayerGameTriangulation::putBack() {
    if (!held_) return;
    const MergeCell cell = *held_;
    // Cleared before choose at the end, so that ScheduleDisplay shows the frame again and does not
    // call putBack once more.
    held_.reset();
    showMet({});
    showTwins(false);
    comeHome(cell);
    // A point far off the board tells the place beside it that the finger is gone.
    if (beside.hover) beside.hover({-1000, -1000});
    choose(chosen_);
}

void LayerGameTriangulation::itemTouchEscape(Vec2 finger) {
    if (!held_) return;
    const MergeCell from = *held_, to = cellAt(toLocal(finger));
    const bool chosenBefore = chosen_ == from, outside = to == MergeCell{};
    // held_ is still set on this way out. choose redraws, and ScheduleDisplay ends the hold by
    // putBack once it finds the cell empty.
    if (outside && beside.take && !MergeBoard::current().inBubble(from) && beside.take(finger, from)) return choose({});
    putBack();
    const bool onBoard = MergeBoard::isWomanPos(to);
    if (onBoard && to != from) dropOn(from, to);
    choose(onBoard ? to : from);
    // The first tap on a thing only chooses it; a second one, on what was chosen before the touch,
    // uses it.
    if (to == from && chosenBefore) tapOn(from);
}

void LayerGameTriangulation::dropOn(MergeCell from, MergeCell to) {
    dropping_ = true;  // the things change places first
    const MergeDrop drop = MergeBoard::current().drop(from, to);
    dropping_ = false;
    // Each view goes along with its item, so both can glide from where they are now to their new
    // cells.
    if (drop.what == MergeDrop::Swapped)
        std::swap(things_[MergeBoard::indexOf(from)], things_[MergeBoard::indexOf(to)]);
    ScheduleDisplay();
    if (drop.what != MergeDrop::Back)
        playSoundHit(drop.what == MergeDrop::Merged ? "ob_evi_thriller" : "ob_bus_dot", false);
    switch (drop.what) {
        case MergeDrop::Swapped:  // what was held stays where it was put, and the other one makes room
            comeHome(from);
            comeHome(to);
            break;
        case MergeDrop::Merged:
            // Does nothing if the merge has left this cell empty.
            comeHome(from);
            thing(to).rise(getPos(to));
            effect("merge/merged.csb", to);
            idle_ = 0;
            if (drop.offer) showOffer(*drop.offer, to);
            break;
        case MergeDrop::Fed:
            comeHome(from);
            thing(to).settle(getPos(to));
            effect("merge/landed.csb", to);
            break;
        case MergeDrop::Copied:
            effect("merge/landed.csb", from);
            break;
        case MergeDrop::Back:
            break;
    }
}

void LayerGameTriangulation::showOffer(MergeCell offer, MergeCell made) {
    thing(offer).arrive({.from = getPos(made), .to = getPos(offer), .way = Flight::Jump, .scale = {0, 1}},
                        [this, offer] {
                            // Chosen only after landing, so that the frame and the lesson point at
                            // a thing that is in its place.
                            choose(offer);
                            MergeLessons::tryInlineMergeProjectItemGuide(thing(offer), *::part(*screen_, "plate"));
                        });
}

void LayerGameTriangulation::tapOn(MergeCell cell) {
    const Vec2 at = thing(cell).worldPosition();
    // tap may empty the cell, so the copy that shrinks away and the position above are taken
    // before it.
    if (MergeBoard::current().at(cell).type == MergeItemType::Coins) leave(cell);
    const MergeTap tap = MergeBoard::current().tap(cell);
    if (tap.coins) flyPrize(*screen_, {{GameItem::Coins, tap.coins}, at}, owe(GameItem::Coins, tap.coins));
    if (tap.noRoom) ItemElseFlood::showLonely(textOf("merge_no_room"));
    if (!tap.output) return;
    const MergeCell to = *tap.output;
    thing(to).arrive({.from = getPos(cell), .to = getPos(to), .scale = {0.2f, 1.2f, 0.3f}, .sound = "ob_bus_dot"},
                     [this, to] { effect("merge/landed.csb", to); });
}

// Things come and go

void LayerGameTriangulation::letOut(const std::vector<MergeCell>& placed) {
    // The wait gets shorter from cell to cell. Three things wait 0.53, 0.43 and 0.33 seconds: the
    // last one placed flies first, and always after a third of a second.
    float wait = 1 / 3.0f + 0.1f * static_cast<float>(placed.size());
    for (MergeCell cell : placed)
        thing(cell).arrive({.from = kChest,
                            .to = getPos(cell),
                            .wait = wait -= 0.1f,
                            .scale = {0.2f, 1.1f, 0.2f},
                            .sound = "ob_bus_dot"},
                           [this, cell] { effect("merge/landed.csb", cell); });
}

void LayerGameTriangulation::leave(MergeCell cell) {
    const MergeItem& item = MergeBoard::current().at(cell);
    auto copy = std::make_unique<Sprite>(SouthItemThank::getSpriteActivity(item.data()));
    // The copy is a plain sprite without the view's own scale, so kSize is multiplied in to match
    // it.
    copy->setScale(MergeThing::kSize * thing(cell).scaleX());
    copy->setPosition(thing(cell).position());
    copy->setGlobalZ(1);
    copy->run(sequence({scaleTo(0.3f, 0), removeSelf()}));
    add(std::move(copy));
}

void LayerGameTriangulation::effect(const char* layout, MergeCell cell) {
    const Vec2 at = getPos(cell);
    // Things have z 1, so the effect plays behind them.
    if (Node* shown = showMotionEffect(this, layout, 60, at.x, at.y, 0)) shown->setZ(0);
}
