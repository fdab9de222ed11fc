// Bosses and what belongs to them. They hold themselves, no shot takes them, and they stay when all else falls.
#include "game/bubbles/kinds/themes.h"
#include "game/bubbles/skull_boss.h"

namespace {

using T = BubbleTypes;

template <class Made>
RelaxBubbleWhen::Ptr make() {
    return std::make_unique<Made>();
}

constexpr Kind kRows[] = {
    {
        .type = T::Boss,
        .look = {"new_work/new_farmland/villain.skel", "idle"},
        .make = make<ThoughBubbleFeedbackDefeat>,
        .above = 9,
        .record = true,
        .removable = false,
        .hold = Hold::Itself,
        .repaintable = false,
        .remains = true,
    },
    {
        .type = T::BossBody,  // the cells that the boss covers
        .record = true,
        .removable = false,
        .hold = Hold::Itself,
        .repaintable = false,
        .remains = true,
    },
    {
        .type = T::Skull,
        .look = {"new_work/new_farmland/skull.skel", "skull_idle"},
        .make = make<metalToDelegationSolve>,
        .record = true,
        .removable = false,
        .hold = Hold::Itself,
        .repaintable = false,
        .remains = true,
    },
    {
        .type = T::Villain,  // in the middle of a wheel
        .look = {"new_work/new_gatekeeper/villain.skel", "idle"},
        .order = 8,
        .record = true,
        .removable = false,
        .hold = Hold::Itself,
        .repaintable = false,
        .remains = true,
    },
};

}  // namespace

const std::span<const Kind> kBossKinds = kRows;
