// A friend's house behind the home map. Its next piece of furniture stands pale at its place, under a mark that opens
// its price.
#pragma once

#include "game/shell/land_window.h"
#include "game/shell/screen_needs.h"
#include "game/villa/houses.h"

#include <string>
#include <vector>

class HouseView : public LandWindow {
public:
    static constexpr char kName[] = "house_view";
    static ScreenNeeds needs();
    HouseView();

private:
    // A picture of the room: what is old stands until its piece is bought, the others come with it.
    struct Picture {
        engine::Node* node;
        std::string comes;  // "old", "fade", "pop"
        int piece;
        int until;  // the piece that takes its place
    };
    void tappedBeside() override { closePrice(); }

    void readPictures();
    void showRoom();           // at once, as it is stored
    void look(float seconds);  // at the next piece
    void placeMark();
    void openPrice();
    void closePrice();
    void buy();
    void flyStars(int stars);
    void reveal(int piece);
    void goOn(const houses::Bought& bought);

    int house_;
    std::vector<Picture> pictures_;
    engine::Node *room_, *next_;
};
