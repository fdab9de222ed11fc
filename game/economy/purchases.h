// From the tap on a price to the goods. The phone's store may take its time, or tell of a purchase days later.
#pragma once

#include "game/economy/packs.h"

#include <functional>

namespace engine {
class Button;
}

// Asks the phone to sell a product, and stores what was shown for it: that is what the player will get. Goods need be
// told only where they differ from the table of packs. A price rests for a second after a tap.
void buy(int product);
void buy(const Sale& shown);
void greyUnlessForSale(engine::Button& price, std::function<Sale()> sale);  // from now on

// Pays what has been bought and shows it in this scene. Every scene calls it once a second. A product without a row in
// hubs/pack_group_rows.cpp waits for a game that knows it.
void payPurchases(engine::Node& scene);

// A pass or a piggy bank is about to begin anew. What has come together there is what its open orders will bring.
// Whoever has bought the pass gets what it opened and he did not fetch.
void endSale(const Sale& last, bool bought = false);
// What a player had won or paid for when its event ended, and has not seen yet, is his; the next map shows it to him.
void comeHome(const OwedGoods& late);
std::vector<Item> notThankedFor();
void thanked();
