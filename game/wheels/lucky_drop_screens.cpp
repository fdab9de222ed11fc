/*
 * Shows the tower, replays a fall that DropRules has already settled, and presents what it won.
 * drop() fetches the result and sets begins_; from then on update() moves the clock, and
 * showBall() reads position, hits and landing from the stored fall by its age. landed() hands the
 * prize on to shown_, and collect() takes it from there. A drop or a like calls shows() when it
 * begins and rests() when it is over.
 */
#include "game/wheels/lucky_drop_screens.h"

#include "engine/chance.h"
#include "engine/meant.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/goods.h"
#include "game/economy/rewarded_video.h"
#include "game/economy/video_offer.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/shell/java_bridge.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

constexpr float kLetsGo = 0.3f;              // from the tap until the ball falls
constexpr float kFooter = 300, kSign = 240;  // the buttons make room for the fall, the title for the face

// The crab walks to and fro below the tower. When the ball comes through the middle, it is there.
constexpr float kCupY = 338, kCupFar = 174, kCupSeconds = 1.5f;
// Phase 0 gives 186, 0.5 gives 360, 1 gives 534 and 1.5 gives 360 again, so a round takes 3
// seconds and has no jump.
float cupAt(double moment) {
    const double phase = std::fmod(moment, 2 * kCupSeconds) / kCupSeconds;
    return 360 + kCupFar * static_cast<float>(phase < 1 ? 2 * phase - 1 : 3 - 2 * phase);
}

}  // namespace

bool DropBoard::init() {
    if (!open("wheels/drop.csb", DropRules::kEvent, {.opens = "ob_cen_mix"})) return false;
    ball_ = part("ball");
    cup_ = part("cup");
    cross_ = part("cross");
    box_ = part("box");
    zoom_ = part("zoom");
    Node& lights = *part("lights");
    for (int i = 0; i < Fall::kPins; ++i) {
        part("pins")->make<Sprite>("wheels/pin.png")->setPosition(Fall::pin(i));
        // Entry i is the lit picture of pin i, at the same place as the plain one and hidden until
        // the ball touches it.
        pins_.push_back(lights.make<Sprite>("wheels/pin_lit.png"));
        pins_.back()->setPosition(Fall::pin(i));
        pins_.back()->setVisible(false);
    }
    for (int slot = 0; slot < 9; ++slot) {
        const auto prizes = DropRules::prizes(slot);
        // Slots 3 and 5 have four possible prizes and the draw comes only with the drop, so they
        // show a gift instead.
        const Item shown = prizes.size() > 1 ? Item{GameItem::DreamDashHoldGift, 1} : prizes.front();
        const int higher = shown.item == GameItem::UnlimitedLives ? -44 : 0;  // beside the coins is no room for minutes
        showItem(*part(numbered("prize", slot)), shown, higher);
    }
    // Thirty guests share three faces: guest 7 gets 7 % 3 + 1, the second picture.
    part<Sprite>("guest/face")->setPicture("wheels/guest_" + std::to_string(DropRules::guest() % 3 + 1) + ".png");
    text("guest/name", textOf("drop_guest") + " " + std::to_string(DropRules::guest()));
    whenFree("leave", [] { WayToMap::UniversiadeToCardLevel(EnterLevelFromType::EventScene); });
    whenFree("drop", touch::whenMeant([this] { drop(); }), {});
    whenFree("guest/like", [this] { like(); });
    whenFree("video/watch", [] { CertainlySubobject::Pour(VideoRequestType::ForwardingWatch); });
    CertainlySubobject::restMeanwhile(*part<Button>("video/watch"), VideoRequestType::ForwardingWatch);
    part("won/collect")->setTouchEnabled(true);
    button("won/collect", [this] { collect(); }, {});
    part("blink")->run(forever(sequence({hide(), delay(3.1f), show(), delay(0.12f)})));
    ScheduleDisplay();
    // Without a drop this sets the ball at the start and hides the trail, so all is in place
    // before the first update.
    showBall(0);
    turnParts();
    setUpdating(true);
    return true;
}

