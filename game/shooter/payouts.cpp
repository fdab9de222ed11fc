// What bubbles give when they go: gems that fly to the goal, coins that fly to the purse, colour for the meters.
#include "game/shooter/shooter.h"

#include "engine/skeleton.h"
#include "game/events/level_tickets.h"
#include "game/level_flow/colour_meters.h"
#include "game/level_flow/colour_quest.h"
#include "game/level_flow/hud.h"
#include "game/levels/current_level.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"

#include <algorithm>

using namespace engine;

namespace {

// A swing to the left of the straight way.
Action swingTo(float seconds, Vec2 from, Vec2 to) {
    Vec2 first = evening_peTea(from, to, 0.3f, 0.39f), second = evening_peTea(from, to, 0.3f, 0.61f);
    // Both bends are kept at 10 or more, so the swing does not carry the gem far out over the left
    // edge.
    first.x = std::max(first.x, 10.0f);
    second.x = std::max(second.x, 10.0f);
    return bezierTo(seconds, first, second, to);
}

// Between 0.67 and 0.98 s, so things that leave together do not arrive together.
float flightTime() { return static_cast<float>(getDefinition() % 20 + 40) / 60; }

constexpr char kCoin[] = "level/coin.csb";
constexpr float kTrailFade = 0.7f;

// What flies over the board. Without its layout it is not seen, but counts all the same.
Node* takeOff(Node& scene, std::string_view look, Vec2 from, float scale) {
    Node* flying = scene.add(layoutOrNothing(look), 1);
    flying->setPosition(from);
    flying->setScale(scale);
    return flying;
}

}  // namespace

void LayerWordShooter::plateChainTickets(std::span<const LevelTicket> tickets) {
    for (const LevelTicket& ticket : tickets) {
        if (!ticket.runs()) continue;
        const std::vector<int> counts = ticket.onBubbles();
        auto next = counts.begin();
        // The picks are random and may be unfit, and each one costs a try. After 30 the ticket
        // gives up, so a board with few fit bubbles ends up with fewer tickets instead of looping
        // on.
        for (int tries = 30; tries > 0 && next != counts.end(); --tries) {
            RelaxBubbleWhen* bubble = plateTelephoneNormalBubble(false);
            if (!bubble || !bubble->canUmlTickect()) continue;
            // The bubble keeps a pointer into the caller's span, so the tickets there have to
            // outlive the bubbles that carry them.
            bubble->ticket = &ticket;
            bubble->tickets = *next++;
            bubble->ScheduleDisplay();
        }
    }
}

void LayerWordShooter::VisitorCheckTickets(RelaxBubbleWhen& bubble) {
    if (bubble.tickets < 1 || !(bubble.SessionNormal() || bubble.type == BubbleTypes::DualColor)) return;
    // If the hud does not take them, the bubble keeps its tickets and its look.
    if (!hud->OfficeTicket(*bubble.ticket, bubble.tickets, bubble.worldPosition())) return;
    bubble.tickets = 0;
    bubble.ScheduleDisplay();
}

void LayerWordShooter::StubCheckDcomTopFillBooster(const RelaxBubbleWhen& bubble) {
    if (bubble.type != BubbleTypes::Normal) return;
    // Every plain bubble is counted by colour, whichever of the cases below it meets; at most one
    // of them applies.
    ItemLevelJoin::makeRuler(bubble.colour, 1);
    const Vec2 from = bubble.position();
    if (bubble.fillBooster) {
        if (!chargeMeters->fillBallFull(bubble.colour, from)) return;
        playSoundHit("mouththem", false);
        if (Node* seen = FontShowEffect(gridTopNode, "parallel/fram_specification.csb", from, 60, 60))
            seen->setScale(1.5f * bubbleScale);
    } else if (bubble.pointerDir >= 0) {
        if (chargeMeters->fillBall(bubble.colour, from, 30)) playSoundHit("ob_mul_handle", false);
    } else if (bubble.ArmColor(BubbleColors::Blue, false, true)) {
        chargeMeters->fillBall(BubbleColors::Blue, from, 5);
    }
}

