/*
 * Shows the climb between runs and plays a run on the same tower. A tap on start pays through the
 * rules and sets up run_; from then on move steps it, and place copies its positions to the nodes.
 * Each landing is booked in the rules at once, while a fall or the top leads to over, which shows
 * the prizes, if there are some, and brings back the resting screen. run_ lives until ParseGame
 * drops it, and won_ gathers what the run owes until the prize page takes it.
 */
#include "game/arcade/leap_screen.h"

#include "engine/meant.h"
#include "engine/widgets.h"
#include "game/arcade/leap_popups.h"
#include "game/economy/goods.h"
#include "game/economy/purchases.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

namespace {

using Rules = LayerJollyBracket;

constexpr float kLedgeY = 215, kFeetY = 275, kPandaSize = 1.12f;
// Heights in the tower's own coordinates; placeGift adds the tower's y and keeps the sum between
// the two limits below.
constexpr float kGiftAt[] = {878, 1435, 2078, 2792};  // on the tower
constexpr float kGiftLowest = 590, kGiftHighest = 724;

constexpr GuideStep::Progress kLessons{Rules::guideFollow, Rules::ServerGuideIndex};
constexpr Lessons lesson{kLessons};
constexpr GuideStep kStart =
    lesson({.due = 1, .says = "jolly_santa:guide_start", .lines = 1, .hand = {38, 110}, .reach = {3, 1}});
constexpr GuideStep kJump = lesson({.due = 2,
                                    .says = "jolly_santa:guide_jump",
                                    .bubbleY = 820,
                                    .handTurn = 90,
                                    .hand = {180, 0},
                                    .reach = {100, 100}});

std::function<void()> climbing(int ledge, int gifts, int tickets) {
    return [=] {
        Rules::kEvent.beganAnHourAgo();
        Rules::reset();
        // Step 3 is past both lessons of this screen, which are due at 1 and 2.
        Rules::ServerGuideIndex(3);
        Rules::stand(ledge, gifts);
        Rules::event.letHave(tickets);
    };
}

}  // namespace

// The extern declaration in the header gives this constant external linkage; without it a
// constexpr would stay private to this source.
constexpr GuideStep kLeapIconLesson = lesson.atIcon("jolly_santa:guide_icon");

ScreenNeeds LeapScreen::needs() {
    const auto bought = [](int packs) {
        return [=] {
            climbing(24, 3, 12345)();
            // The third purchase makes a new climb due, so after bought(3) the screen opens at
            // ledge 0, with the pause running.
            for (int i = 0; i < packs; ++i) static_cast<void>(Rules::packBought());
        };
    };
    const auto start = [](Node& opened) { static_cast<LeapScreen&>(opened).tapStart(); };
    return {.screen = "winter_leap",
            .open = [](Node& parent) -> Node* { return ::show<LeapScreen>(parent, kName); },
            .states = {{"new", climbing(0, 0, 2)},
                       {"half_way", climbing(12, 1, 4)},
                       {"pack_bought", bought(2)},
                       {"pause", bought(3)},
                       {"top", climbing(30, 4, 0)},
                       {"run", climbing(12, 1, 4), start}},
            .moments = {{"fourth_ledge", climbing(4, 0, 2)}, {"last_ledge", climbing(29, 3, 1)}}};
}

bool LeapScreen::init() {
    if (!open("arcade/leap.csb", Rules::kEvent)) return false;
    panda_ = part<Sprite>("panda/body");
    Node* tower = part("tower");
    for (int i = 0; i <= Rules::kTop; ++i) {
        // There is one sprite for each ledge from 0 to 30, so index and ledge number agree. Three
        // pictures take turns: ledge 4 gets ledge_2.png.
        ledges_[static_cast<std::size_t>(i)] =
            tower->make<Sprite>(i % 3 == 0 ? "leap/ledge.png" : "leap/ledge_" + std::to_string(i % 3 + 1) + ".png");
    }
    part("rays")->run(forever(rotateBy(20, 360)));
    whenFree("help", [this] { openLeapHelp(*parent()); });
    whenFree("start", touch::whenMeant([this] { tapStart(); }), {});
    sells("pack/buy", [] { return Rules::kProduct; });
    whenFree("pack/board", [this] { tellOfPack(); });
    TouchListener fingers;  // the press itself: waiting for the finger to lift would make each jump late
    fingers.began = [this](const Touch&) {
        jump();
        return true;
    };
    part("veil")->listen(std::move(fingers));
    // Each call of move advances the run by one step, so the interval has to be the run's own
    // step, or its seconds would drift from real ones.
    runs(LeapRun::kStep, [this](float) { move(); });
    // Needs panda_ and all of ledges_ set, since it uses them unchecked.
    ParseGame();
    showGifts();
    ScheduleDisplay();
    return true;
}

