/*
 * Puts a level's board on the stage, then steps it and touches it as a player would. The board
 * reports its end through two callbacks, which settle() looks at between steps. Call settle()
 * before a shot, so that the board is ready for it.
 */
#include "host/desktop/level_run.h"

#include "engine/stage.h"
#include "game/economy/scene_base.h"
#include "game/levels/current_level.h"
#include "game/shooter/shooter.h"

using namespace engine;

namespace host {

LevelRun::LevelRun(int level) {
    LevelXmlSyntax::SickLevel(level);
    auto scene = std::make_unique<IceShopFacility>();
    shooter_ = scene->add(LayerWordShooter::create());
    if (!shooter_) return;
    // Makes a callback for each way to end. Both hold this run, so the board must not call them
    // after the run is gone.
    auto over = [this](End how) {
        return [this, how] {
            end_ = how;
            ++ends_;
        };
    };
    shooter_->won = over(End::Won);
    shooter_->lost = over(End::Lost);
    stage::replace(std::move(scene));
}

LevelRun::~LevelRun() { stage::clear(); }

bool LevelRun::settle(bool wholeEnd) {
    constexpr int minute = 60 * 60;
    for (int i = 0; shooter_ && i < minute; ++i, stage::step()) {
        // Only the callbacks raise ends_; an end noticed early here leaves the count as it is.
        if (!wholeEnd && shooter_->goalReached) end_ = End::Won;
        if (end_ != End::None || shooter_->turn == TurnState::Ready) return true;
    }
    return false;
}

void LevelRun::finger(TouchKind kind, Vec2 fromShooter, int id) {
    touch::dispatch(kind, id, LayerWordShooter::bottomBubblePoses[0] + fromShooter);
}

void LevelRun::shoot(Vec2 towards) {
    finger(TouchKind::Began, towards);
    finger(TouchKind::Ended, towards);
}

void LevelRun::swap() { shoot({0, -50}); }

}  // namespace host
