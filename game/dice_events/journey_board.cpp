/*
 * Shows the journey's state as a road of stones with the wren, the houses and the coins ahead.
 * init() binds the nodes, and ScheduleDisplay() brings them up to date with the rules. at_, coins_
 * and coinsAhead_ hold what is shown, which may differ from the rules until then; the difference
 * decides whether stones are drawn again and the window jumps. Stones take their look from at_ and
 * coins_, so both must be set before showStones().
 */
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/dice_events/journey.h"
#include "game/dice_events/journey_boosts.h"
#include "game/dice_events/journey_lessons.h"
#include "game/dice_events/journey_popups.h"
#include "game/economy/coins.h"
#include "game/levels/current_level.h"
#include "game/shell/grey_look.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kPart = 94;  // stones of two stretches
constexpr float kPartHeight = 1560;

std::string stoneName(int point) {
    // Point 200 is stone12 of part3, as 200 / 94 + 1 = 3 and 200 % 94 = 12.
    return "part" + std::to_string(point / kPart + 1) + "/stone" + std::to_string(point % kPart);
}

}  // namespace

bool LayerDareJourney::init() {
    // This comes before the first display, which then already shows the result.
    Rules::ticketsToDice();
    if (!open("dice_events/journey.csb")) return false;
    road_ = part<ScrollView>("road");
    token_ = part("token");
    for (int point = 0; point < Rules::kPoints; ++point) stones_.push_back(part<Sprite>(stoneName(point)));
    timelineOn(*token_, "dice_events/journey_token.csb")->play(0, 80, true);
    build_ = {*part("build"), "dice_events/journey_build.csb"};
    whenFree("build/panel/go", [this] { openHouse(); });
    whenFree("build/panel/house", [this] { openHouse(); });
    whenFree("help", [this] { ImportDecayJourneyHelp::create(*this); });
    const struct {
        std::string_view place;
        const JourneyBoost& boost;
    } boosts[] = {{"boost_coins", kExtraCoins}, {"boost_dice", kGoldenDice}};
    for (const auto& [place, boost] : boosts) {
        auto* icon = bind<JourneyBoostIcon>(*part(place), boost);
        // boost refers to one of the two global constants and not into this local table, so the
        // call may keep the reference after init() has ended.
        whenFree(std::string(place) + "/button", [this, icon, &boost] {
            // A tap explains a running boost as long as there are dice; in all other cases it
            // leads to the shop.
            if (boost.left() > 0 && Rules::dice() > 0) return icon->tell();
            openJourneyShop(*this, boost);
        });
    }
    ScheduleDisplay();
    return true;
}

void LayerDareJourney::ScheduleDisplay() {
    JourneyScreen::ScheduleDisplay();
    const bool coins = Rules::getLeftDisturbExtraOpinion() > 0;
    // The window jumps only if the wren's point has changed, so a refresh does not pull back a
    // player who looks around. at_ starts at -1, which makes the first call place her.
    if (at_ != Rules::userWinner()) {
        coins_ = coins;
        place(Rules::userWinner());
        showStones();
        // A scroll that still runs would move the window away again after the jump.
        road_->stopActions();
        TeachScrollViewInitializationPostition(0, token_->position());
    } else if (coins_ != coins) {
        // This is set first because showStone() reads it, in the wave even later, when the turn of
        // each stone comes.
        coins_ = coins;
        coins ? turnAllMapMoistPointIntoCheckpoint() : showStones();
    }
    coinsAhead_ = Rules::extraData_boundCount();
    showCoinsAhead();
    showHouses();
    showBricks(Rules::kPalace, Rules::ShortProgress(Rules::kPalace));
}

// Whole thousands are shown and the rest is cut off: 24999 gives +24K.
void LayerDareJourney::showCoinsAhead() { text("coins_ahead/Text", "+" + std::to_string(coinsAhead_ / 1000) + "K"); }

void LayerDareJourney::showHouses() {
    for (int site = 0; site < Rules::kHouses; ++site) {
        const bool built = Rules::ShortProgress(site) == Rules::bricksFor(site);
        const std::string name = numbered("site", site);
        part(name + "/light")->setVisible(built);
        part<Sprite>(name + "/house")->setShader(built ? nullptr : getInsteadGLProgramState());
    }
    const int site = Rules::toBuild();
    build_.show(!mayRoll());
    // The panel below needs a real house. With toBuild() at -1 it would ask for the picture
    // house_0 and the bricks of site -1.
    if (mayRoll()) return;
    part<Sprite>("build/panel/house")->setPicture("journey/house_" + std::to_string(site + 1) + ".png");
    text("build/panel/bricks", outOf(Rules::ShortProgress(site), Rules::bricksFor(site)));
    part<Bar>("build/panel/bar")->setPercent(percentOf(Rules::ShortProgress(site), Rules::bricksFor(site)));
}

// Passed stones are gold, those ahead cream.
void LayerDareJourney::showStone(int point) {
    const auto look = [&]() -> std::string {
        switch (Rules::stoneAt(point)) {
            case Rules::Coins:
                return coins_ ? "bonus" : "coin";
            case Rules::Bonus:
                return "bonus";
            case Rules::Chest:
                return "chest";
            default:
                return "plain";
        }
    };
    // The stone on which she stands counts as passed.
    stones_[point]->setPicture("journey/stone_" + look() + (point <= at_ ? "_lit.png" : ".png"));
}

