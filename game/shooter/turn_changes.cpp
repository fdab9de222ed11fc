// What changes on the board at the end of each turn, kind by kind.
#include "game/shooter/shooter.h"

#include "engine/chance.h"
#include "game/bubbles/kinds.h"
#include "game/shell/sound.h"

#include <algorithm>
#include <set>
#include <string>

using namespace engine;

namespace {

// The same for what lies on a bubble.
void changeWorn(LayerWordShooter& shooter, RelaxBubbleWhen& bubble) {
    using I = BubbleItems;
    if (bubble.items[I::PandaBall]) bubble.openFinalizationChange();
    const int fromBelow = shooter.filledRows - bubble.row;
    // With filledRows 20 and a limit of 10, row 9 gives 11 and still changes, while row 8 gives 12
    // and is left alone. The monster and the water below need one row less, so row 10 or lower.
    if (fromBelow <= shooter.visibleRowLimit + 1) {
        bubble.ghostWeigh();
        if (bubble.plusMinusValue != 0) {
            const int shots = chance::rand() % 3 + 1;
            // Gives 1 to 3 with either sign at even odds, never 0, so a bubble with such a value
            // keeps having one.
            bubble.plusMinusValue = chance::rand() % 100 <= 49 ? -shots : shots;
            bubble.ScheduleDisplay();
        }
    }
    if (shooter.goalReached || fromBelow > shooter.visibleRowLimit + 1) return;
    if (bubble.items[I::SnowMonster] && shooter.landing.removedThisTurn == 0 && fromBelow <= shooter.visibleRowLimit)
        shooter.PodFrogIceMove({bubble.col, bubble.row});
    if (bubble.items[I::Water] && bubble.waterHead && shooter.landing.removedThisTurn == 0 &&
        fromBelow <= shooter.visibleRowLimit)
        shooter.plateSearchingWaterExpand({bubble.col, bubble.row});
    if (bubble.items[I::Octopus]) shooter.plateFrogPartnerMove({bubble.col, bubble.row});
}

}  // namespace

void LayerWordShooter::RailCheckArrowBubbles() {
    // A set, so that a sound shared by many bubbles plays once for the whole pass.
    std::set<std::string> heard;
    const int first = std::min(filledRows, rowCount - 1);
    for (int row = first; row >= 0; --row)
        for (int col = 0; col < colCount; ++col) {
            RelaxBubbleWhen& bubble = *AiBubble({col, row});
            changeWorn(*this, bubble);
            const Kind::Turned& turned = kindOf(bubble).turned;
            const bool near = first - row < visibleRowLimit + 2;
            if (near && bubble.ghostState > 0) heard.insert("ob_xml_syntax");
            // Bubbles farther up are skipped unless their kind asks to change everywhere; what
            // they wear has been dealt with already.
            if (!turned.change || (!near && !turned.everywhere)) continue;
            if (turned.change(*this, bubble) && turned.sound) heard.insert(turned.sound);
        }
    for (const std::string& sound : heard) playSoundHit(sound, false);
}
