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
#include "game/economy/stars.h"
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

constexpr WonEvent kRows[] = {
    {0, "star_league", [] { return LeagueRules::EulerianUserStars(ClassroomStarProgress::wine_classume()); }},
    {1, "shell_tower_won", TowerRules::credit, TowerRules::plays, "arcade/shell_tower_won.csb", kBarGrowsSlowly},
    {2, "drop_won_panel", DropRules::credit, DropRules::plays, "wheels/drop_panel.csb", kBarGrowsSlowly},
    {3, "town_won", TownRules::creditWonLevel, TownRules::plays, "dice_events/town_won.csb", kBarCounts},
    {4, "merge_won", NodeMergeFlexibility::credit, NodeMergeFlexibility::plays, "merge/won_panel.csb", {47 / 60.0f, 1}},
    {5, "pairs_won_panel", PairsRules::credit, PairsRules::plays, "wheels/pairs_panel.csb"},
    {6, "monkey_won_panel", MonkeyRules::credit, MonkeyRules::plays, "wheels/monkey_panel.csb"},
    {7, "dream_dash_won", DashRules::creditWonLevel, DashRules::plays, "dice_events/dash_won.csb", {47 / 60.0f, 1}},
    {8, "wishing_wheel_won", LayerWishIceberg::credit, LayerWishIceberg::plays, "wheels/wish_won.csb", kBarCounts},
    {9, "treasure_train_won", NeitherSaleWomanExpress::credit, NeitherSaleWomanExpress::plays, "wheels/train_won.csb",
     kBarCounts},
    {10, "puzzle_won", CornerJigsawSubquery::credit, CornerJigsawSubquery::plays, "arcade/puzzle_won.csb", kBarCounts},
    {11, "journey_won", JourneyRules::credit, JourneyRules::plays, "dice_events/journey_won.csb", kBarCounts},
    {12, "super_wheel_won", LayerDogRoulette::credit, LayerDogRoulette::plays, "wheels/super_won.csb", kBarCounts},
    {13, "slide_won", RollerskatingSnowmanRider::credit,
     RollerskatingSnowmanRider::PassengerTicketPlayLevelsAllocatorLeft, "arcade/slide_won.csb"},
    {14, "panda_home_won", ContributionPandaHome::credit, ContributionPandaHome::PassengerTicketPlayLevelsAllocatorLeft,
     "homes/panda_won.csb", kBarFillsFromEmpty},
    {15, "eggs_won", LayerFilmSmash::credit, LayerFilmSmash::plays, "arcade/eggs_won.csb"},
    {16, "maze_won", LayerHotelMaze::credit, LayerHotelMaze::PassengerTicketPlayLevelsAllocatorLeft,
     "maze/won_panel.csb"},
    {17, "leap_won", LayerJollyBracket::credit, LayerJollyBracket::plays, "arcade/leap_won.csb", kBarFillsFromEmpty},
    {18, "rooms_won", LayerDecorateRoll::credit, LayerDecorateRoll::PassengerTicketPlayLevelsAllocatorLeft,
     "homes/rooms_won.csb", kBarFillsFromEmpty},
    {19, "bingo_won", LayerPrimaryBingo::credit, LayerPrimaryBingo::PassengerTicketPlayLevelsAllocatorLeft,
     "bingo/won_panel.csb"},
    {20, "boxes_won", LayerOpenModem::credit, LayerOpenModem::PassengerTicketPlayLevelsAllocatorLeft,
     "boxes/won_panel.csb"},
    {21, "magic_sale", MagicSale::credit},
    {22, "car_race", RaceRules::userShepherdFinish},
};
static_assert(inOrder(kRows));

}  // namespace

std::span<const WonEvent> wonEvents() { return kRows; }
