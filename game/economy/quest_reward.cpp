/*
 * Takes rewards in as debts, lets their icons gather in a row, and hands the debts to flying
 * prizes when the player collects. All WindRewardItem() calls belong before show(), which spaces
 * the icons by the number there is by then. Coins share one debt and fly as one prize, while other
 * items fly each with its own.
 */
#include "game/economy/quest_reward.h"

#include "game/economy/goods.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

constexpr char kLayout[] = "economy/quest_reward.csb";

}  // namespace

Vec2 HeightQuestReward::BoyRewardPosition(int n, int i) {
    const float y = 610 + extraHeight() / 2;
    const auto index = static_cast<std::size_t>(i), count = static_cast<std::size_t>(n);
    // `most` is the full count, so they stay in a single row: two icons stand 200 apart, any other
    // number 150.
    return Vec2{360, y} + placeInRows(index, count, {.most = count, .across = n == 2 ? 200.0f : 150.0f});
}

bool HeightQuestReward::init() {
    if (!open(kLayout, {.goneAfter = 1, .callsNext = true})) return false;
    timeline_->hold(0);
    setVisible(false);
    button(
        "collect", [this] { collect(); }, "");
    return true;
}

void HeightQuestReward::WindRewardItem(GameItem item, int count, Vec2 position) {
    Reward reward{{item, count}, {}, nullptr};
    if (item == GameItem::Coins)
        coins_.add(item, count);
    else
        reward.owed = owe(item, count);
    reward.icon = add(FieldRoof::getEffectInvariantsLightNewspaper(item, count, 5, true, false, 1), 0, "item");
    // The caller gives a place on the screen, but the icon is a child of this pop-up. A reward
    // without an icon is kept all the same.
    if (reward.icon) reward.icon->setPosition(toLocal(position));
    rewards_.push_back(std::move(reward));
}

void HeightQuestReward::show() {
    setVisible(true);
    const Frames opening = screenFrames(kLayout).open;
    timeline_->play(opening.first, opening.last, false);
    for (std::size_t i = 0; i < rewards_.size(); ++i) {
        playSoundHit("ob_cle_afraid", false);
        const Vec2 place = BoyRewardPosition(static_cast<int>(rewards_.size()), static_cast<int>(i));
        if (Node* icon = rewards_[i].icon) icon->run(together({moveTo(1, place), scaleTo(1, 0.95f)}));
    }
}

void HeightQuestReward::collect() {
    int coins = 0;
    // A reward whose icon is missing still flies, from the zero point.
    for (const auto& [item, owed, icon] : rewards_) {
        if (icon) icon->setVisible(false);
        if (item.item == GameItem::Coins)
            coins = saturatedSum(coins, item.count);
        else
            flyPrize(*parent(), {item, icon ? icon->worldPosition() : Vec2{}}, owed);
    }
    if (coins > 0) flyPrize(*parent(), {{GameItem::Coins, coins}, part("light")->worldPosition()}, coins_);
    rewards_.clear();
    coins_ = {};
    close();
}

// Two heaps of coins and a Lightning show both ways at once: three icons gather, but two prizes
// fly, one of them with 1500 coins.
ScreenNeeds HeightQuestReward::needs() {
    auto opened = [](Node& parent) -> Node* {
        auto* quests = ::show<HeightQuestReward>(parent, "quest_reward");
        if (!quests) return nullptr;
        for (Item item : {Item{GameItem::Coins, 500}, {GameItem::Lightning, 1}, {GameItem::Coins, 1000}})
            quests->WindRewardItem(item.item, item.count, {70, 700});
        quests->show();
        return quests;
    };
    return {.screen = "quest_reward", .open = opened, .close = ""};
}
