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
bool playsSince(const Node& scene, const Page& page) {
    return isLevel(scene) && (page.old || page.order.scene.get() != &scene);
}

bool mayCome(const Page& page, const Node& scene) {
    return !playsSince(scene, page) && handIsFree(scene, coveredBy(page, scene));
}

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
    waiting.push_back({old ? Order{.scene = &scene} : std::move(*paid), std::move(page), old});
    paid.reset();
    showNext(scene);
}

void thanks::forget() {
    orders.clear();
    waiting.clear();
    paid.reset();
    shown = {};
}

void thanks::comeLate(Node& scene, Show page, PopUps over) {
    waiting.push_back({{.scene = &scene, .open = std::move(over)}, std::move(page)});
    showNext(scene);
}

void thanks::goOn(Show page) { waiting.push_front({thankedFor, std::move(page)}); }

// One that has to wait keeps no other from coming.
void thanks::showNext(Node& scene) {
    if (shown) return;
    const auto next = std::ranges::find_if(waiting, [&scene](const Page& page) { return mayCome(page, scene); });
    if (next == waiting.end()) return;
    thankedFor = {.scene = next->order.scene, .open = coveredBy(*next, scene)};
    const auto show = std::move(next->show);
    waiting.erase(next);
    shown = show(scene);
}
