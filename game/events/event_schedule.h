// When the timed events run. Every new home map lets those begin whose turn it is: at most three at a time, each after
// a rest, and none much more often than the others.
#pragma once

#include <span>
#include <vector>

enum class EActivitiesType {
    Tournament,
    MonkeyRun,
    MagicPair,
    ShellTower,
    Monopoly,
    Jackpot,
    DreamDash,
    TreasureWheel,
    WishWheel,
    TreasureExpress,
    MagicalSale,
    FlowerSale,
    Jigsaw,
    AsiaJourney,
    WonderDeals,
    CarRace,
    SuperRoulette,
    SnowmanRider,
    PandaHome,
    EggSmash,
    PandaMaze,
    JollySanta,
    DecorateHome,
    PandaBingo,
    OpenBox,
    AdventurePass,
    Count
};

// A row. The walk begins at the row whose number is the second of the clock, so that luck decides who comes first.
struct ScheduledEvent {
    int number;  // below EActivitiesType::Count
    EActivitiesType type;
    int fromLevel, lasts, rests;    // seconds; it may begin anew when it has been over for so long
    int (*left)();                  // seconds that it still runs; below 1 it does not
    void (*reset)();                // a period begins: clears what the last one left. Empty: nothing to clear
    bool takesPlace = true;         // one of the three
    bool (*mayStart)() = nullptr;   // begins by a rule of its own, whatever else runs; its reset() sets the end
    void (*bringHome)() = nullptr;  // it is over: what the player has won or paid for there, and not taken, is his
};

std::span<const ScheduledEvent> scheduledEvents();  // hubs/event_rows.cpp

class ActivitiesImmutableControl {
public:
    static void init();  // for each new home map
    static void init(std::span<const ScheduledEvent> rows);

    static int MetalEndTime(EActivitiesType type);                      // game clock; 0: it never ran
    static void setLoudspeakerTime(EActivitiesType type, int endTime);  // of the present period
    static void addAttack(EActivitiesType type);                        // it runs now

private:
    static void balance();  // who began far less often does not catch up all at once
    static void checkActiveCheer(std::span<const ScheduledEvent> rows);            // notes which still run
    static void telephone_thereLoudspeaker(std::span<const ScheduledEvent> rows);  // starts those whose turn has come
    static bool MetalReset(const ScheduledEvent& row);                             // whether its turn has come

    static inline std::vector<EActivitiesType> actives;
    static inline int min = 0;  // who began more than once oftener than this has to wait
};

// For tables: whether an event has seconds left.
template <class Event>
bool runs() {
    return Event::getLeftLinkage() > 0;
}
