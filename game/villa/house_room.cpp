/*
 * Builds a room from its layout and shows it at a given number of bought pieces. The constructor
 * reads each picture's text into how it comes, its piece and the piece that replaces it; these
 * numbers drive everything after. showBought() sets the whole state at once, while reveal()
 * animates the step to one more piece and relies on showBought() having left that piece pale.
 * placeBeside() tries places on a grid and takes the cheapest, with hides() rating how badly the
 * friend would cover the pictures visible at that moment. Pieces count from 0, so the number
 * bought is also the index of the next one.
 */
#include "game/villa/house_room.h"

#include "engine/sprite.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"
#include "game/villa/houses.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <sstream>

using namespace engine;

namespace {

constexpr int kPale = 90;

// It stretches, sways, and settles.
Action pop(float scale) {
    // All stages are multiples of the given scale, so the picture ends at its own size after about
    // half a second. One scale serves both axes, so pictures should be scaled evenly.
    return sequence({show(), scaleTo(0, 0.52f * scale), scaleTo(0.2f, 1.14f * scale, 1.44f * scale),
                     scaleTo(0.14f, 1.06f * scale, 1.18f * scale), scaleTo(0.17f, scale)});
}

// The box in the parent's coordinates, with scale and anchor but not rotation. A node of 100 by 60
// at scale 0.5, centred on (200, 100), gives 50 by 30 from (175, 85).
Rect boxOf(const Node& node) {
    const Size size{node.size().width * node.scaleX(), node.size().height * node.scaleY()};
    const Vec2 at = node.position(), anchor = node.anchor();
    return {at.x - size.width * anchor.x, at.y - size.height * anchor.y, size.width, size.height};
}

float shared(const Rect& a, const Rect& b) {
    const float width = std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x),
                height = std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y);
    // Each side is cut off at 0 by itself; two boxes apart in both directions would otherwise
    // multiply two negatives into a false overlap.
    return std::max(0.0f, width) * std::max(0.0f, height);
}

// Behind the thing, and gone with its first second.
void shine(Node& thing) {
    constexpr float rays = 1200;
    // The rays span 2.4 times the longer side: for a thing of 200 that is 480, a scale of 0.4.
    const float size = 2.4f * std::max(thing.size().width, thing.size().height) / rays;
    auto* light = thing.add(std::make_unique<Sprite>("ui/rays.png"), -1);
    light->setBlend(Blend::Additive);
    light->setColor({255, 226, 140});
    light->setOpacity(190);
    light->setPosition({thing.size().width / 2, thing.size().height / 2});
    light->setAnchor({0.5f, 0.5f});
    light->setScale(size * 0.4f);
    // Turns for 1.2 seconds, a little longer than the 1.15 until the light is removed, so it never
    // stands still.
    light->run(rotateBy(1.2f, 40));
    light->run(sequence({scaleTo(0.3f, size), delay(0.35f), fadeOut(0.5f), removeSelf()}));
}

}  // namespace

HouseRoom::HouseRoom(int house) : house_(house) {
    const std::string file = "villa/house_" + std::to_string(house) + ".csb";
    layout_ = add(layoutOrNothing(file));
    if (Timeline* moves = timelineOn(*layout_, file)) moves->play(30, 270, true);
    setSize(part(*layout_, "room")->size());
    for (const auto& each : part(*layout_, "pieces")->children()) {
        // Without a third word the picture stays for good: the number of pieces is one past the
        // last index, so no purchase ever matches it.
        Picture picture{each.get(), {}, 0, houses::pieces(house)};
        std::istringstream words(each->value());
        words >> picture.comes >> picture.piece;
        // Read into a variable of its own, so a missing or unreadable number leaves that default
        // alone.
        if (int until = 0; words >> until) picture.until = until;
        pictures_.push_back(std::move(picture));
    }
}

const HouseRoom::Picture* HouseRoom::pictureOf(const Node& node) const {
    const auto found = std::ranges::find(pictures_, &node, &Picture::node);
    return found == pictures_.end() ? nullptr : &*found;
}

// Old and new pictures of the same piece are kept apart, so pressing the old furniture does not
// move the pale one that will follow it.
std::vector<Node*> HouseRoom::parts(const Picture& of) const {
    std::vector<Node*> all;
    for (const Picture& each : pictures_)
        if (each.piece == of.piece && each.old() == of.old()) all.push_back(each.node);
    return all;
}

void HouseRoom::showBought() {
    const int bought = houses::bought(house_);
    for (const Picture& each : pictures_) {
        const bool next = !each.old() && each.piece == bought;
        // With 4 bought, pieces 0 to 3 stand in full, 4 stands pale, and old pictures from 4 on
        // remain. A picture with until 4 is still there; one with until 3 is gone.
        each.node->setVisible(each.old() ? each.piece >= bought : each.piece <= bought && each.until >= bought);
        each.node->setOpacity(next ? kPale : 255);
    }
}

