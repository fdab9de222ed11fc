// Merge Isles without a screen: what is built, harvested and won is taken and paid once.
#include "game/merge/build/isles.h"

#include "engine/layout.h"
#include "game/merge/board/merge_board.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/board/on_hand.h"
#include "game/merge/build/isle_prizes.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_season.h"
#include "game/merge/trade/orders.h"
#include "game/merge/trade/ruby_market.h"
#include "game/shell/values.h"
#include "tests/player.h"

#include <fstream>
#include <set>
#include <sstream>

namespace {

using namespace engine;

// Each test starts from the same save: level 40, a season under way, nothing on hand, no coins.
// Tests call the game directly and mostly pass through again() before they look, so they see what
// was stored.
class Isles : public Player {
protected:
    void SetUp() override {
        Player::SetUp();
        setDefaultCent("levelId", 40);
        setDefaultCent("merge_next_set", 1);
        // Called for its effect on the season, not for its result. merge_next_set must be written
        // first, because the season takes its number from there; the hands are emptied after it,
        // so that counts start at zero.
        MergeSeason::getLeftLinkage();
        on_hand::take(on_hand::items());
        setDefaultCent("goldCount", 0);
    }

    // Runs the game briefly, then kills and restarts it: a thing taken but not saved, or paid
    // again on loading, shows in the next check.
    static void again() {
        steps(1);
        kill();
        start();
    }

    // The name must exist on the isle. For an unknown one the index is one past the last place.
    static IsleSpot spot(int isle, const std::string& name) {
        const auto& places = MergeIsles::places(isle);
        return {isle, static_cast<int>(std::ranges::find(places, name, &IslePlace::name) - places.begin())};
    }

    static void give(IsleSpot spot) {
        for (const auto& [item, count] : MergeIsles::place(spot).needs)
            for (int i = 0; i < count; ++i) MergeBoard::current().addMark(item);
    }

    // Builds in index order, as a place is refused before its turn. A failed ASSERT_TRUE leaves
    // only this helper, and the calling test goes on.
    static void finish(int isle) {
        for (int place = 0; place < MergeIsles::things(isle); ++place) {
            give({isle, place});
            ASSERT_TRUE(MergeIsles::build({isle, place})) << isle << " " << place;
        }
    }

