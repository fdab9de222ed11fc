/*
 * Shows the round that the rules keep and plays each change over it. Paying makes the whole eggs
 * tremble and lets touched find them; a tap on one then has the rules settle the result before the
 * first frame moves. From there timed callbacks run the strike, the opening and the prize page,
 * with won_ carrying the result between them. Once the page is gone the screen rests, or after the
 * great prize announces new eggs and draws them. The shop pop-up and sample states for opening the
 * screens follow.
 */
#include "game/board_events/egg_smash_screen.h"

#include "engine/meant.h"
#include "engine/sprite.h"
#include "game/economy/coins.h"
#include "game/economy/goods.h"
#include "game/events/deal_cards.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <utility>

using namespace engine;

namespace {

using Rules = LayerFilmSmash;

// The frame numbers in the enums of EggSmashScreen count along the timeline of this layout, so the
// two have to change together.
constexpr char kEgg[] = "board_events/egg.csb";

// The progress of the lessons lives in the Guide slot of the event; the steps below are due at 1
// to 4.
constexpr GuideStep::Progress kLessons{Rules::guideFollow, Rules::ServerGuideIndex};
constexpr Lessons lesson{kLessons};
constexpr GuideStep kPrizes =
    lesson({.due = 1, .says = "eggs_guide_prizes", .handTurn = 180, .hand = {0, -80}, .tap = GuideStep::EndsAnywhere});
constexpr GuideStep kPay = lesson({.due = 2, .says = "eggs_guide_pay", .lines = 1, .hand = {0, 90}});
constexpr GuideStep kPick = lesson(
    {.due = 3, .says = "eggs_pick", .lines = 1, .bubbleY = 260, .hand = {0, 60}, .tap = GuideStep::GoesOnAnywhere});
constexpr GuideStep kNewRound =
    lesson({.due = 4, .says = "eggs_new", .handTurn = 180, .hand = {0, -70}, .tap = GuideStep::EndsAnywhere});

// The setup runs only when the returned function is called. Guide goes to 5, past the four lessons
// above, and stand comes before pay because it clears a payment. A paid state asks for the price
// on top: 14 hammers and paid asks for 24.
std::function<void()> atRound(int round, int smashed, int hammers, bool paid = false) {
    return [=] {
        Rules::kEvent.beganAnHourAgo();
        Rules::reset();
        Rules::ServerGuideIndex(5);
        Rules::stand(round, smashed, 8);
        Rules::event.letHave(hammers + (paid ? Rules::kPrice : 0));
        if (paid) Rules::pay();
    };
}

bool isEgg(const Item& prize) {
    return prize.item == GameItem::EggSmashThreePrizeEgg || prize.item == GameItem::EggSmashTwoPrizeEgg;
}

// A prize egg bursts by itself.
Node* openPrize(Node& map, const EggSmashed& smashed, std::function<void()> gone) {
    const bool bursts = isEgg(smashed.prize);
    auto* page = show<EventPrize>(
        map, "egg_prize",
        EventPage{.layout = bursts ? "board_events/egg_bursts.csb" : "board_events/egg_prize.csb",
                  .texts = {{"title", textOf(smashed.content == 0 ? "panda_maze:great_prize" : "your_prize")}},
                  .goods = smashed.won.goods,
                  .gone = std::move(gone)},
        smashed.won.owed);
    if (page && bursts) {
        constexpr float bursting = 0.9f;
        // In both prize lists only place 0 is a three-prize egg, so the content number is enough
        // to choose the picture.
        part<Sprite>(*page, "egg")->setPicture(smashed.content == 0 ? "eggs/prize_3.png" : "eggs/prize_2.png");
        page->after(bursting, [] { playSoundHit("ob_jea_lock", false); });
    }
    return page;
}

Node* openNewEggs(Node& map, int round, std::function<void()> gone) {
    auto* page = show<EventNotice>(map, "new_eggs",
                                   EventPage{.layout = "board_events/new_eggs.csb",
                                             .texts = {{"round", withNumber(textOf("eggs_round"), round)}},
                                             .gone = std::move(gone)});
    // The eggs in the layout serve for ordinary rounds; rounds 5, 10 and so on replace all three
    // pictures.
    if (page && Rules::golden(round))
        for (int i = 1; i <= 3; ++i)
            part<Sprite>(*page, "egg" + std::to_string(i))->setPicture("eggs/golden_egg_" + std::to_string(i) + ".png");
    return page;
}

constexpr FixedPage openHelp{"eggs_help", "board_events/eggs_help.csb"};

}  // namespace

