/*
 * Draws a run up the shell tower and turns taps into calls on TowerRules, which holds the run
 * itself: its floor, tickets and finds. A tap on a shell goes through openShell(), reveal() and
 * openOthers() on timers, and ends in stands(), which also pays out at the top. The screen's own
 * share of the state is caught_, set once the ghost has been shown and cleared when he is fed or
 * the run is given up. ScheduleDisplay() derives what is visible from the floor, the price and
 * that flag. The last part sets up runs for showing the screens in chosen states.
 */
#include "game/board_events/shell_tower_screen.h"

#include "engine/meant.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/goods.h"
#include "game/events/event_popups.h"
#include "game/levels/current_level.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

static constexpr char kShell[] = "board_events/shell.csb";

bool LayerDiningroomBoard::init() {
    if (!EventScreen::open("board_events/shell_tower.csb", Rules::kEvent, {.opens = "ob_cen_mix", .callsNext = true}))
        return false;
    for (int i = 0; i < Rules::kShells; ++i) {
        const std::string n = std::to_string(i + 1) + ".png";
        ::part<Sprite>(*shell(i), "shut")->setPicture("shells/shut_" + n);
        ::part<Sprite>(*shell(i), "open")->setPicture("shells/open_" + n);
        ::part<Sprite>(*shell(i), "front")->setPicture("shells/front_" + n);
        // The handler keeps i by value, so each shell goes on passing its own index after the loop
        // has ended.
        whenFree(numbered("shell", i) + "/hold", touch::whenMeant([this, i] { openShell(i); }), {});
    }
    whenFree("go", touch::whenMeant([this] { go(); }), {});
    for (const char* way : {"leave", "give_up"}) whenFree(way, [this] { leave(); });
    whenFree("ghost/treat", touch::whenMeant([this] { feed(); }), {});
    part<ScrollView>("tower")->setTouchEnabled(false);
    shutAll();
    text("summit/Text", grouped(Rules::kTopPrize));
    showFloor(Rules::floor(), true);
    ScheduleDisplay();
    return true;
}

void LayerDiningroomBoard::ScheduleDisplay() {
    const int now = Rules::floor();
    // Floor 0 counts as a run that has begun; -1 means there is none.
    const bool climbs = now >= 0;
    part("how")->setVisible(!climbs);
    // At the top there is nothing more to pick, and a caught player must first deal with the
    // ghost, so the shells are hidden in both cases.
    for (int i = 0; i < Rules::kShells; ++i) shell(i)->setVisible(climbs && !caught_ && now < Rules::kTop);
    for (const char* asks : {"ghost", "give_up"}) part(asks)->setVisible(caught_);
    part("guest")->setVisible(!caught_);
    part("tray")->setVisible(climbs);
    // The button starts a run at floor -1 and collects from floor 1 on. At floor 0 neither
    // applies, so it is hidden.
    part("go")->setVisible(!caught_ && now != 0);
    part("go/start")->setVisible(!climbs);
    part("go/collect")->setVisible(climbs);
    part("go/price")->setVisible(!climbs && Rules::price() > 0);
    text("go/price/Text", grouped(Rules::price()));
    // Green goes on for nothing; what costs coins is an offer.
    const bool costs = !climbs && Rules::price() > 0;
    const char* look = costs ? "ui/button_orange.png" : "ui/play_button.png";
    part<Button>("go")->setPictures(look, look, "ui/button_grey.png");
    part<Button>("go")->setEnabled(climbs || Rules::open());
    part<Label>("go/start")->setOutline(costs ? Color{194, 74, 8} : Color{18, 99, 51}, 5);
    text("ghost/treat/cost", Rules::treatPrice() > 0 ? grouped(Rules::treatPrice()) : textOf("tower_free_cake"));
    part("ghost/treat/coin")->setVisible(Rules::treatPrice() > 0);
    text("how/tickets", outOf(Rules::ticket(), Rules::kTickets));
    showTray();
}

