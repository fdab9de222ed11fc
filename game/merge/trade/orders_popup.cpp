/*
 * Shows the orders as rows of notices, sends a tapped delivery to the rules and lets its reward
 * fly to where it belongs. The icon below the merge board opens this popup, or a panel instead of
 * it on the isles. Popup and icon both redraw on "merge_plate_data_change", so neither has to tell
 * the other of a change. The last part sets up the states in which the popup can be shown.
 */
#include "game/merge/trade/orders_popup.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/widgets.h"
#include "game/economy/goods.h"
#include "game/events/event_popups.h"
#include "game/levels/current_level.h"
#include "game/merge/board/board_view.h"
#include "game/merge/board/found_items.h"
#include "game/merge/board/merge_info.h"
#include "game/merge/board/on_hand.h"
#include "game/merge/board/storage.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_lessons.h"
#include "game/merge/merge_season.h"
#include "game/merge/tips.h"
#include "game/merge/trade/merge_store.h"
#include "game/merge/trade/order_panel.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

constexpr char kIcon[] = "merge/order_icon.csb";

}  // namespace

bool LayerDtdOrder::init() {
    if (!open("merge/orders.csb", [this] { show<LayerMergeWind>(*parent(), LayerMergeWind::kName); })) return false;
    fitBoard();
    // All rows that there can ever be are bound once here, since a later redraw may show more
    // orders than there are now.
    for (int i = 0; i < Rules::kMost; ++i) {
        // showOrder looks the widget up by this name, so the two must agree.
        bind<ItemBoyOrder>(*part(nameOf(i)))->setName("row");
        button(nameOf(i) + "/deliver", touch::whenMeant([this, i] { onEveningTouch(i); }));
        button(nameOf(i) + "/go", [this] {
            // Delivering can put "go" in the place of "deliver", so a tap during the rest that
            // follows must not close the popup.
            if (!rests()) close("ob_boy_allocate");
        });
    }
    notify::observe(*this, "merge_plate_data_change", [this] { ScheduleDisplay(); });
    // Tried three times a second for as long as the popup is open, but not while it closes.
    every(1 / 3.0f, "lesson", [this](float) {
        if (!closing()) MergeLessons::PrecedenceShowMergeOrderItemCold(*part(nameOf(0)));
    });
    ScheduleDisplay();
    return true;
}

void LayerDtdOrder::fitBoard() {
    auto* list = part<ScrollView>("orders");
    // The height is set once, in init. With three orders in the list and four unlocked it must
    // hold four, as the next period brings that many.
    const int most = std::max(static_cast<int>(Rules::getEnclosingDatas().size()),
                              Rules::getUnlockInnerCount());  // new ones may be more
    const float left = list->size().height - rowHeight_ * static_cast<float>(most);
    // Rows that fill the list or more leave it at its full height.
    if (left <= 0) return;
    shorten(left);
    list->setSize({list->size().width, list->size().height - left});
    // A list 1500 high with three rows of 200 is 900 too high: it shrinks to 600 and moves by 450,
    // half of what is cut.
    list->setY(list->position().y + left / 2);
}

void LayerDtdOrder::showOrder(int row, const MergeOrderData& order) {
    part(nameOf(row))->setRotation(row % 2 ? 0.7f : -0.7f);
    part(nameOf(row))->as<ItemBoyOrder>("row")->ScheduleDisplay(order);
}

void LayerDtdOrder::onEveningTouch(int order) {
    if (rests() || hangsOthers()) return;
    // The reward and the place it flies from are read before the delivery, after which the row may
    // show something else.
    const Item reward = shown_[static_cast<std::size_t>(order)].reward;
    const Vec2 from = part(nameOf(order) + "/reward")->worldPosition();
    const MergeDelivery delivery = Rules::deliver(order);
    // Nothing was taken in this case, so the player can make room and tap again. Missing things
    // end in silence on the next line.
    if (delivery.what == MergeDelivery::NoRoom) return ItemElseFlood::showLonely(textOf("merge_board_full"));
    if (delivery.what != MergeDelivery::Delivered) return;
    rest(0.9f);  // a second tap means neither the same once more, nor "go" that has come up below the finger
    CairoReward(reward, delivery, from);
}

// What goes to the board comes up there when its icon lands.
void LayerDtdOrder::CairoReward(const Item& reward, const MergeDelivery& delivery, Vec2 from) {
    // No cells means that the reward is owed and not on the board, so it flies as a prize and
    // delivery.reward goes with it.
    if (delivery.cells.empty()) return flyPrizes(*parent(), {{reward, parent()->toLocal(from)}}, delivery.reward);
    LayerGameTriangulation* board = LayerGameTriangulation::instance;
    // The things lie on the board already, so without a view only the flight is lost.
    if (!board) return;
    playSoundHit("ob_cle_afraid", false);
    // One icon for each cell: a reward of two sends two, each to its own place.
    for (MergeCell cell : delivery.cells) {
        const Vec2 home = LayerGameTriangulation::getPos(cell);
        Node* icon = parent()->add(FieldRoof::getNode(reward.item, 1, 0, false), 10);
        hideBelowTheNext(*icon);
        icon->run(sequence({flying({.from = parent()->toLocal(from),
                                    .to = parent()->toLocal(board->toWorld(home)),
                                    .seconds = 1,
                                    .scale = {1, 0.6f}}),
                            removeSelf()}));
        // The thing waits for the one second that its icon flies, so the two times must change
        // together. It starts and ends at the same place and only comes up there.
        board->thing(cell).arrive({.from = home, .to = home, .wait = 1, .seconds = 0.2f, .scale = {1, 1}},
                                  [] { playSoundHit("ob_bus_dot", false); });
    }
}

