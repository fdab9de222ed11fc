// The next deals of a chain, as cards of which only the first feels a tap. When it has been taken, its goods leap off
// and fly to the player, and the others slide on. Bind it to the screen, whose layout has the cards "card1", "card2"
// and so on, in the order in which they slide. It follows the chain by itself, also when a deal was bought.
//
// A card is a layout with two faces, "waits" and "offered". Each has a node for every number of goods that occurs,
// "goods1" to "goods4", with as many places "slot1", "slot2" ... in it, and its price in "price/Text". The price of
// "offered" is the button. Its frames: see below.
#pragma once

#include "game/economy/goods.h"
#include "game/events/deal_chain.h"
#include "game/shell/widget.h"

class DealCards : public Widget {
public:
    // card: the file of their layout
    DealCards(const DealChain& chain, std::string_view card, const PrizeFlight& flight = {})
        : chain_(chain), card_(card), flight_(flight) {}
    void init() override;
    void showBought();  // one was, while they were away: the player sees it go

private:
    enum Frame { Waits = 0, Opens = 10, Offered = 60, Goes = 70, Gone = 90, Comes = 100, Came = 125 };

    void ScheduleDisplay();
    void refill();
    void fillFrom(int step);
    void fill(engine::Node& card, int step, Frame look);
    void tap(const engine::Node& card);
    void leap(const OwedGoods& taken);
    void moveToHandle();  // one deal on
    void moved();

    const DealChain chain_;
    std::string card_;
    PrizeFlight flight_;
    struct Place {
        engine::Vec2 at;
        float scale;
    };
    std::vector<Place> places_;
    std::vector<engine::Node*> cards_;
    int first_ = 0;  // the deal on the first card. It stays behind the chain until the cards have slid
    bool moves_ = false;
};
