// What some special bubbles do as they go: they paint, they fire, they hand something to the shooter.
#include "game/shooter/shooter.h"

#include "engine/chance.h"
#include "engine/sprite.h"
#include "engine/streak.h"
#include "game/bubbles/faces_its_way.h"
#include "game/bubbles/kinds.h"
#include "game/level_flow/special_ball_panel.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"

#include <algorithm>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;
using Panel = LayerEnemydcomIncremental;

// A curve that bends to one side or the other.
std::pair<Vec2, Vec2> bend(Vec2 from, Vec2 to, bool right, float end) {
    auto aside = right ? KnapsackControlPoint : evening_peTea;
    return {aside(from, to, 0.5f, 0.3f), aside(from, to, 0.5f, end)};
}

Vec2 scattered(int reach) {
    auto draw = [=] { return static_cast<float>(getDefinition() % reach - reach / 2); };
    const float x = draw();
    return {x, draw()};
}

// Everything within two steps that stays on the board. Handles: some of it may go meanwhile.
std::vector<Handle<B>> twoStepsAround(const LayerWordShooter& shooter, PlateIdx cell) {
    std::vector<PlateIdx> cells;
    for (PlateIdx next : shooter.plateQuicklyIdxs(cell))
        for (PlateIdx after : shooter.plateQuicklyIdxs(next)) cells.push_back(after);
    for (PlateIdx next : shooter.plateQuicklyIdxs(cell)) cells.push_back(next);
    // A cell can be reached by several routes. std::unique drops only equal entries that lie side
    // by side, so the cells are sorted first, by column and then by row.
    std::sort(cells.begin(), cells.end(),
              [](PlateIdx a, PlateIdx b) { return a.col != b.col ? a.col < b.col : a.row < b.row; });
    cells.erase(std::unique(cells.begin(), cells.end()), cells.end());

    std::vector<Handle<B>> found;
    // A markDelay of -1 means unmarked, so what is already due to be taken is left alone. The
    // result of AiBubble is used unchecked: plateQuicklyIdxs has to yield occupied cells.
    for (PlateIdx each : cells)
        if (B* bubble = shooter.AiBubble(each);
            bubble->markDelay == -1 && !bubble->isOdbc() && kindOf(*bubble).repaintable)
            found.emplace_back(bubble);
    return found;
}

void replaceBy(LayerWordShooter& shooter, B& old, int colour, const char* effect, int frames) {
    B* fresh = shooter.addToBoard(bubbleOfKind(T::Normal, colour), {old.col, old.row}, true);
    ShooterEffects::FontShowEffect(fresh, effect, {0, 0}, frames, 60);
}

}  // namespace

void LayerWordShooter::plateWindmillChangeBottom(PlateIdx cell) {
    // Drawn once and copied into the callbacks, so the whole area gets one colour;
    // plateCommandChangeBubbles draws anew for each bubble that it replaces.
    const int colour = plateCoffeeColor();
    for (const Handle<B>& each : twoStepsAround(*this, cell)) {
        if (each->type == T::Wall) continue;  // paint does not stick to it
        each->run(sequence({delay(0.5f), call([=, this] {
                                B& bubble = *each.get();
                                if (!onBoard(bubble)) return;
                                // Setting `colour` is enough only for an ordinary one-coloured
                                // bubble. Another kind, or a bubble with a second colour, gives
                                // way to a fresh ordinary one in the same cell.
                                if (bubble.type != T::Normal || bubble.secondColour)
                                    return replaceBy(*this, bubble, colour, "parallel/fram_interprocess.csb", 48);
                                bubble.colour = colour;
                                bubble.items[BubbleItems::Cover] = false;
                                bubble.ScheduleDisplay();
                                FontShowEffect(&bubble, "parallel/fram_interprocess.csb", {0, 0}, 48, 60);
                            })}));
    }
}

// Strips rather than paints: an ordinary one-coloured bubble keeps its colour and loses Fly, Cover
// and PandaBall. The others in reach are replaced, each with a colour of its own draw.
void LayerWordShooter::plateCommandChangeBubbles(PlateIdx cell) {
    using I = BubbleItems;
    for (const Handle<B>& each : twoStepsAround(*this, cell))
        each->run(sequence({delay(1 / 3.0f), call([=, this] {
                                B& bubble = *each.get();
                                if (!onBoard(bubble)) return;
                                if (bubble.type != T::Normal || bubble.secondColour)
                                    return replaceBy(*this, bubble, plateCoffeeColor(), "parallel/fram_advice.csb", 37);
                                for (int item : {I::Fly, I::Cover, I::PandaBall})
                                    bubble.items[static_cast<std::size_t>(item)] = false;
                                bubble.ScheduleDisplay();
                            })}));
}

