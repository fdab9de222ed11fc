/*
 * Shows the start page and the garden of the maze, and plays what the rules have already stored. A
 * tap goes through jump(), the hop, landed(), perhaps turnCard(), and fetch(); goOn() then asks
 * the question at a gate or beside a sleeping panda, or lets the player continue. Finds on their
 * way are kept in flying_ and subtracted from the counts until they arrive. Since the rules are
 * ahead of the picture, closing the screen halfway loses nothing of a run.
 */
#include "game/maze_bingo/maze_screen.h"

#include "engine/meant.h"
#include "engine/widgets.h"
#include "game/maze_bingo/maze_fair.h"
#include "game/maze_bingo/maze_lessons.h"
#include "game/maze_bingo/maze_popups.h"
#include "game/maze_bingo/maze_states.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

namespace {

using Maze = LayerHotelMaze;

constexpr char kStart[] = "start", kGarden[] = "garden";

int countOf(const std::vector<Item>& items, GameItem item) {
    int sum = 0;
    for (const Item& each : items) sum += each.item == item ? each.count : 0;
    return sum;
}

}  // namespace

std::vector<ScreenNeeds> MazeScreen::needs() {
    // Both screens open the same way; whether the start page or the garden shows depends on the
    // run that the state has set up.
    const auto open = [](Node& parent) -> Node* { return ::show<MazeScreen>(parent, kName); };
    return {{.screen = kName, .open = open, .states = {{"new", mazeRuns(0, 30)}, {"start", mazeRuns(3)}}},
            {.screen = "maze_garden",
             .open = open,
             .close = "back",
             .states = {{"under_way", mazeUnderWay(1, 3)}, {"full", mazeUnderWay(2, 6, 12345)}}}};
}

bool MazeScreen::init() {
    // Who comes before the first lesson needs none.
    if (Maze::guideFollow() == 0) Maze::ServerGuideIndex(maze_lessons::kDone);
    if (!open("maze/maze.csb", Maze::kEvent)) return false;
    garden_ = bind<MazeGarden>(*part(kGarden));
    // A run under way gets its own garden back. Without one this is only a garden behind the start
    // page, and play() deals another.
    board_ = Maze::deal();
    garden_->deal(board_);
    text("start/fair/prize", grouped(FairRules::kWholePays));
    for (int i = 0; i < Maze::kLevels; ++i) text(numbered("top/level", i) + "/coins", grouped(Maze::coinsFor(i)));
    part(kStart)->setVisible(!Maze::started());
    part(kGarden)->setVisible(Maze::started());

    whenFree("header/help", [this] { mazeHelp(*parent()); });
    whenFree("start/shop", [this] { mazeShop(*parent()); });
    whenFree("header/tickets", [this] { mazeShop(*parent()); });
    whenFree("start/stash",
             [this] { ::show<LayerDefineMazeCollectionStash>(*parent(), LayerDefineMazeCollectionStash::kName); });
    whenFree("start/fair", [this] { showScreen<ThanksgivingPandaSealBuild>(*parent()); });
    whenFree("start/pumpkins", [this] { openPumpkin(); });
    whenFree("start/play", touch::whenMeant([this] { play(); }));
    whenFree("top/back", [this] { back(); });

    TouchListener fingers;
    fingers.began = [this](const Touch&) { return !busy() && part(kGarden)->visible(); };
    fingers.ended = [this](const Touch& touch) {
        // Asked again when the finger lifts, because the screen may have become busy since it came
        // down.
        if (busy() || !touch::isInRhythm()) return;
        const MazeCell to = garden_->touched(touch.at);
        MazeBoard::holds(to) ? jump(to) : garden_->refuse(touch.at);
    };
    part("garden/cells")->listen(std::move(fingers));
    ScheduleDisplay();
    return true;
}

// A run that was left at a gate or asleep gets its question again as soon as the screen stands.
void MazeScreen::stands() { goOn(); }

void MazeScreen::ScheduleDisplay() {
    const int tickets = Maze::event.tickets();
    text("header/tickets/Text", grouped(tickets));
    text("top/tickets/Text", grouped(tickets));
    text("start/play/price", std::to_string(Maze::BusinessLevelNeededTicket()));
    text("start/pumpkins/count", "x" + std::to_string(Maze::pumpkins()));
    part("start/pumpkins/badge")->setVisible(Maze::pumpkins() > 0);
    part("start/stash/badge")->setVisible(Maze::stashHalfFull() || Maze::stashFull());
    part("start/fair/badge")->setVisible(FairRules::canBuild());
    text("start/fair/built", outOf(FairRules::built(), FairRules::kThings));
    part<Bar>("start/fair/bar")->setPercent(percentOf(FairRules::built(), FairRules::kThings));
    text("start/fair/planks", grouped(Maze::planks()));
    showCounts();
}

