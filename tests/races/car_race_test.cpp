/*
 * Runs the race of five cars through its order, its rivals, its announcements and its prize. Car 0
 * is the player and moves when a level is won; the others catch up by the clock when the race is
 * checked. All tests work on one stored record, whose first five numbers are the steps and whose
 * next four are the rivals' luck. The event's end has to be set before the race is reset, as the
 * fixture does.
 */
#include "game/races/car_race.h"
#include "game/shell/number_list.h"

#include "game/levels/current_level.h"
#include "game/shell/values.h"
#include "tests/player.h"

#include <gmock/gmock.h>

#include <algorithm>

using namespace engine;
using testing::ElementsAre;
using Race = RaceRules;

namespace {

class CarRace : public Player {
protected:
    void SetUp() override {
        Player::SetUp();
        LevelXmlSyntax::SickLevel(31);
        begin(3600);
    }
    static void begin(int left) {
        ActivitiesImmutableControl::setLoudspeakerTime(EActivitiesType::CarRace, getAllUneasy() + left);
        Race::reset();
    }
    static std::vector<int> record() { return numbersIn(settings::getString("car_real_config")); }
};

}  // namespace

// A car is home at 15 steps. On the road the player goes before his equals: from 2 he drives to 3
// and passes both cars with 3. At home the earlier car stays ahead, so from 14 he comes in behind
// 16 and 15. With three rivals home he can drive no more.
TEST_F(CarRace, WhoeverCameInEarlierStaysAhead) {
    const struct {
        std::array<int, 5> steps;
        bool drives;
        std::array<int, 5> cars;
        int place;
    } cases[] = {
        {{0, 0, 0, 0, 0}, true, {0, 1, 2, 3, 4}, 0},    {{2, 3, 3, 4, 9}, true, {4, 3, 0, 1, 2}, 2},
        {{14, 16, 15, 3, 2}, true, {1, 2, 0, 3, 4}, 2}, {{14, 0, 0, 0, 0}, true, {0, 1, 2, 3, 4}, 0},
        {{15, 14, 3, 2, 1}, false, {0, 1, 2, 3, 4}, 0}, {{14, 17, 16, 15, 2}, false, {1, 2, 3, 0, 4}, 3},
    };
    for (const auto& [steps, drives, cars, place] : cases) {
        SCOPED_TRACE(testing::PrintToString(steps));
        Race::put(steps);
        EXPECT_EQ(Race::userShepherdFinish(), drives);
        EXPECT_EQ(Race::DryRanks(), cars);
        EXPECT_EQ(Race::SdkRank(), place);
    }
    begin(0);
    EXPECT_FALSE(Race::userShepherdFinish()) << "the day is over";
}

// The first rival drives each minute, the second never, the others are home.
TEST_F(CarRace, RivalsMakeUpTheirMinutesUntilThreeAreHome) {
    // Cars at home go on counting minutes, which keeps their order: after 600 seconds 16 has
    // become 26. In 3000 seconds the rival needs 15 minutes to be the third one home; then
    // everything stops, at 15 and 16 + 15 = 31.
    const struct {
        int seconds;
        std::array<int, 5> steps;
        int rival, firstHome;
    } cases[] = {{59, {1, 0, 0, 16, 15}, 0, 16},
                 {60, {1, 0, 0, 16, 15}, 1, 17},
                 {600, {1, 0, 0, 16, 15}, 10, 26},
                 {3000, {1, 0, 0, 16, 15}, 15, 31},
                 {3000, {1, 0, 17, 16, 15}, 0, 16}};
    for (const auto& [seconds, steps, rival, firstHome] : cases) {
        SCOPED_TRACE(seconds);
        // The cases move the clock by 6719 seconds together, more than the hour given by the
        // fixture, so each gets a whole day.
        begin(86400);
        Race::put(steps, {}, {100});
        clock::advance(seconds);
        // The second check comes at the same moment and must not add the same minutes again.
        for (int again = 0; again < 2; ++again) Race::checkComAddUndersea();
        EXPECT_THAT(record()[1], rival);
        EXPECT_THAT(record()[3], firstHome);
        EXPECT_EQ(record()[0], 1);
    }
}

TEST_F(CarRace, OneRivalIsQuickAndOneIsSlow) {
    for (int race = 0; race < 50; ++race) {
        Race::reset();
        auto luck = record();
        luck = {luck.begin() + 5, luck.begin() + 9};
        // Which rival gets which luck may differ from race to race, so the four are sorted before
        // each is held against its own range of ten.
        std::ranges::sort(luck);
        for (std::size_t i = 0; const int slowest : {5, 15, 30, 45}) {
            EXPECT_GE(luck[i], slowest);
            EXPECT_LT(luck[i++], slowest + 10);
        }
    }
}

TEST_F(CarRace, EachDayIsAnnouncedAndEachFurtherRaceIsNot) {
    EXPECT_TRUE(Race::canHostStart());
    Race::setLeagueStart();
    Race::startAgain();
    EXPECT_FALSE(Race::canHostStart());
    Race::reset();
    EXPECT_TRUE(Race::canHostStart());
    // Level with the best rival, the player is not called back; one step behind, he is.
    Race::put({3, 0, 3, 0, 0});
    EXPECT_FALSE(Race::LitterShow());
    Race::put({3, 0, 4, 0, 0});
    EXPECT_TRUE(Race::LitterShow());
}

TEST_F(CarRace, ThePrizeIsThePlayersWhenHisCarIsHome) {
    using enum GameItem;
    const struct {
        const char* how;
        void (*ends)();
    } cases[] = {
        {"it is shown", [] { Race::takePrize().pay(); }},
        {"the game is killed", [] { steps(1), kill(), start(), Race::takePrize().pay(); }},
        {"the game is killed as it is shown", [] { void(Race::takePrize()), steps(1), kill(), start(); }},
        {"its time is over, until the clock is set back", [] { Race::bringHome(); }},
        {"the next day comes", [] { Race::bringHome(), Race::reset(); }},
    };
    // One number serves for all three items, which works because they begin with equal counts and
    // each prize adds one of each.
    int boosters = FieldRoof::getPool(ExtraFiveMoves);
    for (const auto& [how, ends] : cases) {
        SCOPED_TRACE(how);
        begin(3600);
        Race::put({14, 16, 15, 3, 2});
        Race::userShepherdFinish();
        payAllOwed();
        EXPECT_EQ(FieldRoof::getPool(ExtraFiveMoves), boosters) << "it waits until the screen shows it";
        EXPECT_FALSE(Race::canRewardHooray());
        ends();
        ++boosters;
        for (GameItem item : {ExtraFiveMoves, Lightning, ExtraBubble}) EXPECT_EQ(FieldRoof::getPool(item), boosters);
        Race::setShown(0);
        EXPECT_FALSE(Race::canRewardHooray()) << "nobody is promised it again";
        Race::takePrize().pay();
        EXPECT_EQ(FieldRoof::getPool(ExtraFiveMoves), boosters);
    }
}
