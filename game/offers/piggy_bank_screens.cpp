/*
 * Shows the pig in its bank, with the coins a won level drops, as it bursts after a purchase, and
 * on the map. Amounts and rules come from Pig, and the animations change no coins. The bank and
 * the icon ask Pig anew whenever they redraw; the drop is given the amounts before and after, the
 * burst is given the Sale, and both count from those. These two close themselves once their coins
 * have landed.
 */
#include "game/offers/piggy_bank_screens.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/purchases.h"
#include "game/events/event_popups.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

using Pig = LayerPiggyThanksgiving;

constexpr char kExplained[] = "piggy_guide";
const settings::Keys stored{{kExplained, 0}};

constexpr char kHelp[] = "piggy_bank_help";

// Seven pictures, from an empty pig to a full one.
std::string pictureOf(int coins) {
    constexpr int fullest = 6;
    // Multiplied before dividing, so whole numbers will do: 21,500 gives 129,000 / 65,000 = 1.
    // Picture 6 needs the full 65,000; 64,999 still gives 5.
    const int stage = std::clamp(coins, 0, Pig::fullCoinsCount) * fullest / Pig::fullCoinsCount;
    return "offers/pig_" + std::to_string(stage) + ".png";
}

auto holding(int coins, int days = 5) {
    return [=] {
        LevelXmlSyntax::SickLevel(40);
        // Lets a new period begin and empty the pig now; otherwise a later call could wipe the
        // coins set below. The level is set first, because under kFromLevel this returns before it
        // looks at the period.
        Pig::getLeftLinkage();
        setDefaultCent("piggy_coins", coins);
        setDefaultCent("piggy_endtime", getAllUneasy() + days * 86400 + 3600);
    };
}

constexpr FixedPage openHelp{kHelp, "offers/pig_help.csb"};

void squash(Node& pig) {
    // A tag of its own. A squash takes 0.22 seconds but coins land every 0.09, so the one still
    // running is stopped first, while the pig's other actions go on.
    constexpr int squashing = 7;
    pig.stopActions(squashing);
    pig.run(sequence({scaleTo(0.06f, 1.05f, 0.94f), ease(Ease::BackOut, scaleTo(0.16f, 1))}), squashing);
}

}  // namespace

// --- the bank ---

ScreenNeeds PiggyBankScreen::needs() {
    return {.screen = "piggy_bank",
            .open = [](Node& parent) -> Node* { return ::show<PiggyBankScreen>(parent, kName); },
            .states = {{"empty", holding(0)},
                       {"filling", holding(21500)},
                       {"ready", holding(46500)},
                       {"full", holding(65000)},
                       {"last_day", holding(52000, 0)}}};
}

bool PiggyBankScreen::init() {
    if (!open("offers/pig.csb", {.callsNext = true})) return false;
    button("help", [this] { openHelp(*parent()); });
    button("buy", [] { buy(Pig::kPig); });
    notify::observe(*this, "goods_bought", [this] {
        // The notice may be about other goods, so the pig itself is asked.
        if (Pig::hasPoll()) close();
    });
    text("price", packOf(Pig::kPig)->price);
    const auto tick = [this](float) {
        // Asked before ScheduleDisplay(), since it may begin a new period and empty the pig. The
        // -1 of a resting pig is shown as 0.
        text("time", getCriticalString(std::max(0, Pig::getLeftLinkage())));
        ScheduleDisplay();
    };
    tick(0);
    every(1, "BinaryTime", tick);
    return true;
}

void PiggyBankScreen::ScheduleDisplay() {
    const int coins = Pig::count();
    part<Sprite>("pig")->setPicture(pictureOf(coins));
    text("coins", grouped(coins));
    part<Bar>("bar")->setPercent(percentOf(coins, Pig::fullCoinsCount));
    part("mark/ready")->setVisible(coins >= Pig::openCoinsCount);
    // Depends on coins and purchase, not on the time left, so a pig with enough in it can still be
    // bought while it rests.
    part<Button>("buy")->setEnabled(Pig::forSale());
    part("last_day")->setVisible(Pig::lastDay());
    std::string info = textOf(coins >= Pig::fullCoinsCount   ? "passes:pig_full"
                              : coins >= Pig::openCoinsCount ? "passes:pig_ready"
                                                             : "passes:pig_needs");
    // A text with the placeholder gets the number of missing coins: at 21,500 that is 18,500.
    if (const auto at = info.find("%d"); at != std::string::npos)
        info.replace(at, 2, grouped(Pig::openCoinsCount - coins));
    text("info", info);
}

