/*
 * Holds the running scene and drives the game in steps of 1/60 s. All state lives in one Stage:
 * step() advances time, posted work, motion and a running fade, while draw() picks the scene to
 * show and lays the veil over it. replace() keeps the old scene in `leaving` until fade() has
 * counted to the end. Only `posted` is guarded by the mutex; the rest belongs to the thread that
 * steps.
 */
#include "engine/stage.h"

#include "engine/audio.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/meant.h"
#include "engine/motion.h"
#include "engine/settings.h"
#include "engine/sprite.h"

#include <limits>
#include <mutex>
#include <vector>

namespace engine {

Scene::Scene() { setSize(stage::designSize()); }

}  // namespace engine

namespace engine::stage {

namespace {

constexpr int kHurry = 8;

struct Stage {
    Size size{720, 1280};
    std::unique_ptr<Scene> scene, leaving;
    std::unique_ptr<Node> veil;  // kept until the next draw: painters remember nodes while they draw
    Handle<Node> hurried;
    float faded = 0, fadeSeconds = 0;
    bool ended = false, stepping = false;
    long steps = 0;

    std::mutex guard;
    std::vector<std::function<void()>> posted;
};

Stage& it() {
    // Never destroyed, so it can still be used while other statics are torn down at exit.
    static auto& only = *new Stage;
    return only;
}

void endFade() {
    if (it().leaving) StageAccess::end(std::move(it().leaving));
    touch::setEnabled(true);
}

void takePosted() {
    std::vector<std::function<void()>> work;
    {
        std::lock_guard lock(it().guard);
        // The work is taken out under the lock but run without it, so a function may call post()
        // itself; that work waits for the next step.
        work.swap(it().posted);
    }
    for (auto& what : work) what();
}

void fade() {
    if (!it().leaving) return;
    it().faded += kStep;
    if (it().faded >= it().fadeSeconds) endFade();
}

}  // namespace

Size designSize() { return it().size; }

void setDesignSize(Size size) { it().size = size; }

Scene* scene() { return it().scene.get(); }

void replace(std::unique_ptr<Scene> next, float fadeSeconds) {
    if (!next) return;
    touch::setEnabled(false);
    // A change during a fade ends the oldest scene at once; the one that was fading in becomes the
    // leaving one.
    if (it().leaving) StageAccess::end(std::move(it().leaving));
    it().leaving = std::move(it().scene);
    it().scene = std::move(next);
    it().faded = 0;
    it().fadeSeconds = fadeSeconds;
    // With no old scene or no fade time the change is over here, so draw() divides by a positive
    // fadeSeconds.
    if (!it().leaving || fadeSeconds <= 0) endFade();
    StageAccess::enter(*it().scene);
}

void hurry(Node& show) {
    it().hurried = &show;
    touch::showEnded();  // it will have, before the hand has rested
}

void end() { it().ended = true; }

bool ended() { return it().ended; }

void step() {
    if (it().stepping) return;
    it().stepping = true;
    ++it().steps;
    clock::advance(1.0 / 60);
    settings::takeOverFromOutside();
    takePosted();
    audio::update();
    // At least one pass, and up to eight while the hurried node lives; its end stops the extra
    // passes within the same step. Each pass has the usual length, so results match those of
    // waiting.
    for (int i = 0; i == 0 || (i < kHurry && it().hurried); ++i) Motion::stepAll(kStep);
    fade();
    StageAccess::freeRemoved();
    settings::commit();
    it().stepping = false;
}

long steps() { return it().steps; }

void post(std::function<void()> what) {
    std::lock_guard lock(it().guard);
    it().posted.push_back(std::move(what));
}

void draw(Painter& painter) {
    const float part = it().leaving ? it().faded / it().fadeSeconds : 1;
    const Scene* shown = part < 0.5f ? it().leaving.get() : it().scene.get();
    if (shown) shown->visit(painter, {}, {});
    if (part >= 1) return;
    // A soft dark curtain over everything.
    const float dark = 1 - std::fabs(2 * part - 1);
    it().veil = std::make_unique<ColorBox>(Color{24, 18, 48, static_cast<std::uint8_t>(dark * 255)}, designSize());
    it().veil->setGlobalZ(std::numeric_limits<int>::max());
    it().veil->visit(painter, {}, {});
}

void clear() {
    if (it().stepping) return log::complain("stage::clear() in the middle of a step");
    touch::forgetAll();
    if (it().leaving) StageAccess::end(std::move(it().leaving));
    if (it().scene) StageAccess::end(std::move(it().scene));
    StageAccess::freeRemoved();
    // Locked only after the scenes have ended, since code that runs as they end may call post(),
    // which takes the same mutex.
    std::lock_guard lock(it().guard);
    it().posted.clear();
    it().ended = false;
    it().steps = 0;
}

}  // namespace engine::stage
