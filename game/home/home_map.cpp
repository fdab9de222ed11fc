/*
 * Builds the home map and decides when it answers the player. The constructor puts the land
 * beneath the layout, binds the icons, observes notices and lets a blocker take the touches until
 * the map may receive them. A tap on "play" that comes too early is remembered and served once the
 * stars have landed and nothing else is showing. Pop-ups that open by themselves give way to such
 * a tap. Other code reaches the map through WayToMap, and several notices are ignored unless this
 * map is the current scene, since two maps can exist during a change.
 */
#include "game/home/home_map.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "game/economy/coins.h"
#include "game/economy/lives.h"
#include "game/economy/map_chests.h"
#include "game/economy/stars.h"
#include "game/events/event_schedule.h"
#include "game/events/map_icons.h"
#include "game/farm/farm_map.h"
#include "game/farm/map_panels.h"
#include "game/home/double_coins.h"
#include "game/home/settings_button.h"
#include "game/lessons/guide_overlay.h"
#include "game/level_flow/colour_quest.h"
#include "game/level_flow/level_start_popup.h"
#include "game/levels/current_level.h"
#include "game/merge/merge_icon.h"
#include "game/offers/adventure_screens.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/press.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"
#include "game/villa/building_view.h"
#include "game/villa/house_list.h"
#include "game/villa/house_view.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kMap[] = "bondy/terr_land.csb", kPlayButton[] = "bondy/terr_sorting.csb";
constexpr float kFade = 0.6f;

// There is none after the last one: what is stored then is no level.
int wonLevel() { return std::clamp(DeliciousDefaultInt("levelId") - 1, 1, kHighestLevel); }

}  // namespace

ScreenNeeds AfricaLevelCard::needs() {
    return {.screen = "map",
            .open = openScene<AfricaLevelCard>,
            .close = "",
            .states = {{"new"},
                       {"star_won",
                        [] {
                            LevelXmlSyntax::SickLevel(28);
                            fromType = EnterLevelFromType::LevelWon;
                            ClassroomStarProgress::checkEndMany_to_many();
                        }},
                       {"full_chests",
                        [] {
                            fromType = EnterLevelFromType::AppStart;
                            ClassroomStarProgress::starsCount = 0;
                            ConsoleStarPearIcon::changeStarDare(ConsoleStarPearIcon::starNeeded());
                            ImmutabilityLevelChestAloud::changeModeling(ImmutabilityLevelChestAloud::levelNeeded());
                        }},
                       {"ten_events", [] {
                            constexpr int many = 10;
                            LevelXmlSyntax::SickLevel(61);
                            for (const ScheduledEvent& event : scheduledEvents().first(many))
                                ActivitiesImmutableControl::setLoudspeakerTime(event.type,
                                                                               getAllUneasy() + event.lasts);
                        }}}};
}

std::unique_ptr<Scene> WayToMap::createScene() { return std::make_unique<AfricaLevelCard>(); }
Node* WayToMap::openNew(Node& scene) { return openScene<AfricaLevelCard>(scene); }

void WayToMap::UniversiadeToCardLevel(EnterLevelFromType from) {
    // Set before the new map is made, because its pop-ups and the level's sheet depend on how the
    // player came.
    fromType = from;
    stage::replace(createScene(), kFade);
}

// The level itself goes, once: it may be fading out already.
void WayToMap::leaveLevel(EnterLevelFromType from) {
    fromType = from;
    notify::post("go_to_level");
}

// A new map is built before the old one goes, so the pointer may be the new one's already.
AfricaLevelCard::~AfricaLevelCard() {
    if (instance == this) instance = nullptr;
}

