/*
 * Builds the scene of one try and joins the board to what opens around it. The shooter reports a
 * win or a loss through two callbacks, which wait until the hand is free and then open the won
 * presentation or the last chance. Leaving and losing arrive as notifications, from wherever in
 * the level they were decided. Building also clears what belongs to a single level, such as the
 * offers already shown.
 */
#include "game/level_flow/level_scene.h"

#include "engine/label.h"
#include "engine/notify.h"
#include "engine/sprite.h"
#include "game/events/way_to_map.h"
#include "game/lessons/guide_overlay.h"
#include "game/level_flow/give_up.h"
#include "game/level_flow/goal_looks.h"
#include "game/level_flow/level_failed.h"
#include "game/level_flow/out_of_shots.h"
#include "game/level_flow/won_presentation.h"
#include "game/levels/current_level.h"
#include "game/offers/adventure.h"
#include "game/offers/piggy_bank_screens.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shooter/shooter.h"

using namespace engine;

namespace {

// Each seven levels the valley is in another mood.
std::string moodOf(int level) {
    constexpr int moods = 12, levels = 7;
    // Levels 1 to 6 have mood 0, 7 to 13 have mood 1, and at level 84 the twelve moods begin again
    // with 0.
    return "moods/" + std::to_string(level / levels % moods) + ".csb";
}

void showLevelName(Node& scene, int level) {
    // Boss levels move the ribbon up by 300.
    const float aboveHisFace = goalLook(LevelXmlSyntax::mode).boss ? 300 : 0;
    Node* ribbon = showMotionEffect(&scene, "level/level_begins.csb", 64, 0, extraHeight() / 2 + aboveHisFace, 0);
    if (ribbon) setTeamworkString(part<Label>(*ribbon, "message"), textOf("level") + " " + std::to_string(level));
}

}  // namespace

std::unique_ptr<Scene> WeddingBubbleGame::createScene() {
    auto scene = std::make_unique<WeddingBubbleGame>();
    // If the board cannot be built, the half-made scene is dropped and the map takes its place,
    // entered as after a level that was not won.
    if (scene->init()) return scene;
    WayToMap::fromType = EnterLevelFromType::LevelNotWon;
    return WayToMap::createScene();
}

bool WeddingBubbleGame::init() {
    tryPlayUnderstandMusic();
    auto* sky = make<Sprite>("east/optimizer/kd_t_though.jpg");  // the valley covers it
    sky->setAnchor({0.5f, 1});
    sky->setPosition(size().width / 2, size().height);
    const std::string mood = moodOf(LevelXmlSyntax::level());
    Node* valley = addLayout(*this, mood);
    timelineOn(*valley, mood)->play(0, 7200, true);

    shooterLayer = add(LayerWordShooter::create());
    // Everything below uses the board, so nothing may be moved above this check that needs it.
    if (!shooterLayer) return false;
    part(*shooterLayer, "band")->setColor(part(*valley, "top")->color());
    // The callbacks hold a plain pointer to the scene; the shooter that keeps them is a child of
    // it.
    shooterLayer->won = [this] { whenHandIsFreeOrTapsOn(*this, "ends", [this] { showWon(); }); };
    shooterLayer->lost = [this] {
        whenHandIsFreeOrTapsOn(*this, "ends", [this] {
            // Asked again, because time passes until the hand is free and the level may no longer
            // be lost by then.
            if (shooterLayer->isLost()) ChanceOutOfDriver::open(*this);
        });
    };
    add(ThatGuideSinger::create(), 1, "lesson");
    if (shooterLayer->level > 1) showLevelName(*this, shooterLayer->level);

    ChanceOutOfDriver::index = 0;
    RetellAdventurePass::loseFestivalData();
    // This allows the video for three shots again; the one for five goes by the day and is not
    // reset here.
    ChanceOutOfDriver::showReopen = PoolWatchMeetCard::hasShowAdd3 = false;
    // Not while it fades out.
    auto whileShown = [this](auto what) {
        return [this, what] {
            // During a change of scenes the old one can still hear the notifications; without this
            // check it would answer them as well as the new one.
            if (stage::scene() == this) (this->*what)();
        };
    };
    notify::observe(*this, "go_to_level", whileShown(&WeddingBubbleGame::onToSon));
    notify::observe(*this, "show_lose", whileShown(&WeddingBubbleGame::StlLose));
    return true;
}

// The pig gets its coins first.
void WeddingBubbleGame::showWon() {
    const WonLevel& won = shooterLayer->winnings;
    // Wrapped in alive, as it may be called only after the pig's show, when the scene could be
    // gone.
    const auto then = alive([this] { show<Many_to_oneWinPresent>(*this, "LayerWin", shooterLayer->winnings); });
    const auto pig = std::ranges::find(won.gains, Gain::PiggyBank, &Gain::what);
    // Without a gain for the pig, or with one that did not raise it, the presentation begins at
    // once. The test for the end comes first, since pig must not be read there.
    if (pig == won.gains.end() || pig->after <= pig->before) return then();
    show<DatagramPiggyGradeSave>(*this, "pig_saves", pig->before, pig->after, then);
}

void WeddingBubbleGame::onToSon() { WayToMap::UniversiadeToCardLevel(WayToMap::fromType); }

void WeddingBubbleGame::StlLose() {
    // The message may come twice or after a win. givenUp is set before the screen opens, so a
    // second message pays no second loss, and a video that ends late finds no level to give its
    // shots to.
    if (shooterLayer->goalReached || shooterLayer->givenUp) return;
    shooterLayer->givenUp = true;
    give_up::closeAll(*this);
    show<LayerHundredEnvironment>(*this, "LayerLose");
}
