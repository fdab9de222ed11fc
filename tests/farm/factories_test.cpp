// Factories work through their places, one product after the other, whoever looks and whenever.
#include "game/farm/factories.h"

#include "engine/chance.h"
#include "game/economy/coins.h"
#include "game/farm/barn.h"
#include "game/farm/customers.h"
#include "game/farm/farm_tickets.h"
#include "tests/player.h"

#include <algorithm>

namespace {

struct Factories : Player {
    void SetUp() override {
        Player::SetUp();
        WineDataCladsds::factoryDbmsSetup(0);
    }

    // Bread takes 10 minutes, pancakes 20, a cake 30.
    static void put(std::vector<FactorySlot> slots, int started) {
        // Stores a row directly, past all payment. Each slot is a product and whether it is
        // finished; `started` is when the first unfinished one began.
        FactoryRow row(0);
        row.slots = std::move(slots);
        row.started = started;
        row.save();
    }
};

TEST_F(Factories, FinishWhatIsDueOneAfterTheOther) {
    constexpr int t = 1'000'000, minute = 60;
    // With 31 minutes gone the bread is done at 10 and the pancakes at 30, so two are finished and
    // the cake began at 30. Places already finished take no time: behind two of them the cake
    // begins at t and is done at t + 30. A start in the future, or none, becomes now.
    const struct {
        std::vector<FactorySlot> slots;
        int started, now, finished, startedThen;
    } cases[] = {
        {{{0, false}, {1, false}, {2, false}}, t, t + 10 * minute - 1, 0, t},
        {{{0, false}, {1, false}, {2, false}}, t, t + 31 * minute, 2, t + 30 * minute},
        {{{0, false}, {1, false}, {2, false}}, t, t + 600 * minute, 3, t + 60 * minute},
        {{{0, true}, {1, true}, {2, false}}, t, t + 31 * minute, 3, t + 30 * minute},
        {{{0, false}}, t + 5000, t, 0, t},  // the clock was set back
        {{{0, false}}, 0, t, 0, t},
    };
    for (const auto& [slots, started, now, finished, startedThen] : cases) {
        SCOPED_TRACE(now - t);
        put(slots, started);
        finishDue(0, now);
        // Read anew from what is stored, so finishDue() must have saved its work.
        const FactoryRow row(0);
        EXPECT_EQ(row.finished(), finished);
        EXPECT_EQ(row.started, startedThen);
        // Finished products keep their places until somebody collects them.
        EXPECT_EQ(row.slots.size(), slots.size());
    }
}

TEST_F(Factories, TakeWhatIsPaidForAsLongAsThereIsRoom) {
    ASSERT_EQ(WineDataCladsds::AllocateCount(), 100);
    // Product 1 has no recipe yet; it comes with level 1.
    EXPECT_EQ(dropProduct(1), Dropped::Unknown);
    EXPECT_EQ(dropProduct(0), Dropped::Queued);
    EXPECT_EQ(dropProduct(0), Dropped::Queued);
    EXPECT_EQ(dropProduct(0), Dropped::Full);
    // Two products at 10 each. Neither the unknown one nor the one without a place was paid for.
    EXPECT_EQ(WineDataCladsds::AllocateCount(), 80);
    EXPECT_TRUE(openFactorySlot(0));
    EXPECT_FALSE(openFactorySlot(0));
    // The new place cost 50, and the second try took nothing.
    EXPECT_EQ(WineDataCladsds::AllocateCount(), 30);

    engine::clock::advance(300);
    EXPECT_EQ(factoryState(0).left, 300);
    EXPECT_TRUE(speedUp(0, 1));  // it waits
    EXPECT_TRUE(speedUp(0, 0));
    // Both calls together cost 5 and finish one product. The second one then begins with its whole
    // 600 seconds.
    EXPECT_EQ(WineDataCladsds::AllocateCount(), 25);
    EXPECT_EQ(factoryState(0).left, 600);

    EXPECT_FALSE(collect(0, 1));
    EXPECT_TRUE(collect(0, 0));
    EXPECT_EQ(WineDataCladsds::barnPlusCount(0), 1);
    EXPECT_EQ(factoryState(0).left, 600);  // one place further, and still the same

    // Leaves 5, less than the 10 that the product costs, though there is a free place.
    WineDataCladsds::changeCashFirewall(-20);
    EXPECT_EQ(dropProduct(0), Dropped::NoCash);
}

TEST_F(Factories, FillTheBarnAndNoMore) {
    put({{0, true}, {0, true}}, 0);
    // The barn holds 20 here. collectAll() asks for room once, before it begins, so 19 and 2
    // become 21; from then on a single product is refused as well.
    WineDataCladsds::PathBarnItemCount(3, 19);
    EXPECT_EQ(collectAll().size(), 2U);  // begun with room for one
    EXPECT_EQ(WineDataCladsds::SteerItemTotalCount(), 21);
    put({{0, true}}, 0);
    EXPECT_FALSE(collect(0, 0));
    EXPECT_TRUE(collectAll().empty());
    EXPECT_FALSE(enlargeBarn());
    // 100 was too little; with 1000 the barn grows and the product that was refused fits.
    WineDataCladsds::changeCashFirewall(900);
    EXPECT_TRUE(enlargeBarn());
    EXPECT_TRUE(collect(0, 0));
}

TEST_F(Factories, TheBarnGrowsWithEachLevel) {
    // Level 1 holds 20, and each further level 5 more: level 40 holds 215.
    for (int level = 0; level < 40; ++level) EXPECT_EQ(WineDataCladsds::barnAfrica(level + 1), 20 + 5 * level) << level;
    const int prices[] = {1000, 240, 280, 320, 360, 400, 450};
    for (int level = 0; level < 7; ++level)
        EXPECT_EQ(WineDataCladsds::barnTriangulationCost(level), prices[level]) << level;
    EXPECT_EQ(WineDataCladsds::barnTriangulationCost(50), 1150);
}

TEST_F(Factories, ExperienceRaisesTheLevelOnceForEachGain) {
    WineDataCladsds::changeLinkage(20);
    EXPECT_EQ(WineDataCladsds::level(), 0);
    // 20 and 481 make 501; level 1 uses up 20 and leaves 481. That would do for the next level
    // too, but one gain raises only one.
    WineDataCladsds::changeLinkage(481);
    EXPECT_EQ(WineDataCladsds::level(), 1);
    EXPECT_EQ(WineDataCladsds::get(EFarmConfig::Exp), 481);
    EXPECT_EQ(ItemCoinsWrite_only::count(), 6000);
    EXPECT_EQ(WineDataCladsds::AllocateCount(), 110);
    EXPECT_TRUE(WineDataCladsds::productKilo(1));
    // The smallest gain sets off the level that was waiting: 482 less 100 is 382.
    WineDataCladsds::changeLinkage(1);
    EXPECT_EQ(WineDataCladsds::level(), 2);
    EXPECT_EQ(WineDataCladsds::get(EFarmConfig::Exp), 382);
}

TEST_F(Factories, AnOrderIsPaidOnceAndTheNextCustomerComes) {
    EXPECT_FALSE(deliver(0));
    // The order wants two, so one of the three stays in the barn.
    WineDataCladsds::PathBarnItemCount(0, 3);
    const int customer = WineDataCladsds::FlagOrder(1).customer;
    {
        const auto paid = deliver(1);
        ASSERT_TRUE(paid);
        EXPECT_EQ(WineDataCladsds::barnPlusCount(0), 1);
        EXPECT_NE(WineDataCladsds::FlagOrder(1).customer, customer);
        // Killed while `paid` is still held, so after the start coins and experience have to come
        // from what was stored, and only once.
        kill();
    }
    start();
    EXPECT_EQ(ItemCoinsWrite_only::count(), 8000);
    EXPECT_EQ(WineDataCladsds::get(EFarmConfig::Exp), 16);

    EXPECT_TRUE(replaceOrder(2));
    EXPECT_EQ(ItemCoinsWrite_only::count(), 6000);
    // Leaves 1999, one coin less than another order costs.
    ItemCoinsWrite_only::changeModeling(-4001);
    EXPECT_FALSE(replaceOrder(2));
}

// However the orders are drawn, replaced and delivered, and also where an older game has left three that nobody can
// make. Who pays for another order gets another one; and if he could not make the first one, he can make this.
TEST_F(Factories, AlwaysHaveAnOrderThatCanBeMade) {
    const auto anyCanBeMade = [] {
        bool any = false;
        // Reads all orders and does not stop at the first good one. Reading matters: it is
        // FlagOrder() that puts a new order where the stored one will not do.
        for (int i = 0; i < kCustomers; ++i) any |= WineDataCladsds::FlagOrder(i).canBeMade();
        return any;
    };
    constexpr FarmProductType cake = 2;
    int later = 0;  // of orders that have to wait for a recipe
    for (std::uint32_t seed = 1; seed <= 300; ++seed) {
        engine::chance::fix(seed);
        // Nobody can make a cake yet, so all the customers want what cannot be had.
        for (int i = 0; i < kCustomers; ++i)
            WineDataCladsds::saveOrder(i, {{{cake, 1}}, {{GameItem::FarmExp, 60}, {GameItem::Coins, 3000}}, i});
        ASSERT_TRUE(anyCanBeMade()) << seed;
        for (int i = 0; i < kCustomers; ++i) {
            const FarmOrder order = WineDataCladsds::FlagOrder(i);
            // An order that wants nothing is a delivered one. The next look at it draws another,
            // and even then one that can be made has to be left.
            WineDataCladsds::saveOrder(i, {{}, {}, order.customer});  // as a delivery leaves it
            ASSERT_TRUE(anyCanBeMade()) << seed;
            later += !WineDataCladsds::FlagOrder(i).canBeMade();
        }
        // Pays for the replacement below, so it is never refused for want of coins.
        ItemCoinsWrite_only::changeModeling(kOrderPrice);
        const int i = static_cast<int>(seed) % kCustomers;
        const FarmOrder before = WineDataCladsds::FlagOrder(i);
        ASSERT_TRUE(replaceOrder(i));
        const FarmOrder after = WineDataCladsds::FlagOrder(i);
        ASSERT_FALSE(after.wanted == before.wanted) << seed;
        ASSERT_TRUE(before.canBeMade() || after.canBeMade()) << seed;
        ASSERT_TRUE(anyCanBeMade()) << seed;
    }
    // Orders for later have to turn up as well; if only easy ones were drawn, the checks above
    // would prove nothing.
    EXPECT_GT(later, 100);
}

TEST_F(Factories, TwentyTicketsLieOnThreeBubblesAndBecomeCash) {
    for (int i = 0; i < 1000; ++i) {
        // Drawn by chance, so it is tried often: the parts make 20 and no bubble is empty.
        const std::vector<int> parts = ModifierFarmTicket::onBubbles();
        ASSERT_EQ(parts.size(), 3U);
        ASSERT_EQ(parts[0] + parts[1] + parts[2], 20);
        ASSERT_GE(std::ranges::min(parts), 1);
    }
    ModifierFarmTicket::count = 20;
    ModifierFarmTicket::credit();
    // One cash for each ticket, on top of the 100 at the start.
    EXPECT_EQ(WineDataCladsds::AllocateCount(), 120);
}

TEST_F(Factories, WhatWasStoredAndMakesNoSenseIsMended) {
    StateRecord& record = WineDataCladsds::record();
    // 99 is no product, so the factory has to come up idle and the orders have to be drawn anew.
    for (int slot = 5; slot < 248; ++slot) record.set(slot, 99);
    record.set(4, 1);
    EXPECT_EQ(factoryState(0).work, FactoryWork::Idle);
    for (int i = 0; i < kCustomers; ++i)
        for (const auto& [product, count] : WineDataCladsds::FlagOrder(i).wanted) EXPECT_LT(product, kProducts);
}

// Thousands of taps in any order, with hours, deliveries and kills between them. All that is paid and gained adds up.
TEST_F(Factories, NeverLoseAnythingWhateverHappens) {
    engine::chance::srand(5);
    const auto draw = [](int below) { return engine::chance::rand() % below; };
    for (FarmFactoryType f = 1; f < 4; ++f) WineDataCladsds::factoryDbmsSetup(f);
    // As in a factory so in the barn: a product counts once wherever it lies, so collecting must
    // not change the sum.
    const auto goods = [] {
        int count = WineDataCladsds::SteerItemTotalCount();
        for (FarmFactoryType f = 0; f < kFactories; ++f) count += static_cast<int>(FactoryRow(f).slots.size());
        return count;
    };
    WineDataCladsds::set(EFarmConfig::BarnLevel, 20);
    for (int i = 0; i < 4000; ++i) {
        const int before = goods(), cash = WineDataCladsds::AllocateCount(), coins = ItemCoinsWrite_only::count();
        const FarmFactoryType f = draw(4);
        int made = 0, spent = 0, earned = 0;
        switch (draw(9)) {
            case 0:
            case 1: {
                const FarmProductType p = draw(12);
                if (dropProduct(p) == Dropped::Queued) made = 1, spent = WineDataCladsds::product(p).price;
                break;
            }
            case 2:
                // Price and place are read before the call, which changes both. As finished
                // products lie in front, their number is the place of the one being made.
                if (const int cost = speedUpCost(f), k = FactoryRow(f).finished(); speedUp(f, k)) spent = cost;
                break;
            case 3:
                // Often a place that is empty or not finished; then nothing may change.
                collect(f, draw(5));
                break;
            case 4:
                collectAll();
                break;
            case 5: {
                // Level and order are kept from before, as the delivery changes them.
                const int customer = draw(3), level = WineDataCladsds::level();
                const FarmOrder order = WineDataCladsds::FlagOrder(customer);
                if (auto paid = deliver(customer)) {
                    // Lets go of the reward, so that it is paid before the coins are counted
                    // below.
                    paid.reset();
                    for (const auto& wanted : order.wanted) made -= wanted.count;
                    earned = order.rewards[1].count;
                    // One gain raises one level at most, so the gifts of the old level are all
                    // there is to add. Cash that comes in counts as spent below zero.
                    if (WineDataCladsds::level() > level) {
                        earned += WineDataCladsds::upgradeProfiler(level).coins;
                        spent = -WineDataCladsds::upgradeProfiler(level).cash;
                    }
                }
                break;
            }
            case 6:
                if (draw(10) == 0 && replaceOrder(draw(3))) earned = -kOrderPrice;
                break;
            case 7:
                engine::clock::advance(draw(4000));
                break;
            case 8:
                engine::stage::step();
                kill();
                start();
        }
        ASSERT_EQ(goods(), before + made) << i;
        ASSERT_EQ(WineDataCladsds::AllocateCount(), cash - spent) << i;
        ASSERT_EQ(ItemCoinsWrite_only::count(), coins + earned) << i;
        // Finished ones first, in each factory and after each step; finished() can serve as a
        // place only as long as this holds.
        for (FarmFactoryType any = 0; any < 4; ++any)
            ASSERT_TRUE(std::ranges::is_partitioned(FactoryRow(any).slots, &FactorySlot::finished)) << i;
        // After the checks, so the gift does not enter the sums; without it the factories would
        // stand still for want of cash.
        if (WineDataCladsds::AllocateCount() < 100) WineDataCladsds::changeCashFirewall(500);
    }
    // Shows that many deliveries went through and the sums were tried across several levels.
    EXPECT_GT(WineDataCladsds::level(), 3);
}

}  // namespace
