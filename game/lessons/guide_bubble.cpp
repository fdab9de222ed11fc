/*
 * Builds a bubble and a hand from a layout and keeps them hidden until show() is called. That call
 * sets the text, the height and the pop-up motion; TwoHandPosition() brings the hand in from off
 * the screen.
 */
#include "game/lessons/guide_bubble.h"

#include "engine/layout.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/texts.h"

using namespace engine;

ScreenNeeds OutBubbleGratefulGuide::needs() {
    return {.screen = "guide",
            .open =
                [](Node& parent) {
                    auto* guide = parent.add(create());
                    guide->show(textOf("aim_and_release"), 1, 640);
                    guide->TwoHandPosition({360, 500});
                    return guide;
                },
            .close = ""};
}

OutBubbleGratefulGuide::OutBubbleGratefulGuide(std::string_view layout)
    : root_(addLayout(*this, layout)), bubble_(part(*root_, "board")), hand_(part(*root_, "hand")) {
    setVisible(false);
    hand_->setPosition(-1000, -1000);
}

std::unique_ptr<OutBubbleGratefulGuide> OutBubbleGratefulGuide::create() {
    return std::unique_ptr<OutBubbleGratefulGuide>(new OutBubbleGratefulGuide("bondy/enum_robust.csb"));
}

void OutBubbleGratefulGuide::show(const std::string& text, int lines, int bubbleY) {
    setVisible(true);
    // An empty text hides only the bubble, so the hand can still point alone.
    bubble_->setVisible(!text.empty());
    setInLines(part<Label>(*bubble_, "Text"), text, lines);
    bubble_->setY(static_cast<float>(bubbleY));
    // Back to nothing first, or a second show() would have no growth to play.
    bubble_->setScale(0);
    bubble_->run(ease(Ease::BackOut, scaleTo(0.35f, 1)));
}

// Takes off root_'s own place: with root_ at (0, 100), the point (360, 500) becomes (360, 400).
void OutBubbleGratefulGuide::TwoHandPosition(Vec2 point) { hand_->setPosition(point - root_->position()); }
