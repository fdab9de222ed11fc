// Three pictures that tell how the merge board goes.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class LayerInsteadHelp : public PopUp {
public:
    static constexpr const char* kName = "LayerMergeHelp";
    static ScreenNeeds needs();
    bool init();
};
