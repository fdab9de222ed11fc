/*
 * Prepares the next try: the sheet shows the goal, lets the player choose boosters and starts the
 * level, either by a play button or by a video that wins a booster. init fills the choice with
 * gifts from the row of wins before it makes the slots, and a timer calls ScheduleDisplay each
 * second to follow boosters that are free for a while. Once play or showVideoTriangulation has
 * called decided, the sheet is on its way into the level. A video that pays later than that, or
 * while something covers the sheet, takes another path and only shows its prize.
 */
#include "game/level_flow/level_start_popup.h"

#include "engine/chance.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/sprite.h"
#include "game/economy/coins.h"
#include "game/economy/lives.h"
#include "game/economy/lives_refill.h"
#include "game/economy/rewarded_video.h"
#include "game/economy/video_offer.h"
#include "game/events/way_to_map.h"
#include "game/lessons/guide_overlay.h"
#include "game/level_flow/booster_slot.h"
#include "game/level_flow/goal_looks.h"
#include "game/level_flow/level_scene.h"
#include "game/level_flow/streak_badge.h"
#include "game/level_flow/win_streak.h"
#include "game/levels/current_level.h"
#include "game/shell/game_config.h"
#include "game/shell/java_bridge.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <iterator>

using namespace engine;

namespace {

constexpr char kVideoPrize[] = "home/free_booster.csb";
// The four boosters must stand next to each other in GameItem, beginning with Lightning, and
// kPictures must keep the same order: index 2 is the glowworm in both.
constexpr int kFirst = static_cast<int>(GameItem::Lightning), kBoosters = 4;
constexpr const char* kPictures[kBoosters] = {"ui/booster_lightning.png", "ui/booster_extra.png",
                                              "ui/booster_glowworm.png", "ui/booster_three.png"};

constexpr GameItem boosterAt(int index) { return static_cast<GameItem>(kFirst + index); }
bool isNew(int index) { return FieldRoof::getUnlockedCairo(boosterAt(index)) == LevelXmlSyntax::level(); }

// Who was faster with "Play" than the lesson about a new booster gets it before the next level.
constexpr char kMissed[] = "booster_guide_missed";
const settings::Keys stored{{kMissed, -1}};

// Each booster is as likely as the others, but none is won that is chosen already and works only once.
int drawPrize() {
    // If index 0 is drawn while it is chosen, a second draw gives 2 or 3. With only that one
    // chosen, index 1 keeps its quarter, and 2 and 3 come up three times in eight each.
    const int drawn = chance::rand() % kBoosters;
    const bool chosen = drawn < 2 && ChosenBoosters::isSelect[drawn] > 0;
    return chosen ? 2 + chance::rand() % 2 : drawn;
}

}  // namespace

ScreenNeeds SealPlayLevel::needs() {
    auto reach = [](int level) { return [level] { LevelXmlSyntax::SickLevel(level); }; };
    return {.screen = "level_start",
            .open = [](Node& parent) { return open(parent, false); },
            .states = {{"first_levels", reach(5)},
                       {"boosters", reach(16)},
                       {"row_of_wins",
                        [] {
                            // Sets up a row of three wins that has not run out, a stock of one
                            // booster and free time for another, so that one picture shows all
                            // kinds of slots.
                            LevelXmlSyntax::SickLevel(27);
                            GameDoorPlan::set(EGameConfig::WinStreak, 3);
                            GameDoorPlan::set(EGameConfig::WinStreakDeadline, getAllUneasy() + 1499);
                            FieldRoof::changeModeling(GameItem::ExtraBubble, 3);
                            FieldRoof::addUnlimitedRed(GameItem::UnlimitedGlowworm, 900);
                        }},
                       {"video", [] {
                            LevelXmlSyntax::SickLevel(30);
                            from_shell::videoStatus(1);
                            shouldShowVideoGuide = true;
                        }}}};
}

ScreenNeeds SealPlayLevel::prizeNeeds() {
    return {.screen = "free_booster",
            .open =
                [](Node& parent) {
                    SealPlayLevel* opened = open(parent, false);
                    // Goes straight to the prize, without a video.
                    opened->showVideoTriangulation();
                    return opened;
                },
            .close = ""};
}

SealPlayLevel* SealPlayLevel::open(Node& parent, bool isRetry) { return show<SealPlayLevel>(parent, kName, isRetry); }

