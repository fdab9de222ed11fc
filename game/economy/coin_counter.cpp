/*
 * Shows the coin balance and lets coins fly into it. Living counters register in one shared list,
 * and each draws the saved balance minus what any of them still waits to see arrive. A counter
 * claims the shared endPos when it comes and hands it back when it goes. A flight aimed at endPos
 * first asks purseFor for a counter in view, which may bring in a visiting purse; then twelve
 * coins pay their shares on landing, and a timer pays the remainder.
 */
#include "engine/chance.h"
#include "engine/notify.h"
#include "engine/stage.h"
#include "engine/streak.h"
#include "game/economy/coins.h"
#include "game/economy/items.h"
#include "game/shell/at_rest.h"
#include "game/shell/flight.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/popup.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>
#include <cmath>
#include <ranges>

using namespace engine;

namespace {

// Away from the edges, so that what flies never leaves the screen.
Vec2 onScreen(Vec2 at) {
    // The field is 720 wide and 1280 plus extraHeight() high, so an x of 700 is pulled back to
    // 660.
    constexpr float edge = 60;
    return {std::clamp(at.x, edge, 720 - edge), std::clamp(at.y, edge, 1280 + extraHeight() - edge)};
}

}  // namespace

void ItemCoinsWrite_only::init() {
    button("button", atRest([this] {
               if (!isShowing(look())) coins::openStore();
           }));
    notify::observe(*this, "gold_count_change", [this] { ScheduleDisplay(); });
    ScheduleDisplay();
    counters_.push_back(this);
    // Saved before this counter claims endPos; the destructor needs it to hand the target back.
    below_ = endPos;
    auto standsHere = [this] { endPos = coin_ = look().toWorld({-84, 0}); };
    standsHere();
    after(0.5f, standsHere);  // it may come in with the header
}

ItemCoinsWrite_only::~ItemCoinsWrite_only() {
    std::erase(counters_, this);
    if (waitsFor_ > 0) engine::notify::post("gold_count_change");  // whoever is left shows them now
    // Handed back only while this counter still holds the target; if another has claimed endPos
    // since, that claim stands.
    if (endPos == coin_) endPos = below_;
}

// The amount held back lowers the number on every registered counter, not just this one, so all
// are redrawn. It replaces the earlier amount; 0 releases it.
void ItemCoinsWrite_only::waitFor(int coins) {
    waitsFor_ = coins;
    for (ItemCoinsWrite_only* each : counters_) each->ScheduleDisplay();
}

// With 5,300 saved and one counter waiting for 300, all of them show 5,000. The floor of 0 matters
// when coins are spent while others are still awaited.
void ItemCoinsWrite_only::ScheduleDisplay() {
    int now = count();
    for (const ItemCoinsWrite_only* each : counters_) now -= each->waitsFor_;
    now = std::max(0, now);
    // shown_ starts at 0, so the first drawing stays still; afterwards a rise plays the animation
    // and a purchase does not.
    if (now > shown_ && shown_ > 0) timelineOn(look(), "economy/coins.csb")->play(1, 16, false);
    shown_ = now;
    setTeamworkString(part<Label>("Text"), UserRoughBall::getInitializationString(shown_));
}

Vec2 ItemCoinsWrite_only::KnapsackControlPoint(Vec2 from, Vec2 to) { return FieldRoof::evening_peTea(from, to); }

bool ItemCoinsWrite_only::canBeSeen() const {
    return running() && visibleInTree() && !leaves(this) && !isCovered(*stage::scene(), this);
}

// Where coins can be seen to arrive: when there is no purse, or something covers it, one comes in for them.
Vec2 ItemCoinsWrite_only::purseFor(Node& parent) {
    static constexpr char kVisitor[] = "purse_for_coins", look[] = "economy/coins.csb";
    constexpr float stays = 2.9f, comes = 0.3f;
    const Vec2 toCoin{-84, 0}, aside{0, 160};
    // Searches from the newest counter back. Visitors are skipped by name, or a visiting purse
    // would count as the resident that sends it away.
    const auto resident = []() -> const ItemCoinsWrite_only* {
        for (ItemCoinsWrite_only* each : std::views::reverse(counters_))
            if (each->look().name() != kVisitor && each->canBeSeen()) return each;
        return nullptr;
    };
    if (const auto* there = resident()) return there->coin_;
    Node* purse = parent.child(kVisitor);
    if (purse && !purse->visible()) {
        purse->remove();
        purse = nullptr;
    }
    if (!purse) {
        // If a registered counter holds endPos but can't be seen, the visitor takes its place, so
        // that the coin lies on the same spot: endPos minus toCoin is 84 to the right of it.
        const auto last = std::ranges::find(counters_.rbegin(), counters_.rend(), endPos, &ItemCoinsWrite_only::coin_);
        const Vec2 place = last != counters_.rend() ? endPos - toCoin : Vec2{592, 1120 + extraHeight()};
        purse = parent.add(layoutOrNothing(look), 11, kVisitor);
        purse->setPosition(place);
        // Bound at its resting place and shifted aside afterwards, so the coin is measured where
        // it will end up. The slide takes 0.3 s and is over before init measures again at 0.5 s.
        bind<ItemCoinsWrite_only>(*purse);
        hideBelowTheNext(*purse);
        purse->setPosition(place + aside);
        purse->run(ease(Ease::BackOut, moveTo(comes, place)));
        purse->every(0.1f, kVisitor, [purse, resident](float) {
            if (resident()) purse->remove();  // a second one beside it
        });
    }
    const Vec2 to = endPos;
    // Each further call restarts the 2.9 s stay, so a purse already in view waits for the newest
    // flight too.
    purse->stopActions(1);
    purse->run(sequence({delay(stays), fadeTo(comes, 0), removeSelf()}), 1);
    return to;
}

