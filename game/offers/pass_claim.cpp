/*
 * Sums up, owes and shows what a pass claim brings, and sets where a pass's list opens.
 */
#include "game/offers/pass_claim.h"

#include "game/economy/reward_show.h"
#include "game/shell/popup.h"
#include "game/shell/values.h"

#include <algorithm>

PassClaim claimed(const std::vector<Item>& prizes) {
    PassClaim claim{summed(prizes), {}};
    if (claim) claim.owed = owe(claim.prizes);
    return claim;
}

void showClaim(engine::Node& over, const PassClaim& claim, const std::function<void()>& then) {
    if (!claim) return;
    auto* shown = show<TerrificRewardMultiFrom>(over, "pass_prizes");
    if (!shown) return;
    shown->add(claim.prizes, claim.owed);
    shown->taken = then;
    shown->show();
}

void showStep(engine::ScrollView& list, int step, float pitch) {
    const float window = list.size().height, range = list.inner().size().height - window;
    if (range <= 0) return;
    // The middle of the row, less half a window. Step 10 at pitch 129 in a window of 600 gives
    // 10.5 * 129 - 300 = 1054.5; the first steps come out below 0 and are clamped to the top.
    const float above = (static_cast<float>(step) + 0.5f) * pitch - window / 2;
    list.jumpToPercent(100 * std::clamp(above / range, 0.0f, 1.0f));
}
