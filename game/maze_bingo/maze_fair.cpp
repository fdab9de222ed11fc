/*
 * Shows the fair and plays the building of one thing after another. A press on the build button
 * asks FairRules::build(), which pays and stores the result at once; the screen then only acts out
 * what now_ holds: planks fly, the thing drops, a chapter's gift is shown. After that goOn()
 * either lets the screen rest or starts the chain of pop-ups for a finished fair. Since the record
 * is ahead of the picture during this, the animation reads now_ and not FairRules::built().
 */
#include "game/maze_bingo/maze_fair.h"

#include "engine/meant.h"
#include "engine/widgets.h"
#include "game/economy/claimed_rewards.h"
#include "game/events/event_popups.h"
#include "game/maze_bingo/maze_lessons.h"
#include "game/maze_bingo/maze_states.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <utility>

using namespace engine;

namespace {

constexpr int kCarpet = 28;  // it lies where the builder stood

// Things count from 0 and their pictures from 1, so thing 0 takes picture 1.
std::string pictureOf(int thing) { return "maze/fair/" + twoDigits(thing + 1) + ".png"; }

Node* showAnew(Node& map, std::function<void()> gone) {
    return show<EventNotice>(map, "fair_anew", EventPage{.layout = "maze/fair_anew.csb", .gone = std::move(gone)});
}

Node* showPrize(Node& map, const Owed& owed, std::function<void()> gone) {
    return show<EventPrize>(map, "fair_prize",
                            EventPage{.layout = "maze/fair_prize.csb",
                                      .goods = {{GameItem::Coins, FairRules::kWholePays}},
                                      .gone = std::move(gone),
                                      .sound = "ob_com_none"},
                            owed);
}

Node* showAllBuilt(Node& map, std::function<void()> gone) {
    return show<EventNotice>(
        map, "fair_whole",
        EventPage{.layout = "maze/fair_whole.csb", .gone = std::move(gone), .sound = "ob_ema_which"});
}

// Returns a function, so nothing is changed until the state is wanted. The base state is set
// first, and the fair's own numbers are laid over it.
std::function<void()> withBuilt(int built, int planks) {
    return [=] {
        mazeRuns(0)();
        FairRules::stand(built, planks);
    };
}

}  // namespace

ScreenNeeds ThanksgivingPandaSealBuild::needs() {
    return {.screen = kName,
            .open = [](Node& parent) -> Node* { return ::show<ThanksgivingPandaSealBuild>(parent, kName); },
            .states = {{"new", withBuilt(0, 45)}, {"half", withBuilt(17, 1040)}, {"last", withBuilt(29, 12345)}}};
}

std::vector<ScreenNeeds> fairPopUps() {
    return {{.screen = "fair_whole", .open = [](Node& map) { return showAllBuilt(map, {}); }, .close = "confirm"},
            {.screen = "fair_prize",
             .open = [](Node& map) { return showPrize(map, owe(GameItem::Coins, FairRules::kWholePays), {}); },
             .close = ""},
            {.screen = "fair_anew", .open = [](Node& map) { return showAnew(map, {}); }, .close = "confirm"}};
}

bool ThanksgivingPandaSealBuild::init() {
    if (!open("maze/fair.csb", LayerHotelMaze::kEvent)) return false;
    // A thing whose look is no Sprite keeps what the layout gave it.
    for (int i = 0; i < FairRules::kThings; ++i)
        if (auto* look = dynamic_cast<Sprite*>(thing(i)->find("look"))) look->setPicture(pictureOf(i));
    whenFree("build", touch::inRhythm([this] { AssignmentEf(); }), {});
    ScheduleDisplay();
    return true;
}

void ThanksgivingPandaSealBuild::ScheduleDisplay() {
    // The number of things built is also the index of the next one, so it picks the place of the
    // mark and the price.
    const int built = FairRules::built();
    text("planks/Text", grouped(LayerHotelMaze::planks()));
    showThings(built);
    showProgress(built, built);
    Node* mark = part("mark");
    mark->setVisible(true);
    mark->setPosition(part(numbered("place", built))->position());
    text("sign/price", grouped(FairRules::getCostTargetPool(built)));
    // Grey is only a look: the button still takes the press, and AssignmentEf() answers it with
    // refuse().
    const char* colour = FairRules::canBuild() ? "ui/button_small_green.png" : "ui/button_small_grey.png";
    part<Button>("build")->setPictures(colour, colour, colour);
}

void ThanksgivingPandaSealBuild::teach() {
    // The build lesson needs enough planks, as its step asks for a real press on the button.
    if (FairRules::canBuild()) tryShowLesson(maze_lessons::kBuild, {part("build")});
    tryShowLesson(maze_lessons::kMorePlanks, {part("planks")});
}

void ThanksgivingPandaSealBuild::showThings(int built) {
    constexpr int shade = 128;
    for (int i = 0; i < FairRules::kThings; ++i) {
        Node* each = thing(i);
        // With 17 built, things 0 to 16 are solid, thing 17 is a half-clear preview of what comes
        // next, and the rest are hidden.
        each->setVisible(i <= built);
        each->setOpacity(i < built ? 255 : shade);
    }
    // At 28 built the carpet is the next preview and needs the builder's spot, so the builder goes
    // one step before it is built.
    part("builder")->setVisible(built < kCarpet);
}

