// What was won is the player's, though its event ended before he saw it.
#include "game/arcade/leap_rules.h"
#include "game/board_events/shell_tower.h"
#include "game/board_events/stage_track.h"
#include "game/dice_events/dash_rules.h"
#include "game/dice_events/journey_rules.h"
#include "game/dice_events/town_rules.h"
#include "game/economy/coins.h"
#include "game/economy/purchases.h"
#include "game/maze_bingo/maze_rules.h"
#include "game/shell/values.h"
#include "tests/player.h"

namespace {

// What the roll itself brings is paid here, before the test counts the coins. So only the prize of
// the round is left to come home later.
void finishTheLastIsland() {
    DashRules::stand(DashRules::kIslands - 1, DashRules::kGates - 1, 100000);
    DashRules::reef_nationalPlus(1);
    DashRules::roll()->owed.pay();
}

// The first stage is won and left behind, the second is won and not left: its prize is still
// waiting when the event ends.
void winTheSecondStage() {
    for (int stage : {1, 2}) {
        PairsRules::track.win();
        if (stage == 1) PairsRules::track.advance();
    }
}

void reachTheLastGate() {
    LayerHotelMaze::stand(0, LayerHotelMaze::kLevels - 1, {3, 3}, {3, 3});
    LayerHotelMaze::find({GameItem::Coins, 16000});
    LayerHotelMaze::find({GameItem::PandaMazeCounter23, 2});
}

// Each `win` leaves a prize won and not handed over. `leastCoins` is a lower bound for what must
// then come, and 0 asks only that something is told.
constexpr struct {
    const TimedEvent& event;
    void (*win)();
    int leastCoins;
} kWon[] = {
    {TowerRules::kEvent, [] { TowerRules::stand(TowerRules::kTop, 1); }, TowerRules::kTopPrize},
    {TownRules::kEvent, [] { setDefaultCent("monopoly_finish_count", TownRules::kHouses); }, 40000},
    {JourneyRules::kEvent,
     [] { JourneyRules::stand(JourneyRules::kLast, JourneyRules::bricksFor(JourneyRules::kPalace)); }, 100000},
    {DashRules::kEvent, finishTheLastIsland, DashRules::kRoundCoins},
    {PairsRules::kEvent, winTheSecondStage, 3000},
    {LayerJollyBracket::kEvent,
     [] {
         LayerJollyBracket::stand(LayerJollyBracket::kTop - 1, LayerJollyBracket::kGifts - 1);
         Owed found;
         LayerJollyBracket::land(found);
     },
     0},
    {LayerHotelMaze::kEvent, reachTheLastGate, 16000},
};

}  // namespace

// The events follow each other in one game. Each round has to end with nothing left to thank for,
// or the next one would find the prizes of the last in `told`.
TEST_F(Player, WhatWasWonComesHomeWhenItsEventIsOver) {
    for (const auto& [event, win, leastCoins] : kWon) {
        SCOPED_TRACE(static_cast<int>(event.type));
        event.letRun(3600);
        win();
        const int before = ItemCoinsWrite_only::count();
        ActivitiesImmutableControl::init();
        EXPECT_EQ(ItemCoinsWrite_only::count(), before) << "it still runs";
        // Only now is the event over, and the same init() that paid nothing a moment ago has to
        // pay.
        event.letRun(-1);
        ActivitiesImmutableControl::init();
        const std::vector<Item> told = notThankedFor();
        ASSERT_FALSE(told.empty());
        // The two pieces found in reachTheLastGate() are not to be told as a prize.
        EXPECT_TRUE(
            std::ranges::none_of(told, [](const Item& each) { return each.item == GameItem::PandaMazeCounter23; }));
        EXPECT_GE(ItemCoinsWrite_only::count(), before + leastCoins);
        const int after = ItemCoinsWrite_only::count();
        thanked();
        ActivitiesImmutableControl::init();
        EXPECT_EQ(ItemCoinsWrite_only::count(), after) << "once";
        EXPECT_TRUE(notThankedFor().empty());
    }
}
