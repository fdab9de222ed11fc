/*
 * Keeps the game in the slots of one TicketEvent: stage, lesson, deal step, drawn balls, card
 * numbers and marks. play() settles and deals through getPumpkin(), takes the price, draws a
 * number and marks it; once isWon() holds, endStage() moves the record on and clears it. The
 * BingoBall that play() returns is therefore filled before that happens. The time of the last
 * small pack lies apart, in the settings.
 */
#include "game/maze_bingo/bingo_rules.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/shell/values.h"

#include <algorithm>
#include <numeric>

using namespace engine;

namespace {

using Bingo = LayerPrimaryBingo;
using enum GameItem;

constexpr char kDailyPack[] = "shop_run_endtime";  // when it was bought
const settings::Keys stored{{"panda_bingo_config", ""}, {kDailyPack, 0.0}};

// The layout of the stored record. Drawn balls take slots 7 to 81, the numbers of two cards 82 to
// 131, their marks 132 to 181. Everything from FirstDrawn on belongs to one stage and is wiped by
// stand(); what lies below survives it. Moving a slot would misread records already stored.
enum Slot {
    Stage = 1,
    Guide = 4,
    DealStep = 5,
    FirstDrawn = 7,
    FirstNumber = FirstDrawn + Bingo::kNumbers,
    FirstMark = FirstNumber + 2 * Bingo::kCells,
    Slots = FirstMark + 2 * Bingo::kCells
};

const std::vector<Item> kPrizes[] = {
    {{Coins, 1500}, {Lightning, 1}},
    {{Coins, 3000}, {ExtraBubble, 1}},
    {{Coins, 5000}, {Glowworm, 1}},
    {{Coins, 10000}, {RainbowBall, 1}, {BlueBall, 2}},
    {{Coins, 3000}, {Lightning, 2}},
    {{Coins, 4000}, {ExtraBubble, 2}},
    {{Coins, 5000}, {Glowworm, 2}},
    {{Coins, 10000}, {ExtraFiveMoves, 2}, {ThreeBoosters, 1}},
    {{Coins, 4000}, {Lightning, 2}},
    {{Coins, 6000}, {ExtraBubble, 2}},
    {{Coins, 8000}, {Glowworm, 2}, {ThreeBoosters, 2}},
    {{Coins, 20000}, {ExtraFiveMoves, 1}, {RainbowBall, 1}},
};
static_assert(std::size(kPrizes) == Bingo::kStages);

const Deal kDeals[] = {
    {{{PandaBingoTicket, 20}}},
    {{{Coins, 2000}, {BlueBall, 2}}},
    {{{Coins, 50000}}, Bingo::kDealProduct},
    {{{PandaBingoTicket, 400}}},
    {{{Lightning, 2}, {ExtraBubble, 2}, {Glowworm, 2}, {ThreeBoosters, 2}}},
};

// Each line has exactly five entries, so the four corners repeat 24 to fill up. That is harmless
// to the test in lineCells(), which also drops duplicates.
constexpr int kLines[][Bingo::kSide] = {
    {0, 1, 2, 3, 4},    {5, 6, 7, 8, 9},    {10, 11, 12, 13, 14}, {15, 16, 17, 18, 19}, {20, 21, 22, 23, 24},
    {0, 5, 10, 15, 20}, {1, 6, 11, 16, 21}, {2, 7, 12, 17, 22},   {3, 8, 13, 18, 23},   {4, 9, 14, 19, 24},
    {4, 8, 12, 16, 20}, {0, 6, 12, 18, 24}, {0, 4, 20, 24, 24},  // the last one: the corners
};

// Card 1, cell 3 has its number in slot 82 + 25 + 3 = 110 and its mark in 132 + 28 = 160.
int slotOf(int first, int card, int cell) { return first + card * Bingo::kCells + cell; }

// Five numbers of each block of fifteen, anywhere on the card.
std::vector<int> dealtCard() {
    // 75 / 5 = 15, so the blocks are 1 to 15, 16 to 30 and so on up to 61 to 75.
    constexpr int block = Bingo::kNumbers / Bingo::kSide;
    std::vector<int> card;
    for (int first = 1; first <= Bingo::kNumbers; first += block) {
        std::vector<int> numbers(block);
        std::iota(numbers.begin(), numbers.end(), first);
        chance::shuffle(numbers);
        card.insert(card.end(), numbers.begin(), numbers.begin() + Bingo::kSide);
    }
    chance::shuffle(card);
    // Overwrites whichever number landed in the middle, so a card holds 24 numbers and one block
    // gives just four. As 0 occurs nowhere else, a 0 in cell 0 means that the card is not dealt
    // yet.
    card[Bingo::kFree] = 0;
    return card;
}

std::vector<int> numbersLeft() {
    const std::vector<int> drawn = Bingo::drawn();
    std::vector<int> left;
    for (int n = 1; n <= Bingo::kNumbers; ++n)
        if (std::ranges::count(drawn, n) == 0) left.push_back(n);
    return left;
}

// Every card of the stage needs a line. Without one the stage still counts as won when no number
// is left, so play() never draws from an empty list.
bool isWon() {
    for (int card = 0; card < Bingo::cards(Bingo::stage()); ++card)
        if (Bingo::lineCells(card).empty()) return numbersLeft().empty();
    return true;
}

Owed endStage() {
    const int stage = Bingo::stage();
    const Owed owed = owe(Bingo::prizes(stage));
    if (stage == Bingo::kStages - 1)
        for (const Item& prize : Bingo::grandPrize()) Owed(owed).add(prize.item, prize.count);
    // Comes after the prizes are read, as it changes the stage and clears the cards. Stage 11
    // wraps to 0.
    Bingo::stand((stage + 1) % Bingo::kStages);
    return owed;
}

}  // namespace

