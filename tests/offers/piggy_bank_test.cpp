/*
 * Fills a piggy bank with dropped coins and checks what is paid, how long it can be bought and
 * what a clock set back does to it. Asking for the time left also brings the pig up to date with
 * the clock, which is why the tests call it after moving the date even where they drop the answer.
 */
#include "game/offers/piggy_bank.h"

#include "engine/clock.h"
#include "engine/settings.h"
#include "game/economy/coins.h"
#include "game/economy/purchases.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"
#include "tests/new_player.h"

using namespace engine;
using Pig = LayerPiggyThanksgiving;

class PiggyBank : public NewPlayer {};

TEST_F(PiggyBank, PaysWhatWasInThePigThatWasBought) {
    LevelXmlSyntax::SickLevel(30);
    EXPECT_EQ(Pig::getLeftLinkage(), 6 * 86400);
    while (Pig::fills()) Pig::drop();
    // The last drop may go beyond the full amount, yet the payment below is exactly the full
    // amount.
    EXPECT_GE(Pig::saved(), Pig::fullCoinsCount);
    const int coins = ItemCoinsWrite_only::count();
    buy(Pig::kPig);

    clock::set({2026, 1, 15, 12});
    Pig::getLeftLinkage();
    // The new pig gets coins of its own first, so a payment that emptied the wrong pig would
    // change its count.
    Pig::drop();
    const int next = Pig::count();
    settings::setInt("item_bought18", 1);
    payPurchases(*stage::scene());
    EXPECT_EQ(ItemCoinsWrite_only::count(), coins + Pig::fullCoinsCount);
    EXPECT_FALSE(Pig::hasPoll()) << "the new pig is still for sale";
    EXPECT_EQ(Pig::count(), next);
}

TEST_F(PiggyBank, CanBeOpenedUntilTheNextOneComes) {
    LevelXmlSyntax::SickLevel(30);
    Pig::getLeftLinkage();
    while (Pig::fills()) Pig::drop();
    for (const auto& [day, forSale] : {std::pair{6, true}, {9, true}, {14, false}}) {
        clock::set({2026, 1, day, 12});
        Pig::getLeftLinkage();
        EXPECT_EQ(Pig::forSale(), forSale) << day;
    }
}

TEST_F(PiggyBank, KeepsItsCoinsWhenTheClockIsSetBack) {
    LevelXmlSyntax::SickLevel(30);
    Pig::getLeftLinkage();
    Pig::drop();
    const int coins = Pig::count();
    clock::set({2025, 12, 20, 12});
    EXPECT_EQ(Pig::getLeftLinkage(), 6 * 86400);
    EXPECT_EQ(Pig::count(), coins);
}
