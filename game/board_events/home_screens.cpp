/*
 * Runs the board where covers are lifted, the room where the found pieces stand, and the page of
 * chapters. The two boards share one implementation and differ in a table of pictures, callbacks
 * and lessons. A tap first changes the event through uncover(), and the movements that follow tell
 * what has already happened. A find hands over to showFind(), whose end rebuilds the board from
 * the event. shows() and rests() frame the time in which the board is busy, so a path that calls
 * the first has to reach the second.
 */
#include "game/board_events/home_screens.h"

#include "engine/meant.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/board_events/home_find.h"
#include "game/board_events/home_popups.h"
#include "game/economy/goods.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

using Rooms = LayerDecorateRoll;
using Panda = ContributionPandaHome;

// --- the lessons ---

constexpr GuideStep::Progress kRoomsIcon{Rooms::event, 2}, kRoomsBoard{Rooms::event, 3}, kPanda{Panda::event, 2};
// The rooms keep the progress of their icon lesson apart from that of the board, while the panda
// home uses one progress for both. The board steps below begin at due 0 for the rooms and at due 1
// for the panda.
constexpr Lessons roomsIcon{kRoomsIcon}, rooms{kRoomsBoard}, panda{kPanda};

// --- the covers ---

std::string parcelCover(int piece, int, int) { return "homes/cover/parcel_" + std::to_string(piece % 4 + 1) + ".png"; }

// Row plus column decides, which gives a chequered pattern: with size 5, cell 6 is row 1, column 1
// and gets grass, cell 7 is row 1, column 2 and gets a leaf.
std::string leafCover(int, int cell, int size) {
    return (cell / size + cell % size) % 2 == 0 ? "homes/cover/grass.png" : "homes/cover/leaf.png";
}

// Uses the same piece % 4 + 1 as parcelCover(), so that the opening parcel matches the one that
// lay there: piece 5 gives number 2 in both. The two have to change together.
void dressParcel(Node& lifting, int piece, std::string_view) {
    const std::string n = std::to_string(piece % 4 + 1) + ".png";
    part<Sprite>(lifting, "paper")->setPicture("homes/cover/paper_" + n);
    part<Sprite>(lifting, "ribbon")->setPicture("homes/cover/ribbon_" + n);
}

void dressLeaf(Node& lifting, int, std::string_view cover) { part<Sprite>(lifting, "cover")->setPicture(cover); }

// Built at the first call and kept, as HomeScreen holds a pointer to it. The order of the lessons
// is their order of preference in teach(). The name says which node a lesson points at, and the
// last value holds it back until something was uncovered.
const HomeLook& roomsLook() {
    static const HomeLook look{
        .lifts = "homes/parcel_opens.csb",
        .cover = parcelCover,
        .dress = dressParcel,
        .waits = true,
        .hasOffer = true,
        .lessons = {
            {rooms({.due = 0, .says = "decorate_home:guide_parcel", .bubbleY = 330, .hand = {0, 60}}), "cover4", false},
            {rooms({.due = 1,
                    .says = "decorate_home:guide_more",
                    .bubbleY = 330,
                    .hand = {0, 60},
                    .tap = GuideStep::EndsAnywhere}),
             "covers", true},
            {rooms({.due = 2,
                    .says = "decorate_home:guide_chapter",
                    .bubbleY = 640,
                    .hand = {0, 70},
                    .tap = GuideStep::EndsAnywhere}),
             "chapter", true},
            {rooms({.due = 3,
                    .says = "decorate_home:guide_build",
                    .bubbleY = 560,
                    .hand = {0, 100},
                    .tap = GuideStep::EndsAnywhere}),
             "build", true}}};
    return look;
}

