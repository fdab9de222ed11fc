/*
 * Runs a quest to pop bubbles of one colour within a limited time, and shows its progress in a
 * panel on the map. The quest lives in settings, while tempCount collects what was popped until
 * init() has CapTempCount() spend it on one quest after another. The results are stored at once;
 * counted_ keeps the steps so that they can be played back afterwards. Bubbles fly in, the panel
 * opens, showCounted() fills the bar for each quest, and as long as counted_ holds anything
 * ScheduleDisplay() leaves bar and reward alone.
 */
#include "game/level_flow/colour_quest.h"

#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/settings.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/bubbles/bubble.h"
#include "game/economy/goods.h"
#include "game/economy/quest_reward.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <iterator>

using namespace engine;

namespace {

constexpr char kType[] = "quest_type", kEnd[] = "quest_end_time", kNeed[] = "quest_finish_count",
               kCount[] = "quest_current_count", kNextNeed[] = "quest_next_finish_count", kItem[] = "quest_reward_item",
               kItemCount[] = "quest_reward_item_count";
// A type of -1 means that no colour was ever drawn, and a need of 0 that there is no quest, or
// that the next need is still to be drawn.
const settings::Keys stored{{kType, -1},    {kEnd, 0},  {kNeed, 0},     {kCount, 0},
                            {kNextNeed, 0}, {kItem, 0}, {kItemCount, 0}};

constexpr char kLook[] = "home/colour_quest.csb", kRewards[] = "quest_reward";
constexpr int kTwoDays = 172800;

// The harder the quest, the further down.
constexpr Item kPrizes[] = {
    {GameItem::UnlimitedGlowworm, 10},
    {GameItem::UnlimitedLightning, 15},
    {GameItem::BlueBall, 1},
    {GameItem::Coins, 2000},
    {GameItem::DoubleCoins, 15},
    {GameItem::Glowworm, 2},
    {GameItem::UnlimitedExtraBubble, 10},
    {GameItem::Coins, 4000},
    {GameItem::DoubleCoins, 15},
    {GameItem::Glowworm, 2},
    {GameItem::ExtraFiveMoves, 1},
    {GameItem::Coins, 6000},
    {GameItem::Coins, 4000},
    {GameItem::RainbowBall, 1},
};

int get(const char* key) { return DeliciousDefaultInt(key); }
int drawn(int below) { return chance::rand() % below; }

int secondsLeft() { return -secondsSince(get(kEnd)); }
// An end two days off or more counts as not running, as can happen when the device clock is set
// back.
bool periodRuns() { return secondsLeft() > 0 && secondsLeft() < kTwoDays; }

int drawNeed(int last) {
    // Without a running period the very first need is 50, later ones 80 or 100.
    if (!periodRuns()) return last == 0 ? 50 : 80 + 20 * drawn(2);
    // Small needs grow by 50 during a period: 50, 100, 150. Above 100 the need is drawn: 35 times
    // in 100 it is 200 to 600 in hundreds, otherwise 100, 150 or 200.
    if (last <= 100) return last + 50;
    return drawn(100) > 64 ? 200 + 100 * drawn(5) : 100 + 50 * drawn(3);
}

Item prizeFor(int need) {
    const int now = getAllUneasy();
    // The current time picks within a band of kPrizes: entries 0 to 6 up to a need of 200, 7 to 9
    // up to 300, and 10 to 13 beyond. The table must keep its 14 entries in these bands.
    return kPrizes[need <= 200 ? now % 7 : need <= 300 ? 7 + now % 3 : 10 + now % 4];
}

Item prize() { return {static_cast<GameItem>(get(kItem)), get(kItemCount)}; }

int stepOf(int count, int need) {
    // Large quests count in larger steps, 5 at a time for a need of 500. Near the end the step
    // falls to 1, so the need is met exactly: 498 + 5 would pass 500, so 499 follows.
    const int step = std::max(1, need / 100);
    return count + step > need ? 1 : step;
}

}  // namespace

bool ItemLevelJoin::LitterShow() { return LevelXmlSyntax::level() >= fromLevel; }
bool ItemLevelJoin::willShowScreen() { return WayToMap::map() && WayToMap::map()->child(kRewards); }

int ItemLevelJoin::color() {
    constexpr int colours[] = {4, 1, 2, 3};
    const int type = get(kType);
    // A type outside the table gives 0, for which BeefQuestFrameName() returns an empty name.
    return type >= 0 && type < static_cast<int>(std::size(colours)) ? colours[type] : 0;
}

