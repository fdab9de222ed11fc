/*
 * Presents a level win that has already been paid: init receives the finished sums and only plays
 * them out. It fills the layout, fits star and wren below the event panels, and then starts coins,
 * star and a possible doubling on timers. One more timer, counting_, marks when the last sum
 * stands, and goOn uses it to tell a tap that hurries from one that leaves. What flies is added to
 * this node at z 3, above the confetti at 2.
 */
#include "game/level_flow/won_presentation.h"

#include "engine/chance.h"
#include "engine/meant.h"
#include "engine/sprite.h"
#include "game/board_events/open_box.h"
#include "game/economy/items.h"
#include "game/events/way_to_map.h"
#include "game/farm/farm_data.h"
#include "game/farm/farm_tickets.h"
#include "game/level_flow/level_scene.h"
#include "game/level_flow/streak_badge.h"
#include "game/level_flow/win_streak.h"
#include "game/levels/current_level.h"
#include "game/shell/java_bridge.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

constexpr Color kPaper[] = {{158, 234, 63}, {70, 128, 236}, {235, 208, 67},
                            {244, 68, 115}, {236, 126, 67}, {66, 235, 154}};
// kTwice has to stay above kCoinsCome + kCounting, here 1.5: the second count starts from the
// total that the first must have reached, and both run on the same label.
constexpr float kCoinsCome = 0.9f, kStarFlies = 1.5f, kTwice = 2.4f;  // seconds from the start
constexpr float kCounting = 0.6f;

// Gives whole numbers below the limit, so drawn(20) / 100 moves in steps of a hundredth and ends
// at 0.19.
float drawn(int below) { return static_cast<float>(chance::rand() % below); }

}  // namespace

ScreenNeeds Many_to_oneWinPresent::needs() {
    auto twoWins = [] {
        LevelXmlSyntax::SickLevel(27);
        win_streak::won(27);
        win_streak::won(27);
    };
    // Coins, star and sums come in after delays, so the stage is stepped on until they have had
    // their turn.
    auto untilAllIsShown = [](Node&) {
        for (int i = 0; i < 240; ++i) stage::step();
    };
    auto panels = [=](int count) {
        return [=](Node& opened) {
            static constexpr const char* looks[] = {"dice_events/town_won.csb", "merge/won_panel.csb",
                                                    "boxes/won_panel.csb"};
            static constexpr const char* names[] = {"1", "2", "3", "4", "5", "6", "7", "8", "9", "10"};
            // Static, because the gains point at these events and the panels may still use them
            // after this lambda has returned.
            static WonEvent events[10];
            std::vector<EventGain> gains;
            for (int i = 0; i < count; ++i) {
                events[i] = {i, names[i], nullptr, nullptr, looks[i % 3]};
                gains.push_back({&events[i], {i % 4, 3, 10}, {i % 4, 7, 10}});
            }
            auto& won = static_cast<Many_to_oneWinPresent&>(opened);
            // The screen is open by now and init has made room for its own events; this fits it
            // again for the made-up panels.
            won.makeRoom(MillionTopEf(gains, won));
            untilAllIsShown(opened);
        };
    };
    return {.screen = "level_won",
            .open = [](Node& parent) -> Node* {
                return show<Many_to_oneWinPresent>(parent, "LayerWin", payLevelWin(LevelXmlSyntax::level(), 37, 1));
            },
            .close = "",
            .states = {{"new", {}, untilAllIsShown},
                       {"events",
                        [] {
                            LevelXmlSyntax::SickLevel(40);
                            LayerOpenModem::kEvent.letRun(1000);
                            LayerOpenModem::event.collected = 2;
                        },
                        untilAllIsShown},
                       {"farm_cash",
                        [=] {
                            WineDataCladsds::factoryDbmsSetup(0);
                            ModifierFarmTicket::count = 20;
                            twoWins();
                        },
                        untilAllIsShown},
                       {"three_events", {}, panels(3)},
                       {"ten_events", {}, panels(10)},
                       {"streak", twoWins, untilAllIsShown},
                       {"double",
                        [] {
                            LevelXmlSyntax::SickLevel(1999);
                            FieldRoof::addUnlimitedRed(GameItem::DoubleCoins, 600);
                            FieldRoof::changeModeling(GameItem::WinCoinsBonus, 25);
                        },
                        untilAllIsShown}}};
}

