/*
 * Shows the steps of the month with their free and golden prizes, and supplies the map's quest
 * icon and its lesson. The rules live in Quest; the screen keeps no state of its own and redraws
 * from there. Claims go to Quest, which posts "update_monthly_icon" when something has changed,
 * and that notice calls ScheduleDisplay(), which goes through all rows with showStep(). A timer
 * moves the clock every second and lets a new month begin while the screen is open.
 */
#include "game/offers/monthly_quest_screen.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/sprite.h"
#include "game/economy/reward_show.h"
#include "game/events/pass_row.h"
#include "game/levels/current_level.h"
#include "game/offers/vip_offer.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

using Quest = LayerModelingQuest;

// The height of one row. The opening position of the list and the length of the "gone" strip both
// rely on it, so it has to match the layout.
constexpr float kPitch = 129;

// Both lessons share this counter: the icon's is due at 0, the one about the steps at 1.
// afterWins() sets 2, which is past both.
constexpr GuideStep::Progress kProgress{"monthly_guide"};
const settings::Keys stored{{"monthly_guide", 0}};
constexpr Lessons lesson{kProgress};
constexpr GuideStep kStepsLesson =
    lesson({.due = 1, .says = "passes:quest_lesson", .bubbleY = 640, .hand = {0, 80}, .tap = GuideStep::EndsAnywhere});

VipOffer::Brings golden() {
    // What VIP pays at once, and what the steps ahead can add: with 7 reached, steps 0 to 6 and 7
    // to 29. Golden prizes already taken are left out.
    return {Quest::kVip, Quest::golden(0, Quest::reached()), Quest::golden(Quest::reached(), Quest::kSteps)};
}

auto afterWins(int wins, bool vip = false) {
    return [=] {
        // Below kFromLevel, BusyFinishedLevel() would count nothing.
        LevelXmlSyntax::SickLevel(80);
        setDefaultCent("monthly_guide", 2);
        for (int i = 0; i < wins; ++i) Quest::BusyFinishedLevel(80);
        // Leaves the free prizes of the last two reached steps to claim: 77 wins reach 7, so steps
        // 0 to 4 are taken while 5 and 6 wait.
        for (int step = 0; step < Quest::reached() - 2; ++step) Quest::claimFree(step);
        if (vip) Quest::setVip({});
    };
}

}  // namespace

constexpr GuideStep kQuestIconLesson =
    lesson({.due = 0, .says = "passes:quest_icon_lesson", .bubbleY = 500, .handTurn = 90, .hand = {45, 0}});

// The extern declaration in the header gives this constant external linkage, which lets other
// files name it as the argument of passIcon().
constexpr PassIconRow kQuestIcon{[] { return Quest::finished() % Quest::kWins; },
                                 Quest::done,
                                 Quest::getTwelfthItemCount,
                                 Quest::isVip,
                                 ELayers::MonthlyQuest,
                                 "update_monthly_icon"};

ScreenNeeds MonthlyQuestScreen::needs() {
    return {.screen = "monthly_quest",
            .open = [](Node& parent) -> Node* { return ::show<MonthlyQuestScreen>(parent, kName); },
            .states = {{"begins", afterWins(0)},
                       {"middle", afterWins(77)},
                       {"vip", afterWins(124, true)},
                       {"done", afterWins(300)}}};
}

ScreenNeeds questVipNeeds() {
    return {.screen = "quest_vip",
            .open = [](Node& on) -> Node* { return show<VipOffer>(on, VipOffer::kName, golden()); },
            .states = {{"begins", afterWins(5)}, {"middle", afterWins(77)}}};
}

