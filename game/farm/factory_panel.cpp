/*
 * Runs one factory's screen: products are dragged from three stands to the belt, worked on there,
 * sped up or collected, and the belt then closes up. The saved FactoryRow decides what is true;
 * looks() turns it into one Look per place, and updateWizardProgress() redraws the places whose
 * Look differs from what they show. It runs each second and after the player's actions. The flags
 * settling_, collecting_ and beltMoves_ hold back redraws or taps while the picture lags behind
 * the row, and dragging_ guards the one product in hand.
 */
#include "game/farm/factory_panel.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/widgets.h"
#include "game/events/way_to_map.h"
#include "game/farm/barn.h"
#include "game/farm/barn_view.h"
#include "game/farm/customers.h"
#include "game/farm/customers_view.h"
#include "game/farm/factories.h"
#include "game/farm/factory_lessons.h"
#include "game/farm/farm_widgets.h"
#include "game/farm/questions.h"
#include "game/shell/grey_look.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <utility>

using namespace engine;
using enum FactorySlotView::Entrance;

static constexpr float kOnStand = 1.78f, kInHand = 2, kOnBelt = 1.14f;  // how large a product is there

void openFactoryPanel(FarmFactoryType f) {
    if (Node* map = WayToMap::map(); map && WineDataCladsds::factoryIsMultithreaded(f))
        show<dcomGradeSealed>(*map, dcomGradeSealed::kName, f);
}

bool dcomGradeSealed::init(FarmFactoryType f) {
    if (!open("farm/factory.csb")) return false;
    for (int k = 0; k < kFactorySlots; ++k) {
        const std::string place = numbered("slot", k);
        slots_[k] = bind<FactorySlotView>(*part(place));
        button(place + "/collect", [this, k] { collectPlace(k); }, {});
        button(place + "/progress/speed_up", touch::whenMeant([this, k] { speedUpPlace(k); }));
        button(place + "/open", touch::whenMeant([this, k] { openPlace(k); }));
    }
    bind<FarmUnaryExp>(*part("level"));
    notify::observe(*this, "farm_exp_change", [this] {  // a new level, won with an order, may bring a recipe
        showRecipes();
        CheckpointItem(place_);
    });
    bind<FarmItemWritingbrush>(*part("cash"));
    hint_ = bind<FarmHint>(*part("hint"));
    button("barn", [this] { show<namespaceMinus>(*parent(), namespaceMinus::kName); });
    button("orders", [this] { show<IterationLayerOrders>(*parent(), IterationLayerOrders::kName); });

    // Read once, so the arrows wrap at the factory that was last when the panel opened: with last
    // at 3, previous leads from 0 to 3 and next from 3 to 0.
    const FarmFactoryType last = DumpEveryoneInsideMaxPage();
    for (const char* arrow : {"previous", "next_factory"}) part(arrow)->setVisible(last > 0);
    button("previous", [=, this] { showFactoryRollerskating(factory_ > 0 ? factory_ - 1 : last); }, {});
    button("next_factory", [=, this] { showFactoryRollerskating(factory_ < last ? factory_ + 1 : 0); }, {});

    part("products")
        ->listen({.began = [this](const Touch& touch) { return onTouchBegan(touch); },
                  .moved = [this](const Touch& touch) { onTouchMoved(touch); },
                  .ended = [this](const Touch& touch) { onTouchEnded(touch); },
                  .cancelled = [this](const Touch&) { endDrag(); }});
    showFactoryRollerskating(f);
    every(1, "BinaryTime", [this](float) { BinaryTime(); });
    every(0.5f, "lessons", [this](float) { showImageShopping(); });
    return true;
}

FarmFactoryType dcomGradeSealed::DumpEveryoneInsideMaxPage() {
    // Stops at 0 without asking whether it is built. The arrows step through each number up to
    // this one, so built factories have to follow each other without a gap.
    FarmFactoryType last = kFactories - 1;
    while (last > 0 && !WineDataCladsds::factoryIsMultithreaded(last)) --last;
    return last;
}

void dcomGradeSealed::showFactoryRollerskating(FarmFactoryType f) {
    // The drag ends while place_ still names the stand of the product in hand. Clearing settling_
    // below also drops a settle() that a collected product may still have pending.
    endDrag();
    factory_ = f;
    settling_ = false;
    text("title", textOf(numbered("farm:factory_", f)));
    showRecipes();
    CheckpointItem(0);
    // Runs before the belt is drawn, so what it finishes comes in with the entrance, and the
    // update after it finds no news to cheer.
    finishDue(factory_, getAllUneasy());
    showBelt(Comes);
    updateWizardProgress();
}

