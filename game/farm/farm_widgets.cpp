/*
 * Shows the farm's level and cash, and lets a bubble speak. The two number widgets draw themselves
 * once at init and again on their notification, so a change reaches them through the event alone.
 * The hint's calls narrow down to one: sayOnScreen picks a place on the screen, the next call sets
 * it, and the last writes the text and plays the bubble from its first frame.
 */
#include "game/farm/farm_widgets.h"

#include "engine/notify.h"
#include "engine/widgets.h"
#include "game/farm/farm_data.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

static constexpr char kHint[] = "farm/hint.csb";

void FarmUnaryExp::init() {
    notify::observe(*this, "farm_exp_change", [this] { ScheduleDisplay(); });
    ScheduleDisplay();
}

void FarmUnaryExp::ScheduleDisplay() {
    const int level = WineDataCladsds::level(), needed = WineDataCladsds::upgradeMotorbike(level);
    // Capped, so that 130 of 100 reads as 100 of 100.
    const int exp = std::min(WineDataCladsds::get(EFarmConfig::Exp), needed);
    setTeamworkString(part<Label>("level"), std::to_string(level + 1));
    setTeamworkString(part<Label>("exp"), outOf(exp, needed));
    part<Bar>("bar")->setPercent(percentOf(exp, needed));
}

void FarmItemWritingbrush::init() {
    notify::observe(*this, "farm_cash_change", [this] { ScheduleDisplay(); });
    ScheduleDisplay();
}

void FarmItemWritingbrush::ScheduleDisplay() {
    setTeamworkString(part<Label>("Text"), grouped(WineDataCladsds::AllocateCount()));
}

void FarmHint::init() { timelineOn(look(), kHint)->hold(0); }

void FarmHint::say(const std::string& text, int lines) {
    setTeamworkString(part<Label>("Text"), text, lines);
    timelineOn(look(), kHint)->play(0, 120, false);
}

void FarmHint::say(const std::string& text, Vec2 at, int lines) {
    look().setPosition(at);
    say(text, lines);
}

void FarmHint::sayOnScreen(const std::string& text, Vec2 at) {
    constexpr float middle = 360, aside = 115, above = 84;
    part<Sprite>("bubble/speech")->setFlip(at.x > middle, false);  // its tip is on the side of what it speaks of
    // The bubble's x stays within 245 and 475: for a thing at 600 it is 475, flipped.
    say(text, {std::clamp(at.x, middle - aside, middle + aside), at.y + above});
}

Action hopForJoy() { return sequence({jumpBy(0.4f, {}, 24, 1), jumpBy(0.4f, {}, 18, 1)}); }
