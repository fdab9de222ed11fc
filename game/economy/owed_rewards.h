// What the player has won and not yet received, because it still flies or waits in a pop-up.
//
//     Owed gift = owe({{GameItem::Coins, 100}, {GameItem::Lightning, 2}});  // in the frame that decides it
//     icon->run(sequence({fly, call([gift] { gift.pay(); }), removeSelf()}));
//
// It is stored from that frame on, and paid exactly once: when pay() says so, else as soon as the last copy of `gift`
// is gone (the icon, the pop-up or the scene went early), before the game goes to the background, and when it starts
// again after a kill.
#pragma once

#include "game/economy/items.h"

#include <memory>

class Owed {
public:
    Owed() = default;  // nothing

    void pay() const;                         // all that is left
    void pay(GameItem item, int part) const;  // one coin of many has landed; never more than is left
    void add(GameItem item, int count);       // owes more of it, with the rest
    // Owes these in place of what is left. False: it is paid already.
    bool become(const std::vector<Item>& rewards) const;
    explicit operator bool() const { return debt_ != nullptr; }

private:
    struct Debt;
    friend Owed owe(std::vector<Item> rewards);
    std::shared_ptr<const Debt> debt_;
};

[[nodiscard]] Owed owe(std::vector<Item> rewards);
[[nodiscard]] inline Owed owe(GameItem item, int count) { return owe({{item, count}}); }

// What a tap has brought, to be shown next. Empty: it brought nothing, and there is nothing to show.
struct OwedGoods {
    std::vector<Item> goods = {};
    Owed owed = {};  // all of them, until they have landed

    explicit operator bool() const { return !goods.empty(); }
};
[[nodiscard]] OwedGoods oweGoods(std::vector<Item> goods);

void payAllOwed();  // the application calls it; no screen has to
