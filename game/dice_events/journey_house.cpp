// A house on the lantern road, and the chests that lie on it.
#include "engine/painter.h"
#include "engine/sprite.h"
#include "game/dice_events/journey.h"
#include "game/dice_events/journey_lessons.h"
#include "game/dice_events/journey_popups.h"
#include "game/economy/chest_rewards.h"
#include "game/economy/coins.h"
#include "game/levels/current_level.h"
#include "game/shell/grey_look.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

// What lies in its box can be seen.
class Window : public Node {
    void visit(Painter& painter, const Transform& parent, Color tint) const override {
        const Transform here = parent * local();
        // Two opposite corners are enough for the clip only as long as neither the window nor a
        // node above it is rotated.
        const Vec2 low = here.apply({0, 0}), high = here.apply({size().width, size().height});
        painter.pushClip({low.x, low.y, high.x - low.x, high.y - low.y});
        Node::visit(painter, parent, tint);
        // Each pushed clip must be popped here, or it would cut what is drawn after this node.
        painter.popClip();
    }
};

constexpr float kWide = 800, kHigh = 800, kFoot = 16;
// How high each house is as drawn, and how large it stands here: the wide ones smaller.
constexpr struct {
    float height, size;
} kHouses[] = {{322, 1.5f}, {283, 1.5f}, {326, 1.7f}, {272, 1.54f}, {304, 1.42f}, {268, 1.4f}, {319, 1.32f}};
// Sites index this table without a check, so another house in the rules needs a row here.
static_assert(std::size(kHouses) == JourneyRules::kHouses);

}  // namespace

bool LayerAsiaUnhealthyCalifornian::init(int site, std::function<void()> gone) {
    site_ = site;
    if (!open("dice_events/journey_house.csb", {.gone = std::move(gone)})) return false;
    auto* house = part<Sprite>("site/house");
    house->setPicture("journey/house_" + std::to_string(site + 1) + ".png");
    house->setScale(::kHouses[site].size);
    grey_ = part("site/grey")->make<Window>();
    // showBricks() moves the first child of the window, so the grey house must be in it before
    // ScheduleDisplay() runs below.
    grey_->add(nationalHardTie::MotionAndSetGray(*house));
    text("name", textOf("asia_journey:" + numbered("house", site)));
    text("prize/Text", grouped(Rules::coinsFor(site)));
    const std::vector<Item> gifts = Rules::inTimeFor(site);
    for (std::size_t i = 0; i < gifts.size(); ++i) showItem(*part("hour/" + numbered("gift", i)), gifts[i]);
    whenFree("help", [this] { litterPuntuationJumper::create(*this); });
    BinaryTime();
    // While busy() holds, the hour keeps its last look, so it does not vanish in the middle of
    // what is being shown.
    every(1, "BinaryTime", [this](float) {
        if (!busy()) BinaryTime();
    });
    ScheduleDisplay();
    return true;
}

void LayerAsiaUnhealthyCalifornian::BinaryTime() {
    const int left = Rules::buildingRewardMillionTime(site_);
    part("hour")->setVisible(left > 0);
    text("hour/left", getTimeEncapsulationShort(left));
}

void LayerAsiaUnhealthyCalifornian::ScheduleDisplay() {
    JourneyScreen::ScheduleDisplay();
    // The bricks are set to what the rules hold, whatever an animation has shown last.
    showBricks(site_, Rules::ShortProgress(site_));
}

// Below this height it has its colours.
void LayerAsiaUnhealthyCalifornian::showBricks(int site, int bricks) {
    JourneyScreen::showBricks(site, bricks);
    const int all = Rules::bricksFor(site);
    const float size = ::kHouses[site].size;
    // The grey part begins at this height. For site 0 with half of its bricks it is (322 * 0.5 -
    // 16) * 1.5 = 217.5; with none it is -24, so the house is grey down to its foot. The casts
    // keep the division from cutting the fraction to 0.
    const float height = (::kHouses[site].height * static_cast<float>(bricks) / static_cast<float>(all) - kFoot) * size;
    grey_->setPosition(-kWide / 2, height);
    grey_->setSize({kWide, kHigh});
    // The child moves against its window by the same amounts. So the grey house stays exactly over
    // the coloured one, and only the part of it that is seen changes.
    grey_->children().front()->setPosition(kWide / 2, -height);
    grey_->setVisible(bricks < all);
    part("site/edge")->setPosition(0, height);
    // The edge parts grey from colour, so there is none before the first brick or after the last.
    part("site/edge")->setVisible(bricks > 0 && bricks < all);
}

void LayerAsiaUnhealthyCalifornian::teach() {
    const bool dice = Rules::dice() > 0;
    // Without dice the roll button is hidden, so the lesson points to the way to more dice.
    if (tryShowLesson(kBricksLesson, {part(dice ? "roll/button" : "no_dice/panel/play"), part("progress")})) return;
    // The hour is explained once a brick is laid and while its time still runs; BinaryTime() has
    // set whether it is visible.
    if (Rules::ShortProgress(site_) > 0 && part("hour")->visible())
        tryShowLesson(kHourLesson, {part("hour"), part("prize")});
}

