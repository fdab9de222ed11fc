// Which events run when.
#include "game/events/event_schedule.h"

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
#include "game/offers/adventure.h"
#include "game/offers/flower_sale.h"
#include "game/offers/magic_sale.h"
#include "game/offers/wonder_deals.h"
#include "game/races/car_race.h"
#include "game/races/star_league.h"
#include "game/wheels/lucky_drop.h"
#include "game/wheels/super_wheel.h"
#include "game/wheels/treasure_train.h"
#include "game/wheels/twin_wheels.h"
#include "game/wheels/wish_wheel.h"

namespace {

// In seconds. kEvent.lasts has the same unit, as row 0 passes it where the others pass days; 5 *
// kDay is 432000.
constexpr int kDay = 86400;

// Lets an event leave out bringHome() altogether: it then gets a null pointer in its row.
template <class Event>
constexpr auto bringHomeOf() -> void (*)() {
    // Decided while compiling, and silently: if bringHome() is renamed or comes to need an
    // argument, the row gets null and the build still passes.
    if constexpr (requires { Event::bringHome(); })
        return Event::bringHome;
    else
        return nullptr;
}

// Type, first level and duration come from the event's own kEvent, so they are changed there and
// not in the table. Only the number, the rest and the two conditions belong to the row.
template <class Event>
constexpr ScheduledEvent row(int number, int rests, bool takesPlace = true, bool (*mayStart)() = nullptr) {
    // Filled by position, so this order must follow the fields of ScheduledEvent.
    return {number,
            Event::kEvent.type,
            Event::kEvent.fromLevel,
            Event::kEvent.lasts,
            rests,
            Event::getLeftLinkage,
            Event::reset,
            takesPlace,
            mayStart,
            bringHomeOf<Event>()};
}

// Row 0 rests as long as it lasts. Rows 15 and 25 are the two with takesPlace false, and rows 0
// and 25 bring a condition of their own for the start.
constexpr ScheduledEvent kRows[] = {
    row<LeagueRules>(0, LeagueRules::kEvent.lasts, true, LeagueRules::MetalReset),
    row<MixupAdlTreasureWheel>(1, 5 * kDay),
    row<MonkeyRules>(2, 7 * kDay),
    row<PairsRules>(3, 8 * kDay),
    row<TowerRules>(4, 7 * kDay),
    row<TownRules>(5, 8 * kDay),
    row<DropRules>(6, 5 * kDay),
    row<DashRules>(7, 6 * kDay),
    row<LayerWishIceberg>(8, 5 * kDay),
    row<NeitherSaleWomanExpress>(9, 5 * kDay),
    row<MagicSale>(10, 5 * kDay),
    row<FlowerSale>(11, 5 * kDay),
    row<CornerJigsawSubquery>(12, 5 * kDay),
    row<JourneyRules>(13, 5 * kDay),
    row<WonderDeals>(14, 5 * kDay),
    row<RaceRules>(15, 5 * kDay, false),
    row<LayerDogRoulette>(16, 5 * kDay),
    row<RollerskatingSnowmanRider>(17, 5 * kDay),
    row<ContributionPandaHome>(18, 5 * kDay),
    row<LayerFilmSmash>(19, 5 * kDay),
    row<LayerHotelMaze>(20, 5 * kDay),
    row<LayerJollyBracket>(21, 5 * kDay),
    row<LayerDecorateRoll>(22, 5 * kDay),
    row<LayerPrimaryBingo>(23, 5 * kDay),
    row<LayerOpenModem>(24, 5 * kDay),
    row<RetellAdventurePass>(25, RetellAdventurePass::kRests, false, RetellAdventurePass::mayStart),
};
static_assert(inOrder(kRows));
static_assert(differ(kRows, &ScheduledEvent::type), "two events of one EActivitiesType would share its period");
// The rows are in order, so the last number is the greatest and testing it is enough: with 25
// there, Count must be at least 26.
static_assert(kRows[std::size(kRows) - 1].number < static_cast<int>(EActivitiesType::Count));  // else it never begins

}  // namespace

std::span<const ScheduledEvent> scheduledEvents() { return kRows; }