// Defined before deals, which is handed this object: within a file, statics are initialised in the
// order of their definitions.
TicketEvent Bingo::event("panda_bingo_config", Slots, {.period = &kEvent, .atStart = kPrice, .lessons = Guide});
const DealChain Bingo::deals{kDeals, 0, event, DealStep};

void Bingo::reset() {
    event.begin();
    stand(0);
}

int Bingo::guideFollow() { return event.get(Guide); }
void Bingo::ServerGuideIndex(int step) { event.set(Guide, step); }
// Stored from 1, returned from 0. A slot that was never written holds 0 and is clamped to the
// first stage.
int Bingo::stage() { return std::clamp(event.get(Stage), 1, kStages) - 1; }
std::vector<Item> Bingo::prizes(int stage) { return kPrizes[stage]; }
std::vector<Item> Bingo::grandPrize() { return {{Coins, 77777}, {RainbowBall, 5}, {ExtraFiveMoves, 5}}; }

void Bingo::stand(int stage) {
    event.set(Stage, stage + 1);
    event.fill(FirstDrawn, Slots - FirstDrawn, 0);
}

void Bingo::getPumpkin() {
    // The first test skips a stage that is not dealt yet. Ending a stage clears the numbers, so
    // the loop below then deals the cards of the next one.
    if (number(0, 0) != 0 && isWon()) endStage();  // what is owed is paid at once
    for (int card = 0; card < cards(stage()); ++card)
        if (number(card, 0) == 0) event.set(slotOf(FirstNumber, card, 0), dealtCard());
}

int Bingo::number(int card, int cell) { return event.get(slotOf(FirstNumber, card, cell)); }
bool Bingo::marked(int card, int cell) { return cell == kFree || event.get(slotOf(FirstMark, card, cell)) != 0; }

// The union of all complete lines, sorted and without repeats: row 0 and column 0 together give
// nine cells, as they share cell 0.
std::vector<int> Bingo::lineCells(int card) {
    std::vector<int> cells;
    for (const auto& line : kLines)
        if (std::ranges::all_of(line, [card](int cell) { return marked(card, cell); }))
            cells.insert(cells.end(), std::begin(line), std::end(line));
    std::ranges::sort(cells);
    cells.erase(std::unique(cells.begin(), cells.end()), cells.end());
    return cells;
}

std::vector<int> Bingo::drawn() {
    std::vector<int> numbers;
    for (int i = 0; i < kNumbers; ++i)
        if (const int n = event.get(FirstDrawn + i)) numbers.push_back(n);
    return numbers;
}

std::optional<BingoBall> Bingo::play() {
    getPumpkin();
    if (!event.pay(kPrice)) return {};
    const std::vector<int> left = numbersLeft();
    BingoBall ball;
    ball.number = left[static_cast<std::size_t>(chance::rand()) % left.size()];
    // The count of balls drawn so far is the free slot: with 75 left it is the first, with 5 left
    // the one at offset 70. This keeps the balls in order without a counter.
    event.set(FirstDrawn + kNumbers - static_cast<int>(left.size()), ball.number);
    for (std::size_t i = 0; i < ball.cells.size(); ++i) {
        const int card = static_cast<int>(i);
        // A card that has its line takes no more marks while the other one is still played.
        if (card >= cards(stage()) || !lineCells(card).empty()) continue;
        for (int cell = 0; cell < kCells; ++cell)
            if (number(card, cell) == ball.number) ball.cells[i] = cell;
        if (ball.cells[i] == BingoBall::kNone) continue;
        event.set(slotOf(FirstMark, card, ball.cells[i]), 1);
        ball.lines[i] = lineCells(card);
    }
    if (isWon()) {
        // Must be read before endStage(), after which stage() names the next one.
        ball.stageWon = stage();
        ball.owed = endStage();
    }
    return ball;
}

// One cell in each row and column, on both diagonals and in a corner is still open: whichever comes, completes a line.
void Bingo::standBeforeLine(int toStage) {
    // One each in rows 0 to 4 and in columns 0, 3, 4, 2 and 1. Cell 0 also blocks one diagonal and
    // the corners, cell 8 the other diagonal.
    constexpr int open[] = {0, 8, 14, 17, 21};
    stand(toStage);
    getPumpkin();
    std::vector<int> card, marks(kCells, 1), numbers;
    for (int cell = 0; cell < kCells; ++cell) card.push_back(number(0, cell));
    for (int cell : open) marks[static_cast<std::size_t>(cell)] = 0;
    marks[kFree] = 0;
    // Everything but the five open numbers counts as drawn: 70 balls, so play() can draw nothing
    // but a number that completes a line.
    for (int n = 1; n <= kNumbers; ++n)
        if (std::ranges::none_of(open, [&](int cell) { return card[static_cast<std::size_t>(cell)] == n; }))
            numbers.push_back(n);
    chance::shuffle(numbers);
    event.set(FirstDrawn, numbers);
    for (int i = 0; i < cards(toStage); ++i) {
        event.set(slotOf(FirstNumber, i, 0), card);
        event.set(slotOf(FirstMark, i, 0), marks);
        // Makes the second card look different. The swaps touch marked cells only, so the open
        // numbers stay in place and one ball completes both cards.
        std::swap(card[1], card[23]);
        std::swap(card[5], card[19]);
        std::swap(card[10], card[4]);
        std::swap(card[2], card[15]);
    }
}

bool Bingo::dailyPackWaits() {
    const double bought = settings::getDouble(kDailyPack);
    // 0 is the default and means never bought; otherwise 86400 seconds must have passed.
    return bought == 0 || getAllUneasy() - bought >= 86400;
}

void Bingo::dailyPackBought(const Sale&) { settings::setDouble(kDailyPack, getAllUneasy()); }
