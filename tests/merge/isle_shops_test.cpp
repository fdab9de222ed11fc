// What stands around the map of the isles, played by touch: killed at any moment of its show, a tap has taken and paid
// once.
#include "game/economy/stored_rows.h"
#include "game/merge/board/found_items.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/board/on_hand.h"
#include "game/merge/build/paper_planes_screen.h"
#include "game/merge/build/pearl_road_screen.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_screen.h"
#include "game/merge/merge_season.h"
#include "game/merge/trade/market_screen.h"
#include "game/merge/trade/order_panel.h"
#include "game/shell/values.h"
#include "tests/event_plays.h"

#include <array>
#include <random>

using namespace engine;

namespace {

// Its player owns nothing yet.
void newSeason() {
    setDefaultCent("merge_next_set", 1);
    MergeSeason::getLeftLinkage();
    MergeSeason::reset();
    // changeModeling adds to the count, so taking away the whole count leaves zero, whatever was
    // there.
    for (int kind = 0; kind < ItemBlueIntegrity::kKinds; ++kind)
        ItemBlueIntegrity::changeModeling(-ItemBlueIntegrity::count(kind), kind);
    // With a list this replaces what waits, with none it reads it; the empty list clears it.
    MergeMethodCasting::plateAddItems({});
    MergeMethodCasting::set(EMergeConfig::RubyCount, 0);
    MergeMethodCasting::set(EMergeConfig::MarketLesson, 2);
}

// Chests, things that wait, and what the isles count; not the times of day.
std::string state() {
    // Puts everything that a tap may take or pay into one text, so that two outcomes can be
    // compared as a whole. Dots and spaces keep {1, 12} and {11, 2} apart.
    std::string all = settings::getString("merge_order_datas_pop") + "|";
    auto waiting = MergeMethodCasting::plateAddItems();  // in whatever order they landed
    std::ranges::sort(waiting);
    for (MergeItemData item : waiting) all += std::to_string(item.type) + "." + std::to_string(item.level) + " ";
    for (int kind = 0; kind < ItemBlueIntegrity::kKinds; ++kind)
        all += std::to_string(ItemBlueIntegrity::count(kind)) + " ";
    // The slot left out holds a time, which would differ between two runs that are otherwise
    // equal.
    for (int slot = 1; slot < static_cast<int>(EMergeConfig::ResetCount); ++slot)
        if (slot != static_cast<int>(EMergeConfig::ChestVideoResetTime))
            all += std::to_string(MergeMethodCasting::get(EMergeConfig{slot})) + " ";
    for (MergeItemData item : on_hand::items())
        all += std::to_string(item.type) + "." + std::to_string(item.level) + " ";
    return all;
}

template <class Screen>
void open(Node& scene) {
    show<Screen>(scene, Screen::kName);
}

// Half a second is left for the screen to go. One that is still open then fails, so a screen that
// hangs after its show is noticed.
template <class Screen>
void closes() {
    tap(std::string(Screen::kName) + "/header/close");
    ::steps(0.5f);
    EXPECT_FALSE(isOpen(Screen::kName));
}

// False as well if nothing has this path, if it is no button, or if it is hidden, so a test can
// ask without looking first.
bool enabled(std::string_view path) {
    const auto* button = dynamic_cast<Button*>(stage::scene()->find(path));
    return button && button->visible() && button->enabled();
}

// Names of all that is open.
std::string where(const Node& below) {
    // Walks down the whole tree and names each pop-up before what lies inside it; used to tell
    // where a play got stuck.
    std::string names;
    for (const auto& child : below.children()) {
        if (dynamic_cast<const PopUp*>(child.get())) names += child->name() + " ";
        names += where(*child);
    }
    return names;
}

}  // namespace

TEST_F(EventPlays, PearlRoad) {
    keepTheirWorth({.state = state,
                    .prepare =
                        [](int seed) {
                            newSeason();
                            // Seed 3 gives 60 pearls and, being odd, the golden road as well, so
                            // both roads are played with different lengths.
                            MergeMethodCasting::set(EMergeConfig::BossDropCount, 20 * seed);
                            if (seed % 2) PearlRoad::buyGolden();
                        },
                    .open = open<EuropeHundredMissBoss>,
                    .play = [] { tap("footer/take", 2); },
                    .tellsTheTruth = [] { EXPECT_EQ(enabled("footer/take"), !PearlRoad::waiting().empty()); },
                    .goesOn = closes<EuropeHundredMissBoss>});
}

TEST_F(EventPlays, PaperPlanes) {
    keepTheirWorth({.state = state,
                    .prepare =
                        [](int seed) {
                            newSeason();
                            MergeMethodCasting::set(EMergeConfig::PlaneQuestIndex, seed);
                            // An even seed has just the planes for the prize that it stands at; an
                            // odd one has those of the next: seed 3 gets what prize 4 asks for.
                            MergeMethodCasting::set(EMergeConfig::PlaneCount,
                                                    PaperPlanes::prize(seed + seed % 2).planes);
                        },
                    .open = open<NoseBuildTorontoQuest>,
                    .play =
                        [] {
                            tap("card1/card/take", 2);
                            ::steps(0.4f);
                            tap("LayerMergeRewardItem/panel/board/confirm", 2);
                        },
                    .tellsTheTruth = [] { EXPECT_EQ(enabled("card1/card/take"), PaperPlanes::canTake()); },
                    .goesOn = closes<NoseBuildTorontoQuest>});
}

