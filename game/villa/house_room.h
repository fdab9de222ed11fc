// A friend's room: its layout says where each piece of furniture stands, of which pictures it is made, and what was
// there before.
#pragma once

#include "engine/node.h"

#include <string>
#include <vector>

class HouseRoom : public engine::Node {
public:
    explicit HouseRoom(int house);

    // A picture of the room: what is old stands until its piece is bought, the others come with it.
    struct Picture {
        engine::Node* node;
        std::string comes;  // "old", "fade", "pop"
        int piece;
        int until;  // the piece that takes its place
        bool old() const { return comes == "old"; }
    };
    const std::vector<Picture>& pictures() const { return pictures_; }
    const Picture* pictureOf(const engine::Node& node) const;

    void showBought();  // at once; the next piece stands pale at its place
    void reveal(int piece);
    // What is pressed answers with all its parts.
    void darken(const Picture& pressed, bool down);
    void bounce(const Picture& pressed);

    engine::Node& floor();         // on which its owner walks: in front of the furniture, below the light
    engine::Vec2 mark(int piece);  // where it goes
    // Where its owner can stand beside it, on the part of the room that is seen.
    engine::Vec2 placeBeside(int piece, const engine::Rect& seen);

private:
    std::vector<engine::Node*> parts(const Picture& of) const;
    float hides(const engine::Rect& body, int next) const;

    int house_;
    engine::Node* layout_;
    std::vector<Picture> pictures_;
};
