/*
 * Opens and closes a node with the frames of its layout, and remembers which of the two was asked
 * for last. hold() sets this at once, while show() plays the way there and does nothing if it is
 * asked for the same again. The free functions animate counters and badges.
 */
#include "game/dice_events/drawer.h"

#include "engine/meant.h"

using namespace engine;

Drawer::Drawer(Node& node, std::string_view layout)
    : node_(&node), layout_(layout), timeline_(timelineOn(node, layout)) {
    hold(false);
}

void Drawer::hold(bool shown) {
    shown_ = shown;
    node_->setVisible(shown);
    timeline_->hold(screenFrames(layout_).open.last);
}

void Drawer::show(bool shown) {
    if (shown == shown_) return;
    shown_ = shown;
    const ScreenFrames frames = screenFrames(layout_);
    const Frames& now = shown ? frames.open : frames.close;
    // The call left from an earlier closing would otherwise hide a part that has been opened again
    // meanwhile.
    node_->stopActions();
    node_->setVisible(true);
    timeline_->play(now.first, now.last, false);
    node_->run(sequence({delay(now.seconds()), callWithNode([shown, frames, timeline = timeline_](Node& node) {
                             if (!shown) return node.setVisible(false);
                             if (frames.idle.last > 0) timeline->play(frames.idle.first, frames.idle.last, true);
                         })}));
}

void Drawer::showInstead(bool shown) {
    if (shown && !shown_) touch::holdBack();
    show(shown);
}

void showForAWhile(Node& counter) {
    constexpr float seen = 2.4f, fades = 0.2f;
    // Starting over drops the old hide(), which would cut the new showing short.
    counter.stopActions();
    counter.setOpacity(0);
    counter.setVisible(true);
    counter.run(sequence({fadeIn(fades), delay(seen), fadeOut(fades), hide()}));
}

void swell(Node& badge) {
    const float size = badge.scaleX();
    badge.run(sequence({scaleTo(0.18f, size * 1.27f), scaleTo(0.18f, size)}));
}
