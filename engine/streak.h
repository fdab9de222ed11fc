// The glowing trail behind something that flies.
#pragma once

#include "engine/node.h"
#include "engine/painter.h"

#include <string_view>
#include <vector>

namespace engine {

struct Picture;

// A ribbon through the places where this node has been in its parent. Move the node, and the trail follows; where it
// was hidden, it leaves none.
class Streak : public Node {
public:
    // `texture` lies across the ribbon: its lower edge at the old end, its upper edge at the node.
    Streak(float fadeSeconds, float minSegment, float width, Color color, std::string_view texture);

    void setBlend(Blend blend) { blend_ = blend; }
    void restart() { trail_.clear(); }

    void setVisible(bool visible) override;
    void update(float dt) override;
    void draw(Painter&, const Transform&, Color) const override;

private:
    struct Place {
        Vec2 at;
        float age;
    };
    std::vector<Place> trail_;  // the oldest first
    const Picture* picture_;
    float fade_, minSegment_, width_;
    Blend blend_ = Blend::Normal;
};

}  // namespace engine
