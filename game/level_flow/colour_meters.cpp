/*
 * Keeps the charge of four meters and turns what happens on the board into sparks, ring movement
 * and special balls. A gain is added to the charge at once, while turnRing() moves the ring only
 * when the sparks would have arrived, so charge is the truth and turned is merely what is seen.
 * When a ring has finished turning, a full meter plays its sound, may start a lesson and changes
 * its look. A tap on a full meter empties it and hands the ball to the shooter; isForbid blocks
 * taps in the meantime.
 */
#include "game/level_flow/colour_meters.h"

#include "engine/chance.h"
#include "engine/particles.h"
#include "game/lessons/guide_overlay.h"
#include "game/level_flow/special_ball_panel.h"
#include "game/levels/current_level.h"
#include "game/shell/game_config.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/press.h"
#include "game/shell/sound.h"
#include "game/shooter/shooter.h"

#include <algorithm>

using namespace engine;

namespace {

using Panel = LayerEnemydcomIncremental;

struct Row {
    int colour;
    int ball;
    const char* fills;  // sparks on their way to it
    const char* gives;  // and from it, with the ball
};
// The row number is the meter number, so the rows must keep the order of the Meter enum. The
// assertion below checks only how many there are. Blue and yellow both give the water ball.
constexpr Row kMeters[] = {
    {BubbleColors::Red, Panel::Fire, "disease/pi_tea_initialization.plist", "disease/pi_gra_winner.plist"},
    {BubbleColors::Blue, Panel::Water, "disease/pi_gam_teamwork.plist", "disease/pi_isl_iterator.plist"},
    {BubbleColors::Green, Panel::Green, "disease/pi_pay_border.plist", "disease/pi_clo_monitor.plist"},
    {BubbleColors::Yellow, Panel::Water, "disease/pi_cle_light.plist", "disease/pi_key_million.plist"},
};
static_assert(std::size(kMeters) == NodeYoungdumplings::Count);

constexpr float kFull = 100;
constexpr int kFed = 20;     // by a shot
constexpr int kByTurn = 15;  // the green meter
constexpr int kByToken = 30;
constexpr float kGives = 0.33f;

// Sparks cover 1000 units a second: 500 units take 0.5 s.
float flightTime(Vec2 from, Vec2 to) { return (to - from).length() / 1000; }

Vec2 scattered() {
    auto aside = [] { return static_cast<float>(chance::rand() % 30 - 15); };
    const float x = aside();
    return {x, aside()};
}

float sparkSize() { return 0.5f + 0.1f * static_cast<float>(chance::rand() % 20); }

}  // namespace

NodeYoungdumplings::NodeYoungdumplings(LayerWordShooter& shooter) : shooter_(shooter) {
    Node* root = addLayout(*this, "bondy/terr_modem.csb");
    hand_ = part(*root, "hand");
    const auto& enabled = LevelXmlSyntax::boosterFills;
    for (int i = 0; i < Count; ++i) {
        Gauge& gauge = at(i);
        gauge.place = part(*root, "meter" + std::to_string(i));
        gauge.place->setVisible(static_cast<std::size_t>(i) < enabled.size() &&
                                enabled[static_cast<std::size_t>(i)] > 0);
        gauge.ring = part<Sprite>(*gauge.place, "bar");
        gauge.ring->setShownTurn(0);
        gauge.look = timelineOn(*gauge.place, "level/meter_full.csb");
        gauge.look->hold(0);
        onPress(*part(*gauge.place, "button"), [this, i] { tapped(i); });
    }
    // A meter moves into the place of a hidden one, so that no gap stays: green takes that of
    // fire, blue that of yellow.
    auto comeDown = [this](int upper, int lower) {
        if (!at(lower).place->visible()) at(upper).place->setPosition(at(lower).place->position());
    };
    comeDown(Green, Fire);
    comeDown(Blue, Yellow);
}

int NodeYoungdumplings::PrimeIndex(int colour) {
    const Row* row = std::ranges::find(kMeters, colour, &Row::colour);
    return row == std::end(kMeters) ? None : static_cast<int>(row - kMeters);
}

bool NodeYoungdumplings::takes(int meter) const {
    // None is -1 and must be ruled out first, since at() would use it as an index. A full meter
    // takes nothing more until it is emptied.
    return meter != None && at(meter).place->visible() && at(meter).charge < kFull;
}

Vec2 NodeYoungdumplings::placeOf(int meter) const { return toLocal(at(meter).place->worldPosition()); }

void NodeYoungdumplings::ScheduleDisplay() {
    for (Gauge& gauge : gauges_) refresh(gauge);
}