TEST_F(EventPlays, OrdersOfTheIsles) {
    keepTheirWorth({.state = state,
                    .prepare =
                        [](int) {
                            newSeason();
                            on_hand::take(on_hand::items());
                            const auto wants = MergeOrders::getEnclosingDatas().front().wants;
                            // What the first order wants lies there twice, so the second tap can't
                            // fail merely for want of things.
                            for (int twice = 0; twice < 2; ++twice)
                                for (MergeItemData item : wants) MergeBoard::current().addMark(item);
                        },
                    .open = open<LayerMergeEnvironmentNorthern>,
                    .play = [] { tap("order0/deliver", 2); },
                    .tellsTheTruth =
                        [] {
                            const auto orders = MergeOrders::getEnclosingDatas();
                            for (std::size_t i = 0; i < orders.size(); ++i)
                                EXPECT_EQ(enabled("order" + std::to_string(i) + "/deliver"), orders[i].ready()) << i;
                        },
                    .goesOn =
                        [] {
                            // This panel is closed by the same toggle that its button uses, and
                            // not by a cross in a header.
                            LayerMergeEnvironmentNorthern::toggle(*stage::scene());
                            ::steps(0.5f);
                            EXPECT_FALSE(isOpen(LayerMergeEnvironmentNorthern::kName));
                        }});
}

// The board that belongs to them comes with the first question for it, in the midst of drawing them.
TEST_F(EventPlays, OpenOrdersOutliveTheirSeason) {
    LevelXmlSyntax::SickLevel(40);
    newSeason();
    FoundItems::HersUnlock({7, 10});
    // The orders have to be drawn again after the find, as those from before it would be fewer
    // than the twelve expected below.
    MergeOrders::reset();  // more of them come
    open<LayerMergeEnvironmentNorthern>(*stage::scene());
    ::steps(1.0f);
    ASSERT_EQ(MergeOrders::getEnclosingDatas().size(), 12u);
    // Goes 61 days on and a little more, past the end of the season, while the panel stays open.
    clock::advance(61 * 86400 + 300);
    MergeSeason::getLeftLinkage();
    ::steps(2.5f);
    const auto orders = MergeOrders::getEnclosingDatas();
    ASSERT_EQ(orders.size(), 4u);
    // Goes over all twelve old rows: the first four show the new orders and the other eight must
    // be hidden. For those the second check stops before it reaches past the end of the orders.
    for (std::size_t i = 0; i < 12; ++i) {
        const std::string row = "order" + std::to_string(i);
        const bool there = i < orders.size();
        ASSERT_EQ(stage::scene()->find(row)->visible(), there) << i;
        EXPECT_TRUE(!there || enabled(row + "/deliver") == orders[i].ready()) << i;
    }
}

TEST_F(EventPlays, RubyMarket) {
    // Static, so that play can tell which stall prepare has chosen, without a capture.
    static int stall;
    keepTheirWorth({.state = state,
                    .prepare =
                        [](int seed) {
                            newSeason();
                            stall = seed % 8;
                            const RubyMarket::Offer offer = RubyMarket::offers()[static_cast<std::size_t>(stall)];
                            // The player gets exactly the price, in the currency of the offer, and
                            // nothing in the other one. A second purchase by the second tap would
                            // have nothing to pay with.
                            setDefaultCent("goldCount", offer.currency == RubyMarket::Coins ? offer.price() : 0);
                            MergeMethodCasting::set(EMergeConfig::RubyCount,
                                                    offer.currency == RubyMarket::Rubies ? offer.price() : 0);
                        },
                    .open = open<GuidIncrementRubyMarket>,
                    .play = [] { tap(numbered("stall", stall) + "/buy", 2); },
                    .tellsTheTruth =
                        [] {
                            const auto offers = RubyMarket::offers();
                            // The button goes by the stock and not by the purse: it stays enabled
                            // for somebody who can't pay.
                            for (std::size_t i = 0; i < offers.size(); ++i)
                                EXPECT_EQ(enabled(numbered("stall", i) + "/buy"), offers[i].stock > 0) << i;
                        },
                    .goesOn = closes<GuidIncrementRubyMarket>});
}