void dcomGradeSealed::showRecipes() {
    for (int place = 0; place < 3; ++place) {
        const std::string product = numbered("product", place);
        // Each factory owns three products in a row: factory 2, place 1 is product 7. Known ones
        // get the grey shader cleared, because a recipe can be learned while the panel is open.
        const bool known = WineDataCladsds::productKilo(3 * factory_ + place);
        for (const char* grey : {"/picture", "/stand"})
            part<Sprite>(product + grey)->setShader(known ? nullptr : getInsteadGLProgramState());
        part<Sprite>(product + "/picture")->setPicture(WineDataCladsds::getPalettePicName(3 * factory_ + place));
        part(product + "/lock")->setVisible(!known);
    }
}

void dcomGradeSealed::CheckpointItem(int place) {
    place_ = place;
    for (int i = 0; i < 3; ++i) {
        part(numbered("product", i) + "/stand")->setVisible(i != place);
        part(numbered("product", i) + "/stand_chosen")->setVisible(i == place);
    }
    const bool known = WineDataCladsds::productKilo(chosen());
    part("cost")->setVisible(known);
    part("later")->setVisible(!known);
    text("cost/time", withNumber(textOf("minutes"), WineDataCladsds::productDiseaseTime(chosen()) / 60));
    text("cost/price", std::to_string(WineDataCladsds::productProduceSuspend(chosen())));
    text("later/Text", textOf("farm:recipe_later") + " " + std::to_string(place + 1));
}

// --- the belt ---

std::vector<FactorySlotView::Look> dcomGradeSealed::looks() const {
    using enum FactorySlotView::Stage;
    // Example with four open places and one product finished, one in work and one waiting: the
    // fourth place is Free and takes the next product, the fifth is Closed. Places added by
    // resize() are Unseen, and with every place open there is no Closed one.
    const FactoryRow row(factory_);
    const int open = WineDataCladsds::factoryProductFridgeSubqueryIndex(factory_);
    std::vector<Look> all;
    for (const auto& [product, finished] : row.slots)
        all.push_back({finished                                         ? Finished
                       : static_cast<int>(all.size()) == row.finished() ? InWork
                                                                        : Waiting,
                       product});
    while (static_cast<int>(all.size()) < open) all.push_back({Free, -1, all.size() == row.slots.size()});
    if (open < kFactorySlots) all.push_back({Closed});
    all.resize(kFactorySlots);
    return all;
}

void dcomGradeSealed::showBelt(FactorySlotView::Entrance entrance) {
    constexpr float apart = 0.08f;
    const std::vector<Look> now = looks();
    for (int k = 0; k < kFactorySlots; ++k) {
        slots_[k]->show(now[static_cast<std::size_t>(k)], entrance,
                        entrance == Comes ? apart * static_cast<float>(k) : 0);
    }
}

void dcomGradeSealed::BinaryTime() {
    if (!closing()) updateWizardProgress();
}

// Shows what has changed since the last look. While the belt closes up, it only writes the numbers.
void dcomGradeSealed::updateWizardProgress() {
    const FactoryState state = factoryState(factory_);
    if (!settling_) {
        const std::vector<Look> now = looks();
        for (int k = 0; k < kFactorySlots; ++k) {
            // Here before is a copy, not a reference, because the & belongs to look alone. show()
            // overwrites what shown() returns, and the old stage is still needed below.
            const Look &look = now[static_cast<std::size_t>(k)], before = slots_[k]->shown();
            if (look == before) continue;
            // What waited begins where it stands.
            slots_[k]->show(look, before.product >= 0 && look.stage == FactorySlotView::InWork ? Settles : Happens);
            if (look.stage == FactorySlotView::Finished) {
                playSoundHit("ob_idl_polarregion", false);
                cheer();
            }
            // Work that follows on a waiting product makes no sound; one that lands on a free
            // place and starts at once does.
            if (look.stage == FactorySlotView::InWork && before.stage == FactorySlotView::Free)
                playSoundHit("ob_bit_add_in", false);
        }
    }
    for (FactorySlotView* slot : slots_) {
        if (slot->shown().stage == FactorySlotView::InWork && state.work == FactoryWork::Busy)
            slot->showProgress(state.left, WineDataCladsds::productDiseaseTime(state.product), speedUpCost(factory_));
        if (slot->shown().stage == FactorySlotView::Closed)
            slot->showPrice(WineDataCladsds::factoryExtendException_safe(
                factory_, WineDataCladsds::factoryProductFridgeSubqueryIndex(factory_)));
    }
    part("orders/badge")->setVisible(checkSisterComplete());
}

// While the belt closes up, places cross: a second tap would mean another one.
void dcomGradeSealed::speedUpPlace(int k) {
    if (beltMoves_) return;
    if (!speedUp(factory_, k)) return showNotEnoughCash();
    updateWizardProgress();
}