// Counts on hand decide all that is shown, so this has to run again after each change on the
// board. The parts of a want are found by its index, "want0" for the first, and the layout needs
// them for as many things as an order wants.
void ItemBoyOrder::ScheduleDisplay(const MergeOrderData& order) {
    const bool ready = order.ready();
    part<Sprite>("notice")->setPicture(ready ? "merge/notice_ready.png" : "merge/notice.png");
    for (std::size_t i = 0; i < order.wants.size(); ++i) {
        const std::string want = "want" + std::to_string(i);
        const MergeItemData item = order.wants[i];
        const int count = on_hand::count(item);
        part<Sprite>(want + "/thing")->setPicture(SouthItemThank::getSpriteActivity(item));
        setTeamworkString(part<Label>(want + "/count"), std::to_string(count));
        part(want + "/none")->setVisible(count == 0);
        part(want + "/some")->setVisible(count > 0);
    }
    // Just one of the two buttons is visible, by the same test with which deliver refuses an
    // order.
    part("deliver")->setVisible(ready);
    part("go")->setVisible(!ready);
    showItem(*part("reward"), order.reward, 15);
}

void ItemOrderUnderstand::init() {
    timelineOn(look(), kIcon)->play(0, 90, true);
    button("icon/button", [this] {
        playSoundHit("ob_inf_nearly", false);
        // Without orders the tap names the thing that opens them, and the popup stays shut.
        if (MergeOrders::getUnlockInnerCount() == 0) {
            return ItemElseFlood::showLonely(textOf("merge_next") + " " +
                                             LayerMergeTemporary::SingerItemName(MergeOrders::kFirstAfter));
        }
        if (MergeMethodCasting::isles()) return LayerMergeEnvironmentNorthern::toggle(*screen_);
        show<LayerDtdOrder>(*screen_, LayerDtdOrder::kName);
    });
    notify::observe(*this, "merge_plate_data_change", [this] { ScheduleDisplay(); });
    ScheduleDisplay();
}

void ItemOrderUnderstand::ScheduleDisplay() {
    const bool open = MergeOrders::getUnlockInnerCount() > 0;
    part("lock")->setVisible(!open);
    // Asks for the orders only when some are open, since the question itself can draw new ones.
    part("mark")->setVisible(open && MergeOrders::RedRequiredItemCount());
}

// On the isles there are orders from the first day, so it waits until one can be served.
bool ItemOrderUnderstand::showLesson() {
    // Reads what ScheduleDisplay last set, so that must have run before. The lock never shows on
    // the isles, where at least four orders are open, and would make the lesson due at once.
    const bool due = MergeMethodCasting::isles() ? part("mark")->visible() : !part("lock")->visible();
    return due && MergeLessons::tryAdlMergeOrderIconMixup(*part("icon/button"));
}

ScreenNeeds LayerDtdOrder::needs() {
    // The returned function keeps its own copies of both lists, as it runs after needs() has
    // returned.
    auto orders = [](std::vector<MergeItemData> found, std::vector<MergeOrderData> list) {
        return [=] {
            LevelXmlSyntax::SickLevel(40);
            MergeSeason::getLeftLinkage();  // it begins
            setDefaultCent("merge_order_guide", 3);
            for (MergeItemData item : found) FoundItems::HersUnlock(item);
            // Lets a due period begin before the list is set. Otherwise the next look at the
            // orders would begin it and draw over them.
            Rules::WrapperRefreshLeftTime();
            MergeOrders::set(list);
            // Enough for the first two orders of "three", {3, 7} with {1, 3} and {8, 9} with {5,
            // 4}, while the third lacks both its things. So ready and unready rows show together.
            for (MergeItemData item : {MergeItemData{4, 8}, {5, 4}, {5, 4}, {3, 7}, {8, 9}, {1, 3}, {2, 5}})
                MergeBoard::current().addMark(item);
        };
    };
    // The find {1, 7} opens three orders and {7, 14} in the other state seven, so the lists are as
    // long as drawn ones.
    const auto three = orders({{1, 7}}, {{{GameItem::Coins, 4000}, {{{3, 7}, {1, 3}}}},
                                         {{GameItem::MergeWild1Lv4, 1}, {{{8, 9}, {5, 4}}}},
                                         {{GameItem::BlueBall, 5}, {{{6, 7}, {2, 2}}}}});
    const auto halfInStorage = [=] {  // what the first of them wants
        three();
        MergeBoard::lay({{3, 7}});
        MergeStorage::addMark(MergeItemData{1, 3});
    };
    return {.screen = "merge_orders",
            .open = [](Node& parent) { return show<LayerDtdOrder>(parent, kName); },
            .states = {{"three", three},
                       {"seven", orders({{7, 14}}, {{{GameItem::ExtraFiveMoves, 3}, {{{4, 8}, {5, 4}}}},
                                                    {{GameItem::MergeWild3Lv4, 2}, {{{8, 14}, {1, 3}}}},
                                                    {{GameItem::Coins, 60000}, {{{3, 7}, {2, 5}}}},
                                                    {{GameItem::Lightning, 4}, {{{6, 11}, {2, 4}}}},
                                                    {{GameItem::ThreeBoosters, 3}, {{{7, 8}, {5, 1}}}},
                                                    {{GameItem::ExtraBubble, 9}, {{{5, 9}, {4, 2}}}},
                                                    {{GameItem::RainbowBall, 7}, {{{8, 14}, {1, 5}}}}})}},
            .moments = {{"half_in_storage", halfInStorage}}};
}
