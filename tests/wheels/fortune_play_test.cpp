// The wheels of fortune and the Treasure Train, killed in the middle of their shows.
#include "game/wheels/super_wheel_screens.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

// --- the Super Wheel ---

using Super = LayerDogRoulette;

void prepareSuper(int seed) {
    Super::kEvent.letRun(86400);
    Super::reset();
    Super::ServerGuideIndex(1);
    Super::event.set(0, Super::kPrice + seed % 40);
    Super::setx10Planarity(seed % 2);
}

void superGoesOn() {
    const int tickets = Super::event.tickets();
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

}  // namespace

TEST_F(EventPlays, SuperWheel) {
    keepTheirWorth({.state = [] { return settings::getString("super_roulette_config"); },
                    .prepare = prepareSuper,
                    .open = [](Node& scene) { show<SuperWheelScreen>(scene, SuperWheelScreen::kName); },
                    .play = [] { tap("super_wheel/stage/spin", 2); },
                    .tellsTheTruth = [] { EXPECT_EQ(shown("tickets/Text"), std::to_string(Super::event.tickets())); },
                    .goesOn = superGoesOn});
}
