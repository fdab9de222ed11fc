#include "game/economy/thanks.h"

#include "engine/meant.h"
#include "engine/stage.h"
#include "game/economy/scene_base.h"

#include <algorithm>
#include <deque>
#include <utility>

using engine::Node;

namespace {

struct Order {
    engine::Handle<Node> scene;
    PopUps open;
};
std::deque<Order> orders;  // none is left when the phone tells of an old one

struct Page {
    Order order;
    thanks::Show show;
    bool old = false;  // ordered before the game was started
};
std::deque<Page> waiting;
engine::Handle<Node> shown;  // another may follow it
Order thankedFor;            // by that page

// Nobody waits for an old one: it comes over what he stays with, not over what he has just turned to.
PopUps coveredBy(const Page& page, const Node& scene) {
    constexpr float stays = 4;
    return page.old && engine::touch::handRests(stays) ? openPopUps(scene) : page.order.open;
}

// Whoever plays a level by now reads it on the map.
bool playsSince(const Node& scene, const Order& order) { return isLevel(scene) && order.scene.get() != &scene; }

bool mayCome(const Page& page, const Node& scene) {
    return !playsSince(scene, page.order) && handIsFree(scene, coveredBy(page, scene));
}

}  // namespace

void thanks::ordered() {
    constexpr std::size_t most = 10;  // it never tells that one was called off
    if (engine::Scene* scene = engine::stage::scene()) orders.push_back({scene, openPopUps(*scene)});
    if (orders.size() > most) orders.pop_front();
}

void thanks::say(Node& scene, Show page) {
    const bool old = orders.empty();
    waiting.push_back({old ? Order{&scene, {}} : std::move(orders.front()), std::move(page), old});
    if (!old) orders.pop_front();
    showNext(scene);
}

void thanks::forget() {
    orders.clear();
    waiting.clear();
}

void thanks::comeLate(Node& scene, Show page, PopUps over) {
    waiting.push_back({{&scene, std::move(over)}, std::move(page)});
    showNext(scene);
}

void thanks::goOn(Show page) { waiting.push_front({thankedFor, std::move(page)}); }

// One that has to wait keeps no other from coming.
void thanks::showNext(Node& scene) {
    if (shown) return;
    const auto next = std::ranges::find_if(waiting, [&scene](const Page& page) { return mayCome(page, scene); });
    if (next == waiting.end()) return;
    thankedFor = {next->order.scene, coveredBy(*next, scene)};
    const auto show = std::move(next->show);
    waiting.erase(next);
    shown = show(scene);
}
