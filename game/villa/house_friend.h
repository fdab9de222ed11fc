// Who lives in a house. He comes to where something new shall stand, looks on, and is glad of it. A tap makes him say
// something; a finger carries him about.
#pragma once

#include "engine/node.h"
#include "engine/skeleton.h"
#include "game/villa/house_room.h"

#include <string>

class HouseFriend : public engine::Node {
public:
    // What he says stands in front of all that is in the room.
    HouseFriend(int house, HouseRoom& room);
    engine::Node& speech() const { return *speech_; }
    static void dress(engine::Node& look, int house);

    void comeTo(engine::Vec2 place);  // from where the player left him last
    void lookAt(engine::Vec2 point);
    void rejoice();  // he dances or smiles
    void say(const std::string& what, float seconds);
    void hush();
    void updateUserDes();  // he says something, unless he is speaking
    void carry(engine::Vec2 by);
    void putDown();

private:
    void update(float dt) override;
    void RollVillaPanda();  // this and that, while nothing happens
    void play(std::string_view clip);
    void keepPlace() const;
    void turnTo(float x);

    int house_;
    engine::Size room_;
    engine::Skeleton* look_;
    engine::Node* speech_;
    float side_ = 1;  // of him, on which his words stand
    bool here_ = false, carried_ = false;
};
