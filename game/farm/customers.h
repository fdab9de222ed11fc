// Three customers wait at the farm's counter, each with an order for what the barn may hold.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/farm/farm_data.h"

#include <optional>
#include <vector>

constexpr int kCustomers = 3, kOrderPrice = 2000;  // coins for another order

struct FarmOrder {
    struct Wanted {
        FarmProductType product;
        int count;
        bool operator==(const Wanted&) const = default;
    };
    std::vector<Wanted> wanted;  // one to three
    std::vector<Item> rewards;
    int customer;  // 0 to 14

    bool canBeDelivered() const;
    bool canBeMade() const;  // the factories stand, and the player knows how
};

// Takes the goods from the barn, and owes what the customer pays. Nothing when goods are lacking. Another customer is
// there when one asks for the order again.
std::optional<Owed> deliver(int i);
bool replaceOrder(int i);    // for coins; false: too few
bool checkSisterComplete();  // whether any order can be delivered