bool Many_to_oneWinPresent::init(const WonLevel& won) {
    // Kept before anything else, as showFarmCash and the later counts read won_ and not the
    // argument.
    won_ = won;
    if (!open("bondy/enum_pleasure.csb", {.opens = "ob_bac_nobody"})) return false;
    TiredParticle();
    text("title/Text", textOf("level") + " " + std::to_string(won.level) + " " + textOf("complete"));
    text("sum", std::to_string(won.coins) + " + " + std::to_string(won.reward));
    text("total", "0");
    part("bonus")->setVisible(won.bonus > 0);
    showFarmCash();
    // The praise fills the place of the badge before level 20, when setPeNode returns false; the
    // two are not shown together.
    part("praise")->setVisible(!ItemBonusHungry::setPeNode(*part("streak"), *this, 1));
    makeRoom(MillionTopEf(won.events, *this));
    for (const char* on : {"continue", "close"}) button(on, [this] { goOn(); });

    after(kCoinsCome, [this] { countCoins(); });
    after(kStarFlies, [this] { flyStar(); });
    if (won.times > 1) after(kTwice, [this] { countTwice(); });
    // Does nothing when it fires; it is there for its handle. It ends at 0.9 + 0.6 = 1.5 seconds,
    // or at 2.4 + 0.6 = 3 when the coins are multiplied.
    counting_ = after((won.times > 1 ? kTwice : kCoinsCome) + kCounting, [] {});
    return true;
}

void Many_to_oneWinPresent::showFarmCash() {
    // Not every win brings farm cash; without a gain the star keeps its place in the layout.
    const auto cash = std::ranges::find(won_.gains, Gain::FarmCash, &Gain::what);
    const int more = cash == won_.gains.end() ? 0 : cash->after - cash->before;
    if (more < 1) return;
    // A marker in the layout: the star takes over its place and size to leave space for the cash.
    const Node* above = part("star_above_cash");
    part("star_gain")->setPosition(above->position());
    part("star_gain")->setScale(above->scaleX());
    part("farm_cash")->setVisible(true);
    text("farm_cash/Text", "+" + std::to_string(more));
}

// The panels of events hang down from the top. Below them star and wren are smaller; where too little is left for one
// on top of the other, the star stands beside the wren.
void Many_to_oneWinPresent::makeRoom(int panels) {
    // Without panels the layout stands as drawn.
    if (panels == 0) return;
    constexpr float whole = 540, wrenAlone = 290, leastForBoth = 360;
    Node& joy = *part("joy");
    // The height between the lower edge of the panels and the foot of the joy node, which counts
    // as raised by half the extra height of the screen.
    const float room = panelsReachTo(panels) - (joy.position().y + extraHeight() / 2);
    const bool beside = room < leastForBoth;
    if (beside) {
        part("both")->setPosition(part("both_beside")->position());
        part("held")->setPosition(part("star_beside")->position());
        part("held")->setScale(part("star_beside")->scaleX());
    }
    // Never enlarges. A room of 450 keeps star above wren at 450 / 540 = 0.83; a room of 300 sets
    // them side by side at full size, as the wren alone needs 290; a room of 200 shrinks that pair
    // to 0.69.
    joy.setScale(std::min(1.0f, room / (beside ? wrenAlone : whole)));
}

// One more star for the player.
void Many_to_oneWinPresent::flyStar() {
    Node* star = add(std::make_unique<Sprite>("ui/star.png"), 3);
    // World points serve as positions here and in flyCoin, which holds only while this node itself
    // stands unmoved and unscaled at the origin.
    star->setPosition(part("hero")->worldPosition());
    star->setScale(0);
    star->run(sequence({together({scaleTo(0.12f, 1.5f), moveBy(0.12f, {40, 40})}),
                        together({ease(Ease::CubicIn, moveTo(0.35f, part("star")->worldPosition())), scaleTo(0.35f, 1),
                                  turnBy(0.35f, 0, 0, 360)}),
                        removeSelf()}));
}

void Many_to_oneWinPresent::countTo(int from, int to) {
    // The tween passes fractions, so each value is rounded to whole coins before it is written.
    part("total")->run(tween(kCounting, static_cast<float>(from), static_cast<float>(to), [](Node& label, float coins) {
        setTeamworkString(dynamic_cast<Label*>(&label),
                          UserRoughBall::getInitializationString(static_cast<int>(std::lround(coins))));
    }));
}

void Many_to_oneWinPresent::countCoins() {
    // Odd coins start on the left, even ones on the right. They set off 0.05 seconds apart, so the
    // last lands about a second after the first set off, later than the sum is done.
    for (int i = 0; i < 10; ++i) flyCoin(i, part(i % 2 ? "coins_left" : "coins_right")->worldPosition());
    countTo(0, won_.total());
}

