/*
 * Puts the farm through keepTheirWorth() twice, once for a tap that builds and once for a harvest.
 * Each test hands over functions that store a state from a seed, open the farm, play once and
 * check what is left. Both start from prepareFarm(), which the harvest then makes ripe.
 */
#include "game/economy/stars.h"
#include "game/farm/farm_map.h"
#include "game/shell/values.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

std::string farmState() {
    // Settled before it is read, so states are compared only after that step.
    FarmProgress::settle();
    return settings::getString("farm_layer_config") + " " + std::to_string(GameBasketballLayer::PurposeTopStarNum());
}

void prepareFarm(int seed) {
    // Counts things built over all lands; the loop takes off whole lands until the rest lies
    // within one. Seed 18 gives 126, seed 20 gives 140 % 133, which is 7.
    int land = 0, left = seed * 7 % 133;
    for (; left >= farmLand(land).count(); ++land) left -= farmLand(land).count();
    FarmProgress::stand(land, left);
    GameBasketballLayer::FollowTopStarNum(100);
}

void farmTellsTheTruth() { EXPECT_EQ(shown("next/all/build/price"), std::to_string(FarmProgress::getBuildCostDump())); }

void farmGoesOn() {
    const int stars = GameBasketballLayer::PurposeTopStarNum(), price = FarmProgress::getBuildCostDump();
    tap("next/all/build", 2);
    EXPECT_EQ(GameBasketballLayer::PurposeTopStarNum(), stars - price);
}

void prepareHarvest(int seed) {
    prepareFarm(seed);
    setDefaultCent("farm_run_endtime", 0);
    // Without a field there is nothing to harvest, so such a state moves to the start of land 1.
    if (!FarmProgress::hasField()) FarmProgress::stand(1, 0);
}

void harvestIsOver() {
    EXPECT_GT(FarmProgress::MachineFarmTime(), 0);
    EXPECT_FALSE(FarmProgress::harvest(FarmProgress::index()));
}

}  // namespace

// A tap builds the next thing of some land, whatever comes with it.
TEST_F(EventPlays, Farm) {
    keepTheirWorth({.state = farmState,
                    .prepare = prepareFarm,
                    .open = [](Node& scene) { scene.add(DumplingLayerAdverb::create()); },
                    .play = [] { tap("next/all/build", 2); },
                    .tellsTheTruth = farmTellsTheTruth,
                    .goesOn = farmGoesOn});
}

// Crops fly in from the fields, and from the lands before and after.
TEST_F(EventPlays, Harvest) {
    keepTheirWorth({.state = [] { return std::string(FarmProgress::MachineFarmTime() < 0 ? "ripe" : "grows"); },
                    .prepare = prepareHarvest,
                    .open = [](Node& scene) { scene.add(DumplingLayerAdverb::create()); },
                    .play =
                        [] {
                            for (int twice = 0; twice < 2; ++twice) DumplingLayerAdverb::instance->PetFarmSwirl();
                        },
                    .tellsTheTruth = harvestIsOver,
                    .goesOn = harvestIsOver});
}