namespace {

// The last part of both gem flights: on to the goal with a trail, and counted there.
Action gemToGoal(LayerWordShooter& shooter, Vec2 from) {
    Vec2 to = shooter.hud->targeFlour();
    Action flight = swingTo(flightTime(), from, to);
    // The trail's carrier flies the same way as the gem and then lingers 0.7 s, as long as the
    // trail takes to fade; removed on arrival it would cut the trail off.
    return sequence({call([=, &shooter] {
                         ShooterEffects::PoundShowMotionStreak(
                             &shooter, from, sequence({flight, moveBy(0.7f, {0, 1}), removeSelf()}), kTrailFade);
                     }),
                     together({flight, scaleTo(flight->duration(), 0.7f * shooter.bubbleScale)}), call([=, &shooter] {
                         playSoundHit("ob_xsl_practice", false);
                         // The goal goes down when the gem arrives, not when its bubble pops.
                         shooter.hud->updateTargetPool(-1);
                         ShooterEffects::FontShowEffect(&shooter, "parallel/fram_there.csb", to, 60, 60);
                     }),
                     removeSelf()});
}

void flyGem(LayerWordShooter& shooter, const RelaxBubbleWhen& bubble) {
    playSoundHit("ob_her_initialize", false);
    std::string look = bubble.gemSign();
    Node* gem = takeOff(shooter, look, bubble.position(), shooter.bubbleScale);
    Timeline* shine = timelineOn(*gem, look);
    shine->play(30, 61, false);
    // The shine belongs to the gem that runs this sequence, so the pointer is good for as long as
    // the steps are. The gem grows and settles in 0.73 s, then shines in a loop from there on.
    gem->run(sequence({scaleTo(0.3f, 1.5f * shooter.bubbleScale), scaleTo(0.43333f, shooter.bubbleScale),
                       call([shine] { shine->play(0, shine->lastFrame(), true); }), delay(0.3f),
                       gemToGoal(shooter, bubble.position())}));
}

// The panda comes out of its bubble, lets go of the gem and sails down.
void flyFreedGem(LayerWordShooter& shooter, const RelaxBubbleWhen& bubble) {
    // Panda and gem both wait this long, so he appears in the same moment as the gem loses its
    // shell.
    constexpr float opens = 0.8333f;
    const Vec2 from = bubble.position();
    playSoundHit("ob_spl_worse", false);
    if (auto freed = Skeleton::create("new_work/new_computer/panda_save_1.skel")) {
        Skeleton* panda = shooter.gridRoot->add(std::move(freed), 11);
        panda->setAnimation("landAni", true);
        panda->setPosition(from);
        panda->setScale(shooter.bubbleScale);
        panda->setVisible(false);
        constexpr float edge = 80;  // it is seen all the way
        const float to = from.x + static_cast<float>(getDefinition() % 300 - 150);
        panda->run(
            sequence({delay(opens), show(),
                      moveTo(from.y / 1280 * 3.9f, {std::clamp(to, edge, shooter.visibleSize.width - edge), -100}),
                      removeSelf()}));
    }
    constexpr char look[] = "level/gem_freed.csb";
    Node* gem = takeOff(shooter, look, from, shooter.bubbleScale);
    timelineOn(*gem, look)->play(0, 50, false);
    gem->run(sequence({delay(opens), callWithNode([](Node& opened) {
                           if (Node* shell = opened.child("shell")) shell->remove();
                       }),
                       gemToGoal(shooter, from)}));
}

}  // namespace

// Tickets are handed in first because a bubble without a gem may carry them too. The result says
// whether a gem took off.
bool LayerWordShooter::plateCheckEvaluateGems(RelaxBubbleWhen* bubble) {
    VisitorCheckTickets(*bubble);
    if (!bubble->hasGem()) return false;
    if (LevelXmlSyntax::isBusinessMode())
        flyFreedGem(*this, *bubble);
    else
        flyGem(*this, *bubble);
    return true;
}

void LayerWordShooter::AirportAddCoins(Vec2 position) { flyCoin(position, flightTime()); }

// A coin grows from nothing while it sinks by 100, then flies to the purse. From its start to its
// landing it counts in coinsInAir, which lets the end of the level pay for it early.
void LayerWordShooter::flyCoin(Vec2 position, float seconds) {
    Node* coin = takeOff(*this, kCoin, position, 0);
    Timeline* spin = timelineOn(*coin, kCoin);
    spin->setSpeed(0.5f + 0.03f * static_cast<float>(getDefinition() % 10));
    spin->play(0, 11, true);

    ++coinsInAir;
    Vec2 to = hud->coinsLose();
    // A new action is made at each call, one for the trail's carrier and one for the coin. They
    // start together from the same place, so the trail follows the coin.
    auto fly = [=] { return ease(Ease::CubicIn, moveTo(seconds, to)); };
    coin->run(sequence({ease(Ease::SineIn, together({scaleTo(1 / 3.0f, 1), moveBy(0.41667f, {0, -100})})),
                        callWithNode([=, this](Node& self) {
                            PoundShowMotionStreak(this, self.position(), sequence({fly(), removeSelf()}), kTrailFade);
                        }),
                        fly(), call([=, this] {
                            playSoundHit("ob_ter_from", false);
                            // With three coins in the air when the level closes, all three are
                            // paid there and the count goes to 0; their landings then only make a
                            // sound and a flash.
                            if (coinsInAir > 0) {  // else it was counted when the level was won
                                --coinsInAir;
                                hud->updateCoinsLong(kFlyingCoin);
                            }
                            FontShowEffect(this, "parallel/fram_align.csb", to, 60, 60);
                        }),
                        removeSelf()}));
}

// The coins of a match, which have been counted: the longer the streak, the more of them.
void LayerWordShooter::showComboCoins(Vec2 from) {
    constexpr int most = 5;
    // A streak of 3 shows three coins, one of 8 shows five, and one of 0 none.
    for (int i = 0; i < std::min(combo, most); ++i) {
        Node* coin = takeOff(*this, kCoin, from, 0);
        timelineOn(*coin, kCoin)->play(0, 11, true);
        // The coins hop apart to both sides in turn: 0, -18, 36, -54 and 72 across, each 50 up.
        Vec2 hop{static_cast<float>(i % 2 ? -i : i) * 18, 50};
        // Each starts 0.07 s after the one before, the first at 0.1 s and a fifth at 0.38 s. On
        // arrival only the landing is shown, and coinsInAir is left alone, so these coins are not
        // paid again.
        coin->run(sequence({delay(0.1f + 0.07f * static_cast<float>(i)),
                            ease(Ease::SineOut, together({scaleTo(0.2f, 0.8f), moveBy(0.2f, hop)})),
                            ease(Ease::CubicIn, moveTo(0.5f, hud->coinsLose())),
                            call([this] { hud->showCoinLanding(); }), removeSelf()}));
    }
}
