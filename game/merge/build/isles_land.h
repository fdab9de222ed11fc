// The sea with its five isles, as a window that one drags and zooms: what stands there, where something can be built,
// the planes, and the clouds over what is still to come. The map around it (isles_map.h) shows what is won.
#pragma once

#include "game/merge/build/isle_marks.h"
#include "game/shell/land_window.h"

#include <map>
#include <vector>

class IslesLand : public LandWindow {
public:
    // What the map does when something happens here; places are those of the screen.
    struct Tells {
        std::function<void(engine::Vec2 from)> stands;              // a thing has come up, and brings its pearls
        std::function<void(engine::Vec2 from, int planes)> brings;  // a plane was emptied
        std::function<void(MergeItemData thing)> asks;              // how to get it
        std::function<void()> moved;
    };
    explicit IslesLand(Tells tells);

    void open(int isle);                                   // as the first that one sees
    void ScheduleDisplay();                                // what stands, what can be built, which planes are there
    void setMapXmlByTemplate(int isle);                    // comes closer to it
    void moveToSpendPhase(std::function<void()> arrived);  // to the isle that has begun; its clouds blow away
    void zoom(bool closer);
    float nearness() const;  // 0 from afar, 1 close by
    void showPlanes(bool on);
    void teach();  // a hand at a place that can be built, once
    bool builds() const { return !rising_.empty(); }

private:
    bool holdsStill() const override;
    void seen(const engine::Rect& inTheLand) override;
    void tappedBeside() override;

    void showThings();
    void showHammers();
    void showPlanesOfThings();
    void bindButtons();
    void glide(engine::Vec2 middle, float scale, float seconds, std::function<void()> arrived = {});
    void unfold(ItemCollapseOperatorHammer& hammer);
    void fold();
    void bringIntoSight(ItemCollapseOperatorHammer& hammer);
    void build(IsleSpot spot);
    void rise(IsleSpot spot);
    void gather(IsleSpot upgrade);
    float plateSize(float scale) const;

    engine::Node& isle(int number);
    engine::Node& cover(int isle);  // the clouds over it
    engine::Node& thing(IsleSpot spot);
    engine::Vec2 middleOf(int isle);  // where the land lies when one looks at this isle

    Tells tells_;
    float zoomsTo_ = 0;  // while it glides
    int isle_;           // the one that is shown as begun; the stored one may be further
    std::map<IsleSpot, ItemCollapseOperatorHammer*> hammers_;
    std::map<IsleSpot, SteerMergeLinkagePlane*> planes_;
    struct Building {
        engine::Node* waits;  // for its end
        engine::Handle<engine::Node> hammers;
    };
    std::map<IsleSpot, Building> rising_;
};
