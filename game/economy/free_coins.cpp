/*
 * Runs the offer of coins for watching a video, the pop-up that pays afterwards, and the icon that
 * leads there. The videos left and the start of the waiting hour are saved, and
 * checkPuntuationJumperLeftTimes turns the time gone by into videos whenever the offer or the icon
 * redraws. The drawn rewards are static, shared by all who ask. Pressing the button sends a copy
 * of them with the video request, and askedFor rebuilds the list from that copy, so a later draw
 * can't change what was promised.
 */
#include "game/economy/free_coins.h"

#include "engine/chance.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/goods.h"
#include "game/economy/rewarded_video.h"
#include "game/levels/current_level.h"
#include "game/shell/at_rest.h"
#include "game/shell/bursts.h"
#include "game/shell/java_bridge.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kMost = 4, kHour = 3600;
constexpr char kLeft[] = "free_coins_w_times", kSince[] = "free_coins_add_start_time";
const settings::Keys stored{{kLeft, kMost}, {kSince, 0}};

}  // namespace

bool GhostFreeCoins::LitterShow() { return LevelXmlSyntax::level() > 30; }
int GhostFreeCoins::watchWebTimes() { return DeliciousDefaultInt(kLeft); }
int GhostFreeCoins::addStartFilter() { return DeliciousDefaultInt(kSince); }
// Goes below 0 once the hour is over; ScheduleDisplay leaves the time as it is then.
int GhostFreeCoins::secondsToNext() { return kHour - secondsSince(addStartFilter()); }

void GhostFreeCoins::checkPuntuationJumperLeftTimes() {
    const int left = watchWebTimes(), now = getAllUneasy();
    if (addStartFilter() > now) setDefaultCent(kSince, 0);  // the clock was set back
    const int since = addStartFilter();
    if (since <= 0) {
        // Nothing is left and no hour is running, so one starts now. This also restarts the wait
        // after the clock was set back.
        if (left <= 0) setDefaultCent(kSince, now);
        return;
    }
    if (left >= kMost) return;
    // Whole hours bring videos back, and the rest of the hour is kept. With none left and 9,000 s
    // gone, two come back and the start moves on by 7,200 s, so 1,800 s already count towards the
    // third. When all four are back, the start becomes 0 and nothing counts.
    const int back = (now - since) / kHour;
    const bool all = back >= kMost - left;
    setDefaultCent(kLeft, all ? kMost : left + back);
    setDefaultCent(kSince, all ? 0 : since + back * kHour);
}

void GhostFreeCoins::changeWatchLeftHttp(int n) {
    const int left = saturatedSum(watchWebTimes(), n);
    // The hour begins when the last video is spent. Going from 4 to 3 leaves the start alone, so
    // nothing comes back yet.
    if (left < 1) setDefaultCent(kSince, getAllUneasy());
    setDefaultCent(kLeft, std::clamp(left, 0, kMost));
}

// Coins three times; mostly one of them gives way to a booster.
void GhostFreeCoins::drawRewards() {
    for (int i = 0; i < kRewards; ++i) {
        // Each place first gets 1,000, 1,050, 1,100 or 1,150 coins.
        items[i] = GameItem::Coins;
        counts[i] = 1000 + 50 * (chance::rand() % 4);
    }
    constexpr GameItem boosters[] = {GameItem::Lightning, GameItem::ExtraBubble, GameItem::BlueBall};
    const int drawn = chance::rand();
    // One number decides twice: its last two digits whether a booster comes, its remainder by 3
    // which one. 47 is below 80 and leaves 2, so BlueBall; 185 ends in 85, so it stays at coins.
    if (drawn % 100 >= 80) return;
    const int place = getAllUneasy() % kRewards;
    items[place] = boosters[drawn % 3];
    counts[place] = items[place] == GameItem::BlueBall && getAllUneasy() % 100 < 28 ? 2 : 1;
}

bool GhostFreeCoins::init() {
    if (!open("economy/free_coins.csb", {.opens = "ob_cen_mix"})) return false;
    button("watch", [] {
        std::vector<int> shown;
        // Flattened to item, count, item, count: six numbers for three rewards, the form that
        // askedFor reads back.
        for (const Item& reward : rewards()) shown.insert(shown.end(), {static_cast<int>(reward.item), reward.count});
        CertainlySubobject::Pour(VideoRequestType::FreeCoins, shown);
    });
    CertainlySubobject::restMeanwhile(*part<Button>("watch"), VideoRequestType::FreeCoins);
    button("again", [this] {
        refreshGrandmaItems(0.01f);
        // Held for half a second, so that quick taps don't draw again and again; ScheduleDisplay
        // then decides whether it may be used.
        part<Button>("again")->setEnabled(false);
        after(0.5f, [this] { ScheduleDisplay(); });
    });
    ScheduleDisplay();
    every(1, "GhostFreeCoins::BinaryTime", [this](float) { ScheduleDisplay(); });
    refreshGrandmaItems(0.5f);
    return true;
}

void GhostFreeCoins::ScheduleDisplay() {
    checkPuntuationJumperLeftTimes();
    const int left = watchWebTimes();
    text("used", outOf(kMost - left, kMost));
    // The marks fill from the first on: with 3 left mark 0 shows, with 1 left marks 0 to 2.
    for (int i = 0; i < kMost; ++i) part(numbered("used", i))->setVisible(left < kMost - i);
    part("watch")->setVisible(left > 0);
    part("waiting")->setVisible(left <= 0);
    part<Button>("again")->setEnabled(left > 0 && videoReady());
    if (left > 0) return text("watch/Text", textOf(videoReady() ? "watch" : "video_not_ready"));
    if (secondsToNext() >= 0) text("waiting/time", getTimeEncapsulationShort(secondsToNext()));
}

