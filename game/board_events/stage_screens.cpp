/*
 * Runs the stage path shared by two ticket games, and the card board that one of them plays on.
 * StageScreen takes a won stage from its track into won_, shows it through showAdvance(),
 * openChest() and goOn(), then clears won_ and rests. The monkey game plays and advances within
 * its own screen. The pairs game opens LayerNearestPair instead, whose way out opens a new start
 * screen, and that one picks up the win in init(). The rest sells ticket packs and sets up states
 * for showing the screens.
 */
#include "game/board_events/stage_screens.h"

#include "engine/meant.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/economy/chest_rewards.h"
#include "game/events/event_popups.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

constexpr float kStep = 0.5f;  // from one lamp to the next

constexpr int kPacks[] = {26, 27, 28};

// The same packs serve both games, each with its own tickets.
std::vector<Sale> packsWith(GameItem ticket) {
    std::vector<Sale> sales;
    for (int product : kPacks) {
        sales.push_back(shownNow(product));
        for (Item& item : sales.back().goods)
            if (item.item == GameItem::MagicPairTicket) item.item = ticket;
    }
    return sales;
}

}  // namespace

// Both games use the same node name, so whoever looks for the open shop needs just one.
Node* openTicketPacks(Node& on, const char* layout, GameItem ticket) {
    return show<EventShop>(on, "ticket_packs", EventPage{.layout = layout}, packsWith(ticket));
}

EventPage ticketPackBought(const std::vector<Item>& goods) {
    return {.layout = "board_events/packs_bought.csb", .goods = goods};
}

// --- the stage ---

// What a won stage has brought is decided as the screen opens; it shows the way from there.
bool StageScreen::init() {
    // This comes before open() and the first drawing, as both stands() and ScheduleDisplay() go by
    // won_.
    decideAdvance();
    if (!open(look_.layout, look_.event, {.callsNext = true})) return false;
    whenFree("play", touch::whenMeant([this] {
                 // The tickets are compared at the tap, not when the screen opened, so packs
                 // bought in between count.
                 if (look_.track.tickets() >= cost()) return play();
                 openTicketPacks(*parent(), look_.shop, look_.ticket);
             }),
             {});
    whenFree("shop", [this] { openTicketPacks(*parent(), look_.shop, look_.ticket); });
    whenFree("help", [this] { show<EventNotice>(*parent(), "stage_help", EventPage{.layout = look_.help}); });
    // advance() has already moved the track on. After stage 3 is won the track says 4, but the
    // path has to open at lamp 3, so that the step to 4 can be shown.
    const int shown = won_ ? won_->stage : look_.track.stage();
    ScheduleDisplay();
    showLamps(shown);
    return true;
}

void StageScreen::ScheduleDisplay() {
    text("tickets/Text", grouped(look_.track.tickets()));
    text("play/asks/cost", std::to_string(cost()));
    part("play/asks")->setVisible(cost() > 0);
    part("play/paid")->setVisible(cost() == 0);
    part("hint")->setVisible(look_.track.tickets() < cost());
    // While a win is waiting to be shown, the lamps are left alone; drawing the track's stage now
    // would jump ahead of the animation.
    if (!won_) showLamps(look_.track.stage());
}

// A stage that is already paid for costs nothing, which also makes the play button work without
// tickets.
int StageScreen::cost() const { return paid() ? 0 : look_.track.cost(); }

// Turns the x of a lamp or chest into a percentage of the bar, whose position is taken as its
// middle. For a bar at 360 that is 400 wide, an x of 160 gives 0, 260 gives 25 and 560 gives 100.
float StageScreen::along(const Node& place) const {
    const auto* bar = ::part<Bar>(*root_, "way/bar");
    return 100 * (place.position().x - bar->position().x + bar->size().width / 2) / bar->size().width;
}

