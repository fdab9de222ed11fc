// One thing to merge with all that it remembers, wherever it lies: on the board or in the storage.
#pragma once

#include "game/merge/board/catalogue.h"

#include <array>

struct MergeItem {
    int type = 0, level = 0;  // type 0: nothing
    int charges = 0;          // what a generator still gives before it recovers
    int recoveryEnd = 0;      // on the game clock
    bool feedingOff = false;
    std::array<int, 2> fed{};

    MergeItem() = default;
    MergeItem(MergeItemData item);  // new; NOLINT: an item is one kind and level
    bool operator==(const MergeItem&) const = default;

    MergeItemData data() const { return {type, level}; }
    explicit operator bool() const { return type != 0; }

    const MergeGenerator* generator() const { return SouthItemThank::getBirthData(data()); }
    bool hungry() const;  // it gives nothing before it has been fed
    bool asks() const;    // for that food: there is some only on the isles
    bool eats(MergeItemData food) const;
    int recoveryLeft() const;     // seconds; 0 while it has charges, and for all that never recovers
    int recoveryPercent() const;  // of the way that is still to go
    int skipPrice() const;        // rubies that end the recovery now
    void recover();               // at once
    bool tick();                  // true when time has changed it

    bool isMagic() const;                    // it turns into a copy of what it is put on
    bool copies(const MergeItem& it) const;  // some are too precious for it
};

// What is stored of a generator, besides kind and level: charges, end of the recovery, feeding.
constexpr int kMergeStateNumbers = 5;
std::array<int, kMergeStateNumbers> stateOf(const MergeItem& item);
void setState(MergeItem& item, const int* numbers);