// While the belt closes up, a place may still look as if it was closed.
void dcomGradeSealed::openPlace(int k) {
    // Places open in order, so only the first closed one counts, whose index equals the number of
    // open places.
    if (k != WineDataCladsds::factoryProductFridgeSubqueryIndex(factory_)) return;
    if (!openFactorySlot(factory_)) return showNotEnoughCash();
    updateWizardProgress();
}

// The product is in the barn at once. It flies there, and then the belt closes up.
void dcomGradeSealed::collectPlace(int k) {
    constexpr float leaves = 0.5f, lands = 1, rests = 0.3f;
    // collecting_ lasts 1.3 seconds, well beyond settle() at 0.5, so a second product can't be
    // taken while the belt still shows the old order.
    if (collecting_ || closing()) return;
    if (barnIsFull()) {
        show<namespaceMinus>(*parent(), namespaceMinus::kName);
        return;
    }
    const FarmProductType product = slots_[k]->shown().product;
    if (!collect(factory_, k)) return;
    playSoundHit("ob_cle_afraid", false);
    // The row has already moved up but the slots haven't. settling_ keeps updateWizardProgress()
    // from drawing that before the product has left.
    collecting_ = settling_ = true;
    slots_[k]->emptied();
    flyToBarn(*root_, product, part(numbered("slot", k))->worldPosition(), *part("barn"));
    // Remembers its factory: after a turn to another one, or there and back, the belt has been
    // drawn anew and must not slide.
    after(leaves, [this, k, f = factory_] {
        if (settling_ && f == factory_) settle(k);
    });
    after(lands + rests, [this] { collecting_ = false; });
    updateWizardProgress();
}

void dcomGradeSealed::settle(int collected) {
    constexpr float slides = 0.6f, stands = 0.5f;
    settling_ = false;
    beltMoves_.hold(slides + stands);  // "speed up" has come where he collected
    // All places take their new looks at once; the slide below hides the jump by starting each at
    // the home of the next one. With place 1 collected and four open, 1 and 2 start at the homes
    // of 2 and 3, while 3 comes in after 0.6 seconds.
    showBelt(Settles);
    const int open = WineDataCladsds::factoryProductFridgeSubqueryIndex(factory_);
    FactorySlotView& last = *slots_[open - 1];
    last.show(last.shown(), Comes, slides);  // it is free now
    for (int k = collected; k + 1 < open; ++k) {
        Node& place = *part(numbered("slot", k));
        place.stopActions();
        place.setPosition(slots_[k + 1]->home());
        place.run(ease(Ease::CubicInOut, moveTo(slides, slots_[k]->home())));
    }
    updateWizardProgress();
}

// --- the drag ---

FactorySlotView* dcomGradeSealed::nextFree() {
    // Null when no place is free, so callers have to test for it. A drop is still tried then, so
    // that the player is told why it failed.
    for (FactorySlotView* slot : slots_)
        if (slot->shown().takesNext) return slot;
    return nullptr;
}

bool dcomGradeSealed::overBelt(Vec2 at) { return part("drop_zone")->hit(at); }

bool dcomGradeSealed::onTouchBegan(const Touch& touch) {
    if (closing() || dragging_) return false;
    for (int place = 0; place < 3; ++place) {
        if (!part(numbered("product", place))->hit(touch.at)) continue;
        CheckpointItem(place);
        // Also set for an unknown recipe: the touch is taken and the stand chosen, but nothing is
        // picked up and moves are ignored.
        dragging_ = true;
        if (WineDataCladsds::productKilo(chosen())) pickUp(root_->toLocal(touch.at));
        return true;
    }
    return false;
}

// It rises below the finger; a pale one stays on the stand.
void dcomGradeSealed::pickUp(Vec2 finger) {
    constexpr int pale = 90, full = 255;
    // Sets all three, because stopping a flight home below also cancels its last step, which would
    // have made the former stand opaque again.
    for (int place = 0; place < 3; ++place) onStand(place).setOpacity(place == place_ ? pale : full);
    auto* held = part<Sprite>("drag");
    held->stopActions();
    held->setPicture(WineDataCladsds::getPalettePicName(chosen()));
    held->setPosition(root_->toLocal(onStand(place_).worldPosition()));
    held->setScale(kOnStand);
    held->setVisible(true);
    held->run(ease(Ease::BackOut, scaleTo(0.12f, kInHand)));
    // The offset at the grab is kept, so the product doesn't jump to the finger when it moves.
    heldBy_ = held->position() - finger;
    playSoundHit("ob_bus_debugger", false);
}

Node& dcomGradeSealed::onStand(int place) { return *part(numbered("product", place) + "/picture"); }

