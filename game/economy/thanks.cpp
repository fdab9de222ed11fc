#include "game/economy/thanks.h"

#include "engine/meant.h"
#include "engine/stage.h"
#include "game/economy/scene_base.h"

#include <algorithm>
#include <deque>
#include <iterator>
#include <optional>
#include <utility>

using engine::Node;

namespace {

using thanks::Order;
std::deque<Order> orders;  // some were called off, which nobody tells

struct Waits {
    Order order;
    thanks::Page page, next = {};
    bool old = false;  // ordered before the game was started
};
std::deque<Waits> waiting;
engine::Handle<Node> shown;
std::optional<Waits> following;  // that page

// Nobody waits for an old one: it comes over what he stays with, not over what he has just turned to. So does any
// other over the screens on which it was ordered, when he has closed them and come back.
PopUps coveredBy(const Waits& page, const Node& scene) {
    constexpr float stays = 4;
    PopUps known = page.order.open;
    if (!engine::touch::handRests(stays)) return known;
    for (const auto& popUp : openPopUps(scene))
        if (page.old || std::ranges::count(page.order.names, popUp->name())) known.push_back(popUp);
    return known;
}

// Whoever plays a level by now reads it on the map.
bool playsSince(const Node& scene, const Waits& page) {
    return isLevel(scene) && (page.old || page.order.scene.get() != &scene);
}

bool mayCome(const Waits& page, const Node& scene) {
    return !playsSince(scene, page) && handIsFree(scene, coveredBy(page, scene));
}

}  // namespace

void thanks::ordered(int product) {
    constexpr std::size_t most = 10;
    engine::Scene* scene = engine::stage::scene();
    if (!scene) return;
    Order& order = orders.emplace_back(Order{product, scene, openPopUps(*scene)});
    for (const auto& popUp : order.open) order.names.push_back(popUp->name());
    if (orders.size() > most) orders.pop_front();
}

thanks::Order thanks::orderOf(int product) {
    const auto newest =
        std::find_if(orders.rbegin(), orders.rend(), [=](const Order& order) { return order.product == product; });
    if (newest == orders.rend()) return {};
    Order order = std::move(*newest);
    orders.erase(std::next(newest).base());
    return order;
}

void thanks::say(Node& scene, Order order, Page page, Page next) {
    const bool old = order.product == 0;
    if (old) order.scene = &scene;
    waiting.push_back({std::move(order), std::move(page), std::move(next), old});
    showNext(scene);
}

void thanks::forget() {
    orders.clear();
    waiting.clear();
    following.reset();
    shown = {};
}

void thanks::comeLate(Node& scene, Page page, PopUps over) {
    waiting.push_back({{.scene = &scene, .open = std::move(over)}, std::move(page)});
    showNext(scene);
}

// One that has to wait keeps no other from coming.
void thanks::showNext(Node& scene) {
    if (shown) return;
    if (following) waiting.push_front(std::move(*following));
    following.reset();
    const auto next = std::ranges::find_if(waiting, [&scene](const Waits& page) { return mayCome(page, scene); });
    if (next == waiting.end()) return;
    const Waits now = std::move(*next);
    waiting.erase(next);
    const PopUps covered = coveredBy(now, scene);  // before it is one of them itself
    shown = now.page(scene);
    if (shown && now.next) following = {{.scene = now.order.scene, .open = covered}, now.next};
}
