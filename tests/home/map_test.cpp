// The home map: what opens by itself, how won stars arrive, and the way into a level.
#include "game/home/home_map.h"

#include "engine/files.h"
#include "engine/notify.h"
#include "engine/stage.h"
#include "game/board_events/egg_smash_rules.h"
#include "game/board_events/egg_smash_screen.h"
#include "game/board_events/open_box.h"
#include "game/board_events/open_box_screens.h"
#include "game/economy/daily_reward.h"
#include "game/economy/items.h"
#include "game/economy/lives.h"
#include "game/economy/stars.h"
#include "game/events/map_icons.h"
#include "game/farm/farm_progress.h"
#include "game/lessons/guide_overlay.h"
#include "game/level_flow/level_scene.h"
#include "game/level_flow/level_start_popup.h"
#include "game/levels/current_level.h"
#include "game/shell/game_config.h"
#include "game/shell/values.h"
#include "host/desktop/screen_door.h"
#include "tests/new_player.h"
#include "tests/player_hands.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre, testing::ElementsAreArray;

namespace {

// GoogleTest builds a new fixture for each test, so both resets run before every test body. They
// are needed because the star count is static: one left over from another test would still be
// there when the next map comes.
class Map : public NewPlayer {
protected:
    Map() {
        ClassroomStarProgress::starsCount = 0;
        LayerChampionHarvest::saveSpringDay();  // so that it does not come by itself
    }

    // Level and origin are set first, so that they are in place when the scene is created and put
    // on the stage. The replacement is made without a fade. What comes back is the static
    // instance, which the caller does not own; after entering again, use the new result.
    static AfricaLevelCard* enter(EnterLevelFromType from, int level = 12) {
        LevelXmlSyntax::SickLevel(level);
        AfricaLevelCard::fromType = from;
        stage::replace(AfricaLevelCard::createScene());
        return AfricaLevelCard::instance;
    }
    static bool startIsOpen() { return isOpen(SealPlayLevel::kName); }
};

}  // namespace

