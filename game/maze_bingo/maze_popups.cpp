/*
 * Holds the pop-ups of a maze run: the choice at the gate, the sleeping panda, the opening of
 * pumpkins, the stash, and the plain notices and shop. Each reads its state from Maze when it
 * opens, and its buttons call Maze first and animate afterwards, so a reward is settled before it
 * is seen to fly. Results go back to the caller through callbacks, while purchases come in through
 * the goods_bought notice. The list at the end opens each of them in prepared states.
 */
#include "game/maze_bingo/maze_popups.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/packs.h"
#include "game/economy/purchases.h"
#include "game/maze_bingo/maze_states.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

using Maze = LayerHotelMaze;

constexpr Frames kShakes{12, 60};  // a pumpkin, until its prizes lie there

// What was found in this run, or the panda, when that is nothing.
std::vector<Node*> showFinds(Node& root) {
    // The returned icons stand for these goods; takeHome() later lets them fly from where they are
    // shown.
    const std::vector<Item> finds = Maze::finds();
    part(root, "nothing")->setVisible(finds.empty());
    return showGoods(root, finds);
}

}  // namespace

// Levels count from 0 inside and from 1 on the screen.
std::string mazeLevelName() { return textOf("panda_maze:level") + " " + std::to_string(Maze::level() + 1); }

// --- at the gate ---

bool LayerMixupMazeLevelAdl::init(const Answers& answers) {
    if (!open("maze/gate.csb")) return false;
    answers_ = answers;
    const int level = Maze::level();
    // After the last level there is nowhere to go on to: that button goes, the question changes,
    // and taking home moves to the middle of the board.
    const bool last = level == Maze::kLevels - 1;
    bind<ItemCoinsWrite_only>(*part("coins"));
    finds_ = Maze::finds();
    icons_ = showFinds(*root_);
    text("gate", textOf("panda_maze:gate") + " " + std::to_string(level + 1));
    text("go_on/amount", "+" + grouped(Maze::coinsFor(level)));
    part("go_on")->setVisible(!last);
    if (last) text("question", BorderLongStringToTeach(textOf("panda_maze:finds_say"), 2));
    if (last) part("take_home")->setX(part("board")->size().width / 2);
    button("take_home", touch::whenMeant([this] { takeHome(); }));
    button("go_on", touch::whenMeant([this] { goOn(); }));
    return true;
}

void LayerMixupMazeLevelAdl::takeHome() {
    decided();
    // Collected before anything flies. When there is nothing to collect, the pop-up closes and
    // tookHome is not called.
    const auto home = Maze::collect();
    if (!home) return close();
    constexpr float setsOff = 0.3f, step = 0.12f;  // they fly on when this has gone
    // The prizes fly in the parent, since nodes inside this pop-up would vanish with it.
    flyFrom(*parent(), icons_, home->finds.goods, home->finds.owed, {.step = step, .fades = true});
    // The wait grows with the number of prizes so that each has set off: five take 0.3 + 5 * 0.12
    // = 0.9 seconds.
    after(setsOff + step * static_cast<float>(icons_.size()), [this, stashed = home->stashed] {
        close();
        answers_.tookHome(stashed);
    });
}

void LayerMixupMazeLevelAdl::goOn() {
    // Without a next board the pop-up still closes, but wentOn is not called.
    const auto next = Maze::goOn();
    close();
    if (next) answers_.wentOn(*next);
}

// --- out of moves ---

bool LayerPandaRubHard::init(std::function<void()> answered) {
    if (!open("maze/asleep.csb", Manner{.opens = "ob_man_palace"})) return false;
    showFinds(*root_);
    text("level", mazeLevelName());
    text("revive/price", std::to_string(Maze::reviveCost()));
    button("revive", touch::whenMeant([this, answered] {
               // When the revival is refused, the shop opens and this pop-up stays beneath it, so
               // the player can try again after buying or still give up.
               if (!Maze::revive()) {
                   mazeShop(*parent());
                   return;
               }
               close();
               answered();
           }));
    button("give_up", touch::whenMeant([this, answered] {
               Maze::giveUp();
               close();
               // Both buttons give the same answer; the caller has to look at Maze to learn which
               // way it went.
               answered();
           }));
    notify::observe(*this, "goods_bought", [this] { ScheduleDisplay(); });
    // The count is also read twice a second, for tickets that change without a purchase. The call
    // below fills it in right away.
    every(0.5f, "ScheduleDisplay", [this](float) { ScheduleDisplay(); });
    ScheduleDisplay();
    return true;
}

