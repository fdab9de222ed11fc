/*
 * Shows the stall with its boxes and the rows of the Crown Pass, and plays what a tap has brought.
 * In the stall, openBox lets the rules decide first, keeps the result in won_, and then a chain of
 * timed steps shows it: the ticket flies, the lid opens, the prize rises. Without a crown the
 * chain ends there; with one it goes on through the stage's prizes and the crown page to
 * ResolveReStart. The rules are already at the new state while the old one is still on the screen,
 * so the steps read won_ and wonStage_ for what was won.
 */
#include "game/board_events/open_box_screens.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/board_events/open_box_popups.h"
#include "game/economy/goods.h"
#include "game/economy/packs.h"
#include "game/economy/reward_show.h"
#include "game/events/pass_row.h"
#include "game/lessons/guide_overlay.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

using Rules = LayerOpenModem;

constexpr char kBox[] = "boxes/box.csb";

// --- the lessons ---

constexpr GuideStep::Progress kLessons{Rules::guideFollow, Rules::ServerGuideIndex};
// Every step made with it shares one stored progress: guideFollow tells which lesson is next, and
// ServerGuideIndex moves it. The due numbers below are places in that row.
constexpr Lessons lesson{kLessons};
constexpr GuideStep kTickets = lesson(
    {.due = 1, .says = "open_box:guide_tickets", .handTurn = 90, .hand = {190, 0}, .tap = GuideStep::EndsAnywhere});
// The one step of these five that does not set EndsAnywhere, as it points at a box that is there
// to be opened.
constexpr GuideStep kOpen = lesson({.due = 2,
                                    .says = "open_box:guide_open",
                                    .lines = 1,
                                    .bubbleY = 330,
                                    .handTurn = 90,
                                    .hand = {140, 80},
                                    .reach = {2, 2}});
constexpr GuideStep kCrown = lesson({.due = 3,
                                     .says = "open_box:guide_crown",
                                     .bubbleY = 460,
                                     .handTurn = -90,
                                     .hand = {-150, 0},
                                     .tap = GuideStep::EndsAnywhere});
constexpr GuideStep kAll =
    lesson({.due = 4, .says = "open_box:guide_all", .bubbleY = 640, .hand = {0, 70}, .tap = GuideStep::EndsAnywhere});
constexpr GuideStep kPrice = lesson({.due = 5,
                                     .says = "open_box:guide_price",
                                     .lines = 3,
                                     .handTurn = 180,
                                     .hand = {0, -110},
                                     .tap = GuideStep::EndsAnywhere});

// An event that began an hour ago, at this stage.
std::function<void()> atStage(int stage, int tickets, int closed = Rules::kBoxes) {
    // Captured by value, since it runs long after atStage has returned. reset comes before stand
    // and letHave, so that it cannot undo what they set. Lesson 6 lies behind the last due number,
    // 5, which keeps the lessons out of the picture.
    return [=] {
        Rules::kEvent.beganAnHourAgo();
        Rules::reset();
        Rules::ServerGuideIndex(6);
        Rules::stand(stage, closed);
        Rules::event.letHave(tickets);
    };
}

}  // namespace

constexpr GuideStep kBoxesIconLesson = lesson.atIcon("open_box:guide_icon", 3);

// --- the stall ---

ScreenNeeds OpenBoxScreen::needs() {
    // Stages count from 0 here: 19 is the last of 20, and last_box leaves a single box closed on
    // it.
    return {.screen = "treasure_boxes",
            .open = [](Node& parent) -> Node* { return ::show<OpenBoxScreen>(parent, kName); },
            .states = {{"new", atStage(0, 2)},
                       {"noon", atStage(6, 12)},
                       {"opened", atStage(2, 11, 2)},
                       {"full", atStage(19, 12)}},
            .moments = {{"last_ticket", atStage(3, 1)}, {"last_box", atStage(19, 9, 1)}}};
}

