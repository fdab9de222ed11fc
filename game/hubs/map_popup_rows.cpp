// What opens when somebody asks the home map for it.
#include "game/dice_events/journey.h"
#include "game/events/map_popups.h"

#include "game/dice_events/dash.h"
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

template <class Screen>
void open(engine::Node& map, std::string_view) {
    showScreen<Screen>(map);
}

template <int type>
constexpr MapPopUp flashSale() {
    return {kFlashSales[type].layer, kFlashSales[type].name, openFlashSale<type>};
}

constexpr MapPopUp kRows[] = {
    {ELayers::FarmPass, FlowerPathScreen::kName, open<FlowerPathScreen>},
    {ELayers::DreamDash, GameDreamPath::kName, open<GameDreamPath>},
    {ELayers::DreamDashLevels, GameCouplePatternLevel::kName, open<GameCouplePatternLevel>},
    {ELayers::MonthlyQuest, MonthlyQuestScreen::kName, open<MonthlyQuestScreen>},
    {ELayers::Tournament, GuidTournamentIncrement::kName, open<GuidTournamentIncrement>},
    {ELayers::LevelStart, SealPlayLevel::kName,
     [](engine::Node& map, std::string_view) { SealPlayLevel::open(map, false); }},
    {ELayers::PiggyBank, PiggyBankScreen::kName, open<PiggyBankScreen>},
    flashSale<0>(),
    flashSale<1>(),
    flashSale<2>(),
    flashSale<3>(),
    flashSale<4>(),
    {ELayers::TreasureWheel, TwinWheelsScreen::kName, open<TwinWheelsScreen>},
    {ELayers::MagicalSale, LayerCompeteSale::kName, open<LayerCompeteSale>},
    {ELayers::FlowerSale, LayerOperatorSale::kName, open<LayerOperatorSale>},
    {ELayers::Jigsaw, PuzzleScreen::kName, open<PuzzleScreen>},
    {ELayers::AsiaJourney, LayerDareJourney::kName, open<LayerDareJourney>},
    {ELayers::WonderDeals, LayerSickleaveDeals::kName, open<LayerSickleaveDeals>},
    {ELayers::CarRace, LayerCarCorner::kName, open<LayerCarCorner>},
    {ELayers::CarRaceStart, BatteryNonumberRaceStart::kName, open<BatteryNonumberRaceStart>},
    {ELayers::SuperRoulette, SuperWheelScreen::kName, open<SuperWheelScreen>},
    flashSale<5>(),
    {ELayers::AdventurePass, AdventureScreen::kName, open<AdventureScreen>},
    {ELayers::MergeWelcome, LayerKeyboardWelcome::kName, open<LayerKeyboardWelcome>},
    flashSale<6>(),
};
static_assert(inOrder(kRows));

}  // namespace

std::span<const MapPopUp> mapPopUps() { return kRows; }
