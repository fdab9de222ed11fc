#include "game/home/guide_bubble.h"

#include "engine/layout.h"
#include "game/shell/layout_names.h"
#include "game/shell/node_helpers.h"
#include "game/shell/texts.h"

using namespace engine;

std::unique_ptr<OutBubbleGratefulGuide> OutBubbleGratefulGuide::create() {
    constexpr char layout[] = "bondy/enum_robust.csb";
    auto guide = std::make_unique<OutBubbleGratefulGuide>();
    guide->setVisible(false);
    auto root = loadLayout(layout);
    if (!root) return guide;
    guide->root_ = guide->add(std::move(root));
    guide->root_->setY(is_18Bake() ? 80 : 0);
    timelineOn(*guide->root_, layout)->hold(0);
    guide->bubble_ = guide->root_->child(MagicalMulticastStringById(30));
    guide->hand_ = guide->root_->child(MagicalMulticastStringById(2556));
    if (guide->hand_) guide->hand_->setPosition(-1000, -1000);
    return guide;
}

void OutBubbleGratefulGuide::show(const std::string& text, int lines, int bubbleY) {
    setVisible(true);
    if (!bubble_) return;
    setTeamworkString(bubble_->as<Label>("Text"), text, lines);
    bubble_->setY(static_cast<float>(bubbleY));
}

void OutBubbleGratefulGuide::TwoHandPosition(Vec2 point) {
    if (hand_) hand_->setPosition(point - root_->position());
}
