/*
 * Runs a shelf of boxes, one of which gives a crown and with it the next stage, and the pass whose
 * rows those crowns open. open() takes the tickets, draws the prize and either marks the box or
 * lets winStage() pay the stage, add a crown and fill the next shelf. The pass keeps its state in
 * the same record: crowns decide how many rows are reached, and two counters how many of them have
 * been taken. Closing a pass works from these values, so prizes are listed before anything is set
 * back.
 */
#include "game/board_events/open_box.h"

#include "engine/chance.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "game/economy/purchases.h"

#include <algorithm>

using namespace engine;

namespace {

const settings::Keys stored{{"open_box_config", ""}};

using enum GameItem;

// Positions in the stored record: a changed order would misread what players have stored. FirstBox
// stays last, since the slots of all boxes follow it.
enum Slot { Step = 1, Crowns, Stage, Pass, Guide, GoldTaken, FreeTaken, NextPass, FirstBox };

constexpr int kBoxesOfStage[] = {2, 3, 3, 4, 4, 5, 5, 6, 6, 6, 7, 7, 7, 8, 8, 8, 8, 8, 8, 8};

constexpr std::array<Item, 2> kStagePrizes[] = {
    {{{Coins, 2000}, {Lightning, 1}}},      {{{Coins, 2000}, {ExtraBubble, 1}}},
    {{{Coins, 2000}, {Glowworm, 1}}},       {{{Coins, 2000}, {ThreeBoosters, 1}}},
    {{{Coins, 3000}, {Lightning, 1}}},      {{{Coins, 3000}, {ExtraBubble, 1}}},
    {{{Coins, 3000}, {Glowworm, 1}}},       {{{Coins, 3000}, {ThreeBoosters, 1}}},
    {{{ExtraFiveMoves, 1}, {BlueBall, 2}}}, {{{Coins, 6000}, {BlueBall, 2}}},
    {{{RainbowBall, 1}, {BlueBall, 2}}},    {{{Coins, 6000}, {BlueBall, 2}}},
    {{{Coins, 6000}, {Lightning, 1}}},      {{{ExtraFiveMoves, 1}, {ExtraBubble, 1}}},
    {{{Coins, 6000}, {Glowworm, 1}}},       {{{RainbowBall, 1}, {ThreeBoosters, 1}}},
    {{{Coins, 6000}, {Lightning, 1}}},      {{{ExtraFiveMoves, 1}, {ExtraBubble, 1}}},
    {{{Coins, 6000}, {Glowworm, 1}}},       {{{RainbowBall, 1}, {ThreeBoosters, 1}}},
};
// Both tables are indexed by the stage, so a new stage needs an entry in each.
static_assert(std::size(kStagePrizes) == LayerOpenModem::kStages &&
              std::size(kBoxesOfStage) == LayerOpenModem::kStages);

// Row 0 opens with the first crown. Both lists are indexed by the same row.
constexpr Item kFree[] = {{OpenBoxTicket, 2}, {Lightning, 1}, {Coins, 1000}, {ExtraBubble, 1},   {BlueBall, 1},
                          {OpenBoxTicket, 2}, {Glowworm, 1},  {Coins, 1000}, {ThreeBoosters, 1}, {BlueBall, 1}};
constexpr Item kGold[] = {{OpenBoxTicket, 5}, {Lightning, 1}, {Coins, 5000}, {ExtraBubble, 1},   {ExtraFiveMoves, 1},
                          {OpenBoxTicket, 5}, {Glowworm, 1},  {Coins, 5000}, {ThreeBoosters, 1}, {RainbowBall, 1}};
static_assert(std::size(kFree) == BoxPass::kRows && std::size(kGold) == BoxPass::kRows);

int drawn() { return chance::rand() % 100; }

int countBoxes(LayerOpenModem::Box state) {
    int count = 0;
    for (int i = 0; i < LayerOpenModem::kBoxes; ++i) count += LayerOpenModem::box(i) == state;
    return count;
}

// The fewer boxes are left, the likelier; the last one always has it, and so has that of the first lesson.
bool holdsCrown() {
    // The step of the lessons at which the opened box has the crown for certain.
    constexpr int lessonWithCrown = 3;
    // The box being opened still counts as closed here, so 1 means that it is the last.
    const int left = countBoxes(LayerOpenModem::Box::Closed), luck = drawn();
    if (left == 1 || LayerOpenModem::guideFollow() == lessonWithCrown) return true;
    // Of 100 rolls, 54 win with two boxes left, 44 with three and 15 with four. With more than
    // four there is no crown outside the lesson.
    return (left == 2 && (luck < 40 || luck > 85)) || (left == 3 && (luck < 30 || luck > 85)) ||
           (left == 4 && luck < 15);
}

Item coinsWithCrown() {
    const int luck = drawn();
    return {Coins, luck < 50 ? 1000 : luck < 90 ? 2000 : 4000};
}

Item prizeOfBox() {
    // One roll decides both: 80 to 99 is a ball, below that 40 rolls give 300 coins, 30 give 500
    // and 10 give 1,000.
    const int luck = drawn();
    if (luck >= 80) return {BlueBall, 1};
    return {Coins, luck < 40 ? 300 : luck < 70 ? 500 : 1000};
}

// Stores 1 for each box the stage has and 0 for the other places; box() reads these numbers back
// as a Box. The price starts at one ticket again.
void fillShelf(int stage) {
    TicketEvent& event = LayerOpenModem::event;
    event.set(Stage, stage);
    event.set(Step, 1);
    for (int i = 0; i < LayerOpenModem::kBoxes; ++i) event.set(FirstBox + i, i < kBoxesOfStage[stage]);
}

// The stage is read first, because fillShelf() overwrites it. After the last stage next is 0,
// which brings the pay for all crowns and starts over.
void winStage(BoxOpened& opened) {
    const int stage = LayerOpenModem::stage(), next = (stage + 1) % LayerOpenModem::kStages;
    opened.stagePrizes = LayerOpenModem::stagePrizes(stage);
    for (const Item& prize : opened.stagePrizes) opened.owed.add(prize.item, prize.count);
    opened.allCrowns = next == 0;
    if (opened.allCrowns) opened.owed.add(Coins, LayerOpenModem::kAllCrownsPay);
    LayerOpenModem::changeOpenBoxDesign(1);
    fillShelf(next);
}

}  // namespace

