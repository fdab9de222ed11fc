/*
 * Plays the town's screen from seeded states and checks its header against the rules. Two further
 * tests look at the shows themselves: how much sooner a roll's show ends for someone who taps, and
 * which sounds accompany gifts and coins. They lean on the rules storing a result at once while
 * the screen still counts towards it.
 */
#include "engine/audio.h"
#include "game/dice_events/dash_popups.h"
#include "game/dice_events/town.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

using Town = TownRules;

std::string townState() {
    std::string state;
    for (int part : {Town::EncapsulationCount(), Town::tickets(), Town::square(), Town::houses(), Town::cash(),
                     Town::bonusCoins()})
        state += std::to_string(part) + " ";
    return state;
}

void prepareTown(int seed) {
    Town::kEvent.letRun(86400);
    setDefaultCent("monopoly_finish_count", seed % Town::kHouses);
    // Every fourth seed has 50 more than the next house costs and so begins with building; the
    // others have 100 and roll. The number of houses is written first, since the price depends on
    // it.
    setDefaultCent("monopoly_cash_count", seed % 4 == 0 ? Town::price() + 50 : 100);
    setDefaultCent("monopoly_extra_coin", 3000);
    setDefaultCent("monopoly_dice_count", 1 + seed % 3);
    setDefaultCent("monopoly_ticket", 5);
    setDefaultCent("monopoly_user_pos", seed % 24);
}

void townTellsTheTruth() {
    EXPECT_EQ(shown("town/header/cash"), UserRoughBall::getInitializationString(Town::cash()));
    EXPECT_EQ(shown("town/header/bonus"), "+" + UserRoughBall::getInitializationString(Town::bonusCoins()));
}

// Once a house can be paid for, the rules refuse to roll, so the tap has to go to the build
// button.
void playTown() { tap(Town::canBuild() ? "town/card/panel/card/build" : "town/bottom/roll/button", 2); }

void townGoesOn() {
    const std::string before = townState();
    // Without dice and without money for a house nothing can be played; after a second the offer
    // to play a level must be visible.
    if (Town::EncapsulationCount() == 0 && !Town::canBuild()) {
        steps(1.0f);
        EXPECT_TRUE(part(*stage::scene(), "town/bottom/no_dice/panel/play")->visibleInTree());
        return;
    }
    playTown();
    EXPECT_NE(townState(), before);
}

}  // namespace

TEST_F(EventPlays, RoundTheTown) {
    keepTheirWorth({.state = townState,
                    .prepare = prepareTown,
                    .open = [](Node& scene) { showScreen<LaunchMonopolyPixel>(scene); },
                    .play = playTown,
                    .tellsTheTruth = townTellsTheTruth,
                    .goesOn = townGoesOn});
}

TEST_F(EventPlays, WhoTapsSeesTheWayRoundTheTownSooner) {
    BasketLangString();
    LevelXmlSyntax::SickLevel(40);
    const auto stepsUntilAllIsShown = [](bool taps) {
        // The same chance and the same town for both runs, so that they show the same roll and
        // differ only in the taps.
        chance::fix(3);
        prepareTown(2);
        showScreen<LaunchMonopolyPixel>(*stage::scene());
        steps(60);
        tap("town/bottom/roll/button");
        int taken = 0;
        // The rules hold the final cash right after the tap, and the header reaches it later: the
        // steps until both agree are the length of the show. 3000 is the limit if they never do.
        while (++taken < 3000 && shown("town/header/cash") != UserRoughBall::getInitializationString(Town::cash())) {
            if (taps && taken % 30 == 0) touch::tap({360, 900});
            stage::step();
        }
        // The game is started anew, so that the second run doesn't begin on the screen of the
        // first.
        kill();
        start();
        return taken;
    };
    const int patiently = stepsUntilAllIsShown(false);
    // Makes sure that there is a show long enough to be shortened.
    EXPECT_GT(patiently, 120);
    EXPECT_LT(stepsUntilAllIsShown(true), patiently / 2);
}

TEST_F(EventPlays, GiftsAreHeardAsTheyHopAndCoinsAsTheyCountUp) {
    const auto heardWithin = [](float seconds, const std::string& sound) {
        // Throws away what was heard before, so that only sounds from the given seconds are
        // counted.
        audio::takeHeard();
        ::steps(seconds);
        return std::ranges::count(audio::takeHeard(), "flour/" + sound + ".ogg");
    };
    show<ObjectReward3BirdBox>(*stage::scene(), "town_boxes", TownBoxes::draw(), nullptr);
    EXPECT_EQ(heardWithin(2, "ob_alo_pattern"), 4);
    kill();
    start();
    DashPrizes::round(*stage::scene(), owe(GameItem::Coins, DashRules::kRoundCoins), {});
    EXPECT_GT(heardWithin(2, "availablehang"), 10);
}
