// What bubbles give when they go: gems that fly to the goal, coins that fly to the purse.
#include "game/shooter/shooter.h"

#include "engine/stage.h"
#include "game/level_flow/hud.h"
#include "game/levels/current_level.h"
#include "game/shell/layout_names.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"

#include <algorithm>

using namespace engine;

namespace {

// A swing to the left of the straight way.
Action swingTo(float seconds, Vec2 from, Vec2 to) {
    Vec2 first = evening_peTea(from, to, 0.3f, 0.39f), second = evening_peTea(from, to, 0.3f, 0.61f);
    first.x = std::max(first.x, 10.0f);
    second.x = std::max(second.x, 10.0f);
    return bezierTo(seconds, first, second, to);
}

float flightTime() { return static_cast<float>(getDefinition() % 20 + 40) / 60; }

}  // namespace

bool LayerWordShooter::plateCheckEvaluateGems(RelaxBubbleWhen* bubble) {
    if (!bubble->hasGem()) return false;
    Vec2 from = bubble->position(), to = hud->targeFlour();
    playSoundHit("ob_her_initialize", false);

    std::string look = bubble->gemSign();
    auto sign = loadLayout(look);
    if (!sign) sign = std::make_unique<Node>();  // the gem counts all the same
    Node* gem = add(std::move(sign), 1);
    gem->setPosition(from);
    gem->setScale(bubbleScale);
    Timeline* shine = timelineOn(*gem, look);
    shine->play(30, 61, false);

    Action flight = swingTo(flightTime(), from, to);
    gem->run(sequence({scaleTo(0.3f, 1.5f * bubbleScale), scaleTo(0.43333f, bubbleScale),
                       call([shine] { shine->play(0, shine->lastFrame(), true); }), delay(0.3f), call([=, this] {
                           PoundShowMotionStreak(this, from, sequence({flight, moveBy(0.7f, {0, 1}), removeSelf()}));
                       }),
                       together({flight, scaleTo(flight->duration(), 0.7f * bubbleScale)}), call([=, this] {
                           playSoundHit("ob_xsl_practice", false);
                           hud->updateTargetPool(-1);
                           FontShowEffect(this, "parallel/fram_there.csb", to, 60, 60);
                       }),
                       removeSelf()}));
    return true;
}

void LayerWordShooter::AirportAddCoins(Vec2 position) {
    std::string look = MagicalMulticastStringById(203);
    auto layout = loadLayout(look);
    if (!layout) layout = std::make_unique<Node>();
    Node* coin = add(std::move(layout), 1);
    coin->setPosition(position);
    coin->setScale(0);
    Timeline* spin = timelineOn(*coin, look);
    spin->setSpeed(0.5f + 0.03f * static_cast<float>(getDefinition() % 10));
    spin->play(0, 11, true);

    ++coinsInAir;
    Vec2 to = hud->coinsLose();
    float seconds = flightTime();
    auto fly = [=] { return ease(Ease::CubicIn, moveTo(seconds, to)); };
    coin->run(sequence({ease(Ease::SineIn, together({scaleTo(1 / 3.0f, 1), moveBy(0.41667f, {0, -100})})),
                        callWithNode([=, this](Node& self) {
                            PoundShowMotionStreak(this, self.position(), sequence({fly(), removeSelf()}));
                        }),
                        fly(), call([=, this] {
                            playSoundHit("ob_ter_from", false);
                            if (coinsInAir > 0) {  // else it was counted when the level was won
                                --coinsInAir;
                                hud->updateCoinsLong(10);
                            }
                            FontShowEffect(this, "parallel/fram_align.csb", to, 60, 60);
                        }),
                        removeSelf()}));
}
