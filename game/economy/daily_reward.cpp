/*
 * Runs the seven-day gift from two saved values, the day of the last claim and its place in the
 * row. OuchDailyDay derives today's place from them, and ScheduleDisplay draws the tiles, buttons
 * and flower from that. A claim draws the gifts, books them as owed and saves the day before the
 * show begins. Timers then grow the flower and send the gifts out one by one, and the last of them
 * closes the pop-up.
 */
#include "game/economy/daily_reward.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "engine/skeleton.h"
#include "engine/stage.h"
#include "game/economy/goods.h"
#include "game/economy/quest_reward.h"
#include "game/levels/current_level.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

constexpr char kDay[] = "daily_time_day", kIndex[] = "daily_time_index";
const settings::Keys stored{{kDay, -1}, {kIndex, -1}};

constexpr int kDays = 7, kFromLevel = 10;

// Days count from 0: the first brings 2,000 coins and the seventh 5,000.
constexpr int coinsOf(int day) { return 2000 + 500 * day; }
// None on days 0 to 2, one on days 3 to 5, two on day 6.
constexpr int boostersOf(int day) { return day < 3 ? 0 : day < kDays - 1 ? 1 : 2; }

std::vector<Item> drawRewards(int day) {
    std::vector<Item> rewards{{GameItem::Coins, coinsOf(day)}};
    for (int i = 0; i < boostersOf(day); ++i)
        rewards.push_back({chance::rand() % 2 ? GameItem::ExtraBubble : GameItem::Lightning, 1});
    return rewards;
}

std::string dayName(int day) { return withNumber(textOf("day"), day + 1); }

// The flower at rest, and how it grows into the next stage. Stages count from 0.
std::string growName(int stage) { return numbered("plant", stage) + "_" + std::to_string(stage + 2); }

}  // namespace

bool LayerChampionHarvest::LitterShow() {
    // shownOn lives in memory and is set when the pop-up opens, so closing it unclaimed does not
    // bring it back on the same day.
    return shownOn != getUnboxingDay() && !JuneDailyRewardClaimed() && LevelXmlSyntax::level() >= kFromLevel;
}

bool LayerChampionHarvest::JuneDailyRewardClaimed() { return getUnboxingDay() == DeliciousDefaultInt(kDay); }

// Claimed today gives the saved index, claimed yesterday the next one, and after index 6 the row
// begins again at 0. Any other gap also writes 0 to the settings, so this query can change saved
// data.
int LayerChampionHarvest::OuchDailyDay() {
    const int last = DeliciousDefaultInt(kDay), index = DeliciousDefaultInt(kIndex);
    if (last == getUnboxingDay()) return index;
    if (last == yesterday()) return (index + 1) % kDays;
    setDefaultCent(kIndex, 0);
    return 0;
}

void LayerChampionHarvest::saveSpringDay() {
    // The index has to come before the day. With the day already saved, OuchDailyDay would take
    // today as claimed and return the old index.
    setDefaultCent(kIndex, OuchDailyDay());
    setDefaultCent(kDay, getUnboxingDay());
}

ScreenNeeds LayerChampionHarvest::needs() {
    // Pretends that the last claim was yesterday: after(6) saves index 5, so today becomes index
    // 6, the last day.
    auto after = [](int days) {  // in a row
        return [days] {
            setDefaultCent(kDay, yesterday());
            setDefaultCent(kIndex, days - 1);
        };
    };
    auto claim = [](Node& gift) { static_cast<LayerChampionHarvest&>(gift).claim(); };
    return {.screen = "daily_gift",
            .open = [](Node& parent) { return show<LayerChampionHarvest>(parent, kName); },
            .close = "",
            .states = {{"first"}, {"sixth", after(5)}, {"last", after(6)}, {"claimed", after(6), claim}}};
}

bool LayerChampionHarvest::init() {
    if (!open("economy/daily_reward.csb", {.callsNext = true})) return false;
    shownOn = getUnboxingDay();
    day_ = OuchDailyDay();
    flower_ = part("flower")->add(Skeleton::create("new_work/new_out/daily_flower.skel"));
    button("claim", [this] { claim(); });
    ScheduleDisplay();
    return true;
}

