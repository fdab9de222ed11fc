// From the level's file to the first shot.
#include "game/shooter/shooter.h"

#include "engine/log.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "game/lessons/guide_bubble.h"
#include "game/level_flow/colour_meters.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/shots_left.h"
#include "game/level_flow/special_ball_panel.h"
#include "game/levels/current_level.h"
#include "game/shell/game_config.h"
#include "game/shell/java_bridge.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/values.h"
#include "game/shooter/aim_pictures.h"
#include "game/shooter/cloud_rider.h"
#include "game/shooter/octopus_boss.h"
#include "game/shooter/rim_wren.h"
#include "game/shooter/wheel.h"

#include <algorithm>
#include <cstdio>

using namespace engine;

namespace {

constexpr char kBackground[] = "bondy/enum_computational.csb";

// The boss with skulls shows himself before the first try.
void showVillain(LayerWordShooter& shooter) {
    // The opening goes on after this time whether or not the skeleton could be loaded. The villain
    // himself stays one second longer, so he is still there when it starts.
    constexpr float lasts = 2.66667f;
    if (auto villain = Skeleton::create("new_work/new_farmland/villain_start.skel")) {
        villain->setPosition(360, 0);
        villain->setAnimation("animation", false);
        shooter.add(std::move(villain), 3)->run(sequence({delay(lasts + 1), removeSelf()}));
    }
    shooter.after(lasts, [&shooter] { shooter.doWaikikiActions(); });
}

}  // namespace

// The constructor alone gives no playable level; init() does the rest. When it fails, the
// half-built shooter is destroyed here, and its destructor takes back the instance pointer that
// init() had already set.
std::unique_ptr<LayerWordShooter> LayerWordShooter::create() {
    std::unique_ptr<LayerWordShooter> shooter(new LayerWordShooter);
    return shooter->init() ? std::move(shooter) : nullptr;
}

// A new level is built before the old one goes, so the pointer may be the new one's already.
LayerWordShooter::~LayerWordShooter() {
    if (instance == this) instance = nullptr;
}

// Order matters here. The level file is read before the board and the boss's life are made from
// it, and the scenery is loaded before the counter and launcher look for their parts in it. A
// false return leaves the object unfit for play.
bool LayerWordShooter::init() {
    level = LevelXmlSyntax::level();
    if (SqlShowAd()) sendMesseageTorontoAndroid(201);
    sendMesseageTorontoAndroid(20000 + level);
    instance = this;
    startTime = getAllUneasy();
    // The stored count does not yet include this try, so a count of 0 gives 1, the value that lets
    // the villain show himself below.
    levelPlayTimes = GameDoorPlan::get(EGameConfig::LevelPlayCount) + 1;
    Node::setSize(stage::designSize());

    LevelXmlSyntax::dataProbably();
    if (!LevelXmlSyntax::readLevel(level)) {
        log::complain("level " + std::to_string(level) + " cannot be read");
        return false;
    }
    auto scenery = loadLayout(kBackground);
    auto blocker = loadLayout("level/blocker.csb");
    if (scenery) background = add(std::move(scenery));
    if (blocker) inputBlocker = add(std::move(blocker), 2)->child("veil");
    // inputBlocker is the child "veil", not the layout around it, so a blocker layout without that
    // child also ends the level here.
    if (!background || !inputBlocker) {
        log::complain("level " + std::to_string(level) + " has no background");
        return false;
    }

    shotCounter = make<NodeDelegateCtsRing>();
    shotCounter->setPeNode(part(*background, "shots"));
    if (!plateAdvice()) return false;
    // At least one life, whatever the level file says: OctopusBoss::feels ignores hits once the
    // life is below 1.
    bossLife = std::max(1, skullBoss() ? LevelXmlSyntax::defeatData.life : LevelXmlSyntax::defeatThrowData.life);
    GrabLightInit();
    bringBoosters();
    bottomSingInit();
    specialBallPanel = add(LayerEnemydcomIncremental::create());
    chargeMeters = make<NodeYoungdumplings>(*this);
    hud = add(LayerHoldUI::create());
    guideLayer = add(OutBubbleGratefulGuide::create());
    aimLightUpdateChess();
    setInput(false);
    opening_ = make<Node>();

    TouchListener fingers;
    fingers.began = [this](const Touch& t) { return onTouchBegan(t.at); };
    fingers.moved = [this](const Touch& t) { onTouchMoved(t.at); };
    fingers.ended = [this](const Touch& t) { onTouchEnded(t.at); };
    fingers.cancelled = [this](const Touch& t) { onTouchCancelled(t.at); };
    listen(std::move(fingers));
    listenForEarlyFinger();

    plateUpdateRemember();
    WritingbrushUpdatePosition();
    plateThrowMulti_threadInit();
    plateToKillRowset();
    plateModifierMoveUp();
    // Three ways lead to doWaikikiActions: after the villain's 2.67 s, at once, or from the
    // octopus's landing. That is why plateThrowMulti_threadInit has to run before this test: it
    // sets octopus.
    if (skullBoss() && levelPlayTimes == 1)
        showVillain(*this);
    else if (!octopus)
        doWaikikiActions();  // else it does, when it has come
    updateLostDisplay();
    if (level <= 499) {
        char text[48];
        // Level 7 on its second try gives "level@007#play_times@002". Larger numbers just take
        // more digits, and the buffer has room for them.
        std::snprintf(text, sizeof text, "level@%03d#play_times@%03d", level, levelPlayTimes);
        CollapseEventNew("level_reach", text);
    }
    return true;
}

