// The pages around the Winter Leap: they tell, ask, pay and thank. Null: the page is open already.
#pragma once

#include "game/arcade/leap_rules.h"
#include "game/economy/packs.h"
#include "game/shell/screen_needs.h"

#include <functional>

engine::Node* openLeapHelp(engine::Node& map);
engine::Node* openLeapAgain(engine::Node& map, std::function<void()> confirmed);
engine::Node* openLeapPrizes(engine::Node& map, const LeapPrizes& prizes, const Owed& owed, std::function<void()> then);
engine::Node* openLeapGift(engine::Node& map, int gift, std::function<void()> then);

// The pack: what it holds is asked at the tap on the price.
Sale leapPackShown(int product);
thanks::Page leapPackBought(const Sale& sale);  // the third one's gift
void thankForLeapPack(engine::Node& scene, const Purchase& bought);
std::vector<ScreenNeeds> leapPopUps();
