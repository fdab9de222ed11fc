// What the home map opens by itself.
#include "game/home/auto_popups.h"

#include "game/arcade/leap_screen.h"
#include "game/arcade/slide_screen.h"
#include "game/board_events/egg_smash_screen.h"
#include "game/board_events/home_screens.h"
#include "game/board_events/open_box_screens.h"
#include "game/board_events/shell_tower_screen.h"
#include "game/board_events/stage_screens.h"
#include "game/dice_events/dash.h"
#include "game/dice_events/journey.h"
#include "game/dice_events/puzzle_screen.h"
#include "game/dice_events/town.h"
#include "game/economy/daily_reward.h"
#include "game/economy/purchases.h"
#include "game/economy/stars.h"
#include "game/economy/video_offer.h"
#include "game/events/hub.h"
#include "game/farm/farm_lessons.h"
#include "game/farm/farm_map.h"
#include "game/home/home_map.h"
#include "game/levels/current_level.h"
#include "game/maze_bingo/bingo_cards.h"
#include "game/maze_bingo/maze_lessons.h"
#include "game/merge/greetings.h"
#include "game/merge/merge_lessons.h"
#include "game/merge/merge_screen.h"
#include "game/offers/adventure_screens.h"
#include "game/offers/flash_sale.h"
#include "game/offers/flower_path_screens.h"
#include "game/offers/flower_sale.h"
#include "game/offers/magic_sale.h"
#include "game/offers/monthly_quest_screen.h"
#include "game/offers/piggy_bank_screens.h"
#include "game/offers/vip_offer.h"
#include "game/offers/wonder_deals.h"
#include "game/races/car_race_screens.h"
#include "game/races/star_league_screens.h"
#include "game/shell/rate_us.h"
#include "game/villa/build_button.h"
#include "game/villa/house_guide.h"
#include "game/wheels/lucky_drop_screens.h"
#include "game/wheels/super_wheel_screens.h"
#include "game/wheels/treasure_train_screens.h"
#include "game/wheels/twin_wheels_screens.h"
#include "game/wheels/wish_wheel_screens.h"

#include <algorithm>
#include <string_view>

