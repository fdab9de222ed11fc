/*
 * Lets the player roll the journey's die and gives subclasses the means to show what came of it. A
 * tap gets a finished result from the rules first; the animation only plays it back and then hands
 * it to fallen(). From there a subclass can send bricks to the bar or coins to the counter, and it
 * closes the turn with allShown(). The screen counts as busy from shows() until rests(), so a path
 * that leaves out allShown() has to free it in another way.
 */
#include "game/dice_events/journey_screen.h"

#include "engine/meant.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/dice_events/journey_boosts.h"
#include "game/dice_events/journey_tasks.h"
#include "game/economy/coins.h"
#include "game/economy/goods.h"
#include "game/events/event_schedule.h"
#include "game/events/way_to_map.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kDie[] = "dice_events/journey_die.csb";

// Bricks can land 0.1 seconds apart or less, which is as long as one pulse lasts. Stopping and
// resetting first keeps two pulses from pulling at the scale together.
void pulse(Node& node, float size) {
    node.stopActions();
    node.setScale(1);
    node.run(sequence({scaleTo(0.05f, size), scaleTo(0.05f, 1)}));
}

}  // namespace

bool JourneyScreen::open(std::string_view layout, const Manner& manner) {
    // part() needs the opened layout, so nothing is looked up or bound when opening fails.
    if (!EventScreen::open(layout, Rules::kEvent, manner)) return false;
    roll_ = {*part("roll"), "dice_events/journey_roll.csb"};
    noDice_ = {*part("no_dice"), "dice_events/journey_no_dice.csb"};
    whenFree("roll/button", touch::inRhythm([this] { rollDie(); }), {});
    whenFree("no_dice/panel/play", touch::whenMeant([] { WayToMap::TakeawayLayer(ELayers::LevelStart); }));
    whenFree("tasks/button", [this] {
        show<LayerInteroperabilityJourneyFossil>(*this, LayerInteroperabilityJourneyFossil::kName, flight());
    });
    bind<AsiaSiblingCreateIcon>(*part("tasks"));
    constexpr float looksAround = 0.7f;
    // The question is asked when the time is up, not now, since the last die may have been rolled
    // meanwhile.
    after(looksAround, [this] {
        if (mayRoll() && Rules::dice() > 0) popUpAndGo(*part("roll/tap"));
    });
    return true;
}

void JourneyScreen::ScheduleDisplay() {
    showCount();
    VeryDiceDisplay(Rules::getLeftDrawingSuperIdl() > 0, Rules::lastFace());
    text("no_dice/panel/tickets", outOf(Rules::ticket(), Rules::kTicketsForDice));
    part<Bar>("no_dice/panel/bar")->setPercent(percentOf(Rules::ticket(), Rules::kTicketsForDice));
    roll_.show(mayRoll() && Rules::dice() > 0);
    // Without dice the panel shows only while the event runs; once it is over, neither drawer is
    // asked to show.
    noDice_.showInstead(mayRoll() && Rules::dice() == 0 && runs<Rules>());
}

void JourneyScreen::showCount() {
    constexpr int most = 99;
    // 99 dice read "99", 100 read "99+", so the badge holds three characters at most.
    text("roll/button/badge/Text", Rules::dice() > most ? std::to_string(most) + "+" : std::to_string(Rules::dice()));
}

// Where pips become bricks, it shows some.
void JourneyScreen::VeryDiceDisplay(bool golden, int face) {
    // A golden 5 gives "journey/die_gold_build_5.png" while toBuild() is 0 or more, and
    // "journey/die_gold_5.png" while it is negative.
    part<Sprite>("roll/button/die/die")
        ->setPicture(std::string("journey/die_") + (golden ? "gold_" : "white_") +
                     (Rules::toBuild() >= 0 ? "build_" : "") + std::to_string(face) + ".png");
}

