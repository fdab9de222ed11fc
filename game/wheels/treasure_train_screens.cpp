/*
 * Plays out on screen what the rules have already settled. A tap makes spin() fetch a result,
 * selectFather() then moves the light lantern by lantern through timers that call it again, and
 * load() tosses the prize into its wagon. Once the full train is sold or swapped for a new one,
 * trainInstance() rolls it out, empties the wagons while it is away and rolls it back in. Each of
 * these sequences starts with shows() and ends with rests(), so a new branch has to reach rests()
 * too. ScheduleDisplay() draws the resting state from the rules alone.
 */
#include "game/wheels/treasure_train_screens.h"

#include "engine/meant.h"
#include "engine/settings.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/purchases.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <numbers>
#include <utility>

using namespace engine;

namespace {

using Rules = NeitherSaleWomanExpress;

constexpr int kRound = Rules::kSegments;  // a tap brings the end only in the last one

constexpr char kLessonsKey[] = "te_guide";
const settings::Keys stored{{kLessonsKey, 0}};
constexpr GuideStep::Progress kLessons{kLessonsKey};
constexpr Lessons lesson{kLessons};
constexpr GuideStep kSpin =
    lesson({.due = 1, .says = "treasure_express:load", .lines = 1, .bubbleY = 480, .hand = {0, 90}});
constexpr GuideStep kTrain = lesson({.due = 2,
                                     .says = "treasure_express:guide_full",
                                     .lines = 1,
                                     .bubbleY = 560,
                                     .hand = {0, 150},
                                     .tap = GuideStep::EndsAnywhere});

// Coins lie in a chest or a bag, all else looks as in the player's bag.
void showPrize(Node& place, int segment) {
    // A wagon's place is filled again with each later train, so the old prize has to go first.
    place.removeChildren();
    if (Rules::jackpot(segment)) {
        place.make<Sprite>(segment == 2 ? "wheels/coins_4.png" : "wheels/coins_2.png");
        return;
    }
    auto icon = FieldRoof::getNode(Rules::prize(segment).item, 1, 0, false);
    part(*icon, "Text")->setVisible(false);
    place.add(std::move(icon));
}

std::string amount(int segment) { return (Rules::jackpot(segment) ? "" : "×") + grouped(Rules::prize(segment).count); }

constexpr FixedPage openHelp{"LayerSaleTreasureExpressHelp", "wheels/train_help.csb"};

// Prepares a state to open the screen in. The work waits in the returned function, which holds its
// own copies of the arguments. At most four segments may be carried: the wagons begin at slot 4
// and Period sits at slot 8.
std::function<void()> with(int tickets, std::vector<int> carried) {
    return [=] {
        kLessons.set(3);
        Rules::kEvent.beganAnHourAgo();
        Rules::reset();
        Rules::event.letHave(tickets);
        Rules::event.set(Rules::Loaded, static_cast<int>(carried.size()));
        Rules::event.set(Rules::FirstWagon, carried);
    };
}

}  // namespace

constexpr GuideStep kTrainIconLesson = lesson.atIcon("treasure_express:guide_icon");

ScreenNeeds TreasureTrainScreen::needs() {
    return {.screen = kName,
            .open = [](Node& parent) -> Node* { return ::show<TreasureTrainScreen>(parent, kName); },
            .states = {{"new", with(10, {})},
                       {"loading", with(12345, {1, 2, 4})},
                       {"full", with(40, {1, 2, 4, 7})},
                       {"full_again", [] {
                            // Run at once and before the next line, since it resets the event; the
                            // zero set afterwards leaves no free train, so the price in coins is
                            // shown.
                            with(0, {8, 11, 3, 9})();
                            Rules::event.set(Rules::FreeTrains, 0);
                        }}}};
}

bool TreasureTrainScreen::init() {
    if (!open("wheels/train.csb", Rules::kEvent)) return false;
    for (int i = 0; i < Rules::kSegments; ++i) {
        Node* lantern = part(numbered("lantern", i));
        if (Rules::jackpot(i)) ::part<Sprite>(*lantern, "body")->setPicture("wheels/lantern_best.png");
        showPrize(*::part(*lantern, "prize"), i);
        setTeamworkString(::part<Label>(*lantern, "amount"), amount(i));
    }
    for (const char* price : {"waiting/price", "take/price"}) text(price, packOf(Rules::product())->price);
    text("costs/Text", grouped(Rules::kNewTrain));
    whenFree("spin", touch::whenMeant([this] { spin(); }));
    whenFree("tickets", [this] { popUpAndGo(*part("tip")); });
    sells("take", Rules::product);
    whenFree("new", touch::whenMeant([this] { newSeries(); }), {});
    whenFree("help", [this] { openHelp(*parent()); });
    // A finger counts only when fewer than twelve hops are left, and one that counted is not
    // undone by later ones. hops_ is also below twelve at rest, so touches between spins set the
    // flag as well, and spin() must clear it.
    part("lanterns")->watchFingers([this] { hurried_ |= hops_ < kRound; });
    ScheduleDisplay();
    return true;
}

