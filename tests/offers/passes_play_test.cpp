// The claims of all passes: killed at any moment of their show, they are paid once.
#include "game/offers/flower_path_screens.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

std::string stored(std::initializer_list<const char*> keys) {
    std::string all;
    for (const char* key : keys) all += std::to_string(settings::getInt(key)) + " ";
    return all;
}

}  // namespace

TEST_F(EventPlays, FlowerPath) {
    using Path = LayerLendPass;
    keepTheirWorth({.state =
                        [] {
                            return stored({"flower_show_index", "flower_collect_index", "flower_vcollect_index"});
                        },
                    .prepare =
                        [](int seed) {
                            for (const char* key : {"flower_collect_index", "flower_vcollect_index"})
                                settings::setInt(key, 0);
                            settings::setInt("flower_vip0", seed % 2);
                            LevelXmlSyntax::SickLevel(36 + 7 * seed);
                        },
                    .open = [](Node& scene) { show<FlowerPathScreen>(scene, FlowerPathScreen::kName); },
                    .play = [] { tap("path/claim", 2); },
                    .tellsTheTruth =
                        [] {
                            const auto* claim = dynamic_cast<Button*>(stage::scene()->find("path/claim"));
                            EXPECT_EQ(claim->enabled(), Path::getTwelfthItemCount() > 0);
                            EXPECT_TRUE(stage::scene()->find("step1/free/taken")->visibleInTree());
                        },
                    .goesOn =
                        [] {
                            tap("header/close");
                            steps(0.5f);
                            EXPECT_FALSE(isOpen(FlowerPathScreen::kName));
                        }});
}
