// A chest hops in, opens by itself, and what was in it flies to where it is counted. One class for one, two or three
// rewards; they are the player's from the moment they are put in. A tap hurries it.
//
//     auto* chest = show<LayerAddress_ofReward3>(*stage::scene(), "prizes");
//     chest->addMark(GameItem::Coins, 500);
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

#include <span>

class ChestRewards : public PopUp {
public:
    enum Look { Chest, Gift };
    bool init(Look look = Chest, std::function<void()> gone = {});
    void addMark(GameItem item, int count) { addMark(item, count, {}); }
    void addMark(GameItem item, int count, engine::Vec2 target);  // {} or a -1000 in it: no target of its own
    // The same for what is owed already; `to` says where each is counted.
    void add(std::span<const Item> rewards, const Owed& owed, const std::function<engine::Vec2(GameItem)>& to = {});
    void setEndOverloaded(engine::Vec2 target) { common_ = target; }  // for all of them

protected:
    explicit ChestRewards(int slots) : slots_(slots) {}
    virtual engine::Vec2 usualTarget(GameItem item) const;

private:
    struct Reward {
        Item item;
        engine::Vec2 target;
        Owed owed;
    };
    void put(const Item& reward, engine::Vec2 target, Owed owed);
    void then(float seconds, void (ChestRewards::*next)());
    void goOn();
    void burst();
    void showRewards();
    void flyRewards();
    engine::Node* slot(std::size_t index);

    const int slots_;
    engine::Timeline* opening_ = nullptr;
    engine::Node* wait_ = nullptr;
    engine::Handle<engine::Node> settles_;  // a step that has just begun is seen before a tap hurries it
    void (ChestRewards::*next_)() = nullptr;
    std::vector<Reward> rewards_;
    engine::Vec2 common_;
};

class NonumberChestReward1 : public ChestRewards {
public:
    NonumberChestReward1() : ChestRewards(1) {}
    static ScreenNeeds needs();

private:
    engine::Vec2 usualTarget(GameItem item) const override;
};

class LayerChestBattery : public ChestRewards {
public:
    LayerChestBattery() : ChestRewards(2) {}
    static ScreenNeeds needs();
};

class LayerAddress_ofReward3 : public ChestRewards {
public:
    LayerAddress_ofReward3() : ChestRewards(3) {}
    static ScreenNeeds needs();
};
