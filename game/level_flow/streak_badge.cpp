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

// Which gifts the player has at a step, and which of them came with it. The second one grows at step 4.
struct Step {
    const char* gifts;  // 1: has it
    int newest;         // 1 to 4; 0: none
    const char* shots = "+3";
};
constexpr Step kSteps[] = {{"0000", 0},       {"1000", 1},       {"1100", 2},      {"1110", 3},
                           {"1110", 2, "+5"}, {"1111", 4, "+5"}, {"1111", 0, "+5"}};

void light(Node& gift, bool lit) {
    part<Bar>(gift, "bar")->setPercent(lit ? 100 : 0);
    part(gift, "lit")->setVisible(lit);
    part(gift, "dark")->setVisible(!lit);
}

}  // namespace

bool ItemBonusHungry::setPeNode(Node& place, Node& popUp, int change) {
    if (LevelXmlSyntax::level() < win_streak::kFromLevel) return false;
    win_streak::catchUp();
    auto* badge = place.make<ItemBonusHungry>();
    badge->root_ = badge->add(layoutOrNothing(kLayout));
    timelineOn(*badge->root_, kLayout)->play(0, 120, true);
    onPress(*part(*badge->root_, "info"), [&popUp] {
        playSoundHit("ob_inf_nearly", false);
        constexpr int aboveConfetti = 4;
        if (auto* help = show<LayerBugStreakHot>(popUp, "LayerStreakHelp")) help->setZ(aboveConfetti);
    });
    onPress(*part(*badge->root_, "buy"), [] {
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

void ItemBonusHungry::ScheduleDisplay() {
    const int left = win_streak::secondsLeft(), steps = win_streak::steps();
    const bool bought = win_streak::offerBought(), offers = !bought && (left == 0 || steps > win_streak::kMostShown);
    setVisible(left > 0 || !bought);
    part(*root_, "offer")->setVisible(offers);
    part(*root_, "gifts")->setVisible(!offers);
    part(*root_, "flame")->setVisible(left > 0);
    part(*root_, "ashes")->setVisible(left == 0);
    part(*root_, "clock")->setVisible(left > 0);
    part(*root_, "deal")->setVisible(left == 0);
    setTeamworkString(part<Label>(*root_, "time"), getTimeEncapsulationShort(left));
    setTeamworkString(part<Label>(*root_, "step"), "Lv." + std::to_string(std::min(steps, win_streak::kMostShown)));
}

void ItemBonusHungry::showGifts(int steps, int change) {
    const Step& step = kSteps[std::min(steps, static_cast<int>(std::size(kSteps)) - 1)];
    setTeamworkString(part<Label>(*root_, "shots"), step.shots);
    for (int i = 0; i < 4; ++i) {
        Node* gift = part(*root_, numbered("gift", i));
        const bool changes = change != 0 && step.newest == i + 1;
        light(*gift, changes ? change < 0 : step.gifts[i] == '1');
        if (changes) showChange(*gift, change > 0);
    }
}

void ItemBonusHungry::showChange(Node& gift, bool won) {
    gift.after(0.8f, [&gift, won] {
        playSoundHit("ob_fri_constrained", false);
        auto* bar = part<Bar>(gift, "bar");
        bar->run(sequence({bar->percentTo(1, won ? 100 : 0), call([&gift, won] {
                               light(gift, won);
                               if (!won) return;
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
