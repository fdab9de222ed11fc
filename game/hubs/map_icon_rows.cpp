// Which icons stand on the home map.
#include "game/events/map_icons.h"

#include "game/arcade/leap_screen.h"
#include "game/arcade/slide_screen.h"
#include "game/board_events/egg_smash_screen.h"
#include "game/board_events/home_screens.h"
#include "game/board_events/open_box_screens.h"
#include "game/board_events/shell_tower_screen.h"
#include "game/board_events/stage_screens.h"
#include "game/dice_events/dash.h"
#include "game/dice_events/journey_icon.h"
#include "game/dice_events/puzzle_screen.h"
#include "game/dice_events/town.h"
#include "game/economy/free_coins.h"
#include "game/economy/stars.h"
#include "game/events/event_schedule.h"
#include "game/farm/factories_view.h"
#include "game/farm/map_panels.h"
#include "game/home/villa_buttons.h"
#include "game/level_flow/colour_quest.h"
#include "game/maze_bingo/bingo_track.h"
#include "game/maze_bingo/maze_screen.h"
#include "game/offers/adventure_screens.h"
#include "game/offers/flash_sale.h"
#include "game/offers/flower_path_screens.h"
#include "game/offers/flower_sale.h"
#include "game/offers/magic_sale.h"
#include "game/offers/monthly_quest_screen.h"
#include "game/offers/piggy_bank_screens.h"
#include "game/offers/wonder_deals.h"
#include "game/races/car_race_screens.h"
#include "game/races/star_league_screens.h"
#include "game/villa/build_button.h"
#include "game/villa/houses.h"
#include "game/wheels/lucky_drop_screens.h"
#include "game/wheels/super_wheel_screens.h"
#include "game/wheels/treasure_train_screens.h"
#include "game/wheels/twin_wheels_screens.h"
#include "game/wheels/wish_wheel_screens.h"

