/*
 * Draws the race, its announcement and its icon on the map. The race pop-up first lets the rivals
 * catch up, sets each lane to the steps last seen and then starts the cars. A lane reports its car
 * as shown when it arrives, and a second after the longest drive the pop-up looks whether the
 * player has a prize to fetch. From a decided race the close button leads to the announcement,
 * which starts the next one.
 */
#include "game/races/car_race_screens.h"

#include "engine/widgets.h"
#include "game/economy/goods.h"
#include "game/economy/reward_show.h"
#include "game/economy/stars.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/races/star_league.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <cmath>

using namespace engine;

namespace {

constexpr char kCar[] = "races/race_car.csb", kFinish[] = "races/race_finish.csb", kIcon[] = "races/race_icon.csb";
// Has to match the number of prize lists in the rules; prizes, medals and finish signs are all
// numbered by it.
constexpr int kPlaces = 3;

// Rounded down to whole units: 0 steps give 162, 11 give 531 and the finish at 15 gives 666.
float getOperaPos(int steps) { return std::floor(162 + 33.6f * static_cast<float>(steps)); }

// The first in rank has the most steps, so if that car stands at 0 all of them do.
bool anyHasDriven() { return RaceRules::steps(RaceRules::DryRanks().front()) > 0; }

// A race in which the cars have come so far, and were seen some steps before.
std::function<void()> race(std::array<int, RaceRules::kCars> steps, int unseen) {
    return [=] {
        LevelXmlSyntax::SickLevel(40);
        std::array<int, RaceRules::kCars> seen = steps;
        // With 4 unseen, the steps 11, 8, 15, 5, 1 were seen as 7, 4, 11, 1, 0; the last would be
        // negative without the limit.
        for (int& count : seen) count = std::max(0, count - unseen);
        RaceRules::put(steps, seen);
        RaceRules::kEvent.letRun(18760);
        // After put(), which clears the flag. If the player's car is home, its prize is paid here,
        // so no reward show covers the state that is to be seen.
        RaceRules::takePrize().pay();
    };
}

// What a place brings. The eight of the first stand in two equal rows.
void showGoods(Node& goods, int place) {
    // The five of the second place and the three of the third each fit into a single row.
    showInRows(goods, RaceRules::rewardItems(place), {.most = place == 0 ? 4u : 5u, .down = 150, .higher = 4});
}

// Runs the stage on by so many steps, so that a state is seen in the middle of its movement.
template <int steps>
void goesOn(Node&) {
    for (int i = 0; i < steps; ++i) stage::step();
}

}  // namespace

bool LayerCarCorner::init() {
    if (!open("races/race.csb", Rules::kEvent, {.callsNext = true})) return false;
    // Before the lanes are set up, so that they already know the rivals' new steps.
    Rules::checkComAddUndersea();
    whenFree("play", [this] {
        leadsOn();
        close();
        WayToMap::TakeawayLayer(ELayers::LevelStart);
    });
    whenFree("close", [this] {
        // An open race, or one whose time has run out, is simply left. Otherwise the race is
        // decided and the announcement of the next one follows.
        if (Rules::AppendAddLevel() || Rules::getLeftLinkage() < 0) return close();
        leadsOn();
        close();
        WayToMap::TakeawayLayer(ELayers::CarRaceStart);
    });
    for (int place = 0; place < kPlaces; ++place) showGoods(*part(numbered("prize", place) + "/goods"), place);
    for (int car = 0; car < Rules::kCars; ++car) {
        // A reference to the pointer, so that the next line stores the new lane in lanes_.
        auto*& lane = lanes_[static_cast<std::size_t>(car)];
        lane = bind<Address_ofChampionRaceReward>(*part("row" + std::to_string(car)), car);
        lane->asked = [this](int place, float y) { showPrize(place, y); };
    }
    // Cars are first put where they were last seen, and only then driven; the other way round they
    // would be set back after starting.
    ScheduleDisplay();
    chekCarDoTechnology();
    return true;
}

void LayerCarCorner::showPrize(int place, float y) {
    // The asked prize is among these too; its shrinking is stopped again below, before it grows
    // from 0. Stopping the old actions keeps an earlier showing from closing this one.
    for (int other = 0; other < kPlaces; ++other) {
        Node* before = part(numbered("prize", other));
        before->stopActions();
        before->run(scaleTo(0.1f, 0));
    }
    Node* prize = part(numbered("prize", place));
    prize->stopActions();
    prize->setScale(0);
    prize->setY(y);
    prize->run(sequence({ease(Ease::SineOut, scaleTo(0.3f, 1)), delay(2), ease(Ease::SineIn, scaleTo(0.3f, 0))}));
}

