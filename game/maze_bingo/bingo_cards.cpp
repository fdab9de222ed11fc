#include "game/maze_bingo/bingo_cards.h"

#include "engine/meant.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/maze_bingo/bingo_popups.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

using namespace engine;

namespace {

using Bingo = LayerPrimaryBingo;

constexpr char kCell[] = "bingo/cell.csb";
constexpr int kInDrum = 15, kPraised = 120;
constexpr std::size_t kOnRail = 10;

constexpr GuideStep::Progress kLessons{Bingo::guideFollow, Bingo::ServerGuideIndex};
constexpr Lessons lesson{kLessons};
constexpr GuideStep kWins =
    lesson({.due = 3, .says = "bingo:guide_wins", .bubbleY = 900, .hand = {0, 60}, .tap = GuideStep::EndsAnywhere});
constexpr GuideStep kDraw =
    lesson({.due = 4, .says = "bingo:guide_draw", .lines = 1, .bubbleY = 400, .hand = {0, 115}});

std::string ballPicture(int number) { return numbered("bingo/ball_", (number - 1) / 15) + ".png"; }

std::unique_ptr<Node> ballWith(int number) {
    auto look = layoutOrNothing("bingo/ball.csb");
    ::part<Sprite>(*look, "ball")->setPicture(ballPicture(number));
    setTeamworkString(::part<Label>(*look, "Text"), std::to_string(number));
    return look;
}

// A ball that lies at (x, y) beside the drum's middle, `part` of the way through a tumble. All are back at the end.
Vec2 inDrum(int index, float part) {
    const float i = static_cast<float>(index), pi = std::numbers::pi_v<float>;
    const float turns = static_cast<float>(3 + index % 3), wild = std::sin(pi * part);
    const float angle = i * 2.4f - 2 * pi * turns * part;
    const float away = std::sqrt(i + 0.6f) * 18;
    const float r = away + (70 - away) * wild * (0.5f + 0.5f * std::sin(part * 40 + i * 1.7f));
    return {r * std::cos(angle), r * std::sin(angle)};
}

}  // namespace

constexpr GuideStep kBingoIconLesson = lesson.atIcon("bingo:guide_icon", 3);
constexpr GuideStep kBingoStagesLesson = lesson({.due = 1,
                                                 .says = "bingo:guide_stages",
                                                 .bubbleY = 400,
                                                 .handTurn = 90,
                                                 .hand = {170, 0},
                                                 .tap = GuideStep::EndsAnywhere});
constexpr GuideStep kBingoCardsLesson =
    lesson({.due = 2, .says = "bingo:guide_cards", .lines = 1, .bubbleY = 400, .hand = {0, 115}});

ScreenNeeds CloudyPandaBingoNylon::needs() {
    // Plays until this many balls are drawn, or, with 0, until the first of two cards has won.
    const auto at = [](int stage, int balls, int tickets) {
        return bingoRuns(tickets, [=] {
            Bingo::stand(stage);
            Bingo::getPumpkin();
            for (int i = 0; balls == 0 ? Bingo::lineCells(0).empty() && Bingo::stage() == stage : i < balls; ++i) {
                Bingo::event.letHave(Bingo::kPrice);
                Bingo::play();
            }
        });
    };
    const auto beforeLine = [](int stage) { return bingoRuns(120, [stage] { Bingo::standBeforeLine(stage); }); };
    return {.screen = kName,
            .open = [](Node& parent) -> Node* {
                return ::show<CloudyPandaBingoNylon>(parent, kName, [](const BingoBall&) {});
            },
            .states = {{"new", bingoRuns(10)},
                       {"noon", at(4, 14, 12345)},
                       {"before_line", beforeLine(0)},
                       {"two", at(8, 12, 120)},
                       {"one_won", at(8, 0, 120)},
                       {"both_before_line", beforeLine(8)},
                       {"last", beforeLine(Bingo::kStages - 1)}}};
}

