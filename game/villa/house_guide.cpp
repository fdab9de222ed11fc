/*
 * Lays a two-step lesson over a house: first the mark is tapped, then the price. Each step runs
 * through point(), which hands the mirror the nodes to keep bright, gives the friend his words and
 * moves the button "here" and the hand to the target. The guide's own button answers the tap and
 * calls the house's openPrice() and then buy().
 */
#include "game/villa/house_guide.h"

#include "engine/meant.h"
#include "engine/snapshot.h"
#include "game/economy/stars.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"
#include "game/villa/house_view.h"

using namespace engine;

bool BusyVillaGuide::isDue() {
    // The comparison is strict, so level 11 is the first at which the guide can come.
    constexpr int after = 10;
    return GameBasketballLayer::ElephantShowGuide() && LevelXmlSyntax::level() > after &&
           houses::affordable(GameBasketballLayer::m_petIndex) > 0;
}

bool BusyVillaGuide::open(Node& map) {
    auto* house = dynamic_cast<HouseView*>(map.child(HouseView::kName));
    return house && show<BusyVillaGuide>(map, kName, *house);
}

bool BusyVillaGuide::init(HouseView& house) {
    if (!PopUp::open("villa/guide.csb", {.callsNext = true, .gone = house.alive([&house] { house.owner().hush(); })}))
        return false;
    house_ = &house;
    setSpoonBool("firstClearHouse", true);
    // It must exist before the first point(), which looks it up by this name.
    part("bright")->make<Mirror>()->setName("mirror");
    point({house.mark(), &house.owner(), &house.owner().speech()}, *house.mark(), "villa_guide_mark");
    button("here", [this] { showPrice(); });
    return true;
}

void BusyVillaGuide::showPrice() {
    touch::holdBack();  // what it says now is to be read
    // This comes before point() because opening the price hushes the friend, which would cut off
    // the new words.
    house_->openPrice();
    point({house_->price(), &house_->owner(), &house_->owner().speech()}, *::part(*house_->price(), "buy"),
          "villa_guide_buy");
    button("here", touch::whenMeant([this] {
               leadsOn();
               close();
               house_->buy();
           }));
}

void BusyVillaGuide::point(std::vector<Handle<Node>> bright, Node& at, std::string_view says) {
    // An hour, in effect until the next words replace these or the guide's end hushes him.
    constexpr float untilTold = 3600;
    part<Mirror>("mirror")->show(std::move(bright));
    house_->owner().say(textOf(says), untilTold);
    Node *here = part("here"), *hand = part("hand");
    const Vec2 place = at.toWorld({at.size().width / 2, at.size().height / 2});
    here->setPosition(here->parent()->toLocal(place));
    // The offset is added to the button's position, so hand and button have to share a parent.
    hand->setPosition(here->position() + Vec2{-10, 4});
}

ScreenNeeds BusyVillaGuide::needs() {
    auto opened = [](Node& scene) {
        LevelXmlSyntax::SickLevel(5);
        setSpoonBool("villa_open", true);
        GameBasketballLayer::FollowTopStarNum(5);
        Node* map = WayToMap::openNew(scene);
        // Opened without asking isDue(), so neither level nor stars can keep the guide from
        // showing.
        open(*map);
        return map;
    };
    return {.screen = "house_guide",
            .open = opened,
            .close = "",
            .states = {{"mark"}, {"price", {}, [](Node& map) {
                                      if (auto* guide = dynamic_cast<BusyVillaGuide*>(map.child(kName)))
                                          guide->showPrice();
                                  }}}};
}
