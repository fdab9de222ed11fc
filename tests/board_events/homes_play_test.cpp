/*
 * Plays both furnishing events on their screens with one set of templates. Home names the event
 * whose static board, tickets and slots are read, and Screen the scene that shows them. playOf
 * ties them together: prepareHome leaves a piece about to be found, the tap on lastCover finds it,
 * and the other two compare the scene with the event and go on with the next cover.
 */
#include "engine/settings.h"
#include "game/board_events/home_screens.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

// Names the first cover that still lies over a part of the piece, counting from 1 as the scene
// does. It is empty if no such cover is left.
template <class Home>
std::string lastCover() {
    const HomeBoard board = Home::event.board();
    for (int cell = 0; cell < HomeBoard::kMost; ++cell)
        if (board.hides[static_cast<std::size_t>(cell)] && board.covered[static_cast<std::size_t>(cell)])
            return "cover" + std::to_string(cell + 1);
    return {};
}

// The last cover of the first piece, of the last one of a chapter, of a room, and of any other.
template <class Home>
void prepareHome(int seed) {
    Home::kEvent.letRun(86400);
    Home::reset();
    for (const int slot : {2, Home::event.content.slots.lessons}) Home::event.set(slot, 6);
    const int room = seed / 4 % static_cast<int>(Home::event.content.rooms.size());
    const HomeRoom& in = Home::event.content.rooms[static_cast<std::size_t>(room)];
    const int pieces = static_cast<int>(in.pieces.size());
    // The pieces found so far, so the tap finds the one after them. With the Rooms event, seed 6
    // gives room 1 and 14 - 1 = 13 found, and the next piece completes the room.
    const int found[] = {0, in.chapters[0] - 1, pieces - 1, seed % pieces};
    Home::event.stand(room, found[seed % 4], true);
    // One to three tickets: with one, the play spends it, and homeGoesOn meets the shop instead of
    // another cover.
    Home::event.letHave(1 + seed % 3);
}

template <class Home>
void homeTellsTheTruth() {
    const HomeBoard board = Home::event.board();
    EXPECT_EQ(shown("tickets/Text"), std::to_string(Home::event.tickets()));
    EXPECT_EQ(shown("build/progress"),
              std::to_string(Home::event.found()) + "/" + std::to_string(Home::event.roomNow().pieces.size()));
    EXPECT_EQ(stage::scene()->find("board/covers")->children().size(), board.covered.count());
}

template <class Home>
void homeGoesOn() {
    // Kept from before the tap, as it decides which of the two outcomes is right.
    const int tickets = Home::event.tickets();
    tap("cover1");
    if (tickets > 0)
        EXPECT_EQ(Home::event.tickets(), tickets - 1);
    else
        EXPECT_TRUE(isOpen("home_shop") || isOpen("rooms_offer"));
}

template <class Home, class Screen>
EventPlay playOf() {
    return {.state = [] { return settings::getString(Home::event.content.key); },
            .prepare = prepareHome<Home>,
            .open = [](Node& scene) { show<Screen>(scene, Screen::kName); },
            .play = [] { tap(lastCover<Home>(), 2); },
            .tellsTheTruth = homeTellsTheTruth<Home>,
            .goesOn = homeGoesOn<Home>};
}

}  // namespace

TEST_F(EventPlays, RoomByRoom) { keepTheirWorth(playOf<LayerDecorateRoll, RoomsScreen>()); }
TEST_F(EventPlays, PandasHome) { keepTheirWorth(playOf<ContributionPandaHome, PandaHomeScreen>()); }
