/*
 * Turns a board written in letters into a running level, and the board back into letters. The
 * constructor writes a level file into a temporary copy of the content, fixes clock, chance and
 * screen size, and starts the game on it. Kinds that the file cannot hold are placed once the
 * level runs, and then the board settles. A test then colours a shot, aims it at a cell, waits for
 * the end of the turn and compares the text. The settling matters: board and faults can only be
 * judged while nothing moves.
 */
#include "tests/shooter/level_rig.h"

#include "engine/audio.h"
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/files.h"
#include "engine/stage.h"
#include "game/bubbles/kinds.h"
#include "game/levels/level_files.h"
#include "game/shell/game_config.h"
#include "game/shell/node_helpers.h"
#include "game/shell/random_pool.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cctype>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <fstream>

using namespace engine;
namespace fs = std::filesystem;

namespace {

// Letters, and the codes that the level files have for them.
struct Letter {
    char letter;
    int plain, gem;
};
// The place in the table is the colour's number: colourOf returns it and letterOf looks it up, so
// the order must follow BubbleColors, from 1 for red to Cyan at the end.
constexpr Letter kColours[] = {{'.', 0, 0},  {'r', 1, 11},  {'y', 2, 12},  {'g', 3, 13}, {'b', 4, 14},
                               {'p', 5, 15}, {'k', 62, 93}, {'o', 63, 94}, {'c', 64, 95}};

// The other kinds.
struct KindLetter {
    char letter;
    int type;
};
using T = BubbleTypes;
// A letter must be new to both tables. The colours also take their capitals, for gems, and the dot
// and the slash belong to the notation itself.
constexpr KindLetter kKinds[] = {
    {'s', T::Block},
    {'%', T::Breakable},
    {'=', T::SolidBlock},
    {'!', T::Spike},
    {'t', T::TwoHitBlock},
    {'m', T::BombBall},
    {'f', T::FireBall},
    {'w', T::WaterBall},
    {'v', T::GreenBall},
    {'z', T::RainbowBall},
    {'j', T::ColourBottle},
    {'i', T::IceBall},
    {'a', T::Arrow},
    {'x', T::Fireworks},
    {'l', T::Leaf},
    {'q', T::Passable},
    {'e', T::RewardEgg},
    {'1', T::GlowwormBox},
    {'6', T::GlowwormBoxTriple},
    {'+', T::PlusMinus},
    {'3', T::PlusThree},
    {'5', T::PlusFive},
    {'n', T::Blank},
    {'h', T::Chameleon},
    {'d', T::DualColor},
    {'&', T::ColourSplash},
    {'u', T::Bubblifier},
    {'~', T::Worm},
    {'0', T::BlackHole},
    {'4', T::Cauldron},
    {'7', T::FairyBunch},
    {'8', T::BottleElves},
    {'9', T::ManEater},
    {'2', T::Bee},
    {'$', T::Broom},
    {'@', T::MonsterHead},
    {'|', T::Wall},
    {'^', T::Spinner},
    {'<', T::ColourCatcher},
    {'[', T::BoosterBox},
    {'(', T::MatchTrigger},
    {')', T::Cloud},
    {'-', T::MeterDrain},
    {'_', T::BlackCloud},
    {':', T::Thorn},
    {';', T::CountDown},
    {'\'', T::ChargeOrb},
    {',', T::Mimic},
    {'{', T::Shifter},
    {'}', T::GlassCluster},
    {'"', T::VineSpreader},
    {']', T::Cannon},
    {'*', T::Villain},
    {'`', T::Rocket},
    {'X', T::Exploder},
    {'?', T::Gear},
    {'>', T::CrackBlock},
    {'#', T::FrostBlank},
    {'\\', T::Paint},
    {'L', T::Rotator},
    {'F', T::Fan},
    {'H', T::Bouncer},
    {'U', T::Balloon},
};

// Colours and the dot give Empty, which callers test as false: no special kind, so read the letter
// as a colour.
int kindOfLetter(char letter) {
    for (const KindLetter& kind : kKinds)
        if (kind.letter == letter) return kind.type;
    return T::Empty;
}

// An unknown letter fails the test but still gives an index that is within the table.
int colourOf(char letter) {
    for (int i = 0; i < static_cast<int>(std::size(kColours)); ++i)
        if (kColours[i].letter == letter) return i;
    ADD_FAILURE() << "no colour is written " << letter;
    return 0;
}

// The kind goes before the colour, so a bomb is written m whatever colour it has. What lies on a
// bubble, such as ice, does not show.
char letterOf(const RelaxBubbleWhen& bubble) {
    if (bubble.isOdbc()) return '.';
    for (const KindLetter& kind : kKinds)
        if (kind.type == bubble.type) return kind.letter;
    // Keeps a colour without a letter from reading past the table.
    if (bubble.colour < 1 || bubble.colour > BubbleColors::Cyan) return '?';
    char letter = kColours[bubble.colour].letter;
    return bubble.hasGem() ? static_cast<char>(std::toupper(letter)) : letter;
}

// The built content, but for the levels.
class Content {
public:
    Content() {
        // A string of its own, because mkdtemp writes the final name over the six X.
        std::string name = (fs::temp_directory_path() / "wren_rig_XXXXXX").string();
        folder_ = ::mkdtemp(name.data());
        // The first part of a level's path is the folder for its format. Any level number would do
        // to find it.
        const auto folderOf = [](LevelSource source) { return fs::path(levelFile(source, 21)).begin()->string(); };
        const fs::path levels = folderOf(LevelSource::KeywordThird), turning = folderOf(LevelSource::Xml);
        // Absolute, since a relative link would be looked up from the temporary folder. The two
        // level folders are not linked but made anew, so writing a level never reaches the built
        // content.
        for (const auto& made : fs::directory_iterator(fs::absolute(CONTENT_FOLDER)))
            if (made.path().filename() != levels && made.path().filename() != turning)
                fs::create_symlink(made.path(), folder_ / made.path().filename());
        for (const fs::path& own : {levels, turning}) fs::create_directories(folder_ / own);
        fs::create_directories(folder_ / "data");
    }
    ~Content() {
        // With an error code remove_all does not throw, which a destructor must not do. It removes
        // the links themselves, not what they lead to.
        std::error_code ignored;
        fs::remove_all(folder_, ignored);
    }
    void open() const {
        files::setRoot(folder_);
        files::setDataFolder(folder_ / "data");
    }
    void write(int level, std::string text) const {
        // The stream lives only for this statement, so the file is closed and complete before the
        // game opens it.
        std::ofstream(folder_ / levelFile(levelSource(level, -1), level)) << scrambledLevel(std::move(text));
    }

private:
    fs::path folder_;
};

// The text format: a head with goal, shots and size, then one number for each cell. Rows are
// filled up with zeros to the full width.
std::string levelText(const std::string& board, const LevelRig::Setup& setup) {
    std::string rows = "\n";
    int count = 1, cells = 0;
    // The added slash closes the last row like the others. It also makes count one too high, which
    // the SIZE line takes off again: "rr/y" ends with 3 and has 2 rows.
    for (char letter : board + "/") {
        if (letter == '/') {
            for (; cells < setup.columns; ++cells) rows += "0 ";
            rows += "\n";
            cells = 0;
            ++count;
            continue;
        }
        // A level without eggs would be won at once, and boosters act before the others are placed.
        const int kind = kindOfLetter(letter);
        if (kind == T::RewardEgg || kind == T::SolidBlock) {
            rows += kind == T::RewardEgg ? "96 " : "99 ";
            ++cells;
            continue;
        }
        // The others get their places after the start: not every format can write them.
        const bool plain = !kind;
        // A kind that cannot be written gets red in its place. So the cell is filled from the
        // start and holds up what hangs below it until placeKinds puts the real bubble there.
        const Letter& codes = kColours[plain ? colourOf(static_cast<char>(std::tolower(letter))) : 1];
        rows += std::to_string(std::isupper(letter) ? codes.gem : codes.plain) + " ";
        ++cells;
    }
    std::string text = "MODE " + std::to_string(setup.mode) + "\nLIMIT 0/" + std::to_string(setup.shots) + "\nSIZE " +
                       std::to_string(setup.columns) + "/" + std::to_string(count - 1);
    if (*setup.next) text += std::string("\nOrderColor ") + setup.next;
    return text + rows;
}

// Wheels and the octopus are in levels of another format.
std::string xmlText(const std::string& board, const LevelRig::Setup& setup) {
    // Codes stand in the same order as the letters: r becomes A, y becomes E, g becomes B. The
    // line below adds V for the middle and D for k; everything else becomes C.
    constexpr char letters[] = ".ryg", codes[] = "0AEB";
    std::string cells;
    int rows = 1, column = 0;
    const auto fill = [&] {
        for (; column < setup.columns; ++column) cells += "0;";
        column = 0;
    };
    for (char letter : board) {
        if (letter == '/') {
            fill();
            ++rows;
            continue;
        }
        const char* found = std::strchr(letters, letter);
        cells += letter == '*' ? 'V' : found ? codes[found - letters] : letter == 'k' ? 'D' : 'C';
        cells += ';';
        ++column;
    }
    fill();
    // Takes off the last semicolon, since they only stand between cells.
    cells.pop_back();
    const auto property = [](const std::string& name, const std::string& value) {
        return "<property name=\"" + name + "\" value=\"" + value + "\"/>";
    };
    const bool wheel = setup.mode == LevelMode::FreeCentre;
    return "<map width=\"" + std::to_string(setup.columns) + "\" height=\"" + std::to_string(rows) + "\">" +
           property(LevelGoalProperty, wheel ? "wheel:1" : "boss:" + std::to_string(setup.lives)) +
           property("move", std::to_string(setup.shots)) + property("chance", "A:1,B:1,C:1") +
           property("bossAvgJumpRows", "2") + property("badBubbleCount", "3") + property("badBubble", "P") +
           "<property name=\"elements\">" + cells + "</property></map>";
}

}  // namespace