// Without waits the next leaf can be lifted while the last one still flies. Without hasOffer the
// home shop is what opens when the tickets run out.
const HomeLook& pandaLook() {
    static const HomeLook look{
        .lifts = "homes/leaf_flies.csb",
        .cover = leafCover,
        .dress = dressLeaf,
        .waits = false,
        .hasOffer = false,
        .lessons = {
            {panda({.due = 1, .says = "panda_home_guide_leaf", .bubbleY = 300, .hand = {0, 60}}), "cover2", false},
            {panda({.due = 2,
                    .says = "panda_home_guide_build",
                    .bubbleY = 560,
                    .hand = {0, 100},
                    .tap = GuideStep::EndsAnywhere}),
             "build", true},
            {panda({.due = 3,
                    .says = "panda_home_guide_chapter",
                    .bubbleY = 640,
                    .hand = {0, 70},
                    .tap = GuideStep::EndsAnywhere}),
             "chapter", true}}};
    return look;
}

constexpr GuideStep kDoor = rooms({.due = 4, .says = "decorate_home:guide_door", .bubbleY = 640, .hand = {0, 80}});

std::string layoutOf(const HomeEvent& home, std::string_view screen) {
    return "homes/" + std::string(home.content.name) + std::string(screen);
}

void showChapterPrizes(Node& on, const HomeRoom& room, int chapter) {
    const auto& prizes = room.chapterPrizes[static_cast<std::size_t>(chapter)];
    for (std::size_t i = 0; i < prizes.size(); ++i) showItem(*part(on, numbered("prize", i)), prizes[i], 10);
}

std::string chapterName(int chapter) { return textOf("chapter") + " " + std::to_string(chapter + 1); }

}  // namespace

constexpr GuideStep kRoomsIconLesson = roomsIcon.atIcon("decorate_home:guide_icon", 3);
constexpr GuideStep kPandaIconLesson = panda.atIcon("panda_home_guide_icon", 3);

// --- the board ---

bool RoomsScreen::init() { return HomeScreen::init(Rooms::event, roomsLook()); }
bool PandaHomeScreen::init() { return HomeScreen::init(Panda::event, pandaLook()); }

bool HomeScreen::init(HomeEvent& home, const HomeLook& look) {
    home_ = &home;
    look_ = &look;
    // Comes ahead of the layout and the first read of the event, so the screen is built from what
    // mend() leaves.
    home.mend();
    if (!open(layoutOf(home, "_board.csb"), *home.content.period)) return false;
    whenFree("help", [this] { openHomeHelp(*parent(), *home_); });
    for (const char* shop : {"shop", "tickets"}) whenFree(shop, [this] { openHomeShop(*parent(), *home_); });
    whenFree("chapters", [this] { openHomeChapters(*parent(), *home_); });
    whenFree("build", [this] { openHomeRoom(*parent(), *home_, home_->room()); });
    if (look.hasOffer) whenFree("offer", [this] { openRoomsOffer(*parent()); });
    ParseGame();
    return true;
}

void HomeScreen::ScheduleDisplay() {
    const HomeRoom& room = home_->roomNow();
    const int in = home_->inChapter(), all = room.chapters[static_cast<std::size_t>(home_->chapter())];
    text("tickets/Text", grouped(home_->tickets()));
    text("build/progress", outOf(home_->found(), static_cast<int>(room.pieces.size())));
    text("chapter_progress", outOf(in, all));
    part<Bar>("chapter_bar")->setPercent(percentOf(in, all));
}

// All of it as it is, without a movement.
void HomeScreen::ParseGame() {
    const HomeRoom& room = home_->roomNow();
    const HomeBoard now = home_->board();
    Node* board = part("board");
    board->removeChildren();
    // found() is also the index of the piece now looked for. It goes in ahead of the node for the
    // covers, so that they lie over it. teach() relies on these two being the only lasting
    // children.
    Node* piece = board->make<Sprite>("homes/find/" + pieceName(room, home_->found()) + ".png");
    piece->setPosition(now.piece);
    board->add(std::make_unique<Node>(), 0, "covers");
    for (int cell = 0; cell < now.size * now.size; ++cell)
        if (now.covered[static_cast<std::size_t>(cell)]) putCover(cell, now.size);

    text("title/Text", saysOf(*home_, std::string(room.name) + "_board"));
    showTopPrizes(*part("top"), room);
    text("chapter_name", chapterName(home_->chapter()));
    showChapterPrizes(*part("chapter"), room, home_->chapter());
    Node* last = part("build/last");
    last->removeChildren();
    if (home_->found() > 0)
        last->add(pieceLook(room, home_->found() - 1, {104, 76}));
    else
        last->make<Sprite>("homes/icon_" + std::string(home_->content.name) + ".png");
    ScheduleDisplay();
}

