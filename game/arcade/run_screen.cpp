#include "game/arcade/run_screen.h"

#include "engine/sprite.h"
#include "engine/stage.h"
#include "game/events/event_popups.h"
#include "game/events/way_to_map.h"
#include "game/lessons/guide_overlay.h"
#include "game/shell/texts.h"

#include <utility>

using namespace engine;

void RunScreen::runs(float step, std::function<void(float)> move) {
    every(step, "run", [this, move = std::move(move)](float dt) {
        const auto* lesson = ThatGuideSinger::instance;
        if (closing() || (lesson && lesson->visible())) return;
        if (isCovered(*stage::scene(), this)) {
            held_ = true;
            return;
        }
        if (std::exchange(held_, false)) goesOn();
        move(dt);
    });
}

Node* openMissingTickets(Node& map, const MissingTickets& missing) {
    auto* page = show<EventNotice>(map, "no_tickets",
                                   EventPage{.layout = "arcade/no_tickets.csb",
                                             .texts = {{"missing", outOf(missing.held, missing.cost)}},
                                             .confirmed = [] { WayToMap::TakeawayLayer(ELayers::LevelStart); }});
    if (page) part<Sprite>(*page, "ticket")->setPicture(missing.ticket);
    return page;
}
