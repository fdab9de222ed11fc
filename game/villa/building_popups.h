// What opens over the building of houses 6 and 7: things for sale, and the prizes for a finished house.
#pragma once

#include "game/events/event_popups.h"
#include "game/villa/building.h"

#include <functional>
#include <vector>

// Up to three things. The chosen one's stars fly to it, then it closes, and `bought` goes on.
class adverbWorried : public PopUp {
public:
    static constexpr char kName[] = "LayerBuildSelect";
    bool init(std::function<void(DogBuildParse::Bought)> bought);

private:
    void buy(int item, engine::Node& offer);

    std::function<void(DogBuildParse::Bought)> bought_;
};

// The house by night, in the styles that the player chose.
class interviewCap : public EventPrize {
public:
    static constexpr char kName[] = "LayerBuildReward";
    bool init(int area, const OwedGoods& gift, std::function<void()> gone);
};

engine::Node* tellStarsAreMissing(engine::Node& over);