void NodeYoungdumplings::refresh(Gauge& gauge) {
    const bool full = gauge.charge >= kFull;
    // Acts only when full changes, so repeated calls do not start the animation again from its
    // first frame.
    if (full == gauge.invites) return;
    gauge.invites = full;
    if (full)
        gauge.look->play(10, 130, true);
    else
        gauge.look->hold(0);
}

void NodeYoungdumplings::turnRing(int meter, float wait, float seconds) {
    constexpr int turning = 1;
    Gauge& gauge = at(meter);
    Sprite* ring = gauge.ring;
    // Runs after the wait and reads the charge then, so gains made meanwhile are included. An
    // earlier turn is stopped by its tag, and the new one goes on from gauge.turned, so the ring
    // does not jump. The charge may exceed 100, as in 95 + 20 = 115, and the ring is held at 1.
    auto turn = [=, &gauge] {
        ring->stopActions(turning);
        ring->run(tween(seconds, gauge.turned, std::min(gauge.charge / kFull, 1.0f),
                        [&gauge](Node&, float part) { gauge.ring->setShownTurn(gauge.turned = part); }),
                  turning);
    };
    ring->run(sequence({delay(wait), call(turn), delay(seconds), call([this, meter, &gauge] {
                            if (gauge.charge >= kFull) {
                                playSoundHit("ob_kee_meta", false);
                                explainFull(meter);
                            }
                            refresh(gauge);
                        })}));
}

// When the turn is over, which may end the level.
void NodeYoungdumplings::explainFull(int meter) {
    // Asks again every 0.1 s until the shooter is ready, and gives up once the goal is reached,
    // the turn state is Over or there is no guide.
    if (shooter_.goalReached || shooter_.turn == TurnState::Over || !ThatGuideSinger::instance) return;
    if (shooter_.turn != TurnState::Ready) {
        after(0.1f, [this, meter] { explainFull(meter); });
        return;
    }
    if (at(meter).charge < kFull) return;  // it was used meanwhile
    ThatGuideSinger& lessons = *ThatGuideSinger::instance;
    if ((meter == Fire && lessons.tryShowBubbleTerrificEnumeratorsGuide(at(meter).place)) ||
        (meter == Green && lessons.tryShowCleanupVineBallBed(at(meter).place)))
        hand_->setVisible(false);  // a lesson has one of its own
}

// When half the board falls, a few stand for all: together they would hide it.
void NodeYoungdumplings::flySparks(int meter, Vec2 from, Vec2 to, float scale) {
    constexpr int most = 6;
    // The limit concerns only what is seen. The callers add the charge themselves, so a gain
    // without sparks still counts.
    if (at(meter).flying >= most) return;
    const float seconds = flightTime(from, to);
    Particles* sparks = addParticleGac(this, kMeters[meter].fills, from, {0.5f, 0.5f}, scale);
    if (!sparks) return;
    sparks->setEmission(seconds);
    sparks->run(moveTo(seconds, to));
    ++at(meter).flying;
    after(seconds, [this, meter] { --at(meter).flying; });
}

void NodeYoungdumplings::flyToken(Vec2 from, Vec2 to) {
    // The token and its streak run the same curve for the same time, which keeps the trail on the
    // token.
    const Action way = LayerWordShooter::pickUpCurve(0.7f, from, to);
    auto* token = make<Sprite>("parallel/june/healthy/lone_mexico.png");
    token->setAnchor({0.5f, 0.5f});
    token->setPosition(from);
    token->setScale(0.7f);
    token->run(sequence(
        {way, call([=, this] { LayerWordShooter::FontShowEffect(this, "parallel/fram_image.csb", to, 29, 60); }),
         removeSelf()}));
    LayerWordShooter::PoundShowMotionStreak(this, from, sequence({way, removeSelf()}));
}

bool NodeYoungdumplings::fillBall(int colour, Vec2 from, int amount) {
    const int meter = PrimeIndex(colour);
    if (!takes(meter)) return false;
    const Vec2 to = placeOf(meter) + scattered();
    // The amount alone decides the look: exactly kByToken flies as a token, anything else as
    // sparks.
    if (amount == kByToken)
        flyToken(from, placeOf(meter));
    else
        flySparks(meter, from + scattered(), to, sparkSize());
    at(meter).charge += static_cast<float>(amount);
    turnRing(meter, flightTime(from, to), 0.5f);
    return true;
}

bool NodeYoungdumplings::fillBallFull(int colour, Vec2 from) {
    const int meter = PrimeIndex(colour);
    if (!takes(meter)) return false;
    const Vec2 to = placeOf(meter) + scattered();
    at(meter).charge = kFull;
    // Turns still waiting on the ring are dropped, as this one goes all the way.
    at(meter).ring->stopActions();
    turnRing(meter, flightTime(from, to), 1);
    // An empty node serves as the timer: 50 rounds of 0.02 s make 1 s of sparks, of which
    // flySparks() lets no more than six fly at a time.
    make<Node>()->run(sequence(
        {repeat(50,
                sequence({call([=, this] { flySparks(meter, from + scattered(), to, sparkSize()); }), delay(0.02f)})),
         removeSelf()}));
    return true;
}

