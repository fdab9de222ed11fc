// What opens when somebody asks the home map for it.
#include "game/dice_events/journey.h"
#include "game/events/map_popups.h"

#include "game/dice_events/dash.h"
#include "game/dice_events/journey.h"
#include "game/dice_events/puzzle_screen.h"
#include "game/events/hub.h"
#include "game/level_flow/level_start_popup.h"
#include "game/merge/greetings.h"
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
#include "game/wheels/super_wheel_screens.h"
#include "game/wheels/treasure_train_screens.h"
#include "game/wheels/twin_wheels_screens.h"
#include "game/wheels/wish_wheel_screens.h"

namespace {

// The screen's type gives both the name and the opener, so the two can't drift apart. The opener
// captures nothing, as Screen is known at build time, and it ignores the text it is handed.
template <class Screen>
constexpr MapPopUp row(ELayers layer) {
    return {layer, Screen::kName, [](engine::Node& map, std::string_view) { showScreen<Screen>(map); }};
}

// The type has to be a template argument, because openFlashSale<type> is a separate function for
// each sale. For example, flashSale<5>() takes its layer and its name from kFlashSales[5].
template <int type>
constexpr MapPopUp flashSale() {
    return {kFlashSales[type].layer, kFlashSales[type].name, openFlashSale<type>};
}

// Rows stand in the order that inOrder checks, not by kind, which is why the flash sales turn up
// in three places: 0 to 4, then 5, then 6. LevelStart is written out because SealPlayLevel::open
// wants a second argument, which showScreen has no place for.
constexpr MapPopUp kRows[] = {
    row<FlowerPathScreen>(ELayers::FarmPass),
    row<GameDreamPath>(ELayers::DreamDash),
    row<GameCouplePatternLevel>(ELayers::DreamDashLevels),
    row<MonthlyQuestScreen>(ELayers::MonthlyQuest),
    row<GuidTournamentIncrement>(ELayers::Tournament),
    {ELayers::LevelStart, SealPlayLevel::kName,
     [](engine::Node& map, std::string_view) { SealPlayLevel::open(map, false); }},
    row<PiggyBankScreen>(ELayers::PiggyBank),
    flashSale<0>(),
    flashSale<1>(),
    flashSale<2>(),
    flashSale<3>(),
    flashSale<4>(),
    row<TwinWheelsScreen>(ELayers::TreasureWheel),
    row<LayerCompeteSale>(ELayers::MagicalSale),
    row<LayerOperatorSale>(ELayers::FlowerSale),
    row<PuzzleScreen>(ELayers::Jigsaw),
    row<LayerDareJourney>(ELayers::AsiaJourney),
    row<LayerSickleaveDeals>(ELayers::WonderDeals),
    row<LayerCarCorner>(ELayers::CarRace),
    row<BatteryNonumberRaceStart>(ELayers::CarRaceStart),
    row<SuperWheelScreen>(ELayers::SuperRoulette),
    flashSale<5>(),
    row<AdventureScreen>(ELayers::AdventurePass),
    row<LayerKeyboardWelcome>(ELayers::MergeWelcome),
    flashSale<6>(),
};
static_assert(inOrder(kRows));

}  // namespace

std::span<const MapPopUp> mapPopUps() { return kRows; }