LevelRig::LevelRig(const std::string& board, const Setup& setup) {
    // Made with the first rig and shared by all later ones; the folder goes when the program ends.
    static const Content content;
    // Done for each rig, as a test in between may have set another root.
    content.open();
    const bool xml = levelSource(setup.number, -1) == LevelSource::Xml;
    // Both the file and the root must be ready before LevelRun, which reads the level.
    content.write(setup.number, xml ? xmlText(board, setup) : levelText(board, setup));
    static int minute = 0;  // each level later than the one before: a sound heard at the same moment is an echo
    clock::set({2026, 1, 2, 12, minute++ % 60, 0, 0});
    chance::fix(7);
    rands().clear();  // what another level left
    GameDoorPlan::reset();
    set_18Activate(setup.tall);
    stage::setDesignSize({720, setup.tall ? 1440.0f : 1280.0f});
    run_ = std::make_unique<host::LevelRun>(setup.number);
    // An exception, because ASSERT cannot leave a constructor.
    if (!run_->shooter()) throw std::runtime_error("no board: " + board);
    placeKinds(board);
    settle();
    // Only after settling, when the boss has put its bubbles down.
    if (setup.mode == LevelMode::OctopusBoss) clearUnwritten(board);
    // Drops the sounds of the start, so that a test hears only its own.
    heard();
}

