/*
 * Draws the board and animates the panda, clouds, finds and gate. deal() has to come first: it
 * copies the board that later calls look into and puts each node into its resting state. What has
 * been cleared or taken, and where the panda is, comes from the rules, which are asked anew each
 * time. The animations therefore follow a decision already made, and report back only through the
 * landed callback of hop().
 */
#include "game/maze_bingo/maze_garden.h"

#include "engine/sprite.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

using Maze = LayerHotelMaze;

constexpr char kPanda[] = "maze/panda.csb", kGate[] = "maze/gate_light.csb";
constexpr Frames kBreathes{0, 120}, kHops{130, 158}, kFallsAsleep{200, 230}, kSleeps{230, 390}, kWakes{400, 424};
constexpr Size kCell{74.5f, 76.9f};

const char* pictureOf(MazeKind kind, MazeCell cell) {
    switch (kind) {
        case MazeKind::Hedge:
            // The choice depends on the cell alone, so a hedge looks the same whenever the garden
            // is drawn: column 0, row 0 gives 0 and the first picture, row 1 below it gives 1 and
            // the second.
            return (cell.column * 3 + cell.row * 5) % 4 == 0 ? "maze/hedge.png" : "maze/hedge_2.png";
        case MazeKind::Stone:
            return "maze/stone.png";
        case MazeKind::Trunk:
            return "maze/trunk.png";
        case MazeKind::Gift:
            return "maze/gift.png";
        case MazeKind::Moves:
            return "maze/moves.png";
        case MazeKind::Card:
            return "maze/card.png";
        case MazeKind::Pumpkin:
            return "maze/pumpkin.png";
        default:
            // Path and gate have no picture in the cell; the gate is a node of its own.
            return nullptr;
    }
}

}  // namespace

// Nodes are numbered down the columns: column 2, row 3 is 23. The layout has to use the same order
// as MazeBoard::index().
std::string MazeGarden::named(std::string_view what, MazeCell cell) { return numbered(what, MazeBoard::index(cell)); }

void MazeGarden::deal(const MazeBoard& board) {
    // Stored before the loop, because show() reads board_.
    board_ = board;
    for (int i = 0; i < MazeBoard::kCells; ++i) show(MazeBoard::cell(i));
    // This is where the panda is now, which may differ from board.panda, where it was dealt.
    const MazeCell panda = Maze::panda(board);
    Node* walker = part("panda");
    // An unfinished hop would go on moving the panda after it has been placed.
    walker->stopActions();
    walker->setPosition(cell(panda)->position());
    walker->setScale(1);
    walker->setOpacity(255);
    gate()->setPosition(cell(board.gate)->position());
    turn(Maze::facing());
    const Frames now = Maze::asleep() ? kSleeps : kBreathes;
    moves()->play(now.first, now.last, true);
    timelineOn(*gate(), kGate)->play(0, 240, true);
}

void MazeGarden::show(MazeCell at) {
    const MazeKind kind = board_.at(at);
    // A find that no longer lies there gets no picture, so its cell looks like path.
    const char* picture = isFind(kind) && !Maze::lies(board_, at) ? nullptr : pictureOf(kind, at);
    Node* place = cell(at);
    auto* wall = ::part<Sprite>(*place, "wall");
    auto* thing = ::part<Sprite>(*place, "thing");
    wall->setVisible(picture && isWall(kind));
    thing->setVisible(picture && isFind(kind));
    // open() leaves a taken find shrunk to nothing, so the node is put back to full size before it
    // is used again.
    thing->stopActions();
    thing->setScale(1);
    if (picture) (isWall(kind) ? wall : thing)->setPicture(picture);
    Node* cloud = part(named("cloud", at));
    cloud->stopActions();
    cloud->setOpacity(255);
    cloud->setVisible(!Maze::cleared(at));
    place->setVisible(Maze::cleared(at));  // else it would show between the clouds
}

