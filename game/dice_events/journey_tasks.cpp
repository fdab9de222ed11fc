/*
 * Shows the current journey task in two places, a small icon and a page where the reward is
 * claimed. Both read the task afresh from JourneyRules and keep no copy of it. The icon polls
 * twice a second and draws attention to itself when the task is done or out of time. The page
 * redraws the task when it opens and after a claim, while a timer renews just the time left each
 * second.
 */
#include "game/dice_events/journey_tasks.h"

#include "engine/widgets.h"
#include "game/dice_events/journey_lessons.h"
#include "game/economy/goods.h"
#include "game/events/event_popups.h"

#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

constexpr char kIcon[] = "dice_events/journey_task_icon.csb";

std::string sentence(const JourneyTask& task) {
    // Indexed by the number of the task's type, so the order has to follow that enum, and a new
    // type needs an entry here and a text of its own.
    constexpr std::string_view says[] = {"walk", "roll", "pips", "coins", "chests"};
    std::string text = textOf("asia_journey:task_" + std::string(says[static_cast<int>(task.type)]));
    // A text without "%d" stays as it is; otherwise the first one gives way to the target, grouped
    // like the other numbers.
    if (const auto place = text.find("%d"); place != std::string::npos) text.replace(place, 2, grouped(task.target));
    return text;
}

std::string progress(const JourneyTask& task) { return grouped(task.progress) + "/" + grouped(task.target); }

Node* tellExpired(Node& on) {
    return show<EventNotice>(on, "journey_task_over",
                             EventPage{.layout = "dice_events/journey_task_over.csb",
                                       .gone = [] { playSoundHit("costhit", false); },
                                       .sound = "ob_com_bearborn"});
}

}  // namespace

// --- the icon ---

void AsiaSiblingCreateIcon::init() {
    ScheduleDisplay();
    every(0.5f, "ScheduleDisplay", [this](float) { ScheduleDisplay(); });
}

void AsiaSiblingCreateIcon::ScheduleDisplay() {
    constexpr int again = 61;
    const JourneyTask task = JourneyRules::task();
    setTeamworkString(part<Label>("count"), progress(task));
    part<Bar>("bar")->setPercent(percentOf(task.progress, task.target));
    part("done")->setVisible(task.done());
    // The colour goes by the time alone: a task that is done but out of time is red as well.
    part<Label>("count")->setColor(task.left > 0 ? Color{255, 255, 255} : Color{255, 120, 110});
    if (task.left > 0 && !task.done()) {
        // Zero makes the icon speak at the first poll after the task is done or has run out,
        // instead of waiting out the rest of an earlier pause.
        spoke_ = 0;
        return timelineOn(look(), kIcon)->hold(0);
    }
    // The poll comes every half second, so this is what spaces the bubbles. Later polls leave the
    // looping timeline alone until 61 seconds have passed.
    if (secondsSince(spoke_) < again) return;
    spoke_ = getAllUneasy();
    timelineOn(look(), kIcon)->play(0, 100, true);
    speak(task.done() ? "asia_journey:task_done" : "asia_journey:task_over");
}

void AsiaSiblingCreateIcon::speak(std::string_view says) {
    constexpr float waits = 0.7f, grows = 0.2f, stays = 3;
    Node* bubble = part("bubble");
    setTeamworkString(part<Label>("bubble/Text"), textOf(says), 2);
    bubble->stopActions();
    // The whole bubble takes 0.7 + 0.2 + 3 + 0.2 = 4.1 seconds, so it is gone long before the next
    // one is due.
    bubble->run(sequence({delay(waits), ease(Ease::BackOut, scaleTo(grows, 1)), delay(stays), scaleTo(grows, 0)}));
}

// --- the page ---

