// The pages around the two homes to furnish: they tell, sell and thank. Null: the page is open already.
#pragma once

#include "game/board_events/homes.h"
#include "game/events/event_popups.h"
#include "game/shell/screen_needs.h"

#include <memory>
#include <string>
#include <string_view>

std::string saysOf(const HomeEvent& home, std::string_view text);  // one that each home says in its own way
// A piece as it stands in its room, around its middle; as large as fits in.
std::unique_ptr<engine::Node> pieceLook(const HomeRoom& room, int piece, engine::Size box);
// What the whole room brings: "top_coins", "top2", "top3".
void showTopPrizes(engine::Node& on, const HomeRoom& room);

engine::Node* openHomeHelp(engine::Node& map, const HomeEvent& home);
engine::Node* openHomeShop(engine::Node& map, HomeEvent& home);
engine::Node* openRoomsOffer(engine::Node& map);  // tickets for the rooms

// Thanks for what was bought; it is paid.
EventPage homePackBought(const std::vector<Item>& goods);
EventPage roomsTicketsBought(const std::vector<Item>& goods);

// One pack for money, which unlocks two free ones.
class HomeShop : public EventShop {
public:
    bool init(HomeEvent& home);

private:
    void ScheduleDisplay();
    void take(int pack);

    HomeEvent* home_ = nullptr;
    std::array<std::vector<engine::Node*>, 2> icons_;
    int flies_ = 0;  // packs whose goods are on their way
};

std::vector<ScreenNeeds> homePopUps();
