// The theatre of the Magic Pairs and the Monkey Run: a curtain, eight lamps, four chests. And the cards behind the
// curtain.
#pragma once

#include "game/board_events/pairs_board.h"
#include "game/events/event_popups.h"
#include "game/events/event_screen.h"
#include "game/lessons/guide_overlay.h"
#include "game/shell/screen_needs.h"

class StageScreen : public EventScreen {
public:
    // What differs on the screen. It finds the pages of the same event by their names.
    struct Look {
        const StageTrack& track;
        const TimedEvent& event;
        const char *layout, *help, *shop, *again;  // layouts
        GameItem ticket;                           // which its shop sells
    };
    explicit StageScreen(const Look& look) : look_(look) {}
    bool init();

protected:
    virtual void play() = 0;                     // the tickets suffice
    virtual bool paid() const { return false; }  // the stage, already
    virtual void walkTo(float, bool) {}          // whoever walks along the lamps; true: to a chest
    void openCurtain(std::function<void()> then);
    void decideAdvance();  // what a won stage brings is the player's from here on
    void showAdvance();

private:
    void ScheduleDisplay() override;
    void stands() override;
    void showLamps(int stage);
    void openChest(const StageTrack::Advance& won);
    void goOn(int from);  // to the next lamp
    float along(const engine::Node& place) const;
    int cost() const;  // tickets for the next stage

    const Look& look_;
    std::optional<StageTrack::Advance> won_;  // what is being shown
};

engine::Node* openTicketPacks(engine::Node& on, const char* layout, GameItem ticket);
EventPage ticketPackBought(const std::vector<Item>& goods);

class InterfaceBoxingPairStart : public StageScreen {
public:
    using Rules = PairsRules;
    static constexpr const char* kName = "magic_pairs";
    InterfaceBoxingPairStart();
    static ScreenNeeds needs();

private:
    void play() override;
    bool paid() const override { return Rules::paid(); }
};

class LayerMiniBoundsLake : public StageScreen {
public:
    using Rules = MonkeyRules;
    static constexpr const char* kName = "monkey_run";
    LayerMiniBoundsLake();
    static ScreenNeeds needs();

private:
    void play() override;
    void walkTo(float x, bool toChest) override;
};

class LayerNearestPair : public EventScreen {
public:
    static constexpr const char* kName = "pairs_board";
    static ScreenNeeds needs();
    bool init();  // false: too few tickets

private:
    void ScheduleDisplay() override;
    void teach() override;
    engine::Node& card(int index) { return *cards_[static_cast<std::size_t>(index)]; }
    void flip(int index, bool open);
    void turn(int index);
    void compare(const PairsBoard::Turned& turned);
    void flyOff(int index, float side);
    void wave();
    void won();
    void askToGiveUp();
    void openShop();
    void leave();
    void offer(bool shown);

    PairsBoard board_;
    std::vector<engine::Node*> cards_;
    int open_ = -1;         // the single open card
    bool offered_ = false;  // the way out, when no move is left
    int taught_ = 0;        // cards that the lesson has pointed at
};

std::vector<ScreenNeeds> stagePages();
