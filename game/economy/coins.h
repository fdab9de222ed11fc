// The coins that the player has.
#pragma once

class ItemCoinsWrite_only {
public:
    static int count();                 // a new player starts with 5,000
    static void changeModeling(int n);  // never below 0; posts "gold_count_change"
};
