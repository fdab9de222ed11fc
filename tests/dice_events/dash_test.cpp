// The rules of Dream Dash.
#include "engine/chance.h"
#include "engine/settings.h"
#include "game/dice_events/dash_rules.h"
#include "game/economy/coins.h"
#include "game/economy/purchases.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"
#include "tests/player.h"

#include <algorithm>

using namespace engine;

namespace {

// Deriving from the rules as well as from the player lets the tests call roll(), stand() and
// reset() unqualified. SetUp() starts each test at level 31 with the event's full time ahead.
class Dash : public Player, public DashRules {
protected:
    void SetUp() override {
        Player::SetUp();
        LevelXmlSyntax::SickLevel(31);
        kEvent.letRun(kEvent.lasts);
        // With this at 0 the next roll has fixed faces, as the first test shows; the other tests
        // want chance to decide.
        setDefaultCent("firstDashTool", 1);
    }
    // The purse accepts differences, so the wanted number is turned into one.
    static void dice(int n) { purse.dice.change(n - purse.dice.get()); }
    static void wait(int seconds) { clock::advance(seconds); }
};

// The sum is exact because both parts are known: what the steps earned, and 200 from the stone on
// which the roll ends.
TEST_F(Dash, TheFirstRollEverEndsOnMoney) {
    setDefaultCent("firstDashTool", 0);
    const auto rolled = roll();
    ASSERT_TRUE(rolled);
    EXPECT_EQ(rolled->roll.dice[0].face, 2);
    EXPECT_EQ(rolled->roll.dice[1].face, 4);
    EXPECT_EQ(rolled->stone, (Item{GameItem::DreamDashMoneySmall, 200}));
    EXPECT_EQ(money(), rolled->roll.earned() + 200);
    EXPECT_EQ(getHometownCount(), 2);
}

// A roll that brings no money beside its steps, so that the sum is known.
DashRoll rollWithout(int island, int gates, int money, int stars) {
    // Tries seed after seed until the roll ends on no stone. Each try sets position, stars and the
    // single die anew, since a rejected roll has really been played and stored. The caller
    // therefore finds the state of the accepted roll, but also any coins which the rejected ones
    // paid.
    for (std::uint32_t seed = 1;; ++seed) {
        chance::fix(seed);
        DashRules::stand(island, gates, money, 0);
        setDefaultCent("gold_star_" + std::to_string(island), stars);
        DashRules::purse.dice.change(1);
        auto rolled = DashRules::roll();
        if (rolled->stone.item == GameItem::None) return *rolled;
    }
}

TEST_F(Dash, MoneyOpensTheGates) {
    // A step pays at least 11, so 799 passes 800 on any roll and opens gate 1; with that gate
    // already open the same money opens nothing. At gate 3 the island is finished: island 2 leads
    // to 3, and island 4 back to 0.
    const struct {
        int island, gates, money, stars, gate, next, coins;
    } cases[] = {{0, 0, 0, 0, 0, 0, 0},          {0, 0, 799, 0, 1, 0, 0},         {0, 1, 799, 0, 0, 0, 0},
                 {0, 1, 1590, 0, 2, 0, 0},       {2, 2, 2990, 1500, 3, 3, 19500}, {1, 2, 2400, 0, 0, 1, 0},
                 {4, 2, 4490, 3000, 3, 0, 28000}};
    for (const auto& [island, gates, money, stars, gate, next, coins] : cases) {
        SCOPED_TRACE(testing::Message() << "island " << island << ", " << money);
        setDefaultCent("dice_index", 1);
        setDefaultCent("bCompleteAllBoards", 0);
        int before;
        {
            // The prize is paid once the roll that holds it is gone, so the block has to end
            // before the coins are counted.
            const DashRoll rolled = rollWithout(island, gates, money, stars);
            before = ItemCoinsWrite_only::count();  // those that were thrown away have paid, too
            EXPECT_EQ(rolled.gate, gate);
            EXPECT_EQ(rolled.chest.size(), gate == 1 || gate == 2 ? 3u : 0u);
            EXPECT_EQ(rolled.prize.total(), coins);
        }
        EXPECT_EQ(DashRules::island(), next);
        // The last gate starts the next island at 0 gates; otherwise a gate opened earlier stays
        // open even if this roll opened none.
        EXPECT_EQ(DashRules::gates(), gate == kGates ? 0 : std::max(gate, gates));
        if (gate == kGates) {
            EXPECT_EQ(DashRules::money() + DashRules::stars(), 0);
            EXPECT_EQ(ItemCoinsWrite_only::count(), before + coins);
            EXPECT_EQ(finishedIsland(), island);
        }
        // Only the end of island 4 completes a round, and asking once takes it: the second call
        // finds nothing.
        EXPECT_EQ(finishRound().has_value(), island == 4);
        EXPECT_FALSE(finishRound());
    }
}

// Whatever chance says: the ring closes, each stone gives what it shows, and stars count before the prize is reckoned.
TEST_F(Dash, ARollIsStoredWhole) {
    for (int turn = 0; turn < 1500; ++turn) {
        const int island = turn % kIslands, from = turn % kBoard.squares;
        stand(island, 2, turn % 2 == 0 ? 0 : 3 * price() - 1, from);
        dice(1);
        // Read before roll(), so that the landing square is looked up on the board as the player
        // saw it.
        const std::vector<DashStone> stones = DashRules::stones();
        const auto rolled = roll();
        ASSERT_TRUE(rolled);
        const int landing = (from + rolled->roll.sum()) % kBoard.squares;
        EXPECT_EQ(square(), landing);
        const auto stone = std::ranges::find(stones, landing, &DashStone::place);
        // The timed gift is left out of the comparison with the list of stones.
        if (rolled->stone.item != GameItem::DreamDashTimeGift) {
            EXPECT_EQ(rolled->stone, stone == stones.end() ? Item{} : stone->item);
        }
        for (const DiceStep& step : rolled->roll.way) EXPECT_TRUE(step.pay >= 11 && step.pay <= 19);
        // Each turn begins without stars, so those from the stone and from the gate's gift must be
        // all there are. When the last gate opens they have already moved into the prize, and the
        // stored count can't be compared.
        int stars = rolled->stone.item == GameItem::DreamDashGoldStars ? rolled->stone.count : 0;
        for (const Item& gift : rolled->gift)
            if (gift.item == GameItem::DreamDashGoldStars) stars += gift.count;
        EXPECT_EQ(rolled->gate == kGates ? rolled->prize.stars : DashRules::stars(), stars);
    }
}

TEST_F(Dash, ANewPeriodTakesNoDice) {
    // Twelve tickets are worth three dice, so 2 dice and 12 tickets become 5. Five tickets are too
    // few and lapse, but a player without dice is given 3, while 20 dice simply stay.
    const struct { int dice, tickets, after; } cases[] = {{0, 5, 3}, {20, 5, 20}, {2, 12, 5}};
    for (const auto& [before, tickets, after] : cases) {
        dice(before);
        purse.tickets.change(tickets - purse.tickets.get());
        stand(3, 1, 2000, 9);
        reset();
        EXPECT_EQ(getHometownCount(), after);
        // None of these can be negative, so a sum of 0 proves that each is 0.
        EXPECT_EQ(purse.tickets.get() + island() + gates() + money() + square(), 0);
    }
}

TEST_F(Dash, WonLevelsBringTicketsUntilTwelveWait) {
    // Each credit brings three tickets, and the fifth is refused because twelve are waiting.
    // playable() counts those twelve as the three dice they will become.
    for (int tickets : {3, 6, 9, 12}) {
        EXPECT_TRUE(credit());
        EXPECT_EQ(purse.tickets.get(), tickets);
    }
    EXPECT_FALSE(credit());
    EXPECT_EQ(playable(), 6);
    kEvent.letRun(-1);
    // Emptied so that only the end of the event can be the reason for the refusal.
    purse.tickets.change(-12);
    EXPECT_FALSE(credit());
}

TEST_F(Dash, ATimedGiftStaysForTenMinutesAndRestsAsLong) {
    // Rolls from square 0 without money, so that this roll reaches no gate, and tells how many
    // seconds the timed gift has left.
    const auto land = [] {
        dice(1);
        stand(island(), gates(), 0, 0);
        roll();
        return timedGift().left;
    };
    LevelXmlSyntax::SickLevel(30);
    EXPECT_EQ(land(), 0);
    LevelXmlSyntax::SickLevel(31);
    EXPECT_EQ(land(), 600);
    wait(599);
    EXPECT_EQ(timedGift().left, 1);
    wait(1);
    EXPECT_EQ(timedGift().left, 0);
    EXPECT_EQ(land(), 0) << "one between two gates";
    rollWithout(0, 0, 799, 0);  // the next one begins with the gate
    EXPECT_EQ(land(), 600);
    // A new period takes the gift away but doesn't shorten its rest: 1200 seconds, ten minutes of
    // gift and ten of rest, must pass before the next.
    reset();
    EXPECT_EQ(land(), 0);
    wait(1200);
    EXPECT_EQ(land(), 600);
    // A start that lies in the future must not give a gift that lasts for hours.
    wait(-5000);  // the clock was set back
    EXPECT_EQ(timedGift().left, 0);
}

TEST_F(Dash, TheFirstPurchaseInADayBringsFiveMore) {
    // The waits add up. The day is counted from the last bonus: 86399 seconds later there is none,
    // one second more completes the day. A clock set back by 100000 seconds counts as a new day,
    // too.
    const struct { int waited, dice; } cases[] = {{0, 5}, {86399, 0}, {1, 5}, {-100000, 5}, {60, 0}};
    for (const auto& [waited, more] : cases) {
        wait(waited);
        const int before = getHometownCount();
        EXPECT_EQ(bonusOfTheDay(), more > 0);
        EXPECT_EQ(getHometownCount(), before + more) << waited;
    }
}

TEST_F(Dash, WhoeverComesBackAfterTwoDaysGetsADie) {
    // Two days are 172800 seconds, and one second less isn't enough. The last case comes ten
    // seconds after a gift and gets nothing.
    const struct {
        int waited;
        bool gets;
    } cases[] = {{0, false}, {172799, false}, {172800, true}, {10, false}};
    for (const auto& [waited, gets] : cases) {
        wait(waited);
        const int before = getHometownCount();
        EXPECT_EQ(arrive(), gets) << waited;
        // gets counts as 1 or 0 here.
        EXPECT_EQ(getHometownCount(), before + gets);
    }
}

TEST_F(Dash, OpensByItselfEarlyAndWhenDiceAreDue) {
    // At 431990 seconds left it opens even without tickets. Ten seconds later 9 tickets are too
    // few and 12 are enough, unless it was shown 1000 seconds ago. A shownAgo of 0 stores 0, which
    // stands for never.
    const struct {
        int left, tickets, shownAgo;
        bool shows;
    } cases[] = {{431990, 0, 0, true}, {431980, 9, 0, false}, {431980, 12, 0, true}, {431980, 12, 1000, false}};
    for (const auto& [left, tickets, shownAgo, shows] : cases) {
        kEvent.letRun(left);
        purse.tickets.change(tickets - purse.tickets.get());
        setDefaultCent("dream_showtime", shownAgo > 0 ? getAllUneasy() - shownAgo : 0);
        EXPECT_EQ(LitterShow(), shows) << left << " " << tickets;
    }
}

}  // namespace
