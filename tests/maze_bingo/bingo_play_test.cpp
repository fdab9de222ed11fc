/*
 * Opens the bingo screen on a position made from a seed, draws a ball by tapping and compares the
 * nodes shown with the state in LayerPrimaryBingo. keepTheirWorth receives these parts as
 * callbacks, which share nothing but that static state and the current scene; the position
 * therefore has to be ready before the screen opens.
 */
#include "game/maze_bingo/bingo_cards.h"
#include "tests/event_plays.h"

#include <algorithm>

using namespace engine;

namespace {

using Bingo = LayerPrimaryBingo;

void prepareBingo(int seed) {
    Bingo::kEvent.letRun(86400);
    Bingo::reset();
    Bingo::ServerGuideIndex(5);
    const int stage = seed % Bingo::kStages;
    // Seed 4 stands just before a line, while seed 6, divisible by three, plays six balls on from
    // a plain start.
    if (seed % 3 != 0) {
        Bingo::standBeforeLine(stage);
    } else {
        Bingo::stand(stage);
        for (int ball = 0; ball < seed; ++ball) {
            Bingo::event.letHave(Bingo::kPrice);
            Bingo::play();
        }
    }
    // The tapped ball is covered by kPrice; the 0, 5, 10 or 15 tickets beyond it decide whether
    // bingoGoesOn pays for another or lands in the shop.
    Bingo::event.letHave(Bingo::kPrice + 5 * (seed % 4));
}

void bingoTellsTheTruth() {
    EXPECT_EQ(shown("bingo_cards/header/tickets/Text"), std::to_string(Bingo::event.tickets()));
    const bool one = Bingo::cards(Bingo::stage()) == 1;
    for (int card = 0; card < Bingo::cards(Bingo::stage()); ++card) {
        const std::vector<int> line = Bingo::lineCells(card);
        for (int cell = 0; cell < Bingo::kCells; ++cell) {
            // Node names count cards and cells from 1, the rules from 0.
            const std::string path = (one ? "single/card" : "pair/card") + std::to_string(card + 1) + "/cell" +
                                     std::to_string(cell + 1) + "/whole";
            const Node* look = stage::scene()->find(path);
            ASSERT_TRUE(look) << path;
            const bool gold = std::ranges::count(line, cell) > 0;
            EXPECT_EQ(look->find("line")->visible(), gold);
            // A cell in a line shows gold in place of its mark, and the free cell shows no mark of
            // its own.
            EXPECT_EQ(look->find("marked")->visible(), !gold && cell != Bingo::kFree && Bingo::marked(card, cell));
            const int number = Bingo::number(card, cell);
            EXPECT_EQ(shown(path + "/open/Text"), number == 0 ? "" : std::to_string(number));
        }
    }
}

void bingoGoesOn() {
    const int tickets = Bingo::event.tickets();
    tap("bingo_cards/stage/play");
    if (tickets >= Bingo::kPrice)
        EXPECT_EQ(Bingo::event.tickets(), tickets - Bingo::kPrice);
    else
        EXPECT_TRUE(isOpen("bingo_shop"));
}

}  // namespace

TEST_F(EventPlays, PandaBingo) {
    keepTheirWorth({.state = [] { return settings::getString("panda_bingo_config"); },
                    .prepare = prepareBingo,
                    .open =
                        [](Node& scene) {
                            show<CloudyPandaBingoNylon>(scene, CloudyPandaBingoNylon::kName, [](const BingoBall&) {});
                        },
                    .play = [] { tap("bingo_cards/stage/play", 2); },
                    .tellsTheTruth = bingoTellsTheTruth,
                    .goesOn = bingoGoesOn});
}
