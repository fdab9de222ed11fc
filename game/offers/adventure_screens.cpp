/*
 * Draws the adventure's screen and its icon on the map, and plays what has come in since the last
 * visit. The rules hold the state that counts: init settles it before anything is drawn and keeps
 * the result in run_, so the animation only retells it and can be cut short. The show runs from
 * stands through playTasks, flyStars, newTasks and playClimbs to showPrizes, with its timers
 * hanging on the node show_, and skip ends it midway. The icon plays the moved tasks first and
 * then, if stars wait, sends the player on to the screen.
 */
#include "game/offers/adventure_screens.h"

#include "engine/notify.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/economy/claimed_rewards.h"
#include "game/events/pass_row.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/offers/vip_offer.h"
#include "game/shell/flight.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/press.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

using Pass = RetellAdventurePass;

// The height of one prize row in the list, and the seconds a task's bar takes to grow on the
// screen.
constexpr float kPitch = 174, kGrows = 0.5f;

// The lessons below are due at steps 1 to 4; atStars sets step 5, which is past them, so that no
// lesson covers a prepared state.
constexpr GuideStep::Progress kProgress{Pass::guideFollow, Pass::ServerGuideIndex};
constexpr Lessons lesson{kProgress};
constexpr GuideStep kTasksLesson =
    lesson({.due = 1, .says = "passes:stars_lesson", .bubbleY = 760, .hand = {0, 90}, .tap = GuideStep::EndsAnywhere});
constexpr GuideStep kWayLesson = lesson({.due = 2,
                                         .says = "passes:prizes_lesson",
                                         .bubbleY = 500,
                                         .handTurn = 180,
                                         .hand = {0, -90},
                                         .tap = GuideStep::EndsAnywhere});
constexpr GuideStep kTabLesson = lesson({.due = 3, .lines = 0, .hand = {0, 90}});
constexpr GuideStep kClaimLesson = lesson({.due = 4, .lines = 0, .hand = {0, 110}});

// In the order of the tasks.
constexpr struct {
    // The picture is the middle of a file name, so "wins" becomes offers/task_wins.png, and the
    // other is a key for textOf.
    const char *picture, *says;
} kTasks[] = {
    {"wins", "passes:task_wins"},
    {"many_wins", "passes:task_wins"},
    {"green", "pop_these"},
    {"yellow", "pop_these"},
    {"red", "pop_these"},
    {"blue", "pop_these"},
    {"bird", "passes:task_ball"},
    {"shots_left", "passes:task_shots"},
    {"coins", "passes:task_coins"},
    {"pink", "pop_these"},
    {"purple", "pop_these"},
    {"rainbow", "passes:task_ball"},
    {"five_shots", "passes:task_five"},
};
// This catches a task type added without its row, but not rows in the wrong order: those still
// compile and show another task's picture and words.
static_assert(std::size(kTasks) == static_cast<std::size_t>(AdventurePassType::Count));

// The type is used as the index, so it must be a real task: Count would read past the end of the
// table.
const auto& lookOf(const AdventureTask& task) { return kTasks[static_cast<std::size_t>(task.type)]; }

// Where the wren stands on the land, step by step: from its upper left corner.
constexpr Vec2 kWay[] = {{72, -262},  {118, -240}, {176, -248}, {232, -238}, {250, -204},
                         {290, -172}, {346, -184}, {400, -144}, {446, -106}, {508, -116}};

// Splits the golden prizes at the level reached: at level 3 the first list covers steps 0 to 2 and
// the second steps 3 to 9. The level is capped at kSteps, so from the top on the second range is
// empty.
VipOffer::Brings golden() {
    const int open = std::min(Pass::level(), Pass::kSteps);
    return {Pass::product(), Pass::golden(0, open), Pass::golden(open, Pass::kSteps)};
}

// Returns a function that prepares a state, and does nothing until that is called; the arguments
// are copied into it. The order matters: reset clears the season first, and stars come after it.
auto atStars(int stars, int stage = 1, bool vip = false) {
    return [=] {
        LevelXmlSyntax::SickLevel(40);
        Pass::reset();
        Pass::ServerGuideIndex(5);
        // The second stage opens only when all prizes of the first are taken, the golden ones too.
        // So VIP is set before the climb and the claim. VIP for the second stage is a product of
        // its own and is set again below when it is wanted.
        if (stage == 2) {
            Pass::setVip({});
            Pass::climb(2000);
            Pass::claim();
        }
        Pass::climb(stars);
        if (vip) Pass::setVip({});
    };
}

