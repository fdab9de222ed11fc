/*
 * Shows the slope, takes the swipes and turns what the run reports into pictures, sounds and
 * stored results. `ParseGame` prepares the slope of the current round and `ScheduleDisplay` the
 * buttons and the purse. `tapStart` pays and creates the run; from then on `move` steps it, hands
 * caught cells to `BusyReward`, draws the new positions and lets lessons appear. `over` and
 * `showsCatch` close the run and offer the pack. The slope exists twice, here for the pictures and
 * in the run for the catching, and both must start out the same.
 */
#include "game/arcade/slide_screen.h"

#include "engine/audio.h"
#include "engine/meant.h"
#include "engine/widgets.h"
#include "game/arcade/slide_popups.h"
#include "game/economy/goods.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

namespace {

using Rules = RollerskatingSnowmanRider;

// The number of the next lesson is kept by the rules, so lessons already seen do not come again
// after a restart.
constexpr GuideStep::Progress kLessons{Rules::guideFollow, Rules::ServerGuideIndex};
constexpr Lessons lesson{kLessons};
constexpr GuideStep kStart =
    lesson({.due = 1, .says = "slide_guide_start", .lines = 1, .bubbleY = 450, .hand = {165, 90}, .reach = {3, 1}});
// In a run: the finger goes to the slope, and the lesson ends when the sledge has done it.
constexpr GuideStep kRight = lesson({.due = 2,
                                     .says = "slide_guide_right",
                                     .lines = 1,
                                     .bubbleY = 850,
                                     .hand = {-70, 90},
                                     .drag = {190, 0},
                                     .tap = GuideStep::Passes});
constexpr GuideStep kLeft = lesson({.due = 3,
                                    .says = "slide_guide_left",
                                    .lines = 1,
                                    .bubbleY = 850,
                                    .hand = {70, 90},
                                    .drag = {-190, 0},
                                    .tap = GuideStep::Passes});
constexpr GuideStep kCatch = lesson(
    {.due = 4, .says = "slide_guide_catch", .lines = 2, .bubbleY = 262, .hand = {0, 90}, .tap = GuideStep::Passes});

// The place in the list is the number of the item, 0 to 6; both kinds of coins must be sorted out
// before it is used.
constexpr const char* kPictures[] = {"rainbow", "shots", "blue", "lightning", "extra", "glowworm", "three"};

std::string pictureOf(GameItem item) {
    const char* name = item == GameItem::Coins       ? "coin"
                       : item == GameItem::CoinsPile ? "coins"
                                                     : kPictures[static_cast<std::size_t>(item)];
    return "slide/" + std::string(name) + ".png";
}

// Far things are a little smaller.
float sizeAt(float y) { return std::clamp(1.08f - y / 3600, 0.7f, 1.1f); }

// Makes a state for the pictures. The guide goes to 5, past the last lesson of a run, so that none
// covers the screen. The finish comes last, since each `next` empties the catch.
std::function<void()> inRound(int round, int tickets, bool finished = false) {
    return [=] {
        Rules::kEvent.beganAnHourAgo();
        Rules::reset();
        Rules::ServerGuideIndex(5);
        while (Rules::round() < round) Rules::next();
        Rules::event.letHave(tickets);
        if (finished) Rules::finish(slideCatchShown());
    };
}

}  // namespace

constexpr GuideStep kSlideIconLesson = lesson.atIcon("slide_guide_icon");

// The tickets fit the prices: 30 just pay round 1, while 7 are too few for round 4, which costs
// 36.
ScreenNeeds SlideScreen::needs() {
    return {.screen = "snow_slide",
            .open = [](Node& parent) -> Node* { return ::show<SlideScreen>(parent, kName); },
            .states = {{"new", inRound(1, 30)},
                       {"short", inRound(4, 7)},
                       {"rich", inRound(9, 12345)},
                       {"finished", inRound(5, 40, true)},
                       {"run", inRound(1, 30), [](Node& opened) { static_cast<SlideScreen&>(opened).tapStart(); }}}};
}