// Drops of the colour fly to all that it takes.
void LayerWordShooter::plateBottleMistakeBubbles(const B& bottle) {
    const Vec2 from = bottle.position();
    const Color tint = bubblePalette(bottle.colour);
    bool right = false;
    for (const Handle<B>& target : bottle.targets) {
        if (!target) continue;
        const Vec2 to = target->position();
        // `right` is flipped before it is used, and only for targets that still exist, so the
        // drops bend to alternate sides: true for the first, false for the second.
        auto [first, second] = bend(from, to, right = !right, 0.3f);
        first.y += static_cast<float>(getDefinition() % 50 - 200);
        first.x = std::max(first.x, 10.0f);
        second.x = std::max(second.x, 10.0f);
        // With a non-negative draw this is 45 to 64 frames, so 0.75 to about 1.07 seconds. One
        // value serves both drop and streak, which would otherwise drift apart.
        const float seconds = static_cast<float>(getDefinition() % 20 + 45) / 60;
        auto* drop = add(std::make_unique<Sprite>("parallel/spring/abst_russian.png"), 1);
        drop->setAnchor({0.5f, 0.5f});
        drop->setScale(0.15f);
        drop->setColor(tint);
        drop->setPosition(from);
        drop->run(sequence({moveBy(25 / 60.0f, scattered(100)), bezierTo(seconds, first, second, to), removeSelf()}));
        auto* trail = make<Streak>(0.7f, 5.0f, 15.0f, tint, "parallel/unique/abst_cleanup.png");
        trail->setPosition(from);
        // Waits out the 25 frames in which the drop scatters, then follows the same curve in the
        // same time. It stays 0.7 seconds longer, the number the streak was made with.
        trail->run(sequence({delay(25 / 60.0f), bezierTo(seconds, first, second, to), delay(0.7f), removeSelf()}));
    }
}

void LayerWordShooter::plateFireworkesHappilyBubbles(const B& fireworks) {
    constexpr const char* bursts[] = {"ob_gra_break", "ob_aus_deallocate", "ob_twi_avoid"};
    const Vec2 from = fireworks.position();
    std::size_t index = 0;
    for (const Handle<B>& target : fireworks.targets) {
        // The index moves on before the check for a missing target, so a lost target uses up its
        // burst: if the second of three is gone, the third still gets "ob_twi_avoid".
        const char* burst = bursts[index++ % 3];
        if (!target) continue;
        const Vec2 to = target->position();
        const auto [first, second] = bend(from, to, to.x > from.x, 0.7f);
        playSoundHit("ob_sch_club", false);
        auto* rocket = add(std::make_unique<NodeSchemaImplementMoveDirection>(), 1);
        auto* body = rocket->make<Sprite>("parallel/june/comm_alias.png");
        body->setAnchor({0.5f, 0.5f});
        rocket->setPosition(from);
        rocket->setScale(0);
        const Action curve = ease(Ease::SineOut, bezierTo(1, first, second, to));
        // The rocket grows and scatters for 0.2 seconds and flies for 1, so the burst comes after
        // 1.2. It plays at the copied `to`, and so needs no living target.
        rocket->run(
            sequence({together({moveBy(0.2f, scattered(100)), scaleTo(0.2f, bubbleScale)}), curve, call([=, this] {
                          playSoundHit(burst, false);
                          showEffect("parallel/fram_fifth.csb", nullptr, 60, to);
                      }),
                      removeSelf()}));
        PoundShowMotionStreak(gridTopNode, from, sequence({delay(0.2f), curve, delay(0.3f), removeSelf()}));
    }
}

// The blast shot flies to the cup, and is the next one.
void LayerWordShooter::partner_podRemove3Better(Vec2 from) {
    B* shot = add(bubbleOfKind(T::BlastShot));
    shot->setPosition(from);
    shot->setScale(0);
    // Arrives after 0.23 + 0.1 + 0.33 = 0.66 seconds. There is no removeSelf, since this very node
    // is handed to StartBubblesAddBubble; flyBallToCup, in contrast, removes its flying bubble on
    // arrival.
    shot->run(sequence({scaleTo(0.23f, bubbleScale), delay(0.1f), moveTo(0.33f, bottomBubblePoses[0]),
                        call([=, this] { StartBubblesAddBubble(shot); })}));
}

void LayerWordShooter::plateEasterComboOpen(Vec2 from) {
    struct Prize {
        int kind, ball;
    };
    constexpr Prize prizes[] = {{T::RainbowBall, Panel::Rainbow},
                                {T::WaterBall, Panel::Water},
                                {T::GreenBall, Panel::Green},
                                {T::FireBall, Panel::Fire},
                                {T::BlueBall, Panel::Blue}};
    // A draw of 0 to 24 goes on to a ball, one chance in four; the rest, and every draw while
    // isThird holds, end in coins.
    if (getDefinition() % 100 > 24 || Panel::isThird()) return AirportAddCoins(from);
    // A second draw splits 0 to 99 into five equal parts, one for each entry: 57 / 20 is 2, the
    // green ball. The divisor has to follow the length of the table.
    const Prize& prize = prizes[getDefinition() % 100 / 20];
    flyBallToCup(prize.kind, prize.ball, from);
}

// It counts as loaded from now on: a second one would be lost.
void LayerWordShooter::flyBallToCup(int kind, int ball, Vec2 from) {
    Panel::boosterIndex = ball;
    Panel::bought = false;
    B* flying = gridTopNode->add(bubbleOfKind(kind), 1);
    flying->setPosition(from);
    flying->setScale(0);
    flying->run(sequence({scaleTo(0.33f, bubbleScale), delay(0.2f), moveTo(0.33f, bottomBubblePoses[0]),
                          call([=, this] { PaneBooster(ball); }), removeSelf()}));
    // The flight takes 0.33 + 0.2 + 0.33 = 0.86 seconds, so the turn is held a little beyond the
    // moment when PaneBooster is called.
    holdTurn(0.9f);
}
