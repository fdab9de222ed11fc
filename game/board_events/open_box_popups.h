// The pages around the Treasure Boxes: they tell, sell and thank. Null: the page is open already.
#pragma once

#include "game/events/event_popups.h"
#include "game/shell/screen_needs.h"

#include <functional>

engine::Node* openBoxHelp(engine::Node& map);
engine::Node* openBoxPassHelp(engine::Node& map);
engine::Node* openBoxSale(engine::Node& map);       // more tickets
engine::Node* openBoxPassOffer(engine::Node& map);  // the next pass
engine::Node* openCrownFound(engine::Node& map, int stages, std::function<void()> then);
engine::Node* openAllCrowns(engine::Node& map, const Owed& owed, std::function<void()> then);

// Thanks for what was bought; it is paid.
EventPage boxTicketsBought(const std::vector<Item>& goods);
EventPage boxPassBought(int product);
std::vector<ScreenNeeds> boxPopUps();