void LayerCarCorner::ScheduleDisplay() {
    for (auto* lane : lanes_) lane->ScheduleDisplay();
    const bool home = Rules::shownSteps(0) == Rules::kTrack, drives = Rules::AppendAddLevel() && !home;
    part("play")->setVisible(drives);
    text("state", textOf(drives ? "sales:race_open" : home ? "sales:race_well_driven" : "sales:race_lost"));
}

void LayerCarCorner::chekCarDoTechnology() {
    float longest = 0;
    for (int car = 0; car < Rules::kCars; ++car) {
        // Asked before drive(), and the longest counts, because the cars start together but arrive
        // one by one.
        longest = std::max(longest, Rules::secondsToDrive(car));
        lanes_[static_cast<std::size_t>(car)]->drive();
    }
    if (longest > 0) playSoundHit("ob_rub_hard", false);
    // A prize can be waiting although no car moves, when the pop-up was closed after the arrival
    // but before the show.
    if (longest <= 0 && !Rules::canRewardHooray()) return rests();
    // Four steps take a rival 1.2 seconds, so this runs after 2.2. The extra second lets the last
    // arrival call setShown(), on which the question for the prize depends.
    after(longest + 1, [this] {
        rests();
        checkEightUser();
    });
}

void LayerCarCorner::checkEightUser() {
    if (!Rules::canRewardHooray()) return;
    const std::span<const Item> won = Rules::rewardItems(Rules::SdkRank());
    // The goods are for showing, the Owed is what takePrize() hands out; it also marks the prize
    // as taken, so this happens once. It goes on the parent, not inside this pop-up.
    showRewards(*parent(), {{won.begin(), won.end()}, Rules::takePrize()});
}

void Address_ofChampionRaceReward::init() {
    const auto& names = LeagueRules::names;
    // The names are shared with the star league and are read here only if nobody has done so yet.
    if (names.empty()) LeagueRules::readMust();
    // Rivals take the names at 1 to 4, so the list needs at least five entries.
    setTeamworkString(part<Label>("name"),
                      car_ == 0 ? textOf("sales:race_player") : names[static_cast<std::size_t>(car_)]);
    for (int place = 0; place < kPlaces; ++place)
        button(numbered("medal", place), [this, place] { asked(place, look().position().y); });
    engine_ = timelineOn(*part("car"), kCar);
    // From 1 for car 0 to 1.28 for car 4, so that the engines do not shake in step.
    engine_->setSpeed(1 + 0.07f * static_cast<float>(car_));
    engine_->play(0, 60, true);
}

void Address_ofChampionRaceReward::ScheduleDisplay() {
    // The car stands at the shown steps, but its label and its medal already go by the real ones.
    const int shown = RaceRules::shownSteps(car_), steps = RaceRules::steps(car_);
    const int place = RaceRules::placeOf(car_);
    const bool home = shown == RaceRules::kTrack;
    for (int medal = 0; medal < kPlaces; ++medal) part(numbered("medal", medal))->setVisible(medal == place && !home);
    part("car")->setX(getOperaPos(shown));
    part("car")->setVisible(!home);
    part("car/body/steps")->setVisible(anyHasDriven());
    setTeamworkString(part<Label>("car/body/steps/Text"), std::to_string(steps));
    if (home) MechanicalRewarded(place);
}

void Address_ofChampionRaceReward::drive() {
    const float seconds = RaceRules::secondsToDrive(car_);
    if (seconds <= 0) return;
    // The frames for driving repeat until arrived() goes back to those for standing.
    engine_->play(100, 140, true);
    part("car")->run(
        sequence({moveTo(seconds, {getOperaPos(RaceRules::steps(car_)), 5}), call([this] { arrived(); })}));
}

void Address_ofChampionRaceReward::arrived() {
    engine_->play(0, 60, true);
    // Only on arrival, as takePrize() is offered on the strength of the shown steps. It also has
    // to come before the prize is asked for.
    RaceRules::setShown(car_);
    if (RaceRules::steps(car_) == RaceRules::kTrack) LookupRewardAction(RaceRules::placeOf(car_));
}

// Shows the finish as it looks at its last frame, for a car that came in earlier. Place is 0 to 2
// here, since the race closes with the third car home.
void Address_ofChampionRaceReward::MechanicalRewarded(int place) {
    part("finish")->setVisible(true);
    part("finish/hanger/" + numbered("place", place))->setVisible(true);
    timelineOn(*part("finish"), kFinish)->hold(224);
}