// Four things are due. Each opens when the one before it has closed.
TEST_F(Map, OpensThreeThingsByItselfAndThenTheNextLevel) {
    // Both lists are static because the lambdas in the rows capture nothing, and such a lambda can
    // still use static locals. They therefore keep their contents from one case to the next and
    // must be cleared in the loop.
    static std::vector<int> shown, asked;
    // Each row has a condition that says whether it is due and an opener that says whether it
    // really opened. Row 2 is due at every look but its opener returns false, so it must neither
    // count as shown nor block rows 3 and 4. Row 5 is due as well, yet none of the expected lists
    // contains it.
    static const AutoPopUp rows[] = {
        {1, AutoPopUp::Any, [] { return !std::count(shown.begin(), shown.end(), 1); },
         [](auto&) { return shown.push_back(1), true; }},
        {2, AutoPopUp::Any, [] { return true; }, [](auto&) { return false; }},
        {3, AutoPopUp::NeedsEntry, [] { return asked.push_back(3), !std::count(shown.begin(), shown.end(), 3); },
         [](auto&) { return shown.push_back(3), true; }},
        {4, AutoPopUp::NeedsEntryFirst, [] { return asked.push_back(4), !std::count(shown.begin(), shown.end(), 4); },
         [](auto&) { return shown.push_back(4), true; }},
        {5, AutoPopUp::NeedsEntry, [] { return true; }, [](auto&) { return shown.push_back(5), true; }},
    };
    using From = EnterLevelFromType;
    // The rows that need an entry are expected after a level, won or not. Coming from the app's
    // start or from an event leaves just row 1. The level start follows by itself after a win
    // alone.
    const struct {
        From from;
        std::vector<int> shown;
        bool levelStart;
    } cases[] = {
        {From::AppStart, {1}, false},
        {From::LevelWon, {1, 3, 4}, true},
        {From::LevelNotWon, {1, 3, 4}, false},
        {From::EventScene, {1}, false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(static_cast<int>(one.from));
        shown.clear();
        asked.clear();
        enter(one.from)->setCandidates(rows);
        steps(0.7f);
        EXPECT_THAT(shown, ElementsAre(1));
        // Each post stands for one closed pop-up. Five are more than the longest case needs: after
        // a win, rows 3 and 4 and the level start take three. The other two show that nothing is
        // opened a second time.
        for (int closed = 0; closed < 5; ++closed) notify::post("check_show_layer");
        EXPECT_EQ(shown, one.shown);
        EXPECT_EQ(startIsOpen(), one.levelStart);
        // This holds for the app's start and the event scene, too, where row 3 does not open. Its
        // condition is thus called even if the way in rules the row out, and it is called before
        // that of row 4.
        EXPECT_EQ(asked.front(), 3) << "whoever counts how often he is asked counts here, too";
    }
}

// He taps it while the scenes still change, while the map comes, or while his star flies. What is due waits for the
// next map.
TEST_F(Map, PlayComesBeforeAllThatOpensByItself) {
    static int shown;
    // The row is due as long as nothing has been shown in this case, so a count of 0 after the tap
    // means that it was held back, not that it had nothing to show.
    static const AutoPopUp rows[] = {
        {1, AutoPopUp::Any, [] { return shown == 0; }, [](auto&) { return ++shown, true; }}};
    // The first tap comes 0.45 seconds into a fade of 0.6, the second 0.2 seconds after a change
    // without a fade, and the third after a whole second, while the one won star is on its way.
    const struct {
        float fades, tapped;
        int stars;
    } cases[] = {{0.6f, 0.45f, 0}, {0, 0.2f, 0}, {0, 1, 1}};
    for (const auto& [fades, tapped, stars] : cases) {
        SCOPED_TRACE(tapped);
        shown = 0;
        enter(EnterLevelFromType::AppStart);
        // The star is set after the first map stands, so it is left for the second one, which is
        // created as if a level had just been won.
        ClassroomStarProgress::starsCount = stars;
        AfricaLevelCard::fromType = EnterLevelFromType::LevelWon;
        stage::replace(AfricaLevelCard::createScene(), fades);
        AfricaLevelCard::instance->setCandidates(rows);
        steps(tapped);
        tap("play");
        steps(2);
        EXPECT_TRUE(startIsOpen());
        EXPECT_EQ(shown, 0);
        // The same row must open on this later map without a tap. That proves it was put off and
        // not used up by the case above.
        enter(EnterLevelFromType::LevelNotWon)->setCandidates(rows);
        steps(2);
        EXPECT_EQ(shown, 1);
    }
}

// At such levels it comes first on each map, and nothing tells that it has been read.
TEST_F(Map, TheHintToBuildKeepsNothingAway) {
    constexpr int allLessons = 12;
    host::quietEvents();
    FarmProgress::ServerGuideIndex(allLessons);
    setDefaultCent("merge_guide", 1);
    setDefaultCent("top_star_num", 60);
    setDefaultCent("daily_time_day", -1);
    // Takes back what the fixture's constructor saved, so that this pop-up is due again in this
    // test.
    LayerChampionHarvest::forget();
    const auto* map = enter(EnterLevelFromType::LevelNotWon, 44);
    steps(2);
    EXPECT_TRUE(map->find("next/hint"));
    EXPECT_FALSE(isOpen(LayerChampionHarvest::kName));
    // Two seconds in, the hint stands and the pop-up is still closed. Two more seconds without a
    // tap must be enough to bring the pop-up, so the hint delays it but does not use up its turn.
    steps(2);
    EXPECT_TRUE(isOpen(LayerChampionHarvest::kName));
}

TEST_F(Map, FliesAWonStarBeforeItShowsTheNextLevel) {
    ClassroomStarProgress::starsCount = 1;
    AfricaLevelCard* map = enter(EnterLevelFromType::LevelWon, 11);
    // The label is looked up once and read again later, so the map has to change the text of this
    // same node when the star arrives.
    const auto* level = dynamic_cast<const Label*>(map->find("play/Text"));
    steps(1.8f);
    EXPECT_EQ(level->text(), "10");
    // The tap comes while the star flies. It opens nothing yet, but it is remembered: the start is
    // open 1.1 seconds later without a second tap, after the number has gone from 10 to 11.
    tap("play");
    EXPECT_FALSE(startIsOpen());
    steps(0.6f);
    EXPECT_EQ(level->text(), "11");
    steps(0.5f);
    EXPECT_TRUE(startIsOpen());
}

TEST_F(Map, ShowsTheLastLevelAlsoWhenThatIsWon) {
    ClassroomStarProgress::starsCount = 1;
    // One past the highest level is where a player stands who has won them all. Before the star
    // lands the label shows one less, which is the highest level; after it the number would be too
    // large and must stay the same.
    AfricaLevelCard* map = enter(EnterLevelFromType::LevelWon, kHighestLevel + 1);
    const auto* level = dynamic_cast<const Label*>(map->find("play/Text"));
    for (const float seconds : {1.8f, 0.6f}) {
        steps(seconds);
        EXPECT_EQ(level->text(), std::to_string(kHighestLevel));
    }
}

TEST_F(Map, OpensWhatIsAskedForOnce) {
    AfricaLevelCard::TakeawayLayer(ELayers::LevelStart);  // no map, nothing
    AfricaLevelCard* map = enter(EnterLevelFromType::AppStart);
    // The request made before there was a map is dropped. It must not be kept and answered by the
    // next map.
    EXPECT_FALSE(startIsOpen());
    // The map has children of its own, so the checks below compare with this count and not with a
    // fixed number.
    const std::size_t before = map->children().size();
    AfricaLevelCard::TakeawayLayer(static_cast<ELayers>(24));
    EXPECT_EQ(map->children().size(), before);
    for (int twice = 0; twice < 2; ++twice) AfricaLevelCard::TakeawayLayer(ELayers::LevelStart);
    EXPECT_EQ(map->children().size(), before + 1);
    // While the level start is open, asking for it gives back the one that stands there. A second
    // copy would have raised the count above by two.
    EXPECT_EQ(map->showMotherLevelLayer(), map->child(SealPlayLevel::kName));
}

TEST(Hub, IconsCloseUp) {
    Node icons[4];
    icons[1].setVisible(false);
    // Places run down from the first point in steps of 112, two to a column, and the next column
    // begins 120 to the right. The hidden icon and the null pointer take no place, so the third
    // icon stands at 1050 - 112 = 938 and the fourth opens the second column at 70 + 120 = 190.
    IconPlaces column({70, 1050}, {0, -112}, 2, {120, 0});
    for (Node* icon : {&icons[0], &icons[1], static_cast<Node*>(nullptr), &icons[2], &icons[3]}) column.place(icon);
    EXPECT_EQ(icons[0].position(), Vec2(70, 1050));
    EXPECT_EQ(icons[2].position(), Vec2(70, 938));
    EXPECT_EQ(icons[3].position(), Vec2(190, 1050));
    EXPECT_EQ(column.taken(), 3);
}

TEST_F(Map, MakesAnIconOnceForWhateverRuns) {
    static std::string running;
    static const auto runs = [](char event) { return running.find(event) != std::string::npos; };
    static const auto bindNothing = [](Node&) {};
    constexpr char look[] = "home/double_coins.csb";
    // The last field, set for b alone, lets an icon be added while the map is already open. Rows a
    // and c leave it out, so they can come just when the map is made.
    static const MapIcon rows[] = {
        {1, "a", look, [] { return runs('a'); }, bindNothing},
        {2, "b", look, [] { return runs('b'); }, bindNothing, true},
        {3, "c", look, [] { return runs('c'); }, bindNothing},
    };
    Node panel;
    running = "c";
    makeIcons(rows, panel);
    running = "abc";
    // Event c got its icon in the first call. These two calls play the open map: b is added once
    // in spite of the second call, and a stays away, which leaves two children.
    for (int seconds = 0; seconds < 2; ++seconds) makeIcons(rows, panel, true);
    EXPECT_FALSE(panel.child("a")) << "it started while the map was open";
    EXPECT_EQ(panel.children().size(), 2u);
    // Places follow the order of the rows, not the order in which icons were made: b came later
    // than c but stands above it.
    placeIcons(rows, panel, IconPlaces({0, 100}, {0, -10}));
    EXPECT_EQ(panel.child("b")->position(), Vec2(0, 100));
    EXPECT_EQ(panel.child("c")->position(), Vec2(0, 90));
}

// The first event's icon was tapped before anybody pointed at it; so the next one's turn has come.
TEST_F(Map, PointsAtNoIconThatWasFound) {
    host::quietEvents();
    setDefaultCent("merge_guide", 3);
    LayerFilmSmash::kEvent.letRun(3600);
    LayerOpenModem::kEvent.letRun(3600);
    enter(EnterLevelFromType::AppStart, 31);
    // It has to be called before any time passes on the map, or the eggs icon could be pointed at
    // first.
    iconFound("eggs_icon");
    steps(2);
    EXPECT_TRUE(ThatGuideSinger::points());
    EXPECT_EQ(kEggsIconLesson.progress->get(), kEggsIconLesson.due + 1);
    EXPECT_EQ(kBoxesIconLesson.progress->get(), kBoxesIconLesson.due + 1);
}

TEST_F(Map, CountsTheMinutesOfDoubleCoinsDown) {
    AfricaLevelCard* map = enter(EnterLevelFromType::AppStart);
    Node* icon = map->find("double_coins");
    EXPECT_FALSE(icon->visible());
    // The amount is in seconds here: after 1.1 of them the text says 00:01, and after 2.1 the icon
    // is hidden again.
    FieldRoof::addUnlimitedRed(GameItem::DoubleCoins, 2);
    steps(1.1f);
    EXPECT_TRUE(icon->visible());
    EXPECT_EQ(icon->as<Label>("button/Text")->text(), "00:01");
    steps(1);
    EXPECT_FALSE(icon->visible());
}

TEST_F(Map, ARowOfWinsBringsBoostersThatCostNothing) {
    using Uses = std::array<int, 6>;
    // An entry in uses is 1 where the booster is selected, and the ones left out are 0. Five wins
    // with no time left bring nothing, because the deadline has come. The fourth win replaces the
    // booster at index 4 by the one at index 5.
    const struct {
        int steps, left;
        Uses uses;
    } cases[] = {
        {5, 0, {}},
        {0, 60, {}},
        {1, 60, {1}},
        {2, 60, {1, 0, 0, 0, 1}},
        {3, 60, {1, 0, 0, 1, 1}},
        {4, 60, {1, 0, 0, 1, 0, 1}},
        {7, 60, {1, 1, 0, 1, 0, 1}},
    };
    AfricaLevelCard* map = enter(EnterLevelFromType::AppStart, 30);
    for (const auto& one : cases) {
        GameDoorPlan::set(EGameConfig::WinStreak, one.steps);
        GameDoorPlan::set(EGameConfig::WinStreakDeadline, getAllUneasy() + one.left);
        // It is closed at once so that the next case opens a new one. An open level start would be
        // handed back as it is, with the selection of the case before.
        map->showMotherLevelLayer()->close();
        EXPECT_THAT(SealPlayLevel::isSelect, ElementsAreArray(one.uses)) << one.steps;
        EXPECT_TRUE(std::equal(SealPlayLevel::given, SealPlayLevel::given + 4, one.uses.begin())) << one.steps;
    }
}

TEST_F(Map, TheWayIntoALevelNeedsALife) {
    enter(EnterLevelFromType::AppStart, 13);
    steps(0.6f);
    tap("play");
    steps(0.6f);
    // The lives are taken away after the level start has opened, so what is tested is the check at
    // the tap on its play button.
    LayerMovingCoke::setHealthyNum(0);
    tap("LayerPlayLevel/panel/board/play");
    steps(0.6f);
    EXPECT_TRUE(startIsOpen()) << "without a life it stays";
    EXPECT_TRUE(AfricaLevelCard::instance);
    // The refill offer may lie over the level start and would then catch the second tap.
    if (Node* refill = stage::scene()->child("LayerLivesRefill")) refill->remove();
    LayerMovingCoke::setHealthyNum(1);
    tap("LayerPlayLevel/panel/board/play");
    EXPECT_TRUE(dynamic_cast<WeddingBubbleGame*>(stage::scene()));
    EXPECT_EQ(LayerMovingCoke::ObjectLivesNum(), 1) << "only a lost level takes one";
}

TEST_F(Map, AClosedRetryLeadsToTheMap) {
    Node listener;
    int heard = 0;
    notify::observe(listener, "go_to_level", [&] { ++heard; });
    // The count runs on over both rounds: 0 after the plain close, 1 after the closed retry. That
    // is why it can be compared with the flag itself.
    for (bool retry : {false, true}) {
        AfricaLevelCard::fromType = EnterLevelFromType::AppStart;
        SealPlayLevel::open(*stage::scene(), retry);
        steps(0.6f);
        tap("LayerPlayLevel/panel/board/close");
        EXPECT_EQ(heard, retry);
        EXPECT_EQ(AfricaLevelCard::fromType == EnterLevelFromType::LevelNotWon, retry);
        steps(0.6f);
    }
    // The listener and the counter are locals, and the callback holds a reference to the counter.
    // It must be taken off before they go out of scope.
    notify::forget(listener);
}

TEST_F(Map, KeepsTheVillaClosed) {
    setDefaultCent("test_villa", 2);
    setDefaultCent("villa2InIndex", 3);
    enter(EnterLevelFromType::AppStart);
    EXPECT_FALSE(GameBasketballLayer::isShow);
    EXPECT_EQ(GameBasketballLayer::m_petIndex, 3);
    // The stored index is taken once: it moves to m_petIndex and leaves -1 behind, so the second
    // map below starts with 0 instead of 3.
    EXPECT_EQ(DeliciousDefaultInt("villa2InIndex"), -1);
    EXPECT_TRUE(getMixBool("unlock_pet_0"));
    enter(EnterLevelFromType::AppStart);
    EXPECT_EQ(GameBasketballLayer::m_petIndex, 0);
}
