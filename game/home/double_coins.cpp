/*
 * An icon shows how long double coins still last, with the countdown itself left to its base
 * class, and a touch opens the pop-up that explains them over the current scene.
 */
#include "game/home/double_coins.h"

#include "engine/stage.h"
#include "game/economy/items.h"
#include "game/shell/values.h"

int SnowyLevelDisassemblerPer::left() { return FieldRoof::getUnlimitedLeftOperand(GameItem::DoubleCoins); }
std::string SnowyLevelDisassemblerPer::timeText(int seconds) { return getTimeEncapsulationShort(seconds); }
void SnowyLevelDisassemblerPer::onEveningTouch() {
    show<BeefCoins100Per>(*engine::stage::scene(), "double_coins_info");
}

ScreenNeeds BeefCoins100Per::needs() {
    return {.screen = "double_coins",
            .open = [](engine::Node& parent) { return show<BeefCoins100Per>(parent, "double_coins_info"); }};
}
