// The rules of Round the Town, and that none of its shows can lose or double what they show.
#include "game/dice_events/town.h"
#include "game/economy/coins.h"
#include "game/economy/stars.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"
#include "tests/player.h"

#include <map>
#include <span>

using namespace engine;

namespace {

// The rules are inherited so that the tests can call them unqualified. SetUp() gives the event its
// whole length from now on; tests that need another moment call endsIn() again.
class Town : public Player, public TownRules {
protected:
    void SetUp() override {
        Player::SetUp();
        LevelXmlSyntax::SickLevel(28);
        endsIn(kEvent.lasts);
    }
    static void endsIn(int seconds) {
        ActivitiesImmutableControl::setLoudspeakerTime(EActivitiesType::Monopoly, getAllUneasy() + seconds);
    }
    // Writes the stored values directly, past the rules, so even states such as 99999 cash in a
    // finished town can be set up.
    static void stands(int houses, int cash, int dice) {
        setDefaultCent("monopoly_finish_count", houses);
        setDefaultCent("monopoly_cash_count", cash);
        setDefaultCent("monopoly_dice_count", dice);
    }
};

TEST_F(Town, TurnsTicketsIntoDice) {
    // Twelve tickets make three dice, and only full dozens are taken: 25 tickets turn 3 dice into
    // 9 and leave 1. playable() must name that number before the exchange is made.
    const struct { int tickets, dice, left; } cases[] = {{11, 3, 11}, {12, 6, 0}, {25, 9, 1}};
    for (const auto& [tickets, dice, left] : cases) {
        setDefaultCent("monopoly_ticket", tickets);
        setDefaultCent("monopoly_dice_count", 3);
        EXPECT_EQ(playable(), dice);
        ticketsToDice();
        EXPECT_EQ(EncapsulationCount(), dice);
        EXPECT_EQ(TownRules::tickets(), left);
    }
    ClassroomStarProgress::checkEndMany_to_many();
    EXPECT_TRUE(credit());
    // One was left by the last case, and the won level adds one.
    EXPECT_EQ(TownRules::tickets(), 2);
    // A level won after the end brings nothing.
    endsIn(0);
    EXPECT_FALSE(credit());
    EXPECT_EQ(TownRules::tickets(), 2);
}

TEST_F(Town, IsAnnouncedEarlyOrWhenDiceAreDueAndNotTooOften) {
    // It may be announced from 432000 seconds before the end, five days, and one second earlier it
    // isn't. A showing 600 seconds ago holds it back, one 800 seconds ago doesn't. At 259185
    // seconds it no longer comes without tickets; 12 bring it up, 13 don't, and after the end
    // nothing does.
    const struct {
        int left, tickets, shownAgo;  // seconds; 0: never
        bool shows;
    } cases[] = {{432001, 0, 0, false}, {432000, 0, 0, true},    {300000, 0, 600, false}, {300000, 0, 800, true},
                 {259185, 0, 0, false}, {100000, 12, 800, true}, {100000, 13, 0, false},  {0, 12, 0, false}};
    for (const auto& [left, tickets, shownAgo, shows] : cases) {
        endsIn(left);
        setDefaultCent("monopoly_ticket", tickets);
        setDefaultCent("monopoly_showtime", shownAgo > 0 ? getAllUneasy() - shownAgo : 0);
        EXPECT_EQ(LitterShow(), shows) << left << " " << tickets << " " << shownAgo;
    }
}

// Whatever chance says: the way is as long as the dice tell, each step pays, and the square gives what it promises.
TEST_F(Town, ARollIsStoredWhole) {
    std::vector<int> landed(kBoard.squares);
    for (int turn = 0; turn < 2000; ++turn) {
        const int from = turn % kBoard.squares;
        // No houses, no cash and no bonus, so that what is stored after the roll came from this
        // roll alone.
        stands(0, 0, 1);
        setDefaultCent("monopoly_user_pos", from);
        setDefaultCent("monopoly_extra_coin", 0);
        const std::optional<TownRoll> rolled = roll();
        ASSERT_TRUE(rolled);
        const DiceRoll& way = rolled->roll;
        // Square 6 sends the player on by 12 squares. From 1 a sum of 5 ends there: the way has 5
        // + 12 = 17 steps and stops on 18.
        const bool rush = (from + way.sum()) % kBoard.squares == 6;
        EXPECT_EQ(way.way.size(), static_cast<std::size_t>(way.sum() + (rush ? 12 : 0)));
        EXPECT_EQ(rolled->rushAfter > 0, rush);
        EXPECT_EQ(square(), rush ? 18 : (from + way.sum()) % kBoard.squares);
        for (const DiceStep& step : way.way) EXPECT_TRUE(step.pay >= 185 && step.pay <= 214);
        const TownGift& gift = rolled->gift;
        // Every step is paid, those of the rush too; the square adds to the cash only if its gift
        // is cash.
        EXPECT_EQ(cash(), way.earned() + (gift.what == TownGift::Cash ? gift.item.count : 0));
        EXPECT_EQ(bonusCoins(), gift.what == TownGift::Bonus ? 5000 : 0);
        EXPECT_EQ(static_cast<bool>(rolled->owed), gift.what == TownGift::Prize);
        EXPECT_EQ(static_cast<bool>(rolled->boxes.owed()), gift.what == TownGift::Boxes);
        ++landed[static_cast<std::size_t>(square())];
    }
    // Exactly one of the squares was never stood on at the end of a turn, so the 2000 turns have
    // reached all the others.
    EXPECT_EQ(std::ranges::count(landed, 0), 1) << "nobody stays on the square that sends on";
}

TEST_F(Town, RollsOrBuilds) {
    // The first house costs 3000: with 2999 she rolls if she has a die, with 3000 she can only
    // build. Building needs no dice, as the twelfth house shows, and a town with all twelve allows
    // neither until it is finished.
    const struct {
        int houses, cash, dice;
        bool rolls, builds;
    } cases[] = {{0, 2999, 1, true, false}, {0, 2999, 0, false, false},  {0, 3000, 1, false, true},
                 {1, 7999, 5, true, false}, {11, 25000, 0, false, true}, {12, 99999, 5, false, false}};
    for (const auto& [houses, cash, dice, rolls, builds] : cases) {
        SCOPED_TRACE(testing::Message() << houses << " houses, " << cash);
        stands(houses, cash, dice);
        EXPECT_EQ(roll().has_value(), rolls);
        // Set again, because a roll that succeeded has changed cash and dice.
        stands(houses, cash, dice);
        // Read before build(), which moves the price on to the next house.
        const int price = TownRules::price();
        EXPECT_EQ(build().has_value(), builds);
        EXPECT_EQ(TownRules::cash(), builds ? cash - price : cash);
        EXPECT_EQ(TownRules::houses(), builds ? houses + 1 : houses);
    }
}

TEST_F(Town, TheWholeTownPaysOnceAndANewOneBegins) {
    // A finished town leaves the dice alone unless there are none; then 3 are given.
    const struct { int dice, after; } cases[] = {{0, 3}, {5, 5}};
    for (const auto& [dice, after] : cases) {
        const int coins = ItemCoinsWrite_only::count();
        stands(12, 70, dice);
        setDefaultCent("monopoly_extra_coin", 10000);
        EXPECT_TRUE(finish());  // the prize is owed, and nobody holds it: it is paid
        EXPECT_FALSE(finish());
        // 40000 for the town and the 10000 of bonus coins. The second finish() must not pay them
        // again.
        EXPECT_EQ(ItemCoinsWrite_only::count(), coins + 50000);
        EXPECT_EQ(EncapsulationCount(), after);
        EXPECT_EQ(houses() + cash() + bonusCoins() + square(), 0);
    }
    const int coins = ItemCoinsWrite_only::count();
    stands(12, 0, 3);
    setDefaultCent("monopoly_extra_coin", 0);
    // A full town at the end of the period isn't lost: reset() pays the 40000, here without a
    // bonus.
    reset();
    EXPECT_EQ(ItemCoinsWrite_only::count(), coins + 40000) << "the next period began before he took it";
}

// However many gifts are open when the game is killed, or sleeps, three are the player's; and those that he opens are
// those that he has.
TEST_F(Town, ThreeGiftsAreThePlayersAtEachMoment) {
    // Items before UnlimitedLightning are counted in pieces. The others are counted in the time
    // they have left, turned from seconds into minutes to match the counts in the boxes.
    const auto owned = [](GameItem item) {
        return item < GameItem::UnlimitedLightning ? FieldRoof::getPool(item)
                                                   : FieldRoof::getUnlimitedLeftOperand(item) / 60;
    };
    // Box 3 is tapped twice, and the second tap must not count as another gift. due lists what is
    // paid if the game is killed after 0, 1, 2 or 3 boxes: the opened ones first, then the lowest
    // that are still closed. After box 3 alone these are 3, 0 and 1.
    const std::size_t taps[] = {3, 3, 1, 2, 0}, due[][3] = {{0, 1, 2}, {3, 0, 1}, {3, 1, 0}, {3, 1, 2}};
    for (std::size_t opened = 0; opened <= 3; ++opened)
        for (bool sleeps : {false, true}) {
            SCOPED_TRACE(testing::Message() << opened << (sleeps ? " open, then it sleeps" : " open"));
            std::map<GameItem, int> expected;
            for (int item = 0; item < 11; ++item)
                expected[static_cast<GameItem>(item)] = owned(static_cast<GameItem>(item));
            {
                // The boxes must be gone before anything is compared: leaving the block pays what
                // is still owed, as a kill would.
                TownBoxes boxes = TownBoxes::draw();
                for (std::size_t tap : taps)
                    if (boxes.opened().size() < opened) boxes.open(tap);
                if (sleeps) {
                    // Asleep, the three gifts are paid before he has chosen them all. The taps
                    // that follow can then only show those already paid, which is why opened()
                    // tells what to expect.
                    payAllOwed();
                    for (std::size_t tap : taps) boxes.open(tap);
                }
                for (std::size_t box : sleeps ? std::span<const std::size_t>(boxes.opened()) : due[opened])
                    expected[boxes.inside()[box].item] += boxes.inside()[box].count;
            }
            // Compares every item, so that a gift paid twice or a wrong one shows up as well as a
            // missing one.
            for (const auto& [item, count] : expected) EXPECT_EQ(owned(item), count) << static_cast<int>(item);
        }
}

}  // namespace
