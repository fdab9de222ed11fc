// The cards of a bingo stage, the drum above them, and the rail on which its balls lie.
#pragma once

#include "game/events/event_screen.h"
#include "game/lessons/guide_overlay.h"
#include "game/maze_bingo/bingo_rules.h"
#include "game/shell/screen_needs.h"

#include <functional>

extern const GuideStep kBingoIconLesson;  // at its icon on the map
extern const GuideStep kBingoStagesLesson, kBingoCardsLesson;

class CloudyPandaBingoNylon : public EventScreen {
public:
    static constexpr const char* kName = "bingo_cards";
    static ScreenNeeds needs();
    // stageWon gets the ball that ended the stage, while this screen leaves.
    bool init(std::function<void(const BingoBall&)> stageWon);

private:
    enum { Open = 0, Marked = 20, TurnsGold = 30, Gold = 60 };  // frames of a cell

    void ScheduleDisplay() override;
    void teach() override;
    engine::Node& card(int index) { return *part(table_ + numbered("/card", index)); }
    engine::Node& cell(int card, int index) { return *::part(this->card(card), numbered("cell", index)); }
    void showCard(int index);
    void praise(int card, int from);

    // One button draws a ball; held, it goes on drawing by itself.
    void hold(engine::TouchKind kind);
    void press();
    void setAuto(bool on);

    // From the tap to the end of its show.
    void addNewDifficultyAni();  // the drum turns
    void tumble(float seconds);
    void ModemNewBall();  // it rolls onto the rail
    void moveToBegin();   // and stamps its number
    void turnGold(int card);
    void goOn();
    void layBall(int number);
    void line(float seconds);  // the balls in their places on the rail

    std::function<void(const BingoBall&)> stageWon_;
    std::string table_;  // the node with the cards: one large, or two
    int cards_ = 1;
    std::vector<engine::Node*> balls_;  // on the rail, the newest first
    BingoBall ball_;                    // what is being shown
    bool auto_ = false, heldLong_ = false;
    engine::Handle<engine::Node> holding_, turning_;  // late calls that may be called off or hurried
};
