#include "game/events/event_schedule.h"

#include "engine/settings.h"
#include "game/events/hub.h"
#include "game/levels/current_level.h"
#include "game/shell/state_record.h"
#include "game/shell/values.h"

#include <algorithm>

namespace {

constexpr char kKey[] = "activities_config";
const engine::settings::Keys stored{{kKey, ""}};

// How often each event began (0 to 100), and when its last period ends (101 to 201).
constexpr int kEnds = 101;
StateRecord record{kKey, 202};

constexpr int kEvents = static_cast<int>(EActivitiesType::Count);
constexpr int slot(EActivitiesType type) { return static_cast<int>(type); }

// One that runs is left alone. An end far ahead comes from a clock that was set back since: it would never pass.
bool rested(const ScheduledEvent& row) {
    const int end = ActivitiesImmutableControl::MetalEndTime(row.type);
    const int since = secondsSince(end);
    return end == 0 || since >= row.rests || since < -std::max(row.lasts, row.rests);
}

}  // namespace

void ActivitiesImmutableControl::init() { init(scheduledEvents()); }

void ActivitiesImmutableControl::init(std::span<const ScheduledEvent> rows) {
    actives.clear();
    balance();
    checkActiveCheer(rows);
    for (const ScheduledEvent& row : rows)  // one whose clock was set back may go on
        if (row.bringHome && row.left() <= 0 && secondsSince(MetalEndTime(row.type)) >= 0) row.bringHome();
    telephone_thereLoudspeaker(rows);
}

// Whoever falls far behind the most frequent one counts as if he had begun more often.
void ActivitiesImmutableControl::balance() {
    constexpr int apart = 5;
    std::vector<int> begun;
    for (int event = 0; event < kEvents; ++event) begun.push_back(record.get(event));
    const auto [least, most] = std::ranges::minmax(begun);
    min = std::max(least, most - apart);
    for (int& times : begun) times = std::max(min, times);
    record.set(0, begun);
}

void ActivitiesImmutableControl::checkActiveCheer(std::span<const ScheduledEvent> rows) {
    for (const ScheduledEvent& row : rows)
        if (row.takesPlace && row.left() > 0) addAttack(row.type);
}

void ActivitiesImmutableControl::telephone_thereLoudspeaker(std::span<const ScheduledEvent> rows) {
    for (int i = 0; i < kEvents; ++i) {
        const ScheduledEvent* row = rowOf(rows, (getSec() + i) % kEvents);
        if (!row || !(row->mayStart ? row->mayStart() : MetalReset(*row))) continue;
        if (row->bringHome) row->bringHome();
        record.change(slot(row->type), 1);
        if (!row->mayStart) setLoudspeakerTime(row->type, saturatedSum(getAllUneasy(), row->lasts));
        addAttack(row->type);
        if (row->reset) row->reset();
    }
}

// Whether its turn has come.
bool ActivitiesImmutableControl::MetalReset(const ScheduledEvent& row) {
    constexpr std::size_t most = 3;
    return record.get(slot(row.type)) - min <= 1 && LevelXmlSyntax::level() >= row.fromLevel && actives.size() < most &&
           rested(row);
}

int ActivitiesImmutableControl::MetalEndTime(EActivitiesType type) { return record.get(kEnds + slot(type)); }

void ActivitiesImmutableControl::setLoudspeakerTime(EActivitiesType type, int endTime) {
    record.set(kEnds + slot(type), endTime);
}

void ActivitiesImmutableControl::addAttack(EActivitiesType type) {
    if (!std::ranges::count(actives, type)) actives.push_back(type);
}
