/*
 * Credits a won level to the events and shows each gain as a panel with a spark flying to it. The
 * gains point into the rows they came from, so these must outlive them. Where a small panel stands
 * depends on how many there are, so the gains must be complete before the first is placed.
 */
#include "game/events/event_panels.h"

#include "game/events/won_panel.h"
#include "game/shell/node_helpers.h"

#include <algorithm>
#include <string>

using namespace engine;

namespace {

constexpr int kLargePanels = 3;

bool isSmall(int slot) { return slot >= kLargePanels; }

// Those that are too many for a panel of their own share a row below the others.
Vec2 placeOf(int slot, int slots) {
    const float top = 1201 + extraHeight();
    if (!isSmall(slot)) return {360, top - 110 * static_cast<float>(slot)};
    const auto inRow = static_cast<float>(slots - kLargePanels), n = static_cast<float>(slot - kLargePanels);
    // Small panels stand 100 apart around the middle: five panels leave two in the row, at 310 and
    // 410. From seven in the row on, they move closer to fit into 680.
    return {360 + (n - (inRow - 1) / 2) * std::min(100.0f, 680 / inRow), top - 110 * kLargePanels + 8};
}

void showModeInvokeEffect(Node& presentation, int slot, Vec2 to) {
    constexpr float flight = 0.7f;
    const Vec2 from = to - Vec2{250, 250};
    // Each spark starts 0.2 seconds after the one above it.
    presentation.after(0.2f * static_cast<float>(slot) + 47 / 60.0f, [&presentation, from, to] {
        Particles* spark = addParticleGac(&presentation, "disease/pi_was_level.plist", from, {}, 1);
        if (!spark) return;
        spark->setZ(11);
        spark->run(sequence({moveTo(flight, to), call([&presentation, to] {
                                 if (Node* burst =
                                         showMotionEffect(&presentation, "level/event_credited.csb", 45, to.x, to.y, 0))
                                     burst->setZ(11);
                             }),
                             removeSelf()}));
    });
}

}  // namespace

std::vector<EventGain> creditEvents(std::span<const WonEvent> rows) {
    std::vector<EventGain> gains;
    for (const WonEvent& row : rows) {
        // Read before credit(), which changes it; the panel's bar needs both values.
        const Plays before = row.plays ? row.plays() : Plays{};
        // credit() stands first because it must also run for events without a panel.
        if (row.credit() && row.plays) gains.push_back({&row, before, row.plays()});
    }
    return gains;
}

float panelsReachTo(int panels) {
    // All small panels share one row, so a fifth reaches no lower than the fourth. For no panels
    // the slot is -1, one place above the first.
    const int last = std::min(panels, kLargePanels + 1) - 1;
    return placeOf(last, panels).y - 50;
}

int MillionTopEf(std::span<const EventGain> gains, Node& presentation) {
    int slot = 0;
    const int slots = static_cast<int>(gains.size());
    for (const EventGain& gain : gains) {
        if (Node* old = presentation.child(gain.event->name)) old->remove();
        Node* panel = presentation.add(layoutOrNothing(gain.event->layout), 10, std::string(gain.event->name));
        // On a large panel the spark aims 187 left of the middle, on a small one at the middle
        // itself.
        const Vec2 place = placeOf(slot, slots), ticket = isSmall(slot) ? Vec2{} : Vec2{-187, 0};
        panel->setPosition(place);
        timelineOn(*panel, gain.event->layout)->play(0, 275, false);
        bind<WonPanel>(*panel, gain, isSmall(slot));
        showModeInvokeEffect(presentation, slot++, place + ticket);
    }
    return slot;
}
