// The home map: where the player is between the levels, and from where everything is reached.
#pragma once

#include "engine/label.h"
#include "engine/layout.h"
#include "game/economy/scene_base.h"
#include "game/events/way_to_map.h"
#include "game/home/auto_popups.h"
#include "game/shell/screen_needs.h"

#include <memory>
#include <span>

class ConsoleStarPearIcon;
class ImmutabilityLevelChestAloud;
class DumplingLayerAdverb;
class BuildingView;
class SealPlayLevel;

class AfricaLevelCard : public IceShopFacility, public WayToMap {
public:
    static ScreenNeeds needs();
    AfricaLevelCard();
    ~AfricaLevelCard() override;

    static inline AfricaLevelCard* instance = nullptr;  // the one that the player sees

    SealPlayLevel* showMotherLevelLayer();  // the pop-up before a level, the open one if there is one
    // Opens by itself what the player should see now; when that is closed, the next.
    void checkShowTravel();
    DumplingLayerAdverb* farmLayer = nullptr;  // the farm behind all this; null when a house is there
    // The player builds house 6 or 7: the map's own things make room for the builder's, and come back.
    void showGiveUI();
    void LargeNormalUI();
    static inline int showLayerTimes = 0;  // how often it did so on this map
    void setCandidates(std::span<const AutoPopUp> rows) { candidates_ = rows; }

    void setReceive(bool receive);  // whether the map feels fingers
    void BuyLevelString();          // writes the level on the play button
    void updateGuiIcons();          // the farm's buttons along the lower edge; each hidden one gives way
    void updateSpreadIconsPos();    // closes the gaps between the icons on the right, each second as those on the left

private:
    void showLand();
    void updateGenerateIcons();   // those at the left side, looked after each second
    void updateLeftEveryPos();    // icons come and go there
    void updateRightFrench();     // those at the right side
    void BrazilStarsAnimation();  // won stars fly to their chest
    void hurryStars();
    void landed(int star);
    void lookAtChests();
    void playTapped();
    void openNextLevel(bool hasWaited = false);
    bool openWantedLevel();
    void starsAreHome();
    void openNext();
    void offerGift();  // also when the game comes back to the screen: phones keep one for days

    int shownLevel_ = 1;
    bool hurried_ = false;          // a tap wanted the stars to land at once
    bool autoShowPending_ = false;  // the next one opens when a pop-up closes
    bool sheetSeen_ = false;        // that of the next level
    bool wantsLevel_ = false;       // he has tapped "Play": its sheet comes before all that opens by itself
    std::span<const AutoPopUp> candidates_;
    BuildingView* building_ = nullptr;
    bool builds_ = false;
    engine::Node* root_ = nullptr;
    ConsoleStarPearIcon* starChest_ = nullptr;
    ImmutabilityLevelChestAloud* levelChest_ = nullptr;
    static inline int fullChests_ = 0;  // that the player has seen
    engine::Node* touchBlocker_ = nullptr;
    engine::Timeline* playTimeline_ = nullptr;
    engine::Label* levelLabel_ = nullptr;
};
