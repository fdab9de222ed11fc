/*
 * Shows the twelve stages as booths along a scrolling road and opens the cards for the current
 * one. When the cards report a won stage, the record already stands at the next, while stage_
 * still names the old one; RuntimeRewardEf() lets the prizes and a star fly, and moveOn() then
 * advances stage_ and walks the panda on. After the last stage the grand prize comes instead, and
 * ParseGame() draws the road anew from the record. The steps are timed by delays that have to fit
 * one another.
 */
#include "game/maze_bingo/bingo_track.h"

#include "engine/meant.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/economy/goods.h"
#include "game/maze_bingo/bingo_cards.h"
#include "game/maze_bingo/bingo_popups.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

namespace {

using Bingo = LayerPrimaryBingo;

// Shared by showBooth() and RuntimeRewardEf(), so that prizes take off from exactly where they
// lay.
const GoodsRows kOnCounter{.most = 3, .across = 128};

}  // namespace

ScreenNeeds BingoTrack::needs() {
    // The stage is set inside bingoRuns(), after its reset, which would otherwise put it back to
    // the first.
    const auto at = [](int stage, int tickets) { return bingoRuns(tickets, [stage] { Bingo::stand(stage); }); };
    return {.screen = kName,
            .open = [](Node& parent) -> Node* { return ::show<BingoTrack>(parent, kName); },
            .states = {{"new", at(0, 10)},
                       {"noon", at(5, 120)},
                       {"full", at(11, 12345)},
                       {"before_line", bingoRuns(120, [] { Bingo::standBeforeLine(1); })},
                       {"before_end", bingoRuns(120, [] { Bingo::standBeforeLine(Bingo::kStages - 1); })}}};
}

bool BingoTrack::init() {
    // Before anything is read: a stage that was already won is settled here, so ParseGame() finds
    // the one to be played.
    Bingo::getPumpkin();
    if (!open("bingo/track.csb", Bingo::kEvent)) return false;
    const std::vector<Item> grand = Bingo::grandPrize();
    for (std::size_t i = 0; i < grand.size(); ++i) {
        Node* icon = showItem(*part(numbered("grand", i)), grand[i]);
        // The icon's own count is hidden, as the amount stands in a separate text below. There may
        // be no icon, hence the test.
        for (const char* count : {"Text", "large"})
            if (Node* label = icon ? icon->find(count) : nullptr) label->setVisible(false);
        text(numbered("amount", i), FieldRoof::countText(grand[i]));
    }
    for (int i = 0; i < Bingo::kStages; ++i) {
        const std::string name = numbered("stage", i);
        part<Button>(name + "/booth")->setPictures(numbered("bingo/booth_", i) + ".png", "", "");
        whenFree(name + "/booth", [this, i] {
            // Compared at the tap, not when the button is set up, so the same handlers stay right
            // as stage_ moves on.
            if (i == stage_) play();
        });
    }
    whenFree("help", [this] { bingoHelp(*parent()); });
    whenFree("tickets", [this] { bingoShop(*parent()); });
    whenFree("shop", [this] { bingoShop(*parent()); });
    whenFree("offer", [this] { showScreen<SciencePandaBingoBusy>(*parent()); });
    whenFree("play", touch::whenMeant([this] { play(); }));
    ParseGame();
    return true;
}

void BingoTrack::ScheduleDisplay() {
    text("tickets/Text", grouped(Bingo::event.tickets()));
    text("play/Text", textOf(Bingo::drawn().empty() ? "play" : "continue"));
}

void BingoTrack::teach() {
    // One lesson at a time: the second is tried only if the first was not shown.
    tryShowLesson(kBingoStagesLesson, {&booth(0)}) || tryShowLesson(kBingoCardsLesson, {part("play")});
}

void BingoTrack::ParseGame() {
    // Must come first, as showBooth(), light() and the scrolling all measure against stage_.
    stage_ = Bingo::stage();
    for (int i = 0; i < Bingo::kStages; ++i) {
        showBooth(i);
        light(i);
    }
    part("rays")->setPosition(booth(stage_).position());
    // Panda and booth have different parents, so the place goes through world coordinates.
    part("panda")->setPosition(part("panda")->parent()->toLocal(::part(booth(stage_), "guest")->worldPosition()));
    updateExaminationViewPos(0);
    ScheduleDisplay();
}

void BingoTrack::showBooth(int stage) {
    Node& look = booth(stage);
    const bool done = stage < stage_, now = stage == stage_;
    ::part(look, "done")->setVisible(done);
    ::part(look, "booth")->setColor(now ? Color{255, 255, 255, 255} : Color{224, 218, 242, 255});
    Node* goods = ::part(look, "goods");
    // Booths are shown again after each stage, so old icons must go first or they would pile up.
    goods->removeChildren();
    if (!done) showInRows(*goods, Bingo::prizes(stage), kOnCounter);
}

void BingoTrack::light(int stage) {
    const char* state = stage < stage_ ? "done" : stage == stage_ ? "now" : "ahead";
    part<Sprite>(numbered("lamp", stage))->setPicture("bingo/lamp_" + std::string(state) + ".png");
}