bool SlideScreen::init() {
    if (!open("arcade/slide.csb", Rules::kEvent)) return false;
    // Height and size as laid out are noted once; `showSlope` reckons from them each time, so no
    // error adds up over a run.
    for (const auto& child : part("beside")->children())
        beside_.push_back({child.get(), child->position().y, child->scaleX()});
    whenFree("help", [this] { openSlideHelp(*parent()); });
    whenFree("pack", [this] { openSlidePack(*parent()); });
    whenFree("start", touch::whenMeant([this] { tapStart(); }), {});
    whenFree("next", touch::whenMeant([this] {
                 touch::holdBack();  // "Start" comes in its place
                 Rules::next();
                 ParseGame();
                 ScheduleDisplay();
             }));
    TouchListener fingers;
    fingers.began = [this](const Touch&) {
        // Each new touch starts from zero, so a short way is enough again for the first change of
        // track.
        way_ = 0;
        steered_ = false;
        // The number stands one past the lesson while it shows. The lesson about catching asks for
        // no swipe, so a touch ends it.
        if (run_ && lessonShows() && Rules::guideFollow() == kCatch.due + 1) ThatGuideSinger::instance->done();
        if (run_ && run_->complete()) hurries_ = true;  // nothing more lies before him
        return true;
    };
    // Only the way sideways since the last report counts.
    fingers.moved = [this](const Touch& finger) { swipes(finger.at.x - finger.before.x); };
    part("veil")->listen(std::move(fingers));
    runs(0, [this](float dt) { move(dt); });
    ParseGame();
    ScheduleDisplay();
    return true;
}

// --- before and after a run ---

void SlideScreen::ScheduleDisplay() {
    // The cost is 0 when a paid run was broken off; then the button shows its other face instead
    // of a price.
    const bool finished = Rules::finished();
    text("purse/tickets", grouped(Rules::event.tickets()));
    const int cost = Rules::BusinessLevelNeededTicket();
    text("start/asks/cost", std::to_string(cost));
    part("start/asks")->setVisible(cost > 0);
    part("start/paid")->setVisible(cost == 0);
    part("purse")->setVisible(!finished);
    part("start")->setVisible(!finished);
    part("next")->setVisible(finished);
    part<Button>("pack")->setEnabled(Rules::forSale());
}

// Drops a run still there and shows the round at rest: at the top before a run, and at the end,
// with the sledge 200 higher, when the round is finished. The slope taken here is the one
// `tapStart` gives to the run, so what is seen before the start is what will come.
void SlideScreen::ParseGame() {
    run_.reset();
    slope_ = SlideSlope::of(Rules::round());
    part("prizes")->removeChildren();
    const bool finished = Rules::finished();
    showSlope(finished ? SlideRun::kLength : 0);
    part("sledge")->setPosition(SlideRun::kStartX, SlideRun::kStartY + (finished ? SlideRun::kGlides : 0));
    part<Sprite>("sledge/body")->setPicture("slide/sledge_ride.png");
    part("sledge/tracks")->setVisible(false);
    part("sledge/body")->setVisible(true);
    part("sledge/empty")->setVisible(false);
    part("cheer")->setVisible(false);
    showCaught();
}

// Only a finished round has a stored catch. At the start of a run the list is empty, which clears
// the slots and sets the coins to 0.
void SlideScreen::showCaught() {
    std::vector<Item> caught = Rules::finished() ? Rules::caught() : std::vector<Item>{};
    for (int i = 0; i < 4; ++i) {
        Node* slot = part(numbered("caught", i));
        slot->removeChildren();
        if (static_cast<std::size_t>(i) < caught.size() && caught[static_cast<std::size_t>(i)].item != GameItem::Coins)
            showItem(*slot, caught[static_cast<std::size_t>(i)]);
    }
    // The coins are the last of the goods if there are any.
    const int coins = caught.empty() || caught.back().item != GameItem::Coins ? 0 : caught.back().count;
    text("coins_caught/Text", grouped(coins));
}

void SlideScreen::teach() {
    if (Rules::playable() > 0) tryShowLesson(kStart, {part("start")});
}

// --- the slope ---