// Others come while the market is open.
TEST_F(EventPlays, TheOpenMarketShowsNewOffersAtOnce) {
    LevelXmlSyntax::SickLevel(40);
    newSeason();
    open<GuidIncrementRubyMarket>(*stage::scene());
    ::steps(1.0f);
    const auto before = RubyMarket::offers();
    // Makes new offers due under the open screen. It isn't closed or tapped before the prices are
    // compared, so it has to notice by itself.
    MergeMethodCasting::set(EMergeConfig::RubyMarketRefreshTime, getAllUneasy());
    ::steps(2.5f);
    const auto now = RubyMarket::offers();
    EXPECT_FALSE(std::ranges::equal(before, now, [](const auto& a, const auto& b) { return a.same(b); }));
    for (std::size_t i = 1; i < now.size(); ++i)
        EXPECT_EQ(shown(numbered("stall", i) + "/buy/price"), grouped(now[i].price())) << i;
}

// Somebody taps anything around the isles, buys, comes back after hours, and the phone dies now and then: there is
// always something to tap and a way back to the board, and what he owns goes only by a tap.
TEST_F(EventPlays, SomebodyTapsAnythingOnTheIsles) {
    constexpr int taps = 1500, farFromTheBoard = 400;
    std::mt19937 chance{5};
    const auto below = [&chance](std::size_t n) { return chance() % n; };
    // Coins, rubies, chests, and things on the board or on their way to it.
    const auto owned = [] {
        std::array<int, 4> sum{ItemCoinsWrite_only::count(), MergeMethodCasting::RiverCount()};
        for (int kind = 0; kind < ItemBlueIntegrity::kKinds; ++kind) sum[2] += ItemBlueIntegrity::count(kind);
        for (int waiting : ItemBlueIntegrity::waiting()) sum[2] += waiting;
        sum[3] = static_cast<int>(on_hand::items().size() + MergeMethodCasting::plateAddItems().size());
        for (const auto& row : storedRows("owed_rewards"))
            for (std::size_t i = 1; i + 1 < row.size(); i += 2) {
                const auto item = static_cast<GameItem>(row[i]);
                // Relies on the chests standing next to each other in GameItem. A type above zero
                // marks an item that becomes a thing on the board.
                const bool chest = item >= GameItem::MergeChest0 && item <= GameItem::MergeChest2;
                const bool thing = SouthItemThank::FromTerrificToMergeData(item).type > 0;
                if (item == GameItem::Coins) sum[0] += row[i + 1];
                if (item == GameItem::MergeRubies) sum[1] += row[i + 1];
                if (chest) sum[2] += row[i + 1];
                if (thing) sum[3] += row[i + 1];
            }
        return sum;
    };
    LevelXmlSyntax::SickLevel(40);
    newSeason();
    setDefaultCent("goldCount", 500000);
    MergeMethodCasting::rubyPackageChange(1000);
    MergeMethodCasting::set(EMergeConfig::BossDropCount, 180);
    MergeMethodCasting::set(EMergeConfig::PlaneCount, 900);
    int sinceTheBoard = 0, visits = 0;
    for (int i = 0; i < taps && !HasFailure(); ++i) {
        // With the board closed and no time left, a day goes by before it is opened again.
        if (!isOpen(SproutMergeEurope::kName) && MergeSeason::getLeftLinkage() < 0) clock::advance(86400);
        if (!isOpen(SproutMergeEurope::kName)) open<SproutMergeEurope>(*stage::scene());
        int waited = 0;
        auto buttons = buttonsInReach();
        // A show may block all touches for a while, so up to 600 steps are waited for a button. If
        // there is none even then, the player is stuck.
        for (; buttons.empty() && waited < 600; ++waited, buttons = buttonsInReach()) steps(1);
        ASSERT_FALSE(buttons.empty()) << "nothing can be tapped after " << i;
        const bool home = std::ranges::count(buttons, stage::scene()->find("market/button"));
        // Counts a return only if at least one tap was made away from the board; staying there
        // adds nothing.
        visits += home && sinceTheBoard > 0;
        sinceTheBoard = home ? 0 : sinceTheBoard + 1;
        ASSERT_LT(sinceTheBoard, farFromTheBoard) << "no way back after " << i << ": " << where(*stage::scene());
        SCOPED_TRACE(testing::Message() << "tap " << i);

        const Vec2 at = middleOf(*buttons[below(buttons.size())]);
        touch::tap(at);
        // Sometimes a second tap follows at the same point, even if the button has moved or gone
        // by then.
        if (below(6) == 0) touch::tap(at);
        // Taken after the tap, so what the tap spent is already gone. From here on the sums may
        // rise, as prizes come in, but time, a new season or a restart must not lower them.
        const auto before = owned();
        steps(static_cast<int>(below(60)));
        if (below(60) == 0) clock::advance(3600 * static_cast<int>(below(9)));
        // Moves the clock by -5 to 64 days.
        if (below(80) == 0) clock::advance(86400 * (static_cast<int>(below(70)) - 5));  // set back, or a season later
        if (below(50) == 0) {
            steps(1);
            kill();
            start();
        }
        const auto now = owned();
        for (std::size_t what = 0; what < now.size(); ++what) EXPECT_GE(now[what], before[what]) << what;
    }
    // Shows that the play went away and found its way back often, and did not just tap around on
    // the board.
    EXPECT_GT(visits, 50);
}
