// The pages that say thanks for a purchase. Its goods have been paid; the page comes over what lay open when it was
// ordered, never over anything that the player has turned to since. For an order from before a restart,
// that is what he stays with.
#pragma once

#include "game/shell/free_hand.h"

#include <functional>
#include <string>
#include <vector>

namespace thanks {

using Page = std::function<engine::Node*(engine::Node& scene)>;  // opens it

// Where the player stood when he ordered.
struct Order {
    int product = 0;
    engine::Handle<engine::Node> scene = {};  // none: before the game was started
    PopUps open = {};
    std::vector<std::string> names = {};  // of these: he may close one and come back to it
};
void ordered(int product);   // with each order
Order orderOf(int product);  // which has arrived

// Now or later; `next` follows when the page has gone.
void say(engine::Node& scene, Order order, Page page, Page next = {});
// What the phone brings late and nobody waits for any more, as a video's prize: over nothing but these.
void comeLate(engine::Node& scene, Page page, PopUps over = {});
void showNext(engine::Node& scene);  // when one waits and may come
void forget();                       // the game starts
}  // namespace thanks