// mend runs before anything is drawn, so that the stall does not come up on a stage without a box
// to open.
bool OpenBoxScreen::init() {
    Rules::mend();
    if (!open("boxes/stall.csb", Rules::kEvent)) return false;
    for (int i = 0; i < Rules::kBoxes; ++i) {
        // The pictures count from 1 and the boxes from 0: box 0 wears lid_1.png, box_1.png and
        // open_1.png.
        const std::string n = std::to_string(i + 1) + ".png";
        for (const char* lid : {"lid", "lid_behind"}) ::part<Sprite>(*box(i), lid)->setPicture("boxes/lid_" + n);
        ::part<Sprite>(*box(i), "body")->setPicture("boxes/box_" + n);
        ::part<Sprite>(*box(i), "inside")->setPicture("boxes/open_" + n);
    }
    whenFree("help", [this] { openBoxHelp(*parent()); });
    whenFree("pass", [this] { ::show<BreatheOpenBoxEnclosingPass>(*parent(), BreatheOpenBoxEnclosingPass::kName); });
    whenFree("shop", [this] { openBoxSale(*parent()); });
    whenFree("tickets", [this] { popUpAndGo(*part("tip")); });
    TouchListener fingers;
    // A finger is taken when it comes down on a closed box while nothing is being shown; busy is
    // asked again when it leaves, as that may have changed meanwhile.
    fingers.began = [this](const Touch& finger) { return !busy() && touched(finger.at) >= 0; };
    fingers.ended = [this](const Touch& finger) {
        // Down on box 2 and up on box 3 opens neither: both ends must lie on the same closed box.
        const int index = touched(finger.at);  // it leaves from where it came down
        if (!busy() && index >= 0 && index == touched(finger.start) && touch::isMeant()) openBox(index);
    };
    part("boxes")->listen(std::move(fingers));
    ParseGame();
    return true;
}

void OpenBoxScreen::ScheduleDisplay() {
    text("tickets/Text", grouped(Rules::event.tickets()));
    text("price/Text", textOf("open_box:price") + ": " + std::to_string(Rules::BusinessLevelNeededTicket()));
    part("pass/badge")->setVisible(BoxPass::waits());
}

// Puts each box on a single frame, first and last being the same, so nothing moves. showStage has
// to come after the loop, because it looks at which boxes are visible.
void OpenBoxScreen::ParseGame() {
    for (int i = 0; i < Rules::kBoxes; ++i) {
        const Rules::Box state = Rules::box(i);
        box(i)->setVisible(state != Rules::Box::Hidden);
        const int frame = state == Rules::Box::Opened ? Open : Closed;
        play(i, frame, frame);
    }
    updateLoadingSearch(Rules::stage(), true);
    showStage();
}

// Fills in what belongs to the stage as the rules have it now. One of four time pictures is on, in
// turn: stage 6 shows number 2, since 6 % 4 is 2.
void OpenBoxScreen::showStage() {
    const int stage = Rules::stage();
    const auto prizes = Rules::stagePrizes(stage);
    for (std::size_t i = 0; i < prizes.size(); ++i) showItem(*part(numbered("column/prize", i)), prizes[i]);
    for (int time = 0; time < 4; ++time) part(numbered("time", time))->setVisible(time == stage % 4);
    // The jar and the pot are there as long as the boxes with index 6 and 7 are not. That is read
    // from the nodes, so a box must be made visible before this runs.
    part("jar")->setVisible(!box(6)->visible());
    part("pot")->setVisible(!box(7)->visible());
    text("price/level", textOf("level") + " " + std::to_string(stage + 1));
    ScheduleDisplay();
}

// The stage here is the number of crowns won. At once when the stall is drawn anew; after a win
// the bar waits half a second and then grows for 0.3.
void OpenBoxScreen::updateLoadingSearch(int stage, bool atOnce) {
    const float percent = percentOf(stage, Rules::kStages);
    text("progress/Text", outOf(stage, Rules::kStages));
    auto* bar = part<Bar>("progress/bar");
    if (atOnce) return bar->setPercent(percent);
    bar->run(sequence({delay(0.5f), bar->percentTo(0.3f, percent)}));
}

void OpenBoxScreen::play(int index, int first, int last) { timelineOn(*box(index), kBox)->play(first, last, false); }

// A box may have several areas to touch, all children of its "hold". The point is turned into each
// area's own coordinates, so a moved or scaled box is still hit where it is seen. Where two boxes
// overlap, the lower index wins.
int OpenBoxScreen::touched(Vec2 at) {
    for (int i = 0; i < Rules::kBoxes; ++i) {
        if (Rules::box(i) != Rules::Box::Closed) continue;
        for (const auto& area : ::part(*box(i), "hold")->children()) {
            const Size size = area->size();
            if (Rect{0, 0, size.width, size.height}.contains(area->toLocal(at))) return i;
        }
    }
    return -1;
}

