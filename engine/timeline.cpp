/*
 * Writes the keyed values of a layout's tracks to nodes as time passes. MovesPlayer does the work:
 * use() gives it the moves, play() sets the range and finds the nodes, and step() advances the
 * time; the last two end in write(), which sets only values that have changed. LayoutTimeline ties
 * such a player to one node and to the motion system, and timelineOn() finds or creates it.
 */
#include "engine/timeline.h"

#include "engine/layout.h"
#include "engine/motion.h"
#include "engine/sprite.h"

#include <algorithm>

namespace engine {
namespace {

void set(Node& node, const Track& track, const float* v, const Moves& moves) {
    switch (track.property) {
        case Property::Position:
            // Tracks tied to an edge shift with the extra room: with an edge of 1 and 160 of room,
            // y rises by 160.
            node.setPosition(v[0], v[1] + static_cast<float>(track.edge) * extraRoom());
            break;
        case Property::Scale:
            node.setScale(v[0], v[1]);
            break;
        case Property::Rotation:
            node.setRotation(v[0]);
            break;
        case Property::Opacity:
            node.setOpacity(channel(v[0]));
            break;
        case Property::Color:
            node.setColor({channel(v[0]), channel(v[1]), channel(v[2])});
            break;
        case Property::Visible:
            node.setVisible(v[0] != 0);
            break;
        case Property::Anchor:
            node.setAnchor({v[0], v[1]});
            break;
        case Property::Picture:
            if (auto* sprite = dynamic_cast<Sprite*>(&node))
                sprite->setPicture(moves.pictures[static_cast<std::size_t>(v[0])]);
            break;
    }
}

}  // namespace

// The owner is held only to keep `moves` alive, which points into it.
void MovesPlayer::use(std::shared_ptr<const void> owner, const Moves* moves) {
    owner_ = std::move(owner);
    moves_ = moves;
    playing_ = false;
}

void MovesPlayer::play(Node& root, int first, int last, bool loop, bool afresh) {
    if (!moves_) return;
    first_ = static_cast<float>(std::max(0, first));
    last_ = std::max(first_, static_cast<float>(last));
    at_ = first_;
    loop_ = loop;
    // A range of one frame does not play, but write() below still sets its pose; hold() relies on
    // that.
    playing_ = last_ > first_;
    nodes_.clear();
    for (const std::string& path : moves_->paths) nodes_.emplace_back(path.empty() ? &root : root.at(path));
    // Forgetting the last values makes write() set every track. Without it, a value equal to the
    // last one written is skipped, and what others did to that property since then stays.
    if (afresh) written_.clear();
    written_.resize(moves_->tracks.size());
    for (Written& w : written_) w.key = 0;
    write();
}

void MovesPlayer::step(float frames) {
    at_ += frames;
    // Snapping to the whole frame lets a key take effect on its frame and not one step late.
    if (float whole = std::round(at_); std::fabs(at_ - whole) < 1e-3f) at_ = whole;  // 1/60 is no exact number
    if (at_ >= last_) {
        if (loop_) {
            // The last frame and the first are one moment: in a loop from 0 to 60, 61 becomes 1.
            // The range is not empty here, as play() sets playing_ only for last_ > first_.
            at_ = first_ + std::fmod(at_ - last_, last_ - first_);
            // write() searches forwards only, so going back in time has to start from the first
            // key.
            for (Written& w : written_) w.key = 0;
        } else {
            at_ = last_;
            playing_ = false;
        }
    }
    write();
}

void MovesPlayer::write() {
    for (std::size_t i = 0; i < written_.size(); ++i) {
        const Track& track = moves_->tracks[i];
        // Afterwards was.key is the first key still ahead. Each track needs at least one key, as
        // the next line reads one in any case.
        Written& was = written_[i];
        while (was.key < track.keys.size() && static_cast<float>(track.keys[was.key].frame) <= at_) ++was.key;

        const Key& before = track.keys[was.key == 0 ? 0 : was.key - 1];
        float now[3] = {before.value[0], before.value[1], before.value[2]};
        // Before the first key and after the last one, the nearest key's value holds.
        if (was.key > 0 && was.key < track.keys.size() && !track.jumps()) {
            const Key& ahead = track.keys[was.key];
            // The ease belongs to the key that is being approached. Halfway from 0 at frame 10 to
            // 100 at frame 20, t is 0.5, and an even ease gives 50. The frames differ, since one
            // is at or before at_ and the other after it.
            float t = (at_ - static_cast<float>(before.frame)) / static_cast<float>(ahead.frame - before.frame);
            t = eased(ahead.ease, t);
            for (int k = 0; k < 3; ++k) now[k] += (ahead.value[k] - before.value[k]) * t;
        }
        if (was.any && std::equal(now, now + 3, was.value)) continue;
        was.any = true;
        std::copy(now, now + 3, was.value);
        // A path that found no node, or a node that is gone, is passed over.
        if (Node* node = nodes_[track.target].get()) set(*node, track, now, *moves_);
    }
}

namespace {

class LayoutTimeline : public Timeline, public Stepper {
public:
    LayoutTimeline(Node& node, std::string_view file) : node_(node) {
        // If the file cannot be loaded the player has no moves: play() does nothing and
        // lastFrame() is 0.
        if (auto parsed = layoutFile(file)) player_.use(parsed, &parsed->moves);
    }
    void play(int first, int last, bool loop) override { start(first, last, loop, true); }
    void goOn(int first, int last, bool loop) override { start(first, last, loop, false); }
    void hold(int frame) override { play(frame, frame, false); }
    void stop() override { player_.stop(); }
    int frame() const override { return static_cast<int>(player_.frame()); }
    int lastFrame() const override { return player_.moves() ? player_.moves()->lastFrame : 0; }
    bool playing() const override { return player_.playing(); }
    void setSpeed(float factor) override { speed_ = std::max(0.0f, factor); }

    bool step(Node&, float dt) override {
        if (player_.playing()) player_.step(dt * 60 * speed_);
        return player_.playing();
    }

private:
    void start(int first, int last, bool loop, bool afresh) {
        player_.play(node_, first, last, loop, afresh);
        // step() returns false once playing has ended, so a new start must wake it again.
        if (player_.playing()) motion::wake(node_, *this);
    }

    Node& node_;  // owns this
    MovesPlayer player_;
    float speed_ = 1;
};

}  // namespace

// One timeline for each node and file: a second call returns the same one, with its frame and
// speed.
Timeline* timelineOn(Node& node, std::string_view file) {
    Stepper* known = motion::find(node, file);
    if (!known) known = motion::attach(node, file, std::make_unique<LayoutTimeline>(node, file));
    // Timeline and Stepper are separate bases, so the way from one to the other leads through the
    // class that has both. Whatever is attached under a layout file's name must therefore be a
    // LayoutTimeline.
    return static_cast<LayoutTimeline*>(known);
}

}  // namespace engine
