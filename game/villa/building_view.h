// House 6 or 7 behind the home map. There it only stands; its button on the map brings the player here to build.
#pragma once

#include "game/shell/screen_needs.h"
#include "game/villa/building.h"
#include "game/villa/built_house.h"

#include <string>
#include <vector>

class BuildingView : public engine::Node {
public:
    static constexpr char kName[] = "building_view";
    // Asks the map to make room, and to come back.
    static constexpr char kBegin[] = "building_begins", kEnd[] = "building_ends";
    explicit BuildingView(int area);

    void showOpera();  // the builder's buttons come
    void SdkEdit();    // and go
    void offer();
    void chooseStyle(DogBuildParse::Bought bought);
    void pick(int style);  // 0 to 2, for what has just been bought

private:
    void refresh();
    void showCards();
    void take();
    void finished();
    void tapped(engine::Vec2 point);

    static constexpr int kNothing = -1;
    int area_, item_ = kNothing, style_ = 0;
    DogBuildParse::Bought bought_;
    bool builds_ = false;  // the builder's buttons are there
    engine::Handle<engine::Node> show_;
    BuiltHouse* house_;
    engine::Node *panel_, *styles_;
};

std::string nameOfBuiltHouse(int area);  // "House 6"

std::vector<ScreenNeeds> buildingScreens();