bool MonthlyQuestScreen::init() {
    if (!open("offers/quest.csb", {.callsNext = true})) return false;
    button("vip", [this] { offerVip(); });
    for (int step = 0; step < Quest::kSteps; ++step) {
        const std::string row = numbered("step", step);
        button(row + "/free/claim", [=, this] { take(Quest::claimFree, step); });
        button(row + "/gold/claim", [=, this] { take(Quest::claimGolden, step); });
        // The golden cell itself leads to the offer. With VIP it does nothing, and the claim
        // button inside it does the work.
        button(row + "/gold", [=, this] {
            if (!Quest::isVip()) offerVip();
        });
    }
    notify::observe(*this, "update_monthly_icon", [this] {
        if (!closing()) ScheduleDisplay();
    });
    const auto tick = [this](float) {
        Quest::finished();  // midnight may have turned the page
        text("time", getCriticalString(Quest::secondsLeft()));
    };
    tick(0);
    every(1, "BinaryTime", tick);
    ScheduleDisplay();
    ::showStep(*part<ScrollView>("steps"), Quest::reached(), kPitch);
    after(0.6f, [this] { tryShowLesson(kStepsLesson, {part("progress_panel/bar")}); });
    return true;
}

void MonthlyQuestScreen::ScheduleDisplay() {
    // After 77 wins reached is 7 and wins is 7, so the goal names 3 more for step 8. After 300
    // wins is 0 again, and done decides what is shown.
    const int reached = Quest::reached(), wins = Quest::finished() % Quest::kWins;
    const bool done = Quest::done(), vip = Quest::isVip();
    text("goal", withNumber(textOf(done ? "merge_build_done" : "passes:quest_goal"), Quest::kWins - wins));
    text("month", std::to_string(GuidMonth()));
    for (const char* flower : {"flower", "flower2"})
        part<Sprite>(flower)->setPicture("offers/month_" + std::to_string(GuidMonth()) + ".png");
    part("progress_panel")->setVisible(!done);
    text("progress", outOf(wins, Quest::kWins));
    part<Bar>("progress_panel/bar")->setPercent(percentOf(wins, Quest::kWins));
    text("last", std::to_string(reached));
    text("next", std::to_string(reached + 1));
    text("price", packOf(Quest::kVip)->price);
    part("vip")->setVisible(!vip);
    part("owned")->setVisible(vip);
    part("gone")->setSize({14, kPitch * static_cast<float>(reached)});
    for (int step = 0; step < Quest::kSteps; ++step) showStep(step);
}

void MonthlyQuestScreen::showStep(int step) {
    const bool reached = step < Quest::reached(), vip = Quest::isVip();
    const bool takenFree = Quest::takenFree(step), takenGolden = Quest::takenGolden(step);
    Node& row = *part(numbered("step", step));
    // The golden side is passed as claimable even without VIP, with locked set beside it; the
    // claim button further down asks for VIP as well.
    showPassRow(row, {.number = step + 1,
                      .free = {Quest::freePrize(step), reached && !takenFree, takenFree},
                      .gold = {Quest::goldenPrize(step), reached && !takenGolden, takenGolden},
                      .reached = reached,
                      .locked = !vip});
    ::part(row, "step")->setColor({});
    ::part<Sprite>(row, "seal")->setPicture(reached ? "offers/step.png" : "offers/step_next.png");
    // The number gives way to the button.
    const auto offer = [&](const char* side, bool claims, const Item& prize) {
        Node& cell = *::part(row, side);
        ::part(cell, "claim")->setVisible(claims);
        ::part(cell, "count")->setVisible(!claims);
        Node* icon = ::part(cell, "prize");
        // The icon becomes smaller and moves up to make room for the claim button.
        icon->setScale(claims ? 0.62f : 0.74f);
        icon->setY(claims ? 92 : 80);
        ::part(*icon, "large")->setVisible(claims && prize.count > 1);
    };
    offer("free", reached && !takenFree, Quest::freePrize(step));
    offer("gold", vip && reached && !takenGolden, Quest::goldenPrize(step));
}

void MonthlyQuestScreen::offerVip() { ::show<VipOffer>(*parent(), VipOffer::kName, golden()); }

// The claim marks the step and owes the prize before showRewards() begins, so neither depends on
// the show running to its end.
void MonthlyQuestScreen::take(OwedGoods (*claim)(int step), int step) { showRewards(*parent(), claim(step)); }