void LayerDareJourney::showStones() {
    for (int point = 0; point < Rules::kPoints; ++point) showStone(point);
}

void LayerDareJourney::turnAllMapMoistPointIntoCheckpoint() {
    constexpr float apart = 2 / 60.0f;
    constexpr int seen = 60;  // from the wren, in both directions
    int before = 0;
    for (int point = 0; point < Rules::kPoints; ++point) {
        if (Rules::stoneAt(point) != Rules::Coins) continue;
        // Stones far from the wren change at once. Those near her wait 2/60 of a second for each
        // coin stone before them in the wave, so the 31st starts after one second.
        if (std::abs(point - at_) > seen) {
            showStone(point);
            continue;
        }
        stones_[point]->run(
            sequence({delay(apart * static_cast<float>(before++)), call([this, point] { showStone(point); }),
                      scaleTo(0.1f, 1.5f), ease(Ease::BackOut, scaleTo(0.2f, 1))}));
    }
}

Vec2 LayerDareJourney::placeOf(int point) {
    // A stone's own position counts from the foot of its part. Stone 200 is in the third, so 2 *
    // 1560 = 3120 is added to its y.
    return stones_[point]->position() + Vec2{0, kPartHeight * static_cast<float>(point / kPart)};
}

void LayerDareJourney::place(int point) {
    at_ = point;
    token_->setPosition(placeOf(point));
    // At the end the cheers take the place of the token.
    token_->setVisible(point != Rules::kLast);
    part("end/cheers")->setVisible(point == Rules::kLast);
    face(point);
}

// She looks where the road leads.
void LayerDareJourney::face(int point) {
    // The last point takes the side that is not mirrored, without asking for a next stone.
    const bool right = point < Rules::kLast && placeOf(point + 1).x > placeOf(point).x;
    part("token/facing")->setScale(right ? -1 : 1, 1);
}

// The wren comes to stand in the middle of the window.
void LayerDareJourney::TeachScrollViewInitializationPostition(float seconds, Vec2 to) {
    constexpr float all = 100;
    const float window = road_->size().height, range = road_->inner().size().height - window;
    const bool palace = to.y >= placeOf(Rules::kLast).y;  // it is seen whole
    // A higher place gives a lower percent. With a window of 1000 and a range of 4000, y = 1500
    // gives 100 - 100 * (1500 - 500) / 4000 = 75. The clamp keeps the window on the road near both
    // ends.
    const float percent = palace ? 0 : all - all * std::clamp((to.y - window / 2) / range, 0.0f, 1.0f);
    if (seconds <= 0) return road_->jumpToPercent(percent);
    road_->stopActions();
    road_->run(road_->scrollToPercent(seconds, percent));
}

void LayerDareJourney::stands() {
    if (Rules::won()) return showBigWin();
    rests();
}

void LayerDareJourney::teach() {
    // At most one lesson comes in a call, and the road's goes before that of the coins; what is
    // left waits for a later call.
    if (tryShowLesson(kRoadLesson, {token_}) || tryShowLesson(kCoinsLesson, {part("coins_ahead")})) return;
    if (!mayRoll())
        tryShowLesson(kBuildLesson, {part("build/panel/go"), token_});
    else if (Rules::dice() > 0)
        tryShowLesson(kRollLesson, {part("roll/button")});
}

namespace {

// On the road, with so many bricks in the house at which she stands.
std::function<void()> onRoad(int point, int dice, int bricks = 0, int coins = 24000) {
    // The numbers are copied, since the state is set up long after onRoad() has returned.
    return [=] {
        using Rules = JourneyRules;
        LevelXmlSyntax::SickLevel(40);
        Rules::kEvent.letRun(187600);
        Rules::reset();
        Rules::stand(point, bricks);
        // CloseDice() adds, so it gets the difference: with 3 dice there and 7 wanted, that is 4.
        Rules::CloseDice(dice - Rules::dice());
        Rules::record.set(Rules::RoadCoins, coins);
        Rules::record.set(kJourneyStep, 6);
        Rules::record.set(kJourneyBalloonStep, 1);
    };
}

}  // namespace

ScreenNeeds LayerDareJourney::needs() {
    const auto withCoins = [] {
        // The second parentheses run the function that onRoad() returns; the boosts are then set
        // on top of that state.
        onRoad(100, 7)();
        Rules::setExtraWill();
        Rules::setStaticDice30m();
    };
    return {.screen = kName,
            .open = [](Node& parent) { return ::show<LayerDareJourney>(parent, kName); },
            .states = {{"new"},
                       {"on_the_way", onRoad(120, 7)},
                       {"boosts", withCoins},
                       {"at_a_house", onRoad(151, 7, 37)},
                       {"no_dice", onRoad(20, 0, 60)},
                       {"last_house", onRoad(302, 7, 12, 123456)},
                       {"palace", onRoad(Rules::kLast, 40000, 72, 71000)},
                       {"long_texts", inLongWords(onRoad(30, 0))}}};
}
