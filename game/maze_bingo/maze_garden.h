// The garden on the screen: what lies in its cells, the clouds over them, the gate, the panda. It shows; the rules have
// decided.
#pragma once

#include "game/maze_bingo/maze_rules.h"
#include "game/shell/widget.h"

#include <functional>

class MazeGarden : public Widget {
public:
    void init() override {}
    void deal(const MazeBoard& board);      // as it is stored now
    void dealAnew(const MazeBoard& board);  // the same, while clouds roll over it
    MazeCell touched(engine::Vec2 at);      // none, when the panda cannot jump there
    void refuse(engine::Vec2 at);           // what was touched instead shakes its head
    void hop(const MazeStep& step, std::function<void()> landed);
    void clear(const std::vector<MazeCell>& cells);  // their clouds dissolve
    void open(MazeCell cell);                        // what lies there is taken
    void enterGate();
    void sleep();
    void wake();
    engine::Vec2 placeOf(MazeCell cell);  // in the scene
    engine::Node* cell(MazeCell cell) { return part(named("cell", cell)); }
    engine::Node* gate() { return part("gate"); }

private:
    static std::string named(std::string_view what, MazeCell cell);
    MazeCell at(engine::Vec2 world);
    engine::Timeline* moves();  // of the panda
    void turn(NPCMoveType facing);
    void show(MazeCell cell);

    MazeBoard board_;
};