// From below to the top, one row of clouds after the other; then it is another garden.
void MazeGarden::dealAnew(const MazeBoard& board) {
    constexpr float row = 0.03f, grows = 0.15f;
    for (int i = 0; i < MazeBoard::kCells; ++i) {
        Node* cloud = part(named("cloud", MazeBoard::cell(i)));
        // Clouds that already cover their cell stay as they are; only the gaps are filled.
        if (cloud->visible()) continue;
        cloud->setOpacity(0);
        cloud->setVisible(true);
        // The bottom row, 9, waits 0.03 seconds and the top row 0.3. With 0.15 to fade in, the
        // last cloud is full at 0.45, which is when the new garden is dealt unseen beneath them.
        const float wait = row * static_cast<float>(MazeBoard::kRows - MazeBoard::cell(i).row);
        cloud->run(sequence({delay(wait), fadeIn(grows)}));
    }
    playSoundHit("maze_clouds", false);
    // The board is captured by value, as the caller's may be gone by then.
    after(row * MazeBoard::kRows + grows, [this, board] {
        deal(board);
        Node* walker = part("panda");
        // This must follow deal(), which sets the scale to 1.
        walker->setScale(0);
        walker->run(ease(Ease::BackOut, scaleTo(0.3f, 1)));
        std::vector<MazeCell> open;
        for (int i = 0; i < MazeBoard::kCells; ++i)
            if (Maze::cleared(MazeBoard::cell(i))) open.push_back(MazeBoard::cell(i));
        // deal() has just hidden the clouds over open cells; clear() shows them again in the same
        // step and lets them dissolve.
        clear(open);
    });
}

Timeline* MazeGarden::moves() { return timelineOn(*part("panda/look"), kPanda); }

Vec2 MazeGarden::placeOf(MazeCell at) { return cell(at)->worldPosition(); }

MazeCell MazeGarden::at(Vec2 world) {
    const Vec2 inside = part("cells")->toLocal(world);
    // Rounded down and not cut, so a touch just left of or below the cells gives -1 and counts as
    // outside. Rows run from the top but y from below: the point (100, 50) is column 1, row 9.
    const MazeCell cell{static_cast<int>(std::floor(inside.x / kCell.width)),
                        MazeBoard::kRows - 1 - static_cast<int>(std::floor(inside.y / kCell.height))};
    return MazeBoard::holds(cell) ? cell : MazeCell{};
}

MazeCell MazeGarden::touched(Vec2 world) {
    const MazeCell cell = at(world);
    // walkable() comes first because it also turns away the cell that stands for none.
    return board_.walkable(cell) && Maze::cleared(cell) && cell != Maze::panda(board_) ? cell : MazeCell{};
}

void MazeGarden::refuse(Vec2 world) {
    const MazeCell touched = at(world);
    if (!MazeBoard::holds(touched) || touched == Maze::panda(board_)) return;
    Node* what = part(named(Maze::cleared(touched) ? "cell" : "cloud", touched));
    // The shake is relative; a second one on top would be cut into the first, and a dissolving
    // cloud is left alone too.
    if (what->hasActions()) return;
    playSoundHit("ob_sti_wsdl", false);
    what->run(sequence({moveBy(0.05f, {5, 0}), moveBy(0.1f, {-10, 0}), moveBy(0.05f, {5, 0})}));
}

void MazeGarden::turn(NPCMoveType facing) {
    using enum NPCMoveType;
    auto* body = part<Sprite>("panda/look/body");
    // One side picture serves both ways and is mirrored for the left. The flip is set each time,
    // so it does not linger on the other pictures.
    const bool side = facing == LeftIdle || facing == RightIdle;
    body->setPicture(side ? "maze/panda_side.png" : facing == UpIdle ? "maze/panda_back.png" : "maze/panda_front.png");
    body->setFlip(facing == LeftIdle, false);
}

