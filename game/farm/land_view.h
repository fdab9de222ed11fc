// One land of the farm, as far as it is built. It only shows: what a tap changes is decided in farm_progress.h.
#pragma once

#include "engine/layout.h"
#include "game/farm/crop_field.h"

#include <array>
#include <vector>

class LandView : public engine::Node {
public:
    explicit LandView(int land);

    static constexpr engine::Size kSize{2822.5f, 2368};
    engine::Vec2 placeOf(int item) const;    // its foot
    void refresh();                          // crops and factories, as they are now
    void see(const engine::Rect& window);    // what lies outside is neither drawn nor moved
    float build(int item, float after = 0);  // lets it appear; the seconds until it stands
    void takeAway(bool firstHalf);           // what was built in it
    float replay(bool firstHalf, float after,
                 const std::function<void(int item)>& shows);  // and builds all of it again, one thing after the other
    CropField& field(int half) { return fields_[static_cast<std::size_t>(half)]; }
    engine::Node* factory(int half) { return factories_[static_cast<std::size_t>(half)]; }
    int land() const { return land_; }

private:
    struct Thing {
        engine::Node *place = nullptr, *thing = nullptr, *mist = nullptr, *outline = nullptr;
        engine::Timeline *moves = nullptr, *drifts = nullptr;
    };
    void stand(int item, bool built);
    void idle(const Thing& thing) const;
    float appear(int item, float after);
    void showFactory(int half);
    int cropHalf(int item) const;  // whose field it is; -1: it is no field

    int land_;
    std::vector<Thing> things_;
    std::array<CropField, 2> fields_;
    std::array<engine::Node*, 2> factories_{};
};