void SlideScreen::showSlope(float moved) {
    constexpr float row = 360, beside = 1800, below = -260;
    // The ground repeats every 360 points, so it need only shift within one row.
    part("slope")->setY(-std::fmod(moved, row));
    for (const Beside& each : beside_) {
        // Things beside the slope go round in a circle of 1800, between -260 and 1540. One laid
        // out at 100 comes, after 1000, to 100 - 1000 + 260 = -640, is raised by 1800 and stands
        // at 900. `fmod` keeps the minus sign, hence the correction.
        float y = std::fmod(each.y - moved - below, beside);
        if (y < 0) y += beside;
        y += below;
        each.node->setY(y);
        each.node->setScale(each.size * sizeAt(y));
        // Whatever stands lower on the screen is nearer and has to cover what is behind it.
        each.node->setZ(static_cast<int>(-y / 20));
    }
    part("gate")->setY(SlideRun::rowY(slope_, 0, moved) + 250);
    part("arch")->setY(SlideRun::rowY(slope_, SlideSlope::kFinishRow, moved));
    const float percent = moved * 100 / SlideRun::kLength;
    part<Bar>("way/bar")->setPercent(percent);
    // The head goes with the bar, from -254 at 0 to 266 at 100 percent.
    part("way/head")->setX(-254 + 5.2f * percent);
    showPrizes(moved);
}

// Only those near the window are there.
void SlideScreen::showPrizes(float moved) {
    constexpr float from = -120, to = 1240;
    Node* prizes = part("prizes");
    for (int row = 0; row < SlideSlope::kRows; ++row) {
        const float y = SlideRun::rowY(slope_, row, moved);
        const bool near = y > from && y < to;
        // Rows come in rising order, so beyond this one none can be near.
        if (!near && y > to + 400) break;
        for (int track = 0; track < SlideSlope::kTracks; ++track) {
            auto& prize = prizes_[static_cast<std::size_t>(track)][static_cast<std::size_t>(row)];
            const Item& item = slope_.cells[static_cast<std::size_t>(track)][static_cast<std::size_t>(row)];
            if (!near) {
                if (prize) prize->remove();
                continue;
            }
            if (item.item == GameItem::None) continue;
            if (!prize) {
                // Later rows get a lower order, so a near prize covers a far one.
                Node* made = prizes->add(layoutOrNothing("arcade/slide_prize.csb"), -row);
                ::part<Sprite>(*made, "picture")->setPicture(pictureOf(item.item));
                const bool coins = SlideSlope::isCoins(item.item);
                setTeamworkString(::part<Label>(*made, "Text"), coins ? "" : "x" + std::to_string(item.count));
                made->setX(SlideRun::cellX(track));
                prize = made;
            }
            prize->setY(y);
            prize->setScale(sizeAt(y));
        }
    }
}

void SlideScreen::place() {
    showSlope(run_->moved());
    part("sledge")->setPosition(run_->x(), run_->y());
    constexpr const char* pictures[] = {"slide/sledge_left.png", "slide/sledge_ride.png", "slide/sledge_right.png"};
    // The lean of -1, 0 or 1 becomes place 0, 1 or 2.
    part<Sprite>("sledge/body")->setPicture(pictures[run_->lean() + 1]);
}

// --- a run ---

void SlideScreen::tapStart() {
    const int cost = Rules::BusinessLevelNeededTicket();
    if (!Rules::start()) {
        openMissingTickets(*parent(), {"arcade/ticket_slide.png", Rules::event.tickets(), cost});
        return;
    }
    shows();
    playSoundHit("ob_poo_meet", false);
    // The run gets a copy of the slope. `BusyReward` can therefore empty cells here without
    // touching those the run looks at.
    run_.emplace(slope_);
    way_ = 0;
    // The first lesson comes 3.5 seconds into the run: the slope has been moving for 0.7, and
    // steering, open from 2.7 on, is possible.
    lessonIn_ = 3.5f;
    hurries_ = false;
    text("purse/tickets", grouped(Rules::event.tickets()));
    showCaught();
    flyTicket("arcade/ticket_slide.png", *part("purse/ticket"), part("sledge")->toWorld({0, 90}));
    part("ready")->run(sequence({ease(Ease::CubicIn, moveTo(0.3f, {0, -380})), hide()}));
}