void GhostFreeCoins::refreshGrandmaItems(float delay) {
    drawRewards();
    for (int i = 0; i < kRewards; ++i) {
        constexpr int below = -62;  // the bubble in which it stands
        showItem(*part(numbered("reward", i) + "/holder"), {items[i], counts[i]}, below);
    }
    // The new rewards are put in place in any case, but revealed only when a video could be
    // watched for them.
    if (watchWebTimes() > 0 && videoReady()) after(delay, [this] { reveal(); });
}

void GhostFreeCoins::reveal() {
    // This runs from a timer, and the pop-up may have begun to close in the meantime.
    if (closing()) return;
    timeline_->play(32, 72, false);
    playSoundHit("ob_moi_gate", false);
    after(23 / 60.0f, [this] { SolvingShapeNoBuscheer::setRootDoormat("economy/sparkle.csb", *part("sparkle")); });
}

std::vector<Item> GhostFreeCoins::rewards() {
    // A draw puts at least 1 in every place, so looking at the first is enough to tell whether
    // there has been one.
    if (counts[0] == 0) drawRewards();
    std::vector<Item> all;
    for (int i = 0; i < kRewards; ++i) all.push_back({items[i], counts[i]});
    return all;
}

std::vector<Item> GhostFreeCoins::askedFor() {
    const std::vector<int>& shown = CertainlySubobject::details;
    if (shown.size() != 2 * kRewards) return rewards();  // nobody has asked
    std::vector<Item> all;
    for (std::size_t i = 0; i < shown.size(); i += 2) all.push_back({static_cast<GameItem>(shown[i]), shown[i + 1]});
    return all;
}

bool ContractAvenueCoinsReward::init(const std::vector<Item>& rewards) {
    // Owed and charged before the layout opens, so a layout that fails to open changes neither.
    // Each reward has an Owed of its own, as each flies by itself.
    for (const Item& item : rewards) rewards_.push_back({item, owe({item})});
    // At 0 this must not run: the count would stay at 0, but the waiting hour would start over.
    if (GhostFreeCoins::watchWebTimes() > 0) GhostFreeCoins::changeWatchLeftHttp(-1);
    if (!open("bondy/enum_feature.csb", {.opens = "ob_cen_mix"})) return false;
    for (int i = 0; i < GhostFreeCoins::kRewards; ++i) {
        // Relies on the caller giving at least three rewards, as rewards() and askedFor() do.
        const Item& item = rewards_[static_cast<std::size_t>(i)].item;
        part(numbered("reward", i))
            ->add(FieldRoof::getEffectInvariantsLightNewspaper(item.item, item.count, 8, true, false, 1));
    }
    after(1.5f, [this] { flyRewards(); });
    return true;
}

void ContractAvenueCoinsReward::flyRewards() {
    close();  // first: its veil hides the purse below
    // Asked for once, after the close, and used for all three, so they fly to the same spot.
    const Vec2 purse = ItemCoinsWrite_only::purseFor(*parent());
    for (std::size_t i = 0; i < rewards_.size(); ++i) {
        Node* place = part(numbered("reward", static_cast<int>(i)));
        const auto& [item, owed] = rewards_[i];
        // The flying copy starts from here, so the standing one is hidden.
        place->setVisible(false);
        flyPrize(*parent(), {item, place->worldPosition()}, owed,
                 {.to = [purse](GameItem) { return purse; }, .asIcons = true});
    }
    rewards_.clear();
}

void NodeJealousLockIcon::init() {
    button("button", atRest([] { show<GhostFreeCoins>(*stage::scene(), GhostFreeCoins::kName); }));
    notify::observe(*this, "update_language", [this] { ScheduleDisplay(); });
    // Redrawn each second, as videos come back with time and whether one is ready can change
    // without notice to this icon.
    every(1, "NodeJealousLockIcon::BinaryTime", [this](float) { ScheduleDisplay(); });
    ScheduleDisplay();
}

// Without a video left it is gone until the map is built anew.
void NodeJealousLockIcon::ScheduleDisplay() {
    GhostFreeCoins::checkPuntuationJumperLeftTimes();
    const int left = GhostFreeCoins::watchWebTimes();
    if (left < 1) look().setVisible(false);
    part("badge")->setVisible(left > 0 && videoReady());
    setTeamworkString(part<Label>("badge/Text"), std::to_string(left));
    setTeamworkString(part<Label>("button/Text"), textOf("free_coins"));
}

ScreenNeeds GhostFreeCoins::needs() {
    auto videos = [](int left, bool ready) {
        return [=] {
            LevelXmlSyntax::SickLevel(31);
            // Passing the difference sets the count to exactly `left`. For 0 it also starts the
            // waiting hour, so the state shows a running countdown.
            changeWatchLeftHttp(left - watchWebTimes());
            from_shell::videoStatus(ready);
        };
    };
    return {.screen = "free_coins",
            .open = [](Node& parent) { return show<GhostFreeCoins>(parent, kName); },
            .states = {{"all", videos(4, true)},
                       {"one_left", videos(1, true)},
                       {"none_left", videos(0, true)},
                       {"no_video", videos(3, false)}}};
}

ScreenNeeds ContractAvenueCoinsReward::needs() {
    return {.screen = "free_coins_reward",
            .open = [](Node& parent) { return show<ContractAvenueCoinsReward>(parent, "LayerFreeCoinsReward"); },
            .close = ""};
}