void HomeScreen::putCover(int cell, int size) {
    const Rect& all = home_->content.covers;
    // The name carries the cell, which is how showLifting() and the lessons find a cover again.
    auto* cover =
        part("board/covers")
            ->add(std::make_unique<Sprite>(look_->cover(home_->found(), cell, size)), 0, numbered("cover", cell));
    cover->setSize({all.width / static_cast<float>(size), all.height / static_cast<float>(size)});
    cover->setPosition(home_->middleOf(cell, size));
    // It does not shrink under the finger: nobody shall see what lies there.
    cover->onTouch([this, cell](Node& self, TouchKind kind) {
        if (kind == TouchKind::Moved) return;
        self.setColor(kind == TouchKind::Began ? Color{205, 205, 205} : Color{});
        // Comes last, since lifting can remove the very node whose handler is running.
        if (kind == TouchKind::Ended) lift(cell);
    });
}

// --- a cover is lifted ---

void HomeScreen::lift(int cell) {
    if (busy() || closing() || isCovered(*stage::scene(), this) || !touch::isInRhythm()) return;
    if (home_->tickets() < 1) return offer();
    // Read before uncover(), because a find moves the event on to the next piece, while the
    // movement still needs the look and grid of the old one.
    const int piece = home_->found(), size = home_->board().size;
    auto lifted = home_->uncover(cell);
    if (!lifted) return;
    text("tickets/Text", grouped(home_->tickets()));
    showLifting(cell, piece, size);
    if (lifted->coins > 0) showCoins(*lifted, size);
    const bool found = lifted->piece != Uncovered::kNone, last = home_->tickets() == 0;
    // A leaf without a find and with tickets left ends here, so the board stays free for the next
    // tap. Parcels go on and wait.
    if (!found && !last && !look_->waits) return;
    shows();
    // 1.2 seconds is the length of the lifting, 72 frames at 60 a second. A find with coins waits
    // 2.2, since the coins need 1.1 seconds before they even start to fly.
    constexpr float lifts = 1.2f, withCoins = 2.2f;
    after(found && lifted->coins > 0 ? withCoins : lifts, [this, won = std::move(*lifted), found, last] {
        if (found)
            return whenHandIsFreeOrTapsOn(*this, "found", [this, won] {  // coins of the tap before may still fly
                // At the end of the show the board is rebuilt first and freed afterwards, so that
                // no tap meets the old covers.
                showFind(*parent(), *home_, won, alive([this] {
                    ParseGame();
                    rests();
                }));
            });
        rests();
        // The tickets are counted again when the offer is due, in case some came in meanwhile. A
        // find on the last ticket returns above and does not get here.
        if (last)
            offers(
                0, [this] { return home_->tickets() < 1; }, [this] { offer(); });
    });
}

void HomeScreen::showLifting(int cell, int piece, int size) {
    const std::string name(look_->lifts);
    Node* cover = part(numbered("cover", cell));
    playSoundHit(look_->waits ? "ob_six_compete" : "ob_wit_farmland", false);
    // Lies at 2, above the covers, and counts as a child of the board while it plays, which keeps
    // teach() quiet.
    Node* lifting = part("board")->add(layoutOrNothing(name), 2);
    constexpr float unpacked = 0.8f;
    if (look_->waits) after(unpacked, [] { playSoundHit("ob_spr_june", false); });
    look_->dress(*lifting, piece, static_cast<Sprite*>(cover)->picture());
    lifting->setPosition(home_->middleOf(cell, size));
    // The layout is drawn for a cover 100 wide: at 125 it is scaled to 1.25.
    lifting->setScale(cover->size().width / 100);
    constexpr int frames = 72;
    timelineOn(*lifting, name)->play(0, frames, false);
    lifting->run(sequence({delay(frames / 60.0f), removeSelf()}));
    // Goes last, because its picture and size were read above.
    cover->remove();
}