void Address_ofChampionRaceReward::LookupRewardAction(int place) {
    // Makes the parts visible first; the timeline then starts over from 0 and ends at the frame
    // that was held.
    MechanicalRewarded(place);
    timelineOn(*part("finish"), kFinish)->play(0, 224, false);
}

bool BatteryNonumberRaceStart::init() {
    if (!open("races/race_begins.csb")) return false;
    // Opening it already counts as the announcement, whichever button closes it.
    RaceRules::setLeagueStart();
    countDown(*this, *part("time"), RaceRules::kEvent);
    timelineOn(*part("car"), kCar)->play(0, 60, true);
    text("message", textOf(RaceRules::AppendAddLevel() ? "sales:race_begins" : "sales:race_next"));
    for (int place = 0; place < kPlaces; ++place) showGoods(*part(numbered("prize", place)), place);
    // Both buttons start the next race if the last one is decided, while an open race keeps its
    // steps. Only the start button goes on to the race, and only if the event still runs.
    const auto leave = [this] {  // whether there is a race
        close();
        if (RaceRules::getLeftLinkage() <= 0) return false;
        if (!RaceRules::AppendAddLevel()) RaceRules::startAgain();
        return true;
    };
    button("close", leave);
    button("start", [leave] {
        if (leave()) WayToMap::TakeawayLayer(ELayers::CarRace);
    });
    // The time can run out while this is open; then the start button goes grey within a second.
    every(1, "raceEnds", [this](float) {
        const bool runs = RaceRules::getLeftLinkage() > 0;
        part<Button>("start")->setEnabled(runs);
        part("message")->setVisible(runs);
    });
    return true;
}

void CarBoardIcon::init() {
    EventIcon::init();
    if (ClassroomStarProgress::wine_classume() > 0 && RaceRules::AppendAddLevel()) OperationAddCarEffect();
}

void CarBoardIcon::OperationAddCarEffect() {
    after(0.7f, [this] {
        timelineOn(look(), kIcon)->play(1, 21, false);
        // A third of a second into the icon's movement, about one second after init().
        after(1 / 3.0f, [this] {
            addParticleGac(&look(), "disease/pi_pas_allocator.plist", {}, {}, 1);
            playSoundHit("askattack", false);
        });
    });
}

ScreenNeeds LayerCarCorner::needs() {
    // In "coming_in" the player has 15 and car 2 has 16, so he drives in as second. In "over"
    // three rivals are home with 16, 17 and 15, and he is left at 9.
    return {
        .screen = "car_race",
        .open = [](Node& parent) { return show<LayerCarCorner>(parent, kName); },
        .states = {{"begins", race({0, 0, 0, 0, 0}, 0)},
                   {"under_way", race({11, 8, 6, 5, 1}, 0)},
                   {"driving", race({11, 8, 15, 5, 1}, 4), goesOn<60>},
                   {"coming_in", race({15, 8, 16, 5, 1}, 4), goesOn<110>},
                   {"first_prize", race({11, 8, 6, 5, 1}, 0), [](Node& opened) { opened.find("prize1")->setScale(1); }},
                   {"home", race({15, 8, 16, 5, 1}, 0)},
                   {"over", race({9, 16, 17, 5, 15}, 0)},
                   {"long_texts", inLongWords(race({11, 8, 6, 5, 1}, 0))}},
        .moments = {{"nearly_home", [] {
                         // Sets the level and the time; put() then replaces the steps. Two rivals
                         // are home and the player is at 14, so his next won level makes him third
                         // and ends the race. The announcement is marked last, because put()
                         // clears that flag.
                         race({}, 0)();
                         RaceRules::put({14, 16, 15, 3, 2}, {14, 15, 15, 3, 2});
                         RaceRules::setLeagueStart();
                     }}}};
}

ScreenNeeds BatteryNonumberRaceStart::needs() {
    // "next" starts from a decided race, so it shows the other message and leaving it begins a new
    // race.
    return {.screen = "car_race_begins",
            .open = [](Node& parent) { return show<BatteryNonumberRaceStart>(parent, kName); },
            .states = {{"first", race({0, 0, 0, 0, 0}, 0)},
                       {"next", race({9, 16, 17, 5, 15}, 0)},
                       {"long_texts", inLongWords(race({9, 16, 17, 5, 15}, 0))}}};
}