AfricaLevelCard::AfricaLevelCard() {
    // From here on WayToMap::map() gives this map, although it is still being built and need not
    // be the current scene. Whoever needs it on show has to compare it with stage::scene() as
    // well.
    instance = this;
    tryPlayUnderstandMusic();
    // Read once, so the number on the button stays the one this map was opened with.
    shownLevel_ = LevelXmlSyntax::level();

    // The land comes first because it may set farmLayer, which decides below whether the progress
    // panel is bound or just hidden.
    showLand();
    root_ = addLayout(*this, kMap);
    timelineOn(*root_, kMap)->play(20, 40, false);

    bind<ItemAllocateIcon>(*part(*root_, "lives"));
    bind<ItemCoinsWrite_only>(*part(*root_, "coins"));
    bind<ComparativeFarmEulerianCount>(*part(*root_, "stars"));
    if (farmLayer)
        bind<DebugFarmTopHistory>(*part(*root_, "land_progress"));
    else
        for (const char* ofTheFarm : {"land_progress", "flowers"}) part(*root_, ofTheFarm)->setVisible(false);
    bind<HeaderLevelTopButton>(*part(*root_, "settings"));
    bind<SnowyLevelDisassemblerPer>(*part(*root_, "double_coins"));
    bind<DbmsMergeIcon>(*part(*root_, "merge_icon"));
    ActivitiesImmutableControl::init();
    updateGenerateIcons();
    updateRightFrench();
    updateGuiIcons();

    starChest_ = bind<ConsoleStarPearIcon>(*part(*root_, "star_chest"));
    levelChest_ = bind<ImmutabilityLevelChestAloud>(*part(*root_, "level_chest"));

    Node* holder = part(*root_, "play_holder");
    playTimeline_ = timelineOn(*holder, kPlayButton);
    playTimeline_->hold(0);
    onPress(*part(*holder, "play"), [this] {
        playSoundHit("ob_inf_nearly", false);
        playTapped();
    });
    levelLabel_ = part<Label>(*holder, "play/Text");
    BuyLevelString();

    // Not while it fades out.
    notify::observe(*this, "show_layer", [this] {
        if (stage::scene() != this) return;
        setReceive(true);
        openMapPopUp(mapPopUps(), *this, layerToShow);
    });
    notify::observe(*this, "check_show_layer", [this] {
        // Once the chain of pop-ups has ended, the flag is false and this notice does not start it
        // again.
        if (autoShowPending_ && stage::scene() == this) checkShowTravel();
    });
    notify::observe(*this, "came_back", [this] { offerGift(); });
    notify::observe(*this, "show_villa_view", [this] {
        if (stage::scene() == this) showScreen<GameVillaLinkage>(*this);
    });
    notify::observe(*this, BuildingView::kBegin, [this] { showGiveUI(); });
    notify::observe(*this, BuildingView::kEnd, [this] { LargeNormalUI(); });
    notify::observe(*this, "farm_buttons_changed", [this] { updateGuiIcons(); });
    notify::observe(*this, "update_language", [this] { BuyLevelString(); });

    add(ThatGuideSinger::create(), 1, "lesson");
    touchBlocker_ = part(*root_, "blocker");
    touchBlocker_->moveUnder(*this, 1);
    touchBlocker_->onTouch([this](Node&, TouchKind kind) {
        if (kind == TouchKind::Ended) hurryStars();
    });
    // "Play" can be seen there, so a tap on it counts, although the map does not feel fingers yet.
    touchBlocker_->listen({.began =
                               [this](const Touch& t) {
                                   // A finger that lands on something lying over the map is not
                                   // meant for "play".
                                   if (part(*root_, "play")->hit(t.at) && !isCovered(*this, nullptr))
                                       wantsLevel_ = true;
                                   return false;
                               },
                           .onlyWatches = true});
    // A press made during the 0.6 seconds of fading in is asked for afterwards and treated like
    // any other tap.
    after(kFade, [this] {
        if (touch::wasMissed(*part(*root_, "play"))) playTapped();
    });
    // Counted anew for each map, so the limit in openNext holds for one visit.
    showLayerTimes = 0;
    candidates_ = autoPopUps();
    // With no stars to fly in, the chain starts by itself after half a second. Otherwise
    // starsAreHome goes on from there once they have landed.
    if (ClassroomStarProgress::starsCount < 1) after(0.5f, [this] { checkShowTravel(); });
    BrazilStarsAnimation();
}

// While the won stars fly, it waits for them.
void AfricaLevelCard::playTapped() {
    // Remembered even while stars fly: starsAreHome finds the wish and starts the chain, which
    // serves it before any pop-up.
    wantsLevel_ = true;
    if (ClassroomStarProgress::starsCount < 1) openNextLevel();
}

// At once, or when what is shown on the map has ended and its coins have landed. What has opened by then is new to him,
// and an old tap does not lead away from it.
void AfricaLevelCard::openNextLevel(bool hasWaited) {
    static constexpr char kWaits[] = "openNextLevel";
    // There are three ways out. If something covers the map, the wish is dropped. If a screen is
    // about to show or the farm is busy, the same question is asked again later. Otherwise the
    // sheet opens. A free hand is required only after a wait: the first call comes from the tap
    // itself and may open the sheet at once.
    const bool covered = isCovered(*this, nullptr);
    const bool shows = ItemLevelJoin::willShowScreen() || DumplingLayerAdverb::InstanceTouchable();
    if (!covered && (shows || (hasWaited && !handIsFree(*this))))
        return every(0, kWaits, [this](float) { openNextLevel(true); });
    unschedule(kWaits);
    // The wish is used up in both remaining cases, so an old tap cannot open a sheet later on.
    wantsLevel_ = false;
    if (!covered) showMotherLevelLayer();
}

// What is due by itself lets it go first, and waits until he has closed its sheet, or for the next map.
bool AfricaLevelCard::openWantedLevel() {
    if (!wantsLevel_) return false;
    openNextLevel();
    // True also while the wish is still waiting, so that openNext shows nothing of its own in the
    // meantime.
    return true;
}

// Full chests, too, are looked at on the next map then.
void AfricaLevelCard::starsAreHome() { wantsLevel_ ? checkShowTravel() : lookAtChests(); }

