/*
 * Plays the Treasure Boxes on their screen, with the static state of Boxes as the measure.
 * prepareBoxes sets stage, closed boxes and tickets, the play opens the first closed box, and
 * boxesTellTheTruth holds labels and boxes against the rules. boxesGoOn then taps another box,
 * which either costs its price or opens the sale.
 */
#include "game/board_events/open_box_screens.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

using Boxes = LayerOpenModem;

// Without a closed box this names one past the last, which the scene should not have, so a box
// must be closed beforehand.
std::string closedBox() {
    int index = 0;
    while (index < Boxes::kBoxes && Boxes::box(index) != Boxes::Box::Closed) ++index;
    return "box" + std::to_string(index + 1) + "/hold/body";
}

void prepareBoxes(int seed) {
    Boxes::kEvent.letRun(86400);
    Boxes::reset();
    Boxes::ServerGuideIndex(6);
    Boxes::stand(seed % Boxes::kStages, 1 + seed % 7);
    // The price comes from the state just set up, so it is asked for last. Seed 7 has 3 tickets
    // more than the first box costs, seed 8 none.
    Boxes::event.letHave(Boxes::BusinessLevelNeededTicket() + seed % 4);
}

void boxesTellTheTruth() {
    EXPECT_EQ(shown("tickets/Text"), std::to_string(Boxes::event.tickets()));
    EXPECT_EQ(shown("price/Text"), "Price: " + std::to_string(Boxes::BusinessLevelNeededTicket()));
    EXPECT_EQ(shown("progress/Text"), std::to_string(Boxes::stage()) + "/20");
    for (int i = 0; i < Boxes::kBoxes; ++i) {
        const Node* box = stage::scene()->find("box" + std::to_string(i + 1));
        EXPECT_EQ(box->visible(), Boxes::box(i) != Boxes::Box::Hidden);
        EXPECT_EQ(box->find("inside")->visible(), Boxes::box(i) == Boxes::Box::Opened);
    }
}

void boxesGoOn() {
    // Both are read before the tap, since opening a box changes the tickets and may change the
    // price.
    const int tickets = Boxes::event.tickets(), price = Boxes::BusinessLevelNeededTicket();
    tap(closedBox());
    if (tickets >= price)
        EXPECT_EQ(Boxes::event.tickets(), tickets - price);
    else
        EXPECT_TRUE(isOpen("boxes_sale"));
}

}  // namespace

TEST_F(EventPlays, TreasureBoxes) {
    keepTheirWorth({.state = [] { return settings::getString("open_box_config"); },
                    .prepare = prepareBoxes,
                    .open = [](Node& scene) { show<OpenBoxScreen>(scene, OpenBoxScreen::kName); },
                    .play = [] { tap(closedBox(), 2); },
                    .tellsTheTruth = boxesTellTheTruth,
                    .goesOn = boxesGoOn});
}
