// The screens of the two homes to furnish. The rules have decided and stored what each tap brings; these show it.
#pragma once

#include "game/board_events/homes.h"
#include "game/events/event_screen.h"
#include "game/lessons/guide_overlay.h"
#include "game/shell/screen_needs.h"

#include <functional>
#include <string>
#include <vector>

extern const GuideStep kRoomsIconLesson, kPandaIconLesson;  // the first of each, at its icon on the map

// How the boards of the two differ.
struct HomeLook {
    struct Lesson {
        GuideStep step;
        std::string_view at;  // "covers": all that are left
        bool later;           // once something has been lifted
    };
    std::string_view lifts;                               // the layout in which a cover goes
    std::string (*cover)(int piece, int cell, int size);  // its picture
    void (*dress)(engine::Node& lifting, int piece, std::string_view cover);
    bool waits;     // until one cover has gone before the next can be lifted
    bool hasOffer;  // it takes turns with the shop when no ticket is left
    std::vector<Lesson> lessons;
};

// The board whose covers hide a piece.
class HomeScreen : public EventScreen {
protected:
    bool init(HomeEvent& home, const HomeLook& look);

private:
    void ScheduleDisplay() override;
    void teach() override;
    void ParseGame();
    void putCover(int cell, int size);
    void lift(int cell);
    void showLifting(int cell, int piece, int size);
    void showCoins(const Uncovered& lifted, int size);
    void offer();

    HomeEvent* home_ = nullptr;
    const HomeLook* look_ = nullptr;
    static inline bool offerNext_ = false;
};

struct RoomsScreen : HomeScreen {
    static constexpr const char* kName = "room_by_room";
    bool init();
};
struct PandaHomeScreen : HomeScreen {
    static constexpr const char* kName = "pandas_home";
    bool init();
};

// A room with all that stands there. A new piece flies in first.
class HomeRoomScreen : public EventScreen {
public:
    struct View {
        int room, pieces;                    // so many stand there
        int comes = Uncovered::kNone;        // and this one flies in
        std::function<void()> settled = {};  // then; it stays busy until it is told to go on
        std::function<void()> gone = {};
    };
    bool init(HomeEvent& home, View view);
    void leadOn();    // a button leads back to the board
    void openDoor();  // to the other room, which can be visited now

private:
    void ScheduleDisplay() override {}
    void stands() override;
    void showPiece(int piece);
    void showProgress(int pieces);
    void flyIn(int piece);
    void settle(int piece);
    void enterOther();

    HomeEvent* home_ = nullptr;
    View view_{};
};

// All chapters of a room. After one that was won, its card gets the stamp, and the next one opens.
class HomeChaptersScreen : public EventScreen {
public:
    struct View {
        int room, current;
        bool won = false;                 // the one before the current one, just now
        std::function<void()> goOn = {};  // its button leads back to the board
    };
    bool init(HomeEvent& home, View view);

private:
    enum { Current = 0, Done = 54, Locked = 70, Opened = 128 };
    void ScheduleDisplay() override;
    void stands() override;
    void play(int card, int first, int last);

    HomeEvent* home_ = nullptr;
    View view_{};
};

engine::Node* openHomeRoom(engine::Node& map, HomeEvent& home, int room);  // as it is now
engine::Node* openHomeChapters(engine::Node& map, HomeEvent& home);

std::vector<ScreenNeeds> homesToFurnish();
