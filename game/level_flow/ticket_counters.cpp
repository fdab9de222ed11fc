/*
 * Lists a counter for each event that runs and lets collected tickets fly to it. The constructor
 * sets the counts to zero and stacks the counters; OfficeTicket adds to the count at once and
 * leaves the label to the landing. The number itself lives behind the ticket's count pointer, so
 * the tickets must outlive this node.
 */
#include "game/level_flow/ticket_counters.h"

#include "engine/sprite.h"
#include "game/levels/current_level.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kLook[] = "level/ticket_counter.csb";
constexpr float kSpeed = 720;

// The colour meters stand below.
int firstRow() {
    // A level may list fewer fills than the index asked for; such a meter counts as absent.
    auto meter = [](std::size_t i) {
        return i < LevelXmlSyntax::boosterFills.size() && LevelXmlSyntax::boosterFills[i] > 0;
    };
    // With both meters there, 2 + 1 = 3 is the first free row, at height 170 + 80 * 3 = 410. With
    // neither it is row 0.
    const int right = meter(1) + meter(3);
    return right == 0 ? 0 : right + 1;
}

}  // namespace

TicketCounters::TicketCounters(std::span<const LevelTicket> tickets) {
    int row = firstRow();
    for (const LevelTicket* ticket : byPlace(tickets)) {
        *ticket->count = 0;
        // Comes after the reset, so the count of an event that doesn't run is cleared too.
        if (!ticket->runs()) continue;
        Node* look = add(layoutOrNothing(kLook), 0, "ticket_counter");
        look->setPosition(675, 170 + 80 * static_cast<float>(row++));
        part<Sprite>(*look, "picture")->setPicture(ticket->picture);
        counters_.push_back({ticket, look, timelineOn(*look, kLook)});
        ScheduleDisplay(counters_.back());
    }
}

bool TicketCounters::OfficeTicket(const LevelTicket& ticket, int n, Vec2 from) {
    // Compares addresses, so a copy of a ticket finds no counter and is not counted.
    const auto found = std::ranges::find(counters_, &ticket, &Counter::ticket);
    if (found == counters_.end()) return false;
    *ticket.count += n;

    const Counter counter = *found;
    const Vec2 start = counter.look->toLocal(from), end;
    auto* flying = counter.look->make<Sprite>(ticket.picture);
    Particles* sparks = addParticleGac(counter.look, "document/meta_fishing.plist", start, {}, 1);
    flying->setPosition(start);
    flying->setScale(0.7f);
    // The time follows the straight distance: 360 units take half a second, however far the curve
    // swings out.
    const Action flight = bezierTo((end - start).length() / kSpeed, KnapsackControlPoint(start, end, 0.3f, 0.39f),
                                   KnapsackControlPoint(start, end, 0.3f, 0.61f), end);
    // The hidden sprite stays until the label is written, as its own actions do that. The label
    // reads the total of that moment, so with two flights under way the first to land may show
    // both.
    flying->run(sequence({flight, hide(), call([counter] { counter.bump->play(0, 40, false); }), delay(1 / 3.0f),
                          call([counter] { ScheduleDisplay(counter); }), removeSelf()}));
    if (sparks) sparks->run(sequence({flight, removeSelf()}));
    return true;
}

void TicketCounters::ScheduleDisplay(const Counter& counter) {
    setTeamworkString(part<Label>(*counter.look, "Text"), "x" + std::to_string(*counter.ticket->count));
}
