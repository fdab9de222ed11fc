// What a won level brings to events, and the panels that show it, with events of the test.
#include "game/events/event_panels.h"

#include "engine/files.h"
#include "engine/label.h"
#include "engine/widgets.h"
#include "host/desktop/screen_door.h"
#include "tests/player_hands.h"

using namespace engine;

namespace {

constexpr char kLook[] = "boxes/won_panel.csb";

// Panels are hung under one node of the scene, which the tests use again for several wins in a
// row; it goes when the stage is cleared.
class EventPanels : public testing::Test {
protected:
    EventPanels() {
        files::setRoot(CONTENT_FOLDER);
        host::newPlayer(1440);
        won = stage::scene()->make<Node>();
    }
    ~EventPanels() override { stage::clear(); }

    std::string label(std::string_view path) { return won->as<Label>(path)->text(); }

    Node* won;
};

}  // namespace

// Crediting and showing are separate: a row whose credit returns false gets no panel, and magic is
// credited but has no look to show. From 1 ticket, shells, magic and boxes each add one, which
// makes 4, and town shows without adding.
TEST_F(EventPanels, StackAndTakeThePlaceOfOlderOnes) {
    static int tickets;
    static bool runs;
    constexpr auto owned = [] { return Plays{tickets / 10, tickets % 10, 10}; };
    static const WonEvent rows[] = {
        {1, "shells", [] { return tickets < 3 && ++tickets > 0; }, owned, kLook},
        {2, "magic", [] { return ++tickets > 0; }},
        {3, "town", [] { return runs; }, owned, kLook},
        {4, "boxes", [] { return ++tickets > 0; }, owned, kLook},
    };
    tickets = 1;
    runs = true;
    EXPECT_EQ(MillionTopEf(creditEvents(rows), *won), 3);
    EXPECT_EQ(tickets, 4) << "they are the player's at once";
    // Panels stand 110 apart from the top down, and magic leaves no gap.
    EXPECT_EQ(won->child("shells")->position(), Vec2(360, 1361));
    EXPECT_EQ(won->child("town")->position(), Vec2(360, 1251));
    EXPECT_EQ(won->child("boxes")->position(), Vec2(360, 1141));
    steps(3);
    EXPECT_EQ(won->children().size(), 3u) << "the sparks have gone";

    // Now 4 tickets are too many for shells and town does not run, so boxes is alone and moves up
    // to the first place.
    runs = false;  // and there are enough shells
    EXPECT_EQ(MillionTopEf(creditEvents(rows), *won), 1);
    EXPECT_EQ(won->child("boxes")->position(), Vec2(360, 1361));
}

TEST_F(EventPanels, FromTheFourthOnShareARow) {
    std::vector<std::string> names;
    for (int i = 0; i < 17; ++i) names.push_back("event" + std::to_string(i));
    std::vector<WonEvent> rows;
    for (const std::string& name : names)
        rows.push_back({0, name, [] { return true; }, [] { return Plays{1, 2, 10}; }, kLook});
    // One, seven and fourteen small icons in the row, as the first three keep their full panels.
    for (const size_t running : {4u, 10u, 17u}) {
        MillionTopEf(creditEvents({rows.data(), running}), *won);
        float last = 0;
        for (size_t i = 3; i < running; ++i) {
            const Node& icon = *won->child(names[i]);
            EXPECT_TRUE(icon.find("small")->visible() && !icon.find("panel")->visible());
            // The lower edge of an icon, 46 below its middle, may not lie deeper than
            // panelsReachTo says, give or take 1.
            EXPECT_GT(icon.position().y - 46, panelsReachTo(static_cast<int>(running)) - 1);
            // Neighbours have to be more than 39 apart, however many share the row.
            EXPECT_GT(icon.position().x, last + 39) << i << " of " << running;
            last = icon.position().x;
        }
        EXPECT_LT(last, 690);
    }
}

TEST_F(EventPanels, FillTheirBars) {
    static int tickets, won_;
    // True for a win of 0 as well, so that a panel appears whose bar has nothing to add.
    constexpr auto credit = [] { return (tickets += won_) >= 0; };
    constexpr auto plays = [] { return Plays{tickets / 10, tickets % 10, 10}; };
    const struct {
        BarMoves moves;
        int before, won;
        float half;  // seconds
        float percent;
        const char* count;  // on the way
    } cases[] = {
        {kBarFills, 4, 3, 1, 55, "4/10"},
        {kBarFills, 8, 5, 0.75f, 5, "3/10"},
        {kBarFills, 4, 0, 0.5f, 40, "4/10"},
        {kBarFills, 4, 10, 0.1f, 40, "4/10"},
        {kBarCounts, 2, 4, 77 / 60.0f, 40, "4/10"},
        {kBarCounts, 9, 3, 77 / 60.0f, 5, "0/10"},
        {kBarGrowsSlowly, 9, 1, 1, 95, "9/10"},
        {kBarFillsFromEmpty, 5, 0, 1, 25, "5/10"},
        {kBarFillsInTime, 9, 1, 77 / 60.0f, 95, "9/10"},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::Message() << one.before << " and " << one.won);
        const WonEvent row{1, "panel", credit, plays, kLook, one.moves};
        tickets = one.before;
        won_ = one.won;
        MillionTopEf(creditEvents({&row, 1}), *won);
        steps(one.half);
        EXPECT_NEAR(won->as<Bar>("panel/panel/bar")->percent(), one.percent, 4);
        EXPECT_EQ(label("panel/panel/progress"), one.count);
        // By now each kind of movement has ended, and the label shows what is left after whole
        // tens: 13 tickets read 3/10, with the badge for the full ten.
        steps(3);
        EXPECT_EQ(label("panel/panel/progress"), std::to_string(tickets % 10) + "/10");
        EXPECT_EQ(won->find("panel/panel/badge")->visible(), tickets >= 10);
    }
}