void LayerDiningroomBoard::showTray() {
    constexpr std::size_t inOneRow = 6;
    // The flag for the top has to match the one in take(), or the tray and the prize popup would
    // list different goods.
    const std::vector<Item> all = Rules::found(Rules::floor() == Rules::kTop);
    const std::size_t count = all.size();
    const bool full = count > inOneRow;
    // Up to six kinds lie in one row; more are split in two, with the odd one in the first count.
    // Seven kinds give 4 a row, thirteen give 7.
    const std::size_t most = full ? (count + 1) / 2 : inOneRow;
    // The step narrows as the row fills, and the size follows it within limits. Six places: 440 /
    // 6 = 73.3 across and a size of 0.469. Seven kinds, 4 a row: 110 is cut to 84, and 0.538 to
    // 0.52. Thirteen, 7 a row: 62.9 across, and 0.402 is raised to 0.468.
    const float across = std::min(84.0f, 440.0f / static_cast<float>(most)),
                size = std::clamp(across * 0.0064f, 0.468f, 0.52f);
    const GoodsRows places{.most = most, .across = across, .down = 70};
    part("tray/hint")->setVisible(all.empty());
    part("tray/board")->setSize({456, full ? 164.0f : 112.0f});
    for (int i = 0; i < Rules::kKinds; ++i) {
        Node* place = part("tray/" + numbered("place", i));
        // Each place is emptied before the check below, so places beyond the present count lose
        // what they held in an earlier run.
        place->removeChildren();
        if (i >= static_cast<int>(all.size())) continue;
        place->setScale(size);
        place->setPosition(placeInRows(static_cast<std::size_t>(i), count, places) + Vec2{0, full ? 8.0f : 14.0f});
        showItem(*place, all[static_cast<std::size_t>(i)]);
    }
}

// Who has yet to begin sees where it leads.
void LayerDiningroomBoard::showFloor(int floor, bool atOnce) {
    // Without a run the lantern stands at floor 29, while the floors below it stay dark because no
    // index is less than -1.
    const int shown = floor < 0 ? Rules::kTop : floor;
    for (int i = 0; i <= Rules::kTop; ++i) {
        const char* look = i == shown ? "here" : i < floor ? "lit" : "dark";
        part<Sprite>("tower/" + numbered("floor", i))->setPicture("shells/floor_" + std::string(look) + ".png");
    }
    auto* view = part<ScrollView>("tower");
    const Vec2 lantern{part("lantern")->position().x, part("tower/" + numbered("floor", shown))->position().y};
    constexpr float below = 180;  // of the tower stays in view
    const float hidden = view->inner().size().height - view->size().height;
    // The percentage runs against the height: a lantern at 180 or lower gives 100, and one at 180
    // + hidden or higher gives 0. The clamp keeps the end floors from asking for a scroll beyond
    // the tower.
    const float percent = 100 - 100 * std::clamp((lantern.y - below) / hidden, 0.0f, 1.0f);
    if (atOnce) {
        part("lantern")->setPosition(lantern);
        return view->jumpToPercent(percent);
    }
    part("lantern")->run(ease(Ease::SineInOut, moveTo(0.5f, lantern)));
    view->run(view->scrollToPercent(0.6f, percent));
}

// The show is ended with rests() before the payout, so take() starts its popup and redraw from a
// resting screen.
void LayerDiningroomBoard::stands() {
    rests();
    if (Rules::floor() == Rules::kTop) take();
}

void LayerDiningroomBoard::go() {
    // With something found, the same button means collecting, and leave() asks before it pays.
    if (Rules::floor() > 0) return leave();
    // A refused start leaves the screen as it was and leads to the coin store.
    if (!Rules::start()) return coins::openStore();
    playSoundHit("ob_spo_gac", false);
    showFloor(0, false);
    shutAll();
    ScheduleDisplay();
}

// --- a shell is picked ---

void LayerDiningroomBoard::shutAll() {
    for (int i = 0; i < Rules::kShells; ++i) {
        ::part(*shell(i), "content")->removeChildren();
        shell(i)->setColor({});
        timelineOn(*shell(i), kShell)->play(28, 188, true);
    }
}

// A content equal to kGhost, which is one past the last prize kind (13 after 0 to 12), is drawn as
// the ghost; anything else is a prize kind. Grey marks the shells that were not picked.
void LayerDiningroomBoard::open(int index, int content, bool grey) {
    Node& place = *::part(*shell(index), "content");
    place.removeChildren();
    if (content == Rules::kGhost)
        place.add(std::make_unique<Sprite>("shells/ghost_sulks.png"))->setScale(0.56f);
    else
        showItem(place, Rules::prize(content));
    shell(index)->setColor(grey ? Color{135, 135, 150} : Color{});
    timelineOn(*shell(index), kShell)->play(188, 240, false);
}

