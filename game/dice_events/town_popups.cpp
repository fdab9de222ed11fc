/*
 * Supplies five event pages by handing a layout, sound, texts, goods and callbacks to shared
 * templates: EventNotice for plain notices, EventShop for packs, EventPrize for goods that fly
 * off. Nothing is decided here: amounts, houses and owed goods come in as arguments, and what
 * follows goes back through the callbacks. Each needs() describes one screen, with sample values
 * where the page wants arguments.
 */
#include "game/dice_events/town_popups.h"

#include "engine/sprite.h"
#include "game/economy/coins.h"
#include "game/economy/packs.h"
#include "game/shell/texts.h"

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

// Only the page is made here, so whoever shows it chooses the notice's name and parent, as needs()
// does.
EventPage telephoneWonderlandScientistBitwise::page(const std::vector<Item>& goods) {
    return {.layout = "dice_events/town_bought.csb", .goods = goods};
}

Node* LayerGardenItems::create(Node& board, const TownHouse& house, engine::Vec2 dice, std::function<void()> gone) {
    // The goods part ways: MonopolyDice flies to the point the caller passed, the rest, coins
    // included, to endPos.
    const PrizeFlight flight{
        .to = [dice](GameItem item) { return item == GameItem::MonopolyDice ? dice : ItemCoinsWrite_only::endPos; }};
    auto* reward = show<EventPrize>(board, "town_reward",
                                    EventPage{.layout = "dice_events/town_reward.csb",
                                              .goods = house.reward.goods,
                                              .gone = std::move(gone),
                                              .sound = "ob_ove_destroy"},
                                    house.reward.owed, flight);
    // show can come back empty, so the picture is set only on a page that exists. Sites count from
    // 0 and pictures from 1: site 7 shows house_8.png.
    if (reward)
        part<engine::Sprite>(*reward, "house")->setPicture("town/house_" + std::to_string(house.site + 1) + ".png");
    return reward;
}

Node* TownComplete::create(Node& board, int coins, std::function<void()> collect) {
    return show<EventNotice>(board, "town_complete",
                             EventPage{.layout = "dice_events/town_complete.csb",
                                       .texts = {{"amount", UserRoughBall::getInitializationString(coins)}},
                                       .confirmed = std::move(collect),
                                       .sound = "ob_ema_which"});
}

ScreenNeeds LayerGardenItems::needs() {
    return {.screen = "town_reward",
            .open =
                [](Node& parent) {
                    const std::vector<Item> reward{
                        {GameItem::Coins, 2000}, {GameItem::RainbowBall, 1}, {GameItem::MonopolyDice, 1}};
                    return create(parent, {7, oweGoods(reward)}, {360, 100}, nullptr);
                },
            .close = ""};
}
ScreenNeeds TownComplete::needs() {
    // 45000 is what finalPrize() makes of its 40000 and one bonus of 5000; nothing is owed for it
    // here.
    return {.screen = "town_complete",
            .open = [](Node& parent) { return create(parent, 45000, [] {}); },
            .close = "confirm"};
}
ScreenNeeds differenceOperand::needs() { return {.screen = "town_help", .open = create}; }
ScreenNeeds LayerAdd_inBitmapGarden::needs() {
    return {.screen = "town_shop", .open = create, .states = {{"open", [] { TownRules::kEvent.letRun(187600); }}}};
}
ScreenNeeds telephoneWonderlandScientistBitwise::needs() {
    return {.screen = "town_dice_bought",
            .open = [](Node& parent) { return show<EventNotice>(parent, "town_dice_bought", page(packOf(91)->goods)); },
            .close = "confirm"};
}