// All aiming pictures hang under one root, so a single setVisible hides or shows them together.
// The root itself belongs to gridRoot and moves with the board, so gridRoot must exist before this
// call.
void LayerWordShooter::GrabLightInit() {
    aimPictures_ = std::make_unique<AimPictures>();
    aimPictures_->root = gridRoot->add(std::make_unique<Node>(), 6);
    aimPictures_->line = aimPictures_->root->make<AimLine>();
    aimPictures_->landingGhost = aimPictures_->root->make<Sprite>("parallel/june/comm_aggregation.png");
    aimPictures_->landingGhost->setScale(bubbleScale);
    auto face = std::make_unique<Sprite>();
    face->setPosition(60, 60);
    face->setOpacity(170);
    // The face is a child of the landing ghost and takes its position and scale from it; only the
    // ghost needs moving.
    aimPictures_->ghostBubble = aimPictures_->landingGhost->add(std::move(face), -1);
    aimPictures_->root->setVisible(false);
}

// Needs the background, whose parts hold the cup and the wren. queueSlots has to be at least 1,
// for the glow, and no more than the 3 places in bottomBubblePoses, which are read without a range
// check.
void LayerWordShooter::bottomSingInit() {
    constexpr char launcher[] = "level/launcher.csb";
    Node* shown = add(layoutOrNothing(launcher));
    shown->setPosition(bottomBubblePoses[0]);
    launcherTimeline = timelineOn(*shown, launcher);
    launcherTimeline->hold(52);
    cup_ = part(*background, "shots/cup");
    wren_ = part(*background, "shots/wren")->add(std::make_unique<RimWren>());

    for (int i = 0; i < queueSlots; ++i) {
        RelaxBubbleWhen* shot = makeShot(plateCoffeeColor(), bottomBubblePoses[static_cast<std::size_t>(i)]);
        // The shots are in the queue already but have no size, so they are not seen until
        // something scales them up.
        shot->setScale(0);
        shotQueue.push_back(shot);
    }
    constexpr char glow[] = "level/loaded_glow.csb";
    // Hung on the loaded shot itself, the glow moves, scales and disappears with it.
    shotGlow = shotQueue[0]->add(layoutOrNothing(glow), -1);
    timelineOn(*shotGlow, glow)->play(0, 480, true);
}

void LayerWordShooter::endOpening() {
    if (opening_) opening_->remove();
}

// The board comes up from below; on the first level it is there at once.
void LayerWordShooter::plateModifierMoveUp() {
    if (level == 1) return;
    float height = visibleSize.height;
    // The start is a screen height plus the board's own height below, but never more than two
    // screens. With a screen of 1280 and bubbles of 72, 10 rows start at -2000; 30 rows would be
    // -3440 and start at -2560. The way takes 1.2 s either way, so the limit also bounds the
    // speed.
    gridRoot->setY(std::max(-2 * height, -(static_cast<float>(rowCount) * bubbleSize + height)));
    gridRoot->run(sequence({delay(0.3f), ease(Ease::SineOut, moveTo(1.2f, Vec2{}))}));
}
