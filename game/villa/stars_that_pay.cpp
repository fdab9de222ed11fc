/*
 * Sends a number of stars from the purse to a target, each a little after the one before, and
 * tells how long that takes.
 */
#include "game/villa/stars_that_pay.h"

#include "engine/sprite.h"
#include "game/shell/flight.h"
#include "game/shell/sound.h"

using namespace engine;

float flyStars(Node& over, const StarFlight& flight) {
    constexpr float seconds = 0.5f;
    // Read once before any hop: a star landing during another's hop would otherwise take the
    // swollen scale for the normal one.
    const float own = flight.to->scaleX();
    const auto lands = [to = flight.to, own, sound = flight.lands] {
        playSoundHit(sound, false);
        to->run(sequence({scaleTo(0.08f, 1.1f * own), scaleTo(0.1f, own)}));
    };
    for (int i = 0; i < flight.stars; ++i) {
        Node* star = over.add(std::make_unique<Sprite>("ui/star.png"), 5);
        const float wait = flight.apart * static_cast<float>(i);
        star->run(sequence({flying({.from = over.toLocal(flight.purse->worldPosition()),
                                    .to = over.toLocal(flight.to->worldPosition()),
                                    .wait = wait,
                                    .seconds = seconds,
                                    .scale = {0.9f, 0.74f},
                                    .sound = flight.leaves}),
                            call(lands), removeSelf()}));
        // Runs beside the sequence above, so the star spins while it flies and starts with the
        // same wait.
        star->run(sequence({delay(wait), rotateBy(seconds, 720)}));
    }
    // Three stars 0.1 s apart take 0.5 + 0.2 = 0.7 s.
    return seconds + flight.apart * static_cast<float>(flight.stars - 1);
}
