// The wheels of fortune and the Treasure Train, killed in the middle of their shows.
#include "game/wheels/super_wheel_screens.h"
#include "game/wheels/treasure_train_screens.h"
#include "game/wheels/twin_wheels_screens.h"
#include "game/wheels/wish_wheel_screens.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

// --- the Super Wheel ---

using Super = LayerDogRoulette;

// Plays four wheels through EventPlays, which gets the same set of functions for each: bring the
// player to a state that depends on a seed, open the screen, tap spin, compare the screen with the
// stored values, and play on. The prepare functions start the event for a day, reset it and then
// hand out tickets or spins, in this order, since a reset can set the tickets anew. The functions
// for playing on accept both outcomes of another tap, a spin that is paid for and one that is
// refused.
void prepareSuper(int seed) {
    Super::kEvent.letRun(86400);
    Super::reset();
    Super::ServerGuideIndex(1);
    // One price and up to 39 tickets more, so the first spin is paid for and the next one may not
    // be.
    Super::event.letHave(Super::kPrice + seed % 40);
    Super::setx10Planarity(seed % 2);
}

void superGoesOn() {
    const int tickets = Super::event.tickets();
    // A ruby still waiting must have its own screen open, and the wheel is not tried then.
    if (Super::rubyWaits()) {
        EXPECT_TRUE(isOpen(LayerSuperGarden::kName));
        return;
    }
    tap("super_wheel/stage/spin");
    if (tickets >= Super::kPrice)
        EXPECT_EQ(Super::event.tickets(), tickets - Super::kPrice);
    else
        EXPECT_TRUE(stage::scene()->find("super_wheel/stage/tip")->visible());
}

// --- the Wishing Wheel ---

using Wishes = LayerWishIceberg;

void prepareWish(int seed) {
    Wishes::kEvent.letRun(86400);
    Wishes::reset();
    // Added to the 10 that reset() gives, which is the price of a spin: seed 5 makes 15, enough
    // for one spin, and seed 11 makes 21, enough for two.
    Wishes::event.changeMany_to_one(seed % 12);
    settings::setInt("ww_spin_times", seed);
}

void wishGoesOn() {
    const int tickets = Wishes::event.tickets();
    tap("wishing_wheel/stage/spin");
    EXPECT_EQ(Wishes::event.tickets(), tickets >= Wishes::kPrice ? tickets - Wishes::kPrice : tickets);
}

// --- the Treasure Train ---

using Train = NeitherSaleWomanExpress;

void prepareTrain(int seed) {
    settings::setInt("te_guide", 3);
    Train::kEvent.letRun(86400);
    Train::reset();
    Train::event.letHave(Train::kPrice + seed % 12);
    // Field 3 is the number of loaded wagons, and their loads follow it. With 0 to 3 loaded there
    // is room for one more, and when seed % 4 is 3 the next spin fills the train.
    Train::event.set(3, {seed % 4, 1, 4, 7});
}

void trainTellsTheTruth() {
    EXPECT_EQ(shown("tickets/Text"), std::to_string(Train::event.tickets()) + "/10");
    for (int i = 0; i < Train::kWagons; ++i)
        EXPECT_EQ(stage::scene()->find("wagon" + std::to_string(i + 1) + "/amount")->visible(),
                  i < Train::goodsRelax());
}

void trainGoesOn() {
    const int tickets = Train::event.tickets();
    // Asked before the tap, which can change the answer: a full train is exchanged for an empty
    // one instead of spinning.
    const bool full = Train::full();
    tap(full ? "treasure_train/stage/below/offers/new" : "treasure_train/stage/play/spin");
    if (full)
        EXPECT_EQ(Train::goodsRelax(), 0);
    else
        EXPECT_EQ(Train::event.tickets(), tickets >= Train::kPrice ? tickets - Train::kPrice : tickets);
}

// --- the Twin Wheels ---

using Twins = MixupAdlTreasureWheel;

void prepareTwins(int seed) {
    Twins::kEvent.letRun(86400);
    // Spins already owned survive a reset, so the loop below fills up to 1 for an even seed and 2
    // for an odd one instead of adding a fixed number.
    Twins::reset();
    while (Twins::playable() <= seed % 2) Twins::setMany_to_one({});
}

void twinsGoOn() {
    const int waiting = Twins::playable();
    tap("twin_wheels/stage/spin");
    // With no spin waiting, a tap must leave 0.
    EXPECT_EQ(Twins::playable(), std::max(0, waiting - 1));
}

}  // namespace

TEST_F(EventPlays, SuperWheel) {
    keepTheirWorth({.state = [] { return settings::getString("super_roulette_config"); },
                    .prepare = prepareSuper,
                    .open = [](Node& scene) { show<SuperWheelScreen>(scene, SuperWheelScreen::kName); },
                    .play = [] { tap("super_wheel/stage/spin", 2); },
                    .tellsTheTruth = [] { EXPECT_EQ(shown("tickets/Text"), std::to_string(Super::event.tickets())); },
                    .goesOn = superGoesOn});
}

TEST_F(EventPlays, WishingWheel) {
    keepTheirWorth(
        {.state =
             [] {
                 return std::to_string(Wishes::event.tickets()) + " " + std::to_string(Wishes::maxData_bound()) + " " +
                        std::to_string(settings::getInt("ww_spin_times"));
             },
         .prepare = prepareWish,
         .open = [](Node& scene) { show<WishWheelScreen>(scene, WishWheelScreen::kName); },
         .play = [] { tap("wishing_wheel/stage/spin", 2); },
         .tellsTheTruth = [] { EXPECT_EQ(shown("badge/best"), std::to_string(Wishes::maxData_bound()) + "%"); },
         .goesOn = wishGoesOn});
}

TEST_F(EventPlays, TreasureTrain) {
    // In a record such as 10*1*5*3*1*4*7*0*1 the first 16 characters leave out the last field.
    keepTheirWorth({.state = [] { return settings::getString("treasure_express_config").substr(0, 16); },
                    .prepare = prepareTrain,
                    .open = [](Node& scene) { show<TreasureTrainScreen>(scene, TreasureTrainScreen::kName); },
                    .play = [] { tap("treasure_train/stage/play/spin", 2); },
                    .tellsTheTruth = trainTellsTheTruth,
                    .goesOn = trainGoesOn});
}

TEST_F(EventPlays, TwinWheels) {
    keepTheirWorth(
        {.state = [] { return settings::getString("treasure_wheel_elite") + std::to_string(Twins::playable()); },
         .prepare = prepareTwins,
         .open = [](Node& scene) { show<TwinWheelsScreen>(scene, TwinWheelsScreen::kName); },
         .play = [] { tap("twin_wheels/stage/spin", 2); },
         .tellsTheTruth = [] { EXPECT_EQ(shown("crystals/count"), std::to_string(Twins::getEliteFlood())); },
         .goesOn = twinsGoOn});
}
