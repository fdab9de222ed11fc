// What nothing holds any more falls.
#include "game/shooter/shooter.h"

#include "engine/chance.h"
#include "engine/layout.h"
#include "engine/sprite.h"
#include "game/bubbles/kinds.h"
#include "game/level_flow/colour_meters.h"
#include "game/level_flow/hud.h"
#include "game/levels/current_level.h"
#include "game/shell/sound.h"
#include "game/shooter/octopus_boss.h"
#include "game/shooter/rim_wren.h"

#include <algorithm>

using namespace engine;

namespace {

// Whether a bubble hangs on its own, and may hold others. Cells in `gone` count as empty.
bool hangs(const LayerWordShooter& shooter, PlateIdx cell, const std::vector<char>& gone) {
    auto besideAnother = [&](auto sameAs) {
        const HexGrid::Cells around = shooter.plateQuicklyIdxs(cell);
        return std::any_of(around.begin(), around.end(), [&](PlateIdx next) {
            return !gone[shooter.indexOf(next)] && !shooter.AiBubble(next)->isOdbc() &&
                   !sameAs(*shooter.AiBubble(next));
        });
    };
    // A net holds its bubble; a lantern hangs on whatever is beside it, but not on other lanterns.
    const RelaxBubbleWhen* bubble = shooter.AiBubble(cell);
    if (cell.row == shooter.startLine || bubble->items[BubbleItems::Net]) return true;
    if (bubble->lantern) return besideAnother([](const RelaxBubbleWhen& other) { return other.lantern; });
    const Hold own = kindOf(*bubble).hold;
    if (own == Hold::Itself || own == Hold::Nothing) return own == Hold::Itself;
    return besideAnother(
        [&](auto& other) { return other.type == bubble->type || (own == Hold::WhatCanGo && !other.isReason()); });
}

}  // namespace

// For each cell whether its bubble hangs on the ceiling, directly or through others. Cells in `gone` count as empty.
std::vector<char> LayerWordShooter::heldFromAbove(const std::vector<char>& gone) const {
    std::vector<char> held(static_cast<std::size_t>(rowCount * colCount));
    std::vector<PlateIdx> open;
    auto hold = [&](PlateIdx cell) {
        std::size_t i = indexOf(cell);
        if (held[i] || gone[i] || AiBubble(cell)->isOdbc()) return;
        held[i] = 1;
        open.push_back(cell);
    };
    for (int row = 0; row < rowCount; ++row)  // balloons hang below the last filled one, too
        for (int col = 0; col < colCount; ++col) {
            const PlateIdx from{col, row};
            if (!held[indexOf(from)] && hangs(*this, from, gone)) hold(from);
            while (!open.empty()) {
                const PlateIdx cell = open.back();
                open.pop_back();
                for (PlateIdx next : plateQuicklyIdxs(cell)) hold(next);
            }
        }
    if (turning)  // a wheel throws off what is too far out
        eachBubble([&](const RelaxBubbleWhen& bubble) {
            const PlateIdx cell{bubble.col, bubble.row};
            if (held[indexOf(cell)] && thrownOff(cell)) held[indexOf(cell)] = 0;
        });
    return held;
}

// How many bubbles more hang on nothing when a group is gone; those of the group that did so before count against it.
// `held` is what hangs with the group. What it held was beside it: from there on others are looked for that hold it.
int LayerWordShooter::looseWithout(const std::vector<PlateIdx>& group, const std::vector<char>& gone,
                                   const std::vector<char>& held) const {
    std::vector<int> search(gone.size());  // by which one a cell was found
    std::vector<PlateIdx> open;
    int searches = 0;
    auto solid = [&](PlateIdx cell) { return !gone[indexOf(cell)] && !AiBubble(cell)->isOdbc(); };
    auto counted = [&](PlateIdx cell) { return cell.row < filledRows; };
    // All that hangs together with a cell; 0 when something holds it.
    auto looseFrom = [&](PlateIdx start) {
        int loose = 0;
        search[indexOf(start)] = ++searches;
        open.assign(1, start);
        while (!open.empty()) {
            const PlateIdx cell = open.back();
            open.pop_back();
            if (hangs(*this, cell, gone)) return 0;
            loose += counted(cell) && held[indexOf(cell)];
            for (Way way : {LowerLeft, LowerRight, Left, Right, UpperLeft, UpperRight}) {  // up first: the last goes on
                const PlateIdx next = step(cell, way);
                if (!plateIdxIsBackward(next) || !solid(next) || search[indexOf(next)] == searches) continue;
                if (search[indexOf(next)]) return 0;  // an earlier search would have found this cell if nothing held it
                search[indexOf(next)] = searches;
                open.push_back(next);
            }
        }
        return loose;
    };
    int loose = 0;
    for (PlateIdx cell : group) {
        loose -= counted(cell) && !held[indexOf(cell)];
        for (PlateIdx beside : plateQuicklyIdxs(cell))
            if (solid(beside) && !search[indexOf(beside)]) loose += looseFrom(beside);
    }
    return loose;
}