void MazeScreen::teach() {
    using namespace maze_lessons;
    if (part(kStart)->visible()) {
        // One lesson at a time: the first that shows ends the search, and the next waits for
        // another call.
        if (tryShowLesson(kFair, {part("start/fair")}) || tryShowLesson(kPlay, {part("start/play")})) return;
        if (Maze::pumpkins() > 0) tryShowLesson(kPumpkins, {part("start/pumpkins")});
        if (FairRules::canBuild()) tryShowLesson(kPlanks, {part("start/fair")});
        return;
    }
    const MazeCell panda = Maze::panda(board_);
    // Left of the panda, then below it. From the lessons' start at {6, 1} these are {5, 1} and {6,
    // 2}.
    for (MazeCell to : {MazeCell{panda.column - 1, panda.row}, {panda.column, panda.row + 1}})
        if (board_.walkable(to) && tryShowLesson(kJump, {garden_->cell(to)})) return;
    if (!listed_.empty()) tryShowLesson(kFinds, {part("garden/finds")});
    if (Maze::started()) tryShowLesson(kGate, {garden_->gate()});
}

// --- the start page ---

void MazeScreen::play() {
    // Tickets are only checked here. The first jump pays, so whoever goes back before it has spent
    // nothing.
    if (!Maze::hasEnoughEnum()) {
        mazeShop(*parent());
        return;
    }
    board_ = Maze::deal();
    garden_->deal(board_);
    showPage(kGarden);
}

void MazeScreen::showPage(std::string_view page) {
    constexpr float fades = 0.3f;
    shows();
    playSoundHit(page == kGarden ? "ob_cri_hit" : "ob_boy_allocate", false);
    Node *next = part(page), *last = part(page == kStart ? kGarden : kStart);
    ScheduleDisplay();
    next->setVisible(true);
    // The new page fades in on top of the last one, which stays visible beneath it until the fade
    // is over; otherwise the background would show through.
    next->setZ(1);
    last->setZ(0);
    next->setOpacity(0);
    next->run(fadeIn(fades));
    after(fades, [this, last] {
        last->setVisible(false);
        rests();
    });
}

void MazeScreen::openPumpkin() {
    if (Maze::pumpkins() == 0) {
        Node* button = part("start/pumpkins");
        // The turns add up to 0, so the button ends upright. A tap during the shaking starts no
        // second one.
        if (!button->hasActions())
            button->run(sequence({rotateBy(0.06f, 8), rotateBy(0.12f, -16), rotateBy(0.06f, 8)}));
        return;
    }
    showScreen<LayerInnerMazeWrapper>(*parent());
}

// Only the picture: collect() has already stored the pumpkins. They leave one by one, 0.1 s apart,
// and the stash is held by a handle because it may be gone when one lands.
void MazeScreen::fillStash(int pumpkins) {
    constexpr float step = 0.1f;
    const Vec2 from = toLocal(part("start/pumpkins")->toWorld({56, 56}));
    Node* stash = part("start/stash");
    const Vec2 to = toLocal(stash->toWorld({56, 56}));
    for (int i = 0; i < pumpkins; ++i)
        after(step * static_cast<float>(i), [this, from, to, stash = Handle<Node>(stash)] {
            auto* pumpkin = make<Sprite>("maze/pumpkin.png");
            pumpkin->setPosition(from);
            pumpkin->setScale(0.7f);
            playSoundHit("ob_tha_singer", false);
            pumpkin->run(sequence({tossed({.to = to, .height = 120, .way = Ease::Linear}), call([stash] {
                                       if (stash) stash->run(sequence({scaleTo(0.08f, 1.12f), scaleTo(0.14f, 1)}));
                                   }),
                                   removeSelf()}));
        });
}

void MazeScreen::back() {
    // A paid run is stored and can be left as it is, so the whole screen closes. Before the first
    // jump there is nothing to keep but the start page to return to.
    if (Maze::started())
        close();
    else
        showPage(kStart);
}

// --- the garden ---

