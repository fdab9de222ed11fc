/*
 * Draws a fading ribbon through the recent positions of a moving node. update() ages the recorded
 * places, drops those past the fade time and adds the current position once the node has moved far
 * enough; draw() joins the places with textured quads. Places are kept in the parent's space, so
 * they must be brought into the node's own before drawing.
 */
#include "engine/streak.h"

#include "engine/pictures.h"

#include <algorithm>

namespace engine {

Streak::Streak(float fadeSeconds, float minSegment, float width, Color color, std::string_view texture)
    : picture_(pictures::find(texture)), fade_(std::max(fadeSeconds, 0.001f)), minSegment_(minSegment), width_(width) {
    if (!picture_) picture_ = &pictures::missing(texture);
    setColor(color);
    setOpacity(color.a);
    setUpdating(true);
}

void Streak::setVisible(bool visible) {
    if (visible != Node::visible()) restart();  // or a line would flash from the old place to the new one
    Node::setVisible(visible);
}

void Streak::update(float dt) {
    for (Place& place : trail_) place.age += dt;
    std::erase_if(trail_, [&](const Place& place) { return place.age >= fade_; });
    if (!visible()) return;
    // The floor of 0.01 keeps a resting node from adding a place at every step when minSegment is
    // 0.
    if (trail_.empty() || (position() - trail_.back().at).length() >= std::max(minSegment_, 0.01f))
        trail_.push_back({position(), 0});
}

void Streak::draw(Painter& painter, const Transform& t, Color tint) const {
    std::vector<Place> places = trail_;
    // Closes the gap between the last recorded place and the node, which may be just short of a
    // segment.
    if (!places.empty() && places.back().at != position()) places.push_back({position(), 0});
    if (places.size() < 2) return;

    const auto [left, top, right, bottom] = picture_->onPage();
    Vertex before[2] = {};
    for (std::size_t i = 0; i < places.size(); ++i) {
        // The direction runs from the place before to the one after, so neighbouring quads share
        // an edge at bends; the ends use their single neighbour.
        Vec2 way = places[std::min(i + 1, places.size() - 1)].at - places[i ? i - 1 : 0].at;
        float length = std::max(way.length(), 1e-6f);
        float young = 1 - places[i].age / fade_;
        // The old end thins to 30 percent: a width of 10 is 6.5 at half the fade time.
        float width = width_ * (0.3f + 0.7f * young);
        Vec2 side = Vec2{-way.y, way.x} * (width / 2 / length);
        Color color = tint;
        color.a = static_cast<std::uint8_t>(static_cast<float>(tint.a) * std::clamp(young, 0.0f, 1.0f));
        float v = bottom + (top - bottom) * static_cast<float>(i) / static_cast<float>(places.size() - 1);
        auto vertex = [&](Vec2 inParent, float u) {
            Vec2 own{};
            local().invert(inParent, own);  // the trail stays where it is while the node moves, turns and grows
            return vertexAt(t, own, u, v, packed(color));
        };
        Vertex now[2] = {vertex(places[i].at + side, left), vertex(places[i].at - side, right)};
        if (i) painter.quad(*picture_->page, {before[0], before[1], now[1], now[0]}, blend_);
        before[0] = now[0];
        before[1] = now[1];
    }
}

}  // namespace engine
