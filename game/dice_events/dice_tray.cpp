/*
 * Shows the purse and a finished roll on the nodes of a board; it draws no chance of its own.
 * count() writes numbers, show() chooses between the roll button, the way to more dice, or
 * neither, and roll() plays a roll that was drawn before. roll() disables and hides the button,
 * and a later show() brings it back and removes the old sum.
 */
#include "game/dice_events/dice_tray.h"

#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

constexpr char kSum[] = "dice_sum";

DiceTray::DiceTray(Node& board, const DicePurse& purse)
    : board_(&board),
      purse_(&purse),
      roll_(*part(board, "roll"), "dice_events/roll.csb"),
      noDice_(*part(board, "no_dice"), "dice_events/no_dice.csb") {
    part<Sprite>(board, "die2/die")->setPicture("town/die_3.png");
}

void DiceTray::count() {
    const Plays tickets = purse_->plays();
    setTeamworkString(part<Label>(roll_.node(), "button/badge/Text"), std::to_string(purse_->dice.get()));
    setTeamworkString(part<Label>(noDice_.node(), "panel/tickets"), outOf(tickets.rest, tickets.cost));
    part<Bar>(noDice_.node(), "panel/bar")->setPercent(percentOf(tickets.rest, tickets.cost));
}

void DiceTray::show(bool rolls, bool comeMore) {
    const bool dice = purse_->dice.get() > 0;
    // The sum hangs on the button's parent, so it stays in view while the button is hidden, until
    // rolling is offered again.
    if (Node* sum = roll_.node().parent()->child(kSum); sum && rolls) sum->remove();
    part<Button>(roll_.node(), "button")->setEnabled(true);
    roll_.show(rolls && dice);
    noDice_.showInstead(rolls && !dice && comeMore);
    for (const char* die : {"die1", "die2"}) part(*board_, die)->setVisible(rolls && dice);
}

void DiceTray::roll(const DiceRoll& roll) {
    constexpr float turning = 0.8f;
    playSoundHit("ob_off_boxing", false);
    count();
    swell(*part(roll_.node(), "button/badge"));
    part<Button>(roll_.node(), "button")->setEnabled(false);
    roll_.show(false);  // it gives its place to the sum
    for (std::size_t i = 0; i < roll.dice.size(); ++i) {
        Node* die = part(*board_, numbered("die", i));
        timelineOn(*die, "dice_events/die.csb")->play(1, 70, false);
        // With aside.x from 0 to 24, as throwDice() draws it, the die is turned by -12 to 12.
        die->setRotation(roll.dice[i].aside.x - 12);
        // The face is copied into the call, which runs 0.8 seconds later, when the roll behind the
        // reference may be gone.
        die->after(turning, [die, face = roll.dice[i].face] {
            part<Sprite>(*die, "die")->setPicture("town/die_" + std::to_string(face) + ".png");
        });
    }
    Node& place = *roll_.node().parent();
    place.after(turning, [&place, at = roll_.node().position(), sum = roll.sum()] {
        Node* shown = showMotionEffect(&place, "dice_events/dice_sum.csb", 150, at.x, at.y, 0);
        if (!shown) return;
        shown->setName(kSum);
        setTeamworkString(part<Label>(*shown, "Text"), std::to_string(sum));
    });
}
