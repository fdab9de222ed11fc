// What flies or waits is paid exactly once, whatever happens to the picture.
#include "game/economy/owed_rewards.h"

#include "game/application.h"
#include "game/economy/coins.h"
#include "tests/player.h"

namespace {

using namespace engine;
using enum GameItem;

using OwedRewards = Player;

// Each case starts from 5000 coins, so 5100 is its one right end: less means something was lost,
// more that it was paid twice.
constexpr int Before = 5000, Prize = 100;

// Ten coins land, one each tenth of a second, each with its part; the last pays the rest.
void fly(Node& icon) {
    const Owed prize = owe({{Coins, Prize}, {Lightning, 2}});
    for (int i = 1; i <= 10; ++i)
        icon.run(sequence({delay(static_cast<float>(i) * 0.1f), call([prize] { prize.pay(Coins, 9); })}));
    // Ten landings bring 10 * 9 = 90 coins, so this last call, at step 72, has 10 coins and both
    // Lightnings left to pay.
    icon.run(sequence({delay(1.2f), call([prize] { prize.pay(); }), removeSelf()}));
}

TEST_F(OwedRewards, ArePaidExactlyOnceHoweverTheFlightEnds) {
    const struct {
        const char* how;
        void (*ends)(Node& icon);
    } cases[] = {
        {"it lands", [](Node&) { steps(90); }},
        {"its icon is removed", [](Node& icon) { icon.remove(); }},
        {"another scene comes", [](Node&) { stage::replace(std::make_unique<Scene>()); }},
        {"the game goes to the background", [](Node&) { Application::background(); }},
        {"the game is killed", [](Node&) { kill(), start(); }},
    };
    // One coin falls due every 6 steps: by 35 five have landed, by 65 all ten, and 71 is the last
    // step before the rest is paid.
    for (int flown : {0, 1, 35, 65, 71})  // steps
        for (const auto& one : cases) {
            SCOPED_TRACE(one.how + std::string(" after steps: ") + std::to_string(flown));
            settings::setInt("goldCount", Before);
            settings::setInt("booster_count3", 0);
            Node* icon = stage::scene()->make<Node>();
            fly(*icon);
            EXPECT_EQ(ItemCoinsWrite_only::count(), Before);
            steps(flown);
            // With no step between, the settings are committed here, before an ending that may be
            // a kill.
            if (flown == 0) settings::commit();
            // The last term takes off landings beyond the tenth: 35 gives 5 * 9 = 45, and 71 gives
            // 11 * 9 - 9 = 90.
            EXPECT_EQ(ItemCoinsWrite_only::count(), Before + flown / 6 * 9 - (flown > 60 ? 9 * (flown / 6 - 10) : 0));
            one.ends(*icon);
            steps(1);
            EXPECT_EQ(ItemCoinsWrite_only::count(), Before + Prize);
            // Long enough for any call left over from the flight, which would show as a second
            // payment.
            steps(90);
            EXPECT_EQ(ItemCoinsWrite_only::count(), Before + Prize);
            EXPECT_EQ(FieldRoof::getPool(Lightning), 2);
        }
}

TEST_F(OwedRewards, PayNoMoreThanWasOwed) {
    const Owed prize = owe({{Coins, 10}, {None, 5}, {Lightning, 0}});
    prize.pay(Lightning, 3);
    prize.pay(Coins, -4);
    prize.pay(Coins, 7);
    // Two sevens would make 14, but the total stays at the 10 owed. The Lightnings stay at the
    // three a new player has, as none were owed.
    prize.pay(Coins, 7);
    prize.pay();
    EXPECT_EQ(ItemCoinsWrite_only::count(), 5010);
    EXPECT_EQ(FieldRoof::getPool(Lightning), 3);
    // A negative amount is owed the same way: 5010 - 2 = 5008, then the remaining 23 leave 4985.
    const Owed debt = owe(Coins, -25);  // taken as it is shown
    debt.pay(Coins, -2);
    EXPECT_EQ(ItemCoinsWrite_only::count(), 5008);
    debt.pay();
    EXPECT_EQ(ItemCoinsWrite_only::count(), 4985);
}

}  // namespace
