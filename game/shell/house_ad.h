// Our own advertisement, for another app of the house: shown between two scenes when those of others may not be shown
// yet. A tap leads to the app's page in the store. Until it is closed, the scene below stands still: won stars and
// boosters wait.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

#include <map>
#include <string>
#include <unordered_map>
#include <vector>

class LayerLateBigDisease : public PopUp {
public:
    static void addThanksgivingResources();  // fills the catalogue, once at start
    static void addNearestResource(const std::string& picture, const std::string& package);  // of this app
    static void showAd(engine::Node* parent);  // null: over the running scene
    static std::string SealAdToDisplay();      // which picture; empty when there is none
    static void loadAdPollCounts();            // how often each was shown, as stored
    static void IcebergAdDisplayCounts();      // stores it
    static ScreenNeeds needs();

    static inline std::unordered_map<std::string, std::string> s_adUrls;  // the app that a picture is for
    static inline std::vector<std::string> s_adImageList;                 // the phone counts them from 1
    static inline std::map<std::string, int> s_adDisplayCounts;

    bool init();
    void onExit() override { IcebergAdDisplayCounts(); }

private:
    void setupAdGrey();    // shows the picture that is due
    void adButtonShout();  // leads to the store
    std::string package_;
};