constexpr GuideStep kEggsIconLesson = lesson.atIcon("eggs_guide_icon");

bool EggSmashScreen::init() {
    if (!open("board_events/egg_smash.csb", Rules::kEvent)) return false;
    // This comes before anything is drawn, since mend may begin another round.
    Rules::mend();
    whenFree("help", [this] { openHelp(*parent()); });
    for (const char* shop : {"shop", "hammers"})
        whenFree(shop, [this] { showScreen<FollowEggSmashPurpose>(*parent()); });
    whenFree("smash", touch::whenMeant([this] { pay(); }), {});
    TouchListener fingers;
    // A finger is taken only when it lands on a whole egg while a smash is paid; otherwise touched
    // gives -1.
    fingers.began = [this](const Touch& finger) { return !busy() && touched(finger.at) >= 0; };
    fingers.ended = [this](const Touch& finger) {
        const int index = touched(finger.at);  // it leaves from where it came down
        // Busy is asked again because a showing may have started while the finger was down. A
        // finger that slides from one egg to another smashes neither.
        if (!busy() && index >= 0 && index == touched(finger.start) && touch::isMeant()) smash(index);
    };
    part("eggs")->listen(std::move(fingers));
    ParseGame();
    ScheduleDisplay();
    return true;
}

void EggSmashScreen::ScheduleDisplay() {
    text("hammers/Text", grouped(Rules::event.tickets()));
    // The button and the call to pick take turns, so a second payment cannot be started from here
    // while one is waiting.
    part("smash")->setVisible(!Rules::getIsJune());
    part("pick")->setVisible(Rules::getIsJune());
}

void EggSmashScreen::ParseGame() {
    const int round = Rules::index();
    for (int i = 0; i < Rules::kEggs; ++i) {
        const std::string place = numbered("prize", i);
        const Item& prize = Rules::prizes(round)[static_cast<std::size_t>(i)];
        // Here i counts prizes, not eggs: the strip tells which prizes are gone, and showEggs
        // which eggs are broken.
        const bool taken = Rules::getRewardIsNoise(i);
        showItem(*part(place + "/item"), prize);
        part(place + "/item")->setColor(taken ? Color{200, 200, 215} : Color{});
        part(place + "/taken")->setVisible(taken);
    }
    text("round/Text", withNumber(textOf("eggs_round"), round));
    // Rounds up to the next golden round: 1 gives 5, 5 stays 5, 6 gives 10.
    text("golden/Text", withNumber(textOf("eggs_round"), (round + 4) / 5 * 5));
    showEggs();
}

void EggSmashScreen::showEggs() {
    const std::string golden = Rules::golden(Rules::index()) ? "eggs/golden_" : "eggs/";
    for (int i = 0; i < Rules::kEggs; ++i) {
        const std::string number = "_" + std::to_string(i + 1) + ".png";
        for (const char* look : {"egg", "cup", "lid"})
            ::part<Sprite>(*egg(i), look)->setPicture(golden + look + number);
        ::part(*egg(i), "content")->removeChildren();
        // The same first and last frame holds an egg still, as an empty cup or whole.
        const int frame = Rules::getEggFileBreak(i) ? Cup : Whole;
        play(i, frame, frame);
    }
    // This follows the loop, whose still frames would replace the trembling. It lets a payment
    // made earlier show again when the screen is opened.
    if (Rules::getIsJune()) updateActionAssertAni();
}

void EggSmashScreen::play(int index, int first, int last, bool loop) {
    timelineOn(*egg(index), kEgg)->play(first, last, loop);
}

void EggSmashScreen::updateActionAssertAni() {
    for (int i = 0; i < Rules::kEggs; ++i)
        if (!Rules::getEggFileBreak(i)) play(i, Trembles, Trembled, true);
}

int EggSmashScreen::touched(Vec2 at) {
    constexpr float wide = 56, high = 70;
    if (!Rules::getIsJune()) return -1;
    for (int i = 0; i < Rules::kEggs; ++i) {
        const Vec2 from = ::part(*egg(i), "hold")->toLocal(at);
        // An ellipse with half-axes 56 and 70 around the hold node: (28, 35) gives 0.5 and hits,
        // (40, 50) gives about 1.02 and misses.
        const float x = from.x / wide, y = from.y / high;
        if (!Rules::getEggFileBreak(i) && x * x + y * y <= 1) return i;
    }
    return -1;
}

