/*
 * Decides and stores everything the dice puzzle does: stars turn into dice, a die brings goods or
 * a piece, and pieces complete paintings. Opening the screen settles a finished painting and
 * changes stars into dice. A roll is then charged and written down whole before it is returned, so
 * an animation that breaks off changes nothing in the record. The state lives in the slots of one
 * event record, apart from dice bought too late, which wait in a counter of their own.
 */
#include "game/dice_events/puzzle_rules.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/economy/stars.h"
#include "game/shell/stored_count.h"
#include "game/shell/values.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

const StoredCount kLateDice{"jigsaw_late_dice"};
const settings::Keys stored{{"jigsaw_config", ""}, {"jigsaw_late_dice", 0}};

using enum GameItem;

// These numbers are the places in the stored record, so a slot put in between would shift the ones
// behind it. Pieces start at 6 and take 25 places, enough for the largest painting.
enum Slot { Painting = 1, Dice, Face, Noticed, Guide, Pieces, Slots = Pieces + 25 };

constexpr Item kCoins{Coins, 2000};
// One entry for each side, in order of the face. Two of the six bring a piece, so a third of the
// rolls do on average.
constexpr Item kSidesPay[] = {{ThreeBoosters, 1}, kCoins,           {Lightning, 1},
                              {ExtraBubble, 1},   {JigsawPiece, 1}, {JigsawPiece, 1}};

const std::vector<Item> kGiftsOf[][3] = {
    {{{ExtraFiveMoves, 1}}, {{BlueBall, 2}, {RainbowBall, 1}}, {{BlueBall, 3}, {Glowworm, 1}}},
    {{{ExtraFiveMoves, 1}, {BlueBall, 2}},
     {{RainbowBall, 1}, {BlueBall, 3}},
     {{Glowworm, 1}, {RainbowBall, 2}, {ExtraFiveMoves, 2}}},
    {{{ExtraFiveMoves, 1}, {BlueBall, 2}},
     {{RainbowBall, 1}, {BlueBall, 3}, {Glowworm, 1}},
     {{RainbowBall, 2}, {ExtraFiveMoves, 2}, {Glowworm, 1}}},
};

// The division comes first and drops the rest: 37 stars make 3 * 2 = 6 dice, and 7 stars are not
// counted.
int diceFor(int stars) { return stars / CornerJigsawSubquery::kStarsForDice * CornerJigsawSubquery::kDice; }

}  // namespace

using Puzzle = CornerJigsawSubquery;

TicketEvent Puzzle::event("jigsaw_config", Slots, {.period = &kEvent, .lessons = Guide});

int PuzzleView::count() const { return static_cast<int>(std::ranges::count(pieces, true)); }

void Puzzle::reset() {
    event.begin();
    const int late = kLateDice.get();
    // Emptied as they move over, so the next period does not get them again. Four late dice make a
    // start with 2 + 4 = 6.
    kLateDice.change(-late);
    event.set(Dice, saturatedSum(kDice, late));
}

int Puzzle::playable() { return saturatedSum(dice(), diceFor(stars())); }
Plays Puzzle::plays() { return {playable(), stars() % kStarsForDice, kStarsForDice}; }

bool Puzzle::credit() {
    // Stars of a level won after the end are not added, and the caller learns it from the result.
    if (getLeftLinkage() <= 0) return false;
    event.changeMany_to_one(ClassroomStarProgress::wine_classume());
    return true;
}

int Puzzle::guideFollow() { return event.get(Guide); }
void Puzzle::ServerGuideIndex(int step) { event.set(Guide, step); }
int Puzzle::dice() { return std::max(event.get(Dice), 0); }
// A stored number out of range is brought back to 0 to 5, since it picks a side.
int Puzzle::lastFace() { return std::clamp(event.get(Face), 0, kSides - 1); }
Item Puzzle::pays(int face) { return kSidesPay[face]; }
std::vector<Item> Puzzle::gift(int painting, int which) { return kGiftsOf[painting][which]; }

PuzzleView Puzzle::view() {
    // Clamped before use, because it indexes the table of sizes. Only that painting's 9, 16 or 25
    // slots are read.
    PuzzleView now{std::clamp(event.get(Painting), 0, kPaintings - 1), {}};
    for (int i = 0; i < s_maxPiece[now.painting]; ++i) now.pieces.push_back(event.get(Pieces + i) != 0);
    return now;
}

void Puzzle::begin(int painting) {
    event.set(Painting, painting);
    // Clears all 25 slots and not just those of the old painting, so a larger one starts empty
    // too.
    event.fill(Pieces, Slots - Pieces, 0);
}

// A painting that was left complete goes on to the next one, and its last gift is the player's.
void Puzzle::settle() {
    const PuzzleView now = view();
    // The last painting stays complete for good; there is none to go on to.
    if (now.painting == kPaintings - 1 || !now.complete()) return;
    begin(now.painting + 1);
    // `now` is a copy taken before begin(), so this is still the gift of the painting that was
    // finished.
    owe(gift(now.painting, kGifts - 1)).pay();
}

void Puzzle::open() {
    settle();
    const int waiting = stars();
    event.add(Dice, diceFor(waiting));
    // Only the stars that became dice are paid: of 37, 30 go and 7 stay for the next time.
    event.pay(waiting - waiting % kStarsForDice);
}

std::optional<PuzzleRoll> Puzzle::roll() {
    settle();
    if (dice() < 1) return {};
    PuzzleRoll roll{.before = view(), .face = chance::rand() % kSides};
    const PuzzleView& now = roll.before;
    event.add(Dice, -1);
    event.set(Face, roll.face);
    roll.prize = pays(roll.face);
    // After settle() only the last painting can still be complete. Its piece sides then pay 2000
    // coins, and `notice` is set the first time this happens.
    if (roll.prize.item != JigsawPiece || now.complete()) {
        if (roll.prize.item == JigsawPiece) {
            roll.notice = event.get(Noticed) == 0;
            event.set(Noticed, 1);
            roll.prize = kCoins;
        }
        roll.won = owe({roll.prize});
        return roll;
    }
    const int all = static_cast<int>(now.pieces.size());
    // Starts at a random piece and walks on to the next missing one, from the end back to 0. If 7
    // and 8 of 9 are owned, a 7 leads to 0. The walk ends because a complete painting has been
    // dealt with above.
    roll.piece = chance::rand() % all;
    while (now.pieces[static_cast<std::size_t>(roll.piece)]) roll.piece = (roll.piece + 1) % all;
    event.set(Pieces + roll.piece, 1);
    // `now` is the view before this piece, hence the + 1: with 8 pieces of painting 1 owned, the
    // new one is the ninth and brings the second gift.
    for (int i = 0; i < kGifts; ++i)
        if (progressRewardIndex[now.painting][i] == now.count() + 1) roll.gift = oweGoods(gift(now.painting, i));
    roll.next = now.count() + 1 == all && now.painting < kPaintings - 1;
    // The record moves on at once, while the caller can still show the old painting from `before`.
    if (roll.next) begin(now.painting + 1);
    return roll;
}

void Puzzle::CloseDice(int n) {
    if (getLeftLinkage() > 0)
        event.add(Dice, n);
    else
        kLateDice.change(n);
}

void Puzzle::stand(int painting, int pieces, int dice) {
    // Clears first, then fills from piece 0 upwards; `pieces` must not exceed what the painting
    // has.
    begin(painting);
    event.fill(Pieces, pieces, 1);
    event.set(Dice, dice);
}