// Stages count from 1, lamps and chests from 0. At stage 3, lamps 0 and 1 are done and lamp 2 is
// the present one; chest 0 is open because 3 > 2, and chest 1 stays shut until stage 5. A stage
// below 1 would ask for a lamp that has no valid index.
void StageScreen::showLamps(int stage) {
    for (int i = 0; i < StageTrack::kStages; ++i) {
        const char* state = i + 1 < stage ? "done" : i + 1 == stage ? "now" : "ahead";
        part<Sprite>("way/" + numbered("lamp", i))->setPicture("wheels/lamp_" + std::string(state) + ".png");
    }
    for (int i = 0; i < StageTrack::kStages / 2; ++i) {
        const bool open = stage > 2 * (i + 1);
        part("way/" + numbered("chest", i) + "/open")->setVisible(open);
        part("way/" + numbered("chest", i) + "/shut")->setVisible(!open);
    }
    const Node& lamp = *part("way/" + numbered("lamp", stage - 1));
    part<Bar>("way/bar")->setPercent(along(lamp));
    walkTo(lamp.position().x, false);
}

void StageScreen::stands() { won_ ? showAdvance() : rests(); }

// Starts the show and calls back after one second. It doesn't end the show: whatever is passed in
// has to lead on to rests() or to another screen.
void StageScreen::openCurtain(std::function<void()> then) {
    shows();
    text("tickets/Text", grouped(look_.track.tickets()));
    playSoundHit("ob_poo_meet", false);  // the tickets
    playSoundHit("ob_spa_rim", false);
    timeline_->play(140, 200, false);
    after(1, std::move(then));
}

void StageScreen::decideAdvance() { won_ = look_.track.advance(); }

void StageScreen::showAdvance() {
    // LayerMiniBoundsLake::play() calls this directly, whether its move has won the stage or not,
    // so the empty case has to be handled here as well as in stands().
    if (!won_) return rests();
    shows();
    playSoundHit("ob_lak_bounds", false);
    auto* lamp = part<Sprite>("way/" + numbered("lamp", won_->stage - 1));
    lamp->setPicture("wheels/lamp_done.png");
    // The second factor undoes the first, so the lamp ends at the size it had.
    lamp->run(sequence({scaleBy(0.12f, 1.5f), scaleBy(0.2f, 1 / 1.5f)}));
    if (!won_->chest) return goOn(won_->stage);
    // A chest follows every second stage: stage 2 leads to chest 0, and stage 4 to chest 1.
    const Node& chest = *part("way/" + numbered("chest", won_->stage / 2 - 1));
    auto* bar = part<Bar>("way/bar");
    bar->run(bar->percentTo(kStep, along(chest)));
    walkTo(chest.position().x, true);
    // The chest opens when the bar and the walker, which both take kStep, have arrived.
    after(kStep, [this] { openChest(*won_); });
}

void StageScreen::openChest(const StageTrack::Advance& won) {
    const std::string chest = "way/" + numbered("chest", won.stage / 2 - 1);
    part(chest + "/open")->setVisible(true);
    part(chest + "/shut")->setVisible(false);
    part(chest)->run(sequence({scaleBy(0.1f, 1.3f), scaleBy(0.2f, 1 / 1.3f)}));
    // More than two goods need the larger popup. Both go by the name "stage_chest", so the wait
    // below works for either.
    ChestRewards* rewards = won.chest.goods.size() > 2
                                ? static_cast<ChestRewards*>(::show<LayerAddress_ofReward3>(*parent(), "stage_chest"))
                                : ::show<LayerChestBattery>(*parent(), "stage_chest");
    if (rewards) rewards->add(won.chest.goods, won.chest.owed);
    // What is owed has been handed to the popup; it is emptied here so that won_ doesn't hold it a
    // second time.
    won_->chest.owed = {};
    // Looks ten times a second whether the chest popup has gone. The check unschedules itself
    // before it goes on, or the next stage would be started again and again.
    every(0.1f, "chest_gone", [this](float) {
        if (isOpen("stage_chest")) return;
        unschedule("chest_gone");
        const int from = won_->stage;
        // After the last stage the path begins anew, but first a notice says so, and goOn() waits
        // until that has gone.
        if (from < StageTrack::kStages) return goOn(from);
        ::show<EventNotice>(*parent(), "stage_again",
                            EventPage{.layout = look_.again, .gone = alive([this] { goOn(0); })});
    });
}

