// Houses 6 and 7: what a tap decides, and that a kill takes nothing of it.
#include "game/villa/building.h"

#include "engine/settings.h"
#include "game/economy/stars.h"
#include "game/shell/values.h"
#include "game/villa/building_view.h"
#include "tests/event_plays.h"

#include <gmock/gmock.h>

using namespace engine;
using Rules = DogBuildParse;
using testing::ElementsAre;

namespace {

// Checks the rules of building in areas 0 and 1, first by direct calls and then through the view,
// with functions handed to EventPlays. build() makes the starting point: it clears the record and
// buys the first offer again and again, with the stars set to 3 before each purchase to pay for
// it. Buying the last thing of area 0 moves the builder to area 1, so code that runs after a
// purchase must not take the current area for granted.
void build(int area, int things) {
    Rules::configs.reset();
    Rules::configs.set(Rules::kArea, area);
    Rules::configs.set(Rules::kPanelLesson, 1);
    for (int i = 0; i < things; ++i) {
        GameBasketballLayer::FollowTopStarNum(3);
        Rules::buy(Rules::offers().front());
    }
}

// Each third time the last thing is missing.
void prepare(int seed) {
    const int area = seed % Rules::kAreas, whole = Rules::itemCouns[area];
    // Both branches stay below whole, so something is left to buy: with 19 things, seed 20 builds
    // 1 and seed 21 builds 18.
    build(area, seed % 3 == 0 ? whole - 1 : seed % whole);
    GameBasketballLayer::FollowTopStarNum(20);
}

std::string state() {
    // Stars and record in one text, so that paying without getting, or the reverse, shows as a
    // difference.
    return std::to_string(GameBasketballLayer::PurposeTopStarNum()) + " " + settings::getString("build_config");
}

void open(Node& scene) { scene.add(std::make_unique<BuildingView>(Rules::currentDryIndex()))->showOpera(); }

void buyByTouch() {
    tap("build");
    steps(40);
    tap("offer1/buy", 2);
}

class Building : public Player {};

}  // namespace

TEST_F(Building, OffersOneThingFirstThenThree) {
    build(0, 0);
    EXPECT_THAT(Rules::offers(), ElementsAre(3));
    build(0, 1);
    EXPECT_THAT(Rules::offers(), ElementsAre(17, 18, 0));
    build(0, 17);
    // Two of 19 are left, so the list is shorter than three.
    EXPECT_THAT(Rules::offers(), ElementsAre(15, 16));
    build(1, 0);
    EXPECT_THAT(Rules::offers(), ElementsAre(0, 1, 2));
}

TEST_F(Building, CountsWhatTheStarsCanPay) {
    // A thing can cost more than one star: in area 1, 10 stars pay for 3 things, and 99 for no
    // more than the 15 there are.
    const struct { int area, stars, things; } cases[] = {{0, 0, 0}, {0, 5, 5}, {0, 7, 6}, {1, 10, 3}, {1, 99, 15}};
    for (const auto& one : cases) {
        build(one.area, 0);
        GameBasketballLayer::FollowTopStarNum(one.stars);
        EXPECT_EQ(Rules::canSemanticsItemCount(), one.things) << one.area << ", " << one.stars << " stars";
    }
}

TEST_F(Building, SellsAThingOnceAndTheNextAreaWithTheLast) {
    const struct {
        int area, built, stars, item;
        bool sold, gift;
        int next;
    } cases[] = {
        {0, 0, 0, 3, false, false, 0},  {0, 0, 1, 3, true, false, 0},    {0, 1, 9, 3, false, false, 0},
        {0, 1, 9, 19, false, false, 0}, {0, 1, 2, 17, false, false, 0},  {0, 18, 3, 16, true, true, 1},
        {1, 14, 3, 14, true, true, 1},  {1, 15, 9, 14, false, false, 1},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::Message() << "area " << one.area << ", " << one.built << " built, item " << one.item);
        build(one.area, one.built);
        // In the last row build() has bought the whole area and may have moved on; this puts the
        // builder back.
        Rules::configs.set(Rules::kArea, one.area);
        GameBasketballLayer::FollowTopStarNum(one.stars);
        const auto now = Rules::buy(one.item);
        EXPECT_EQ(now.has_value(), one.sold);
        // A refusal must cost nothing, and a sale just the price it reports.
        EXPECT_EQ(GameBasketballLayer::PurposeTopStarNum(), one.stars - (now ? now->stars : 0));
        EXPECT_EQ(now && now->gift.owed, one.gift);
        EXPECT_EQ(Rules::currentDryIndex(), one.next);
    }
    EXPECT_TRUE(Rules::RadianBuildAll());
}

TEST_F(Building, KeepsAStyleWhereverTheBuilderIsByNow) {
    build(0, 19);
    EXPECT_EQ(Rules::currentDryIndex(), 1);
    // The builder is in area 1 by now, yet a thing in area 0 can be changed by naming its area.
    // Style 3 is accepted and 4 is refused.
    EXPECT_TRUE(Rules::choose(0, 16, 3));
    EXPECT_EQ(Rules::style(0, 16), 3);
    EXPECT_FALSE(Rules::choose(1, 0, 2)) << "it is not built";
    EXPECT_FALSE(Rules::choose(0, 16, 4));
}

TEST_F(EventPlays, Building) {
    keepTheirWorth({.state = state,
                    .prepare = prepare,
                    .open = open,
                    .play = buyByTouch,
                    .tellsTheTruth =
                        [] {
                            const int area = Rules::currentDryIndex();
                            EXPECT_EQ(shown("bottom/built"),
                                      outOf(Rules::getHostFinishedCount(area), Rules::itemCouns[area]));
                        },
                    .goesOn =
                        [] {
                            // Taken before the taps: the last thing moves the builder on, and the
                            // count must be that of the area where it was bought.
                            const int area = Rules::currentDryIndex(), before = Rules::getHostFinishedCount(area);
                            if (Rules::RadianBuildAll()) return;
                            buyByTouch();
                            EXPECT_GT(Rules::getHostFinishedCount(area), before);
                        }});
}
