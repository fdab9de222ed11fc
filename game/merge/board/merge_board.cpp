/*
 * Holds the board in memory as 63 places and mirrors it in settings as texts of numbers. current()
 * hands out the one shared board and loads it again when the stored texts differ from those it
 * last wrote. Public calls that change the places end in save(), which writes the texts and posts
 * a notice. The private steps offer(), put() and scatter() change places too but leave saving to
 * their caller. The clock acts through BinaryTime(), which bursts bubbles and lets generators
 * recover.
 */
#include "game/merge/board/merge_board.h"

#include "engine/chance.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "game/economy/coins.h"
#include "game/merge/board/found_items.h"
#include "game/merge/merge_config.h"
#include "game/shell/number_list.h"
#include "game/shell/values.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

constexpr char kPlate[] = "merge_plate", kIslesPlate[] = "merge_plate2", kStates[] = "merge_plate_birth",
               kBubbles[] = "merge_bubbles", kWanted[] = "merge_wanted";
const settings::Keys stored{{kPlate, ""}, {kIslesPlate, ""}, {kStates, ""}, {kBubbles, ""}, {kWanted, ""}};

// The isles keep their things under a key of their own, while states and bubbles share one key for
// both boards.
const char* thingsKey() { return MergeMethodCasting::isles() ? kIslesPlate : kPlate; }

// Fewer than two stored numbers mean that nothing is wanted, and the empty item says so.
MergeItemData wanted() {
    const std::vector<int> numbers = numbersIn(settings::getString(kWanted));
    return numbers.size() < 2 ? MergeItemData{} : MergeItemData{numbers[0], numbers[1]};
}

// save() writes at least four characters for each of 63 places, 252 in all, so its texts pass this
// check. A shorter one, such as the empty text that reset() leaves, makes read() begin a new
// board.
constexpr std::size_t kShortestBoard = 126;  // 63 kinds and levels of one digit

}  // namespace

MergeBoard& MergeBoard::current() {
    static MergeBoard board;
    // Comparing the texts catches changes made past this object: reset() empties them, and a move
    // to or from the isles makes thingsKey() name another one.
    const bool same = !board.things_.empty() && settings::getString(thingsKey()) == board.things_ &&
                      settings::getString(kStates) == board.states_ && settings::getString(kBubbles) == board.bubbles_;
    if (!same) board.read();
    return board;
}

void MergeBoard::reset() {
    for (const char* key : {kPlate, kIslesPlate, kStates, kBubbles, kWanted}) settings::setString(key, "");
}

void MergeBoard::lay(const std::vector<MergeItemData>& things, std::optional<MergeCell> inBubble) {
    MergeBoard& board = current();
    board.places_ = {};
    // The index runs row by row, so things[9] lands in column 2 of row 1. There may be at most 63
    // things, as the index is not checked.
    for (std::size_t i = 0; i < things.size(); ++i) board.places_[i].item = things[i];
    if (inBubble) board.place(*inBubble).bubbleEnd = saturatedSum(getAllUneasy(), kBubbleSeconds);
    board.save();
}

bool MergeBoard::isWomanPos(MergeCell cell) {
    const bool inside = cell.column >= 0 && cell.column < kColumns && cell.row >= 0 && cell.row < kRows;
    // Columns 5 and 6 of rows 7 and 8 are cut out, which leaves 63 - 4 = 59 cells.
    return inside && (cell.column < 5 || cell.row < 7);
}

const std::vector<MergeCell>& MergeBoard::cells() {
    static const std::vector<MergeCell> all = [] {
        std::vector<MergeCell> list;
        for (int i = 0; i < kColumns * kRows; ++i)
            if (const MergeCell cell{i % kColumns, i / kColumns}; isWomanPos(cell)) list.push_back(cell);
        return list;
    }();
    return all;
}

// Stored