TicketEvent LayerOpenModem::event("open_box_config", 17, {.period = &kEvent, .atStart = 2, .lessons = Guide});

void LayerOpenModem::reset() {
    // These three are worked out from the record, so they are read before begin(); the new state
    // of the pass is written after it.
    const Sale golden = BoxPass::shown(BoxPass::product());
    const BoxPass::State next = BoxPass::next();
    const bool paid = BoxPass::paid();
    event.begin();
    event.set(Pass, next);
    fillShelf(0);
    endSale(golden, paid);
}

void LayerOpenModem::bringHome() {
    if (!BoxPass::paid()) return;
    const Sale golden = BoxPass::shown(BoxPass::product());
    // Set after the list was made, or the list would be empty. From now on these rows count as
    // taken, and reset() doesn't find them again.
    event.set(GoldTaken, std::max(BoxPass::goldTaken(), BoxPass::reached()));
    endSale(golden, true);
}

// Stage 3 has four boxes: with one left closed, boxes 1 to 3 are opened and the step rises from 1
// to 4, as if they had been played.
void LayerOpenModem::stand(int stage, int closed) {
    fillShelf(stage);
    event.set(Crowns, stage);
    for (int i = closed; i < kBoxesOfStage[stage]; ++i) {
        event.set(FirstBox + i, static_cast<int>(Box::Opened));
        event.change(Step, 1);
    }
}

// With nothing closed, a shelf without opened boxes was never filled and is filled now; one with
// opened boxes counts as won.
void LayerOpenModem::mend() {
    if (countBoxes(Box::Closed) > 0) return;
    if (countBoxes(Box::Opened) == 0) return fillShelf(stage());
    BoxOpened last;
    winStage(last);
}

// Each box of a stage costs one ticket more than the one before.
int LayerOpenModem::BusinessLevelNeededTicket() {
    constexpr int beyond = 10;
    const int step = event.get(Step);
    return step > kBoxes ? beyond : std::max(1, step);
}

// Spends the tickets in thought, at a price that rises by one and starts again after kBoxes. Ten
// tickets at step 3 pay for 3 and 4: two boxes are ready, 3 tickets are left and the next box
// costs 5.
Plays LayerOpenModem::plays() {
    Plays now{0, event.tickets(), std::max(1, event.get(Step))};
    if (now.cost > kBoxes) now.cost = 1;
    while (now.rest >= now.cost) {
        now.rest -= now.cost;
        now.cost = now.cost % kBoxes + 1;
        ++now.ready;
    }
    return now;
}

LayerOpenModem::Box LayerOpenModem::box(int index) { return static_cast<Box>(event.get(FirstBox + index)); }
int LayerOpenModem::stage() { return std::clamp(event.get(Stage), 0, kStages - 1); }
std::array<Item, 2> LayerOpenModem::stagePrizes(int stage) { return kStagePrizes[stage]; }

// The index must be below kBoxes, as it is turned straight into a slot. A box that isn't closed is
// refused before any ticket is paid.
std::optional<BoxOpened> LayerOpenModem::open(int index) {
    const int price = BusinessLevelNeededTicket();
    if (box(index) != Box::Closed || !event.pay(price)) return {};
    BoxOpened opened;
    opened.box = index;
    opened.crown = holdsCrown();
    opened.prize = opened.crown ? coinsWithCrown() : prizeOfBox();
    // Must come before winStage(), which adds the prizes of the stage to it.
    opened.owed = owe({opened.prize});
    if (opened.crown) {
        // The box with the crown isn't marked: the whole shelf is replaced.
        winStage(opened);
    } else {
        event.set(FirstBox + index, static_cast<int>(Box::Opened));
        event.change(Step, 1);
    }
    return opened;
}

