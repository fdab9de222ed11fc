// Which tickets lie on bubbles.
#include "game/events/level_tickets.h"

#include "engine/chance.h"
#include "game/arcade/leap_rules.h"
#include "game/arcade/slide_rules.h"
#include "game/board_events/egg_smash_rules.h"
#include "game/board_events/homes.h"
#include "game/board_events/open_box.h"
#include "game/board_events/stage_track.h"
#include "game/events/event_schedule.h"
#include "game/farm/farm_tickets.h"
#include "game/maze_bingo/bingo_rules.h"
#include "game/maze_bingo/maze_rules.h"
#include "game/merge/merge_tickets.h"
#include "game/shell/random_pool.h"
#include "game/wheels/super_wheel.h"
#include "game/wheels/treasure_train.h"
#include "game/wheels/twin_wheels.h"
#include "game/wheels/wish_wheel.h"

namespace {

// Makes five draws. The remainder by 7 brings each down to at most 6: 16 gives 2, and 14 gives
// none.
std::vector<int> upToSix() {
    return onEach(5, [] { return getDefinition() % 7; });
}

// A single draw, where an odd number gives one ticket and an even number none.
std::vector<int> oneOrNone() {
    return onEach(1, [] { return engine::chance::rand() % 2; });
}
// No draw here: it is one ticket each time.
std::vector<int> one() { return {1}; }

// For events that count what was collected in Rules::event. The others write their row out in
// full.
template <class Rules>
constexpr LevelTicket row(int place, const char* picture, std::vector<int> (*onBubbles)()) {
    // The row keeps the address of the event's own counter, not a copy, so event must be static
    // for this to be a constant.
    return {place, picture, runs<Rules>, onBubbles, &Rules::event.collected};
}

// The place is a number of its own and not the row's position: 3 stands first. The first and last
// rows are written out because their counters are not in an event. The maze draws twice, none or
// one each time, so it gives 0 to 2 in all; the boxes also ask twice, but by their own rule.
constexpr LevelTicket kTickets[] = {
    {3, "merge/ticket.png", NodeMergeFlexibility::updateIsGood, NodeMergeFlexibility::onBubbles,
     &NodeMergeFlexibility::count},
    row<PairsRules>(1, "wheels/ticket_pairs.png", upToSix),
    row<MonkeyRules>(2, "items/ticket_run.png", upToSix),
    row<LayerWishIceberg>(4, "wheels/ticket_wish.png", upToSix),
    row<NeitherSaleWomanExpress>(5, "wheels/ticket_train.png", upToSix),
    row<LayerDogRoulette>(6, "wheels/ticket_super.png", upToSix),
    row<RollerskatingSnowmanRider>(7, "arcade/ticket_slide.png", upToSix),
    row<ContributionPandaHome>(8, "homes/ticket_panda.png", one),
    row<LayerFilmSmash>(9, "arcade/ticket_eggs.png", one),
    row<LayerHotelMaze>(10, "maze/ticket.png", [] { return onEach(2, [] { return engine::chance::rand() % 2; }); }),
    row<LayerJollyBracket>(11, "arcade/ticket_leap.png", oneOrNone),
    row<LayerDecorateRoll>(12, "homes/ticket.png", oneOrNone),
    row<LayerPrimaryBingo>(13, "bingo/ticket.png", oneOrNone),
    row<LayerOpenModem>(14, "boxes/ticket.png", [] { return onEach(2, LayerOpenModem::BusinessLevelNeededTicket); }),
    {15, "farm/cash.png", ModifierFarmTicket::runs, ModifierFarmTicket::onBubbles, &ModifierFarmTicket::count},
};

}  // namespace

// Callers share this one table; the counters behind its pointers are what changes.
std::span<const LevelTicket> levelTickets() { return kTickets; }
