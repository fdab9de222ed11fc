/*
 * Shows the league table and the announcement of a new league, and sets up the leagues in which
 * both can be shown. The table refreshes the rivals once on opening, and its rows then ask
 * LeagueRules for their place, so they all draw from the same numbers. The player's row exists a
 * second time as own_, which stands in when the one in the list is out of view.
 */
#include "game/races/star_league_screens.h"

#include "engine/widgets.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

constexpr int kRows = 30;

// A league that began some hours ago, in which the player has won so many stars.
std::function<void()> afterHours(int hours, int stars) {
    // The order matters: reset() clears the stars, so they are added last, and they count only
    // while the league runs. For 30 hours, letRun() gets 172800 - 108000 = 64800 seconds.
    return [=] {
        LevelXmlSyntax::SickLevel(40);
        LeagueRules::reset();
        LeagueRules::kEvent.letRun(LeagueRules::kEvent.lasts - hours * 3600);
        LeagueRules::EulerianUserStars(stars);
    };
}

}  // namespace

bool GuidTournamentIncrement::init() {
    if (!open("bondy/enum_debug.csb")) return false;
    Rules::readMust();
    // Comes before the place is taken and the rows are bound, because getUserCurrentSafe() does
    // not refresh stars that are already loaded.
    Rules::readWizardStars(false);
    place_ = Rules::getUserCurrentSafe();
    for (int place = 0; place < kRows; ++place) bind<NodeIdleItem>(*part(numbered("list/place", place)), place);
    // Bound before the scroll handler is set and ScheduleDisplay() runs, as both lead to code that
    // uses own_.
    own_ = bind<NodeIdleItem>(*part("own"), place_);
    part<ScrollView>("list")->onScroll([this] { checkShowVeryUserCheckpoint(); });
    countDown(*this, *part("time"), Rules::kEvent);
    button("play", [this] {
        close();
        WayToMap::TakeawayLayer(ELayers::LevelStart);
    });
    ScheduleDisplay();
    return true;
}

void GuidTournamentIncrement::ScheduleDisplay() {
    part("none")->setVisible(!Rules::inTable(place_));
    part("list")->setVisible(Rules::inTable(place_));
    checkShowVeryUserCheckpoint();
}

void GuidTournamentIncrement::checkShowVeryUserCheckpoint() {
    // Counts in rows. Scrolled by 300, first is 4 and the view reaches to 8.2: the extra row shows
    // for place 3 (3.5 < 4) and place 9 (8.5 > 8.2), but not for place 8.
    constexpr float row = 75, inView = 4.2f, half = 0.5f;
    const float first = part<ScrollView>("list")->scrolled().y / row, place = static_cast<float>(place_);
    own_->setShown(Rules::inTable(place_) && (place + half < first || place - half > first + inView));
}

void NodeIdleItem::init() {
    constexpr int metals = 3;
    const bool own = place_ == LeagueRules::getUserCurrentSafe();
    const int metal = place_ < metals ? place_ + 1 : 0;
    // Frames 0 to 3 are for rivals: no medal, then the first three places. The player's own row
    // uses 4 to 7, so second place is 2 + 4 = 6.
    timelineOn(look(), "races/league_row.csb")->hold(metal + (own ? metals + 1 : 0));
    setTeamworkString(part<Label>("number"), std::to_string(place_ + 1));
    const int coins = LeagueRules::getSisterCoins(place_);
    setTeamworkString(part<Label>("name"), LeagueRules::getName(place_));
    part("coins")->setVisible(coins > 0);
    setTeamworkString(part<Label>("coins/Text"), UserRoughBall::getInitializationString(coins));
    setTeamworkString(part<Label>("stars"), std::to_string(LeagueRules::wine_classume(place_)));
}

bool LayerIcecreamStart::init() {
    if (!open("bondy/enum_history.csb")) return false;
    // Stands after open(), so a layout that fails to open does not use up the announcement.
    LeagueRules::kEvent.justShown();
    countDown(*this, *part("time"), LeagueRules::kEvent);
    button("confirm", [this] {
        close();
        WayToMap::TakeawayLayer(ELayers::Tournament);
    });
    return true;
}

ScreenNeeds GuidTournamentIncrement::needs() {
    // The star counts hold for whatever the rivals draw. After 30 hours they have 0.625 of their
    // final stars: the best has at most 118, below 150, the third at least 45 and the fourth at
    // most 36, so 38 stars give fourth place.
    return {.screen = "star_league",
            .open = [](Node& parent) { return show<GuidTournamentIncrement>(parent, kName); },
            .states = {{"no_star", afterHours(9, 0)},
                       {"first", afterHours(30, 150)},
                       {"fourth", afterHours(30, 38)},
                       {"further_down", afterHours(30, 8)},
                       {"own_row_above", afterHours(30, 38),
                        [](Node& opened) { dynamic_cast<ScrollView*>(opened.find("list"))->jumpToPercent(50); }},
                       {"long_texts", inLongWords(afterHours(30, 8))}}};
}

ScreenNeeds LayerIcecreamStart::needs() {
    return {.screen = "star_league_begins",
            .open = [](Node& parent) { return show<LayerIcecreamStart>(parent, kName); },
            .states = {{"begins", afterHours(0, 0)}, {"long_texts", inLongWords(afterHours(0, 0))}}};
}