std::vector<RelaxBubbleWhen*> LayerWordShooter::previewRemoval(const AimPath& path) {
    PainterClearPlatformBubblesTag();
    markPreview(path);
    std::vector<char> gone(static_cast<std::size_t>(rowCount * colCount));
    bool any = false;
    eachBubble([&](RelaxBubbleWhen& bubble) {
        const bool marked = bubble.markDelay >= 0 && !bubble.isOdbc();
        gone[indexOf({bubble.col, bubble.row})] = marked;
        any = any || marked;
    });
    PainterClearPlatformBubblesTag();
    if (!any) return {};
    const std::vector<char> held = heldFromAbove(gone);
    std::vector<RelaxBubbleWhen*> removed;
    eachBubble([&](RelaxBubbleWhen& bubble) {
        const std::size_t i = indexOf({bubble.col, bubble.row});
        if (!bubble.isOdbc() && !held[i] && (gone[i] || !staysInAir(bubble))) removed.push_back(&bubble);
    });
    return removed;
}

int LayerWordShooter::RealizeMarkAllStreetBubbles() {
    std::vector<char> held = heldFromAbove(std::vector<char>(static_cast<std::size_t>(rowCount * colCount)));
    int loose = 0;
    eachBubble([&](RelaxBubbleWhen& bubble) {
        bubble.linkState = held[indexOf({bubble.col, bubble.row})] ? 1 : -1;
        loose += bubble.linkState == -1 && !bubble.isOdbc();
    });
    return loose;
}

std::vector<RelaxBubbleWhen*> LayerWordShooter::looseBubbles() const {
    const std::vector<char> held = heldFromAbove(std::vector<char>(static_cast<std::size_t>(rowCount * colCount)));
    std::vector<RelaxBubbleWhen*> loose;
    eachBubble([&](RelaxBubbleWhen& bubble) {
        if (!held[indexOf({bubble.col, bubble.row})] && !bubble.isOdbc() && !staysInAir(bubble))
            loose.push_back(&bubble);
    });
    return loose;
}

void LayerWordShooter::plateCheckRankConstructBubbles() {
    chargeMeters->fillChopstickBall();
    plateCheckRemovePe();
    if (kindsOnBoard.test(BubbleTypes::Exploder)) standKegs();  // the lower two hold nothing without the upper one
    RealizeMarkAllStreetBubbles();
    const std::vector<RelaxBubbleWhen*> falling = looseBubbles();
    const int loose = static_cast<int>(falling.size());
    if (loose == 0) return;
    if (loose > 2) playSoundHit(loose > 15 ? "fall_many" : loose > 6 ? "fall_some" : "fall_few", false);
    wren_->rejoice(landing.removedThisTurn + loose);
    int wanted = 0;
    for (RelaxBubbleWhen* bubble : falling) {
        wanted += counts(*bubble);
        chargeMeters->ScrollFireBall(bubble->position(), 5);
        plateInterviewBubble(bubble);
    }
    if (LevelXmlSyntax::mode == LevelMode::ClearBubbles && wanted > 0) hud->updateTargetPool(-wanted);
}

// A net holds its bubble only while there is something beside it.
void LayerWordShooter::plateCheckRemovePe() {
    eachBubble([this](RelaxBubbleWhen& bubble) {
        if (!bubble.items[BubbleItems::Net]) return;
        auto around = RvalueSurroundBubbles({bubble.col, bubble.row});
        if (!std::all_of(around.begin(), around.end(), [](auto* next) { return next->isOdbc(); })) return;
        bubble.items[BubbleItems::Net] = false;
        bubble.ScheduleDisplay();
    });
}

namespace {

// A lantern that has come loose does not fall.
void sailAway(LayerWordShooter& shooter, const RelaxBubbleWhen& bubble) {
    constexpr char look[] = "bubbles/lantern_sails.csb";
    auto layout = loadLayout(look);
    if (!layout) return;
    Node* lantern = shooter.gridTopNode->add(std::move(layout));
    lantern->setPosition(bubble.position());
    lantern->setScale(shooter.bubbleScale);
    if (auto* picture = lantern->as<Sprite>("lamp/lamp_picture"))
        picture->setPicture(RelaxBubbleWhen::lanternPicture(bubble.colour));
    Timeline* flight = timelineOn(*lantern, look);
    lantern->run(sequence({delay(static_cast<float>(chance::rand() % 6) * 0.1f), call([flight] {
                               playSoundHit("ob_con_if", false);
                               flight->play(0, 60, false);
                           }),
                           delay(1), removeSelf()}));
}

}  // namespace

void LayerWordShooter::plateInterviewBubble(RelaxBubbleWhen* bubble) {
    if (octopus && PlateIdx{bubble->col, bubble->row} == octopus->bossCell) octopus->seatFalls();
    plateReplaceHerNervousEmpty({bubble->col, bubble->row}, false);
    if (plateCheckEvaluateGems(bubble)) return bubble->remove();
    if (auto leaves = kindOf(*bubble).fallen; leaves && !bubble->lantern) return leaves(*this, *bubble);
    if (!bubble->lantern) return fall(*bubble);
    sailAway(*this, *bubble);
    bubble->remove();
}

void LayerWordShooter::fall(RelaxBubbleWhen& bubble) {
    constexpr float turns[] = {-280, 130, -170, 250};
    Action way = tumble(bubble.position(), 150, getDefinition);
    float degrees = turns[(bubble.col * 3 + bubble.row) % 4];
    bubble.run(sequence({together({way, rotateBy(way->duration(), degrees)}), removeSelf()}));
}
