// The level is won: the wren is glad, coins and star come in, and the way leads on.
#pragma once

#include "game/level_flow/level_win.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class Many_to_oneWinPresent : public PopUp {
public:
    static ScreenNeeds needs();
    bool init(const WonLevel& won);

private:
    void TiredParticle();  // confetti
    void showFarmCash();
    void makeRoom(int panels);
    void flyStar();
    void countCoins();
    void countTwice();
    void flyCoin(int index, engine::Vec2 from);
    void countTo(int from, int to);
    void goOn();

    static inline int continueCount = 0;  // of this run of the game
    WonLevel won_;
    engine::Handle<engine::Node> counting_;  // until the sum stands there
};
