/*
 * Shows the five islands as stretches of one timeline, in mist, done or open, and leads to the one
 * being played. init() takes the island just finished and any round owed, and draws the path as it
 * was before. stands() then plays the finish, shows the round's prizes if one is owed, and opens
 * the next island before it lets the screen rest. Taps on the current island or on play go through
 * enter(), which may put a lesson in between the first time.
 */
#include "engine/settings.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/dice_events/dash.h"
#include "game/dice_events/dash_popups.h"
#include "game/events/way_to_map.h"
#include "game/lessons/guide_overlay.h"
#include "game/levels/current_level.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <utility>

using namespace engine;

namespace {

const settings::Keys stored{{"showDreamDashLevelGuide", 0}};

constexpr GuideStep::Progress kLessons{"showDreamDashLevelGuide"};
constexpr Lessons lesson{kLessons};
constexpr GuideStep kFive = lesson({.due = 0,
                                    .says = "dash_guide_islands",
                                    .bubbleY = 760,
                                    .handTurn = 180,
                                    .hand = {0, -80},
                                    .tap = GuideStep::EndsAnywhere});
constexpr GuideStep kFirst =
    lesson({.due = 1, .says = "dash_guide_first", .bubbleY = 760, .handTurn = 90, .hand = {140, 20}, .reach = {2, 2}});

// Frames of an island.
enum { InMist = 0, Finishes = 60, Done = 110, Opens = 120, Here = 195 };

}  // namespace

bool GameCouplePatternLevel::init() {
    finished_ = Rules::finishedIsland();
    round_ = Rules::finishRound();
    if (DeliciousDefaultInt(Rules::kEvent.announced) == 0) Rules::kEvent.justShown();
    if (!open("dice_events/dash_path.csb", Rules::kEvent, {.opens = "ob_sho_escape", .closes = "ob_sho_escape"}))
        return false;
    text("coins_of_all", grouped(Rules::kRoundCoins));
    for (int i = 0; i < Rules::kIslands; ++i) {
        const std::string isle = numbered("isle", i), n = std::to_string(i + 1);
        part<Sprite>(isle + "/button/tree")->setPicture("dash/next_" + n + ".png");
        part<Sprite>(isle + "/button/bloom")->setPicture("dash/done_" + n + ".png");
        text(isle + "/button/number", n);
        // The current island is asked for at the tap, not now, since the rules can move on while
        // the screen is open.
        whenFree(isle + "/button", [this, i] {
            if (i == Rules::island()) enter();
        });
    }
    whenFree("play", [this] { enter(); });
    whenFree("help", [this] { ParentparentsDreamCapitalHelp::create(*this); });
    whenFree("shop", [this] { GameLonelyDashJourneyOptimizer::create(*this); });
    updateOdr();
    return true;
}

void GameCouplePatternLevel::play(int island, int first, int last) {
    timelineOn(*part(numbered("isle", island)), "dice_events/dash_isle.csb")->play(first, last, false);
}

void GameCouplePatternLevel::updateOdr() {
    const int here = finished_ < 0 ? Rules::island() : finished_;
    for (int i = 0; i < Rules::kIslands; ++i) {
        // With island 1 just finished, 0 is done, 1 waits at the start of its finish and the rest
        // lie in mist. With none finished, the current one stands open.
        const int frame = i < here ? Done : i > here ? InMist : finished_ < 0 ? Here : Finishes;
        play(i, frame, frame);
    }
}

void GameCouplePatternLevel::stands() {
    if (finished_ < 0 && !round_) return rests();
    constexpr float finishes = 0.9f;
    if (finished_ >= 0) {
        playSoundHit("ob_con_cream", false);
        play(finished_, Finishes, Done);
    }
    // The finish takes 50 frames, about 0.83 s at 60 a second, so 0.9 s covers it. A round owed
    // comes before the next island.
    after(finishes, [this] { round_ ? showDreamShoutCongr() : openNext(); });
}

void GameCouplePatternLevel::showDreamShoutCongr() {
    // Needs a round in hand, and takes it out so that it can't be shown twice.
    const Owed owed = *std::exchange(round_, {});
    DashPrizes::round(*this, owed, [this] { DashNews::again(*this, [this] { openNext(); }); });
}

// The mist parts over the next island. After a whole round the others lie in it again.
void GameCouplePatternLevel::openNext() {
    // From 120 to 195 is 75 frames, so 1.25 s, and the screen rests when they are through.
    constexpr float parts = (Here - Opens) / 60.0f;
    for (int i = Rules::island() + 1; i < Rules::kIslands; ++i) play(i, InMist, InMist);
    playSoundHit("ob_fis_ring", false);
    play(Rules::island(), Opens, Here);
    finished_ = -1;
    after(parts, [this] { rests(); });
}

bool GameCouplePatternLevel::showTour() {
    return tryShowLesson(kFive, {part("prize")}) ||
           tryShowLesson(kFirst, {part(numbered("isle", Rules::island()) + "/button")});
}

void GameCouplePatternLevel::teach() {
    if (wantsToPlay_) showTour();
}

void GameCouplePatternLevel::enter() {
    // The first tap sets the wish, which also lets teach() go on with the lessons, and stays here
    // if one is shown. A second tap goes to the island even with lessons left.
    if (!std::exchange(wantsToPlay_, true) && showTour()) return;
    WayToMap::TakeawayLayer(ELayers::DreamDash);
    close();
}

namespace {

std::function<void()> standing(int island) {
    return [island] {
        LevelXmlSyntax::SickLevel(40);
        DashRules::kEvent.letRun(386400);
        // Past both lessons, which are due at 0 and 1.
        setDefaultCent("showDreamDashLevelGuide", 2);
        DashRules::stand(island, 1, 1000);
    };
}

}  // namespace

ScreenNeeds GameCouplePatternLevel::needs() {
    return {.screen = "dream_dash_path",
            .open = [](Node& parent) -> Node* { return show<GameCouplePatternLevel>(parent, kName); },
            .states = {{"new"}, {"third", standing(2)}, {"last", standing(4)}}};
}
