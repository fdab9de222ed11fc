/*
 * Carries a pop-up from its opening to its removal, and finds pop-ups in the tree of nodes.
 * Opening loads the layout, wires its buttons and plays the opening frames, then the idle ones;
 * closing plays the last frames, reports the end and removes the node. Two flags steer this:
 * closing_ lets the end begin only once, and decided_ silences the buttons. The free functions
 * search downwards by name, or upwards from a node.
 */
#include "game/shell/popup.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/shell/node_helpers.h"
#include "game/shell/press.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

bool PopUp::open(std::string_view layout, const Manner& manner) {
    manner_ = manner;
    touch::cancelAll();  // a press that began before does nothing below
    touch::holdBack();
    playSoundHit(manner.opens, false);
    auto loaded = loadLayout(layout);
    if (!loaded) return false;
    notify::post("pop_up_opens");
    root_ = add(std::move(loaded));
    root_->setY(extraRoom());
    letTagsClose(*root_);
    frames_ = screenFrames(layout);
    timeline_ = timelineOn(*root_, layout);
    timeline_->play(frames_.open.first, frames_.open.last, false);
    if (frames_.idle.last > 0)
        after(frames_.open.seconds(), [this] {
            // It may be closed before the opening frames end, and the idle loop must not replace
            // the closing frames then.
            if (!closing_) timeline_->goOn(frames_.idle.first, frames_.idle.last, true);
        });
    return true;
}

void PopUp::close(std::string_view sound) {
    if (closing_) return;
    closing_ = decided_ = true;
    touch::holdBack();
    // Without its name it no longer counts as open, so show can open the same screen again while
    // this one swings out.
    setName({});
    playSoundHit(sound.empty() ? manner_.closes : sound, false);
    if (timeline_) timeline_->goOn(frames_.close.first, frames_.close.last, false);  // what has left does not come back
    // The removal comes last, because the call before it still reads manner_.
    run(sequence({delay(manner_.goneAfter > 0 ? manner_.goneAfter : frames_.close.seconds()), call([this] {
                      if (manner_.callsNext) notify::post("check_show_layer");
                      if (manner_.gone) manner_.gone();
                  }),
                  removeSelf()}));
}

void PopUp::shorten(float by) {
    Node *panel = part("panel"), *board = part("panel/board");
    board->setSize({board->size().width, board->size().height - by});
    // Heights count from the lower edge, so each child goes down by what the board loses and keeps
    // its distance from the upper edge.
    for (const auto& child : board->children()) child->setY(child->position().y - by);
    board->setY(board->position().y + by / 2);  // with what stands behind it,
    panel->setY(panel->position().y - by / 2);  // in the middle of the same place
}

void PopUp::letTagsClose(const Node& below) {
    for (const auto& child : below.children()) {
        // The sound is empty because close plays its own.
        if (child->tag() == 0 && dynamic_cast<Button*>(child.get())) answer(*child, {}, [this] { close(); });
        letTagsClose(*child);
    }
}

void PopUp::button(std::string_view path, std::function<void()> released, std::string_view sound) {
    answer(*part(path), sound, std::move(released));
}

void PopUp::answer(Node& button, std::string_view sound, std::function<void()> released) {
    onPress(button, [this, sound = std::string(sound), released = std::move(released)] {
        // Asked at each press, so one flag silences all these buttons without unwiring them.
        if (decided_) return;
        if (!sound.empty()) playSoundHit(sound, false);
        released();
    });
}

void PopUp::text(std::string_view path, const std::string& text) { setTeamworkString(part<Label>(path), text); }
void PopUp::text(std::string_view path, const std::string& text, int lines) {
    setTeamworkString(part<Label>(path), text, lines);
}

bool isOpen(std::string_view name) { return stage::scene() && isOpen(name, *stage::scene()); }

bool isOpen(std::string_view name, const Node& below) {
    // Name and type must both fit: a plain node of the same name does not count, but the search
    // goes on below it.
    return std::ranges::any_of(below.children(), [name](const auto& child) {
        return (child->name() == name && dynamic_cast<const PopUp*>(child.get())) || isOpen(name, *child);
    });
}

void closeOpen(std::string_view name) {
    if (auto* open = dynamic_cast<PopUp*>(stage::scene()->find(name))) open->close();
}

bool leaves(const Node* node) {
    for (; node; node = node->parent())
        if (const auto* popUp = dynamic_cast<const PopUp*>(node); popUp && popUp->closing()) return true;
    return false;
}

const PopUp* popUpAround(const Node* node) {
    while (node && !dynamic_cast<const PopUp*>(node)) node = node->parent();
    // The loop stops only at null or at a pop-up, so this cast needs no check.
    return static_cast<const PopUp*>(node);
}

// A pop-up that the target stands on is not in its way, nor are those below; but one above is.
bool isCovered(const Node& below, const Node* target) {
    bool is = false;
    // Later children lie above earlier ones. With pop-ups A and B in this order, a target on A is
    // covered, since B sets the answer after A cleared it; for a target on B, A sets it and B
    // clears it.
    for (const Node* child : below.inDrawingOrder()) {
        if (!child->visible()) continue;
        const auto* popUp = dynamic_cast<const PopUp*>(child);
        const bool carries = child->carries(target);
        if (popUp && carries) is = false;
        // This follows the clearing, so a pop-up nested inside the one that carries the target can
        // still cover it.
        if ((popUp && !carries && !popUp->closing()) || isCovered(*child, target)) is = true;
    }
    return is;
}
