// Tickets on their way from a bubble to the player.
#include "game/events/level_tickets.h"
#include "engine/files.h"
#include "engine/label.h"
#include "engine/settings.h"
#include "game/board_events/open_box.h"
#include "game/farm/farm_data.h"
#include "game/level_flow/level_scene.h"
#include "game/level_flow/level_win.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"
#include "game/shooter/shooter.h"
#include "host/desktop/screen_door.h"
#include "host/desktop/script_words.h"
#include "tests/new_player.h"
#include "tests/player_hands.h"

#include <algorithm>
#include <map>

using namespace engine;

namespace {

// The level is chosen before play builds the scene, and tests may still start events in between,
// since tickets are laid out for those that run.
class LevelTickets : public NewPlayer {
protected:
    LevelTickets() { LevelXmlSyntax::SickLevel(31); }

    static void openBoxRuns() {
        ActivitiesImmutableControl::setLoudspeakerTime(EActivitiesType::OpenBox, getAllUneasy() + 1000);
    }
    static LayerWordShooter& play() {
        stage::replace(WeddingBubbleGame::createScene());
        steps(3);
        return *LayerWordShooter::instance;
    }
    // Tickets are told apart by the address of their row, so a test has to pass the very rows it
    // gave to the shooter, not copies.
    static std::vector<RelaxBubbleWhen*> with(LayerWordShooter& shooter, const LevelTicket& ticket) {
        std::vector<RelaxBubbleWhen*> found;
        for (const auto& row : shooter.grid)
            for (RelaxBubbleWhen* bubble : row)
                if (bubble->ticket == &ticket) found.push_back(bubble);
        return found;
    }
};

}  // namespace

// Each number a row returns is one bubble and the tickets on it: 1, 18 and 1 are three bubbles
// with 20 tickets, and four times 2 makes 8. The second row does not run and must leave no bubble
// behind.
TEST_F(LevelTickets, LieOnPlainBubblesOneFeatureOnEach) {
    static int count;
    static const LevelTicket rows[] = {
        {1, "ui/coin.png", [] { return true; },
         [] {
             return std::vector{1, 18, 1};
         },
         &count},
        {2, "ui/coin.png", [] { return false; }, [] { return std::vector{5}; }, &count},
        {3, "ui/coin.png", [] { return true; }, [] { return onEach(4, [] { return 2; }); }, &count},
    };
    LayerWordShooter& shooter = play();
    shooter.plateChainTickets(rows);
    const std::size_t bubbles[] = {3, 0, 4};
    const int tickets[] = {20, 0, 8};
    for (std::size_t i = 0; i < 3; ++i) {
        int sum = 0;
        const auto found = with(shooter, rows[i]);
        for (const RelaxBubbleWhen* bubble : found) {
            sum += bubble->tickets;
            EXPECT_TRUE(bubble->bodyNode->child("TopTicket"));
        }
        EXPECT_EQ(found.size(), bubbles[i]);
        EXPECT_EQ(sum, tickets[i]);
    }
    shooter.VisitorCheckTickets(*with(shooter, rows[0])[0]);
    EXPECT_EQ(with(shooter, rows[0])[0]->tickets > 0, true) << "without a counter they stay";
}

TEST_F(LevelTickets, FlyToTheirCounterAndAreTheWinners) {
    openBoxRuns();
    settings::setDouble("merge_endtime", getAllUneasy() - 10);  // the merge board rests
    // The row is found by the counter it writes to, which no other row needs to share.
    const LevelTicket& ticket =
        *std::ranges::find(levelTickets(), &LayerOpenModem::event.collected, &LevelTicket::count);
    // The lost round comes first: its two tickets must neither reach the player nor be there when
    // the next level begins.
    for (bool won : {false, true}) {
        LayerWordShooter& shooter = play();
        EXPECT_EQ(*ticket.count, 0) << "those of the last level are gone";
        const auto bubbles = with(shooter, ticket);
        ASSERT_EQ(bubbles.size(), 2u);
        shooter.plateCheckEvaluateGems(bubbles[0]);
        // The place is noted before the bubble is removed, because afterwards the cell is asked
        // again for what stays there.
        const PlateIdx cell{bubbles[1]->col, bubbles[1]->row};
        bubbles[1]->type = BubbleTypes::DualColor;
        bubbles[1]->items[BubbleItems::Glowworms] = true;
        shooter.plateRemoveMarkedNoisy(bubbles[1], 0);
        // The counter has both tickets at once, while the label waits at x0 until they have flown
        // there.
        EXPECT_EQ(*ticket.count, 2);
        EXPECT_TRUE(shooter.AiBubble(cell)->hasContinue()) << "its other colour stays, and who sits on it";
        const auto* label = dynamic_cast<const Label*>(stage::scene()->find("ticket_counter/Text"));
        EXPECT_EQ(label->text(), "x0");
        steps(3);
        EXPECT_EQ(label->text(), "x2");
        if (won) payLevelWin(31, 0, 0);
        EXPECT_EQ(LayerOpenModem::event.tickets(), won ? 2 : 0);
    }
}

// What lies on bubbles for an event without a row in won_level_rows.cpp would be lost.
TEST_F(LevelTickets, OfEachFeatureAreThePlayersWhenTheLevelIsWon) {
    for (const LevelTicket& ticket : levelTickets()) {
        SCOPED_TRACE(ticket.picture);
        // What the player has stored after a win without tickets, and after the same win with
        // three.
        std::map<std::string, std::string> stored[2];
        for (const bool collected : {false, true}) {
            // Both rounds start from a new player with the same events, so that a difference in
            // what is stored comes from the tickets.
            host::newPlayer(1280);
            LevelXmlSyntax::SickLevel(201);
            for (const ScheduledEvent& event : scheduledEvents()) {
                // The time is set before reset is called, and not each event has a reset.
                ActivitiesImmutableControl::setLoudspeakerTime(event.type, getAllUneasy() + event.lasts);
                if (event.reset) event.reset();
            }
            WineDataCladsds::factoryDbmsSetup(0);
            // Were the event not running, the comparison below would say nothing about its
            // tickets.
            EXPECT_TRUE(ticket.runs());
            *ticket.count = collected ? 3 : 0;
            payLevelWin(201, 0, 0);
            for (const std::string& key : settings::keys()) stored[collected][key] = host::stored(key);
        }
        EXPECT_TRUE(stored[0] != stored[1]) << "three of these, collected in a won level, bring nothing";
    }
}
