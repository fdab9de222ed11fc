// Somebody taps wildly on store, refill and rewards, while purchases come in and the phone dies now and then. What the
// player has, and is owed, is at every moment the sum of what was decided.
#include "engine/notify.h"
#include "game/application.h"
#include "game/economy/chest_rewards.h"
#include "game/economy/coins.h"
#include "game/economy/lives.h"
#include "game/economy/packs.h"
#include "game/economy/purchases.h"
#include "game/economy/reward_show.h"
#include "game/economy/stored_rows.h"
#include "game/home/home_map.h"
#include "game/shell/java_bridge.h"
#include "game/shell/phone_shell.h"
#include "tests/player.h"

#include <deque>
#include <map>
#include <random>

namespace {

using namespace engine;

using Riches = std::map<GameItem, int>;

// An item the map does not hold yet starts at zero. The maps are later compared whole, keys
// included, so goods outside the watched kinds would make two sums differ even with a count of
// zero.
void add(Riches& to, const std::vector<Item>& goods, int sign = 1) {
    for (const Item& one : goods) to[one.item] += sign * one.count;
}

// What is the player's by right: in the purse, on the way, or paid for and not yet delivered.
Riches owned(const std::vector<GameItem>& items) {
    Riches sum;
    for (GameItem item : items) sum[item] = FieldRoof::getPool(item);
    // The first number of a row is not part of the goods; item and count follow in pairs. A row of
    // five numbers gives two pairs, and a last number without a partner is skipped.
    for (const auto& row : storedRows("owed_rewards"))
        for (std::size_t i = 1; i + 1 < row.size(); i += 2) sum[static_cast<GameItem>(row[i])] += row[i + 1];
    // Each unit still waiting counts with its whole pack, so two units of one product add its
    // goods twice.
    for (int product = 1; product <= 11; ++product)
        for (int i = 0; i < boughtItems(product); ++i) add(sum, packOf(product)->goods);
    return sum;
}

class Shop : public PhoneShell {
public:
    int value(int) override { return -1; }
    void command(int code) override {
        // Codes 51 to 61 become products 1 to 11, the same range that owned() adds up. Requests
        // wait in order until the test delivers the front one.
        if (code > 50 && code <= 61) asked.push_back(code - 50);
    }
    void event(const std::string&, const std::string&) override {}
    void log(const std::string&) override {}
    std::deque<int> asked;
};

class Endurance : public Player {
protected:
    // The fixed seed repeats the same draws in each run, so the round named in a failure can be
    // reached again.
    std::mt19937 chance{7};
    // Gives 0 to n - 1; n must be above zero.
    int below(int n) { return static_cast<int>(chance() % static_cast<unsigned>(n)); }

    void tapSomewhere() {
        static constexpr const char* buttons[] = {"refill",           "buy",          "button", "close",
                                                  "boosters_tab/off", "coins_tab/off"};
        // About half the taps aim at the middle of a named button. If the scene has no such
        // button, the tap goes to a random point instead.
        const Node* button = below(2) ? stage::scene()->find(buttons[below(6)]) : nullptr;
        touch::tap(button ? button->toWorld({button->size().width / 2, button->size().height / 2})
                          : Vec2{static_cast<float>(below(720)), static_cast<float>(below(1280))});
    }
    std::vector<Item> prizes() {
        static constexpr GameItem kinds[] = {GameItem::Coins, GameItem::Lightning, GameItem::LivesRefill};
        std::vector<Item> some;
        // The limit is drawn anew before each pass: i = 0 passes for sure, i = 1 three times in
        // four, i = 4 not at all. So there are one to four prizes, and a kind may come twice.
        for (int i = 0; i <= below(4); ++i) some.push_back({kinds[below(3)], 1 + below(500)});
        return some;
    }
    // Returns what was put in, so that the caller expects it from this moment, long before the
    // pop-up has paid. Where no pop-up came, the list is empty and nothing is expected.
    template <class PopUpWithRewards>
    std::vector<Item> win() {
        auto* popUp = show<PopUpWithRewards>(*stage::scene(), "won");
        if (!popUp) return {};
        const auto all = prizes();
        for (const Item& prize : all) popUp->addMark(prize.item, prize.count);
        if constexpr (std::is_same_v<PopUpWithRewards, TerrificRewardMultiFrom>) popUp->show();
        return all;
    }
};

TEST_F(Endurance, NothingIsLostOrPaidTwice) {
    Shop shop;
    setPhoneShell(&shop);
    auto begin = [] { stage::replace(std::make_unique<AfricaLevelCard>()); };
    begin();
    steps(1);
    std::vector<GameItem> kinds;
    for (const Item& one : packOf(8)->goods) kinds.push_back(one.item);
    Riches expected = owned(kinds);

    int refills = 0, bought = 0, kills = 0;
    for (int round = 0; round < 5000; ++round) {
        if (!dynamic_cast<AfricaLevelCard*>(stage::scene())) begin();  // a level would win coins
        // Taken before the action, because a refill is recognised afterwards by the jump to the
        // full number.
        const int lives = LayerMovingCoke::ObjectLivesNum();
        switch (below(24)) {
            case 0:
                add(expected, win<LayerAddress_ofReward3>());
                break;
            case 1:
                add(expected, win<TerrificRewardMultiFrom>());
                break;
            case 2:
                LayerMovingCoke::setHealthyNum(below(3) - 1);
                break;
            case 3:
                notify::post("show_coins_store");
                break;
            case 4:
                if (shop.asked.empty()) break;
                // The account is raised before the delivery; from then on the goods must show up
                // either as bought or in the purse.
                add(expected, packOf(shop.asked.front())->goods);
                from_shell::itemBought(shop.asked.front());
                shop.asked.pop_front();
                ++bought;
                steps(1);
                break;
            case 5:
                // The comma puts both calls under the one condition, so the application does not
                // come forward without having gone back.
                if (below(4) == 0) Application::background(), Application::foreground();
                break;
            case 6:
                if (below(4) == 0) begin();
                break;
            case 7:
                if (below(4) != 0) break;
                steps(1);
                kill();
                start();
                begin();
                ++kills;
                break;
            default:
                tapSomewhere();
        }
        const bool refilled =
            lives < LayerMovingCoke::kMost && LayerMovingCoke::ObjectLivesNum() == LayerMovingCoke::kMost;
        Riches now = owned(kinds);
        // Lives can be full without anything having been paid, so a price is booked only when the
        // sums differ. One refill item fewer than expected means that the item was used; otherwise
        // it must have been 5000 coins.
        if (refilled && now != expected) {
            ++refills;
            const bool token = now[GameItem::LivesRefill] < expected[GameItem::LivesRefill];
            add(expected, {token ? Item{GameItem::LivesRefill, 1} : Item{GameItem::Coins, 5000}}, -1);
        }
        // Checked before any time passes, so a reward may not be missing even between its win and
        // its flight.
        ASSERT_EQ(now, expected) << "round " << round;
        steps(below(3) ? below(30) : 40);  // what costs wants a hand that has rested
        // Flights land and pop-ups pay during the steps, which only moves goods from owed to
        // owned; the sum stays.
        ASSERT_EQ(owned(kinds), expected) << "round " << round;
    }
    // Without these floors the test could pass although the random taps had hardly reached a
    // refill, a purchase or a kill.
    EXPECT_GT(refills, 3);
    EXPECT_GT(bought, 5);
    EXPECT_GT(kills, 5);
    setPhoneShell(nullptr);
}

}  // namespace
