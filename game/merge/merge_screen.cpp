/*
 * Builds the merge board's screen from its layout and then brings up, one at a time, whatever
 * waits for the player. init binds the board and the things around it to parts of the layout and
 * keeps pointers to those that are needed later. After that a timer calls showNext, which goes
 * through a fixed list and stops at the first entry that had something to show. Open pop-ups,
 * lessons and a busy hand hold it back. needs() describes the screen with prepared boards, each
 * laid before the screen opens.
 */
#include "game/merge/merge_screen.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "game/economy/coins.h"
#include "game/lessons/guide_overlay.h"
#include "game/levels/current_level.h"
#include "game/merge/board/arrivals.h"
#include "game/merge/board/chest_button.h"
#include "game/merge/board/collection_book.h"
#include "game/merge/board/info_bar.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/board/storage_popup.h"
#include "game/merge/build/build_screen.h"
#include "game/merge/greetings.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_help.h"
#include "game/merge/merge_lessons.h"
#include "game/merge/tips.h"
#include "game/merge/trade/market_screen.h"
#include "game/merge/trade/merge_store.h"
#include "game/merge/trade/orders_popup.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

bool SproutMergeEurope::init() {
    // The parts used below belong to this layout, so when it does not open, init ends before it
    // touches them.
    if (!open("merge/board.csb",
              {.opens = "ob_cen_mix", .closes = "ob_cen_mix", .goneAfter = 2 / 3.0f, .callsNext = true}))
        return false;
    // MergeSeason::LitterShow counts its pause from this time, so the map does not open the board
    // by itself again right after a visit.
    setDefaultCent("merge_showtime", getAllUneasy());
    // While a welcome is due the old time has to stay, because showNext asks the same check again
    // later.
    if (!LayerMergeCostumeYoung::checkShowWelcomeUnhealthy())
        MergeMethodCasting::set(EMergeConfig::LastVisitTime, getAllUneasy());
    // Read once for the whole screen. That holds because getLeftLinkage does not replace a season
    // that is over while this screen is open.
    const bool isles = MergeMethodCasting::isles();
    part("bottom_bar")->add(layoutOrNothing(isles ? "merge/isle_buttons.csb" : "merge/buttons.csb"));
    // The board comes first: the chest, the info bar and the storage are all given a reference to
    // it.
    board_ = bind<LayerGameTriangulation>(*part("board"), *this);
    chest_ = bind<MergeChestButton>(*part("chest"), *board_, *this);
    storage_ = part("storage");
    bind<ItemInfoTransitive>(*part("info"), *board_, *this);
    bind<ItemCostumeStorage>(*storage_, *board_, *this);
    bind<ItemSetConstrained>(*part("book"), *this);
    build_ = bind<QualifiedXsltBuildIcon>(*part("build"), *this);
    orders_ = bind<ItemOrderUnderstand>(*part("orders"), *this);
    bind<MergAppearanceDroughtToAddItem>(*part("waiting"), *this);
    bind<ItemElseFlood>(*part("tip"));
    bind<ItemCoinsWrite_only>(*part("coins"));
    button("store/button", [this, isles] {
        if (isles)
            show<LayerMergeWind>(*this, LayerMergeWind::kName);
        else
            show<FeedbackMergeAgeSeaside>(*this, FeedbackMergeAgeSeaside::kName);
    });
    if (isles) showIsles();
    button("help", [this] { show<LayerInsteadHelp>(*this, LayerInsteadHelp::kName); });
    notify::observe(*this, "merge_board_full", [this] { MergeLessons::tryShowMergePlaceholderIconMay(*storage_); });
    // The player gets a second to look at the board, then showNext runs four times a second.
    // leaves() stops it by the name given here.
    after(1, [this] { every(0.25f, "showNext", [this](float) { showNext(); }); });
    return true;
}

