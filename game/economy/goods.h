// How goods stand on a screen, and how they fly from there to where they are counted. It is only shown here: what flies
// is owed already (owed_rewards.h).
#pragma once

#include "game/economy/owed_rewards.h"

#include <functional>
#include <span>
#include <vector>

// Its icon, in place of what stood there. Null: it has none. The number stands `higher` than usual.
engine::Node* showItem(engine::Node& place, const Item& item, int higher = 0);

// Rows around a point, each of them centred.
struct GoodsRows {
    std::size_t most = 4;  // in each
    float across = 138, down = 146;
    int higher = 0;              // their numbers
    const char* tile = nullptr;  // the picture that each stands on
};
engine::Vec2 placeInRows(std::size_t index, std::size_t count, const GoodsRows& rows = {});

// Where the numbers of neighbours would touch, all of their row get smaller.
void keepAmountsApart(std::span<engine::Node* const> icons);

// Both give the icons in the order of the goods; null for what has none.
std::vector<engine::Node*> showInRows(engine::Node& middle, std::span<const Item> goods, const GoodsRows& rows = {});
// As the layout wants it: in rows around its node "goods", within it if it has a size, or each on a node of its own:
// "slot1", "slot2" and so on.
std::vector<engine::Node*> showGoods(engine::Node& on, std::span<const Item> goods);

// How prizes fly: coins at once as a shower, the others one after the other.
struct PrizeFlight {
    float first = 0, step = 0.2f;  // seconds before the first of them, and between two
    float size = 0.6f;
    std::function<engine::Vec2(GameItem)> to = {};  // where each is counted; empty: at the coin counter
    bool fades = false;                             // flyFrom(): what showed a prize goes with it
    bool asIcons = false;                           // coins, too
    float seconds(std::size_t prizes) const;        // until the last has landed
};
struct Prize {
    Item item;
    engine::Vec2 from;  // in the scene
};
void flyPrizes(engine::Node& over, const std::vector<Prize>& prizes, const Owed& owed, const PrizeFlight& flight = {});
void flyPrize(engine::Node& over, const Prize& prize, const Owed& owed, const PrizeFlight& flight = {});  // at once
// The same for goods that leave the nodes which showed them, in the same order. Where one is null, nothing flies. How
// many do.
std::size_t flyFrom(engine::Node& over, std::span<engine::Node* const> shown, std::span<const Item> goods,
                    const Owed& owed, const PrizeFlight& flight = {});
