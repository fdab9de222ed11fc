// What the farm's five lands hold: the things that one builds with stars, one after the other, the fields and factories
// among them, and the chests that come with some of them. Where each stands is in assets/layouts/farm/lands.
#pragma once

#include "game/economy/items.h"

#include <span>
#include <string>
#include <string_view>

enum class FarmTool { Hammer, Brush, Basket, Rake, Letter };

struct FarmItem {
    std::string_view name;
    int price;  // stars
    FarmTool tool;
    bool grows = false;  // out of the thing before it, whose place it takes
};

struct FarmCrop {
    int item;               // its place in the order of building
    std::string_view crop;  // "wheat"
    float seconds;          // until all of it has grown
    int picked;             // how many fly to the coins at a harvest
};

struct FarmChest {
    int at;  // comes when so many things stand
    Item rewards[3];
};

struct FarmLand {
    std::string_view name;
    std::span<const FarmItem> items;
    FarmCrop crops[2];     // one in each half
    int factoriesFrom[2];  // how many things stand when a factory opens; 0: there is none
    int factories[2];
    std::span<const FarmChest> chests;

    int count() const { return static_cast<int>(items.size()); }
    int half() const { return count() / 2; }
    int builtOfHalf(int built) const { return built < half() ? built : built - half(); }  // of the one in work
    bool endsHalf(int built) const { return built == half() || built == count(); }
};

constexpr int kFarmLands = 5;
const FarmLand& farmLand(int land);
const FarmChest* farmChest(int land, int built);  // null: none comes with this thing
std::string_view toolPicture(FarmTool tool);
std::string pictureOfThing(int land, int item);  // also of a field
