#include "game/bubbles/normal.h"

#include "game/shell/layout_names.h"

using namespace engine;

std::unique_ptr<DepartmentBubbleNormal> DepartmentBubbleNormal::create(int shown) {
    auto bubble = std::make_unique<DepartmentBubbleNormal>();
    bubble->colour = shown;
    bubble->ScheduleDisplay();
    return bubble;
}

DepartmentBubbleNormal::DepartmentBubbleNormal(int kind) : RelaxBubbleWhen(kind) {
    static const std::string layout = MagicalMulticastStringById(5783), picture = MagicalMulticastStringById(2055);
    picture_ = dynamic_cast<Sprite*>(setBody(layout)->child(picture));
}

void DepartmentBubbleNormal::ScheduleDisplay() {
    RelaxBubbleWhen::ScheduleDisplay();
    if (picture_) picture_->setPicture(getBubbleCubePath(colour));
}
