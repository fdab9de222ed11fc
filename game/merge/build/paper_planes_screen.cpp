/*
 * Shows the next plane prizes as cards, counted on from PaperPlanes::taken(), and hands out the
 * first one when it can be taken. init() wires the buttons and calls ScheduleDisplay(), which
 * draws the cards and notes taken() in shown_. A tap passes the prize to an EventPrize pop-up;
 * when that is gone, EveningComplete() moves the cards up and has them drawn anew. Until that
 * redraw shown_ lags behind taken(), and onEveningTouch() uses the difference to ignore further
 * taps.
 */
#include "game/merge/build/paper_planes_screen.h"

#include "engine/notify.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/events/event_popups.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_season.h"
#include "game/merge/tips.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

constexpr int kCards = 5;  // the last one waits below the screen
constexpr char kPrize[] = "LayerMergeRewardItem";

int planes() { return MergeMethodCasting::get(EMergeConfig::PlaneCount); }

// Coins go to the purse, all else to the merge board.
const PrizeFlight kToTheirPurse{.to = [](GameItem item) {
    // Looked up at each call, since the board icon hangs in the prize pop-up named kPrize; without
    // it the item flies to where coins end.
    const Node* board = stage::scene()->find(std::string(kPrize) + "/purses/board");
    return item == GameItem::Coins || !board ? ItemCoinsWrite_only::endPos : board->worldPosition();
}};

}  // namespace

bool NoseBuildTorontoQuest::init() {
    if (!open("merge/paper_planes.csb", {.opens = "ob_cen_mix", .closes = "ob_cen_mix"})) return false;
    for (int place = 0; place < kCards; ++place)
        for (const char* part : {"/card", "/card/take"})
            button(numbered("card", place) + part, [this] { onEveningTouch(); });
    bind<ItemElseFlood>(*part("tip"));
    // Only the count text follows this notice; the cards and their bars wait for the next
    // ScheduleDisplay().
    notify::observe(*this, "merge_plane_count_change", [this] { text("count", grouped(planes())); });
    every(1, "BinaryTime", [this](float) { text("time", MergeSeason::leftText()); });
    ScheduleDisplay();
    return true;
}

void NoseBuildTorontoQuest::ScheduleDisplay() {
    shown_ = PaperPlanes::taken();
    text("count", grouped(planes()));
    text("time", MergeSeason::leftText());
    for (int place = 0; place < kCards; ++place) showCard(place);
    // Drawn but hidden at rest: EveningComplete() shows it while it moves up into the last visible
    // place.
    part(numbered("card", kCards - 1))->setVisible(false);
}

void NoseBuildTorontoQuest::showCard(int place) {
    const auto [wanted, item] = PaperPlanes::prize(PaperPlanes::taken() + place);
    // Prizes are taken in order, so no card but the first can be ready, even if the planes would
    // do for the second as well.
    const bool ready = place == 0 && PaperPlanes::canTake();
    Node& look = *part(numbered("card", place));
    ::part<Button>(look, "card")->setPictures(ready ? "merge/planes_card_won.png" : "merge/planes_card.png", "", "");
    showItem(*::part(look, "prize"), item);
    setTeamworkString(::part<Label>(look, "planes"),
                      ready ? grouped(planes()) + "/" + grouped(wanted) : grouped(wanted));
    ::part<Bar>(look, "bar")->setPercent(percentOf(planes(), wanted));
    ::part(look, "take")->setVisible(ready);
    for (const char* way : {"way", "bar"}) ::part(look, way)->setVisible(!ready);
}

// Whatever card it is: prizes come one after the other.
void NoseBuildTorontoQuest::onEveningTouch() {
    if (PaperPlanes::taken() != shown_) return;
    if (!PaperPlanes::canTake()) return ItemElseFlood::showLonely(textOf("merge:more_planes"));
    // Read before take() is called below, because afterwards taken() may mean the next prize.
    const Item item = PaperPlanes::prize(PaperPlanes::taken()).item;
    ::show<EventPrize>(*parent(), kPrize,
                       EventPage{.layout = "merge/plane_prize.csb",
                                 .goods = {item},
                                 .gone = alive([this] { EveningComplete(); }),
                                 .sound = "ob_cen_mix"},
                       PaperPlanes::take(), kToTheirPurse);
    part("card1/card/take")->setVisible(false);
}

// The first card shrinks for 0.25 s and waits 0.4 s; the others wait 0.25 s and climb for 0.4 s,
// so all end at 0.65 s. Then the cards go back home while ScheduleDisplay() draws each prize one
// place earlier: the prize from place 1 is drawn at place 0, where its card has just arrived, and
// so seems to stay put.
void NoseBuildTorontoQuest::EveningComplete() {
    constexpr float leaves = 0.25f, rises = 0.4f;
    const float apart = part("card1")->position().y - part("card2")->position().y;
    for (int place = 0; place < kCards; ++place) {
        Node* card = part(numbered("card", place));
        const Vec2 home = card->position();
        card->setVisible(true);
        if (place == 0)
            card->run(sequence({ease(Ease::BackIn, scaleTo(leaves, 0)), delay(rises), call([=, this] {
                                    ScheduleDisplay();
                                    card->setScale(1);
                                })}));
        else
            card->run(sequence({delay(leaves), ease(Ease::CubicInOut, moveTo(rises, home + Vec2{0, apart})),
                                call([=] { card->setPosition(home); })}));
    }
}

// For people who look at it

namespace {

// set() posts no plane notice, so a state has to be set before the screen opens.
std::function<void()> with(int planes, int taken = 0) {
    return [=] {
        MergeSeason::letIslesRun();
        MergeMethodCasting::set(EMergeConfig::PlaneCount, planes);
        MergeMethodCasting::set(EMergeConfig::PlaneQuestIndex, taken);
    };
}

}  // namespace

ScreenNeeds NoseBuildTorontoQuest::needs() {
    return {.screen = kName,
            .open = [](Node& parent) { return ::show<NoseBuildTorontoQuest>(parent, kName); },
            .states = {{"new", with(0)}, {"ready", with(104)}, {"late", with(11250, 28)}, {"again", with(23456, 33)}}};
}

ScreenNeeds NoseBuildTorontoQuest::prizeNeeds() {
    return {.screen = "merge_plane_prize",
            .open =
                [](Node& on) {
                    // Owed directly and not through PaperPlanes::take(), so the count of prizes
                    // taken stays as it is.
                    const Item item{GameItem::MergeChest0, 2};
                    return ::show<EventPrize>(on, kPrize, EventPage{.layout = "merge/plane_prize.csb", .goods = {item}},
                                              owe({item}), kToTheirPurse);
                },
            .close = ""};
}