void StageScreen::goOn(int from) {
    // The number of the won stage is also the index of the next lamp: after stage 3 comes lamp 3,
    // which is stage 4. The remainder brings the last stage back to lamp 0.
    const int next = from % StageTrack::kStages;
    const Node& lamp = *part("way/" + numbered("lamp", next));
    auto* bar = part<Bar>("way/bar");
    bar->run(bar->percentTo(kStep, along(lamp)));
    walkTo(lamp.position().x, false);
    after(kStep, [this] {
        // won_ is cleared before rests(), so that from here on ScheduleDisplay() takes the lamps
        // from the track again.
        won_.reset();
        rests();
    });
}

// --- the two of them ---

static constexpr StageScreen::Look kPairs{PairsRules::track,
                                          PairsRules::kEvent,
                                          "board_events/pairs.csb",
                                          "board_events/pairs_help.csb",
                                          "board_events/pairs_shop.csb",
                                          "board_events/pairs_again.csb",
                                          GameItem::MagicPairTicket};
static constexpr StageScreen::Look kMonkey{MonkeyRules::track,
                                           MonkeyRules::kEvent,
                                           "board_events/monkey.csb",
                                           "board_events/monkey_help.csb",
                                           "board_events/monkey_shop.csb",
                                           "board_events/monkey_again.csb",
                                           GameItem::MonkeyRunTicket};

InterfaceBoxingPairStart::InterfaceBoxingPairStart() : StageScreen(kPairs) {}

// The board is put up before this screen closes, so there is no gap between them. No ticket is
// taken here: the board's init() calls PairsBoard::play().
void InterfaceBoxingPairStart::play() {
    openCurtain([this] {
        leadsOn();
        ::show<LayerNearestPair>(*parent(), LayerNearestPair::kName);
        constexpr float covered = 0.4f;  // nobody sees the curtain shut
        after(covered, [this] { close(); });
    });
}

LayerMiniBoundsLake::LayerMiniBoundsLake() : StageScreen(kMonkey) {}

void LayerMiniBoundsLake::play() {
    // A refused move leaves the screen as it is, without the curtain.
    if (!Rules::go()) return;
    // The win is taken before the curtain moves, so a redraw during the show finds won_ set and
    // keeps the old lamps.
    decideAdvance();
    openCurtain([this] {
        timeline_->play(200, 240, false);
        showAdvance();
    });
}

void LayerMiniBoundsLake::walkTo(float x, bool toChest) {
    auto* monkey = part<Sprite>("monkey");
    // The monkey is kept between 120 and 600, so an x of 40 sends him to 120. A way of less than 1
    // isn't worth a walk.
    const float to = std::clamp(x, 120.0f, 600.0f), way = std::abs(to - monkey->position().x);
    monkey->stopActions();
    if (way < 1) return;
    const auto pose = [monkey](const char* picture) { return call([=] { monkey->setPicture(picture); }); };
    // Outside a show, as when the lamps are first drawn, he is simply put in place.
    if (!busy()) {
        monkey->setX(to);
        return;
    }
    // The steps change at 0, 0.125, 0.25 and 0.375 seconds within the half second of the walk. The
    // closing pose stands outside together(), so it waits for the full way.
    monkey->run(sequence(
        {together({moveTo(kStep, {to, monkey->position().y}),
                   sequence({pose("wheels/monkey_step_1.png"), delay(kStep / 4), pose("wheels/monkey_step_2.png"),
                             delay(kStep / 4), pose("wheels/monkey_step_1.png"), delay(kStep / 4),
                             pose("wheels/monkey_step_2.png")})}),
         pose(toChest ? "wheels/monkey_joy.png" : "wheels/monkey.png")}));
}

