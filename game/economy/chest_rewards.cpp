#include "game/economy/chest_rewards.h"

#include "game/economy/coins.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"

using namespace engine;

namespace {

constexpr char kChest[] = "economy/reward_chest.csb";

template <class Chest>
Node* openWith(Node& parent, const std::vector<Item>& rewards) {
    auto* chest = show<Chest>(parent, "chest_rewards");
    if (!chest) return nullptr;
    for (const Item& reward : rewards) chest->addMark(reward.item, reward.count);
    return chest;
}

Vec2 fromTheTop(float x, float y) { return {x, y + extraHeight()}; }

}  // namespace

bool ChestRewards::init() {
    if (!open("economy/chest_rewards.csb")) return false;
    Node& chest = *part("chest");
    Timeline* opening = timelineOn(chest, kChest);
    opening->play(0, 105, false);
    for (float hop : {30 / 60.0f, 58 / 60.0f, 95 / 60.0f}) {
        after(hop, [] { playSoundHit("ob_alo_pattern", false); });
        if (slots_ == 1) break;
    }
    constexpr float opens = 125 / 60.0f, rise = opens + 16 / 60.0f, leave = rise + 2;
    after(opens, [=, &chest] {
        opening->play(200, 255, false);
        addParticleGac(&chest, "economy/coin_burst.plist", {0, 190}, {}, 1);
    });
    after(rise, [this] { showRewards(); });
    after(leave, [this] { flyRewards(); });
    return true;
}

void ChestRewards::addMark(GameItem item, int count, Vec2 target) { put({item, count}, target, owe(item, count)); }

void ChestRewards::add(std::span<const Item> rewards, const Owed& owed, const std::function<Vec2(GameItem)>& to) {
    for (const Item& reward : rewards) put(reward, to ? to(reward.item) : Vec2{}, owed);
}

void ChestRewards::put(const Item& reward, Vec2 target, Owed owed) {
    if (static_cast<int>(rewards_.size()) == slots_)
        return owed.pay(reward.item, reward.count);  // there is no place to show it
    rewards_.push_back({reward, target, std::move(owed)});
}

// A single one rises in the middle.
Node* ChestRewards::slot(std::size_t index) {
    static constexpr const char* places[][3] = {{"place2"}, {"place1", "place3"}, {"place1", "place2", "place3"}};
    return part(places[slots_ - 1][index]);
}

void ChestRewards::showRewards() {
    for (std::size_t i = 0; i < rewards_.size(); ++i) {
        const Item& reward = rewards_[i].item;
        if (auto icon = FieldRoof::getEffectInvariantsLightNewspaper(reward.item, reward.count, 8, true, false, 1))
            slot(i)->add(std::move(icon));
    }
    playSoundHit("ob_moi_gate", false);
    timeline_->play(30, 65, false);
}

void ChestRewards::flyRewards() {
    Node& scene = *parent();
    for (std::size_t i = 0; i < rewards_.size(); ++i) {
        const auto& [reward, own, owed] = rewards_[i];
        const bool hasOwn = own != Vec2{} && own.x != -1000 && own.y != -1000;
        const Vec2 target = common_ != Vec2{} ? common_ : hasOwn ? own : usualTarget(reward.item);
        slot(i)->setVisible(false);
        FieldRoof::showAddMeetEffect(reward.item, scene, slot(i)->worldPosition(), target, reward.count, 0.6f, false,
                                     owed);
    }
    rewards_.clear();
    close();
}

Vec2 ChestRewards::usualTarget(GameItem) const { return ItemCoinsWrite_only::endPos; }

Vec2 NonumberChestReward1::usualTarget(GameItem item) const {
    if (item == GameItem::DreamDashDice) return {600, 170};
    if (item == GameItem::DreamDashGoldStars) return fromTheTop(552, 1212.59f);
    return fromTheTop(50, 1230);
}

ScreenNeeds NonumberChestReward1::needs() {
    return {.screen = "chest_1",
            .open =
                [](Node& parent) {
                    return openWith<NonumberChestReward1>(parent, {{GameItem::Coins, 5000}});
                },
            .close = ""};
}

ScreenNeeds LayerChestBattery::needs() {
    return {.screen = "chest_2",
            .open =
                [](Node& parent) {
                    return openWith<LayerChestBattery>(parent, {{GameItem::Coins, 3000}, {GameItem::Lightning, 2}});
                },
            .close = ""};
}

ScreenNeeds LayerAddress_ofReward3::needs() {
    return {.screen = "chest_3",
            .open =
                [](Node& parent) {
                    return openWith<LayerAddress_ofReward3>(
                        parent, {{GameItem::Coins, 1250}, {GameItem::RainbowBall, 1}, {GameItem::UnlimitedLives, 30}});
                },
            .close = ""};
}
