// What is for sale for money.
#include "game/economy/packs.h"

#include "game/arcade/leap_popups.h"
#include "game/arcade/slide_popups.h"
#include "game/arcade/slide_rules.h"
#include "game/board_events/egg_smash_screen.h"
#include "game/board_events/home_popups.h"
#include "game/board_events/open_box.h"
#include "game/board_events/open_box_popups.h"
#include "game/board_events/stage_screens.h"
#include "game/dice_events/dash_popups.h"
#include "game/dice_events/journey_boosts.h"
#include "game/dice_events/puzzle_popups.h"
#include "game/dice_events/town_popups.h"
#include "game/economy/store.h"
#include "game/economy/thanks.h"
#include "game/level_flow/streak_badge.h"
#include "game/level_flow/win_streak.h"
#include "game/maze_bingo/bingo_popups.h"
#include "game/maze_bingo/maze_popups.h"
#include "game/merge/build/isle_prizes.h"
#include "game/merge/build/pearl_road_screen.h"
#include "game/merge/trade/merge_store.h"
#include "game/offers/adventure.h"
#include "game/offers/flash_sale.h"
#include "game/offers/flower_path.h"
#include "game/offers/flower_sale.h"
#include "game/offers/magic_sale.h"
#include "game/offers/monthly_quest.h"
#include "game/offers/piggy_bank_screens.h"
#include "game/offers/vip_offer.h"
#include "game/offers/wonder_deals.h"
#include "game/shell/values.h"
#include "game/wheels/super_wheel_screens.h"
#include "game/wheels/treasure_train_screens.h"
#include "game/wheels/twin_wheels_screens.h"
#include "game/wheels/wish_wheel_screens.h"

#include <array>
#include <type_traits>

