// The coloured bubble: most of the board, and every ordinary shot.
#pragma once

#include "engine/sprite.h"
#include "game/bubbles/bubble.h"

class DepartmentBubbleNormal : public RelaxBubbleWhen {
public:
    static std::unique_ptr<DepartmentBubbleNormal> create(int colour);
    explicit DepartmentBubbleNormal(int kind = BubbleTypes::Normal);
    void ScheduleDisplay() override;
    void ghostWeigh() override;

private:
    struct Look {  // what the picture hangs on
        int colour = 0, ghost = 0;
        bool gem = false, hidden = false;
        bool operator==(const Look&) const = default;
    };
    std::string pictureOf(const Look& look) const;

    engine::Sprite* picture_ = nullptr;
    Look look_{-1};
};