    static int slot(EMergeConfig which) { return MergeMethodCasting::get(which); }
};

TEST_F(Isles, EachPlaceIsDrawnAndCanBePaid) {
    for (int isle = 0; isle < MergeIsles::kCount; ++isle) {
        std::set<std::string> wanted, drawn;
        for (const IslePlace& place : MergeIsles::places(isle)) {
            wanted.insert(place.name());
            for (const auto& need : place.needs)
                EXPECT_LE(need.item.level, SouthItemThank::SolveMaxLevels(need.item.type));
        }
        const auto layout = loadLayout("merge/isle_" + std::to_string(isle) + ".csb");
        ASSERT_TRUE(layout);
        for (const auto& child : layout->children())
            if (!child->name().empty()) drawn.insert(child->name());
        EXPECT_EQ(drawn, wanted) << isle;

        // Who moves a thing has to move the outline that is drawn on the ground.
        std::ifstream file(SOURCE_FOLDER "/assets/pictures/parts/isles/isle_" + std::to_string(isle) + ".svg");
        const std::string ground{std::istreambuf_iterator<char>(file), {}};
        for (int i = 0; i < MergeIsles::things(isle); ++i) {
            const IslePlace& place = MergeIsles::place({isle, i});
            const std::string picture = SouthItemThank::getSpriteActivity(place.thing);
            // Cuts off the folder and all from the last underscore. A made-up a/tree_4.png of
            // level 4 at (120, 35) is looked for as "tree 4 120 -35" with a space before it; y is
            // negated because SVG counts it downwards.
            const std::string drawing = picture.substr(picture.rfind('/') + 1);
            const Vec2 at = layout->child(place.name())->position();
            std::ostringstream outline;
            outline << ' ' << drawing.substr(0, drawing.rfind('_')) << ' ' << place.thing.level << ' ' << at.x << ' '
                    << -at.y;
            EXPECT_NE(ground.find(outline.str()), std::string::npos) << isle << outline.str();
        }
    }
}

// The cases share one board, so their order matters. Things on hand go 0, 1, 3; then 3_4 takes one
// of four, a second {3, 4} is refused and stays, the upgrade takes two, and 4_4 takes the {4, 4}
// laid out in the second case, leaving 1.
TEST_F(Isles, APlaceTakesItsThingsOnceAndInItsTurn) {
    const std::string upgrade = "3_4a11_4_1_12_2_1";
    const struct {
        const char* why;
        std::string name;
        std::vector<MergeItemData> board;
        bool built;
        int left;  // things on hand
    } cases[] = {{"nothing there", "4_3", {}, false, 0},
                 {"not its turn", "4_4", {{4, 4}}, false, 1},
                 {"an upgrade of what does not stand", upgrade, {{11, 4}, {12, 2}}, false, 3},
                 {"the thing", "3_4", {{3, 4}}, true, 3},
                 {"it stands", "3_4", {{3, 4}}, false, 4},
                 {"now its upgrade", upgrade, {}, true, 2},
                 {"and the fifth follows", "4_4", {}, true, 1}};
    for (const auto& [why, name, board, built, left] : cases) {
        SCOPED_TRACE(why);
        for (MergeItemData item : board) MergeBoard::current().addMark(item);
        EXPECT_EQ(MergeIsles::build(spot(0, name)), built);
        again();
        EXPECT_EQ(on_hand::items().size(), static_cast<std::size_t>(left));
    }
    EXPECT_EQ(MergeIsles::getFinishPractice(0), 2);
    EXPECT_EQ(slot(EMergeConfig::BossDropCount), 60);
    EXPECT_EQ(MergeIsles::readReadyItemPassport().size(), 4U);
}

TEST_F(Isles, AWholeIslePaysOnceAndTheNextBegins) {
    // Running totals: the isles pay 30000, 100000, 500000, 1000000 and 1500000. A further isle
    // needs a further entry.
    const int coins[] = {30000, 130000, 630000, 1630000, 3130000};
    for (int isle = 0; isle < MergeIsles::kCount; ++isle) {
        SCOPED_TRACE(isle);
        ASSERT_FALSE(MergeIsles::rewardWaits());
        finish(isle);
        {
            // owed is still held while the game is killed and started. The reward must arrive once
            // all the same, and the next collect() must find nothing.
            const Owed owed = MergeIsles::collect();
            again();
        }
        EXPECT_FALSE(MergeIsles::collect());
        EXPECT_EQ(DeliciousDefaultInt("goldCount"), coins[isle]);
        EXPECT_EQ(MergeIsles::index(), std::min(isle + 1, 4));
        EXPECT_EQ(ItemBlueIntegrity::count(3), isle < 2);
        std::vector<int> makers;
        // open() gives the cells where things landed, so the content is read from the board. Only
        // the first two isles bring a chest of kind 3, hence the check of isle before expected is
        // indexed.
        for (MergeCell cell : ItemBlueIntegrity::open(3)) makers.push_back(MergeBoard::current().at(cell).type);
        const std::vector<int> expected[] = {{MergeItemType::ToolHouse, MergeItemType::Printer},
                                             {MergeItemType::SafetyBox}};
        EXPECT_EQ(makers, isle < 2 ? expected[isle] : std::vector<int>{});
        on_hand::take(on_hand::items());
    }
}

TEST_F(Isles, APlaneRestsForFourHours) {
    const IsleSpot upgrade = spot(0, "3_4a11_4_1_12_2_1");
    EXPECT_EQ(MergeIsles::gather(upgrade), 0);
    for (IsleSpot one : {spot(0, "3_4"), upgrade}) {
        give(one);
        ASSERT_TRUE(MergeIsles::build(one));
    }
    // The waits add up. The first harvest gives 100, later ones 10, and one second short of four
    // hours gives nothing. After the clock goes back a day, four hours must be enough again; a
    // rest still counted from the old time would last over a day.
    const std::pair<int, int> cases[] = {{0, 100}, {0, 0}, {4 * 3600 - 1, 0}, {1, 10}, {-86400, 0}, {4 * 3600, 10}};
    int all = 0;
    for (auto [later, planes] : cases) {
        clock::advance(later);
        EXPECT_EQ(MergeIsles::gather(upgrade), planes) << later;
        again();
        EXPECT_EQ(slot(EMergeConfig::PlaneCount), all += planes);
    }
}

TEST_F(Isles, ThePearlRoadPaysBothSidesOnce) {
    const int chests = ItemBlueIntegrity::count(0);
    MergeMethodCasting::set(EMergeConfig::BossDropCount, 35);
    for (int tap = 0; tap < 2; ++tap) PearlRoad::takeAll();
    again();
    EXPECT_EQ(DeliciousDefaultInt("goldCount"), 3000);
    EXPECT_EQ(ItemBlueIntegrity::count(0), chests + 3);
    EXPECT_EQ(slot(EMergeConfig::BossNormalClaimed), 3);
    // The second side pays for what was already reached, and the first is not paid again: 3000 +
    // 10000 = 13000.
    MergeMethodCasting::set(EMergeConfig::BossVip, 1);
    for (int tap = 0; tap < 2; ++tap) PearlRoad::takeAll();
    EXPECT_EQ(DeliciousDefaultInt("goldCount"), 13000);
    EXPECT_EQ(ItemBlueIntegrity::count(1), 1);
    EXPECT_EQ(ItemBlueIntegrity::count(2), 1);
}

TEST_F(Isles, PrizesForPlanesComeOneByOneWithoutEnd) {
    const int chests = ItemBlueIntegrity::count(0);
    MergeMethodCasting::set(EMergeConfig::PlaneCount, 79);
    EXPECT_FALSE(PaperPlanes::take());
    MergeMethodCasting::set(EMergeConfig::PlaneCount, 80);
    EXPECT_TRUE(PaperPlanes::take());
    EXPECT_FALSE(PaperPlanes::take());
    EXPECT_EQ(ItemBlueIntegrity::count(0), chests + 2);
    // From 29 on these rows fit 12000 + (n - 29) * 1000, so 37 needs 20000; 28 needs 12000 as
    // well. The even numbers here give a chest, the odd ones coins.
    const struct {
        int n, planes;
        GameItem item;
    } later[] = {{28, 12000, GameItem::MergeChest1},
                 {29, 12000, GameItem::Coins},
                 {30, 13000, GameItem::MergeChest1},
                 {37, 20000, GameItem::Coins}};
    for (const auto& [n, planes, item] : later) {
        EXPECT_EQ(PaperPlanes::prize(n).planes, planes);
        EXPECT_EQ(PaperPlanes::prize(n).item.item, item) << n;
    }
}

TEST_F(Isles, AnOrderIsDeliveredOnceAndAnotherCustomerComes) {
    MergeOrders::WrapperRefreshLeftTime();
    settings::setString("merge_order_datas_pop", "2*41*1*1*3*4*0*48*3*1*5*5*0");
    MergeBoard::current().addMark(MergeItemData{3, 4});
    // The first delivery puts a new order at index 0. The second tap must not pay that one, so a
    // single box waits and the {5, 5} order is untouched.
    for (int tap = 0; tap < 2; ++tap) MergeOrders::deliver(0);
    again();
    const std::vector<MergeItemData> box{{MergeItemType::CoinBox, 1}};
    EXPECT_EQ(MergeMethodCasting::plateAddItems(), box);
    EXPECT_TRUE(on_hand::items().empty());
    const auto orders = MergeOrders::getEnclosingDatas();
    ASSERT_EQ(orders.size(), 2U);
    EXPECT_EQ(orders[1].wants, (std::vector<MergeItemData>{{5, 5}}));
    EXPECT_FALSE(orders[0].wants.empty());

    for (int day = 0; day < 60; ++day) {
        clock::advance(12 * 3600);
        const auto drawn = MergeOrders::getEnclosingDatas();
        ASSERT_EQ(drawn.size(), 4U);
        for (const auto& order : drawn)
            for (MergeItemData item : order.wants) EXPECT_LE(item.level, SouthItemThank::SolveMaxLevels(item.type));
    }
}

TEST_F(Isles, TheMarketSellsWhatItShows) {
    // The percent is the share that is paid: 30% of 14000 is 4200 coins, all he has below. 50% of
    // 65 is 32.5, rounded down to 32, and leaves 8 of 40 rubies.
    const RubyMarket::Offer sand{{1, 4}, 3, 30, RubyMarket::Coins, 14000}, chair{{2, 3}, 1, 50, RubyMarket::Rubies, 65};
    // The cases run in order on one market. buy() gets the offer he was shown and answers Gone if
    // another stands there or it is sold out. The second case still shows a stock of 3 after one
    // was bought and gets TooFewCoins, so a changed stock does not count as another offer.
    // offers() is called here before the config is overwritten, so 0 and 4 are as the market drew
    // them.
    const struct {
        const char* why;
        int n;
        RubyMarket::Offer shown;
        RubyMarket::Outcome outcome;
        int coins, rubies, waiting;  // afterwards
    } cases[] = {{"for coins", 1, sand, RubyMarket::Bought, 0, 40, 1},
                 {"no coins left", 1, sand, RubyMarket::TooFewCoins, 0, 40, 1},
                 {"another one is shown", 1, chair, RubyMarket::Gone, 0, 40, 1},
                 {"for rubies", 2, chair, RubyMarket::Bought, 0, 8, 2},
                 {"sold out", 2, chair, RubyMarket::Gone, 0, 8, 2},
                 {"free", 0, RubyMarket::offers()[0], RubyMarket::Bought, 0, 8, 3},
                 {"once", 0, RubyMarket::offers()[0], RubyMarket::Gone, 0, 8, 3},
                 {"too few rubies", 4, RubyMarket::offers()[4], RubyMarket::TooFewRubies, 0, 8, 3}};
    int slot = 7;
    // Six config values per offer, in the order of its fields: sand fills 7 to 12 as offer 1,
    // chair 13 to 18 as offer 2.
    for (const auto& one : {sand, chair})
        for (int value : {one.thing.type, one.thing.level, one.stock, one.percent, int{one.currency}, one.fullPrice})
            MergeMethodCasting::set(static_cast<EMergeConfig>(slot++), value);
    setDefaultCent("goldCount", 4200);
    MergeMethodCasting::rubyPackageChange(40);
    for (const auto& one : cases) {
        SCOPED_TRACE(one.why);
        EXPECT_EQ(RubyMarket::buy(one.n, one.shown), one.outcome);
        again();
        EXPECT_EQ(DeliciousDefaultInt("goldCount"), one.coins);
        EXPECT_EQ(MergeMethodCasting::RiverCount(), one.rubies);
        EXPECT_EQ(MergeMethodCasting::plateAddItems().size(), static_cast<std::size_t>(one.waiting));
    }
}

TEST_F(Isles, TheMarketCountsDownToItsNextOffers) {
    RubyMarket::offers();
    auto stock = [] { return RubyMarket::offers()[0].stock; };
    RubyMarket::buy(0, RubyMarket::offers()[0]);
    for (int before = RubyMarket::left(); before > 600; before = RubyMarket::left()) {
        clock::advance(600);
        ASSERT_EQ(RubyMarket::left(), before - 600);
        ASSERT_EQ(stock(), 0);
    }
    // The lost day must not be added to the wait: at most six hours and a minute, 21660 seconds,
    // may remain, and then offer 0 is back.
    clock::advance(-86400);
    EXPECT_LE(RubyMarket::left(), 21660);
    EXPECT_EQ(stock(), 0) << "the clock was set back";
    clock::advance(21660);
    EXPECT_EQ(stock(), 1);
    for (const auto& offer : RubyMarket::offers())
        EXPECT_LE(offer.thing.level, SouthItemThank::SolveMaxLevels(offer.thing.type));
}

// Nothing is collected beforehand, so the end of the season has to pay the isle, both sides of the
// pearl road and the plane prize.
TEST_F(Isles, TheSeasonEndsAndPaysWhatWasReached) {
    finish(0);
    // Written after finish(0), so that it is 35 whatever the builds did to it.
    MergeMethodCasting::set(EMergeConfig::BossDropCount, 35);
    MergeMethodCasting::set(EMergeConfig::PlaneCount, 120);
    MergeMethodCasting::set(EMergeConfig::BossVip, 1);  // nothing was taken with it yet, but it pays now
    const int chests = ItemBlueIntegrity::count(0);
    setDefaultCent("merge_next_set", 0);
    clock::advance(61 * 86400 + 300);
    MergeSeason::getLeftLinkage();
    again();
    EXPECT_EQ(MergeMethodCasting::season(), 0);
    EXPECT_EQ(DeliciousDefaultInt("goldCount"), 30000 + 3000 + 10000);
    // Three chests come from the pearl road and two from the first plane prize, which needs 80;
    // 120 planes reach no second one.
    EXPECT_EQ(ItemBlueIntegrity::count(0), chests + 3 + 2);
    EXPECT_EQ(MergeMethodCasting::RiverCount(), 10);
    EXPECT_EQ(slot(EMergeConfig::BossVip), 0);
    EXPECT_EQ(MergeIsles::getFinishPractice(0), 0);
    EXPECT_EQ(MergeIsles::index(), 0);
}

// BossDropCount is not raised here, so the pass has no step to pay for and is kept. In the test
// above it did pay, and is 0 afterwards.
TEST_F(Isles, APassThatHasPaidNothingAndAClosedChestOutliveTheSeason) {
    MergeMethodCasting::set(EMergeConfig::BossVip, 1);
    ItemBlueIntegrity::changeModeling(1, 3);
    clock::advance(61 * 86400 + 300);
    MergeSeason::getLeftLinkage();
    EXPECT_EQ(slot(EMergeConfig::BossVip), 1);
    EXPECT_EQ(ItemBlueIntegrity::count(3), 1);
    EXPECT_EQ(MergeMethodCasting::season(), 1);
}

}  // namespace