void MazeScreen::showCounts() {
    part("garden/hint")->setVisible(!Maze::started() && Maze::guideFollow() > maze_lessons::kJump.due);
    const int level = Maze::level();
    text("top/title/Text", mazeLevelName());
    for (int i = 0; i < Maze::kLevels; ++i) {
        Node* coins = part(numbered("top/level", i));
        ::part(*coins, "done")->setVisible(i < level);
        ::part(*coins, "now")->setVisible(i == level);
    }
    // Found moves are stored at once but shown on arrival. If the last move finds 3, the rules say
    // 3 and this shows 0 until they land.
    text("top/moves/Text", std::to_string(Maze::moves() - countOf(flying_, GameItem::PandaMazeMoves)));
    std::vector<Item> list = Maze::finds();
    for (Item& found : list) found.count -= countOf(flying_, found.item);
    // Icons are built again only when the list has changed; this runs at each jump and each
    // arrival.
    if (list == listed_) return;
    listed_ = list;
    for (int i = 0; i < Maze::kFinds; ++i) {
        Node* slot = part(numbered("finds/find", i));
        Node* icon = ::part(*slot, "icon");
        icon->removeChildren();
        const auto at = static_cast<std::size_t>(i);
        // A kind whose only find is still flying has its slot already, with a count of 0, and
        // stays unseen.
        const bool there = at < list.size() && list[at].count > 0;
        ::part(*slot, "count")->setVisible(there);
        if (!there) continue;
        icon->make<Sprite>(FieldRoof::pictureOf(list[at].item));
        setTeamworkString(::part<Label>(*slot, "count"), FieldRoof::countText(list[at]));
    }
}

// The rules go first and may refuse, in which case nothing moves. After that the jump is final,
// and all that follows only shows step_.
void MazeScreen::jump(MazeCell to) {
    auto stepped = Maze::step(board_, to);
    if (!stepped) return;
    shows();
    step_ = std::move(*stepped);
    // Has to come before showCounts(), or the find would be counted before it has flown.
    if (step_.found.count > 0) flying_.push_back(step_.found);
    showCounts();
    Node* moves = part("top/moves/Text");
    moves->run(sequence({scaleTo(0.08f, 1.25f), scaleTo(0.14f, 1)}));
    if (step_.tickets > 0) {
        text("top/tickets/Text", grouped(Maze::event.tickets()));
        constexpr Toss ticket{.seconds = 0.4f, .turn = 360, .size = 0.3f, .way = Ease::Linear};
        flyTicket("maze/ticket.png", *part("top/tickets/icon"), garden_->placeOf(step_.to), ticket, 0.6f);
    }
    garden_->hop(step_, [this] { landed(); });
}

void MazeScreen::landed() {
    garden_->clear(step_.cleared);
    if (step_.on != MazeKind::Path) garden_->open(step_.to);
    step_.on == MazeKind::Card ? turnCard() : fetch();
}

// The card turns over in the middle of the garden; a finger hurries it.
void MazeScreen::turnCard() {
    constexpr char look[] = "maze/card.csb";
    constexpr float turns = 0.95f;
    playSoundHit("claimpopulation", false);
    Node* card = addLayout(*this, look);
    card_ = card;
    timelineOn(*card, look)->play(0, 60, false);
    Node* prize = ::part(*card, "prize");
    prize->make<Sprite>(FieldRoof::pictureOf(step_.found.item));
    setTeamworkString(::part<Label>(*card, "count"), FieldRoof::countText(step_.found));
    const auto shown = [this] {
        // Both the finger and the timer can get here. The second one finds no card, so fetch()
        // runs once.
        if (!card_) return;
        card_->remove();
        fetch();
    };
    ::part(*card, "veil")->onTouch([shown](Node&, TouchKind kind) {
        if (kind == TouchKind::Ended) shown();
    });
    card->after(turns, shown);
}

void MazeScreen::fetch() {
    constexpr float gateOpens = 0.7f;
    const Item found = step_.found;
    const Vec2 from = step_.on == MazeKind::Card ? Vec2{360, 640 + extraRoom()} : garden_->placeOf(step_.to);
    if (step_.gate) {
        garden_->enterGate();
        // Only the last gate brings coins by itself. They were put into flying_ by jump(), and the
        // question waits until they have landed.
        if (found.count > 0) return rewardLevel(Maze::level(), [this] { goOn(); });
        after(gateOpens, [this] { goOn(); });
        return;
    }
    if (found.count == 0) return goOn();
    // Copied, because step_ may belong to the next jump by the time the find arrives. If the panda
    // sleeps, its question waits for the find; otherwise the player may tap on at once.
    const bool last = step_.asleep;  // the panda may go on while its find flies
    fly(found, from, 0, [this, last] {
        if (last) goOn();
    });
    if (!last) rests();
}

