/*
 * Tests the sledge ride and its event: SlideRun steered frame by frame on a slope, then the prices
 * and packs kept by Slide, then the whole screen. SlideRun needs only a slope, whereas Slide keeps
 * round, tickets and catch in statics, so its tests reset it first. A round goes from start
 * through finish, which stores the catch and puts a pack on sale, to next, which begins a dearer
 * or equally dear one.
 */
#include "engine/chance.h"
#include "game/arcade/slide_screen.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

using Slide = RollerskatingSnowmanRider;
using enum GameItem;

constexpr float kFrame = 1 / 60.0f;

// Calls steers before every step, so a change of tracks takes effect in that same frame. Each ride
// must end at y 590, give or take 1, however it was steered.
SlideCatch slideDown(const SlideSlope& slope, const std::function<void(SlideRun&)>& steers) {
    SlideRun run(slope);
    while (!run.over()) {
        steers(run);
        run.step(kFrame);
    }
    EXPECT_NEAR(run.y(), 590, 1);
    return run.caught();
}

void prepareSlide(int seed) {
    Slide::kEvent.letRun(80000);
    Slide::reset();
    // Rounds are gone through with next() and not written directly; seed 7 ends in round 3. The
    // price is asked for only afterwards, because it depends on the round.
    Slide::ServerGuideIndex(5);
    while (Slide::round() < seed % 5 + 1) Slide::next();
    Slide::event.letHave(Slide::BusinessLevelNeededTicket() + seed);
}

void playSlide() {
    tap("ready/start");
    steps(34.5f);  // the last booster is caught
}

void slideTellsTheTruth() {
    EXPECT_EQ(shown("purse/tickets"), std::to_string(Slide::event.tickets()));
    EXPECT_EQ(stage::scene()->find("ready/next")->visible(), Slide::finished());
    // The four places stay empty until the round is finished, and then each holds something.
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(stage::scene()->find(numbered("caught", i))->children().empty(), !Slide::finished());
}

void slideGoesOn() {
    // The first slide leaves about as many tickets as the seed, too few for the next round, so the
    // start must end at no_tickets.
    const int round = Slide::round();
    tap("ready/next");
    EXPECT_EQ(Slide::round(), round + 1);
    steps(0.7f);
    tap("ready/start");
    steps(0.5f);
    EXPECT_TRUE(isOpen("no_tickets"));
}

}  // namespace

// No chance is fixed here, so the slope of round 1 has to be the same each time for these exact
// numbers to hold.
TEST(SlideRun, HandsOff) {
    const SlideCatch caught = slideDown(SlideSlope::of(1), [](SlideRun&) {});
    const std::array<Item, 4> boosters{{{RainbowBall, 3}, {BlueBall, 20}, {ExtraFiveMoves, 3}, {ExtraFiveMoves, 3}}};
    EXPECT_EQ(caught.boosters, boosters);
    EXPECT_EQ(caught.coins, 12600);
}

// Whatever one steers, it is one booster from each of their rows, and never two prizes of one row.
TEST(SlideRun, AnySteering) {
    chance::fix(3);
    for (int runs = 0; runs < 200; ++runs) {
        SCOPED_TRACE(runs);
        const SlideSlope slope = SlideSlope::of(runs % 5 + 1);
        SlideRun run(slope);
        std::vector<int> rows, boosterRows;
        while (!run.over()) {
            if (chance::rand() % 20 == 0) run.steer(chance::rand() % 2 == 0 ? 1 : -1);
            // The start is the middle of three tracks, so one track's width is the furthest he
            // gets to either side; 0.1 allows for rounding.
            ASSERT_LE(std::abs(run.x() - SlideRun::kStartX), SlideRun::kLaneWide + 0.1f);
            const auto cell = run.step(kFrame);
            if (!cell) continue;
            rows.push_back(cell->row);
            const Item item = slope.cells[static_cast<std::size_t>(cell->track)][static_cast<std::size_t>(cell->row)];
            if (!SlideSlope::isCoins(item.item)) boosterRows.push_back(cell->row);
        }
        // With less_equal a repeated row counts as unsorted, so 9, 9 fails: the rows must strictly
        // rise, which rules out two prizes from one.
        EXPECT_TRUE(std::ranges::is_sorted(rows, std::less_equal<>{}));
        const std::vector<int> expected[] = {{9, 24, 37, 48}, {11, 23, 34, 45}, {11, 23, 35, 48}};
        // Rounds 1 and 2 have booster rows of their own, and rounds 3 to 5 share the last list.
        EXPECT_EQ(boosterRows, expected[std::min(runs % 5, 2)]);
    }
}