// --- the cards ---

namespace {

constexpr char kCard[] = "board_events/card.csb";
// The time to wait for a card to turn. flip() plays 20 frames, which at 60 frames a second is this
// third.
constexpr float kTurns = 1 / 3.0f;

constexpr GuideStep kFirstPair{.says = "pairs_lesson", .lines = 1, .bubbleY = 460, .hand = {0, 40}};

}  // namespace

bool LayerNearestPair::init() {
    // Without a board to play the screen doesn't open. This is asked first because the cards below
    // are laid out from board_.
    auto board = PairsBoard::play();
    if (!board) return false;
    board_ = std::move(*board);
    if (!open("board_events/pairs_board.csb", PairsRules::kEvent)) return false;
    Node& figure = *part("figures/stage" + std::to_string(board_.stage()));
    for (int i = 0; i < board_.cards(); ++i) {
        Node* place = ::part(figure, numbered("card", i));
        Node* card = place->add(layoutOrNothing(kCard), 0, "card");
        // cards_ keeps the order of the board, so an index from PairsBoard finds its node
        // directly.
        cards_.push_back(card);
        ::part<Sprite>(*card, "face")->setPicture("wheels/card_" + std::to_string(board_.picture(i) + 1) + ".png");
        timelineOn(*card, kCard)->hold(0);
        // The cards are dealt one after another: card 0 after 0.3 seconds, card 10 after 0.7.
        // Until then each is held at frame 0.
        after(0.3f + 0.04f * static_cast<float>(i), [card] { timelineOn(*card, kCard)->play(1, 20, false); });
        whenFree("figures/stage" + std::to_string(board_.stage()) + "/" + numbered("card", i) + "/card/card/hold",
                 touch::inRhythm([this, i] { turn(i); }), {});
    }
    for (const char* way : {"quit", "give_up"}) whenFree(way, [this] { askToGiveUp(); });
    whenFree("shop", [this] { openShop(); });
    whenFree("more", touch::whenMeant([this] {
                 if (!board_.threeMore()) return openShop();
                 playSoundHit("ob_mod_com", false);
                 ScheduleDisplay();
             }));
    whenFree("wand", touch::whenMeant([this] { wave(); }));
    ScheduleDisplay();
    return true;
}

void LayerNearestPair::askToGiveUp() {
    show<EventNotice>(*parent(), "pairs_quit",
                      EventPage{.layout = "board_events/pairs_quit.csb", .tried = ifMeant(alive([this] {
                                                                             // The board is given up before leave() opens the
                                                                             // start screen, which reads the state of the game in
                                                                             // its init().
                                                                             PairsBoard::giveUp();
                                                                             leave();
                                                                         }))});
}

void LayerNearestPair::openShop() {
    openTicketPacks(*parent(), "board_events/pairs_shop.csb", GameItem::MagicPairTicket);
}

void LayerNearestPair::ScheduleDisplay() {
    const int wands = PairsBoard::wands();
    text("moves", std::to_string(board_.moves()));
    // The badge with the count and the price take turns: with no wand left, the price is shown.
    part("wand/badge")->setVisible(wands > 0);
    text("wand/badge/Text", std::to_string(wands));
    part("wand/price")->setVisible(wands < 1);
    offer(board_.out());
}

// One card, and then the one that is alike.
void LayerNearestPair::teach() {
    // The lesson points at card 0, and once that is open, at card 1. taught_ has to equal the card
    // that is due, so neither is pointed at twice once tryShowLesson() has counted it. With
    // another card open, or card 0 gone, there is no lesson.
    const int next = open_ == 0 ? 1 : 0;
    if (board_.stage() == 1 && taught_ == next && !board_.gone(0) && open_ <= 0)
        taught_ += tryShowLesson(kFirstPair, {&card(next)});
}

