/*
 * Builds an island's screen from the rules and wires its buttons. init() notes whether the player
 * has returned, opens the layout and lays the stones; ScheduleDisplay() then writes money, stars,
 * dice and the token's place afresh. stands() goes through the welcome and the plane before it
 * lets the screen rest, and teach() offers the lessons in order. The island and its goal stay
 * fixed for the screen's life, while the money and stars to show are passed in. At the end come
 * saved states in which the screen can be opened.
 */
#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/dice_events/dash.h"
#include "game/dice_events/dash_popups.h"
#include "game/events/event_schedule.h"
#include "game/events/way_to_map.h"
#include "game/lessons/guide_overlay.h"
#include "game/levels/current_level.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <utility>

using namespace engine;

namespace {

constexpr char kLand[] = "dice_events/dash_land.csb", kTree[] = "dice_events/dash_tree.csb",
               kGift[] = "dice_events/dash_timed_gift.csb";

// Read as the number of rolls so far: the hint goes at 3 and its hand already at 1.
constexpr char kRolls[] = "showDiceGuideTimes";
const settings::Keys stored{{"showDreamDashGuide", 0}, {kRolls, 0}};

constexpr GuideStep::Progress kLessons{"showDreamDashGuide"};
constexpr Lessons lesson{kLessons};
constexpr GuideStep kRoll = lesson({.due = 0, .says = "dash_guide_roll", .bubbleY = 420, .hand = {0, 60}});
constexpr GuideStep kBar = lesson({.due = 1,
                                   .says = "dash_guide_bar",
                                   .lines = 3,
                                   .bubbleY = 760,
                                   .handTurn = 180,
                                   .hand = {0, -60},
                                   .tap = GuideStep::EndsAnywhere});

}  // namespace

// Both count from 0 and the pictures from 1: island 2 in full bloom, 3, is garden_3_4.png.
std::string gardenOf(int island, int stage) {
    return "dash/garden_" + std::to_string(island + 1) + "_" + std::to_string(stage + 1) + ".png";
}

bool GameDreamPath::enterPixel(Node& map) {
    // The path comes first until its own lessons have begun, or when there is something to
    // celebrate.
    const bool pathFirst = !getMixBool("showDreamDashLevelGuide") || Rules::celebrates();
    return pathFirst ? showScreen<GameCouplePatternLevel>(map) : showScreen<GameDreamPath>(map);
}

bool GameDreamPath::init() {
    returned_ = Rules::arrive();
    Rules::kEvent.justShown();
    // Parts can be looked up once the layout is open, so what touches them comes after this.
    if (!open("dice_events/dash.csb", Rules::kEvent, {.opens = "ob_sho_escape", .closes = "ob_sho_escape"}))
        return false;
    token_ = part("token");
    tray_ = {*root_, Rules::purse};
    timelineOn(*token_, "dice_events/dash_token.csb")->play(0, 80, true);
    timelineOn(*part("land"), kLand)->hold(island_ + 1);
    timelineOn(*part("tree"), kTree)->play(0, 240, true);
    timelineOn(*part("timed_gift"), kGift)->play(0, 120, true);
    part<Sprite>("tree/now")->setPicture(gardenOf(island_, Rules::gates()));
    // The same sum as in showMoney(), so a gate is ticked at just the price written on it. With a
    // goal of 3000 and three gates that is 1000, 2000 and 3000.
    for (int gate = 1; gate <= Rules::kGates; ++gate)
        text("gate" + std::to_string(gate) + "/price", grouped(goal_ / Rules::kGates * gate));
    text("prize", grouped(Rules::islandCoins()));
    layStones();

    whenFree("close", [this] { leave(); });
    whenFree("help", [this] { ParentparentsDreamCapitalHelp::create(*this); });
    whenFree("shop", [this] { GameLonelyDashJourneyOptimizer::create(*this); });
    whenFree("roll/button", touch::inRhythm([this] { roll(); }), {});
    whenFree("no_dice/panel/play", touch::whenMeant([] { WayToMap::TakeawayLayer(ELayers::LevelStart); }));
    notify::observe(*this, "add_dice_num", [this] { tray_.count(); });
    ScheduleDisplay();
    return true;
}

// Only what gives something has a colour.
void GameDreamPath::layStones() {
    for (const DashStone& stone : Rules::stones()) {
        const std::string name = "stone" + std::to_string(stone.place);
        const bool gift = stone.item.item == GameItem::DreamDashHoldGift;
        part<Sprite>(name + "/all/stone")->setPicture(gift ? "dash/stone_pink.png" : "dash/stone_cyan.png");
        // The :: reaches the free showItem(), which the member of that name hides.
        Node* icon = ::showItem(*part(name + "/all/item"), stone.item);
        if (icon && stone.item.count == 1) ::part(*icon, "large")->setVisible(false);
    }
    // The token stands on this one, so its item is shrunk away.
    showItem(Rules::square(), false);
}

