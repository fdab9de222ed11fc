// Glow-worms that popped bubbles set free. They wait until the turn has settled; then each flies to a bubble and takes
// it with all of its colour around it.
#include "game/shooter/shooter.h"

#include "engine/chance.h"
#include "engine/skeleton.h"
#include "game/bubbles/skull_boss.h"
#include "game/level_flow/hud.h"
#include "game/shell/sound.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;

constexpr char kWorm[] = "new_work/new_delegation/elves.skel";

// The count stops at 0, so two worms that reach a boss with one life left leave 0 and not -1. No
// win is declared here: the boss goal in goals.cpp reads bossLife when plateGirl next surveys the
// board.
void hurt(ThoughBubbleFeedbackDefeat& boss, LayerWordShooter& shooter) {
    playSoundHit("ob_con_parentparents", false);
    shooter.bossLife = std::max(0, shooter.bossLife - 1);
    shooter.hud->setTargetPool(shooter.bossLife);
    boss.CharacterHit();
}

}  // namespace

void LayerWordShooter::plateGlobeGlowworm(Vec2 from) {
    playSoundHit("ob_bit_add_in", false);
    auto made = Skeleton::create(kWorm);
    if (!made) return;
    Skeleton* worm = gridTopNode->add(std::move(made));
    // The node tree owns the worm; this list keeps a Handle, which AlignCheckGlowworms tests
    // before it sends the worm off.
    glowworms.emplace_back(worm);
    worm->setTimeScale(2);
    worm->setPosition(from);
    worm->setScale(0.8f * bubbleScale);
    worm->setAnimation("3_hit", false);
    // A draw of 0 gives 120 and a draw of 239 gives -119, so worms scatter to both sides and up or
    // down.
    auto aside = [] { return static_cast<float>(120 - getDefinition() % 240); };
    const float x = aside();
    worm->run(sequence({moveBy(0.25f, {x, aside()}), callWithNode([this](Node& free) {
                            auto& self = static_cast<Skeleton&>(free);
                            self.setTimeScale(1);
                            self.setAnimation("animation", true);
                            if (auto* boss = skullBoss()) boss->showMember();
                        })}));
}

namespace {

// A water ball on the board draws them all; else each takes a plain bubble that can be seen.
B* targetOfGlowworm(LayerWordShooter& shooter) {
    // With a boss in play, all worms of the turn get the same target, as nothing marks it as
    // taken.
    if (B* boss = shooter.skullBoss()) return boss;
    // Rows are searched from the lowest up, and the first water ball found decides: if it is out
    // of sight or already marked, the worm gets a plain bubble instead.
    for (int row = shooter.filledRows; row-- > 0;)
        for (B* bubble : shooter.grid[static_cast<std::size_t>(row)]) {
            if (bubble->type != T::WaterBall) continue;
            if (shooter.filledRows - row <= shooter.visibleRowLimit && bubble->markDelay == -1) return bubble;
            return shooter.plateTelephoneNormalBubble(true);
        }
    return shooter.plateTelephoneNormalBubble(true);
}

}  // namespace

void LayerWordShooter::AlignCheckGlowworms() {
    PainterClearPlatformBubblesTag();
    std::vector<PlateIdx> targets;
    // The exchange empties the member before the loop, so no worm is sent twice.
    for (const Handle<Skeleton>& worm : std::exchange(glowworms, {})) {
        if (!worm) continue;
        B* target = targetOfGlowworm(*this);
        if (!target) {
            worm->remove();
            continue;
        }
        // The cell is kept, not the bubble, because the bubble may be gone when the delayed step
        // below looks again.
        targets.push_back({target->col, target->row});
        // A worm may still be in its opening move; left running, that would pull against the new
        // flight and switch the animation back.
        worm->stopActions();
        // The flight takes 15 to 24 sixtieths of a second, at most 0.4. The 0.53 seconds given to
        // continueTurn are longer, so the worms have landed before their bubbles go.
        worm->run(sequence({moveTo(static_cast<float>(chance::rand() % 10 + 15) / 60, target->position()),
                            callWithNode([this](Node& there) {
                                static_cast<Skeleton&>(there).setAnimation("4_last", true);
                                playSoundHit("ob_imp_schema", false);
                                if (auto* boss = skullBoss()) hurt(*boss, *this);
                            }),
                            delay(0.46666f), removeSelf()}));
    }
    PainterClearPlatformBubblesTag();
    if (targets.empty()) return exactly_semaphoresMoveCanoeRightResolution();
    continueTurn(1 / 3.0f + 0.2f, [this, targets] {
        if (goalReached) return;
        // A boss has already lost a life at each landing, so there are no bubbles to take.
        if (skullBoss()) return exactly_semaphoresMoveCanoeRightResolution();
        for (PlateIdx cell : targets) {
            B* bubble = AiBubble(cell);
            // An earlier worm may have cleared this cell along with its own colour.
            if (!bubble || bubble->isOdbc() || travel_guiGrand(cell).y <= 0) continue;
            if (bubble->type == T::WaterBall)
                plateSemaphoreExactlyMarkLine(cell, 0);
            else
                TakeawayBubblesMrsSameColor(cell, bubble->color());
        }
        plateRemoveWormBubbles(true);
        PainterClearPlatformBubblesTag();
    });
}

// Tries up to 500 random patches of 5 by 5 cells and marks what it picks. If none fits, it takes
// the lowest Normal bubble whatever its overlays, and returns null when there is none.
B* LayerWordShooter::plateTelephoneNormalBubble(bool preferVisible, bool heldByOthers) {
    const int filled = FullGetUncheckedLineCount();
    auto pick = [](B* bubble) {
        bubble->markDelay = -2;  // nobody else takes it
        return bubble;
    };
    for (int draw = 0; draw < 500; ++draw) {
        const int a = getDefinition() % colCount, b = getDefinition() % rowCount;
        for (int i = 0; i < 25; ++i) {
            // The patch wraps round the edges: with 11 columns, a = 9 and i = 12 give column (9 +
            // 2) % 11 = 0.
            const PlateIdx cell{(a + i / 5) % colCount, (b + i % 5) % rowCount};
            B* bubble = inPlay(cell);
            if (!bubble || !markable(*bubble) || bubble->items[BubbleItems::Ice] || !bubble->canUmlTickect()) continue;
            if (!bubble->SessionNormal() && bubble->type != T::DualColor) continue;
            if (heldByOthers && (staysInAir(*bubble) || bubble->items[BubbleItems::Net])) continue;
            // With 14 filled rows and a limit of 10, rows from 5 on count as visible. The last 49
            // draws accept hidden rows too.
            if (!preferVisible || draw > 450 || cell.row > filled - visibleRowLimit) return pick(bubble);
        }
    }
    for (int row = filled; row-- > 0;)
        for (B* bubble : grid[static_cast<std::size_t>(row)])
            if (bubble->type == T::Normal) return bubble;
    return nullptr;
}
