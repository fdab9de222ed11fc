// What happens on an island after a tap. The rules have decided it; this only shows it.
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/dice_events/dash.h"
#include "game/dice_events/dash_popups.h"
#include "game/economy/chest_rewards.h"
#include "game/economy/coins.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kToken[] = "dice_events/dash_token.csb", kStone[] = "dice_events/dash_stone.csb",
               kTree[] = "dice_events/dash_tree.csb";
// Seconds from a bill's start to its arrival at the money icon. land() and takeStone() time their
// waits by it, so a change here moves them too.
constexpr float kMoneyFlies = 0.7f;

}  // namespace

// Rules::roll() has stored the whole result before anything moves; without dice it returns nothing
// and the tap has no effect. won_ keeps the result for the chain of callbacks that follows, until
// settle() empties it.
void GameDreamPath::roll() {
    std::optional<DashRoll> decided = Rules::roll();
    if (!decided) return;
    shows();
    won_ = std::move(*decided);
    setDefaultCent("showDiceGuideTimes", saturatedSum(DeliciousDefaultInt("showDiceGuideTimes"), 1));
    part("hint")->setVisible(false);
    tray_.roll(won_.roll);
    after(DiceTray::kThrown, [this] {
        // takeStone() hid the stone where she stopped; it comes back as she leaves.
        showItem(won_.roll.from, true);
        walk(
            *token_, Rules::kBoard, won_.roll.way, [this](int square) { return placeOf(square); },
            [this](const DiceStep& step) { stepped(step); }, [this] { land(); });
    });
}

// She looks where she walks.
void GameDreamPath::stepped(const DiceStep& step) {
    constexpr float high = 110;
    // The modulo leads from the last square on to square 0.
    const Vec2 at = placeOf(step.square), next = placeOf((step.square + 1) % Rules::kBoard.squares);
    part("token/facing")->setScale(next.x > at.x ? -1 : 1, 1);
    timelineOn(*token_, kToken)->play(90, 102, false);
    timelineOn(*part("stone" + std::to_string(step.square)), kStone)->play(1, 16, false);
    sendMoney(step.pay, at + Vec2{0, high}, 0.8f);
}

// The start is given in the space of the token's parent, so it passes through world space into
// that of the bill. The bill rises for 0.2 seconds and curves to the icon in the other 0.5. Only
// then does earn() count it, so the shown money trails the stored money while bills fly.
void GameDreamPath::sendMoney(int amount, Vec2 from, float size) {
    constexpr float rises = 0.2f;
    Node* bill = addLayout(*this, "dice_events/dash_bill.csb");
    Node* icon = part("money/icon");
    const Vec2 start = bill->parent()->toLocal(token_->parent()->toWorld(from)),
               to = bill->parent()->toLocal(icon->worldPosition()), top = start + Vec2{0, 46};
    bill->setPosition(start);
    bill->setScale(size / 3);
    setTeamworkString(::part<Label>(*bill, "Text"), "+" + std::to_string(amount));
    bill->run(sequence({together({moveTo(rises, top), ease(Ease::BackOut, scaleTo(rises, size))}),
                        together({ease(Ease::SineIn, bezierTo(kMoneyFlies - rises, top + Vec2{0, 120},
                                                              {to.x, (top.y + to.y) / 2}, to)),
                                  scaleTo(kMoneyFlies - rises, size * 0.7f)}),
                        call([this, icon, amount] {
                            playSoundHit("ob_sym_black", false);
                            earn(amount);
                            // Bills can arrive close together. Stopping the last pop and setting
                            // the scale anew lets each one shrink from 1 to 0.86.
                            icon->stopActions();
                            icon->setScale(1);
                            icon->run(scaleTo(0.15f, 0.86f));
                        }),
                        removeSelf()}));
}

// A mark jumps only when this amount carries the shown money over a gate. With goal_ at 2400 a
// gate is 800 wide: from 750 to 850 the quotient goes from 0 to 1, and gate1 jumps. Past the goal,
// reached stays at 3 and nothing jumps again. A goal_ below kGates would divide by zero.
void GameDreamPath::earn(int money) {
    const int gate = goal_ / Rules::kGates, before = shownMoney_ / gate;
    showMoney(shownMoney_ + money);
    const int reached = std::min(shownMoney_ / gate, Rules::kGates);
    if (reached <= before) return;
    playSoundHit("ob_enc_wrapper", false);
    Node* mark = part("gate" + std::to_string(reached));
    mark->run(sequence({ease(Ease::SineOut, scaleTo(0.12f, 1.5f)), ease(Ease::BackOut, scaleTo(0.25f, 1))}));
}

