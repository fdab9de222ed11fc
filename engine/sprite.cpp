/*
 * Turns pictures and plain colours into quads or triangles for the painter. Sprite::draw() lays
 * the picture over the node one axis at a time, as a short list of cuts that pair a node
 * coordinate with a texture coordinate. Cropping and flipping then change only these lists, and
 * the grid between the cuts of x and y becomes the quads. A partial turn takes another way: a fan
 * of triangles around the middle of the node.
 */
#include "engine/sprite.h"

#include "engine/pictures.h"

#include <array>
#include <numbers>
#include <vector>

namespace engine {
namespace {

// How one axis of a picture is laid over one axis of the node: cuts in node points, each with its place in the texture.
struct Cut {
    float at, texture;
};
struct Axis {
    // Four are enough: both ends of the drawn part and the two borders. Cuts ascend in `at` until
    // mirror() turns them round.
    std::array<Cut, 4> cuts;
    int count = 0;
};

// `from`, `to`: the drawn part within the picture, in points; `size`: of the picture, `target`: of the node;
// `low`, `high`: borders that must not stretch.
Axis layOver(float from, float to, float size, float target, float low, float high, float textureFrom,
             float textureTo) {
    float kept = low + high;
    bool stretches = kept > 0 && size > kept && target != size;
    float shrink = kept > target ? target / kept : 1;  // a node smaller than its borders shrinks them
    // Maps a point of the picture to the node. With size 100, borders of 20 and target 200, 20
    // stays 20, 80 becomes 180, and 50 becomes 20 + 30 * 160 / 60 = 100. With target 30, shrink is
    // 0.75 and both borders meet at 15, leaving nothing between them.
    auto place = [&](float p) {
        if (!stretches) return size > 0 ? p * target / size : 0;
        if (p <= low) return p * shrink;
        if (p >= size - high) return target - (size - p) * shrink;
        return low * shrink + (p - low) * (target - kept * shrink) / (size - kept);
    };
    auto cut = [&](float p) {
        return Cut{place(p), textureFrom + (textureTo - textureFrom) * (p - from) / std::max(to - from, 1e-6f)};
    };
    Axis axis;
    axis.cuts[axis.count++] = cut(from);
    // A border outside the drawn part, or right on its edge, gets no cut, as the piece would be
    // empty.
    if (stretches)
        for (float border : {low, size - high})
            if (border > from && border < to) axis.cuts[axis.count++] = cut(border);
    axis.cuts[axis.count++] = cut(to);
    return axis;
}

// Cuts at 0, 20, 180 and 200 with an end of 100 become 0, 20 and 100. The texture place moves by
// the same share, so the picture is cropped, not squeezed. If even the first cut lies beyond the
// end, one piece of no width is left.
void keepUpTo(Axis& axis, float end) {
    for (int i = 1; i < axis.count; ++i) {
        Cut &before = axis.cuts[i - 1], &last = axis.cuts[i];
        if (last.at <= end) continue;
        float part = std::max(0.0f, (end - before.at) / (last.at - before.at));
        last = {before.at + (last.at - before.at) * part, before.texture + (last.texture - before.texture) * part};
        axis.count = i + 1;
        return;
    }
}

void mirror(Axis& axis, float size) {
    for (int i = 0; i < axis.count; ++i) axis.cuts[i].at = size - axis.cuts[i].at;
}

Vertex vertex(const Transform& t, const Cut& x, const Cut& y, std::uint32_t color) {
    return vertexAt(t, {x.at, y.at}, x.texture, y.texture, color);
}

// The picture's part of a turn around `middle`, clockwise from the top, as triangles.
std::vector<Vertex> turnOf(const Transform& t, const Axis& x, const Axis& y, Vec2 middle, float part,
                           std::uint32_t color) {
    // After a flip the first cut is the larger one, hence min and max below.
    const Cut &x0 = x.cuts[0], &x1 = x.cuts[x.count - 1], &y0 = y.cuts[0], &y1 = y.cuts[y.count - 1];
    float left = std::min(x0.at, x1.at), right = std::max(x0.at, x1.at);
    float low = std::min(y0.at, y1.at), high = std::max(y0.at, y1.at);
    auto onto = [](const Cut& from, const Cut& to, float at) {
        return Cut{at, from.texture + (to.texture - from.texture) * (at - from.at) / (to.at - from.at)};
    };
    auto corner = [&](Vec2 p) { return vertex(t, onto(x0, x1, p.x), onto(y0, y1, p.y), color); };

    constexpr float whole = 2 * std::numbers::pi_v<float>;
    auto angleOf = [&](Vec2 p) {
        // x and y are swapped on purpose: this way the angle is 0 at the top and grows clockwise,
        // a quarter turn pointing right.
        float angle = std::atan2(p.x - middle.x, p.y - middle.y);
        return angle < 0 ? angle + whole : angle;
    };
    // Where a ray from the middle leaves the rectangle: the nearer of the side and the upper or
    // lower edge that it heads for.
    auto onEdge = [&](float angle) {
        Vec2 way{std::sin(angle), std::cos(angle)};
        float far = 1e9f;
        if (way.x != 0) far = std::min(far, ((way.x > 0 ? right : left) - middle.x) / way.x);
        if (way.y != 0) far = std::min(far, ((way.y > 0 ? high : low) - middle.y) / way.y);
        return middle + way * far;
    };
    float end = part * whole;
    std::vector<Vec2> rim{onEdge(0)};
    // Corners in the order in which the turn passes them. For a square of 100 and half a turn, the
    // rim is (50,100), (100,100), (100,0), (50,0), which makes three triangles.
    for (Vec2 p : {Vec2{right, high}, Vec2{right, low}, Vec2{left, low}, Vec2{left, high}})
        if (angleOf(p) < end) rim.push_back(p);
    rim.push_back(onEdge(end));

    std::vector<Vertex> out;
    for (std::size_t i = 1; i < rim.size(); ++i)
        for (Vec2 p : {middle, rim[i], rim[i - 1]}) out.push_back(corner(p));
    return out;
}

}  // namespace

Sprite::Sprite() { setAnchor({0.5f, 0.5f}); }

Sprite::Sprite(std::string_view picture) : Sprite() { setPicture(picture); }

bool Sprite::setPicture(std::string_view name) {
    const Picture* found = pictures::find(name);
    if (!found) {
        // A sprite that already has a picture keeps it and its name. Only one without any takes
        // the placeholder, and its name stays unset.
        const Picture& marked = pictures::missing(name);
        if (picture_) return false;
        picture_ = &marked;
    } else {
        picture_ = found;
        pictureName_ = name;
    }
    // Node::setSize() and not the override, which would set sized_ and keep later pictures from
    // bringing their own size.
    if (!sized_) Node::setSize(picture_->size);
    return found != nullptr;
}

void Sprite::setSize(Size s) {
    sized_ = true;
    Node::setSize(s);
}

void Sprite::draw(Painter& painter, const Transform& t, Color tint) const {
    if (!picture_ || !tint.a) return;
    const Picture& p = *picture_;
    const Size box = size();
    const auto [left, top, right, bottom] = p.onPage();
    // From page pixels to points: an area 200 wide at 2 pixels a point is 100 wide.
    float width = p.area.width / p.pixels, height = p.area.height / p.pixels;
    Axis x = layOver(p.offset.x, p.offset.x + width, p.size.width, box.width, p.border[0], p.border[2], left, right);
    Axis y = layOver(p.offset.y, p.offset.y + height, p.size.height, box.height, p.border[1], p.border[3], bottom, top);
    if (shownPart_ < 1) {
        if (shownPart_ <= 0) return;
        // Must come before mirror(), since it expects ascending cuts. A flipped bar therefore
        // fills from the right.
        keepUpTo(x, box.width * shownPart_);
    }
    if (flipX_) mirror(x, box.width);
    if (flipY_) mirror(y, box.height);
    std::uint32_t color = packed(tint);
    if (shownTurn_ < 1) {
        if (shownTurn_ <= 0) return;
        Vec2 middle{box.width / 2, box.height / 2};
        return painter.triangles(*p.page, turnOf(t, x, y, middle, shownTurn_, color), blend_, shader_.get());
    }
    // One quad without borders, up to nine with them.
    for (int row = 1; row < y.count; ++row)
        for (int column = 1; column < x.count; ++column) {
            const Cut &x0 = x.cuts[column - 1], &x1 = x.cuts[column], &y0 = y.cuts[row - 1], &y1 = y.cuts[row];
            painter.quad(*p.page,
                         {vertex(t, x0, y0, color), vertex(t, x1, y0, color), vertex(t, x1, y1, color),
                          vertex(t, x0, y1, color)},
                         blend_, shader_.get());
        }
}

ColorBox::ColorBox(Color color, Size size) {
    setColor(color);
    setOpacity(color.a);
    setSize(size);
}

void ColorBox::draw(Painter& painter, const Transform& t, Color tint) const {
    if (!tint.a) return;
    Size box = size();
    std::uint32_t color = packed(tint);
    // All corners take the same spot of the white picture, so the colour is even up to the edge.
    auto corner = [&](float x, float y) { return vertex(t, {x, 0.5f}, {y, 0.5f}, color); };
    painter.quad(painter.white(),
                 {corner(0, 0), corner(box.width, 0), corner(box.width, box.height), corner(0, box.height)});
}

}  // namespace engine