void BingoTrack::updateExaminationViewPos(float seconds) {
    auto* way = part<ScrollView>("way");
    // Two booths share a row, so the distance from booth 1 to booth 3 is one row's height. Stage 5
    // scrolls down 5 / 2 = 2 rows; with rows of 300 and a range of 1200 that is 50 percent. The
    // top stages are capped at 100.
    const float row = part("stage1")->position().y - part("stage3")->position().y;
    const float range = way->inner().size().height - way->size().height;
    const float percent = std::min(100.0f, 100 * row * static_cast<float>(stage_ / 2) / range);
    // Zero seconds means at once, for a screen that is being set up or about to be uncovered.
    if (seconds == 0)
        way->jumpToPercent(percent);
    else
        way->run(way->scrollToPercent(seconds, percent));
}

void BingoTrack::play() {
    ::show<CloudyPandaBingoNylon>(*parent(), CloudyPandaBingoNylon::kName,
                                  alive([this](const BingoBall& won) { RuntimeRewardEf(won); }));
}

// --- a stage is won ---

void BingoTrack::RuntimeRewardEf(const BingoBall& won) {
    constexpr float cardsLeave = 0.45f, arrived = 1.5f;
    shows();
    updateExaminationViewPos(0);
    // Waits until the cards have left. The ball is captured by value, since the reference ends
    // with this call.
    after(cardsLeave, [this, won] {
        std::vector<Prize> prizes;
        // Asks for the stage that was won, as Bingo::stage() is already the next.
        const std::vector<Item> goods = Bingo::prizes(won.stageWon);
        Node* shown = ::part(booth(won.stageWon), "goods");
        for (std::size_t i = 0; i < goods.size(); ++i)
            prizes.push_back({goods[i], shown->toWorld(placeInRows(i, goods.size(), kOnCounter))});
        shown->removeChildren();
        flyPrizes(*parent(), prizes, won.owed);
        ::part(booth(won.stageWon), "done")
            ->run(sequence({delay(0.3f), show(), scaleTo(0, 0.2f), ease(Ease::BackOut, scaleTo(0.3f, 1))}));
        flyMarker(won.stageWon);
    });
    // 1.95 seconds in all. The star starts at 0.45 and lands 1.05 later, at 1.5, so the lamp has
    // changed before the panda sets off.
    after(cardsLeave + arrived, [this, owed = won.owed] { moveOn(owed); });
}

void BingoTrack::flyMarker(int stage) {
    constexpr float flies = 0.8f;
    Node* lamp = part(numbered("lamp", stage));
    const Vec2 from = toLocal(booth(stage).worldPosition()), to = toLocal(lamp->worldPosition());
    auto* star = make<Sprite>("bingo/lamp_now.png");
    star->setPosition(from);
    star->setScale(0.3f);
    // The star first swings 180 sideways, away from the lamp, and then rises to it from 220 below.
    const Action way =
        bezierTo(flies, {from.x + (to.x < from.x ? 180.0f : -180.0f), from.y + 120}, {to.x, to.y - 220}, to);
    star->run(sequence({ease(Ease::BackOut, scaleTo(0.25f, 1.1f)), ease(Ease::SineInOut, way), removeSelf()}));
    after(flies + 0.25f, [this, stage, lamp] {
        playSoundHit("ob_mov_hierarchical", false);
        part<Sprite>(numbered("lamp", stage))->setPicture("bingo/lamp_done.png");
        // The two factors cancel out, so the lamp ends at the scale it had.
        lamp->run(sequence({scaleBy(0.1f, 1.6f), ease(Ease::SineOut, scaleBy(0.2f, 1 / 1.6f))}));
    });
}

void BingoTrack::moveOn(const Owed& owed) {
    constexpr float walks = 0.8f;
    if (stage_ == Bingo::kStages - 1) {
        const auto anew = alive([this] {
            ParseGame();
            rests();
        });
        // Null means that the page is open already and will not call back, so the road is redrawn
        // at once; otherwise rests() would not be reached.
        if (!bingoGrandPrize(*parent(), owed, anew)) anew();
        return;
    }
    // Raised before showBooth(last), which then sees the old booth as done. The new booth keeps
    // its dim look until the panda arrives.
    const int last = stage_++;
    showBooth(last);
    updateExaminationViewPos(walks);
    Node* panda = part("panda");
    const Vec2 to = panda->parent()->toLocal(::part(booth(stage_), "guest")->worldPosition());
    part("rays")->run(moveTo(walks, booth(stage_).position()));
    panda->run(jumpTo(walks, to, 40, 3));
    // The same time as the scroll, the rays and the jumps, so the booth lights up on arrival.
    // rests() comes last here, as it does after the grand prize.
    after(walks, [this] {
        playSoundHit("ob_cri_hit", false);
        showBooth(stage_);
        light(stage_);
        booth(stage_).run(sequence({ease(Ease::SineOut, scaleTo(0.12f, 1.08f)), scaleTo(0.16f, 1)}));
        rests();
    });
}
