// Says what the chosen thing of the merge board is, and what can be done with it: sell it, free it from its bubble, end
// its recovery.
#pragma once

#include "game/merge/board/board_view.h"
#include "game/shell/busy.h"

class ItemInfoTransitive : public Widget {
public:
    ItemInfoTransitive(LayerGameTriangulation& board, engine::Node& screen) : board_(&board), screen_(&screen) {}
    void init() override;

    // What it says about a thing, for the tests, too.
    enum Action { None, Sell, Buy, Video, Rubies };
    struct Info {
        std::string name = {}, line = {};
        int lines = 1;
        Action action = None;
        std::string price = {};
        std::string time = {};  // until it has recovered
    };
    bool rests() const { return static_cast<bool>(busy_); }  // its button has just changed, and is deaf
    static Info about(const MergeBoard& board, std::optional<MergeCell> cell);

private:
    void ScheduleDisplay();
    void restForNew(Action action, std::optional<MergeCell> cell);
    void act(Action action);
    void sell(MergeCell cell);
    void buy(MergeCell cell);
    void endRecovery(MergeCell cell);

    LayerGameTriangulation* board_;
    engine::Node* screen_;
    Action offered_ = None;
    std::optional<MergeCell> offeredFor_;
    Busy busy_{*this};
};
