// The panels of events after a won level, with events of the test.
#include "game/level_flow/event_panels.h"

#include "engine/files.h"
#include "engine/stage.h"
#include "host/desktop/screen_door.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(EventPanels, StackAndTakeThePlaceOfOlderOnes) {
    static int tickets;
    static bool runs;
    constexpr auto owned = [] { return tickets; };
    constexpr auto panel = [](int before, int after) {
        auto made = std::make_unique<Node>();
        made->setTag(10 * before + after);
        return made;
    };
    static const WonEvent rows[] = {
        {1, "shells", owned, [] { return tickets < 3 && ++tickets > 0; }, panel},
        {2, "magic", owned, [] { return ++tickets > 0; }, nullptr},
        {3, "town", owned, [] { return runs; }, panel},
        {4, "boxes", owned, [] { return ++tickets > 0; }, panel},
    };
    files::setRoot(CONTENT_FOLDER);
    host::newPlayer(1440);
    Node& won = *stage::scene()->make<Node>();
    tickets = 1;
    runs = true;
    MillionTopEf(creditEvents(rows), won);
    EXPECT_EQ(won.child("shells")->tag(), 12);
    EXPECT_EQ(won.child("shells")->position(), Vec2(360, 1361));
    EXPECT_EQ(won.child("town")->position(), Vec2(360, 1251));
    EXPECT_EQ(won.child("boxes")->position(), Vec2(360, 1141));
    for (int i = 0; i < 180; ++i) stage::step();
    EXPECT_EQ(won.children().size(), 3u) << "the sparks have gone";

    runs = false;  // and there are enough shells
    const auto gains = creditEvents(rows);
    EXPECT_EQ(gains.size(), 2u);
    MillionTopEf(gains, won);
    EXPECT_EQ(won.child("boxes")->tag(), 56);
    EXPECT_EQ(won.child("boxes")->position(), Vec2(360, 1361));
    stage::clear();
}
