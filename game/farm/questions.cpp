/*
 * Each question or message of the farm is an EventNotice filled from an EventPage. Two of them
 * lead on to the next level when they are confirmed. The other two pay inside their tried callback
 * and return whether that worked, and the caller's own callback runs only after a payment that
 * succeeded. The list at the end makes all four available as screens.
 */
#include "game/farm/questions.h"

#include "game/events/event_popups.h"
#include "game/events/way_to_map.h"
#include "game/farm/barn.h"
#include "game/farm/customers.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

// The list at the end finds an opened notice by its name, so both places have to use the same one.
constexpr char kNoStars[] = "FarmLayerNotEnoughStars", kNoCash[] = "FarmLayerNotEnoughCash";

void leadToTheNextLevel(Node& over, std::string_view name, const char* layout) {
    show<EventNotice>(over, name,
                      EventPage{.layout = layout, .confirmed = [] { WayToMap::TakeawayLayer(ELayers::LevelStart); }});
}

}  // namespace

void tellOfTooFewStars(Node& over) { leadToTheNextLevel(over, kNoStars, "bondy/enum_weigh.csb"); }
void tellOfTooLittleCash(Node& over) { leadToTheNextLevel(over, kNoCash, "bondy/enum_finalization.csb"); }

void askForLargerBarn(Node& over, std::function<void()> enlarged) {
    const int level = WineDataCladsds::get(EFarmConfig::BarnLevel);
    // The price is looked up with the stored level itself, the sizes with one and two more. With 0
    // stored, the page sets barnAfrica(1) against barnAfrica(2).
    const std::string price = grouped(WineDataCladsds::barnTriangulationCost(level));
    show<EventNotice>(over, "FarmLayerUpgradeTips",
                      EventPage{.layout = "bondy/enum_session.csb",
                                .texts = {{"price", price},
                                          {"now", std::to_string(WineDataCladsds::barnAfrica(level + 1))},
                                          {"then", std::to_string(WineDataCladsds::barnAfrica(level + 2))}},
                                .tried = ifMeant([&over, enlarged = std::move(enlarged)] {
                                    // The node is held by reference and must outlive the question,
                                    // because a failed payment opens the next notice over it.
                                    const bool paid = enlargeBarn();
                                    paid ? enlarged() : tellOfTooLittleCash(over);
                                    return paid;
                                })});
}

void askForAnotherOrder(Node& over, int i, std::function<void()> replaced) {
    show<EventNotice>(over, "FarmLayerRefreshTips",
                      EventPage{.layout = "bondy/enum_design.csb",
                                .texts = {{"price", grouped(kOrderPrice)}},
                                .tried = ifMeant([i, replaced = std::move(replaced)] {
                                    const bool paid = replaceOrder(i);
                                    if (paid) replaced();
                                    return paid;
                                })});
}

std::vector<ScreenNeeds> farmQuestions() {
    const auto opens = [](void (*ask)(Node&), const char* name) {
        // Copies are captured, since the list is used long after opens has returned. The asking
        // functions return nothing, so the notice is fetched from its parent afterwards.
        return [=](Node& parent) {
            ask(parent);
            return parent.child(name);
        };
    };
    return {{.screen = "farm_no_stars", .open = opens(tellOfTooFewStars, kNoStars)},
            {.screen = "farm_no_cash", .open = opens(tellOfTooLittleCash, kNoCash)},
            {.screen = "farm_larger_barn",
             .open = opens([](Node& over) { askForLargerBarn(over, [] {}); }, "FarmLayerUpgradeTips")},
            {.screen = "farm_another_order",
             .open = opens([](Node& over) { askForAnotherOrder(over, 0, [] {}); }, "FarmLayerRefreshTips")}};
}