namespace {

using enum GameItem;
using engine::Node;

// Makes a thanks page and hands it to the scene. The scene owns the page afterwards, so the
// pointer that comes back is for looking at and must not be deleted. It is null when init refuses
// what it was given.
template <class Thanks, class... Given>
Node* openThanks(Node& scene, const Given&... given) {
    auto thanks = std::make_unique<Thanks>();
    // When init fails, the page is still held by the unique_ptr and is destroyed on return, so a
    // half-made page never reaches the scene.
    return thanks->init(given...) ? scene.add(std::move(thanks), 10) : nullptr;
}

// Two at once are thanked for twice.
template <class Thanks, class... Given>
void thank(Node& over, const Purchase& bought, Given... given) {
    // The opener may be called after this function has returned. That is why given is taken by
    // value and captured by copy: a reference into the purchase could be dead by then. For the
    // same reason the opener uses the scene it is handed, not over.
    thanks::say(
        over, bought.order, [=](Node& scene) { return openThanks<Thanks>(scene, given...); }, bought.next);
}

// The page of an event for what was bought there.
template <EventPage (*page)(const std::vector<Item>& goods)>
void thankFor(Node& scene, const Purchase& bought) {
    // The page is worked out here, at once, and the finished EventPage is what the opener carries.
    // Use this for pages that depend on the goods alone; thankForSale is for those that must be
    // worked out later.
    thank<EventNotice>(scene, bought, page(bought.sale.goods));
}

// The same for pages that the event's screen waits for: made only when they come.
template <EventPage (*page)(const Sale& sale)>
void thankForSale(Node& over, const Purchase& bought) {
    // Keeps a copy of the whole sale and calls page only when the opener runs, so the page sees
    // the event as it is at that moment and not as it was when the purchase was paid. The copy is
    // needed because bought may be gone by then.
    const auto open = [sale = bought.sale](Node& scene) { return openThanks<EventNotice>(scene, page(sale)); };
    thanks::say(over, bought.order, open, bought.next);
}

// What comes without a page of its own.
template <auto act>
thanks::Page brings(const Sale& sale) {
    // Lets act take the sale or nothing at all. The branch that doesn't fit is dropped at build
    // time, so it need not compile: the lambda in deal gets the sale, while the one in mazeStash
    // is called with no arguments.
    if constexpr (std::is_invocable_v<decltype(act), const Sale&>)
        act(sale);
    else
        act();
    // An empty page: the work was done by act, and nothing is to be opened for it. A boost that
    // has something to show returns a page of its own instead, as journeyBoost does.
    return {};
}

// The page is a template argument so that thankFor<page> is a plain function with nothing to
// capture. No condition and no period are set, so both stay at the defaults of Pack.
template <EventPage (*page)(const std::vector<Item>& goods)>
Pack tickets(int product, std::vector<Item> goods, const char* price) {
    return {.product = product, .goods = std::move(goods), .price = price, .thank = thankFor<page>};
}
// These four are pointers to functions, not packs. They give the table short names to call, such
// as mazeTickets(66, ...), and tie each kind of ticket to its page in one place.
constexpr auto mazeTickets = tickets<mazeBought>;
constexpr auto roomsTickets = tickets<roomsTicketsBought>;
constexpr auto bingoTickets = tickets<bingoBought>;
constexpr auto stageTickets = tickets<ticketPackBought>;

// The page gets the whole sale and not only the goods, unlike the pages made through thankFor.
Pack coins(int product, int count, const char* price, const char* look) {
    return {.product = product,
            .goods = {{Coins, count}},
            .price = price,
            .look = look,
            .thank = [](Node& scene, const Purchase& bought) { thank<CoinsBought>(scene, bought, bought.sale); }};
}

// Every basket holds coins and so many of these.
constexpr GameItem kInBaskets[] = {LivesRefill,    RainbowBall, Lightning,   Glowworm,
                                   ExtraFiveMoves, BlueBall,    ExtraBubble, ThreeBoosters};

// The counts follow the order of kInBaskets. Basket 7 has {1, 1, 0, 0, 1, 3, 0, 0}, which gives
// 15000 coins, one LivesRefill, one RainbowBall, one ExtraFiveMoves and three BlueBall. Reordering
// kInBaskets would silently change what the baskets hold.
Pack basket(int product, int coins, std::array<int, 8> counts, const char* price) {
    Pack pack{.product = product,
              .goods = {{Coins, coins}},
              .price = price,
              .look = "shop/basket.png",
              .thank = [](Node& scene, const Purchase& bought) {
                  thank<LayerOperatingCoinsChantComplete>(scene, bought, bought.sale);
              }};
    // A count of 0 adds no entry, so the goods never list something the buyer doesn't get. The
    // loop relies on kInBaskets having as many entries as counts, eight now; a ninth kind needs
    // both to grow. Coins are already in the list and so stay first.
    for (std::size_t i = 0; i < counts.size(); ++i)
        if (counts[i] > 0) pack.goods.push_back({kInBaskets[i], counts[i]});
    return pack;
}

// Which period of an event it is.
template <class Event>
int periodOf() {
    // The number comes from the event's type alone, so all packs of one event that use this share
    // the same period.
    return ActivitiesImmutableControl::MetalEndTime(Event::kEvent.type);
}

// Puts two numbers into one, with the second in the last three digits: 7 and 45 give 7045, 8 and
// 45 give 8045. Results stay distinct as long as the second number is below 1000. It serves as the
// period of product 95.
int today() { return getConnection() * 1000 + getUnboxingDay(); }

// The paid deal of a chain.
template <class Event, const DealChain& chain, int product>
Pack deal(const char* price, void (*thank)(Node& scene, const Purchase& bought)) {
    // No goods are listed, because what is sold depends on how far the chain has come; .shown asks
    // the chain. The chain and the product are template arguments, so the lambdas capture nothing.
    // The chain is asked about the product only while the event runs. The period adds the step to
    // the event's own number: with 500 and step 2 it is 502, so it moves with the chain even
    // though the product stays the same.
    return {.product = product,
            .price = price,
            .look = "shop/coins_2.png",
            .shown = [](int which) { return chain.forSale(which); },
            .forSale = [] { return runs<Event>() && chain.sells(product); },
            .boost = brings<[](const Sale& sale) { chain.sold(sale); }>,
            .thank = thank,
            .period = [] { return periodOf<Event>() + chain.step(); }};
}

// Shared by the packs with merge chests and those with rubies.
constexpr auto mergeBought = thankFor<LayerInlineStoreProject::page>;

constexpr auto townDiceBought = thankFor<telephoneWonderlandScientistBitwise::page>;

// Half an hour of a boost, with dice and boosters.
template <const JourneyBoost& boost>
Pack journeyBoost(int product, std::vector<Item> goods, const char* price) {
    // Unlike brings, the boost here returns what boost.bought() gives, so starting the boost can
    // bring a page besides the thanks. The text of the thanks also comes from the boost, which is
    // why two packs with the same dice can be thanked for differently.
    return {
        .product = product,
        .goods = std::move(goods),
        .price = price,
        .forSale = runs<JourneyRules>,
        .boost = [](const Sale&) { return boost.bought(); },
        .thank = [](Node& scene,
                    const Purchase& bought) { thank<EventNotice>(scene, bought, boost.thanks(bought.sale.goods)); }};
}

Pack dashDice(int product, std::vector<Item> goods, const char* price) {
    // The bonus is decided when the boost is called, not when the pack is built. On a bonus day
    // there is a page for the bonus as well as the one for the goods. The other branch has to
    // spell out thanks::Page{}, since both sides of the choice need a common type.
    return {.product = product,
            .goods = std::move(goods),
            .price = price,
            .boost = [](const Sale&) { return DashRules::bonusOfTheDay() ? DashNews::bonus : thanks::Page{}; },
            .thank = thankFor<GameDreamTwelfthJourneyBinComplete::page>};
}

Pack flashSale(int product, const char* price, std::vector<Item> goods) {
    return {.product = product,
            .goods = std::move(goods),
            .price = price,
            .thank = [](Node& scene, const Purchase& bought) {
                // The sale is told in .thank and not in .boost because FlashSale::bought wants the
                // scene, and a boost gets just the sale. It is told before the page is worked out
                // and handed over.
                FlashSale::bought(scene, bought.sale.product);
                thank<EventNotice>(scene, bought, saleBought(bought.sale.goods));
            }};
}

std::vector<Item> twoOfEachBooster(int coins) {
    // Seven kinds of booster, two of each, with the coins last. The two sales that use it differ
    // in coins and price: product 15 has 12000 and product 17 has 70000.
    return {{ExtraFiveMoves, 2}, {RainbowBall, 2}, {BlueBall, 2},      {Lightning, 2},
            {Glowworm, 2},       {ExtraBubble, 2}, {ThreeBoosters, 2}, {Coins, coins}};
}

template <int number>
Pack bouquet(const char* price) {
    // The number picks both the product and the condition, so they can't be mixed up: bouquet<2>
    // is kFirstProduct + 2 and asks forSale<2>. The contents come from FlowerSale::shown, as no
    // goods are listed here.
    return {.product = FlowerSale::kFirstProduct + number,
            .price = price,
            .shown = FlowerSale::shown,
            .forSale = FlowerSale::forSale<number>,
            .boost = brings<FlowerSale::ChantBuyTimes>,
            .thank = thankFor<flowersBought>,
            .period = periodOf<FlowerSale>};
}

// The golden side of a pass.
template <class Pass>
Pack vip(int product, const char* price, int (*period)()) {
    // Pass must offer shown, forSale and setVip under these names. The period is handed in
    // separately because the passes name it differently: month, showEfficiency or period. The
    // thanks page takes no goods, since what is bought is the golden side itself.
    return {.product = product,
            .price = price,
            .shown = Pass::shown,
            .forSale = Pass::forSale,
            .boost = brings<Pass::setVip>,
            .thank = [](Node& scene, const Purchase& bought) { thank<EventNotice>(scene, bought, vipBought()); },
            .period = period,
            .kind = Pack::Pass};
}

Pack boxPass(int product, const char* price) {
    // Both box passes share these functions, so the page has to be chosen by the product that was
    // bought. This is also the one kind of pack here that sets .forNext.
    return {
        .product = product,
        .price = price,
        .shown = BoxPass::shown,
        .forSale = BoxPass::forSale,
        .boost = brings<BoxPass::buyNext>,
        .thank = [](Node& scene,
                    const Purchase& bought) { thank<EventNotice>(scene, bought, boxPassBought(bought.sale.product)); },
        .period = BoxPass::period,
        .kind = Pack::Pass,
        .forNext = BoxPass::forNext};
}

Pack treasureTrain(int product, const char* price) {
    // The page is made through thankForSale, so trainBought is not called until the page is about
    // to open, and it gets the sale with its product and not just a list of goods.
    return {.product = product,
            .price = price,
            .shown = NeitherSaleWomanExpress::shown,
            .boost = brings<NeitherSaleWomanExpress::leaves>,
            .thank = thankForSale<trainBought>};
}

Pack puzzleDice(int product, int dice, std::vector<Item> goods, const char* price) {
    // The dice travel in a field of their own and are not among the goods. The page therefore
    // needs the whole sale, which thankFor would not pass on. Product 37, for example, has dice =
    // 3 and lists just coins and ExtraFiveMoves as goods.
    return {.product = product,
            .goods = std::move(goods),
            .price = price,
            .forSale = runs<CornerJigsawSubquery>,
            .boost = brings<puzzleDiceBought>,
            .thank = thankForSale<puzzleBought>,
            .dice = dice};
}

constexpr auto mazePageBought = thankFor<mazeBought>;

Pack mazeStash(int product, const char* price, bool (*full)()) {
    // The same goods at two prices; the condition handed in tells them apart. Product 70 at $4.99
    // asks stashHalfFull, product 71 at $2.99 asks stashFull. Buying either lowers the stash count
    // by one.
    return {.product = product,
            .goods = {{Coins, 20000}, {ExtraFiveMoves, 2}, {PandaMazeTicket, 80}},
            .price = price,
            .forSale = full,
            .boost = brings<[] { LayerHotelMaze::changeNationalStashCount(-1); }>,
            .thank = mazePageBought,
            .period = periodOf<LayerHotelMaze>};
}

template <int product>
Pack eggDeal(const char* price) {
    // Products 62 to 65 sit on the same chain. Which of them can be bought is settled by
    // chain.sells(product), so the rows need no conditions of their own.
    return deal<LayerFilmSmash, LayerFilmSmash::shop, product>(price, thankFor<eggDealBought>);
}

// The pack of a home's shop. Whoever has it takes two free ones before he buys the next.
template <class Home>
Pack homePack(int product, std::vector<Item> goods, const char* price) {
    // Buying unlocks the free packs, and while they are unlocked .forSale says no. The pack can't
    // be bought again until Home::event has locked them once more, which is how the free ones come
    // before the next paid one.
    Pack pack{.product = product,
              .goods = std::move(goods),
              .price = price,
              .forSale = [] { return runs<Home>() && !Home::event.unlocked(); },
              .boost = brings<[] { Home::event.unlockFreePacks(); }>,
              .thank = thankFor<homePackBought>,
              .period = periodOf<Home>};
    // The goods are looked up in the table when the pack is shown, because the lambda captures
    // nothing and the local goods have been moved away. The product asked for must have a row,
    // since the result of packOf is used without a test. The free goods are read from the event
    // each time.
    pack.shown = [](int which) { return Sale{which, packOf(which)->goods, 0, Home::event.freeGoods()}; };
    return pack;
}

// Const and not constexpr, because the goods are vectors that are filled as the program starts;
// code that runs before then, such as the initialiser of a global in another file, must not read
// the table. Rows aren't sorted by product and no check asks for it. Fields that a row leaves out
// keep the defaults of Pack, and those it names must follow the order in which Pack declares them.
const Pack kPacks[] = {
    coins(1, 15000, "$1.99", "shop/coins_1.png"),
    coins(2, 50000, "$5.99", "shop/coins_2.png"),
    coins(3, 100000, "$9.99", "shop/coins_3.png"),
    coins(4, 220000, "$19.99", "shop/coins_4.png"),
    coins(5, 600000, "$49.99", "shop/coins_5.png"),
    coins(6, 1500000, "$99.99", "shop/coins_6.png"),
    basket(7, 15000, {1, 1, 0, 0, 1, 3, 0, 0}, "$2.99"),
    basket(8, 37500, {1, 1, 1, 1, 1, 3, 1, 1}, "$6.99"),
    basket(9, 82500, {2, 2, 2, 2, 2, 6, 2, 2}, "$12.99"),
    basket(10, 180000, {4, 4, 4, 4, 4, 12, 4, 4}, "$24.99"),
    basket(11, 487500, {10, 10, 10, 10, 10, 30, 10, 10}, "$59.99"),
    dashDice(20, {{DreamDashDice, 6}, {ExtraFiveMoves, 5}, {BlueBall, 9}}, "$3.99"),
    dashDice(21, {{DreamDashDice, 12}, {Lightning, 9}, {RainbowBall, 9}}, "$7.99"),
    dashDice(22, {{DreamDashDice, 20}, {ThreeBoosters, 15}, {ExtraFiveMoves, 11}, {RainbowBall, 11}}, "$11.99"),
    flashSale(13, "$9.99", {{Coins, 135000}}),
    flashSale(14, "$8.99", {{RainbowBall, 11}, {Coins, 96000}}),
    flashSale(15, "$2.99", twoOfEachBooster(12000)),
    flashSale(16, "$7.99", {{Lightning, 2}, {Glowworm, 2}, {ExtraBubble, 2}, {ThreeBoosters, 2}, {Coins, 92000}}),
    flashSale(17, "$6.99", twoOfEachBooster(70000)),
    {.product = 23, .goods = {{Coins, 20000}, {MergeChest1, 1}}, .price = "$2.99", .thank = mergeBought},
    {.product = 24, .goods = {{Coins, 50000}, {MergeChest2, 1}}, .price = "$6.99", .thank = mergeBought},
    {.product = 25, .goods = {{Coins, 50000}, {MergeChest2, 1}}, .price = "$4.99", .thank = mergeBought},
    {.product = LayerPiggyThanksgiving::kPig,
     .price = "$3.99",
     .shown = LayerPiggyThanksgiving::shown,
     .forSale = LayerPiggyThanksgiving::forSale,
     .boost = brings<LayerPiggyThanksgiving::setIcebergBought>,
     .thank = [](Node& scene,
                 const Purchase& bought) { thank<LayerSealedAggregationOpen>(scene, bought, bought.sale); },
     .period = LayerPiggyThanksgiving::period,
     .kind = Pack::Grows},
    vip<LayerModelingQuest>(LayerModelingQuest::kVip, "$3.99", LayerModelingQuest::month),
    vip<LayerLendPass>(29, "$0.99", LayerLendPass::showEfficiency),
    vip<LayerLendPass>(87, "$6.99", LayerLendPass::showEfficiency),
    vip<LayerLendPass>(88, "$3.99", LayerLendPass::showEfficiency),
    {.product = MagicSale::kProduct,
     .goods =
         {{ExtraFiveMoves, 3}, {RainbowBall, 3}, {Glowworm, 3}, {ExtraBubble, 3}, {ThreeBoosters, 3}, {Coins, 170000}},
     .price = "$9.99",
     .forSale = MagicSale::forSale,
     .boost = brings<MagicSale::reset>,
     .thank = thankFor<magicSaleBought>,
     .period = periodOf<MagicSale>},
    bouquet<0>("$2.99"),
    bouquet<1>("$4.99"),
    bouquet<2>("$7.99"),
    deal<WonderDeals, WonderDeals::chain, WonderDeals::kProduct>("$2.99", thankFor<wonderDealBought>),
    {.product = RollerskatingSnowmanRider::kProduct,
     .price = "$4.99",
     .shown = RollerskatingSnowmanRider::packShown,
     .forSale = RollerskatingSnowmanRider::forSale,
     .boost = brings<RollerskatingSnowmanRider::packBought>,
     .thank = thankFor<slidePackBought>},
    homePack<ContributionPandaHome>(61, {{Coins, 20000}, {PandaHomeTicket, 1}, {Lightning, 2}}, "$2.99"),
    {.product = MixupAdlTreasureWheel::kProduct,  // a spin
     .price = "$1.99",
     .boost = brings<MixupAdlTreasureWheel::setMany_to_one>,
     .thank = [](Node& scene, const Purchase&) { TwinWheelsScreen::bought(scene); }},
    {.product = LayerWishIceberg::kProduct,
     .price = "$5.99",
     .shown = LayerWishIceberg::shown,
     .forSale = LayerWishIceberg::forSale,
     .boost = [](const Sale& sale) -> thanks::Page {
         // The sale is booked at once, while the page opens later. The event may end in between,
         // so the opener asks again whether it runs and returns null if it doesn't. The return
         // type is spelled out so that the inner lambda becomes a thanks::Page.
         LayerWishIceberg::sold(sale);
         return [](Node& scene) { return runs<LayerWishIceberg>() ? openWishAnew(scene) : nullptr; };
     },
     .thank = thankFor<wishPackBought>,
     .period = periodOf<LayerWishIceberg>},
    treasureTrain(32, "$2.99"),
    treasureTrain(33, "$6.99"),
    eggDeal<62>("$1.99"),
    eggDeal<63>("$2.99"),
    eggDeal<64>("$4.99"),
    eggDeal<65>("$6.99"),
    {.product = LayerDogRoulette::kProduct,  // a spin
     .price = "$1.99",
     .forSale = LayerDogRoulette::rubyWaits,
     .boost = brings<[] { LayerDogRoulette::setx10Planarity(0); }>,
     .thank = [](Node& scene, const Purchase& bought) { LayerSuperGarden::bought(scene, bought.order); },
     .period = periodOf<LayerDogRoulette>},
    mazeTickets(66, {{PandaMazeTicket, 40}, {Coins, 7500}}, "$1.99"),
    mazeTickets(67, {{ExtraFiveMoves, 1}, {PandaMazeTicket, 80}, {Coins, 15000}}, "$3.99"),
    mazeTickets(68, {{BlueBall, 1}, {ExtraFiveMoves, 2}, {PandaMazeTicket, 130}, {Coins, 30000}}, "$6.99"),
    mazeTickets(69, {{PandaMazeTicket, 250}, {ExtraFiveMoves, 3}, {BlueBall, 1}, {Coins, 52500}}, "$12.99"),
    mazeStash(70, "$4.99", LayerHotelMaze::stashHalfFull),
    mazeStash(71, "$2.99", LayerHotelMaze::stashFull),
    journeyBoost<kExtraCoins>(40, {{BlueBall, 5}, {ExtraFiveMoves, 3}, {JourneyDice, 5}}, "$3.99"),
    journeyBoost<kExtraCoins>(41, {{RainbowBall, 4}, {Lightning, 4}, {JourneyDice, 9}}, "$7.99"),
    journeyBoost<kExtraCoins>(42, {{RainbowBall, 5}, {ExtraFiveMoves, 5}, {ThreeBoosters, 5}, {JourneyDice, 15}},
                              "$11.99"),
    journeyBoost<kGoldenDice>(43, {{ExtraBubble, 2}, {ExtraFiveMoves, 2}, {JourneyDice, 6}}, "$3.99"),
    journeyBoost<kGoldenDice>(44, {{RainbowBall, 3}, {Lightning, 3}, {JourneyDice, 12}}, "$7.99"),
    journeyBoost<kGoldenDice>(45, {{RainbowBall, 5}, {ExtraFiveMoves, 4}, {Lightning, 8}, {JourneyDice, 20}}, "$11.99"),
    puzzleDice(37, 3, {{Coins, 20000}, {ExtraFiveMoves, 2}}, "$3.99"),
    puzzleDice(38, 6, {{Coins, 40000}, {RainbowBall, 5}}, "$7.99"),
    puzzleDice(39, 10, {{Coins, 80000}, {RainbowBall, 5}, {BlueBall, 10}}, "$11.99"),
    {.product = LayerJollyBracket::kProduct,
     .price = "$4.99",
     .shown = leapPackShown,
     .forSale = LayerJollyBracket::forSale,
     .boost = leapPackBought,
     .thank = thankForLeapPack,
     .flies = true,
     .period = periodOf<LayerJollyBracket>},
    homePack<LayerDecorateRoll>(73, {{Coins, 30000}, {DecorateHomeTicket, 5}, {ExtraFiveMoves, 2}}, "$4.99"),
    roomsTickets(74, {{ExtraFiveMoves, 2}, {DecorateHomeTicket, 5}, {Coins, 30000}}, "$3.99"),
    roomsTickets(75, {{Lightning, 2}, {RainbowBall, 1}, {DecorateHomeTicket, 6}, {Coins, 50000}}, "$5.99"),
    roomsTickets(76, {{RainbowBall, 1}, {ExtraFiveMoves, 2}, {DecorateHomeTicket, 10}, {Coins, 80000}}, "$8.99"),
    roomsTickets(77, {{ExtraFiveMoves, 4}, {Lightning, 2}, {RainbowBall, 2}, {DecorateHomeTicket, 21}, {Coins, 160000}},
                 "$16.99"),
    flashSale(48, "$12.99", {{RainbowBall, 1}, {ExtraFiveMoves, 1}, {BlueBall, 5}, {LivesRefill, 1}, {Coins, 182000}}),
    flashSale(50, "$5.99", {{BlueBall, 5}, {Glowworm, 4}, {ExtraFiveMoves, 4}, {Coins, 60000}}),
    flashSale(51, "$11.99", {{ExtraBubble, 10}, {ExtraFiveMoves, 6}, {RainbowBall, 2}, {Coins, 150000}}),
    flashSale(52, "$19.99", {{Lightning, 10}, {ExtraFiveMoves, 10}, {RainbowBall, 9}, {Coins, 345000}}),
    flashSale(53, "$29.99",
              {{BlueBall, 5},
               {Glowworm, 4},
               {ExtraFiveMoves, 20},
               {ExtraBubble, 10},
               {RainbowBall, 11},
               {Lightning, 10},
               {Coins, 555000}}),
    stageTickets(26, {{MagicPairTicket, 75}, {Coins, 20000}, {ExtraFiveMoves, 3}}, "$3.99"),
    stageTickets(27, {{MagicPairTicket, 150}, {Coins, 30000}, {RainbowBall, 4}}, "$7.99"),
    stageTickets(28, {{MagicPairTicket, 240}, {Coins, 40000}, {RainbowBall, 6}}, "$11.99"),
    {.product = 78,
     .goods = {{PandaBingoTicket, 60}},
     .price = "$0.99",
     .forSale = [] { return runs<LayerPrimaryBingo>() && LayerPrimaryBingo::dailyPackWaits(); },
     .boost = brings<LayerPrimaryBingo::dailyPackBought>,
     .thank = thankFor<bingoBought>,
     .period = periodOf<LayerPrimaryBingo>},
    bingoTickets(79, {{PandaBingoTicket, 100}, {Coins, 15000}, {ExtraFiveMoves, 2}}, "$3.99"),
    bingoTickets(80, {{PandaBingoTicket, 240}, {Coins, 60000}, {RainbowBall, 6}, {BlueBall, 6}}, "$9.99"),
    deal<LayerPrimaryBingo, LayerPrimaryBingo::deals, LayerPrimaryBingo::kDealProduct>(
        "$6.99", [](Node& scene, const Purchase& bought) { thank<CoinsBought>(scene, bought, bought.sale); }),
    {.product = 82,
     .goods = {{Coins, 24000}, {OpenBoxTicket, 32}, {ExtraFiveMoves, 4}, {BlueBall, 4}},
     .price = "$3.99",
     .forSale = runs<LayerOpenModem>,
     .thank = thankFor<boxTicketsBought>},
    boxPass(BoxPass::kFirst, "$2.99"),
    boxPass(BoxPass::kSecond, "$4.99"),
    vip<RetellAdventurePass>(RetellAdventurePass::kFirstVip, "$4.99", RetellAdventurePass::period),
    vip<RetellAdventurePass>(RetellAdventurePass::kSecondVip, "$9.99", RetellAdventurePass::period),
    {.product = 89,
     .goods = {{MonopolyDice, 5}, {ExtraFiveMoves, 5}, {BlueBall, 9}},
     .price = "$3.99",
     .thank = townDiceBought},
    {.product = 90,
     .goods = {{MonopolyDice, 9}, {RainbowBall, 8}, {Lightning, 9}},
     .price = "$7.99",
     .thank = townDiceBought},
    {.product = 91,
     .goods = {{MonopolyDice, 15}, {RainbowBall, 10}, {ExtraFiveMoves, 10}, {ThreeBoosters, 10}},
     .price = "$11.99",
     .thank = townDiceBought},
    {.product = 95,
     .goods = {{RainbowBall, 2}, {MagicBall, 2}, {BlueBall, 2}, {BirdBall, 2}, {Coins, 15000}},
     .price = "$3.99",
     .forSale = [] { return !win_streak::offerBought(); },
     .boost = brings<win_streak::offerIsBought>,
     .thank = [](Node& scene, const Purchase& bought) { thank<LayerBestCliOne_to_oneComplete>(scene, bought); },
     .period = today},
    {.product = PearlRoad::kProduct,
     .price = "$9.99",
     .shown = PearlRoad::shown,
     .forSale = [] { return !PearlRoad::golden(); },
     .boost = brings<PearlRoad::buyGolden>,
     .thank =
         [](Node& scene, const Purchase& bought) {
             // The screen is closed before its thanks are handed over. As thanks() is called after
             // close(), it must not count on the screen still being open.
             LayerMergeRestaurantBossTag::close();
             thank<EventNotice>(scene, bought, LayerMergeRestaurantBossTag::thanks());
         },
     .period = PearlRoad::period,
     .kind = Pack::Pass},
    {.product = 97, .goods = {{MergeRubies, 30}}, .price = "$2.99", .thank = mergeBought},
    {.product = 98, .goods = {{MergeRubies, 65}}, .price = "$5.99", .thank = mergeBought},
    {.product = 99, .goods = {{MergeRubies, 160}}, .price = "$12.99", .thank = mergeBought},
};

}  // namespace

std::span<const Pack> packs() { return kPacks; }

// Takes the general page made from the goods alone, whatever event the pack belonged to. Nothing
// of the pack's own .thank is used, so what a pack does there, such as telling FlashSale, doesn't
// happen on this path.
void thankLate(Node& scene, const Purchase& bought) { thank<EventNotice>(scene, bought, paidLate(bought.sale.goods)); }
