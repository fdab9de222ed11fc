// The friend asks for his first piece of furniture: a tap on the mark, a tap on the price. Once, when the stars
// suffice.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class HouseView;

class BusyVillaGuide : public PopUp {
public:
    static constexpr char kName[] = "BusyVillaGuide";
    static ScreenNeeds needs();
    static bool isDue();
    static bool open(engine::Node& map);  // false when it shows no house

    bool init(HouseView& house);

private:
    void showPrice();
    void point(std::vector<engine::Handle<engine::Node>> bright, engine::Node& at, std::string_view says);

    HouseView* house_ = nullptr;
};