void ThanksgivingPandaSealBuild::showProgress(int chapterOf, int built) {
    // The chapter is chosen apart from the count so that a finished chapter can be shown full.
    // After thing 3 the call is (3, 4), which gives 4 of 4, while (4, 4) would already give 0 of 4
    // in the next chapter. After thing 29 it also keeps 30, which has no chapter, out of the
    // lookup.
    const FairRules::Chapter chapter = FairRules::chapterOf(chapterOf);
    const int done = built - chapter.first;
    text("chapter", textOf("panda_maze:gift") + " " + std::to_string(chapter.number + 1));
    text("progress", outOf(done, chapter.size));
    part<Bar>("bar")->setPercent(percentOf(done, chapter.size));
    text("all", outOf(built, FairRules::kThings));
}

void ThanksgivingPandaSealBuild::refuse() {
    Node* hint = part("hint");
    // A new press starts the hint over, so it stays for its full time after the last one.
    hint->stopActions();
    hint->run(sequence({show(), scaleTo(0, 0.4f), ease(Ease::BackOut, scaleTo(0.2f, 1)), delay(1.6f), hide()}));
    Node* mark = part("mark");
    // The shake is relative and adds up to zero. It is not started again while it runs, since
    // breaking it off would leave the mark beside its place.
    if (!mark->hasActions())
        mark->run(sequence({moveBy(0.05f, {6, 0}), moveBy(0.1f, {-12, 0}), moveBy(0.05f, {6, 0})}));
}

void ThanksgivingPandaSealBuild::AssignmentEf() {
    // The waits match the animations: the third bundle starts at 0.10 and flies 0.35, so it lands
    // at 0.45. The drop and its bounces take 0.48 seconds, just inside the 0.5 that follow.
    constexpr float planksFly = 0.45f, stands = 0.5f;
    auto built = FairRules::build();
    if (!built) return refuse();
    shows();
    // Kept in a member because the delayed steps below read it after this method has returned.
    now_ = std::move(*built);
    part("hint")->setVisible(false);
    part("mark")->setVisible(false);
    // The price has been paid by now, so the count falls as the planks set off.
    text("planks/Text", grouped(LayerHotelMaze::planks()));
    Node* place = part(numbered("place", now_.thing));
    flyPlanks(toLocal(place->worldPosition()));
    after(planksFly, [this] {
        drop(now_.thing);
        showProgress(now_.thing, now_.thing + 1);
    });
    after(planksFly + stands, [this] {
        if (!now_.gift) return goOn();
        // The gift is moved out of now_, so it is handed over once; goOn() waits until its pop-up
        // has gone.
        LayerCarCoffee::open(*parent(), std::exchange(now_.gift, {}), alive([this] { goOn(); }));
    });
}

void ThanksgivingPandaSealBuild::flyPlanks(Vec2 to) {
    constexpr int bundles = 3;
    // Both ends of the flight are in this screen's own space, though the icon and the place hang
    // under other nodes.
    const Vec2 from = toLocal(part("planks/icon")->worldPosition());
    playSoundHit("ob_pin_delicious", false);
    for (int i = 0; i < bundles; ++i) {
        auto* planks = make<Sprite>("items/planks.png");
        planks->setPosition(from);
        planks->setScale(0.45f);
        planks->run(sequence({delay(0.05f * static_cast<float>(i)),
                              tossed({.to = to, .seconds = 0.35f, .height = 60, .turn = 200, .way = Ease::SineIn}),
                              removeSelf()}));
    }
}

void ThanksgivingPandaSealBuild::drop(int index) {
    constexpr float high = 260, falls = 0.26f;
    Node* each = thing(index);
    // The layout position is the goal, so it must be read before the thing is lifted.
    const Vec2 at = each->position();
    each->setOpacity(255);
    each->setPosition(at.x, at.y + high);
    each->run(sequence({ease(Ease::CubicIn, moveTo(falls, at)), call([this, at] {
                            playSoundHit("ob_tha_singer", false);
                            // The resting point is in the space of the things, so it goes through
                            // world space to reach this screen's.
                            glitter(toLocal(part("things")->toWorld(at)), 1.4f);
                        }),
                        scaleTo(0.06f, 1.08f, 0.9f), scaleTo(0.08f, 0.97f, 1.05f), scaleTo(0.08f, 1)}));
    // Thing 27 is the last before the carpet; the fade leads to the state in which showThings()
    // hides the builder.
    if (index + 1 == kCarpet) part("builder")->run(fadeOut(0.2f));
}

// A finished fair skips rests(): the record has already gone back to 0, and drawing it now would
// show an empty fair.
void ThanksgivingPandaSealBuild::goOn() { now_.whole ? showWhole() : rests(); }

// The whole fair stays to be seen until all has been said.
void ThanksgivingPandaSealBuild::showWhole() {
    const auto over = alive([this] { close(); });
    // Each pop-up opens the next when it goes: notice, prize, new start, then this screen closes.
    // What is owed travels inside the first callback. The map is held by a handle and tested
    // before each step, so the chain ends quietly when the map has gone.
    showAllBuilt(*parent(), [owed = std::exchange(now_.wholeOwed, {}), map = Handle<Node>(parent()), over] {
        if (!map) return;
        showPrize(*map.get(), owed, [map, over] {
            if (map) showAnew(*map.get(), over);
        });
    });
}