bool CloudyPandaBingoNylon::init(std::function<void(const BingoBall&)> stageWon) {
    Bingo::getPumpkin();
    if (!open("bingo/cards.csb", Bingo::kEvent)) return false;
    stageWon_ = std::move(stageWon);
    cards_ = Bingo::cards(Bingo::stage());
    table_ = cards_ == 1 ? "single" : "pair";
    part(cards_ == 1 ? "pair" : "single")->remove();
    for (int i = 0; i < cards_; ++i) showCard(i);
    for (int i = 0; i < kInDrum; ++i) {
        Node* ball = part("drum/balls")->add(ballWith(1 + i * 16 % Bingo::kNumbers));
        ball->setScale(0.45f);
        ball->setRotation(static_cast<float>(i) * 43);
        ball->setPosition(inDrum(i, 0));
    }
    for (int number : Bingo::drawn()) layBall(number);
    line(0);

    whenFree("help", [this] { bingoHelp(*parent()); });
    whenFree("tickets", [this] { bingoShop(*parent()); });
    button("play", [this] { press(); }, {});
    Node* play = part("play");
    play->onTouch([this, presses = play->touchHandler()](Node& sender, TouchKind kind) {
        hold(kind);
        presses(sender, kind);
    });
    part("veil")->onTouch([this](Node&, TouchKind kind) {  // who taps need not wait for the drum
        if (kind == TouchKind::Ended) ModemNewBall();
    });
    setAuto(false);
    return true;
}

void CloudyPandaBingoNylon::ScheduleDisplay() { text("tickets/Text", grouped(Bingo::event.tickets())); }

void CloudyPandaBingoNylon::teach() {
    tryShowLesson(kWins, {&cell(0, Bingo::kFree)}) || (Bingo::playable() > 0 && tryShowLesson(kDraw, {part("play")}));
}

void CloudyPandaBingoNylon::showCard(int index) {
    const std::vector<int> line = Bingo::lineCells(index);
    for (int i = 0; i < Bingo::kCells; ++i) {
        Node& look = cell(index, i);
        const bool free = i == Bingo::kFree, gold = std::ranges::count(line, i) > 0;
        for (const char* side : {"open/Text", "marked/Text", "line/Text"})
            setTeamworkString(::part<Label>(look, side), free ? "" : std::to_string(Bingo::number(index, i)));
        if (free) ::part<Sprite>(look, "open")->setPicture("bingo/free.png");
        timelineOn(look, kCell)->hold(gold ? Gold : !free && Bingo::marked(index, i) ? Marked : Open);
    }
    if (!line.empty()) praise(index, kPraised);
}

// It stays: no ball marks this card any more.
void CloudyPandaBingoNylon::praise(int index, int from) {
    static constexpr char look[] = "bingo/line.csb";
    Node* bingo = card(index).add(layoutOrNothing(look), 2);
    bingo->setPosition(::part(card(index), "middle")->position());
    timelineOn(*bingo, look)->play(from, kPraised, false);
}

// --- two buttons in one ---

void CloudyPandaBingoNylon::hold(TouchKind kind) {
    constexpr float longEnough = 1.4f;
    if (kind == TouchKind::Moved) return;
    if (holding_) holding_->remove();
    if (kind == TouchKind::Began && !auto_)
        holding_ = after(longEnough, [this] {
            heldLong_ = true;
            setAuto(true);
        });
    if (kind == TouchKind::Cancelled && heldLong_) {
        heldLong_ = false;
        setAuto(false);
    }
}

void CloudyPandaBingoNylon::press() {
    if (heldLong_)
        heldLong_ = false;
    else if (auto_) {
        playSoundHit(kClick, false);
        return setAuto(false);
    }
    if (busy())
        ModemNewBall();
    else if (touch::isInRhythm())
        addNewDifficultyAni();
}

void CloudyPandaBingoNylon::setAuto(bool on) {
    auto_ = on;
    part("play/plain")->setVisible(!on);
    part("play/auto")->setVisible(on);
    part("hint")->setVisible(!on);
}

// --- a ball ---

void CloudyPandaBingoNylon::addNewDifficultyAni() {
    constexpr float turns = 3.3f;
    auto ball = Bingo::play();
    if (!ball) {
        setAuto(false);
        rests();
        bingoShop(*parent());
        return;
    }
    shows();
    ball_ = std::move(*ball);
    ScheduleDisplay();
    playSoundHit("ob_ins_father", false);

    constexpr Toss ticket{
        .seconds = 0.45f, .height = 60, .turn = 360, .size = 0.3f, .way = Ease::Linear, .grows = Ease::CubicIn};
    flyTicket("bingo/ticket.png", *part("tickets/icon"), part("drum/balls")->worldPosition(), ticket, 0.6f);
    tumble(turns - 0.3f);
    turning_ = after(turns, [this] { ModemNewBall(); });
}