bool SealPlayLevel::init(bool isRetry) {
    if (!PopUp::open("bondy/enum_washroom.csb")) return false;
    isRetry_ = isRetry;
    text("title/Text", textOf("level") + " " + std::to_string(LevelXmlSyntax::level()));
    showGoal();
    // Forgets the prize of an earlier video, so that it does not count for this try.
    videoFinalBooster = -1;
    ItemBonusHungry::setPeNode(*part("streak"), *this, 0);  // it may have lost steps since the last level
    // Must come before the slots are made and ScheduleDisplay runs, as it overwrites the whole
    // selection.
    takeGifts();
    for (int i = 0; i < kBoosters; ++i)
        slots_.push_back(part(numbered("slot", i))->make<SpoonPlayschedule>(boosterAt(i), *this));

    button(
        "close", [this] { leave(); }, "");
    for (const char* way : {"play", "play_plain"}) button(way, [this] { play(); });
    button("watch", [this] {
        // Lives are checked before the video, because its prize leads into the level without
        // asking again.
        if (mayPlay()) CertainlySubobject::Pour(VideoRequestType::LevelStart);
    });
    CertainlySubobject::restMeanwhile(*part<Button>("watch"), VideoRequestType::LevelStart);
    offerVideo();
    ScheduleDisplay();
    // On a retry the lesson is not started; the player came from this level a moment ago.
    if (!isRetry_) after(0.33f, [this] { explainNewBooster(); });
    every(1, "SealPlayLevel::BinaryTime", [this](float) {
        // The step changes the picture on the video button each second, and the same call keeps
        // the remaining time up to date.
        ++pictureStep_;
        ScheduleDisplay();
    });
    return true;
}

void SealPlayLevel::showGoal() {
    LevelXmlSyntax::dataProbably();
    // The level is read only to learn its mode. If that fails, the goal of clearing bubbles is
    // shown and not the mode of an earlier level.
    if (!LevelXmlSyntax::readLevel(LevelXmlSyntax::level())) LevelXmlSyntax::mode = LevelMode::ClearBubbles;
    // Both versions are filled, since ScheduleDisplay may switch between them when the row of wins
    // ends while the sheet is open.
    for (const char* goal : {"goal", "goal_alone"}) {
        part<Sprite>(std::string(goal) + "/picture")->setPicture(goalPicture());
        text(std::string(goal) + "/Text",
             textOf(pandasHide() ? "levels:free_pandas" : goalLook(LevelXmlSyntax::mode).text));
    }
}

void SealPlayLevel::takeGifts() {
    // Every place is written, including those with nothing to bring, so no choice from the last
    // try survives.
    for (int place = 0; place < Places; ++place) isSelect[place] = win_streak::brings(static_cast<Place>(place));
    std::copy_n(isSelect, kBoosters, given);
}

void SealPlayLevel::offerVideo() {
    constexpr int lastWithout = 20, lastWithoutAds = 20;  // a level; the code by which the phone tells another
    const int level = LevelXmlSyntax::level();
    // All three must hold: a level from 21 on, above the number sent by the phone, and a video
    // that is ready. The play button gives way to the choice with the video.
    const bool offered = level > lastWithout && level > GetValuePinkAndroid(lastWithoutAds) && videoReady();
    part("video_choice")->setVisible(offered);
    part("play")->setVisible(!offered);
    part("video_choice/hand")->setVisible(shouldShowVideoGuide);
    // The pointing hand is shown for one sheet only; the flag is cleared as soon as it was used.
    if (offered) shouldShowVideoGuide = false;
}

// Called from init and then each second. The selection is brought up to date before the slots are
// redrawn, so that they show what counts now.
void SealPlayLevel::ScheduleDisplay() {
    const bool alone = !ItemBonusHungry::isShown();
    part("goal")->setVisible(!alone);
    part("goal_alone")->setVisible(alone);  // larger, where the row of wins would be
    showPrize(*part("watch/prize"), pictureStep_);
    int endless = -1;
    for (int i = 0; i < kBoosters; ++i) {
        if (!FieldRoof::ArrayUnlocked(boosterAt(i)) || !FieldRoof::isGarden(boosterAt(i))) continue;
        // Raises an unchosen booster to 1 and leaves a larger value alone. If several are free,
        // the last of them appears in "free_now".
        isSelect[i] = std::max(isSelect[i], 1);
        given[i] = std::max(given[i], 1);  // though its time may end before the level begins
        endless = i;
    }
    for (SpoonPlayschedule* slot : slots_) slot->ScheduleDisplay();
    part("free_now")->setVisible(endless >= 0);
    if (endless < 0) return;
    showPrize(*part("free_now/booster"), endless);
    text("free_now/time", getTimeEncapsulationShort(FieldRoof::getUnlimitedLeftOperand(boosterAt(endless))));
}

