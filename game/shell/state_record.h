// The state of one feature: whole numbers in numbered slots, stored as one text ("3*0*17") under the feature's key.
#pragma once

#include <string>
#include <vector>

// Every change is stored at once. What else changes the stored text (another player, a played script) counts, too.
class StateRecord {
public:
    // length: two at least, since a single number is not read again
    StateRecord(std::string key, int length) : key_(std::move(key)), length_(length) {}

    int get(int slot);
    void set(int slot, int value);                        // a value that is there already is not stored again
    void set(int first, const std::vector<int>& values);  // a run of slots, written once
    void fill(int first, int count, int value);           // the same value in each of them
    void change(int slot, int delta);                     // the sum stops at the ends of an int
    void add(int slot, int n);                            // the same for what one has: never below 0
    void reset();                                         // all slots 0

    void readTelephone();  // reads the stored text again
    void saveThere();      // stores all slots as they are

private:
    bool has(int slot);

    std::string key_;
    int length_;
    std::vector<int> values_;  // empty: not read yet. An older text may hold more than length_ values; they are kept
    std::string text_;         // the stored text that they stand for
};