// --- a box is opened ---

void OpenBoxScreen::openBox(int index) {
    // Too few tickets lead to the sale, and the rules are not asked to open anything.
    if (Rules::event.tickets() < Rules::BusinessLevelNeededTicket()) {
        openBoxSale(*parent());
        return;
    }
    // Read before open, which may already move the rules on to the next stage.
    const int stage = Rules::stage();
    auto opened = Rules::open(index);
    // Leaves before shows(), so a refused box does not start a show that nobody would end with
    // rests().
    if (!opened) return;
    shows();
    won_ = std::move(*opened);
    wonStage_ = stage + 1;
    // The tickets alone: ScheduleDisplay would also renew the price and the badge of the pass, and
    // give the crown away before the lid is off.
    text("tickets/Text", grouped(Rules::event.tickets()));
    playSoundHit("ob_eff_dial", false);
    after(flyTicket() + 0.1f, [this] {
        constexpr float lidOff = 2 / 3.0f;
        playSoundHit("ob_bit_scientist", false);
        play(won_.box, Opens, Open);
        after(lidOff, [this] { showRewardParameterize(); });
    });
}

// The time follows the distance: 600 units at 1200 a second take half a second. openBox waits for
// the returned time before it opens the lid.
float OpenBoxScreen::flyTicket() {
    constexpr float speed = 1200;
    const Vec2 from = toLocal(part("tickets/ticket")->worldPosition());
    const Vec2 to = toLocal(::part(*box(won_.box), "top")->worldPosition());
    const float seconds = (to - from).length() / speed;
    auto* ticket = make<Sprite>("boxes/ticket.png");
    ticket->setPosition(from);
    // Runs beside the toss: for the first third the ticket keeps its size, then it shrinks to 0.8
    // until it lands. The toss removes it.
    ticket->run(sequence({delay(seconds / 3), scaleTo(seconds * 2 / 3, 0.8f)}));
    ticket->run(sequence(
        {tossed({.to = to, .seconds = seconds, .height = 150, .turn = 540, .way = Ease::Linear}), removeSelf()}));
    // There may be no sparks; the ticket flies without them.
    if (Particles* sparks = addParticleGac(this, "document/meta_fishing.plist", from, {}, 1))
        sparks->run(sequence({jumpTo(seconds, to, 150, 1), removeSelf()}));
    return seconds;
}

// Light rises from the box, and what was in it.
void OpenBoxScreen::showRewardParameterize() {
    constexpr char look[] = "boxes/prize.csb";
    Node* light = add(layoutOrNothing(look), 1);
    light->setPosition(toLocal(::part(*box(won_.box), "top")->worldPosition()));
    timelineOn(*light, look)->play(0, 105, false);
    // The light goes after 105 frames at 60 a second, which is 1.75 seconds. The callbacks below
    // that reach into it come at 0.9 seconds at the latest and must stay ahead of that.
    light->run(sequence({delay(105 / 60.0f), removeSelf()}));
    Node* prize = ::part(*light, "item");
    showItem(*prize, won_.prize);
    ::part(*light, "crown")->setVisible(won_.crown);
    // One after the other: the prize leaves at 0.5 seconds, the crown at 0.9. The crown flies for
    // 0.6 and lands at 1.5, and the stage's prizes follow at about 1.67.
    if (won_.crown) {
        prize->setScale(0.8f);
        after(0.5f, [this, light] { flyPrize(*::part(*light, "item")); });
        after(0.9f, [this, light] { flyCrown(*::part(*light, "crown")); });
        after(5 / 3.0f, [this] { flyStagePrizes(); });
        return;
    }
    after(5 / 6.0f, [this, light] {
        flyPrize(*::part(*light, "item"));
        // Cleared after flyPrize, which still reads the prize and what is owed from it.
        won_ = {};
        rests();
    });
}

// Takes the place from the shown node before hiding it. won_.owed is handed on again by
// flyStagePrizes and showCrown, so it stays in won_ here.
void OpenBoxScreen::flyPrize(Node& shown) {
    flyPrizes(*parent(), {{won_.prize, shown.worldPosition()}}, won_.owed);
    shown.setVisible(false);
}

