/*
 * Runs a chest through three steps, burst(), showRewards() and flyRewards(), each lined up by
 * then() and started by goOn(), from its timer or from a tap. Rewards are put in after init(),
 * each beside a debt that stays with it until it flies. A subclass sets the number of slots and
 * may change the usual target.
 */
#include "game/economy/chest_rewards.h"

#include "game/economy/coins.h"
#include "game/economy/goods.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"

#include <utility>

using namespace engine;

namespace {

struct Container {
    const char *name, *layout;
    float shut;  // seconds until it opens by itself
};
constexpr Container kContainers[] = {{"chest", "economy/reward_chest.csb", 125 / 60.0f},
                                     {"gift", "economy/reward_gift.csb", 1}};

template <class Chest>
Node* openWith(Node& parent, const std::vector<Item>& rewards) {
    auto* chest = show<Chest>(parent, "chest_rewards");
    if (!chest) return nullptr;
    for (const Item& reward : rewards) chest->addMark(reward.item, reward.count);
    return chest;
}

Vec2 fromTheTop(float x, float y) { return {x, y + extraHeight()}; }

}  // namespace

bool ChestRewards::init(Look look, std::function<void()> gone) {
    if (!open("economy/chest_rewards.csb", {.gone = std::move(gone)})) return false;
    const Container& container = kContainers[look];
    part(container.name)->setVisible(true);
    opening_ = timelineOn(*part(container.name), container.layout);
    opening_->play(0, 105, false);
    // The chest, shut for about 2.08 s, has time for three hop sounds, the gift, shut for 1 s, for
    // two; with one slot only the first is played. A tap may burst it earlier, hence the look at
    // next_ when a sound is due.
    for (float hop : {30 / 60.0f, 58 / 60.0f, 95 / 60.0f}) {
        if (hop >= container.shut) break;
        after(hop, [this] {
            if (next_ == &ChestRewards::burst) playSoundHit("ob_alo_pattern", false);
        });
        if (slots_ == 1) break;
    }
    then(container.shut, &ChestRewards::burst);
    part("veil")->onTouch([this](Node&, TouchKind kind) {
        if (kind == TouchKind::Ended && !settles_) goOn();
    });
    return true;
}

void ChestRewards::then(float seconds, void (ChestRewards::*next)()) {
    next_ = next;
    wait_ = after(seconds, [this] { goOn(); });
    // Taps count only after 1/3 s. burst() moves on after 16/60 s, about 0.27 s, so a tap cannot
    // shorten it, while the 2 s of showRewards() can be cut.
    settles_ = after(1 / 3.0f, [] {});
}

void ChestRewards::goOn() {
    if (!next_) return;
    // Timer and tap both lead here, so the pending timer goes, or it would start the following
    // step too early. next_ is emptied before the call because the step may set it again through
    // then(); after flyRewards() it stays empty and taps do nothing.
    wait_->remove();
    (this->*std::exchange(next_, nullptr))();
}

void ChestRewards::burst() {
    opening_->play(200, 255, false);
    addParticleGac(part("panel"), "economy/coin_burst.plist", {0, 190}, {}, 1);
    then(16 / 60.0f, &ChestRewards::showRewards);
}

void ChestRewards::addMark(GameItem item, int count, Vec2 target) { put({item, count}, target, owe(item, count)); }

// These rewards hold one common debt, while addMark owes each by itself.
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
    // Two slots take place1 and place3 and leave the middle free. put() keeps the index below
    // slots_.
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
    then(2, &ChestRewards::flyRewards);
}

void ChestRewards::flyRewards() {
    Node& scene = *parent();
    const Vec2 usualPurse = ItemCoinsWrite_only::endPos;
    for (std::size_t i = 0; i < rewards_.size(); ++i) {
        const auto& [reward, own, owed] = rewards_[i];
        // The zero vector and a -1000 in either coordinate both mean no own target: {-1000, 300}
        // falls through to usualTarget(). A common target goes before both.
        const bool hasOwn = own != Vec2{} && own.x != -1000 && own.y != -1000;
        Vec2 target = common_ != Vec2{} ? common_ : hasOwn ? own : usualTarget(reward.item);
        if (target == usualPurse) target = ItemCoinsWrite_only::purseFor(scene);  // it may be covered, or gone
        slot(i)->setVisible(false);
        // The flight is given to the scene, as this pop-up closes right after the loop.
        flyPrize(scene, {reward, slot(i)->worldPosition()}, owed,
                 {.to = [target](GameItem) { return target; }, .asIcons = true});
    }
    rewards_.clear();
    close();
}

Vec2 ChestRewards::usualTarget(GameItem) const { return ItemCoinsWrite_only::purseFor(*parent()); }

Vec2 NonumberChestReward1::usualTarget(GameItem item) const {
    if (item == GameItem::DreamDashDice) return {600, 170};
    // Targets measured from the top get extraHeight() added, the one for dice does not: with 100
    // extra, 1230 becomes 1330.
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

// Three rewards for three slots; a fourth would be paid by put() at once and not be seen.
ScreenNeeds LayerAddress_ofReward3::needs() {
    return {.screen = "chest_3",
            .open =
                [](Node& parent) {
                    return openWith<LayerAddress_ofReward3>(
                        parent, {{GameItem::Coins, 1250}, {GameItem::RainbowBall, 1}, {GameItem::UnlimitedLives, 30}});
                },
            .close = ""};
}
