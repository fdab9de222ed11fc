#include "game/economy/thanks.h"

#include "engine/stage.h"
#include "game/economy/scene_base.h"
#include "game/shell/free_hand.h"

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
};
std::deque<Page> waiting;
engine::Handle<Node> shown;  // another may follow it
Order thankedFor;            // by that page

// Whoever plays a level by now reads it on the map.
bool playsSince(const Node& scene, const Order& order) { return isLevel(scene) && order.scene.get() != &scene; }

}  // namespace

void thanks::ordered() {
    constexpr std::size_t most = 10;  // it never tells that one was called off
    if (engine::Scene* scene = engine::stage::scene()) orders.push_back({scene, openPopUps(*scene)});
    if (orders.size() > most) orders.pop_front();
}

void thanks::say(Node& scene, Show page) {
    if (orders.empty() && !shown) {
        thankedFor = {&scene, openPopUps(scene)};
        return void(shown = page(scene));
    }
    if (orders.empty()) orders.push_back({&scene, openPopUps(scene)});
    waiting.push_back({std::move(orders.front()), std::move(page)});
    orders.pop_front();
    showNext(scene);
}

void thanks::goOn(Show page) { waiting.push_front({thankedFor, std::move(page)}); }

void thanks::forget() {
    orders.clear();
    waiting.clear();
    shown = {};
}

void thanks::showNext(Node& scene) {
    if (shown || waiting.empty() || playsSince(scene, waiting.front().order)) return;
    if (!handIsFree(scene, waiting.front().order.open)) return;
    thankedFor = std::move(waiting.front().order);
    const auto show = std::move(waiting.front().show);
    waiting.pop_front();
    shown = show(scene);
}