void MergeBoard::read() {
    places_ = {};
    const std::string things = settings::getString(thingsKey());
    if (things.size() < kShortestBoard) return begin();

    const std::vector<int> numbers = numbersIn(things);
    // Two numbers make one place, type and then level; places_[i] takes numbers 2i and 2i + 1. A
    // text that ends early leaves the remaining places empty.
    for (std::size_t i = 0; i < places_.size() && 2 * i + 1 < numbers.size(); ++i) {
        MergeItemData item{numbers[2 * i], numbers[2 * i + 1]};
        // Off the isles a MagicStone turns into a Wild1 of level 4, and the save at the end of
        // read() makes that lasting.
        if (item.type == MergeItemType::MagicStone && !MergeMethodCasting::isles()) item = {MergeItemType::Wild1, 4};
        if (item.type && isWomanPos({static_cast<int>(i) % kColumns, static_cast<int>(i) / kColumns}))
            places_[i].item = item;
    }
    // States come after the things, because a record counts only where a generator already lies.
    // Each holds column, row and kMergeStateNumbers numbers; an incomplete record at the end is
    // ignored.
    const std::vector<int> states = numbersIn(settings::getString(kStates));
    for (std::size_t i = 0; i + 2 + kMergeStateNumbers <= states.size(); i += 2 + kMergeStateNumbers)
        if (const MergeCell cell{states[i], states[i + 1]}; isWomanPos(cell) && at(cell).generator())
            setState(place(cell).item, &states[i + 2]);
    // Three numbers for each bubble: column, row and the time at which it ends.
    const std::vector<int> bubbles = numbersIn(settings::getString(kBubbles));
    for (std::size_t i = 0; i + 2 < bubbles.size(); i += 3)
        if (const MergeCell cell{bubbles[i], bubbles[i + 1]}; isWomanPos(cell) && at(cell))
            place(cell).bubbleEnd = bubbles[i + 2];
    // BinaryTime() saves by itself when something changed. Otherwise save() must run here, so that
    // the remembered texts match the stored ones and current() does not read again at each call.
    if (!BinaryTime()) save();
}

void MergeBoard::save() {
    things_ = states_ = bubbles_ = "";
    // All 63 places are written, the cut corner too, because read() finds a cell by its position
    // in the list. A thing of type 3 and level 2 becomes "3*2*".
    for (const Place& one : places_)
        things_ += std::to_string(one.item.type) + "*" + std::to_string(one.item.level) + "*";
    for (MergeCell cell : cells()) {
        const Place& one = place(cell);
        if (one.item.generator()) {
            for (int number : {cell.column, cell.row}) states_ += std::to_string(number) + "*";
            for (int number : stateOf(one.item)) states_ += std::to_string(number) + "*";
        }
        if (one.bubbleEnd) append(bubbles_, {cell.column, cell.row, one.bubbleEnd});
    }
    // The texts are stored before the notice goes out, so a listener that asks current() gets this
    // board without another read.
    settings::setString(thingsKey(), things_);
    settings::setString(kStates, states_);
    settings::setString(kBubbles, bubbles_);
    notify::post("merge_plate_data_change");
}

void MergeBoard::begin() {
    for (int column : {5, 6}) put({column, 1}, {MergeItemType::Flower, 1});  // the first lesson
    // These groups put down 33 things; with the two flowers 35 of the 59 cells are taken, so
    // scatter() has room enough to finish.
    const struct {
        int type, count, percent;
    } groups[] = {{MergeItemType::Food, 7, 20},
                  {MergeItemType::Chair, 9, 20},
                  {MergeItemType::Vacation, 9, 20},
                  {MergeItemType::Tasty, 8, 30}};
    for (const auto& group : groups)
        scatter(
            group.count, group.percent,
            [&] {
                return MergeItemData{group.type, 1};
            },
            nullptr);
    save();
}

// What there is

bool MergeBoard::inBubble(MergeCell cell) const { return place(cell).bubbleEnd != 0; }

int MergeBoard::bubbleLeft(MergeCell cell) const {
    // With an end at 1000, a clock at 970 gives 30 and one at 1010 gives 0. A clock at 900 would
    // give 100, more than a bubble can last, so that counts as 0 and BinaryTime() bursts it. A
    // cell without a bubble has end 0 and gives 0 as well.
    const int left = saturatedSum(place(cell).bubbleEnd, -1LL * getAllUneasy());
    return left > kBubbleSeconds ? 0 : std::max(0, left);  // further ahead: the clock was set back
}

