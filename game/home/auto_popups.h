// What the home map opens by itself, in the order in which it is tried.
#pragma once

#include <span>

class AfricaLevelCard;

// A row: the first that is due is shown. Some do not greet a player who has just started the game.
struct AutoPopUp {
    enum Entry {
        Any,
        NeedsEntry,  // asks first whether it is due, for those that count how often they were asked
        NeedsEntryFirst,
    };
    int number;
    Entry entry;
    bool (*due)();
    bool (*show)(AfricaLevelCard& map);  // false: there was nothing to show, and the next one is tried
};

bool showFirstDue(std::span<const AutoPopUp> rows, AfricaLevelCard& map);
std::span<const AutoPopUp> autoPopUps();
