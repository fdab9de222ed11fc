/*
 * Runs a particle effect as a node: each update() moves what is flying, drops what is too old and
 * emits what is due, and draw() shows each survivor as one turned, coloured quad. The ParticleFile
 * is shared and only read; all that changes is in State. When the file says that particles stay,
 * they are kept in scene coordinates from birth and drawn without the node's transform, otherwise
 * in the node's own box. create() must supply the file before the first update() or draw(), as
 * both use it unchecked.
 */
#include "engine/particles.h"

#include "engine/painter.h"
#include "engine/particle_file.h"
#include "engine/pictures.h"
#include "engine/stage.h"

#include <algorithm>
#include <functional>
#include <numbers>
#include <vector>

namespace engine {
namespace {

constexpr float kMost = 10000;  // of one effect, whatever its file says
constexpr float kDegree = std::numbers::pi_v<float> / 180;

// Chance of their own: sparks must not change what the game draws next. Equal runs still show equal sparks.
class SmallChance {
public:
    // The lowest bit is forced on because a state of 0 would yield 0 for good.
    explicit SmallChance(std::uint32_t seed) : state_(seed * 2654435761u | 1) {}
    // For 200~40, a part of 0 gives 160, 0.5 gives 200, and the largest part just under 240.
    float within(const Range& range) { return range.middle + range.spread * (part() * 2 - 1); }
    // The product can round up to count, hence the min. A count of 0 would wrap around, so callers
    // pass lists that are not empty.
    std::size_t below(std::size_t count) { return std::min(static_cast<std::size_t>(part() * count), count - 1); }

private:
    float part() {
        state_ ^= state_ << 13;
        state_ ^= state_ >> 17;
        state_ ^= state_ << 5;
        // 24 bits fit a float exactly, so the result stays below 1.
        return static_cast<float>(state_ >> 8) / 16777216.0f;
    }
    std::uint32_t state_;
};

struct Particle {
    Vec2 at, origin, speed;
    float age, life;
    float startSize, endSize, startOpacity, endOpacity;
    float turned, spin, radial, sideways;
    Color startColor, endColor;
    const Picture* picture;
};

}  // namespace

struct Particles::State {
    std::shared_ptr<const ParticleFile> file;
    std::size_t kind = 0;  // the file, as a number
    SmallChance chance{1};
    std::vector<Particle> flying;
    float seconds = 0;  // how long it emits
    float emitted = 0;  // seconds of it that have passed
    float due = 0;      // particles that are owed, with the fraction
    bool started = false, stopped = false, removeWhenDone = true;

    // Below 0 seconds there is no end. The test of started grants one step even to an effect of 0
    // seconds, which is how a pure burst gets out.
    bool emits() const { return !stopped && (seconds < 0 || emitted < seconds || !started); }

    // From when, where and what it is, so that it depends on nothing else that happened in this process.
    void seed(const Transform& place) {
        auto mixed = static_cast<std::uint32_t>(stage::steps()) * 31 + static_cast<std::uint32_t>(kind);
        for (float at : {place.m[3], place.m[7]})
            mixed = mixed * 16777619u ^ static_cast<std::uint32_t>(std::lround(at * 16));
        chance = SmallChance(mixed);
    }

    // The order of the draws from `chance` is part of the look: one inserted in the middle changes
    // all that follow for the same seed.
    void emit(const Transform& place) {
        if (static_cast<float>(flying.size()) >= std::min(file->most.middle, kMost)) return;
        const ParticleFile& f = *file;
        Particle p{};
        // Angle 0 points up and 90 to the right: speed 100 at 90 degrees gives a way of (100, 0).
        float angle = chance.within(f.angle) * kDegree, speed = chance.within(f.speed);
        // The root of the area scale, one factor for lengths without a direction: a node scaled 4
        // by 1 gives 2.
        float stretch = std::sqrt(std::fabs(place.m[0] * place.m[5] - place.m[1] * place.m[4]));
        Vec2 start{chance.within(f.x), chance.within(f.y)}, way{std::sin(angle) * speed, std::cos(angle) * speed};
        p.origin = place.apply({});
        p.at = place.apply(start);
        // Subtracting the origin takes the node's position out again and leaves its turn and
        // scale.
        p.speed = place.apply(way) - p.origin;
        // Not 0, because draw() divides by it.
        p.life = std::max(0.01f, chance.within(f.life));
        p.startSize = std::max(0.0f, chance.within(f.startSize)) * stretch;
        p.endSize = std::max(0.0f, chance.within(f.endSize)) * stretch;
        p.startOpacity = chance.within(f.startOpacity);
        p.endOpacity = chance.within(f.endOpacity);
        p.turned = chance.within(f.turned);
        p.spin = chance.within(f.spin);
        p.radial = chance.within(f.radial) * stretch;
        p.sideways = chance.within(f.sideways) * stretch;
        p.startColor = f.startColors[chance.below(f.startColors.size())];
        p.endColor = f.endColors.empty() ? p.startColor : f.endColors[chance.below(f.endColors.size())];
        p.picture = f.pictures[chance.below(f.pictures.size())];
        flying.push_back(p);
    }

