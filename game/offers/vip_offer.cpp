/*
 * Offers VIP for a pass and thanks the player afterwards. The pop-up finds the pack by its product
 * number, lays the golden prizes out in one or two trays, and closes itself when the pack's period
 * changes or it is no longer for sale. The functions after it describe the pages of thanks; the
 * list for late payments comes from notThankedFor().
 */
#include "game/offers/vip_offer.h"

#include "engine/notify.h"
#include "engine/widgets.h"
#include "game/economy/goods.h"
#include "game/economy/packs.h"
#include "game/economy/purchases.h"
#include "game/shell/node_helpers.h"
#include "game/shell/press.h"
#include "game/shell/texts.h"

#include <algorithm>
#include <iterator>

using namespace engine;

namespace {

// Both show() and explain() go by this table: an icon can be pressed only if its item has a row
// here, and the bubble takes its text from that row.
constexpr struct {
    GameItem bonus;
    const char* says;
} kBonuses[] = {{GameItem::WinCoinsBonus, "passes:bonus_coins"},
                {GameItem::LivesRegenBonus, "passes:bonus_lives"},
                {GameItem::LevelChestBonus, "passes:bonus_level_chest"},
                {GameItem::StarChestBonus, "passes:bonus_star_chest"}};

// The goods move into the returned function, so it can run long after the caller's list is gone.
auto fetched(std::vector<Item> goods) {
    return [goods = std::move(goods)] { comeHome(oweGoods(goods)); };
}

// After two fixed items come the enum values from 0 on, so kinds(12) adds 0 to 9. A count below 2
// still gives two.
std::vector<Item> kinds(int count) {
    std::vector<Item> goods{{GameItem::Coins, 100000}, {GameItem::DoubleCoins, 30}};
    for (int item = 0; item < count - 2; ++item) goods.push_back({static_cast<GameItem>(item), 5});
    return goods;
}

}  // namespace

bool VipOffer::init(const Brings& brings) {
    const Pack* pack = packOf(brings.product);
    if (!pack || !open("offers/vip_offer.csb")) return false;
    // With only one list filled, its goods go into the first tray whichever list it is, and the
    // second tray is hidden.
    const bool both = !brings.now.empty() && !brings.later.empty();
    show("now", brings.now.empty() ? brings.later : brings.now);
    if (both) show("later", brings.later);
    if (brings.now.empty()) text("now/title", textOf("passes:later"));
    if (!both) {
        part("later")->setVisible(false);
        // Read before shorten() and set again after it, so that the button ends at the height it
        // had.
        const float foot = part("buy")->position().y;
        shorten(part("now")->position().y - part("later")->position().y);
        part("buy")->setY(foot);
    }
    text("price", pack->price);
    // Copied into the closures below: the button buys the sale that was on show at opening, even
    // if shownNow() would answer differently by then.
    const Sale shown = shownNow(brings.product);
    button("buy", [shown] { buy(shown); });
    greyUnlessForSale(*part<Button>("buy"), [shown] { return shown; });
    every(1, "VipOffer::BinaryTime", [this, pack, shown](float) {
        if (pack->period() != shown.period) close();  // what it tells of is over
    });
    notify::observe(*this, "goods_bought", [this, pack] {
        if (!pack->forSale()) close();
    });
    return true;
}

void VipOffer::show(std::string_view tray, const std::vector<Item>& goods) {
    constexpr std::size_t few = 8;
    // Up to eight goods stand four to a row; nine are drawn smaller, in rows of (9 + 1) / 2 = 5.
    const bool many = goods.size() > few;
    Node* middle = part(std::string(tray) + "/goods");
    middle->setScale(many ? 0.66f : 0.84f);
    const GoodsRows rows{.most = many ? (goods.size() + 1) / 2 : few / 2, .across = 154, .down = 156};
    const auto icons = showInRows(*middle, goods, rows);
    for (std::size_t i = 0; i < icons.size(); ++i) {
        if (!icons[i] || !std::ranges::count(kBonuses, goods[i].item, [](const auto& row) { return row.bonus; }))
            continue;
        auto* finger = icons[i]->make<Node>();
        finger->setAnchor({0.5f, 0.5f});
        finger->setSize({140, 150});
        // The bonus is copied because goods is only borrowed. The position is asked at the press,
        // since init() may still shorten the window after this.
        onPress(*finger, [this, bonus = goods[i].item, icon = icons[i]] { explain(bonus, icon->worldPosition()); });
    }
}

void VipOffer::explain(GameItem bonus, Vec2 at) {
    for (const auto& row : kBonuses)
        if (row.bonus == bonus)
            setTeamworkString(part<Label>("tip/tip_text"), BorderLongStringToTeach(textOf(row.says), 2));
    Node* tip = part("tip");
    tip->setPosition(tip->parent()->toLocal({at.x, at.y + 20}));
    constexpr float middle = 125;  // of the bubble, away from its tip; it turns to where there is room
    // At x = 500 the side is -1: the back is mirrored and both parts move to -125, left of the
    // tip. At 360 or less they go right.
    const float side = at.x > 360 ? -1.0f : 1.0f;
    part("tip/back")->setScale(side, 1);
    for (const char* moved : {"tip/back", "tip/tip_text"}) part(moved)->setX(side * middle);
    popUpAndGo(*tip);
}

EventPage vipBought() { return {.layout = "offers/vip_bought.csb"}; }

EventPage paidLate(const std::vector<Item>& goods) {
    constexpr const char* forRows[] = {"offers/paid_late_few.csb", "offers/paid_late.csb", "offers/paid_late_many.csb",
                                       "offers/paid_late_most.csb"};
    // Four goods to a row: 4 give index 0, 5 give 1, 13 give 3, and more than 16 stay at 3. The
    // empty list is caught first, as size() - 1 would wrap round.
    const std::size_t last = goods.empty() ? 0 : (goods.size() - 1) / 4;
    return {.layout = forRows[std::min(last, std::size(forRows) - 1)], .goods = goods};
}

bool thankForFetched(Node& map) {
    // Only a page that was really shown counts as thanks; otherwise the list is left as it was.
    if (!::show<EventNotice>(map, "paid_late", paidLate(notThankedFor()))) return false;
    thanked();
    return true;
}

std::vector<ScreenNeeds> vipThanks() {
    return {
        {.screen = "vip_bought",
         .open = [](Node& on) { return ::show<EventNotice>(on, "vip_bought", vipBought()); },
         .close = "confirm"},
        {.screen = "paid_late",
         .open = [](Node& on) { return ::show<EventNotice>(on, "paid_late", paidLate(notThankedFor())); },
         .close = "confirm",
         .states = {
             {"few", fetched({{GameItem::Coins, 5000}})}, {"many", fetched(kinds(12))}, {"most", fetched(kinds(13))}}}};
}
