// The five friends' houses, one below the other. Who taps one that is open is there until the next level. After a
// house's last piece the next one opens here.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class GameVillaLinkage : public PopUp {
public:
    static constexpr char kName[] = "GameVillaView";
    static ScreenNeeds needs();

    bool init(bool opensNext = false);

private:
    void fill(int house);
    void scroll(bool atOnce);
    void pick(int house);
    void enter(int house);
    void tellOfLock(int house);
    void openNext(int house);
    engine::Node* card(int house) { return part(numbered("house", house)); }
};
