// What the eggs hold, how a round ends whatever was stored, and a smash that is killed anywhere.
#include "game/board_events/egg_smash_screen.h"
#include "tests/event_plays.h"

#include <set>

using namespace engine;

namespace {

using Eggs = LayerFilmSmash;

// The hammers are given last, since the reset before would undo them.
void begin(int hammers) {
    Eggs::kEvent.letRun(86400);
    Eggs::reset();
    Eggs::ServerGuideIndex(5);
    Eggs::event.letHave(hammers);
}

// Whichever eggs the player picks, each prize comes once at most, the big one ends the round, and the last prize is
// among the last two.
TEST_F(Player, ARoundEndsWithItsBigPrize) {
    begin(100000);
    EXPECT_FALSE(Eggs::smash(0));  // not paid
    std::set<std::size_t> lengths;
    for (int round = 1; round <= 200; ++round) {
        ASSERT_EQ(Eggs::index(), round);
        std::set<int> seen;
        // Starts at another egg each round and wraps around, so round 13 begins with egg 3.
        // Content 0 is the big prize, and the loop ends as soon as it is seen.
        for (int egg = round % Eggs::kEggs; !seen.contains(0); egg = (egg + 1) % Eggs::kEggs) {
            ASSERT_TRUE(Eggs::pay());
            // One payment is good for one smash, so a second is refused until an egg is broken.
            EXPECT_FALSE(Eggs::pay());
            const auto smashed = Eggs::smash(egg);
            ASSERT_TRUE(smashed);
            EXPECT_TRUE(seen.insert(smashed->content).second);
            if (smashed->content == Eggs::kEggs - 1) {
                // seen already holds this prize, so 9 means that eight others came before it.
                EXPECT_GE(seen.size(), 9u);
            }
            if (smashed->content == 3) {
                // Every fifth round is richer: 6000 in rounds 5 and 10, 1000 in those between.
                EXPECT_EQ(smashed->won.goods.front().count, round % 5 == 0 ? 6000 : 1000);
            }
            if (smashed->content == 0) {
                EXPECT_EQ(smashed->won.goods.size(), 3u);
                EXPECT_GE(smashed->won.goods.back().count, 2000);
                EXPECT_LE(smashed->won.goods.back().count, 5000);
            }
        }
        lengths.insert(seen.size());
    }
    // The big prize must have turned up as the first egg, as the tenth, and at each place between.
    EXPECT_EQ(lengths.size(), 10u);
}

// Each case spoils one part of the stored round 3, and pay() has to mend it before anything is
// smashed. What can still be played stays round 3; with the big prize gone or no egg whole, round
// 4 begins, and a missing round number becomes 1.
TEST_F(Player, ADamagedRoundCanBePlayedOn) {
    // Where three runs of ten slots begin: the prize order in 4 to 13, the prizes taken in 14 to
    // 23, the broken eggs in 24 to 33.
    constexpr int order = 4, taken = 14, broken = 24;
    const struct {
        const char* what;
        void (*damage)();
        int round;
    } cases[] = {
        {"nothing", [] {}, 3},
        {"no order", [] { Eggs::event.fill(order, 10, -1); }, 3},
        {"a prize twice", [] { Eggs::event.set(order + 5, Eggs::event.get(order + 6)); }, 3},
        {"the big prize is taken", [] { Eggs::event.set(taken, 1); }, 4},
        {"all eggs are broken", [] { Eggs::event.fill(broken, 10, 1); }, 4},
        {"no round", [] { Eggs::event.set(1, 0); }, 1},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        begin(100);
        Eggs::stand(3, 2, 4);
        one.damage();
        ASSERT_TRUE(Eggs::pay());
        EXPECT_EQ(Eggs::index(), one.round);
        int egg = 0;
        while (Eggs::getEggFileBreak(egg)) ++egg;
        const auto smashed = Eggs::smash(egg);
        ASSERT_TRUE(smashed);
        // A smashed prize is marked as taken, except the big one: it ends the round, and the new
        // round has no prize taken yet.
        EXPECT_EQ(Eggs::getRewardIsNoise(smashed->content), smashed->content != 0);
    }
}

// Needs at least one whole egg, as the search has no other end. Eggs count from 0 in the rules and
// from 1 in the scene, so index 2 is egg3.
std::string wholeEgg() {
    int egg = 0;
    while (Eggs::getEggFileBreak(egg)) ++egg;
    return "egg" + std::to_string(egg + 1) + "/hold";
}

}  // namespace

TEST_F(EventPlays, EggSmash) {
    keepTheirWorth({.state = [] { return settings::getString("egg_smash_config"); },
                    .prepare =
                        [](int seed) {
                            begin(0);
                            // Seeds divisible by 3 differ in the last argument, and at most 8 of
                            // the second leaves eggs to smash. Seed 4 stands in round 5 with 4 and
                            // 9.
                            Eggs::stand(1 + seed % 6, seed % 9, seed % 3 == 0 ? 0 : 9);
                            Eggs::event.letHave(10 + seed);
                            // Paid for beforehand, so that the play is nothing but the tap on an
                            // egg.
                            Eggs::pay();
                        },
                    .open = [](Node& scene) { showScreen<EggSmashScreen>(scene); },
                    .play = [] { tap(wholeEgg()); },
                    .tellsTheTruth =
                        [] {
                            EXPECT_EQ(shown("hammers/Text"), std::to_string(Eggs::event.tickets()));
                            EXPECT_EQ(shown("round/Text"), "Round " + std::to_string(Eggs::index()));
                            for (int i = 0; i < Eggs::kEggs; ++i)
                                EXPECT_EQ(stage::scene()->find("egg" + std::to_string(i + 1))->find("cup")->visible(),
                                          Eggs::getEggFileBreak(i));
                        },
                    .goesOn =
                        [] {
                            const int hammers = Eggs::event.tickets();
                            tap("footer/smash");
                            // Either outcome will do, since the hammers left over depend on the
                            // seed and on how far the play came.
                            EXPECT_TRUE(isOpen("egg_shop") || Eggs::event.tickets() == hammers - Eggs::kPrice);
                        }});
}
