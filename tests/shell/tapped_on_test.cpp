// Somebody taps on and on where it costs something, on any screen, also while a lesson points there. He is heard soon:
// who thinks that the game hangs does not rest, he taps faster.
#include "engine/files.h"
#include "engine/meant.h"
#include "engine/settings.h"
#include "game/dice_events/dash_rules.h"
#include "game/dice_events/journey_rules.h"
#include "game/dice_events/puzzle_rules.h"
#include "game/dice_events/town_rules.h"
#include "game/economy/coins.h"
#include "game/economy/stars.h"
#include "game/events/way_to_map.h"
#include "game/farm/farm_data.h"
#include "game/lessons/guide_overlay.h"
#include "game/maze_bingo/maze_rules.h"
#include "game/shell/free_hand.h"
#include "game/shell/java_bridge.h"
#include "game/shell/popup.h"
#include "game/shell/values.h"
#include "host/desktop/hands.h"
#include "host/desktop/screen_door.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <string>
#include <vector>

using namespace engine;

namespace {

constexpr int kSecond = 60, kSoon = 20;  // steps

void steps(int count) {
    while (count-- > 0) stage::step();
}

void open(const host::ScreenView& view) {
    host::newPlayer(1280);
    openScreen(view);
    steps(kSecond);
}

// Whether a finger is refused that comes as soon as something has changed.
bool costs(Vec2 at) {
    touch::holdBack();
    touch::tap(at);
    return touch::hasRefused();
}

// Whether one of the next fingers is heard, which go on at this pace.
bool hears(Vec2 at, int pace) {
    constexpr int patience = 3 * kSecond;
    for (int waited = pace; waited <= patience; waited += pace) {
        steps(pace);
        touch::tap(at);
        if (!touch::hasRefused()) return true;
    }
    return false;
}

void pointAt(Vec2 at) {
    const auto popUps = openPopUps(*stage::scene());
    Node* target = (popUps.empty() ? stage::scene() : popUps.back().get())->make<Node>();
    target->setPosition(target->parent()->toLocal(at));
    EXPECT_TRUE(stage::scene()->add(ThatGuideSinger::create(), 1)->tryShow({.lines = 0}, {target}));
}

struct Place {
    Vec2 at;
    std::string kind;  // without its number
};

// All buttons, and the first place beside them that costs: boxes, shots and what stands on the land are no buttons.
std::vector<Place> placesOn(const host::ScreenView& view) {
    open(view);
    const std::vector<Node*> buttons = host::buttonsInReach();
    std::vector<Place> places;
    for (const Node* button : buttons) {
        places.push_back({host::middleOf(*button), view.screen.screen + " " + button->name()});
        std::erase_if(places.back().kind, [](char c) { return c >= '0' && c <= '9'; });
    }
    constexpr int apart = 90;
    for (int place = 0; place < 8 * 14; ++place) {
        const Vec2 at{(place % 8 + 0.5f) * apart, (place / 8 + 0.5f) * apart};
        if (std::ranges::any_of(buttons, [at](const Node* button) { return button->hit(at); }) || !costs(at)) continue;
        places.push_back({at, view.screen.screen + " beside"});
        break;
    }
    return places;
}

// A button, as soon as it is there. Until then he taps at this pace, if there is one.
Node* waitFor(std::string_view button, int pace = 0) {
    constexpr int patience = 60 * kSecond;
    for (int waited = 0; waited < patience; ++waited) {
        Node* node = stage::scene()->find(button);
        if (node && node->visibleInTree()) return node;
        if (pace > 0 && waited % pace == 0) touch::tap({360, 640});
        steps(1);
    }
    return nullptr;
}

}  // namespace

TEST(WhatCosts, HearsWhoTapsOn) {
    files::setRoot(CONTENT_FOLDER);
    std::set<std::string> heard;  // one of a kind is enough
    for (const host::ScreenView& view : host::screenViews())
        for (const auto& [at, kind] : placesOn(view)) {
            if (heard.contains(kind)) continue;
            open(view);
            if (!costs(at)) continue;
            heard.insert(kind);
            for (int pace : {9, 14, 19, 26, 30, 36, 72})
                for (bool taught : {false, true}) {
                    open(view);
                    if (taught) pointAt(at);
                    EXPECT_TRUE(costs(at) && hears(at, pace))
                        << kind << " every " << pace << " steps" << (taught ? ", in a lesson" : "");
                }
        }
    EXPECT_GT(heard.size(), 80U) << "what costs is no longer found";
    stage::clear();
}