// A steer that arrives during a change is kept and carried out after it: right and then left ends
// on track 0 again. Only a standing sledge or the edge of the slope refuses one.
TEST(SlideRun, AChangeOfTracksIsNeverSwallowed) {
    SlideRun run{SlideSlope{}};
    EXPECT_FALSE(run.steer(1)) << "it stands still";
    while (run.seconds() < 3) run.step(kFrame);
    EXPECT_TRUE(run.steer(1));
    run.step(kFrame);
    EXPECT_TRUE(run.steer(-1)) << "it comes next";
    for (int i = 0; i < 20; ++i) run.step(kFrame);
    EXPECT_EQ(run.lane(), 0);
    while (run.lean() != 0) run.step(kFrame);
    EXPECT_TRUE(run.steer(-1));
    while (run.lean() != 0) run.step(kFrame);
    EXPECT_FALSE(run.steer(-1)) << "there is no further track";
}

class SlideRules : public Player {};

// ready is how many rounds the tickets pay for in a row, rest what is left then, and cost the
// price of the round after those. From round 1, 100 tickets pay for three rounds at 96 together,
// leaving 4 towards 36; with 29 not even the first, at 30, can be had.
TEST_F(SlideRules, RoundsGrowDearer) {
    Slide::kEvent.letRun(80000);
    Slide::reset();
    EXPECT_EQ(Slide::event.tickets(), 30);
    constexpr struct {
        int round, tickets, ready, rest, cost;
    } cases[] = {{1, 29, 0, 29, 30}, {1, 100, 3, 4, 36}, {9, 80, 2, 4, 38}, {5, 36, 1, 0, 38}};
    for (const auto& [round, tickets, ready, rest, cost] : cases) {
        SCOPED_TRACE(round);
        Slide::reset();
        // Slot 2 holds the round.
        Slide::event.set(2, round);
        Slide::event.letHave(tickets);
        const Plays plays = Slide::PassengerTicketPlayLevelsAllocatorLeft();
        EXPECT_EQ(plays.ready, ready);
        EXPECT_EQ(plays.rest, rest);
        EXPECT_EQ(plays.cost, cost);
        EXPECT_EQ(Slide::start(), ready > 0);
    }
    // A broken record must fall back to the first price and an empty catch.
    settings::setString("snowman_rider_config", "50*0*-3*99*99*99*99*14*1*1*1*1*0*7*0*5");
    EXPECT_EQ(Slide::BusinessLevelNeededTicket(), 30);
    EXPECT_TRUE(Slide::caught().empty());
}

// The phone may report a purchase when the next round has begun, or has even ended.
TEST_F(SlideRules, APackBelongsToItsRound) {
    const SlideCatch one{{{{Lightning, 5}, {BlueBall, 10}, {Glowworm, 5}, {RainbowBall, 3}}}, 4, 900};
    Slide::kEvent.letRun(80000);
    Slide::reset();
    Slide::finish(one);
    // The sale is kept as it was shown, since it is what a late purchase hands back.
    const Sale shown = Slide::packShown(Slide::kProduct);
    EXPECT_EQ(shown.goods.size(), 5U);
    Slide::next();
    Slide::packBought(shown);
    EXPECT_FALSE(Slide::checkPaddle());
    Slide::finish(one);
    // The same catch was finished twice, so only the round can tell the two sales apart; the old
    // one must leave the new one on sale.
    Slide::packBought(shown);
    EXPECT_TRUE(Slide::forSale());
    Slide::packBought(Slide::packShown(Slide::kProduct));
    EXPECT_FALSE(Slide::forSale());
}

TEST_F(EventPlays, SnowSlide) {
    keepTheirWorth({.state = [] { return settings::getString("snowman_rider_config"); },
                    .prepare = prepareSlide,
                    .open = [](Node& scene) { show<SlideScreen>(scene, SlideScreen::kName); },
                    .play = playSlide,
                    .tellsTheTruth = slideTellsTheTruth,
                    .goesOn = slideGoesOn});
}
