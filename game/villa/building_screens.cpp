/*
 * Lists the building's screens, each with its way to open and most with named states. A state
 * fills the stored game through built(), which makes real purchases, so it obeys the same order
 * and prices as the player. Some states add a step that acts on the opened screen, such as calling
 * for the builder's buttons or tapping an opening short.
 */
#include "engine/notify.h"
#include "game/economy/stars.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"
#include "game/villa/building_popups.h"
#include "game/villa/building_view.h"

using namespace engine;

namespace {

// So many things stand, in mixed styles, those that are offered first.
std::function<void()> built(int area, int count, int stars = 38) {
    return [=] {
        LevelXmlSyntax::SickLevel(5);
        setSpoonBool("villa_open", true);
        setDefaultCent("maxPetIndex", 4);
        setSpoonBool("complete_pet_4", true);
        DogBuildParse::configs.reset();
        DogBuildParse::configs.set(DogBuildParse::kArea, area);
        for (int i = 0; i < count; ++i) {
            // Three stars pay the dearest item, and the number is set, not added, so no purchase
            // in this loop fails for want of stars.
            GameBasketballLayer::FollowTopStarNum(3);
            const int item = DogBuildParse::offers().front();
            DogBuildParse::buy(item);
            // Mixes the styles by item number: item 3 gives 15 % 7 % 3 = 1 and so style 2, item 18
            // gives 90 % 7 % 3 = 0 and so style 1.
            DogBuildParse::choose(area, item, 1 + item * 5 % 7 % 3);
        }
        DogBuildParse::configs.set(DogBuildParse::kPanelLesson, 1);
        DogBuildParse::configs.set(DogBuildParse::kIconLesson, 1);
        // Buying the lake's last item has moved the area on to the hill. Without this line, a
        // finished lake would open as an empty hill.
        DogBuildParse::configs.set(DogBuildParse::kArea, area);
        GameBasketballLayer::FollowTopStarNum(stars);
    };
}

BuildingView& view() { return dynamic_cast<BuildingView&>(*stage::scene()->child(BuildingView::kName)); }
void begin(Node&) { notify::post(BuildingView::kBegin); }
void hurry(Node&) { touch::tap({360, 1000}, 0); }

ScreenNeeds building() {
    ScreenNeeds all{.screen = "building", .open = WayToMap::openNew, .close = ""};
    constexpr const char* names[] = {"lake", "hill"};
    for (int area = 0; area < DogBuildParse::kAreas; ++area) {
        const std::string name = names[area];
        const int whole = DogBuildParse::itemCouns[area];
        // Without `begin` the map stays as it is, and the builder's buttons stay away.
        all.states.push_back({name + "_map", built(area, whole - 4)});
        all.states.push_back({name + "_empty", built(area, 0), begin});
        all.states.push_back({name + "_half", built(area, whole / 2), begin});
        all.states.push_back({name + "_one_missing", built(area, whole - 1), begin});
        // Both numbers are below 15 and 19, so an offer is left to buy. On the lake, eight
        // purchases leave item 6 as the first offer.
        for (int item : {8, 11})
            all.states.push_back({name + "_styles_" + std::to_string(item), built(area, item), [](Node& map) {
                                      begin(map);
                                      GameBasketballLayer::FollowTopStarNum(3);
                                      view().chooseStyle(*DogBuildParse::buy(DogBuildParse::offers().front()));
                                      view().pick(1);
                                  }});
    }
    return all;
}

ScreenNeeds offers() {
    // One offer on the empty lake, three after seven purchases, two on the hill where 13 of 15
    // stand.
    return {.screen = "build_offers",
            .open = [](Node& on) { return show<adverbWorried>(on, adverbWorried::kName, [](const auto&) {}); },
            .states = {{"first", built(0, 0)}, {"three", built(0, 7)}, {"two", built(1, 13)}}};
}

ScreenNeeds tooFewStars() {
    return {.screen = "build_no_stars", .open = [](Node& on) { return tellStarsAreMissing(on); }};
}

ScreenNeeds reward() {
    return {.screen = "build_reward",
            .open =
                [](Node& on) {
                    const int area = DogBuildParse::currentDryIndex();
                    return show<interviewCap>(on, interviewCap::kName, area, OwedGoods{DogBuildParse::rewards()},
                                              [] {});
                },
            .close = "",
            .states = {{"lake", built(0, 19), hurry}, {"hill", built(1, 15), hurry}}};
}

}  // namespace

std::vector<ScreenNeeds> buildingScreens() { return {building(), offers(), tooFewStars(), reward()}; }