// --- before and after a run ---

void LeapScreen::ScheduleDisplay() {
    // The third pack has left a new climb due. restart empties ledge and gifts, so tower and
    // shelves have to be drawn again with it.
    if (Rules::newClimbIsDue()) {
        Rules::restart();
        ParseGame();
        showGifts();
    }
    const bool complete = Rules::gifts() == Rules::kGifts;
    text("purse/tickets", grouped(Rules::event.tickets()));
    part("start/price")->setVisible(!complete);
    part("start/Text")->setVisible(!complete);
    part("start/again")->setVisible(complete);
    showPack();
}

void LeapScreen::showPack() {
    part("pack")->setVisible(Rules::getLeftLinkage() > 0);
    text("pack/count", "x" + std::to_string(Rules::pack().size()));
    const int pause = Rules::getDoorBreathe();
    // During the pause all marks stay checked, although restart has already put marks back to 0.
    for (int i = 0; i < Rules::kPacks; ++i)
        part("pack/" + numbered("mark", i) + "/check")->setVisible(pause > 0 || i < Rules::marks());
    part("pack/gift_of_third")->setVisible(pause < 0);
    part("pack/buy")->setVisible(pause < 0);
    part("pack/pause")->setVisible(pause > 0);
    if (pause > 0) text("pack/pause/Text", getCriticalString(pause));
}

void LeapScreen::tellOfPack() {
    constexpr GoodsRows rows;
    const std::vector<Item> goods = Rules::pack();
    const float second = goods.size() > rows.most ? rows.down : 0;  // its height, if there is a second row
    part("tip/board")->setSize({640, 330 + second});
    Node* places = part("tip/goods");
    places->removeChildren();
    // A second row makes the board taller, and the goods start lower by half of that.
    places->setY(-48 - second / 2);
    showGoods(*part("tip"), goods);
    popUpAndGo(*part("tip"));
    playSoundHit("ob_adl_mixup", false);
    constexpr float read = 2;
    part("tip")->run(sequence({delay(read), call([] { playSoundHit("ob_wom_neither", false); })}));
}

void LeapScreen::showGifts() {
    for (int i = 0; i < Rules::kGifts; ++i) {
        const bool open = i < Rules::gifts();
        const std::string place = numbered("shelf", i), number = std::to_string(i + 1) + ".png";
        part<Sprite>(place + "/gift")->setPicture((open ? "leap/open_" : "leap/gift_") + number);
        part(place + "/done")->setVisible(open);
        part(numbered("goal", i))->setColor(open ? Color{255, 255, 255} : Color{190, 200, 230});
    }
}

void LeapScreen::ParseGame() {
    // With the run gone, move stops stepping, and showHeight below takes the ledge from the rules.
    run_.reset();
    const int ledge = Rules::ledge();
    for (int i = 0; i <= Rules::kTop; ++i) {
        Sprite* each = ledges_[static_cast<std::size_t>(i)];
        each->setPosition(0, LeapRun::kHigher * static_cast<float>(i));
        // At ledge 12 the ledges 8 to 12 are seen; those above stay hidden until a run brings them
        // in.
        each->setVisible(i <= ledge && i > ledge - 5);
    }
    // For ledge 12 the tower goes to 215 - 960 = -745, which puts that ledge at 215 on the screen.
    part("tower")->setPosition(360, kLedgeY - LeapRun::kHigher * static_cast<float>(ledge));
    Node* holder = part("panda");
    // A fall leaves him moved and turned, perhaps still in motion, so actions, place, rotation and
    // opacity are all put back.
    holder->stopActions();
    holder->setPosition(360, kFeetY);
    holder->setRotation(0);
    holder->setOpacity(255);
    pose("stand");
    // squash stops what runs on panda_, so the breathing has to start after it.
    squash(1, 1, 0);
    panda_->run(forever(sequence({ease(Ease::SineInOut, scaleTo(0.7f, kPandaSize * 1.02f, kPandaSize * 0.97f)),
                                  ease(Ease::SineInOut, scaleTo(0.7f, kPandaSize))})));
    placeGift();
    showHeight(0);
}

