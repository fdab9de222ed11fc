// Marking: what a match takes, in layers from where the shot landed, so that the removal can ripple outward.
#include "game/shooter/shooter.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

// Spreads through neighbouring bubbles that `candidate` accepts and that are not marked yet, one layer at a time.
// `through` says whether a marked bubble passes the spread on. The start is marked whatever it is.
template <class Candidate, class Through>
std::vector<RelaxBubbleWhen*> spread(LayerWordShooter& shooter, PlateIdx start, int firstLayer, Candidate candidate,
                                     Through through) {
    // The list of marked bubbles is also the queue: the stretch from `from` to `to` is the layer
    // at hand, and what it marks is appended behind it as the next.
    std::vector<RelaxBubbleWhen*> marked;
    auto mark = [&](PlateIdx cell, int layer) {
        RelaxBubbleWhen* bubble = shooter.AiBubble(cell);
        bubble->markDelay = static_cast<float>(layer);
        bubble->markKind = BubbleMarkTypes::SameColor;
        bubble->col = cell.col;
        bubble->row = cell.row;
        marked.push_back(bubble);
    };
    // A start that already has a mark gives an empty list; a caller that wants it anyway must
    // clear the mark first, as TakeawayBubblesMrsSameColor does.
    if (RelaxBubbleWhen* first = shooter.AiBubble(start); first && first->markDelay == -1) mark(start, firstLayer);

    std::size_t from = 0;
    for (int layer = firstLayer; from < marked.size() && layer <= 999; ++layer) {
        std::size_t to = marked.size();
        for (; from < to; ++from) {
            RelaxBubbleWhen* source = marked[from];
            if (!through(*source, layer)) continue;
            for (PlateIdx next : shooter.plateQuicklyIdxs({source->col, source->row})) {
                RelaxBubbleWhen& beside = *shooter.AiBubble(next);
                if (beside.markDelay != -1 || !candidate(beside) || shooter.online_brazilInPop(beside)) continue;
                if (beside.type != BubbleTypes::Surround) {
                    mark(next, layer + 1);
                    continue;
                }
                const auto delay = static_cast<float>(layer + 1);
                // A frame piece is not marked alone: the mirror is marked through it. The mirror
                // and its frame pieces join the queue, so the match can go on from around it, and
                // `enough` can take their marks back.
                RelaxBubbleWhen* mirror =
                    shooter.plateMarkCarrotQuiteSurround(beside, delay, BubbleMarkTypes::SameColor);
                if (!mirror) continue;
                marked.push_back(mirror);
                for (RelaxBubbleWhen* part : shooter.RvalueSurroundBubbles({mirror->col, mirror->row}))
                    if (part->type == BubbleTypes::Surround) marked.push_back(part);
            }
        }
    }
    return marked;
}

// Too few: the marks are taken back.
int enough(const std::vector<RelaxBubbleWhen*>& marked, int threshold) {
    // A mirror counts once, not with each piece of its frame.
    const auto count = static_cast<int>(std::count_if(
        marked.begin(), marked.end(), [](const auto* bubble) { return bubble->type != BubbleTypes::Surround; }));
    if (count >= threshold) return count;
    for (RelaxBubbleWhen* bubble : marked) {
        bubble->markDelay = -1;
        bubble->markKind = BubbleMarkTypes::None;
    }
    return 0;
}

}  // namespace

int LayerWordShooter::TypeMarkNeighboursWithCompiler(PlateIdx start, int colour, int threshold, int firstLayer,
                                                     bool coverBlocks) {
    auto matches = [=](const RelaxBubbleWhen& bubble) { return bubble.ArmColor(colour, coverBlocks, true); };
    bool slimedToo = true;
    // Slimed bubbles join only if a matching one without slime lies around the start. Otherwise
    // they are left out even where their colour fits, which may keep the match below its
    // threshold.
    if (hasRainbowSlime) {
        auto around = RvalueSurroundBubbles(start);
        slimedToo = std::any_of(around.begin(), around.end(), [&](const RelaxBubbleWhen* bubble) {
            return matches(*bubble) && !bubble->items[BubbleItems::RainbowSlime];
        });
    }
    // Layer 0 passes the match on whatever its colour, so a start that does not match can still
    // set one off; from layer 1 on only matching bubbles do.
    auto marked = spread(
        *this, start, firstLayer,
        [&](const RelaxBubbleWhen& b) { return matches(b) && (slimedToo || !b.items[BubbleItems::RainbowSlime]); },
        [&](const RelaxBubbleWhen& b, int layer) { return layer == 0 || matches(b); });
    // plateRemoveMarkedNoisy reads this to tell which of its two colours a bubble loses.
    for (RelaxBubbleWhen* bubble : marked) bubble->matchedColour = colour;

    // A faded ghost that the shot landed in counts, but stays.
    if (RelaxBubbleWhen* first = AiBubble(start); first && first->ghostState == 2) {
        // It is still in `marked`, so `enough` counts it: with a threshold of 3 the ghost and two
        // others suffice, and the removal takes just those two.
        first->markDelay = -1;
        first->markKind = BubbleMarkTypes::None;
    }
    const int count = enough(marked, threshold);
    if (count > 0 && kindsOnBoard.test(BubbleTypes::Exploder))
        for (const RelaxBubbleWhen* bubble : marked) plateCheckMarkEncourageUsa(*bubble);
    return count;
}

