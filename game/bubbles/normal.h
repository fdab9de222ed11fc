// The coloured bubble: most of the board, and every ordinary shot.
#pragma once

#include "engine/sprite.h"
#include "game/bubbles/bubble.h"

class DepartmentBubbleNormal : public RelaxBubbleWhen {
public:
    static std::unique_ptr<DepartmentBubbleNormal> create(int colour);
    explicit DepartmentBubbleNormal(int kind = BubbleTypes::Normal);
    void ScheduleDisplay() override;

private:
    engine::Sprite* picture_ = nullptr;
};