std::string ItemLevelJoin::BeefQuestFrameName() {
    return color() ? RelaxBubbleWhen::getBubbleCubePath(color()) : std::string();
}

bool ItemLevelJoin::makeRuler(int colour, int n) {
    if (colour != color() || !LitterShow()) return false;
    tempCount += n;
    return true;
}

int ItemLevelJoin::getMatchingFinshCount(bool reset) {
    // The next need is stored as soon as it is drawn, so asking again gives the same number. With
    // reset it is handed out and cleared, and the following call draws anew.
    int need = get(kNextNeed);
    if (need == 0) {
        chance::srand(static_cast<std::uint32_t>(clock::processorClock()));
        need = drawNeed(get(kNeed));
    }
    setDefaultCent(kNextNeed, reset ? 0 : need);
    return need;
}

void ItemLevelJoin::CompeteReward() {
    // The period comes first, because drawNeed() depends on whether it runs. It lasts 24 to 28
    // hours. The first colour is always type 1; later ones are drawn from all four.
    if (!periodRuns()) {
        setDefaultCent(kEnd, saturatedSum(getAllUneasy(), 86400 + 3600 * drawn(5)));
        setDefaultCent(kType, get(kType) == -1 ? 1 : drawn(4));
    }
    // The old need is read inside the call before the new one replaces it, and the prize then
    // follows from the new need.
    setDefaultCent(kNeed, getMatchingFinshCount(true));
    const Item next = prizeFor(get(kNeed));
    setDefaultCent(kItem, static_cast<int>(next.item));
    setDefaultCent(kItemCount, next.count);
    setDefaultCent(kCount, 0);
}

std::vector<ItemLevelJoin::Counted> ItemLevelJoin::CapTempCount() {
    std::vector<Counted> all;
    int& left = tempCount;
    while (left >= 0) {
        const int need = get(kNeed);
        const int from = get(kCount);
        int count = from;
        // If the bubbles outlast this quest and the next, this one is filled in one go. With 40 of
        // 50, a next need of 100 and 200 bubbles left, 240 exceeds 150, so 10 are taken and 190
        // stay.
        if (count + left > need + getMatchingFinshCount(false)) {  // this one and the next: no need to count
            left -= need - count;
            count = need;
        }
        while (count < need && left >= 0) {
            const int step = stepOf(count, need);
            count += step;
            left -= step;
        }
        setDefaultCent(kCount, count);
        const bool done = count >= need && left >= 0;
        // The prize must be read here, as CompeteReward() below overwrites it with that of the
        // next quest.
        all.push_back({from, count, need, done ? prize() : Item{}});
        if (!done) break;
        CompeteReward();
        if (left == 0) break;
    }
    return all;
}

void ItemLevelJoin::init() {
    timeline_ = timelineOn(look(), kLook);
    timeline_->hold(0);
    button("button", [this] {
        playSoundHit("ob_inf_nearly", false);
        out_ ? TryHideForwarding() : showPopPriority();
    });
    if (get(kNeed) == 0) CompeteReward();
    ScheduleDisplay();
    every(1, "ScheduleDisplay", [this](float) { ScheduleDisplay(); });
    if (!LitterShow() || tempCount < 1) return;

    // Kept for the label, because CapTempCount() uses tempCount up.
    const int popped = tempCount;
    counted_ = CapTempCount();
    // The rewards of all finished quests are put on one screen, which is created only if there is
    // one to give. showCounted() shows it later.
    for (const Counted& quest : counted_) {
        if (quest.reward.item == GameItem::None) continue;
        if (!rewards_) rewards_ = show<HeightQuestReward>(*WayToMap::map(), kRewards);
        if (!rewards_) break;
        rewards_->setZ(2);
        static_cast<HeightQuestReward*>(rewards_.get())
            ->WindRewardItem(quest.reward.item, quest.reward.count, part("reward")->worldPosition());
    }
    // The stored count is already the new one, so the bar is set back to where the first quest
    // stood.
    showProgress(counted_.front().from, counted_.front().need);
    flyBubbles(popped);
}

