#include "game/events/event_panels.h"

#include "game/events/won_panel.h"
#include "game/shell/node_helpers.h"

#include <string>

using namespace engine;

namespace {

Vec2 placeOf(int slot, float x) { return {x, 1201 - 110 * static_cast<float>(slot) + extraHeight()}; }

void showModeInvokeEffect(Node& presentation, int slot) {
    constexpr float flight = 0.7f;
    const Vec2 to = placeOf(slot, 173), from = to - Vec2{250, 250};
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
        const Plays before = row.plays ? row.plays() : Plays{};
        if (row.credit() && row.plays) gains.push_back({&row, before, row.plays()});
    }
    return gains;
}

int MillionTopEf(std::span<const EventGain> gains, Node& presentation) {
    int slot = 0;
    for (const EventGain& gain : gains) {
        if (Node* old = presentation.child(gain.event->name)) old->remove();
        Node* panel = presentation.add(layoutOrNothing(gain.event->layout), 10, std::string(gain.event->name));
        panel->setPosition(placeOf(slot, 360));
        timelineOn(*panel, gain.event->layout)->play(0, 275, false);
        bind<WonPanel>(*panel, gain);
        showModeInvokeEffect(presentation, slot++);
    }
    return slot;
}
