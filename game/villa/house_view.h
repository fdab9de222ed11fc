// A friend's house behind the home map. Its next piece of furniture stands pale at its place, under a mark that opens
// its price.
#pragma once

#include "game/shell/land_window.h"
#include "game/shell/part.h"
#include "game/shell/screen_needs.h"
#include "game/villa/house_friend.h"
#include "game/villa/house_room.h"
#include "game/villa/houses.h"

class HouseView : public LandWindow {
public:
    static constexpr char kName[] = "house_view";
    static ScreenNeeds needs();
    HouseView();

    // For the guide, which presses the same.
    engine::Node* mark() const { return part(*next_, "mark"); }
    engine::Node* price() const { return part(*next_, "price"); }
    HouseFriend& owner() const { return *friend_; }
    void openPrice();
    void buy();

private:
    void tappedBeside() override { closePrice(); }
    void hurried() override;
    void showPress(engine::Node& button, bool down) override;

    void bindButtons();
    void tapFurniture(const HouseRoom::Picture& tapped);
    void look(float seconds);  // at the next piece; the friend comes along
    void placeMark();
    void closePrice();
    void reveal(int piece);
    void goOn(const houses::Bought& bought);
    void leave();  // a finished house
    void openNextHouse();

    int house_;
    HouseRoom* room_;
    HouseFriend* friend_;
    engine::Node* next_;
    std::function<void()> goesOn_;          // when the new piece has been looked at
    engine::Handle<engine::Node> looking_;  // until then
};