namespace {

// Stands in for a condition where the icon decides for itself whether to show, as colour_quest
// does.
constexpr bool always() { return true; }
bool villa() { return GameBasketballLayer::isShow; }
bool farm() { return GameBasketballLayer::showsFarm(); }
bool building() { return GameBasketballLayer::buildArea != GameBasketballLayer::kNothingIsBuilt; }
// Keeps rows 28 and 29 of the left table apart: 28 needs villa() to be false and 29 needs it to be
// true, so at most one of them passes. With the houses closed and no villa shown, neither does.
bool visitsHouses() { return houses::areOpen() && !villa(); }  // a shown house has an icon of its own

// A row gives its number, the icon's name, its layout, its condition and the function that makes
// it. A row is written out in full where it brings a condition or a maker of its own, as drop_icon
// and villa do. Conditions are stored here as functions and not asked, since the table is fixed at
// build time; they take no arguments and must find their state themselves when called.
constexpr MapIcon kLeft[] = {
    eventIcon<LeagueRules, GuidTournamentIncrement>(0, "star_league_icon", "races/league_icon.csb"),
    eventIcon<MonkeyRules, LayerMiniBoundsLake>(1, "monkey_icon", "board_events/monkey_icon.csb"),
    {2, "drop_icon", "wheels/drop_icon.csb", runs<DropRules>, iconOf<RegisterJackpotIcon>},
    eventIcon<TowerRules, LayerDiningroomBoard>(3, "shell_tower_icon", "board_events/shell_tower_icon.csb"),
    eventIcon<TownRules, LaunchMonopolyPixel>(4, "town_icon", "dice_events/town_icon.csb"),
    eventIcon<PairsRules, InterfaceBoxingPairStart>(5, "pairs_icon", "board_events/pairs_icon.csb"),
    eventIcon<DashRules, GameDreamPath::enterPixel>(6, "dream_dash_icon", "dice_events/dash_icon.csb"),
    twinWheelsIcon(7),
    eventIcon<LayerWishIceberg, WishWheelScreen>(8, "wishing_wheel_icon", "wheels/wish_icon.csb"),
    eventIcon<NeitherSaleWomanExpress, TreasureTrainScreen>(9, "treasure_train_icon", "wheels/train_icon.csb"),
    eventIcon<FlowerSale, LayerOperatorSale>(10, "flower_sale_icon", "offers/bouquet_icon.csb"),
    eventIcon<MagicSale, LayerCompeteSale>(11, "magic_sale_icon", "offers/magic_icon.csb"),
    eventIcon<CornerJigsawSubquery, PuzzleScreen>(12, "puzzle_icon", "dice_events/puzzle_icon.csb"),
    eventIcon<JourneyRules, LayerDareJourney, JourneyIcon>(13, "journey_icon", "dice_events/journey_icon.csb"),
    eventIcon<WonderDeals, LayerSickleaveDeals, WonderDealsIcon>(14, "wonder_deals_icon", "offers/wonder_icon.csb"),
    eventIcon<RaceRules, LayerCarCorner, CarBoardIcon>(15, "car_race_icon", "races/race_icon.csb"),
    eventIcon<LayerDogRoulette, SuperWheelScreen>(16, "super_wheel_icon", "wheels/super_icon.csb"),
    eventIcon<RollerskatingSnowmanRider, SlideScreen>(17, "snow_slide_icon", "arcade/slide_icon.csb"),
    eventIcon<ContributionPandaHome, PandaHomeScreen>(18, "panda_home_icon", "homes/panda_icon.csb"),
    eventIcon<LayerFilmSmash, EggSmashScreen>(19, "eggs_icon", "board_events/eggs_icon.csb"),
    eventIcon<LayerHotelMaze, MazeScreen>(20, "maze_icon", "maze/icon.csb"),
    eventIcon<LayerJollyBracket, LeapScreen>(21, "leap_icon", "arcade/leap_icon.csb"),
    eventIcon<LayerDecorateRoll, RoomsScreen>(22, "rooms_icon", "homes/rooms_icon.csb"),
    eventIcon<LayerPrimaryBingo, BingoTrack>(23, "bingo_icon", "bingo/icon.csb"),
    eventIcon<LayerOpenModem, OpenBoxScreen>(24, "boxes_icon", "boxes/icon.csb"),
    {25, "colour_quest", "home/colour_quest.csb", always, iconOf<ItemLevelJoin>},  // hides itself
    eventIcon<RetellAdventurePass, AdventureScreen, BytePassIcon>(26, "adventure_icon", "offers/adventure_icon.csb"),
    {27, "quest_icon", "offers/quest_icon.csb", LayerModelingQuest::LitterShow, passIcon<kQuestIcon>},
    {28, "villa", "home/villa.csb", visitsHouses, iconOf<ItemVillaPlus>},
    {29, "pet_villa", "home/pet_villa.csb", villa, iconOf<ItemVillaThriller>},
};
// Stops the build when the rows are out of order. The numbers run from 0 to 29 without a gap, so a
// new icon in the middle means renumbering those after it.
static_assert(inOrder(kLeft));

// A sale begins only as the map is built.
bool flashSale() {
    // The order counts: the sale first gets its chance to begin, and is then asked whether it
    // runs. Turned round, a sale that begins in this very call would be answered with no. Asking
    // this condition can therefore change state, so don't call it merely to look.
    SalesRetellDoor::MetalReset();
    return runs<SalesRetellDoor>();
}

// Numbers begin at 1 here, not at 0. The pig row alone sets the sixth value; the others leave it
// at its default.
constexpr MapIcon kRight[] = {
    {1, "flower_icon", "offers/flower_icon.csb", LayerLendPass::LitterShow, passIcon<kFlowerIcon>},
    {2, "pig_icon", "offers/pig_icon.csb", PiggyHometownIcon::there, iconOf<PiggyHometownIcon>, true},
    {3, "flash_sale_icon", "offers/flash_icon.csb", flashSale, iconOf<SalesNorthernTemplate>},
    {4, "free_coins_icon", "home/free_coins.csb", GhostFreeCoins::LitterShow, iconOf<NodeJealousLockIcon>},
};
static_assert(inOrder(kRight));

// The first four rows share one condition, so they pass or fail together, though rows 2 and 3 may
// still hide their icons afterwards. The last row asks about buildArea instead and is judged apart
// from the farm.
constexpr MapIcon kBottom[] = {
    {0, "farm_build", "farm/build_icon.csb", farm, iconOf<NodeFeelBuildGate>},
    {1, "farm_lands", "farm/lands_icon.csb", farm, iconOf<NodeHappilyMap>},
    {2, "farm_factories", "farm/factories_icon.csb", farm, iconOf<FarmRememberIcon>},     // hides itself
    {3, "farm_harvest", "farm/harvest_icon.csb", farm, iconOf<MoistFarmCheckpointIcon>},  // hides itself
    {4, "house_build", "villa/build_icon.csb", building, iconOf<NodeBuildToronto>},
};
static_assert(inOrder(kBottom));

}  // namespace

// The span hides that the three tables differ in length: 30, 4 and 5 rows. The arrays last as long
// as the program, so a caller may keep the view without copying it.
std::span<const MapIcon> leftIcons() { return kLeft; }
std::span<const MapIcon> rightIcons() { return kRight; }
std::span<const MapIcon> bottomIcons() { return kBottom; }
