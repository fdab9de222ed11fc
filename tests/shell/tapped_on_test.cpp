// Somebody taps on and on where it costs something, on any screen, also while a lesson points there. He is heard soon:
// who thinks that the game hangs does not rest, he taps faster.
#include "engine/files.h"
#include "engine/meant.h"
#include "game/lessons/guide_overlay.h"
#include "game/shell/free_hand.h"
#include "host/desktop/hands.h"
#include "host/desktop/screen_door.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <string>
#include <vector>

using namespace engine;

namespace {

constexpr int kSecond = 60;  // steps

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
