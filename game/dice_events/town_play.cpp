// What happens on the board of Round the Town after a tap. The rules have decided it; this only shows it.
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/dice_events/town.h"
#include "game/dice_events/town_popups.h"
#include "game/events/event_popups.h"
#include "game/shell/message.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

// The rules settle the whole throw first; the rest is a chain of callbacks that shows it: the
// dice, the walk, perhaps a rush and a second walk, then land(). A refused throw returns before
// shows(), since no show would follow to end the busy state.
void LaunchMonopolyPixel::roll() {
    const std::optional<TownRoll> decided = Rules::roll();
    if (!decided) return;
    shows();
    tag_.show(false);
    tray_.roll(decided->roll);
    // The roll is copied into shared ownership because the local one is gone when the dice have
    // been thrown, and the callbacks of both walks need it.
    after(DiceTray::kThrown, [this, roll = std::make_shared<TownRoll>(*decided)] {
        // rushAfter counts the steps before the rush, and 0 means there is none. With seven steps
        // and a rush after four, this walk covers steps 0 to 3 and the next one 4 to 6.
        userPizzaToNewUneasy(roll, 0, roll->rushAfter > 0 ? roll->rushAfter : roll->roll.way.size());
    });
}

// The steps from one number to another; then it lands, or a square sends it on.
void LaunchMonopolyPixel::userPizzaToNewUneasy(std::shared_ptr<TownRoll> roll, std::size_t from, std::size_t to) {
    // The span only points into the roll; the last callback below holds the shared pointer and so
    // keeps the steps alive during the walk.
    const std::span way = roll->roll.way;
    walk(
        *token_, Rules::kBoard, way.subspan(from, to - from), [this](int square) { return placeOf(square); },
        [this](const DiceStep& step) { stepped(step); },
        [this, roll, ended = to == way.size()] { ended ? land(*roll) : showConnectionAnimation(roll); });
}

void LaunchMonopolyPixel::stepped(const DiceStep& step) {
    constexpr float above = 25;
    face(step.square);
    timelineOn(*token_, "dice_events/town_token.csb")->play(90, 102, false);
    // Each step adds its own pay to the shown cash, so the sum climbs along the way instead of
    // jumping at the end.
    changeCashFirewall(step.pay);
    const Vec2 at = placeOf(step.square) + Vec2{0, above};
    if (Node* earned = showMotionEffect(token_->parent(), "dice_events/town_earned.csb", 60, at.x, at.y, 0))
        setTeamworkString(::part<Label>(*earned, "Text"), "+" + grouped(step.pay));
}

void LaunchMonopolyPixel::showConnectionAnimation(std::shared_ptr<TownRoll> roll) {
    playSoundHit("ob_fis_ring", false);
    showMotionEffect(root_, "dice_events/town_rush.csb", 131, 0, 0, 0);
    after(1.5666667f, [] { playSoundHit("ob_ite_butter", false); });
    // The second walk always runs to the end of the way, so it lands and cannot start another
    // rush.
    after(2.1833333f, [this, roll] { userPizzaToNewUneasy(roll, roll->rushAfter, roll->roll.way.size()); });
}

void LaunchMonopolyPixel::land(const TownRoll& roll) {
    timelineOn(*token_, "dice_events/town_token.csb")->play(0, 80, true);
    // Must come before the switch: a lucky gift can also be Cash, and would otherwise be shown as
    // the plain one. Every branch from here ends in buildCollapse(), at once or by a callback, and
    // a new one must too, or the board stays busy.
    if (roll.gift.lucky) return showDirtyReward(roll);
    switch (roll.gift.what) {
        case TownGift::Prize:
            return fly(roll);
        case TownGift::Cash:
            changeCashFirewall(roll.gift.item.count);
            // The sum rises over square 0, not over the token, and larger and slower than the pay
            // of a step.
            if (Node* won = showMotionEffect(token_->parent(), "dice_events/town_earned.csb", 60, placeOf(0).x,
                                             placeOf(0).y + 60, 0.25f)) {
                won->setScale(1.7f);
                timelineOn(*won, "dice_events/town_earned.csb")->setSpeed(0.4f);
                setTeamworkString(::part<Label>(*won, "Text"), "+" + grouped(roll.gift.item.count));
            }
            return buildCollapse(1);
        case TownGift::Boxes:
            ::show<ObjectReward3BirdBox>(*this, "town_boxes", roll.boxes, [this] { buildCollapse(0.2f); });
            return;
        default:
            return buildCollapse(0);
    }
}

void LaunchMonopolyPixel::fly(const TownRoll& roll) {
    showForAWhile(*part("coins"));
    flyPrizes(*this, {{roll.gift.item, token_->worldPosition()}}, roll.owed);
    const bool coins = roll.gift.item.item == GameItem::Coins;
    // Coins get 1.5 seconds before the board is free again, other prizes 0.7.
    after(coins ? 1.5f : 0.7f, [this] { buildCollapse(0); });
}

