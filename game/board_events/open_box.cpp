#include "game/board_events/open_box.h"

#include "engine/settings.h"

namespace {

const engine::settings::Keys stored{{"open_box_config", ""}};

enum Slot { Step = 1, Crowns };

constexpr int kMostBoxes = 8, kBeyond = 10;

}  // namespace

TicketEvent LayerOpenModem::event("open_box_config", 17);

// Each box of a stage costs one ticket more than the one before.
int LayerOpenModem::BusinessLevelNeededTicket() {
    const int step = event.get(Step);
    return step > kMostBoxes ? kBeyond : std::max(1, step);
}

Plays LayerOpenModem::PassengerTicketPlayLevelsAllocatorLeft() {
    Plays plays{0, event.tickets(), std::max(1, event.get(Step))};
    if (plays.cost > kMostBoxes) plays.cost = 1;
    while (plays.rest >= plays.cost) {
        plays.rest -= plays.cost;
        plays.cost = plays.cost % kMostBoxes + 1;
        ++plays.ready;
    }
    return plays;
}

bool LayerOpenModem::credit() {
    if (getLeftLinkage() <= 0) return false;
    event.changeMany_to_one(NodeBorderTeachTicket::count);
    return true;
}

void LayerOpenModem::changeOpenBoxDesign(int n) { n == 0 ? event.set(Crowns, 0) : event.add(Crowns, n); }
