// VIP opens the golden side of a pass. It is a state and no goods: each pass stores its own. Here it is offered, and
// the player is thanked.
#pragma once

#include "game/events/event_popups.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

#include <vector>

class VipOffer : public PopUp {
public:
    static constexpr const char* kName = "vip_offer";
    struct Brings {
        int product;
        std::vector<Item> now, later;  // golden prizes of steps that are reached, and of the others
    };
    bool init(const Brings& brings);

private:
    void show(std::string_view tray, const std::vector<Item>& goods);
    void explain(GameItem bonus, engine::Vec2 at);  // what a percentage raises
};

// Thanks: for a pass, and for what was paid out since it could no longer be fetched where it belongs.
EventPage vipBought();
EventPage paidLate(const std::vector<Item>& goods);
bool thankForFetched(engine::Node& map);  // for golden prizes that nobody had fetched when their time was over
std::vector<ScreenNeeds> vipThanks();
