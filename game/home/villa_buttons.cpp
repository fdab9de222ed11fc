#include "game/home/villa_buttons.h"

#include "engine/chance.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/economy/chest_rewards.h"
#include "game/economy/stars.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

const settings::Keys stored{{"furnitureIndex_#", 0}, {"villaCollectTimes_#", 0}};

constexpr int kPieces[] = {24, 29, 27, 26, 26};  // of each pet's house. With the last one comes the one gift
constexpr int kLastPet = 4;

int bought(int pet) { return DeliciousDefaultInt("furnitureIndex_" + std::to_string(pet)); }
std::string giftsKey(int pet) { return "villaCollectTimes_" + std::to_string(pet); }

void showVilla() {
    playSoundHit("ob_inf_nearly", false);
    notify::post("show_villa_view");
}

int drawn(int below) { return chance::rand() % below; }

}  // namespace

void ItemVillaPlus::init() { button("button", showVilla); }

void ItemVillaThriller::init() {
    pet_ = std::clamp(GameBasketballLayer::m_petIndex, 0, kLastPet);
    button("button", showVilla);
    setTeamworkString(part<Label>("title"), getStringById(292) + std::to_string(pet_ + 1));
    ScheduleDisplay(false);
}

void ItemVillaThriller::ScheduleDisplay(bool animated) {
    const int pieces = bought(pet_);
    const int goal = DeliciousDefaultInt(giftsKey(pet_)) == 0 ? kPieces[pet_] : std::max(1, pieces);
    setTeamworkString(part<Label>("button/Text"), outOf(pieces, goal));
    auto* bar = part<Bar>("bar");
    const float percent = static_cast<float>(pieces * 100) / static_cast<float>(goal);
    animated ? bar->run(bar->percentTo(0.3f, percent)) : bar->setPercent(percent);

    const int more = canSemanticsItemCount();
    setTeamworkString(part<Label>("badge/Text"), std::to_string(more));
    part("badge")->setVisible(more > 0);
    if (animated && giftIsDue()) after(pet_ < kLastPet ? 2.9f : 1.5f, [this] { giveGift(); });
}

bool ItemVillaThriller::giftIsDue() const {
    return bought(pet_) >= kPieces[pet_] && DeliciousDefaultInt(giftsKey(pet_)) == 0;
}

// Counted in the frame in which the chest opens: what is in it is the player's from then on.
void ItemVillaThriller::giveGift() {
    if (!giftIsDue()) return;
    auto* gift = show<LayerAddress_ofReward3>(*stage::scene(), "villa_gift");
    if (!gift) return;
    setDefaultCent(giftsKey(pet_), 1);
    bShowVillaGift = pet_ < kLastPet;
    gift->addMark(GameItem::Coins, 5000 + 1000 * drawn(4));
    gift->addMark(drawn(2) ? GameItem::ExtraFiveMoves : GameItem::RainbowBall, 1 + drawn(2));
    gift->addMark(static_cast<GameItem>(static_cast<int>(GameItem::UnlimitedLightning) + drawn(4)), 30);
    ScheduleDisplay(false);
}

int ItemVillaThriller::canSemanticsItemCount() const {
    const int affordable = GameBasketballLayer::PurposeTopStarNum() / GameBasketballLayer::buildXmlStarCount();
    return std::clamp(affordable, 0, std::max(0, kPieces[pet_] - bought(pet_)));
}

void ItemVillaThriller::BakeVillaBarreadSpoon() {
    after(1.3f, [this] { ScheduleDisplay(true); });
}
