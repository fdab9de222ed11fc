// The rules of the Treasure Boxes and of their pass.
#include "game/board_events/open_box.h"

#include "engine/chance.h"
#include "game/economy/coins.h"
#include "game/economy/purchases.h"
#include "game/shell/java_bridge.h"
#include "game/shell/values.h"
#include "tests/player.h"

#include <map>
#include <numeric>

using namespace engine;
using Boxes = LayerOpenModem;

namespace {

// Begins each test from a fresh record. Tests that need a certain stage put it there with stand().
class OpenBox : public Player {
protected:
    void SetUp() override {
        Player::SetUp();
        Boxes::reset();
    }
    static std::string record() { return settings::getString("open_box_config"); }
    // Opens until the crown is there; how many it took.
    static int findCrown() {
        // count starts at 1 so that the crown's own box is included: two misses and then the crown
        // make 3. Boxes that are open or hidden give nothing and are not counted, and 0 means that
        // no crown was found.
        for (int count = 1, box = 0;; ++box) {
            // Filled up for every try, so tickets are never the reason for a refusal.
            Boxes::event.letHave(50);
            const auto opened = Boxes::open(box);
            if (opened && opened->crown) return count;
            if (opened) ++count;
            if (box > Boxes::kBoxes) return 0;
        }
    }
};

}  // namespace

// The price rises by one with each box up to 8 and then starts again at 1. At step 1, 7 tickets
// pay 1 + 2 + 3, leaving 1 towards 4. At step 8, 37 pay 8 and then 1 to 7, which is 36 for eight
// boxes, and the next costs 8 again.
TEST_F(OpenBox, TellsHowManyBoxesTheTicketsOpen) {
    const struct {
        int tickets, step;
        Plays plays;
    } cases[] = {{0, 1, {0, 0, 1}}, {7, 1, {3, 1, 4}}, {37, 8, {8, 1, 8}}, {1, 9, {1, 0, 2}}};
    for (const auto& [tickets, step, plays] : cases) {
        Boxes::event.letHave(tickets);
        Boxes::event.set(1, step);
        const Plays now = Boxes::PassengerTicketPlayLevelsAllocatorLeft();
        EXPECT_EQ((std::array{now.ready, now.rest, now.cost}), (std::array{plays.ready, plays.rest, plays.cost}));
    }
}

TEST_F(OpenBox, TheFewerBoxesAreLeftTheLikelierIsTheCrown) {
    const struct {
        int closed;
        double odds;
    } cases[] = {{1, 1}, {2, 0.54}, {3, 0.44}, {4, 0.15}, {5, 0}};
    Boxes::ServerGuideIndex(6);
    for (const auto& [closed, odds] : cases) {
        int crowns = 0;
        for (int i = 0; i < 2000; ++i) {
            // Stands anew for each try, as opening a box would change how many are closed.
            Boxes::stand(13, closed);
            Boxes::event.letHave(9);
            crowns += Boxes::open(0)->crown;
        }
        // Over 2000 tries chance strays by about 0.011 at most, as a standard deviation, so 0.04
        // leaves more than three of them.
        EXPECT_NEAR(crowns / 2000.0, odds, 0.04) << closed;
    }
    Boxes::stand(13);
    Boxes::ServerGuideIndex(3);
    Boxes::event.letHave(9);
    EXPECT_TRUE(Boxes::open(0)->crown) << "in the lesson about it";
}

TEST_F(OpenBox, GoesThroughTwentyStagesAndPaysForAll) {
    EXPECT_EQ(record(), "2*1*0*0*0*0*0*0*0*1*1*0*0*0*0*0*0");
    EXPECT_FALSE(Boxes::open(2)) << "there is no third box";
    for (int stage = 0; stage < Boxes::kStages; ++stage) {
        EXPECT_EQ(Boxes::stage(), stage);
        EXPECT_GT(findCrown(), 0);
    }
    // Brings the tickets back to the 2 of the beginning, so the two records differ in the third
    // number alone, the stage.
    Boxes::event.letHave(2);
    EXPECT_EQ(record(), "2*1*20*0*0*0*0*0*0*1*1*0*0*0*0*0*0");

    Boxes::stand(Boxes::kStages - 1, 1);  // the last box of all
    Boxes::event.letHave(9);
    const int coins = ItemCoinsWrite_only::count();
    const int prize = Boxes::open(0)->prize.count;  // what is not shown is paid at once
    // The last crown pays 100000 on top of what was in the box.
    EXPECT_EQ(ItemCoinsWrite_only::count(), coins + prize + 100000);
}

// Standing with no closed box, stage 1 cannot be played on, so mend() counts it as won: one more
// crown, a price of 1 again, and three closed boxes in the new stage.
TEST_F(OpenBox, AStageWithoutAClosedBoxIsWon) {
    Boxes::stand(1, 0);
    Boxes::mend();
    EXPECT_EQ(Boxes::stage(), 2);
    EXPECT_EQ(Boxes::crowns(), 2);
    EXPECT_EQ(Boxes::BusinessLevelNeededTicket(), 1);
    for (int i = 0; i < Boxes::kBoxes; ++i) EXPECT_EQ(Boxes::box(i), i < 3 ? Boxes::Box::Closed : Boxes::Box::Hidden);
}

TEST_F(OpenBox, ThePassOpensARowWithEachCrown) {
    const auto coinsIn = [](const std::vector<Item>& prizes) {
        return std::accumulate(prizes.begin(), prizes.end(), 0, [](int sum, const Item& prize) {
            return sum + (prize.item == GameItem::Coins ? prize.count : 0);
        });
    };
    // Three crowns open three rows, each with one free prize.
    Boxes::changeOpenBoxDesign(3);
    EXPECT_TRUE(BoxPass::waits());
    EXPECT_EQ(BoxPass::takeFree(),
              (std::vector<Item>{{GameItem::OpenBoxTicket, 2}, {GameItem::Lightning, 1}, {GameItem::Coins, 1000}}));
    EXPECT_FALSE(BoxPass::waits());
    EXPECT_TRUE(BoxPass::takeAll().empty()) << "nobody has bought it";

    Boxes::changeOpenBoxDesign(9);
    BoxPass::setBuy(BoxPass::Bought);
    // The prizes that were bought, together with the free ones still waiting; the 1000 taken
    // before are not paid again.
    EXPECT_EQ(coinsIn(BoxPass::takeAll()), 1000 + 10000);
    EXPECT_EQ(BoxPass::state(), BoxPass::SecondOffered);
    // The 3 and 9 crowns make 12, of which the first pass used up 10.
    EXPECT_EQ(Boxes::crowns(), 2) << "they go on into the second pass";
    BoxPass::setBuy(BoxPass::Bought);
    EXPECT_EQ(BoxPass::state(), BoxPass::SecondOffered) << "a late purchase takes nothing back";

    BoxPass::setBuy(BoxPass::SecondBought);
    // 2 + 8 crowns make 10 again, just enough to finish the second pass, which pays twice the
    // coins.
    Boxes::changeOpenBoxDesign(8);
    EXPECT_EQ(coinsIn(BoxPass::takeAll()), 2000 + 20000);
    EXPECT_EQ(BoxPass::state(), BoxPass::Done);
    EXPECT_FALSE(BoxPass::waits());
}
