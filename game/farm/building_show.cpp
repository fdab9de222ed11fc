// What the player sees after a tap has built something: the thing itself, its chest, and, when half a land is done, the
// whole celebration. All of it has been decided and stored before; while it lasts the map feels no finger.
#include "engine/skeleton.h"
#include "game/economy/claimed_rewards.h"
#include "game/farm/build_popup.h"
#include "game/farm/farm_map.h"
#include "game/farm/map_panels.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"

using namespace engine;

void DumplingLayerAdverb::ManchesterChapterItem(const BuiltItem& built) {
    constexpr float sparkles = 2 / 3.0f;
    isForbid = true;
    updateBuildBtnRelax(true);
    if (built.land != m_index) showChapter(built.land);
    const float stand = land_->build(built.item);
    after(stand, [this, built] { addParticleGac(land_, "farm/sparkles.plist", land_->placeOf(built.item), {}, 1); });
    after(stand + sparkles, [this, built] { stands(built); });
}

void DumplingLayerAdverb::stands(const BuiltItem& built) {
    settle();
    land_->refresh();
    refreshFarmPanels();
    if (built.endsHalf()) return celebrate(built);
    if (built.chest) return showChest(built);
    updateMapSyntax([this] { goOn(); });
}

// A chest stands beside what was built, and opens.
void DumplingLayerAdverb::showChest(const BuiltItem& built) {
    constexpr float lands = 1.8f, leaves = 0.3f;
    constexpr Vec2 beside{170, -70};
    playSoundHit("ob_bir_everything", false);
    Node* chest = land_->add(Skeleton::create("new_work/new_abstraction/chest_purple.skel", 0.42f), 5000);
    if (auto* moves = dynamic_cast<Skeleton*>(chest)) {
        moves->setPosition(land_->placeOf(built.item) + beside);
        moves->setAnimation("whereabouts", false);
        moves->addAnimation("standby", true);
    }
    after(lands, [this, built, chest = Handle<Node>(chest)] {
        LayerCarCoffee::open(*parent(), built.rewards, built.chest->rewards, alive([this, chest] {
            if (chest) chest->run(sequence({scaleTo(leaves, 0), removeSelf()}));
            updateMapSyntax([this] { goOn(); });
        }));
    });
}

// The way to the chest is full; it jumps in and bursts open.
void DumplingLayerAdverb::celebrate(const BuiltItem& built) {
    FarmTerrificBuildFrom::showFull(*parent(), built, alive([this, built] {
        LayerCarCoffee::open(*parent(), built.rewards, built.chest->rewards, alive([this] { goOn(); }));
    }));
}

void DumplingLayerAdverb::goOn() {
    isForbid = false;
    land_->refresh();
    updateBuildBtnRelax(false);
}