void LayerDiningroomBoard::openShell(int index) {
    // The outcome is settled here, before anything moves; the timed steps after it only show it.
    // Without a run, or at the top, there is no pick and the tap does nothing.
    const auto picked = Rules::pick(index);
    if (!picked) return;
    shows();
    playSoundHit("ob_dir_wedding", false);
    part("go")->setVisible(false);
    open(index, picked->contents[static_cast<std::size_t>(index)], false);
    // The pick is copied into the handler because the local one is gone when the second is over.
    after(1, [this, index, pick = *picked] { reveal(index, pick); });
}

void LayerDiningroomBoard::reveal(int index, const Rules::Pick& pick) {
    // A catch climbs no floor and adds no prize, so the flight and the lantern's move are skipped.
    if (pick.caught) {
        playSoundHit("ob_mar_invariants", false);
        after(0.4f, [this, index, pick] { openOthers(index, pick); });
        return;
    }
    Node* content = ::part(*shell(index), "content");
    // The shell and the tray hang in different nodes, so both ends of the flight are converted to
    // this screen's coordinates, where the flying node is placed.
    const Vec2 from = toLocal(content->worldPosition()),
               to = toLocal(part("tray/" + numbered("place", pick.place))->worldPosition());
    content->removeChildren();
    Node* flies = make<Node>();
    flies->setPosition(from);
    showItem(*flies, Rules::prize(pick.contents[static_cast<std::size_t>(index)]));
    // The tray is redrawn when the prize lands, not before, or it would show the prize while it is
    // still in the air.
    flies->run(sequence({tossed({.to = to, .size = 0.6f}), call([this] {
                             playSoundHit("ob_pas_build_in", false);
                             showTray();
                         }),
                         removeSelf()}));
    playSoundHit("ob_tower_floor", false);
    // Rules::pick() has already counted the climb, so this floor is the new one.
    showFloor(Rules::floor(), false);
    after(0.6f, [this, index, pick] { openOthers(index, pick); });
}

// What they held: that is the thrill.
void LayerDiningroomBoard::openOthers(int index, const Rules::Pick& pick) {
    for (int i = 0; i < Rules::kShells; ++i)
        if (i != index) open(i, pick.contents[static_cast<std::size_t>(i)], true);
    after(1.3f, [this, pick] {
        // caught_ waits until the other shells have been seen, since ScheduleDisplay() hides all
        // four as soon as it is set. From the tap that is 1 + 0.4 + 1.3 = 2.7 seconds with the
        // ghost, and 2.9 with a prize.
        caught_ = pick.caught;
        shutAll();
        stands();
    });
}

void LayerDiningroomBoard::feed() {
    if (!Rules::treat()) return coins::openStore();
    shows();
    playSoundHit("ob_spo_gac", false);
    part<Sprite>("ghost/ghost")->setPicture("shells/ghost.png");
    part("ghost/ghost")->run(sequence({jumpBy(0.3f, {}, 40, 1), jumpBy(0.3f, {}, 40, 1)}));
    // The two jumps take 0.6 seconds. caught_ stays set until 0.9, so the ghost remains in view
    // for them, and his sulking picture is put back for the next catch.
    after(0.9f, [this] {
        part<Sprite>("ghost/ghost")->setPicture("shells/ghost_sulks.png");
        caught_ = false;
        rests();
    });
}

// --- the way out ---

static Node* showPrizes(Node& over, const std::vector<Item>& goods, const Owed& owed) {
    return show<EventPrize>(over, "tower_prizes", EventPage{.layout = "board_events/tower_prizes.csb", .goods = goods},
                            owed);
}

void LayerDiningroomBoard::take() {
    // The goods are listed before collect() ends the run, since afterwards there would be nothing
    // left to list. The check for the top also has to come first.
    const std::vector<Item> goods = Rules::found(Rules::floor() == Rules::kTop);
    if (Rules::floor() == Rules::kTop) playSoundHit("ob_len_palette", false);
    showPrizes(*parent(), goods, Rules::collect());
    showFloor(Rules::floor(), false);
    ScheduleDisplay();
}

