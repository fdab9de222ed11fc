/*
 * Builds the help, sale and reward pages of the Treasure Boxes out of three shared kinds:
 * EventNotice, EventShop and EventPrize. Each open function hands over a page name, a layout and
 * whatever texts, goods or products the page needs. What has to follow a page goes along as its
 * gone callback, and that is how the thanks for a pass closes the offer as well. boxPopUps lists
 * the same pages with a state or sample values to open them with.
 */
#include "game/board_events/open_box_popups.h"

#include "engine/stage.h"
#include "game/board_events/open_box.h"
#include "game/economy/packs.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

// Shared by openBoxPassOffer, which opens the page under this name, and closePassOffer, which
// finds it by the same name. The two must not drift apart.
constexpr char kPassOffer[] = "crown_pass_offer";

void closePassOffer() { closeOpen(kPassOffer); }

}  // namespace

Node* openBoxHelp(Node& map) { return show<EventNotice>(map, "boxes_help", EventPage{.layout = "boxes/help.csb"}); }
Node* openBoxPassHelp(Node& map) {
    return show<EventNotice>(map, "crown_pass_help", EventPage{.layout = "boxes/pass_help.csb"});
}

Node* openBoxSale(Node& map) {
    static constexpr int products[] = {82};
    return show<EventShop>(map, "boxes_sale", EventPage{.layout = "boxes/ticket_sale.csb"}, products);
}

// For the two offered states, in which product and text agree: Offered sells 83 with the first
// text, SecondOffered sells 84 with the second.
Node* openBoxPassOffer(Node& map) {
    const int products[] = {BoxPass::product()};
    const bool second = BoxPass::state() == BoxPass::SecondOffered;
    return show<EventShop>(
        map, kPassOffer,
        EventPage{.layout = "boxes/pass_offer.csb",
                  .texts = {{"message", textOf(second ? "open_box:second_pass" : "open_box:first_pass")}},
                  .goods = BoxPass::allGold()},
        products);
}

// The count in the message is of stages won, from 1, not the index of the stage.
Node* openCrownFound(Node& map, int stages, std::function<void()> then) {
    const std::string message =
        textOf("open_box:crowns_found") + " " + std::to_string(stages) + "!\n" + textOf("open_box:new_boxes");
    return show<EventNotice>(
        map, "crown_found",
        EventPage{.layout = "boxes/crown_found.csb", .texts = {{"message", message}}, .gone = std::move(then)});
}

// The page pictures the 100000 coins alone, while owed goes to EventPrize whole, whatever it
// holds.
Node* openAllCrowns(Node& map, const Owed& owed, std::function<void()> then) {
    return show<EventPrize>(map, "all_crowns",
                            EventPage{.layout = "boxes/all_crowns.csb",
                                      .goods = {{GameItem::Coins, LayerOpenModem::kAllCrownsPay}},
                                      .gone = std::move(then),
                                      .sound = "ob_com_none"},
                            owed);
}

EventPage boxTicketsBought(const std::vector<Item>& goods) {
    return {.layout = "boxes/sale_bought.csb", .goods = goods};
}

// Any product but kFirst gets the page of the second pass.
EventPage boxPassBought(int product) {
    const bool first = product == BoxPass::kFirst;
    return {.layout = first ? "boxes/pass_bought.csb" : "boxes/second_pass_bought.csb", .gone = closePassOffer};
}

std::vector<ScreenNeeds> boxPopUps() {
    return {
        {.screen = "boxes_help", .open = openBoxHelp},
        {.screen = "crown_pass_help", .open = openBoxPassHelp},
        {.screen = "boxes_sale",
         .open = openBoxSale,
         .states = {{"open", [] { LayerOpenModem::kEvent.beganAnHourAgo(); }}}},
        {.screen = "crown_pass_offer",
         .open = openBoxPassOffer,
         .states = {{"open", [] { LayerOpenModem::kEvent.beganAnHourAgo(); }}}},
        {.screen = "crown_found", .open = [](Node& on) { return openCrownFound(on, 7, {}); }, .close = "confirm"},
        {.screen = "all_crowns",
         .open = [](Node& on) { return openAllCrowns(on, owe(GameItem::Coins, 100000), {}); },
         .close = ""},
        {.screen = "boxes_bought",
         .open = [](Node& on) { return show<EventNotice>(on, "boxes_bought", boxTicketsBought(packOf(82)->goods)); },
         .close = "confirm"},
        {.screen = "crown_pass_bought",
         .open = [](Node& on) { return show<EventNotice>(on, "crown_pass_bought", boxPassBought(BoxPass::kFirst)); },
         .close = "confirm"},
        {.screen = "second_crown_pass_bought",
         .open = [](Node& on) { return show<EventNotice>(on, "crown_pass_bought", boxPassBought(BoxPass::kSecond)); },
         .close = "confirm"},
    };
}