// --- a won level ---

ScreenNeeds DatagramPiggyGradeSave::needs() {
    return {.screen = "pig_saves",
            .open = [](Node& parent) -> Node* {
                return show<DatagramPiggyGradeSave>(parent, "pig_saves", 21500, 25123, [] {});
            },
            .close = "",
            .states = {{"first"}, {"later", [] { setDefaultCent(kExplained, 1); }}}};
}

bool DatagramPiggyGradeSave::init(int before, int after, const std::function<void()>& then) {
    before_ = before;
    after_ = after;
    if (!open("offers/pig_saves.csb", {.gone = then})) return false;
    showCoins(0);
    const bool first = DeliciousDefaultInt(kExplained) == 0;
    button("veil",
           [this, first] {
               // On the first visit a tap does nothing until the hint is there, then starts the
               // rain, and a tap during the rain closes. On later visits a tap closes at once.
               if (part("hint")->visible()) return rain();
               if (rains_ || !first) close();
           },
           {});
    constexpr float hint = 0.54f, begins = 0.4f;
    // Both branches write this->after, because the parameter of that name hides the method.
    if (first)
        this->after(hint, [this] { explain(); });
    else
        this->after(begins, [this] { rain(); });
    return true;
}

void DatagramPiggyGradeSave::explain() {
    setDefaultCent(kExplained, 1);
    Node* hint = part("hint");
    hint->setVisible(true);
    hint->setScale(0);
    hint->run(ease(Ease::BackOut, scaleTo(0.25f, 1)));
}

void DatagramPiggyGradeSave::rain() {
    constexpr int coins = 12;
    constexpr float apart = 0.09f, falls = 0.34f, rests = 0.7f;
    rains_ = true;
    // With the hint gone, the next tap closes instead of starting a second rain.
    part("hint")->setVisible(false);
    playSoundHit("ob_pro_hold", false);
    Node* slot = part("slot");
    for (int i = 0; i < coins; ++i) {
        auto* coin = slot->make<Sprite>("ui/coin.png");
        coin->setAnchor({0.5f, 0.5f});
        coin->setPosition(static_cast<float>(i % 3 - 1) * 46, 560);
        coin->setScale(0.62f);
        coin->setVisible(false);
        // Coin i waits its turn unseen, falls for 0.34 seconds and shrinks in the last 30 percent
        // of the way. The last one lands at 11 * 0.09 + 0.34 = 1.33, just before the sound at 1.42
        // and the closing at 2.12.
        coin->run(sequence({delay(apart * static_cast<float>(i)), show(),
                            together({ease(Ease::CubicIn, moveTo(falls, {0, 0})), rotateBy(falls, 200),
                                      sequence({delay(falls * 0.7f), scaleTo(falls * 0.3f, 0.2f, 0.5f)})}),
                            call([this, i] {
                                showCoins(static_cast<float>(i + 1) / coins);
                                squash(*part("pig"));
                            }),
                            removeSelf()}));
    }
    after(apart * coins + falls, [] { playSoundHit("ob_con_viable", false); });
    after(apart * coins + falls + rests, [this] { close(); });
}

void DatagramPiggyGradeSave::showCoins(float part) {
    // The last coin passes 1, which gives exactly after_. On the way from 21,500 to 25,123 the
    // first of twelve coins brings 301. The label stops at 65,000, while the drop is shown in full
    // even when it overshoots.
    const int fallen = static_cast<int>(static_cast<float>(after_ - before_) * part), now = before_ + fallen;
    text("coins", grouped(std::min(now, Pig::fullCoinsCount)));
    text("drop", "+" + grouped(after_ - now));
    this->part("drop")->setVisible(after_ > now);
    this->part<Sprite>("pig")->setPicture(pictureOf(now));
}

// --- it was bought ---

