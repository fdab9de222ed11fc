/*
 * Draws one cell of the board and animates what happens to it. show() can be called at any time:
 * it compares the cell with what is on view, adds or removes the decorations and pops in a thing
 * that was not visible. The movements first stop what was running, apart from doTipsArrive(), and
 * those that change the drawing order put it back at their end. A flight runs under its own tag,
 * by which show() knows to leave the thing hidden until it comes.
 */
#include "game/merge/board/thing_view.h"

#include "game/merge/build/builds.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

enum Running { Arriving = 1 };

constexpr char kBubble[] = "merge/bubble.csb", kRecovering[] = "merge/recovering.csb";

}  // namespace

MergeThing::MergeThing() : picture_(make<Sprite>()), match_(make<Sprite>()) {
    picture_->setScale(kSize);
    match_->setZ(-1);
    match_->setVisible(false);
}

// The layout's path is also the child's name, so a decoration that is already worn is found and
// its animation runs on undisturbed. Repeated calls with the same value change nothing.
void MergeThing::wear(const char* layout, bool on, int z) {
    Node* worn = child(layout);
    if (!on && worn) worn->remove();
    if (!on || worn) return;
    worn = add(layoutOrNothing(layout), z, layout);
    Timeline* timeline = timelineOn(*worn, layout);
    timeline->play(0, timeline->lastFrame(), true);
}

void MergeThing::show(const MergeBoard& board, MergeCell cell) {
    const MergeItem& item = board.at(cell);
    if (!item) {
        // The node may be used for another thing later, so a running move, the match glow and the
        // raised drawing order must not outlast this one.
        stopActions();
        showMatch(false);
        setGlobalZ(0);
        return setVisible(false);
    }
    // A thing in flight is hidden as well, but must not pop up in its cell before it lands.
    if (!visible() && !onTheWay()) {
        setVisible(true);
        setScale(0);
        run(ease(Ease::BackOut, scaleTo(0.3f, 1)));
    }
    picture_->setPicture(SouthItemThank::getSpriteActivity(item.data()));
    match_->setPicture("merge/match_" + std::string(SouthItemThank::colour(item.type)) + ".png");

    const bool recovers = item.recoveryLeft() > 0, inBubble = board.inBubble(cell);
    wear("merge/charged.csb", item.charges > 0, -1);
    wear("merge/shines.csb", item.type == MergeItemType::Vacation || item.type == MergeItemType::Tasty);
    wear("merge/hungry.csb", item.asks());
    wear("merge/wanted.csb", !inBubble && !item.asks() && MergeBuilds::IfItemCanBuild(item.data()));
    wear(kRecovering, recovers);
    wear(kBubble, inBubble, 2);
    // The ring exists only while kRecovering is worn, so this has to follow wear(). With 150 of
    // 600 seconds left it shows 0.75.
    if (recovers)
        part<Sprite>(*this, "ring")
            ->setShownTurn(1 -
                           static_cast<float>(item.recoveryLeft()) / static_cast<float>(item.generator()->recovery));
    if (inBubble)
        setTeamworkString(part<Label>(*this, "time/Text"), withNumber(textOf("seconds"), board.bubbleLeft(cell)));
}

void MergeThing::showMatch(bool on) {
    match_->setVisible(on);
    if (!on) swell(false);
}

void MergeThing::swell(bool on) {
    // Only the picture grows, so this can run beside the scaling of the whole node in lift().
    picture_->stopActions();
    picture_->run(ease(Ease::BackOut, scaleTo(0.12f, on ? kSize * 1.15f : kSize)));
}

void MergeThing::settle(Vec2 home) {
    stopActions();
    showMatch(false);
    setVisible(true);
    setGlobalZ(0);
    // Above its resting neighbours, which have 1, while it slides home.
    setZ(2);
    run(sequence({together({ease(Ease::SineOut, moveTo(0.15f, home)), scaleTo(0.15f, 0.8f)}), scaleTo(0.1f, 1.1f),
                  scaleTo(0.07f, 1), callWithNode([](Node& node) { node.setZ(1); })}));
}

void MergeThing::lift(bool held) {
    stopActions();
    setGlobalZ(held);  // above all that it is carried over
    run(ease(Ease::BackOut, scaleTo(0.12f, held ? 1.18f : 1)));
}

void MergeThing::rise(Vec2 home) {
    stopActions();
    setVisible(true);
    setPosition(home);
    setZ(3);
    run(sequence({scaleTo(0.1f, 0), ease(Ease::CubicOut, scaleTo(0.2f, 1.35f)),
                  ease(Ease::SineInOut, scaleTo(0.16f, 0.92f)), ease(Ease::SineInOut, scaleTo(0.1f, 1)),
                  callWithNode([](Node& node) { node.setZ(1); })}));
}

void MergeThing::doTipsArrive() {
    run(sequence({scaleTo(0.2f, 1.2f), scaleTo(0.2f, 1), scaleTo(0.2f, 1.2f), scaleTo(0.2f, 1)}));
}

void MergeThing::arrive(const Flight& flight, std::function<void()> landed) {
    stopActions();
    // Hidden before the flight starts; the tag at the end makes onTheWay() true until it is over.
    setVisible(false);
    setZ(4);
    run(sequence({flying(flight), callWithNode([landed = std::move(landed)](Node& node) {
                      node.setZ(1);
                      landed();
                  })}),
        Arriving);
}

bool MergeThing::onTheWay() const { return hasActions(Arriving); }
