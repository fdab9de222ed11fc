/*
 * Keeps the merge board's lessons as constant steps and shows them on the nodes that the screens
 * hand in. Steps that follow each other share one stored progress, and their due values put them
 * in order. The functions pass a step to tryShowLesson, and where the text or the hand depends on
 * the place of a thing they first change a copy. They can be called again and again: the answer is
 * true only when something came of it.
 */
#include "game/merge/merge_lessons.h"

#include "engine/settings.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_season.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

// The progress constants below use these same names, so a key that is renamed here has to be
// renamed there too.
const settings::Keys stored{{"merge_guide", 0},
                            {"merge_storage_guide", 0},
                            {"merge_buy_item_guide", 0},
                            {"merge_build_guide", 0},
                            {"merge_order_guide", 0}};

// This count leads through three things: the map icon's lesson, the help at 1, and the pair to
// merge at 2. The prepared states of the merge screen set it to 3, which is past all of them.
constexpr GuideStep::Progress kFirst{"merge_guide"};
constexpr GuideStep::Progress kStorage{"merge_storage_guide"};
constexpr GuideStep::Progress kOffer{"merge_buy_item_guide"};
constexpr GuideStep::Progress kBuild{"merge_build_guide"};
constexpr GuideStep::Progress kOrders{"merge_order_guide"};

constexpr GuideStep kMapIcon{
    .progress = &kFirst, .says = "merge_icon_lesson", .bubbleY = 570, .handTurn = 90, .hand = {76, 0}};
constexpr GuideStep kPair{.progress = &kFirst,
                          .due = 2,
                          .says = "merge_first_lesson",
                          .bubbleY = 560,
                          .hand = {6, -20},
                          .tap = GuideStep::EndsAnywhere};
constexpr GuideStep kBubble{.progress = &kOffer,
                            .says = "merge_offer_lesson",
                            .lines = 3,
                            .bubbleY = 720,
                            .hasHand = false,
                            .tap = GuideStep::EndsAnywhere};
constexpr GuideStep kNoRoom{.progress = &kStorage,
                            .says = "merge_storage_lesson",
                            .bubbleY = 500,
                            .hand = {0, 70},
                            .tap = GuideStep::EndsAnywhere};
constexpr GuideStep kPutAway{.progress = &kStorage,
                             .due = 1,
                             .says = "merge_storage_drag",
                             .bubbleY = 800,
                             .hand = {60, 330},
                             .drag = {-60, -270},
                             .tap = GuideStep::EndsAnywhere};
constexpr GuideStep kBuildIcon{.progress = &kBuild, .says = "merge_build_icon_lesson", .bubbleY = 520, .hand = {0, 70}};
constexpr GuideStep kBuildItem{
    .progress = &kBuild, .due = 1, .says = "merge_build_item_lesson", .bubbleY = 600, .hand = {0, 70}};
constexpr GuideStep kBuildPlate{.progress = &kBuild,
                                .due = 2,
                                .says = "merge_build_plate_lesson",
                                .bubbleY = 680,
                                .hasHand = false,
                                .tap = GuideStep::EndsAnywhere};
constexpr GuideStep kOrdersIcon{
    .progress = &kOrders, .says = "merge_orders_icon_lesson", .bubbleY = 480, .hand = {0, 70}};
constexpr GuideStep kOrder{.progress = &kOrders,
                           .due = 1,
                           .says = "merge_order_lesson",
                           .bubbleY = 400,
                           .hasHand = false,
                           .tap = GuideStep::EndsAnywhere};
// Shares its progress with kOrder, which is due at 1, so the two explain an order one after the
// other.
constexpr GuideStep kOrderStays{.progress = &kOrders,
                                .due = 2,
                                .says = "merge_order_lesson_again",
                                .lines = 3,
                                .bubbleY = 400,
                                .hasHand = false,
                                .tap = GuideStep::EndsAnywhere};
// Without a progress nothing is stored for this step, so it can come again with the next gift.
constexpr GuideStep kWelcomeBack{
    .says = "merge:welcome_back_lesson", .bubbleY = 360, .hasHand = false, .reach = {100, 100}};

// The market's progress lies in a slot of the merge board's own record, not under a settings key,
// so it is read and written through these two functions.
constexpr GuideStep::Progress kMarket{[] { return MergeMethodCasting::get(EMergeConfig::MarketLesson); },
                                      [](int step) { MergeMethodCasting::set(EMergeConfig::MarketLesson, step); }};
