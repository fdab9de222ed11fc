#include "game/economy/thanks.h"

#include "engine/stage.h"
#include "game/economy/scene_base.h"
#include "game/shell/free_hand.h"

#include <algorithm>
#include <deque>
#include <iterator>
#include <optional>
#include <utility>

using engine::Node;

namespace {

struct Order {
    int product = 0;
    engine::Handle<Node> scene = {};
    PopUps open = {};
};
std::deque<Order> orders;   // some were called off, which nobody tells
std::optional<Order> paid;  // none: from before the game's start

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

void thanks::ordered(int product) {
    constexpr std::size_t most = 10;
    if (engine::Scene* scene = engine::stage::scene()) orders.push_back({product, scene, openPopUps(*scene)});
    if (orders.size() > most) orders.pop_front();
}

void thanks::arrived(int product) {
    const auto newest =
        std::find_if(orders.rbegin(), orders.rend(), [=](const Order& order) { return order.product == product; });
    paid.reset();
    if (newest == orders.rend()) return;
    paid = std::move(*newest);
    orders.erase(std::next(newest).base());
}

void thanks::say(Node& scene, Show page) {
    const bool old = !paid;
    Order order = paid ? std::move(*paid) : Order{.scene = &scene, .open = openPopUps(scene)};
    paid.reset();
    if (old && !shown) {
        thankedFor = std::move(order);
        return void(shown = page(scene));
    }
    waiting.push_back({std::move(order), std::move(page)});
    showNext(scene);
}

void thanks::goOn(Show page) { waiting.push_front({thankedFor, std::move(page)}); }

void thanks::showNext(Node& scene) {
    if (shown || waiting.empty() || playsSince(scene, waiting.front().order)) return;
    if (!handIsFree(scene, waiting.front().order.open)) return;
    thankedFor = std::move(waiting.front().order);
    const auto show = std::move(waiting.front().show);
    waiting.pop_front();
    shown = show(scene);
}
