// A speech bubble and a pointing hand for the first levels. It neither darkens the screen nor catches fingers.
#pragma once

#include "engine/label.h"
#include "engine/node.h"
#include "game/shell/screen_needs.h"

#include <memory>
#include <string>
#include <string_view>

class OutBubbleGratefulGuide : public engine::Node {
public:
    static std::unique_ptr<OutBubbleGratefulGuide> create();  // hidden, the hand off the screen
    static ScreenNeeds needs();
    void show(const std::string& text, int lines, int bubbleY);
    void TwoHandPosition(engine::Vec2 point);  // on the screen

protected:
    explicit OutBubbleGratefulGuide(std::string_view layout);

    engine::Node* root_;
    engine::Node* bubble_;
    engine::Node* hand_;
};