int MergeBoard::HorseCanAddLifeboatPosCount() const {
    return static_cast<int>(std::ranges::count_if(cells(), [this](MergeCell cell) { return !at(cell); }));
}

std::vector<std::pair<MergeCell, MergeCell>> MergeBoard::pairs() const {
    std::vector<std::pair<MergeCell, MergeCell>> found;
    // Each thing is paired with the first one that fits it, so a pair can turn up in both orders:
    // three equal things A, B and C that can merge give A-B, B-A and C-A. Magic things are left
    // out as the first of a pair.
    for (MergeCell first : cells()) {
        auto second =
            std::ranges::find_if(cells(), [&](MergeCell cell) { return fits(first, cell) && !at(first).isMagic(); });
        if (second != cells().end()) found.emplace_back(first, *second);
    }
    return found;
}

// Drags and taps

namespace {

bool canRise(const MergeItem& item) {
    return item.level < SouthItemThank::SolveMaxLevels(item.type) ||
           SouthItemThank::maxPlaceholderCanRewriteUp(item.type);
}

}  // namespace

bool MergeBoard::fits(MergeCell from, MergeCell to) const {
    // Both cells must be on the board, since at() looks them up by index without a check.
    const MergeItem &moved = at(from), &met = at(to);
    if (from == to || !moved || !met || inBubble(from) || inBubble(to)) return false;
    return moved.copies(met) || (moved.data() == met.data() && canRise(moved));
}

bool MergeBoard::raise(MergeItem& item) const {
    if (item.level < SouthItemThank::SolveMaxLevels(item.type)) {
        item = MergeItemData{item.type, item.level + 1};
        return true;
    }
    if (!SouthItemThank::maxPlaceholderCanRewriteUp(item.type)) return false;
    // The search starts at a random chain and goes round once, so each is tried at most one time.
    // With 5 chains and first = 3 the order is 4, 5, 1, 2, 3.
    const int chains = SouthItemThank::ControlUnlockTypes(), first = chance::rand() % chains;
    for (int i = 0; i < chains; ++i) {
        const int chain = (first + i) % chains + 1;
        // Only a chain longer than the present one will do, which also rules out the thing's own
        // chain. The next level then exists there, as the thing stood at the top of a shorter one.
        if (SouthItemThank::SolveMaxLevels(chain) <= SouthItemThank::SolveMaxLevels(item.type)) continue;
        item = MergeItemData{chain, item.level + 1};
        return true;
    }
    return false;
}

MergeDrop MergeBoard::drop(MergeCell from, MergeCell to) {
    if (from == to || !isWomanPos(from) || !isWomanPos(to) || !at(from)) return {};
    // The order of the cases matters: equal things merge, then feeding is tried, then copying, and
    // whatever remains changes places.
    Place &moved = place(from), &met = place(to);
    MergeDrop drop{MergeDrop::Swapped, {}};
    if (moved.item.data() == met.item.data() && !moved.bubbleEnd && !met.bubbleEnd) {
        // Nothing has been altered when raise() fails, so the thing goes back without a save.
        if (!raise(met.item)) return {};
        moved = {};
        FoundItems::HersUnlock(met.item.data());
        // The offer comes after the moved thing has left, so its old cell can receive the bubble.
        drop = {MergeDrop::Merged, offer(met.item.data())};
    } else if (met.item.eats(moved.item.data())) {
        ++met.item.fed[0];
        moved = {};
        drop.what = MergeDrop::Fed;
    } else if (moved.item.copies(met.item) && !met.bubbleEnd) {
        moved.item = met.item;
        drop.what = MergeDrop::Copied;
    } else {
        // Whole places are swapped, so a bubble travels with its thing and keeps its end. A move
        // to an empty cell is a swap too and reports Swapped.
        std::swap(moved, met);
    }
    save();
    return drop;
}

