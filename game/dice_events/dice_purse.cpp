/*
 * Turns tickets into dice by whole dozens, and fills the dice up to three for a new period.
 */
#include "game/dice_events/dice_purse.h"

#include "game/shell/values.h"

#include <algorithm>

static constexpr int kDice = 3;

int DicePurse::diceFor(int tickets) { return tickets / kTicketsForDice * kDice; }
int DicePurse::playable() const { return saturatedSum(dice.get(), diceFor(tickets.get())); }

void DicePurse::ticketsToDice() const {
    const int waiting = tickets.get();
    dice.change(diceFor(waiting));
    // 29 tickets bring 6 dice; the change is 5 - 29 = -24, so 5 stay.
    tickets.change(waiting % kTicketsForDice - waiting);
}

void DicePurse::beginPeriod() const { dice.change(std::max(0, kDice - dice.get())); }