// One step of the run and of its picture. After the end it does nothing, so `over` is called once.
void SlideScreen::move(float dt) {
    if (!run_) return;
    if (run_->over()) return;
    // In a hurry it takes six steps of the usual length. That begins only after the fourth
    // booster, so nobody rushes past a prize.
    for (int i = hurries_ ? 6 : 1; i > 0; --i)
        if (const auto cell = run_->step(dt)) BusyReward(*cell);
    countDown(SlideRun::kLeadIn - run_->seconds());
    place();
    // True at the first movement and again after each `holds`, which stopped the sound of the
    // sledge. The start signal and the hint are for the beginning alone: 100 points are gone in
    // less than a fifth of a second.
    if (run_->moved() > 0 && !std::exchange(sounds_, true)) {
        if (run_->moved() < 100) {
            playSoundHit("ob_rec_witness", false);
            if (Rules::guideFollow() > kCatch.due) showHint();  // else lessons say it
        }
        sound_ = playSoundHit("runners", true);
        part("sledge/tracks")->setVisible(true);
    }
    if (run_->over()) return over();
    teachRun(dt);
}

// The mark is cleared too, so that `move` starts the sound again when the run goes on.
void SlideScreen::holds() {
    sounds_ = false;
    if (sound_ != -1) audio::stop(std::exchange(sound_, -1));
}

// One after the other, and whoever cannot go further to that side knows already how it is done.
void SlideScreen::teachRun(float dt) {
    const int step = Rules::guideFollow();
    // The time runs only while a lesson of the run is still due, and `swipes` sets it anew after
    // each of the two for steering.
    if (step < kRight.due || step > kCatch.due || (lessonIn_ -= dt) > 0) return;
    if ((step == kRight.due && run_->lane() == 1) || (step == kLeft.due && run_->lane() == -1))
        return Rules::ServerGuideIndex(step + 1);
    // The last lesson waits for a booster to point at; it is asked again at each step.
    if (step == kCatch.due && !prizesAhead()) return;
    tryShowLesson(step == kRight.due ? kRight : step == kLeft.due ? kLeft : kCatch, {part("sledge")});
}

// The band lies 250 to 410 points above the sledge, which is about 0.4 to 0.7 seconds away. Coins
// do not count.
bool SlideScreen::prizesAhead() {
    constexpr float from = 640, to = 800;
    for (int row = 0; row < SlideSlope::kRows; ++row)
        if (const float y = SlideRun::rowY(slope_, row, run_->moved()); y > from && y < to)
            for (const auto& track : slope_.cells)
                if (const GameItem prize = track[static_cast<std::size_t>(row)].item;
                    prize != GameItem::None && !SlideSlope::isCoins(prize))
                    return true;
    return false;
}

// One swipe, one track: how far a finger goes, and how it rolls as it lifts, is not meant. Who keeps it down steers
// again when the sledge has come to rest, with a way that can only be meant.
void SlideScreen::swipes(float by) {
    constexpr float enough = 8, again = 90;
    if (!run_) return;
    // After a change of track the way stays 0 while the sledge leans. Only what the finger does
    // once it has come to rest adds up to the 90.
    way_ = steered_ && run_->lean() != 0 ? 0 : way_ + by;
    if (std::fabs(way_) < (steered_ ? again : enough)) return;
    // The way is used up here, even if the swipe then turns out to be the wrong one for the
    // lesson.
    const int side = std::exchange(way_, 0.0f) > 0 ? 1 : -1;
    if (lessonShows()) {
        // While the lesson for the right shows, the number is already 3. The lesson for the left
        // is the other one that a swipe can end.
        const int asked = Rules::guideFollow() == kRight.due + 1 ? 1 : -1;
        if (side != asked) return;
        // The lesson is ended first and the same swipe then steers, so the player sees at once
        // what it does.
        ThatGuideSinger::instance->done();
        lessonIn_ = asked > 0 ? 1.2f : 2.5f;
    }
    steered_ = true;  // also when there is no track on that side
    if (!run_->steer(side)) return;
    hideHint();
    playSoundHit("ob_fin_to", false);
}

