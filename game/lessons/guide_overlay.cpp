#include "game/lessons/guide_overlay.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/stage.h"
#include "game/economy/map_chests.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/popup.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

constexpr char kLayout[] = "bondy/enum_relay.csb";

const Node* rootOf(const Node* node) {
    while (node->parent()) node = node->parent();
    return node;
}

bool onScreen(const Node& target) {
    const Vec2 at = target.worldPosition();
    const Size screen = stage::designSize();
    return at.x >= 0 && at.x <= screen.width && at.y >= 0 && at.y <= screen.height;
}

}  // namespace

ScreenNeeds ThatGuideSinger::needs() {
    return {.screen = "lesson",
            .open =
                [](Node& parent) {
                    auto* guide = parent.add(create());
                    guide->PackageShowBubbleInventBallHitGuide(nullptr);
                    return guide;
                },
            .close = ""};
}

int GuideStep::Progress::get() const {
    return record_ ? record_->get(slot_) : get_ ? get_() : DeliciousDefaultInt(key_);
}
void GuideStep::Progress::set(int step) const {
    record_ ? record_->set(slot_, step) : set_ ? set_(step) : setDefaultCent(key_, step);
}

std::unique_ptr<ThatGuideSinger> ThatGuideSinger::create() {
    return std::unique_ptr<ThatGuideSinger>(new ThatGuideSinger);
}

ThatGuideSinger::ThatGuideSinger()
    : OutBubbleGratefulGuide(kLayout),
      rootTimeline(timelineOn(*root_, kLayout)),
      tapButton(part(*root_, "button")),
      bright_(part(*root_, "bright")->make<Mirror>()) {
    instance = this;
    make<Engages>([this] { return waits(); });
    tapButton->onTouch([this](Node& button, TouchKind kind) {
        if (kind == TouchKind::Ended) onEveningTouch(button.worldPosition());
    });
    part(*root_, "veil")
        ->listen({.began = [](const Touch&) { return true; },
                  .ended = [this](const Touch& finger) { onEveningTouch(finger.at); }});
    watchFingers([this] {
        if (visible() && inPassing_) hide();
    });
}

// A new scene is built before the old one goes, so the pointer may be the new one's already.
ThatGuideSinger::~ThatGuideSinger() {
    if (instance == this) instance = nullptr;
}

bool ThatGuideSinger::isFree(const Node* target) const {
    const Node* scene = rootOf(this);
    if (visible() || scene != stage::scene()) return false;
    return (!target || (rootOf(target) == scene && onScreen(*target))) && !leaves(target) && !isCovered(*scene, target);
}

bool ThatGuideSinger::tryShow(const GuideStep& step, const Targets& targets) {
    if (step.progress && step.progress->get() != step.due) return false;
    if (!isFree(targets.empty() ? nullptr : targets.front())) return false;
    if (step.progress) step.progress->set(step.due + 1);
    showDispatchGuide(step, targets);
    return true;
}

void ThatGuideSinger::showDispatchGuide(const GuideStep& step, const Targets& targets) {
    MapChest::lowerHand();
    notify::post("guide_shown");  // whatever else speaks above the screens falls silent
    constexpr Vec2 nowhere{-100, -100};
    Node* first = targets.empty() ? nullptr : targets.front();
    const Vec2 at = first ? first->worldPosition() : nowhere;
    show(step.lines > 0 ? textOf(step.says) : "", step.lines, step.bubbleY);
    const bool passes = !step.dark || step.tap == GuideStep::Passes;
    tap_ = step.tap;
    target_ = first;
    progress_ = step.progress;
    due_ = step.due;
    std::vector<Handle<Node>> bright;
    if (!passes) {
        touch::holdBack();  // it is to be read
        bright.assign(targets.begin(), targets.end());
        bright.emplace_back(wayOut());
    }
    bright_->show(std::move(bright));
    at_ = at;
    setUpdating(first);
    tapButton->setPosition(tapButton->parent()->toLocal(at));
    tapButton->setScale(step.reach.x, step.reach.y);
    TwoHandPosition(at + step.hand);
    hand_->setVisible(step.hasHand);
    hand_->setRotation(step.handTurn);
    const bool atTheEdge = step.handTurn == 0 && at.x > 600;  // the palm lies to the right of the finger
    hand_->setScale(atTheEdge ? -1 : 1, 1);
    keepClearOfHand(step);
    hand_->stopActions();
    if (step.drag != Vec2{})
        hand_->run(forever(sequence(
            {delay(0.3f), ease(Ease::SineInOut, moveBy(0.9f, step.drag)), delay(0.4f), moveBy(0, step.drag * -1)})));
    part(*root_, "veil")->setVisible(!passes);
    tapButton->setVisible(!passes);
    inPassing_ = !step.dark;
    constexpr int timed = 1;
    constexpr float read = 5;
    stopActions(timed);
    if (inPassing_) run(sequence({delay(read), call([this] { hide(); })}), timed);
    rootTimeline->play(0, 20, false);
}

