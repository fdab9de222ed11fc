// The store: coins on one page, baskets of boosters on the other. And the thanks for what was bought.
#pragma once

#include "game/economy/purchases.h"
#include "game/shell/message.h"

class LayerStoreConnection : public PopUp {
public:
    bool init();
    static ScreenNeeds needs();

private:
    void SlowGold();  // the player's coins
    void turnTo(bool boosters);
};

class CoinsBought : public LayerCursorJustGatekeeper {
public:
    bool init(const Sale& sale);
    static ScreenNeeds needs();
};

class LayerOperatingCoinsChantComplete : public PopUp {
public:
    bool init(const Sale& sale);
    static ScreenNeeds needs();
};
