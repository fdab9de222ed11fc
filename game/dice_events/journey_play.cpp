// What happens on the lantern road after a tap. The rules have decided it; this only shows it.
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/dice_events/journey.h"
#include "game/dice_events/journey_lessons.h"
#include "game/dice_events/journey_popups.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"

using namespace engine;

namespace {

constexpr char kToken[] = "dice_events/journey_token.csb", kFireworks[] = "dice_events/journey_fireworks.csb";

// Adds up the same jumps that the walk takes, so that the view can travel for just as long. Both
// dice share one jump function, so it does no harm that board() is asked again after the roll,
// when the golden die may have run out.
float secondsOf(const DiceRoll& roll) {
    float seconds = 0;
    for (std::size_t step = 0; step < roll.way.size(); ++step)
        seconds += JourneyRules::board().jump(step, roll.way.size()).seconds;
    return seconds;
}

}  // namespace

void LayerDareJourney::thrown() { TeachScrollViewInitializationPostition(0.4f, token_->position()); }

// Without a way the pips went into bricks, and only that is shown. The callback takes a copy of
// done, so it does not depend on the roll. With a way, the view and the token set out together,
// and land() follows when the last step is over.
void LayerDareJourney::fallen(std::shared_ptr<const JourneyRoll> roll) {
    if (roll->roll.way.empty())
        return showInorderAnimation(*roll, [this, done = roll->done] { done ? showWon() : allShown(); });
    TeachScrollViewInitializationPostition(secondsOf(roll->roll), placeOf(roll->roll.landing()));
    walk(
        *token_, Rules::board(), roll->roll.way, [this](int point) { return placeOf(point); },
        [this](const DiceStep& step) {
            // The record has held the landing point since the roll. at_ follows behind it stone by
            // stone, so that the picture changes with her steps and not ahead of them.
            at_ = step.square;
            showStone(at_);
            face(at_);
        },
        [this, roll] { land(roll); });
}

// Picks the one scene that follows the walk. The chest has to be asked about first: a balloon from
// a chest can bring coins too, and if coins came first the chest would stay shut and she would
// never ride. Each branch ends, at once or through callbacks, in allShown(), rests() or an opened
// house, and a new branch needs such an end as well.
void LayerDareJourney::land(std::shared_ptr<const JourneyRoll> roll) {
    constexpr float stands = 0.3f;
    playSoundHit("agemother", false);
    timelineOn(*token_, kToken)->play(90, 102, false);
    after(stands, [this, roll] {
        timelineOn(*token_, kToken)->play(0, 80, true);
        if (roll->chest) {
            ::show<ReferentialAsiaBrowserChestOpen>(*this, "journey_chest", *roll->chest,
                                                    [this, roll](Vec2 from) { takeFromChest(roll, from); });
        } else if (roll->coins > 0) {
            payCoins(*roll, token_->worldPosition());
            allShown(kCoinsFly);
        } else if (roll->site == Rules::kPalace) {
            arriveAtPalace();
        } else if (roll->site >= 0) {
            kJourneyProgress.get() == kBuildLesson.due ? rests() : openHouse(true);
        } else {
            allShown();
        }
    });
}

// The hint stays for 3.4 seconds in all (0.2 to grow, 3 to stand, 0.2 to shrink), but allShown()
// does not wait for it.
void LayerDareJourney::arriveAtPalace() {
    constexpr float grows = 0.2f, stays = 3;
    playSoundHit("ob_wor_planarity", false);
    place(Rules::kLast);
    Node* hint = part("end/hint");
    hint->run(sequence({ease(Ease::BackOut, scaleTo(grows, 1)), delay(stays), scaleTo(grows, 0)}));
    allShown();
}

// --- chests ---

void LayerDareJourney::takeFromChest(std::shared_ptr<const JourneyRoll> roll, Vec2 from) {
    // Three ways for three kinds of prize. The balloon moves her, road coins fly to the purse at
    // the palace, and anything else is paid out of roll->owed. Road coins are not in owed, because
    // openChest() has already added them to the record.
    const Item& won = *roll->chest;
    if (won.item == GameItem::JourneyBalloon) return MachineBalloonMove(roll, from);
    if (won.item == GameItem::JourneyCoins) return flyCoinsAhead(won, from);
    constexpr float landed = 0.9f;
    showForAWhile(*part("coins"));
    flyPrizes(*this, {{won, from}}, roll->owed, flight());
    after(landed, [this] { allShown(); });
}

