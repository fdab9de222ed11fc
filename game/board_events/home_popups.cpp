/*
 * Builds the side pages of the two homes from the home's content record, whose name picks layouts
 * and whose text prefix picks the wording. HomeShop adds two free packs to the shared event shop.
 * It reads the event anew every 0.3 seconds, so a change in what is unlocked or taken shows while
 * the page is open, and it pauses that refresh while goods fly.
 */
#include "game/board_events/home_popups.h"

#include "engine/pictures.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/packs.h"
#include "game/levels/current_level.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kOfferPacks[] = {74, 75, 76, 77};

std::string pageOf(const HomeEvent& home, std::string_view page) {
    return "homes/" + std::string(home.content.name) + std::string(page);
}

// Prepares the event before a page opens. Unlocking comes last, so that it applies to the event as
// reset() leaves it.
template <class Home>
std::function<void()> running(bool unlocked = false) {
    return [=] {
        LevelXmlSyntax::SickLevel(40);
        Home::kEvent.letRun(86400);
        Home::reset();
        if (unlocked) Home::event.unlockFreePacks();
    };
}

template <class Home>
ScreenNeeds shop(const char* name) {
    return {.screen = name,
            .open = [](Node& on) { return openHomeShop(on, Home::event); },
            .states = {{"new", running<Home>()}, {"bought", running<Home>(true)}}};
}

}  // namespace

std::string saysOf(const HomeEvent& home, std::string_view text) {
    return textOf(std::string(home.content.texts) + std::string(text));
}

std::unique_ptr<Node> pieceLook(const HomeRoom& room, int piece, Size box) {
    const std::string file = "homes/" + pieceName(room, piece, '/');
    auto look = std::make_unique<Node>();
    if (pictures::find(file + "_under.png")) look->make<Sprite>(file + "_under.png");
    const Size size = look->make<Sprite>(file + ".png")->size();
    // The smaller ratio wins, so the whole picture fits and keeps its shape: 860 by 330 in a box
    // of 430 by 330 gives 0.5. A small picture is enlarged the same way. The optional picture
    // underneath does not count for the size.
    look->setScale(std::min(box.width / size.width, box.height / size.height));
    return look;
}

void showTopPrizes(Node& on, const HomeRoom& room) {
    // The first prize is written as a plain number of coins, so the list has to begin with coins
    // and cannot be empty.
    setTeamworkString(part<Label>(on, "top_coins"), grouped(room.topPrizes[0].count));
    for (std::size_t i = 1; i < room.topPrizes.size(); ++i)
        showItem(*part(on, numbered("top", i)), room.topPrizes[i], 14);
}

Node* openHomeHelp(Node& map, const HomeEvent& home) {
    const std::string layout = pageOf(home, "_help.csb");
    return show<EventNotice>(map, "home_help", EventPage{.layout = layout});
}

Node* openHomeShop(Node& map, HomeEvent& home) { return show<HomeShop>(map, "home_shop", home); }

Node* openRoomsOffer(Node& map) {
    return show<EventShop>(map, "rooms_offer", EventPage{.layout = "homes/offer.csb"}, kOfferPacks);
}

EventPage homePackBought(const std::vector<Item>& goods) { return {.layout = "homes/bought.csb", .goods = goods}; }
EventPage roomsTicketsBought(const std::vector<Item>& goods) {
    return {.layout = "homes/offer_bought.csb", .goods = goods};
}

bool HomeShop::init(HomeEvent& home) {
    home_ = &home;
    const int products[] = {home.content.product};
    const EventPage page{.layout = "homes/shop.csb", .texts = {{"title", saysOf(home, "shop")}}};
    // The shared part opens the page first; when it fails, no card is touched.
    if (!EventShop::init(page, products)) return false;
    bind<ItemCoinsWrite_only>(*part("coins"));
    for (int pack = 0; pack < 2; ++pack) {
        const std::string card = numbered("pack", pack + 1);
        std::vector<Item> goods;
        for (const Item& item : home.content.freePacks[static_cast<std::size_t>(pack)])
            if (item.count > 0) goods.push_back(item);
        icons_[static_cast<std::size_t>(pack)] = showGoods(*part(card), goods);
        text(card + "/buy/Text", textOf("free"));
        button(card + "/buy", [this, pack] { take(pack); });
    }
    ScheduleDisplay();
    every(0.3f, "ScheduleDisplay", [this](float) { ScheduleDisplay(); });
    return true;
}

void HomeShop::ScheduleDisplay() {
    // Taking the second pack locks both again, and a refresh at that moment would show them as
    // untaken while the goods still fly. So the cards keep what take() set until the count is back
    // at zero.
    if (flies_) return;
    for (int pack = 0; pack < 2; ++pack) {
        const std::string card = numbered("pack", pack + 1);
        const bool taken = home_->taken(pack);
        part(card + "/buy")->setVisible(!taken);
        part(card + "/taken")->setVisible(taken);
        part(card + "/lock")->setVisible(!home_->unlocked());
        for (Node* icon : icons_[static_cast<std::size_t>(pack)])
            if (icon) icon->setOpacity(taken ? 110 : 255);
    }
}

void HomeShop::take(int pack) {
    const std::string card = numbered("pack", pack + 1);
    if (!home_->unlocked()) {
        Node* lock = part(card + "/lock");
        playSoundHit("ob_sti_wsdl", false);
        // A tap during the wobble sounds again but starts no second one, as overlapping turns
        // would fight over the angle. The last turn brings the lock back to 0.
        if (lock->hasActions()) return;
        lock->run(sequence({rotateTo(0.1f, -20), rotateTo(0.16f, 16), rotateTo(0.14f, -10), rotateTo(0.1f, 0)}));
        return;
    }
    const Owed owed = home_->take(pack);
    // An empty result means nothing was given, so nothing flies and the card stays as it is.
    if (!owed) return;
    const auto& icons = icons_[static_cast<std::size_t>(pack)];
    flyFrom(*parent(), icons, home_->content.freePacks[static_cast<std::size_t>(pack)], owed);
    for (Node* icon : icons)
        if (icon) icon->setOpacity(110);
    // Set by hand, because the refresh pauses from here on.
    part(card + "/buy")->setVisible(false);
    part(card + "/taken")->setVisible(true);
    ++flies_;  // with the second one both are locked again
    // A count and not a flag, since both packs can be in flight: two takes make 2, the first timer
    // leaves 1 and redraws nothing, the second reaches 0 and redraws.
    after(1.4f, [this] {
        --flies_;
        ScheduleDisplay();
    });
}

std::vector<ScreenNeeds> homePopUps() {
    return {
        {.screen = "rooms_help", .open = [](Node& on) { return openHomeHelp(on, LayerDecorateRoll::event); }},
        {.screen = "panda_help", .open = [](Node& on) { return openHomeHelp(on, ContributionPandaHome::event); }},
        shop<LayerDecorateRoll>("rooms_shop"),
        shop<ContributionPandaHome>("panda_shop"),
        {.screen = "rooms_offer", .open = openRoomsOffer, .states = {{"open", running<LayerDecorateRoll>()}}},
        {.screen = "home_pack_bought",
         .open = [](Node& on) { return show<EventNotice>(on, "home_bought", homePackBought(packOf(73)->goods)); },
         .close = "confirm"},
        {.screen = "rooms_tickets_bought",
         .open = [](Node& on) { return show<EventNotice>(on, "rooms_bought", roomsTicketsBought(packOf(77)->goods)); },
         .close = "confirm"},
    };
}