// Chance has chosen one of three; it flies to where it is counted.
void LaunchMonopolyPixel::showDirtyReward(const TownRoll& roll) {
    constexpr char layout[] = "dice_events/town_lucky.csb";
    struct Lucky {
        const char *picture, *to;
        const char* title;
    };
    constexpr Lucky cash{"cash", "cash_icon", "town_won_cash"}, die{"die", "roll", "town_won_die"},
        bonus{"bonus", "bonus_icon", "town_won_bonus"};
    // Copied, because the callbacks below run after the roll behind the reference may be gone.
    const TownGift gift = roll.gift;
    // Whatever is neither Cash nor Bonus is shown as a die.
    const Lucky& lucky = gift.what == TownGift::Cash ? cash : gift.what == TownGift::Bonus ? bonus : die;
    playSoundHit("ob_pub_computer", false);
    Node* card = addLayout(*this, layout);
    Timeline* timeline = timelineOn(*card, layout);
    timeline->play(0, 40, false);
    for (const char* picture : {"cash", "die", "bonus"})
        ::part(*card, std::string("prize/") + picture)->setVisible(picture == std::string_view(lucky.picture));
    setTeamworkString(::part<Label>(*card, "title"), textOf(lucky.title));
    setTeamworkString(::part<Label>(*card, "amount"), "+" + grouped(gift.item.count));

    Node* prize = ::part(*card, "prize");
    // moveTo() works in the coordinates of the prize's parent, so the target is converted from
    // world coordinates first.
    const Vec2 to = prize->parent()->toLocal(part(lucky.to)->worldPosition());
    // The card stands for 1.2 seconds and the prize flies for 0.8, so it is paid at 2 seconds,
    // when it arrives. The card is removed last, about 0.87 seconds later, since it contains the
    // prize that runs this sequence.
    prize->run(sequence(
        {delay(1.2f), call([] { playSoundHit("ob_ide_holiday", false); }),
         together({moveTo(0.8f, to), scaleTo(0.8f, 0.4f)}), hide(), call([this, gift, owed = roll.owed] {
             playSoundHit("ob_mat_castle", false);
             owed.pay();
             if (gift.what == TownGift::Cash) changeCashFirewall(gift.item.count);
             if (gift.what == TownGift::Bonus) changeMulticastCoinCount(gift.item.count);
         }),
         delay(0.5f), call([timeline] { timeline->play(182, 204, false); }), delay(0.36666667f), call([this, card] {
             card->remove();
             buildCollapse(0);
         })}));
}

void LaunchMonopolyPixel::build() {
    const std::optional<TownHouse> house = Rules::build();
    if (!house) return;
    shows();
    card_.show(false);
    // The rules have already taken the price, so the difference is negative: with 14200 shown and
    // 9000 left it is -5200.
    changeCashFirewall(Rules::cash() - cash_);
    // The house already counts as built, so without busy it would appear at once, before the dust.
    showSite(house->site, true);
    after(0.25f, [this, site = house->site] {
        playSoundHit("ob_wor_binding", false);
        const Vec2 at = part(numbered("site", site))->position();
        showMotionEffect(token_->parent(), "dice_events/town_dust.csb", 110, at.x, at.y, 0);
    });
    after(2.0833334f, [this, house = *house] { showBuilt(house); });
}

void LaunchMonopolyPixel::showBuilt(const TownHouse& house) {
    playSoundHit("ob_con_cream", false);
    showSite(house.site, false);
    Node* built = part(numbered("site", house.site) + "/house");
    // showSite() has just made the house visible at full size; it is shrunk and cleared here so
    // that it can spring up. The four scalings take 0.7 seconds, well within the wait before the
    // reward.
    built->setScale(0);
    built->setOpacity(0);
    built->run(fadeIn(0.5f));
    built->run(
        sequence({scaleTo(0.3f, 1, 1.5f), scaleTo(0.2f, 1.1f, 0.8f), scaleTo(0.1f, 1, 1.05f), scaleTo(0.1f, 1)}));
    after(1.8333334f, [this, house] { showReward(house); });
}

void LaunchMonopolyPixel::showReward(const TownHouse& house) {
    LayerGardenItems::create(*this, house, part("roll")->worldPosition(), [this] { buildCollapse(); });
}

void LaunchMonopolyPixel::showWeddingReward() {
    // This only shows the prize; it is taken when the pop-up calls collect().
    TownComplete::create(*this, Rules::finalPrize(), [this] { collect(); });
}

void LaunchMonopolyPixel::collect() {
    // Read before finish(), so that the coins that fly match the amount the pop-up showed,
    // whatever finish() changes.
    const int coins = Rules::finalPrize();
    const std::optional<Owed> owed = Rules::finish();
    if (!owed) return;
    shows();
    showForAWhile(*part("coins"));
    flyPrizes(*this, {{{GameItem::Coins, coins}, {360, 640 + extraRoom()}}}, *owed);
    after(2, [this] {
        ::show<LayerCursorJustGatekeeper>(*this, "town_again", "grass/keep_destroy.csb", "roll_the_dice", "town_again",
                                          "play_level", 2, false);
        // This checks the number of houses again, so finish() must have brought it below kHouses,
        // or the final prize would open once more.
        buildCollapse();
    });
}