// To the bar, and to the pass, where it opens a row.
void OpenBoxScreen::flyCrown(Node& shown) {
    const Vec2 from = toLocal(shown.worldPosition());
    shown.setVisible(false);
    std::vector<std::string_view> goals{"progress/crown"};
    // A finished pass has no row left to open, so the crown flies to the bar alone.
    if (BoxPass::state() != BoxPass::Done) goals.push_back("pass");
    for (std::string_view goal : goals) {
        Node* at = part(goal);
        const Vec2 to = toLocal(at->toWorld({at->size().width / 2, at->size().height / 2}));
        auto* crown = add(std::make_unique<Sprite>("boxes/crown.png"), 1);
        crown->setPosition(from);
        // The goal swells to 1.2 and then by 1 / 1.2, which brings it back to exactly the scale it
        // had, however many crowns land.
        crown->run(sequence({tossed({.to = to, .seconds = 0.6f, .height = 120, .size = 0.36f}), call([at] {
                                 at->run(sequence({scaleBy(0.1f, 1.2f), scaleBy(0.16f, 1 / 1.2f)}));
                             }),
                             removeSelf()}));
    }
}

void OpenBoxScreen::flyStagePrizes() {
    Node* const shown[] = {part("column/prize1"), part("column/prize2")};
    flyFrom(*parent(), shown, won_.stagePrizes, won_.owed);
    // The two places stay and lose only their contents; showStage fills them with the next stage's
    // prizes.
    for (Node* prize : shown) prize->removeChildren();
    // wonStage_ counts from 1 and so equals the crowns: winning the stage with index 3 moves the
    // bar to 4 of 20.
    updateLoadingSearch(wonStage_, false);
    after(won_.allCrowns ? 1.5f : 1, [this] { whenHandIsFreeOrTapsOn(*this, "crown", [this] { showCrown(); }); });
}

void OpenBoxScreen::showCrown() {
    const auto next = alive([this] { ResolveReStart(); });
    // Emptied in won_ whichever page follows. The page for all crowns gets it; the plain crown
    // page has no use for it.
    const Owed owed = std::exchange(won_.owed, {});
    if (!won_.allCrowns) return void(openCrownFound(*parent(), wonStage_, next));
    // Two pages in a row: all crowns first, then the crown page when that one has gone. The stage
    // number is copied and the map held by a Handle, which is checked, as the map may be gone by
    // then.
    openAllCrowns(*parent(), owed, [stages = wonStage_, next, map = Handle<Node>(parent())] {
        if (map) openCrownFound(*map.get(), stages, next);
    });
}

// The boxes shut again, and the next one drops in.
void OpenBoxScreen::ResolveReStart() {
    constexpr float moved = 2 / 3.0f;
    // After the last crown no box hops or drops in: the stall is simply drawn as the rules have
    // it.
    if (won_.allCrowns) {
        ParseGame();
        rests();
        return;
    }
    playSoundHit("ob_cri_hit", false);
    bool joins = false;
    for (int i = 0; i < Rules::kBoxes; ++i) {
        if (Rules::box(i) == Rules::Box::Hidden) continue;
        // The rules already describe the new stage, the nodes still the old one. A box that the
        // rules no longer hide but that is not visible yet is therefore the one that joins.
        if (box(i)->visible()) {
            // Whether it stands open is seen by its inside, as the rules may call it closed again.
            // Open ones shut with frames 100 to 136, closed ones hop with 160 to 196.
            const bool open = ::part(*box(i), "inside")->visible();
            play(i, open ? Open : Hops, open ? Shut : Hopped);
            continue;
        }
        joins = true;
        // Waits until the others have moved. The box is made visible before showStage, which takes
        // away the jar or the pot that stood for it.
        after(moved, [this, i] {
            box(i)->setVisible(true);
            play(i, ComesIn, In);
            playSoundHit("ob_enu_paddle", false);
            showStage();
        });
    }
    // Needed even when no box joins: then this is the call that brings the new stage's prizes,
    // level and price.
    after(joins ? 1.5f : moved, [this, joins] {
        showStage();
        rests();
        if (joins) tryShowLesson(kCrown, {part("column")});
    });
}

