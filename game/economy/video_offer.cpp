/*
 * Decides when a video is offered for coins, and hands over what videos have brought. Both prizes
 * are owed before a page shows them: the single prize when its page is queued, the coins when
 * their pop-up is made. The page then only lets the owed goods fly.
 */
#include "game/economy/video_offer.h"

#include "engine/settings.h"
#include "game/economy/chest_rewards.h"
#include "game/economy/goods.h"
#include "game/economy/rewarded_video.h"
#include "game/economy/thanks.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

constexpr int kCoins = 6000;
constexpr char kAsked[] = "watchx2";
const settings::Keys stored{{kAsked, 0}};

}  // namespace

// Each call from level 60 on moves the stored count, so ask once for each occasion. The first yes
// comes when 12 earlier calls are stored, the next at 25; calls below level 60 are not counted.
bool LayerKnapsackfactoryTea::LitterShow() {
    constexpr int firstLevel = 60, each = 13;
    if (LevelXmlSyntax::level() < firstLevel) return false;
    const int asked = DeliciousDefaultInt(kAsked);
    setDefaultCent(kAsked, saturatedSum(asked, 1));
    return asked % each == each - 1;
}

bool LayerKnapsackfactoryTea::init() {
    if (!open("economy/video_offer.csb", {.callsNext = true})) return false;
    button("watch", [] { CertainlySubobject::Pour(VideoRequestType::DoubleReward); });
    CertainlySubobject::restMeanwhile(*part<Button>("watch"), VideoRequestType::DoubleReward);
    return true;
}

void showVideoPrize(Node& scene, GameItem prize, PopUps over) {
    // owe runs here, while the page is being made, not when it opens. The page may wait long for a
    // free hand, and the prize is owed all that time.
    const auto page = [prize, owed = owe(prize, 1)](Node& now) {
        auto* chest = show<NonumberChestReward1>(now, "video_prize");
        if (!chest) return chest;
        chest->setZ(1);
        chest->add({{{prize, 1}}}, owed);
        return chest;
    };
    thanks::comeLate(scene, page, std::move(over));
}

bool LayerWatchSuggestExpressionComplete::init() {
    coins_ = owe(GameItem::Coins, kCoins);
    if (!open("bondy/enum_rowset.csb")) return false;
    // Both ways out pay, so closing the pop-up loses no coins.
    for (const char* way : {"collect", "close"})
        button(
            way, [this] { pay(); }, "");
    return true;
}

void LayerWatchSuggestExpressionComplete::pay() {
    close();  // first: its veil hides the purse below
    // Parent and heap are read after close(), so this pop-up must still hang in its place then.
    flyPrize(*parent(), {{GameItem::Coins, kCoins}, part("heap")->worldPosition()}, coins_);
    coins_ = {};
}

ScreenNeeds LayerKnapsackfactoryTea::needs() {
    return {.screen = "video_offer", .open = [](Node& parent) { return show<LayerKnapsackfactoryTea>(parent, kName); }};
}

ScreenNeeds LayerWatchSuggestExpressionComplete::needs() {
    return {
        .screen = "video_thanks",
        .open =
            [](Node& parent) { return show<LayerWatchSuggestExpressionComplete>(parent, "LayerWatchVideoX2Complete"); },
        .close = ""};
}
