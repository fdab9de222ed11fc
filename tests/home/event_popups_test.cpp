// The pop-ups that events share: what they call and when, and that their prizes arrive once, however they end.
#include "game/events/event_popups.h"

#include "game/economy/coins.h"
#include "tests/player.h"
#include "tests/player_hands.h"

using namespace engine;

namespace {

using EventPopUps = Player;

// Shows the shared pop-ups on the stage and counts what comes of them. The prize is owed from the
// moment it opens, so the goods must arrive whether it is taken, killed while it waits or killed
// in flight. The question must call confirmed once at the tap, and gone once after that.
const std::vector<Item> kWon{{GameItem::Coins, 2000}, {GameItem::Lightning, 2}};

TEST_F(EventPopUps, APrizeArrivesOnceHoweverItEnds) {
    const struct {
        const char* about;
        float killedAfter;  // 0: it may end
    } cases[] = {{"taken", 0}, {"killed while it waits", 0.1f}, {"killed in flight", 1}};
    for (const auto& [about, killedAfter] : cases) {
        SCOPED_TRACE(about);
        const int coins = ItemCoinsWrite_only::count(), lightnings = FieldRoof::getPool(GameItem::Lightning);
        bool gone = false;
        const EventPage page{.layout = "dice_events/town_bought.csb", .goods = kWon, .gone = [&] { gone = true; }};
        ASSERT_TRUE(show<EventPrize>(*stage::scene(), "prize", page, owe(kWon)));
        // 0.1 marks the row that is killed before any tap. The field was filled from the same
        // float literal, so comparing for equality works.
        if (killedAfter != 0.1f) {
            ::steps(0.5f);
            tap("prize/panel/board/confirm", 2);
        }
        ::steps(killedAfter > 0 ? killedAfter : 4);
        // gone is called only when the pop-up came to its own end. After a kill it stays silent,
        // yet the goods must be there after start().
        EXPECT_EQ(gone, killedAfter == 0);
        if (killedAfter > 0) kill(), start();
        EXPECT_EQ(ItemCoinsWrite_only::count(), coins + 2000);
        EXPECT_EQ(FieldRoof::getPool(GameItem::Lightning), lightnings + 2);
    }
}

TEST_F(EventPopUps, AQuestionIsAnsweredOnce) {
    int yes = 0, gone = 0;
    const EventPage page{.layout = "dice_events/town_bought.csb", .confirmed = [&] { ++yes; }, .gone = [&] { ++gone; }};
    show<EventNotice>(*stage::scene(), "question", page);
    ::steps(0.5f);
    tap("question/panel/board/confirm", 3);
    EXPECT_EQ(yes, 1);
    // The answer is given at the tap, but gone comes later, within the next second.
    EXPECT_EQ(gone, 0);
    ::steps(1);
    EXPECT_EQ(gone, 1);
}

}  // namespace
