// The pop-ups that anybody may ask the home map for: WayToMap::TakeawayLayer(ELayers::LevelStart).
#pragma once

#include "engine/node.h"

#include <span>
#include <string_view>

enum class ELayers {
    FarmPass,
    DreamDash,
    DreamDashLevels,
    MonthlyQuest,
    Tournament,
    LevelStart,
    PiggyBank,
    FlashSaleOffer0,
    FlashSaleOffer1,
    FlashSaleOffer2,
    FlashSaleOffer3,
    FlashSaleOffer4,
    TreasureWheel,
    MagicalSale,
    FlowerSale,
    Jigsaw,
    AsiaJourney,
    WonderDeals,
    CarRace,
    CarRaceStart,
    SuperRoulette,
    FlashSaleOffer5,
    AdventurePass,
    MergeWelcome,
    FlashSaleOffer6 = 25
};

// A row: what opens for a number, under the name by which it is open only once.
struct MapPopUp {
    ELayers layer;
    std::string_view name;
    void (*open)(engine::Node& map, std::string_view name);
    int number = static_cast<int>(layer);
};

// Opens what was asked for; nothing, when there is no such row or when it is open.
void openMapPopUp(std::span<const MapPopUp> rows, engine::Node& map, ELayers layer);
std::span<const MapPopUp> mapPopUps();
