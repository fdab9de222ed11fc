// The pages that say thanks for a purchase. Its goods have been paid; the page comes over what lay open when it was
// ordered, never over anything that the player has turned to since.
#pragma once

#include "engine/node.h"

#include <functional>

namespace thanks {
using Show = std::function<engine::Node*(engine::Node& scene)>;
void ordered();                            // with each order
void say(engine::Node& scene, Show page);  // now or later; at once for an old order
void goOn(Show page);                      // with a second page, when the first one has gone
void showNext(engine::Node& scene);        // when one waits and may come
void forget();                             // a new player has ordered nothing
}  // namespace thanks