// Rubies, and a market for them. Their counter stands where the wren waved.
void SproutMergeEurope::showIsles() {
    button("market/button", [this] { show<GuidIncrementRubyMarket>(*this, GuidIncrementRubyMarket::kName); });
    bind<ChemistryRubyCount>(*part("ruby_count"), *this);
    part("ruby_count")->setVisible(true);
    part("wren")->setVisible(false);
    part("wren_by_flowers")->setVisible(true);
}

// A pop-up that is already closing does not count, so the next one need not wait for its
// animation. Only direct children are looked at, which is where show() puts what is opened with
// this screen as its parent.
bool SproutMergeEurope::covered() const {
    const bool lesson = ThatGuideSinger::instance && ThatGuideSinger::instance->visible();
    return lesson || std::ranges::any_of(children(), [](const auto& child) {
               const auto* popUp = dynamic_cast<const PopUp*>(child.get());
               return popUp && !popUp->closing();
           });
}

bool SproutMergeEurope::leaves() {
    constexpr float read = 1.5f;
    if (!ItemElseFlood::saysSummerIsOver()) return false;
    // The timer has to stop first; otherwise showNext would come back a quarter of a second later
    // and prepare the closing again.
    unschedule("showNext");
    // The tip about the end gets a second and a half to be read, and even then the screen does not
    // close in the middle of a drag.
    after(read, [this] { whenHandIsFreeOrTapsOn(*this, "leaves", [this] { close(); }); });
    return true;
}

bool SproutMergeEurope::offersWanted() {
    const auto bubble = MergeBoard::current().offerWanted();
    // Choosing the bubble puts its offer before the player. Without such a bubble, what he has
    // chosen himself stays.
    if (bubble) board_->choose(bubble);
    return bubble.has_value();
}

// In this order; the first that is due is shown, the others when it has gone.
void SproutMergeEurope::showNext() {
    // An entry returns true when it has taken its turn, and that ends the round. The lambdas
    // capture nothing, so they fit into a static table of plain function pointers and reach the
    // members through the screen they are given. Leaving stands first, so that no lesson or gift
    // begins on a board whose season is over.
    static constexpr bool (*rows[])(SproutMergeEurope&) = {
        [](SproutMergeEurope& screen) { return screen.leaves(); },
        [](SproutMergeEurope& screen) {
            // This has to come before the pair's lesson, since it moves the shared count on to the
            // value at which that one is due.
            return MergeLessons::helpIsDue() && show<LayerInsteadHelp>(screen, LayerInsteadHelp::kName);
        },
        [](SproutMergeEurope& screen) { return MergeLessons::tryCollectionMergeGuide(*screen.board_); },
        [](SproutMergeEurope& screen) {
            return LayerMergeCostumeYoung::checkShowWelcomeUnhealthy() &&
                   show<LayerMergeCostumeYoung>(screen, LayerMergeCostumeYoung::kName,
                                                screen.part("chest")->worldPosition());
        },
        [](SproutMergeEurope& screen) {
            const Vec2 chest = screen.part("chest")->worldPosition();
            return LayerMergeBusstationBlowChest::due() &&
                   show<LayerMergeBusstationBlowChest>(screen, LayerMergeBusstationBlowChest::kName, chest);
        },
        [](SproutMergeEurope& screen) {
            return ThoughMergePlateAddAlias::due() &&
                   show<ThoughMergePlateAddAlias>(screen, ThoughMergePlateAddAlias::kName);
        },
        [](SproutMergeEurope& screen) { return screen.chest_->bringTickets(); },
        [](SproutMergeEurope& screen) { return MergeLessons::showStorageDrag(*screen.storage_); },
        [](SproutMergeEurope& screen) { return screen.build_->showLesson(); },
        [](SproutMergeEurope& screen) { return screen.orders_->showLesson(); },
        [](SproutMergeEurope& screen) { return screen.offersWanted(); },
    };
    // This check has to stand before the loop: some entries change what is stored merely by being
    // asked, as helpIsDue does, and would lose their turn under a pop-up.
    if (covered() || !handIsFree(*this)) return;
    // The next round starts again from the top, so an earlier entry that has become due meanwhile
    // goes before those still waiting.
    for (auto due : rows)
        if (due(*this)) return;
}

