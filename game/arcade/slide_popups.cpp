/*
 * Opens the help, the pack and the thanks of the slide, and describes the three for the list of
 * screens. What the pack and the thanks show comes from the catch kept by the rules, so a finished
 * round has to be there before they open.
 */
#include "game/arcade/slide_popups.h"

#include "engine/stage.h"
#include "game/arcade/slide_rules.h"

using namespace engine;

static constexpr char kPack[] = "slide_pack";

Node* openSlideHelp(Node& map) {
    return show<EventNotice>(map, "slide_help", EventPage{.layout = "arcade/slide_help.csb"});
}

Node* openSlidePack(Node& map) {
    static constexpr int products[] = {RollerskatingSnowmanRider::kProduct};
    return show<EventShop>(map, kPack, EventPage{.layout = "arcade/slide_pack.csb"}, products);
}

// Closes the pack under the name it was opened with, so that the thanks do not lie over an offer
// already taken.
EventPage slidePackBought(const std::vector<Item>& goods) {
    closeOpen(kPack);
    return {.layout = "arcade/slide_bought.csb", .goods = goods};
}

SlideCatch slideCatchShown() {
    return {.boosters = {{{GameItem::Lightning, 14},
                          {GameItem::BlueBall, 24},
                          {GameItem::ExtraFiveMoves, 7},
                          {GameItem::ThreeBoosters, 12}}},
            .taken = 4,
            .coins = 43500};
}

std::vector<ScreenNeeds> slidePopUps() {
    // The order matters: the reset empties the catch, so the finish has to come after it.
    const auto caught = [] {
        RollerskatingSnowmanRider::kEvent.letRun(3600);
        RollerskatingSnowmanRider::reset();
        RollerskatingSnowmanRider::finish(slideCatchShown());
    };
    return {{.screen = "slide_help", .open = openSlideHelp},
            {.screen = "slide_pack", .open = openSlidePack, .states = {{"caught", caught}}},
            {.screen = "slide_bought",
             .open =
                 [](Node& on) {
                     return show<EventNotice>(on, "slide_bought", slidePackBought(RollerskatingSnowmanRider::caught()));
                 },
             .close = "confirm",
             .states = {{"caught", caught}}}};
}