// Coins lay there, too: they rise, and fly to the counter.
void HomeScreen::showCoins(const Uncovered& lifted, int size) {
    Node* coins = part("board")->add(std::make_unique<Node>(), 3);
    const Item item{GameItem::Coins, lifted.coins};
    showItem(*coins, item);
    coins->setPosition(home_->middleOf(lifted.cell, size));
    coins->setScale(0);
    // The coins wait 0.3 seconds, rise for 0.3 and stay for 0.5. The position is taken after that,
    // so the flight begins where they rose to; owed travels inside the callback until then.
    coins->run(sequence({delay(0.3f), together({ease(Ease::BackOut, scaleTo(0.3f, 1.3f)), moveBy(0.3f, {0, 40})}),
                         delay(0.5f), callWithNode([this, item, owed = lifted.owed](Node& self) {
                             flyPrize(*parent(), {item, self.worldPosition()}, owed);
                         }),
                         removeSelf()}));
}

// No ticket is left.
void HomeScreen::offer() {
    // The exchange runs only when there is an offer, so in the rooms the flag turns over with each
    // visit, and shop and offer take turns.
    const bool offers = look_->hasOffer && std::exchange(offerNext_, !offerNext_);
    offers ? openRoomsOffer(*parent()) : openHomeShop(*parent(), *home_);
}

void HomeScreen::teach() {
    constexpr std::size_t still = 2;  // the piece and its covers; more: something still flies
    if (part("board")->children().size() > still) return;
    const HomeBoard now = home_->board();
    // At size 5 the board has begun when fewer than 25 cells are covered, or when a piece was
    // found before.
    const bool begun = home_->found() > 0 || static_cast<int>(now.covered.count()) < now.size * now.size;
    for (const HomeLook::Lesson& lesson : look_->lessons) {
        Node* at = root_->find(lesson.at);
        if (!at || (lesson.later && !begun)) continue;
        ThatGuideSinger::Targets targets{at};
        if (lesson.at == "covers") {
            targets.clear();
            for (const auto& cover : at->children()) targets.push_back(cover.get());
        }
        if (tryShowLesson(lesson.step, targets)) return;
    }
}

// --- a room ---

bool HomeRoomScreen::init(HomeEvent& home, View view) {
    home_ = &home;
    view_ = std::move(view);
    const HomeRoom& room = home.content.rooms[static_cast<std::size_t>(view_.room)];
    const std::string layout = "homes/" + std::string(room.name) + "_home.csb";
    if (!open(layout, *home.content.period, {.gone = view_.gone})) return false;
    for (int piece = 0; piece < view_.pieces; ++piece) showPiece(piece);
    showTopPrizes(*part("plate"), room);
    showProgress(view_.pieces);
    if (view_.pieces == static_cast<int>(room.pieces.size())) {  // its prizes are won
        for (const char* prize : {"plate", "gift"}) part(prize)->setVisible(false);
        part("on")->setVisible(true);
    }
    whenFree("on", [this] { close(); });
    if (Node* door = root_->find("door")) {
        whenFree("door", [this] { enterOther(); });
        const int first = static_cast<int>(home.content.rooms[0].pieces.size());
        // A find in progress hides the door, and openDoor() brings it later. Otherwise the second
        // room shows it, and the first once its pieces stand: of 21 pieces, 20 keep it hidden and
        // 21 show it.
        door->setVisible(view_.comes == Uncovered::kNone && (view_.room > 0 || home.placed(0) >= first));
    }
    return true;
}

void HomeRoomScreen::showPiece(int piece) {
    Node* shown = part(numbered("piece", piece));
    shown->setVisible(true);
    if (Node* under = root_->find(numbered("under", piece))) under->setVisible(true);
    if (Node* live = shown->find("live")) {
        live->setVisible(true);
        ::part<Sprite>(*shown, "picture")->setVisible(false);
    }
}

