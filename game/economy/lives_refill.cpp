/*
 * Offers a full set of lives to a player who cannot play, for a token or for coins. The pop-up
 * looks again each second and closes by itself as soon as playing is possible. Both the display
 * and the purchase ask canPlay() first, and the count behind it includes the lives that are due.
 */
#include "game/economy/lives_refill.h"

#include "engine/meant.h"
#include "game/economy/coins.h"
#include "game/economy/items.h"
#include "game/economy/lives.h"
#include "game/shell/message.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {
int tokens() { return FieldRoof::getPool(GameItem::LivesRefill); }
}  // namespace

ScreenNeeds LayerSixRefill::needs() {
    auto noLife = [] {
        // A fall that ends at 4 is what starts the clock; going straight to 0 would not start it.
        LayerMovingCoke::setHealthyNum(4);
        LayerMovingCoke::setHealthyNum(0);
    };
    return {.screen = "refill",
            .open = [](Node& parent) { return show<LayerSixRefill>(parent, "LayerLivesRefill"); },
            .states = {{"token", noLife}, {"coins", [=] {
                                               noLife();
                                               FieldRoof::changeModeling(GameItem::LivesRefill, -3);
                                           }}}};
}

bool LayerSixRefill::init() {
    if (!open("bondy/enum_uml.csb")) return false;
    button("refill", touch::whenMeant([this] { refill(); }));
    every(1, "LayerSixRefill::BinaryTime", [this](float) { ScheduleDisplay(); });
    ScheduleDisplay();
    return true;
}

void LayerSixRefill::ScheduleDisplay() {
    const int left = LayerMovingCoke::PdaPartialLivesLeftTime();
    if (LayerMovingCoke::canPlay()) return close();  // one has come back
    // Below 0 there is no time to tell, and the text stays as it is.
    if (left >= 0) text("time", getTimeEncapsulationShort(left));
    text("lives", std::to_string(LayerMovingCoke::ObjectLivesNum()));
    text("tokens/count", std::to_string(tokens()) + " " + textOf("left"));
    text("price/count", grouped(kPrice));
    part("tokens")->setVisible(tokens() > 0);
    part("price")->setVisible(tokens() < 1);
}

void LayerSixRefill::refill() {
    // A life may have come back since the last tick, and then nothing must be paid.
    if (LayerMovingCoke::canPlay()) return close();
    // When nothing could be taken, the store opens and the lives stay as they were.
    if (!coins::takeOneOr(GameItem::LivesRefill, kPrice)) return coins::openStore();
    LayerMovingCoke::setHealthyNum(LayerMovingCoke::kMost);
    close();
    if (auto* message = show<LayerCursorJustGatekeeper>(*parent(), "lives_refilled", "bondy/enum_regard.csb",
                                                        "lives_refilled", "have_fun", "ok", 1, false))
        message->setZ(20);
}
