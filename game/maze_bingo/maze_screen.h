// The Garden Maze: its start page, and the garden that the panda walks through.
#pragma once

#include "game/events/event_screen.h"
#include "game/maze_bingo/maze_garden.h"
#include "game/shell/screen_needs.h"

class MazeScreen : public EventScreen {
public:
    static constexpr char kName[] = "garden_maze";
    static std::vector<ScreenNeeds> needs();  // its start page, and the garden
    bool init();

private:
    void ScheduleDisplay() override;
    void teach() override;
    void stands() override;

    // --- the start page ---
    void play();
    void showPage(std::string_view page);
    void openPumpkin();
    void fillStash(int pumpkins);  // those that were taken home hop into it

    // --- the garden ---
    void jump(MazeCell to);
    void landed();
    void turnCard();
    void fetch();  // what was found flies to where it is counted
    void rewardLevel(int level, std::function<void()> then);
    void fly(const Item& item, engine::Vec2 from, float waits, std::function<void()> arrived = {});
    void goOn();  // after a show: a question, or the next jump
    void askAtGate();
    void askAsleep();
    void offerToWake();
    void back();
    void showCounts();

    MazeGarden* garden_ = nullptr;
    MazeBoard board_;
    MazeStep step_;             // that is being shown
    std::vector<Item> flying_;  // stored already, and not to be counted yet
    std::vector<Item> listed_;  // as the list of finds shows them
    engine::Handle<engine::Node> card_;
};
