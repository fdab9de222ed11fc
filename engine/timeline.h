// Plays the moves of a layout's timeline, or of one animation of a skeleton, on the nodes below a node.
#pragma once

#include "engine/layout_file.h"
#include "engine/node.h"

#include <memory>
#include <vector>

namespace engine {

// Writes a value only when it changes: what code sets on a node that is not moving just now, stays.
class MovesPlayer {
public:
    // `moves` outlives the player, or shares its life with `owner`.
    void use(std::shared_ptr<const void> owner, const Moves* moves);

    // Looks the nodes up anew, so that nodes that came or went since the last time are no matter. Not `afresh`, it goes
    // on from what it has written: where that does not change, what code set since stays.
    void play(Node& root, int first, int last, bool loop, bool afresh = true);
    void stop() { playing_ = false; }
    void endAfterThisRound() { loop_ = false; }
    void step(float frames);  // only while playing(); returns at the last frame

    bool playing() const { return playing_; }
    float frame() const { return at_; }
    const Moves* moves() const { return moves_; }

private:
    struct Written {
        float value[3];
        std::size_t key = 0;  // the one that lies ahead
        bool any = false;
    };
    void write();

    std::shared_ptr<const void> owner_;
    const Moves* moves_ = nullptr;
    std::vector<Handle<Node>> nodes_;
    std::vector<Written> written_;  // for each track
    float at_ = 0, first_ = 0, last_ = 0;
    bool playing_ = false, loop_ = false;
};

}  // namespace engine
