/*
 * Sums up rewards by item, shows an icon for each in rows, and after a second lets them fly off in
 * turn, each paying its item as it lands. rewards_ is what is shown and owed_ is what is paid;
 * addMark() and add() fill both, and put() keeps rewards_ sorted by item. From show() on, icons_
 * and rewards_ belong together index by index, so nothing may be put in after it. arrived() lets
 * go of the debts, calls `taken` and closes.
 */
#include "game/economy/reward_show.h"

#include "game/economy/coins.h"
#include "game/economy/goods.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kName[] = "rewards";

constexpr std::size_t kInARow = 4;  // more stand in rows of about the same length
constexpr float kAcross = 160, kDown = 178;

// Rounds up twice: 5 icons need 2 rows of at most 3, so they stand as 3 and 2, not as 4 and 1.
// Zero icons would divide by zero; show() turns back before that.
GoodsRows rowsOf(std::size_t icons) {
    const std::size_t rows = (icons + kInARow - 1) / kInARow;
    return {.most = (icons + rows - 1) / rows, .across = kAcross, .down = kDown};
}

}  // namespace

ScreenNeeds TerrificRewardMultiFrom::needs() {
    return {.screen = kName,
            .open = [](Node& parent) -> Node* {
                auto* rewards = ::show<TerrificRewardMultiFrom>(parent, kName);
                if (!rewards) return nullptr;
                for (int item = 0; item < 8; ++item) rewards->addMark(static_cast<GameItem>(item), 10 * item + 1);
                rewards->show();
                return rewards;
            },
            .close = ""};
}

void showRewards(Node& over, const OwedGoods& won, std::function<void()> then) {
    auto* rewards = won ? show<TerrificRewardMultiFrom>(over, kName) : nullptr;
    if (!rewards) return then ? then() : void();
    rewards->add(won.goods, won.owed);
    rewards->taken = std::move(then);
    rewards->show();
}

bool TerrificRewardMultiFrom::init() { return open("economy/rewards.csb", {.opens = "ob_ove_destroy"}); }

void TerrificRewardMultiFrom::addMark(GameItem item, int n) {
    if (n <= 0) return;
    owed_.push_back(owe(item, n));
    put({item, n});
}

void TerrificRewardMultiFrom::add(std::span<const Item> rewards, Owed owed) {
    owed_.push_back(std::move(owed));
    for (const Item& reward : rewards) put(reward);
}

void TerrificRewardMultiFrom::put(Item reward) {
    // The list is sorted, so this is either the item's own entry or the place where a new one
    // keeps the order. 2 and then 5 of one item become a single entry of 7.
    auto place = std::ranges::lower_bound(rewards_, reward.item, {}, &Item::item);
    if (place != rewards_.end() && place->item == reward.item)
        place->count = saturatedSum(place->count, reward.count);
    else
        rewards_.insert(place, reward);
}

void TerrificRewardMultiFrom::show() {
    // Items without a picture have to go before the icons are made, or the indexes of icons_ and
    // rewards_ would no longer match.
    std::erase_if(rewards_, [](const Item& reward) { return !FieldRoof::getNode(reward.item, 1, 0, false); });
    if (rewards_.empty()) return remove();
    const std::size_t count = rewards_.size();
    const GoodsRows rows = rowsOf(count);
    const float top = count > kInARow ? -10 : -65;
    for (std::size_t i = 0; i < count; ++i) {
        const Item& reward = rewards_[i];
        Node* icon = part("rewards")->add(
            FieldRoof::getEffectInvariantsLightNewspaper(reward.item, reward.count, 5, true, false, 1));
        // Taking off the height of icon 0 keeps the first row at `top`, however many rows there
        // are.
        icon->setPosition(Vec2{0, top} + placeInRows(i, count, rows) - Vec2{0, placeInRows(0, count, rows).y});
        icon->setScale(count == 1 ? 1.3f : count > kInARow ? 0.9f : 1);
        icons_.push_back(icon);
    }
    keepAmountsApart(icons_);
    after(1, [this] { LookupRewardAction(); });
}

// They fly above this pop-up, and go with it.
void TerrificRewardMultiFrom::LookupRewardAction() {
    const Vec2 purse = to ? Vec2{} : ItemCoinsWrite_only::purseFor(*this);
    for (std::size_t i = 0; i < icons_.size(); ++i) {
        Node* icon = icons_[i];
        const Item reward = rewards_[i];
        // Both places are reckoned in this pop-up, because the icon becomes its child below.
        // `from` must be read before that move, and set again after it, for the icon to start
        // where it stood.
        const Vec2 from = toLocal(icon->worldPosition()), there = toLocal(to ? to(reward.item) : purse);
        const Vec2 first = FieldRoof::KnapsackControlPoint(from, there),
                   second = FieldRoof::KnapsackControlPoint(from, there);
        icon->moveUnder(*this, 5);
        icon->setPosition(from);
        icon->run(sequence({delay(0.1f * static_cast<float>(i)), call([] { playSoundHit("ob_cle_afraid", false); }),
                            together({bezierTo(1, first, second, there), scaleTo(1, 0.55f)}), call([this, reward] {
                                // An icon may stand for the sum of several debts, so each of them
                                // is told of the whole amount.
                                for (const Owed& owed : owed_) owed.pay(reward.item, reward.count);
                            }),
                            removeSelf()}));
    }
    // The last icon starts 0.1 seconds after the one before it and flies for one: with 5 icons
    // that is 1.4 seconds. There is at least one icon here, else the subtraction would wrap
    // around.
    after(1 + 0.1f * static_cast<float>(icons_.size() - 1), [this] { arrived(); });
}

void TerrificRewardMultiFrom::arrived() {
    owed_.clear();
    if (taken) taken();
    close();
}
