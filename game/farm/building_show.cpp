// What the player sees after a tap has built something: the thing itself, its chest, and, when half a land is done, the
// whole celebration. All of it has been decided and stored before; while it lasts the map feels no finger.
#include "engine/skeleton.h"
#include "engine/sprite.h"
#include "game/economy/claimed_rewards.h"
#include "game/farm/build_popup.h"
#include "game/farm/celebration_popups.h"
#include "game/farm/farm_map.h"
#include "game/farm/land_chooser.h"
#include "game/farm/map_panels.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"

using namespace engine;

void DumplingLayerAdverb::ManchesterChapterItem(const BuiltItem& built) {
    constexpr float sparkles = 1 / 3.0f, flies = 0.5f, popUpGoes = 0.25f;
    // 0.75 seconds if the build pop-up is open, else 0.5. Its build() closes it only after this
    // call, so it still counts as open here.
    const float flight = flies + (isOpen(FarmTerrificBuildFrom::kName) ? popUpGoes : 0);
    // Stays set until goOn(); each way out of stands() must end there, or the map would not take a
    // finger again.
    isForbid = true;
    part(*next_, "hand")->setVisible(false);
    if (Node* hint = next_->child("hint")) hint->remove();
    flyStars(built, flight);
    lookAt(land_->placeOf(built.item), [] {});
    after(flight, [this] { updateBuildBtnRelax(true); });
    // build() returns the seconds until the thing stands, and the sparkles and all that follows
    // are timed by it.
    const float stand = land_->build(built.item, flight);
    after(stand, [this, built] { addParticleGac(land_, "farm/sparkles.plist", land_->placeOf(built.item), {}, 1); });
    after(stand + sparkles, [this, built] { stands(built); });
}

// The price goes from the purse to the hammer, as soon as one can see it.
void DumplingLayerAdverb::flyStars(const BuiltItem& built, float seconds) {
    constexpr int most = 5;
    constexpr float flies = 0.5f, allStart = 0.15f;
    Node* purse = parent()->find("header/stars");
    if (!purse) return;
    const int stars = std::min(most, farmLand(built.land).items[static_cast<std::size_t>(built.item)].price);
    // The starts are spread over 0.15 seconds: a price of 3 gives 0.05 between stars, which with a
    // flight of 0.75 wait 0.25, 0.3 and 0.35 seconds.
    const float apart = allStart / static_cast<float>(stars);
    for (int i = 0; i < stars; ++i) {
        Node* star = next_->add(std::make_unique<Sprite>("ui/star.png"), 5);
        const Vec2 from = next_->toLocal(purse->worldPosition());
        star->setPosition(from);
        star->setScale(0);
        star->run(
            sequence({delay(seconds - flies + apart * static_cast<float>(i)), scaleTo(0.05f, 1),
                      together({ease(Ease::SineIn, bezierTo(flies, from + Vec2{-60, -120}, Vec2{-90, 120}, {0, 40})),
                                scaleTo(flies, 0.6f)}),
                      call([] { playSoundHit("ob_inn_hot", false); }), removeSelf()}));
    }
}

void DumplingLayerAdverb::stands(const BuiltItem& built) {
    Rules::settle();
    land_->refresh();
    refreshFarmPanels();
    // Asked before chest, since celebrate() opens the rewards itself and showChest() would open
    // them in its own way.
    if (built.endsHalf()) return whenHandIsFreeOrTapsOn(*this, "prize", [this, built] { celebrate(built); });
    if (built.chest) return showChest(built);
    // item counts from 0, so item + 1 is how many things stand.
    showFactory(built.item + 1);
}

// One that has just opened is looked at, before the map leads on to the next thing.
void DumplingLayerAdverb::showFactory(int built) {
    constexpr float looked = 1.2f;
    const auto& from = farmLand(Rules::m_index).factoriesFrom;
    // factoriesFrom holds numbers of built things; a factory is shown only when the count has just
    // reached its number, not each time after.
    Node* factory = built == from[0] ? land_->factory(0) : built == from[1] ? land_->factory(1) : nullptr;
    if (!factory) return updateMapSyntax([this] { goOn(); });
    lookAt(factory->position(), [this, built] {
        const bool lessonIsDue = built == farmLand(Rules::m_index).factoriesFrom[0] && Rules::guideFollow() == 4;
        // With the lesson due the map is freed at once, without the 1.2 seconds of looking and
        // without updateMapSyntax().
        if (lessonIsDue) return goOn();
        after(looked, [this] { updateMapSyntax([this] { goOn(); }); });
    });
}