// At the count the screen opened with, the bar is set at once. settle() passes one more, and the
// bar runs there in 0.4 seconds.
void HomeRoomScreen::showProgress(int pieces) {
    const int all = static_cast<int>(home_->content.rooms[static_cast<std::size_t>(view_.room)].pieces.size());
    text("progress", outOf(pieces, all));
    auto* bar = part<Bar>("bar");
    const float percent = percentOf(pieces, all);
    pieces == view_.pieces ? bar->setPercent(percent) : bar->run(bar->percentTo(0.4f, percent));
}

// Without an arriving piece the screen is at rest at once. With one, rest comes from leadOn() or
// openDoor(), after the landing has called settled.
void HomeRoomScreen::stands() { view_.comes == Uncovered::kNone ? rests() : flyIn(view_.comes); }

// The home slides to the place of the piece, which swells up before the player and jumps there.
void HomeRoomScreen::flyIn(int piece) {
    constexpr float slides = 0.45f, flies = 0.6f;
    Node* flying = part(numbered("piece", piece));
    // Kept before the piece is moved, as it is the target of the jump.
    const Vec2 home = flying->position();
    auto* scroll = part<ScrollView>("home");
    const float room = scroll->inner().size().width - scroll->size().width;
    // The share of the scroll way that brings the piece to the middle, held within the ends. A
    // content 1500 wide in a view of 600 leaves 900: a piece at 900 gives (900 - 300) / 900, about
    // 0.67, and one at 100 is held at 0. A home that fits leaves no way, and the test avoids
    // dividing by zero.
    const float way = room > 0 ? std::clamp((home.x - scroll->size().width / 2) / room, 0.0f, 1.0f) : 0;
    if (room > 0) scroll->run(scroll->scrollToPercent(slides, 100 * way));

    const Node* picture = ::part(*flying, "picture");
    const float height = picture->size().height * picture->parent()->scaleX();
    // A picture 150 high is doubled to 300, one of 600 keeps its size, and one of 50 stops at 3.5.
    const float large = std::clamp(300 / height, 1.0f, 3.5f);
    const Vec2 middle{way * room + scroll->size().width / 2, scroll->size().height / 2};
    flying->setVisible(true);
    flying->setZ(1);
    flying->setScale(0);
    // middle is counted in the scrolled content, not in the view. Half the enlarged height comes
    // off because the piece's origin lies at its foot.
    flying->setPosition({middle.x, middle.y - height * large / 2});
    playSoundHit(home_->content.sounds.swells, false);
    flying->run(
        sequence({ease(Ease::BackOut, scaleTo(slides, large)), call([] { playSoundHit("ob_liv_global", false); }),
                  together({jumpTo(flies, home, 120, 1), ease(Ease::SineIn, scaleTo(flies, 1))}),
                  call([this, piece] { settle(piece); })}));
}

void HomeRoomScreen::settle(int piece) {
    Node* shown = part(numbered("piece", piece));
    shown->setZ(0);
    // The part underneath and the live node appear at the landing; showing them earlier would give
    // away the place during the flight.
    showPiece(piece);
    const auto& sounds = home_->content.sounds;
    playSoundHit(sounds.lands, false);
    constexpr float bounces = 0.3f;
    if (!sounds.stands.empty()) after(bounces, [&sounds] { playSoundHit(sounds.stands, false); });
    shown->run(sequence({scaleTo(0.07f, 1.1f, 0.86f), ease(Ease::SineOut, scaleTo(0.12f, 0.95f, 1.08f)),
                         ease(Ease::SineInOut, scaleTo(0.14f, 1))}));

    const Node* picture = ::part(*shown, "picture");
    const float height = picture->size().height * picture->parent()->scaleX();
    auto* rays = shown->add(std::make_unique<Sprite>("ui/rays.png"), -1);
    rays->setBlend(Blend::Additive);
    rays->setColor({255, 226, 120});
    rays->setPosition(0, height / 2);
    rays->setScale(0);
    // Sized with the piece: a height of 150 gives 0.5, within 0.3 and 0.9. The turning lasts 2.4
    // seconds and the fading is over after 2.2, so the rays turn until they are removed.
    const float size = std::clamp(height / 300, 0.3f, 0.9f);
    rays->run(rotateBy(2.4f, 50));
    rays->run(sequence({ease(Ease::CubicOut, scaleTo(0.3f, size)), delay(1.4f), fadeOut(0.5f), removeSelf()}));

    Node* friendly = part("friend");
    friendly->run(sequence({jumpBy(0.4f, {}, 50, 1), jumpBy(0.36f, {}, 36, 1)}));
    after(0.3f, [this, piece] { showProgress(piece + 1); });
    // Hands control back to the opener after the bar has run: that starts at 0.3, takes 0.4 and is
    // over at 0.7.
    after(0.9f, [this] {
        if (view_.settled) view_.settled();
    });
}

