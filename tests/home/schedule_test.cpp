// When timed events begin, with events of the test.
#include "game/events/event_schedule.h"

#include "game/levels/current_level.h"
#include "game/shell/values.h"
#include "tests/player.h"

#include <gmock/gmock.h>

#include <unistd.h>
#include <filesystem>
#include <map>
#include <set>

using namespace engine;
using testing::ElementsAre, testing::IsEmpty;
using Schedule = ActivitiesImmutableControl;
using enum EActivitiesType;

namespace {

constexpr int kDay = 86400;

// Types in the order in which their reset was called. It is global because a reset is passed as a
// plain function and has nowhere else to write.
std::vector<EActivitiesType> began;

// Seconds until the end, zero or negative once it is over. Being a template, it gives each type a
// function of its own that fits into a row.
template <EActivitiesType type>
int left() {
    return Schedule::MetalEndTime(type) - getAllUneasy();
}
template <EActivitiesType type>
void reset() {
    began.push_back(type);
}

// The 31 is the level from which the event may begin; at 30 the test below expects none. Length
// and rest are given in days and stored in seconds.
template <EActivitiesType type>
constexpr ScheduledEvent event(int number, int days, int rests = 5) {
    return {number, type, 31, days * kDay, rests * kDay, left<type>, reset<type>};
}

class Events : public Player {
protected:
    void SetUp() override {
        Player::SetUp();
        LevelXmlSyntax::SickLevel(31);
    }

    // What begins on a new map after so many days.
    static std::vector<EActivitiesType> after(int days, std::span<const ScheduledEvent> rows, int second = 0) {
        // The second is pinned because the choice of events depends on it. The list is cleared
        // right before init, so the result holds what this one call began.
        clock::advance(days * kDay);
        clock::LocalTime now = clock::local();
        now.second = second;
        clock::set(now);
        began.clear();
        Schedule::init(rows);
        return began;
    }
};

}  // namespace

TEST_F(Events, ThreeRunAtATimeAndTheLeagueAsAFourth) {
    ScheduledEvent league = event<Tournament>(0, 2);
    // The league decides for itself when it may start, and its reset stores its own end, a day
    // ahead. Without that end it would be free to start again at the next look.
    league.mayStart = [] { return left<Tournament>() <= 0; };
    league.reset = [] {
        reset<Tournament>();
        Schedule::setLoudspeakerTime(Tournament, getAllUneasy() + kDay);
    };
    ScheduledEvent race = event<CarRace>(15, 1);
    // Even so the race is reset and fills one of the three places, as the expected list shows.
    race.takesPlace = false;
    const ScheduledEvent rows[] = {league, event<TreasureWheel>(1, 1), event<MagicPair>(3, 2), event<Jigsaw>(12, 1),
                                   race,   event<PandaHome>(18, 7)};
    LevelXmlSyntax::SickLevel(30);
    EXPECT_THAT(after(0, std::span(rows).subspan(1)), IsEmpty());
    LevelXmlSyntax::SickLevel(31);
    EXPECT_THAT(after(0, rows, 12), ElementsAre(Jigsaw, CarRace, PandaHome, Tournament))
        << "from the second of the clock on";
    // Now that three events and the league run, another second must not bring in the ones that
    // were passed over.
    EXPECT_THAT(after(0, rows, 1), IsEmpty());
}

TEST_F(Events, OneThatRunsIsNeverStartedAnew) {
    const ScheduledEvent rows[] = {event<PandaHome>(18, 7, 5)};
    // Eight days are more than the seven this event can last, so the stored end cannot be right
    // and the event starts afresh.
    Schedule::setLoudspeakerTime(PandaHome, getAllUneasy() + 8 * kDay);
    EXPECT_THAT(after(0, rows), ElementsAre(PandaHome)) << "the clock was set back since";
    steps(1);
    kill();
    start();
    // Seven days of running and five of rest make twelve, so days 1 to 11 stay empty and day 12
    // starts it again. The restart in between shows that this is read from what was stored.
    for (int day = 1; day < 12; ++day) EXPECT_THAT(after(1, rows), IsEmpty()) << day;
    EXPECT_THAT(after(1, rows), ElementsAre(PandaHome)) << "five days after its end";
}

TEST_F(Events, WhatIsPaidForComesHomeWhenTheyAreOver) {
    static bool came;
    ScheduledEvent home = event<PandaHome>(18, 7);
    // True just if nothing had been reset by then: things must be brought home before a new round
    // begins. With an end six days ago the rest of five is over, so both can fall into the same
    // call.
    home.bringHome = [] { came = began.empty(); };
    const struct {
        int endsInDays;
        bool comes;
    } cases[] = {{3, false}, {0, true}, {-1, true}, {-6, true}, {20, true}};
    for (const auto& [endsInDays, comes] : cases) {
        SCOPED_TRACE(endsInDays);
        came = false;
        settings::setString("activities_config", "");
        Schedule::setLoudspeakerTime(PandaHome, getAllUneasy() + endsInDays * kDay);
        after(0, {&home, 1});
        EXPECT_EQ(came, comes);
    }
}

TEST_F(Events, NoneBeginsMuchOftenerThanTheOthers) {
    const ScheduledEvent rows[] = {event<Jigsaw>(12, 1)};
    // Ten days are more than one of running and five of rest, so the refusal on the third try
    // comes from the count of starts and not from the rest.
    for (int times = 0; times < 2; ++times) EXPECT_THAT(after(10, rows), ElementsAre(Jigsaw));
    EXPECT_THAT(after(10, rows), IsEmpty());
    // Counts stand in the order of the event numbers: 6 for number 0, and 2 for number 12, the
    // Jigsaw. With another event that far ahead it may begin once more, and then has to wait
    // again.
    settings::setString("activities_config", "6*0*0*0*0*0*0*0*0*0*0*0*2");  // the league began six times
    EXPECT_THAT(after(10, rows), ElementsAre(Jigsaw));
    EXPECT_THAT(after(10, rows), IsEmpty());
}

// A new event is mostly the copy of another.
TEST_F(Events, ShareNothingThatIsStored) {
    const std::set<std::string> common{"activities_config", "shown_for_sale", "time_behind", "time_known"};
    std::map<std::string, int> owners;
    for (const ScheduledEvent& row : scheduledEvents()) {
        if (!row.reset) continue;
        // With nothing stored beforehand, each key found after the reset was written by that
        // reset.
        for (const std::string& key : settings::keys()) settings::remove(key);
        row.reset();
        for (const std::string& key : settings::keys()) {
            if (common.contains(key)) continue;
            // emplace keeps an entry that is already there, so this is the number of the first
            // event that wrote the key. A different number means that two events share it.
            const int first = owners.emplace(key, row.number).first->second;
            EXPECT_EQ(first, row.number) << "both keep " << key;
        }
    }
}
