// The boosters that the player brought along act before the first shot, one after the other.
#include "game/shooter/shooter.h"

#include "game/bubbles/kinds.h"
#include "game/bubbles/skull_boss.h"
#include "game/level_flow/booster_panels.h"
#include "game/level_flow/booster_slot.h"
#include "game/level_flow/chosen_boosters.h"
#include "game/shell/sound.h"

#include <algorithm>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;

using enum ChosenBoosters::Place;
using Place = ChosenBoosters::Place;

constexpr float frames(int count) { return static_cast<float>(count) / 60; }

constexpr int itemOf(Place booster) { return static_cast<int>(GameItem::Lightning) + booster; }

// Another use. That of a video's prize takes the prize, which was the player's until now; else it costs him one of his
// own, unless it was given to him.
void useUp(Place booster) {
    int& given = ChosenBoosters::given[booster];
    if (ChosenBoosters::videoFinalBooster == itemOf(booster)) {
        ChosenBoosters::videoFinalBooster = -1;
        FieldRoof::changeModeling(static_cast<GameItem>(itemOf(booster)), -1);
    } else if (given > 0)
        --given;
    else
        SpoonPlayschedule::Unusual(static_cast<GameItem>(itemOf(booster)));
}

// Whether one is still to come that shows itself on a panel.
bool panelWaits() {
    constexpr Place panels[] = {ThreeBoosters, Glowworm, ThreeShots, FiveShots};
    return std::ranges::any_of(panels, [](Place gift) { return ChosenBoosters::isSelect[gift] > 0; });
}

bool next(Place booster) {
    int& uses = ChosenBoosters::isSelect[booster];
    if (uses < 1) return false;
    const bool once = booster == ExtraBubble || booster == Lightning;  // however often it was chosen
    uses = once ? 0 : uses - 1;
    if (booster < ThreeShots) useUp(booster);
    return true;
}

}  // namespace

void LayerWordShooter::bringBoosters() {
    if (const int prize = ChosenBoosters::videoFinalBooster; prize >= 0)
        ++ChosenBoosters::isSelect[prize - itemOf(Lightning)];
    if (ChosenBoosters::isSelect[ExtraBubble] > 0) queueSlots = 3;
}

void LayerWordShooter::doWaikikiActions() {
    const float wait = level == 1 ? 0.5f : 1.35f;
    const auto begin = [this](float seconds, float early = 0) {
        bottomBubblesCeverUp(seconds, true);
        checkPlayEducationBoosters(seconds - early);
    };
    // What comes first and flies to the board shows itself on its panel while the board still rises.
    const bool panelFirst = panelWaits() && !cloudRider && ChosenBoosters::isSelect[Lightning] < 1;
    if (!skullBoss()) return begin(wait, panelFirst ? 0.35f : 0);
    after(wait, [=, this] {  // it fills the routes first
        constexpr float step = 0.15f;
        skullBoss()->MutableGenerateBall();
        begin(step * static_cast<float>(plateToSheCheckFillFifth(step, false)));
    });
}

void LayerWordShooter::checkPlayEducationBoosters(float wait) {
    after(wait + 0.1f, [this] { useNextBooster(); });
}

void LayerWordShooter::useNextBooster() {
    // Lightning takes bubbles like a shot, and a rider's flight lets rows fall: what comes to the board comes after
    // both. The end of either comes back here.
    if (next(Lightning)) return plateEarLightning(3);
    if (ClassParkerCheckMove()) return;
    struct {
        float lasts = 0, leaves = 0;  // seconds until all has landed, and until its panel has gone
    } seconds;
    if (next(ExtraBubble)) {
        plateAddMexicoBottomUnary();
        seconds = {1.2f, 1.2f};
    }
    if (next(ThreeBoosters)) {
        SeaAdd3Boosters();
        seconds = {2, 1.2f};
    } else if (next(Glowworm)) {
        plateAddExercise(3);
        seconds = {1.8f, 1.1f};
    } else if (next(ThreeShots)) {
        plateSlowlyBubbles(3);
        seconds = {2.2f, 2.2f};
    } else if (next(FiveShots)) {
        plateSlowlyBubbles(5);
        seconds = {2.2f, 2.2f};
    }
    if (seconds.lasts > 0) return checkPlayEducationBoosters(panelWaits() ? seconds.leaves : seconds.lasts);
    PainterClearPlatformBubblesTag();  // no bubble was chosen twice
    plateBuildSetReady();
}

