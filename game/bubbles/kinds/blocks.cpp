// What only stands in the way.
#include "engine/sprite.h"
#include "game/bubbles/kinds/themes.h"
#include "game/shell/sound.h"

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;

// With shellHits at 2, the first pop lowers it to 1 and returns true, so the barrel stays. The
// next one finds 1 and returns false, and the barrel is taken with the effect and sound of its
// row.
bool loseShell(LayerWordShooter&, B& block, float) {
    if (block.shellHits <= 1) return false;
    playSoundHit("ob_nea_thanksgiving", false);
    --block.shellHits;
    // Redrawing calls the row's `show`, which changes the picture to the cracked barrel once
    // shellHits is 1.
    block.ScheduleDisplay();
    return true;
}

// Block has no `touched`, so a shot beside it gets the result 0 and does not take it along.
// SolidBlock also makes isReason answer false, through `removable`.
constexpr Kind kRows[] = {
    {
        .type = T::Block,
        .look = {"level/block.png"},
        .keywordLine = {{17}},
        .tagLine = {{10}},
        .record = true,
        .popped = {.effect = "bubbles/stone_breaks.csb", .frames = 32, .sound = "ob_rel_when"},
    },
    {
        .type = T::Breakable,
        .look = {"level/clay_ball.png"},
        .keywordLine = {{18}},
        .record = true,
        .touched = {1},
        .popped = {.effect = "parallel/fram_yet.csb", .sound = "ob_nea_thanksgiving"},
    },
    {
        .type = T::Spike,
        .look = {"level/spike_ball.png"},
        .keywordLine = {{109}},
        .tagLine = {{11}},
        .touched = {.result = -1, .stays = true},
        .popped = {.effect = "parallel/fram_shared.csb", .sound = "ob_dev_independent"},
    },
    {
        .type = T::SolidBlock,
        .look = {"level/iron_block.png"},
        .keywordLine = {{99}},
        .removable = false,
    },
    {
        .type = T::TwoHitBlock,
        .look = {"level/barrel.png"},
        .show =
            [](B& b, engine::Node& look) {
                // The cast is unchecked, so the look of this row must be a Sprite; a `look` of
                // another node class would break it.
                static_cast<engine::Sprite&>(look).setPicture(b.shellHits > 1 ? "level/barrel.png"
                                                                              : "level/barrel_cracked.png");
            },
        .keywordLine = {{110}},
        .touched = {-1},
        .popped = {.effect = "bubbles/barrel_breaks.csb", .sound = "ob_nea_thanksgiving", .stays = loseShell},
    },
};

}  // namespace

const std::span<const Kind> kBlockKinds = kRows;
