// What won levels bring to which event.
#include "game/events/event_panels.h"

#include "game/arcade/leap_rules.h"
#include "game/arcade/slide_rules.h"
#include "game/board_events/egg_smash_rules.h"
#include "game/board_events/homes.h"
#include "game/board_events/open_box.h"
#include "game/board_events/shell_tower.h"
#include "game/board_events/stage_track.h"
#include "game/dice_events/dash_rules.h"
#include "game/dice_events/journey_rules.h"
#include "game/dice_events/puzzle_rules.h"
#include "game/dice_events/town_rules.h"
#include "game/events/hub.h"
#include "game/maze_bingo/bingo_rules.h"
#include "game/maze_bingo/maze_rules.h"
#include "game/merge/merge_tickets.h"
#include "game/offers/magic_sale.h"
#include "game/races/car_race.h"
#include "game/races/star_league.h"
#include "game/wheels/lucky_drop.h"
#include "game/wheels/super_wheel.h"
#include "game/wheels/treasure_train.h"
#include "game/wheels/twin_wheels.h"
#include "game/wheels/wish_wheel.h"

namespace {

// Credit and plays are taken from the type itself, so no Rules object is made, and a Rules that
// has no `plays` can only use the shorter form below. A row that names no moves gets kBarFills, as
// pairs_won_panel does.
template <class Rules>
constexpr WonEvent row(int number, std::string_view name, std::string_view panel, const BarMoves& moves = kBarFills) {
    return {number, name, Rules::credit, Rules::plays, panel, moves};
}
// Plays, panel and moves stay at WonEvent's own defaults. Rows 0, 21 and 22 are made this way.
template <class Rules>
constexpr WonEvent row(int number, std::string_view name) {  // it shows its gain elsewhere
    return {number, name, Rules::credit};
}

constexpr WonEvent kRows[] = {
    row<LeagueRules>(0, "star_league"),
    row<TowerRules>(1, "shell_tower_won", "board_events/shell_tower_won.csb", kBarGrowsSlowly),
    row<DropRules>(2, "drop_won_panel", "wheels/drop_panel.csb", kBarGrowsSlowly),
    row<TownRules>(3, "town_won", "dice_events/town_won.csb", kBarCounts),
    row<NodeMergeFlexibility>(4, "merge_won", "merge/won_panel.csb", BarMoves{47 / 60.0f, 1}),
    row<PairsRules>(5, "pairs_won_panel", "board_events/pairs_panel.csb"),
    row<MonkeyRules>(6, "monkey_won_panel", "board_events/monkey_panel.csb"),
    row<DashRules>(7, "dream_dash_won", "dice_events/dash_won.csb", kBarFillsInTime),
    row<LayerWishIceberg>(8, "wishing_wheel_won", "wheels/wish_won.csb", kBarCounts),
    row<NeitherSaleWomanExpress>(9, "treasure_train_won", "wheels/train_won.csb", kBarCounts),
    row<CornerJigsawSubquery>(10, "puzzle_won", "dice_events/puzzle_won.csb", kBarCounts),
    row<JourneyRules>(11, "journey_won", "dice_events/journey_won.csb", kBarCounts),
    row<LayerDogRoulette>(12, "super_wheel_won", "wheels/super_won.csb", kBarCounts),
    row<RollerskatingSnowmanRider>(13, "slide_won", "arcade/slide_won.csb"),
    row<ContributionPandaHome>(14, "panda_home_won", "homes/panda_won.csb", kBarFillsFromEmpty),
    row<LayerFilmSmash>(15, "eggs_won", "board_events/eggs_won.csb"),
    row<LayerHotelMaze>(16, "maze_won", "maze/won_panel.csb"),
    row<LayerJollyBracket>(17, "leap_won", "arcade/leap_won.csb", kBarFillsFromEmpty),
    row<LayerDecorateRoll>(18, "rooms_won", "homes/rooms_won.csb", kBarFillsFromEmpty),
    row<LayerPrimaryBingo>(19, "bingo_won", "bingo/won_panel.csb"),
    row<LayerOpenModem>(20, "boxes_won", "boxes/won_panel.csb"),
    row<MagicSale>(21, "magic_sale"),
    row<RaceRules>(22, "car_race"),
};
// The table is constexpr, so the compiler itself asks inOrder, and a table that it rejects does
// not build.
static_assert(inOrder(kRows));

}  // namespace

// The span only points at the table, which lasts as long as the program, so callers may keep it
// and nobody has to free anything.
std::span<const WonEvent> wonEvents() { return kRows; }
