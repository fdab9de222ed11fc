// The screen of Puzzle Dice: a painting in its frame, the way to its gifts, and the die on its tray.
#pragma once

#include "game/dice_events/puzzle_die.h"
#include "game/dice_events/puzzle_rules.h"
#include "game/events/event_screen.h"
#include "game/lessons/guide_overlay.h"

#include <functional>

class PuzzleScreen : public EventScreen {
public:
    static constexpr const char* kName = "puzzle_dice";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay() override;
    void teach() override;

    // A show is a chain: each step starts the next one, after so many seconds or at a tap.
    void then(float seconds, void (PuzzleScreen::*next)());
    void hurry();
    void tapRoll();
    void throwDie();
    void landed();
    void pieceComes();
    void pieceLands();
    void barHasGrown();
    void giftComes();
    void nextPainting();
    void ends();

    void showPage(int painting);  // and remembers it
    void flip(int pages);
    void showBar(float seconds);
    void showGifts();
    void showDice(int dice);
    void showTip(engine::Node& over, std::span<const Item> goods, std::string_view says);
    engine::Vec2 placeOf(int painting, int piece) const;

    PuzzleView view_;  // as it is shown
    PuzzleRoll roll_;
    int page_ = -1, dice_ = -1;
    PuzzleDie* die_ = nullptr;
    engine::Node* pageNode_ = nullptr;
    engine::Node* flying_ = nullptr;  // the new piece
    engine::Node* waits_ = nullptr;
    void (PuzzleScreen::*next_)() = nullptr;
};

extern const GuideStep kPuzzleIconLesson;
