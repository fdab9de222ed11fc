/*
 * Plays named clips of a layout file on the nodes built from that same file. create() loads the
 * file and hangs the parts under the skeleton; setAnimation() and addAnimation() change one shared
 * State, and update() steps its MovesPlayer and starts queued clips as they fall due. Clips are
 * pointers into the parsed file, so State holds on to it. Changes of clip, queue or speed end with
 * setUpdating(busy()), which lets an idle skeleton rest.
 */
#include "engine/skeleton.h"

#include "engine/layout_file.h"
#include "engine/log.h"
#include "engine/sprite.h"
#include "engine/timeline.h"

#include <deque>

namespace engine {

struct Skeleton::State {
    struct Next {
        const LayoutFile::Clip* clip;
        bool loop;
        float wait;  // seconds from now; below 0: when the one before has ended
    };
    std::shared_ptr<const LayoutFile> file;
    Node* parts = nullptr;
    MovesPlayer player;
    const LayoutFile::Clip* clip = nullptr;
    bool loop = false;
    std::deque<Next> next;
    float speed = 1;
    std::string skin;

    const LayoutFile::Clip* find(std::string_view name) const {
        for (const auto& known : file->clips)
            if (known.name == name) return &known;
        log::complain("skeleton " + file->file + " has no animation \"" + std::string(name) + "\"");
        return nullptr;
    }
    void start(const LayoutFile::Clip& which, bool again) {
        clip = &which;
        loop = again;
        player.use(file, &which.moves);
        player.play(*parts, 0, which.moves.lastFrame, again);
    }
    // A speed of 0 counts as idle even with clips waiting; setTimeScale() turns the updates on
    // again.
    bool busy() const { return speed > 0 && (player.playing() || !next.empty()); }
};

Skeleton::Skeleton() : state_(std::make_unique<State>()) {}
Skeleton::~Skeleton() = default;

std::unique_ptr<Skeleton> Skeleton::create(std::string_view file, float scale) {
    auto parsed = layoutFile(file);
    if (!parsed) return nullptr;
    auto parts = build(*parsed);
    if (!parts) return nullptr;
    std::unique_ptr<Skeleton> made(new Skeleton);
    made->state_->file = parsed;
    made->state_->parts = made->add(std::move(parts), 0, "parts");
    made->state_->parts->setScale(scale);
    return made;
}

void Skeleton::setAnimation(std::string_view name, bool loop) {
    const auto* clip = state_->find(name);
    if (!clip) return;
    state_->next.clear();
    state_->start(*clip, loop);
    setUpdating(state_->busy());
}

void Skeleton::addAnimation(std::string_view name, bool loop, float delay) {
    const auto* clip = state_->find(name);
    if (!clip) return;
    // Waits count from this call, not from the clip before: at speed 1, two clips added now with
    // delays 2 and 3 start one second apart.
    state_->next.push_back({clip, loop, delay > 0 ? delay : -1});
    setUpdating(state_->busy());
}

void Skeleton::setTimeScale(float factor) {
    state_->speed = std::max(0.0f, factor);
    setUpdating(state_->busy());
}

void Skeleton::setSkin(std::string_view name) {
    const LayoutFile::Skin* skin = nullptr;
    for (const auto& known : state_->file->skins)
        if (known.name == name) skin = &known;
    if (!skin && !name.empty()) {
        log::complain("skeleton " + state_->file->file + " has no skin \"" + std::string(name) + "\"");
        return;
    }
    // What the old one wore goes back to the plain look first.
    auto wear = [&](const std::string& path, const std::string& picture) {
        auto* part = state_->parts->as<Sprite>(path);
        if (!part) return;
        part->setVisible(!picture.empty());  // a part that only this skin has
        if (!picture.empty()) part->setPicture(picture);
    };
    // Each part goes back to its source in the layout; one without a source there is hidden again.
    for (const auto& known : state_->file->skins)
        if (known.name == state_->skin)
            for (const auto& [path, picture] : known.pictures) wear(path, findNode(state_->file->root, path)->source);
    if (skin)
        for (const auto& [path, picture] : skin->pictures) wear(path, picture);
    state_->skin = name;
}

float Skeleton::duration(std::string_view name) const {
    const auto* clip = state_->find(name);
    // A last frame of 90 gives 1.5 seconds; the time scale is not counted in.
    return clip ? static_cast<float>(clip->moves.lastFrame) / 60 : 0;
}

std::string Skeleton::animation() const { return state_->clip ? state_->clip->name : ""; }

void Skeleton::update(float dt) {
    State& s = *state_;
    dt *= s.speed;
    if (s.player.playing()) s.player.step(dt * 60);
    for (auto& waiting : s.next)
        if (waiting.wait >= 0) waiting.wait = std::max(0.0f, waiting.wait - dt);
    // A looping clip keeps playing() true, so without this call a clip that waits for its end
    // would not get its turn.
    if (!s.next.empty() && s.next.front().wait < 0) s.player.endAfterThisRound();
    while (!s.next.empty()) {
        // A copy, since pop_front() destroys the entry. The loop goes on because a clip whose last
        // frame is 0 has ended as soon as it starts, so the next may follow in the same update.
        State::Next first = s.next.front();
        bool due = first.wait >= 0 ? first.wait <= 0 : !s.player.playing();
        if (!due) break;
        s.next.pop_front();
        s.start(*first.clip, first.loop);
    }
    setUpdating(s.busy());
}

}  // namespace engine
