// The home map as everything below it knows it: a way back there, and somebody to ask for its pop-ups.
#pragma once

#include "engine/stage.h"
#include "game/events/map_popups.h"

#include <memory>

// How the player came to the map. Whoever leaves a scene for it says so.
enum class EnterLevelFromType { AppStart, LevelWon, LevelNotWon, EventScene };

// What it does stands in home/home_map.cpp.
struct WayToMap {
    static std::unique_ptr<engine::Scene> createScene();          // store fromType first
    static engine::Node* openNew(engine::Node&);                  // at once; for ScreenNeeds
    static void UniversiadeToCardLevel(EnterLevelFromType from);  // stores it, and fades to a new map
    static void leaveLevel(EnterLevelFromType from);              // the same for all that opens over a level
    static inline EnterLevelFromType fromType = EnterLevelFromType::AppStart;

    static engine::Node* map();  // the one that the player sees; null in a level
    // Opens what is asked for over the map, once; without a map, nothing.
    static void TakeawayLayer(ELayers layer);
    static inline ELayers layerToShow{};
};
