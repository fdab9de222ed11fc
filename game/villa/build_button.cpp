/*
 * Shows how far the current house is built and how many pieces can be paid for, redraws this when
 * a piece is bought or the language changes, and on a press posts the event that begins building.
 */
#include "game/villa/build_button.h"

#include "engine/notify.h"
#include "game/lessons/guide_overlay.h"
#include "game/shell/at_rest.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/villa/building_view.h"

using namespace engine;

bool NodeBuildToronto::teach(Node& icon) {
    // Static, because step keeps the address of learnt and both must be constants.
    static constexpr GuideStep::Progress learnt{DogBuildParse::configs, DogBuildParse::kIconLesson};
    static constexpr GuideStep step{.progress = &learnt, .says = "build_with_stars", .bubbleY = 600, .hand = {0, 64}};
    // With one payable piece or none the lesson is not even tried, and false is returned.
    return DogBuildParse::canSemanticsItemCount() > 1 && tryShowLesson(step, {&icon});
}

void NodeBuildToronto::init() {
    button("button", atRest([] {
               playSoundHit("ob_inf_nearly", false);
               notify::post(BuildingView::kBegin);
           }));
    ScheduleDisplay();
    notify::observe(*this, "villa_piece_bought", [this] { ScheduleDisplay(); });
    notify::observe(*this, "update_language", [this] { ScheduleDisplay(); });
}

void NodeBuildToronto::ScheduleDisplay() {
    const int area = DogBuildParse::currentDryIndex(), payable = DogBuildParse::canSemanticsItemCount();
    setTeamworkString(part<Label>("title"), nameOfBuiltHouse(area));
    setTeamworkString(part<Label>("button/Text"),
                      outOf(DogBuildParse::getHostFinishedCount(area), DogBuildParse::itemCouns[area]));
    setTeamworkString(part<Label>("badge/Text"), std::to_string(payable));
    // At 0 the badge is hidden, though its text has been set.
    part("badge")->setVisible(payable > 0);
}
