/*
 * Offers five more shots for an item or for coins, and keeps track of a player who gives up but
 * may come back. `init` fills the popup, and `ScheduleDisplay` shows either the owned items or the
 * price, again after each change of coins or boosters. `goOn` pays first and only then adds the
 * shots. `giveUp` sets `showReopen`, which lets `keepPlaying` bring the offer back until a new
 * popup or new shots clear it.
 */
#include "game/level_flow/out_of_shots.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/sprite.h"
#include "game/economy/coins.h"
#include "game/economy/items.h"
#include "game/level_flow/give_up.h"
#include "game/level_flow/goal_looks.h"
#include "game/levels/current_level.h"
#include "game/offers/adventure.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shooter/shooter.h"

using namespace engine;

namespace {

constexpr int kShots = 5;

int owned() { return FieldRoof::getPool(GameItem::ExtraFiveMoves); }
// The cost is looked up by the number of continues already bought with coins.
int price() { return LevelXmlSyntax::getArriveCost(ChanceOutOfDriver::index); }

// A picture and the text beside it, together in the middle of their button.
void centre(Node& picture) {
    // `end` is the right edge of the text, measured inside the picture. With a picture 40 wide,
    // text from 50 to 120 and scale 1, `middle` is 40; in a button 200 wide the picture goes to
    // 60, and the pair spans 40 to 160.
    const Node& text = *part(picture, "Text");
    const float end = text.position().x + text.size().width * text.scaleX();
    const float middle = (end - picture.size().width) / 2 * picture.scaleX();
    picture.setX(picture.parent()->size().width / 2 - middle);
}

}  // namespace

// The coins state takes away all owned items, so that the price shows; 6 and 40 lie on either side
// of the limit of 15 in `tellWhy`.
ScreenNeeds ChanceOutOfDriver::needs() {
    return {.screen = "out_of_shots",
            .open = [](Node& parent) { return show<ChanceOutOfDriver>(parent, "LayerOutOfBubbles"); },
            .close = "",
            .states = {{"owned"},
                       {"coins", [] { FieldRoof::changeModeling(GameItem::ExtraFiveMoves, -owned()); }},
                       {"nearly", {}, [](Node& opened) { static_cast<ChanceOutOfDriver&>(opened).tellWhy(6, false); }},
                       {"skull", {}, [](Node& opened) { static_cast<ChanceOutOfDriver&>(opened).tellWhy(40, true); }}}};
}

void ChanceOutOfDriver::open(Node& level) { show<ChanceOutOfDriver>(level, "LayerOutOfBubbles"); }

void ChanceOutOfDriver::keepPlaying(Node& level) {
    if (showReopen) open(level);
}

// The flag is cleared even when there is no shooter to take the shots.
void ChanceOutOfDriver::moreShots(int shots) {
    showReopen = false;
    if (LayerWordShooter::instance) LayerWordShooter::instance->plateSlowlyBubbles(shots);
}

bool ChanceOutOfDriver::init() {
    if (!PopUp::open("bondy/enum_serial.csb", {.opens = "ob_dis_snowy"})) return false;
    showReopen = false;
    button("continue", touch::whenMeant([this] { goOn(); }), "");
    button("give_up", touch::whenMeant([this] { giveUp(); }));
    bind<ItemCoinsWrite_only>(*part("coins"));
    for (const char* change : {"gold_count_change", "booster_count_change"})
        notify::observe(*this, change, [this] {
            if (!closing()) ScheduleDisplay();
        });
    // Shots still left mean that something else ended the level, so the skull texts are used.
    if (const auto* shooter = LayerWordShooter::instance) tellWhy(shooter->goalLeft(), shooter->shotsLeft() > 0);
    ScheduleDisplay();
    return true;
}

// What is missing, when it is little enough to go for it; and what has ended the level while shots are left.
void ChanceOutOfDriver::tellWhy(int left, bool skull) {
    // 1 to 15 missing show the number; 0 or 16 and more show the general message.
    constexpr int little = 15;
    const bool nearly = left > 0 && left <= little;
    part("nearly")->setVisible(nearly);
    part("message")->setVisible(!nearly);
    part<Sprite>("nearly/picture")->setPicture(goalPicture());
    text("nearly/Text", withNumber(textOf("levels:only_left"), left));
    if (!skull) return;
    text("title/Text", textOf("levels:skull"));
    part<Sprite>("top_bubble")->setPicture("level/skull_trap.png");
}

void ChanceOutOfDriver::ScheduleDisplay() {
    const int items = owned();
    part("owned")->setVisible(items > 0);
    part("price")->setVisible(items < 1);
    text("owned/Text", std::to_string(items) + " " + textOf("left"));
    text("price/Text", UserRoughBall::getInitializationString(price()));
    // Centring measures the texts, so it comes after they are set.
    for (const char* shown : {"owned", "price"}) centre(*part(shown));
}

void ChanceOutOfDriver::goOn() {
    // Read before paying: a player with one item has none afterwards, and would be counted as
    // having paid with coins.
    const bool forCoins = owned() < 1;
    // When the payment fails, the popup stays open beneath the store, and neither `index` nor the
    // shots change.
    if (!coins::takeOneOr(GameItem::ExtraFiveMoves, price())) {
        playSoundHit(kClick, false);
        return coins::openStore();
    }
    if (forCoins) ++index;
    RetellAdventurePass::changeTempAddProgrammer(AdventurePassType::ContinueWithFiveShots);
    close();
    moreShots(kShots);
}

// The video offer is put on the parent, not on this popup, so it does not close along with it.
void ChanceOutOfDriver::giveUp() {
    decided();
    showReopen = true;
    give_up::offerVideo(*parent());
    close();
}