void MazeGarden::hop(const MazeStep& step, std::function<void()> landed) {
    constexpr float leaves = 0.05f, flies = 0.3f;
    Node* walker = part("panda");
    // The rules have already made the step, so facing() is the direction of this hop.
    turn(Maze::facing());
    moves()->play(kHops.first, kHops.last, false);
    playSoundHit("ob_odr_schoolboy", false);
    const Vec2 to = cell(step.to)->position();
    // Longer hops rise higher: a distance of 160 gives 40 + 20 = 60.
    const float height = 40 + (to - walker->position()).length() / 8;
    walker->run(sequence({delay(leaves), jumpTo(flies, to, height, 1), call(alive(std::move(landed))), delay(0.12f),
                          callWithNode([](Node& panda) {
                              Timeline* moves = timelineOn(*panda.child("look"), kPanda);
                              // The landed callback may have sent the panda to sleep in the
                              // meantime. Those frames start at 200, past the hop's last frame
                              // 158, and must not be replaced by breathing.
                              if (moves->frame() <= kHops.last) moves->play(kBreathes.first, kBreathes.last, true);
                          })}));
}

void MazeGarden::clear(const std::vector<MazeCell>& cells) {
    constexpr float seconds = 0.45f;
    if (!cells.empty()) playSoundHit("maze_clouds", false);
    for (MazeCell at : cells) {
        Node* cloud = part(named("cloud", at));
        // Clouds may have their own size or be mirrored. The scale is read first and restored
        // while hidden, along with the opacity, so the cloud can be used again.
        const float grown = cloud->scaleX(), high = cloud->scaleY();
        cloud->setVisible(true);
        cloud->run(
            sequence({together({ease(Ease::SineOut, scaleTo(seconds, grown * 1.5f, high * 1.5f)), fadeOut(seconds)}),
                      hide(), scaleTo(0, grown, high), fadeIn(0)}));
        Node* thing = ::part(*cell(at), "thing");
        if (!thing->visible()) continue;
        thing->setScale(0);
        thing->run(sequence({delay(0.1f), ease(Ease::BackOut, scaleTo(0.3f, 1))}));
    }
}

void MazeGarden::open(MazeCell at) {
    static constexpr std::pair<MazeKind, std::string_view> sounds[] = {{MazeKind::Gift, "ob_ite_close"},
                                                                       {MazeKind::Moves, "ob_she_all"},
                                                                       {MazeKind::Card, "ob_dim_sql"},
                                                                       {MazeKind::Pumpkin, "ob_pat_steer"}};
    for (const auto& [kind, sound] : sounds)
        if (board_.at(at) == kind) playSoundHit(sound, false);
    Node* thing = ::part(*cell(at), "thing");
    thing->stopActions();
    thing->run(sequence({scaleTo(0.08f, 1.3f), scaleTo(0.1f, 0), hide()}));
    // The sparks sit in a layer of their own, so they do not shrink with the find.
    if (Particles* sparks = addParticleGac(part("sparks"), "document/meta_fishing.plist", cell(at)->position(), {}, 1))
        sparks->setEmission(0.3f);
}

void MazeGarden::enterGate() {
    playSoundHit("ob_mon_granularity", false);
    timelineOn(*gate(), kGate)->play(250, 300, false);
    // Jumps by nothing: the panda hops twice on the spot, the second time lower.
    part("panda")->run(sequence({delay(0.15f), jumpBy(0.3f, {0, 0}, 34, 1), jumpBy(0.25f, {0, 0}, 22, 1)}));
}

void MazeGarden::sleep() {
    playSoundHit("maze_sleep", false);
    Node* walker = part("panda");
    moves()->play(kFallsAsleep.first, kFallsAsleep.last, false);
    // The callback is given its node and captures nothing of this garden.
    walker->run(sequence({delay(kFallsAsleep.seconds()), callWithNode([](Node& panda) {
                              timelineOn(*panda.child("look"), kPanda)->play(kSleeps.first, kSleeps.last, true);
                          })}));
}

void MazeGarden::wake() {
    Node* walker = part("panda");
    // If the panda is woken while still falling asleep, the waiting switch to the sleeping loop
    // has to go, or it would cut into the waking.
    walker->stopActions();
    moves()->play(kWakes.first, kWakes.last, false);
    walker->run(sequence({delay(kWakes.seconds()), callWithNode([](Node& panda) {
                              timelineOn(*panda.child("look"), kPanda)->play(kBreathes.first, kBreathes.last, true);
                          })}));
}
