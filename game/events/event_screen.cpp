#include "game/events/event_screen.h"

#include "engine/notify.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "game/economy/coins.h"
#include "game/shell/node_helpers.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

bool EventScreen::open(std::string_view layout, const TimedEvent& event, const Manner& manner) {
    if (!PopUp::open(layout, manner)) return false;
    if (Node* coins = root_->find("coins")) bind<ItemCoinsWrite_only>(*coins);
    if (Node* close = root_->find("close"); close && close->tag() != 0) whenFree("close", [this] { this->close(); });
    if (Node* time = root_->find("time")) countDown(*this, *time, event);
    notify::observe(*this, "goods_bought", [this] { refresh(); });
    every(0.5f, "ScheduleDisplay", [this](float) {  // tickets may come from elsewhere, too
        refresh();
        const bool calm = !busy_ && !closing() && !ItemCoinsWrite_only::fly() && !touch::isDown();
        if (calm) teach();
    });
    // The result is stored already: who taps meanwhile has seen enough. Each tap leaps ahead a little.
    make<Node>()->listen({.began =
                              [this](const Touch&) {
                                  constexpr float leap = 2;
                                  if (busy_ && hurries() && !closing() && !isCovered(*stage::scene(), this))
                                      stage::hurry(*after(leap, [] {}));
                                  return false;
                              },
                          .onlyWatches = true});
    constexpr float opening = 0.6f;
    after(opening, [this] { stands(); });
    return true;
}

void EventScreen::whenFree(std::string_view path, std::function<void()> act) {
    button(path, [this, act = std::move(act)] {
        if (!busy_) act();
    });
}

void EventScreen::rests() {
    busy_ = false;
    refresh();
}

void EventScreen::glitter(Vec2 at, float size) { glitterAt(*this, at, size); }

void EventScreen::refresh() {
    if (!busy_ && !closing()) ScheduleDisplay();
}

void EventScreen::flyTicket(std::string_view picture, const Node& purse, Vec2 to, const Toss& how, float size) {
    auto* ticket = add(std::make_unique<Sprite>(picture), 1);
    ticket->setPosition(toLocal(purse.worldPosition()));
    ticket->setScale(size);
    Toss flight = how;
    flight.to = toLocal(to);
    ticket->run(sequence({tossed(flight), removeSelf()}));
}
