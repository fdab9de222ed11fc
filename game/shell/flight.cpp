/*
 * Turns a Flight or a Toss into one engine action that the caller runs on a node. flying() hides
 * the node, waits, puts it at its start and then moves and scales it together; wayOf() picks the
 * path. tossed() leaves out the wait and begins where the node already is.
 */
#include "game/shell/flight.h"

#include "engine/node.h"
#include "engine/notify.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"

using namespace engine;

static Action wayOf(const Flight& flight) {
    if (flight.way == Flight::Straight) return moveTo(flight.seconds, flight.to);
    if (flight.way == Flight::Jump) return jumpTo(flight.seconds, flight.to, flight.height, 1);
    // One point serves as both control points, so the curve bends to a single side.
    const Vec2 beside = KnapsackControlPoint(flight.from, flight.to, 0.3f, 0.6f);
    return bezierTo(flight.seconds, beside, beside, flight.to);
}

Action flying(const Flight& flight) {
    // This runs after the wait, so it holds its own copy of the flight. The sound in it is still a
    // view, and its text has to live until then.
    auto start = [flight](Node& node) {
        node.setPosition(flight.from);
        node.setScale(flight.scale.first);
        node.setVisible(true);
        if (!flight.sound.empty()) playSoundHit(flight.sound, false);
    };
    std::vector<Action> steps{
        hide(), delay(flight.wait), callWithNode(start),
        together({wayOf(flight), ease(Ease::SineOut, scaleTo(flight.seconds, flight.scale.last))})};
    // With settles at 0 the node stays at scale.last, and scale.own has no effect.
    if (flight.scale.settles > 0) steps.push_back(scaleTo(flight.scale.settles, flight.scale.own));
    return sequence(std::move(steps));
}

void hideBelowTheNext(Node& flies) {
    notify::observe(flies, "pop_up_opens", [&flies] { flies.run(sequence({fadeOut(0.15f), hide()})); });
}

Action tossed(const Toss& toss) {
    std::vector<Action> moves{ease(toss.way, jumpTo(toss.seconds, toss.to, toss.height, 1))};
    if (toss.turn != 0) moves.push_back(rotateBy(toss.seconds, toss.turn));
    if (toss.size != 0) moves.push_back(ease(toss.grows, scaleTo(toss.seconds, toss.size)));
    return together(std::move(moves));
}