void ItemLevelJoin::ScheduleDisplay() {
    // Runs each second, so a quest whose time is up is replaced here and its progress starts from
    // 0.
    if (secondsLeft() < 0 || secondsLeft() > kTwoDays) CompeteReward();
    look().setVisible(LitterShow());
    if (!look().visible()) return;
    setTeamworkString(part<Label>("button/Text"), getCriticalString(secondsLeft()));
    setTeamworkString(part<Label>("quest/Text"), textOf("pop_these"), 2);
    for (const char* bubble : {"quest/bubble", "icon_bubble"}) part<Sprite>(bubble)->setPicture(BeefQuestFrameName());
    if (!counted_.empty()) return;
    showProgress(get(kCount), get(kNeed));
    if (Node* icon = showItem(*part("reward"), prize(), 10)) icon->setScale(0.35f);
}

void ItemLevelJoin::showProgress(int count, int need) {
    setTeamworkString(part<Label>("progress/Text"), outOf(count, need));
    part<Bar>("progress/bar")->setPercent(percentOf(count, need));
}

void ItemLevelJoin::flyBubbles(int popped) {
    auto* pending = part<Label>("pending");
    setTeamworkString(pending, "+" + std::to_string(popped));
    pending->run(sequence({delay(1), show(),
                           together({ease(Ease::CubicOut, moveBy(2, {0, 50})), sequence({delay(1.5f), fadeOut(0.5f)})}),
                           hide()}));
    constexpr int bubbles = 15;
    static constexpr Vec2 from{120, 43}, to{0, 20};
    for (int i = 0; i < bubbles; ++i) {
        auto* bubble = look().add(std::make_unique<Sprite>(BeefQuestFrameName()), 1);
        bubble->setPosition(from);
        bubble->setOpacity(25 + 16 * i);
        bubble->setScale(0.4f);
        bubble->setVisible(false);
        // The last bubble made starts first: number 14 waits 0.043 s and number 0 waits 0.645 s.
        // Opacity falls from 249 to 25 in the same order, so the row fades towards its end.
        bubble->run(
            sequence({delay(static_cast<float>(bubbles - i) * 0.043f), engine::show(),
                      bezierTo(1, KnapsackControlPoint(from, to, 1, 0.3f), KnapsackControlPoint(from, to, 1, 0.7f), to),
                      call([this, i] {
                          playSoundHit("ob_fir_plus", false);
                          showMotionEffect(&look(), "parallel/fram_there.csb", 26, to.x, to.y, 0);
                          if (i != bubbles - 1) return;  // the first to land
                          timeline_->play(0, 15, false);
                          out_ = true;
                          after(0.2667f, [this] { showCounted(0); });
                      }),
                      removeSelf()}));
    }
}

// One quest after the other fills; the first that is done shows the rewards of all.
void ItemLevelJoin::showCounted(std::size_t index) {
    // A last quest without a reward is unfinished, and the panel closes after 2.9 s. This must be
    // read before counted_ is cleared, which lets ScheduleDisplay() show the stored quest again.
    if (index == counted_.size()) {
        const bool allUsed = counted_.back().reward.item != GameItem::None;
        counted_.clear();
        ScheduleDisplay();
        if (!allUsed) after(2.9f, [this] { TryHideForwarding(); });
        return;
    }
    const auto [from, to, need, reward] = counted_[index];
    // Each step of stepOf() takes 0.02 s: 50 bubbles of a need of 50 last 1 s, 500 of 500 only 2
    // s.
    const float seconds = 0.02f * static_cast<float>(to - from) / static_cast<float>(std::max(1, need / 100));
    part("progress")
        ->run(sequence({tween(seconds, static_cast<float>(from), static_cast<float>(to),
                              [this, all = need](Node&, float count) { showProgress(static_cast<int>(count), all); }),
                        call([this, index, done = reward.item != GameItem::None] {
                            auto* rewards = static_cast<HeightQuestReward*>(rewards_.get());
                            if (done && rewards && !rewards->visible()) rewards->show();
                            showCounted(index + 1);
                        })}));
}

void ItemLevelJoin::showPopPriority() {
    timeline_->play(0, 15, false);
    out_ = true;
    // Drops a hiding that still waits, so the 3 s start afresh.
    stopActions();
    run(sequence({delay(3), call([this] { TryHideForwarding(); })}));
}

void ItemLevelJoin::TryHideForwarding() {
    // The button and the timers can both ask for this; the flag keeps the closing animation from
    // playing on a closed panel.
    if (!out_) return;
    stopActions();
    timeline_->play(35, 50, false);
    out_ = false;
}
