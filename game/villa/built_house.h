// House 6 or 7 in its landscape, with all that stands of it, each thing in its style.
#pragma once

#include "engine/node.h"

#include <string_view>

class BuiltHouse : public engine::Node {
public:
    explicit BuiltHouse(int area);

    void refresh();                       // as it is stored; what can be built next stands there pale
    void showStyle(int item, int style);  // 0: it is not there
    void build(int item);                 // it springs up in a cloud of dust
    void hop(int item);
    void shine(int item);                               // it hops, in a light of its own
    int at(engine::Vec2 point);                         // what stands there, in the world; below 0: nothing
    void lift(float height);                            // the whole landscape, when something lies over its lower edge
    void fallAsleep();                                  // night comes, and all windows light up
    float foot(int item) { return seen(item).foot.y; }  // where it stands on the ground

private:
    struct Seen {
        engine::Vec2 foot;
        engine::Size size;
    };
    engine::Node* thing(int item);
    Seen seen(int item);
    void play(std::string_view effect, engine::Vec2 at, int frames, float size);

    int area_;
    engine::Node* land_;
};
