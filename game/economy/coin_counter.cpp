#include "engine/chance.h"
#include "engine/notify.h"
#include "game/economy/coins.h"
#include "game/economy/items.h"
#include "game/shell/at_rest.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

void ItemCoinsWrite_only::init() {
    button("button", atRest(coins::openStore));
    notify::observe(*this, "gold_count_change", [this] { ScheduleDisplay(); });
    ScheduleDisplay();
    below_ = endPos;
    auto standsHere = [this] { endPos = coin_ = look().toWorld({-84, 0}); };
    standsHere();
    after(0.5f, standsHere);  // it may come in with the header
}

ItemCoinsWrite_only::~ItemCoinsWrite_only() {
    if (endPos == coin_) endPos = below_;
}

void ItemCoinsWrite_only::ScheduleDisplay() {
    if (count() > shown_ && shown_ > 0) timelineOn(look(), "economy/coins.csb")->play(1, 16, false);
    shown_ = count();
    setTeamworkString(part<Label>("Text"), UserRoughBall::getInitializationString(shown_));
}

Vec2 ItemCoinsWrite_only::KnapsackControlPoint(Vec2 from, Vec2 to) { return FieldRoof::evening_peTea(from, to); }

void ItemCoinsWrite_only::AddressAddCoinsEffect(Node& parent, Vec2 from, Vec2 to, int n, Owed owed) {
    constexpr int coins = 12;
    constexpr char layout[] = "level/coin.csb";
    if (!owed) owed = owe(GameItem::Coins, n);
    playSoundHit("usterm", false);
    float last = 0;
    for (int i = 0; i < coins; ++i) {
        auto coin = layoutOrNothing(layout);
        timelineOn(*coin, layout)->play(0, 11, true);
        coin->setRotation(static_cast<float>(chance::rand() % 360));
        coin->setPosition(from);
        coin->setVisible(false);
        const Vec2 first = KnapsackControlPoint(from, to), second = KnapsackControlPoint(from, to);
        const float wait = static_cast<float>(chance::rand() % 3) * 0.02f + 0.04f * static_cast<float>(i);
        last = std::max(last, wait);
        coin->run(sequence({show(), delay(wait), bezierTo(1.5f, first, second, to), call([=] {
                                owed.pay(GameItem::Coins, n / coins);
                                if (i == 0) playSoundHit("availablehang", false);
                            }),
                            removeSelf()}));
        parent.add(std::move(coin), 11);
    }
    parent.after(last + 0.1f + 1.5f, [=] { owed.pay(GameItem::Coins, n % coins); });
}