// The coins for a level leave their place at the top.
void MazeScreen::rewardLevel(int level, std::function<void()> then) {
    fly({GameItem::Coins, Maze::coinsFor(level)}, part(numbered("top/level", level))->worldPosition(), 0.3f,
        std::move(then));
}

void MazeScreen::fly(const Item& item, Vec2 from, float waits, std::function<void()> arrived) {
    constexpr float rises = 0.14f;
    Node* goal = part("top/moves/icon");
    if (item.item != GameItem::PandaMazeMoves) {
        const std::vector<Item> finds = Maze::finds();
        // The item must already be in the finds, as its place there is the number of the slot to
        // fly to.
        const auto at = std::ranges::find(finds, item.item, &Item::item) - finds.begin();
        goal = ::part(*part(numbered("finds/find", at)), "icon");
    }
    const Vec2 to = toLocal(goal->worldPosition());
    auto* icon = make<Sprite>(FieldRoof::pictureOf(item.item));
    icon->setPosition(toLocal(from));
    icon->setScale(0);
    icon->run(sequence(
        {delay(waits), ease(Ease::BackOut, scaleTo(rises, 0.8f)), call([] { playSoundHit("ob_tha_singer", false); }),
         tossed({.to = to, .height = 70, .size = 0.5f}), call([this, item, goal, arrived = std::move(arrived)] {
             // Removes one equal entry, so a second find of the same kind and count stays in
             // flight. This must precede showCounts(), which then lets the new number appear.
             if (auto done = std::ranges::find(flying_, item); done != flying_.end()) flying_.erase(done);
             showCounts();
             // Scaling by 1.3 and then by 1 / 1.3 brings the icon back to its size, whatever that
             // was.
             goal->run(sequence({scaleBy(0.08f, 1.3f), scaleBy(0.14f, 1 / 1.3f)}));
             if (arrived) arrived();
         }),
         removeSelf()}));
}

// Every jump ends here, apart from those whose find flies while the panda can go on.
void MazeScreen::goOn() {
    if (Maze::atGate()) return askAtGate();
    if (Maze::asleep()) return askAsleep();
    rests();
}

// This question, and the one below, come once he has stopped tapping: he may lose all that he has found.
void MazeScreen::askAtGate() {
    const LayerMixupMazeLevelAdl::Answers answers{.tookHome = alive([this](int stashed) {
                                                      showPage(kStart);
                                                      // Waits 0.4 s, a little longer than the 0.3 s in
                                                      // which the start page fades in, so that the
                                                      // pumpkins fly over a finished page.
                                                      after(0.4f, [this, stashed] { fillStash(stashed); });
                                                  }),
                                                  .wentOn = alive([this](const MazeBoard& next) {
                                                      // The level has gone up by now, so the coins are
                                                      // those of the one before: at level 1 they are the
                                                      // 2000 for level 0. They are among the finds
                                                      // already, hence the entry in flying_.
                                                      const int reached = Maze::level() - 1;
                                                      board_ = next;
                                                      flying_.push_back({GameItem::Coins, Maze::coinsFor(reached)});
                                                      rewardLevel(reached, [this] {
                                                          // The new garden is laid out only when the coins
                                                          // have landed; until then the old one stays in view,
                                                          // though board_ is already the next.
                                                          garden_->dealAnew(board_);
                                                          after(0.8f, [this] { rests(); });
                                                      });
                                                  })};
    shows();
    whenHandIsFreeOrTapsOn(*this, "gate", [=, this] {
        ::show<LayerMixupMazeLevelAdl>(*parent(), LayerMixupMazeLevelAdl::kName, answers);
    });
}

void MazeScreen::offerToWake() {
    const auto answered = alive([this] {
        // askAsleep() reads step_.asleep, so the jump that ended in sleep must not outlast the
        // answer.
        step_ = {};
        // Giving up ends the run, and then only the start page is left. Otherwise the panda was
        // woken and the same garden goes on.
        if (!Maze::started()) return showPage(kStart);
        garden_->wake();
        rests();
    });
    whenHandIsFreeOrTapsOn(*this, "wake",
                           [=, this] { ::show<LayerPandaRubHard>(*parent(), LayerPandaRubHard::kName, answered); });
}

void MazeScreen::askAsleep() {
    shows();
    // Set only if the jump just shown used up the moves. On a screen opened anew the panda sleeps
    // already, so there is nothing to play and no 0.9 s to wait.
    if (step_.asleep) garden_->sleep();
    after(step_.asleep ? 0.9f : 0, [this] { offerToWake(); });
}
