/*
 * Turns a list of words into a cell, and a cell into the text of one of four level formats, both
 * out of the same tables. `cellNamed` looks the words up and keeps their places in the tables, or
 * bits in the case of items; `written` picks the writer for a format, which goes from those places
 * back to the rows. The order of the rows is therefore part of the data: moving one changes what a
 * cell means. A writer returns an empty text when the format has no code for a part it needs. Some
 * kinds also carry a function that counts what they would act on from a given spot of a board.
 */
#include "tools/level_kinds.h"

#include "tools/maker.h"

#include <algorithm>
#include <sstream>
#include <string_view>

namespace levels {

// XML has no purple and JSON no pink; the one stands in for the other, so a level for both uses one of them.
const std::array<ColourRow, 9> colours = {{
    {"", '.', 0, 0, 0, 0, 0, 0, 0},
    {"red", 'r', 1, 11, 23, 111, 1, 'A', 1},
    {"yellow", 'y', 2, 12, 41, 112, 3, 'E', 2},
    {"green", 'g', 3, 13, 40, 113, 4, 'B', 3},
    {"blue", 'b', 4, 14, 39, 114, 2, 'C', 0},
    {"purple", 'p', 5, 15, 89, 115, 5, 'D', 69},
    {"pink", 'k', 62, 93, 90, 0, 5, 'D', 70},
    {"orange", 'o', 63, 94, 91, 1181, 0, 0, 0},
    {"cyan", 'c', 64, 95, 92, 118, 0, 0, 0},
}};

namespace {

// There is no range check: the colour must be a place in `colours`, 0 to 8. Place 0 is no colour,
// and a keyword code looked up for it comes out as 0, just like that of a colour the format lacks.
const ColourRow& row(int colour) { return colours[static_cast<std::size_t>(colour)]; }

// The keyword format has a code for some pairs of colours only. Bubbles with a second colour match both the same way
// round; a dual one has a first colour.
struct Pair {
    // No code in the two tables below is 0, because `codeOf` answers 0 when it finds no pair.
    int first, second, code;
};
// Each pair stands here once, in one order only, so `plainCode` has to search for it both ways
// round.
constexpr Pair kSecondColours[] = {{Red, Blue, 30},     {Red, Green, 31},    {Yellow, Red, 32}, {Blue, Green, 44},
                                   {Yellow, Blue, 45},  {Yellow, Green, 46}, {Purple, Red, 49}, {Purple, Yellow, 50},
                                   {Purple, Green, 51}, {Purple, Blue, 52},  {Cyan, Green, 67}, {Yellow, Cyan, 72},
                                   {Cyan, Blue, 102}};
// Here the order counts: blue then red is 120, red then blue is 123. Some pairs exist one way
// only: cyan then blue is 167, but blue then cyan has no code. Pink has none at all.
constexpr Pair kDuals[] = {
    {Blue, Red, 120},     {Yellow, Green, 121},  {Green, Yellow, 122},  {Red, Blue, 123},      {Yellow, Red, 124},
    {Green, Blue, 125},   {Red, Yellow, 126},    {Blue, Yellow, 127},   {Blue, Green, 128},    {Red, Green, 129},
    {Blue, Purple, 131},  {Purple, Blue, 132},   {Purple, Green, 133},  {Green, Red, 134},     {Green, Purple, 135},
    {Purple, Red, 136},   {Red, Purple, 141},    {Purple, Yellow, 142}, {Yellow, Purple, 144}, {Yellow, Blue, 145},
    {Cyan, Orange, 146},  {Purple, Cyan, 147},   {Purple, Orange, 148}, {Cyan, Red, 149},      {Blue, Orange, 158},
    {Orange, Blue, 159},  {Orange, Purple, 160}, {Red, Cyan, 161},      {Orange, Cyan, 162},   {Orange, Red, 163},
    {Cyan, Purple, 164},  {Red, Orange, 165},    {Cyan, Yellow, 166},   {Cyan, Blue, 167},     {Cyan, Green, 168},
    {Green, Orange, 169}, {Green, Cyan, 170},    {Yellow, Orange, 171}, {Orange, Yellow, 172}, {Yellow, Cyan, 175}};

// The first match wins. The 0 for an unknown pair ends up as the code of the whole cell, which
// `keywordCell` then refuses to write.
int codeOf(std::span<const Pair> pairs, int first, int second) {
    for (const Pair& pair : pairs)
        if (pair.first == first && pair.second == second) return pair.code;
    return 0;
}

// Tells whether the item lies there and takes it off in the same step. An item that is already
// part of the code must be gone before `keywordCell` looks up the remaining ones, or it would be
// written twice or not at all.
bool take(Cell& cell, Item item) {
    const bool there = cell.items & item;
    cell.items = cell.items & ~item;
    return there;
}

// May change the cell: a gem or glow-worms that the code includes are taken off. A red bubble is
// 1, with a gem 11, with glow-worms 23.
int plainCode(Cell& cell) {
    // At most one of the two searches finds something, so the larger result is the code, or 0 if
    // there is none. For blue with red the first gives 0 and the second 30. Items stay on such a
    // bubble and go into the second number: with a gem it becomes 30/16.
    if (cell.second)
        return std::max(codeOf(kSecondColours, cell.colour, cell.second),
                        codeOf(kSecondColours, cell.second, cell.colour));
    // Only one of the two is taken off. A bubble with both keeps its glow-worms, and as `kExtras`
    // has no row for these, the cell gets no text.
    if (take(cell, Gem)) return row(cell.colour).keywordGem;
    if (take(cell, Glowworms)) return row(cell.colour).keywordGlowworms;
    return row(cell.colour).keyword;
}

// A worm pushes its row on into the gaps. Another worm is in its way, and there is one on the other side.
template <int Way>
int gapsBeside(const Board& board, Spot at) {
    // The mirrored column in the same row, where the other worm is taken to be. In a row of 11, a
    // worm at column 3 has its partner at 7, so going right it looks at columns 4 to 6, and going
    // left at 2 to 0. A worm right in the middle is its own mirror; the walk starts beside it and
    // so runs to the edge.
    const int other = Board::width(at.row) - 1 - at.column;
    int gaps = 0;
    // `inside` has to come first, as it also ends the walk before a cell off the board is read.
    // Filled cells do not end it: all gaps on the way are counted, not just the first run.
    for (Spot next{at.column + Way, at.row}; board.inside(next) && next.column != other; next.column += Way)
        gaps += board.at(next).kind == Empty;
    return gaps;
}

// A cauldron's drops fall straight down: in every other row between two cells.
int bubblesBelow(const Board& board, Spot at) {
    // Looks at 15 places at most: one in each of the five even steps down, two in each of the five
    // odd ones.
    constexpr int reach = 10;
    int bubbles = 0;
    for (int down = 1; down <= reach; ++down) {
        // Odd rows sit half a cell to the right of even ones. From column 5 of an even row, one
        // step down lies between columns 4 and 5; from an odd row, between 5 and 6. After an even
        // number of steps the column is 5 again, and the loop below then runs only once.
        const int first = at.column - (down % 2 && at.row % 2 == 0);
        for (Spot below{first, at.row + down}; below.column <= first + down % 2; ++below.column)
            bubbles += board.inside(below) && board.at(below).kind != Empty;
    }
    return bubbles;
}

// A bubble cup makes plain bubbles of all that is within two steps. What is wrapped beside it opens at any pop.
int specialsAround(const Board& board, Spot at) {
    // Makes a test for one set of items. The inner function must hold `items` by value, since it
    // outlives the call that made it; the board may be held by reference, because it stays alive
    // throughout the count.
    const auto changes = [&](std::uint32_t items) {
        return [&board, items](Spot near) {
            const Cell& cell = board.at(near);
            // Counts what would really become different: a kind that does not stay, a second
            // colour, or one of the given items. Plain bubbles and gaps have `stays` set, so
            // without any of these they add nothing.
            return !kinds[cell.kind].stays || cell.second || (cell.items & items);
        };
    };
    constexpr std::uint32_t worn = Wings | PandaAwake | PandaAsleep;
    const Around beside = around(board, at);
    const std::vector<Spot> farther = twoStepsFrom(board, at);
    // The cover counts in the farther group alone, because beside the cup it would open anyway.
    // The other worn items count in both groups.
    return static_cast<int>(std::count_if(beside.begin(), beside.end(), changes(worn)) +
                            std::count_if(farther.begin(), farther.end(), changes(worn | Wrapped)));
}

// The place of a row is the number that `Cell::kind` holds, so the rows must keep the order of the
// kinds in the board's header, and a new one needs its place in both. `keywordOf` goes before
// `keyword` where both could apply. Names must differ from each other and from those of colours,
// since `cellNamed` takes the first match.
const KindRow kindRows[] = {
    {.name = "nothing", .drawing = "", .stays = true},
    {.name = "bubble",
     .drawing = "bubble $",
     .hues = 1,
     .keywordOf = plainCode,
     .json = R"({"id":0,"p":{"c":$}})",
     .xml = "$&",
     .tag = "$",
     .stays = true},
    {.name = "surprise",
     .drawing = "bubble grey 0",
     .keywordOf = [](Cell& cell) { return take(cell, Gem) ? 107 : 7; },
     .json = R"({"id":0})",
     .xml = "@",
     .tag = "27",
     .stays = true},
    {.name = "egg", .drawing = "egg", .keyword = 96},

    {.name = "stone", .drawing = "block 0 boulder", .keyword = 17, .json = R"({"id":3})", .xml = "P", .tag = "10"},
    {.name = "bomb", .drawing = "ball bomb", .keyword = 43, .json = R"({"id":5})", .tag = "8"},
    {.name = "water ball", .drawing = "ball water", .keyword = 47, .json = R"({"id":7})", .xml = "H", .tag = "6"},
    {.name = "blank", .drawing = "hollow blank", .keyword = 42, .json = R"({"id":15})", .xml = "L", .tag = "201"},
    {.name = "five shots", .drawing = "bonus 5", .keyword = 26, .json = R"({"id":6})", .xml = "+5"},
    {.name = "leaf", .drawing = "leaf_pad", .keyword = 33, .xml = "X", .tag = "156"},
    {.name = "arrow left", .drawing = "arrow_ball 270", .keyword = 36, .json = R"({"id":25,"p":{"d":0}})", .xml = "M1"},
    {.name = "arrow up left",
     .drawing = "arrow_ball 330",
     .keyword = 34,
     .json = R"({"id":25,"p":{"d":1}})",
     .xml = "M2"},
    {.name = "arrow up right",
     .drawing = "arrow_ball 30",
     .keyword = 35,
     .json = R"({"id":25,"p":{"d":2}})",
     .xml = "M3"},
    {.name = "arrow right", .drawing = "arrow_ball 90", .keyword = 37, .json = R"({"id":25,"p":{"d":3}})", .xml = "M4"},
    {.name = "crown", .drawing = "bubble grey 0+over_wide crown", .keyword = 59, .xml = "K", .stays = true},
    {.name = "dual",
     .drawing = "dual_half & 1+dual_half $",
     .hues = 2,
     .keywordOf = [](Cell& cell) { return codeOf(kDuals, cell.colour, cell.second); }},
    {.name = "colour bottle", .drawing = "colour_bottle", .keyword = 6, .json = R"({"id":26})", .xml = "N"},
    {.name = "chameleon",
     .drawing = "chameleon $",
     .hues = 1,
     .keywordOf = [](Cell& cell) { return row(cell.colour).keywordChameleon; },
     .xml = "$",
     .xmlLayer = "chameleons",
     .xmlLetter = "m"},
    {.name = "one more", .drawing = "bonus 1 plus 1", .keyword = 25, .json = R"({"id":37,"p":{"s":0}})", .xml = "+1"},
    {.name = "one less", .drawing = "bonus 1 minus 1", .keyword = 27, .json = R"({"id":37,"p":{"s":1}})", .xml = "-1"},
    {.name = "worm box", .drawing = "worm_box 1", .keyword = 106},
    {.name = "barrel", .drawing = "block 0 barrel", .keyword = 110},
    {.name = "soap bubble", .drawing = "hollow soap", .keyword = 108, .json = R"({"id":41})", .xml = "Z8"},
    {.name = "colour splash",
     .drawing = "colour_splash",
     .keyword = 16,
     .json = R"({"id":39})",
     .xml = "J",
     .tag = "225"},
    {.name = "clay ball", .drawing = "block 0 clay", .keyword = 18, .json = R"({"id":36})", .xml = "O"},
    {.name = "worm", .drawing = "critter worm", .keyword = 19, .xml = "R", .finds = gapsBeside<-1>},
    {.name = "worm to the right", .drawing = "critter worm", .keyword = 20, .xml = "R2", .finds = gapsBeside<1>},
    {.name = "black hole", .drawing = "magic_thing hole", .keyword = 100, .xml = "Q"},
    {.name = "cauldron", .drawing = "magic_thing cauldron", .keyword = 157, .xml = "Z2", .finds = bubblesBelow},
    {.name = "fairies", .drawing = "critter fairies", .xml = "Z1"},
    {.name = "bottle of elves", .drawing = "elf_bottle", .xml = "Z3"},
    {.name = "man-eater", .drawing = "critter eater", .xml = "Z4"},
    {.name = "bee", .drawing = "critter bee", .xml = "Z6"},
    {.name = "broom", .drawing = "magic_thing broom", .xml = "Z7"},
    {.name = "fireworks", .drawing = "fireworks_bundle", .json = R"({"id":38})", .xml = "W"},
    {.name = "bubble cup",
     .drawing = "bubblifier",
     .json = R"({"id":43})",
     .xml = "Y",
     .stays = true,
     .finds = specialsAround,
     .brings = Wrapped},
    {.name = "ice ball", .drawing = "ball ice", .xml = "Z5"},
    {.name = "fire ball", .drawing = "ball fire", .xml = "G", .tag = "5"},
    {.name = "spiky ball", .drawing = "spike_ball", .keyword = 109, .tag = "11"},
    {.name = "three shots", .drawing = "bonus 3", .keyword = 156},
    {.name = "iron block", .drawing = "block 0 iron", .keyword = 99},
    {.name = "box of three", .drawing = "worm_box 3", .keyword = 97, .tag = "207"},
    {.name = "monster head", .drawing = "critter monster", .xml = "T", .few = true},
    {.name = "wall", .drawing = "wall", .keyword = 152},
    {.name = "spinner", .drawing = "magic_thing spinner", .keyword = 150, .tag = "205"},
    {.name = "spinner back", .drawing = "magic_thing spinner -1", .keyword = 151, .tag = "204"},
    {.name = "catcher", .drawing = "catcher $", .hues = 1, .keyword = 105, .keywordHue = 20, .avoids = true},
    {.name = "boss", .drawing = "boss skull", .json = R"({"id":21})"},
    {.name = "boss's body", .drawing = "hollow blank", .json = R"({"id":21})"},  // the boss covers it
    {.name = "wheel's middle", .drawing = "magic_thing wheel", .xml = "V", .stays = true},
    {.name = "booster box", .drawing = "booster_box", .tag = "65"},
    {.name = "skull", .drawing = "skull_trap", .tag = "13"},
    {.name = "cloud", .drawing = "cloudlet white", .tag = "63"},
    {.name = "black cloud", .drawing = "cloudlet black", .tag = "72"},
    {.name = "black cloud later", .drawing = "cloudlet black", .tag = "73"},
    {.name = "thorn", .drawing = "thorn 1", .tag = "84"},
    {.name = "thorn asleep", .drawing = "thorn 0", .tag = "85"},
    {.name = "clock nine", .drawing = "alarm_clock", .tag = "124"},
    {.name = "clock seven", .drawing = "alarm_clock", .tag = "126"},
    {.name = "clock five", .drawing = "alarm_clock", .tag = "128"},
    {.name = "tap", .drawing = "tap", .tag = "64"},
    {.name = "orb", .drawing = "orb green", .tag = "208"},
    {.name = "glass", .drawing = "glass_pane", .tag = "75"},
    {.name = "vine bulb", .drawing = "vine_bulb 1", .tag = "115"},
    {.name = "cannon", .drawing = "cannon", .tag = "78"},
    {.name = "quick cannon", .drawing = "cannon", .tag = "79"},
    {.name = "rocket right", .drawing = "rocket_ready", .tag = "189"},
    {.name = "rocket left", .drawing = "rocket_ready 180", .tag = "186"},
    {.name = "rocket up right", .drawing = "rocket_ready 300", .tag = "190"},
    {.name = "rocket up left", .drawing = "rocket_ready 240", .tag = "185"},
    {.name = "keg", .drawing = "exploder", .tag = "191"},
    {.name = "three kegs", .drawing = "exploder", .tag = "192"},
    {.name = "mirror", .drawing = "boss_mirror $", .hues = 1, .tag = "202"},
    {.name = "mirror frame", .drawing = "bubble $", .hues = 1, .tag = "203"},
    {.name = "gear", .drawing = "gear 1", .tag = "135"},
    {.name = "gear back", .drawing = "gear -1", .tag = "134"},
    {.name = "pole", .drawing = "bamboo", .tag = "142"},
    {.name = "pole down", .drawing = "bamboo", .tag = "145"},
    {.name = "pole up", .drawing = "bamboo", .tag = "139"},
    {.name = "lamp", .drawing = "guard_lamp", .tag = "149"},
    {.name = "lamp back", .drawing = "guard_lamp", .tag = "152"},
    {.name = "bar", .drawing = "bouncer middle", .tag = "22"},
    {.name = "bar left", .drawing = "bouncer left", .tag = "23"},
    {.name = "bar right", .drawing = "bouncer right", .tag = "41"},
    {.name = "falling bar", .drawing = "bouncer middle", .tag = "29"},
    {.name = "falling bar left", .drawing = "bouncer left", .tag = "33"},
    {.name = "falling bar right", .drawing = "bouncer right", .tag = "42"},
    {.name = "rising bar", .drawing = "bouncer middle", .tag = "30"},
    {.name = "rising bar left", .drawing = "bouncer left", .tag = "34"},
    {.name = "rising bar right", .drawing = "bouncer right", .tag = "43"},
    {.name = "fan right", .drawing = "fan", .tag = "181"},
    {.name = "fan left", .drawing = "fan", .tag = "184"},
    {.name = "fan up right", .drawing = "fan", .tag = "182"},
    {.name = "fan up left", .drawing = "fan", .tag = "183"},
    {.name = "gust up right", .drawing = "fan", .tag = "174"},
    {.name = "gust up left later", .drawing = "fan", .tag = "179"},
    {.name = "frost", .drawing = "hollow frosted", .tag = "12"},
    {.name = "paint", .drawing = "paint_pot", .tag = "206"},
    {.name = "rainbow ball", .drawing = "ball rainbow", .keyword = 180, .xml = "Z"},
};

// Row number i belongs to bit i of `Cell::items`, so this order must agree with the item
// constants: gem is bit 0, ice is bit 3. An item has at most one of `tagFirst` and `tagSecond`,
// which also tells `tagCell` which of the two overlay places it fills.
const ItemRow itemRows[] = {
    {.name = "gem", .drawing = "gem_bubble $", .json = R"({"id":19})", .tagFirst = 51},
    {.name = "glow-worms",
     .drawing = "over_wide glowworms",
     .json = R"({"id":14})",
     .xmlLayer = "helpers",
     .xmlLetter = "h",
     .tagFirst = 200},
    {.name = "wrapped", .drawing = "over_wide cover", .json = R"({"id":4})", .xmlLayer = "coverings", .xmlLetter = "b"},
    {.name = "ice", .drawing = "over ice", .json = R"({"id":34})", .xmlLayer = "frozens", .xmlLetter = "a"},
    {.name = "net", .drawing = "over_wide net", .json = R"({"id":16})", .xmlLayer = "locks", .xmlLetter = "g"},
    {.name = "chain", .drawing = "over chain", .tagSecond = 224},
    {.name = "two bands", .drawing = "over layers 2"},
    {.name = "panda",
     .drawing = "over_wide panda 1",
     .json = R"({"id":27,"p":{"s":1}})",
     .xmlLayer = "switchs",
     .xmlLetter = "d",
     .tagFirst = 87},
    {.name = "panda asleep",
     .drawing = "over_wide panda 2",
     .json = R"({"id":27,"p":{"s":0}})",
     .xmlLayer = "switchs",
     .xmlLetter = "c",
     .tagFirst = 86},
    {.name = "water", .drawing = "over water"},
    {.name = "slime", .drawing = "over slime"},
    {.name = "snow monster", .drawing = "critter snow", .xmlLayer = "producers", .xmlLetter = "i"},
    {.name = "octopus", .drawing = "critter octopus", .xmlLayer = "producers", .xmlLetter = "j"},
    {.name = "wings", .drawing = "over_wide wings", .xmlLayer = "flyings", .xmlLetter = "f", .tagSecond = 223},
    {.name = "helmet", .drawing = "over_wide helmet 1", .xmlLayer = "masks", .xmlLetter = "k"},
    {.name = "beetles", .drawing = "critter beetle", .xmlLayer = "wings", .xmlLetter = "l"},
    {.name = "comb", .drawing = "over bee", .xmlLayer = "unionCoverings", .xmlLetter = "o"},
    {.name = "alien", .drawing = "creature alien", .xmlLayer = "dCoverings", .xmlLetter = "p"},
    {.name = "dark comb", .drawing = "over bee_dark", .xmlLayer = "unionCoverings", .xmlLetter = "n"},
};

// Row 0 stands for no tie, which is why `cell.tied` can be tested like a truth value. Each of the
// others fills one of the two overlay places: a lantern the first with 133, a rope the second with
// 159.
const TieRow tieRows[] = {
    {"", ""},
    {"rope", "over_wide rope", 0, 159},
    {"locked", "over rope 2", 0, 160},
    {"lantern", "lantern $", 133},
    {"dirt", "over dirt", 123},
    {"link", "chain iron", 0, 16},
    {"link down", "chain iron", 0, 17},
    {"link up", "chain iron", 0, 18},
    {"trigger", "chain gold 1", 0, 19},
    {"trigger down", "chain gold 1", 0, 20},
    {"trigger up", "chain gold 1", 0, 21},
    {"trigger right", "chain blue 1 2", 0, 44},
    {"trigger left", "chain blue 1 1", 0, 47},
    {"blossom", "over_wide blossom", 0, 210},
    {"tendril", "over_wide tendril", 0, 211},
    {"tendril up left", "over_wide tendril", 0, 217},
    {"tendril up right", "over_wide tendril", 0, 215},
    {"tendril down left", "over_wide tendril", 0, 219},
    {"tendril down right", "over_wide tendril", 0, 221},
    {"mimic", "mimic $", 132},
    {"crystal", "crystal $", 157},
    {"balloon", "balloon $", 158, 0, true},
    {"two less", "over minus2", 14},
    {"two more", "over plus2", 15},
    {"changing shots", "over plus2", 209},
    {"charge", "over fill", 62},
    {"pointer right", "over_wide arrow", 0, 165},
    {"pointer left", "over_wide arrow", 0, 162},
    {"shield", "over_wide shield", 0, 167},
    {"ghost", "ghost $", 130},
    {"faded ghost", "ghost $", 131},
};

// In the JSON column 0 is a real number, that of the bubbles, so only -1 can mean that the format
// lacks the goal. Every goal passed to `goalRow` needs a row here.
const GoalRow goalRows[] = {{Goal::ClearBubbles, "bubbles", 0, "bubble:all", true, true},
                            {Goal::CloudPath, "way up", 1, "path:all", true, true},
                            {Goal::CollectGems, "gems", 2, "baby:all", true, true},
                            {Goal::ClearMirrors, "mirrors", -1, nullptr, false, true},
                            {Goal::BossFight, "boss", 3, nullptr, false, false},
                            {Goal::CollectEggs, "eggs", -1, nullptr, true, false},
                            {Goal::FreeCentre, "wheel", -1, "wheel:1", false, false},
                            {Goal::OctopusBoss, "octopus", -1, "boss:", false, false}};  // and its lives

// The second number of a keyword cell: what lies on it.
struct Extra {
    // The whole set of items on a cell, not a single one; it is compared for equality.
    std::uint32_t lying;
    int code;
};
// Two items together need a row of their own: net and chain are 31, not 5 and 10. A set without a
// row, such as ice and net, cannot be written. The first row lets a bare cell pass, and its 0
// leaves the second number out.
constexpr Extra kExtras[] = {{0, 0},
                             {Wrapped, 1},
                             {PandaAsleep, 3},
                             {PandaAwake, 4},
                             {Net, 5},
                             {Ice, 6},
                             {Chain, 10},
                             {Water, 11},
                             {TwoBands, 12},
                             {Slime, 13},
                             {Octopus, 8},
                             {SnowMonster, 15},
                             {Gem, 16},
                             {Net | Chain, 31},
                             {Wrapped | Chain, 101},
                             {Net | PandaAwake, 102},
                             {Net | PandaAsleep, 103},
                             {Wrapped | PandaAwake, 104},
                             {Wrapped | PandaAsleep, 105},
                             {Chain | PandaAwake, 106},
                             {Chain | PandaAsleep, 107},
                             {Wrapped | Net, 109}};

// Takes the cell by value, because `keywordOf` may take items off it and the caller's cell must
// stay whole. Red with ice becomes 1/6, red with a gem just 11.
std::string keywordCell(Cell cell) {
    const KindRow& kind = kinds[cell.kind];
    // Has to run before the search below, which must see only the items that are left.
    const int code = kind.keywordOf ? kind.keywordOf(cell) : kind.keyword;
    const auto extra = std::find_if(std::begin(kExtras), std::end(kExtras),
                                    [&](const Extra& each) { return each.lying == cell.items; });
    if (!code || extra == std::end(kExtras)) return "";
    // The second number is already used for the colour here, so there is no room for an item. A
    // red catcher is 105/21: 20 from the row and 1 for red's place in `colours`.
    if (kind.keywordHue)
        return cell.items ? "" : std::to_string(code) + "/" + std::to_string(kind.keywordHue + cell.colour);
    return std::to_string(code) + (extra->code ? "/" + std::to_string(extra->code) : "");
}

// Gives the components of one cell, joined by commas and without brackets around them. Red with
// ice becomes {"id":0,"p":{"c":1}},{"id":34}.
std::string jsonCell(const Cell& cell) {
    const KindRow& kind = kinds[cell.kind];
    // There is no form for a second colour. The colour needs a number only if the kind shows it;
    // orange has none, so an orange bubble is refused.
    if (!kind.json || cell.second || (kind.hues && !row(cell.colour).json)) return "";
    std::string text = filled(kind.json, std::to_string(row(cell.colour).json), "");
    for (std::size_t i = 0; i < items.size(); ++i) {
        if (!(cell.items >> i & 1)) continue;
        // One item without a component spoils the whole cell, as leaving it out would make a
        // different level.
        if (!items[i].json) return "";
        text += std::string(",") + items[i].json;
    }
    return text;
}

// Red becomes A, red with blue AC, red with a gem A2. Other items do not show in the text; they
// are only checked for having a layer.
std::string xmlCell(const Cell& cell) {
    const KindRow& kind = kinds[cell.kind];
    // No colour has to give an empty text. Without the test, the zero from row 0 would get into
    // the level as a character of its own.
    const auto letter = [](int colour) { return colour ? std::string(1, row(colour).xml) : ""; };
    const bool lacksColour = (cell.colour && !row(cell.colour).xml) || (cell.second && !row(cell.second).xml);
    // A second colour and a gem would both follow the first letter, and the format is given no
    // form for the two together.
    if (!kind.xml || lacksColour || (cell.second && cell.items & Gem)) return "";
    for (std::size_t i = 1; i < items.size(); ++i)  // a gem is part of the code, all others are layers
        if (cell.items >> i & 1 && !items[i].xmlLayer) return "";
    return filled(kind.xml, letter(cell.colour), letter(cell.second)) + (cell.items & Gem ? "2" : "");
}

// Writes five parts: type, first overlay, another colour, second overlay and a fixed -1. Plain red
// is 1/0/-1/-1/-1, and with a rope 1/0/-1/159/-1.
std::string tagCell(const Cell& cell) {
    const KindRow& kind = kinds[cell.kind];
    // Pink is the last colour with a tag number. The place in `colours` is tested and not the
    // number, because blue's number is a real 0 and would look like a lacking one.
    if (!kind.tag || cell.colour > Pink || cell.second > Pink) return "";
    // An empty first overlay is 0. An empty second one is -1 without a tie, but 0 with a tie that
    // fills the first: red with a lantern is 1/133/-1/0/-1.
    int first = ties[cell.tied].tagFirst, second = cell.tied ? ties[cell.tied].tagSecond : -1;
    const bool namesColour = std::string_view(kind.tag).find('$') != std::string_view::npos;
    // The third part is normally the second colour. A kind whose type does not hold its colour,
    // such as the mirror, puts its only colour there instead: a red mirror is 202/0/1/-1/-1.
    const int other = cell.second || namesColour ? cell.second : cell.colour;
    for (std::size_t i = 0; i < items.size(); ++i) {
        if (!(cell.items >> i & 1)) continue;
        // A reference, so that the assignment below fills the chosen place itself.
        int& place = items[i].tagFirst ? first : second;
        // Each place holds one overlay, and both 0 and -1 count as free. Gem and wings go
        // together, as 51 in the first and 223 in the second; gem and panda both want the first,
        // so that cell has no text.
        if (place > 0 || (!items[i].tagFirst && !items[i].tagSecond)) return "";
        place = std::max(items[i].tagFirst, items[i].tagSecond);
    }
    return filled(kind.tag, std::to_string(row(cell.colour).tag), "") + "/" + std::to_string(first) + "/" +
           std::to_string(other ? row(other).tag : -1) + "/" + std::to_string(second) + "/-1";
}

}  // namespace

// The spans take their lengths from the arrays, so a row added above is seen by all searches and
// loops without another change.
const std::span<const KindRow> kinds = kindRows;
const std::span<const ItemRow> items = itemRows;
const std::span<const TieRow> ties = tieRows;
const std::span<const GoalRow> goals = goalRows;

// The result of the search is used without a test for the end, so a goal that has no row in
// `goalRows` must not be asked for.
const GoalRow& goalRow(Goal goal) {
    return *std::find_if(goals.begin(), goals.end(), [goal](const GoalRow& row) { return row.goal == goal; });
}

// Each format marks a lacking goal in its own way: a negative number, a null text or a false flag.
// The keyword format is the default case.
bool knows(Format format, const GoalRow& goal) {
    switch (format) {
        case Format::Json:
            return goal.json >= 0;
        case Format::Xml:
            return goal.xml;
        case Format::TagLine:
            return goal.tag;
        default:
            return goal.keyword;
    }
}

// Goes through the text once, so what is put in is not searched again. With the names red and
// blue, "dual_half & 1+dual_half $" becomes "dual_half blue 1+dual_half red". Neither sign can be
// had as an ordinary character.
std::string filled(const char* text, const std::string& colour, const std::string& second) {
    std::string result;
    for (; *text; ++text) {
        if (*text == '$')
            result += colour;
        else if (*text == '&')
            result += second;
        else
            result += *text;
    }
    return result;
}

std::string written(Format format, const Cell& cell) {
    // Only tag lines have words for ties. The test stands here because the other three writers
    // never look at `tied` and would write the cell as if nothing were tied to it.
    if (cell.tied && format != Format::TagLine) return "";
    switch (format) {
        case Format::Json:
            return jsonCell(cell);
        case Format::Xml:
            return xmlCell(cell);
        case Format::TagLine:
            return tagCell(cell);
        default:
            return keywordCell(cell);
    }
}

// Starts from a plain bubble without colour, so "red" alone is enough for a red bubble. Kinds,
// items and colours may come in any order; only among the colours does it matter which is first.
// One unknown word makes the whole result empty.
Cell cellNamed(const std::string& words) {
    Cell cell{Plain, None, None, 0};
    // Gives the place of the row, or the number of rows if none has that name. The callers compare
    // against the size to tell the two apart.
    const auto called = [](const auto& rows, const std::string& word) {
        return std::find_if(rows.begin(), rows.end(), [&](const auto& each) { return each.name == word; }) -
               rows.begin();
    };
    std::istringstream list(words);
    for (std::string word; std::getline(list, word, ',');) {
        // If there are only blanks, nothing is found and the whole word is erased. The next line
        // then adds 1 to npos, which wraps round to 0 and is still a valid start.
        word.erase(0, word.find_first_not_of(' '));
        word.erase(word.find_last_not_of(' ') + 1);
        // The first colour goes into `colour`, a later one into `second`: "dual, red, blue" has
        // red first, which decides its code in `kDuals`.
        if (const auto colour = called(colours, word); colour < std::ssize(colours))
            (cell.colour ? cell.second : cell.colour) = static_cast<std::uint8_t>(colour);
        else if (const auto kind = called(kinds, word); kind < std::ssize(kinds))
            cell.kind = static_cast<std::uint8_t>(kind);
        else if (const auto item = called(items, word); item < std::ssize(items))
            cell.items = cell.items | 1U << item;
        else if (const auto tie = called(ties, word); tie < std::ssize(ties))
            cell.tied = static_cast<std::uint8_t>(tie);
        else
            return {};
    }
    return cell;
}

// The word "nothing" is refused as well, since its own row is the empty kind.
Cell knownCell(const std::string& words) {
    const Cell cell = cellNamed(words);
    if (cell.kind == Empty) fail("nothing in tools/level_kinds.cpp is called " + words);
    return cell;
}

}  // namespace levels
