// The claims of all passes: killed at any moment of their show, they are paid once.
#include "game/offers/adventure_screens.h"
#include "game/offers/flower_path_screens.h"
#include "game/offers/monthly_quest_screen.h"
#include "game/shell/texts.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

// The space keeps neighbouring numbers apart: 1 and 12 give a different text from 11 and 2.
std::string stored(std::initializer_list<const char*> keys) {
    std::string all;
    for (const char* key : keys) all += std::to_string(settings::getInt(key)) + " ";
    return all;
}

}  // namespace

TEST_F(EventPlays, FlowerPath) {
    using Path = LayerLendPass;
    // The play taps the claim button twice, so a hasty second tap must not pay again. Prizes can
    // be waiting after every preparation, as the claimed positions go back to 0 while the level is
    // at least 36.
    keepTheirWorth({.state =
                        [] {
                            // The season is stored beside the two claimed positions, so a move to
                            // another season changes the state too, even if both positions are the
                            // same.
                            return stored({"flower_show_index", "flower_collect_index", "flower_vcollect_index"});
                        },
                    .prepare =
                        [](int seed) {
                            for (const char* key : {"flower_collect_index", "flower_vcollect_index"})
                                settings::setInt(key, 0);
                            // Odd seeds play as VIP and even ones without, which covers the free
                            // and the golden side.
                            settings::setInt("flower_vip0", seed % 2);
                            LevelXmlSyntax::SickLevel(36 + 7 * seed);
                        },
                    .open = [](Node& scene) { show<FlowerPathScreen>(scene, FlowerPathScreen::kName); },
                    .play = [] { tap("path/claim", 2); },
                    .tellsTheTruth =
                        [] {
                            const auto* claim = dynamic_cast<Button*>(stage::scene()->find("path/claim"));
                            // The button is compared with the count of waiting prizes and not with
                            // a fixed value, so the check holds both before and after the claim.
                            EXPECT_EQ(claim->enabled(), Path::getTwelfthItemCount() > 0);
                            EXPECT_TRUE(stage::scene()->find("step1/free/taken")->visibleInTree());
                        },
                    .goesOn =
                        [] {
                            tap("header/close");
                            steps(30);
                            EXPECT_FALSE(isOpen(FlowerPathScreen::kName));
                        }});
}

TEST_F(EventPlays, MonthlyQuest) {
    using Quest = LayerModelingQuest;
    // The two texts of taken prizes are joined into one state, so a claim on either side can be
    // seen in it. The play asks for VIP at the moment it taps, after the preparation has set it,
    // and so finds the button of the right side.
    keepTheirWorth(
        {.state =
             [] { return settings::getString("monthly_collected") + settings::getString("monthly_collected_vip"); },
         .prepare =
             [](int seed) {
                 LevelXmlSyntax::SickLevel(80);
                 settings::setInt("monthly_guide", 2);
                 settings::setInt("monthly_index", 1);
                 settings::setInt("monthly_finished_level", 10 + seed);
                 settings::setInt("monthly_vip", seed % 2);
                 for (const char* taken : {"monthly_collected", "monthly_collected_vip"})
                     settings::setString(taken, "");
             },
         .open = [](Node& scene) { show<MonthlyQuestScreen>(scene, MonthlyQuestScreen::kName); },
         .play = [] { tap(Quest::isVip() ? "step1/gold/claim" : "step1/free/claim", 2); },
         .tellsTheTruth =
             [] {
                 for (const char* side : {"free", "gold"}) {
                     // The first letter of the side chooses the question to ask: f for the free
                     // prize, otherwise the golden one.
                     const bool taken = side[0] == 'f' ? Quest::takenFree(0) : Quest::takenGolden(0);
                     const std::string cell = std::string("step1/") + side;
                     EXPECT_EQ(stage::scene()->find(cell + "/taken")->visible(), taken);
                     // This is checked in one direction. A prize not yet taken may lack its claim
                     // button for another reason, such as a golden one without VIP.
                     if (taken) {
                         EXPECT_FALSE(stage::scene()->find(cell + "/claim")->visible());
                     }
                 }
             },
         .goesOn =
             [] {
                 tap("monthly_quest/page/close");
                 steps(30);
                 EXPECT_FALSE(isOpen(MonthlyQuestScreen::kName));
             }});
}

// Its play is the opening: what has come in is settled before the map unrolls.
TEST_F(EventPlays, GreatAdventure) {
    using Pass = RetellAdventurePass;
    // The play is empty because opening the screen already settles the pass, so the whole stored
    // record serves as the state.
    keepTheirWorth({.state = [] { return settings::getString("adventure_pass_config"); },
                    .prepare =
                        [](int seed) {
                            Pass::reset();
                            Pass::ServerGuideIndex(5);
                            // Seed 2 gives 80 stars, which is level 3 with 20 over in the first
                            // stage, before the finished tasks add theirs.
                            Pass::climb(seed * 40);
                            // Seed 0 finishes one task, seed 1 two when there are that many slots,
                            // and so on round again. At least one is finished each time, so the
                            // opening has something to settle.
                            for (int slot = 0; slot <= seed % Pass::kTasks; ++slot)
                                Pass::changeTempAddProgrammer(Pass::task(slot).type, Pass::task(slot).target);
                            // Without this the counts would still be provisional and the opening
                            // would find no finished task.
                            Pass::credit(0, 0);
                        },
                    .open = [](Node& scene) { show<AdventureScreen>(scene, AdventureScreen::kName); },
                    .play = [] {},
                    .tellsTheTruth =
                        [] {
                            EXPECT_EQ(shown("way_star/level"), std::to_string(Pass::level()));
                            // Settling replaces finished tasks, so the cards must show the
                            // progress and target of the new ones.
                            for (int slot = 0; slot < Pass::kTasks; ++slot)
                                EXPECT_EQ(shown(numbered("task", slot) + "/card/progress"),
                                          outOf(Pass::task(slot).progress, Pass::task(slot).target));
                        },
                    .goesOn =
                        [] {
                            tap("rewards_tab");
                            steps(30);
                            tap("roll/take");
                            EXPECT_EQ(Pass::playable(), 0);
                        }});
}
