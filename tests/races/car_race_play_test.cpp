// The play is a won level, and the screen shows the drive home.
#include "game/races/car_race_screens.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

using Race = RaceRules;

void prepareRace(int) {
    Race::kEvent.letRun(40000);
    // The player is one step short of home with two rivals already there, so a single win brings
    // him in third. The seed is not used: every run drives the same race.
    Race::put({14, 16, 15, 3, 2}, {14, 15, 15, 3, 2});
    Race::setLeagueStart();
}

void raceTellsTheTruth() {
    // Outside the fixture this takes seconds, so 300 steps go by and the drive can end before the
    // medal is looked for.
    steps(5.0f);
    EXPECT_EQ(Race::SdkRank(), 2);
    const Node* medal = stage::scene()->find("car_race/lanes/row0/finish/hanger/place3");
    EXPECT_TRUE(medal && medal->visibleInTree());
}

void raceGoesOn() {
    Race::startAgain();
    EXPECT_TRUE(Race::userShepherdFinish());
}

}  // namespace

TEST_F(EventPlays, FiveCarDash) {
    keepTheirWorth({.state = [] { return std::to_string(Race::steps(0)); },
                    .prepare = prepareRace,
                    .open = [](Node& scene) { show<LayerCarCorner>(scene, LayerCarCorner::kName); },
                    .play = [] { Race::userShepherdFinish(); },
                    .tellsTheTruth = raceTellsTheTruth,
                    .goesOn = raceGoesOn});
}