int LayerOpenModem::guideFollow() { return event.get(Guide); }
void LayerOpenModem::ServerGuideIndex(int step) { event.set(Guide, step); }
int LayerOpenModem::crowns() { return event.get(Crowns); }
// Changes the number of crowns: 0 clears them, any other number is added, and a negative one takes
// some away.
void LayerOpenModem::changeOpenBoxDesign(int n) { n == 0 ? event.set(Crowns, 0) : event.add(Crowns, n); }

// --- the Crown Pass ---

namespace {
TicketEvent& record() { return LayerOpenModem::event; }
}  // namespace

BoxPass::State BoxPass::state() { return static_cast<State>(std::clamp(record().get(Pass), 0, int{Done})); }
// The higher state wins, so a purchase that is reported again can't set the pass back.
void BoxPass::setBuy(State bought) {
    record().set(Pass, std::max(state(), bought));
    notify::post("crown_pass_bought");
}

// Once no time is left, the purchase counts for the coming period: the old pass is closed first,
// while its rows can still be listed, and NextPass keeps the purchase for next(). During the
// period it buys the pass on offer.
void BoxPass::buyNext(const Sale& sale) {
    if (LayerOpenModem::getLeftLinkage() <= 0) {
        const State bought = sale.product == kSecond ? SecondBought : Bought;
        endSale(shown(product()), paid());
        for (int nothing : {int{Crowns}, int{GoldTaken}, int{FreeTaken}}) record().set(nothing, 0);
        record().set(NextPass, bought);
        record().set(Pass, bought);
    } else if (offered()) {
        setBuy(state() == Offered ? Bought : SecondBought);
    }
}

// A pass bought ahead goes first. A paid one that has not reached a row yet is kept for the new
// period, so the purchase isn't lost.
BoxPass::State BoxPass::next() {
    if (const int bought = record().get(NextPass); bought != 0) return static_cast<State>(bought);
    return paid() && reached() == 0 ? state() : Offered;
}

// One is added for the second pass, so the two of a period have different numbers.
int BoxPass::period() {
    return ActivitiesImmutableControl::MetalEndTime(LayerOpenModem::kEvent.type) + (state() >= SecondOffered);
}

// Lists the golden prizes that are reached but not taken: with 2 taken and 5 reached, rows 2 to 4.
Sale BoxPass::shown(int product) {
    Sale sale{.product = product};
    for (int row = goldTaken(); row < reached(); ++row) sale.opens.push_back(goldPrize(row));
    sale.opens = summed(sale.opens);
    return sale;
}

// Crowns beyond the last row don't count here but stay stored for the second pass.
int BoxPass::reached() { return std::min(LayerOpenModem::crowns(), kRows); }
int BoxPass::freeTaken() { return record().get(FreeTaken); }
int BoxPass::goldTaken() { return record().get(GoldTaken); }

// Free prizes wait without a purchase, golden ones only once the pass is bought.
bool BoxPass::waits() {
    if (state() == Done) return false;
    return freeTaken() < reached() || (!offered() && goldTaken() < reached());
}

Item BoxPass::freePrize(int row) { return kFree[row]; }

// The second pass pays double: row 0 gives 10 tickets instead of 5. Prizes must therefore be
// listed before the state changes.
Item BoxPass::goldPrize(int row) {
    const bool twice = state() >= SecondOffered;
    return {kGold[row].item, kGold[row].count * (twice ? 2 : 1)};
}

std::vector<Item> BoxPass::allGold() {
    std::vector<Item> prizes;
    for (int row = 0; row < kRows; ++row) prizes.push_back(goldPrize(row));
    return summed(prizes);
}

// The rows are marked as taken here, so the caller has to hand out what it gets.
std::vector<Item> BoxPass::takeFree() {
    std::vector<Item> taken;
    for (int row = freeTaken(); row < reached(); ++row) taken.push_back(freePrize(row));
    if (!taken.empty()) record().set(FreeTaken, reached());
    return taken;
}

std::vector<Item> BoxPass::takeAll() {
    if (!paid()) return {};
    std::vector<Item> taken = takeFree();
    for (int row = goldTaken(); row < reached(); ++row) taken.push_back(goldPrize(row));
    record().set(GoldTaken, std::max(goldTaken(), reached()));
    // An empty list ends here too, so a pass whose rows were all taken earlier doesn't move on.
    if (goldTaken() < kRows || taken.empty()) return taken;
    if (state() == SecondBought) {
        record().set(Pass, Done);
        return taken;
    }
    // The first pass uses up ten crowns and the rest carry over: from 12 crowns, 2 remain and open
    // two rows of the second pass at once.
    LayerOpenModem::changeOpenBoxDesign(-kRows);
    record().set(GoldTaken, 0);
    record().set(FreeTaken, 0);
    record().set(Pass, SecondOffered);
    return taken;
}