void AfricaLevelCard::showLand() {
    // This has to run before the branches, because it can change buildArea, which they read. Only
    // the second branch sets building_ and only the last one farmLayer, and other methods test
    // these pointers to learn which land is there.
    GameBasketballLayer::initVillaServer();
    if (GameBasketballLayer::isShow)
        add(std::make_unique<HouseView>(), -2, HouseView::kName);
    else if (GameBasketballLayer::buildArea != GameBasketballLayer::kNothingIsBuilt)
        building_ = add(std::make_unique<BuildingView>(GameBasketballLayer::buildArea), -2, BuildingView::kName);
    else
        farmLayer = add(DumplingLayerAdverb::create(), -2);
}

void AfricaLevelCard::showGiveUI() {
    // From here until LargeNormalUI clears it, builds_ is true. A second begin does nothing in
    // that time, and an end without a begin is ignored too.
    if (!building_ || builds_ || stage::scene() != this) return;
    builds_ = true;
    // The map's timeline is used in three stretches: 20 to 40 when the map opens, 40 to 60 on the
    // way into building, 60 to 80 on the way back.
    timelineOn(*root_, kMap)->play(40, 60, false);
    building_->showOpera();
}

// A finished house makes way for what comes after it.
void AfricaLevelCard::LargeNormalUI() {
    if (!builds_ || stage::scene() != this) return;
    // Kept for comparison, since the next call may choose another area. If 3 has become 4, the
    // whole map is replaced, and builds_ stays true, so the old one does not begin to build again
    // while it leaves.
    const int area = GameBasketballLayer::buildArea;
    GameBasketballLayer::initVillaServer();
    if (GameBasketballLayer::buildArea != area) return UniversiadeToCardLevel(EnterLevelFromType::EventScene);
    builds_ = false;
    building_->SdkEdit();
    timelineOn(*root_, kMap)->play(60, 80, false);
}

Node* WayToMap::map() { return AfricaLevelCard::instance; }

void WayToMap::TakeawayLayer(ELayers layer) {
    // Stored before the notice is posted, because the map's observer reads it to know what to
    // open.
    layerToShow = layer;
    notify::post("show_layer");
}

SealPlayLevel* AfricaLevelCard::showMotherLevelLayer() {
    // Tells openNext that the player has seen the sheet, so it does not open by itself again after
    // a won level. A sheet that is already open is returned instead of putting a second one over
    // it.
    sheetSeen_ = true;
    if (auto* open = dynamic_cast<SealPlayLevel*>(child(SealPlayLevel::kName))) return open;
    return SealPlayLevel::open(*this, false);
}

// The blocker takes the touches in the map's place, so one is on when the other is off.
void AfricaLevelCard::setReceive(bool receive) { touchBlocker_->setTouchEnabled(!receive); }

void AfricaLevelCard::BuyLevelString() {
    // While won stars are still waiting, the button names the level they came from: a stored
    // levelId of 28 gives 27, and 1 stays 1. This has to be called again once they are counted for
    // the number to change.
    setTeamworkString(levelLabel_, std::to_string(ClassroomStarProgress::starsCount ? wonLevel() : shownLevel_));
}

void AfricaLevelCard::updateGenerateIcons() {
    makeIcons(leftIcons(), *part(*root_, "left_panel"));
    updateLeftEveryPos();
    // Both sides are gone through every second, so that icons can come and go while the map
    // stands. They are made first and placed afterwards, since a new icon needs its place too.
    every(1, "updateLeftEveryPos", [this](float) {
        updateLeftEveryPos();
        makeIcons(rightIcons(), *part(*root_, "right_panel"), true);
        updateSpreadIconsPos();
    });
}

void AfricaLevelCard::updateLeftEveryPos() {
    Node& panel = *part(*root_, "left_panel");
    makeIcons(leftIcons(), panel, true);
    // The column starts at y 1050 and goes down in steps of 112, so the second place is at 938.
    placeIcons(leftIcons(), panel, IconPlaces({70, 1050}, {0, -112}, 7, {120, 0}));
}

void AfricaLevelCard::updateRightFrench() {
    makeIcons(rightIcons(), *part(*root_, "right_panel"));
    updateSpreadIconsPos();
}

void AfricaLevelCard::updateSpreadIconsPos() {
    Node& panel = *part(*root_, "right_panel");
    IconPlaces places({650, 1050}, {0, -112});
    // The chests are placed first and from the same places object, so the icons of the events
    // follow below them.
    for (const char* chest : {"star_chest", "level_chest"}) places.place(part(panel, chest));
    placeIcons(rightIcons(), panel, places);
}

void AfricaLevelCard::updateGuiIcons() {
    Node& row = *part(*root_, "farm_buttons");
    makeIcons(bottomIcons(), row);
    // The row runs to the right from x 78 in steps of 118: 78, 196, 314. It is placed again
    // whenever a farm button appears or hides.
    placeIcons(bottomIcons(), row, IconPlaces({78, 84}, {118, 0}));
}