void LayerDiningroomBoard::leave() {
    if (Rules::floor() < 0) return close();
    const auto ask = [this](const char* layout, std::vector<Item> goods, std::function<void()> yes) {
        ::show<EventNotice>(
            *parent(), "tower_question",
            EventPage{.layout = layout, .goods = std::move(goods), .tried = ifMeant(alive(std::move(yes)))});
    };
    // This is asked before the test for floor 0: a catch climbs nothing, so a player may be caught
    // while still at floor 0, and must then be asked about losing the run.
    if (caught_)
        return ask("board_events/tower_lose.csb", Rules::found(), [this] {
            Rules::giveUp();
            caught_ = false;
            showFloor(Rules::floor(), false);
            ScheduleDisplay();
        });
    if (Rules::floor() == 0) {
        // Nothing has been found yet, so agreeing closes the screen and leaves the run as it is.
        ask("board_events/tower_waits.csb", {}, [this] { close(); });
        if (Rules::getLeftLinkage() > 0) return;  // else it waits no longer
        if (Node* question = parent()->child("tower_question"))
            setTeamworkString(::part<Label>(*question, "message"), textOf("tower_how_take"), 2);
        return;
    }
    ask("board_events/tower_take.csb", Rules::found(), [this] { take(); });
}

// --- its pictures ---

namespace {

// Builds a state from scratch: any old run is given up, coins for the price are provided, and a
// new run starts. With -1 it stops before the start, with 0 it picks nothing, and with 9 it picks
// until floor 9. A pick that meets the ghost climbs nothing, so the loop simply picks again.
std::function<void()> climbed(int floors) {
    return [floors] {
        LevelXmlSyntax::SickLevel(40);
        TowerRules::kEvent.letRun(200000);
        TowerRules::giveUp();
        ItemCoinsWrite_only::changeModeling(TowerRules::price());
        if (floors < 0) return;
        TowerRules::start();
        while (TowerRules::floor() < floors) TowerRules::pick(0);
    };
}

// He has been lucky: some of each kind.
std::function<void()> foundAll(int floor) {
    return [floor] {
        // stand() needs a run to work on, so one is started first.
        climbed(0)();
        TowerRules::stand(floor, 2);
    };
}

}  // namespace

ScreenNeeds LayerDiningroomBoard::needs() {
    return {.screen = "shell_tower",
            .open = [](Node& on) { return ::show<LayerDiningroomBoard>(on, kName); },
            .close = "",
            .states = {{"new", climbed(-1)},
                       {"begun", climbed(0)},
                       {"ninth", climbed(9)},
                       {"nearly", climbed(28)},
                       {"all_kinds", foundAll(26)},
                       {"caught", climbed(6), [](Node& opened) {
                            auto& board = static_cast<LayerDiningroomBoard&>(opened);
                            // Being caught is a flag of the screen and not of the rules, so it is
                            // set on the opened screen and then drawn.
                            board.caught_ = true;
                            board.ScheduleDisplay();
                        }}}};
}

ScreenNeeds LayerDiningroomBoard::questions() {
    // The chosen state writes the layout and .open reads it later, so the state has to be applied
    // first. Being static, it outlives this call.
    static const char* layout = "board_events/tower_waits.csb";
    const auto of = [](const char* which, std::function<void()> stands = climbed(9)) {
        return [which, stands = std::move(stands)] {
            layout = which;
            stands();
        };
    };
    return {.screen = "tower_question",
            .open =
                [](Node& on) {
                    return ::show<EventNotice>(on, "tower_question",
                                               EventPage{.layout = layout, .goods = Rules::found()});
                },
            .close = "close",
            .states = {{"waits", of("board_events/tower_waits.csb")},
                       {"take", of("board_events/tower_take.csb")},
                       {"take_all_kinds", of("board_events/tower_take.csb", foundAll(26))},
                       {"lose", of("board_events/tower_lose.csb")}}};
}

ScreenNeeds LayerDiningroomBoard::prizes() {
    return {.screen = "tower_prizes",
            .open = [](Node& on) { return showPrizes(on, Rules::found(true), {}); },
            .close = "",
            .states = {{"few", climbed(3)}, {"all_kinds", foundAll(29)}}};
}
