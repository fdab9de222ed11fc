// The pages around the Treasure Boxes: they tell, sell and thank.
#pragma once

#include "game/home/event_popups.h"
#include "game/shell/screen_needs.h"

#include <functional>

void openBoxHelp(engine::Node& map);
void openBoxPassHelp(engine::Node& map);
void openBoxSale(engine::Node& map);       // more tickets
void openBoxPassOffer(engine::Node& map);  // the next pass
void openCrownFound(engine::Node& map, int stages, std::function<void()> then);
void openAllCrowns(engine::Node& map, const Owed& owed, std::function<void()> then);

// Thanks for what was bought; it is paid.
EventPage boxTicketsBought(const std::vector<Item>& goods);
EventPage boxPassBought();
std::vector<ScreenNeeds> boxPopUps();
