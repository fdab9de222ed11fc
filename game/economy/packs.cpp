#include "game/economy/packs.h"

#include "game/board_events/open_box.h"
#include "game/level_flow/win_streak.h"

#include <algorithm>
#include <array>

namespace {

using enum GameItem;

// Every basket holds coins and so many of these.
constexpr GameItem kInBaskets[] = {LivesRefill,    RainbowBall, Lightning,   Glowworm,
                                   ExtraFiveMoves, BlueBall,    ExtraBubble, ThreeBoosters};

Pack basket(int product, int coins, std::array<int, 8> counts, const char* price) {
    Pack pack{product, {{Coins, coins}}, price, "shop/basket.png"};
    for (std::size_t i = 0; i < counts.size(); ++i)
        if (counts[i] > 0) pack.goods.push_back({kInBaskets[i], counts[i]});
    return pack;
}

const std::vector<Pack> kPacks = {
    {1, {{Coins, 15000}}, "$1.99", "shop/coins_1.png"},
    {2, {{Coins, 50000}}, "$5.99", "shop/coins_2.png"},
    {3, {{Coins, 100000}}, "$9.99", "shop/coins_3.png"},
    {4, {{Coins, 220000}}, "$19.99", "shop/coins_4.png"},
    {5, {{Coins, 600000}}, "$49.99", "shop/coins_5.png"},
    {6, {{Coins, 1500000}}, "$99.99", "shop/coins_6.png"},
    basket(7, 15000, {1, 1, 0, 0, 1, 3, 0, 0}, "$2.99"),
    basket(8, 37500, {1, 1, 1, 1, 1, 3, 1, 1}, "$6.99"),
    basket(9, 82500, {2, 2, 2, 2, 2, 6, 2, 2}, "$12.99"),
    basket(10, 180000, {4, 4, 4, 4, 4, 12, 4, 4}, "$24.99"),
    basket(11, 487500, {10, 10, 10, 10, 10, 30, 10, 10}, "$59.99"),
    {23, {{Coins, 20000}, {MergeChest1, 1}}, "$2.99"},
    {24, {{Coins, 50000}, {MergeChest2, 1}}, "$6.99"},
    {25, {{Coins, 50000}, {MergeChest2, 1}}, "$4.99"},
    {82, {{Coins, 24000}, {OpenBoxTicket, 32}, {ExtraFiveMoves, 4}, {BlueBall, 4}}, "$3.99"},
    {BoxPass::kFirst, {}, "$2.99", "", [] { BoxPass::setBuy(BoxPass::Bought); }},
    {BoxPass::kSecond, {}, "$4.99", "", [] { BoxPass::setBuy(BoxPass::SecondBought); }},
    {89, {{MonopolyDice, 5}, {ExtraFiveMoves, 5}, {BlueBall, 9}}, "$3.99"},
    {90, {{MonopolyDice, 9}, {RainbowBall, 8}, {Lightning, 9}}, "$7.99"},
    {91, {{MonopolyDice, 15}, {RainbowBall, 10}, {ExtraFiveMoves, 10}, {ThreeBoosters, 10}}, "$11.99"},
    {95,
     {{RainbowBall, 2}, {MagicBall, 2}, {BlueBall, 2}, {BirdBall, 2}, {Coins, 15000}},
     "$3.99",
     "",
     win_streak::offerIsBought},
    {97, {{MergeRubies, 30}}, "$2.99"},
    {98, {{MergeRubies, 65}}, "$5.99"},
    {99, {{MergeRubies, 160}}, "$12.99"},
};

}  // namespace

const Pack* packOf(int product) {
    auto found = std::ranges::find(kPacks, product, &Pack::product);
    return found == kPacks.end() ? nullptr : &*found;
}
