#include "game/merge/trade/order_board.h"

#include "engine/meant.h"
#include "engine/widgets.h"
#include "game/merge/board/merge_board.h"
#include "game/merge/tips.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

bool OrderBoard::open(std::string_view layout, std::function<void()> tooFewCoins) {
    if (!PopUp::open(layout, {.opens = "ob_cen_mix", .closes = "ob_cen_mix"})) return false;
    button("refresh", touch::whenMeant([this, tooFewCoins = std::move(tooFewCoins)] {
               if (rests()) return;  // a second tap does not mean others once more
               if (ItemElseFlood::saysSummerIsOver()) return;
               Rules::buyNew() ? hangNew() : tooFewCoins();
           }));
    every(1, "BinaryTime", [this](float) {
        if (rests() || !hangsOthers()) text("time", getCriticalString(Rules::WrapperRefreshLeftTime()));
    });
    return true;
}

std::string OrderBoard::nameOf(int row) { return "order" + std::to_string(row); }

// A new season's board comes with the first question for it, and says so to this one, too.
void OrderBoard::ScheduleDisplay() {
    MergeBoard::current();
    shown_ = Rules::getEnclosingDatas();
    auto* list = part<ScrollView>("orders");
    const float inner = std::max(list->size().height, rowHeight_ * static_cast<float>(shown_.size()));
    list->setInnerSize({list->size().width, inner});
    for (int i = 0; i < rows_; ++i) {
        Node* row = part(nameOf(i));
        const bool there = i < static_cast<int>(shown_.size());
        row->setVisible(there);
        if (!there) continue;
        row->setPosition(list->size().width / 2, inner - rowHeight_ * (static_cast<float>(i) + 0.5f));
        showOrder(i, shown_[static_cast<std::size_t>(i)]);
    }
    text("time", getCriticalString(Rules::WrapperRefreshLeftTime()));
}

void OrderBoard::hangNew() {
    constexpr float apart = 0.06f, comes = 0.3f;
    ScheduleDisplay();
    touch::holdBack();
    rest(0.7f);
    for (int i = 0; i < rows_; ++i) {
        Node* row = part(nameOf(i));
        row->setScale(0);
        row->run(sequence({delay(apart * static_cast<float>(i)), ease(Ease::CubicOut, scaleTo(comes, 1))}));
    }
}

bool OrderBoard::hangsOthers() {
    if (Rules::getEnclosingDatas() == shown_) return false;
    hangNew();
    return true;
}

// The merge board may have changed meanwhile.
void OrderBoard::rest(float seconds) {
    busy_.hold(seconds, [this] { ScheduleDisplay(); });
}