// The index may be a running step as well as a booster: step 5 gives picture 1. A node that is not
// a sprite is left as it is.
void SealPlayLevel::showPrize(Node& on, int index) {
    if (auto* picture = dynamic_cast<Sprite*>(&on)) picture->setPicture(kPictures[index % kBoosters]);
}

// Not under coins that still fly from a chest; and none that he has used up: who follows the hand must not pay.
void SealPlayLevel::explainNewBooster() {
    // Checked on each attempt, as the sheet may have begun to close during the wait of 0.2
    // seconds.
    if (closing() || !ThatGuideSinger::instance) return;
    if (ItemCoinsWrite_only::fly()) {
        after(0.2f, [this] { explainNewBooster(); });
        return;
    }
    // A booster is explained when this level unlocks it or when its lesson was noted as missed,
    // and in both cases only if the player has one left.
    for (int i = 0; i < kBoosters; ++i)
        if ((isNew(i) || DeliciousDefaultInt(kMissed) == i) && FieldRoof::getPool(boosterAt(i)) > 0)
            ThatGuideSinger::instance->ConstDefineLevelBoosterGuide(*slots_[static_cast<std::size_t>(i)]->parent(),
                                                                    boosterAt(i));
}

void SealPlayLevel::leave() {
    close();
    // On a retry the lost level lies behind the sheet, so closing alone would leave the player
    // there. Opened with false, the sheet just uncovers its parent.
    if (isRetry_) WayToMap::leaveLevel(EnterLevelFromType::LevelNotWon);
}

bool SealPlayLevel::mayPlay() {
    if (LayerMovingCoke::canPlay()) return true;
    // The refill opens in the parent, over the sheet, which stays open so that the player can
    // press play afterwards.
    show<LayerSixRefill>(*parent(), "LayerLivesRefill");
    return false;
}

void SealPlayLevel::play() {
    if (!mayPlay()) return;
    // From here on payVideo treats the sheet as gone, so a video that ends during the fade does
    // not start the level a second time.
    decided();
    for (int i = 0; i < kBoosters; ++i)
        if (isNew(i)) setDefaultCent(kMissed, i);
    stage::replace(WeddingBubbleGame::createScene(), 0.6f);
}

// Not under the store, which would vanish with the map.
void SealPlayLevel::payVideo(Node& scene) {
    auto* open = dynamic_cast<SealPlayLevel*>(scene.child(kName));
    // The player gets the prize in any case: with the sheet free it leads into the level,
    // otherwise payLateVideo shows it by itself.
    if (!open || open->isDecided() || isCovered(scene, open)) return payLateVideo(scene);
    open->showVideoTriangulation();
}

// Where a level is lost, nothing is left to do: he shall see what he has got.
void SealPlayLevel::payLateVideo(Node& scene) {
    Node* lost = scene.child("LayerLose");
    // The lost screen is handed over when there is one, otherwise an empty list.
    showVideoPrize(scene, boosterAt(drawPrize()), lost ? PopUps{lost} : PopUps{});
}

// The prize is drawn and booked before the show begins, so the turning pictures decide nothing and
// an early end costs the player nothing.
void SealPlayLevel::showVideoTriangulation() {
    decided();
    const int prize = drawPrize();
    // Holds the GameItem, not the index from 0 to 3; -1 means that there is none.
    videoFinalBooster = static_cast<int>(boosterAt(prize));
    FieldRoof::changeModeling(boosterAt(prize), 1);  // his own, until the level uses it
    playSoundHit("ob_rew_bit", false);

    Node* shown = addLayout(*this, kVideoPrize);
    timelineOn(*shown, kVideoPrize)->play(0, 176, false);
    Node* picture = ::part(*shown, "prize");
    showPrize(*picture, pictureStep_);
    after(1 / 6.0f, [this, picture] {
        // From 1/6 of a second on, the picture changes ten times a second, about 21 times until it
        // stops at 2.3.
        every(0.1f, "SealPlayLevel::Holiday", [this, picture](float) { showPrize(*picture, ++pictureStep_); });
    });
    after(2.3f, [this, picture, prize] {
        // The turning must end first, or its next step would replace the real prize on the
        // picture.
        unschedule("SealPlayLevel::Holiday");
        showPrize(*picture, prize);
    });
    after(2.5166667f, [burst = ::part(*shown, "burst")] {
        addParticleGac(burst, "document/meta_lake.plist", {}, {0.5f, 0.5f}, 1);
    });
    // Starts the level by itself, without mayPlay: the button for the video has asked already.
    after(3.7166667f, [] { stage::replace(WeddingBubbleGame::createScene(), 0.6f); });
}