// Shows one catch that the run has already counted: the prize vanishes, and its picture flies to
// its slot.
void SlideScreen::BusyReward(const SlideRun::Cell& cell) {
    // A copy, because the cell is emptied below while the flight still needs the item.
    const Item item = slope_.cells[static_cast<std::size_t>(cell.track)][static_cast<std::size_t>(cell.row)];
    const SlideCatch& caught = run_->caught();
    // The catch is stored with the fourth booster and not at the bottom, so a game closed during
    // the glide does not lose it. The coins are final as well, since nothing is caught afterwards.
    if (caught.taken == 4 && !Rules::finished()) Rules::finish(caught);
    const bool coins = SlideSlope::isCoins(item.item);
    playSoundHit(coins ? "ob_pre_cold" : "ob_may_placeholder", false);
    auto& prize = prizes_[static_cast<std::size_t>(cell.track)][static_cast<std::size_t>(cell.row)];
    const Vec2 from = prize ? toLocal(prize->worldPosition()) : part("sledge")->position();
    if (prize) prize->remove();
    // Otherwise `showPrizes` would make the prize again at the next drawing.
    slope_.cells[static_cast<std::size_t>(cell.track)][static_cast<std::size_t>(cell.row)] = SlideSlope::kNothing;
    glitter(from, coins ? 0.6f : 1.1f);

    // The run has counted the booster already, so the first one, with `taken` at 1, goes to slot
    // 0.
    Node* slot = coins ? part("coins_caught") : part(numbered("caught", caught.taken - 1));
    auto flies = std::make_unique<Sprite>(pictureOf(item.item));
    flies->setPosition(from);
    const float seconds = coins ? 0.35f : 0.5f;
    // The slot changes only when the picture arrives. The total of coins is the one of this catch,
    // taken along by value, so later catches do not show before they land.
    flies->run(
        sequence({together({ease(Ease::SineIn, jumpTo(seconds, toLocal(slot->worldPosition()), 90, 1)),
                            sequence({scaleTo(seconds * 0.3f, coins ? 0.9f : 1.3f), scaleTo(seconds * 0.7f, 0.5f)})}),
                  call([this, slot, item, coins, total = caught.coins] {
                      if (coins)
                          text("coins_caught/Text", grouped(total));
                      else
                          showItem(*slot, item);
                      // A second prize may land while the slot still bounces from the first; the
                      // old movement must not pull against the new one.
                      slot->stopActions();
                      slot->run(sequence({scaleTo(0.08f, 0.8f), scaleTo(0.14f, 0.62f)}));
                  }),
                  removeSelf()}));
    add(std::move(flies), 2);
}

// He jumps off the sledge for joy, and the pack opens.
void SlideScreen::over() {
    // Called by hand, since nothing lies over the screen here, and the sound of the sledge would
    // go on.
    holds();
    hideHint();
    playSoundHit("ob_cts_fossil", false);
    part("sledge/body")->setVisible(false);
    part("sledge/empty")->setVisible(true);
    part("sledge/tracks")->setVisible(false);
    Node* cheer = part("cheer");
    const Vec2 at = part("sledge")->position();
    cheer->setPosition(at.x, at.y + 40);
    // Three jumps take 1.35 seconds, so they are done when the 1.5 seconds below are over.
    cheer->run(sequence({show(), repeat(3, jumpBy(0.45f, {}, 56, 1))}));
    for (float x : {160.0f, 360.0f, 560.0f}) glitter({x, at.y + 220}, 1.6f);
    after(1.5f, [this] { whenHandIsFreeOrTapsOn(*this, "ready", [this] { showsCatch(); }); });
}

// "Once more!" gives up what he has caught, and comes with the page that shows it: he may still tap to get down faster.
void SlideScreen::showsCatch() {
    // The way out begun in `tapStart` ends by hiding the part; it is stopped so that it cannot
    // hide what now comes back.
    part("ready")->stopActions();
    part("ready")->run(sequence({show(), ease(Ease::BackOut, moveTo(0.35f, {}))}));
    rests();
    // A pack already bought is not offered again.
    if (Rules::forSale()) openSlidePack(*parent());
}
