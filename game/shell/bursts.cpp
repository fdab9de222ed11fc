/*
 * Plays a short burst from a layout. Both entry points call scatter(), which reads the motion from
 * the value of the "pieces" node, sends each piece off with random variations and lets pieces and
 * root remove themselves. They differ in the goal: pieces stay where they are while the layout's
 * timeline plays, or fly outwards without it.
 */
#include "game/shell/bursts.h"

#include "engine/chance.h"
#include "game/shell/node_helpers.h"
#include "game/shell/values.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

using namespace engine;

namespace {

struct Way {
    float start = 30, end = 0, frames = 1, distance = 50;
};

Way wayOf(const std::string& value) {
    Way way;
    if (value.size() < 3) return way;
    const auto pieces = DislikeString(value, "*", false);
    // Takes names and numbers in pairs; a name without a number at the end is dropped, unknown
    // names are ignored, and what is not given keeps its default.
    for (std::size_t i = 0; i + 1 < pieces.size(); i += 2)
        for (auto [name, field] :
             {std::pair{"start", &way.start}, {"end", &way.end}, {"time", &way.frames}, {"distance", &way.distance}})
            if (pieces[i] == name) *field = static_cast<float>(std::atof(pieces[i + 1].c_str()));
    return way;
}

float drawn(int below) { return static_cast<float>(chance::rand() % below); }

int distanceOf(const Node& piece) {
    return static_cast<int>(std::hypot(std::trunc(piece.position().x), std::trunc(piece.position().y)));
}

Vec2 outwards(const Node& piece, float distance, int farthest) {
    const float x = 0.5f + 0.1f * drawn(5), y = 0.5f + 0.1f * drawn(5);
    const int from = distanceOf(piece);
    // Whole-number division, with 0 caught first: for farthest 100 and from 30 the share is 3, so
    // a distance of 50 gives 50 * 3 * 0.8 + 30 = 150. A piece at the centre stays there.
    const float share = from == 0 ? 0 : static_cast<float>(farthest / from);
    const float out = std::trunc(distance * share * 0.8f + static_cast<float>(from));
    const float angle = std::atan2(piece.position().y, piece.position().x);
    return {x * out * std::cos(angle), y * out * std::sin(angle)};
}

void scatter(std::string_view layout, Node& parent, bool apart) {
    Node* root = parent.add(layoutOrNothing(layout));
    if (!apart) timelineOn(*root, layout)->play(0, 60, false);
    Node* pieces = root->child("pieces");
    if (!pieces) return root->remove();
    const Way way = wayOf(pieces->value());
    const float time = way.frames / 60;
    int farthest = 0;
    for (const auto& piece : pieces->children()) farthest = std::max(farthest, distanceOf(*piece));
    for (const auto& piece : pieces->children()) {
        const Vec2 to = apart ? outwards(*piece, way.distance, farthest) : piece->position();
        const float seconds = 0.05f * drawn(6) + time;
        // A start of 40 gives a scale of 0.2 to 0.4.
        piece->setScale(0.05f * drawn(5) + way.start / 100 * 0.5f);
        piece->setRotation(drawn(360));
        piece->setOpacity(128 + chance::rand() % 127);
        const float end = 0.01f * drawn(6) + way.end / 100, turn = 50 * drawn(20) - 500;
        piece->run(sequence({together({moveTo(seconds, to), scaleTo(seconds, end), rotateBy(seconds, turn),
                                       ease(Ease::SineIn, fadeOut(seconds))}),
                             removeSelf()}));
    }
    // The slowest piece takes time + 0.25, so the root goes only after all have finished.
    root->run(sequence({delay(time + 0.3f), removeSelf()}));
}

}  // namespace

void SolvingShapeNoBuscheer::setRootDoormat(std::string_view layout, Node& parent) { scatter(layout, parent, false); }
void NodeShapeGac::setRootDoormat(std::string_view layout, Node& parent) { scatter(layout, parent, true); }
