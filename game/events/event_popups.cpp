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

PopUp::Manner mannerOf(const EventPage& page) { return {.opens = page.sound, .gone = page.gone}; }

// On a label.
Action countTo(int from, int to) {
    constexpr float seconds = 1.2f;
    return tween(seconds, static_cast<float>(from), static_cast<float>(to), [](Node& amount, float coins) {
        setTeamworkString(static_cast<Label*>(&amount),
                          UserRoughBall::getInitializationString(static_cast<int>(coins)));
    });
}

}  // namespace

bool EventNotice::init(const EventPage& page) {
    if (!open(page.layout, mannerOf(page))) return false;
    fill(*root_, page);
    if (page.tried)
        button("confirm", [this, tried = page.tried] {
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
    page_ = page;
    owed_ = owed;
    flight_ = flight;
    if (!open(page.layout, mannerOf(page))) return false;
    icons_ = fill(*root_, page);
    if (Node* coins = root_->find("coins")) bind<ItemCoinsWrite_only>(*coins);
    button("confirm", [this] { take(); });
    auto coins = std::ranges::find(page.goods, GameItem::Coins, &Item::item);
    if (root_->find("amount") && coins != page.goods.end()) SlowGold(coins->count);
    return true;
}

void EventPrize::SlowGold(int total) {
    part("confirm")->setScale(0);
    const int bonus = page_.bonus;
    if (bonus == 0 && root_->find("bonus")) part("bonus")->setVisible(false);
    text("amount", "0");
    part("amount")->run(sequence({delay(1 / 3.0f), countTo(0, total - bonus),
                                  call([this, total, bonus] { bonus > 0 ? addBonus(total) : offer(); })}));
}

void EventPrize::addBonus(int total) {
    constexpr float flies = 0.4f;
    Node *bonus = part("bonus"), *amount = part("amount");
    const Vec2 to = bonus->parent()->toLocal(amount->worldPosition());
    bonus->run(sequence({ease(Ease::BackOut, scaleBy(0.2f, 1.3f)),
                         together({ease(Ease::SineIn, moveTo(flies, to)), scaleTo(flies, 0.5f)}), hide(),
                         call([this, amount, total] {
                             playSoundHit("ob_mat_castle", false);
                             amount->run(sequence({scaleTo(0.1f, 1.2f), scaleTo(0.2f, 1)}));
                             amount->run(sequence({countTo(total - page_.bonus, total), call([this] { offer(); })}));
                         })}));
}

void EventPrize::offer() { part("confirm")->run(ease(Ease::BackOut, scaleTo(0.3f, 1))); }

// They fly above this pop-up, and go on when it has closed.
void EventPrize::take() {
    decided();
    std::vector<Prize> prizes;
    for (std::size_t i = 0; i < icons_.size(); ++i) {
        if (!icons_[i]) continue;
        prizes.push_back({page_.goods[i], icons_[i]->worldPosition()});
        icons_[i]->run(sequence({delay(flight_.first + flight_.step * static_cast<float>(i)), fadeOut(0.1f)}));
    }
    flyPrizes(*parent(), prizes, owed_, flight_);
    owed_ = {};
    if (page_.confirmed) page_.confirmed();
    part("confirm")->run(ease(Ease::SineIn, scaleTo(0.2f, 0)));
    constexpr float shower = 2;  // until the counter has shown the last coin
    const bool counts = root_->find("coins") && std::ranges::count(page_.goods, GameItem::Coins, &Item::item) > 0;
    after(counts ? shower : flight_.seconds(prizes.size()), [this] { close(); });
}

bool EventShop::init(const EventPage& page, std::span<const int> products, int shop) {
    if (!open(page.layout, mannerOf(page))) return false;
    fill(*root_, page);
    for (std::size_t i = 0; i < products.size(); ++i) {
        const Pack* pack = packOf(products[i]);
        if (!pack) continue;
        const std::string name = numbered("pack", i);
        showGoods(*part(name), pack->goods);
        text(name + "/buy/Text", pack->price);
        button(name + "/buy", [product = pack->product, shop] { buy(product, shop); });
        if (!pack->forSale) continue;
        auto* price = part<Button>(name + "/buy");
        const auto sells = [=] { price->setEnabled(pack->forSale()); };
        sells();
        every(1, name, [sells](float) { sells(); });
    }
    return true;
}