// The next gift hangs in sight, and he comes up to it.
void LeapScreen::placeGift() {
    const int gifts = Rules::gifts();
    Node* gift = part("gift");
    gift->setVisible(gifts < Rules::kGifts);
    // Has to return before kGiftAt is read, which has no entry for a fifth gift.
    if (gifts == Rules::kGifts) return;
    part<Sprite>("gift/chute")->setPicture("leap/chute_" + std::to_string(gifts + 1) + ".png");
    const float onScreen = part("tower")->position().y + kGiftAt[gifts];
    // At ledge 0 the first gift would hang at 215 + 878 = 1093 and is held at 724. At ledge 5 it
    // is at 693 and from there comes down with the tower.
    gift->setPosition(360, std::clamp(onScreen, kGiftLowest, kGiftHighest) + 8 * std::sin(drift_));
    part("gift/chute")->setRotation(3 * std::sin(drift_ * 0.7f));
}

void LeapScreen::showHeight(float seconds) {
    constexpr float bottom = 227, length = 586;
    // At ledge 15 way is 293, so the head goes to 227 + 293 = 520. The bar itself does not get
    // shorter than 26, its width.
    const float way = length * static_cast<float>(run_ ? run_->ledge() : Rules::ledge()) / Rules::kTop;
    auto* fill = part<Sprite>("progress/fill");
    Node* head = part("progress/head");
    fill->stopActions();
    head->stopActions();
    fill->run(tween(seconds, fill->size().height, std::max(way, 26.0f), [](Node& bar, float high) {
        bar.setSize({26, high});
    }));
    head->run(ease(Ease::CubicOut, moveTo(seconds, {head->position().x, bottom + way})));
}

void LeapScreen::pose(const char* name) { panda_->setPicture("leap/panda_" + std::string(name) + ".png"); }

// Ends the breathing and a change of pose still waiting on panda_, so whatever is to run there has
// to be started afterwards. With 0 seconds the given scale stays.
void LeapScreen::squash(float wide, float high, float seconds) {
    panda_->stopActions();
    panda_->setScale(kPandaSize * wide, kPandaSize * high);
    if (seconds > 0) panda_->run(ease(Ease::BackOut, scaleTo(seconds, kPandaSize)));
}

// The last leap was his, and the game ended before he saw what it brought.
void LeapScreen::stands() { Rules::endIsDue() ? over() : rests(); }

void LeapScreen::teach() {
    if (Rules::playable() > 0) tryShowLesson(kStart, {part("start")});
}

// --- a run ---

void LeapScreen::tapStart() {
    // A new climb has to be confirmed, as it gives up ledge and gifts. It takes no ticket and
    // starts no run; that needs another tap.
    if (Rules::gifts() == Rules::kGifts) {
        openLeapAgain(*parent(), alive([this] {
            Rules::restart();
            ParseGame();
            showGifts();
            ScheduleDisplay();
        }));
        return;
    }
    // The complete climb has returned above, so false means here that the ticket is missing.
    if (Rules::start())
        ModelingStartGame();
    else
        openMissingTickets(*parent(), {"arcade/ticket_leap.png", 0, 1});
}

void LeapScreen::ModelingStartGame() {
    shows();
    playSoundHit("ob_kd__cake", false);
    ParseGame();
    // Comes after ParseGame, which would drop the run again. from_ is kept to count this run's
    // landings for the sound.
    run_.emplace(from_ = Rules::ledge());
    won_ = {};
    text("purse/tickets", grouped(Rules::event.tickets()));
    flyTicket("arcade/ticket_leap.png", *part("purse/ticket"), panda_->toWorld({130, 120}));
    showReady(false);
}

// Around a run there is nothing but the run.
void LeapScreen::showReady(bool ready) {
    const auto slides = [ready](Node* what, Vec2 away) {
        // A slide still under way in the other direction would pull against the new one, or hide
        // the node after it has come back.
        what->stopActions();
        what->run(ready ? sequence({show(), ease(Ease::BackOut, moveTo(0.35f, {}))})
                        : sequence({ease(Ease::CubicIn, moveTo(0.3f, away)), hide()}));
    };
    slides(part("ready"), {0, -380});
    slides(part("pack_place"), {-260, 0});
    part("tip")->setVisible(false);
    if (ready) after(0.35f, [] { touch::holdBack(); });  // what slides in below his thumb is to be seen first
    hideHint();
}

