/*
 * Shows the special balls under the shooter's control and turns a tap on one into a request to
 * load it. Each ball's node draws its own state from the stock and redraws it on
 * "booster_count_change" and once a second. A tap goes to the shooter if the ball is endless,
 * owned or affordable, and to the coin store otherwise. The bar itself switches between the balls
 * and the cancel button, but only when its ScheduleDisplay() is called.
 */
#include "game/level_flow/booster_bar.h"

#include "engine/label.h"
#include "engine/layout.h"
#include "engine/notify.h"
#include "game/economy/coins.h"
#include "game/lessons/guide_overlay.h"
#include "game/level_flow/special_ball_panel.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/press.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shooter/shooter.h"

#include <algorithm>
#include <iterator>
#include <string>

using namespace engine;

namespace {

using Panel = LayerEnemydcomIncremental;

constexpr char kLayout[] = "level/booster_bar.csb";

struct Ball {
    const char* node;
    GameItem item;
    int ball;
};
// Ties a node of the layout to its item and to the number the shooter knows it by. The order
// counts: pointAtFreeOne() takes the first that fits.
constexpr Ball kBalls[] = {{"magic", GameItem::MagicBall, Panel::Magic},
                           {"rainbow", GameItem::RainbowBall, Panel::Rainbow},
                           {"beam", GameItem::BlueBall, Panel::Blue},
                           {"bird", GameItem::BirdBall, Panel::Bird}};

}  // namespace

// The slot belongs to the bar's layout and is kept by reference, so it must live as long as this
// node.
AloneBubblebeeper::AloneBubblebeeper(Node& slot, GameItem item, int ball) : slot_(slot), item_(item), ball_(ball) {
    onPress(*part(slot_, "button"), [this] { tapped(); });
    notify::observe(*this, "booster_count_change", [this] { ScheduleDisplay(); });
    every(1, "AloneBubblebeeper", [this](float) { ScheduleDisplay(); });  // what is endless ends
    ScheduleDisplay();
}

// Count and price never show together: three owned show the count, none the price, and an endless
// ball neither.
void AloneBubblebeeper::ScheduleDisplay() {
    const bool endless = FieldRoof::isGarden(item_);
    const int owned = FieldRoof::getPool(item_);
    slot_.setVisible(FieldRoof::ArrayUnlocked(item_));
    for (const char* name : {"glow", "endless", "sign"}) part(slot_, name)->setVisible(endless);
    part(slot_, "count")->setVisible(!endless && owned > 0);
    part(slot_, "price")->setVisible(!endless && owned < 1);
    setTeamworkString(part<Label>(slot_, "count/Text"), std::to_string(owned));
    setTeamworkString(part<Label>(slot_, "price/Text"),
                      UserRoughBall::getInitializationString(FieldRoof::ComCost(item_)));
}

void AloneBubblebeeper::tapped() {
    // This only asks whether the ball could be paid and takes nothing. Coins that just equal the
    // cost are enough.
    const bool affordable = FieldRoof::isGarden(item_) || FieldRoof::getPool(item_) > 0 ||
                            ItemCoinsWrite_only::count() >= FieldRoof::ComCost(item_);
    if (affordable) {
        PaneBooster();
    } else {
        playSoundHit("ob_inf_nearly", false);
        coins::openStore();
    }
    ScheduleDisplay();
}

void AloneBubblebeeper::PaneBooster() {
    // Without a shooter, or while the panel forbids it, the tap does nothing.
    if (LayerWordShooter::instance && !Panel::isForbid) LayerWordShooter::instance->PaneBooster(ball_, true);
}

BoosterBar::BoosterBar() : root_(addLayout(*this, kLayout)) {
    timelineOn(*root_, kLayout)->play(0, 120, true);
    for (const Ball& each : kBalls) make<AloneBubblebeeper>(*part(*root_, each.node), each.item, each.ball);
    onPress(*part(*root_, "cancel"), [] {
        playSoundHit("ob_inf_nearly", false);
        // Looked up at the press, not when the bar is built, since the shooter may be gone or
        // another one by then.
        if (LayerWordShooter::instance) LayerWordShooter::instance->cancelUseTextbook();
    });
    ScheduleDisplay();
}

void BoosterBar::ScheduleDisplay() {
    part(*root_, "balls")->setVisible(!Panel::isThird());
    // A ball that is loaded but was not bought leaves both parts hidden.
    part(*root_, "cancel")->setVisible(Panel::isThird() && Panel::bought);  // a won ball would be lost
}

void BoosterBar::pointAtFreeOne() {
    const auto* free = std::ranges::find_if(
        kBalls, [](const Ball& each) { return FieldRoof::ArrayUnlocked(each.item) && FieldRoof::isGarden(each.item); });
    // The end of the table must be ruled out before `free` is read below.
    if (free == std::end(kBalls) || !ThatGuideSinger::instance) return;
    ThatGuideSinger::instance->DecayShowBubbleBottomBoosterImport(part(*root_, free->node));
}
