// Sparks, smoke, confetti: many small pictures that fly and fade.
#pragma once

#include "engine/node.h"

#include <memory>
#include <string_view>

namespace engine {

class Particles : public Node {
public:
    // Null (and a complaint) when the file cannot be loaded.
    static std::unique_ptr<Particles> create(std::string_view file);
    ~Particles() override;

    void setEmission(float seconds);      // how long it emits; below 0: for ever
    void setRemoveWhenDone(bool remove);  // on at first
    void restart();
    void stop();  // emits no more; what flies, flies on
    int count() const;

    void update(float dt) override;
    void draw(Painter&, const Transform&, Color) const override;

private:
    Particles();
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace engine
