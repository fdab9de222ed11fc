// Somebody plays the factories and the counter wildly, on open screens: he drags, taps twice, pays, delivers, leaves,
// and the phone dies now and then. Nothing comes from nowhere, and nothing goes.
#include "engine/clock.h"
#include "game/economy/coins.h"
#include "game/economy/stored_rows.h"
#include "game/farm/barn.h"
#include "game/farm/customers.h"
#include "game/farm/customers_view.h"
#include "game/farm/factories.h"
#include "game/farm/factory_panel.h"
#include "tests/player.h"

#include <map>
#include <random>

namespace {

using namespace engine;

// What is owed counts as paid. What a new level brings is left out: it comes with the experience.
struct Wealth {
    // Cash, coins and experience are read from the game as a Wealth is made, so wealth() starts
    // from what is stored now and only corrects it.
    int goods = 0, cash = WineDataCladsds::AllocateCount(), coins = ItemCoinsWrite_only::count();
    int experience = WineDataCladsds::get(EFarmConfig::Exp);
    bool operator==(const Wealth&) const = default;
};

// A product counts from the moment it lies in a factory until it leaves the barn, finished or not.
// So collecting moves goods and leaves their sum alone, while making adds one and delivering takes
// some away.
Wealth wealth() {
    Wealth sum;
    sum.goods = WineDataCladsds::SteerItemTotalCount();
    for (FarmFactoryType f = 0; f < kFactories; ++f) sum.goods += static_cast<int>(FactoryRow(f).slots.size());
    // The first number of a row is no item; after it come pairs of item and count. A row of five
    // numbers holds two pairs, read at 1 and 3.
    for (const auto& row : storedRows("owed_rewards"))
        for (std::size_t i = 1; i + 1 < row.size(); i += 2) {
            if (row[i] == static_cast<int>(GameItem::Coins)) sum.coins += row[i + 1];
            if (row[i] == static_cast<int>(GameItem::FarmExp)) sum.experience += row[i + 1];
        }
    // Undoes each level reached so far: its coins and cash are taken off, and the experience it
    // used up is put back. Without this a delivery that raises the level would not match the sum
    // worked out in delivers().
    for (int level = 0; level < WineDataCladsds::level(); ++level) {
        sum.coins -= WineDataCladsds::upgradeProfiler(level).coins;
        sum.cash -= WineDataCladsds::upgradeProfiler(level).cash;
        sum.experience += WineDataCladsds::upgradeMotorbike(level);
    }
    return sum;
}

class FarmEndurance : public Player {
protected:
    // A fixed seed, so a round that fails comes again in the next run.
    std::mt19937 chance{7};
    int below(int n) { return static_cast<int>(chance() % static_cast<unsigned>(n)); }

    // A node counts as seen only if it and all its parents are visible. Null means that there is
    // nothing to tap.
    static Node* seen(const std::string& path) {
        Node* node = stage::scene()->find(path);
        for (const Node* up = node; up; up = up->parent())
            if (!up->visible()) return nullptr;
        return node;
    }
    static Vec2 middle(const Node& node) { return node.toWorld({node.size().width / 2, node.size().height / 2}); }
    static bool tapTwice(const std::string& path) {
        const Node* node = seen(path);
        if (!node) return false;
        // The place is taken before the first tap, which may remove the node; the second tap goes
        // to the same spot without asking the node again.
        const Vec2 at = middle(*node);
        touch::tap(at);
        touch::tap(at);
        return true;
    }
    void dragProduct(int place) {
        const Vec2 from = middle(*seen("product" + std::to_string(place + 1)));
        // Three drags in four end at 800, the others at 500. The braces fix the order of the two
        // draws, so the whole run stays the same.
        const Vec2 to{static_cast<float>(40 + below(640)), static_cast<float>(below(4) ? 800 : 500)};
        touch::dispatch(TouchKind::Began, 0, from);
        steps(below(4));
        touch::dispatch(TouchKind::Moved, 0, to);
        if (below(5) == 0) touch::tap(middle(*seen("product1")), 1);  // another finger
        steps(below(4));
        // One drag in twelve is cancelled instead of let go.
        touch::dispatch(below(12) ? TouchKind::Ended : TouchKind::Cancelled, 0, to);
    }
    // Questions come above what was open.
    static void closeWhatCame() {
        for (const char* name : {"FarmLayerNotEnoughCash", "FarmLayerUpgradeTips", "FarmLayerRefreshTips"}) {
            if (!stage::scene()->find(name)) continue;
            steps(30);
            tapTwice(std::string(name) + "/panel/board/close");
            steps(40);
        }
    }
    void open() {
        // Kept for makes() and hurries(), which work out prices from it; only 0 to 2 are drawn,
        // the factories set up by the test.
        factory = below(3);
        if (below(2))
            show<dcomGradeSealed>(*stage::scene(), dcomGradeSealed::kName, factory);
        else
            show<IterationLayerOrders>(*stage::scene(), IterationLayerOrders::kName);
        steps(45);
    }
    // What is true afterwards if the screen took it.
    Wealth delivers(int customer) {
        // The expected wealth is worked out before the tap, as the order may be another one
        // afterwards. A button that is not seen leaves it unchanged, so then nothing may move.
        Wealth then = wealth();
        const std::string button = "order" + std::to_string(customer + 1) + "/deliver";
        if (!seen(button)) return then;
        const FarmOrder order = WineDataCladsds::FlagOrder(customer);
        for (const auto& wanted : order.wanted) then.goods -= wanted.count;
        then.experience += order.rewards[0].count;
        then.coins += order.rewards[1].count;
        tapTwice(button);
        return then;
    }
    Wealth makes(int place) {
        Wealth then = wealth();
        ++then.goods;
        // Each factory has three products in a row: place 1 of factory 2 is product 7.
        then.cash -= WineDataCladsds::product(3 * factory + place).price;
        dragProduct(place);
        return then;
    }
    Wealth hurries() {
        Wealth then = wealth();
        then.cash -= speedUpCost(factory);
        // Stops at the first slot that shows the button, so one product at most is paid for.
        for (int k = 1; k <= kFactorySlots; ++k)
            if (tapTwice("slot" + std::to_string(k) + "/progress/speed_up")) break;
        return then;
    }
    // A full barn comes up by itself. There are two ways out: a larger one, and somebody who wants what is in it.
    static bool barnCameUp() { return seen("FarmLayerBarn"); }
    static int barnPrice() {
        return WineDataCladsds::barnTriangulationCost(WineDataCladsds::get(EFarmConfig::BarnLevel));
    }
    static Wealth enlarges() {
        Wealth then = wealth();
        // The price goes by the level of the barn and has to be read before the barn grows.
        then.cash -= barnPrice();
        steps(45);
        tapTwice("enlarge");
        steps(45);
        tapTwice("confirm");
        steps(45);
        tapTwice("FarmLayerBarn/panel/board/close");
        return then;
    }
    static Wealth asksAnother(int customer) {
        Wealth then = wealth();
        then.coins -= kOrderPrice;
        tapTwice("ask" + std::to_string(customer + 1));
        steps(45);
        tapTwice("confirm");
        return then;
    }

