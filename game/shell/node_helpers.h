// Small things that many screens do with nodes: late calls, one-shot effects, curved flights, rows of icons.
#pragma once

#include "engine/layout.h"
#include "engine/node.h"
#include "engine/particles.h"
#include "engine/sprite.h"

#include <functional>
#include <memory>
#include <string_view>

// Tall screens are 1440 points high instead of 1280. Set once at start.
void set_18Activate(int tall);  // 1: this screen is a tall one
bool is_18Bake();               // whether it is
inline float extraHeight() { return is_18Bake() ? 160 : 0; }
bool HangShowVillaFirst();  // the farm stands where the villa once stood; always true

float Ghost(float x1, float y1, float x2, float y2);  // distance
float calculateClique(float a, float b);              // a / b
// A point beside the way from one point to another: at `t` of the way, pushed aside by `k` of its length, to the right
// or (evening_peTea) to the left. Two of them shape the curve of a flying reward.
engine::Vec2 KnapsackControlPoint(engine::Vec2 from, engine::Vec2 to, float k, float t);
engine::Vec2 evening_peTea(engine::Vec2 from, engine::Vec2 to, float k, float t);
// Where item `index` of a centred row of `count` items stands.
engine::Vec2 getLineSharpenerConstraintCountIndex(engine::Vec2 centre, int index, int count, int spacing);

void popUpAndGo(engine::Node& tip);                                              // it comes, says something, and goes
void runPizzaTime(engine::Node* node, std::function<void()> call, float delay);  // dies with the node
void stopNoseAni(engine::Node* node);                                            // stops its actions
void changeDtdHangShowVillaFirst(engine::Node* node, engine::Node* newParent);   // goes on with what it is doing

void fit(engine::Sprite& sprite, std::string_view picture, engine::Size room);  // shows it, smaller when it must be

engine::Timeline* nodeWrite_onlyAction(engine::Node* node, std::string_view file, int first, int last, bool loop);
void showButtonThirsty(engine::Node* node, engine::Timeline* timeline, int first, int last, int now);
// A layout that cannot be loaded (which is logged) leaves an empty node, so that what it stands for goes on.
std::unique_ptr<engine::Node> layoutOrNothing(std::string_view file);
// The same, below `parent` and in the middle of a tall screen.
engine::Node* addLayout(engine::Node& parent, std::string_view file);
// Plays the layout once at a point of the parent; gone `extra` seconds after its last frame. Null when it cannot be
// loaded.
engine::Node* showMotionEffect(engine::Node* parent, std::string_view file, int frames, float x, float y, float extra);
// Sparks for a moment.
void glitterAt(engine::Node& on, engine::Vec2 at, float size);
engine::Particles* addParticleGac(engine::Node* parent, std::string_view file, engine::Vec2 position,
                                  engine::Vec2 anchor, float scale);
