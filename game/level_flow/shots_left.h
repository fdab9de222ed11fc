// The shots that are left, shown on the base of the shooter.
#pragma once

#include "engine/label.h"
#include "engine/node.h"

class NodeDelegateCtsRing : public engine::Node {
public:
    // Binds it to the ring of the level's background, whose three marks say where the waiting shots stand.
    void setPeNode(engine::Node* ring);
    // Quietly: without the bounce.
    void updateClassCount(int delta, bool quiet);  // so many more shots, or fewer
    void showWine(bool show);                      // the number; hidden while a special ball is loaded
    void showRing();
    engine::Node* ring() const { return ring_; }
    engine::Vec2 countPlace() const;  // where won shots fly to, in the scene

    int shotsLeft = 0;
    int onTheWay = 0;  // more shots that still fly in
    int owned() const { return shotsLeft + onTheWay; }

private:
    engine::Node* ring_ = nullptr;
    engine::Label* count_ = nullptr;
    engine::Label* warning_ = nullptr;  // the last five
};
