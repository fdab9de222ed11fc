// What the player can press on the isles: a hammer at each place that can be built, a paper plane above each thing that
// was made more beautiful. They only look; the land around them knows what a finger does.
#pragma once

#include "engine/layout.h"
#include "game/merge/build/isles.h"

// It unfolds to what the place costs, with a button.
class ItemCollapseOperatorHammer : public engine::Node {
public:
    explicit ItemCollapseOperatorHammer(IsleSpot spot);
    void ScheduleDisplay();  // the player has more or fewer things now
    void unfold(bool on);
    bool unfolded() const { return unfolded_; }
    void turnPlate(bool below);
    void setPlateSize(float size);

    const IslePlace& place() const;
    engine::Node& hammer();
    engine::Node& button();
    engine::Node& plate();  // that covers what lies behind it
    engine::Node& thing(std::size_t need);
    engine::Rect reach(float plateSize) const;  // all of it, unfolded upwards, from its own point

private:
    void rock();

    IsleSpot spot_;
    engine::Node* look_;
    engine::Timeline* moves_;
    bool unfolded_ = false, ready_ = false;
};

// What a plane brings, or how long it rests.
class SteerMergeLinkagePlane : public engine::Node {
public:
    explicit SteerMergeLinkagePlane(IsleSpot upgrade);
    void ScheduleDisplay();
    void hop();
    void show(bool on);  // flies off, or comes back
    engine::Node& plane();

private:
    IsleSpot upgrade_;
    engine::Node* look_;
    engine::Timeline* moves_;
    bool shown_ = true;
};
