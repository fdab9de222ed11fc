/*
 * Decides what a lifted cover brings and writes it to the event's record in the same call.
 * uncover() pays a ticket and lifts one cover; once the piece lies free, find() counts it, adds
 * its pay and lays new covers, and finish() moves on when the room is full. Both add to the one
 * Uncovered that the screens are given. board() is rebuilt from the record at each call, and
 * stores a place for the piece if there is none yet. The free packs of the shop have a counter and
 * two marks of their own.
 */
#include "game/board_events/homes.h"

#include "engine/chance.h"
#include "engine/pictures.h"
#include "game/economy/purchases.h"
#include "game/shell/values.h"

#include <algorithm>
#include <numeric>
#include <vector>

using namespace engine;

namespace {

using Cells = std::bitset<HomeBoard::kMost>;

struct Shape {
    std::vector<std::string_view> rows;  // from the lowest; empty ones are left out
    int width = 0, height = 0;           // the most cells in a row, in a column
};

// "010/111" gives two rows, width 3 and height 2, because its middle column is filled in both. A
// row may have six characters at most, one for each entry of columns.
Shape shapeOf(const HomePiece& piece) {
    Shape shape;
    std::array<int, 6> columns{};
    for (std::string_view rest = piece.shape; !rest.empty();) {
        const std::string_view row = rest.substr(0, rest.find('/'));
        rest.remove_prefix(std::min(rest.size(), row.size() + 1));
        const int cells = static_cast<int>(std::ranges::count(row, '1'));
        shape.width = std::max(shape.width, cells);
        for (std::size_t i = 0; i < row.size(); ++i) columns[i] += row[i] == '1';
        // Without its empty rows a shape starts at the lowest row that fills a cell, and
        // hiddenAt() counts up from there.
        if (cells > 0) shape.rows.push_back(row);
    }
    shape.height = std::ranges::max(columns);
    return shape;
}

// The cells of a piece whose picture has its middle on the cell `at`.
Cells hiddenAt(const HomePiece& piece, int at) {
    // On a board of 5, "010/111" at cell 12 stands in row 2, column 2. Half its height and width,
    // rounded down, are 1 each, so it starts in row 1, column 1 and hides 7, 11, 12 and 13.
    const int size = piece.board, row = at / size, column = at % size;
    const Shape shape = shapeOf(piece);
    Cells cells;
    // The start is held at fixedRow and column 0; cells beyond the upper or right edge are left
    // out in the loop below.
    const int firstRow = std::max(piece.fixedRow, row - shape.height / 2);
    const int firstColumn = std::max(0, column - shape.width / 2);
    for (int i = 0; i < static_cast<int>(shape.rows.size()); ++i)
        for (int k = 0; k < static_cast<int>(shape.rows[static_cast<std::size_t>(i)].size()); ++k)
            if (shape.rows[static_cast<std::size_t>(i)][static_cast<std::size_t>(k)] == '1' && firstRow + i < size &&
                firstColumn + k < size)
                cells.set(static_cast<std::size_t>((firstRow + i) * size + firstColumn + k));
    return cells;
}

}  // namespace

// Pieces count from 0 in the record but from 1 in the names of their pictures.
std::string pieceName(const HomeRoom& room, int piece, char between) {
    return std::string(room.name) + between + twoDigits(piece + 1);
}

// The content is kept as a reference, so it must live as long as the event.
HomeEvent::HomeEvent(const HomeContent& about)
    : TicketEvent(std::string(about.key), about.length, {.period = about.period, .atStart = 2, .lessons = kIconLesson}),
      content(about) {}

void HomeEvent::startPeriod() {
    // The lessons' step is carried over begin(), so that a new period does not teach them again.
    const int lesson = get(content.slots.lessons);
    begin();
    set(content.slots.lessons, lesson);
    if (content.slots.board >= 0) set(content.slots.board, 1);
    cover();
}

// A place of -1 makes the next board() choose one. All 36 covers are laid whatever the size of the
// board, so the next piece may have a bigger one.
void HomeEvent::cover() {
    fill(content.slots.place, 2, -1);
    fill(content.slots.covers, HomeBoard::kMost, 1);
}

int HomeEvent::room() {
    if (content.slots.room < 0) return 0;
    return std::clamp(get(content.slots.room), 0, static_cast<int>(content.rooms.size()) - 1);
}

int HomeEvent::found() { return std::max(0, get(content.slots.found)); }
int HomeEvent::placed(int room) { return get(content.slots.placed + room); }

// Counts the chapters whose end has been reached. With chapters of 3, 4 and 5 pieces the ends are
// 3, 7 and 12, so 7 found pieces give chapter 2. A full room stays in its last chapter.
int HomeEvent::chapter() {
    int chapter = 0, end = 0;
    const auto& chapters = roomNow().chapters;
    for (const int pieces : chapters) chapter += found() >= (end += pieces);
    return std::min(chapter, static_cast<int>(chapters.size()) - 1);
}

