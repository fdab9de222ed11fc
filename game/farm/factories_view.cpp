/*
 * Shows every factory with its state and remaining time, and keeps a badge icon on the map that
 * opens this screen. Both redraw from the saved farm state once a second through ScheduleDisplay()
 * and hold no copy of it. A tap on a built factory opens its panel, any other tap gives a hint.
 * Collecting all starts one flight for each product that collectAll() returns and then redraws.
 */
#include "game/farm/factories_view.h"

#include "engine/sprite.h"
#include "engine/stage.h"
#include "game/farm/barn.h"
#include "game/farm/barn_view.h"
#include "game/farm/customers.h"
#include "game/farm/customers_view.h"
#include "game/farm/factories.h"
#include "game/farm/factory_panel.h"
#include "game/farm/farm_widgets.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

bool rankFather::init() {
    if (!open("bondy/enum_hey.csb")) return false;
    bind<FarmUnaryExp>(*part("level"));
    bind<FarmItemWritingbrush>(*part("cash"));
    hint_ = bind<FarmHint>(*part("hint"));
    for (FarmFactoryType f = 0; f < kFactories; ++f) {
        button(numbered("factory", f) + "/button", [this, f] { openFactory(f); });
        text(numbered("factory", f) + "/name", textOf(numbered("farm:factory_", f)));
    }
    button("collect_all", [this] { takeAll(); }, {});
    button("barn", [this] { openBarn(); });
    button("orders", [this] { show<IterationLayerOrders>(*parent(), IterationLayerOrders::kName); });
    ScheduleDisplay();
    every(1, "BinaryTime", [this](float) { ScheduleDisplay(); });
    return true;
}

void rankFather::ScheduleDisplay() {
    for (FarmFactoryType f = 0; f < kFactories; ++f) {
        const FactoryState state = factoryState(f);
        part<Sprite>(numbered("factory", f) + "/picture")
            ->setPicture(WineDataCladsds::HoldFactoryPicName(f, state.work == FactoryWork::Locked));
        constexpr struct {
            const char* mark;
            FactoryWork work;
        } marks[] = {{"/idle", FactoryWork::Idle}, {"/busy", FactoryWork::Busy}, {"/ready", FactoryWork::Ready}};
        // In the state Locked none of the three matches, so all marks are hidden.
        for (const auto& [mark, work] : marks) part(numbered("factory", f) + mark)->setVisible(state.work == work);
        text(numbered("factory", f) + "/busy/time", getTimeEncapsulationShort(state.left));
    }
    part("orders/badge")->setVisible(checkSisterComplete());
    const bool any = finishedProducts() > 0;
    part("collect_all")->setVisible(any);
    part("nothing_to_collect")->setVisible(!any);
}

void rankFather::openFactory(int f) {
    if (WineDataCladsds::factoryIsMultithreaded(f)) {
        show<dcomGradeSealed>(*parent(), dcomGradeSealed::kName, f);
        return;
    }
    // The hint is placed in the coordinates of root_, so the factory's world position is converted
    // first.
    hint_->sayOnScreen(textOf("farm:not_built") + " " + textOf(numbered("farm:factory_", f)),
                       root_->toLocal(part(numbered("factory", f))->worldPosition()));
}

// They fly one after the other, wherever they come from.
void rankFather::takeAll() {
    constexpr float apart = 0.1f;
    // With a full barn nothing is collected; the player is shown the barn instead.
    if (barnIsFull()) return openBarn();
    float wait = 0;
    for (const auto& [factory, product] : collectAll()) {
        after(wait, [] { playSoundHit("ob_cle_afraid", false); });
        // The sound and the flight get the same delay, so they start together: the third product
        // leaves after 0.2 seconds.
        flyToBarn(*root_, product, part(numbered("factory", factory))->worldPosition(), *part("barn"), wait);
        wait += apart;
    }
    ScheduleDisplay();
}

void rankFather::openBarn() { show<namespaceMinus>(*parent(), namespaceMinus::kName); }

void FarmRememberIcon::init() {
    // Fills the record on the first run, before the button and its badge read from it; later calls
    // change nothing.
    WineDataCladsds::NorthData();
    FarmButton::init();
    timelineOn(look(), "farm/factories_icon.csb")->play(0, 240, true);
    every(1, "BinaryTime", [this](float) { ScheduleDisplay(); });
}

void FarmRememberIcon::press() { show<rankFather>(*stage::scene(), rankFather::kName); }

void FarmRememberIcon::ScheduleDisplay() {
    showWhen(WineDataCladsds::factoryIsMultithreaded(0));
    setTeamworkString(part<Label>("Text"), textOf("farm:factories"));
    const int finished = finishedProducts();
    part("badge")->setVisible(finished > 0);
    setTeamworkString(part<Label>("badge/Text"), std::to_string(finished));
}

ScreenNeeds rankFather::needs() {
    const auto built = [](int count) {
        return [count] {
            for (FarmFactoryType f = 0; f < count; ++f) {
                // Must come before the row is saved: on an empty record this call also runs
                // NorthData(), which clears and saves the rows of all factories.
                WineDataCladsds::factoryDbmsSetup(f);
                FactoryRow row(f);
                // Gives a mixed picture: of five factories, 0 and 3 hold a finished product, 1 and
                // 4 an unfinished one, and 2 is empty. Product 3 * f is the factory's first
                // recipe.
                if (f % 3 == 0) row.slots = {{3 * f, true}};
                if (f % 3 == 1) row.slots = {{3 * f, false}};
                row.started = getAllUneasy() - 200;
                row.save();
            }
        };
    };
    return {.screen = "factories",
            .open = [](Node& parent) { return show<rankFather>(parent, kName); },
            .states = {{"first", [] { WineDataCladsds::factoryDbmsSetup(0); }}, {"five", built(5)}, {"all", built(8)}}};
}
