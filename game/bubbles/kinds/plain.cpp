// Plain bubbles, and nothing.
#include "game/bubbles/kinds/themes.h"
#include "game/bubbles/normal.h"

namespace {

using T = BubbleTypes;

// Blank and FrostBlank make the class of Normal too, with their own type, so they can become plain
// bubbles without being replaced.
constexpr Kind kRows[] = {
    {
        .type = T::Empty,
        .make = []() -> Kind::Bubble::Ptr { return std::make_unique<SubtypeBubbleEmpty>(); },
        .order = 0,
        .free = true,
        .landing = true,
    },
    {
        // Their many codes stand with the factories.
        .type = T::Normal,
        .make = []() -> Kind::Bubble::Ptr { return std::make_unique<DepartmentBubbleNormal>(); },
        .order = 0,
        .coloured = true,
        .goal = true,
    },
};

}  // namespace

// Declared extern in themes.h; without that include the constant would stay private to its file.
const std::span<const Kind> kPlainKinds = kRows;
