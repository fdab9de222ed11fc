// A message with a title and one button. It tells the player something, and closing it changes nothing.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class LayerCursorJustGatekeeper : public PopUp {
public:
    // Texts by their keys; `lines` splits the message. Styled by the theme when the layout is a plain one.
    bool init(std::string_view layout, std::string_view titleSays, std::string_view says, std::string_view buttonSays,
              int lines, bool themed);
    static ScreenNeeds needs();
    static ScreenNeeds notSaved();  // the disk is full, or nobody may write to it

    // For those who write over the texts (the coins that were bought).
    engine::Label* title = nullptr;
    engine::Label* message = nullptr;
    engine::Label* buttonText = nullptr;
};