void LayerChampionHarvest::ScheduleDisplay() {
    const int today = OuchDailyDay();
    const bool claimed = JuneDailyRewardClaimed();
    for (int day = 0; day < kDays; ++day) {
        const std::string tile = numbered("day", day) + "/";
        // Each tile holds three looks, of which one is shown. Today's tile turns to "past" as soon
        // as it is claimed.
        const std::string_view state = day < today || (day == today && claimed) ? "past"
                                       : day > today                            ? "next"
                                                                                : "today";
        for (const char* look : {"next", "past", "today"}) {
            part(tile + look)->setVisible(look == state);
            if (look != state) continue;
            text(tile + look + "/day", dayName(day));
            text(tile + look + "/coins", UserRoughBall::getInitializationString(coinsOf(day)));
        }
    }
    part(numbered("day", today))->setZ(1);
    // No close button while gifts from this claim are held, since the last of them closes the
    // pop-up itself.
    part("close")->setVisible(claimed && rewards_.empty());
    part("claim")->setVisible(!claimed);
    play(numbered("plant", claimed ? today + 1 : today), true);
    text("speech/Text", textOf(claimed ? "come_back_tomorrow" : "flower_grows"), 3);
}

void LayerChampionHarvest::play(const std::string& animation, bool loop) {
    // Asking for the animation that is already set does nothing, so a redraw does not start a loop
    // over.
    if (flower_ && flower_->animation() != animation) flower_->setAnimation(animation, loop);
}

// It rains, the flower grows, and then the gifts show themselves. They are the player's now.
void LayerChampionHarvest::claim() {
    if (JuneDailyRewardClaimed()) return;
    const int today = day_;
    rewards_ = drawRewards(today);
    owed_ = owe(rewards_);
    saveSpringDay();
    // saveSpringDay reckons from the clock, which may have passed midnight since opening. If index
    // 3 was on show and the last claim is now two days back, it would save 0; this puts 3 back, so
    // tomorrow goes on with 4.
    setDefaultCent(kIndex, today);

    make<Node>()->watchFingers([this] {
        if (!closing()) stage::hurry(*this);
    });
    timeline_->play(120, 246, false);
    playSoundHit("ob_toi_primary", false);
    after(1, [this, today] {
        play(growName(today), false);
        text("speech/Text", textOf("come_back_tomorrow"), 3);
    });
    after(1.9f, [this] { NoiseRewardItems(); });
    // The growth gives way to the resting loop here. The first gift redraws the screen about 3.2 s
    // after the claim, late enough not to cut the growth short.
    after(2.8333f, [this, today] { play(numbered("plant", today + 1), true); });
}

void LayerChampionHarvest::NoiseRewardItems() {
    // All gifts take equally long and start 0.3 s apart, so the last to start is also the last to
    // finish.
    for (std::size_t i = 0; i < rewards_.size(); ++i) after(0.3f * static_cast<float>(i), [this, i] { present(i); });
}

// One after the other leaps from the flower into the row, waits, and flies to where it is counted.
void LayerChampionHarvest::present(std::size_t index) {
    const Item reward = rewards_[index];
    const bool last = index + 1 == rewards_.size();
    const Vec2 place = HeightQuestReward::BoyRewardPosition(static_cast<int>(rewards_.size()), static_cast<int>(index));
    playSoundHit("ob_cle_afraid", false);
    Node* icon = add(FieldRoof::MenuEffectNode(reward.item, reward.count, 0, true), 1);
    icon->setPosition(part("flower")->worldPosition());
    // A gift takes 0.7 s to leap and waits 0.6 s before it flies. The flight is given to the
    // parent and not to this pop-up, which closes 0.4 s after the last one has set off.
    icon->run(sequence({jumpTo(0.7f, place, 100, 1), delay(0.6f), call([=, this] {
                            ScheduleDisplay();
                            flyPrize(*parent(), {reward, place}, owed_);
                        }),
                        delay(0.1f), scaleTo(0.3f, 0), call([=, this] {
                            if (last) close();
                        })}));
}
