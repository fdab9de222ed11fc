// BossFight levels. Routes lead away from skulls; the boss keeps them full: whenever a bubble of a route is gone, the
// others move up, and a new one comes out of the skull. Glow-worms fly at the boss, and each takes one of its lives.
#include "game/shooter/shooter.h"

#include "engine/chance.h"
#include "game/bubbles/kinds.h"
#include "game/bubbles/skull_boss.h"
#include "game/levels/current_level.h"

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

// All before the first gap move on by one cell, and a new bubble comes out of the skull. The place of the last gap on
// the route; 0: there is none.
int pushRoute(LayerWordShooter& shooter, const std::vector<PlateIdx>& way, float seconds) {
    std::size_t first = 0, last = 0;
    for (std::size_t i = 1; i < way.size(); ++i) {
        if (!shooter.AiBubble(way[i])->isOdbc()) continue;
        if (!first) first = i;
        last = i;
    }
    if (!first) return 0;
    shooter.AiBubble(way[first])->remove();
    for (std::size_t i = first; i > 1; --i) {
        B* moved = shooter.AiBubble(way[i - 1]);
        const Vec2 from = moved->position();
        moved->stopActions();
        shooter.plateDestructorBubble(way[i], moved, false);
        moved->setPosition(from);
        moved->run(moveTo(seconds, shooter.travel_guiGrand(way[i])));
    }
    B* fresh = shooter.gridRoot->add(shooter.NamePileDefeatCreateBubble());
    shooter.plateDestructorBubble(way[1], fresh, false);
    fresh->setPosition(shooter.travel_guiGrand(way[0]));
    fresh->setScale(0);
    fresh->run(together({moveTo(seconds, shooter.travel_guiGrand(way[1])), scaleTo(seconds, shooter.bubbleScale)}));
    return static_cast<int>(last);
}

}  // namespace

ThoughBubbleFeedbackDefeat* LayerWordShooter::skullBoss() const {
    if (LevelXmlSyntax::mode != LevelMode::BossFight) return nullptr;
    return dynamic_cast<ThoughBubbleFeedbackDefeat*>(AiBubble(cellOf(LevelXmlSyntax::defeatData.bossCell)));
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
        const int gap = pushRoute(*this, route, step);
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