void LeapScreen::move() {
    drift_ += LeapRun::kStep * 2;
    if (!run_) return placeGift();
    if (run_->state() == LeapRun::Starting) countDown(LeapRun::kLeadIn - run_->seconds());
    if (run_->state() == LeapRun::Fallen) {
        fell_ += LeapRun::kStep;
        return placeGift();
    }
    // Taken before the step, so that the change from Starting to Playing is noticed in the one
    // step where it happens. The hint is for those who are past the jump lesson.
    const bool begins = run_->state() == LeapRun::Starting;
    const LeapRun::Event event = run_->step();
    if (begins && run_->state() == LeapRun::Playing && Rules::guideFollow() > kJump.due) showHint();
    // place must not follow a fall: it would set his height again while the tumble moves him.
    if (event == LeapRun::Fell) return falls();
    if (event != LeapRun::Nothing) landed(event == LeapRun::Wobbled);
    place();
    // Wanting the lesson implies Playing, so he is below the top and the index one higher exists.
    if (run_->wantsLesson())
        tryShowLesson(kJump, {part("panda"), ledges_[static_cast<std::size_t>(run_->ledge() + 1)]});
}

void LeapScreen::place() {
    const int ledge = run_->ledge();
    // On landing the ledge count goes up by one and sinks() starts at 80, so the tower does not
    // jump; it then comes down 5 points a step for 16 steps.
    part("tower")->setY(kLedgeY - LeapRun::kHigher * static_cast<float>(ledge) + run_->sinks());
    const bool started = run_->state() != LeapRun::Starting;
    for (int i = ledge; i <= std::min(ledge + 2, Rules::kTop); ++i) {
        Sprite* each = ledges_[static_cast<std::size_t>(i)];
        each->setX(run_->ledgeX(i));
        each->setVisible(i == ledge || started);
    }
    part("panda")->setY(kFeetY + run_->height());
    const int next = std::min(ledge + 1, Rules::kTop);
    const float x = run_->ledgeX(next);
    Node* wind = part("wind");
    // At the top next equals ledge, and the wind is gone.
    wind->setVisible(started && next > ledge && x < -20);
    wind->setPosition(360 + x, part("tower")->position().y + LeapRun::kHigher * static_cast<float>(next));
    // Full until the ledge is 127.5 from the middle, then fading: at x = -60 it is 120.
    wind->setOpacity(static_cast<int>(std::min(255.0f, -2 * x)));
    placeGift();
}

void LeapScreen::jump() {
    if (falling_) {  // who taps need not wait for the end of the fall, but sees that he fell
        if (fell_ > 0.4f) over();
        return;
    }
    // While the jump lesson is due, taps do nothing, so he is still standing on the first ledge
    // when it comes. run_->jump() stands last because it starts the jump as it answers.
    if (!run_ || waits() || Rules::guideFollow() == kJump.due || !run_->jump()) return;
    playSoundHit("ob_hei_sickleave", false);
    pose("leap");
    squash(0.93f, 1.1f, 0.5f);
    hideHint();
    for (float side : {-1.0f, 1.0f}) {  // snow flies up where he stood
        auto snow = std::make_unique<Sprite>("leap/spray.png");
        snow->setFlip(side < 0, false);
        snow->setPosition(360 + side * 44, kFeetY + 6);
        snow->setScale(0.3f);
        snow->run(
            sequence({together({scaleTo(0.3f, 0.6f), moveBy(0.3f, {side * 26, 10}), fadeOut(0.3f)}), removeSelf()}));
        part("winds")->add(std::move(snow));
    }
}