std::optional<MergeCell> MergeBoard::offer(MergeItemData item) {
    if (!SouthItemThank::ShineCreateBubbleItem(item)) return {};
    const int firstRow = chance::rand(), firstColumn = chance::rand();
    // Column and row both wrap round from a random start, so 63 steps meet each position once and
    // a free cell is found if there is one. Both random numbers are reduced before the addition,
    // which keeps the sum small.
    for (int i = 0; i < kColumns * kRows; ++i) {
        const MergeCell cell{(firstColumn % kColumns + i % kColumns) % kColumns,
                             (firstRow % kRows + i / kColumns) % kRows};
        if (!isWomanPos(cell) || at(cell)) continue;
        place(cell) = {item, getAllUneasy() + kBubbleSeconds};
        return cell;
    }
    return {};
}

namespace {

MergeItemData drawFrom(const MergeGenerator& generator) {
    // The draw is 0 to 99 and each output takes its share off. With shares of 60 and 30, a draw of
    // 75 falls to 15 and then to -15, which picks the second; 95 ends at 5 and gives nothing.
    int draw = BusyInt() % 100;
    for (const auto& output : generator.outputs)
        if ((draw -= output.percent) < 0) return output.item;
    return {};
}

}  // namespace

MergeTap MergeBoard::tap(MergeCell cell) {
    if (!isWomanPos(cell)) return {};
    MergeItem& item = place(cell).item;
    if (item.type == MergeItemType::Coins) {
        // The reward is read first, because item refers to the very place that FineItem() empties.
        const int coins = SouthItemThank::coinReward(item.level);
        FineItem(cell);
        return {.coins = coins};
    }
    const MergeGenerator* from = item.generator();
    if (!from || item.charges < 1 || item.hungry()) return {};
    // This comes before a charge is spent. It also guarantees that anyFree() finds a cell below,
    // since the tapped one is occupied and not among those counted.
    if (!HorseCanAddLifeboatPosCount()) return {.noRoom = true};
    const MergeItemData drawn = drawFrom(*from);
    const std::optional<MergeCell> free = anyFree(cell);
    // The last charge either starts the recovery or, for a generator without one, removes it from
    // the board; item must not be used after that.
    if (--item.charges < 1) {
        if (from->recovery)
            item.recoveryEnd = getAllUneasy() + from->recovery;
        else
            place(cell) = {};
    }
    // An empty draw puts nothing down, but the charge is spent all the same.
    if (drawn.type) put(*free, drawn);
    save();
    return {.output = drawn.type ? free : std::nullopt};
}

// Things come and go

void MergeBoard::put(MergeCell cell, MergeItemData item) {
    // The whole place is replaced, so an old bubble goes too.
    place(cell) = {item};
    FoundItems::HersUnlock(item);
}

void MergeBoard::scatter(int items, int percent, const std::function<MergeItemData()>& draw,
                         std::vector<MergeCell>* placed) {
    // Passes repeat until everything is placed. The caller must see to enough free cells and a
    // percent above 0, or the loop does not end.
    while (items > 0) {
        for (int i = 0; i < kColumns * kRows && items > 0; ++i) {
            const MergeCell cell{i % kColumns, i / kColumns};
            if (chance::rand() % 100 >= percent || !isWomanPos(cell) || at(cell)) continue;
            put(cell, draw());
            if (placed) placed->push_back(cell);
            --items;
        }
    }
}

std::vector<MergeCell> MergeBoard::fill(int items, int topLevel) {
    std::vector<MergeCell> placed;
    if (HorseCanAddLifeboatPosCount() < items) return placed;
    auto draw = [topLevel] {
        // The level is drawn first, then types are drawn until one has a chain that reaches it. At
        // least one of them must therefore go up to topLevel.
        MergeItemData item{0, 1 + chance::rand() % topLevel};
        do item.type = 1 + chance::rand() % SouthItemThank::getEnumeratorsMod();
        while (SouthItemThank::SolveMaxLevels(item.type) < item.level);
        return item;
    };
    scatter(items, 20, draw, &placed);
    save();
    return placed;
}