    void move(float dt, float stretch) {
        const ParticleFile& f = *file;
        // Held at 0, so that a strong drag or a long step stops a particle instead of turning it
        // back. A drag of 3 at 1/60 second keeps 0.95 of the speed.
        float slowed = std::max(0.0f, 1 - f.drag.middle * dt);
        // Y points up, so a falling particle needs a gravity below 0.
        Vec2 pull = Vec2{f.wind.middle, f.gravity.middle} * stretch;
        for (Particle& p : flying) {
            p.age += dt;
            Vec2 out = p.at - p.origin;
            float distance = out.length();
            // A particle exactly on its origin has no direction; `out` stays zero and neither
            // radial nor sideways acts on it.
            if (distance > 0) out = out * (1 / distance);
            p.speed += (pull + out * p.radial + Vec2{out.y, -out.x} * p.sideways) * dt;
            p.speed = p.speed * slowed;
            p.at += p.speed * dt;
            p.turned += p.spin * dt;
        }
        std::erase_if(flying, [](const Particle& p) { return p.age >= p.life; });
    }
};

Particles::Particles() : state_(std::make_unique<State>()) { setUpdating(true); }
Particles::~Particles() = default;

std::unique_ptr<Particles> Particles::create(std::string_view file) {
    auto read = loadParticleFile(file);
    if (!read) return nullptr;
    std::unique_ptr<Particles> made(new Particles);
    made->state_->file = read;
    made->state_->kind = std::hash<std::string_view>()(file);
    made->state_->seconds = read->seconds.middle;
    return made;
}

void Particles::setEmission(float seconds) { state_->seconds = seconds; }
void Particles::setRemoveWhenDone(bool remove) { state_->removeWhenDone = remove; }

// Clearing started also brings a new seed and the burst again at the next update.
void Particles::restart() {
    state_->flying.clear();
    state_->emitted = state_->due = 0;
    state_->started = state_->stopped = false;
}

// What is flying lives out its time; update() removes the node afterwards if that is wanted.
void Particles::stop() { state_->stopped = true; }
int Particles::count() const { return static_cast<int>(state_->flying.size()); }

void Particles::update(float dt) {
    State& s = *state_;
    Transform place = s.file->stays ? world() : Transform{};
    // Moving comes before emitting, so new particles are first seen at their starting point with
    // age 0.
    s.move(dt, std::sqrt(std::fabs(place.m[0] * place.m[5] - place.m[1] * place.m[4])));
    // Seeded here and not in create(), because the node has its place in the scene only by now.
    if (!s.started) s.seed(world());
    if (s.emits()) {
        // The last step counts only in part: with 0.5 seconds to emit and 0.49 passed, a step of
        // 1/60 adds 0.01.
        float time = s.seconds < 0 ? dt : std::min(dt, s.seconds - s.emitted);
        s.due += std::max(0.0f, s.file->rate.middle * time) + (s.started ? 0 : s.file->burst.middle);
        s.emitted += dt;
        s.started = true;
        // At a rate of 60, a sum of 0.99999 still releases one particle; due then falls slightly
        // below 0, so nothing is given twice.
        const float whole = std::floor(s.due + 0.001f);  // sums of sixtieths fall a little short
        s.due -= whole;
        for (float i = 0; i < std::min(whole, kMost); ++i) s.emit(place);
    }
    if (s.removeWhenDone && !s.emits() && s.flying.empty()) remove();
}

void Particles::draw(Painter& painter, const Transform& own, Color tint) const {
    const Transform t = state_->file->stays ? Transform{} : own;
    Blend blend = state_->file->glow ? Blend::Additive : Blend::Normal;
    for (const Particle& p : state_->flying) {
        float part = p.age / p.life;
        float size = between(p.startSize, p.endSize, part);
        Color color{
            channel(between(p.startColor.r, p.endColor.r, part)), channel(between(p.startColor.g, p.endColor.g, part)),
            channel(between(p.startColor.b, p.endColor.b, part)), channel(between(p.startOpacity, p.endOpacity, part))};
        color = color * tint;
        if (size <= 0 || !color.a) continue;

        const Picture& picture = *p.picture;
        const Rect& area = picture.area;
        const auto [left, top, right, bottom] = picture.onPage();
        // `size` is the width of the whole picture; half the cut-out around its middle is near enough.
        float scale = size / std::max(1.0f, picture.size.width) / picture.pixels / 2;
        float sin = std::sin(p.turned * kDegree), cos = std::cos(p.turned * kDegree);
        // The half axes of the quad, turned clockwise: at 90 degrees x points down.
        Vec2 x = Vec2{cos, -sin} * (area.width * scale), y = Vec2{sin, cos} * (area.height * scale);
        std::uint32_t packedColor = packed(color);
        auto corner = [&](Vec2 at, float u, float v) { return vertexAt(t, at, u, v, packedColor); };
        painter.quad(*picture.page,
                     {corner(p.at - x - y, left, bottom), corner(p.at + x - y, right, bottom),
                      corner(p.at + x + y, right, top), corner(p.at - x + y, left, top)},
                     blend);
    }
}

}  // namespace engine
