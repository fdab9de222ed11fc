// What the two homes consist of.
#include "engine/settings.h"
#include "game/board_events/homes.h"

namespace {

using enum GameItem;

// Both names come back as .key in the two descriptions below, so a change belongs in both places.
const engine::settings::Keys stored{{"panda_home_config", ""}, {"decorate_home_config", ""}};

// A shape is written row by row with a slash between the rows, and all rows of one shape are
// equally wide: 010/111/011 is three by three with six ones. Only the first piece gives a pair of
// coordinates; the others leave it to the default of HomePiece.
constexpr HomePiece kLiving[] = {{2, "11/11", {267, 239}},
                                 {3, "011/111/111"},
                                 {4, "010/111/111"},
                                 {4, "111"},
                                 {5, "011/011/011"},
                                 {5, "1"},
                                 {6, "110/111/011"},
                                 {6, "011/011/010"},
                                 {6, "11111/11111/01110"},
                                 {6, "1/1/1"},
                                 {6, "111/111/111"},
                                 {6, "111/111/101"},
                                 {6, "1"},
                                 {6, "11111"},
                                 {6, "110/110/111"},
                                 {6, "110/110/111/111/110"},
                                 {6, "111/111/111"},
                                 {6, "111/111/111"},
                                 {6, "010/111/011"},
                                 {6, "010/111/010"},
                                 {6, "011/111/010"}};

// Here the first two pieces give a pair, and the second adds one more value behind it, which every
// other piece leaves to its default.
constexpr HomePiece kDining[] = {{2, "11/11", {222, 190}}, {3, "111/111", {267, 300}, 1},
                                 {4, "111/111/111"},       {5, "111/111/111/111/111"},
                                 {5, "111/111/010"},       {5, "111"},
                                 {6, "1111/1111/0111"},    {6, "11000/11111/00011"},
                                 {6, "111/111/111"},       {6, "11111/11111/11111"},
                                 {6, "111/111/111"},       {6, "111/111/101"},
                                 {6, "00110/11111/01110"}, {6, "111/111/111"}};

// These pieces give nothing beyond number and shape. Empty rows are written out too: the shape
// that starts with 00000 keeps six rows of five that way.
constexpr HomePiece kPanda[] = {{2, "1"},
                                {2, "1"},
                                {3, "111"},
                                {3, "1"},
                                {4, "1"},
                                {4, "1"},
                                {5, "1"},
                                {5, "1"},
                                {4, "1"},
                                {4, "111"},
                                {5, "010/111/010"},
                                {5, "110/111/011"},
                                {6, "010/111/010"},
                                {6, "11110/01111/01110"},
                                {4, "111/111/011"},
                                {4, "1"},
                                {5, "1"},
                                {5, "111/111/010"},
                                {6, "111/111/111/111/110"},
                                {6, "110/111/111"},
                                {6, "010/111/111"},
                                {6, "00000/01110/01100/11111/11111/01110"},
                                {6, "111/111/111"},
                                {5, "1"},
                                {6, "1"},
                                {5, "1"},
                                {6, "01110/11111/10001"},
                                {6, "011/111/111/111/010"},
                                {6, "011/111/111"},
                                {6, "111/111/010"}};

// The sizes add up to the pieces of each table: 5 + 5 + 5 + 6 = 21 for living, 4 + 5 + 5 = 14 for
// dining, 7 + 7 + 8 + 8 = 30 for panda. Adding or removing a piece means changing a size here as
// well.
constexpr int kLivingChapters[] = {5, 5, 5, 6}, kDiningChapters[] = {4, 5, 5}, kPandaChapters[] = {7, 7, 8, 8};

// Each room has one row of chapterPrizes for every chapter, four for living and three for dining,
// so a new chapter needs a size, its pieces and a prize row. Coins rise from chapter to chapter
// and on into the second room, from 16000 to 24000.
constexpr HomeRoom kRooms[] = {
    {.name = "living",
     .pieces = kLiving,
     .chapters = kLivingChapters,
     .chapterPrizes = {{{{{Coins, 16000}, {RainbowBall, 1}, {Lightning, 1}, {BlueBall, 1}}},
                        {{{Coins, 18000}, {ExtraFiveMoves, 1}, {ExtraBubble, 1}, {BlueBall, 1}}},
                        {{{Coins, 19000}, {RainbowBall, 1}, {Glowworm, 1}, {BlueBall, 1}}},
                        {{{Coins, 20000}, {ExtraFiveMoves, 1}, {ThreeBoosters, 1}, {BlueBall, 1}}}}},
     .topPrizes = {{{Coins, 70000}, {ExtraFiveMoves, 2}, {RainbowBall, 2}}}},
    {.name = "dining",
     .pieces = kDining,
     .chapters = kDiningChapters,
     .chapterPrizes = {{{{{Coins, 21000}, {RainbowBall, 1}, {ExtraBubble, 1}, {BlueBall, 1}}},
                        {{{Coins, 22000}, {ExtraFiveMoves, 1}, {Glowworm, 1}, {BlueBall, 1}}},
                        {{{Coins, 24000}, {RainbowBall, 1}, {ThreeBoosters, 1}, {BlueBall, 1}}}}},
     .topPrizes = {{{Coins, 90000}, {RainbowBall, 2}, {ExtraFiveMoves, 2}}}},
};

// A single room, still given as an array, so that this home fits the same .rooms field as the one
// with two rooms. Its four prize rows match the four sizes in kPandaChapters.
constexpr HomeRoom kPandaHouse[] = {
    {.name = "panda",
     .pieces = kPanda,
     .chapters = kPandaChapters,
     .chapterPrizes = {{{{{Coins, 20000}, {BlueBall, 5}, {Lightning, 1}, {ExtraFiveMoves, 1}}},
                        {{{Coins, 20000}, {PandaHomeTicket, 2}, {ExtraBubble, 1}, {RainbowBall, 1}}},
                        {{{Coins, 30000}, {BlueBall, 5}, {Glowworm, 1}, {ExtraFiveMoves, 1}}},
                        {{{Coins, 30000}, {PandaHomeTicket, 2}, {ThreeBoosters, 1}, {RainbowBall, 1}}}}},
     .topPrizes = {{{Coins, 100000}, {BlueBall, 5}, {ExtraFiveMoves, 3}}}},
};

// The slots are places in the event's own list and must stay below .length; covers comes last and
// has 14 to 49, which is 36 places. With two rooms this home has a slot for the room and gives -1
// for the board. Two places lie between placed and place, where the home with one room has one.
// Moving a slot would make stored progress read as something else.
constexpr HomeContent kDecorate{
    .name = "rooms",
    .texts = "decorate_home:",
    .key = "decorate_home_config",
    .length = 50,
    .period = &LayerDecorateRoll::kEvent,
    .slots = {.room = 1,
              .board = -1,
              .lessons = 3,
              .shop = 4,
              .chapter = 8,
              .found = 9,
              .placed = 10,
              .place = 12,
              .covers = 14},
    .rooms = kRooms,
    .covers = {4, 2, 597, 495.2f},
    .inside = {4, 2, 598, 486},
    .firstLesson = 1,
    .coinsInLesson = false,
    .coins = 9,
    .luckyFinds = 51,
    .product = 73,
    .freePacks = {{{{{Coins, 10000}, {DecorateHomeTicket, 10}, {RainbowBall, 2}, {Glowworm, 2}}},
                   {{{Coins, 20000}, {DecorateHomeTicket, 8}, {ExtraFiveMoves, 1}, {ThreeBoosters, 1}}}}},
    .sounds = {.found = "ob_hor_lifeboat",
               .swells = "ob_int_beginning",
               .lands = "ob_arb_barn",
               .stands = "ob_med_bell",
               .chapter = "ob_man_data",
               .all = "ob_ouc_kite",
               .top = "ob_war_zoo"},
};

// The slots sit closer together than in kDecorate, but covers again has 36 places, 12 to 47. With
// one room there is no slot for it, hence -1, while the board has one. The 61 of luckyFinds and of
// product are two separate values that happen to be equal. Each free pack has room for four goods
// and fills three, so the last stays empty, as does the sound for stands.
constexpr HomeContent kPandaHome{
    .name = "panda",
    .texts = "panda_home_",
    .key = "panda_home_config",
    .length = 48,
    .period = &ContributionPandaHome::kEvent,
    .slots = {.room = -1,
              .board = 1,
              .lessons = 2,
              .shop = 3,
              .chapter = 7,
              .found = 8,
              .placed = 9,
              .place = 10,
              .covers = 12},
    .rooms = kPandaHouse,
    .covers = {32, 28, 512, 513},
    .inside = {32, 28, 514, 513.5f},
    .firstLesson = 2,
    .coinsInLesson = true,
    .coins = 14,
    .luckyFinds = 61,
    .product = 61,
    .freePacks = {{{{{Coins, 3000}, {ExtraBubble, 2}, {BlueBall, 2}, {}}},
                   {{{PandaHomeTicket, 10}, {Coins, 2000}, {Glowworm, 1}, {}}}}},
    .sounds = {.found = "ob_int_beginning",
               .swells = "ob_dri_filter",
               .lands = "ob_ver_abstraction",
               .stands = {},
               .chapter = "ob_dri_filter",
               .all = "ob_int_beginning",
               .top = "ob_com_although"},
};

}  // namespace

// The descriptions are constexpr and so exist before any static object is built at start-up; the
// two events can therefore be made from them in either order. The tables above have no name
// outside this file, so these two definitions are where they are handed on.
HomeEvent ContributionPandaHome::event(kPandaHome);
HomeEvent LayerDecorateRoll::event(kDecorate);