void TreasureTrainScreen::ScheduleDisplay() {
    const bool full = Rules::full();
    const int free = Rules::DiningroomCount();
    text("tickets/Text", outOf(Rules::event.tickets(), Rules::kPrice));
    for (const char* node : {"play", "waiting", "guest1", "guest2"}) part(node)->setVisible(!full);
    for (const char* node : {"full", "offers"}) part(node)->setVisible(full);
    part<Button>("new")->setEnabled(Rules::awaitsNew());
    part("costs")->setVisible(free < 1);
    part("free")->setVisible(free > 0);
    if (free > 0) text("free", textOf("free") + " " + outOf(free, 1));
    showWagons(Rules::goodsRelax());
    showLight(Rules::index(), 0);
}

void TreasureTrainScreen::teach() {
    if (Rules::goodsRelax() == 0)
        tryShowLesson(kSpin, {part("spin")});
    else
        tryShowLesson(kTrain, {part("wagon2")});
}

void TreasureTrainScreen::showWagons(int loaded) {
    for (int wagon = 0; wagon < Rules::kWagons; ++wagon) showWagon(wagon, wagon < loaded ? Rules::WhenItem(wagon) : -1);
}

void TreasureTrainScreen::showWagon(int wagon, int segment) {
    Node* shown = part(numbered("wagon", wagon));
    auto* label = ::part<Label>(*shown, "amount");
    label->setVisible(segment >= 0);
    if (segment < 0) return ::part(*shown, "prize")->removeChildren();
    showPrize(*::part(*shown, "prize"), segment);
    setTeamworkString(label, amount(segment));
}

void TreasureTrainScreen::showLight(int at, int trail) {
    for (int i = 0; i < Rules::kSegments; ++i) {
        // How many lanterns back from the light this one is, counted round the ring. Adding the
        // twelve first keeps the remainder from going negative: with the light at 1, lantern 11
        // gives (1 - 11 + 12) % 12 = 2.
        const int behind = (at - i + Rules::kSegments) % Rules::kSegments;
        Node* lantern = part(numbered("lantern", i));
        ::part(*lantern, "lit")->setVisible(behind == 0);
        Node* glow = ::part(*lantern, "glow");
        glow->setVisible(behind <= trail);
        // With a trail of 2 the visible glows have opacities 255, 175 and 95.
        glow->setOpacity(255 - 80 * behind);
        lantern->setZ(behind == 0 ? 1 : 0);
        lantern->setScale(behind == 0 ? 1.12f : 1);
    }
}

// --- a spin ---

void TreasureTrainScreen::spin() {
    const auto spin = Rules::spin();
    if (!spin) return popUpAndGo(*part("tip"));
    shows();
    spin_ = *spin;
    at_ = spin_.from;
    text("tickets/Text", outOf(Rules::event.tickets(), Rules::kPrice));
    flyTicket("wheels/ticket_train.png", *part("tickets"), part(numbered("lantern", at_))->worldPosition());
    hurried_ = false;
    // selectFather() makes one hop and then as many more as it is told, so 15 steps start with 14.
    selectFather(spin_.steps - 1);
}

// Quick at first; the last eight are slower each time, and sound higher.
void TreasureTrainScreen::selectFather(int left) {
    hops_ = left;
    constexpr int slow = 8;
    constexpr float quick = 0.025f;
    // With 8 or more hops left the wait is 0.025 s; below that it grows from 0.025 s at 7 to 0.2 s
    // at 0. hurried_ is read anew at each hop, so a touch in the slow part takes effect with the
    // next one. Twice the wait follows the hop, which makes 0.075 s for a quick one and 0.6 s for
    // the last.
    const float wait = left >= slow || hurried_ ? quick : quick * static_cast<float>(slow - left);
    after(wait, [this, left, wait] {
        at_ = (at_ + 1) % Rules::kSegments;
        showLight(at_, 2);
        Node* lantern = part(numbered("lantern", at_));
        // A scaling left over from an earlier hop would fight with the new one.
        lantern->stopActions();
        lantern->setScale(1.24f);
        lantern->run(scaleTo(0.1f, 1.12f));
        playSoundHit(left == 0      ? "ob_fin_weigh"
                     : left == 1    ? "light_last"
                     : left >= slow ? "ob_des_session"
                                    : "light_slows",
                     false);
        after(2 * wait, [this, left] { left > 0 ? selectFather(left - 1) : load(); });
    });
}

