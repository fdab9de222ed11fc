// Every product that is for sale: what was shown arrives, each thing once, whenever the phone tells of it.
#include "engine/chance.h"
#include "game/arcade/leap_rules.h"
#include "game/arcade/slide_rules.h"
#include "game/board_events/egg_smash_rules.h"
#include "game/board_events/homes.h"
#include "game/board_events/open_box.h"
#include "game/board_events/stage_track.h"
#include "game/economy/item_owners.h"
#include "game/economy/purchases.h"
#include "game/economy/stored_rows.h"
#include "game/events/event_schedule.h"
#include "game/levels/current_level.h"
#include "game/maze_bingo/bingo_rules.h"
#include "game/maze_bingo/maze_rules.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/build/isle_prizes.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_season.h"
#include "game/offers/adventure.h"
#include "game/offers/flower_path.h"
#include "game/offers/magic_sale.h"
#include "game/offers/monthly_quest.h"
#include "game/offers/piggy_bank.h"
#include "game/offers/wonder_deals.h"
#include "game/shell/free_hand.h"
#include "game/shell/java_bridge.h"
#include "game/shell/values.h"
#include "game/wheels/super_wheel.h"
#include "game/wheels/twin_wheels.h"
#include "host/desktop/script_words.h"
#include "tests/player.h"

#include <gmock/gmock.h>

#include <unistd.h>

#include <algorithm>
#include <map>