// With chapters of 3 and 4 pieces, 5 found ones are 2 in the second chapter.
int HomeEvent::inChapter() {
    const auto before = roomNow().chapters.first(static_cast<std::size_t>(chapter()));
    return found() - std::accumulate(before.begin(), before.end(), 0);
}

// Cell 6 on a board of 4 is column 2, row 1: its middle lies at 0.625 of the width and 0.375 of
// the height.
Vec2 HomeEvent::middleOf(int cell, int size) const {
    const Rect& all = content.covers;
    const auto middle = [size](int i) { return (static_cast<float>(i) + 0.5f) / static_cast<float>(size); };
    return {all.x + middle(cell % size) * all.width, all.y + middle(cell / size) * all.height};
}

// A cell on which the middle of the picture may stand: all of the piece lies inside then.
int HomeEvent::fits(const HomePiece& piece) {
    const auto* picture = pictures::find("homes/find/" + pieceName(roomNow(), found()) + ".png");
    const Size size = picture ? picture->size : Size{};
    const Rect& in = content.inside;
    // The first lesson points at a cover that hides nothing, so that there is more to lift.
    const int empty = piece.board == 2 && get(content.slots.lessons) < content.firstLesson ? 1 : -1;
    std::vector<int> cells;
    for (int cell = 0; cell < piece.board * piece.board; ++cell) {
        const Vec2 at = middleOf(cell, piece.board);
        if (at.x >= in.x + size.width / 2 && at.x <= in.x + in.width - size.width / 2 &&
            at.y >= in.y + size.height / 2 && at.y <= in.y + in.height - size.height / 2 && cell != empty)
            cells.push_back(cell);
    }
    // If the picture fits nowhere, cell 0 is taken, so that there is a place in any case.
    return cells.empty() ? 0 : cells[static_cast<std::size_t>(chance::rand()) % cells.size()];
}

HomeBoard HomeEvent::board() {
    const auto& pieces = roomNow().pieces;
    // A full room has no next piece; its last one stands in, which keeps the index inside the
    // list.
    const HomePiece& piece = pieces[std::min(static_cast<std::size_t>(found()), pieces.size() - 1)];
    const int place = content.slots.place, size = piece.board;
    const bool fixed = piece.fixed != Vec2{};
    // Chosen once and then stored, otherwise the piece would jump at each call. A stored row or
    // column that is too big for this board is replaced as well.
    if (get(place) < 0 || get(place) >= size || get(place + 1) < 0 || get(place + 1) >= size) {
        const int at = fixed ? 0 : fits(piece);
        set(place, {at / size, at % size});
    }
    const int at = get(place) * size + get(place + 1);
    HomeBoard board{.size = size, .piece = fixed ? piece.fixed : middleOf(at, size), .covered = {}, .hides = {}};
    board.hides = hiddenAt(piece, at);
    for (int cell = 0; cell < size * size; ++cell)
        board.covered.set(static_cast<std::size_t>(cell), get(content.slots.covers + cell) != 0);
    return board;
}

int HomeEvent::coinsBelow() {
    // With coins at 15, the rolls from 85 to 99 win. While the first cover of the lessons is
    // lifted, the roll doesn't count and coinsInLesson decides.
    const bool lucky = chance::rand() % 100 >= 100 - content.coins;
    const bool lesson = get(content.slots.lessons) == content.firstLesson;
    if (!(lesson ? content.coinsInLesson : lucky)) return 0;
    return chance::rand() % 4 == 0 ? 2000 : 1000;
}

std::optional<Uncovered> HomeEvent::uncover(int cell) {
    HomeBoard now = board();
    // Paying comes last, so a tap on a wrong or bare cell costs no ticket.
    if (cell < 0 || cell >= now.size * now.size || !now.covered[static_cast<std::size_t>(cell)] || !pay(1)) return {};
    set(content.slots.covers + cell, 0);
    // The copy is brought up to date too, as found() below looks at it and not at the record.
    now.covered.reset(static_cast<std::size_t>(cell));
    Uncovered lifted;
    lifted.cell = cell;
    lifted.coins = coinsBelow();
    lifted.room = room();
    if (lifted.coins > 0) lifted.owed.add(GameItem::Coins, lifted.coins);
    if (now.found()) find(lifted);
    return lifted;
}