void TreasureTrainScreen::load() {
    constexpr float rises = 0.3f;
    playSoundHit("ob_row_describe", false);
    showLight(at_, 0);
    // The flying prize is a child of the screen, so both ends of its way are turned into the
    // screen's coordinates.
    const Vec2 from = toLocal(part(numbered("lantern", at_))->worldPosition());
    const Vec2 to = toLocal(part(numbered("wagon", spin_.wagon) + "/prize")->worldPosition());
    addParticleGac(this, "document/meta_lake.plist", from, {}, 0.8f);
    Node* prize = add(std::make_unique<Node>(), 1);
    showPrize(*prize, spin_.segment);
    prize->setPosition(from);
    prize->setScale(0.72f);
    prize->run(sequence(
        {ease(Ease::BackOut, scaleTo(rises, 1.2f)),
         tossed({.to = to, .seconds = 0.8f, .height = 140, .size = 0.76f, .grows = Ease::SineIn}), call([this] {
             // The wagon gets its prize only when the flying one lands; that one is removed right
             // after this call.
             showWagon(spin_.wagon, spin_.segment);
             part("train")->run(sequence({moveBy(0.06f, {0, -5}), ease(Ease::BackOut, moveBy(0.2f, {0, 5}))}));
             rests();
             if (Rules::full()) part("full")->run(sequence({scaleTo(0, 0.3f), ease(Ease::BackOut, scaleTo(0.33f, 1))}));
         }),
         removeSelf()}));
}

// --- it leaves ---

bool TreasureTrainScreen::isSold() {
    // The rules already have an empty train while the full one is still on display: that gap marks
    // a sale not yet shown. A true result has also called shows(), so the caller must see to it
    // that trainInstance() follows.
    if (Rules::full() || !part("full")->visible()) return false;
    shows();
    return true;
}

void TreasureTrainScreen::newSeries() {
    // A new train may be free, so the balance before and after tells whether a coin should fly.
    const int coins = ItemCoinsWrite_only::count();
    if (!Rules::newSeries()) return;
    if (ItemCoinsWrite_only::count() < coins) flyTicket("ui/coin.png", *part("coins"), part("new")->worldPosition());
    trainInstance(true);
}

// The wheels turn as far as the rails pass below them.
void TreasureTrainScreen::roll(float by, float seconds, Ease shape) {
    // Distance over radius gives the angle in radians, turned into degrees below. Leaving means a
    // way of -858, which is about -1821 degrees for a large wheel of radius 27.
    part("train")->run(ease(shape, moveBy(seconds, {by, 0})));
    // Stops at the first number that has no wheel, so the numbers must run without a gap.
    for (int i = 0; part("train")->find(numbered("roll", i)); ++i) {
        const bool large = i == 1 || i == 2;
        const float radius = large ? 27 : 17.4f;
        part(numbered("roll", i))->run(ease(shape, rotateBy(seconds, by / radius * 180 / std::numbers::pi_v<float>)));
    }
}

void TreasureTrainScreen::trainInstance(bool anew) {
    constexpr float stands = 318, ahead = -540, behind = 1300;
    const float seconds = anew ? 1 : 2;
    shows();
    playSoundHit(anew ? "ob_ser_festival" : "ob_int_transactional", false);
    for (const char* gone : {"full", "offers"}) part(gone)->setVisible(false);
    for (const char* waves : {"guest1", "guest2"}) part(waves)->setVisible(true);
    Timeline* steam = timelineOn(*part("steam"), "wheels/steam.csb");
    steam->setSpeed(2);
    roll(ahead - stands, seconds, Ease::SineIn);
    // The extra 0.2 s lets the way out finish before the train is set down on the other side; a
    // move still running would pull it on.
    after(seconds + 0.2f, [this, anew, seconds, steam] {
        if (!anew) playSoundHit("ob_mov_coke", false);
        showWagons(0);
        part("train")->setX(behind);
        roll(stands - behind, seconds, Ease::SineOut);
        after(seconds, [this, steam] {
            steam->setSpeed(1);
            part("train")->setX(stands);
            rests();
        });
    });
}

// --- pages ---

EventPage trainBought(const Sale& sale) {
    auto* screen = dynamic_cast<TreasureTrainScreen*>(stage::scene()->find(TreasureTrainScreen::kName));
    // Without the screen, or with no departure outstanding, the page only lists the goods.
    // Otherwise confirming it sends the train off, which also brings the rests() that isSold()
    // left open.
    if (!screen || !screen->isSold()) return {.layout = "wheels/train_bought.csb", .goods = sale.goods};
    return {.layout = "wheels/train_bought.csb", .goods = sale.goods, .confirmed = screen->alive([screen] {
                screen->trainInstance();
            })};
}

std::vector<ScreenNeeds> treasureTrainPages() {
    return {{.screen = "treasure_train_help", .open = openHelp},
            {.screen = "treasure_train_bought",
             .open =
                 [](Node& on) {
                     const EventPage page = trainBought({.goods = {{GameItem::Lightning, 4},
                                                                   {GameItem::Coins, 50000},
                                                                   {GameItem::RainbowBall, 3},
                                                                   {GameItem::Glowworm, 4}}});
                     return show<EventNotice>(on, "LayerSaleTreasureExpressComplete", page);
                 },
             .close = "confirm"}};
}
