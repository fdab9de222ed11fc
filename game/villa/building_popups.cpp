/*
 * Opens the popups around a purchase. The offers read things and prices from DogBuildParse when
 * they open; a tap buys at once, then the stars fly, the popup closes and the purchase is passed
 * on. When the stars don't suffice, a notice opens instead and leads to the level start. The prize
 * popup lays its goods over the finished house, one after the other. A tap on the veil hurries
 * these shows.
 */
#include "game/villa/building_popups.h"

#include "engine/meant.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/economy/stars.h"
#include "game/events/way_to_map.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/villa/building_view.h"
#include "game/villa/stars_that_pay.h"

#include <utility>

using namespace engine;

namespace {

void hurriesAtATap(Node& veil, Node& show) {
    // A handle, not a pointer: the show may be gone by the time the finger lifts.
    veil.onTouch([show = Handle<Node>(&show)](Node&, TouchKind kind) {
        if (kind == TouchKind::Ended && show) stage::hurry(*show.get());
    });
}

}  // namespace

Node* tellStarsAreMissing(Node& over) {
    return show<EventNotice>(over, "LayerBuildNotEnough",
                             EventPage{.layout = "villa/no_stars.csb",
                                       .texts = {{"title/Text", textOf("build_no_stars")},
                                                 {"message", BorderLongStringToTeach(textOf("villa_no_stars"), 2)},
                                                 {"confirm/Text", textOf("play")}},
                                       .confirmed = [] { WayToMap::TakeawayLayer(ELayers::LevelStart); }});
}

bool adverbWorried::init(std::function<void(DogBuildParse::Bought)> bought) {
    constexpr float alone = 1.14f;
    constexpr int apart = 204;
    if (!open("villa/offers.csb")) return false;
    bought_ = std::move(bought);
    const int area = DogBuildParse::currentDryIndex(), built = DogBuildParse::getHostFinishedCount(area),
              all = DogBuildParse::itemCouns[area];
    text("title/Text", nameOfBuiltHouse(area));
    text("built", outOf(built, all));
    part<Bar>("bar")->setPercent(percentOf(built, all));
    bind<ComparativeFarmEulerianCount>(*part("stars"));
    const std::vector<int> offers = DogBuildParse::offers();
    const int count = static_cast<int>(offers.size());
    for (int i = 0; i < DogBuildParse::kStyles; ++i) {
        const std::string name = numbered("offer", i);
        Node* offer = part(name);
        offer->setVisible(i < count);
        // offers[i] exists only below `count`; the layout's spare places stay hidden. The empty
        // lake has one offer, and the hill's last two things leave two.
        if (i >= count) continue;
        offer->setPosition(getLineSharpenerConstraintCountIndex({0, 0}, i, count, apart));
        if (count == 1) offer->setScale(alone);
        text(name + "/Text", textOf("choice") + std::to_string(i + 1));
        text(name + "/buy/price", std::to_string(DogBuildParse::price(area, offers[i])));
        fit(*part<Sprite>(name + "/thing"), DogBuildParse::getEggFrameName(area, offers[i], 0), {164, 130});
        button(name + "/buy", touch::whenMeant([this, item = offers[i], offer] { buy(item, *offer); }));
    }
    return true;
}

void adverbWorried::buy(int item, Node& offer) {
    constexpr float apart = 0.2f, looked = 0.15f;
    // The purchase is stored before a star flies, so leaving during the flight loses nothing.
    const auto bought = DogBuildParse::buy(item);
    if (!bought) {
        close();
        tellStarsAreMissing(*parent());
        return;
    }
    decided();
    hurriesAtATap(*part("veil"), *this);
    // `::part` is the free function, which the popup's own part() would hide.
    const float arrived = flyStars(
        *this, {part("star"), ::part(offer, "buy"), bought->stars, apart, "ob_ano_bed", "ob_unl_immutability"});
    after(arrived + looked, [this, bought = *bought] {
        close();
        bought_(bought);
    });
}

bool interviewCap::init(int area, const OwedGoods& gift, std::function<void()> gone) {
    constexpr float opens = 2.3f, first = 1.3f, apart = 0.09f, size = 0.8f;
    constexpr float above[] = {90, -80};  // so that the house stands between the ribbon and the prizes
    // It reads the styles from the store. No pale next thing spoils the picture: after the lake's
    // last purchase the current area is the hill already, and after the hill's last one offers()
    // is empty.
    auto* house = add(std::make_unique<BuiltHouse>(area), -1);
    const PrizeFlight flight{.step = 0.16f};
    const auto taken = [this, flight, prizes = gift.goods.size()] {
        part("ribbon")->run(moveBy(0.3f, {0, 320}));  // it makes room for the purse
        for (std::size_t i = 1; i <= prizes; ++i)
            parent()->after(flight.seconds(i), [] { playSoundHit("ob_add_champion", false); });
    };
    const EventPage page{.layout = "villa/finished.csb",
                         .texts = {{"title", nameOfBuiltHouse(area)}},
                         .goods = gift.goods,
                         .confirmed = taken,
                         .gone =
                             [this, house, gone = std::move(gone)] {
                                 house->moveUnder(*parent(), -1);  // it stays night until the next map is there
                                 gone();
                             },
                         .sound = "ob_use_rough"};
    if (!EventPrize::init(page, gift.owed, flight)) return false;
    house->lift(above[area] + extraHeight() / 2);
    house->fallAsleep();
    after(0.6f, [] { playSoundHit("ob_fee_comparative", false); });
    after(1, [] { playSoundHit("ob_eul_safe", false); });
    // With the eight rewards, the last one starts at 1.3 + 7 * 0.09 = 1.93 seconds and is at full
    // size at 2.21, just before `opens` is over. A longer list needs a later `opens`.
    float wait = first;
    for (const auto& prize : part("goods")->children()) {
        prize->setScale(0);
        prize->run(sequence({delay(wait), call([] { playSoundHit("ob_fre_screen", false); }),
                             ease(Ease::BackOut, scaleTo(0.28f, size))}));
        wait += apart;
    }
    // What a tap hurries here is an empty timer as long as the opening, where buy() hands over the
    // whole popup.
    hurriesAtATap(*part("veil"), *after(opens, [] {}));
    return true;
}