// A bar rises, and the number in it with it.
Action rises(float seconds, int from, int to, int all, Label& number) {
    // Must run on a Bar, since the node is cast without a check. The number's label is held by
    // reference and has to live as long as the action. Fractions are cut off, so on the way from 2
    // to 5 the label shows 5 only at the very end. An "all" of 0 is divided by as 1.
    return tween(seconds, static_cast<float>(from), static_cast<float>(to), [all, &number](Node& bar, float now) {
        static_cast<Bar&>(bar).setPercent(100 * now / static_cast<float>(std::max(1, all)));
        setTeamworkString(&number, outOf(static_cast<int>(now), all));
    });
}

constexpr FixedPage openHelp{"adventure_help", "offers/adventure_help.csb"};

}  // namespace

// The extern declaration in the header makes this visible to other files; constexpr alone would
// keep it inside this one.
constexpr GuideStep kAdventureIconLesson = lesson.atIcon("passes:icon_lesson", 3);

ScreenNeeds AdventureScreen::needs() {
    const auto rewards = [](Node& opened) { static_cast<AdventureScreen&>(opened).turnTo(true); };
    return {.screen = "great_adventure",
            .open = [](Node& parent) -> Node* { return ::show<AdventureScreen>(parent, kName); },
            .states = {{"begins", atStars(0)},
                       {"task_done",
                        [] {
                            atStars(90)();
                            // The middle task gets far more than it needs and the others one each,
                            // so the screen opens with a finished card beside cards that have only
                            // moved.
                            for (int slot = 0; slot < Pass::kTasks; ++slot)
                                Pass::changeTempAddProgrammer(Pass::task(slot).type, slot == 1 ? 9999 : 1);
                            // What was added above counts only with a won level, so this comes
                            // last.
                            Pass::credit(300, 3);
                        }},
                       {"rewards", atStars(240), rewards},
                       {"vip", atStars(700, 1, true), rewards},
                       {"top", atStars(1100)},
                       {"second", atStars(5400, 2, true), rewards}}};
}

// --- the screen ---

bool AdventureScreen::init() {
    // Settling comes before refresh, which may replace the tasks: the other way round, the old
    // ones could no longer show what they brought. If there is nothing to play, the second settle
    // below puts the new tasks into run_.
    run_ = Pass::settle();
    const bool moved = run_.any() || !run_.climbs.empty();
    timeIsUp_ = Pass::refresh();
    if (timeIsUp_ && !moved) run_ = Pass::settle();  // old tasks are only shown for what they have brought
    if (!open("offers/adventure.csb", Pass::kEvent, {.callsNext = true})) return false;
    button("help", [this] { openHelp(*parent()); });
    button("tasks_tab", [this] { turnTo(false); });
    button("rewards_tab", [this] { turnTo(true); });
    button("take", [this] { claim(); });
    button("vip", [this] { ::show<VipOffer>(*parent(), VipOffer::kName, golden()); });
    button("chest_row/open_chest", [this] { openChest(); });
    onPress(*part("veil"), [this] { showPrizes(); });
    // The notice only lowers a flag. The rows are drawn again by the next ScheduleDisplay, so
    // several notices in a row cost one redraw.
    notify::observe(*this, "update_monthly_icon", [this] { rowsShown_ = false; });
    // Cards and way start from the values seen last, not from the present ones, so that the show
    // has something to raise. Without climbs the way has not moved, and the present values will
    // do.
    for (int slot = 0; slot < Pass::kTasks; ++slot) showTask(slot, run_.tasks[static_cast<std::size_t>(slot)].before);
    if (run_.climbs.empty())
        showWay(Pass::level(), Pass::stars(), Pass::needs());
    else
        showWay(run_.climbs[0].level, run_.climbs[0].from, run_.climbs[0].needs);
    text("refresh", getTimeEncapsulationShort(Pass::refreshesIn()));
    showRows();
    turnTo(false);
    return true;
}

