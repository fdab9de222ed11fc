/*
 * Drives by timers and messages what goes on in any scene: reports of videos, purchases, thanks,
 * the big ad and the coin store. A scene that is fading out still gets its timers, so the
 * callbacks that pay or open something ask first whether it is the one on the stage.
 */
#include "game/economy/scene_base.h"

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
    // Gives null for a node that is no such scene, which then counts as no level.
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
            // The ad is taken only at the moment when it can be shown.
            if (takeOurBigAd()) LayerLateBigDisease::showAd(this);
        });
    });
    notify::observe(*this, "show_coins_store", [this] {
        if (stage::scene() != this) return;
        if (auto* store = show<LayerStoreConnection>(*this, "store")) store->setZ(1);
    });
}

void IceShopFacility::update(float) { growRands(); }