void ItemCoinsWrite_only::AddressAddCoinsEffect(Node& parent, Vec2 from, Vec2 to, int n, Owed owed) {
    constexpr int coins = 12;
    constexpr float flight = 1.5f, burst = 0.3f;
    constexpr char layout[] = "level/coin.csb";
    if (!owed) owed = owe(GameItem::Coins, n);
    // An exact comparison: whoever passes endPos itself gets a visible purse, while any other
    // target is used as given.
    if (to == endPos) to = purseFor(parent);
    playSoundHit("usterm", false);
    float last = 0;
    for (int i = 0; i < coins; ++i) {
        const auto drawn = [](int below) { return static_cast<float>(chance::rand() % below); };
        const float wait = drawn(3) * 0.02f + 0.04f * static_cast<float>(i);
        last = std::max(last, wait);
        // They leap apart first, each its own way; 137.5 degrees lie between two of them, so that none are neighbours.
        const float way = static_cast<float>(i) * 2.4f, far = 45 + drawn(60);
        const Vec2 apart = onScreen(from + Vec2{std::cos(way), std::sin(way)} * far);
        // Nor do they form up on their way: each comes to the purse from a side of its own.
        constexpr float fan = 1.9f, near = 300;
        const Vec2 back = from - to;
        // 5 and 12 share no divisor, so i * 5 % 12 takes each value from 0 to 11 once, and
        // successive coins land far apart in the fan. Coin 1 gets 5/11 and turns about -0.09 rad
        // from the middle, coin 2 gets 10/11 and turns about 0.78.
        const float side = std::atan2(back.y, back.x) + fan * (static_cast<float>(i * 5 % coins) / (coins - 1) - 0.5f);
        const Vec2 first = onScreen(KnapsackControlPoint(apart, to)),
                   second = onScreen(to + Vec2{std::cos(side), std::sin(side)} * std::min(near, back.length()));
        // Trail and coin run this same action, which keeps them together. The burst is taken out
        // of the flight time, so a coin lands 1.5 s after its wait.
        const Action fly = sequence({delay(wait), ease(Ease::CubicOut, moveTo(burst, apart)),
                                     ease(Ease::SineIn, bezierTo(flight - burst, first, second, to))});

        auto* trail = parent.make<Streak>(0.3f, 5.0f, 26.0f, Color{150, 104, 36}, "parallel/unique/abst_cleanup.png");
        trail->setBlend(Blend::Additive);
        trail->setZ(11);
        trail->setPosition(from);
        trail->run(sequence({fly, delay(0.3f), removeSelf()}));
        hideBelowTheNext(*trail);

        Node* coin = parent.add(layoutOrNothing(layout), 11);
        Timeline* spin = timelineOn(*coin, layout);
        spin->setSpeed(0.5f + drawn(10) * 0.05f);
        spin->play(0, 11, true);
        coin->setRotation(drawn(360));
        coin->setPosition(from);
        coin->setScale(0);
        coin->run(sequence({delay(wait), scaleTo(0.12f, 1)}));
        hideBelowTheNext(*coin);
        // Each landing pays a twelfth, rounded down: of 100 coins, 8 apiece make 96. With n below
        // 12 these shares are 0 and the timer below pays everything.
        coin->run(sequence({fly, callWithNode([=, &parent](Node& landed) {
                                owed.pay(GameItem::Coins, n / coins);
                                if (i == 0) playSoundHit("availablehang", false);
                                if (i % 3 == 0 && landed.opacity() == 255)
                                    showMotionEffect(&parent, "economy/coin_lands.csb", 20, to.x, to.y, 0);
                            }),
                            removeSelf()}));
    }
    // Pays what the division left over, 4 of 100, a tenth of a second after the last coin has
    // landed. The handle to this timer is what fly() looks at, so a flight counts as under way
    // until then.
    flight_ = parent.after(last + 0.1f + flight, [=] { owed.pay(GameItem::Coins, n % coins); });
    flight_->setZ(11);  // as the coins: they also fly over pop-ups
    flight_->make<Engages>();
}
