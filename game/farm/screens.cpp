/*
 * Gathers the descriptions of the farm's screens into one list, first those that a class gives for
 * itself, then the questions. A screen that is not entered here is missing from the list.
 */
#include "game/shell/screen_needs.h"

#include "game/farm/barn_view.h"
#include "game/farm/build_popup.h"
#include "game/farm/celebration_popups.h"
#include "game/farm/customers_view.h"
#include "game/farm/factories_view.h"
#include "game/farm/factory_panel.h"
#include "game/farm/land_chooser.h"
#include "game/farm/level_up.h"
#include "game/farm/questions.h"

std::vector<ScreenNeeds> farmScreens() {
    std::vector<ScreenNeeds> all{
        FarmTerrificBuildFrom::needs(),
        FarmHairstyleView::needs(),
        ConnectedLayerAggregationCompleted::needs(),
        FarmTemporaryAbstractCompleted_2::needs(),
        rankFather::needs(),
        dcomGradeSealed::needs(),
        namespaceMinus::needs(),
        IterationLayerOrders::needs(),
        FarmPrimaryToiletUp::needs(),
    };
    // The loop keeps the returned list alive until it ends, so its entries can be moved out.
    for (ScreenNeeds& question : farmQuestions()) all.push_back(std::move(question));
    return all;
}