namespace {

using namespace engine;
using enum GameItem;
using Goods = std::map<GameItem, int>;

constexpr int kHalfStash = 70;
// These two are second passes, so comeTo() must first bring the player past the first one.
constexpr int kBoxPass2 = BoxPass::kSecond, kAdventure2 = RetellAdventurePass::kSecondVip;

// A product may be a deal in one of these chains; comeTo() looks for it in each and moves the
// chain that has it to that deal.
const DealChain* const kChains[] = {&WonderDeals::chain, &LayerFilmSmash::shop, &LayerPrimaryBingo::deals};

// Items are kept in different places, so this picks the right counter for each. None stands for
// the spin that waits, matching what broughtBy() returns for it.
int countOf(GameItem item) {
    if (item == None) return MixupAdlTreasureWheel::playable();
    const std::map<GameItem, TicketEvent*> tickets{{PandaHomeTicket, &ContributionPandaHome::event},
                                                   {DecorateHomeTicket, &LayerDecorateRoll::event},
                                                   {OpenBoxTicket, &LayerOpenModem::event},
                                                   {PandaBingoTicket, &LayerPrimaryBingo::event},
                                                   {PandaMazeTicket, &LayerHotelMaze::event},
                                                   {EggSmashTicket, &LayerFilmSmash::event},
                                                   {MagicPairTicket, &PairsRules::event}};
    if (const auto event = tickets.find(item); event != tickets.end()) return event->second->tickets();
    if (item >= MergeChest0 && item <= MergeChest2)
        return ItemBlueIntegrity::count(static_cast<int>(item) - static_cast<int>(MergeChest0));
    // Time left is divided by 60 and rounded up, so 3590 still counts as 60, just as 3600 does.
    // The steps that pass while a purchase arrives then make no difference.
    if (item >= UnlimitedLightning && item <= UnlimitedThreeBoosters)
        return (FieldRoof::getUnlimitedLeftOperand(item) + 59) / 60;
    if (item == MergeRubies) return MergeMethodCasting::get(EMergeConfig::RubyCount);
    return FieldRoof::getPool(item);
}

// What goes to the merge board is not counted. With dice come some more: each time, or once a day.
Goods countable(const std::vector<Item>& goods, int times) {
    Goods all;
    if (std::ranges::count(goods, JourneyDice, &Item::item) > 0) all[JourneyDice] = 5 * times;
    // Unlike the dice above, these five do not grow with `times`: two purchases in one day still
    // bring them once.
    if (std::ranges::count(goods, DreamDashDice, &Item::item) > 0) all[DreamDashDice] = 5;
    // Two stretches of the enum are left out: MergeWild1Lv4 to MergeMixBoxLv3, and MergeWildBoxLv1
    // to MergeWildBoxLv3. The sum also joins an item that is listed twice.
    for (const Item& item : goods)
        if (item.item < MergeWild1Lv4 || (item.item > MergeMixBoxLv3 && item.item < MergeWildBoxLv1) ||
            item.item > MergeWildBoxLv3)
            all[item.item] += item.count * times;
    return all;
}

// Must be called right before each draw that is to match: broughtBy() does so for its trial spin,
// and report() before each payment.
void sameLuck() { chance::fix(7); }  // so one knows what a turn of the Ruby Wheel will bring

// All that a purchase brings. For two there are no goods: a spin that waits, and one that comes at once.
std::vector<Item> broughtBy(const Sale& sale) {
    if (sale.product == MixupAdlTreasureWheel::kProduct) return {{None, 1}};
    if (sale.product == LayerDogRoulette::kProduct) {
        sameLuck();
        // The prize is found by really spinning with the same luck the purchase will have. Its
        // count is then taken off again, so the trial leaves no goods behind.
        const Item prize = LayerDogRoulette::rubySpin().prize;
        FieldRoof::changeModeling(prize.item, -prize.count);
        return {prize};
    }
    // What the purchase opens counts as brought too, since the tests call fetch() or let the time
    // run out to collect it.
    std::vector<Item> all = sale.goods;
    all.insert(all.end(), sale.opens.begin(), sale.opens.end());
    return all;
}

// It runs out by itself, or with its event.
bool runsOut(GameItem item) {
    // An item may have no owner, so the pointer is tested before its `ofUse` is read.
    const ItemOwner* owner = ownerOf(item);
    return (owner && owner->ofUse) || (item >= UnlimitedLightning && item <= UnlimitedThreeBoosters);
}

std::string boughtKey(int product) { return "item_bought" + std::to_string(product); }

void beginAllEvents() {
    for (const ScheduledEvent& event : scheduledEvents()) {
        // Each event gets its full length counted from the present clock, so after a change of the
        // clock this has to be called again.
        ActivitiesImmutableControl::setLoudspeakerTime(event.type, getAllUneasy() + event.lasts);
        if (event.reset) event.reset();
    }
    MergeSeason::getLeftLinkage();
    LayerModelingQuest::finished();
    LayerPiggyThanksgiving::getLeftLinkage();
}

// In the midst of all seasons and events, with something reached in each; and this product can be bought.
void comeTo(int product) {
    // Sets up the state in which the product can be bought. The tests also call it a second time
    // on the same player, after the time has passed, to bring the next period to the same point.
    LevelXmlSyntax::SickLevel(201);
    beginAllEvents();
    for (int win = 0; win < 250; ++win) LayerModelingQuest::BusyFinishedLevel(80);
    // The second pass needs the first one behind it, so the first is bought, climbed and claimed
    // before the climb that all products share.
    if (product == kAdventure2) {
        RetellAdventurePass::setVip({});
        RetellAdventurePass::climb(2000);
        RetellAdventurePass::claim();
    }
    RetellAdventurePass::climb(240);
    LayerOpenModem::stand(7);
    if (product == kBoxPass2) BoxPass::setBuy(BoxPass::SecondOffered);
    MergeMethodCasting::set(EMergeConfig::BossDropCount, 95);
    setDefaultCent("piggy_coins", 45000);
    LayerDogRoulette::setx10Planarity(LayerDogRoulette::kStepsToRuby);
    // The one product that is set apart here gets a stash of 8, the others 12.
    LayerHotelMaze::changeNationalStashCount(product == kHalfStash ? 8 : 12);
    MagicSale::stand(MagicSale::kSeals, 0, 0);
    RollerskatingSnowmanRider::finish({{{{Lightning, 5}, {BlueBall, 10}, {Glowworm, 5}, {RainbowBall, 3}}}, 4, 900});
    for (const DealChain* chain : kChains)
        if (const Sale deal = chain->forSale(product); !deal.goods.empty()) chain->record.set(chain->slot, deal.which);
}

// All that the player can take for nothing.
void fetch() {
    // Called once before the purchase, this clears away what is free anyway. Called again after
    // it, it can bring only what the purchase has opened, so the difference in the counts belongs
    // to the purchase.
    for (int step = 0; step < LayerModelingQuest::kSteps; ++step) LayerModelingQuest::claimGolden(step);
    LayerLendPass::claim();
    RetellAdventurePass::claim();
    // These two hand back a list of prizes, so unlike the other claims here they must be added to
    // the player's items by hand.
    for (auto take : {BoxPass::takeFree, BoxPass::takeAll})
        for (const Item& prize : take()) FieldRoof::changeModeling(prize.item, prize.count);
    PearlRoad::takeAll();
    // Stops at the deal to which the chain returns, or when take() refuses. Without the first
    // condition a chain whose repeated deal is free could go round without end. The addresses are
    // compared, as at() gives a reference into `deals`.
    for (const DealChain* chain : kChains)
        while (&chain->at(chain->step()) != &chain->deals[static_cast<std::size_t>(chain->again)] && chain->take()) {
        }
    for (HomeEvent* home : {&ContributionPandaHome::event, &LayerDecorateRoll::event})
        for (int pack : {0, 1}) home->take(pack);
}

// Everything that a month, a season or an event can end has ended, and all of it has begun anew.
void letTimePass() {
    // The clock moves first, so that the endings below and the events begun after them all go by
    // the new date.
    clock::set({2026, 5, 2, 12});
    LayerLendPass::announceEnd();
    LayerLendPass::leave();
    for (const ScheduledEvent& event : scheduledEvents())
        if (event.bringHome) event.bringHome();
    beginAllEvents();
}

// The next events have ended, too, and none runs.
void letAllEnd() {
    // The events begun anew on the 2nd are left behind by a jump of 26 days, and this time nothing
    // begins again.
    letTimePass();
    clock::set({2026, 5, 28, 12});
}

// All that is stored, but for the purchase itself and the time.
std::map<std::string, std::string> allElse(int product) {
    // Takes a picture of the settings for comparing two games. The keys left out would differ
    // between a bought pack and a present even when all is right.
    std::map<std::string, std::string> stored;
    for (const std::string& key : settings::keys())
        if (!key.starts_with("time_")) stored[key] = host::stored(key);
    for (const std::string& key : {boughtKey(product), std::string("shown_for_sale")}) stored.erase(key);
    return stored;
}

class Products : public Player {
protected:
    // Hundreds of games: in memory, where there is such a folder.
    Products() {
        // Done in the constructor because the test framework runs it before SetUp(), so the first
        // game is already kept there. The last part of the name stays as it was.
        if (::access("/dev/shm", W_OK) == 0) folder = "/dev/shm" / folder.filename();
    }
    // A new player who could buy it now. What he sees.
    Sale comesTo(int product) {
        // The framework has already called SetUp() once, so the old game is torn down first. The
        // calls stay paired, and one test can go through many players.
        TearDown();
        SetUp();
        sameLuck();
        comeTo(product);
        fetch();
        // Read after fetch(), since taking what is free can move on what is for sale.
        return shownNow(product);
    }
    static void order(int product, int times = 1) {
        for (int i = 0; i < times; ++i) {
            buy(product);
            // A second between orders, because a repeated order that follows too soon is taken for
            // a double tap and dropped.
            steps(60);
        }
    }
    static void report(int product, int times = 1) {
        // Writes the count of unpaid purchases straight into the settings, in place of the phone's
        // report.
        setDefaultCent(boughtKey(product), times);
        for (int i = 0; i < times; ++i) {
            // Fixed anew in each round, so that two purchases draw the same prize and `times` can
            // simply multiply the goods.
            sameLuck();
            payPurchases(*stage::scene());
        }
        payAllOwed();  // what flies from a page of thanks
    }
    static void killed() {
        steps(1);
        kill();
        start();
    }
};

TEST(Packs, HaveNumbersThatThePhoneSellsAndOneGroupEach) {
    constexpr int last = 99;  // the phone knows no command for the next one
    std::map<int, int> rows, groups;
    // Counts rows rather than just noting the product, so that a number used by two packs shows up
    // as 2.
    for (const Pack& pack : packs()) ++rows[pack.product];
    for (const PackGroup& group : packGroups())
        for (int product : group.products) ++groups[product];
    // Gathered only for the message, so that whoever adds a pack sees at once which numbers are
    // left.
    std::string free;
    for (int product = 1; product <= last; ++product)
        if (!rows.contains(product)) free += ' ' + std::to_string(product);
    for (const auto& [product, count] : rows) {
        EXPECT_TRUE(count == 1 && product >= 1 && product <= last) << product << " cannot be sold; free are" << free;
        // Looking up a product without a group adds it with 0, which fails here. The loop below
        // still accepts it, as it is in `rows`.
        EXPECT_EQ(groups[product], 1) << product << " has no place in pack_group_rows.cpp, or several";
    }
    for (const auto& [product, count] : groups) EXPECT_TRUE(rows.contains(product)) << product << " is in no pack";
}

TEST_F(Products, BringWhatWasShownOnce) {
    // Each case runs order(), `between`, report() and `then`. What happens before the report is
    // `between`; what happens to goods already paid is `then`.
    constexpr auto nothing = [] {};
    static constexpr struct {
        const char* reported;
        int times;
        void (*between)();
        void (*then)();
    } cases[] = {{"at once", 1, nothing, fetch},
                 {"after a kill", 1, killed, fetch},
                 {"after its time", 1, letTimePass, nothing},
                 {"while no event runs", 1, letAllEnd, beginAllEvents},
                 {"twice", 2, nothing, fetch},
                 {"twice, after its time", 2, letTimePass, nothing},
                 {"at once, and what it opened is left until the end", 1, nothing, letTimePass}};
    for (const auto& [reported, times, between, then] : cases)
        for (const PackGroup& group : packGroups())
            for (int product : group.products) {
                SCOPED_TRACE(testing::Message() << product << " reported " << reported);
                const Sale shown = comesTo(product);
                order(product, times);
                between();
                // Comes after `between` and before the counting, because for one product it makes
                // a real spin.
                const std::vector<Item> all = broughtBy(shown);
                Goods expected = countable(all, times), before, brought;
                // Only goods that arrive before the time passes can run out. In the cases where it
                // passes before the report, `then` is `nothing` and they must all be there.
                if (then == letTimePass) std::erase_if(expected, [](const auto& each) { return runsOut(each.first); });
                // Counted after `between`, so whatever the end of an event gave or took is not
                // blamed on the purchase.
                for (const auto& [item, count] : expected) before[item] = countOf(item);
                report(product, times);
                then();
                for (const auto& [item, count] : expected) brought[item] = countOf(item) - before[item];
                EXPECT_FALSE(all.empty());
                EXPECT_EQ(brought, expected);
                // The stored count must be used up, or the same purchase would be paid again
                // later.
                EXPECT_EQ(boughtItems(product), 0);
                if (HasFailure()) return;
            }
}

TEST_F(Products, APassThatBroughtNothingOpensTheNextSeason) {
    comesTo(BoxPass::kFirst);
    // An empty stash gives the pass nothing to open, which is what makes it hold for the next
    // season.
    LayerOpenModem::changeOpenBoxDesign(0);
    for (int twice = 0; twice < 2; ++twice) order(BoxPass::kFirst);
    letAllEnd();
    // No event runs now. The first of the two is kept for the next season, which can hold only
    // one, so the count falls from 2 to 1.
    report(BoxPass::kFirst, 2);
    EXPECT_EQ(boughtItems(BoxPass::kFirst), 1) << "the second waits until it is of use";
    EXPECT_THAT(openPopUps(*stage::scene()), testing::SizeIs(1)) << "he is thanked now";
    beginAllEvents();
    EXPECT_EQ(BoxPass::state(), BoxPass::Bought);
}

TEST_F(Products, APassThatHasOpenedNothingHoldsForTheNextPeriod) {
    // Each row has its own way to undo the progress that comeTo() made, such as a count of 9 in
    // place of 95 for PearlRoad.
    const struct {
        int product;
        void (*reachNothing)();
        bool (*isBought)();
    } cases[] = {
        {BoxPass::kFirst, [] { LayerOpenModem::changeOpenBoxDesign(0); }, BoxPass::paid},
        {kBoxPass2, [] { LayerOpenModem::changeOpenBoxDesign(0); },
         [] { return BoxPass::state() == BoxPass::SecondBought; }},
        {LayerModelingQuest::kVip, [] { setDefaultCent("monthly_finished_level", 9); }, LayerModelingQuest::isVip},
        {PearlRoad::kProduct, [] { MergeMethodCasting::set(EMergeConfig::BossDropCount, 9); }, PearlRoad::golden},
    };
    for (const auto& [product, reachNothing, isBought] : cases)
        for (const bool opens : {false, true}) {
            SCOPED_TRACE(testing::Message() << product << (opens ? " has opened something" : ""));
            comesTo(product);
            if (!opens) reachNothing();
            order(product);
            report(product);
            killed();
            letTimePass();
            // A pass that opened something has ended with its period and is for sale again. One
            // that opened nothing is still bought, so it must not be offered a second time.
            EXPECT_EQ(isBought(), !opens);
            EXPECT_EQ(isForSale(shownNow(product)), opens);
        }
}

// What runs by then, and is for sale again, stays as if the player had got the goods as a present.
TEST_F(Products, TouchNothingElseAfterTheirTime) {
    for (const Pack& pack : packs()) {
        if (!pack.period || pack.kind != Pack::Fixed) continue;
        SCOPED_TRACE(pack.product);
        std::map<std::string, std::string> stored[2];
        // Plays the same game twice, with one difference: the first player is given the goods, the
        // second buys them and is told only after the time has passed.
        for (const bool bought : {false, true}) {
            const Sale shown = comesTo(pack.product);
            if (bought) order(pack.product);
            letTimePass();
            comeTo(pack.product);
            // Called in both games, though only one uses the result, so that a trial spin leaves
            // the same traces in each.
            const std::vector<Item> all = broughtBy(shown);
            if (bought)
                report(pack.product);
            else
                for (const Item& item : all) FieldRoof::changeModeling(item.item, item.count);
            stored[bought] = allElse(pack.product);
        }
        // Goes through the keys of the buyer. One that the other game never stored is compared
        // with an empty text, so a leftover of the late purchase shows.
        for (const auto& [key, value] : stored[true]) EXPECT_EQ(value, stored[false][key]) << key;
    }
}

}  // namespace