// Hammers fly from their purse to the table, where the eggs begin to fear.
void EggSmashScreen::pay() {
    // False can also mean that a payment is waiting, but then the button is hidden, so here it
    // stands for too few hammers.
    if (!Rules::pay()) {
        showScreen<FollowEggSmashPurpose>(*parent());
        return;
    }
    playSoundHit("ob_int_eat", false);
    constexpr float flight = 0.4f;
    auto* hammer = make<Sprite>("eggs/hammer.png");
    // Purse and table have positions of their own parents, so both points go through world space
    // into that of this screen.
    hammer->setPosition(toLocal(part("hammers/hammer")->worldPosition()));
    hammer->setScale(0.4f);
    hammer->run(sequence({together({jumpTo(flight, toLocal(part("eggs/middle")->worldPosition()), 160, 1),
                                    rotateBy(flight, 360), scaleTo(flight, 1)}),
                          fadeOut(0.2f), removeSelf()}));
    // The hammers are already spent; the flight is only for show, so nothing here waits for it.
    updateActionAssertAni();
    ScheduleDisplay();
}

void EggSmashScreen::smash(int index) {
    // Only the result decides what is shown from here on. Nothing comes back for an egg that is
    // broken or not paid for, and then the screen stays as it is.
    auto smashed = Rules::smash(index);
    if (!smashed) return;
    shows();
    won_ = std::move(*smashed);
    part("pick")->setVisible(false);
    // The picture is asked, not the rules: after the great prize they have already begun the next
    // round and call every egg whole, which would turn the empty cups back into eggs.
    for (int i = 0; i < Rules::kEggs; ++i)
        if (::part(*egg(i), "egg")->visible()) play(i, Whole, Whole);
    const Vec2 at = egg(index)->position();
    showMotionEffect(part("eggs"), "board_events/egg_hammer.csb", 40, at.x, at.y, 0);
    // Seconds from the tap. At sixty frames a second the crack runs 15 frames from 0.25 to 0.5 and
    // the opening 30 frames from 0.55 to 1.05, so each ends before the next step begins.
    constexpr float strikes = 15 / 60.0f, opens = 0.55f, seen = 1.2f;
    // Lifts the egg over its neighbours while it is opened; showPrize puts it back.
    egg(index)->setZ(1);
    after(strikes, [this, index] {
        playSoundHit("ob_sce_frenchman", false);
        play(index, Struck, Cracked);
    });
    after(opens, [this, index] {
        playSoundHit("ob_int_import", false);
        showItem(*::part(*egg(index), "content"), won_.prize);
        play(index, Opens, Open);
    });
    after(seen, [this, index] { showPrize(index); });
}

void EggSmashScreen::showPrize(int index) {
    ::part(*egg(index), "content")->removeChildren();
    egg(index)->setZ(0);
    play(index, Cup, Cup);
    const std::string place = numbered("prize", won_.content);
    // The strip is marked by hand, because ParseGame would already draw the new round if this was
    // the great prize.
    part(place + "/item")->setColor({200, 200, 215});
    part(place + "/taken")->setVisible(true);
    // The goods go to the page, and won_ keeps only the content number, by which updateBlank tells
    // whether a new round follows.
    const EggSmashed won = std::exchange(won_, EggSmashed{.content = won_.content});
    openPrize(*parent(), won, alive([this] { updateBlank(); }));
}

void EggSmashScreen::updateBlank() {
    // This ends what shows() began in smash. After the great prize that has to wait until
    // ResolveReStart has brought the new eggs.
    if (won_.content != 0) return rests();
    openNewEggs(*parent(), Rules::index(), alive([this] { ResolveReStart(); }));
}

void EggSmashScreen::ResolveReStart() {
    playSoundHit("ob_cri_hit", false);
    // ParseGame comes first, since its still frames would cut off the arrival. That takes 22
    // frames, about 0.37 seconds at sixty a second, just within the 0.4 below.
    ParseGame();
    for (int i = 0; i < Rules::kEggs; ++i) play(i, Comes, Came);
    after(0.4f, [this] { rests(); });
}

void EggSmashScreen::teach() {
    std::vector<Node*> whole;
    for (int i = 0; i < Rules::kEggs; ++i)
        if (!Rules::getEggFileBreak(i)) whole.push_back(egg(i));
    tryShowLesson(kPrizes, {part("strip")});
    // Only one of the two has something to point at: the button is hidden once a smash is paid,
    // and eggs cannot be picked before.
    if (!Rules::getIsJune())
        tryShowLesson(kPay, {part("smash")});
    else
        tryShowLesson(kPick, whole);
    if (Rules::index() > 1) tryShowLesson(kNewRound, {part("round")});
}

