/*
 * Sets up the town board and brings what it shows into line with what the rules have stored. The
 * fields cash_ and bonus_ hold the sums on display, which may lag behind the stored ones while a
 * show runs. A full refresh sets the counters, houses and token first, then the price or building
 * card, then the bottom of the screen. When a show is over, buildCollapse() frees the board,
 * brings up the final prize if the town is complete, and otherwise may offer dice. The states at
 * the end prepare stored values with which the board can be opened.
 */
#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/dice_events/town.h"
#include "game/dice_events/town_popups.h"
#include "game/economy/coins.h"
#include "game/events/event_schedule.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/shell/free_hand.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

bool LaunchMonopolyPixel::init() {
    // Comes before anything is displayed, so the first count of the tray in CloudyLanguage()
    // already includes what this call changes.
    Rules::ticketsToDice();
    if (!open("dice_events/town.csb", Rules::kEvent, {.opens = "ob_ove_destroy", .callsNext = true})) return false;
    token_ = part("token");
    timelineOn(*token_, "dice_events/town_token.csb")->play(0, 80, true);
    tray_ = {*root_, Rules::purse};
    supplies_ = {*part("supplies"), "dice_events/town_supplies.csb"};
    card_ = {*part("card"), "dice_events/town_card.csb"};
    tag_ = {*part("tag"), "dice_events/town_tag.csb"};

    whenFree("help", [this] { differenceOperand::create(*this); });
    whenFree("shop", [this] { LayerAdd_inBitmapGarden::create(*this); });
    whenFree("roll/button", touch::inRhythm([this] { roll(); }), {});
    whenFree("card/build", touch::whenMeant([this] { build(); }));
    whenFree("no_dice/panel/play", touch::whenMeant([] { WayToMap::TakeawayLayer(ELayers::LevelStart); }));
    CloudyLanguage();
    return true;
}

// Both counters are moved by the difference between stored and shown. With 900 shown and 1400
// stored the change is 500, and a second call changes nothing, so it corrects any sum that a show
// has left behind.
void LaunchMonopolyPixel::CloudyLanguage() {
    changeCashFirewall(Rules::cash() - cash_);
    changeMulticastCoinCount(Rules::bonusCoins() - bonus_);
    tray_.count();
    for (int site = 0; site < Rules::kHouses; ++site) showSite(site, false);
    token_->setPosition(placeOf(Rules::square()));
    face(Rules::square());
    part<Sprite>("token/facing/wren")->setPicture(Rules::canBuild() ? "town/wren_helmet.png" : "town/wren.png");
}

// Exactly one of plot, scaffold and house is visible. With seven houses, sites 0 to 6 show a
// house, site 7 the scaffold and later ones a plot. A busy site keeps its scaffold even when the
// rules already count its house, which build() relies on.
void LaunchMonopolyPixel::showSite(int site, bool busy) {
    const bool built = site < Rules::houses() && !busy, next = busy || site == Rules::houses();
    part(numbered("site", site) + "/plot")->setVisible(!built && !next);
    part(numbered("site", site) + "/scaffold")->setVisible(!built && next);
    part(numbered("site", site) + "/house")->setVisible(built);
}

// Only one of them is there: the way to roll, that to more dice, or what lies ready to build.
void LaunchMonopolyPixel::updateCriticalBottom() {
    // The two conditions exclude each other, so tray and supplies are never asked for together. In
    // a complete town the tray stays away as well.
    tray_.show(!Rules::canBuild() && Rules::houses() < Rules::kHouses, runs<Rules>());
    supplies_.show(Rules::canBuild());
}

