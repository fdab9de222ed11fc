/*
 * Gathers the ScreenNeeds of the dice events' screens into one vector for its caller. Screens that
 * describe themselves through a static function of their class are listed by hand, and whole
 * groups of pop-ups are appended from functions that return a list of their own. Nothing is kept
 * between calls, so each call builds the list anew.
 */
#include "game/shell/screen_needs.h"

#include "game/dice_events/dash.h"
#include "game/dice_events/dash_popups.h"
#include "game/dice_events/journey.h"
#include "game/dice_events/journey_boosts.h"
#include "game/dice_events/journey_popups.h"
#include "game/dice_events/journey_tasks.h"
#include "game/dice_events/puzzle_popups.h"
#include "game/dice_events/puzzle_screen.h"
#include "game/dice_events/town.h"
#include "game/dice_events/town_popups.h"

#include <algorithm>
#include <iterator>

std::vector<ScreenNeeds> diceScreens() {
    // One class may give more than one entry: LayerInteroperabilityJourneyFossil is listed with
    // needs() and again with expiredNeeds().
    std::vector<ScreenNeeds> screens{LaunchMonopolyPixel::needs(),
                                     ObjectReward3BirdBox::needs(),
                                     differenceOperand::needs(),
                                     LayerAdd_inBitmapGarden::needs(),
                                     telephoneWonderlandScientistBitwise::needs(),
                                     LayerGardenItems::needs(),
                                     TownComplete::needs(),
                                     GameDreamPath::needs(),
                                     GameCouplePatternLevel::needs(),
                                     LayerDareJourney::needs(),
                                     LayerAsiaUnhealthyCalifornian::needs(),
                                     ReferentialAsiaBrowserChestOpen::needs(),
                                     LayerInteroperabilityJourneyFossil::needs(),
                                     LayerInteroperabilityJourneyFossil::expiredNeeds(),
                                     PuzzleScreen::needs()};
    // The braces hold plain functions, so all must have the same signature for auto* to be
    // deduced; their lists follow the hand-written entries in this order.
    for (auto* more : {dashPopUps, journeyPopUps, journeyBoostScreens, puzzlePopUps})
        std::ranges::move(more(), std::back_inserter(screens));
    return screens;
}