// Draws from the rules as they stand now and not from run_. Rows are left alone unless the flag is
// down, as they are the costly part.
void AdventureScreen::ScheduleDisplay() {
    Pass::refresh();
    for (int slot = 0; slot < Pass::kTasks; ++slot) showTask(slot, Pass::task(slot));
    showWay(Pass::level(), Pass::stars(), Pass::needs());
    text("refresh", getTimeEncapsulationShort(Pass::refreshesIn()));
    if (!rowsShown_) showRows();
    showButtons();
}

void AdventureScreen::showTask(int slot, const AdventureTask& task) {
    Node& card = this->card(slot);
    ::part<Sprite>(card, "card")->setPicture(task.done() ? "offers/task_done.png" : "offers/task.png");
    ::part(card, "tick")->setVisible(task.done());
    ::part<Sprite>(card, "picture")->setPicture(std::string("offers/task_") + lookOf(task).picture + ".png");
    setTeamworkString(::part<Label>(card, "says"), textOf(lookOf(task).says));
    // Progress may run past the target, so the text is capped: 12 of 10 reads as 10 of 10.
    setTeamworkString(::part<Label>(card, "progress"), outOf(std::min(task.progress, task.target), task.target));
    setTeamworkString(::part<Label>(card, "stars"), "+" + std::to_string(task.stars));
    auto* bar = ::part<Bar>(card, "bar");
    // A rise still running would overwrite the percentage set here in its next frame.
    bar->stopActions();
    bar->setPercent(percentOf(task.progress, task.target));
}

void AdventureScreen::showWay(int level, int stars, int needs) {
    // The rules are already at their final state while older climbs are replayed. Testing the
    // level passed in as well keeps the star count on the bar until the replay itself gets to step
    // 10.
    const bool top = Pass::top() && level >= Pass::kSteps;
    text("level", std::to_string(level));
    text("way_progress", top ? textOf("passes:top") : outOf(stars, needs));
    auto* bar = part<Bar>("way_bar");
    bar->stopActions();
    bar->setPercent(top ? 100 : percentOf(stars, needs));
    // Levels 0 and 1 share the first place, and levels beyond 10 stay on the last.
    const Vec2 place = kWay[static_cast<std::size_t>(std::clamp(level, 1, Pass::kSteps)) - 1];
    Node* here = part("here");
    // A jump under way is left to finish. In playClimbs calls come 0.45 seconds apart and a jump
    // takes 0.4, so each one has landed before the next is asked for.
    if ((here->position() - place).length() < 1 || here->hasActions()) return;
    if (busy() && show_)
        here->run(jumpTo(0.4f, place, 30, 1));
    else
        here->setPosition(place);
}

void AdventureScreen::showRow(int step) {
    // Steps count from 0 and the level from 1: at level 3, rows 0, 1 and 2 are reached. The golden
    // prize is marked as ready without VIP too; the lock alone tells that it can't be had yet.
    const bool reached = step < Pass::level(), vip = Pass::isVip(), second = Pass::stage() == 2;
    const bool takenFree = Pass::takenFree(step), takenGolden = Pass::takenGolden(step);
    Node& row = *part(numbered("step", step));
    showPassRow(row, {.number = step + 1,
                      .free = {Pass::freePrize(step), reached && !takenFree, takenFree},
                      .gold = {Pass::goldenPrize(step), reached && !takenGolden, takenGolden},
                      .reached = reached,
                      .locked = !vip});
    ::part(row, "step")->setColor({});
    ::part<Sprite>(row, "seal")->setPicture(reached ? "offers/step_orange.png" : "offers/step_next.png");
    ::part(row, "free")->setColor(second ? Color{255, 240, 238} : Color{});
    ::part(row, "gold")->setColor(second ? Color{255, 226, 240} : Color{});
}

void AdventureScreen::showRows() {
    constexpr float margin = 20;
    rowsShown_ = true;
    auto* list = part<ScrollView>("steps");
    const bool second = Pass::stage() == 2;
    // The second stage adds one row for the chest: 10 rows make 174 * 10 + 20 = 1760, 11 make
    // 1934.
    const float high = kPitch * static_cast<float>(Pass::kSteps + second) + margin;
    const float before = list->inner().size().height;
    if (before != high) list->setInnerSize({list->size().width, high});
    for (int step = 0; step < Pass::kSteps; ++step) {
        showRow(step);
        // Y grows upwards, so the first step sits at the top: at a height of 1760 its middle is at
        // 1760 - 10 - 87 = 1663. The chest's middle is at 97, one pitch below the last step.
        part(numbered("step", step))->setY(high - margin / 2 - kPitch * (static_cast<float>(step) + 0.5f));
    }
    Node* chest = part("chest_row");
    chest->setVisible(second);
    chest->setY(margin / 2 + kPitch / 2);
    text("chest_row/count", "x" + std::to_string(Pass::chests()));
    part<Button>("chest_row/open_chest")->setEnabled(Pass::chests() > 0);
    // Scrolls only when the height has changed, on the first drawing or with a new stage. After a
    // claim the list stays where the player left it.
    if (before != high) showStep(*list, Pass::level() - 1, kPitch);
}