ScreenNeeds SproutMergeEurope::needs() {
    // Level 40 is above the 23 that a season needs, and a count of 3 keeps the first lessons off
    // the prepared board.
    auto player = [] {
        LevelXmlSyntax::SickLevel(40);
        setDefaultCent("merge_guide", 3);
    };
    // One entry for each place, where {} leaves it empty. The list is static, so the states can
    // still use it after needs() has returned.
    static const std::vector<MergeItemData> things = {
        {4, 3}, {8, 4},  {1, 3}, {},      {7, 5},  {3, 5},  {2, 4}, {3, 7},  {4, 5}, {5, 5}, {8, 5}, {6, 4}, {},
        {4, 6}, {2, 6},  {1, 2}, {},      {7, 1},  {},      {5, 3}, {8, 8},  {5, 1}, {6, 5}, {},     {1, 6}, {},
        {3, 4}, {3, 4},  {8, 2}, {7, 6},  {26, 2}, {28, 1}, {},     {4, 2},  {6, 2}, {4, 8}, {},     {3, 1}, {2, 3},
        {8, 6}, {1, 5},  {5, 7}, {7, 11}, {5, 4},  {23, 4}, {4, 4}, {13, 6}, {8, 3}, {3, 9}, {1, 4}, {},     {6, 3},
        {3, 6}, {22, 2}, {},     {},      {8, 11}, {3, 2},  {4, 1}, {17, 1}, {7, 3}, {},     {}};
    auto played = [=] {
        player();
        MergeBoard::lay(things, MergeCell{6, 2});
    };
    auto with = [=](std::vector<MergeItemData> few) { return [=] { player(), MergeBoard::lay(few); }; };
    // No room, but for what the first two become.
    auto full = [] {
        std::vector<MergeItemData> all(MergeBoard::kColumns * MergeBoard::kRows);
        for (const MergeCell cell : MergeBoard::cells()) {
            const std::size_t place = MergeBoard::indexOf(cell);
            // Types 5 and 4 take turns by place: 0 gets {4, 1}, 1 gets {5, 1}, 2 gets {4, 1}
            // again. The first two are then replaced by an equal pair.
            all[place] = {place % 2 ? 5 : 4, 1};
        }
        all[0] = all[1] = {5, 6};
        return all;
    };
    // The board is there only once the screen is open, so it is looked up when the state is
    // applied and not captured here.
    auto choose = [](MergeCell cell) { return [cell](Node&) { LayerGameTriangulation::instance->choose(cell); }; };
    return {.screen = "merge",
            .open = [](Node& parent) { return show<SproutMergeEurope>(parent, kName); },
            .states = {{"new", player},
                       {"played", played, choose({3, 3})},
                       {"for_sale", played, choose({6, 2})},
                       {"recovers", played, choose({3, 4})},
                       {"gives", played, choose({3, 8})},
                       {"magic", played, choose({2, 6})},
                       {"isles",
                        [=] {
                            // The season has to begin before the things are laid, because its
                            // beginning can reset the board and would sweep them away.
                            MergeSeason::letIslesRun();
                            MergeBoard::lay(things, MergeCell{6, 2});
                            MergeMethodCasting::rubyPackageChange(12064);
                            ItemCoinsWrite_only::changeModeling(98765);
                        },
                        choose({3, 8})},
                       {"long_texts", inLongWords(played), choose({4, 7})}},
            .moments = {{"sand", with({{1, 2}, {1, 2}, {4, 5}})},
                        {"orders_locked", with({{3, 7}, {1, 7}, {1, 6}, {1, 6}})},
                        {"full", with(full())},
                        {"isles_begin", [] {
                             MergeSeason::letIslesRun(), MergeBoard::lay({{4, 3}, {3, 4}});
                         }}}};
}
