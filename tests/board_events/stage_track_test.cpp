// Eight stages, their tickets and chests, and the cards of one of them.
#include "game/board_events/stage_screens.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

using Pairs = PairsRules;

// Plays up to the wanted stage by winning and advancing, since a win moves the track only once
// advance has taken it. The tickets come last and as a difference, so whatever the stages on the
// way gave or took does not matter.
void begin(int stage, int tickets) {
    Pairs::kEvent.letRun(90000);
    Pairs::reset();
    while (Pairs::track.stage() < stage) {
        Pairs::track.win();
        Pairs::track.advance();
    }
    Pairs::event.changeMany_to_one(tickets - Pairs::event.tickets());
}

TEST_F(Player, TicketsOpenStagesAndBeginAgainBehindTheEighth) {
    // The rows together fix the costs of stages 1 to 8: 30, 32, 34, 36, 36, 38, 38, 38, in sum
    // 282. From stage 8, 100 tickets pay 38 + 30 + 32, which makes three plays with rest 0, and
    // the next stage, the third, costs 34.
    constexpr struct {
        int stage, tickets, ready, rest, cost;
    } cases[] = {{1, 29, 0, 29, 30}, {1, 100, 3, 4, 36},  {1, 282, 8, 0, 30},
                 {5, 0, 0, 0, 36},   {7, 100, 2, 24, 30}, {8, 100, 3, 0, 34}};
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::Message() << "stage " << one.stage << ", tickets " << one.tickets);
        begin(one.stage, one.tickets);
        const Plays plays = Pairs::plays();
        EXPECT_EQ(plays.ready, one.ready);
        EXPECT_EQ(plays.rest, one.rest);
        EXPECT_EQ(plays.cost, one.cost);
    }
}

TEST_F(Player, TheEighthStageBeginsAnewAndKeepsWhatWasBought) {
    begin(8, 240);
    // Zeroed after begin, so that what stages 1 to 7 gave on the way here does not count towards
    // the wands expected below.
    Pairs::event.set(MagicPairConfig::Boosters, 0);
    Pairs::track.win();
    Pairs::reset();  // its time was over: the chest comes all the same
    // The 240 tickets are gone after a reset, and 30 are there instead, just the cost of stage 1.
    // Going on by advance, as below, keeps the 240.
    EXPECT_EQ(Pairs::event.tickets(), 30);
    begin(8, 240);
    Pairs::track.win();
    const auto won = Pairs::track.advance();
    ASSERT_TRUE(won);
    EXPECT_EQ(won->chest.goods.size(), 3u);
    EXPECT_EQ(Pairs::track.stage(), 1);
    EXPECT_EQ(Pairs::event.tickets(), 240);
    EXPECT_EQ(PairsBoard::wands(), 2);
    // The first advance used up the win, so a second call must not hand out the chest again.
    EXPECT_FALSE(Pairs::track.advance());
}

// Scans from card 0 and gives the first other card with the same picture, or -1 if there is none.
int partnerOf(const PairsBoard& board, int card) {
    for (int other = 0; other < board.cards(); ++other)
        if (other != card && board.picture(other) == board.picture(card)) return other;
    return -1;
}

TEST_F(Player, CardsAreWonWithTheLastMoveAndSavedByAWand) {
    // 30 tickets pay for exactly one game of stage 1. The second play below can therefore not have
    // been bought: it takes up the game already paid for.
    begin(1, 30);
    auto board = PairsBoard::play();
    ASSERT_TRUE(board);
    EXPECT_TRUE(PairsBoard::play()) << "the game was killed, and the stage is lost";
    PairsBoard::giveUp();
    EXPECT_FALSE(PairsBoard::play()) << "the tickets are spent";
    EXPECT_EQ(partnerOf(*board, 0), 1);
    // Card 0 alone has no second card yet, hence -1, and turning it again is refused. Card 2 then
    // completes a miss. Four misses and the pair of 0 and 1 make five moves, after which the board
    // is out.
    for (int miss = 0; miss < 4; ++miss) {
        EXPECT_EQ(board->turn(0)->second, -1);
        EXPECT_FALSE(board->turn(0));
        EXPECT_FALSE(board->turn(2)->pair);
    }
    EXPECT_TRUE(board->turn(0) && board->turn(1)->pair);
    EXPECT_TRUE(board->out());
    EXPECT_FALSE(board->turn(2));
    // Wands still work when the moves are used up. One pair was found by hand and two come from
    // wands, so the second wand wins the stage.
    EXPECT_TRUE(board->findPair()->pair);
    EXPECT_TRUE(board->findPair()->won);
    EXPECT_TRUE(Pairs::track.won());
    EXPECT_EQ(PairsBoard::wands(), 0);
}

