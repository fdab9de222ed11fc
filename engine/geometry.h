// Points, sizes, colours and the transform that places a node in the world.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string_view>

namespace engine {

// Aims, flights and turns on the board are reckoned with this one: with more digits a shot could land elsewhere.
constexpr float kPi = 3.1415925f;

struct Vec2 {
    float x = 0, y = 0;

    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator*(float k) const { return {x * k, y * k}; }
    Vec2& operator+=(Vec2 o) {
        x += o.x;
        y += o.y;
        return *this;
    }
    bool operator==(const Vec2&) const = default;
    float length() const { return std::sqrt(x * x + y * y); }
};

struct Size {
    float width = 0, height = 0;
    bool operator==(const Size&) const = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    bool contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    bool operator==(const Rect&) const = default;
};

inline float between(float from, float to, float part) { return from + (to - from) * part; }
inline std::uint8_t channel(float value) { return static_cast<std::uint8_t>(std::clamp(value + 0.5f, 0.0f, 255.0f)); }

struct Color {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    bool operator==(const Color&) const = default;
    // How a parent's colour and opacity reach its children.
    Color operator*(Color o) const {
        auto mul = [](int p, int q) { return static_cast<std::uint8_t>((p * q + 127) / 255); };
        return {mul(r, o.r), mul(g, o.g), mul(b, o.b), mul(a, o.a)};
    }
};

// "#rrggbb" or "#rrggbbaa". False, and `out` as it was, for anything else.
bool parseColor(std::string_view text, Color& out);

// An affine map of space, three rows of four: most nodes stay in the plane z = 0, which is the design area; a few
// (confetti, dice) turn out of it, and one perspective projection draws them all.
struct Transform {
    float m[12] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0};

    // (*this)(inner(p)): what `inner` places in its parent, placed by this.
    Transform operator*(const Transform& inner) const {
        Transform out;
        for (int row = 0; row < 3; ++row) {
            const float* a = m + row * 4;
            for (int col = 0; col < 4; ++col)
                out.m[row * 4 + col] =
                    a[0] * inner.m[col] + a[1] * inner.m[4 + col] + a[2] * inner.m[8 + col] + (col == 3 ? a[3] : 0);
        }
        return out;
    }
    Vec2 apply(Vec2 p) const { return {m[0] * p.x + m[1] * p.y + m[3], m[4] * p.x + m[5] * p.y + m[7]}; }
    float depth(Vec2 p) const { return m[8] * p.x + m[9] * p.y + m[11]; }

    // The point of the plane that lands on `world`. False when the plane is flattened to nothing (scale 0).
    bool invert(Vec2 world, Vec2& local) const {
        float det = m[0] * m[5] - m[1] * m[4];
        if (std::fabs(det) < 1e-9f) return false;
        float dx = world.x - m[3], dy = world.y - m[7];
        local = {(m[5] * dx - m[1] * dy) / det, (m[0] * dy - m[4] * dx) / det};
        return true;
    }
};

}  // namespace engine
