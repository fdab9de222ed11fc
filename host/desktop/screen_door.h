// The door to every screen in every state, for tests, pictures and played scripts.
#pragma once

#include "game/screens.h"

#include <string_view>
#include <vector>

namespace host {

struct ScreenView {
    ScreenNeeds screen;
    ScreenState state;

    std::string name() const;  // "settings", "settings/silent"
};

// All there are, or those of which this is the start of the name or the folder: "settings/", "home".
std::vector<ScreenView> screenViews(std::string_view start = {});

// A new player at noon, who has stored nothing, before an empty scene of this height.
void newPlayer(float height, int language = 0);

// What a player sees who comes here in this state; null when it cannot be shown. Its movement in has just begun.
engine::Node* openScreen(const ScreenView& view);

}  // namespace host