std::string state() { return std::to_string(Pairs::track.stage()) + " " + std::to_string(Pairs::event.tickets()); }

}  // namespace

TEST_F(EventPlays, MagicPairs) {
    keepTheirWorth(
        {.state = state,
         .prepare =
             [](int seed) {
                 begin(1 + seed % 8, 300);
                 // The win is left without an advance, so opening the screen has something to pay
                 // and a kill around that moment can be tested.
                 Pairs::track.win();
             },
         .open = [](Node& scene) { show<InterfaceBoxingPairStart>(scene, InterfaceBoxingPairStart::kName); },
         .play = [] {},  // a won stage pays as the screen opens
         .tellsTheTruth = [] { EXPECT_EQ(shown("header/tickets/Text"), std::to_string(Pairs::event.tickets())); },
         .goesOn =
             [] {
                 // Both are read before the tap, because paying changes the tickets.
                 const int tickets = Pairs::event.tickets(), cost = Pairs::track.cost();
                 tap("footer/play");
                 steps(100);
                 EXPECT_TRUE(isOpen(LayerNearestPair::kName));
                 EXPECT_EQ(Pairs::event.tickets(), tickets - cost);
             }});
}

TEST_F(EventPlays, TheLastPairOfMagicPairs) {
    keepTheirWorth({.state =
                        [] {
                            // Reading the state takes a pending win first. A run killed between
                            // the win and its payment is thus compared by the stage it leads to.
                            Pairs::track.advance();  // as the event's screen does when it opens
                            return state();
                        },
                    .prepare =
                        [](int seed) {
                            begin(1 + 2 * (seed % 4), 300);  // a stage without a chest
                            // More than the eight taps that the loop below allows, so the wands
                            // cannot run out.
                            Pairs::event.set(MagicPairConfig::Boosters, 20);
                        },
                    .open = [](Node& scene) { show<LayerNearestPair>(scene, LayerNearestPair::kName); },
                    .play =
                        [] {
                            // The bound of 8 ends the loop even if a tap finds no pair; the check
                            // after it then reports the stage as not won.
                            for (int pair = 0; pair < 8 && !Pairs::track.won(); ++pair) {
                                tap("footer/wand");
                                if (!Pairs::track.won()) steps(120);
                            }
                            EXPECT_TRUE(Pairs::track.won());
                        },
                    .tellsTheTruth = [] {},
                    .goesOn =
                        [] {
                            show<InterfaceBoxingPairStart>(*stage::scene(), InterfaceBoxingPairStart::kName);
                            EXPECT_FALSE(Pairs::track.won());
                        }});
}

TEST_F(EventPlays, MonkeyRun) {
    using Monkey = MonkeyRules;
    keepTheirWorth(
        {.state =
             [] {
                 // A win that has not been taken yet is written out, since stage and tickets alone
                 // would not show it.
                 return std::to_string(Monkey::track.stage()) + " " + std::to_string(Monkey::event.tickets()) +
                        (Monkey::track.won() ? " won" : "");
             },
         .prepare =
             [](int seed) {
                 Monkey::kEvent.letRun(90000);
                 Monkey::reset();
                 for (int stage = seed % 8; stage > 0; --stage) {
                     Monkey::track.win();
                     Monkey::track.advance();
                 }
                 Monkey::event.changeMany_to_one(100);
             },
         .open = [](Node& scene) { show<LayerMiniBoundsLake>(scene, LayerMiniBoundsLake::kName); },
         .play = [] { tap("footer/play"); },
         .tellsTheTruth = [] { EXPECT_EQ(shown("header/tickets/Text"), std::to_string(Monkey::event.tickets())); },
         .goesOn = [] {}});
}