// What comes below a finger that taps on, or that has waited and comes a moment too late: what it would give up is
// still his, and it does not lead him away.
TEST(WhatGivesUp, IsSeenFirst) {
    files::setRoot(CONTENT_FOLDER);
    const auto nothing = [] {};
    const auto storesAll = [] {
        for (FarmProductType product = 0; product < kProducts; ++product)
            WineDataCladsds::PathBarnItemCount(product, 300);
    };
    const auto rich = [] {
        ItemCoinsWrite_only::changeModeling(90000);
        setDefaultCent("merge_buy_item_guide", 1);
    };
    constexpr const char *storage = "storage/icon/button", *leaves = "LayerMergeStorage/panel/board/close";
    constexpr const char *play = "no_dice/panel/play", *none = "activities_config";
    const struct {
        const char* screen;
        void (*prepare)();
        std::vector<const char*> way;  // what he taps before, a second apart
        const char *comes, *kept;      // a button, and where that is stored which it would change
        void (*brings)() = nullptr;    // in place of a tap: what makes it come, as his last die does
    } cases[] = {
        {"merge/played", nothing, {storage, leaves}, "plate/sell", "merge_plate"},
        {"merge/for_sale", rich, {storage, leaves}, "plate/buy", "merge_bubbles"},
        {"merge_orders/three", nothing, {}, "order0/deliver", "merge_plate"},
        {"merge_order_panel/four", nothing, {"order1/deliver"}, "order1/deliver", "merge_plate2"},
        {"merge/played", nothing, {"build/button"}, "row/3_7/button", "merge_plate"},
        {"merge_store/sale", rich, {"chest/buy"}, "chest/buy", "merge_config"},
        {"ruby_market/new", nothing, {"footer/renew"}, "footer/renew", "merge_config"},
        {"snow_slide/new", nothing, {"ready/start"}, "ready/next", "snowman_rider_config"},
        {"maze_garden/under_way",
         [] {
             LayerHotelMaze::stand(2, 1, {5, 9}, {4, 9});
         },
         {"gate"},
         "go_on",
         "panda_maze_config"},
        {"orders/one_ready", storesAll, {"order1/deliver"}, "order1/deliver", "farm_config"},
        {"inbox/one", nothing, {"claim"}, "delete", "inbox_mails"},
        {"journey/on_the_way", nothing, {}, play, none, [] { JourneyRules::CloseDice(-7); }},
        {"town/may_roll", nothing, {}, play, none, [] { TownRules::reef_nationalPlus(-5); }},
        {"dream_dash/first", nothing, {}, play, none, [] { DashRules::reef_nationalPlus(-6); }},
        {"puzzle_dice/harbour", nothing, {}, "table/play", none, [] { CornerJigsawSubquery::CloseDice(-5); }},
    };
    for (const auto& one : cases)
        for (const int taps : {3, 1}) {
            SCOPED_TRACE(testing::Message() << one.screen << ", taps: " << taps);
            host::newPlayer(1280);
            from_shell::videoStatus(0);
            host::quietEvents();
            ClassroomStarProgress::starsCount = 0;
            stage::replace(WayToMap::createScene());
            host::ScreenView view = *host::findScreen(one.screen);
            view.state.prepare = [before = view.state.prepare, &one] {
                if (before) before();
                one.prepare();
            };
            openScreen(view);
            for (const char* button : one.way) {
                const Node* there = waitFor(button);
                ASSERT_TRUE(there) << button;
                steps(kSecond);
                touch::tap(host::middleOf(*there));
            }
            if (one.brings) steps(kSecond), one.brings();
            const Handle<Node> button = waitFor(one.comes, taps > 1 ? kSoon : 0);
            ASSERT_TRUE(button);
            const std::string kept = settings::getString(one.kept);
            for (int tap = 0; tap < taps; ++tap) {
                steps(kSoon);
                if (button) touch::tap(host::middleOf(*button.get()));
            }
            EXPECT_EQ(settings::getString(one.kept), kept);
            EXPECT_FALSE(isOpen("LayerPlayLevel"));
        }
    stage::clear();
}
