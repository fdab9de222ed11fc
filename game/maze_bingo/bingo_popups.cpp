/*
 * Builds the pages around the bingo: help, shop, thanks, grand prize and the chain of deals. The
 * chain's page holds a shown_ of its own beside the stored step; when the two differ, follow()
 * ticks off the old row and ScheduleDisplay() then catches up with the record. While moves_ is
 * set, neither a tap nor the poll starts anything. The grand prize leads on to a second page
 * before the caller's callback runs. bingoRuns() puts the record into a chosen state, so that
 * bingoPopUps() can list each page with the states it is pictured in.
 */
#include "game/maze_bingo/bingo_popups.h"

#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/packs.h"
#include "game/economy/purchases.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

using Bingo = LayerPrimaryBingo;

// The stored step is not wrapped, so this count is the divisor that turns it into a row.
int deals() { return static_cast<int>(Bingo::deals.deals.size()); }

Node* anew(Node& map, std::function<void()> then) {
    return show<EventNotice>(map, "bingo_anew", EventPage{.layout = "bingo/anew.csb", .gone = std::move(then)});
}

}  // namespace

// --- the chain of deals ---

bool SciencePandaBingoBusy::init() {
    if (!open("bingo/deals.csb")) return false;
    bind<ItemCoinsWrite_only>(*part("coins"));
    // Called once by hand to fill the text, then again every tenth of a second, so tickets that
    // arrive while the page is open show up.
    const auto count = [this](float) { text("tickets/Text", grouped(Bingo::event.tickets())); };
    count(0);
    every(0.1f, "tickets", count);
    for (int i = 0; i < deals(); ++i) {
        // The buttons carry no index: just the current row's button is visible, and BusyReward()
        // asks the chain which deal is due.
        const std::string take = numbered("deal", i) + "/take";
        button(take, [this] { BusyReward(); });
        if (const int product = Bingo::deals.deals[static_cast<std::size_t>(i)].product; product != 0)
            greyUnlessForSale(*part<Button>(take), [product] { return shownNow(product); });
    }
    // buy() leaves BusyReward() without a call to follow(), so a step that has moved on after a
    // purchase is noticed here. The tick waits until nothing covers the page, or it would play
    // unseen.
    every(0.25f, "follow", [this](float) {
        if (!moves_ && shown_ != Bingo::deals.step() && !isCovered(*stage::scene(), this)) follow();
    });
    ScheduleDisplay();
    return true;
}

// Takes any step, wrapped or not: with five deals, step 7 gives "deal2".
Node& SciencePandaBingoBusy::row(int step) { return *part(numbered("deal", step % deals())); }

void SciencePandaBingoBusy::ScheduleDisplay() {
    shown_ = Bingo::deals.step();
    // Step 7 gives 2: rows 0 and 1 are done, 2 can be taken, 3 and 4 are locked. Step 10 gives 0,
    // which clears every tick and starts the next round.
    const int now = shown_ % deals();
    for (int i = 0; i < deals(); ++i) {
        Node& look = row(i);
        const Deal& deal = Bingo::deals.deals[static_cast<std::size_t>(i)];
        const auto icons = showGoods(look, deal.goods);
        if (i == now) icons_ = icons;
        ::part(look, "frame")->setVisible(i == now);
        ::part(look, "take")->setVisible(i == now);
        ::part(look, "lock")->setVisible(i > now);
        ::part(look, "done")->setVisible(i < now);
        ::part(look, "goods")->setOpacity(i < now ? 110 : 255);
        setTeamworkString(::part<Label>(look, "take/Text"),
                          deal.product == 0 ? textOf("free") : packOf(deal.product)->price);
    }
}

void SciencePandaBingoBusy::BusyReward() {
    const int step = Bingo::deals.step();
    // A step that differs from shown_ still has its tick to come; taking now would pay for a deal
    // the player does not see yet.
    if (moves_ || step != shown_) return;
    if (const int product = Bingo::deals.at(step).product; product != 0) return buy(product);
    const OwedGoods taken = Bingo::deals.take();
    if (!taken) return;
    const auto purse = [tickets = part("tickets/icon")->worldPosition()](GameItem item) {
        return item == GameItem::PandaBingoTicket ? tickets : ItemCoinsWrite_only::endPos;
    };
    // Must come before follow(), whose delayed ScheduleDisplay() replaces icons_ with those of the
    // next deal.
    flyFrom(*parent(), icons_, taken.goods, taken.owed, {.to = purse});
    follow();
}

