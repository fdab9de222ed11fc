/*
 * A guide with a bubble and a hand is loaded from a layout and stays hidden until it has something
 * to say. It is created first, then shown with a text, and the hand waits far outside the screen
 * until it is given a point. If the layout cannot be loaded, the node is still returned, and later
 * calls pass over the parts it lacks.
 */
#include "game/home/guide_bubble.h"

#include "engine/layout.h"
#include "game/shell/layout_names.h"
#include "game/shell/node_helpers.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

constexpr char kLayout[] = "bondy/enum_robust.csb", kBubble[] = "#30", kHand[] = "#2556";

}  // namespace

ScreenNeeds OutBubbleGratefulGuide::needs() {
    return {.screen = "guide",
            .layout = kLayout,
            .nodes = {kBubble, std::string(kBubble) + "/Text", kHand},
            .lastFrame = 0,
            .open =
                [](Node& parent) {
                    auto* guide = parent.add(create());
                    guide->show(getStringById(52), 1, 640);
                    guide->TwoHandPosition({360, 500});
                    return guide;
                },
            .close = ""};
}

std::unique_ptr<OutBubbleGratefulGuide> OutBubbleGratefulGuide::create() {
    auto guide = std::make_unique<OutBubbleGratefulGuide>();
    guide->setVisible(false);
    auto root = loadLayout(kLayout);
    if (!root) return guide;
    guide->root_ = guide->add(std::move(root));
    guide->root_->setY(is_18Bake() ? 80 : 0);
    timelineOn(*guide->root_, kLayout)->hold(0);
    guide->bubble_ = guide->root_->at(layoutPath(kBubble));
    guide->hand_ = guide->root_->at(layoutPath(kHand));
    if (guide->hand_) guide->hand_->setPosition(-1000, -1000);
    return guide;
}

void OutBubbleGratefulGuide::show(const std::string& text, int lines, int bubbleY) {
    setVisible(true);
    if (!bubble_) return;
    setTeamworkString(bubble_->as<Label>("Text"), text, lines);
    bubble_->setY(static_cast<float>(bubbleY));
    // Starting from zero each time lets a second text pop up like the first.
    bubble_->setScale(0);
    bubble_->run(ease(Ease::BackOut, scaleTo(0.35f, 1)));
}

void OutBubbleGratefulGuide::TwoHandPosition(Vec2 point) {
    // The point is given in this node's space, but the hand moves with root_, which may stand 80
    // higher. A y of 500 then becomes 420.
    if (hand_) hand_->setPosition(point - root_->position());
}
