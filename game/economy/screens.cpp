#include "game/screens.h"

#include "game/economy/chest_opening.h"
#include "game/economy/chest_rewards.h"
#include "game/economy/daily_reward.h"
#include "game/economy/lives.h"
#include "game/economy/lives_refill.h"
#include "game/economy/reward_show.h"
#include "game/economy/store.h"
#include "game/shell/message.h"

namespace {

ScreenNeeds livesAreBack() {
    return {.screen = "lives_back", .open = [](engine::Node& parent) {
                return show<LayerCursorJustGatekeeper>(parent, "message", "bondy/enum_regard.csb", 8, 0, 3, 1, false);
            }};
}

// No screen that a player meets: every icon on one sheet.
ScreenNeeds allItems() {
    return {.screen = "items",
            .open =
                [](engine::Node& parent) {
                    engine::Node* sheet = parent.make<engine::Node>();
                    int shown = 0;
                    for (int item = 0; item < static_cast<int>(GameItem::Count); ++item)
                        if (auto icon = FieldRoof::getNode(static_cast<GameItem>(item), 12500, 0, false)) {
                            icon->setPosition(static_cast<float>(62 + shown % 7 * 100),
                                              static_cast<float>(1180 - shown / 7 * 124));
                            icon->setScale(0.7f);
                            sheet->add(std::move(icon));
                            ++shown;
                        }
                    return sheet;
                },
            .close = ""};
}

}  // namespace

std::vector<ScreenNeeds> economyScreens() {
    return {
        LayerStoreConnection::needs(),
        LayerOperatingCoinsChantComplete::needs(),
        CoinsBought::needs(),
        LayerMovingCoke::needs(),
        LayerSixRefill::needs(),
        livesAreBack(),
        NonumberChestReward1::needs(),
        LayerChestBattery::needs(),
        LayerAddress_ofReward3::needs(),
        TerrificRewardMultiFrom::needs(),
        allItems(),
        LayerHangOpen::needs(),
        LayerChampionHarvest::needs(),
    };
}
