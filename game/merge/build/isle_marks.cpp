/*
 * Draws the two marks and keeps them up to date, each with one timeline on which every movement
 * has its own range of frames. The hammer compares the costs of its place with the things on hand
 * when ScheduleDisplay is called, so whoever owns it has to call that after the stock has changed.
 * The plane asks MergeIsles by itself, once a second. In both, a refresh starts the idle loop only
 * if no other movement would be cut off by it.
 */
#include "game/merge/build/isle_marks.h"

#include "engine/sprite.h"
#include "game/merge/board/on_hand.h"
#include "game/merge/merge_config.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <cmath>
#include <utility>

using namespace engine;

namespace {

constexpr char kHammer[] = "merge/isle_hammer.csb", kPlane[] = "merge/isle_plane.csb";

}  // namespace

ItemCollapseOperatorHammer::ItemCollapseOperatorHammer(IsleSpot spot)
    : spot_(spot), look_(add(layoutOrNothing(kHammer))), moves_(timelineOn(*look_, kHammer)) {
    setHome(*look_);
    const auto& needs = place().needs;
    part(*look_, "one")->setVisible(needs.size() == 1);
    part(*look_, "two")->setVisible(needs.size() > 1);
    part(*look_, "thing2")->setVisible(needs.size() > 1);
    if (needs.size() == 1) thing(0).setX(0);
    for (std::size_t i = 0; i < needs.size(); ++i)
        static_cast<Sprite&>(thing(i)).setPicture(SouthItemThank::getSpriteActivity(needs[i].item));
    turnPlate(false);
    // Has to come before ScheduleDisplay: ready_ starts as false, so a place that can be paid for
    // already begins to rock in there, and a later hold would stop it.
    moves_->hold(0);
    ScheduleDisplay();
}

const IslePlace& ItemCollapseOperatorHammer::place() const { return MergeIsles::place(spot_); }
Node& ItemCollapseOperatorHammer::hammer() { return *part(*look_, "hammer"); }
Node& ItemCollapseOperatorHammer::button() { return *part(*look_, "build"); }
Node& ItemCollapseOperatorHammer::plate() { return *part(*look_, place().upgrades() ? "two" : "one"); }
Node& ItemCollapseOperatorHammer::thing(std::size_t need) { return *part<Sprite>(*look_, numbered("thing", need)); }

void ItemCollapseOperatorHammer::ScheduleDisplay() {
    const auto& needs = place().needs;
    // Only a change of ready_ touches the rocking, so that other refreshes let it run on. While
    // the plate is open nothing rocks; folding catches up on it.
    const bool was = std::exchange(ready_, place().ready());
    for (std::size_t i = 0; i < needs.size(); ++i) {
        const int has = on_hand::count(needs[i].item);
        const bool enough = has >= needs[i].count;
        part(*look_, numbered("tick", i))->setVisible(enough);
        auto* count = part<Label>(*look_, numbered("count", i));
        count->setVisible(!enough);
        setTeamworkString(count, outOf(has, needs[i].count));
    }
    const std::string picture = std::string("merge/hammer") + (place().upgrades() ? "_up" : "");
    static_cast<Sprite&>(hammer()).setPicture(picture + (ready_ ? ".png" : "_later.png"));
    static_cast<Sprite&>(button()).setPicture(ready_ ? "ui/button_green.png" : "ui/button_grey.png");
    part(*look_, "stands")->setScale(place().upgrades() && !ready_ ? 0.72f : 1);
    if (!unfolded_ && ready_ != was) rock();
}

void ItemCollapseOperatorHammer::rock() { ready_ ? moves_->play(20, 100, true) : moves_->hold(0); }

void ItemCollapseOperatorHammer::unfold(bool on) {
    constexpr int folding = 1;
    if (std::exchange(unfolded_, on) == on) return;
    setZ(on ? 100 : 50);
    // Drops the rocking that an earlier folding has scheduled. Otherwise a hammer opened again
    // within a third of a second would be torn out of its open pose.
    stopActions(folding);
    if (on) return moves_->play(100, 120, false);
    moves_->play(120, 140, false);
    // The wait is as long as the 20 frames of folding, at 60 a second. rock looks at ready_ only
    // then, so a change in between counts.
    run(sequence({delay(1 / 3.0f), call([this] { rock(); })}), folding);
}