ScreenNeeds LayerSealedAggregationOpen::needs() {
    return {
        .screen = "pig_bought",
        .open = [](Node& parent) -> Node* {
            return show<LayerSealedAggregationOpen>(parent, "pig_bought", Sale{Pig::kPig, {{GameItem::Coins, 65000}}});
        },
        .close = ""};
}

bool LayerSealedAggregationOpen::init(const Sale& sale) {
    for (const Item& item : sale.goods) coins_ += item.count;
    if (!open("offers/pig_bought.csb")) return false;
    purse_ = bind<ItemCoinsWrite_only>(*part("coins"));
    purse_->waitFor(coins_);
    text("amount", grouped(coins_));
    button("collect", [this] { burst(); });
    after(7 / 6.0f, [] { playSoundHit("ob_ame_exit", false); });
    return true;
}

// The coins have been paid; these only show the way.
void LayerSealedAggregationOpen::burst() {
    constexpr int coins = 24;
    decided();
    for (const char* gone : {"collect", "coin", "amount"}) part(gone)->run(fadeOut(0.15f));
    // Both are in this screen's coordinates, since the flying coins are added to it and not to the
    // pig.
    const Vec2 to = toLocal(ItemCoinsWrite_only::endPos), from = toLocal(part("pig")->worldPosition());
    part("pig")->run(sequence({scaleTo(0.08f, 1.2f, 0.86f), together({scaleTo(0.12f, 1.5f), fadeOut(0.12f)})}));
    for (int i = 0; i < coins; ++i) {
        // 24 coins, 15 degrees apart, make a full circle, with neighbours at different distances.
        const float turn = static_cast<float>(i) * 15;
        const float away = i % 2 ? 250.0f : 160.0f;
        const float radians = turn * kPi / 180;
        auto* coin = add(std::make_unique<Sprite>("ui/coin.png"), 2);
        coin->setAnchor({0.5f, 0.5f});
        coin->setPosition(from);
        coin->setScale(0);
        coin->run(sequence(
            {delay(0.12f),
             ease(Ease::CubicOut, together({scaleTo(0.24f, 0.8f),
                                            moveBy(0.24f, {std::cos(radians) * away, std::sin(radians) * away})})),
             delay(0.02f * static_cast<float>(i)),
             ease(Ease::CubicIn, together({moveTo(0.42f, to), scaleTo(0.42f, 0.5f)})), call([this, i] {
                 // What is still under way after coin i. For 65,000 one share is 2708: the first
                 // landing leaves 62,284 and the last leaves 0. The 8 coins lost in the division
                 // arrive with the first.
                 purse_->waitFor(coins_ / coins * (coins - 1 - i));
                 if (i % 4 == 0) playSoundHit("availablehang", false);
             }),
             removeSelf()}));
    }
    // The last coin needs 0.12 + 0.24 + 23 * 0.02 + 0.42 = 1.24 seconds; closing sooner would cut
    // it off.
    after(1.35f, [this] { close(); });
}

// --- on the map ---

void PiggyHometownIcon::ScheduleDisplay() {
    constexpr int full = 1;
    CountdownIcon::ScheduleDisplay();
    part("last_day")->setVisible(Pig::lastDay());
    part("badge")->setVisible(Pig::count() >= Pig::openCoinsCount);
    Node& pig = look();
    if (Pig::count() < Pig::fullCoinsCount) {
        pig.stopActions(full);
        // Stopping can catch the pig in mid-swing, so it is set upright again.
        pig.setRotation(0);
    } else if (!pig.hasActions(full)) {
        // Started once and left alone: without the check of hasActions(), each redraw of a full
        // pig would lay another wobble on top.
        pig.run(forever(sequence(
                    {rotateTo(0.08f, -7), rotateTo(0.12f, 7), rotateTo(0.12f, -5), rotateTo(0.1f, 0), delay(1.2f)})),
                full);
    }
}

void PiggyHometownIcon::onEveningTouch() { WayToMap::TakeawayLayer(ELayers::PiggyBank); }

std::vector<ScreenNeeds> piggyPopUps() {
    return {
        {.screen = "pig_help", .open = openHelp}, DatagramPiggyGradeSave::needs(), LayerSealedAggregationOpen::needs()};
}