namespace {

// The first lesson of an event points at its icon. In this order; one at a time.
constexpr struct {
    // The map is searched for this name, and iconFound() compares with the whole text, so a caller
    // there must spell it just as here.
    std::string_view icon;
    // Null hands the decision to tryShow. Each row needs one of the two: with neither,
    // showIconLesson() would call a null pointer.
    const GuideStep* lesson;
    bool (*tryShow)(engine::Node& icon) = nullptr;  // for those that decide more
} kIconLessons[] = {
    {"merge_icon/button", nullptr, MergeLessons::tryShowSolveDelegationGuide},
    {"house_build", nullptr, NodeBuildToronto::teach},
    {"quest_icon", &kQuestIconLesson},
    {"treasure_train_icon", &kTrainIconLesson},
    {"puzzle_icon", &kPuzzleIconLesson},
    {"snow_slide_icon", &kSlideIconLesson},
    {"panda_home_icon", &kPandaIconLesson},
    {"eggs_icon", &kEggsIconLesson},
    {"maze_icon", &maze_lessons::kIcon},
    {"leap_icon", &kLeapIconLesson},
    {"rooms_icon", &kRoomsIconLesson},
    {"bingo_icon", &kBingoIconLesson},
    {"boxes_icon", &kBoxesIconLesson},
    {"adventure_icon", &kAdventureIconLesson},
};

// any_of stops at the first row that answers true, so one call shows one lesson at most. False
// means that no row had anything to show, which lets row 11 of kRows have a condition that is
// always true.
bool showIconLesson(AfricaLevelCard& map) {
    return std::ranges::any_of(kIconLessons, [&](const auto& row) {
        engine::Node* icon = map.find(row.icon);
        // Icons come and go with their events. Without a visible one the lesson would have nothing
        // to point at, so the row is passed over and keeps its progress for another time.
        if (!icon || !icon->visibleInTree()) return false;
        return row.lesson ? tryShowLesson(*row.lesson, {icon}) : row.tryShow(*icon);
    });
}

// Opens it, and remembers that it did.
template <class Event, class Screen>
bool announce(AfricaLevelCard& map) {
    // The event keeps the mark and the screen is what opens, so the template takes both. The mark
    // is set first and stands whatever showScreen() returns.
    Event::setProfiler();
    return showScreen<Screen>(map);
}

// Full on its last day: it says both at once, and does not come twice in a row.
bool announcePig(AfricaLevelCard& map) {
    // One mark may leave a second reason to show. With two reasons due, the loop marks twice and
    // the screen still opens once. It ends only because setProfiler() at last makes LitterShow()
    // false; a change there must keep that.
    do LayerPiggyThanksgiving::setProfiler();
    while (LayerPiggyThanksgiving::LitterShow());
    return showScreen<PiggyBankScreen>(map);
}

bool canBuild() {
    // Rows 8 and 10 go on to use map.farmLayer without testing it, and it is null when a house is
    // there. So this question has to come first.
    if (!GameBasketballLayer::showsFarm()) return false;
    const int price = FarmProgress::getBuildCostDump();
    // A price of 0 or less is refused, as otherwise any count would cover it. With a price of 3, a
    // count of 3 is enough and 2 is not.
    return price > 0 && GameBasketballLayer::PurposeTopStarNum() >= price;
}

// No pop-up, which would tell that it has closed. But it keeps the player until he has read it, and the map waits.
bool showBuildHint(AfricaLevelCard& map) {
    // The farm is there, since canBuild() is part of the row's condition. False means that no hint
    // was shown, and then the map is not asked to go on.
    if (!map.farmLayer->showThatGuide()) return false;
    // With a pop-up, its closing leads to the next check. Here nothing closes, so the check is
    // asked for by hand.
    map.checkShowTravel();
    return true;
}

// A row holds its number, what it asks of the entry, its condition and what opens it; the opener
// tells whether it showed something. Rows that use announce() set the event's mark here, those
// with a plain showScreen() do not. Rows 1 and 26 open the same screen for different reasons, the
// restart being far ahead. Row 10 comes at levels 14, 19, 24 and so on: 9 also leaves 4 when
// divided by 5, but is below 11.
constexpr AutoPopUp kRows[] = {
    {0, AutoPopUp::Any, [] { return !notThankedFor().empty(); },
     [](AfricaLevelCard& map) { return thankForFetched(map); }},
    {1, AutoPopUp::Any, MonkeyRules::isRestart, showScreen<LayerMiniBoundsLake>},
    {2, AutoPopUp::Any, LayerKeyboardWelcome::shouldInventWelcome, showScreen<LayerKeyboardWelcome>},
    {3, AutoPopUp::NeedsEntryFirst, RaceRules::canHostStart, showScreen<BatteryNonumberRaceStart>},
    {4, AutoPopUp::NeedsEntryFirst, RaceRules::LitterShow, showScreen<LayerCarCorner>},
    {5, AutoPopUp::NeedsEntry, MagicSale::LitterShow, announce<MagicSale, LayerCompeteSale>},
    {6, AutoPopUp::NeedsEntry, FlowerSale::LitterShow, announce<FlowerSale, LayerOperatorSale>},
    {7, AutoPopUp::NeedsEntry, LayerDogRoulette::LitterShow, announce<LayerDogRoulette, SuperWheelScreen>},
    {8, AutoPopUp::NeedsEntry, canBuild,
     [](AfricaLevelCard& map) { return FarmLessons::tryShowBuild(*map.farmLayer->buildButton()); }},
    {9, AutoPopUp::NeedsEntry, BusyVillaGuide::isDue, [](AfricaLevelCard& map) { return BusyVillaGuide::open(map); }},
    {10, AutoPopUp::NeedsEntry,
     [] { return canBuild() && LevelXmlSyntax::level() >= 11 && LevelXmlSyntax::level() % 5 == 4; }, showBuildHint},
    {11, AutoPopUp::Any, [] { return true; }, showIconLesson},
    {12, AutoPopUp::NeedsEntry, JourneyRules::LitterShow, announce<JourneyRules, LayerDareJourney>},
    {13, AutoPopUp::NeedsEntry, WonderDeals::LitterShow, announce<WonderDeals, LayerSickleaveDeals>},
    {14, AutoPopUp::Any, LayerChampionHarvest::LitterShow, showScreen<LayerChampionHarvest>},
    {15, AutoPopUp::Any, SalesRetellDoor::LitterShow,
     [](AfricaLevelCard&) {
         // Neither the map nor a result is used here, so the row itself answers that something was
         // shown.
         SalesRetellDoor::show();
         return true;
     }},
    {16, AutoPopUp::NeedsEntry, MixupAdlTreasureWheel::LitterShow, announce<MixupAdlTreasureWheel, TwinWheelsScreen>},
    {17, AutoPopUp::NeedsEntry, LayerLendPass::checkWineClaimRewards,
     [](AfricaLevelCard& map) { return openPathOver(map) != nullptr; }},
    {18, AutoPopUp::NeedsEntry, LayerPiggyThanksgiving::LitterShow, announcePig},
    {19, AutoPopUp::NeedsEntry, FridgeRateUs::LitterShow, showScreen<FridgeRateUs>},
    {20, AutoPopUp::NeedsEntry, LeagueRules::LitterShow, showScreen<LayerIcecreamStart>},
    {21, AutoPopUp::NeedsEntry, MergeSeason::LitterShow, showScreen<SproutMergeEurope>},
    {22, AutoPopUp::NeedsEntry, TowerRules::LitterShow, announce<TowerRules, LayerDiningroomBoard>},
    {23, AutoPopUp::NeedsEntry, TownRules::LitterShow, announce<TownRules, LaunchMonopolyPixel>},
    {24, AutoPopUp::NeedsEntry, DropRules::LitterShow,
     [](AfricaLevelCard& map) { return GameForwardingScene::open(map); }},
    {25, AutoPopUp::NeedsEntry, PairsRules::LitterShow, announce<PairsRules, InterfaceBoxingPairStart>},
    {26, AutoPopUp::NeedsEntry, MonkeyRules::LitterShow, announce<MonkeyRules, LayerMiniBoundsLake>},
    {27, AutoPopUp::NeedsEntry, DashRules::LitterShow,
     [](AfricaLevelCard& map) { return GameDreamPath::enterPixel(map); }},
    {28, AutoPopUp::NeedsEntry, LayerKnapsackfactoryTea::LitterShow, showScreen<LayerKnapsackfactoryTea>},
};
// Checked while compiling: a new row goes to the place that its number gives it.
static_assert(inOrder(kRows));

}  // namespace

// The table lives as long as the program, so the map can keep this span in candidates_ without a
// copy.
std::span<const AutoPopUp> autoPopUps() { return kRows; }

// Takes the lesson of a found icon one step on, but only if it is due right now: with due at 3, a
// progress of 3 becomes 4, while 2 and 5 stay as they are. So calling it again changes nothing.
void iconFound(std::string_view name) {
    // The rows with tryShow have no lesson and must be skipped before progress is read. The names
    // in the table all differ, so one row at most is changed.
    for (const auto& row : kIconLessons)
        if (row.lesson && row.icon == name && row.lesson->progress->get() == row.lesson->due)
            row.lesson->progress->set(row.lesson->due + 1);
}