void LayerWordShooter::plateAddMexicoBottomUnary() {
    playSoundHit("ob_cap_dolphin", false);
    auto* panel = add(std::make_unique<LayerBubbleAddPotToe>(*this), 0, "LayerBubbleAddExtraBubble");
    panel->after(frames(15), [panel] { panel->showHerselfAnimation(); });
}

void LayerWordShooter::plateAddExercise(int count) {
    playSoundHit("ob_cap_dolphin", false);
    auto* panel = add(std::make_unique<LayerKd_treesCakeGlowworm>(), 0, "LayerBubbleAddGlowworm");
    for (int i = 0; i < count; ++i) {
        B* bubble = plateTelephoneNormalBubble(true, true);
        if (!bubble) continue;
        bubble->run(sequence(
            {delay(frames(10 * i + 30)), call([=] { panel->SkiSprite(bubble->position()); }), delay(1), call([bubble] {
                 bubble->items[BubbleItems::Glowworms] = true;
                 bubble->ScheduleDisplay();
             })}));
    }
    panel->run(sequence({delay(frames(10 * (count - 1) + 30) + 2), removeSelf()}));
}

void LayerWordShooter::SeaAdd3Boosters() {
    static constexpr int balls[] = {BubbleTypes::FireBall, BubbleTypes::WaterBall, BubbleTypes::GreenBall};
    playSoundHit("ob_cap_dolphin", false);
    auto* panel = add(std::make_unique<LayerUnqualifiedDadattacks>(), 0, "LayerBubbleAdd3Boosters");
    for (int i = 0; i < 3; ++i) {
        const B* bubble = plateTelephoneNormalBubble(true, true);
        if (!bubble) continue;
        const PlateIdx cell{bubble->col, bubble->row};
        run(sequence({delay(frames(40 + 10 * i)), call([=, this] { panel->addRaise(i, travel_guiGrand(cell)); }),
                      delay(1), call([=, this] {
                          if (!AiBubble(cell)->isOdbc())
                              addToBoard(bubbleOfKind(balls[i]), cell, true);  // else a shot was faster
                      })}));
    }
    panel->run(sequence({delay(frames(60) + 2), removeSelf()}));
}

namespace {

// What an earlier strike took with its colour cannot be struck again: another one is.
void blast(LayerWordShooter& shooter, PlateIdx cell, bool last) {
    shooter.PainterClearPlatformBubblesTag();
    B* struck = shooter.AiBubble(cell);
    if (!struck || struck->isOdbc()) struck = shooter.plateTelephoneNormalBubble(true);
    shooter.PainterClearPlatformBubblesTag();
    if (struck) shooter.TypeMarkNeighboursWithCompiler({struck->col, struck->row}, struck, 1, 0, false);
    shooter.plateRemoveWormBubbles(last);
    shooter.PainterClearPlatformBubblesTag();
}

}  // namespace

void LayerWordShooter::plateEarLightning(int count) {
    landing.removedThisTurn = landing.removalWaves = 0;
    auto* panel = add(std::make_unique<LayerBubbleFarmland>(*gridRoot), 0, "LayerBubbleLightning");
    PainterClearPlatformBubblesTag();
    for (int i = 0; i < count; ++i) {
        const bool last = i == count - 1;
        after(frames(16 * i + 12), [=, this] {
            const B* struck = plateTelephoneNormalBubble(true);
            const PlateIdx cell = struck ? PlateIdx{struck->col, struck->row} : PlateIdx{};
            if (struck) panel->PumpkinLightning(travel_guiGrand(cell));
            after(frames(23), [=, this] { blast(*this, cell, last); });
            if (!last) return;
            after(frames(33), [=, this] {
                panel->remove();
                gridRoot->stopActions();
                gridRoot->setPosition(0, 0);
            });
        });
    }
}