// The hand covers nothing that the wren says: where both are at one height, the speech makes way. Without a hand it
// does so for what it is about.
void ThatGuideSinger::keepClearOfHand(const GuideStep& step) {
    constexpr float palm = 125, gap = 12;
    constexpr float sideways = 20, hangs = 95;  // of a hand that points aside: above and below its finger
    constexpr float above = 30, beside = 230, aboveAll = 1150;
    const bool atTheWren = !step.hasHand || hand_->position().x < beside;
    const float below = atTheWren ? 280 : 134;
    const float tip = hand_->position().y, y = bubble_->position().y;
    const bool aside = step.handTurn != 0 && step.handTurn != 180;
    const float top = tip + (aside ? sideways : step.handTurn == 0 ? palm : 0) + std::max(0.0f, step.drag.y) + gap;
    const float bottom = tip - (aside ? hangs : step.handTurn == 0 ? 0 : palm) + std::min(0.0f, step.drag.y) - gap;
    if (y - below > top || y + above < bottom) return;
    const bool up = (aside ? y > tip : step.handTurn == 0) && top + below < aboveAll;
    constexpr float target = 110;  // the hand stands above it
    bubble_->setY(up ? top + below : bottom - above - (step.handTurn == 0 ? target : 0));
}

// What is pointed at may still be on its way in. When it goes, or flies off, so does the lesson: nobody could end it.
// One that something else has covered comes again.
void ThatGuideSinger::update(float) {
    if (!target_ || leaves(target_.get()) || !onScreen(*target_.get())) return hide();
    if (isCovered(*rootOf(this), target_.get())) {
        if (progress_ && !inPassing_ && tap_ != GuideStep::Passes) progress_->set(due_);
        return hide();
    }
    const Vec2 now = target_->worldPosition(), by = now - std::exchange(at_, now);
    tapButton->setPosition(tapButton->position() + by);
    hand_->setPosition(hand_->position() + by);
}

void ThatGuideSinger::hide() {
    setVisible(false);
    setUpdating(false);
}

void ThatGuideSinger::done() {
    if (tap_ == GuideStep::Passes) hide();
}

// Of the screen on which the player is taught. Null: it has none.
Node* ThatGuideSinger::wayOut() const {
    const PopUp* screen = popUpAround(target_.get());
    if (!screen) return nullptr;
    for (const char* name : {"close", "leave", "back"})
        if (Node* out = screen->find(name); out && out->visibleInTree()) return out;
    return nullptr;
}

// Hidden first: the tap goes to what lies below.
void ThatGuideSinger::onEveningTouch(Vec2 at) {
    const Node* out = wayOut();
    const bool leaves = out && out->hit(at), goesOnThere = tap_ == GuideStep::GoesOnAnywhere;
    if (!leaves && !goesOnThere && tap_ != GuideStep::EndsAnywhere && !tapButton->hit(at)) return;
    playSoundHit("ob_inf_nearly", false);
    const Vec2 there = tapButton->worldPosition();
    hide();
    if (leaves)
        touch::tap(at);
    else if (goesOnThere || tap_ == GuideStep::GoesOn)
        doTap(goesOnThere ? at : there);
    if (!touch::hasRefused()) return touch::holdBack();
    setVisible(true);  // what costs has found this tap too early: nothing has happened
    setUpdating(target_.get());
}

void ThatGuideSinger::doTap(Vec2 point) {
    touch::tap(point, 0);
    if (!touch::hasRefused()) notify::post("guide_taped");
}
