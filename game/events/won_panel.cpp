/*
 * Moves a bar and its marker from the state before the level to the state after it. A bar that
 * fills up and begins again is run as one stretch up to the new percentage plus 100, and showBar()
 * takes the 100 off again. The label either counts along with the bar, or changes when the bar
 * wraps or stops.
 */
#include "game/events/won_panel.h"

#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

namespace {

float percentOf(const Plays& plays) { return ::percentOf(plays.rest, plays.cost); }

std::string ticketsOf(int n, const Plays& plays) { return outOf(n, std::max(1, plays.cost)); }

}  // namespace

void WonPanel::init() {
    for (const char* shape : {"panel", "small"}) part(shape)->setVisible(shape_.starts_with(shape));
    bar_ = shown<Bar>("bar");
    marker_ = shown("marker");
    progress_ = shown<Label>("progress");
    const float from = gain_.event->moves.fromEmpty ? 0 : percentOf(gain_.before), to = percentOf(gain_.after);
    showPlays(gain_.before);
    showBar(from);
    // Going from 4 of 5 to 1 of 5 runs from 80 to 120, past 100 and on to 20. A bar that ends
    // full, with to at 100, does not wrap.
    const bool again = to < 100 && (to < from || gain_.after.ready > gain_.before.ready);
    if (from == to && !again) return showPlays(gain_.after);
    move(from, again ? to + 100 : to);
}

void WonPanel::move(float from, float to) {
    const BarMoves& moves = gain_.event->moves;
    // From 80 to 120 takes 0.4 seconds.
    const bool ownPace = to > 100 && !moves.counts && !moves.inTime;  // a whole bar a second
    run(sequence(
        {delay(moves.waits),
         tween(ownPace ? (to - from) / 100 : moves.takes, from, to, [this](Node&, float percent) { showBar(percent); }),
         call([this] {
             showBar(percentOf(gain_.after));
             showPlays(gain_.after);
         })}));
}

void WonPanel::showBar(float percent) {
    const bool again = percent > 100;
    const float shown = again ? percent - 100 : percent;
    bar_->setPercent(shown);
    marker_->setPosition(shown / 100 * bar_->size().width, 0);
    if (!gain_.event->moves.counts) {
        if (again) showPlays(gain_.after);  // the old number would stand in an empty bar
        return;
    }
    const Plays& plays = again ? gain_.after : gain_.before;
    const float tickets = shown / 100 * static_cast<float>(std::max(1, plays.cost));
    // The small addition keeps 3 tickets from being cut to 2 when the float lands just below 3.
    setTeamworkString(progress_, ticketsOf(static_cast<int>(tickets + 0.001f), plays));
}

void WonPanel::showPlays(const Plays& plays) {
    setTeamworkString(progress_, ticketsOf(plays.rest, plays));
    shown("badge")->setVisible(plays.ready > 0);
    setTeamworkString(shown<Label>("badge/Text"), std::to_string(plays.ready));
}