// Puts the plate below or above the hammer. Only the plate itself is flipped; what is inside just
// changes sides and stays upright. The height is made positive first, so a second call with the
// same value changes nothing: 40 becomes -40, and -40 stays -40.
void ItemCollapseOperatorHammer::turnPlate(bool below) {
    part(*look_, "unfolds")->setPosition(part(*look_, below ? "below" : "above")->position());
    plate().setScale(1, below ? -1 : 1);
    for (Node* each : {&plate(), part(*look_, "inside")}) {
        const float high = std::fabs(each->position().y);
        each->setY(below ? -high : high);
    }
}

void ItemCollapseOperatorHammer::setPlateSize(float size) { part(*look_, "unfolds")->setScale(size); }

// The hammer's own height is not scaled, because setPlateSize acts only on the part that unfolds.
// A plate of 200 by 150 with the upper point at 80 and a plateSize of 0.5 gives x -50, y 0, a
// width of 100 and a height of 155.
Rect ItemCollapseOperatorHammer::reach(float plateSize) const {
    const Size plate = const_cast<ItemCollapseOperatorHammer*>(this)->plate().size();
    const float hammer = part(*look_, "above")->position().y;
    return {-plate.width / 2 * plateSize, 0, plate.width * plateSize, hammer + plate.height * plateSize};
}

SteerMergeLinkagePlane::SteerMergeLinkagePlane(IsleSpot upgrade)
    : upgrade_(upgrade), look_(add(layoutOrNothing(kPlane))), moves_(timelineOn(*look_, kPlane)) {
    setHome(*look_);
    constexpr const char* colours[] = {"orange", "cyan", "pink"};
    // Isle 1, place 15 gives 16 % 3 = 1, cyan. Places next to each other in the list differ in
    // colour.
    part<Sprite>(*look_, "plane")
        ->setPicture("merge/plane_" + std::string(colours[(upgrade.isle + upgrade.place) % 3]) + ".png");
    moves_->hold(0);
    shown_ = !MergeMethodCasting::get(EMergeConfig::PlanesHidden);
    setVisible(shown_);
    every(1, "BinaryTime", [this](float) { ScheduleDisplay(); });
    ScheduleDisplay();
}

Node& SteerMergeLinkagePlane::plane() { return *part(*look_, "plane"); }

void SteerMergeLinkagePlane::ScheduleDisplay() {
    constexpr int pale = 130;
    const int left = MergeIsles::planeLeft(upgrade_);
    plane().setOpacity(left > 0 ? pale : 255);
    setTeamworkString(part<Label>(*look_, "Text"),
                      left > 0 ? getTimeEncapsulationShort(left) : "x" + std::to_string(MergeIsles::harvest(upgrade_)));
    // Frames up to 120 are the idle loop, those behind it the hop and the flight. The loop waits
    // until these have ended, and a resting plane is put back to frame 0 only out of the loop.
    if (shown_ && left <= 0 && !moves_->playing()) moves_->play(0, 120, true);
    if (left > 0 && moves_->frame() <= 120) moves_->hold(0);
}

void SteerMergeLinkagePlane::hop() { moves_->play(121, 141, false); }

void SteerMergeLinkagePlane::show(bool on) {
    constexpr int leaving = 1;
    // Set before anything moves, so that the refresh each second does not start the idle loop
    // again on a plane that has left.
    shown_ = on;
    // A plane called back during its flight would otherwise still be hidden by the action that
    // waits from the last call.
    stopActions(leaving);
    if (on) {
        setVisible(true);
        hop();
        return;
    }
    moves_->play(141, 162, false);
    run(sequence({delay(21 / 60.0f), hide()}), leaving);
}
