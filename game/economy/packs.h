// What is for sale for money. A row tells all of a sale: the shop draws from it, the purchase grants from it.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/economy/thanks.h"

#include <span>

namespace engine {
class Node;
}

// What was shown at a tap on a price. That is what the player will get, however late the phone reports the purchase.
struct Sale {
    int product = 0;
    std::vector<Item> goods = {};
    // For goods that change: which ones they were. The place in a chain of deals, the train's load, the wish in
    // percent, the round on the slide.
    int which = 0;
    // What can be fetched for nothing once it is bought: golden prizes that are reached, free deals behind it.
    std::vector<Item> opens = {};
    int period = 0;  // see Pack
};

// One that the phone has reported. Its goods are the player's already.
struct Purchase {
    Sale sale;
    thanks::Order order = {};
    thanks::Page next = {};  // follows the thanks
    Owed owed = {};          // with Pack::flies: its goods
};

struct Pack {
    int product;  // the store's number for it
    std::vector<Item> goods = {};
    const char* price;
    const char* look = "";                 // its picture
    Sale (*shown)(int product) = nullptr;  // goods that change: what is shown just now
    bool (*forSale)() = nullptr;           // none: always. See isForSale()
    // What else it brings: a pass, a faster hour. Gives the page that tells of it after the thanks, if there is one.
    thanks::Page (*boost)(const Sale& sale) = nullptr;
    void (*thank)(engine::Node& scene, const Purchase& bought) = nullptr;
    bool flies = false;  // the goods are owed until they have flown from that page
    int dice = 0;        // that are no item, and which `boost` hands over with the goods

    // For what belongs to an event, a season or a day: tells the present one from all others. A sale counts there only
    // as long as it is for sale as it was shown. After that nothing there is touched, and the player gets the goods
    // with all that they would have opened.
    int (*period)() = nullptr;
    enum Kind {
        Fixed,
        Grows,  // what comes together until the phone reports it counts, too
        Pass    // so does what is reached. Reported late, `boost` opens it for the time that runs by then, on top
    } kind = Fixed;
    bool (*forNext)() = nullptr;  // a pass: none runs, and `boost` can open the next one
};

// In the order in which purchases are paid.
struct PackGroup {
    std::vector<int> products;
    enum { OneACall, OneOfEach } rule;
};

std::span<const Pack> packs();            // hubs/pack_rows.cpp
std::span<const PackGroup> packGroups();  // hubs/pack_group_rows.cpp
const Pack* packOf(int product);          // null: no such product
Sale shownNow(int product);               // what a tap on its price buys

// Thanks for goods that come with all that they would have opened. It stands beside the packs.
void thankLate(engine::Node& scene, const Purchase& bought);
// What only an event can use is for sale while it runs. What the player has won there, he may still buy when its time
// is up: he sees it.
bool areOfUse(std::span<const Item> goods);
bool isForSale(const Sale& sale);