void HomeEvent::find(Uncovered& lifted) {
    const HomeRoom& in = roomNow();
    // Taken before the piece is counted, to see below whether this piece ended the chapter.
    const int before = chapter();
    lifted.room = room();
    lifted.piece = found();
    // The first two pieces of a room pay 1,000. With luckyFinds at 6 the later ones pay 1,000 to
    // 1,500; it must not be 0.
    lifted.pays = lifted.piece < 2 ? 1000 : 1000 + 100 * (chance::rand() % content.luckyFinds);
    // Nine rolls of 100 double the pay. pays keeps the single sum, and only owed gets the double
    // one.
    lifted.doubled = chance::rand() % 100 >= 91;
    lifted.owed.add(GameItem::Coins, lifted.pays * (lifted.doubled ? 2 : 1));

    set(content.slots.found, lifted.piece + 1);
    add(content.slots.placed + lifted.room, 1);
    if (content.slots.board >= 0) add(content.slots.board, 1);
    cover();
    lifted.roomDone = found() >= static_cast<int>(in.pieces.size());
    // chapter() stops at the last chapter, so the piece that fills the room doesn't change it;
    // roomDone has to be asked as well.
    if (chapter() == before && !lifted.roomDone) return;
    lifted.chapter = before;
    add(content.slots.chapter, 1);
    for (const Item& prize : in.chapterPrizes[static_cast<std::size_t>(before)])
        lifted.owed.add(prize.item, prize.count);
    if (lifted.roomDone) finish(lifted, in);
}

// The next room begins; after the last one the first, empty again.
void HomeEvent::finish(Uncovered& last, const HomeRoom& done) {
    for (const Item& prize : done.topPrizes) last.owed.add(prize.item, prize.count);
    // Worked out while room() still names the finished one. A home with a single room comes to 0
    // each time and is emptied at once.
    const int rooms = static_cast<int>(content.rooms.size()), next = (room() + 1) % rooms;
    if (next == 0) fill(content.slots.placed, rooms, 0);
    set(content.slots.chapter, 0);
    set(content.slots.found, 0);
    if (content.slots.room >= 0) set(content.slots.room, next);
    if (content.slots.board >= 0) set(content.slots.board, 1);
    // find() has laid the covers already, but mend() comes here without it.
    cover();
}

void HomeEvent::mend() {
    Uncovered kept;
    // Goes first, so that the check below looks at the board of the next room. chapter() gives the
    // last chapter here, whose prizes are still due.
    if (found() >= static_cast<int>(roomNow().pieces.size())) {
        for (const Item& prize : roomNow().chapterPrizes[static_cast<std::size_t>(chapter())])
            kept.owed.add(prize.item, prize.count);
        finish(kept, roomNow());
    }
    if (board().found()) find(kept);
}

// The room and the found pieces must be stored before chapter() is asked, which is worked out from
// both.
void HomeEvent::stand(int in, int pieces, bool lastCover) {
    if (content.slots.room >= 0) set(content.slots.room, in);
    if (content.slots.board >= 0) set(content.slots.board, pieces + 1);
    fill(content.slots.placed, static_cast<int>(content.rooms.size()), 0);
    for (int done = 0; done < in; ++done)
        set(content.slots.placed + done, static_cast<int>(content.rooms[static_cast<std::size_t>(done)].pieces.size()));
    set(content.slots.placed + in, pieces);
    set(content.slots.found, pieces);
    set(content.slots.chapter, chapter());
    cover();
    if (!lastCover) return;
    const HomeBoard now = board();
    // The first cell of the piece only sets this and keeps its cover; the covers on its other
    // cells go. Those beside the piece stay.
    bool left = false;
    for (int cell = 0; cell < now.size * now.size; ++cell)
        if (now.hides[static_cast<std::size_t>(cell)] && std::exchange(left, true)) set(content.slots.covers + cell, 0);
}

// --- the shop ---

std::vector<Item> HomeEvent::freeGoods() const {
    std::vector<Item> goods;
    for (const auto& pack : content.freePacks) goods.insert(goods.end(), pack.begin(), pack.end());
    return summed(goods);
}

// Counts pairs of packs, so a second purchase before the first pair is taken isn't lost.
void HomeEvent::unlockFreePacks() { add(content.slots.shop, 1); }

bool HomeEvent::unlocked() { return get(content.slots.shop) > 0; }
bool HomeEvent::taken(int pack) { return get(content.slots.shop + 1 + pack) != 0; }

Owed HomeEvent::take(int pack) {
    if (!unlocked() || taken(pack)) return {};
    const auto& goods = content.freePacks[static_cast<std::size_t>(pack)];
    set(content.slots.shop + 1 + pack, 1);
    // Both marks belong to one pair. When it is used up they are cleared for the next one: from a
    // count of 2 with both taken to a count of 1 with none.
    if (taken(0) && taken(1)) {
        add(content.slots.shop, -1);
        fill(content.slots.shop + 1, 2, 0);
    }
    return owe({goods.begin(), goods.end()});
}

void HomeEvent::bringHome() {
    if (!unlocked()) return;
    std::vector<Item> left;
    // A mark stands for one pack of the current pair. At a count of 2 with pack 0 taken, pack 0
    // comes once and pack 1 twice.
    for (int pack : {0, 1})
        if (const int times = get(content.slots.shop) - taken(pack); times > 0)
            for (const Item& item : content.freePacks[static_cast<std::size_t>(pack)])
                left.push_back({item.item, item.count * times});
    // Emptied before the goods are handed over, so a second call finds nothing unlocked.
    fill(content.slots.shop, 3, 0);
    comeHome(oweGoods(summed(left)));
}