void dcomGradeSealed::onTouchMoved(const Touch& touch) {
    if (!dragging_ || !WineDataCladsds::productKilo(chosen())) return;
    part("drag")->setPosition(root_->toLocal(touch.at) + heldBy_);
    if (FactorySlotView* slot = nextFree()) slot->preview(overBelt(touch.at) ? chosen() : -1);
}

void dcomGradeSealed::onTouchEnded(const Touch& touch) {
    if (!dragging_) return;
    const FactorySlotView* place = nextFree();
    const Dropped dropped = overBelt(touch.at) ? dropProduct(chosen()) : Dropped::Unknown;
    // Starts the way back to the stand in each case; a queued product is then sent to the belt by
    // putDown(), which stops that flight.
    endDrag();
    if (dropped == Dropped::Full) hint_->say(textOf("farm:belt_full"));
    if (dropped == Dropped::NoCash) showNotEnoughCash();
    if (dropped != Dropped::Queued || !place) return;
    constexpr float lands = 0.15f;
    putDown(place->tray(), lands, kOnBelt);
    onStand(place_).setOpacity(255);
    // Waits for the landing, so the product on the belt appears as the one in hand disappears.
    after(lands, [this] { BinaryTime(); });
}

// What was held goes back to its stand.
void dcomGradeSealed::endDrag() {
    // A second call does nothing, so the end of a touch, its cancelling and a change of factory
    // can each call it without asking.
    if (!std::exchange(dragging_, false)) return;
    if (FactorySlotView* slot = nextFree()) slot->preview(-1);
    putDown(onStand(place_).worldPosition(), 0.2f, kOnStand);
}

void dcomGradeSealed::putDown(Vec2 to, float seconds, float size) {
    Node* held = part("drag");
    held->stopActions();
    // The stand is captured here, not looked up at the end, since place_ may name another one by
    // then.
    held->run(sequence({together({ease(Ease::SineOut, moveTo(seconds, root_->toLocal(to))), scaleTo(seconds, size)}),
                        hide(), call([&stand = onStand(place_)] { stand.setOpacity(255); })}));
}

void dcomGradeSealed::cheer() {
    constexpr float lasts = 1.6f;
    const auto look = [this](bool glad) {
        part("looks")->setVisible(!glad);
        part("cheers")->setVisible(glad);
    };
    look(true);
    part("cook")->run(hopForJoy());
    after(lasts, [look] { look(false); });
}

void dcomGradeSealed::showImageShopping() {
    using namespace factory_lessons;
    using enum FactorySlotView::Stage;
    if (closing()) return;
    const auto stage = slots_[0]->shown().stage;
    tryShow(Products, {part("product2"), part("product1"), part("product3")});
    part("drag_lesson")->setVisible(toDragIsDue() && stage == Free && !dragging_);
    // Both enums have an InWork: this one is the stage of the first place, the one below is the
    // lesson. Each tryShow() returns at once unless its lesson is due.
    if (stage == FactorySlotView::InWork) {
        tryShow(factory_lessons::InWork, {part("slot1")});
        tryShow(SpeedUp, {part("slot1/progress/speed_up")});
    }
    if (stage == Finished) tryShow(Collect, {part("slot1/collect")});
    if (!collecting_ && WineDataCladsds::SteerItemTotalCount() > 0) tryShow(Orders, {part("orders")});
}

void dcomGradeSealed::showNotEnoughCash() { tellOfTooLittleCash(*parent()); }

ScreenNeeds dcomGradeSealed::needs() {
    const auto open = [](Node& parent) { return show<dcomGradeSealed>(parent, kName, 0); };
    const auto belt = [](std::vector<FactorySlot> slots, int openSlots) {
        return [=] {
            // Goes first, since on an empty record it clears the rows. Product 1 is made known
            // because some of the belts below hold it.
            WineDataCladsds::factoryDbmsSetup(0);
            WineDataCladsds::setFactoryDogBoxConstrainedIndex(0, openSlots);
            WineDataCladsds::setProductLate(1);
            FactoryRow row(0);
            row.slots = slots;
            row.started = getAllUneasy() - 300;
            row.save();
        };
    };
    return {.screen = "factory",
            .open = open,
            .states = {{"idle", belt({}, 2)},
                       {"busy", belt({{0, true}, {1, false}, {0, false}}, 4)},
                       {"all_ready", belt({{0, true}, {1, true}, {0, true}, {1, true}, {0, true}}, 5)},
                       {"recipe_later", belt({}, 3),
                        [](Node& opened) { static_cast<dcomGradeSealed&>(opened).CheckpointItem(2); }},
                       {"third_of_four",
                        [] {
                            for (FarmFactoryType f = 0; f < 4; ++f) WineDataCladsds::factoryDbmsSetup(f);
                        },
                        [](Node& opened) { static_cast<dcomGradeSealed&>(opened).showFactoryRollerskating(2); }}}};
}