constexpr GuideStep kMarketStalls{.progress = &kMarket,
                                  .says = "merge:market_lesson",
                                  .bubbleY = 1010,
                                  .hasHand = false,
                                  .tap = GuideStep::EndsAnywhere};
constexpr GuideStep kMarketGift{
    .progress = &kMarket, .due = 1, .says = "merge:market_free_lesson", .bubbleY = 560, .hand = {0, 60}};

}  // namespace

// The season is asked first, so the icon is not explained while no board can be played.
bool MergeLessons::tryShowSolveDelegationGuide(Node& mapIcon) {
    return MergeSeason::getLeftLinkage() > 0 && tryShowLesson(kMapIcon, {&mapIcon});
}

// Stands between the icon's lesson and the pair's. The count moves from 1 to 2 before the answer
// is given, so true comes once, and the caller has to show the help right then.
bool MergeLessons::helpIsDue() {
    if (kFirst.get() != 1) return false;
    kFirst.set(2);
    return true;
}

// A new board has a pair of flowers at this place; it may be gone by now.
bool MergeLessons::tryCollectionMergeGuide(LayerGameTriangulation& board) {
    const auto pairs = MergeBoard::current().pairs();
    // Without this, pairs.front() below would read from an empty list.
    if (pairs.empty()) return false;
    std::pair<MergeCell, MergeCell> pair{{5, 1}, {6, 1}};
    // The usual pair is kept while its two things still fit together; otherwise the first pair
    // found on the board takes its place.
    if (!MergeBoard::current().fits(pair.first, pair.second)) pair = pairs.front();
    GuideStep step = kPair;
    // The hand's way is the difference between the two places, so it points from the first thing
    // to the second wherever they lie.
    step.drag = board.getPos(pair.second) - board.getPos(pair.first);
    return tryShowLesson(step, {&board.thing(pair.first), &board.thing(pair.second)});
}

bool MergeLessons::tryInlineMergeProjectItemGuide(Node& offer, Node& price) {
    GuideStep step = kBubble;
    // The text usually stands at 720, too near to an offer that lies above 640, so it moves to 260
    // for those. At exactly 640 it stays.
    if (offer.worldPosition().y > 640) step.bubbleY = 260;
    return tryShowLesson(step, {&offer, &price});
}

bool MergeLessons::tryShowMergePlaceholderIconMay(Node& storage) { return tryShowLesson(kNoRoom, {&storage}); }
bool MergeLessons::showStorageDrag(Node& storage) { return tryShowLesson(kPutAway, {&storage}); }

bool MergeLessons::tryShowKd_treesBuildCake(Node& buildIcon) { return tryShowLesson(kBuildIcon, {&buildIcon}); }
bool MergeLessons::LifeboatShowMergeBuildHorseGuide(Node& item) {
    constexpr int low = 400, below = 330;
    GuideStep step = kBuildItem;
    const int y = static_cast<int>(item.worldPosition().y);
    // Keeps the text 330 below an item that lies above 400: one at 500 gets its text at 170. An
    // item at 400 or less leaves it at the step's own 600.
    if (y > low) step.bubbleY = y - below;
    return tryShowLesson(step, {&item});
}
bool MergeLessons::tryShowHeaderBuildTopGuide(Node& plate) { return tryShowLesson(kBuildPlate, {&plate}); }
bool MergeLessons::tryAdlMergeOrderIconMixup(Node& ordersIcon) { return tryShowLesson(kOrdersIcon, {&ordersIcon}); }
bool MergeLessons::PrecedenceShowMergeOrderItemCold(Node& order) {
    // The second step is tried only when the first was not shown, so one call shows one step at
    // most.
    return tryShowLesson(kOrder, {&order}) || tryShowLesson(kOrderStays, {&order});
}
bool MergeLessons::MeetPoolMergeWelcomeBackGuide(Node& gift) { return tryShowLesson(kWelcomeBack, {&gift}); }
bool MergeLessons::TeaShowKnapsackRubyStoreGuide0(const ThatGuideSinger::Targets& stalls) {
    return tryShowLesson(kMarketStalls, stalls);
}
bool MergeLessons::tryShowMarkRubyStoreInvariants(Node& free) { return tryShowLesson(kMarketGift, {&free}); }