// Puts the way out in the place of the prizes. The button is set to scale 0 before it is shown, or
// it would flash at full size.
void HomeRoomScreen::leadOn() {
    part("plate")->run(sequence({ease(Ease::BackIn, scaleTo(0.2f, 0)), hide()}));
    Node* on = part("on");
    on->setScale(0);
    on->run(sequence({delay(0.15f), show(), ease(Ease::BackOut, scaleTo(0.3f, 1))}));
    rests();
}

void HomeRoomScreen::openDoor() {
    Node* door = part("door");
    door->setVisible(true);
    door->setScale(0);
    door->run(ease(Ease::BackOut, scaleTo(0.3f, 1.1f)));
    playSoundHit("ob_opt_lonely", false);
    rests();
    // Waits until the door has grown, which takes 0.3 seconds, so that the lesson points at its
    // full size.
    after(0.4f, [this] { tryShowLesson(kDoor, {part("door")}); });
}

void HomeRoomScreen::enterOther() {
    // The parent is fetched before closing, as the new room needs it. 1 - room swaps 0 and 1, so
    // this holds for a home of two rooms.
    Node& map = *parent();
    close("ob_jit_yip");
    openHomeRoom(map, *home_, 1 - view_.room);
}

Node* openHomeRoom(Node& map, HomeEvent& home, int room) {
    return show<HomeRoomScreen>(map, "home_room", home,
                                HomeRoomScreen::View{.room = room, .pieces = home.placed(room)});
}

// --- the chapters ---

bool HomeChaptersScreen::init(HomeEvent& home, View view) {
    home_ = &home;
    view_ = std::move(view);
    if (!open(layoutOf(home, "_chapters.csb"), *home.content.period)) return false;
    const HomeRoom& room = home.content.rooms[static_cast<std::size_t>(view_.room)];
    showTopPrizes(*part("top"), room);
    // After a win current is the new chapter already, so the cards start one step back: current 1
    // gives 0, with card 0 as the current one and card 1 locked, and stands() plays the change.
    const int chapters = static_cast<int>(room.chapters.size()), current = view_.current - view_.won;
    // The layout holds four cards; those beyond the room's chapters are hidden and not filled.
    constexpr int most = 4;
    for (int i = 0; i < most; ++i) {
        const std::string card = numbered("card", i);
        part(card)->setVisible(i < chapters);
        if (i >= chapters) continue;
        for (const char* name : {"/name", "/locked/locked_name"}) text(card + name, chapterName(i));
        showChapterPrizes(*part(card), room, i);
        whenFree(card + "/on", [this] {
            close();
            if (view_.goOn) view_.goOn();
        });
        const int frame = i < current ? Done : i == current ? Current : Locked;
        play(i, frame, frame);
    }
    whenFree("help", [this] { openHomeHelp(*parent(), *home_); });
    whenFree("tickets", [this] { openHomeShop(*parent(), *home_); });
    ScheduleDisplay();
    return true;
}

void HomeChaptersScreen::ScheduleDisplay() { text("tickets/Text", grouped(home_->tickets())); }

