/*
 * Shows what waits for the merge board in a row of pictures, lets it set off after a short while
 * and closes. The base pop-up lays out the row and starts the timer; its two kinds gather the list
 * in init and do the flight in fly. The waiting things themselves are kept by MergeMethodCasting
 * and ItemBlueIntegrity, not by the pop-ups, so fly works on that store and uses shown_ just for
 * the pictures. The widget at the end watches the same list and opens the pop-up when touched.
 */
#include "game/merge/board/arrivals.h"

#include "engine/sprite.h"
#include "game/economy/goods.h"
#include "game/merge/board/board_view.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_season.h"
#include "game/merge/tips.h"
#include "game/merge/trade/order_panel.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kThing[] = "merge/arrival.csb", kIcon[] = "merge/waiting.csb";
constexpr const char* kChests[] = {"merge/chest_wood.png", "merge/chest_blue.png", "merge/chest_purple.png"};
constexpr float kShown = 5 / 3.0f;  // seconds until they set off

std::size_t freeCells() { return static_cast<std::size_t>(MergeBoard::current().HorseCanAddLifeboatPosCount()); }

}  // namespace

// In a row; from the fifth on they stand closer, and are smaller.
bool MergeArrivals::init(const std::vector<Thing>& things) {
    constexpr float spacing = 180, width = 720;
    if (!open("merge/arrivals.csb", {.closes = "ob_cle_afraid"})) return false;
    // Four things fill 180 * 4 = 720 and keep scale 1; six get 720 / 1080 = 0.67, and stand 120
    // apart.
    const float count = static_cast<float>(things.size()), scale = std::min(1.0f, width / (spacing * count));
    for (const auto& [picture, number] : things) {
        Node* thing = part("things")->add(layoutOrNothing(kThing));
        ::part<Sprite>(*thing, "thing")->setPicture(picture);
        setTeamworkString(::part<Label>(*thing, "Text"), number);
        // The thing is not in shown_ yet, so the size of shown_ is its index in the row.
        thing->setPosition(
            placeInRows(shown_.size(), things.size(), {.most = things.size(), .across = spacing * scale}));
        thing->setScale(scale);
        shown_.push_back(thing);
    }
    // fly has to come before close, as it still reads the places of the pictures in the open
    // pop-up.
    after(kShown, [this] {
        fly();
        close();
    });
    return true;
}

bool ThoughMergePlateAddAlias::due() {
    return !MergeSeason::isOver() && !MergeMethodCasting::plateAddItems().empty() && freeCells() > 0;
}

bool ThoughMergePlateAddAlias::init() {
    std::vector<MergeItemData> items = MergeMethodCasting::plateAddItems();
    // Cut from the end, so the pictures stand for the front of the list, which is where fly takes
    // from.
    if (items.size() > freeCells()) items.resize(freeCells());
    std::vector<Thing> things;
    for (MergeItemData item : items) things.push_back({SouthItemThank::getSpriteActivity(item)});
    return MergeArrivals::init(things);
}

void ThoughMergePlateAddAlias::fly() {
    // Asked again, because the season may have ended or the board filled up while the pictures
    // were shown. Then nothing is taken from the list.
    if (!due()) return;
    std::vector<MergeItemData> waiting = MergeMethodCasting::plateAddItems();
    for (Node* thing : shown_) {
        if (waiting.empty()) break;
        // The front of waiting belongs to the picture of this round. It is erased only after a
        // cell was found, so whatever gets none stays in the list.
        const auto cell = MergeBoard::current().addAnywhere(waiting.front());
        if (!cell) break;
        waiting.erase(waiting.begin());
        thing->setVisible(false);
        LayerGameTriangulation* board = LayerGameTriangulation::instance;
        // The thing is already on the board by now; without an open view just its flight is left
        // out.
        if (!board) continue;
        // The view draws a thing at kSize, so the size in the row is divided by it: the flight
        // starts as large as the picture was and ends at 1.
        const float size = thing->scaleX() / MergeThing::kSize;
        board->thing(*cell).arrive({.from = board->toLocal(thing->worldPosition()),
                                    .to = LayerGameTriangulation::getPos(*cell),
                                    .way = Flight::Straight,
                                    .scale = {size, 1}},
                                   [] { playSoundHit("ob_bus_dot", false); });
    }
    // Stores what found no cell, to be offered another time.
    MergeMethodCasting::plateAddItems(waiting);
}