void LayerDareJourney::flyCoinsAhead(const Item& won, Vec2 from) {
    constexpr float flies = 0.7f;
    playSoundHit("ob_cle_afraid", false);
    auto* icon = add(FieldRoof::getNode(won.item, won.count, 1, false), 20);
    const Vec2 start = toLocal(from), to = toLocal(part("coins_ahead/icon")->worldPosition());
    icon->setPosition(start);
    // The count is copied into the call, since won refers into a roll that need not live until the
    // icon arrives.
    icon->run(sequence({together({bezierTo(flies, FieldRoof::KnapsackControlPoint(start, to),
                                           FieldRoof::KnapsackControlPoint(start, to), to),
                                  scaleTo(flies, 0.5f)}),
                        call([this, n = won.count] { addBorderCoins(n); }), removeSelf()}));
}

// coinsAhead_ is the number on show, which trails the record until the icon lands. The text
// changes while the purse is at its largest, and allShown() waits until it has shrunk again, a
// third of a second after the start.
void LayerDareJourney::addBorderCoins(int n) {
    constexpr float swells = 1 / 6.0f;
    coinsAhead_ += n;
    Node* purse = part("coins_ahead");
    addParticleGac(purse, "economy/coin_burst.plist", {10, 30}, {0.5f, 0.5f}, 0.6f);
    purse->run(sequence(
        {scaleTo(swells, 1.3f), call([this] { showCoinsAhead(); }), scaleTo(swells, 1), call([this] { allShown(); })}));
}

// It takes her up by its string, and leaves her on the stone.
void LayerDareJourney::MachineBalloonMove(std::shared_ptr<const JourneyRoll> roll, Vec2 from) {
    constexpr float comes = 0.5f, lifts = 0.4f, rides = 1.6f, sets = 0.35f;
    constexpr Vec2 string{0, 170}, up{0, 50};
    playSoundHit("ob_cos_graduate", false);
    // The balloon becomes a sibling of the token, so both move in the same coordinates and one
    // offset, string, keeps it above her.
    Node* inner = token_->parent();
    auto* balloon = inner->add(FieldRoof::getNode(GameItem::JourneyBalloon, 0, 0, true), 1);
    const Vec2 start = token_->position(), there = placeOf(roll->rideTo);
    balloon->setPosition(inner->toLocal(from));
    balloon->setScale(1.4f);
    // This sequence and the token's below run side by side and share their durations: 0.5 to come,
    // 0.4 up, 1.6 across, 0.35 down. Change a time in one only and she parts from the string. She
    // stands after 2.85 seconds, while the balloon flies on alone for another second and removes
    // itself.
    balloon->run(sequence({ease(Ease::SineInOut, moveTo(comes, start + string)), moveBy(lifts, up),
                           ease(Ease::SineInOut, moveTo(rides, there + string + up)), moveBy(sets, up * -1),
                           together({moveBy(1, {60, 420}), sequence({delay(0.6f), fadeOut(0.4f)})}), removeSelf()}));
    token_->run(sequence({delay(comes), moveBy(lifts, up),
                          call([this, there] { TeachScrollViewInitializationPostition(rides, there); }),
                          ease(Ease::SineInOut, moveTo(rides, there + up)), moveBy(sets, up * -1),
                          call([this, roll] { landBalloon(*roll); })}));
}

// The ride ends on a plain stone, as CleanLightBalloonMaxSteps() picks no other, so there is no
// chest or house to deal with here. Coins come only if the coin boost was running at the roll.
void LayerDareJourney::landBalloon(const JourneyRoll& roll) {
    playSoundHit("agemother", false);
    place(roll.rideTo);
    showStones();
    if (roll.coins == 0) return allShown();
    payCoins(roll, token_->worldPosition());
    allShown(kCoinsFly);
}

// --- houses, and the palace ---

void LayerDareJourney::openHouse(bool landed) {
    // landed tells a house reached by walking from one opened otherwise; only the first offers the
    // dice, after a second. If the page does not open, back would never be called, so rests() has
    // to be called here.
    constexpr float opened = 1;
    shows();
    const auto back = alive([this] { rests(); });
    auto* house = ::show<LayerAsiaUnhealthyCalifornian>(*parent(), LayerAsiaUnhealthyCalifornian::kName,
                                                        Rules::siteAt(Rules::userWinner()), back);
    if (!house) return rests();
    if (landed) house->offerDice(opened);
}

// The fireworks loop goes on behind the prize page, until the callback in showBigWin() hides it.
void LayerDareJourney::showWon() {
    constexpr float fireworks = 1.6833333f;
    playSoundHit("ob_hou_declaration", false);
    Node* sky = part("fireworks");
    sky->setVisible(true);
    timelineOn(*sky, kFireworks)->play(0, 101, true);
    after(fireworks, [this] { showBigWin(); });
}

void LayerDareJourney::showBigWin() {
    openJourneyBigWin(*this, alive([this] {
        part("fireworks")->setVisible(false);
        rests();
        openJourneyAgain(*this);
    }));
}
