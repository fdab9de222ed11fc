// What the videos pay that the home map offers. The player may have closed the offer, or have gone into a level, before
// the phone tells that he has watched one: it pays all the same, over whatever he is looking at.
#pragma once

#include "engine/node.h"

void payWatchedVideo(engine::Node& scene);
