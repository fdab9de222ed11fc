// The pop-ups that timed events share: pages that tell something, prizes, shops. They only show. What they speak of has
// been decided, paid or owed before they open; docs/home.md shows how they are used.
#pragma once

#include "engine/meant.h"
#include "game/economy/goods.h"
#include "game/economy/packs.h"
#include "game/shell/popup.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

// What one of them shows. Fixed texts stand in its layout. Things stand in rows around its node "goods", or each on a
// node of its own: "slot1", "slot2" and so on.
struct EventPage {
    struct Written {
        std::string_view node;
        std::string text;
    };
    std::string_view layout;
    std::vector<Written> texts = {};  // those that change
    std::vector<Item> goods = {};
    std::function<Owed()> won = {};        // a prize that is decided when the player takes it
    std::function<void()> confirmed = {};  // its button "confirm", at the tap
    std::function<bool()> tried = {};      // the same for what may fail: then the pop-up stays open
    std::function<void()> gone = {};       // after it has closed, whichever button it was
    std::string_view sound = "ob_cri_hit", closes = "ob_boy_allocate";
    int more = 0;  // of its coins: they are counted after the others, when the node "more" has flown in
    std::string_view moreSound = "ob_hie_funny";  // as it comes
};

// For `tried`: a yes that costs or ends something. It may tell whether it could be done.
template <class Yes>
std::function<bool()> ifMeant(Yes yes) {
    return [yes = std::move(yes)] {
        if (!engine::touch::isMeant()) return false;
        if constexpr (std::is_same_v<decltype(yes()), bool>) return yes();
        yes();
        return true;
    };
}

// A help page, a notice, a question, the thanks for something bought. Buttons with tag 0 close it; "confirm" does, too.
class EventNotice : public PopUp {
public:
    bool init(const EventPage& page);
};

// One whose texts all stand in its layout, as help pages do:
//
//     constexpr FixedPage openHelp{"eggs_help", "board_events/eggs_help.csb"};
//
// Then openHelp(*parent()) opens it, and so does its row in screens.cpp: .open = openHelp.
struct FixedPage {
    std::string_view name, layout;
    engine::Node* operator()(engine::Node& over) const {
        return show<EventNotice>(over, name, EventPage{.layout = layout});
    }
};

// Prizes that the player takes with the button "confirm": they fly, then it closes. With a node "coins" in its layout,
// it brings a coin counter of its own. With a text "amount", the coins count up there before the button comes; with
// `more` of them, its node "more" drops onto the others, and they go on.
class EventPrize : public PopUp {
public:
    bool init(const EventPage& page, const Owed& owed, const PrizeFlight& flight = {});

private:
    void SlowGold(int total);
    engine::Action counts(int from, int to);
    void take();

    EventPage page_;
    Owed owed_;
    PrizeFlight flight_;
    std::vector<engine::Node*> icons_;
};

// A shop of packs: the product on "pack1" has its goods at "pack1/goods", its price on "pack1/buy". It stays
// open after a purchase.
class EventShop : public PopUp {
public:
    bool init(const EventPage& page, std::span<const int> products);
    bool init(const EventPage& page, std::span<const Sale> sales);  // goods that only this shop gives
};
