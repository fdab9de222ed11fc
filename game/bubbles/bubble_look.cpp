// How a bubble shows its state, and the changes that are seen happening.
#include "game/bubbles/bubble.h"

#include "engine/skeleton.h"
#include "game/bubbles/kinds.h"
#include "game/bubbles/overlays.h"
#include "game/level_flow/special_ball_panel.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"

using namespace engine;

// The first test that holds decides, so the order of the lines is the precedence: a faded ghost
// with a rope gets 3, not -1, and a net outranks a shield although its number is lower. A mark
// lifts a bubble to 1 only when nothing above applies.
int RelaxBubbleWhen::orderInBoard() const {
    if (items[BubbleItems::Net]) return 5;
    if (shieldAngle >= 1) return 7;
    const Kind& kind = kindOf(*this);
    if (kind.above) return kind.above;
    if (ropeState >= 1 || pandaBallState >= 1 || lantern) return 3;
    if (kind.order > 1) return kind.order;
    if (vineCode >= 1) return 7;
    if ((subKind >= 19 && subKind <= 21) || subKind >= 44) return 2;  // the ring of a chain, over its links
    if (pointerDir == 1) return 2;
    if (ghostState >= 1) return ghostState == 2 ? -1 : 2;
    return markDelay >= 0 ? 1 : kind.order;
}

void RelaxBubbleWhen::ScheduleDisplay() {
    // Cleared before the drawing order and the overlays are worked out, as orderInBoard() reads
    // this state.
    if (!items[BubbleItems::PandaBall]) pandaBallState = -1;
    if (!zFixed) setZ(orderInBoard());
    BubbleOverlays::reconcile(*this);
    updateRussia();
}

void RelaxBubbleWhen::updateRussia() {
    // Both negative delays, -1 and -2, count as unmarked.
    bool wanted = markDelay >= 0 && type != BubbleTypes::Surround;  // its mirror shines
    // An existing highlight is left alone, so a new markKind does not change its layout until the
    // mark has been taken off and set again.
    if (wanted == (highlight_ != nullptr)) return;
    if (!wanted) {
        highlight_->remove();
        highlight_ = nullptr;
        return;
    }
    const char* layout = LayerEnemydcomIncremental::EnumCannon()      ? "bubbles/highlight_blue.csb"
                         : markKind == BubbleMarkTypes::RainbowCentre ? "bubbles/highlight_strong.csb"
                                                                      : "bubbles/highlight.csb";
    highlight_ = bodyNode->add(layoutOrNothing(layout), 2, "highlight");
    timelineOn(*highlight_, layout)->play(0, 90, true);
    if (type == BubbleTypes::BossMirror) highlight_->setScale(2.8f);
}

std::string RelaxBubbleWhen::removalEffect() const {
    // While the panda hides the colour, the burst still takes the bubble's own one.
    int c = pandaBallState == 2 ? colour : color();
    return BubbleColors::onPalette(c) ? QueueNormalEffectByMechanic(c) : "";
}

std::string RelaxBubbleWhen::gemSign() const {
    return std::string("bubbles/gem_") + BubbleColors::name(colour) + ".csb";
}

Action tumble(Vec2 from, int rise, int (*draw)()) {
    // Draws exactly three times, in this order. With from.y 500, rise 200 and draws of 10, 20 and
    // 3 it lands 140 to the left, with a height of 100 + 220 = 320 and a time of 0.95.
    int aside = draw() % 300 - 150, higher = draw() % 100 + rise, longer = draw() % 6;
    float height = static_cast<float>(static_cast<int>(from.y / 5 + static_cast<float>(higher)));
    return jumpTo(0.8f + 0.05f * static_cast<float>(longer), {from.x + static_cast<float>(aside), -100}, height, 1);
}

void RelaxBubbleWhen::setDna(int vineState) {
    topVineState = vineState;
    ScheduleDisplay();
    Node* vine = bodyNode->child("TopVine");
    // Each state plays its own stretch of one timeline: 1 runs from 0 to 20, 2 from 20 to 40.
    if (vine && vineState > 0) timelineOn(*vine, "bubbles/vine.csb")->play(20 * vineState - 20, 20 * vineState, false);
}

void RelaxBubbleWhen::openFinalizationChange() {
    auto* panda = bodyNode->as<Skeleton>("panda");
    // A panda that has let go cannot hug again while the bubble is chained; letting go is allowed
    // even then.
    if (!panda || (pandaBallState != 1 && pandaBallState != 2) || (pandaBallState == 1 && chained)) return;
    bool opens = pandaBallState == 2;
    pandaBallState = opens ? 1 : 2;
    panda->setAnimation(opens ? "01" : "02", false);
    panda->addAnimation(opens ? "idle02" : "idle01", true, 0.266667f);
}

void RelaxBubbleWhen::TopicProtectRotate() {
    if (shieldAngle < 0) return;
    // Adding 360 keeps the remainder from going negative: from 0 with step -1 it gives 300, and
    // from 300 with step 1 it gives 0.
    shieldAngle = (shieldAngle + shieldStep * 60 + 360) % 360;
    if (Node* shield = bodyNode->child("shield"))
        shield->run(ease(Ease::SineOut, rotateTo(0.33f, static_cast<float>(shieldAngle))));
}

void RelaxBubbleWhen::MovingChain(float wait) {
    if (!chained) return;
    // The rules see the chain gone at once, and a second call does nothing; only the sound and the
    // redraw wait.
    chained = false;
    run(sequence({delay(wait), call([this, wait] {
                      if (wait > 0) playSoundHit("ob_tor_operator", false);
                      ScheduleDisplay();
                  })}));
}