void GameDreamPath::showItem(int place, bool shown) {
    constexpr float size = 0.56f;
    Node* item = part("stone" + std::to_string(place) + "/all/item");
    // An action still going would pull at the scale as well; the new one starts from the size
    // reached.
    item->stopActions();
    item->run(ease(shown ? Ease::BackOut : Ease::SineIn, scaleTo(0.2f, shown ? size : 0)));
}

void GameDreamPath::ScheduleDisplay() {
    constexpr int hints = 3;
    showMoney(Rules::money());
    showStars(Rules::stars());
    tray_.count();
    tray_.show(true, runs<Rules>());
    token_->setPosition(placeOf(Rules::square()));
    showTimedGift();
    const int rolls = DeliciousDefaultInt(kRolls);
    // The hint waits for dice to roll and for the roll lesson to be over, and keeps away while a
    // guide points somewhere.
    part("hint")->setVisible(Rules::getHometownCount() > 0 && rolls < hints && kLessons.get() > kRoll.due &&
                             !ThatGuideSinger::points());
    part("hint/hand")->setVisible(rolls == 0);
}

void GameDreamPath::showTimedGift() {
    const auto [place, left] = Rules::timedGift();
    part("timed_gift")->setVisible(left > 0);
    if (left <= 0) return;
    part("timed_gift")->setPosition(placeOf(place));
    text("timed_gift/Text", getTimeEncapsulationShort(left));
}

// The sum is passed in, so the bar can show another than the rules already hold.
void GameDreamPath::showMoney(int money) {
    shownMoney_ = money;
    text("money/amount", grouped(money));
    part<Bar>("money/bar")->setPercent(percentOf(money, goal_));
    for (int gate = 1; gate <= Rules::kGates; ++gate)
        part("gate" + std::to_string(gate) + "/done")->setVisible(money >= goal_ / Rules::kGates * gate);
}

void GameDreamPath::showStars(int stars) {
    shownStars_ = stars;
    text("stars", FieldRoof::countText({GameItem::DreamDashGoldStars, stars}));
}

void GameDreamPath::teach() {
    const bool hasRolled = DeliciousDefaultInt(kRolls) > 0;  // before anybody could show him how
    // Whoever has rolled without the lesson skips it, so the bar's turn comes: progress goes from
    // 0 to 1.
    if (hasRolled && kLessons.get() == kRoll.due) kLessons.set(kRoll.due + 1);
    if (Rules::getHometownCount() > 0 && tryShowLesson(kRoll, {part("roll/button")})) return;
    tryShowLesson(kBar, {part("gate1"), part("money")});
}

void GameDreamPath::stands() {
    // The flag is cleared before the welcome, which ends by calling stands() again; the second
    // time through goes on to the plane and to rest.
    if (std::exchange(returned_, false))
        return whenHandIsFreeOrTapsOn(*this, "welcome", [this] { DashNews::welcome(*this, [this] { stands(); }); });
    if (kLessons.get() > 0 && Rules::planeFlies())
        showMotionEffect(part("bottom"), "dice_events/dash_plane.csb", 330, 0, 0, 0);
    rests();
}

void GameDreamPath::leave() {
    WayToMap::TakeawayLayer(ELayers::DreamDashLevels);
    close();
}

namespace {

// Writes a saved game for a state below. The seen marks are 3, which is past both lessons here and
// enough rolls to keep the hint away.
std::function<void()> on(int island, int gates, int money, int dice, int square = 15) {
    return [=] {
        LevelXmlSyntax::SickLevel(40);
        DashRules::kEvent.letRun(386400);
        for (const char* seen : {"showDreamDashGuide", "showDreamDashLevelGuide", "firstDashTool", kRolls})
            setDefaultCent(seen, 3);
        DashRules::stand(island, gates, money, square);
        // The purse takes a difference: with 2 dice held and 6 wanted, 4 are added. Tickets grow
        // by 7 whatever was there.
        DashRules::purse.dice.change(dice - DashRules::getHometownCount());
        DashRules::purse.tickets.change(7);
        setDefaultCent("intervalFlyTime", getAllUneasy());
    };
}

}  // namespace

ScreenNeeds GameDreamPath::needs() {
    return {.screen = "dream_dash",
            .open = [](Node& parent) -> Node* { return show<GameDreamPath>(parent, kName); },
            .states = {{"new"},
                       {"first", on(0, 1, 1110, 6)},
                       {"second", on(1, 0, 420, 12, 9)},
                       {"third", on(2, 2, 2850, 3, 21)},
                       {"fourth", on(3, 1, 1900, 105, 1)},
                       {"fifth", on(4, 2, 4490, 2, 14)},
                       {"no_dice", on(0, 0, 300, 0, 28)},
                       {"timed_gift",
                        [] {
                            on(1, 1, 1000, 5)();
                            setDefaultCent("showGiftTime", 1);
                            setDefaultCent("timeGiftPos", 18);
                            settings::setDouble("giftTime_endTime", getAllUneasy() + 540);
                        }},
                       {"plane", [] {
                            on(3, 0, 100, 5)();
                            // Has to follow on(), which writes the same key.
                            setDefaultCent("intervalFlyTime", 0);
                        }}}};
}
