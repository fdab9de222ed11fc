// What is for sale for money. A row tells what the shop draws, what the purchase grants and what the thank-you shows.
#pragma once

#include "game/economy/items.h"

struct Pack {
    int product;  // the store's number for it
    std::vector<Item> goods;
    const char* price;
    const char* look = "";      // its picture
    void (*boost)() = nullptr;  // what else it sets going: a pass, a faster hour
};

const Pack* packOf(int product);  // null: no such product