void GameDreamPath::land() {
    timelineOn(*token_, kToken)->play(0, 80, true);
    const float taken = takeStone();
    // Waits for the longer of the stone's show and the last bill, so that no page opens over
    // flying money: 0.8 seconds on an empty square, 1.6 for coins.
    after(std::max(taken, kMoneyFlies) + 0.1f, [this] { won_.gift.empty() ? reachGate() : unwrap(); });
}

// Returns how many seconds the show of the stone takes. A gift returns 0, since unwrap() shows it
// after the wait in land().
float GameDreamPath::takeStone() {
    const int at = won_.roll.landing();
    const GameItem item = won_.stone.item;
    if (item == GameItem::None) return 0;
    playSoundHit("ob_bin_twelfth", false);
    showItem(at, false);
    if (item == GameItem::DreamDashMoneySmall || item == GameItem::DreamDashMoneyLarge) {
        sendMoney(won_.stone.count, placeOf(at), 1.5f);
        return kMoneyFlies;
    }
    if (!won_.gift.empty()) {
        part("timed_gift")->setVisible(false);
        return 0;
    }
    const bool coins = item == GameItem::Coins || item == GameItem::CoinsPile;
    if (item != GameItem::DreamDashGoldStars && item != GameItem::DreamDashDice) showForAWhile(*part("coins"));
    // A pile flies as plain Coins because the rules owe it under that item.
    flyPrizes(*this, {{{coins ? GameItem::Coins : item, won_.stone.count}, token_->worldPosition()}}, won_.owed,
              flight());
    // Stars are not in won_.owed; the rules have counted them, and only the shown number still has
    // to follow when they arrive.
    if (item == GameItem::DreamDashGoldStars)
        after(kMoneyFlies, [this, stars = won_.stone.count] { showStars(shownStars_ + stars); });
    return coins ? 1.5f : kMoneyFlies;
}

// Each to where it is counted.
PrizeFlight GameDreamPath::flight() {
    // The positions are copied when flight() is called, and the lambda holds no pointer to this
    // object.
    return {.to = [dice = tray_.button(), stars = part("star")->worldPosition()](GameItem item) {
        if (item == GameItem::DreamDashDice) return dice;
        return item == GameItem::DreamDashGoldStars ? stars : ItemCoinsWrite_only::endPos;
    }};
}

void GameDreamPath::unwrap() {
    const auto look =
        won_.stone.item == GameItem::DreamDashTimeGift ? NonumberChestReward1::Chest : NonumberChestReward1::Gift;
    auto* gift = ::show<NonumberChestReward1>(*this, "dash_gift", look, [this] {
        if (starsIn(won_.gift) == 0) showForAWhile(*part("coins"));
        showStars(shownStars_ + starsIn(won_.gift));
        reachGate();
    });
    // Without a page its closing callback would not come, so the chain goes on from here.
    if (!gift) return reachGate();
    gift->add(won_.gift, won_.owed, flight().to);
}

// The third gate has no chest: it ends the island, and won_.chest is empty there.
void GameDreamPath::reachGate() {
    if (won_.gate == 0) return settle();
    if (won_.gate == Rules::kGates) return finishIsland();
    DashPrizes::chest(*this, won_, flight(), [this] {
        showStars(shownStars_ + starsIn(won_.chest));
        grow();
    });
}

void GameDreamPath::grow() {
    constexpr float grown = 0.9f;
    auto *old = part<Sprite>("tree/old"), *now = part<Sprite>("tree/now");
    // The old picture has to be taken over before the new one replaces it.
    old->setPicture(now->picture());
    now->setPicture(gardenOf(island_, won_.gate));
    Timeline* tree = timelineOn(*part("tree"), kTree);
    tree->play(250, 341, false);
    // 91 frames at 60 a second, about 1.5 seconds, then the idle loop. settle() comes earlier,
    // after 0.9, while the tree still grows.
    after(341 / 60.0f - 250 / 60.0f, [tree] { tree->play(0, 240, true); });
    after(grown, [this] { settle(); });
}

void GameDreamPath::finishIsland() {
    // island_ is still the finished island; Rules::island() already gives the next.
    DashPrizes::island(*this, island_, won_, [this] { leave(); });
}

// Whoever has no dice left is offered some, but not right after a gift.
void GameDreamPath::settle() {
    // Read before won_ is emptied. A chest holds at least one die anyway.
    const bool gift = won_.gate != 0;
    won_ = {};
    rests();
    if (gift) return;
    offers(
        0.4f, [] { return Rules::getHometownCount() == 0; }, [this] { GameLonelyDashJourneyOptimizer::create(*this); });
}
