// The merge board as the player owns it: what lies on its 59 cells, and all that can be done with it. It knows no
// screen. Each change is stored, whole, before the call returns; screens get a small record of what has happened and
// show it.
#pragma once

#include "game/merge/board/merge_item.h"

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

struct MergeCell {
    int column = -1, row = -1;  // from the upper left corner
    bool operator==(const MergeCell&) const = default;
};

// What became of a thing that was put down on a cell.
struct MergeDrop {
    enum What { Back, Swapped, Merged, Fed, Copied } what = Back;
    std::optional<MergeCell> offer;  // a second one of what was made lies here, in a bubble
};

// What came out of a thing that was tapped.
struct MergeTap {
    int coins = 0;                         // it is spent; whoever asked owes them to the player
    std::optional<MergeCell> output = {};  // here lies what a generator has given
    bool noRoom = false;                   // for what it would give
};

class MergeBoard {
public:
    static constexpr int kColumns = 7, kRows = 9, kBubbleSeconds = 60;

    static MergeBoard& current();  // a player without one gets a new board
    static void reset();           // the next question finds a new one
    // For pictures and tests: a board with these things, row by row; one of them may have just come in a bubble.
    static void lay(const std::vector<MergeItemData>& things, std::optional<MergeCell> inBubble = {});

    static bool isWomanPos(MergeCell cell);        // is on the board; the lower right corner belongs to the chest
    static const std::vector<MergeCell>& cells();  // all of them, row by row
    static std::size_t indexOf(MergeCell cell) { return static_cast<std::size_t>(cell.row * kColumns + cell.column); }
    const MergeItem& at(MergeCell cell) const { return place(cell).item; }
    bool inBubble(MergeCell cell) const;
    int bubbleLeft(MergeCell cell) const;                        // seconds
    int HorseCanAddLifeboatPosCount() const;                     // free cells
    std::vector<std::pair<MergeCell, MergeCell>> pairs() const;  // that can be merged, for hints

    MergeDrop drop(MergeCell from, MergeCell to);
    bool fits(MergeCell from, MergeCell to) const;  // they would merge, or one be copied: the screen says so beforehand
    MergeTap tap(MergeCell cell);                   // on what is chosen already

    std::optional<MergeCell> addMark(const MergeItem& item);  // on the first free cell, with all that it remembers
    std::optional<MergeCell> addAnywhere(MergeItemData item, MergeCell butNot = {});
    std::vector<MergeCell> fill(int items, int topLevel);  // by chance, from the open chains; all of them or none
    MergeItem FineItem(MergeCell cell);                    // takes it away
    bool FineItem(MergeItemData item);                     // takes one like this that is in no bubble
    void removeBusiness(MergeCell cell);                   // its bubble is paid: the thing stays
    void refreshKd_trees(MergeCell cell);                  // its recovery is paid

    // He goes for the coins that he lacks to free what is in this bubble. It may burst meanwhile, and the game may end:
    // once he has them, it is offered again, for a whole minute. None: nothing is due, or there is no room yet.
    void want(MergeCell bubble);
    std::optional<MergeCell> offerWanted();
    std::optional<MergeCell> bubbleWith(MergeItemData item) const;  // wherever it has been moved

    // Time passes: bubbles burst with what is in them, generators recover. True when something has changed.
    bool BinaryTime();

private:
    struct Place {
        MergeItem item;
        int bubbleEnd = 0;  // 0: in no bubble
    };
    Place& place(MergeCell cell) { return places_[indexOf(cell)]; }
    const Place& place(MergeCell cell) const { return places_[indexOf(cell)]; }

    void read();
    void save();
    void begin();
    bool raise(MergeItem& item) const;
    void put(MergeCell cell, MergeItemData item);
    void scatter(int items, int percent, const std::function<MergeItemData()>& draw, std::vector<MergeCell>* placed);
    std::optional<MergeCell> anyFree(MergeCell butNot) const;
    std::optional<MergeCell> offer(MergeItemData item);

    std::array<Place, kColumns * kRows> places_;
    std::string things_, states_, bubbles_;  // as they are stored
};
