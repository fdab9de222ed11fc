// The pages that say thanks for a purchase. Its goods have been paid; the page comes over what lay open when it was
// ordered, never over anything that the player has turned to since. For an order from before a restart,
// that is what he stays with.
#pragma once

#include "game/shell/free_hand.h"

#include <functional>

namespace thanks {
using Show = std::function<engine::Node*(engine::Node& scene)>;
void ordered(int product);                 // with each order
void arrived(int product);                 // what is said next is about this one
void say(engine::Node& scene, Show page);  // now or later
// What the phone brings late and nobody waits for any more, as a video's prize: over nothing but these.
void comeLate(engine::Node& scene, Show page, PopUps over = {});
void goOn(Show page);                // with a second page, when the first one has gone
void showNext(engine::Node& scene);  // when one waits and may come
void forget();                       // the game starts
}  // namespace thanks
