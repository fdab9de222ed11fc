#include "game/economy/thanks.h"

#include "engine/stage.h"
#include "game/economy/scene_base.h"
#include "game/shell/free_hand.h"

#include <deque>
#include <optional>
#include <utility>

using engine::Node;

namespace {

struct Order {
    engine::Handle<Node> scene;
    PopUps open;
};
std::optional<Order> last;  // none when the phone tells of an old one

struct Page {
    Order order;
    thanks::Show show;
};
std::deque<Page> waiting;

// Whoever plays a level by now reads it on the map.
bool playsSince(const Node& scene, const Order& order) {
    const auto* base = dynamic_cast<const IceShopFacility*>(&scene);
    return base && base->isLevel() && order.scene.get() != base;
}

}  // namespace

void thanks::ordered() {
    if (engine::Scene* scene = engine::stage::scene()) last = {scene, openPopUps(*scene)};
}

void thanks::say(Node& scene, Show page) {
    if (!last) return page(scene);
    waiting.push_back({*std::exchange(last, {}), std::move(page)});
    showNext(scene);
}

void thanks::showNext(Node& scene) {
    if (waiting.empty() || playsSince(scene, waiting.front().order)) return;
    if (!handIsFree(scene, waiting.front().order.open)) return;
    const auto show = std::move(waiting.front().show);
    waiting.pop_front();
    show(scene);
}