void CloudyPandaBingoNylon::tumble(float seconds) {
    part("drum/balls")->run(ease(Ease::SineInOut, tween(seconds, 0, 1, [](Node& balls, float part) {
                                     int i = 0;
                                     for (const auto& ball : balls.children()) {
                                         ball->setPosition(inDrum(i, part));
                                         ball->setRotation(static_cast<float>(i) * 43 + 720 * part);
                                         ++i;
                                     }
                                 })));
}

void CloudyPandaBingoNylon::ModemNewBall() {
    constexpr float rolls = 0.5f;
    if (!turning_) return;
    turning_->remove();
    turning_ = {};
    layBall(ball_.number);
    Node* newest = balls_.front();
    newest->setPosition(part("rail/mouth")->position());
    newest->setScale(0.4f);
    line(rolls);
    playSoundHit("bingo_rolls", false);
    after(rolls + 0.1f, [this] { moveToBegin(); });
}

void CloudyPandaBingoNylon::layBall(int number) {
    balls_.insert(balls_.begin(), part("rail")->add(ballWith(number)));
    if (balls_.size() > kOnRail + 1) {  // one more for the moment in which it leaves
        balls_.back()->remove();
        balls_.pop_back();
    }
}

void CloudyPandaBingoNylon::line(float seconds) {
    for (std::size_t i = 0; i < balls_.size(); ++i) {
        const Node* place = part("rail/" + numbered("place", i));
        Node* ball = balls_[i];
        ball->stopActions();
        if (seconds == 0) {
            ball->setPosition(place->position());
            ball->setScale(place->scaleX());
            ball->setVisible(i < kOnRail);
            continue;
        }
        const float turn = i == 0 ? -720.0f : 360.0f;
        ball->run(sequence({together({i == 0 ? jumpTo(seconds, place->position(), 30, 1)
                                             : ease(Ease::SineInOut, moveTo(seconds, place->position())),
                                      scaleTo(seconds, place->scaleX()), rotateBy(seconds, turn)}),
                            i < kOnRail ? show() : hide()}));
    }
}

void CloudyPandaBingoNylon::moveToBegin() {
    constexpr float flies = 0.4f, stamped = 0.35f, praised = 2.1f;
    bool hits = false, wins = false;
    for (int i = 0; i < cards_; ++i) {
        const auto n = static_cast<std::size_t>(i);
        const int index = ball_.cells[n];
        if (index == BingoBall::kNone) continue;
        hits = true;
        wins = wins || !ball_.lines[n].empty();
        Node* copy = add(ballWith(ball_.number));
        copy->setPosition(toLocal(balls_.front()->worldPosition()));
        copy->setScale(0.5f);
        copy->run(sequence({together({ease(Ease::SineIn, jumpTo(flies, toLocal(cell(i, index).worldPosition()), 90, 1)),
                                      rotateBy(flies, 360)}),
                            removeSelf()}));
        after(flies, [this, i, index] {
            playSoundHit("ob_dec_heap", false);
            card(i).setZ(1);
            cell(i, index).setZ(1);
            timelineOn(cell(i, index), kCell)->play(Open, Marked, false);
        });
        if (!ball_.lines[n].empty()) after(flies + stamped, [this, i] { turnGold(i); });
    }
    after(wins ? flies + stamped + praised : hits ? flies + stamped : 0.1f, [this] { goOn(); });
}

void CloudyPandaBingoNylon::turnGold(int index) {
    constexpr float seen = 0.45f;
    const auto n = static_cast<std::size_t>(index);
    playSoundHit("ob_kna_tea", false);
    float wait = 0;
    for (int i : ball_.lines[n]) {
        Node& look = cell(index, i);
        look.setZ(1);
        look.after(wait, [&look] { timelineOn(look, kCell)->play(TurnsGold, Gold, false); });
        wait += 0.05f;
    }
    ::part(cell(index, ball_.cells[n]), "shine")->setVisible(true);
    after(seen, [this, index] { praise(index, 0); });
}

void CloudyPandaBingoNylon::goOn() {
    constexpr float pause = 0.4f;
    if (ball_.stageWon != BingoBall::kNone) {
        setAuto(false);
        const BingoBall won = std::exchange(ball_, {});
        close();
        stageWon_(won);
        return;
    }
    ball_ = {};
    if (!auto_) return rests();
    after(pause, [this] {  // it may have been switched off meanwhile
        if (isCovered(*stage::scene(), this)) setAuto(false);
        auto_ ? addNewDifficultyAni() : rests();
    });
}