// Brings the buttons, the number of free drops and the guest's bar to what DropRules says now. It
// has to run after a change of these, since nothing here follows the settings by itself.
void DropBoard::ScheduleDisplay() {
    const int drops = DropRules::freeDrops();
    part("drop/paid")->setVisible(drops < 1);
    part("drop/free")->setVisible(drops > 0);
    text("drop/free/Text", std::to_string(drops));
    text("drop/paid/Text", grouped(DropRules::kPrice));
    part<Button>("leave")->setEnabled(!dropped_);
    part<Button>("guest/like")->setEnabled(DropRules::mayLike());
    part<Bar>("guest/bar")->setPercent(DropRules::likedPercent(DropRules::likes()));
    const char* watch = videoReady() ? "ui/video.png" : "video/watch_off.png";  // it can tell that there is none
    part<Button>("video/watch")->setPictures(watch, watch, "video/watch_off.png");
}

// Cross, box, crab and ball move by one clock: else the ball would bounce off the air.
void DropBoard::update(float dt) {
    clock_ += dt;
    turnParts();
    // begins_ lies 0.3 s after the tap, so the age is negative at first, and the ball waits at the
    // first point of its way.
    if (dropped_) showBall(static_cast<float>(clock_ - begins_));
}

// Takes the angles from the functions against which compute() bounced the ball. Moving cross or
// box by an action of their own would part the picture from the fall.
void DropBoard::turnParts() {
    cross_->setRotation(Fall::crossTurn(clock_));
    box_->setRotation(Fall::boxTurn(clock_));
    float x = cupAt(clock_);
    const bool middle = dropped_ && dropped_->fall.slot == Fall::kMiddleSlot;
    if (middle) {  // it hurries there
        constexpr float hurries = 0.8f;
        const float until = static_cast<float>(begins_ + dropped_->fall.landed - clock_);
        const float far = std::clamp(std::abs(until - 0.3f) / hurries, 0.0f, 1.0f);
        x = 360 + (x - 360) * far * far;
    }
    cup_->setPosition(x, kCupY);
}

// --- a drop ---

void DropBoard::drop() {
    // A prize still on show is taken first: its page would cover the new fall, and the next prize
    // would replace it in shown_.
    collect();
    // The fall is computed for the moment in which the ball starts, not for the tap: at clock 10
    // that is 10.3, the same value that begins_ gets.
    std::optional<Dropped> dropped = DropRules::drop(clock_ + kLetsGo);
    // No drop has begun here, so there is no shows() to undo.
    if (!dropped) return coins::openStore();
    shows();
    dropped_ = std::move(dropped);
    begins_ = clock_ + kLetsGo;
    // hits_ and landed_ tell how far the replay has come. Left as they were, they would skip the
    // first hits and the landing of the new fall.
    hits_ = 0;
    landed_ = false;
    ScheduleDisplay();
    for (Node* light : pins_) light->setVisible(false);
    playSoundHit("ob_mac_parameterize", false);
    if (Particles* sparks = addParticleGac(part("board"), "document/meta_fishing.plist", Fall::start, {}, 1))
        sparks->run(sequence({delay(1), removeSelf()}));
    part("blink")->setVisible(true);
    zoom_->stopActions();
    zoom_->run(ease(Ease::SineInOut, scaleTo(1.5f, 1.3f)));
    // Footer and sign move by a distance, not to a place, so landed() has to move them back by
    // exactly the same.
    part("footer")->run(ease(Ease::SineIn, moveBy(0.4f, {0, -kFooter})));
    part("sign")->run(ease(Ease::SineIn, moveBy(0.4f, {0, kSign})));
}

// Brings the picture to the given age of the fall, in seconds. A slow frame may pass several
// moments at once, so hits are worked off in a loop, and what may happen only once is held by
// landed_ and by the ball's visibility.
void DropBoard::showBall(float age) {
    if (!dropped_) {
        ball_->setPosition(Fall::start);
        for (int i = 0; i < 6; ++i) part(numbered("trail", i))->setVisible(false);
        return;
    }
    const Fall& fall = dropped_->fall;
    // The way has 60 points a second, so age 0.5 is point 30. Before the start it is point 0, and
    // past the end the last one is used.
    const auto frame = static_cast<std::size_t>(std::max(0.0f, age * 60));
    const Vec2 before = ball_->position(), at = fall.way[std::min(frame, fall.way.size() - 1)];
    ball_->setPosition(at);
    showTrail(frame);
    // The turning seen here comes from the sideways movement, 4 degrees a unit, and not from the
    // spin in the computed fall.
    ball_->setRotation(ball_->rotation() + (at.x - before.x) * 4);
    while (hits_ < fall.hits.size() && fall.hits[hits_].when <= age) touched(fall.hits[hits_++]);
    // In the middle slot the ball falls on freely and counts as caught below 338 + 40 = 378.
    // Hiding it also keeps the cup from hopping again in the next frame.
    const bool caught = fall.slot == Fall::kMiddleSlot && at.y < kCupY + 40;
    if (caught && ball_->visible()) {
        ball_->setVisible(false);
        cup_->run(sequence({scaleTo(0.08f, 1.12f, 0.88f), scaleTo(0.12f, 1)}));
    }
    if (!landed_ && age >= fall.landed) landed();
    if (age < fall.landed + Fall::settles) return;
    // fall refers into dropped_, so it must not be read after this line.
    dropped_.reset();
    ball_->setVisible(true);
    ball_->setScale(0);
    ball_->run(ease(Ease::BackOut, scaleTo(0.25f, 1)));
    // With dropped_ empty this takes the other branch: back to the start, without a trail.
    showBall(0);
    rests();
    if (!shown_) return;
    constexpr float seen = 1.5f;
    // Takes the prize for a player who does not tap. If he does, collect() stops this action along
    // with the others of the page.
    part("won")->run(sequence({delay(seen), call([this] { collect(); })}));
}

