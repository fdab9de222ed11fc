/*
 * Plays a timed event behind one flag: while busy_ is set, buttons made with whenFree() do not act
 * and refresh() does nothing. The screen starts busy; open() wires its buttons and timers, and
 * once the opening is over it calls stands(), which by default calls rests() and so frees the
 * screen. After that, shows() has to come before a piece of play and rests() after it, or the
 * screen stays deaf. A tap during the opening waits in next_ until actNext() carries it out.
 */
#include "game/events/event_screen.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/purchases.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/texts.h"

#include <utility>

using namespace engine;

bool EventScreen::open(std::string_view layout, const TimedEvent& event, const Manner& manner) {
    if (!PopUp::open(layout, manner)) return false;
    make<Engages>([this] { return busy_; });
    if (Node* coins = root_->find("coins")) bind<ItemCoinsWrite_only>(*coins);
    // A button with tag 0 closes the pop-up without help; with another tag it is wired here and
    // stays deaf during a show.
    if (Node* close = root_->find("close"); close && close->tag() != 0) whenFree("close", [this] { this->close(); });
    if (Node* time = root_->find("time")) countDown(*this, *time, event);
    notify::observe(*this, "goods_bought", [this] { refresh(); });
    every(0.5f, "ScheduleDisplay", [this](float) {  // tickets may come from elsewhere, too
        refresh();
        if (next_ && isCovered(*stage::scene(), this)) next_ = nullptr;  // after a chest nobody remembers that tap
        const bool calm = !busy_ && !closing() && !ItemCoinsWrite_only::fly() && !touch::isDown();
        if (calm) teach();
    });
    // The result is stored already: who taps meanwhile has seen enough. Each tap leaps ahead a little. Only its opening
    // nobody has seen yet.
    make<Node>()->watchFingers([this] {
        constexpr float leap = 2;
        if (busy_ && stands_ && hurries() && !closing() && !isCovered(*stage::scene(), this))
            stage::hurry(*after(leap, [] {}));
    });
    every(0, "stands", [this, since = stage::steps()](float) {
        constexpr long opening = 36;  // steps, however much another show is hurried
        if (stage::steps() - since < opening) return;
        unschedule("stands");
        stands_ = true;
        stands();
    });
    return true;
}

void EventScreen::whenFree(std::string_view path, std::function<void()> act, std::string_view sound) {
    button(
        path,
        [this, act = std::move(act)] {
            if (!busy_) return act();
            // Each tap overwrites the one before, so the last one counts. Once comes_ is false, a
            // tap during a show is lost.
            if (comes_) next_ = act;
        },
        sound);
}

void EventScreen::sells(std::string_view path, std::function<int()> product) {
    whenFree(path, [product] { buy(product()); });
    greyUnlessForSale(*part<Button>(path), [product] { return shownNow(product()); });
}

void EventScreen::rests() {
    busy_ = comes_ = false;
    touch::showEnded();
    refresh();
    if (next_) after(0, [this] { actNext(); });
}

// What has opened or begun since then goes before.
void EventScreen::actNext() {
    // Emptied before the checks, so that a tap which may not act now is forgotten and cannot come
    // up later.
    const auto act = std::exchange(next_, nullptr);
    if (act && !busy_ && !closing() && !isCovered(*stage::scene(), this)) act();
}

void EventScreen::glitter(Vec2 at, float size) {
    if (Particles* sparks = addParticleGac(this, "document/meta_fishing.plist", at, {}, size))
        sparks->setEmission(0.3f);
}

void EventScreen::offers(float later, std::function<bool()> isDue, std::function<void()> opens) {
    const auto stillDue = [this, isDue = std::move(isDue)] {
        return !busy_ && !closing() && !isCovered(*stage::scene(), this) && isDue();
    };
    after(later, [=, this] { whenHandIsFree(*this, "offer", stillDue, opens); });
}

// A purchase during a show is not drawn at once: rests() clears busy_ first and then calls this,
// which catches up.
void EventScreen::refresh() {
    if (!busy_ && !closing()) ScheduleDisplay();
}

// The ticket becomes a child of this screen, so both world positions are made local. The `to`
// inside `how` is overwritten.
void EventScreen::flyTicket(std::string_view picture, const Node& purse, Vec2 to, const Toss& how, float size) {
    auto* ticket = add(std::make_unique<Sprite>(picture), 1);
    ticket->setPosition(toLocal(purse.worldPosition()));
    ticket->setScale(size);
    Toss flight = how;
    flight.to = toLocal(to);
    ticket->run(sequence({tossed(flight), removeSelf()}));
}
