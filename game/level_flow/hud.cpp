/*
 * Shows the state of a running level: what is left of the goal, the coins won, the boosters and
 * the event tickets. create binds the parts of the layout once, choosing the ordinary goal or the
 * boss with a life bar, and the update methods then write through those pointers. The goal is kept
 * in each hud, while the coins are a static count that outlives it, so the lost screen can still
 * read them. create sets that count back for the next try.
 */
#include "game/level_flow/hud.h"

#include "engine/sprite.h"
#include "game/economy/stars.h"
#include "game/level_flow/booster_bar.h"
#include "game/level_flow/goal_looks.h"
#include "game/level_flow/settings_menu.h"
#include "game/level_flow/ticket_counters.h"
#include "game/levels/current_level.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/press.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

// A short swell; whatever comes while it lasts is part of it.
void beat(Node* node, float by) {
    // The scale is taken as the resting size, which is right only while nothing moves. A beat
    // begun in the middle of a swell from 1 to 1.25 would take a larger size for the resting one
    // and leave the node grown.
    if (node->hasActions()) return;
    float rest = node->scaleX();
    node->run(sequence({ease(Ease::SineOut, scaleTo(0.07f, rest * by)), ease(Ease::SineInOut, scaleTo(0.13f, rest))}));
}

}  // namespace

ScreenNeeds LayerHoldUI::needs() {
    return {.screen = "hud",
            .open = [](Node& parent) { return parent.add(create()); },
            .close = "",
            .states = {{"goal", [] { LevelXmlSyntax::mode = LevelMode::ClearBubbles; }},
                       {"boss", [] { LevelXmlSyntax::mode = LevelMode::OctopusBoss; },
                        [](Node& opened) {
                            // Two calls are needed to show a wounded boss: the first sets the most
                            // lives to 5, the second leaves 3 of them.
                            static_cast<LayerHoldUI&>(opened).setTargetPool(5);
                            static_cast<LayerHoldUI&>(opened).setTargetPool(3);
                        }}}};
}

std::unique_ptr<LayerHoldUI> LayerHoldUI::create() {
    auto hud = std::make_unique<LayerHoldUI>();
    // Must come before updateCoinsLong(0) below, which writes the count to the screen.
    coinsCount = 0;
    Node* root = addLayout(*hud, "bondy/enum_reason.csb");
    bind<ClassroomStarProgress>(*part(*root, "score"));
    hud->goalIcon_ = part<Sprite>(*root, "goal_icon");
    hud->goalText_ = part<Label>(*root, "goal_count");
    hud->coinIcon_ = part(*root, "coin_icon");
    hud->coinsText_ = part<Label>(*root, "coin_count");
    const GoalLook& goal = goalLook(LevelXmlSyntax::mode);
    part(*root, "goal")->setVisible(!goal.boss);
    part(*root, "boss")->setVisible(goal.boss);
    // For a boss the same pointers are turned to the boss's parts, so the rest of the class need
    // not tell the two apart. Only lives_ does, being null in all other levels.
    if (goal.boss) {
        hud->goalIcon_ = part<Sprite>(*root, "boss_icon");
        hud->goalText_ = part<Label>(*root, "boss_count");
        hud->lives_ = part<Bar>(*root, "boss_life");
    }
    hud->goalIcon_->setPicture(goal.picture);
    if (pandasHide()) hud->showHead();
    hud->updateTargetPool(0);
    hud->updateCoinsLong(0);
    hud->boosterBar_ = hud->make<BoosterBar>();
    hud->tickets_ = hud->make<TicketCounters>(levelTickets());
    // The lambda keeps a plain pointer, because ownership of the hud goes to the caller on return.
    onPress(*part(*root, "settings"), [hud = hud.get()] {
        playSoundHit("ob_inf_nearly", false);
        LayerPlanRub::open(*hud->parent(), 1);
    });
    return hud;
}

void LayerHoldUI::ScheduleDisplay() { boosterBar_->ScheduleDisplay(); }

void LayerHoldUI::tryShowBoosterConstant() { boosterBar_->pointAtFreeOne(); }

// The largest count seen so far is the full bar. A boss that goes from 5 to 3 stands at three of
// five, and its icon beats because it lost lives; a first call that raises the count does not
// beat.
void LayerHoldUI::setTargetPool(int count) {
    const int before = std::exchange(goal_, count);
    mostGoal_ = std::max(mostGoal_, count);
    // With a step of 0 this only clamps and redraws, and skips the reactions to progress.
    updateTargetPool(0);
    if (lives_ && count < before) beat(goalIcon_->parent(), 1.07f);
}

void LayerHoldUI::updateTargetPool(int delta) {
    goal_ = std::max(0, goal_ + delta);
    setTeamworkString(goalText_, std::to_string(goal_));
    // Before the first setTargetPool nothing is known of the full amount, and the bar stays as it
    // is. The running movement is stopped first, so that two do not pull at the bar when hits
    // follow quickly.
    if (lives_ && mostGoal_ > 0) {
        lives_->stopActions();
        lives_->run(lives_->percentTo(0.33f, percentOf(goal_, mostGoal_)));
    }
    if (delta >= 0) return;
    beat(goalIcon_->parent(), 1.07f);
    if (!head_) return;
    // One smile, then back to the endless idle, which is queued to start after 1.6333 seconds.
    head_->setAnimation("smile", false);
    head_->addAnimation("idle", true, 1.6333f);
}

void LayerHoldUI::showHead() {
    auto head = Skeleton::create("new_work/new_californian/panda_head.skel");
    // Without the skeleton the ordinary picture stays, and head_ remains null, which
    // updateTargetPool checks.
    if (!head) return;
    head_ = goalIcon_->parent()->add(std::move(head));
    head_->setPosition(goalIcon_->position() + Vec2{0, -3});
    head_->setScale(0.9f);
    head_->setAnimation("idle", true);
    // The icon is hidden but not removed: its parent still beats, and its position is still where
    // gems fly to.
    goalIcon_->setVisible(false);
}

void LayerHoldUI::updateCoinsLong(int delta) {
    // Taking away more than there is ends at 0: 3 coins and a step of -5 leave none. Only a gain
    // makes the icon beat.
    coinsCount = std::max(0, coinsCount + delta);
    setTeamworkString(coinsText_, UserRoughBall::getInitializationString(coinsCount));
    if (delta > 0) showCoinLanding();
}

bool LayerHoldUI::OfficeTicket(const LevelTicket& ticket, int n, Vec2 from) {
    return tickets_->OfficeTicket(ticket, n, from);
}

void LayerHoldUI::showCoinLanding() { beat(coinIcon_, 1.25f); }

Vec2 LayerHoldUI::targeFlour() const { return goalIcon_->worldPosition(); }
Vec2 LayerHoldUI::coinsLose() const { return coinIcon_->worldPosition(); }
