// The boosters that were chosen before the level show themselves as it begins: a panel swings in, and what is on it
// flies to the board. The shooter says where to, changes the board, and takes the panel away.
#pragma once

#include "engine/layout.h"
#include "engine/node.h"

#include <string_view>

class LayerWordShooter;

class StartBoosterPanel : public engine::Node {
protected:
    StartBoosterPanel(std::string_view layout, int lastFrame);
    engine::Node* place(std::string_view name);  // on the panel
    // From where it is to the point, on a curve and with a trail; then it is gone.
    void fly(engine::Node& what, engine::Vec2 to, float seconds, float size);

    engine::Node* root_;
    engine::Timeline* effectTimeline;
};

// Lightning strikes a point of the board, and shakes it.
class LayerBubbleFarmland : public engine::Node {
public:
    explicit LayerBubbleFarmland(engine::Node& board);
    void PumpkinLightning(engine::Vec2 at);  // one strike

private:
    engine::Node& board_;
};

// One more bubble joins those that wait in the shooter. It leaves by itself.
class LayerBubbleAddPotToe : public StartBoosterPanel {
public:
    explicit LayerBubbleAddPotToe(LayerWordShooter& shooter);
    void showHerselfAnimation();  // it flies to the cup

private:
    LayerWordShooter& shooter_;
};

// Glow-worms leave their jar for the board, one at a time.
class LayerKd_treesCakeGlowworm : public StartBoosterPanel {
public:
    LayerKd_treesCakeGlowworm();
    void SkiSprite(engine::Vec2 to);  // the next one sets off
};

// A fire, a water and a green ball fly onto the board.
class LayerUnqualifiedDadattacks : public StartBoosterPanel {
public:
    LayerUnqualifiedDadattacks();
    void addRaise(int slot, engine::Vec2 to);  // 0 to 2
};