void SciencePandaBingoBusy::follow() {
    constexpr float ticked = 0.45f, allTicked = 1;
    moves_ = true;
    Node& look = row(shown_);
    ::part(look, "take")->setVisible(false);
    ::part(look, "goods")->setOpacity(110);
    Node* tick = ::part(look, "done");
    tick->run(sequence({show(), scaleTo(0, 0.2f), ease(Ease::BackOut, scaleTo(0.3f, 1))}));
    // The tick itself takes 0.3 seconds, so both waits outlast it. After the fifth deal (shown_ 4,
    // 5 % 5 = 0) the pause is longer, for all ticks to be seen together before they vanish.
    after((shown_ + 1) % deals() == 0 ? allTicked : ticked, [this] {
        moves_ = false;
        playSoundHit("wonder_deal_unlock", false);
        // Moves shown_ to the stored step, so row(shown_) in the next statement is already the new
        // row.
        ScheduleDisplay();
        ::part(row(shown_), "take")->run(sequence({scaleTo(0, 0.3f), ease(Ease::BackOut, scaleTo(0.3f, 1))}));
    });
}

// --- those that tell, sell and thank ---

Node* bingoHelp(Node& map) { return show<EventNotice>(map, "bingo_help", EventPage{.layout = "bingo/help.csb"}); }

Node* bingoShop(Node& map) {
    // Static, so the array outlives this call, whatever the page keeps of it.
    static constexpr int products[] = {78, 79, 80};
    return show<EventShop>(
        map, "bingo_shop",
        EventPage{.layout = "bingo/shop.csb", .texts = {{"pack1/per_day", textOf("bingo:per_day") + ": 1"}}}, products);
}

Node* bingoGrandPrize(Node& map, const Owed& owed, std::function<void()> then) {
    // The map may be gone by the time the page closes, hence a handle and not a reference. In that
    // case neither the second page nor then runs.
    const auto next = [then = std::move(then), on = Handle<Node>(&map)] {
        if (on) anew(*on.get(), then);
    };
    return show<EventPrize>(map, "bingo_grand_prize",
                            EventPage{.layout = "bingo/grand_prize.csb", .goods = Bingo::grandPrize(), .gone = next},
                            owed);
}

EventPage bingoBought(const std::vector<Item>& goods) { return {.layout = "bingo/bought.csb", .goods = goods}; }

std::function<void()> bingoRuns(int tickets, std::function<void()> then) {
    // The order matters: reset() begins the event afresh, so lessons and the caller's own state
    // come after it, and the tickets come last to have the final word on the count.
    return [=] {
        constexpr int lessonsDone = 5;
        Bingo::kEvent.beganAnHourAgo();
        Bingo::reset();
        Bingo::ServerGuideIndex(lessonsDone);
        if (then) then();
        Bingo::event.letHave(tickets);
    };
}

std::vector<ScreenNeeds> bingoPopUps() {
    // Writes the step straight into its slot. Step 2 is the deal with a product, and 9 is the last
    // of the second round (9 % 5 = 4).
    const auto dealsAt = [](int step) { return bingoRuns(0, [step] { Bingo::event.set(Bingo::deals.slot, step); }); };
    return {
        {.screen = "bingo_help", .open = bingoHelp},
        {.screen = "bingo_shop",
         .open = bingoShop,
         .states = {{"open", bingoRuns(0)}, {"bought", bingoRuns(0, [] { Bingo::dailyPackBought({}); })}}},
        {.screen = "bingo_grand_prize",
         .open = [](Node& on) { return bingoGrandPrize(on, owe(Bingo::grandPrize()), {}); },
         .close = ""},
        {.screen = "bingo_anew", .open = [](Node& on) { return anew(on, {}); }, .close = "confirm"},
        {.screen = "bingo_bought",
         .open = [](Node& on) { return show<EventNotice>(on, "bingo_bought", bingoBought(packOf(80)->goods)); },
         .close = "confirm"},
        {.screen = SciencePandaBingoBusy::kName,
         .open = [](Node& on) -> Node* { return show<SciencePandaBingoBusy>(on, SciencePandaBingoBusy::kName); },
         .states = {{"new", dealsAt(0)}, {"for_money", dealsAt(2)}, {"last", dealsAt(9)}}},
    };
}