void LayerPandaRubHard::ScheduleDisplay() { text("tickets/Text", grouped(Maze::event.tickets())); }

// --- a pumpkin ---

bool LayerInnerMazeWrapper::init() {
    // Opened before the layout, so that no pop-up appears when there is no pumpkin left.
    OwedGoods opened = Maze::openPumpkin();
    if (!opened || !open("maze/pumpkin.csb", Manner{.opens = "ob_edg_worker"})) return false;
    bind<ItemCoinsWrite_only>(*part("coins"));
    // This is the number on the label, kept to notice when the real count moves away from it.
    planks_ = Maze::planks();
    text("planks/Text", grouped(planks_));
    button("take", [this] {
        decided();
        // take() returns how long the prizes fly, and the pop-up stays open until they have
        // arrived.
        after(take(), [this] { close(); });
    });
    button("next", [this] { takeAndOpen(); });
    show(std::move(opened));
    return true;
}

void LayerInnerMazeWrapper::show(OwedGoods opened) {
    // Kept whole, because take() needs both the goods to show and what is owed for them.
    opened_ = std::move(opened);
    icons_ = showGoods(*root_, opened_.goods);
    // take() fades the tiles out, so they have to be made solid again for the next pumpkin.
    for (std::size_t i = 0; i < icons_.size(); ++i) part(numbered("tile", i))->setOpacity(255);
    const int left = Maze::pumpkins();
    part("next")->setVisible(left > 0);
    // With more pumpkins left the button makes room for its neighbour; otherwise it stands alone.
    part("take")->setX(part(left > 0 ? "take_left" : "take_alone")->position().x);
    text("left/Text", "x" + std::to_string(left));
    part("left")->setVisible(left > 0);
}

float LayerInnerMazeWrapper::take() {
    const Vec2 planks = part("planks/icon")->worldPosition();
    const auto to = [planks](GameItem item) {
        // Planks go to their own counter in this pop-up; the other goods share the end point of
        // the coins.
        return item == GameItem::PandaMazeCounter26 ? planks : ItemCoinsWrite_only::endPos;
    };
    const PrizeFlight flight{.step = 0.12f, .to = to, .fades = true};
    const float seconds = flight.seconds(flyFrom(*parent(), icons_, opened_.goods, opened_.owed, flight));
    // Emptied once handed over, so the same prizes cannot be sent off a second time.
    opened_ = {};
    for (std::size_t i = 0; i < icons_.size(); ++i)
        part(numbered("tile", i))->run(sequence({delay(0.2f), fadeOut(0.2f)}));
    every(0.1f, "planks", [this](float) {
        // The label is rewritten only when the count has changed, so it climbs as planks are
        // booked.
        if (planks_ == Maze::planks()) return;
        planks_ = Maze::planks();
        text("planks/Text", grouped(planks_));
    });
    return seconds;
}

void LayerInnerMazeWrapper::takeAndOpen() {
    // The next pumpkin is opened before the current prizes leave. If there is none, everything
    // stays as it was.
    OwedGoods next = Maze::openPumpkin();
    if (!next) return;
    // Both buttons are hidden for the half second in which nothing new lies there, so a quick
    // second press cannot open or take again.
    part("next")->setVisible(false);
    part("take")->setVisible(false);
    constexpr float leaves = 0.5f;  // the next one comes while the prizes fly
    take();
    after(leaves, [this, next = std::move(next)] {
        playSoundHit("ob_edg_worker", false);
        timeline_->play(kShakes.first, kShakes.last, false);
        // show() decides about the next button but only moves this one, so it has to be brought
        // back here.
        part("take")->setVisible(true);
        show(next);
    });
}

// --- the stash ---