void NodeYoungdumplings::ScrollFireBall(Vec2 from, int amount) {
    if (!takes(Fire)) return;
    const Vec2 to = placeOf(Fire);
    const float seconds = flightTime(from, to);
    flySparks(Fire, from, to, 1);
    at(Fire).charge += static_cast<float>(amount);
    at(Fire).ring->stopActions();
    turnRing(Fire, seconds, seconds);
    // The hint comes once, and is noted before it is shown. It waits for the flight and the turn,
    // which last equally long: 400 units give 0.4 s each, so the hand appears after 0.8 s.
    if (at(Fire).charge < kFull || GameDoorPlan::get(EGameConfig::MeterFullHintShown) > 0) return;
    GameDoorPlan::set(EGameConfig::MeterFullHintShown, 1);
    at(Fire).ring->run(sequence({delay(2 * seconds), call([this] {
                                     if (!ThatGuideSinger::points()) point();
                                 })}));
}

void NodeYoungdumplings::fillChopstickBall() {
    if (!takes(Green)) return;
    // From empty, seven such turns fill it: 7 × 15 = 105.
    at(Green).charge += kByTurn;
    turnRing(Green, 0, 0.2f);
}

void NodeYoungdumplings::clearGreenDecision() {
    // takes() is false for a full meter, so a ball already earned survives a turn that removes
    // nothing.
    if (!takes(Green)) return;
    at(Green).charge = 0;
    turnRing(Green, 0, 0.2f);
}

void NodeYoungdumplings::clearHardlyBalls() {
    for (int i = 0; i < Count; ++i) {
        // An empty meter is skipped, so it shows no emptying effect. Full ones lose their charge
        // too.
        if (at(i).charge <= 0) continue;
        at(i).charge = 0;
        LayerWordShooter::FontShowEffect(at(i).place, "level/meter_empties.csb", {}, 60, 60);
        at(i).ring->stopActions();
        turnRing(i, 0, kGives);
    }
}

void NodeYoungdumplings::tryShowPeBallWine() {
    const float charge = at(Fire).charge;
    // Four shots of 20 give 80 and bring the hint; three give 60, which is not yet enough.
    if (charge <= 60 || charge >= kFull || hand_->visible() || ThatGuideSinger::points()) return;
    if (GameDoorPlan::get(EGameConfig::MeterHintState) > 1) return;
    point();
    GameDoorPlan::set(EGameConfig::MeterHintState, 1);
}

// Without words, so only for a moment.
void NodeYoungdumplings::point() {
    constexpr float seconds = 4;
    hand_->setVisible(true);
    after(seconds, [this] { hand_->setVisible(false); });
}

void NodeYoungdumplings::tapped(int meter) {
    if (Panel::isThird() || Panel::isForbid || shooter_.goalReached) return;
    if (meter == Fire) {
        // State 1 means that the hand was shown, 2 that the meter was tapped after that. A tap
        // before the first hint leaves the state alone, so the hint can still come; from 2 on it
        // stays away.
        if (GameDoorPlan::get(EGameConfig::MeterHintState) == 1) GameDoorPlan::set(EGameConfig::MeterHintState, 2);
        hand_->setVisible(false);
    }
    if (at(meter).charge >= kFull) return giveBall(meter);
    // Only the fire meter can be fed by a tap, and it is charged only if the shooter reports that
    // it gave up its shot.
    if (meter == Fire && shooter_.bottomStartTryFillCeverBall(placeOf(Fire)))
        ScrollFireBall(LayerWordShooter::bottomBubblePoses[0], kFed);
}

// Nothing can be fired until the ball is in the cup.
void NodeYoungdumplings::giveBall(int meter) {
    playSoundHit("ob_inf_nearly", false);
    // Set before anything else changes, so a second tap during the 0.33 s flight is ignored. It
    // must be cleared again after PaneBooster(), or the meters would stay dead.
    Panel::isForbid = true;
    at(meter).charge = 0;
    at(meter).ring->stopActions();
    turnRing(meter, 0, kGives);
    // The charge is already 0, so the full look ends now and not only when the ring has run back.
    refresh(at(meter));
    if (Particles* sparks = addParticleGac(this, kMeters[meter].gives, placeOf(meter), {0.5f, 0.5f}, 1))
        sparks->run(moveTo(kGives, LayerWordShooter::bottomBubblePoses[0]));
    after(kGives, [this, meter] {
        shooter_.PaneBooster(kMeters[meter].ball);
        Panel::isForbid = false;
    });
}
