// More shots while a level is played: a panel shows them, and they fly into the shooter one after the other.
#pragma once

#include "engine/label.h"
#include "engine/node.h"

#include <memory>

class LayerWordShooter;

class MetaBubbleKeepBubbles : public engine::Node {
public:
    static std::unique_ptr<MetaBubbleKeepBubbles> create(LayerWordShooter& shooter);  // to be added to this shooter
    void showHerselfAnimation(int shots);  // shows the panel and sends that many off

private:
    explicit MetaBubbleKeepBubbles(LayerWordShooter& shooter) : shooter_(shooter) {}
    void arrived(int left);

    LayerWordShooter& shooter_;
    engine::Node* root_ = nullptr;
    engine::Label* count_ = nullptr;
};
