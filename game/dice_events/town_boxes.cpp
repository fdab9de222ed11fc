/*
 * Lets the player open gift boxes and sends the chosen prizes flying to the screen beneath.
 * TownBoxes holds the contents and decides whether a box may still be opened; the pop-up shows the
 * result. Once the choice is complete, collect() starts the flight and closes the pop-up after it,
 * and the callback given to init() lets the board go on.
 */
#include "game/dice_events/town.h"
#include "game/economy/coins.h"
#include "game/events/event_popups.h"
#include "game/shell/sound.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kBox[] = "dice_events/town_box.csb";
constexpr float kHops = 0.5f;  // after it has dropped in

}  // namespace

bool ObjectReward3BirdBox::init(const TownBoxes& boxes, std::function<void()> gone) {
    boxes_ = boxes;
    if (!PopUp::open("dice_events/town_boxes.csb", {.gone = std::move(gone)})) return false;
    bind<ItemCoinsWrite_only>(*part("coins"));
    text("count", "(0/3)");
    for (std::size_t i = 0; i < boxes_.inside().size(); ++i) {
        Node* box = part(numbered("box", i));
        timelineOn(*box, kBox)->hold(0);
        // Boxes drop in one after another, at 0.2, 0.4, 0.6 and 0.8 seconds. One opened before its
        // turn is skipped, or the drop would play over its opened state.
        after(0.2f + 0.2f * static_cast<float>(i), [this, box, i] {
            if (std::ranges::count(boxes_.opened(), i)) return;
            timelineOn(*box, kBox)->play(0, 85, false);
            after(kHops, [] { playSoundHit("ob_alo_pattern", false); });
        });
        button(
            numbered("box", i) + "/button", [this, i] { open(i); }, "");
    }
    button("confirm", [this] { collect(); });
    return true;
}

void ObjectReward3BirdBox::open(std::size_t box) {
    // A refused box changes nothing, neither sound nor count.
    if (!boxes_.open(box)) return;
    playSoundHit("ob_cou_part", false);
    showItem(*part(numbered("box", box) + "/button/prize"), boxes_.inside()[box]);
    timelineOn(*part(numbered("box", box)), kBox)->play(200, 240, false);
    text("count", "(" + std::to_string(boxes_.opened().size()) + "/3)");
    if (boxes_.chosen()) timeline_->play(35, 75, false);
}

void ObjectReward3BirdBox::collect() {
    // The button is bound from the start, so taps before the last choice end here.
    if (!boxes_.chosen()) return;
    decided();
    std::vector<Prize> prizes;
    for (std::size_t box : boxes_.opened())
        prizes.push_back({boxes_.inside()[box], part(numbered("box", box) + "/button/prize")->worldPosition()});
    const PrizeFlight flight{.step = 0.3f};
    // The prizes fly in the parent, not in this pop-up, from the places their boxes have now.
    // Closing waits for the whole flight, whose length depends on the number of prizes.
    flyPrizes(*parent(), prizes, boxes_.owed(), flight);
    after(flight.seconds(prizes.size()), [this] { close(); });
}

ScreenNeeds ObjectReward3BirdBox::needs() {
    const auto openAll = [](Node& opened) {
        for (std::size_t box : {1, 3, 0}) static_cast<ObjectReward3BirdBox&>(opened).open(box);
    };
    return {
        .screen = "town_boxes",
        .open =
            [](Node& parent) { return show<ObjectReward3BirdBox>(parent, "town_boxes", TownBoxes::draw(), nullptr); },
        .close = "",
        .states = {{"closed"}, {"opened", {}, openAll}}};
}
