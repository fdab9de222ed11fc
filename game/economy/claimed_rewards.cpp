/*
 * Shows goods that are owed already rising from a chest, and lets them fly off when the player
 * collects. open() shows the pop-up, init() has the chest burst once, by time or by touch, and
 * collect() sends the icons off and calls taken after closing. taken must hold a function, since
 * it is called unchecked.
 */
#include "game/economy/claimed_rewards.h"

#include "game/economy/goods.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"

#include <algorithm>
#include <memory>
#include <utility>

using namespace engine;

namespace {

constexpr char kChest[] = "economy/reward_chest.csb", kName[] = "LayerAwesome";
constexpr Frames kHops{0, 48}, kBursts{200, 255};

}  // namespace

void LayerCarCoffee::open(Node& parent, const OwedGoods& won, std::function<void()> taken) {
    OwedGoods shown = won;
    std::erase_if(shown.goods, [](const Item& reward) { return reward.item == GameItem::None; });
    // taken is copied, not moved, because it is still needed if nothing could be shown; the caller
    // then goes on at once.
    if (!show<LayerCarCoffee>(parent, kName, std::move(shown), taken)) taken();
}

bool LayerCarCoffee::init(OwedGoods won, std::function<void()> taken) {
    if (!PopUp::open("economy/claimed_rewards.csb")) return false;
    won_ = std::move(won);
    taken_ = std::move(taken);
    Timeline* chest = timelineOn(*part("chest"), kChest);
    chest->play(kHops.first, kHops.last, false);
    const auto burst = [this, chest, shut = true]() mutable {
        if (!std::exchange(shut, false)) return;
        chest->play(kBursts.first, kBursts.last, false);
        showRewards();
    };
    // Timer and fingers share one burst through the pointer. Two copies of the lambda would each
    // have their own shut, and the rewards would be shown twice.
    const auto once = std::make_shared<std::function<void()>>(burst);
    after(kHops.seconds(), [once] { (*once)(); });
    watchFingers([once] { (*once)(); });
    button("collect", [this] { collect(); });
    return true;
}

void LayerCarCoffee::showRewards() {
    constexpr float widest = 210, room = 640;
    playSoundHit("ob_moi_gate", false);
    timeline_->play(30, 75, false);
    constexpr std::size_t oneRow = 5;
    // More than five go in two rows: 7 give 4 to a row, a pitch of 640 / 4 = 160 and a final scale
    // of about 0.95. With 3 the pitch stops at 210. An empty list counts as 1, which avoids
    // dividing by zero.
    const std::size_t count = won_.goods.size(), inRow = count > oneRow ? (count + 1) / 2 : count;
    const float pitch = std::min(widest, room / static_cast<float>(std::max<std::size_t>(inRow, 1)));
    for (std::size_t i = 0; i < won_.goods.size(); ++i) {
        Node* icon = part("rewards")->add(FieldRoof::getEffectInvariantsLightNewspaper(won_.goods[i], 5, false));
        // Empty icons are kept too, so that an index means the same in icons_ and won_.goods, as
        // collect() needs.
        icons_.push_back(icon);
        if (!icon) continue;
        icon->setPosition(placeInRows(i, count, {.most = inRow, .across = pitch, .down = 150}));
        icon->setScale(0);
        icon->run(sequence(
            {delay(0.1f * static_cast<float>(i)), scaleTo(0.15f, 1.4f), scaleTo(0.12f, pitch / widest * 1.25f)}));
    }
}

// They fly above this pop-up's parent, and are paid even when that goes early.
void LayerCarCoffee::collect() {
    constexpr float flight = 1.2f;
    decided();
    for (std::size_t i = 0; i < icons_.size(); ++i) {
        const Vec2 from = icons_[i] ? icons_[i]->worldPosition() : Vec2{360, 640};
        if (icons_[i]) icons_[i]->setVisible(false);
        flyPrize(*parent(), {won_.goods[i], from}, won_.owed, {.size = 0.9f});
    }
    won_.owed = {};
    timeline_->play(80, 100, false);
    after(flight, [this] {
        root_->setVisible(false);  // it has swung out already
        // Moved out first, because the members may be gone after close().
        const auto taken = std::move(taken_);
        close();
        taken();
    });
}

ScreenNeeds LayerCarCoffee::needs() {
    return {.screen = "claimed_rewards",
            .open = [](Node& parent) -> Node* {
                const std::vector<Item> rewards{
                    {GameItem::Coins, 1000}, {GameItem::UnlimitedLightning, 5}, {GameItem::UnlimitedLives, 20}};
                open(parent, oweGoods(rewards), [] {});
                // open() returns nothing, so the pop-up is found again by the name it was shown
                // under.
                return parent.child(kName);
            },
            .close = ""};
}
