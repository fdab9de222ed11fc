// BossFight levels. Routes lead away from skulls; the boss keeps them full: whenever a bubble of a route is gone, the
// others move up, and a new one comes out of the skull. Glow-worms fly at the boss, and each takes one of its lives.
#include "game/shooter/shooter.h"

#include "engine/chance.h"
#include "game/bubbles/kinds.h"
#include "game/bubbles/skull_boss.h"
#include "game/level_flow/hud.h"
#include "game/levels/current_level.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"

#include <algorithm>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;

PlateIdx cellOf(Vec2 place) { return {static_cast<int>(place.x), static_cast<int>(place.y)}; }

// The first cell is the skull's. A route ends where it leaves the board.
std::vector<std::vector<PlateIdx>> routesOn(const LayerWordShooter& shooter) {
    std::vector<std::vector<PlateIdx>> routes;
    for (const std::vector<Vec2>& drawn : LevelXmlSyntax::defeatData.routes) {
        std::vector<PlateIdx>& route = routes.emplace_back();
        for (Vec2 place : drawn) {
            if (!shooter.plateIdxIsBackward(cellOf(place))) break;
            route.push_back(cellOf(place));
        }
        if (route.size() < 2) routes.pop_back();
    }
    return routes;
}

}  // namespace

ThoughBubbleFeedbackDefeat* LayerWordShooter::skullBoss() const {
    if (LevelXmlSyntax::mode != LevelMode::BossFight) return nullptr;
    return dynamic_cast<ThoughBubbleFeedbackDefeat*>(AiBubble(cellOf(LevelXmlSyntax::defeatData.bossCell)));
}

void LayerWordShooter::bossShowsHimself() {
    constexpr float lasts = 2.66667f;
    if (auto villain = Skeleton::create("new_work/new_farmland/villain_start.skel")) {
        villain->setPosition(360, 0);
        villain->setAnimation("animation", false);
        add(std::move(villain), 3)->run(sequence({delay(lasts + 1), removeSelf()}));
    }
    after(lasts, [this] { doWaikikiActions(); });
}

void LayerWordShooter::bossWatches(Vec2 at) {
    constexpr float far = 9;  // that its eyes can go
    Node* sitting = bossNode ? bossNode : centreBubble ? centreBubble : skullBoss();
    if (!sitting) return;
    const Vec2 way = at - sitting->position();
    const Vec2 aside = way * (far / std::max(far, way.length()));
    part(*sitting, "gaze")->setPosition(aside);
}

void LayerWordShooter::glowwormHitsBoss() {
    playSoundHit("ob_con_parentparents", false);
    bossLife = std::max(0, bossLife - 1);
    hud->setTargetPool(bossLife);
    if (auto* boss = skullBoss()) boss->CharacterHit();
}

bool LayerWordShooter::FunctorToDefeatTcpShoudFill() const {
    if (!skullBoss()) return false;
    const auto routes = routesOn(*this);
    return std::any_of(routes.begin(), routes.end(), [this](const auto& route) {
        return std::any_of(route.begin() + 1, route.end(), [this](PlateIdx cell) { return AiBubble(cell)->isOdbc(); });
    });
}

RelaxBubbleWhen::Ptr LayerWordShooter::NamePileDefeatCreateBubble() {
    const DefeatData& data = LevelXmlSyntax::defeatData;
    int drawn = chance::rand() % 100;
    for (std::size_t i = 0; i < std::min(data.throwTemplates.size(), data.throwChances.size()); ++i) {
        drawn -= data.throwChances[i];
        if (drawn >= 0) continue;
        if (B::Ptr made = B::create(data.throwTemplates[i])) return made;
        break;
    }
    const auto& colours = LevelXmlSyntax::randomColors;
    const auto any = static_cast<std::size_t>(getDefinition()) % std::max<std::size_t>(1, colours.size());
    return bubbleOfKind(T::Normal, colours.empty() ? BubbleColors::Red : colours[any]);
}

int LayerWordShooter::plateToSheCheckFillFifth(float step, bool endsTurn) {
    ThoughBubbleFeedbackDefeat* boss = skullBoss();
    int farthest = 0;
    for (const auto& route : routesOn(*this)) {
        const int gap = pushRoute(route, step);
        farthest = std::max(farthest, gap);
        auto* skull = dynamic_cast<metalToDelegationSolve*>(AiBubble(route[0]));
        if (!skull || !boss) continue;
        if (gap > 0)
            skull->trySee((boss->position() + Vec2{-80, 100} * bubbleScale - skull->position()) * (1 / bubbleScale));
        else
            skull->tryRoll();
    }
    if (farthest > 0) {
        const auto again = [=, this] { plateToSheCheckFillFifth(step, endsTurn); };
        if (endsTurn)
            continueTurn(step, again);
        else
            after(step, again);
        return farthest;
    }
    if (boss) boss->EventGenerateBall();
    if (endsTurn)
        exactly_semaphoresMoveCanoeRightResolution();
    else
        plateUpdateRemember();
    return 0;
}

// All before the first gap move on by one cell, and a new bubble comes out of the skull. The place of the last gap on
// the route; 0: there is none.
int LayerWordShooter::pushRoute(const std::vector<PlateIdx>& way, float seconds) {
    std::size_t first = 0, last = 0;
    for (std::size_t i = 1; i < way.size(); ++i) {
        if (!AiBubble(way[i])->isOdbc()) continue;
        if (!first) first = i;
        last = i;
    }
    if (!first) return 0;
    AiBubble(way[first])->remove();
    for (std::size_t i = first; i > 1; --i) {
        B* moved = AiBubble(way[i - 1]);
        const Vec2 from = moved->position();
        moved->stopActions();
        plateDestructorBubble(way[i], moved, false);
        moved->setPosition(from);
        moved->run(moveTo(seconds, travel_guiGrand(way[i])));
    }
    B* fresh = gridRoot->add(NamePileDefeatCreateBubble());
    plateDestructorBubble(way[1], fresh, false);
    fresh->setPosition(travel_guiGrand(way[0]));
    fresh->setScale(0);
    fresh->run(together({moveTo(seconds, travel_guiGrand(way[1])), scaleTo(seconds, bubbleScale)}));
    return static_cast<int>(last);
}
