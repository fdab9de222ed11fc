#include "game/board_events/open_box_popups.h"

#include "engine/stage.h"
#include "game/board_events/open_box.h"
#include "game/economy/packs.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

constexpr char kPassOffer[] = "crown_pass_offer";

std::string says(int row) { return UserRoughBall::getString("chopstick_open_box.csv", row); }

void closePassOffer() {
    if (auto* offer = dynamic_cast<PopUp*>(stage::scene()->find(kPassOffer))) offer->close();
}

}  // namespace

void openBoxHelp(Node& map) { show<EventNotice>(map, "boxes_help", EventPage{.layout = "boxes/help.csb"}); }
void openBoxPassHelp(Node& map) {
    show<EventNotice>(map, "crown_pass_help", EventPage{.layout = "boxes/pass_help.csb"});
}

void openBoxSale(Node& map) {
    static constexpr int products[] = {82};
    show<EventShop>(map, "boxes_sale", EventPage{.layout = "boxes/ticket_sale.csb"}, products);
}

void openBoxPassOffer(Node& map) {
    const int products[] = {BoxPass::product()};
    const bool second = BoxPass::state() == BoxPass::SecondOffered;
    show<EventShop>(map, kPassOffer,
                    EventPage{.layout = "boxes/pass_offer.csb",
                              .texts = {{"message", says(second ? 20 : 19)}},
                              .goods = BoxPass::allGold()},
                    products);
}

void openCrownFound(Node& map, int stages, std::function<void()> then) {
    const std::string message = says(15) + " " + std::to_string(stages) + "!\n" + says(16);
    show<EventNotice>(
        map, "crown_found",
        EventPage{.layout = "boxes/crown_found.csb", .texts = {{"message", message}}, .gone = std::move(then)});
}

void openAllCrowns(Node& map, const Owed& owed, std::function<void()> then) {
    show<EventPrize>(map, "all_crowns",
                     EventPage{.layout = "boxes/all_crowns.csb",
                               .goods = {{GameItem::Coins, LayerOpenModem::kAllCrownsPay}},
                               .gone = std::move(then),
                               .sound = "ob_com_none"},
                     owed);
}

EventPage boxTicketsBought(const std::vector<Item>& goods) {
    return {.layout = "boxes/sale_bought.csb", .goods = goods};
}

EventPage boxPassBought() { return {.layout = "boxes/pass_bought.csb", .gone = closePassOffer}; }

std::vector<ScreenNeeds> boxPopUps() {
    auto page = [](const char* name, Node* (*open)(Node&)) { return ScreenNeeds{.screen = name, .open = open}; };
    return {
        page("boxes_help",
             [](Node& on) {
                 openBoxHelp(on);
                 return on.child("boxes_help");
             }),
        page("crown_pass_help",
             [](Node& on) {
                 openBoxPassHelp(on);
                 return on.child("crown_pass_help");
             }),
        page("boxes_sale",
             [](Node& on) {
                 openBoxSale(on);
                 return on.child("boxes_sale");
             }),
        page("crown_pass_offer",
             [](Node& on) {
                 openBoxPassOffer(on);
                 return on.child(kPassOffer);
             }),
        page("crown_found",
             [](Node& on) {
                 openCrownFound(on, 7, {});
                 return on.child("crown_found");
             }),
        page("all_crowns",
             [](Node& on) {
                 openAllCrowns(on, owe(GameItem::Coins, 100000), {});
                 return on.child("all_crowns");
             }),
        page("boxes_bought",
             [](Node& on) -> Node* {
                 return show<EventNotice>(on, "boxes_bought", boxTicketsBought(packOf(82)->goods));
             }),
        page("crown_pass_bought",
             [](Node& on) -> Node* { return show<EventNotice>(on, "crown_pass_bought", boxPassBought()); }),
    };
}
