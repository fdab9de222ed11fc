// Sales: a free deal and a broken seal survive a kill at any moment, and flash sales take turns.
#include "game/economy/purchases.h"
#include "game/offers/flash_sale.h"
#include "game/offers/flower_sale.h"
#include "game/offers/magic_sale.h"
#include "game/offers/wonder_deals.h"
#include "tests/event_plays.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

using enum GameItem;

// Walks as many deals along the chain as the seed says. A free deal is taken; where that gives
// nothing, the deal is a paid one and is marked as sold instead, so both kinds move the chain on.
void comeToFreeDeal(int seed) {
    WonderDeals::kEvent.letRun(86400);
    WonderDeals::reset();
    for (int step = 0; step < seed; ++step)
        if (!WonderDeals::chain.take()) WonderDeals::chain.sold(WonderDeals::chain.forSale(WonderDeals::kProduct));
    // The walk may end before a paid deal. Selling it brings the free one after it to the front,
    // so that the play has something to claim.
    if (WonderDeals::playable() == 0) WonderDeals::chain.sold(WonderDeals::chain.forSale(WonderDeals::kProduct));
}

// The card is compared with the deal at the chain's present step, so the check fits before and
// after a claim. Product 0 marks a free deal.
void firstCardIsTheNextDeal() {
    const Deal& deal = WonderDeals::chain.at(WonderDeals::chain.step());
    EXPECT_EQ(shown("card1/offered/price/Text"), deal.product == 0 ? "Free!" : "$2.99");
}

}  // namespace

TEST_F(EventPlays, WonderDeals) {
    keepTheirWorth({.state = [] { return settings::getString("wonderdeals_config"); },
                    .prepare = comeToFreeDeal,
                    .open = [](Node& scene) { show<LayerSickleaveDeals>(scene, LayerSickleaveDeals::kName); },
                    .play = [] { tap("card1/offered/price", 2); },
                    .tellsTheTruth = firstCardIsTheNextDeal,
                    .goesOn =
                        [] {
                            // Both values are read before the tap, as the tap may change them. The
                            // comparison counts as 0 or 1: a free deal at step 4 leads to step 5,
                            // while a paid one stays at 4 until it is bought.
                            const int step = WonderDeals::chain.step(), free = WonderDeals::playable();
                            tap("card1/offered/price");
                            EXPECT_EQ(WonderDeals::chain.step(), step + (free > 0));
                        }});
}

// The seal breaks as the screen opens.
TEST_F(EventPlays, MagicalSale) {
    keepTheirWorth({.state = [] { return settings::getString("magical_sale_config"); },
                    .prepare =
                        [](int seed) {
                            MagicSale::kEvent.letRun(86400);
                            // The remainder keeps the first number below the count of seals, so
                            // one is left to break. The last number runs from 1 to 5: seed 4 gives
                            // 5 and seed 5 gives 1 again.
                            MagicSale::stand(seed % MagicSale::kSeals, 0, 1 + seed % 5);
                        },
                    .open = [](Node& scene) { show<LayerCompeteSale>(scene, LayerCompeteSale::kName); },
                    .play = [] {},
                    .tellsTheTruth =
                        [] {
                            const int broken = MagicSale::broken();
                            // Nothing is left to play, because the opening has used the break that
                            // was waiting.
                            EXPECT_EQ(MagicSale::playable(), 0);
                            // Seals break in order from the first: with two broken, indexes 0 and
                            // 1 show it and the later ones do not. The buy button waits for the
                            // last.
                            for (int i = 0; i < MagicSale::kSeals; ++i)
                                EXPECT_EQ(stage::scene()->find(numbered("seal", i) + "/broken")->visible(), i < broken);
                            EXPECT_EQ(stage::scene()->find("buy")->visible(), broken == MagicSale::kSeals);
                        },
                    .goesOn =
                        [] {
                            const int broken = MagicSale::broken();
                            MagicSale::credit();
                            // After a new credit another seal breaks, unless all were broken
                            // already; then the result is empty.
                            EXPECT_EQ(MagicSale::breakSeal().has_value(), broken < MagicSale::kSeals);
                        }});
}

// The sale shown least often comes next, and among equals the first: with 3, 2, 2, 5, 2, 2, 2 it
// is number 1.
TEST_F(Player, FlashSalesTakeTurns) {
    const struct {
        std::vector<int> shown;
        int next;
    } cases[] = {
        {{0, 0, 0, 0, 0, 0, 0}, 0}, {{1, 1, 1, 0, 0, 0, 0}, 3}, {{3, 2, 2, 5, 2, 2, 2}, 1}, {{2, 2, 2, 2, 2, 2, 1}, 6}};
    LevelXmlSyntax::SickLevel(19);
    for (const auto& [times, next] : cases) {
        for (std::size_t i = 0; i < times.size(); ++i)
            settings::setInt("sales_show_times" + std::to_string(i), times[i]);
        // With an end time of 0 no sale is running. Otherwise the sale of the case before would
        // still run, and the reset below would leave it in place.
        settings::setInt("sales_endtime", 0);
        SalesRetellDoor::MetalReset();
        EXPECT_EQ(static_cast<int>(SalesRetellDoor::type()), next);
        EXPECT_EQ(SalesRetellDoor::getLeftLinkage(), 1800);
        SalesRetellDoor::MetalReset();
        EXPECT_EQ(static_cast<int>(SalesRetellDoor::type()), next) << "another one began while it ran";
    }
}

// What stands in a bouquet is what is paid, also where nothing was chosen.
TEST_F(Player, BouquetsHoldWhatWasChosen) {
    FlowerSale::reset();
    // Nothing was chosen for 34, so this is what it holds by itself. Whole lists are compared, so
    // the order counts as well as the amounts.
    EXPECT_EQ(FlowerSale::shown(34).goods, (std::vector<Item>{{Coins, 30000}, {ExtraFiveMoves, 8}, {Lightning, 10}}));
    FlowerSale::choose(2, 0, 3);
    EXPECT_EQ(FlowerSale::shown(36).goods, (std::vector<Item>{{Coins, 90000}, {ThreeBoosters, 28}, {BlueBall, 50}}));
}
