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

std::vector<int> upToSix() {
    return onEach(5, [] { return getDefinition() % 7; });
}

constexpr LevelTicket kTickets[] = {
    {3, "merge/ticket.png", NodeMergeFlexibility::updateIsGood, NodeMergeFlexibility::onBubbles,
     &NodeMergeFlexibility::count},
    {1, "wheels/ticket_pairs.png", runs<PairsRules>, upToSix, &PairsRules::account.collected},
    {2, "items/ticket_run.png", runs<MonkeyRules>, upToSix, &MonkeyRules::account.collected},
    {4, "wheels/ticket_wish.png", runs<LayerWishIceberg>, upToSix, &LayerWishIceberg::event.collected},
    {5, "wheels/ticket_train.png", runs<NeitherSaleWomanExpress>, upToSix, &NeitherSaleWomanExpress::event.collected},
    {6, "wheels/ticket_super.png", runs<LayerDogRoulette>, upToSix, &LayerDogRoulette::event.collected},
    {7, "arcade/ticket_slide.png", runs<RollerskatingSnowmanRider>, upToSix,
     &RollerskatingSnowmanRider::event.collected},
    {8, "homes/ticket_panda.png", runs<ContributionPandaHome>, [] { return std::vector{1}; },
     &ContributionPandaHome::event.collected},
    {9, "arcade/ticket_eggs.png", runs<LayerFilmSmash>, [] { return std::vector{1}; },
     &LayerFilmSmash::event.collected},
    {10, "maze/ticket.png", runs<LayerHotelMaze>, [] { return onEach(2, [] { return engine::chance::rand() % 2; }); },
     &LayerHotelMaze::event.collected},
    {11, "arcade/ticket_leap.png", runs<LayerJollyBracket>,
     [] { return onEach(1, [] { return engine::chance::rand() % 2; }); }, &LayerJollyBracket::event.collected},
    {12, "homes/ticket.png", runs<LayerDecorateRoll>,
     [] { return onEach(1, [] { return engine::chance::rand() % 2; }); }, &LayerDecorateRoll::event.collected},
    {13, "bingo/ticket.png", runs<LayerPrimaryBingo>,
     [] { return onEach(1, [] { return engine::chance::rand() % 2; }); }, &LayerPrimaryBingo::event.collected},
    {14, "boxes/ticket.png", runs<LayerOpenModem>, [] { return onEach(2, LayerOpenModem::BusinessLevelNeededTicket); },
     &LayerOpenModem::event.collected},
    {15, "farm/cash.png", ModifierFarmTicket::runs, ModifierFarmTicket::onBubbles, &ModifierFarmTicket::count},
};

}  // namespace

std::span<const LevelTicket> levelTickets() { return kTickets; }
