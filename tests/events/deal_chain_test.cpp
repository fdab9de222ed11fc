// A chain of deals: what comes next, what is paid, and what a purchase moves.
#include "game/events/deal_chain.h"

#include "game/board_events/egg_smash_rules.h"
#include "game/board_events/stage_track.h"
#include "game/dice_events/dash_rules.h"
#include "game/dice_events/journey_rules.h"
#include "game/dice_events/town_rules.h"
#include "game/economy/coins.h"
#include "tests/player.h"

namespace {

using enum GameItem;

// Deals without a price are free and are taken; those with 46 or 62 have to be bought and are
// found by that number.
const Deal kDeals[] = {{{{Coins, 10}}}, {{{Lightning, 1}}, 46}, {{{Coins, 30}, {BlueBall, 2}}}, {{{Coins, 40}}, 62}};
const engine::settings::Keys stored{{"deals_of_a_test", ""}};
StateRecord record{"deals_of_a_test", 3};

class Deals : public Player {
protected:
    // The 2 is the deal from which the chain repeats, and 0 the slot of the record that holds its
    // step.
    const DealChain chain{kDeals, 2, record, 0};
    void comeTo(int step) { record.set(0, step); }
};

TEST_F(Deals, RepeatTheirLastOnesForEver) {
    // Past the end it goes round from deal 2: step 1003 is 2 + (1003 - 2) % 2, deal 3.
    const struct { int step, deal; } cases[] = {{0, 0}, {3, 3}, {4, 2}, {5, 3}, {6, 2}, {1003, 3}};
    for (auto [step, deal] : cases) EXPECT_EQ(&chain.at(step), &kDeals[deal]) << step;
}

TEST_F(Deals, FreeOnesPayOnceAndOpenTheNext) {
    const int before = ItemCoinsWrite_only::count();
    EXPECT_EQ(chain.take().goods, kDeals[0].goods);
    EXPECT_FALSE(chain.take()) << "the next one costs money";
    EXPECT_EQ(chain.step(), 1);
    EXPECT_EQ(ItemCoinsWrite_only::count(), before + 10);
}

TEST_F(Deals, RestWithTheEventThatAloneCanUseThem) {
    const struct {
        GameItem item;
        const TimedEvent& event;
    } cases[] = {{EggSmashTicket, LayerFilmSmash::kEvent},
                 {MagicPairTicket, PairsRules::kEvent},
                 {JourneyDice, JourneyRules::kEvent},
                 {DreamDashDice, DashRules::kEvent},
                 {MonopolyDice, TownRules::kEvent}};
    for (const auto& [item, event] : cases) {
        const Deal deal{{{Coins, 1}, {item, 5}}};
        // A chain of one deal that repeats from 0, so the step left by an earlier case does no
        // harm: each step leads to this deal.
        const DealChain one{{&deal, 1}, 0, record, 0};
        for (bool runs : {false, true}) {
            // The event is over first and runs afterwards, so a refused deal has to be there still
            // when it can be used.
            event.letRun(runs ? 60 : -1);
            EXPECT_EQ(isForSale({1, deal.goods}), runs) << static_cast<int>(item);
            EXPECT_EQ(bool(one.take()), runs) << static_cast<int>(item);
        }
    }
}

TEST_F(Deals, BoughtOnesMoveTheChainOnlyWhileTheyAreItsCurrentOne) {
    comeTo(1);
    const Sale shown = chain.forSale(46);
    EXPECT_EQ(shown.goods, kDeals[1].goods);
    chain.sold(shown);
    EXPECT_EQ(chain.step(), 2);
    // The same sale again: the chain stands at 2 by now and the sale was for 1, so the step stays.
    chain.sold(shown);  // tapped twice, paid twice
    EXPECT_EQ(chain.step(), 2) << "a free deal was skipped";
    EXPECT_EQ(chain.forSale(62).which, 3) << "the next one of that price";
    chain.sold(chain.forSale(62));
    EXPECT_EQ(chain.step(), 2) << "not its turn yet";
}

}  // namespace
