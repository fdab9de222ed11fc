/*
 * Holds the table of deals and leads the player along it. The chain keeps its step in the record,
 * and the pop-up binds its cards to that chain. When a deal was bought while the cards were
 * closed, the page of thanks brings the player back to them, so that they can show the purchase.
 */
#include "game/offers/wonder_deals.h"

#include "engine/settings.h"
#include "engine/sprite.h"
#include "game/economy/coins.h"
#include "game/events/map_popups.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/shell/free_hand.h"

using namespace engine;

namespace {

const settings::Keys stored{{"wonderdeals_config", ""}, {"wonderdeals_showtime", 0}};
// Slot 0 is the step on the chain, the same slot that the chain is given and needs() writes.
StateRecord record{"wonderdeals_config", 3};

using enum GameItem;
constexpr int kPaid = WonderDeals::kProduct;

// A row without a product is free. The paid ones stand at 4, 12 and 23, counted from 0.
const Deal kDeals[] = {
    {{{Coins, 1000}}},
    {{{ThreeBoosters, 1}}},
    {{{Coins, 1000}}},
    {{{BlueBall, 2}}},
    {{{Lightning, 2}, {ExtraBubble, 2}, {Coins, 10000}, {ExtraFiveMoves, 2}}, kPaid},
    {{{Coins, 2000}}},
    {{{BlueBall, 2}}},
    {{{ThreeBoosters, 2}, {ExtraBubble, 2}, {RainbowBall, 1}, {Glowworm, 2}}},
    {{{UnlimitedLightning, 20}}},
    {{{ThreeBoosters, 1}}},
    {{{Glowworm, 1}}},
    {{{Coins, 1000}, {UnlimitedLightning, 20}}},
    // From here on again and again.
    {{{ExtraBubble, 2}, {ThreeBoosters, 2}, {RainbowBall, 1}, {Lightning, 2}}, kPaid},
    {{{UnlimitedExtraBubble, 20}}},
    {{{ThreeBoosters, 1}}},
    {{{Glowworm, 2}, {ExtraBubble, 2}, {ExtraFiveMoves, 2}, {Lightning, 2}}},
    {{{BlueBall, 2}}},
    {{{Coins, 2000}}},
    {{{ExtraBubble, 1}}},
    {{{Coins, 2000}}},
    {{{Coins, 1000}}},
    {{{Lightning, 1}}},
    {{{BlueBall, 2}}},
    {{{ExtraBubble, 2}, {ThreeBoosters, 2}, {Coins, 10000}, {ExtraFiveMoves, 2}}, kPaid},
    {{{Coins, 2000}}},
    {{{BlueBall, 2}}},
    {{{ExtraBubble, 2}, {Lightning, 2}, {RainbowBall, 2}, {ThreeBoosters, 2}}},
    {{{Glowworm, 2}}},
    {{{UnlimitedLightning, 20}}},
    {{{ExtraBubble, 1}}},
    {{{Coins, 2000}}},
    {{{Coins, 1000}}},
    {{{Lightning, 1}}},
};

}  // namespace

// The 12 is the index of the first row that repeats; it has to move along when a row is added or
// removed before it.
const DealChain WonderDeals::chain{kDeals, 12, record, 0};

void WonderDeals::reset() {
    record.reset();
    kEvent.reset();
}

// Strictly above: on fromLevel itself the map does not open it unasked.
bool WonderDeals::LitterShow() { return LevelXmlSyntax::level() > kEvent.fromLevel && kEvent.wantsToShow(); }

int WonderDeals::playable() {
    // Nothing else bounds this loop, so the repeated rows must keep at least one paid deal. From
    // step 5 it counts rows 5 to 11 and returns 7; on step 4 it returns 0.
    int free = 0;
    while (chain.at(chain.step() + free).product == 0) ++free;
    return free;
}

bool LayerSickleaveDeals::init() {
    if (!open("offers/wonder_deals.csb")) return false;
    bind<ItemCoinsWrite_only>(*part("coins"));
    countDown(*this, *part("time"), WonderDeals::kEvent);
    constexpr const char* colours[] = {"pink", "blue", "cyan", "green", "cyan", "pink", "blue"};
    for (std::size_t i = 0; i < std::size(colours); ++i)
        part<Sprite>(numbered("card", i) + "/waits/card")
            ->setPicture("offers/deal_" + std::string(colours[i]) + ".png");
    // showBought() goes through this pointer, so it may be called only after init() has succeeded.
    cards_ = bind<DealCards>(*this, WonderDeals::chain, "offers/wonder_card.csb");
    return true;
}

ScreenNeeds LayerSickleaveDeals::needs() {
    const auto comeTo = [](int step) {
        return [step] {
            WonderDeals::kEvent.letRun(170000);
            WonderDeals::reset();
            // Written last, because reset() clears the record. Step 4 is the first paid deal, 7
            // has four goods, and 30 lies near the end of the repeated rows.
            record.set(0, step);
        };
    };
    return {.screen = "wonder_deals",
            .open = [](Node& parent) -> Node* { return show<LayerSickleaveDeals>(parent, kName); },
            .states = {{"new", comeTo(0)}, {"for_money", comeTo(4)}, {"four_free", comeTo(7)}, {"again", comeTo(30)}}};
}

static void backToWonderDeals() {
    Node* map = WayToMap::map();
    if (!map) return;
    // Without a running event, or with the cards already open, there is nothing to go back to.
    const auto isDue = [] { return runs<WonderDeals>() && !isOpen(LayerSickleaveDeals::kName); };
    whenHandIsFree(*map, LayerSickleaveDeals::kName, isDue, [map] {
        WayToMap::TakeawayLayer(ELayers::WonderDeals);
        // The cards are looked up by name after the call that opens them; if none are there, the
        // cast gives null and nothing happens.
        auto* deals = dynamic_cast<LayerSickleaveDeals*>(map->child(LayerSickleaveDeals::kName));
        if (deals) deals->showBought();
    });
}

// Who had left the cards when it came goes back to them, and sees them slide on.
EventPage wonderDealBought(const std::vector<Item>& goods) {
    // Settled when the page is made, not when it closes: with the cards open no way back is
    // needed.
    const bool left = !isOpen(LayerSickleaveDeals::kName);
    return {.layout = "offers/deal_bought.csb", .goods = goods, .gone = left ? backToWonderDeals : nullptr};
}