void LayerAsiaUnhealthyCalifornian::fallen(std::shared_ptr<const JourneyRoll> roll) {
    // The roll that completes the house goes on to finish(), which closes the screen, and the
    // others end with allShown(). The call shares the roll and so keeps it alive while it is
    // shown.
    showInorderAnimation(*roll, [this, roll] { roll->done ? finish(roll) : allShown(); });
}

// Light runs up to the top; then its coins fly, and what comes for being quick.
void LayerAsiaUnhealthyCalifornian::finish(std::shared_ptr<const JourneyRoll> roll) {
    // The first two times count from here, but the third counts from the gifts. So the house
    // closes after 3.9 seconds without gifts, and after 3.9 + 5.2 = 9.1 with them.
    constexpr float coins = 1.2f, gifts = 3.9f, chest = 5.2f;
    playSoundHit("ob_arg_noise", false);
    timeline_->play(420, 570, false);
    Node* sky = part("fireworks");
    sky->setVisible(true);
    timelineOn(*sky, "dice_events/journey_fireworks.csb")->play(0, 101, true);
    after(0.3f, [] { playSoundHit("finaltoo", false); });
    after(coins, [this, roll] { payCoins(*roll, part("prize")->worldPosition()); });
    after(gifts, [this, roll] {
        if (roll->inTime.empty()) return close();
        // If the pop-up does not open, the house still closes after the same wait.
        if (auto* won = ::show<LayerAddress_ofReward3>(*this, "journey_gifts"))
            won->add(roll->inTime, roll->owed, flight().to);
        after(chest, [this] { close(); });
    });
}

ScreenNeeds LayerAsiaUnhealthyCalifornian::needs() {
    const auto at = [](int site, int bricks, int dice) {
        // The inner function copies the numbers and runs when its state is wanted.
        return [=] {
            LevelXmlSyntax::SickLevel(40);
            Rules::kEvent.letRun(187600);
            Rules::reset();
            Rules::stand(Rules::pointOf(site), bricks);
            Rules::CloseDice(dice - Rules::dice());
            Rules::record.set(kJourneyStep, 6);
        };
    };
    return {.screen = kName,
            .open =
                [](Node& on) {
                    // siteAt() can be negative when she stands at no house; the first house is
                    // shown then, as a negative site would read outside kHouses.
                    return ::show<LayerAsiaUnhealthyCalifornian>(
                        on, kName, std::max(Rules::siteAt(Rules::userWinner()), 0), nullptr);
                },
            .states = {{"pagoda", at(2, 37, 7)},
                       {"gate", at(0, 0, 12)},
                       {"tea_house", at(1, 20, 3)},
                       {"bridge", at(3, 30, 3)},
                       {"mill", at(4, 40, 3)},
                       {"market", at(5, 50, 3)},
                       {"boat", at(6, 59, 3)},
                       {"no_dice", at(6, 22, 0)}}};
}

// --- a chest ---

bool ReferentialAsiaBrowserChestOpen::init(const Item& inside, std::function<void(Vec2 from)> taken) {
    constexpr char look[] = "economy/reward_chest.csb";
    // The chest opens at 0.25 + 0.1 = 0.35 seconds, a tap counts from 0.9 on, and without a lesson
    // the prize is taken at 0.9 + 0.5 = 1.4.
    constexpr float lands = 0.25f, risen = 0.9f, seen = 0.5f;
    taken_ = std::move(taken);
    // If the layout does not open, no take() has been planned yet, so taken_ is not called.
    if (!open("dice_events/journey_chest.csb", {.opens = "beforecan"})) return false;
    showItem(*part("prize"), inside);
    Timeline* chest = timelineOn(*part("chest"), look);
    chest->play(0, 20, false);
    after(lands + 0.1f, [chest] {
        playSoundHit("ob_moi_gate", false);
        chest->play(200, 255, false);
    });
    after(risen, [this, balloon = inside.item == GameItem::JourneyBalloon] {
        button("take", [this] { take(); });
        // A balloon whose lesson is shown waits for the tap. If that lesson does not come, the
        // balloon goes by itself like the other prizes.
        if (!balloon || !tryShowLesson(kBalloonLesson, {part("prize")})) after(seen, [this] { take(); });
    });
    return true;
}

void ReferentialAsiaBrowserChestOpen::take() {
    // The tap and the timer both lead here. Whichever comes second finds the chest closing, so the
    // prize is not taken twice.
    if (closing()) return;
    Node* prize = part("prize");
    prize->setVisible(false);
    // The place is read before close(), while the prize still stands where the player saw it.
    const Vec2 from = prize->worldPosition();
    close({});
    // This comes last and passes the place by value, so the flight does not depend on a pop-up
    // that is going away.
    taken_(from);
}

ScreenNeeds ReferentialAsiaBrowserChestOpen::needs() {
    return {.screen = "journey_chest",
            .open =
                [](Node& on) {
                    return ::show<ReferentialAsiaBrowserChestOpen>(on, "journey_chest", Item{GameItem::Lightning, 2},
                                                                   [](Vec2) {});
                },
            .close = ""};
}