void LevelRig::placeKinds(const std::string& board) {
    PlateIdx cell{0, 0};
    for (char letter : board) {
        if (letter == '/') {
            cell = {0, cell.row + 1};
            continue;
        }
        // The middle is left out: xmlText has written it, and the game has set it up itself.
        if (int kind = kindOfLetter(letter); kind && kind != T::Villain)
            (*this)->addToBoard(bubbleOfKind(kind), cell, true);
        ++cell.col;
    }
    (*this)->plateUpdateRemember();
}

// The octopus has gathered bubbles around its first seat, wherever that was.
void LevelRig::clearUnwritten(const std::string& board) {
    std::vector<std::string> rows(1);
    for (char letter : board)
        if (letter == '/')
            rows.emplace_back();
        else
            rows.back() += letter;
    (*this)->eachBubble([&](const RelaxBubbleWhen& bubble) {
        const auto row = static_cast<std::size_t>(bubble.row), col = static_cast<std::size_t>(bubble.col);
        // The sizes are checked first, so a cell beyond the written text counts as empty instead
        // of being read.
        const bool written = row < rows.size() && col < rows[row].size() && rows[row][col] != '.';
        if (!written && !bubble.isOdbc()) (*this)->plateReplaceHerNervousEmpty({bubble.col, bubble.row}, true);
    });
    (*this)->plateUpdateRemember();
}

