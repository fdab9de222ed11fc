/*
 * Plays the game through touches and the bots' shots. One loop lets the stage step, shoots while a
 * level is ready for it, and otherwise follows a lesson or taps the button with the highest wish.
 * Each shot, tap or drag sets the time since the last one back to zero; when that grows too long,
 * the walk is stuck. The count of taps on each button makes it less wanted, and is emptied when
 * the level number changes, so the same screens are explored anew.
 */
#include "host/desktop/walk.h"

#include "engine/label.h"
#include "engine/meant.h"
#include "engine/stage.h"
#include "engine/touch.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/items.h"
#include "game/economy/lives.h"
#include "game/lessons/guide_overlay.h"
#include "game/level_flow/shots_left.h"
#include "game/level_flow/special_ball_panel.h"
#include "game/levels/current_level.h"
#include "game/shell/popup.h"
#include "game/shooter/shooter.h"
#include "host/desktop/hands.h"
#include "host/desktop/picture_file.h"
#include "host/desktop/sight.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

using namespace engine;

namespace host {

namespace {

// Waits are counted in steps of the stage, not by a clock, so they mean the same however fast the
// computer runs.
constexpr int kSecond = 60;

bool isGreen(const Node& button) {
    const auto* sprite = dynamic_cast<const Sprite*>(&button);
    return sprite &&
           (sprite->picture().ends_with("button_green.png") || sprite->picture().ends_with("play_button.png"));
}

bool isFor(const Node& button, std::string_view what) { return button.name().find(what) != std::string::npos; }

// A new player buys nothing.
bool costsMoney(const Node& button) {
    if (isFor(button, "buy")) return true;
    // A price is looked for only in labels directly below the button, not deeper.
    return std::ranges::any_of(button.children(), [](const auto& child) {
        const auto* label = dynamic_cast<const Label*>(child.get());
        return label && (label->text().find("$") != std::string::npos || label->text().find("€") != std::string::npos);
    });
}

std::string purse() {
    int boosters = 0;
    // Items that are not unlocked are left out of the sum.
    for (int item = 0; item < static_cast<int>(GameItem::Count); ++item)
        if (FieldRoof::getUnlockedCairo(GameItem{item}) > 0) boosters += FieldRoof::getPool(GameItem{item});
    return std::to_string(ItemCoinsWrite_only::count()) + " coins, " + std::to_string(boosters) + " boosters, " +
           std::to_string(LayerMovingCoke::ObjectLivesNum()) + " lives";
}

}  // namespace

Walk::Walk(std::filesystem::path pictures) : folder_(std::move(pictures)) {
    // A folder that cannot be made does not stop the walk.
    std::error_code ignored;
    if (!folder_.empty()) std::filesystem::create_directories(folder_, ignored);
}

// Gives up after 45 s without a tap or shot, or 20 minutes at one level number; a new number
// starts the 20 minutes again. Reaching the level is not enough: the play button of the map must
// be there too.
bool Walk::to(int level) {
    constexpr int patience = 45 * kSecond, longest = 20 * 60 * kSecond;
    for (int inLevel = 0; inLevel < longest && sinceTap_ < patience; ++inLevel) {
        if (const int now = LevelXmlSyntax::level(); now != level_) {
            level_ = now;
            inLevel = 0;
            tapped_.clear();
            tell("level " + std::to_string(now) + ": " + purse());
        }
        const bool home = stage::scene()->find("play_holder/play");
        if (home && level_ >= level) return true;
        step();
        if (playsLevel()) continue;
        if (steps_ % (kSecond * 3 / 2) == 0) picture();
        // The first tap can come 40 steps after the last, and then one chance each 12 steps, so
        // that screens have time to settle.
        if (sinceTap_ < kSecond * 2 / 3 || steps_ % 12) continue;
        if (!follows()) taps();
    }
    tell("stuck");
    picture();
    return false;
}

// Everything here that lets time pass must go through this, the drag and the tap too, or the
// counters fall behind the stage.
void Walk::step() {
    stage::step();
    ++steps_;
    ++sinceTap_;
}

// After the number of the last picture, and the seconds since the way began.
void Walk::tell(const std::string& what) const {
    std::printf("%04d %5.1f %s\n", pictures_, static_cast<double>(steps_) / kSecond, what.c_str());
}

void Walk::picture() {
    if (folder_.empty()) return;
    char name[32];
    // The number rises before the picture is saved, so the lines told afterwards carry the number
    // of the picture they belong to.
    std::snprintf(name, sizeof name, "%04d.png", ++pictures_);
    savePicture(folder_ / name);
}

// True keeps the loop from lessons and buttons, even when no shot was made; false lets it try
// them.
bool Walk::playsLevel() {
    LayerWordShooter* level = LayerWordShooter::instance;
    if (!level || level->goalReached || level->outOfShots || ThatGuideSinger::points()) return false;
    if (level->turn == TurnState::Opening || isCovered(*stage::scene(), level)) return false;
    // While a turn runs, buttons have to wait, except before the first turn is resolved.
    if (level->turn != TurnState::Ready) return level->turnsResolved > 0;
    if (!touch::handRests()) return true;  // a shot that follows a tap at once is not meant
    constexpr int rarely = 12;
    if (level->turnsResolved == 0) tell("first shot");
    if (level->turnsResolved % rarely == 0) picture();
    if (isUnlucky()) {
        clumsyBot_.shoot(*level);
        sinceTap_ = 0;
        return true;
    }
    if (level->shotsLeft() == 1) level->shotCounter->updateClassCount(1, false);
    // A ball that is free for a while stays loaded; after some shots plain bubbles are more fun.
    constexpr int enough = 4;
    // At 3, 7, 11 resolved turns this takes the place of the shot.
    if (LayerEnemydcomIncremental::isThird() && LayerEnemydcomIncremental::bought &&
        level->turnsResolved % enough == enough - 1)
        level->cancelUseTextbook();
    else  // what the clever one cannot reach, a trembling finger hits in the end
        (level->turnsResolved < 60 ? bot_ : luckyBot_).shoot(*level);
    sinceTap_ = 0;
    return true;
}

// Everybody loses now and then: the first try at each ninth level.
bool Walk::isUnlucky() {
    // At level 9 all shots of the first try are clumsy. The last one sets lost_ to 9, so the next
    // try is played well. Needs a running level, which playsLevel() has made sure of.
    if (level_ % 9 != 0 || lost_ == level_) return false;
    if (LayerWordShooter::instance->shotsLeft() == 1) lost_ = level_;
    return true;
}

bool Walk::follows() {
    if (!ThatGuideSinger::points()) {
        lessonTaps_ = 0;
        return false;
    }
    const Node& lesson = *ThatGuideSinger::instance;
    const Vec2 at = lesson.find("button")->worldPosition();
    // Taps 1 and 2, drags at 3, taps 4 to 6, drags at 7: a lesson that wants a drag gets one soon,
    // and the others are hardly held up.
    if (++lessonTaps_ % 4 != 3) {
        touch(at, "the lesson");
        return true;
    }
    // It does not go: the hand shows how to drag.
    const Node& hand = *lesson.find("hand");
    const Vec2 from = hand.worldPosition();
    Vec2 way;
    // For two seconds the hand is watched, and its farthest place from where it was first seen
    // gives the way to drag.
    for (int i = 0; i < 2 * kSecond; ++i, step())
        if (const Vec2 now = hand.worldPosition() - from; now.length() > way.length()) way = now;
    touch::dispatch(TouchKind::Began, 0, at);
    // Twenty moves with a step after each, so the game sees a finger gliding and not a jump.
    for (int i = 1; i <= 20; ++i, step()) touch::dispatch(TouchKind::Moved, 0, at + way * (static_cast<float>(i) / 20));
    touch::dispatch(TouchKind::Ended, 0, at + way);
    tell("drag");
    sinceTap_ = 0;
    return true;
}

// What is green comes first; what was tapped before loses its charm. On the map everything is worth a look, one thing
// on each second visit.
float Walk::wish(const Node& button) {
    // Below the least that taps() accepts, so such a button is not pressed even when it is the
    // only one.
    constexpr float never = -10;
    if (costsMoney(button) || pathOf(button).starts_with("header")) return never;
    const bool beside = !popUpAround(&button);  // on the map, or in a level
    if (beside && LayerWordShooter::instance) return never;
    if (const Node* parent = button.parent(); parent && (isFor(*parent, "purse") || isFor(*parent, "coins")))
        return never;
    const auto found = tapped_.find(pathOf(button));
    const float tired = found == tapped_.end() ? 0 : static_cast<float>(found->second);
    if (beside && stage::scene()->find("play_holder/play")) {
        const bool plays = isFor(button, "play");
        if (isFor(*button.parent(), "farm_build")) return 4 - 4 * tired;
        // When visits_ is 0, 3 or 6, an untried thing has 4 and goes before play with 3; otherwise
        // it has 1 and waits. Once tapped it has 0 or less until the level changes.
        return plays ? 3 - tired * 0.1f : 4 - 4 * tired - (visits_ % 3 ? 3 : 0);
    }
    // Must beat the 5 of a green button, which would otherwise be taken instead of the
    // confirmation.
    if (givesUp_ && isFor(button, "confirm")) return 6 - tired;
    if (isFor(button, "info") || isFor(button, "help")) return 0.5f - tired;
    // After four taps a green button is down to 1, and an untouched close button with 2 wins: this
    // is the way out of a window that leads nowhere.
    if (isGreen(button)) return 5 - tired;
    if (isFor(button, "close") || isFor(button, "leave") || isFor(button, "back")) return 2 - tired * 0.2f;
    return 1.5f - tired;
}

bool Walk::taps() {
    Node* best = nullptr;
    // A green button drops out after ten taps, at 5 - 10. Among equals the first one stays.
    float most = -5;
    for (Node* button : buttonsInReach())
        if (const float wanted = wish(*button); wanted > most) {
            most = wanted;
            best = button;
        }
    if (!best) {  // nothing to press: a tap anywhere hurries what is shown
        constexpr int patience = kSecond / 2;
        if (sinceTap_ > patience) touch({360, 700}, "anywhere");
        return false;
    }
    const std::string path = pathOf(*best);
    // What is needed from the button is read before the touch, as the touch steps the stage and
    // the button may be gone afterwards.
    ++tapped_[path];
    if (isFor(*best, "play")) ++visits_;
    givesUp_ = isFor(*best, "give_up");
    touch(middleOf(*best), path);
    return true;
}

// Picture and line come first, to show what the player saw before the tap. The step between down
// and up lets the game notice the finger.
void Walk::touch(Vec2 at, const std::string& what) {
    picture();
    char waited[32];
    std::snprintf(waited, sizeof waited, " (waited %.1f)", static_cast<double>(sinceTap_) / kSecond);
    tell("tap " + what + waited);
    touch::dispatch(TouchKind::Began, 0, at);
    step();
    touch::dispatch(TouchKind::Ended, 0, at);
    sinceTap_ = 0;
}

}  // namespace host
