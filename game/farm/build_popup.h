// What is built next, what it costs, and how far it is to the next large chest. When half a land is done it comes by
// itself, and its bar fills.
#pragma once

#include "game/farm/farm_progress.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

#include <functional>

class FarmTerrificBuildFrom : public PopUp {
public:
    static constexpr char kName[] = "FarmLayerBuildInformation";
    static void showFull(engine::Node& parent, const BuiltItem& last, std::function<void()> seen);
    static ScreenNeeds needs();
    bool init();                                                   // to build
    bool init(const BuiltItem& last, std::function<void()> seen);  // all that the chest takes has been built

private:
    bool show(int land, int item, int done);  // the thing, and how many of its half stand
    void showNextChest(int land, int built);
    void build();
};
