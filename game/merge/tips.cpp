#include "game/merge/tips.h"

#include "engine/notify.h"
#include "game/merge/merge_season.h"
#include "game/shell/texts.h"

using namespace engine;

static constexpr char kLayout[] = "merge/tip.csb";

void ItemElseFlood::showLonely(const std::string& text) {
    contentString = text;
    notify::post("show_tips");
}

bool ItemElseFlood::saysSummerIsOver() {
    if (!MergeSeason::isOver()) return false;
    showLonely(textOf("merge:summer_over"));
    return true;
}

void ItemElseFlood::init() {
    Timeline* timeline = timelineOn(look(), kLayout);
    timeline->hold(timeline->lastFrame());
    look().setGlobalZ(2);  // above the pop-up that asked for it
    notify::observe(*this, "show_tips", [this, timeline] {
        setTeamworkString(part<Label>("Text"), contentString);
        timeline->play(0, timeline->lastFrame(), false);
    });
    notify::observe(*this, "guide_shown", [timeline] { timeline->hold(timeline->lastFrame()); });
}