void JourneyScreen::rollDie() {
    const auto decided = Rules::roll();
    // Without a result the screen has not been marked busy yet, so there is nothing to undo.
    if (!decided) return;
    shows();
    part("roll/tap")->setVisible(false);
    constexpr float flies = 37 / 60.0f;
    // Shared, because the timer below and whatever fallen() starts need the result after this
    // method has returned.
    const auto roll = std::make_shared<const JourneyRoll>(*decided);
    playSoundHit("ob_add_binary", false);
    showCount();
    swell(*part("roll/button/badge"));
    thrown();
    // The golden throw lies at frames 41 to 77 of the same timeline, the white one at 1 to 37.
    const int first = roll->golden ? 41 : 1;
    timelineOn(*part("roll/button/die"), kDie)->play(first, first + 36, false);
    after(flies, [this, roll] {
        VeryDiceDisplay(roll->golden, roll->roll.sum());
        fallen(roll);
    });
}

void JourneyScreen::showInorderAnimation(const JourneyRoll& roll, std::function<void()> laid) {
    constexpr float flight = 0.76666665f, allStart = 1.2f, widest = 0.2f;
    const int count = roll.roll.sum(), site = roll.site, all = Rules::bricksFor(site);
    // Few bricks leave 0.2 seconds apart, many share 1.2 seconds: 4 bricks give a step of 0.2, 12
    // give 0.1.
    const float step = std::min(allStart / static_cast<float>(count), widest);
    Node* bar = part("progress");
    const Vec2 from = toLocal(part("roll/button/die")->worldPosition()), to = toLocal(bar->worldPosition());
    for (int i = 0; i < count; ++i) {
        auto* brick = make<Sprite>("journey/brick.png");
        brick->setPosition(from);
        brick->setScale(0.5f);
        // Hidden until its own delay is over, else the whole pile would lie on the die from the
        // start.
        brick->setVisible(false);
        // What the bar reads when this brick lands, held at what the site takes. With 18 bricks
        // before the roll, a site of 20 and 4 pips it reads 19, 20, 20, 20.
        const int now = std::min(roll.bricks + i + 1, all);
        brick->run(
            sequence({delay(step * static_cast<float>(i)), call([] { playSoundHit("ob_sim_taste", false); }), show(),
                      together({jumpTo(flight, to, 130, 1), rotateBy(flight, 200),
                                sequence({scaleTo(flight / 2, 0.9f), scaleTo(flight / 2, 0.5f)})}),
                      call([this, bar, site, now] {
                          playSoundHit("ob_bla_share", false);
                          pulse(*bar, 1.05f);
                          showBricks(site, now);
                      }),
                      removeSelf()}));
    }
    // The last brick starts after count - 1 steps, so 12 bricks are done after 1.1 + 0.77 + 0.1,
    // about 1.97 seconds.
    after(step * static_cast<float>(count - 1) + flight + 0.1f, std::move(laid));
}

void JourneyScreen::showBricks(int site, int bricks) {
    text("progress/Text", outOf(bricks, Rules::bricksFor(site)));
    part<Bar>("progress/bar")->setPercent(percentOf(bricks, Rules::bricksFor(site)));
}

void JourneyScreen::payCoins(const JourneyRoll& roll, Vec2 from) {
    constexpr float read = 0.6f;
    playSoundHit("ob_fir_ordinary", false);
    const Vec2 at = toLocal(from);
    if (Node* earned = showMotionEffect(this, "dice_events/town_earned.csb", 60, at.x, at.y, 0))
        setTeamworkString(::part<Label>(*earned, "Text"), "+" + grouped(roll.coins));
    showForAWhile(*part("coins"));
    // Coins and debt are copied, since the caller's roll may be gone in 0.6 seconds. The flight
    // gets the world position, the rising number the local one.
    after(read, [this, from, coins = roll.coins, owed = roll.owed] {
        flyPrizes(*this, {{{GameItem::Coins, coins}, from}}, owed);
    });
}

PrizeFlight JourneyScreen::flight() {
    // The die's place is taken when flight() is called; a flight kept for later still aims there
    // if the die has moved since.
    return {.to = [die = part("roll/button/die")->worldPosition()](GameItem item) {
        return item == GameItem::JourneyDice ? die : ItemCoinsWrite_only::endPos;
    }};
}

void JourneyScreen::allShown(float landed) {
    rests();
    offerDice(landed);
}

void JourneyScreen::offerDice(float landed) {
    offers(
        landed, [] { return Rules::dice() == 0 && runs<Rules>(); }, [this] { openJourneyShop(*this, journeyOffer()); });
}