void AdventureScreen::showButtons() {
    const bool vip = Pass::isVip();
    const int waiting = Pass::playable();
    part("badge")->setVisible(waiting > 0);
    text("badge/Text", std::to_string(waiting));
    part("vip")->setVisible(!vip);
    part("owned")->setVisible(vip);
    text("price", packOf(Pass::product())->price);
    part("refresh_plate")->setVisible(!rewards_);
    auto* claim = part<Button>("take");
    claim->setVisible(rewards_);
    // With VIP the chests are counted among what waits, but they have their own button. So 3
    // waiting with 3 chests leaves this one off, and a fourth prize turns it on.
    claim->setEnabled(waiting > (vip ? Pass::chests() : 0));
    text("take/Text", textOf(vip ? "passes:claim_all" : "claim"));
}

// For the prizes the land rolls up, and gives its room to them.
void AdventureScreen::turnTo(bool rewards) {
    constexpr float seconds = 0.2f, room = 236;
    // Changing tabs ends the show, which belongs to the tasks. While none is played this does
    // nothing, as in the call from init.
    skip();
    const bool turns = rewards != rewards_;
    rewards_ = rewards;
    part("tasks")->setVisible(!rewards);
    part("prizes")->setVisible(rewards);
    for (const bool ofRewards : {false, true}) {
        const std::string tab = ofRewards ? "rewards_tab" : "tasks_tab";
        const bool on = ofRewards == rewards;
        part<Button>(tab)->setPictures(on ? "ui/button_orange.png" : "ui/panel.png", "", "");
        setTeamworkString(part<Label>(tab + "/Text"), textOf(ofRewards ? "passes:rewards" : "passes:tasks"));
        part(tab + "/Text")->setColor(on ? Color{255, 255, 255} : Color{168, 116, 60});
    }
    showButtons();
    // Tabs and buttons are set even when the side stays the same, which init relies on for the
    // first drawing. Only the movement of the land is left out.
    if (!turns) return;
    // A quick change back would otherwise have two movements pulling at the same nodes.
    for (const char* moving : {"land", "upper"}) part(moving)->stopActions();
    part("land")->run(fadeTo(seconds, rewards ? 0 : 255));
    part("upper")->run(ease(Ease::SineInOut, moveTo(seconds, {0, rewards ? room : 0})));
    if (rewards) showStep(*part<ScrollView>("steps"), Pass::level() - 1, kPitch);
}

// --- what came in ---

void AdventureScreen::stands() {
    // Nothing to play, or the player is already at the prizes: the screen goes straight to rest.
    if (rewards_ || (!run_.any() && run_.climbs.empty())) return rests();
    show_ = make<Node>();
    playTasks();
}

void AdventureScreen::playTasks() {
    for (int slot = 0; slot < Pass::kTasks; ++slot) {
        const AdventureRun::Task& task = run_.tasks[static_cast<std::size_t>(slot)];
        // A task that has not moved keeps its bar still.
        if (task.before.progress == task.after.progress) continue;
        ::part<Bar>(card(slot), "bar")
            ->run(rises(kGrows, task.before.progress, task.after.progress, task.after.target,
                        *::part<Label>(card(slot), "progress")));
    }
    show_->after(kGrows, [this] {
        for (int slot = 0; slot < Pass::kTasks; ++slot)
            showTask(slot, run_.tasks[static_cast<std::size_t>(slot)].after);
        // Without stars no task was finished, so there is nothing to fly. If the time is up, the
        // cards still have to be exchanged; otherwise the show ends here.
        if (!run_.stars()) return timeIsUp_ ? newTasks(0.4f) : skip();
        playSoundHit("ob_kin_operate", false);
        // The stars fly for 0.2 + 0.55 = 0.75 seconds by the value returned, but the third starts
        // 0.16 later and lands at 0.91. The extra 0.3 covers that.
        newTasks(0.3f + flyStars());
    });
}

