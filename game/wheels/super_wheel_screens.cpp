/*
 * Shows spins that the rules have already decided. On the Super Wheel a tap pays and draws, the
 * wheel turns to the segment, a spark flies to the ruby, the bar moves on, and the reward is shown
 * before the screen comes to rest and may offer the ruby wheel. On the ruby wheel a purchase draws
 * the spin and puts it in a queue, which is played one by one until it is empty and the wheel
 * closes.
 */
#include "game/wheels/super_wheel_screens.h"

#include "engine/meant.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/purchases.h"
#include "game/economy/reward_show.h"
#include "game/events/event_popups.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

using Rules = LayerDogRoulette;

constexpr char kLeave[] = "LayerSuperRouletteQuit";

constexpr GuideStep::Progress kLessons{Rules::guideFollow, Rules::ServerGuideIndex};
constexpr Lessons lesson{kLessons};
constexpr GuideStep kSpin =
    lesson({.due = 0, .says = "super_roulette:tickets_spin", .lines = 1, .bubbleY = 420, .hand = {0, 100}});

constexpr FixedPage openHelp{"LayerSuperRouletteHelp", "wheels/super_help.csb"};

// To leave is to give up the ruby wheel: the steps go back to 0, so two more paid spins are needed
// before it waits again.
Node* askToLeave(Node& map) {
    return show<EventNotice>(map, kLeave,
                             EventPage{.layout = "wheels/ruby_leave.csb", .tried = ifMeant([] {
                                                                              Rules::setx10Planarity(0);
                                                                              closeOpen(LayerSuperGarden::kName);
                                                                          })});
}

void showWon(Node& over, const WheelSpin& won, std::function<void()> then) {
    playSoundHit("ob_ass_lift", false);
    showRewards(over, {{won.prize}, won.owed}, std::move(then));
}

// Returns a function that prepares a state for a screen to open in. reset() must come first, since
// the tickets and steps set after it belong to the period that it begins. The lesson is put at 1,
// past kSpin, which is due at 0.
std::function<void()> with(int tickets, int steps) {
    return [=] {
        Rules::kEvent.beganAnHourAgo();
        Rules::reset();
        Rules::ServerGuideIndex(1);
        Rules::event.letHave(tickets);
        Rules::setx10Planarity(steps);
    };
}

}  // namespace

// --- the Super Wheel ---

ScreenNeeds SuperWheelScreen::needs() {
    return {.screen = kName,
            .open = [](Node& parent) -> Node* { return ::show<SuperWheelScreen>(parent, kName); },
            .states = {{"new", with(30, 0)}, {"half", with(12345, 1)}, {"stopped_on_3", [] {
                                                                            // with() only builds the function; the second pair
                                                                            // of brackets runs it. Then init() finds 3 as the
                                                                            // last segment and stands the wheel there.
                                                                            with(30, 1)();
                                                                            Rules::event.set(Rules::Last, 3);
                                                                        }}}};
}

bool SuperWheelScreen::init() {
    if (!open("wheels/super.csb", Rules::kEvent)) return false;
    wheel_ = bind<PrizeWheel>(*part("wheel"), PrizeWheel::Kind{});
    wheel_->stand(Rules::index());
    whenFree("spin", touch::whenMeant([this] { spin(); }));
    whenFree("help", [this] { openHelp(*parent()); });
    whenFree("tickets", [this] { popUpAndGo(*part("tip")); });
    showSteps(Rules::x10Planarity(), true);
    ScheduleDisplay();
    return true;
}

void SuperWheelScreen::ScheduleDisplay() {
    text("tickets/Text", grouped(Rules::event.tickets()));
    showSteps(Rules::x10Planarity(), true);
}

void SuperWheelScreen::stands() {
    rests();
    // rubyWaits is handed over as a function, not as its present value.
    offers(0, Rules::rubyWaits, [this] { openRuby(); });  // not while he spins on
}

void SuperWheelScreen::teach() {
    if (Rules::playable() > 0) tryShowLesson(kSpin, {part("spin")});
}

// Two steps fill the bar: 1 gives 50 percent, 2 gives 100. With atOnce the bar just jumps there;
// otherwise it slides, and the ruby swells and shrinks back to its own size, since the second
// factor is the inverse of the first. At the full count it swells more and its face turns twice.
void SuperWheelScreen::showSteps(int steps, bool atOnce) {
    auto* bar = part<Bar>("progress/bar");
    const float percent = 50 * static_cast<float>(steps);
    if (atOnce) return bar->setPercent(percent);
    bar->run(bar->percentTo(0.5f, percent));
    Node* ruby = part("ruby");
    const float grows = steps < Rules::kStepsToRuby ? 1.15f : 1.5f;
    ruby->run(sequence({delay(0.3f), scaleBy(0.2f, grows), scaleBy(0.25f, 1 / grows)}));
    if (steps >= Rules::kStepsToRuby) part("ruby/face")->run(ease(Ease::SineOut, rotateBy(1.2f, 720)));
}