void LayerNearestPair::flip(int index, bool open) {
    timelineOn(card(index), kCard)->play(open ? 20 : 45, open ? 40 : 65, false);
}

void LayerNearestPair::turn(int index) {
    const auto turned = board_.turn(index);
    if (!turned) return;
    playSoundHit("ob_gar_operand", false);
    flip(index, true);
    // A negative second means that this was the first card of two. It is remembered and the turn
    // ends without shows(), as the player still has to choose another.
    if (turned->second < 0) {
        open_ = index;
        return;
    }
    open_ = -1;
    shows();
    text("moves", std::to_string(board_.moves()));
    // The wait is a little longer than the turn, so the second picture is seen before the cards
    // shut or fly off.
    after(kTurns + 0.1f, [this, turned = *turned] { compare(turned); });
}

void LayerNearestPair::compare(const PairsBoard::Turned& turned) {
    if (!turned.pair) {
        flip(turned.first, false);
        flip(turned.second, false);
        after(kTurns, [this] { rests(); });
        return;
    }
    playSoundHit("ob_dig_ide", false);
    // The card further right flies right and the other left, so their ways don't cross. At equal
    // x, as in one column, the first goes left and the second right.
    const bool right = card(turned.first).worldPosition().x > card(turned.second).worldPosition().x;
    flyOff(turned.first, right ? 1 : -1);
    flyOff(turned.second, right ? -1 : 1);
    // The flight takes 0.3 + 0.6 = 0.9 seconds, so play goes on, or the banner comes, while the
    // cards are still falling.
    after(0.6f, [this, turned] { turned.won ? won() : rests(); });
}

void LayerNearestPair::flyOff(int index, float side) {
    Node& found = card(index);
    timelineOn(found, kCard)->play(150, 168, false);
    // The place is raised, not the card, because each card lies in a place of its own and has to
    // pass over the neighbouring places.
    found.parent()->setZ(1);
    found.run(sequence(
        {delay(0.3f), call([] { playSoundHit("ob_hea_object", false); }),
         together({jumpTo(0.6f, {200 * side, -900}, 400, 1), rotateBy(0.6f, 360 * side), fadeTo(0.6f, 128)}), hide()}));
}

void LayerNearestPair::wave() {
    // The open card is taken out of open_ at once, as the wand settles it either way; if no pair
    // is given, it is put back and the shop opens.
    const int open = std::exchange(open_, -1);
    const auto found = board_.findPair();
    if (!found) {
        open_ = open;
        return openShop();
    }
    shows();
    ScheduleDisplay();
    Node* wand = part("wand/picture");
    wand->run(sequence({rotateBy(0.12f, -24), rotateBy(0.2f, 40), rotateBy(0.12f, -16)}));
    // An open card that isn't part of the pair is shut, and one that is stays as it lies. With
    // card 3 open and the pair 3 and 7, only 7 turns; with the pair 1 and 7, card 3 shuts and both
    // others open.
    if (open >= 0 && open != found->first && open != found->second) flip(open, false);
    for (int index : {found->first, found->second})
        if (index != open) flip(index, true);
    after(kTurns + 0.2f, [this, found = *found] { compare(found); });
}

// No move is left: the way out, and three more for coins. They slide in once.
void LayerNearestPair::offer(bool shown) {
    // The buttons move by a distance, not to a place, so a second call with the same value would
    // push them 420 further. offered_ lets through changes alone.
    if (shown == offered_) return;
    offered_ = shown;
    for (const char* button : {"give_up", "more"}) {
        Node* slides = part(button);
        slides->run(ease(shown ? Ease::BackOut : Ease::SineIn, moveBy(0.3f, {0, shown ? 420.0f : -420.0f})));
    }
}

void LayerNearestPair::won() {
    constexpr float seen = 2.2f;
    playSoundHit("ob_blo_pet", false);
    Node* banner = part("won");
    banner->setVisible(true);
    timelineOn(*banner, "board_events/pairs_won.csb")->play(0, 60, false);
    after(seen, [this] { leave(); });
}

