// A way of eight stages that tickets open, with a chest behind every second one: the Magic Pairs and the Monkey Run are
// two rows of it.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/events/event_panels.h"
#include "game/events/ticket_event.h"

#include <optional>

class StageTrack {
public:
    static constexpr int kStages = 8;
    enum Slot { Stage, Won, Shown };  // Shown: when the map opened it last
    struct Row {
        const TimedEvent& period;
        TicketEvent& event;
        int (*get)(Slot);
        void (*set)(Slot, int value);
        void (*startsAnew)();  // behind the last stage
        int againAfter;        // seconds until the map may open it again
    };
    explicit StageTrack(const Row& row) : row_(row) {}

    int stage() const;
    int cost() const;
    int tickets() const { return row_.event.tickets(); }
    bool won() const { return row_.get(Won) != 0; }  // and nobody has seen what that brings
    Plays plays() const;                             // stages that the tickets open
    bool pay() const { return row_.event.pay(cost()); }
    void win() const { row_.set(Won, 1); }
    void begin() const;  // a new period

    // What the stage that was won brings. It is the player's at once, and the next stage waits.
    struct Advance {
        int stage;
        OwedGoods chest;
    };
    std::optional<Advance> advance() const;
    void bringHome() const;  // the same, when nobody came to see it in time

    bool LitterShow() const;  // the map opens it by itself: at the start, then for whoever can play
    void setProfiler() const;

private:
    const Row& row_;
};

// Cards with a moon on them: who finds all pairs wins the stage.
struct PairsRules : TicketRules<PairsRules> {
    static constexpr TimedEvent kEvent{EActivitiesType::MagicPair, 31, 2 * 86400, ""};
    static TicketEvent event;
    static const StageTrack track;
    static void reset() { track.begin(); }
    static void bringHome() { track.bringHome(); }
    static bool paid();  // a stage, and it is not ended
    static Plays plays();
    static bool LitterShow() { return track.LitterShow(); }
    static void setProfiler() { track.setProfiler(); }
};

// No level is high enough for it: it never begins by itself. A stage is won with its ticket.
struct MonkeyRules : TicketRules<MonkeyRules> {
    static constexpr TimedEvent kEvent{EActivitiesType::MonkeyRun, 50000, 2 * 86400, ""};
    static TicketEvent event;
    static const StageTrack track;
    static void reset();
    static void bringHome() { track.bringHome(); }
    static Plays plays() { return track.plays(); }
    static bool LitterShow() { return track.LitterShow(); }
    static void setProfiler() { track.setProfiler(); }
    static bool isRestart() { return getLeftLinkage() > 0 && track.won(); }  // the map opens it before all else
    static bool go();
};
