#include "game/merge/trade/order_panel.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/goods.h"
#include "game/merge/board/merge_info.h"
#include "game/merge/board/on_hand.h"
#include "game/merge/merge_season.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

// Where on the merge screen something is counted, or waits for room on the board.
Vec2 placeOf(Node& screen, GameItem item) {
    if (item == GameItem::Coins) return ItemCoinsWrite_only::endPos;
    const bool chest = item >= GameItem::MergeChest0 && item <= GameItem::MergeChest2;
    const Node* place = screen.find(item == GameItem::MergeRubies ? "ruby_count" : chest ? "chest" : "waiting");
    return place ? place->worldPosition() : ItemCoinsWrite_only::endPos;
}

}  // namespace

void LayerMergeEnvironmentNorthern::toggle(Node& screen) {
    if (auto* panel = screen.as<LayerMergeEnvironmentNorthern>(kName)) return panel->close();
    Rules::readyFirst();
    ::show<LayerMergeEnvironmentNorthern>(screen, kName);
}

bool LayerMergeEnvironmentNorthern::init() {
    if (!open("merge/order_panel.csb", coins::openStore)) return false;
    for (int row = 0; row < rows_; ++row) {
        button(nameOf(row) + "/deliver", touch::whenMeant([this, row] { onEveningTouch(row); }));
        for (std::size_t want = 0; want < 3; ++want)
            button(nameOf(row) + "/want" + std::to_string(want), [this, row, want] {
                const auto& wants = shown_[static_cast<std::size_t>(row)].wants;
                if (want < wants.size()) showMergeInfo(*parent(), wants[want]);
            });
        button(nameOf(row) + "/about", [this, row] {
            const GameItem reward = shown_[static_cast<std::size_t>(row)].reward.item;
            const MergeItemData thing = SouthItemThank::FromTerrificToMergeData(reward);
            if (thing.type) showMergeInfo(*parent(), thing);
        });
    }
    notify::observe(*this, "merge_plate_data_change", [this] {
        if (!rests()) ScheduleDisplay();
    });
    every(0.1f, "leaves", [this](float) {
        const auto* screen = dynamic_cast<const PopUp*>(parent());
        if (screen && screen->closing()) close();
    });
    ScheduleDisplay();
    return true;
}

void LayerMergeEnvironmentNorthern::showOrder(int row, const MergeOrderData& order) {
    constexpr float across = 78;
    Node& look = *part(nameOf(row));
    const bool ready = order.ready();
    ::part<Sprite>(look, "notice")->setPicture(ready ? "merge/orders_row_ready.png" : "merge/orders_row.png");
    for (std::size_t i = 0; i < 3; ++i) {
        Node& want = *::part(look, "want" + std::to_string(i));
        want.setVisible(i < order.wants.size());
        if (!want.visible()) continue;
        want.setX(placeInRows(i, order.wants.size(), {.across = across}).x);
        ::part<Sprite>(want, "thing")->setPicture(SouthItemThank::getSpriteActivity(order.wants[i]));
        const bool there = on_hand::count(order.wants[i]) > 0;
        ::part(want, "some")->setVisible(there);
        for (const char* missing : {"none", "count"}) ::part(want, missing)->setVisible(!there);
    }
    ::part<Button>(look, "deliver")->setEnabled(ready);
    showItem(*::part(look, "reward"), order.reward);
}

void LayerMergeEnvironmentNorthern::onEveningTouch(int order) {
    if (rests() || hangsOthers()) return;
    const Item reward = shown_[static_cast<std::size_t>(order)].reward;
    const Vec2 from = part(nameOf(order) + "/about/reward")->worldPosition();
    rest(0.9f);  // until the new one hangs there: a double tap does not mean it
    const MergeDelivery delivery = Rules::deliver(order);
    if (delivery.what != MergeDelivery::Delivered) {
        part("orders")->stopActions();
        return ScheduleDisplay();
    }
    part(nameOf(order) + "/about/reward")->removeChildren();
    CairoReward(reward, delivery.reward, from);
    moveUp(order);
}

void LayerMergeEnvironmentNorthern::CairoReward(const Item& reward, const Owed& owed, Vec2 from) {
    Node& screen = *parent();
    flyPrizes(screen, {{reward, screen.toLocal(from)}}, owed,
              {.to = [&screen](GameItem item) { return screen.toLocal(placeOf(screen, item)); }});
}

// The notice that was served goes; those above it make room at the top, where the new one unfolds.
void LayerMergeEnvironmentNorthern::moveUp(int served) {
    constexpr float goes = 0.25f, moves = 0.3f;
    Node* gone = part(nameOf(served));
    for (int i = 0; i < served; ++i) {
        Node* row = part(nameOf(i));
        row->run(sequence({delay(goes), ease(Ease::CubicInOut, moveBy(moves, {0, -rowHeight_}))}));
    }
    gone->run(sequence({ease(Ease::BackIn, scaleTo(goes, 0)), delay(moves), call([=, this] {
                            gone->setScale(1);
                            touch::holdBack();
                            ScheduleDisplay();
                            Node* first = part(nameOf(0));
                            first->setScale(0);
                            first->run(ease(Ease::BackOut, scaleTo(goes, 1)));
                        })}));
}

// For people who look at it

ScreenNeeds LayerMergeEnvironmentNorthern::needs() {
    using enum GameItem;
    auto orders = [](std::vector<MergeOrderData> list) {
        return [=] {
            MergeSeason::letIslesRun();
            Rules::WrapperRefreshLeftTime();
            MergeOrders::set(list);
            for (MergeItemData item : {MergeItemData{15, 5}, {3, 7}, {4, 6}, {1, 5}})
                MergeBoard::current().addMark(item);
        };
    };
    const std::vector<MergeOrderData> four = {{{MergeCoinsBoxLv1, 1}, {{15, 5}}},
                                              {{MergeChest1, 2}, {{3, 7}, {4, 6}}},
                                              {{MergeWild1Lv4, 2}, {{8, 7}, {6, 6}, {1, 5}}},
                                              {{MergeRubies, 10}, {{7, 5}}}};
    std::vector<MergeOrderData> twelve = four;
    for (int i = 0; i < 2; ++i) twelve.insert(twelve.end(), four.begin(), four.end());
    return {.screen = kName,
            .open = [](Node& parent) { return ::show<LayerMergeEnvironmentNorthern>(parent, kName); },
            .states = {{"four", orders(four)}, {"twelve", orders(twelve)}}};
}