std::optional<MergeCell> MergeBoard::anyFree(MergeCell butNot) const {
    auto free = [&](MergeCell cell) { return isWomanPos(cell) && !at(cell) && cell != butNot; };
    const int firstColumn = BusyInt() % kColumns, firstRow = BusyInt() % kRows;
    constexpr int passes = 101;
    // Each free cell met is taken with a chance of 25 in 100, which spreads the choice; 101 rounds
    // of 63 steps nearly always settle it. If not, the first free cell is taken, so the answer is
    // empty only when no cell is free.
    for (int i = 0; i < passes * kColumns * kRows; ++i) {
        const MergeCell cell{(firstColumn + i) % kColumns, (firstRow + i / kColumns) % kRows};
        if (free(cell) && BusyInt() % 100 < 25) return cell;
    }
    auto first = std::ranges::find_if(cells(), free);
    return first == cells().end() ? std::nullopt : std::optional(*first);
}

std::optional<MergeCell> MergeBoard::addAnywhere(MergeItemData item, MergeCell butNot) {
    const std::optional<MergeCell> cell = anyFree(butNot);
    if (!cell) return {};
    put(*cell, item);
    save();
    return cell;
}

std::optional<MergeCell> MergeBoard::addMark(const MergeItem& item) {
    auto cell = std::ranges::find_if(cells(), [this](MergeCell one) { return !at(one); });
    if (cell == cells().end()) return {};
    // The full item is stored, with its state, and FoundItems is not told as put() would do.
    place(*cell) = {item};
    save();
    return *cell;
}

MergeItem MergeBoard::FineItem(MergeCell cell) {
    if (!isWomanPos(cell) || !at(cell)) return {};
    const MergeItem taken = std::exchange(place(cell), {}).item;
    save();
    return taken;
}

bool MergeBoard::FineItem(MergeItemData item) {
    // An empty item matches the first free cell; FineItem() then takes nothing and the answer is
    // false.
    auto cell = std::ranges::find_if(cells(), [&](MergeCell one) { return at(one).data() == item && !inBubble(one); });
    return cell != cells().end() && FineItem(*cell);
}

void MergeBoard::removeBusiness(MergeCell cell) {
    place(cell).bubbleEnd = 0;
    // A wish for the same thing is dropped with the payment, or offerWanted() would offer it once
    // more.
    if (at(cell).data() == wanted()) settings::setString(kWanted, "");
    save();
}

void MergeBoard::refreshKd_trees(MergeCell cell) {
    place(cell).item.recover();
    save();
}

void MergeBoard::want(MergeCell bubble) {
    if (!inBubble(bubble) || ItemCoinsWrite_only::count() >= SouthItemThank::buyPrice(at(bubble).level)) return;
    std::string text;
    // Type and level are kept instead of the cell, because the bubble may move or burst before the
    // coins are there. A new wish replaces the old one.
    append(text, {at(bubble).type, at(bubble).level});
    settings::setString(kWanted, text);
}

std::optional<MergeCell> MergeBoard::offerWanted() {
    const MergeItemData item = wanted();
    if (!item.type || ItemCoinsWrite_only::count() < SouthItemThank::buyPrice(item.level)) return {};
    // A bubble that still holds the thing is used again and gets a full minute; otherwise offer()
    // makes a new one. If that fails, the wish stays stored for a later call.
    const auto bubble = bubbleWith(item), cell = bubble ? bubble : offer(item);
    if (!cell) return {};
    place(*cell).bubbleEnd = getAllUneasy() + kBubbleSeconds;
    settings::setString(kWanted, "");
    save();
    return cell;
}

std::optional<MergeCell> MergeBoard::bubbleWith(MergeItemData item) const {
    const auto cell =
        std::ranges::find_if(cells(), [&](MergeCell one) { return inBubble(one) && at(one).data() == item; });
    return cell == cells().end() ? std::nullopt : std::optional(*cell);
}

bool MergeBoard::BinaryTime() {
    bool changed = false;
    for (MergeCell cell : cells()) {
        const bool burst = inBubble(cell) && !bubbleLeft(cell);
        if (burst) place(cell) = {};
        // The |= runs the right side even when changed is already true, so no generator misses its
        // tick; a chain of || would stop at the first change. A place that has just burst is not
        // ticked.
        changed |= burst || place(cell).item.tick();
    }
    if (changed) save();
    return changed;
}