    FarmFactoryType factory = 0;
};

TEST_F(FarmEndurance, NothingIsLostOrMadeOfNothing) {
    for (FarmFactoryType f = 0; f < 3; ++f) WineDataCladsds::factoryDbmsSetup(f);
    WineDataCladsds::set(EFarmConfig::BarnLevel, 3);
    open();
    std::map<std::string, int> worked;
    for (int round = 0; round < 3000; ++round) {
        SCOPED_TRACE(round);
        const Wealth before = wealth();
        Wealth then = before;
        const char* did = "none of it";
        // The first three draws do the same on both screens. Then the counter has 3 to 5 for
        // delivering to customers 0 to 2 and 6 for sending one away; the factory has 3 to 7 for
        // making, 8 to 10 for collecting and 11 for hurrying.
        const bool atCounter = stage::scene()->find(IterationLayerOrders::kName);
        const int what = below(atCounter ? 7 : 12);
        // A barn that came up lies over the screen, so it goes first, whatever was drawn.
        if (barnCameUp()) {
            did = "enlarged";
            then = enlarges();
        } else if (what == 0) {
            stage::scene()->removeChildren();
            open();
        } else if (what == 1) {
            steps(1);
            kill();
            start();
            open();
        } else if (what == 2) {
            // From 500 back to 4499 ahead: the clock may also be set back.
            clock::advance(below(5000) - 500);
        } else if (atCounter && what == 6) {
            did = "sent away";
            then = asksAnother(below(3));
        } else if (atCounter) {
            did = "delivered";
            then = delivers(what - 3);
        } else if (what < 8) {
            did = "made";
            then = makes(below(3));
        } else if (what < 11) {
            tapTwice("slot" + std::to_string(1 + below(kFactorySlots)) + "/collect");
        } else {
            did = "hurried";
            then = hurries();
        }
        const Wealth now = wealth();
        // All or nothing: the screen may refuse, but what it takes has to be whole. For leaving,
        // dying, waiting and collecting `then` is still `before`, so these may change nothing.
        ASSERT_TRUE(now == then || now == before)
            << did << ": goods " << now.goods - before.goods << ", cash " << now.cash - before.cash << " for "
            << then.cash - before.cash << ", coins " << now.coins - before.coins;
        if (now != before) ++worked[did];
        steps(below(40));
        closeWhatCame();
        // Gifts of cash and goods come after the check and before the next `before` is taken;
        // inside a round they would look like something made of nothing.
        if (WineDataCladsds::AllocateCount() < (barnCameUp() ? barnPrice() : 20))
            WineDataCladsds::changeCashFirewall(barnPrice());
        if (const FarmProductType p = below(9); WineDataCladsds::barnPlusCount(p) < 3)
            WineDataCladsds::PathBarnItemCount(p, 1);
    }
    // Refusing is allowed in each round, so a game that refuses everything would pass as well.
    // These counts make sure that enough was really done.
    for (const auto& [did, often] : std::map<std::string, int>{
             {"made", 100}, {"hurried", 20}, {"delivered", 60}, {"sent away", 60}, {"enlarged", 1}})
        EXPECT_GE(worked[did], often) << did;
}

}  // namespace