bool LayerInteroperabilityJourneyFossil::init(const PrizeFlight& flight) {
    flight_ = flight;
    if (!open("dice_events/journey_tasks.csb")) return false;
    button(
        "claim", [this] { claim(); }, "ob_sol_bus");
    // Renewed before the first drawing, so the page already shows the new task when the notice
    // about the old one comes up.
    if (JourneyRules::renewTask()) after(0.4f, [this] { tellExpired(*this); });
    ScheduleDisplay();
    BinaryTime();
    every(1, "BinaryTime", [this](float) { BinaryTime(); });
    after(0.5f, [this] { tryShowLesson(kTaskLesson, {part("card"), part("task")}); });
    return true;
}

// Kept apart from ScheduleDisplay() so that the clock can tick without building the rewards again.
void LayerInteroperabilityJourneyFossil::BinaryTime() { text("left", getCriticalString(JourneyRules::task().left)); }

void LayerInteroperabilityJourneyFossil::ScheduleDisplay() {
    const JourneyTask task = JourneyRules::task();
    const int claimed = JourneyRules::getTaskFinishHerself();
    // With nothing claimed yet, the line below reads as the first of kFirstTasks. Once that many
    // are claimed, the bonus goes and the remaining reward moves from 210 to 310.
    const bool bonus = claimed < JourneyRules::kFirstTasks;
    setTeamworkString(part<Label>("sentence"), sentence(task), 1);
    part<Bar>("bar")->setPercent(percentOf(task.progress, task.target));
    text("progress", progress(task));
    // These amounts are only for show. What is paid comes from JourneyRules::claimTask(), so a
    // change there has to be repeated here.
    showItem(*part("reward1"), {GameItem::JourneyDice, 3});
    showItem(*part("bonus/reward2"), {GameItem::ExtraFiveMoves, 1});
    part("bonus")->setVisible(bonus);
    part("first")->setVisible(bonus);
    part("reward1")->setX(bonus ? 210 : 310);
    text("bonus/which", outOf(claimed + 1, JourneyRules::kFirstTasks));
    text("claim/Text", textOf(task.done() ? "claim" : "asia_journey:not_yet"));
    const char* picture = task.done() ? "ui/button_green.png" : "ui/button_grey.png";  // grey, it closes the page
    part<Button>("claim")->setPictures(picture, "", "ui/button_grey.png");
    part<Label>("claim/Text")->setOutlineGrey(!task.done());
}

// What it brings flies; then the next task is there.
void LayerInteroperabilityJourneyFossil::claim() {
    const OwedGoods claim = JourneyRules::claimTask();
    // The button stays enabled while it is grey, so a tap without anything to claim ends here.
    if (!claim) return close();
    constexpr float next = 1.5f;
    Node* const shown[] = {part("reward1"), part("bonus/reward2")};
    flyFrom(*parent(), shown, claim.goods, claim.owed, flight_);
    // Only after flyFrom(), which is given these nodes as starting places. The nodes themselves
    // stay, because ScheduleDisplay() fills them again.
    for (Node* reward : shown) reward->removeChildren();
    // Off for 1.5 seconds; a second tap would find the next task, not the one still on the page,
    // and could close it.
    part<Button>("claim")->setEnabled(false);
    after(next, [this] {
        playSoundHit("costhit", false);
        part<Button>("claim")->setEnabled(true);
        ScheduleDisplay();
        BinaryTime();
    });
}

ScreenNeeds LayerInteroperabilityJourneyFossil::needs() {
    // Gives a setup that runs later, when the state is wanted. The reset comes first, so that step
    // and progress are written onto a fresh record.
    const auto withProgress = [](int progress) {
        return [=] {
            JourneyRules::kEvent.letRun(187600);
            JourneyRules::reset();
            JourneyRules::record.set(kJourneyTaskStep, 1);
            JourneyRules::record.set(JourneyRules::TaskProgress, progress);
        };
    };
    return {.screen = kName,
            .open = [](Node& on) { return show<LayerInteroperabilityJourneyFossil>(on, kName); },
            .states = {{"begun", withProgress(3)}, {"done", withProgress(20000)}}};
}

ScreenNeeds LayerInteroperabilityJourneyFossil::expiredNeeds() {
    return {.screen = "journey_task_over", .open = tellExpired, .close = "confirm"};
}