void HouseRoom::reveal(int piece) {
    constexpr float fades = 1;
    bool shines = false;
    for (const Picture& each : pictures_) {
        const bool goes = (each.old() && each.piece == piece) || each.until == piece;
        if (goes) each.node->run(sequence({fadeTo(fades, 0), hide()}));
        // Pictures that leave are done with, and old ones never arrive; only the new piece's own
        // pictures go on.
        if (goes || each.old() || each.piece != piece) continue;
        if (each.comes == "pop") {
            each.node->setOpacity(255);
            each.node->run(pop(each.node->scaleX()));
            // One light for the whole piece, at its first picture taller than 60.
            if (!shines && each.node->size().height > 60) {
                shine(*each.node);
                shines = true;
            }
        } else {
            each.node->run(fadeTo(fades, 255));
        }
    }
    addParticleGac(layout_, "farm/sparkles.plist", mark(piece), {0.5f, 0.5f}, 1.2f);
}

void HouseRoom::darken(const Picture& pressed, bool down) {
    for (Node* each : parts(pressed)) each->setColor(down ? Color{213, 213, 213} : Color{});
}

void HouseRoom::bounce(const Picture& pressed) {
    constexpr int bounces = 1;
    constexpr float up = 15;
    for (Node* each : parts(pressed)) {
        // A bounce under way is left to finish. Otherwise the scale read next could be a
        // half-stretched one, and the picture would settle at it.
        if (each->hasActions(bounces)) continue;
        const float scale = each->scaleX();
        each->run(sequence({ease(Ease::SineOut, moveBy(0.15f, {0, up})), ease(Ease::SineIn, moveBy(0.15f, {0, -up})),
                            scaleTo(0.1f, 1.085f * scale, 0.945f * scale), scaleTo(0.1f, scale)}),
                  bounces);
    }
}

Node& HouseRoom::floor() { return *part(*layout_, "friend"); }

Vec2 HouseRoom::mark(int piece) { return part(*layout_, numbered("mark", piece))->position(); }

// How much he would be in the way, or behind something.
float HouseRoom::hides(const Rect& body, int next) const {
    constexpr float theNext = 4, before = 15, behind = 0.4f;
    float sum = 0;
    for (const Picture& each : pictures_) {
        const Rect box = boxOf(*each.node);
        if (!each.node->visible() || box.width >= size().width) continue;
        const bool flat = box.height < box.width / 3 && each.comes == "fade";  // a rug: he stands on it
        if (flat) continue;
        // An overlap of 2000 costs 8000 on the next piece, 30000 on a thing whose lower edge is
        // below his feet, and 800 on one further back. What is hidden, flat or as wide as the room
        // costs nothing.
        const float weight = each.piece == next && !each.old() ? theNext : box.y < body.y ? before : behind;
        sum += weight * shared(body, box);
    }
    return sum;
}

// The visible part has to be given in room coordinates, like the marks. The cost adds areas
// covered and 20 for each unit of distance, so he stays near the mark unless that hides too much.
Vec2 HouseRoom::placeBeside(int piece, const Rect& seen) {
    constexpr float beside = 190, below = 130, step = 30, wall = 470;  // the icons of the map hang at both sides
    constexpr float buttons = 330, left = 240, right = 320;            // of the map, in the lower corners
    constexpr Size body{150, 230}, price{240, 290};
    const Vec2 at = mark(piece);
    const Rect board{at.x - price.width / 2, at.y - 20, price.width, price.height};
    // Stays the answer if the visible part is too narrow for any place on the grid.
    Vec2 best{seen.x + seen.width / 2, seen.y + below};
    float least = std::numeric_limits<float>::max();
    // The upper limit is at least the first row, so one row is tried even when the view begins
    // above the wall line.
    for (float y = seen.y + below; y <= std::max(wall, seen.y + below); y += step) {
        const bool low = y < seen.y + buttons;
        const float last = seen.x + seen.width - (low ? right : beside);
        // In a view 640 wide, a low row tries 240, 270 and 300 from the left edge; a higher one
        // tries nine places from 190 to 430.
        for (float x = seen.x + (low ? left : beside); x <= last; x += step) {
            const Rect here{x - body.width / 2, y, body.width, body.height};
            const float far = std::hypot(x - at.x, y - at.y);
            // His words reach to the left when he stands more than 330 from the left edge of the
            // view, otherwise to the right.
            const Rect speech{x > seen.x + 330 ? x - 374 : x - 10, y + 206, 384, 134};
            const float cost = hides(here, piece) + 5 * shared(here, board) + 2 * shared(speech, board) + 20 * far;
            if (cost >= least) continue;
            least = cost;
            best = {x, y};
        }
    }
    return best;
}
