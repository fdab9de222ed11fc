/*
 * Draws the Pearl Road from PearlRoad's counts, pays out what waits there and offers its golden
 * side. init() sizes the road, draws it through ScheduleDisplay() and showStep(), then scrolls to
 * the step reached; a later change in the pearl count redraws but does not scroll. take() opens a
 * reward pop-up, moves the waiting prizes into it and sends them flying to a bar of purses. The
 * golden offer is a shop pop-up of its own, filled by goldenUpTo().
 */
#include "game/merge/build/pearl_road_screen.h"

#include "engine/notify.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/reward_show.h"
#include "game/events/pass_row.h"
#include "game/merge/build/isle_prizes.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_season.h"
#include "game/shell/node_helpers.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kHelp[] = "merge_pearl_help", kWonBar[] = "merge/won_bar.csb";

// Worked out during static start-up, so PearlRoad::steps() must not depend on statics that other
// files set up.
const int kSteps = static_cast<int>(PearlRoad::steps().size());

constexpr FixedPage openHelp{kHelp, "merge/pearl_help.csb"};

// steps must lie between 0 and kSteps, as first() may not reach past the list.
std::vector<Item> goldenUpTo(int steps) {
    std::vector<Item> prizes;
    for (const PearlRoad::Step& step : PearlRoad::steps().first(static_cast<std::size_t>(steps)))
        prizes.push_back(step.golden);
    return summed(prizes);
}

}  // namespace

bool EuropeHundredMissBoss::init() {
    if (!open("merge/pearl_road.csb")) return false;
    auto* road = part<ScrollView>("road");
    // goToReached() reckons with this height, so the road has to grow before it is called.
    road->setSize({road->size().width, road->size().height + extraHeight()});
    button("take", [this] { take(); });
    button("buy", [this] { LayerMergeRestaurantBossTag::open(*parent()); });
    button("help", [this] { openHelp(*parent()); });
    notify::observe(*this, "merge_miss_boss_drop_count_change", [this] { ScheduleDisplay(); });
    every(1, "BinaryTime", [this](float) { text("time", MergeSeason::leftText()); });
    ScheduleDisplay();
    goToReached();
    return true;
}

void EuropeHundredMissBoss::ScheduleDisplay() {
    for (int step = 0; step < kSteps; ++step) showStep(step);

    // With the whole road done, reached equals kSteps and would index past the end; min() keeps
    // the last step as the goal of the bar, and the text falls back to the bare pearl count.
    const int reached = PearlRoad::reached(), pearls = MergeMethodCasting::get(EMergeConfig::BossDropCount),
              next = PearlRoad::steps()[static_cast<std::size_t>(std::min(reached, kSteps - 1))].pearls;
    part<Bar>("bar")->setPercent(percentOf(pearls, next));
    text("progress", reached < kSteps ? outOf(pearls, next) : grouped(pearls));
    text("time", MergeSeason::leftText());

    // Every other step has no free prize: there the diver stands, on the prize below.
    const float first = part(numbered("step", 0))->position().y, rise = part(numbered("step", 1))->position().y - first;
    // Integer division puts the diver on odd step indices: reached 0 gives -1, one rise below the
    // first step; 1 and 2 give 1; 3 and 4 give 3. The height is carried on from the first two
    // steps, so all steps must be evenly spaced.
    part("diver")->setY(first + rise * static_cast<float>((reached + 1) / 2 * 2 - 1));

    const bool golden = PearlRoad::golden();
    part("buy")->setVisible(!golden);
    auto* take = part<Button>("take");
    take->setEnabled(!PearlRoad::waiting().empty());
    if (golden) take->setX(part("both")->position().x);
}

void EuropeHundredMissBoss::showStep(int step) {
    const auto& [pearls, free, golden] = PearlRoad::steps()[static_cast<std::size_t>(step)];
    // step is an index and reached() a count, so step 2 is reached from a count of 3 on. Golden
    // prizes also need the purchase, and keep their own taken count, so the two sides can stand at
    // different steps.
    const bool reached = step < PearlRoad::reached(), bought = PearlRoad::golden();
    Node& look = *part(numbered("step", step));
    showPassRow(look, {.number = pearls,
                       .free = {free, reached, step < PearlRoad::taken()},
                       .gold = {golden, reached && bought, bought && step < PearlRoad::goldenTaken()},
                       .reached = true,
                       .locked = !bought,
                       .cells = "merge/pearls_"});
    ::part<Sprite>(look, "step")->setPicture(reached ? "merge/pearls_open.png" : "merge/pearls_shell.png");
}

