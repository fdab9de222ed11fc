/*
 * Opens the pages that tell, sell and hand over prizes for the dice puzzle, and describes them for
 * the list of screens. What they show comes from the roll or the sale they are given; nothing is
 * decided here. A prize page carries the caller's next step as its `gone` callback, which is how
 * the puzzle screen goes on afterwards.
 */
#include "game/dice_events/puzzle_popups.h"

#include "engine/sprite.h"
#include "game/shell/texts.h"

#include <utility>

using namespace engine;

namespace {

using Puzzle = CornerJigsawSubquery;

// The order is that of the shop's rows: the first product fills "pack1", the last "pack3".
constexpr int kProducts[] = {37, 38, 39};

std::string diceIn(int product) {
    const Pack* pack = packOf(product);
    // A product that is no pack reads "x0".
    return "x" + std::to_string(pack ? pack->dice : 0);
}

}  // namespace

// Pieces count from 0, their pictures from 1 with two digits. Painting 1 with piece 3 and hollow
// gives "puzzle/harbour_hollow_04.png"; piece -1 gives the whole painting, "puzzle/harbour.png".
// The painting has to be 0 to 2.
std::string puzzlePiece(int painting, int piece, bool hollow) {
    constexpr const char* names[] = {"garden", "harbour", "market"};
    const std::string number = std::to_string(piece + 1);
    return std::string("puzzle/") + names[painting] + (hollow ? "_hollow" : "") +
           (piece < 0 ? "" : (number.size() < 2 ? "_0" : "_") + number) + ".png";
}

Node* openPuzzleHelp(Node& map) {
    return show<EventNotice>(map, "puzzle_help",
                             EventPage{.layout = "dice_events/puzzle_help.csb", .sound = "ob_com_bearborn"});
}

Node* openPuzzleShop(Node& map) {
    EventPage page{.layout = "dice_events/puzzle_shop.csb"};
    page.texts = {{"pack1/dice", diceIn(kProducts[0])},
                  {"pack2/dice", diceIn(kProducts[1])},
                  {"pack3/dice", diceIn(kProducts[2])}};
    return show<EventShop>(map, "puzzle_shop", page, kProducts);
}

Node* openPuzzlePrize(Node& map, const PuzzleRoll& roll, std::function<void()> then) {
    // A side that pays goods shows them with their debt, `won`. A puzzle piece is stored already
    // and needs only a notice with its picture. If null comes back, the caller has to take the
    // next step itself.
    if (roll.piece < 0)
        return show<EventPrize>(
            map, "puzzle_prize",
            EventPage{.layout = roll.notice ? "dice_events/puzzle_notice.csb" : "dice_events/puzzle_prize.csb",
                      .goods = {roll.prize},
                      .gone = std::move(then)},
            roll.won);
    auto* page = show<EventNotice>(map, "puzzle_prize",
                                   EventPage{.layout = "dice_events/puzzle_piece.csb", .gone = std::move(then)});
    if (page) {
        auto* piece = part<Sprite>(*page, "piece");
        // The picture is set before the scale is worked out, because the width has to be that of
        // the new one: 200 wide gives 1.4.
        piece->setPicture(puzzlePiece(roll.before.painting, roll.piece));
        piece->setScale(280 / piece->size().width);  // those of larger paintings are smaller
    }
    return page;
}

void puzzleDiceBought(const Sale& sale) {
    // Bought dice go through the rules, which keep them for the next period if the event is over.
    // A sale without a pack adds none.
    if (const Pack* pack = packOf(sale.product)) Puzzle::CloseDice(pack->dice);
}

EventPage puzzleBought(const Sale& sale) {
    return {.layout = "dice_events/puzzle_bought.csb", .texts = {{"dice", diceIn(sale.product)}}, .goods = sale.goods};
}

std::vector<ScreenNeeds> puzzlePopUps() {
    const auto prize = [](PuzzleRoll roll) {
        return [roll](Node& on) {
            PuzzleRoll shown = roll;
            // The debt is made when the page opens, not when the list is built, and on a copy, so
            // opening the page again makes a new one.
            if (shown.piece < 0) shown.won = owe({shown.prize});
            return openPuzzlePrize(on, shown, {});
        };
    };
    // Painting 1 has 16 pieces, so the view needs 16 entries for piece 10 below to fit in.
    const PuzzleView harbour{1, std::vector<bool>(16)};
    return {{.screen = "puzzle_help", .open = openPuzzleHelp},
            {.screen = "puzzle_shop",
             .open = openPuzzleShop,
             .states = {{"open", [] { Puzzle::kEvent.letRun(80000); }}, {"over"}}},
            {.screen = "puzzle_bought",
             .open = [](Node& on) { return show<EventNotice>(on, "puzzle_bought", puzzleBought(shownNow(39))); },
             .close = "confirm"},
            {.screen = "puzzle_prize", .open = prize({.before = harbour, .prize = Puzzle::pays(2)}), .close = ""},
            {.screen = "puzzle_notice",
             .open = prize({.before = harbour, .prize = Puzzle::pays(1), .notice = true}),
             .close = ""},
            {.screen = "puzzle_piece", .open = prize({.before = harbour, .face = 4, .piece = 10}), .close = "confirm"}};
}
