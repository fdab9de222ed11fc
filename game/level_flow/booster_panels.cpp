/*
 * Plays the effects that bring boosters into a level: lightning that shakes the board, an extra
 * ball that drops to the shooter, and glow-worms and balls that fly to their places. The flying
 * ones share fly(), which moves a node along a curve with a trail, plays a burst where it lands
 * and removes it. Nothing here waits: each call queues actions and returns, so whatever they refer
 * to must outlive them.
 */
#include "game/level_flow/booster_panels.h"

#include "engine/chance.h"
#include "engine/skeleton.h"
#include "engine/streak.h"
#include "game/bubbles/kinds.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"
#include "game/shooter/shooter.h"

using namespace engine;

namespace {

Action curve(float seconds, Vec2 from, Vec2 to) {
    // The two helpers bend to opposite sides of the way, so the direction decides which one is
    // used. A flight straight up or down takes the second.
    auto beside = to.x > from.x ? KnapsackControlPoint : evening_peTea;  // always below the straight way
    return bezierTo(seconds, beside(from, to, 0.5f, 0.3f), beside(from, to, 0.5f, 0.7f), to);
}

}  // namespace

// Plays only up to lastFrame, which leaves later frames of the layout for a subclass, such as the
// extra ball's way out.
StartBoosterPanel::StartBoosterPanel(std::string_view layout, int lastFrame)
    : root_(addLayout(*this, layout)), effectTimeline(timelineOn(*root_, layout)) {
    effectTimeline->play(0, lastFrame, false);
}

Node* StartBoosterPanel::place(std::string_view name) { return part(*root_, name); }

// `what` should be a child of this panel: the trail is one and starts from the same numbers, so
// under another parent the two would part. The node is removed on landing, so the caller must not
// keep it.
void StartBoosterPanel::fly(Node& what, Vec2 to, float seconds, float size) {
    const Vec2 from = what.position();
    playSoundHit("ob_fle_nylon", false);
    auto* trail = make<Streak>(0.7f, 5.0f, 30.0f, Color{}, "parallel/lift/should/cons_append.png");
    trail->setBlend(Blend::Additive);
    trail->setPosition(from);
    // Same curve and time as the node, then 0.7 seconds more, so that the tail is not cut off at
    // the landing.
    trail->run(sequence({curve(seconds, from, to), delay(0.7f), removeSelf()}));
    what.run(sequence({together({curve(seconds, from, to), scaleTo(seconds, size)}), call([this, to] {
                           playSoundHit("ob_col_pizza", false);
                           // The burst may come back null; only its size depends on it.
                           if (Node* shown =
                                   LayerWordShooter::FontShowEffect(this, "parallel/fram_there.csb", to, 30, 60))
                               shown->setScale(1.5f);
                       }),
                       removeSelf()}));
}

LayerBubbleFarmland::LayerBubbleFarmland(Node& board) : board_(board) { playSoundHit("ob_cri_hit", false); }

void LayerBubbleFarmland::PumpkinLightning(Vec2 at) {
    constexpr float step = 1 / 12.0f;
    constexpr int shakes = 30;
    playSoundHit("ob_fet_breathe", false);
    showMotionEffect(this, "level/lightning_strike.csb", 33, at.x, at.y, 0);
    // A node of its own carries the shaking, because board_.stopActions() would end a sequence
    // that ran on the board. Thirty steps of 1/12 second make 2.5 seconds.
    make<Node>()->run(sequence({repeat(shakes, sequence({delay(step), call([this] {
                                                             auto aside = [] {
                                                                 // A draw of 27 gives 27 % 20 - 10 = -3.
                                                                 return static_cast<float>(chance::rand() % 20 - 10);
                                                             };
                                                             const float x = aside();
                                                             // Ends the last move before the next begins, or two
                                                             // would pull at the board at once. It also stops
                                                             // whatever else runs on the board.
                                                             board_.stopActions();
                                                             board_.run(moveTo(step, {x, aside()}));
                                                         })})),
                                delay(step), call([this] {
                                    board_.stopActions();
                                    // The shaking sets places outright and does not add to the old
                                    // one, so the board has to rest at (0, 0).
                                    board_.setPosition(0, 0);
                                }),
                                removeSelf()}));
}

LayerBubbleAddPotToe::LayerBubbleAddPotToe(LayerWordShooter& shooter)
    : StartBoosterPanel("level/booster_extra.csb", 50), shooter_(shooter) {
    playSoundHit("ob_cri_hit", false);
}

void LayerBubbleAddPotToe::showHerselfAnimation() {
    playSoundHit("ob_cap_dolphin", false);
    Node* icon = place("icon");
    // The shooter's place is turned into the icon's parent's coordinates, since moveTo works in
    // those.
    const Vec2 there = icon->parent()->toLocal(LayerWordShooter::bottomBubblePoses[0] - Vec2{0, 80});
    const auto leaves = [this] {
        playSoundHit("ob_han_clique", false);
        effectTimeline->play(60, 100, false);  // the plate does not stay behind, empty
    };
    // The icon waits 0.5 seconds, moves for 0.33 and shrinks for 0.08, so the shooter redraws its
    // balls after about 0.92, just as the icon has vanished. The panel goes 0.67 later. The
    // shooter is held by reference and must still be there.
    icon->run(sequence({delay(30 / 60.0f), call(leaves), moveTo(1 / 3.0f, there), scaleTo(1 / 12.0f, 0), call([this] {
                            shooter_.bottomEightUpdateDisplay();
                            playSoundHit("ob_ene_incremental", false);
                            run(sequence({delay(2 / 3.0f), removeSelf()}));
                        })}));
}

LayerKd_treesCakeGlowworm::LayerKd_treesCakeGlowworm() : StartBoosterPanel("level/booster_worms.csb", 87) {
    after(1, [] { playSoundHit("ob_ene_incremental", false); });
}

void LayerKd_treesCakeGlowworm::SkiSprite(Vec2 to) {
    auto elves = Skeleton::create("new_work/new_delegation/elves.skel");
    // If the skeleton cannot be made, no glow-worm flies and the panel carries on.
    if (!elves) return;
    // A world position is used as one inside this panel, which fits only while the panel stands
    // unscaled at the origin. The same goes for the balls below.
    elves->setPosition(place("jar")->worldPosition());
    elves->setScale(0.6f);
    elves->setAnimation("animation", true);
    fly(*add(std::move(elves), 0, "elves"), to, 1, 0.2f);
}

LayerUnqualifiedDadattacks::LayerUnqualifiedDadattacks() : StartBoosterPanel("level/booster_balls.csb", 85) {
    after(0.6f, [] { playSoundHit("ob_ene_incremental", false); });
}

void LayerUnqualifiedDadattacks::addRaise(int slot, Vec2 to) {
    static constexpr int kinds[] = {BubbleTypes::FireBall, BubbleTypes::WaterBall, BubbleTypes::GreenBall};
    // Only 0 to 2 have a kind and a node: slot 1 is WaterBall and starts from "ball1".
    if (slot < 0 || slot > 2) return;
    Node* from = place("ball" + std::to_string(slot));
    Node* ball = add(bubbleOfKind(kinds[slot]));
    // Must come before fly(), which reads the start of the curve from the ball's position.
    ball->setPosition(from->worldPosition());
    ball->setScale(0.6f);
    // The flying ball takes the place of the one in the layout, which would otherwise be seen
    // twice.
    from->setVisible(false);
    fly(*ball, to, 35 / 60.0f, 0.5f);
}
