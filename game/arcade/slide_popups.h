// The pages around the Snow Slide. Null: the page is open already.
#pragma once

#include "game/arcade/slide_run.h"
#include "game/events/event_popups.h"
#include "game/shell/screen_needs.h"

engine::Node* openSlideHelp(engine::Node& map);
engine::Node* openSlidePack(engine::Node& map);  // what he caught, and its price
EventPage slidePackBought(const std::vector<Item>& goods);
SlideCatch slideCatchShown();  // for pictures
std::vector<ScreenNeeds> slidePopUps();