// For those that are done, and for all when their time is up.
void AdventureScreen::newTasks(float wait) {
    show_->after(wait, [this] {
        for (int slot = 0; slot < Pass::kTasks; ++slot) {
            // Unfinished tasks stay on their cards, unless the time is up and all are replaced.
            if (!timeIsUp_ && !run_.tasks[static_cast<std::size_t>(slot)].done()) continue;
            showTask(slot, Pass::task(slot));
            card(slot).run(sequence({scaleTo(0, 0.6f), ease(Ease::BackOut, scaleTo(0.25f, 1))}));
        }
        // The climbs start now and tell how long they take: two of them need 0.9 seconds, so the
        // prizes follow after 1.2.
        show_->after(playClimbs() + 0.3f, [this] { run_.stars() ? showPrizes() : skip(); });
    });
}

float AdventureScreen::flyStars() {
    constexpr float wait = 0.2f, seconds = 0.55f;
    // The stars are children of show_, so both ends of the flight are turned into its coordinates.
    // That also makes them vanish with it when the show is skipped.
    const Vec2 to = show_->toLocal(part("way_star")->worldPosition());
    for (int slot = 0; slot < Pass::kTasks; ++slot) {
        if (!run_.tasks[static_cast<std::size_t>(slot)].done()) continue;
        const Vec2 from = show_->toLocal(::part(card(slot), "star")->worldPosition());
        for (int i = 0; i < 3; ++i) {
            auto* star = show_->make<Sprite>("ui/star.png");
            star->setAnchor({0.5f, 0.5f});
            star->run(sequence({flying({.from = from,
                                        .to = to,
                                        .wait = wait + 0.08f * static_cast<float>(i),
                                        .seconds = seconds,
                                        .scale = {0.64f, 0.5f},
                                        .sound = i == 0 ? "ob_gra_out" : ""}),
                                removeSelf()}));
        }
    }
    return wait + seconds;
}

float AdventureScreen::playClimbs() {
    constexpr float each = 0.45f;
    float wait = 0;
    for (const AdventureRun::Climb& climb : run_.climbs) {
        // Each climb first sets the bar back to its own start, then fills it in 0.37 of its 0.45
        // seconds, which leaves a short rest before the next step.
        show_->after(wait, [this, climb] {
            showWay(climb.level, climb.from, climb.needs);
            part<Bar>("way_bar")->run(
                rises(each - 0.08f, climb.from, climb.to, climb.needs, *part<Label>("way_progress")));
        });
        wait += each;
    }
    // Ends on the true values, whatever the replay has shown. With no climbs this comes at once.
    show_->after(wait, [this] {
        showWay(Pass::level(), Pass::stars(), Pass::needs());
        if (Pass::top()) playSoundHit("ob_fra_turkey", false);
    });
    return wait;
}

// What has come in is over; where it leaves prizes to take, they are next.
void AdventureScreen::showPrizes() {
    // A tap on the veil also leads here, and means something only while the show is on.
    if (!show_) return;
    skip();
    if (Pass::playable() > 0) turnTo(true);
}

void AdventureScreen::skip() {
    if (!show_) return;
    // The pending steps go with this node. The pointer is cleared before rests, so a second call
    // finds nothing to end.
    show_->remove();
    show_ = nullptr;
    for (int slot = 0; slot < Pass::kTasks; ++slot) {
        // A card may be caught halfway through its pop, so its scale has to be put back.
        card(slot).stopActions();
        card(slot).setScale(1);
    }
    part("here")->stopActions();
    rests();
}

// --- prizes and lessons ---

void AdventureScreen::claim() {
    const OwedGoods claim = Pass::claim();
    // Nothing was there to take, so no reward layer opens.
    if (!claim) return;
    LayerCarCoffee::open(*parent(), claim, [] {});
    ScheduleDisplay();
}

void AdventureScreen::openChest() {
    // The chest's button is there without VIP too, and then leads to the offer instead.
    if (!Pass::isVip()) {
        ::show<VipOffer>(*parent(), VipOffer::kName, golden());
        return;
    }
    const OwedGoods chest = Pass::openChest();
    if (!chest) return;
    LayerCarCoffee::open(*parent(), chest, [] {});
    ScheduleDisplay();
}

