// The door to every screen in every state, for tests, pictures and played scripts.
#pragma once

#include "game/hubs/all_screens.h"

#include <optional>
#include <string_view>
#include <vector>

namespace host {

struct ScreenView {
    ScreenNeeds screen;
    ScreenState state;

    std::string name() const;  // "settings", "settings/silent"
};

// All there are, or those whose folder, or whose name, starts so: "home", "settings/".
std::vector<ScreenView> screenViews(std::string_view start = {});
// "settings" as the player's stored values make it, or "settings/silent".
std::optional<ScreenView> findScreen(std::string_view name);

// A new player at noon, who has stored nothing, before an empty scene.
void newPlayer(float height);
void emptyScene(float height);
// No timed event begins: each has just had its turn, but for one that never does. Else each new one would greet every
// test that looks at the map.
void quietEvents();

// What a player sees who comes here in this state; null when it cannot be shown. Its movement in has just begun.
engine::Node* openScreen(const ScreenView& view);

}  // namespace host
