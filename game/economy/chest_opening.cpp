/*
 * Draws three rewards, owes them at once and then plays a chest in two taps. One button serves
 * both: opened_ tells whether it leads to burst() or collect(). The timed steps of the arrival and
 * of the bursting run under the tag kShow, so that a tap can end what is still to come.
 */
#include "game/economy/chest_opening.h"

#include "engine/chance.h"
#include "engine/skeleton.h"
#include "engine/sprite.h"
#include "game/economy/goods.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <utility>

using namespace engine;

namespace {

constexpr int kShow = 1;  // tag of what the chest does by itself

}  // namespace

ScreenNeeds LayerHangOpen::needs() {
    // Static, so that the lambdas can share it without a capture: a state sets it, and open reads
    // it when the chest is shown.
    static int kind;
    auto burst = [](Node& chest) { static_cast<LayerHangOpen&>(chest).burst(); };
    return {.screen = "chest",
            .open = [](Node& parent) { return show<LayerHangOpen>(parent, "layerChestOpen", kind); },
            .close = "",
            .states = {
                {"shut", [] { kind = 1; }}, {"open", [] { kind = 1; }, burst}, {"open_blue", [] { kind = 0; }, burst}}};
}

bool LayerHangOpen::init(int kind) {
    if (!open("economy/chest_opening.csb", {.callsNext = true})) return false;
    button("open", [this] { opened_ ? collect() : burst(); });
    drawRewards();
    setType(kind);
    return true;
}

void LayerHangOpen::drawRewards() {
    auto below = [](int n) { return chance::rand() % n; };
    int booster = static_cast<int>(GameItem::BlueBall) + below(5);
    // One draw in five replaces the booster with item 0 or 1. Coins go in steps of 50: a draw of 7
    // gives 1350, and 1450 is the most.
    if (below(100) < 20) booster = below(2);  // the two that are worth more
    const Item first{GameItem::Coins, 1000 + 50 * below(10)};
    rewards_ = {first, {static_cast<GameItem>(booster), 1}, {GameItem::Coins, 1000 + 50 * below(10)}};
    owed_ = owe({rewards_.begin(), rewards_.end()});
    for (std::size_t i = 0; i < rewards_.size(); ++i)
        showItem(*part(numbered("reward", i) + "/float/icon"), rewards_[i], -38);
}

void LayerHangOpen::setType(int kind) {
    chest_ = part("chest")->add(Skeleton::create(kind == 0 ? "new_work/new_witness/chest_blue.skel"
                                                           : "new_work/new_abstraction/chest_purple.skel"));
    if (kind == 0) {
        part<Sprite>("backdrop")->setPicture("level/glow_blue.png");
        part("rays")->setColor({0x8a, 0xc4, 0xff});
    }
    play("init");
    // The button is offered at 1.4 s and the standby loop starts at about 1.77 s. After a tap at
    // 1.5 s the loop would cut into the bursting animation if burst() did not stop this by its
    // tag.
    run(sequence({delay(0.5f), call([this] {
                      playSoundHit("ob_enu_paddle", false);
                      play("whereabouts");
                  }),
                  delay(0.9f), call([this] { offer("open"); }), delay(0.36667f),
                  call([this] { play("standby", true); })}),
        kShow);
}

void LayerHangOpen::play(std::string_view animation, bool loop, float speed) {
    if (!chest_) return;
    chest_->setTimeScale(speed);
    chest_->setAnimation(animation, loop);
}

void LayerHangOpen::offer(std::string_view says) {
    text("open/Text", textOf(says));
    Node* button = part("open");
    button->setVisible(true);
    button->setScale(0.5f);
    button->run(ease(Ease::BackOut, scaleTo(0.25f, 1)));
}

void LayerHangOpen::burst() {
    opened_ = true;
    part("open")->setVisible(false);
    stopActions(kShow);
    play("oppen1", false, 1.3f);
    playSoundHit("ob_rpc_cloth", false);
    for (float flash : {22 / 60.0f, 74 / 60.0f, 124 / 60.0f})
        after(flash, [] { playSoundHit("ob_dis_encapsulation", false); });
    constexpr float again = 0.76667f;
    // At speed 1.3 the wait of 2/13 s is 0.2 s of animation. The later play() calls fall back to
    // speed 1, and the button returns after about 2.41 s.
    run(sequence({delay(2 / 13.0f), call([this] { timeline_->play(30, 196, false); }), delay(0.717946f),
                  call([this] { play("oppen2"); }), delay(again), call([this] { play("oppen2"); }), delay(again),
                  call([this] {
                      offer("claim");
                      play("box", true);
                  })}),
        kShow);
}

void LayerHangOpen::collect() {
    stopActions(kShow);
    close();
    int coins = 0;
    // Both coin piles leave as one flight, 1200 and 1350 as 2550, while the booster is paid on the
    // spot. The debt that remains goes with the flight and owed_ is left empty.
    for (const Item& reward : rewards_)
        if (reward.item == GameItem::Coins)
            coins += reward.count;
        else
            owed_.pay(reward.item, reward.count);
    flyPrize(*parent(), {{GameItem::Coins, coins}, part("coins_leave")->worldPosition()}, std::exchange(owed_, {}));
}