void AdventureScreen::teach() {
    // The first lesson points at a card, which is hidden on the prizes side. The one about the way
    // fits both sides.
    if ((!rewards_ && tryShowLesson(kTasksLesson, {&card(0)})) || tryShowLesson(kWayLesson, {part("way_plate")}))
        return;
    if (!rewards_)
        tryShowLesson(kTabLesson, {part("rewards_tab")});
    else if (part<Button>("take")->enabled())
        tryShowLesson(kClaimLesson, {part("take")});
}

// --- its icon ---

void BytePassIcon::init() {
    EventIcon::init();
    const float shown = showMoved();
    if (!Pass::taskDone() || Pass::getLeftLinkage() <= 0) return;
    Node* waits = make<Node>();
    // The map holds back other windows while this node exists, as willShowBack asks the handle.
    opening = waits;
    const auto opens = [waits] {
        // The node goes first, so that the map is no longer held back when the notice below makes
        // it look for something to show.
        waits->remove();
        if (Pass::taskDone()) WayToMap::TakeawayLayer(ELayers::AdventurePass);  // else he has been there meanwhile
        if (!isOpen(AdventureScreen::kName)) notify::post("check_show_layer");
    };
    // With moved tasks this waits 1.8 + 0.3 = 2.1 seconds, just after the panel begins to close at
    // 2.05.
    waits->after(shown + 0.3f, [=] { whenHandIsFreeOrTapsOn(*waits, "opens", opens); });
}

float BytePassIcon::showMoved() {
    constexpr float comes = 0.5f, grows = 0.6f, stays = 0.7f, row = 47;
    // Taking empties the list, so the same moves are not shown twice.
    const auto moved = Pass::takeMoved();
    Node* panel = part("moved");
    panel->setVisible(!moved.empty());
    if (moved.empty()) return 0;
    look().setZ(1);  // above the icons below it
    panel->make<Engages>();
    panel->setScale(0, 1);
    panel->run(sequence({delay(comes), call([] { playSoundHit("ob_sho_busstation", false); }),
                         ease(Ease::BackOut, scaleTo(0.25f, 1)), delay(grows + stays),
                         ease(Ease::CubicIn, scaleTo(0.2f, 0, 1)), hide()}));
    part("moved/back")->setSize({206, 20 + row * static_cast<float>(moved.size())});
    for (int i = 0; i < Pass::kTasks; ++i) {
        Node& line = *part("moved/" + numbered("line", i));
        line.setVisible(i < static_cast<int>(moved.size()));
        if (!line.visible()) continue;
        // Centres the lines around 0: two stand at 23.5 and -23.5, three at 47, 0 and -47. The
        // list is not empty here, so the unsigned size - 1 can't wrap round.
        line.setY(row * (static_cast<float>(moved.size() - 1) / 2 - static_cast<float>(i)));
        const AdventureRun::Task& task = moved[static_cast<std::size_t>(i)];
        ::part<Sprite>(line, "picture")->setPicture(std::string("offers/task_") + lookOf(task.after).picture + ".png");
        const int from = task.before.progress, to = task.after.progress, target = task.after.target;
        auto* number = ::part<Label>(line, "progress");
        setTeamworkString(number, outOf(from, target));
        auto* bar = ::part<Bar>(line, "bar");
        bar->setPercent(percentOf(from, target));
        // The bar starts at 0.75 seconds, when the panel has finished unfolding. The tick's state
        // is copied into the call, because the list of moved tasks is gone by the time it runs.
        bar->run(sequence({delay(comes + 0.25f), rises(grows, from, to, target, *number),
                           call([tick = ::part(line, "tick"), done = task.done()] {
                               if (!done) return;
                               tick->setVisible(true);
                               playSoundHit("ob_tal_iterative", false);
                           })}));
    }
    return comes + grows + stays;
}

std::vector<ScreenNeeds> adventurePopUps() {
    // The second state has no VIP for its stage, so the offer shows the second product.
    return {{.screen = "adventure_help", .open = openHelp},
            {.screen = "adventure_vip",
             .open = [](Node& on) -> Node* { return show<VipOffer>(on, VipOffer::kName, golden()); },
             .states = {{"first", atStars(240)}, {"second", atStars(500, 2)}}}};
}
