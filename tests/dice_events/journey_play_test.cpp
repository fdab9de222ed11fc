/*
 * Plays the journey through its screens, with the same six callbacks that the other events give to
 * keepTheirWorth. A seed picks a place on the road; play() then rolls on the journey's page or, at
 * a house, on the house's own page. The texts shown are compared with the rules, which hold the
 * state.
 */
#include "game/dice_events/journey.h"
#include "game/shell/texts.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

using Rules = JourneyRules;

// All but the moments at which something ends.
std::string state() {
    std::string state;
    // Slots 3, 5, 6 and 16 are left out, so a change to one of them alone doesn't pass for
    // progress in goesOn().
    for (int slot : {0, 1, 2, 4, 7, 8, 9, 10, 11, 12, 13, 14, 15, 17, 18, 19, 20})
        state += std::to_string(Rules::record.get(slot)) + " ";
    return state;
}

// A plain road, a step before a house, a house with one brick to go, and the palace with one to go.
void prepare(int seed) {
    constexpr struct { int point, bricks; } places[] = {{30, 0}, {56, 0}, {114, 59}, {Rules::kLast, 99}, {90, 0}};
    const auto& [point, bricks] = places[seed % std::size(places)];
    Rules::record.reset();
    Rules::kEvent.letRun(86400);
    Rules::reset();
    // Only places without bricks, and not 56, are shifted by 0 to 2 points: seed 5 stands at 32,
    // while seed 2 stays at the house at 114.
    Rules::stand(point + seed % 3 * (bricks == 0 && point != 56), bricks);
    Rules::record.set(3, 6);
    Rules::record.set(30, 1);
    if (seed % 4 == 0) Rules::setExtraWill();
}

void open(Node& scene) { showScreen<LayerDareJourney>(scene); }

// The palace is a building site as well but no house: its bricks are rolled for on the journey's
// page.
bool atHouse() { return Rules::toBuild() >= 0 && Rules::toBuild() < Rules::kHouses; }

void play() {
    if (atHouse()) {
        tap("journey/bottom/build/panel/go");
        steps(60);
        tap("journey_house/bottom/roll/button", 2);
    } else {
        tap("journey/bottom/roll/button", 2);
    }
}

void tellsTheTruth() {
    if (Rules::won()) return;
    // The text is in whole thousands: 7000 coins read "+7K".
    EXPECT_EQ(shown("journey/header/coins_ahead/Text"),
              "+" + std::to_string(Rules::extraData_boundCount() / 1000) + "K");
    EXPECT_EQ(shown("journey/bottom/roll/button/badge/Text"), std::to_string(Rules::dice()));
    if (!atHouse()) return;
    EXPECT_EQ(shown("build/panel/bricks"), std::to_string(Rules::ShortProgress(Rules::toBuild())) + "/60");
}

void goesOn() {
    const std::string before = state();
    if (Rules::won()) {
        EXPECT_TRUE(isOpen("journey_complete"));
        // The prize page gets 120 steps before its button is tapped; confirming it is what changes
        // the state here.
        steps(120);
        tap("journey_complete/panel/confirm");
    } else {
        play();
    }
    EXPECT_NE(state(), before);
}

}  // namespace

TEST_F(EventPlays, LanternJourney) {
    keepTheirWorth({.state = state,
                    .prepare = prepare,
                    .open = open,
                    .play = play,
                    .tellsTheTruth = tellsTheTruth,
                    .goesOn = goesOn});
}