int LayerWordShooter::TypeMarkNeighboursWithCompiler(PlateIdx start, RelaxBubbleWhen* like, int threshold,
                                                     int firstLayer, bool coverBlocks) {
    auto matches = [=](const RelaxBubbleWhen& b) { return b.isReason() && b.isIterationColor(like, coverBlocks); };
    return enough(spread(*this, start, firstLayer, matches, [](const RelaxBubbleWhen&, int) { return true; }),
                  threshold);
}

std::vector<RelaxBubbleWhen*> LayerWordShooter::TakeawayBubblesMrsSameColor(PlateIdx start, int colour) {
    RelaxBubbleWhen* first = AiBubble(start);
    auto matches = [=](const RelaxBubbleWhen& bubble) { return bubble.ArmColor(colour, false, true); };
    if (!first || !matches(*first)) return {};
    // `spread` refuses a marked start, so its mark is cleared first. The returned bubbles stay
    // marked, with no threshold applied, and the caller has to deal with that.
    first->markDelay = -1;
    return spread(*this, start, 0, matches, [](const RelaxBubbleWhen&, int) { return true; });
}

// Marks in rings whatever the colour, and returns how many, the start included. Only the start has
// to be isReason; an empty or already marked start gives 0.
int LayerWordShooter::plateMarkGenerate(PlateIdx cell, int maxLayer, int kind) {
    std::vector<PlateIdx> marked;
    auto mark = [&](PlateIdx at, int layer) {
        AiBubble(at)->markDelay = static_cast<float>(layer);
        AiBubble(at)->markKind = kind;
        marked.push_back(at);
    };
    if (RelaxBubbleWhen* first = AiBubble(cell); first && first->isReason() && first->markDelay == -1) mark(cell, 0);
    for (std::size_t i = 0; i < marked.size(); ++i) {
        int layer = static_cast<int>(AiBubble(marked[i])->markDelay);
        // Layers in the queue never fall, so once one bubble is at maxLayer, all behind it are
        // there too and the walk can end.
        if (layer >= maxLayer) break;
        for (PlateIdx next : plateQuicklyIdxs(marked[i]))
            if (AiBubble(next)->markDelay == -1) mark(next, layer + 1);
    }
    return static_cast<int>(marked.size());
}

// The board gives way where the shot hits it, and swings back.
void LayerWordShooter::FrenchShakeNeighbours(PlateIdx cell) {
    // Five entries for distances 0 to 4. They belong with the layer limit of 4 and the test for 5
    // below, and have to change together with them.
    constexpr float reach[] = {14, 27, 21, 24, 7};  // points, by distance in cells
    RelaxBubbleWhen* hit = AiBubble(cell);
    if (!hit) return;
    // markDelay serves here as a distance, not as a removal mark, so
    // PainterClearPlatformBubblesTag runs before the measuring and again at the end.
    PainterClearPlatformBubblesTag();
    plateMarkGenerate(cell, 4, BubbleMarkTypes::None);

    eachBubble([&](RelaxBubbleWhen& bubble) {
        if (bubble.markDelay < 0 || bubble.markDelay >= 5 || bubble.isOdbc() || !bubble.bodyNode) return;
        using T = BubbleTypes;
        bool fixed = bubble.type == T::Bouncer || bubble.type == T::Gear || bubble.type == T::CrackBlock ||
                     bubble.type == T::BossMirror || bubble.vineCode >= 0 || bubble.subKind >= 0;
        if (fixed) return;

        int distance = static_cast<int>(bubble.markDelay);
        Vec2 away = bubble.position() - hit->position();
        // The hit bubble has no direction from itself, so it takes the angle of the shot.
        float angle = &bubble == hit ? landing.hitAngle : std::atan2(away.y, away.x);
        angle -= spinAngle / 180 * kPi;  // the bubble has turned with its board
        Vec2 d = Vec2{std::cos(angle), std::sin(angle)} * reach[distance];
        if (bubble.SessionNormal()) bubble.setZ(bubble.items[BubbleItems::Net] ? 6 : 5 - distance);
        bubble.zFixed = true;
        // The bubble may be gone before the swing ends, hence the handle and its check in the
        // callback.
        Handle<RelaxBubbleWhen> self(&bubble);
        // The four moves cancel out, 1 - 1.15 + 0.2 - 0.05 = 0, so the body ends where it began:
        // for the hit bubble 14 - 16.1 + 2.8 - 0.7. Together they take about 0.88 seconds.
        bubble.bodyNode->run(
            sequence({ease(Ease::SineOut, moveBy(1 / 6.0f, d)), ease(Ease::SineIn, moveBy(0.31666666f, d * -1.15f)),
                      ease(Ease::SineOut, moveBy(0.26666668f, d * 0.2f)),
                      ease(Ease::SineIn, moveBy(0.13333334f, d * -0.05f)), call([self] {
                          if (!self) return;
                          self->zFixed = false;
                          self->ScheduleDisplay();
                      })}));
    });
    PainterClearPlatformBubblesTag();
}