bool LayerDefineMazeCollectionStash::init() {
    if (!open("maze/stash.csb")) return false;
    showGoods(*root_, packOf(kFull)->goods);
    // Asked anew at each use: the stash may fill while the pop-up is open, and the button must
    // then sell the full pack.
    const auto product = [] { return Maze::stashFull() ? kFull : kHalfFull; };
    button("buy", [product] { buy(product()); });
    greyUnlessForSale(*part<Button>("buy"), [product] { return shownNow(product()); });
    notify::observe(*this, "goods_bought", [this] { ScheduleDisplay(); });
    ScheduleDisplay();
    return true;
}

void LayerDefineMazeCollectionStash::ScheduleDisplay() {
    const int stash = Maze::stash();
    // Below half there is nothing to sell, and the label falls back to a fixed price.
    const bool sells = Maze::stashHalfFull() || Maze::stashFull();
    part<Bar>("bar")->setPercent(percentOf(stash, Maze::kStash));
    text("progress", outOf(stash, Maze::kStash));
    text("buy/Text", !sells ? "$9.99" : packOf(Maze::stashFull() ? kFull : kHalfFull)->price);
    // A stash of 4 shows pumpkins 0 to 3.
    for (int i = 0; i < Maze::kStash; ++i) part(numbered("pumpkin", i))->setVisible(i < stash);
}

// --- those that tell, sell and thank ---

Node* mazeHelp(Node& map) { return ::show<EventNotice>(map, "maze_help", EventPage{.layout = "maze/help.csb"}); }

Node* mazeShop(Node& map) {
    // Static, so the list outlives this call for a shop that keeps looking at it.
    static constexpr int products[] = {66, 67, 68, 69};
    return ::show<EventShop>(map, "maze_shop", EventPage{.layout = "maze/shop.csb"}, products);
}

EventPage mazeBought(const std::vector<Item>& goods) { return {.layout = "maze/bought.csb", .goods = goods}; }

std::vector<ScreenNeeds> mazePopUps() {
    const auto gate = [](Node& parent) -> Node* {
        // The answers do nothing here, as no garden is waiting behind the pop-up.
        return ::show<LayerMixupMazeLevelAdl>(
            parent, LayerMixupMazeLevelAdl::kName,
            LayerMixupMazeLevelAdl::Answers{.tookHome = [](int) {}, .wentOn = [](const MazeBoard&) {}});
    };
    const auto asleep = [](Node& parent) -> Node* {
        return ::show<LayerPandaRubHard>(parent, LayerPandaRubHard::kName, [] {});
    };
    const auto stashed = [](int pumpkins) {
        return [=] {
            // The run is set up first, since the stash is then changed by an amount and not set to
            // one.
            mazeRuns(0)();
            Maze::changeNationalStashCount(pumpkins);
        };
    };
    const auto bought = [](Node& parent) -> Node* {
        return ::show<EventNotice>(parent, "maze_bought", mazeBought(packOf(69)->goods));
    };
    return {
        {.screen = LayerMixupMazeLevelAdl::kName,
         .open = gate,
         .close = "",
         .states = {{"first", mazeAtGate(0, 2)}, {"last", mazeAtGate(2, 6)}, {"empty", mazeAtGate(0, 0)}}},
        {.screen = LayerPandaRubHard::kName,
         .open = asleep,
         .close = "give_up",
         .states = {{"first", mazeAsleep(0, 0, 3)}, {"second", mazeAsleep(1, 2, 3)}, {"last", mazeAsleep(2, 6, 40)}}},
        {.screen = LayerInnerMazeWrapper::kName,
         .open = [](Node& parent) -> Node* {
             return ::show<LayerInnerMazeWrapper>(parent, LayerInnerMazeWrapper::kName);
         },
         .close = "",
         .states = {{"last", mazeRuns(1)}, {"more", mazeRuns(7)}}},
        {.screen = LayerDefineMazeCollectionStash::kName,
         .open = [](Node& parent) -> Node* {
             return ::show<LayerDefineMazeCollectionStash>(parent, LayerDefineMazeCollectionStash::kName);
         },
         .states = {{"few", stashed(4)}, {"half", stashed(8)}, {"full", stashed(12)}}},
        {.screen = "maze_help", .open = mazeHelp},
        {.screen = "maze_shop", .open = mazeShop, .states = {{"open", mazeRuns(0)}}},
        {.screen = "maze_bought", .open = bought, .close = "confirm"}};
}