void LeapScreen::landed(bool wobbles) {
    // The rules count the ledge by themselves, so this has to be called exactly once for each
    // landing of the run.
    const LeapLanding landing = Rules::land(won_);
    // The first landing of a run has the plain sound; from ledge 12, the landing on 15 plays "+2",
    // and from the eighth landing on it stays at "+7".
    const int higher = std::min(run_->ledge() - from_ - 1, 7);  // with each ledge of this run, so does the sound
    playSoundHit("ob_pac_delegate" + (higher > 0 ? "+" + std::to_string(higher) : ""), false);
    pose(wobbles ? "wobble" : "land");
    squash(1.14f, 0.84f, 0.25f);
    if (wobbles) part("panda")->run(sequence({rotateTo(0.08f, -9), rotateTo(0.12f, 7), rotateTo(0.1f, 0)}));
    // Started after squash, which would have stopped it. By the time it fires he may be in the
    // air, fallen or at the top, and then keeps the pose he has.
    panda_->run(sequence({delay(wobbles ? 0.45f : 0.3f), call([this] {
                              if (run_ && run_->state() == LeapRun::Playing && !run_->jumping()) pose("stand");
                          })}));
    showHeight(0.4f);
    if (landing.coins > 0) {
        playSoundHit("ob_con_rice", false);
        Node* found = add(std::make_unique<Node>(), 2);
        found->setPosition(toLocal(part("panda")->toWorld({0, 250})));
        showItem(*found, {GameItem::Coins, landing.coins});
        found->setScale(0.3f);
        found->run(sequence({ease(Ease::BackOut, scaleTo(0.2f, 0.8f)), moveBy(0.5f, {0, 50}),
                             together({moveBy(0.25f, {0, 60}), fadeOut(0.25f)}), removeSelf()}));
    }
    if (landing.gift == 0) return;
    // The parachute sails down to its place on the shelf.
    playSoundHit(landing.gift == Rules::kGifts ? "ob_opt_department" : "ob_mul_shut", false);
    auto gift = std::make_unique<Sprite>("leap/gift_" + std::to_string(landing.gift) + ".png");
    Node* shelf = part(numbered("shelf", landing.gift - 1));
    // The hanging gift is still in its old place here; the next placeGift already shows the
    // following one, or hides it after the last. The shelf stays closed until ArrayLeftState.
    gift->setPosition(toLocal(part("gift")->worldPosition()));
    gift->setScale(0.55f);
    gift->run(sequence({ease(Ease::BackOut, scaleTo(0.2f, 0.8f)), delay(0.15f),
                        tossed({.to = toLocal(shelf->toWorld({0, 50})), .height = 60, .size = 0.48f}), call([shelf] {
                            shelf->run(sequence({scaleTo(0.1f, 1.25f), scaleTo(0.15f, 1)}));
                        }),
                        removeSelf()}));
    add(std::move(gift), 2);
    glitter(toLocal(part("gift")->worldPosition()), 1.4f);
    if (landing.gift < Rules::kGifts) return;
    pose("leap");
    // Leaves time to see the last gift reach its shelf. falling_ is not set, so a tap does not cut
    // this short.
    after(2.15f, [this] { over(); });
}

void LeapScreen::falls() {
    playSoundHit("ob_col_define", false);
    pose("tumble");
    squash(1, 1, 0);
    hideHint();
    part("wind")->setVisible(false);
    fell_ = 0;
    constexpr float seconds = 1.1f;
    Node* panda = part("panda");
    panda->run(together({ease(Ease::SineIn, jumpBy(seconds, {190, -620}, 150, 1)), rotateBy(seconds, 300)}));
    // Waits 0.2 seconds longer than the tumble. A tap from 0.4 seconds on calls over earlier,
    // through jump.
    falling_ = after(seconds + 0.2f, [this] { over(); });
}

void LeapScreen::over() {
    // After a tap the late call is still waiting and would end the same run a second time.
    if (falling_) falling_->remove();
    falling_ = nullptr;
    const LeapPrizes prizes = Rules::end(won_);
    const auto ready = alive([this, gift = prizes.gift] {
        // Drops the fallen or finished run and puts him on the ledge reached; it also makes him
        // opaque, so the fade below has to come after it.
        ParseGame();
        ScheduleDisplay();
        part("panda")->setOpacity(0);
        part("panda")->run(fadeIn(0.3f));
        showReady(true);
        if (gift > 0) return ArrayLeftState(gift);
        rests();
    });
    // No goods also means no new gift, as end adds a booster to a gift that came without coins.
    if (prizes.goods.empty()) return ready();
    // Empties won_, so the same rewards cannot be handed on twice.
    const Owed owed = std::exchange(won_, {});
    openLeapPrizes(*parent(), prizes, owed, [ready, gift = prizes.gift, map = Handle<Node>(parent())] {
        // The gift page calls ready when it is done. Without a gift, without a map or when the
        // page does not open, ready has to run here, or the screen would stay without its buttons.
        if (gift == 0 || !map || !openLeapGift(*map.get(), gift, ready)) ready();
    });
}

void LeapScreen::ArrayLeftState(int gift) {
    playSoundHit("ob_tok_grandma", false);
    // The rules have had the gift since the landing; its shelf is drawn open from here on.
    showGifts();
    Node* shelf = part(numbered("shelf", gift - 1));
    shelf->run(sequence({scaleTo(0.12f, 1.4f), ease(Ease::BackOut, scaleTo(0.3f, 1))}));
    glitter(toLocal(shelf->toWorld({0, 50})), 1.2f);
    // The pack moves too, because what it holds goes by the number of gifts.
    part("pack")->run(sequence({delay(0.4f), scaleTo(0.12f, 1.15f), ease(Ease::BackOut, scaleTo(0.25f, 1))}));
    after(0.4f, [this] { rests(); });
}