void EuropeHundredMissBoss::goToReached() {
    constexpr float below = 470;  // it stands so high on the screen, with the next ones above it
    auto* road = part<ScrollView>("road");
    const float range = road->inner().size().height - road->size().height;
    const float step = part(numbered("step", std::max(0, PearlRoad::reached() - 1)))->position().y;
    // Heights count from the bottom but percent from the top, hence 100 minus the share. With a
    // range of 2000, a step at 1470 gives (1470 - 470) / 2000 = 0.5 and so 50 percent; a step
    // below 470 is clamped to 100, the lower end.
    road->jumpToPercent(100 - std::clamp((step - below) / range, 0.0f, 1.0f) * 100);
}

void EuropeHundredMissBoss::take() {
    if (PearlRoad::waiting().empty()) return;
    auto* rewards = ::show<TerrificRewardMultiFrom>(*parent(), "pearl_road_prizes");
    if (!rewards) return;
    // Taken only once the pop-up exists: had show() given none, the prizes would still be waiting.
    const OwedGoods taken = PearlRoad::takeAll();
    rewards->add(taken.goods, taken.owed);
    Node* purses = addLayout(*rewards, kWonBar);
    timelineOn(*purses, kWonBar)->play(0, 22, false);
    bind<ItemCoinsWrite_only>(*::part(*purses, "coins"));
    // The callbacks hold purses, which hangs in rewards, so they may only run while that pop-up
    // lives.
    rewards->to = [purses](GameItem item) {
        return ::part(*purses, item == GameItem::Coins ? "coins/button/icon" : "board")->worldPosition();
    };
    rewards->taken = [purses] { timelineOn(*purses, kWonBar)->play(80, 100, false); };
    rewards->show();
}

// What it gives at once, when the player has opened shells already; else all of it.
Node* LayerMergeRestaurantBossTag::open(Node& on) {
    static constexpr int products[] = {PearlRoad::kProduct};
    const int reached = PearlRoad::reached();
    return show<EventShop>(
        on, kName, EventPage{.layout = "merge/golden_road.csb", .goods = goldenUpTo(reached > 0 ? reached : kSteps)},
        products);
}

void LayerMergeRestaurantBossTag::close() { closeOpen(kName); }

EventPage LayerMergeRestaurantBossTag::thanks() { return {.layout = "merge/golden_road_bought.csb"}; }

// For people who look at it

namespace {

// The pearls and the purchase come before takeAll(), so that it finds the steps reached and the
// golden side open.
std::function<void()> with(int pearls, bool golden = false, bool taken = false) {
    return [=] {
        MergeSeason::letIslesRun();
        MergeMethodCasting::set(EMergeConfig::BossDropCount, pearls);
        if (golden) PearlRoad::buyGolden();
        if (taken) PearlRoad::takeAll();
    };
}

}  // namespace

ScreenNeeds EuropeHundredMissBoss::needs() {
    return {.screen = kName,
            .open = [](Node& parent) { return show<EuropeHundredMissBoss>(parent, kName); },
            .states = {{"new", with(0)},
                       {"three", with(35)},
                       {"taken", with(160, false, true)},
                       {"golden", with(200, true)},
                       {"whole", with(1140, true, true)}}};
}

std::vector<ScreenNeeds> LayerMergeRestaurantBossTag::needs() {
    return {{.screen = kHelp, .open = openHelp},
            {.screen = kName, .open = open, .states = {{"new", with(0)}, {"three", with(35)}, {"whole", with(450)}}},
            {.screen = "merge_golden_road_bought",
             .open = [](Node& on) { return show<EventNotice>(on, "merge_golden_road_bought", thanks()); },
             .close = "confirm"}};
}
