#include "game/economy/scene_base.h"

#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/notify.h"
#include "game/economy/purchases.h"
#include "game/economy/rewarded_video.h"
#include "game/economy/store.h"
#include "game/economy/thanks.h"
#include "game/shell/free_hand.h"
#include "game/shell/house_ad.h"
#include "game/shell/java_bridge.h"
#include "game/shell/random_pool.h"

using namespace engine;

bool isLevel(const Node& scene) {
    const auto* base = dynamic_cast<const IceShopFacility*>(&scene);
    return base && base->isLevel();
}

IceShopFacility::IceShopFacility() {
    make<CertainlySubobject>();
    notify::observe(*this, "msg_video_watched", [this] {
        if (stage::scene() == this) payWatchedVideo(*this);
    });
    setUpdating(true);
    // Not while it fades out. Of two packs of coins the player has both within a second.
    every(1, "IceShopFacility::RowBoughtItem", [this](float) {
        for (int twice = 0; twice < 2; ++twice)
            if (stage::scene() == this) payPurchases(*this);
    });
    every(0.1f, "thanks", [this](float) {
        if (stage::scene() == this) thanks::showNext(*this);
    });
    after(0.5f, [this] {
        whenHandIsFreeOrTapsOn(*this, "ad", [this] {
            if (takeOurBigAd()) LayerLateBigDisease::showAd(this);
        });
    });
    notify::observe(*this, "show_coins_store", [this] {
        if (stage::scene() != this) return;
        if (auto* store = show<LayerStoreConnection>(*this, "store")) store->setZ(1);
    });
}

// The pool grows in the first half of every 0.2 s, by one number a step.
void IceShopFacility::update(float) {
    constexpr int period = 12, growing = 6;  // steps
    constexpr std::size_t full = 500;
    static int phase = 0;  // of the whole run, not of one scene
    phase = (phase + 1) % period;
    auto& pool = rands();
    if (phase >= growing || pool.size() >= full) return;

    chance::srand(static_cast<std::uint32_t>(clock::processorClock()));
    int value = chance::rand(), place = chance::rand();
    auto at = pool.empty() ? 0 : place % static_cast<int>(pool.size());
    pool.insert(pool.begin() + at, value);
}
