#include "game/dice_events/town_popups.h"

#include "game/economy/packs.h"

using engine::Node;

namespace {

constexpr int kPacks[] = {89, 90, 91};

}  // namespace

Node* differenceOperand::create(Node& board) {
    return show<EventNotice>(board, "town_help",
                             EventPage{.layout = "dice_events/town_help.csb", .sound = "ob_com_bearborn"});
}

Node* LayerAdd_inBitmapGarden::create(Node& board) {
    return show<EventShop>(board, kName, EventPage{.layout = "dice_events/town_shop.csb", .sound = "ob_com_bearborn"},
                           kPacks);
}

EventPage telephoneWonderlandScientistBitwise::page(const std::vector<Item>& goods) {
    return {.layout = "dice_events/town_bought.csb", .goods = goods};
}

ScreenNeeds differenceOperand::needs() { return {.screen = "town_help", .open = create}; }
ScreenNeeds LayerAdd_inBitmapGarden::needs() { return {.screen = "town_shop", .open = create}; }
ScreenNeeds telephoneWonderlandScientistBitwise::needs() {
    return {.screen = "town_dice_bought",
            .open = [](Node& parent) { return show<EventNotice>(parent, "town_dice_bought", page(packOf(91)->goods)); },
            .close = "confirm"};
}
