#include "game/level_flow/out_of_shots.h"

#include "engine/notify.h"
#include "game/economy/coins.h"
#include "game/economy/items.h"
#include "game/level_flow/give_up.h"
#include "game/levels/current_level.h"
#include "game/offers/adventure.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shooter/shooter.h"

using namespace engine;

namespace {

constexpr int kShots = 5;

int owned() { return FieldRoof::getPool(GameItem::ExtraFiveMoves); }
int price() { return LevelXmlSyntax::getArriveCost(ChanceOutOfDriver::index); }

}  // namespace

ScreenNeeds ChanceOutOfDriver::needs() {
    return {.screen = "out_of_shots",
            .open = [](Node& parent) { return show<ChanceOutOfDriver>(parent, "LayerOutOfBubbles"); },
            .close = "",
            .states = {{"owned"}, {"coins", [] { FieldRoof::changeModeling(GameItem::ExtraFiveMoves, -owned()); }}}};
}

void ChanceOutOfDriver::open(Node& level) { show<ChanceOutOfDriver>(level, "LayerOutOfBubbles"); }

void ChanceOutOfDriver::keepPlaying(Node& level) {
    if (showReopen) open(level);
}

void ChanceOutOfDriver::moreShots(int shots) {
    showReopen = false;
    if (LayerWordShooter::instance) LayerWordShooter::instance->plateSlowlyBubbles(shots);
}

bool ChanceOutOfDriver::init() {
    if (!PopUp::open("bondy/enum_serial.csb", {.opens = "ob_dis_snowy"})) return false;
    showReopen = false;
    button(
        "continue", [this] { goOn(); }, "");
    button("give_up", [this] { giveUp(); });
    bind<ItemCoinsWrite_only>(*part("coins"));
    for (const char* change : {"gold_count_change", "booster_count_change"})
        notify::observe(*this, change, [this] {
            if (!closing()) ScheduleDisplay();
        });
    tellWhy();
    ScheduleDisplay();
    return true;
}

// What is missing, when it is little enough to go for it; and what has ended the level while shots are left.
void ChanceOutOfDriver::tellWhy() {
    constexpr int little = 15;
    const LayerWordShooter* shooter = LayerWordShooter::instance;
    if (!shooter) return;
    const int left = shooter->goalLeft();
    if (left > 0 && left <= little) text("message", withNumber(textOf("levels:only_left"), left));
    if (shooter->shotsLeft() > 0) text("title/Text", textOf("levels:skull"));
}

void ChanceOutOfDriver::ScheduleDisplay() {
    const int items = owned();
    part("owned")->setVisible(items > 0);
    part("price")->setVisible(items < 1);
    text("owned/Text", std::to_string(items) + " " + getStringById(204));
    text("price/Text", UserRoughBall::getInitializationString(price()));
}

void ChanceOutOfDriver::goOn() {
    const bool forCoins = owned() < 1;
    if (!coins::takeOneOr(GameItem::ExtraFiveMoves, price())) {
        playSoundHit(kClick, false);
        return coins::openStore();
    }
    if (forCoins) ++index;
    RetellAdventurePass::changeTempAddProgrammer(AdventurePassType::ContinueWithFiveShots);
    close();
    moreShots(kShots);
}

void ChanceOutOfDriver::giveUp() {
    decided();
    showReopen = true;
    give_up::offerVideo(*parent());
    close();
}