void OpenBoxScreen::teach() {
    // Points at the first box, or at the second when the first is not closed.
    const int toOpen = Rules::box(0) == Rules::Box::Closed ? 0 : 1;
    // The chain stops at the first lesson that shows, so two of these never lie over each other.
    // The one about the price is tried apart from them, once a box costs 2.
    tryShowLesson(kTickets, {part("tickets")}) || tryShowLesson(kOpen, {box(toOpen)}) ||
        tryShowLesson(kAll, {part("progress")});
    if (Rules::BusinessLevelNeededTicket() == 2) tryShowLesson(kPrice, {part("price")});
}

// --- the pass ---

ScreenNeeds BreatheOpenBoxEnclosingPass::needs() {
    const auto with = [](BoxPass::State state, int crowns) {
        return [=] {
            atStage(3, 5)();
            BoxPass::setBuy(state);
            // The count is added to, so the crowns left by atStage go first: 0 and then 7 gives
            // exactly 7.
            Rules::changeOpenBoxDesign(0);
            Rules::changeOpenBoxDesign(crowns);
        };
    };
    return {.screen = "crown_pass",
            .open = [](Node& parent) -> Node* { return ::show<BreatheOpenBoxEnclosingPass>(parent, kName); },
            .states = {{"new", with(BoxPass::Offered, 3)},
                       {"bought", with(BoxPass::Bought, 7)},
                       {"second", with(BoxPass::SecondOffered, 2)},
                       {"done", with(BoxPass::Done, 10)}}};
}

bool BreatheOpenBoxEnclosingPass::init() {
    if (!open("boxes/pass.csb")) return false;
    button("help", [this] { openBoxPassHelp(*parent()); });
    button("take", [this] { take(); });
    button("buy", [this] { openBoxPassOffer(*parent()); });
    // The pass can be bought while these rows are open; the notice redraws them without the lock.
    notify::observe(*this, "crown_pass_bought", [this] { ScheduleDisplay(); });
    ScheduleDisplay();
    auto* rows = part<ScrollView>("rows");
    // Starts two rows before the number reached, in steps of 20 percent: 5 reached gives 3, so 60
    // percent; from 7 on it is the end of the list.
    const int toSee = std::clamp(BoxPass::reached() - 2, 0, 5);
    rows->jumpToPercent(static_cast<float>(toSee) * 20);
    return true;
}

void BreatheOpenBoxEnclosingPass::ScheduleDisplay() {
    // Rests on the order of BoxPass::State: 0 and 1 are the first pass, 2 and 3 the second, 4 is
    // done.
    const int season = BoxPass::state() / 2;
    for (int i = 0; i < 3; ++i) part(numbered("season", i))->setVisible(i == season);
    part<Bar>("bar")->setPercent(percentOf(BoxPass::reached(), BoxPass::kRows));
    text("progress", outOf(BoxPass::reached(), BoxPass::kRows));
    for (int row = 0; row < BoxPass::kRows; ++row) showRow(row);

    const bool offered = BoxPass::offered();
    part("buy")->setVisible(offered);
    if (offered) text("buy/Text", packOf(BoxPass::product())->price);
    auto* take = part<Button>("take");
    take->setVisible(BoxPass::state() != BoxPass::Done);
    take->setEnabled(BoxPass::waits());
    // Beside the buy button it stands to the left; without it, in the middle.
    take->setPosition(offered ? -172 : 0, take->position().y);
}

void BreatheOpenBoxEnclosingPass::showRow(int row) {
    // When the pass is done, each row shows as reached and taken, whatever the counts say. While a
    // pass is merely offered, its golden prizes cannot be taken, even in a reached row.
    const bool reached = row < BoxPass::reached(), done = BoxPass::state() == BoxPass::Done,
               locked = BoxPass::offered();
    showPassRow(*part(numbered("row", row)),
                {.number = row + 1,
                 .free = {BoxPass::freePrize(row), reached, done || row < BoxPass::freeTaken()},
                 .gold = {BoxPass::goldPrize(row), reached && !locked, done || row < BoxPass::goldTaken()},
                 .reached = reached || done,
                 .locked = locked});
}

void BreatheOpenBoxEnclosingPass::take() {
    if (!BoxPass::waits()) return;
    // An offered pass gives the free prizes, a bought one the golden ones too. Taking counts at
    // once, so the result goes straight into what is owed, and the redraw then shows the rows as
    // taken.
    showRewards(*parent(), oweGoods(BoxPass::offered() ? BoxPass::takeFree() : BoxPass::takeAll()));
    ScheduleDisplay();
}