// Where it was a moment ago.
void DropBoard::showTrail(std::size_t frame) {
    constexpr std::size_t apart = 3;
    const auto& way = dropped_->fall.way;
    for (std::size_t i = 0; i < 6; ++i) {
        Node* coin = part(numbered("trail", static_cast<int>(i)));
        // The coins follow 3 points apart: the first is 0.05 s behind the ball, the sixth 18
        // points or 0.3 s.
        const std::size_t before = apart * (i + 1);
        // The first test also keeps frame - before from going below zero, as both are unsigned.
        coin->setVisible(ball_->visible() && frame > before && frame < way.size());
        if (coin->visible()) coin->setPosition(way[frame - before]);
    }
}

void DropBoard::touched(const Fall::Hit& hit) {
    playSoundHit("ob_fai_activity", false);
    // The next hit can come within the 0.15 s of this squeeze. Each one starts afresh and ends at
    // scale 1, so they do not add up.
    ball_->stopActions();
    ball_->run(sequence({scaleTo(0.03f, 1.18f, 0.84f), ease(Ease::BackOut, scaleTo(0.12f, 1))}));
    // Cross, box and walls have no light.
    if (hit.pin < 0) return;
    Node* light = pin(hit.pin);
    light->setVisible(true);
    light->setScale(1.5f);
    light->run(ease(Ease::SineOut, scaleTo(0.2f, 1)));
}

void DropBoard::landed() {
    landed_ = true;
    playSoundHit("ob_rea_iteration", false);
    Node* prize = part(numbered("prize", dropped_->fall.slot));
    // Growing by 1.3 and then by 1 / 1.3 returns to the prize's own scale, whatever that is.
    prize->run(sequence({scaleBy(0.15f, 1.3f), scaleBy(0.2f, 1 / 1.3f)}));
    zoom_->stopActions();
    zoom_->run(ease(Ease::SineInOut, scaleTo(0.33f, 1)));
    part("footer")->run(ease(Ease::SineOut, moveBy(0.4f, {0, kFooter})));
    part("sign")->run(ease(Ease::SineOut, moveBy(0.4f, {0, -kSign})));
    // Prize and debt are taken out of dropped_ now, as that is emptied 1.6 s after the landing.
    // The page comes after 0.7 s, while the ball is still settling.
    after(0.7f, [this, won = dropped_->prize, owed = std::exchange(dropped_->owed, {})] {
        shown_ = {won, owed};
        showTie(won);
    });
}

// --- what it won ---

void DropBoard::showTie(const Item& prize) {
    Node& won = *part("won");
    // A timed collect() from an earlier page would otherwise close this one too soon.
    won.stopActions();
    won.setVisible(true);
    showItem(*part("won/prize"), prize);
    timelineOn(won, "wheels/drop_won.csb")->play(0, 60, false);
    playSoundHit("ob_arm_topic", false);
    confetti();
}

void DropBoard::collect() {
    if (!shown_) return;
    // shown_ is emptied before anything else, so a tap and the timer can't both hand out the same
    // prize.
    const Shown won = *std::exchange(shown_, {});
    Node& page = *part("won");
    page.stopActions();
    page.setVisible(false);
    // A free drop for likes carries no debt, because DropRules::like() has already added it, so
    // nothing flies.
    if (won.owed) flyPrize(*this, {won.prize, part("won/prize")->worldPosition()}, won.owed);
    ScheduleDisplay();
}

