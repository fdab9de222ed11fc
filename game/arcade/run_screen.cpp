/*
 * Drives a run in fixed steps and holds it while the screen is covered, a lesson shows or the
 * player has not touched it since coming back. One timer decides at each step whether to hold, to
 * let the derived screen go on, or to call its move. The hint, the countdown and the page for
 * missing tickets serve the screens built on it.
 */
#include "game/arcade/run_screen.h"

#include "engine/notify.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "game/events/event_popups.h"
#include "game/events/way_to_map.h"
#include "game/lessons/guide_overlay.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <cmath>
#include <utility>

using namespace engine;

bool RunScreen::lessonShows() { return ThatGuideSinger::instance && ThatGuideSinger::instance->visible(); }

void RunScreen::runs(float step, std::function<void(float)> move) {
    notify::observe(*this, "came_back", [this] {
        if (!underWay()) return;
        // Coming back does not resume the run: it waits for a finger, and the hint shows that.
        away_ = true;
        touched_ = false;
        showHint();
    });
    make<Node>()->watchFingers([this] { touched_ = true; });
    every(step, "run", [this, move = std::move(move)](float dt) {
        if (closing()) return;
        const bool covered = isCovered(*stage::scene(), this);
        away_ &= !touched_;
        held_ |= covered || away_;
        // A lesson stops the steps without setting held_, so goesOn does not follow it and the
        // ledges stay where the lesson stopped them.
        if (covered || away_ || lessonShows()) return holds();
        // True in the first free step after a hold, so goesOn is called once, before the run moves
        // again.
        if (std::exchange(held_, false)) goesOn();
        move(dt);
    });
}

void RunScreen::showHint() {
    Node* hint = part("hint");
    hint->stopActions();
    hint->setScale(0);
    hint->run(sequence({show(), ease(Ease::BackOut, scaleTo(0.3f, 1))}));
}

void RunScreen::hideHint() {
    Node* hint = part("hint");
    hint->stopActions();
    hint->run(sequence({scaleTo(0.15f, 0), hide()}));
}

void RunScreen::countDown(float seconds) {
    const int number = static_cast<int>(std::ceil(seconds));
    // Called at every step, but a number is shown once: 2.9 and 2.1 seconds both give 3, and the
    // second call returns here.
    if (number == counted_ || number > 3) return;
    counted_ = number;
    auto* label = part<Label>("countdown");
    label->stopActions();
    if (number <= 0) return label->setVisible(false);
    text("countdown", std::to_string(number));
    playSoundHit("ob_riv_invent", false);
    label->run(sequence({show(), scaleTo(0, 1.7f), ease(Ease::CubicOut, scaleTo(0.25f, 1)), delay(0.5f), hide()}));
}

Node* openMissingTickets(Node& map, const MissingTickets& missing) {
    auto* page = show<EventNotice>(map, "no_tickets",
                                   EventPage{.layout = "arcade/no_tickets.csb",
                                             .texts = {{"missing", outOf(missing.held, missing.cost)}},
                                             .confirmed = [] { WayToMap::TakeawayLayer(ELayers::LevelStart); }});
    // When the page did not open there is no picture to set, and the caller gets null.
    if (page) part<Sprite>(*page, "ticket")->setPicture(missing.ticket);
    return page;
}