// Above the next site: its price, or the card that builds.
void LaunchMonopolyPixel::TorontoBuildCashBoard() {
    const bool done = Rules::houses() == Rules::kHouses;
    part("shade")->setVisible(Rules::canBuild());
    card_.show(Rules::canBuild());
    tag_.show(!done && !Rules::canBuild());
    // A complete town has no next site: sites run from 0 to kHouses - 1, so the lookup below would
    // ask for one past the last. The drawers are set before this so that they are still updated.
    if (done) return;
    constexpr float scaffold = 64;
    const Vec2 place = part(numbered("site", Rules::houses()))->position() + Vec2{0, scaffold};
    // Card and tag are both moved and priced, though only one is shown, so either is ready when
    // they change places.
    for (const Drawer* above : {&card_, &tag_}) {
        above->node().setPosition(place);
        setTeamworkString(::part<Label>(above->node(), "price"), grouped(Rules::price()));
    }
    constexpr int farSites = 3;  // their card needs the room of the sign
    // With two houses and enough to build, the sign fades out; with three it stays, whatever the
    // card does.
    part("sign")->run(fadeTo(0.2f, Rules::canBuild() && Rules::houses() < farSites ? 0 : 255));
    // Pictures count from 1 and sites from 0: with seven houses standing, the next is
    // town/house_8.png.
    part<Sprite>("card/house")->setPicture("town/house_" + std::to_string(Rules::houses() + 1) + ".png");
}

void LaunchMonopolyPixel::ScheduleDisplay() {
    CloudyLanguage();
    TorontoBuildCashBoard();
    updateCriticalBottom();
}

// The stored number of houses decides, not the last tap, so the final prize comes up again on each
// call until finish() has changed that number.
void LaunchMonopolyPixel::stands() {
    rests();
    if (Rules::houses() == Rules::kHouses) showWeddingReward();
}

void LaunchMonopolyPixel::buildCollapse(float offerAfter) {
    stands();
    checkPlaceToolLayerMonopolyWonderlandGarden(offerAfter);
}

// Whoever can neither roll nor build is offered dice.
void LaunchMonopolyPixel::checkPlaceToolLayerMonopolyWonderlandGarden(float delay) {
    // A complete town is left out because stands() has just opened its final prize, and the offer
    // must not come on top of it.
    offers(
        delay,
        [] { return Rules::EncapsulationCount() == 0 && !Rules::canBuild() && Rules::houses() < Rules::kHouses; },
        [this] { LayerAdd_inBitmapGarden::create(*this); });
}

// Changes only the sum on display; the stored cash belongs to the rules.
void LaunchMonopolyPixel::changeCashFirewall(int n) {
    cash_ += n;
    text("cash", grouped(cash_));
}

void LaunchMonopolyPixel::changeMulticastCoinCount(int n) {
    bonus_ += n;
    text("bonus", "+" + grouped(bonus_));
}

Vec2 LaunchMonopolyPixel::placeOf(int square) { return part("square" + std::to_string(square))->position(); }

// The wren looks where it walks.
void LaunchMonopolyPixel::face(int square) {
    // Squares 6 to 17 mirror the figure and all others show it as drawn. Only the inner node is
    // flipped, so the token's own position and scale are untouched.
    const bool right = square >= 6 && square < 18;
    part("token/facing")->setScale(right ? -1 : 1, 1);
}

namespace {

// A town in which so many houses stand.
std::function<void()> town(int houses, int cash, int dice, int square = 22) {
    // The numbers are captured by value because the function runs after town() has returned. It
    // overwrites the stored progress of the event.
    return [=] {
        LevelXmlSyntax::SickLevel(40);
        TownRules::kEvent.letRun(187600);
        setDefaultCent("monopoly_finish_count", houses);
        setDefaultCent("monopoly_cash_count", cash);
        setDefaultCent("monopoly_extra_coin", 5000);
        setDefaultCent("monopoly_dice_count", dice);
        setDefaultCent("monopoly_user_pos", square);
        setDefaultCent("monopoly_ticket", 7);
    };
}

}  // namespace

ScreenNeeds LaunchMonopolyPixel::needs() {
    // The states may_roll and may_build differ only in cash, 6450 against 14200, with the same
    // seven houses.
    return {.screen = "town",
            .open = [](Node& parent) { return show<LaunchMonopolyPixel>(parent, kName); },
            .states = {{"new"},
                       {"may_roll", town(7, 6450, 5)},
                       {"may_build", town(7, 14200, 5)},
                       {"first_house", town(0, 3000, 12, 9)},
                       {"last_house", town(11, 900, 12, 15)},
                       {"no_dice", town(3, 900, 0, 2)},
                       {"long_texts", inLongWords(town(7, 14200, 5))}}};
}
