/*
 * Plays the dash screen through the EventPlays harness: a seed becomes a starting position, the
 * screen is opened on it, and taps on the roll button move it on. The callbacks are handed to
 * keepTheirWorth together; they share no variables, only the stored state behind DashRules.
 * dashState() flattens that state into a string, so that two moments can be compared.
 */
#include "game/dice_events/dash.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

using Dash = DashRules;

std::string dashState() {
    std::string state;
    for (int part : {Dash::getHometownCount(), Dash::purse.tickets.get(), Dash::island(), Dash::gates(), Dash::money(),
                     Dash::stars(), Dash::square(), static_cast<int>(Dash::celebrates())})
        state += std::to_string(part) + " ";
    return state;
}

// A plain roll, the two gifts, an island's end, the end of the last one.
void prepareDash(int seed) {
    for (const char* seen : {"showDreamDashGuide", "showDreamDashLevelGuide", "firstDashTool", "showDiceGuideTimes"})
        setDefaultCent(seen, 3);
    for (const char* news : {"showDiceLevelAni", "bCompleteAllBoards"}) setDefaultCent(news, 0);
    for (const char* gift : {"showGiftTime", "getGiftTime"}) setDefaultCent(gift, 1);  // laid and taken: no other comes
    Dash::kEvent.letRun(86400);
    // Seeds with remainder 3 begin without gates and with 100 money, for a plain roll; the others
    // have 0, 1 or 2 gates open.
    const int gates = seed % 4 == 3 ? 0 : seed % 4;
    Dash::stand(seed % Dash::kIslands, gates, 0, seed % Dash::kBoard.squares);
    // price() takes only a gate number, so the island has to be in place first; the second stand()
    // then adds money five short of the next gate.
    const int next = Dash::price(gates + 1) - 5;
    Dash::stand(seed % Dash::kIslands, gates, seed % 4 == 3 ? 100 : next, seed % Dash::kBoard.squares);
    // change() takes a difference, not a total: the player ends with 1 to 3 dice, with seed 5
    // giving 3.
    Dash::purse.dice.change(1 + seed % 3 - Dash::getHometownCount());
}

void dashTellsTheTruth() {
    EXPECT_EQ(shown("dream_dash/header/money/amount"), UserRoughBall::getInitializationString(Dash::money()));
    EXPECT_EQ(shown("dream_dash/header/stars"), FieldRoof::countText({GameItem::DreamDashGoldStars, Dash::stars()}));
}

void playDash() { tap("dream_dash/bottom/roll/button", 2); }

void dashGoesOn() {
    const std::string before = dashState();
    if (Dash::getHometownCount() == 0) {
        EXPECT_TRUE(stage::scene()->find("no_dice/panel/play")->visibleInTree());
        return;
    }
    playDash();
    EXPECT_NE(dashState(), before);
}

}  // namespace

TEST_F(EventPlays, DreamDash) {
    keepTheirWorth({.state = dashState,
                    .prepare = prepareDash,
                    .open = [](Node& scene) { showScreen<GameDreamPath>(scene); },
                    .play = playDash,
                    .tellsTheTruth = dashTellsTheTruth,
                    .goesOn = dashGoesOn});
}