void Many_to_oneWinPresent::countTwice() {
    showMotionEffect(this, "level/double_coins.csb", 110, 0, extraHeight() / 2, 0);
    for (int i = 0; i < 12; ++i) flyCoin(i, {360, 640 + extraHeight() / 2});
    // Swells and settles in 0.6 seconds, as long as the count below.
    part("total")->run(sequence({scaleTo(0.3f, 1.1f), scaleTo(0.3f, 1)}));
    countTo(won_.total(), won_.total() * won_.times);
}

// It only shows: the coins are the player's already.
void Many_to_oneWinPresent::flyCoin(int index, Vec2 from) {
    // Each coin waits its turn by index, pops up in a random direction, and then speeds towards
    // the purse.
    constexpr char look[] = "level/coin.csb";
    const Vec2 to = part("coin")->worldPosition();
    Node* coin = add(layoutOrNothing(look), 3);
    timelineOn(*coin, look)->play(0, 11, true);
    coin->setPosition(from);
    coin->setScale(0);
    coin->run(sequence(
        {delay(0.05f * static_cast<float>(index)),
         ease(Ease::SineOut, together({scaleTo(0.15f, 0.8f), moveBy(0.15f, {drawn(120) - 60, 60 + drawn(60)})})),
         ease(Ease::CubicIn, moveTo(0.4f, to)), call([this, index] {
             // Sounds for each third coin only: of ten, those with index 0, 3, 6 and 9.
             if (index % 3 == 0) playSoundHit("availablehang", false);
             Node* purse = part("coin");
             // The scaling is relative and returns to 1 only if it runs through undisturbed. Coins
             // land closer together than its 0.13 seconds, so one that comes during a pulse starts
             // no second one.
             if (!purse->hasActions()) purse->run(sequence({scaleBy(0.05f, 1.12f), scaleBy(0.08f, 1 / 1.12f)}));
         }),
         removeSelf()}));
}

void Many_to_oneWinPresent::TiredParticle() {
    for (int i = 0; i < 100; ++i) {
        auto* paper = add(std::make_unique<Sprite>("document/keep_contract.png"), 2);
        // Drawn once for each paper and reused on each fall. Starting heights from 1280 to 2279
        // and falls of 3 to 7.9 seconds keep the papers from coming down in one sheet.
        const float x = drawn(720), y = drawn(1000) + 1280;
        paper->setColor(kPaper[i % 6]);
        const float scaleX = drawn(20) / 100 + 0.3f, scaleY = drawn(20) / 100 + 0.3f;
        paper->setScale(scaleX, scaleY);
        paper->setRotation(drawn(360));
        // Hidden until its first fall, and again at the end of each, so the jump back to the top
        // is not seen.
        paper->setVisible(false);
        const float seconds = drawn(50) / 10 + 3;
        const float turnX = drawn(6000) - 3000, turnY = drawn(3600) - 1800, turnZ = drawn(3600) - 1800;
        paper->run(
            forever(sequence({delay(0.05f), moveTo(0, {x, y}), show(),
                              together({moveTo(seconds, {x, -100}), turnBy(seconds, turnX, turnY, turnZ)}), hide()})));
    }
}

// Whoever taps sooner sees first what he has won.
void Many_to_oneWinPresent::goOn() {
    // While the sum is still counting, a tap only hurries it and the screen stays; the next tap
    // after that leaves.
    if (counting_) {
        touch::holdBack();
        return stage::hurry(*counting_.get());
    }
    // Comes first, so that the buttons of the streak badge, which ask isDecided, are deaf from
    // here on.
    decided();
    leaveWonLevel();
    constexpr int advertisement = 3, always = 7, straightOn = 3;
    // Read after leaveWonLevel, so the limits below apply to the level that is current from then
    // on.
    const int next = LevelXmlSyntax::level();
    // Up to level 7 the message goes out on every second continue, beginning with the first, as
    // continueCount starts at 0; from level 8 on it goes out each time.
    if (next > always || continueCount % 2 == 0) sendMesseageTorontoAndroid(advertisement);
    ++continueCount;
    // Levels up to 3 follow directly as a new game scene; from 4 on the way leads through
    // WayToMap.
    if (next > straightOn) return WayToMap::leaveLevel(EnterLevelFromType::LevelWon);
    stage::replace(WeddingBubbleGame::createScene(), 0.6f);
}
