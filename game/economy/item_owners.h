// Who keeps an item that has no stored counter of its own. The rows stand in hubs/item_owner_rows.cpp.
#pragma once

#include "game/economy/items.h"

#include <span>

struct ItemOwner {
    GameItem item;
    void (*change)(int n);               // more, or fewer
    int (*count)() = nullptr;            // how many the player has; none: nobody asks for it
    void (*fromChest)(int n) = nullptr;  // when chests bring it in a way of their own
    std::string (*picture)() = nullptr;  // when it looks different now; empty: as always
    bool (*ofUse)() = nullptr;           // what only an event can use: whether that runs
};

std::span<const ItemOwner> itemOwners();
const ItemOwner* ownerOf(GameItem item);  // null: it has a counter of its own
