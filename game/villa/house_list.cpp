/*
 * Shows the houses as cards in a scrolling list and leads into the one that is picked. init()
 * fills every card from the saved progress, binds its button and scrolls to the newest house. A
 * tap goes through pick(), which either enters an open house or shakes the lock of a closed one.
 * When the list is opened after a finished house, openNext() plays the unlocking over the already
 * filled card and enters by itself. All ways into a house end in enter(), which lets only the
 * first of them through.
 */
#include "game/villa/house_list.h"

#include "engine/settings.h"
#include "engine/widgets.h"
#include "game/economy/stars.h"
#include "game/events/way_to_map.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"
#include "game/villa/house_friend.h"
#include "game/villa/houses.h"

using namespace engine;

bool GameVillaLinkage::init(bool opensNext) {
    if (!open("villa/list.csb")) return false;
    auto* window = part<ScrollView>("houses");
    window->setSize({window->size().width, window->size().height + extraHeight()});
    for (int house = 0; house < houses::kHouses; ++house) {
        fill(house);
        button(numbered("house", house), [this, house] { pick(house); });
    }
    part("home")->setVisible(houses::visited());
    button("home", [this] {
        decided();
        houses::goHome();
        WayToMap::UniversiadeToCardLevel(EnterLevelFromType::EventScene);
    });
    // Scrolled before the unlocking starts, and then without any movement, so that the card is
    // already in place when its lock begins to shake.
    scroll(opensNext);
    if (opensNext) openNext(houses::newest());
    return true;
}

// Sets every state of the card from saved progress. An open house shows "now" until it is complete
// and "finished" after that; a closed one keeps "night" and "lock" on top.
void GameVillaLinkage::fill(int house) {
    Node& on = *card(house);
    const bool open = houses::isOpen(house), complete = houses::complete(house);
    const int pieces = houses::bought(house), all = houses::pieces(house);
    HouseFriend::dress(*::part(on, "owner"), house);
    setTeamworkString(::part<Label>(on, "title"), houses::nameOf(house));
    setTeamworkString(::part<Label>(on, "progress/Text"), outOf(pieces, all));
    ::part<Bar>(on, "progress/bar")->setPercent(percentOf(pieces, all));
    ::part(on, "progress")->setVisible(!complete);
    ::part(on, "finished")->setVisible(complete);
    ::part(on, "now")->setVisible(open && !complete);
    ::part(on, "new")->setVisible(house == houses::newest() && getMixBool("show_villa_red_dot"));
    for (const char* closed : {"night", "lock"}) ::part(on, closed)->setVisible(!open);
}

// The newest house stands in the middle, as far as the list reaches.
void GameVillaLinkage::scroll(bool atOnce) {
    // Indexed by the newest house: the first two leave the list at its top, the third brings it
    // halfway, the last two to its end. If houses are added, entries left out here would be 0 and
    // send the list to the top.
    constexpr float percent[houses::kHouses] = {0, 0, 50, 100, 100}, seconds = 0.8f;
    auto* window = part<ScrollView>("houses");
    const float to = percent[houses::newest()];
    atOnce ? window->jumpToPercent(to) : window->run(sequence({delay(0.3f), window->scrollToPercent(seconds, to)}));
}

void GameVillaLinkage::pick(int house) { houses::isOpen(house) ? enter(house) : tellOfLock(house); }

void GameVillaLinkage::enter(int house) {
    // During the unlocking both a tap and the timer lead here; whichever comes second finds the
    // choice made and does nothing.
    if (isDecided()) return;
    decided();
    houses::pick(house);
    WayToMap::UniversiadeToCardLevel(EnterLevelFromType::EventScene);
}

void GameVillaLinkage::tellOfLock(int house) {
    Node* lock = ::part(*card(house), "lock");
    // A second tap restarts the shaking instead of adding to it. The turns are absolute and end at
    // 0, so the lock hangs straight however often it is interrupted.
    lock->stopActions();
    lock->run(sequence({rotateTo(0.05f, 14), rotateTo(0.1f, -12), rotateTo(0.1f, 8), rotateTo(0.08f, 0)}));
    Node* says = part("closed");
    // Placed by the card's own position, so the hint and the cards must share one coordinate
    // space.
    says->setPosition(card(house)->position() + Vec2{0, 62});
    popUpAndGo(*says);
}

// The lock springs open, the windows light up, the day breaks; then the player goes in. A tap is there at once.
void GameVillaLinkage::openNext(int house) {
    // In seconds: the lock shakes from 0.5 and falls from about 0.8 to 1.4, the night fades from
    // 1.0 to 1.7, the lights from 1.9 to 3.0, and at 3.8 the house is entered.
    constexpr float starts = 0.9f, lit = 0.7f, day = 1.1f, looked = 1.1f;
    Node& on = *card(house);
    Node *lock = ::part(on, "lock"), *night = ::part(on, "night"), *lights = ::part(on, "lights");
    // fill() has hidden the lock and the night if the house already counts as open, so they are
    // brought back for the show.
    for (Node* closed : {lock, night, lights}) closed->setVisible(true);
    ::part(on, "now")->setVisible(false);
    // With these gone, the only ways on are a tap on "hurry" or waiting.
    for (const char* way : {"close", "home"}) part(way)->setVisible(false);

    part("hurry")->setVisible(true);
    part("hurry")->onTouch([this, house](Node&, TouchKind kind) {
        if (kind == TouchKind::Ended) enter(house);
    });
    lock->run(sequence({delay(starts - 0.4f), rotateTo(0.06f, 12), rotateTo(0.1f, -12), rotateTo(0.1f, 12),
                        rotateTo(0.06f, 0), call([] { playSoundHit("house_opens", false); }),
                        together({jumpBy(0.6f, {90, -260}, 130, 1), rotateBy(0.6f, 200), fadeOut(0.6f)}), hide()}));
    night->run(sequence({delay(starts + 0.1f), fadeOut(lit)}));
    lights->run(sequence({delay(starts + lit + 0.3f), fadeOut(day)}));
    after(starts + lit + 0.3f, [&on] { ::part(on, "now")->setVisible(true); });
    after(starts + lit + day + looked, [this, house] { enter(house); });
}

ScreenNeeds GameVillaLinkage::needs() {
    const auto reached = [](int newest) {
        // The inner functions capture by value because the states are run after needs() has
        // returned.
        return [newest] {
            setDefaultCent("maxPetIndex", newest);
            for (int house = 0; house <= newest; ++house) {
                setSpoonBool("unlock_pet_" + std::to_string(house), true);
                setDefaultCent("furnitureIndex_" + std::to_string(house), house < newest ? houses::pieces(house) : 20);
            }
        };
    };
    return {.screen = "house_list",
            .open = [](Node& over) { return show<GameVillaLinkage>(over, kName); },
            .states = {{"first", reached(0)},
                       {"second", reached(1)},
                       {"locked", reached(1), [](Node& list) { static_cast<GameVillaLinkage&>(list).pick(2); }},
                       {"last", reached(4)},
                       {"visited", [reached] {
                            reached(4)();
                            setSpoonBool("complete_pet_4", true);
                            GameBasketballLayer::isShow = true;
                        }}}};
}