void DropBoard::confetti() {
    constexpr Color colours[] = {{158, 234, 63}, {70, 128, 236}, {235, 208, 67},
                                 {244, 68, 115}, {236, 126, 67}, {66, 235, 154}};
    constexpr int papers = 70;
    playSoundHit("ob_gui_increment", false);
    const auto drawn = [](int n) { return static_cast<float>(chance::rand() % n); };
    for (int i = 0; i < papers; ++i) {
        // Even papers start beyond the right edge at 730 and fly left, odd ones at -10 and fly
        // right. The angle is 25 to 64 degrees from upright, turned into radians.
        const float side = i % 2 ? 1.0f : -1.0f, far = 200 + drawn(700), angle = (25 + drawn(40)) * 0.01745f;
        auto* paper = add(std::make_unique<Sprite>("document/keep_contract.png"), 3);
        paper->setPosition(360 - side * 370, 200);
        paper->setScale(0.3f + drawn(20) / 100);
        paper->setRotation(drawn(360));
        paper->setColor(colours[i % 6]);
        // Papers that fly farther take longer: 200 units need 0.46 s, 899 about 1.02 s. The fall
        // begins when both the flight and the first turn are over.
        paper->run(sequence({together({ease(Ease::CubicOut, moveBy(0.3f + far * 0.0008f, {side * far * std::sin(angle),
                                                                                          far * std::cos(angle)})),
                                       rotateBy(0.8f, drawn(720) - 360)}),
                             together({ease(Ease::SineIn, moveBy(2.4f, {drawn(120) - 60, -1000})),
                                       rotateBy(2.4f, drawn(1800) - 900), fadeOut(2.4f)}),
                             removeSelf()}));
    }
}

// --- the guest, the video ---

void DropBoard::like() {
    // Read before DropRules::like(), which sets the count back to 0 with the fourth like. From 3
    // the bar can so run to likedPercent(4), which is 100, instead of dropping to empty.
    const int likes = DropRules::likes();
    if (!DropRules::mayLike()) return;
    const bool fourth = DropRules::like();
    shows();
    part<Button>("guest/like")->setEnabled(false);
    auto* bar = part<Bar>("guest/bar");
    bar->run(bar->percentTo(0.5f, DropRules::likedPercent(likes + 1)));
    Node* face = part("guest/face");
    face->run(sequence({scaleBy(0.12f, 1.15f), scaleBy(0.2f, 1 / 1.15f)}));
    after(0.7f, [this, fourth] {
        if (fourth) {
            // The second part stays empty because the drop is already counted. The page only shows
            // it, and collect() then refreshes the number and the bar.
            shown_ = {{GameItem::JackpotFreeDrop, 1}, {}};
            showTie(shown_->prize);
            part("won")->run(sequence({delay(2.2f), call([this] { collect(); })}));
        }
        rests();
    });
}

// Pays for a watched video. On the open board the free drop is counted first and then used at
// once; if the board is busy or covered, it stays in the stock for later.
void DropBoard::payVideo(Node& scene) {
    auto* board = dynamic_cast<DropBoard*>(scene.child(kName));
    if (!board) return showVideoPrize(scene, GameItem::JackpotFreeDrop);
    DropRules::MovingDrop(1);
    if (board->busy() || isCovered(scene, board)) return;
    board->drop();
}

// --- the scene, the icon ---

GameForwardingScene::GameForwardingScene() {
    // Notes the showing for the event's rules as soon as the scene is made, whichever way led
    // here.
    Rules::setProfiler();
    show<DropBoard>(*this, DropBoard::kName);
}

bool GameForwardingScene::open(Node&) {
    stage::replace(std::make_unique<GameForwardingScene>(), 0.6f);
    return true;
}

ScreenNeeds GameForwardingScene::needs() {
    const auto with = [](int drops) {
        // drops is captured by value, because the inner function runs after with() has returned.
        return [drops] {
            LevelXmlSyntax::SickLevel(60);
            Rules::kEvent.letRun(100000);
            Rules::MovingDrop(drops);
        };
    };
    return {.screen = "lucky_drop",
            .open = openScene<GameForwardingScene>,
            .close = "",
            .states = {{"new", with(0)}, {"free", with(12)}}};
}

static constexpr EventRow kIcon{DropRules::kEvent, DropRules::playable, GameForwardingScene::open};
RegisterJackpotIcon::RegisterJackpotIcon() : EventIcon(kIcon) {}
void RegisterJackpotIcon::init() {
    // Old tickets become a free drop before the icon is set up, so that it starts from the right
    // number.
    DropRules::mend();
    EventIcon::init();
}