bool LayerMergeBusstationBlowChest::due() {
    return std::ranges::any_of(ItemBlueIntegrity::waiting(), [](int count) { return count > 0; });
}

bool LayerMergeBusstationBlowChest::init(Vec2 chest) {
    chest_ = chest;
    std::vector<Thing> things;
    const auto waiting = ItemBlueIntegrity::waiting();
    // The index is the kind of chest and picks its picture, so waiting may have no more kinds than
    // kChests has entries.
    for (std::size_t kind = 0; kind < waiting.size(); ++kind)
        if (waiting[kind] > 0) things.push_back({kChests[kind], "x" + std::to_string(waiting[kind])});
    return MergeArrivals::init(things);
}

// They fly above this pop-up, and go on when it has closed.
void LayerMergeBusstationBlowChest::fly() {
    // Called once for all chests before they fly, while changed follows for each picture as it
    // lands.
    ItemBlueIntegrity::bringWaiting();
    Node& screen = *parent();
    for (Node* thing : shown_) {
        // Read while the thing still hangs in the pop-up; after the move its position counts from
        // the screen. The move also keeps it alive when the pop-up closes.
        const Vec2 from = screen.toLocal(thing->worldPosition());
        thing->moveUnder(screen, 5);
        thing->run(sequence(
            {flying({.from = from, .to = screen.toLocal(chest_), .seconds = 0.7f, .scale = {thing->scaleX(), 0.3f}}),
             call(ItemBlueIntegrity::changed), removeSelf()}));
    }
}

void MergAppearanceDroughtToAddItem::init() {
    timelineOn(look(), kIcon)->play(0, 120, true);
    button("button", [this] { onEveningTouch(); });
    // The list and the board are polled four times a second; the call below spares the first wait.
    every(0.25f, "BinaryTime", [this](float) { ScheduleDisplay(); });
    ScheduleDisplay();
}

// Things that come while orders lie over the board wait, too, until it can be seen again.
void MergAppearanceDroughtToAddItem::ScheduleDisplay() {
    const std::vector<MergeItemData> waiting = MergeMethodCasting::plateAddItems();
    const bool covered = isOpen(LayerMergeEnvironmentNorthern::kName, *screen_);
    const std::size_t room = covered ? 0 : freeCells();
    const bool some = waiting.size() > room;
    look().setVisible(some);
    // More things wait than have room, so this unsigned index cannot fall below zero: 5 waiting
    // with room for 2 give 5 - 1 - 2 = 2, and a covered board gives 4, the last.
    if (some) part<Sprite>("thing")->setPicture(SouthItemThank::getSpriteActivity(waiting[waiting.size() - 1 - room]));
}

void MergAppearanceDroughtToAddItem::onEveningTouch() {
    playSoundHit("ob_inf_nearly", false);
    if (ItemElseFlood::saysSummerIsOver()) return;
    if (!ThoughMergePlateAddAlias::due()) return ItemElseFlood::showLonely(textOf("merge_board_full"));
    show<ThoughMergePlateAddAlias>(*screen_, ThoughMergePlateAddAlias::kName);
}

ScreenNeeds ThoughMergePlateAddAlias::needs() {
    // Goes through six types in turn, starting at Wild1. Seven things therefore repeat the first
    // type, and also make the row shrink to 720 / 1260 = 0.57, while three keep their full size.
    auto waiting = [](int count) {
        return [=] {
            for (int i = 0; i < count; ++i) MergeMethodCasting::plateComputerItemsAdd(MergeItemType::Wild1 + i % 6, 2);
        };
    };
    return {.screen = "merge_things_arrive",
            .open = [](Node& parent) { return show<ThoughMergePlateAddAlias>(parent, kName); },
            .close = "",
            .states = {{"three", waiting(3)}, {"seven", waiting(7)}}};
}

ScreenNeeds LayerMergeBusstationBlowChest::needs() {
    return {.screen = "merge_chests_arrive",
            .open =
                [](Node& parent) {
                    return show<LayerMergeBusstationBlowChest>(parent, kName, Vec2{592, 346});
                },
            .close = "",
            .states = {{"two_kinds", [] {
                            MergeMethodCasting::set(EMergeConfig::PendingChests, 2);
                            MergeMethodCasting::set(EMergeConfig{53}, 1);
                        }}}};
}
