/*
 * Pop-ups for events, each filled from an EventPage: a notice, a prize and a shop. Each opens the
 * page's layout first, as its nodes can be looked up only then, and writes texts and goods with
 * fill. The prize keeps the page, the debt and the icons until the player takes it; then the icons
 * fly and the pop-up closes behind them. The shop's buttons keep the Sale that was shown, so what
 * is bought is what the player saw.
 */
#include "game/events/event_popups.h"

#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/economy/packs.h"
#include "game/economy/purchases.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>
#include <ranges>

using namespace engine;

namespace {

std::vector<Node*> fill(Node& root, const EventPage& page) {
    for (const auto& [node, text] : page.texts) setTeamworkString(part<Label>(root, node), text);
    return showGoods(root, page.goods);
}

PopUp::Manner mannerOf(const EventPage& page) {
    return {.opens = page.sound, .closes = page.closes, .gone = page.gone};
}

}  // namespace

bool EventNotice::init(const EventPage& page) {
    if (!open(page.layout, mannerOf(page))) return false;
    fill(*root_, page);
    if (page.tried)
        button("confirm", [this, tried = page.tried] {
            // On a no the pop-up stays, and the player can press again.
            if (tried()) close();
        });
    if (!page.confirmed) return true;
    button("confirm", [this, confirmed = page.confirmed] {
        close();
        confirmed();
    });
    return true;
}

bool EventPrize::init(const EventPage& page, const Owed& owed, const PrizeFlight& flight) {
    // Copies, because take() needs them long after init has returned.
    page_ = page;
    owed_ = owed;
    flight_ = flight;
    flight_.fades = true;
    if (!open(page.layout, mannerOf(page))) return false;
    icons_ = fill(*root_, page);
    if (Node* coins = root_->find("coins")) bind<ItemCoinsWrite_only>(*coins);
    button("confirm", [this] { take(); });
    auto coins = std::ranges::find(page.goods, GameItem::Coins, &Item::item);
    if (root_->find("amount") && coins != page.goods.end()) SlowGold(coins->count);
    return true;
}

// The number and the sound last equally long: 20 sounds, 0.06 seconds apart, fill the 1.2 seconds.
Action EventPrize::counts(int from, int to) {
    constexpr float seconds = 1.2f;
    auto* amount = part<Label>("amount");
    constexpr int heard = 20;
    const Action coin = sequence({call([] { playSoundHit("availablehang", false); }), delay(seconds / heard)});
    const Action shown = tween(seconds, static_cast<float>(from), static_cast<float>(to), [amount](Node&, float coins) {
        setTeamworkString(amount, UserRoughBall::getInitializationString(static_cast<int>(coins)));
    });
    return together({shown, repeat(heard, coin)});
}

// Counts up in one or two parts. For a total of 1000 with 200 more, it runs to 800, the extra node
// flies onto the number, and it goes on to 1000.
void EventPrize::SlowGold(int total) {
    Node* confirm = part("confirm");
    // The button stays at size nothing until the counting has ended or was cut short by a tap.
    confirm->setScale(0);
    auto* amount = part<Label>("amount");
    setTeamworkString(amount, "0");
    const int first = total - page_.more;
    std::vector<Action> steps{delay(1 / 3.0f), counts(0, first)};
    if (page_.more > 0) {
        Node* more = part("more");
        const Vec2 onto = amount->position();
        const float size = more->scaleX();
        steps.push_back(call([=, this] {
            playSoundHit(page_.moreSound, false);
            more->setScale(0.1f);
            more->run(sequence({show(), ease(Ease::BackOut, scaleTo(0.25f, size * 1.8f)), delay(0.3f),
                                together({ease(Ease::CubicIn, moveTo(0.25f, onto)), scaleTo(0.25f, size)}), hide()}));
        }));
        // 0.8 seconds is the extra node's whole way, 0.25 + 0.3 + 0.25, so the number swells just
        // when it lands.
        steps.insert(steps.end(), {delay(0.8f), ease(Ease::SineOut, scaleTo(0.08f, 1.25f)), scaleTo(0.12f, 1),
                                   counts(first, total)});
    }
    const auto counted = [confirm] { confirm->run(ease(Ease::BackOut, scaleTo(0.3f, 1))); };
    steps.push_back(call(counted));
    amount->run(sequence(std::move(steps)));
    if (Node* veil = root_->find("veil"))
        veil->onTouch([=, this](Node&, TouchKind kind) {  // who taps need not wait
            // Without actions the counting is over and the button is there already; a tap must not
            // bring it in again.
            if (kind != TouchKind::Ended || !amount->hasActions()) return;
            amount->stopActions();
            // The tap may come in the middle of the swelling.
            amount->setScale(1);
            setTeamworkString(amount, grouped(total));
            if (Node* more = root_->find("more")) {
                more->setVisible(false);
                more->stopActions();
            }
            // stopActions has also dropped the last step, which would have brought the button.
            counted();
        });
}

// They fly above this pop-up, and go on when it has closed.
void EventPrize::take() {
    decided();
    // Where the page has won, the debt is made only now, at the tap, and takes the place of the
    // one given to init.
    if (page_.won && !(owed_ = page_.won())) return close();  // it has been paid in another way
    const std::size_t flying = flyFrom(*parent(), icons_, page_.goods, owed_, flight_);
    owed_ = {};
    if (page_.confirmed) page_.confirmed();
    part("confirm")->run(ease(Ease::SineIn, scaleTo(0.2f, 0)));
    constexpr float shower = 2;  // until the counter has shown the last coin
    const bool coins = root_->find("coins") && std::ranges::count(page_.goods, GameItem::Coins, &Item::item) > 0;
    if (Node* board = root_->at("panel"))  // it would stand there empty
        board->run(sequence(
            {delay(flight_.first + flight_.step * static_cast<float>(flying) + 0.1f), fadeTo(0.2f, 0), hide()}));
    after(coins ? shower : flight_.seconds(flying), [this] { close(); });
}

// Asks for each product what it sells at this moment, and shows that.
bool EventShop::init(const EventPage& page, std::span<const int> products) {
    std::vector<Sale> sales;
    for (int product : products) sales.push_back(shownNow(product));
    return init(page, sales);
}

bool EventShop::init(const EventPage& page, std::span<const Sale> sales) {
    if (!open(page.layout, mannerOf(page))) return false;
    fill(*root_, page);
    for (std::size_t i = 0; i < sales.size(); ++i) {
        const Pack* pack = packOf(sales[i].product);
        if (!pack) continue;
        const std::string name = numbered("pack", i);
        // The goods come from the sale, which may differ from the pack's own; only the price is
        // the pack's.
        showGoods(*part(name), sales[i].goods);
        text(name + "/buy/Text", pack->price);
        // Holds a copy of the sale, as the list may be gone by the time of the press: the other
        // init makes it as a local.
        button(name + "/buy", [sale = sales[i]] { buy(sale); });
        greyUnlessForSale(*part<Button>(name + "/buy"), [sale = sales[i]] { return sale; });
    }
    return true;
}