void HomeChaptersScreen::play(int card, int first, int last) {
    timelineOn(*part(numbered("card", card)), "homes/chapter.csb")->play(first, last, false);
}

// Plays the step that init() held back: the old card is done, at 0.6 seconds the next one opens,
// and at 1.6 the screen rests. After a win current has to be at least 1, which chapters() ensures
// by passing the won chapter plus one.
void HomeChaptersScreen::stands() {
    if (!view_.won) return rests();
    play(view_.current - 1, Current, Done);
    playSoundHit("ob_toi_primary", false);
    after(0.6f, [this] { play(view_.current, Locked, Opened); });
    after(1.6f, [this] { rests(); });
}

Node* openHomeChapters(Node& map, HomeEvent& home) {
    return show<HomeChaptersScreen>(map, "home_chapters", home,
                                    HomeChaptersScreen::View{.room = home.room(), .current = home.chapter()});
}

// --- their states ---

namespace {

// An event that began an hour ago: so many pieces stand in this room, and one cover lies on the next one.
template <class Home>
std::function<void()> at(int room, int found, bool lastCover = false, int tickets = 24, int lessons = 6) {
    return [=] {
        Home::kEvent.beganAnHourAgo();
        Home::reset();
        // Set after the reset, on the fresh event. The default of 6 lies above the highest due
        // written out for the board and the door, which is 4.
        for (const int slot : {HomeEvent::kIconLesson, Home::event.content.slots.lessons})
            Home::event.set(slot, lessons);
        Home::event.stand(room, found, lastCover);
        Home::event.letHave(tickets);
    };
}

Node* openRooms(Node& on) { return show<RoomsScreen>(on, RoomsScreen::kName); }
Node* openPanda(Node& on) { return show<PandaHomeScreen>(on, PandaHomeScreen::kName); }

template <class Home>
Node* openRoomNow(Node& on) {
    return openHomeRoom(on, Home::event, Home::event.room());
}

}  // namespace

// The second number is how many pieces stand, and so the index of the one looked for. With
// lastCover one tap is enough to find it: at 20 in room 0 that finishes the room, at 4 its first
// chapter.
std::vector<ScreenNeeds> homesToFurnish() {
    return {
        {.screen = "rooms",
         .open = openRooms,
         .states = {{"new", at<Rooms>(0, 0, false, 2)},
                    {"monstera", at<Rooms>(0, 1)},
                    {"sofa", at<Rooms>(0, 8)},
                    {"chapter", at<Rooms>(0, 4, true)},
                    {"last_piece", at<Rooms>(0, 20, true)},
                    {"dining", at<Rooms>(1, 9)},
                    {"last_of_all", at<Rooms>(1, 13, true)}}},
        {.screen = "panda_home",
         .open = openPanda,
         .states = {{"new", at<Panda>(0, 0, false, 2)},
                    {"tree", at<Panda>(0, 21)},
                    {"chapter", at<Panda>(0, 6, true)},
                    {"last_piece", at<Panda>(0, 29, true)}}},
        {.screen = "home_room",
         .open = openRoomNow<Rooms>,
         .states = {{"empty", at<Rooms>(0, 0)},
                    {"half", at<Rooms>(0, 11)},
                    {"dining_empty", at<Rooms>(1, 0)},
                    {"dining", at<Rooms>(1, 13)}}},
        {.screen = "home_of_panda",
         .open = openRoomNow<Panda>,
         .states = {{"empty", at<Panda>(0, 0)}, {"half", at<Panda>(0, 15)}, {"full", at<Panda>(0, 29)}}},
        {.screen = "rooms_chapters",
         .open = [](Node& on) { return openHomeChapters(on, Rooms::event); },
         .states = {{"living", at<Rooms>(0, 11)}, {"dining", at<Rooms>(1, 5)}}},
        {.screen = "panda_chapters",
         .open = [](Node& on) { return openHomeChapters(on, Panda::event); },
         .states = {{"second", at<Panda>(0, 9)}}},
    };
}