void SuperWheelScreen::spin() {
    // Tickets, prize and step are settled here, before anything moves. Without enough tickets
    // nothing has changed and only the tip pops up.
    auto won = Rules::spin();
    if (!won) return popUpAndGo(*part("tip"));
    shows();
    text("tickets/Text", grouped(Rules::event.tickets()));
    flyTicket("wheels/ticket_super.png", *part("tickets"), part("wheel")->worldPosition());
    // The step count is taken now, so that the bar later shows the one that belongs to this spin.
    wheel_->turnTo(won->segment, [this, won = *won, steps = Rules::x10Planarity()] { stopped(won, steps); });
}

void SuperWheelScreen::stopped(const WheelSpin& won, int steps) {
    part<Sprite>("bird")->setPicture("wheels/wren_top_glad.png");
    const float seconds = flySpark();
    after(seconds, [this, steps] { showSteps(steps, false); });
    // The bar starts when the spark arrives after 0.8 seconds, and the reward follows at 1.5, when
    // the bar's half second is over. The reward is shown over the parent, not over this screen, so
    // the callback that uses this goes through alive().
    after(seconds + 0.7f, [this, won] {
        showWon(*parent(), won, alive([this] {
            wheel_->light(false);
            part<Sprite>("bird")->setPicture("wheels/wren_top.png");
            stands();
        }));
    });
}

void SuperWheelScreen::openRuby() { ::show<LayerSuperGarden>(*parent(), LayerSuperGarden::kName); }

float SuperWheelScreen::flySpark() {
    constexpr float seconds = 0.8f;
    // Pointer and ruby have different parents, so both places are brought into this screen's own
    // coordinates, where the sparks are added.
    const Vec2 start = toLocal(part("pointer")->worldPosition()), end = toLocal(part("ruby")->worldPosition());
    if (Particles* sparks = addParticleGac(this, "document/meta_fishing.plist", start, {}, 1.6f))
        sparks->run(sequence({bezierTo(seconds, KnapsackControlPoint(start, end, 0.3f, 0.3f),
                                       KnapsackControlPoint(start, end, 0.3f, 0.7f), end),
                              removeSelf()}));
    // Returned even when no sparks could be made, because stopped() times the bar and the reward
    // by it.
    return seconds;
}

// --- the Ruby Wheel ---

ScreenNeeds LayerSuperGarden::needs() {
    return {.screen = kName,
            .open = [](Node& parent) -> Node* { return ::show<LayerSuperGarden>(parent, kName); },
            .close = "",
            .states = {{"stopped_on_3", [] {
                            with(30, 2)();
                            Rules::event.set(Rules::LastRuby, 3);
                        }}}};
}

bool LayerSuperGarden::init() {
    if (!open("wheels/ruby.csb")) return false;
    make<Engages>([this] { return turns_; });
    bind<ItemCoinsWrite_only>(*part("coins"));
    wheel_ = bind<PrizeWheel>(*part("wheel"), PrizeWheel::Kind{});
    wheel_->stand(Rules::Twice());
    text("price", packOf(Rules::kProduct)->price);
    button("spin", [this] {
        if (!turns_) buy(Rules::kProduct);
    });
    // Closing only asks; the wheel itself goes when the player confirms in askToLeave(), or when
    // next() runs out of spins.
    button("close", [this] {
        if (!turns_) askToLeave(*parent());
    });
    return true;
}

void LayerSuperGarden::bought(Node& scene, const thanks::Order& order) {
    // Drawn before a wheel is looked for, so the prize does not depend on whether one can be
    // shown.
    WheelSpin won = Rules::rubySpin();
    // The question whether to leave may still be open, and a yes would close the wheel under the
    // spin just bought.
    closeOpen(kLeave);
    if (auto* wheel = dynamic_cast<LayerSuperGarden*>(scene.find(kName))) return wheel->spin(std::move(won));
    thanks::say(scene, order, [won = std::move(won)](Node& over) {
        auto* wheel = ::show<LayerSuperGarden>(over, kName);
        if (wheel) wheel->spin(won);
        return wheel;
    });
}

void LayerSuperGarden::spin(WheelSpin won) {
    spins_.push_back(std::move(won));
    // turns_ is asked, not the queue: while the last reward is on show the queue is already empty,
    // yet next() is still to come and will find the new spin.
    if (!turns_) next();
}

// Plays the front of the queue and is called again after each reward. With two purchases the first
// turns at once and the second waits; the third call finds nothing and closes the wheel. turns_
// stays true in between, which keeps both buttons still.
void LayerSuperGarden::next() {
    turns_ = !spins_.empty();
    if (!turns_) return close();
    wheel_->turnTo(spins_.front().segment, [this] {
        after(0.8f, [this] {
            whenHandIsFreeOrTapsOn(*this, "won", [this] {  // the player may look into the store by then
                // Copied before the pop, which destroys the front element.
                const WheelSpin won = spins_.front();
                spins_.pop_front();
                showWon(*parent(), won, alive([this] { next(); }));
            });
        });
    });
}

std::vector<ScreenNeeds> superWheelPages() {
    return {{.screen = "super_wheel_help", .open = openHelp},
            {.screen = "ruby_leave", .open = askToLeave, .close = "stay"}};
}
