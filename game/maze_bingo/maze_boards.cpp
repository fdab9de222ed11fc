/*
 * Turns maps drawn in text into boards ready to play. Each sign becomes a MazeKind by its position
 * in kSigns, open choices are settled by chance, and start and gate signs are gathered as
 * candidates before one of each is used.
 */
#include "game/maze_bingo/maze_boards.h"

#include "engine/chance.h"

#include <string_view>
#include <vector>

using namespace engine;

namespace {

// In the order of MazeKind: path, three walls, gift, moves, card, pumpkin, start, gate, any of the four finds.
constexpr std::string_view kSigns = ".HSTgmcp><?";

constexpr std::string_view kMaps[kMazes][MazeBoard::kRows] = {
    // clang-format off
    {"HHcH>HH",
     ">.m.>.>",
     "HpHHHgH",
     "H.g.g.H",
     "pgHHHgp",
     "H.H.H.H",
     "H.H.H.H",
     "HpHHHmc",
     "<<<<p<p",
     "HHpHcHH"},
    {"<<<?.?.",
     "<<<?SSS",
     ".S?.p.?",
     ".S.SSS.",
     "?SpS?Sp",
     "SS.?.S.",
     ".S?SS??",
     ".S.?.S.",
     ".S?.>S>",
     "..SS>>>"},
    {">.gp..>",
     ">SScSS>",
     ".g.g.g.",
     ".SmSSSg",
     "pSgpcS.",
     ".ScpgSp",
     "gSSS.S.",
     ".g.g.gm",
     "<SScSSg",
     "<g<p<g<"},
    {".<<p<?<",
     "SSSS.S<",
     ".?.S?S.",
     "?.?S.?.",
     ".p.SpTT",
     "?T.?.?.",
     ".?.T?T?",
     "?TTT.T.",
     ".T.??.>",
     ">>>.SS>"},
    {">.g.g.>",
     ">HgHgH>",
     ".p.H.p.",
     ".HgHgH.",
     "gcgHgcg",
     "pH.m.Hp",
     "gggHggg",
     ".HH.HH.",
     "cH...Hc",
     "<g<g<g<"},
    // clang-format on
};

// More moves are rare: who draws them has to draw them twice.
MazeKind anyFind() {
    // With even draws, Moves needs two hits in a row and comes up 1 time in 16; the other three
    // share the rest, 5 in 16 each.
    const auto draw = [] { return static_cast<MazeKind>(static_cast<int>(MazeKind::Gift) + chance::rand() % 4); };
    const MazeKind drawn = draw();
    return drawn == MazeKind::Moves ? draw() : drawn;
}

MazeCell oneOf(const std::vector<MazeCell>& cells) {
    // The list must not be empty, or this divides by zero. Each map therefore needs at least one >
    // and one <.
    return cells[static_cast<std::size_t>(chance::rand()) % cells.size()];
}

}  // namespace

MazeBoard dealMaze(int maze, MazeCell panda, MazeCell gate) {
    MazeBoard board;
    std::vector<MazeCell> starts, gates;
    for (int i = 0; i < MazeBoard::kCells; ++i) {
        const MazeCell cell = MazeBoard::cell(i);
        const char sign = kMaps[maze][cell.row][static_cast<std::size_t>(cell.column)];
        // The position is the enum value: g stands at 4, which is Gift. A new kind needs its sign
        // at the matching position.
        MazeKind kind = static_cast<MazeKind>(kSigns.find(sign));
        if (kind == MazeKind::Start) starts.push_back(cell);
        if (kind == MazeKind::Gate) gates.push_back(cell);
        // Candidates that are not chosen stay ordinary path.
        if (kind == MazeKind::Start || kind == MazeKind::Gate) kind = MazeKind::Path;
        board.at(cell) = kind == MazeKind::Any ? anyFind() : kind;
    }
    // A default cell lies off the board, so it fails walkable() and leads to a chance pick.
    board.panda = board.walkable(panda) ? panda : oneOf(starts);
    board.gate = board.walkable(gate) ? gate : oneOf(gates);
    // Set last, because a given gate may stand on a find, which it then replaces.
    board.at(board.gate) = MazeKind::Gate;
    return board;
}