void LevelRig::load(char colour, std::size_t place) {
    // at() throws when the queue is shorter than asked.
    RelaxBubbleWhen& shot = *run().shooter()->shotQueue.at(place);
    shot.colour = colourOf(colour);
    shot.ScheduleDisplay();
}

// Tries directions in turn: 0, then 0.1 degrees to the right, 0.2 to the left, 0.3 to the right,
// up to 64. The first that lands in the cell wins, so the shot is as steep as it can be. The
// answer holds only for the board as it is now.
Vec2 LevelRig::aimAt(PlateIdx cell) {
    for (int i = 0; i <= 640; ++i) {  // from the middle outward
        float angle = static_cast<float>(i % 2 ? i : -i) * 0.1f / 180 * kPi;
        Vec2 towards = Vec2{std::sin(angle), std::cos(angle)} * 500;
        if (run().shooter()->aimLineFindProgress(towards).targetCell == cell) return towards;
    }
    ADD_FAILURE() << "no shot lands in " << cell.col << ", " << cell.row;
    return {0, 500};
}

void LevelRig::settle() { ASSERT_TRUE(run().settle()) << "the turn does not end: " << board(); }

std::string LevelRig::board() const {
    std::string rows;
    for (const auto& row : run().shooter()->grid) {
        for (const RelaxBubbleWhen* bubble : row) rows += letterOf(*bubble);
        // Stops at the slash of the row before, so an empty row adds nothing but its own slash. In
        // an empty first row nothing is found, and npos + 1 is 0, which clears the text.
        rows.erase(rows.find_last_not_of('.') + 1);
        rows += '/';
    }
    return rows.substr(0, rows.find_last_not_of('/') + 1);
}

std::string LevelRig::queue() const {
    std::string letters;
    for (const RelaxBubbleWhen* shot : run().shooter()->shotQueue) letters += letterOf(*shot);
    return letters;
}

int LevelRig::shotsLeft() const { return run().shooter()->shotsLeft(); }

std::vector<std::string> LevelRig::heard() {
    std::vector<std::string> names;
    for (const std::string& file : audio::takeHeard()) names.push_back(fs::path(file).stem().string());
    return names;
}

// Names the first fault, or gives an empty text. Call it between turns only: marks and bubbles on
// their way are normal while one runs.
std::string faultOfBoard(const LayerWordShooter& shooter) {
    for (int row = 0; row < shooter.rowCount; ++row)
        for (int col = 0; col < shooter.colCount; ++col) {
            std::string at = " in " + std::to_string(col) + ", " + std::to_string(row);
            const RelaxBubbleWhen* bubble = shooter.AiBubble({col, row});
            if (!bubble) return "nothing" + at;
            at += ", of kind " + std::to_string(bubble->type);
            // A cell can still point to a bubble that was removed or hangs under another node, so
            // being there is not enough.
            if (bubble->removed() || bubble->parent() != shooter.gridRoot) return "a bubble that is gone" + at;
            if (bubble->col != col || bubble->row != row) return "a bubble that believes to be elsewhere" + at;
            if (bubble->markDelay != -1 || bubble->markKind != BubbleMarkTypes::None) return "a mark" + at;
            // A small distance is allowed, as a resting bubble need not be exactly on its cell.
            if ((bubble->position() - shooter.travel_guiGrand({col, row})).length() > 5.5f)
                return "a bubble beside its cell" + at;
            if (!bubble->isOdbc() && !shooter.plateIdxIsBackward({col, row})) return "a bubble beside the board" + at;
        }
    if (const auto loose = shooter.looseBubbles(); !loose.empty())
        return "hanging on nothing: one in " + std::to_string(loose[0]->col) + ", " + std::to_string(loose[0]->row);
    for (const RelaxBubbleWhen* shot : shooter.shotQueue)
        if (shot->type == T::Normal && !shooter.boardColors.empty() && !shooter.boardColors.count(shot->color()))
            return "a shot in a colour that has left the board: " + std::to_string(shot->color());
    return "";
}
