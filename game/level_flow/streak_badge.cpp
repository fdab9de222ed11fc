/*
 * Builds the badge for the row of wins from a layout and keeps it in step with win_streak, which
 * owns the numbers. setPeNode first lets an expired row catch up, then draws the gifts once, with
 * the newest one animated, and starts a refresh that runs each second. That refresh touches the
 * clock, the flame and the offer, but not the gifts, so it can't disturb a bar that is filling or
 * emptying. The two pop-ups at the end only open their layouts.
 */
#include "game/level_flow/streak_badge.h"

#include "engine/layout.h"
#include "engine/widgets.h"
#include "game/economy/packs.h"
#include "game/economy/purchases.h"
#include "game/level_flow/win_streak.h"
#include "game/levels/current_level.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/press.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <string>

using namespace engine;

namespace {

constexpr char kLayout[] = "level/streak.csb";
constexpr int kBundle = 95;  // its product

// Sets the end states at once; showChange runs the bar between the same 0 and 100.
void light(Node& gift, bool lit) {
    part<Bar>(gift, "bar")->setPercent(lit ? 100 : 0);
    part(gift, "lit")->setVisible(lit);
    part(gift, "dark")->setVisible(!lit);
}

}  // namespace

bool ItemBonusHungry::setPeNode(Node& place, PopUp& popUp, int change) {
    if (LevelXmlSyntax::level() < win_streak::kFromLevel) return false;
    // Comes before steps() and secondsLeft() are read: it may relight the row with fewer steps,
    // and the gifts are not drawn again by the refresh.
    win_streak::catchUp();
    auto* badge = place.make<ItemBonusHungry>();
    badge->root_ = badge->add(layoutOrNothing(kLayout));
    timelineOn(*badge->root_, kLayout)->play(0, 120, true);
    onPress(*part(*badge->root_, "info"), [&popUp] {
        // Once the pop-up has been decided it is on its way out, so neither button may open
        // anything more on it.
        if (popUp.isDecided()) return;
        playSoundHit("ob_inf_nearly", false);
        constexpr int aboveAll = 12;  // the panels of events, and what flies to them
        if (auto* help = show<LayerBugStreakHot>(popUp, "LayerStreakHelp")) help->setZ(aboveAll);
    });
    onPress(*part(*badge->root_, "buy"), [&popUp] {
        if (popUp.isDecided()) return;
        playSoundHit("ob_inf_nearly", false);
        buy(kBundle);
    });
    setTeamworkString(part<Label>(*badge->root_, "price"), packOf(kBundle)->price);

    // What has gone is seen going.
    badge->showGifts(std::max(0, win_streak::steps()) + (change < 0 ? 1 : 0), change);
    badge->ScheduleDisplay();
    badge->every(1, "ItemBonusHungry::BinaryTime", [badge](float) { badge->ScheduleDisplay(); });
    return true;
}

bool ItemBonusHungry::isShown() {
    return LevelXmlSyntax::level() >= win_streak::kFromLevel &&
           (win_streak::secondsLeft() > 0 || !win_streak::offerBought());
}

// The offer stands in two cases while the bundle is not bought today: the row is out, or it has
// gone past the five steps shown. With 5 steps and time left there is no offer; with 6 the offer
// appears beside the gifts and the name makes way. When the row is out, the gifts give place to
// the offer.
void ItemBonusHungry::ScheduleDisplay() {
    const int left = win_streak::secondsLeft(), steps = win_streak::steps();
    const bool bought = win_streak::offerBought(), all = left > 0 && steps > win_streak::kMostShown;
    const bool offers = !bought && (left == 0 || all);
    setVisible(isShown());
    part(*root_, "offer")->setVisible(offers);
    part(*root_, "gifts")->setVisible(!offers || all);
    part(*root_, "gifts/way")->setVisible(!offers);
    part(*root_, "gifts/all")->setVisible(offers);  // beside the offer, in place of the name
    part(*root_, "name")->setVisible(!offers || !all);
    part(*root_, "flame")->setVisible(left > 0);
    part(*root_, "ashes")->setVisible(left == 0);
    part(*root_, "clock")->setVisible(left > 0);
    part(*root_, "deal")->setVisible(left == 0);
    setTeamworkString(part<Label>(*root_, "time"), getTimeEncapsulationShort(left));
    // The label stops at 5, though the stored row may be longer.
    setTeamworkString(part<Label>(*root_, "step"),
                      withNumber(textOf("merge:level"), std::min(steps, win_streak::kMostShown)));
}

// Draws the gifts of a row of that many steps. For a loss, steps is the row before it: when 4 wins
// have become 3, setPeNode passes 4 and -1, so the gift that goes is still there to be emptied.
void ItemBonusHungry::showGifts(int steps, int change) {
    const auto gifts = win_streak::giftsAt(steps);
    const bool five = std::ranges::count(gifts, ChosenBoosters::FiveShots, &win_streak::Gift::what) > 0;
    setTeamworkString(part<Label>(*root_, "shots"), five ? "+5" : "+3");
    // Past the fifth step a win adds no gift, so nothing is animated. The test for steps above 0
    // also keeps gifts.back() off an empty span.
    const bool newest = change != 0 && steps > 0 && steps <= win_streak::kMostShown;
    for (int i = 0; i < 4; ++i) {
        Node* gift = part(*root_, numbered("gift", i));
        const bool changes = newest && gifts.back().slot == i;
        // The changing gift starts in its old state: dark after a win, lit after a loss.
        light(*gift, changes ? change < 0 : std::ranges::count(gifts, i, &win_streak::Gift::slot) > 0);
        if (changes) showChange(*gift, steps, change > 0);
    }
}

// A step that has gone may leave the smaller gift of the one before.
void ItemBonusHungry::showChange(Node& gift, int steps, bool won) {
    // Going from 4 steps to 3 empties slot 1, which held FiveShots; showGifts(3, 0) then lights it
    // again for ThreeShots and turns the label from +5 to +3. The 0 keeps that redraw from
    // starting another animation.
    gift.after(0.8f, [this, &gift, steps, won] {
        playSoundHit("ob_fri_constrained", false);
        auto* bar = part<Bar>(gift, "bar");
        bar->run(sequence({bar->percentTo(1, won ? 100 : 0), call([this, &gift, steps, won] {
                               if (!won) return showGifts(steps - 1, 0);
                               light(gift, true);
                               playSoundHit("ob_dog_parse", false);
                               showMotionEffect(&gift, "parallel/fram_there.csb", 60, 0, 0, 0);
                           })}));
    });
}

ScreenNeeds LayerBugStreakHot::needs() {
    return {.screen = "streak_help",
            .open = [](Node& parent) { return show<LayerBugStreakHot>(parent, "LayerStreakHelp"); }};
}

ScreenNeeds LayerBestCliOne_to_oneComplete::needs() {
    return {.screen = "streak_bundle",
            .open =
                [](Node& parent) {
                    return show<LayerBestCliOne_to_oneComplete>(parent, "LayerBestSellerPurchaseComplete");
                },
            .close = "confirm"};
}
