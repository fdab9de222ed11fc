/*
 * Plays what follows a find as a chain of pages: the prize, the flight of the piece into its room,
 * then what a finished chapter or room brings. The pages carry the next step in their callbacks,
 * and one shared record goes from step to step. The room screen stays open below the later pages
 * and holds the caller's done as its gone callback, so the chain ends when the room closes.
 */
#include "game/board_events/home_find.h"

#include "game/board_events/home_popups.h"
#include "game/board_events/home_screens.h"
#include "game/events/event_popups.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <memory>

using namespace engine;

namespace {

// The show of one record. It reads nothing that is stored: that is ahead of it.
struct Find {
    HomeEvent& home;
    Uncovered won;
    Handle<Node> map;
    std::function<void()> done;
    // Filled by intoRoom(). Later steps test it, because a step can also be started alone, as
    // homeFindPages() does, and then no room is open.
    Handle<HomeRoomScreen> screen = {};

    const HomeRoom& room() const { return home.content.rooms[static_cast<std::size_t>(won.room)]; }
};
using Finding = std::shared_ptr<Find>;

void found(const Finding& find);
void intoRoom(const Finding& find);
void chapterDone(const Finding& find);
void chapters(const Finding& find);
void allFound(const Finding& find);
void afterRoom(const Finding& find);

// The next part of the show, when a page has gone.
template <void (*next)(const Finding&)>
std::function<void()> then(const Finding& find) {
    // The closure shares ownership of the record, which keeps it alive between pages. An empty map
    // handle ends the chain here, since the steps dereference it.
    return [find] {
        if (find->map) next(find);
    };
}

void found(const Finding& find) {
    const Uncovered& won = find->won;
    // The goods hold the full sum and more holds the part that came from doubling: pays 4200
    // doubled gives 8400 and 4200, not doubled 4200 and 0.
    const EventPage page{.layout = "homes/found.csb",
                         .texts = {{"title", saysOf(find->home, "congratulations")}},
                         .goods = {{GameItem::Coins, won.pays * (won.doubled ? 2 : 1)}},
                         .gone = then<intoRoom>(find),
                         .sound = find->home.content.sounds.found,
                         .more = won.doubled ? won.pays : 0};
    if (Node* shown = show<EventPrize>(*find->map.get(), "piece_found", page, won.owed))
        part(*shown, "piece")->add(pieceLook(find->room(), won.piece, {430, 330}));
}

void intoRoom(const Finding& find) {
    const Uncovered& won = find->won;
    // The index of the found piece is also how many stood before it: with 8, pieces 0 to 7 are
    // shown and piece 8 flies in. done goes to this screen and not to the prize page, so that it
    // waits for the whole show.
    find->screen = show<HomeRoomScreen>(*find->map.get(), "home_room", find->home,
                                        HomeRoomScreen::View{.room = won.room,
                                                             .pieces = won.piece,
                                                             .comes = won.piece,
                                                             .settled =
                                                                 [find] {
                                                                     // Chapter 0 is a valid one, so the test is against
                                                                     // kNone. Without a finished chapter leadOn() gives
                                                                     // the player the way out.
                                                                     if (find->won.chapter != Uncovered::kNone)
                                                                         chapterDone(find);
                                                                     else if (find->screen)
                                                                         find->screen->leadOn();
                                                                 },
                                                             .gone = find->done});
}

void chapterDone(const Finding& find) {
    const auto& prizes = find->room().chapterPrizes[static_cast<std::size_t>(find->won.chapter)];
    const bool last = find->won.roomDone;
    // The chapter counts from zero and its name from one, so the next name is chapter + 2: after
    // chapter 0 the page announces 2. The last chapter of a room leads to allFound() instead.
    const EventPage page{
        .layout = "homes/chapter_done.csb",
        .texts = {{"title", saysOf(find->home, "congratulations")},
                  {"next", last ? "" : textOf("home_next_chapter") + " " + std::to_string(find->won.chapter + 2)}},
        .goods = {prizes.begin(), prizes.end()},
        .gone = last ? then<allFound>(find) : then<chapters>(find),
        .sound = find->home.content.sounds.chapter};
    show<EventPrize>(*find->map.get(), "chapter_done", page, find->won.owed);
}

void leave(const Finding& find) {
    if (find->screen) find->screen->close();
}

void chapters(const Finding& find) {
    // The room below is made ready to leave before the chapters cover it; goOn then closes it,
    // which brings done.
    if (find->screen) find->screen->leadOn();
    show<HomeChaptersScreen>(
        *find->map.get(), "home_chapters", find->home,
        HomeChaptersScreen::View{
            .room = find->won.room, .current = find->won.chapter + 1, .won = true, .goOn = [find] { leave(find); }});
}

void allFound(const Finding& find) {
    const auto& prizes = find->room().topPrizes;
    const bool panda = find->home.content.rooms.size() == 1;
    const EventPage page{
        .layout = "homes/all_found.csb",
        .texts = {{"title", saysOf(find->home, "all_found")},
                  {"message", (panda ? saysOf(find->home, "all_pieces") + "\n" : "") + textOf("home_top_prize")}},
        .goods = {prizes.begin(), prizes.end()},
        .gone = then<afterRoom>(find),
        .sound = find->home.content.sounds.all};
    constexpr float opens = 0.5f;
    if (Node* shown = show<EventPrize>(*find->map.get(), "all_found", page, find->won.owed))
        shown->after(opens, [name = find->home.content.sounds.top] { playSoundHit(name, false); });
}

// The door to the next room opens. After the last one an empty home waits.
void afterRoom(const Finding& find) {
    // With two rooms, room 0 gives 1 < 2 and opens the door; room 1 gives 2 < 2 and goes on to the
    // notice.
    if (find->won.room + 1 < static_cast<int>(find->home.content.rooms.size())) {
        if (find->screen) find->screen->openDoor();
        return;
    }
    const EventPage page{.layout = "homes/anew.csb",
                         .texts = {{"title/Text", saysOf(find->home, "starts_anew")}},
                         .gone = [find] { leave(find); }};
    show<EventNotice>(*find->map.get(), "home_starts_anew", page);
}

}  // namespace

void showFind(Node& map, HomeEvent& home, Uncovered won, std::function<void()> done) {
    found(std::make_shared<Find>(Find{home, std::move(won), &map, std::move(done)}));
}

std::vector<ScreenNeeds> homeFindPages() {
    using Rooms = LayerDecorateRoll;
    // Starts one step by itself with an empty done. The steps return nothing, so the page is
    // looked up by its name afterwards.
    const auto page = [](void (*shows)(const Finding&), const char* name, Uncovered won) {
        return [=](Node& on) {
            shows(std::make_shared<Find>(Find{Rooms::event, won, &on, [] {}}));
            return on.child(name);
        };
    };
    return {
        {.screen = "piece_found",
         .open = page(found, "piece_found", {.room = 0, .piece = 8, .pays = 4200, .doubled = true}),
         .close = ""},
        {.screen = "chapter_done", .open = page(chapterDone, "chapter_done", {.piece = 4, .chapter = 0}), .close = ""},
        {.screen = "all_found",
         .open = page(allFound, "all_found", {.piece = 20, .chapter = 3, .roomDone = true}),
         .close = ""},
        {.screen = "home_starts_anew",
         .open = page(afterRoom, "home_starts_anew", {.room = 1, .piece = 13, .chapter = 2, .roomDone = true}),
         .close = "confirm"},
    };
}