// In the moments, stand runs again to choose the next prize, 0 being the great one. It clears a
// payment, so golden_paid pays last and keeps 10 of its 20 hammers.
ScreenNeeds EggSmashScreen::needs() {
    return {.screen = kName,
            .open = [](Node& on) -> Node* { return ::show<EggSmashScreen>(on, kName); },
            .states = {{"new", atRound(1, 0, 10)},
                       {"half", atRound(3, 4, 12345)},
                       {"paid", atRound(2, 2, 14, true)},
                       {"golden", atRound(5, 1, 24)}},
            .moments = {{"big_prize_next", [] { atRound(1, 0, 15)(), Rules::stand(1, 0, 0); }},
                        {"golden_paid", [] { atRound(5, 1, 20)(), Rules::stand(5, 1, 3), Rules::pay(); }}}};
}

// --- the shop ---

bool FollowEggSmashPurpose::init() {
    if (!open("board_events/egg_shop.csb")) return false;
    bind<ItemCoinsWrite_only>(*part("coins"));
    countDown(*this, *part("time"), Rules::kEvent);
    const auto count = [this] { text("hammers/Text", grouped(Rules::event.tickets())); };
    count();
    // A deal can bring hammers while the pop-up is open, so the count is read again ten times a
    // second.
    every(0.1f, "hammers", [count](float) { count(); });
    constexpr const char* colours[] = {"pink", "cyan", "green", "blue", "pink"};
    for (std::size_t i = 0; i < std::size(colours); ++i)
        part<Sprite>(numbered("card", static_cast<int>(i)) + "/waits/card")
            ->setPicture("offers/deal_" + std::string(colours[i]) + ".png");
    // Tickets fly to the hammer purse as long as its node is there; everything else goes to the
    // end point of the coins.
    const auto to = [purse = Handle<Node>(part("hammers/hammer"))](GameItem item) {
        return item == GameItem::EggSmashTicket && purse ? purse.get()->worldPosition() : ItemCoinsWrite_only::endPos;
    };
    bind<DealCards>(*this, Rules::shop, "offers/wonder_card.csb", PrizeFlight{.to = to});
    return true;
}

ScreenNeeds FollowEggSmashPurpose::needs() {
    // The step is a row of the deals counted from 0: 3 is the first with a product, 22 brings four
    // goods. It is set after atRound, which begins the event anew.
    const auto comeTo = [](int step) {
        return [step] {
            atRound(1, 0, 14)();
            Rules::event.set(Rules::shop.slot, step);
        };
    };
    return {.screen = kName,
            .open = [](Node& on) -> Node* { return ::show<FollowEggSmashPurpose>(on, kName); },
            .states = {{"new", comeTo(0)}, {"for_money", comeTo(3)}, {"four", comeTo(22)}}};
}

EventPage eggDealBought(const std::vector<Item>& goods) {
    return {.layout = "board_events/egg_bought.csb", .goods = goods};
}

std::vector<ScreenNeeds> eggPopUps() {
    // Shared by the states, which write it, and the opener of the prize page, which reads it
    // later; being static, it outlives this call. 8 is a plain prize, 2 a two-prize egg, 0 the
    // great one.
    static int content;
    const auto holds = [](int which) { return [which] { content = which; }; };
    return {{.screen = "eggs_help", .open = openHelp},
            {.screen = "egg_prize",
             .open =
                 [](Node& on) {
                     atRound(1, 0, 10, true)();
                     // stand clears the payment that atRound made, so hammers and payment are
                     // given once more. With that, and with egg 0 still whole, smash has a result
                     // that can be used unchecked.
                     Rules::stand(1, 0, content);
                     Rules::event.letHave(Rules::kPrice);
                     Rules::pay();
                     return openPrize(on, *Rules::smash(0), {});
                 },
             .close = "",
             .states = {{"plain", holds(8)}, {"two", holds(2)}, {"big", holds(0)}}},
            {.screen = "new_eggs", .open = [](Node& on) { return openNewEggs(on, 5, {}); }, .close = "confirm"},
            {.screen = "egg_bought",
             .open =
                 [](Node& on) {
                     return show<EventNotice>(on, "egg_bought", eggDealBought({{GameItem::RainbowBall, 2}}));
                 },
             .close = "confirm"}};
}
