// The pages that say thanks for a purchase. Its goods have been paid; the page comes over what lay open when it was
// ordered, never over anything that the player has turned to since.
#pragma once

#include "engine/node.h"

#include <functional>

namespace thanks {
void ordered();                                           // with each order
void say(std::function<void(engine::Node& scene)> page);  // shows it, now or later
void showNext(engine::Node& scene);                       // when one waits and may come
}  // namespace thanks