void LayerNearestPair::leave() {
    // The banner's timer and the question about giving up can both lead here; once the screen is
    // closing, a second start screen must not be opened.
    if (closing()) return;
    ::show<InterfaceBoxingPairStart>(*parent(), InterfaceBoxingPairStart::kName);
    close();
}

// --- their pictures ---

namespace {

// Prepares a game at a given stage. The loop can only go up, so reset() has to come first, and the
// stage must be one that the track reaches, or the loop wouldn't end. The tickets are set by their
// difference: to have 12 where there are 30, -18 is added.
template <class Rules>
std::function<void()> atStage(int stage, int tickets) {
    return [=] {
        Rules::kEvent.beganAnHourAgo();
        Rules::reset();
        while (Rules::track.stage() < stage) {
            Rules::track.win();
            Rules::track.advance();
        }
        Rules::event.changeMany_to_one(tickets - Rules::event.tickets());
    };
}

}  // namespace

ScreenNeeds InterfaceBoxingPairStart::needs() {
    return {.screen = "magic_pairs",
            .open = [](Node& on) { return show<InterfaceBoxingPairStart>(on, kName); },
            .states = {{"new", atStage<PairsRules>(1, 30)},
                       {"third", atStage<PairsRules>(3, 12)},
                       {"last", atStage<PairsRules>(8, 240)}}};
}

ScreenNeeds LayerMiniBoundsLake::needs() {
    return {.screen = "monkey_run",
            .open = [](Node& on) { return show<LayerMiniBoundsLake>(on, kName); },
            .states = {{"new", atStage<MonkeyRules>(1, 30)}, {"fifth", atStage<MonkeyRules>(5, 86)}}};
}

ScreenNeeds LayerNearestPair::needs() {
    std::vector<ScreenState> states;
    // There is a state for each stage, since every stage lays its cards in a figure node of its
    // own.
    for (int stage = 1; stage <= StageTrack::kStages; ++stage)
        states.push_back({"stage" + std::to_string(stage), [stage] { atStage<PairsRules>(stage, 300)(); }});
    return {.screen = "pairs_board",
            .open = [](Node& on) { return show<LayerNearestPair>(on, kName); },
            .close = "",
            .states = states};
}

// Lists the plain notices and the shops around both games. Their handlers run after this function
// has returned, so they copy the name and layout they were given. The shops also begin their event
// first, so that the packs are shown as they are while it runs.
std::vector<ScreenNeeds> stagePages() {
    const auto page = [](const char* name, const char* layout, const char* close) {
        return ScreenNeeds{.screen = name,
                           .open = [=](Node& on) { return show<EventNotice>(on, name, EventPage{.layout = layout}); },
                           .close = close};
    };
    const auto shop = [](const char* name, const char* layout, GameItem ticket, void (*begins)()) {
        return ScreenNeeds{.screen = name,
                           .open = [=](Node& on) { return openTicketPacks(on, layout, ticket); },
                           .states = {{"packs", begins}}};
    };
    return {
        page("pairs_help", "board_events/pairs_help.csb", "close"),
        page("monkey_help", "board_events/monkey_help.csb", "close"),
        page("pairs_again", "board_events/pairs_again.csb", "confirm"),
        page("monkey_again", "board_events/monkey_again.csb", "confirm"),
        page("pairs_quit", "board_events/pairs_quit.csb", "close"),
        shop("pairs_shop", "board_events/pairs_shop.csb", GameItem::MagicPairTicket,
             [] { PairsRules::kEvent.beganAnHourAgo(); }),
        shop("monkey_shop", "board_events/monkey_shop.csb", GameItem::MonkeyRunTicket,
             [] { MonkeyRules::kEvent.beganAnHourAgo(); }),
        {.screen = "packs_bought",
         .open = [](Node& on) { return show<EventNotice>(on, "packs_bought", ticketPackBought(packOf(27)->goods)); },
         .close = "confirm"}};
}
