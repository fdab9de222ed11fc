// One place on the belt of a factory, as the player sees it.
#pragma once

#include "game/farm/farm_data.h"
#include "game/shell/widget.h"

class FactorySlotView : public Widget {
public:
    enum Stage { Free, Waiting, InWork, Finished, Closed, Unseen };  // Closed: the next one that can be opened
    enum Entrance { Comes, Settles, Happens };                       // how it comes to look so
    struct Look {
        Stage stage = Unseen;
        FarmProductType product = -1;
        bool takesNext = false;  // what the player puts on the belt comes here
        bool operator==(const Look&) const = default;
    };

    void init() override;
    void show(const Look& look, Entrance entrance, float after = 0);
    void preview(FarmProductType product);  // it is held over the belt; -1: no more
    void showPrice(int cash);               // of opening it
    void showProgress(int left, int takes, int cash);
    void emptied();  // its product flies away; show() follows
    const Look& shown() const { return shown_; }
    engine::Vec2 tray() const { return tray_->worldPosition(); }  // where a product stands, in the scene
    engine::Vec2 home() const { return home_; }

private:
    void playFrom(engine::Frames first, engine::Frames then);

    Look shown_;
    engine::Vec2 home_;
    engine::Node* tray_ = nullptr;
    engine::Timeline* timeline_ = nullptr;
    engine::Handle<engine::Node> next_;  // what waits for the first frames to end
};