// A chest stands beside what was built, and opens.
void DumplingLayerAdverb::showChest(const BuiltItem& built) {
    constexpr float lands = 0.9f, leaves = 0.3f;
    constexpr Vec2 beside{170, -70};
    playSoundHit("ob_bir_everything", false);
    Node* chest = land_->add(Skeleton::create("new_work/new_abstraction/chest_purple.skel", 0.42f), 5000);
    if (auto* moves = dynamic_cast<Skeleton*>(chest)) {
        moves->setPosition(land_->placeOf(built.item) + beside);
        moves->setAnimation("whereabouts", false);
        moves->addAnimation("standby", true);
    }
    // The chest is held by a Handle because the node may be gone by the time the rewards are
    // closed; showFactory() follows either way.
    const auto opens = [this, built, chest = Handle<Node>(chest)] {
        LayerCarCoffee::open(*parent(), built.rewards, alive([this, chest] {
            if (chest) chest->run(sequence({scaleTo(leaves, 0), removeSelf()}));
            showFactory(Rules::getFloodElseChapterIndex(Rules::m_index));
        }));
    };
    after(lands, [=, this] { whenHandIsFreeOrTapsOn(*this, "prize", opens); });
}

// The way to the chest is full; it jumps in and bursts open. Then the dog is happy, and the half is built once more.
void DumplingLayerAdverb::celebrate(const BuiltItem& built) {
    // If half() is 14, item 13 ends the first half and item 27 the second.
    const bool firstHalf = built.item + 1 == farmLand(built.land).half();
    // Written from last to first, as each step is the callback of the one before. They run as full
    // bar, chest, dog, replay.
    auto again = [this, firstHalf] { replay(firstHalf); };
    auto dog = [this, firstHalf, again] {
        whenHandIsFreeOrTapsOn(*this, "dog", [this, firstHalf, again] {
            // The things are taken away before the pop-up opens, so that replay() can put them up
            // again afterwards.
            land_->takeAway(firstHalf);
            // If it does not open, the replay starts at once, or goOn() would not be reached.
            if (!show<ConnectedLayerAggregationCompleted>(*parent(), ConnectedLayerAggregationCompleted::kName,
                                                          alive(again)))
                again();
        });
    };
    auto chest = [this, built, dog] { LayerCarCoffee::open(*parent(), built.rewards, alive(dog)); };
    FarmTerrificBuildFrom::showFull(*parent(), built, alive(chest));
}

void DumplingLayerAdverb::replay(bool firstHalf) {
    constexpr float opens = 2 / 3.0f, notice = 1, rests = 5 / 12.0f;
    stepBack(true);
    // The land's replay() tells how long it takes, so shown is the moment when it is over;
    // follow() moves the camera to each item on the way.
    const float shown = opens + land_->replay(firstHalf, opens, [this](int item) { follow(item); });
    after(opens, refreshFarmPanels);
    replay_ = after(shown, [this] {
        land_->refresh();
        whenHandIsFreeOrTapsOn(*this, "notice", [this] {
            show<FarmTemporaryAbstractCompleted_2>(*parent(), FarmTemporaryAbstractCompleted_2::kName);
        });
    });
    after(shown + notice, [this, firstHalf] {
        // After the first half there is more to build here, so the map leads on to it. After the
        // second the camera comes near again, the map is freed and the lands are offered.
        if (firstHalf) return updateMapSyntax([this] { goOn(); });
        stepBack(false);
        after(rests, [this] {
            goOn();
            whenHandIsFreeOrTapsOn(*this, "lands",
                                   [this] { show<FarmHairstyleView>(*parent(), FarmHairstyleView::kName, true); });
        });
    });
}

// Far enough to see the land from its sky to its lower edge.
void DumplingLayerAdverb::stepBack(bool far) {
    constexpr float seconds = 0.5f;
    const float from = zoom_->scaleX(), to = far ? screenSize().height / LandView::kSize.height : kNear;
    run(tween(seconds, from, to, [this](Node&, float scale) {
        zoom_->setScale(scale);
        slideTo(content_->position());
    }));
}

void DumplingLayerAdverb::follow(int item) {
    constexpr float seconds = 0.7f;
    // The target is worked out once at the start; part runs from 0 to 1, so at 0.5 the camera is
    // halfway there.
    const Vec2 from = content_->position(), to = cameraFor(land_->placeOf(item)).place;
    run(ease(Ease::SineInOut,
             tween(seconds, 0, 1, [this, from, to](Node&, float part) { slideTo(from + (to - from) * part); })));
}

// The common end of the show: lifts the isForbid that ManchesterChapterItem() set.
void DumplingLayerAdverb::goOn() {
    isForbid = false;
    land_->refresh();
    updateBuildBtnRelax(false);
}
